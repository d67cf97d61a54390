/*
 * Turns a store product's two text columns into their enum values.
 */
#include "Game/Statics/IAPProduct.h"

namespace Quorvel::Statics {

void IAPProduct::ParseJson() {
    TryParse(category, ProductCategory);
    TryParse(product_name, ProductName);
}

} // namespace Quorvel::Statics
