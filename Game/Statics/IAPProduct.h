#pragma once
#include "Framework/Statics/DataBase.h"
#include "Framework/Telmar/IAP_v2/ProductTypes.h"

namespace Quorvel::Statics {

// A product of the phone's store, as prices name it.
struct IAPProduct : Data {
    std::string category, product_name;

    Telmar::EProductCategory ProductCategory{};
    Telmar::EProductName ProductName{};

    void ParseJson() override;
    FIELDS(IAPProduct, Data, category, product_name)
};

} // namespace Quorvel::Statics
