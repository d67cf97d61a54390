/*
 * Builds the catalogue of products for sale out of their store ids, which themselves carry
 * category, currency, name and price. CollectItems parses each raw entry through TryAddItemToSet,
 * files it by category and name, and registers the accepted ids and tokens with PaymentManager.
 * The lookups work on that set, so they find nothing until it has been collected. A PurchaseItem
 * can hold one entry per currency and picks the fitting one when asked for its id, token or price.
 */
#include "Framework/Telmar/IAP_v2/DataBase.h"
#include "Engine/Platform/Device.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include "Framework/Telmar/IAP_v2/PaymentManager.h"
#include "Framework/Telmar/IAP_v2/PurchaseHelper.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include <algorithm>

namespace Quorvel::Telmar::IAP_v2 {

using namespace Engine;

// The prefix taken off an id that does not contain the device's bundle id.
static constexpr std::string_view PackageNameShort = "Sornet";
// In the order of their numbers: tables and saves count them, so new ones are appended.
static constexpr DataBase::RawData _rawDatas[] = {
    {"Sornet.non.usd.lgpack1_29.99", "lgpk01"},    {"Sornet.non.usd.lgpack12_29.99", "lgpk12"}, {"Sornet.non.usd.lgpack13_29.99", "lgpk13"},
    {"Sornet.non.usd.lgpack2_29.99", "lgpk02"},    {"Sornet.non.usd.lgpack22_29.99", "lgpk22"}, {"Sornet.non.usd.lgpack23_29.99", "lgpk23"},
    {"Sornet.non.usd.starterpack_1.99", "start1"}, {"Sornet.non.usd.noads2_4.99", "noads2"},    {"Sornet.con.usd.gem1_1.99", "gems01"},
    {"Sornet.con.usd.gem2_5.99", "gems02"},        {"Sornet.con.usd.gem3_19.99", "gems03"},     {"Sornet.con.usd.gem4_49.99", "gems04"},
    {"Sornet.con.usd.gem5_99.99", "gems05"},
};

static Quorvel::FuncLogPrinter& Printer(const char* function) {
    static Quorvel::LogClassPrinter printer("IAP_v2.DataBase", "#ffaa55");
    return printer.GetFuncPrinter(function);
}

EProductCategory ProductCategoryParser::Parse(std::string_view text) {
    return text == "con"   ? EProductCategory::Consumable
           : text == "non" ? EProductCategory::Nonconsumable
           : text == "sub" ? EProductCategory::Subscription
                           : EProductCategory::Unknown;
}
// The text is lowered first, so "USD" and "usd" mean the same.
ECurrencyCode CurrencyCodeParser::Parse(std::string_view text) {
    auto* member = InfoOfEnum<ECurrencyCode>().Find(ToLower(text));
    return member ? ECurrencyCode(member->number) : ECurrencyCode::unknown;
}
// Case matters here: the name in an id must be spelled exactly like the enumeration's member.
EProductName ProductNameParser::Parse(std::string_view text) {
    auto* member = InfoOfEnum<EProductName>().Find(text);
    return member ? EProductName(member->number) : EProductName::Unknown;
}

// Looks only at what follows the last point: "29.99" passes, while "30", "29.9" and "5.00" do not.
bool DataBase::CheckValidPrice(std::string_view price) {
    size_t point = price.rfind('.');
    if (point == std::string_view::npos) return false;
    std::string_view end = price.substr(point);
    return end == ".33" || end == ".66" || end == ".99";
}

// Takes an id apart from both ends. "Sornet.non.usd.lgpack1_29.99" loses its prefix, then "_29.99"
// is cut off as the price, and "non.usd.lgpack1" splits into category, currency and name. The
// category is meaningful to the caller only when the result is true, since later checks can still
// fail after it is set.
bool DataBase::TryAddItemToSet(const RawData& rawData, EProductCategory& category) {
    std::string id(rawData.ProductId);
    auto& print = Printer("TryAddItemToSet");
    print.Begin("productId: " + id);
    // Logs the reason and returns false, so each check can leave in one statement.
    auto fail = [&print](const std::string& why) {
        print.Error(why);
        return false;
    };
    if (id.empty()) return fail("productId is null or empty");
    if (rawData.AdjustToken.empty()) return fail("adjust token is null or empty");

    std::string package = std::string(Device::BundleId) + ".", code = std::string(PackageNameShort) + ".";
    std::string rest = Replace(id, id.find(package) != std::string::npos ? package : code, "");
    // An unchanged text means that neither prefix was found.
    if (rest.empty() || rest == id) return fail("invalid product id.");

    // The price must go before the split at the points, because it contains a point itself.
    size_t mark = rest.rfind('_');
    if (mark == std::string::npos) return fail("not found price infomation.");
    std::string price = rest.substr(mark + 1);
    double value;
    if (!TryParse(price, value) || !CheckValidPrice(price)) return fail("failed to parse price. priceStr: " + price);
    rest = Replace(rest, "_" + price, "");

    std::vector<std::string> parts = Split(rest, '.');
    // Parts after the third are ignored.
    if (parts.size() < 3) return fail("invlaid infomation. infomation: " + rest);
    category = ProductCategoryParser::Parse(parts[0]);
    if (category == EProductCategory::Unknown) return fail("invlaid product category. category: " + parts[0]);
    ECurrencyCode currency = CurrencyCodeParser::Parse(parts[1]);
    if (currency == ECurrencyCode::unknown) return fail("not supported currency code. code: " + parts[1]);
    EProductName name = ProductNameParser::Parse(parts[2]);
    if (name == EProductName::Unknown) return fail("invalid product name. name: " + parts[2]);

    // Reached only when every check has passed, so a bad id leaves no empty item behind. The same
    // product in another currency lands in the same item and adds a further entry.
    PurchaseItem& item = _itemSetByCategory[category][name];
    item.CategoryEnum = category;
    item.NameEnum = name;
    item.Add({currency, price, id, std::string(rawData.AdjustToken)});
    print.End("result: true");
    return true;
}

void DataBase::CollectItems() {
    // Destroys the items, so pointers obtained earlier from TryGetItem, FindItem or GetMetaData
    // must not be used after a new collection.
    _itemSetByCategory.clear();
    std::map<EProductCategory, PaymentManager::Products> products;
    int index = 0;
    for (const RawData& rawData : _rawDatas) {
        EProductCategory category = EProductCategory::Unknown;
        if (TryAddItemToSet(rawData, category)) {
            Printer("CollectItems").Log(Format("index: {0},  productId: {1}", index, rawData.ProductId));
            // Ids and tokens are appended together, so equal positions in the two lists belong to
            // the same product.
            products[category].ids.emplace_back(rawData.ProductId);
            products[category].adjustTokens.emplace_back(rawData.AdjustToken);
        } else
            Printer("CollectItems").Log(Format("failed to parse item. index: {0}", index));
        // Rejected entries are counted too, which keeps the logged index equal to the position in
        // _rawDatas.
        ++index;
    }
    using Regist = void (*)(PaymentManager::Texts);
    static const std::map<EProductCategory, std::pair<Regist, Regist>> _registToProductActionSet{
        {EProductCategory::Consumable, {&PaymentManager::RegistConsumable, &PaymentManager::RegistAdjustConsumable}},
        {EProductCategory::Nonconsumable, {&PaymentManager::RegistNonConsumable, &PaymentManager::RegistAdjustNonConsumable}},
        {EProductCategory::Subscription, {&PaymentManager::RegistSubscription, &PaymentManager::RegistAdjustSubscription}}};
    // Only categories with an accepted product are registered; with no "sub" id in the table, the
    // subscription functions are not called. The lookup with at() cannot miss, as Unknown is
    // rejected during parsing.
    for (auto& [category, list] : products) {
        auto& [registIds, registTokens] = _registToProductActionSet.at(category);
        registIds(list.ids);
        registTokens(list.adjustTokens);
    }
}

bool DataBase::TryGetItem(EProductCategory category, EProductName name, PurchaseItem*& item) {
    // Cleared first, so a failed search leaves null and not the caller's old pointer.
    item = nullptr;
    auto set = _itemSetByCategory.find(category);
    if (set == _itemSetByCategory.end()) return false;
    auto found = set->second.find(name);
    if (found == set->second.end()) return false;
    item = &found->second;
    return true;
}
// Searches the ids of all currencies in every category, and gives null for an unknown id.
const PurchaseItem* DataBase::FindItem(std::string_view productId) {
    for (auto& [category, items] : _itemSetByCategory)
        for (auto& [name, item] : items)
            if (item.HasProductId(productId)) return &item;
    return nullptr;
}
const std::map<EProductName, PurchaseItem>* DataBase::GetAllItemEnumerator(EProductCategory category) {
    auto set = _itemSetByCategory.find(category);
    // Null, not an empty map, when the category has no products.
    return set == _itemSetByCategory.end() ? nullptr : &set->second;
}
std::span<const DataBase::RawData> DataBase::RawDataEnumerator() { return _rawDatas; }

// ---- One product

static Quorvel::FuncLogPrinter& ItemPrinter() {
    static Quorvel::LogClassPrinter printer("PurchaseItem", "#ffaa55");
    return printer.GetFuncPrinter("GetMetaData");
}
// Chooses the entry for the player's currency, then the one in usd, then the first there is. A
// product sold only in usd thus shows its usd price everywhere. The result is null without entries
// or before PurchaseHelper knows the currency, and the getters below must allow for that.
const PurchaseItem::CurrencyBaseMetaData* PurchaseItem::GetMetaData() const {
    if (_metaData.empty()) return ItemPrinter().Log("No have any meta data."), nullptr;
    if (!PurchaseHelper::IsInitedCurrencyCodeEnum()) return ItemPrinter().Log("Please initialize to currency code first."), nullptr;
    for (ECurrencyCode code : {PurchaseHelper::CurrencyCodeEnum(), ECurrencyCode::usd})
        if (auto it = _metaData.find(code); it != _metaData.end()) return &it->second;
    // The map is not empty here, as that case has already returned.
    const auto& first = _metaData.begin()->second;
    ItemPrinter().Error(Format("Not found metadata from {0}. use {1}", PurchaseHelper::CurrencyCodeEnum(), first.CurrencyEnum));
    return &first;
}
std::string PurchaseItem::ProductId() const {
    auto* data = GetMetaData();
    return data ? data->ProductId : "";
}
// Compares the ids of all currencies, whereas ProductId gives only the chosen one. A product is
// therefore recognised even when its id belongs to another currency.
bool PurchaseItem::HasProductId(std::string_view productId) const {
    return std::ranges::any_of(_metaData, [&](auto& entry) { return entry.second.ProductId == productId; });
}
std::string PurchaseItem::AdjustToken() const {
    auto* data = GetMetaData();
    return data ? data->AdjustToken : "";
}
std::string PurchaseItem::Price() const {
    auto* data = GetMetaData();
    // A dash stands in for an unknown price, while the id and the token fall back to an empty
    // text.
    return data ? data->Price : "-";
}

} // namespace Quorvel::Telmar::IAP_v2
