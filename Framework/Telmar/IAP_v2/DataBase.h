#pragma once
#include "Framework/Telmar/IAP_v2/ProductTypes.h"
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Quorvel::Telmar::IAP_v2 {

// One product of the phone's store, with its list price and its own id in each currency.
class PurchaseItem {
public:
    struct CurrencyBaseMetaData {
        ECurrencyCode CurrencyEnum;
        std::string Price, ProductId, AdjustToken;
    };
    EProductCategory CategoryEnum = EProductCategory::Unknown;
    EProductName NameEnum = EProductName::Unknown;

    void Add(CurrencyBaseMetaData data) { _metaData.insert_or_assign(data.CurrencyEnum, std::move(data)); }
    std::string ProductId() const;                       // in the player's currency
    bool HasProductId(std::string_view productId) const; // in any
    std::string AdjustToken() const;
    std::string Price() const; // "-" when there is none

private:
    const CurrencyBaseMetaData* GetMetaData() const;
    std::map<ECurrencyCode, CurrencyBaseMetaData> _metaData;
};

// The catalogue. An id tells all: code, category, currency, name and price, as in "Sornet.con.usd.gem1_1.99".
class DataBase {
public:
    struct RawData {
        std::string_view ProductId, AdjustToken;
    };
    static void CollectItems();
    static bool TryGetItem(EProductCategory category, EProductName name, PurchaseItem*& item);
    static const PurchaseItem* FindItem(std::string_view productId);                                    // none: not in the catalogue
    static const std::map<EProductName, PurchaseItem>* GetAllItemEnumerator(EProductCategory category); // none: no such category
    static std::span<const RawData> RawDataEnumerator();
    static bool CheckValidPrice(std::string_view price); // stores take .33, .66 and .99
    static bool TryAddItemToSet(const RawData& rawData, EProductCategory& category);

private:
    static inline std::map<EProductCategory, std::map<EProductName, PurchaseItem>> _itemSetByCategory;
};

struct ProductCategoryParser {
    static EProductCategory Parse(std::string_view text);
};
struct CurrencyCodeParser {
    static ECurrencyCode Parse(std::string_view text); // in any case
};
struct ProductNameParser {
    static EProductName Parse(std::string_view text);
};

} // namespace Quorvel::Telmar::IAP_v2
