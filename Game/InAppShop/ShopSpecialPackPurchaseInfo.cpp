/*
 * Keeps a table of pack series with a bought flag for each pack, and answers from it whether a
 * pack may be shown now and how many are left. Init fills the table in selling order; Refresh
 * brings one series up to date from the shop's purchase records and then calls the listeners of
 * that title. The queries read just the table, so they are as fresh as the last Refresh.
 */
#include "Game/InAppShop/ShopSpecialPackPurchaseInfo.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/Statics/IAPProduct.h"
#include <algorithm>

namespace Vantrel {

using Telmar::EProductName;

std::string ShopSpecialPackPurchaseInfo::Info::ToText() const {
    return Format("title: {0},  order: {1},  name: {2},  isPurchased: {3}", Title, Order, ProductNameEnum, IsPurchased);
}

void ShopSpecialPackPurchaseInfo::Init() {
    using enum EProductName;
    // The place in each list becomes Order, so moving a name changes which pack must be bought
    // first.
    const std::pair<const char*, std::vector<EProductName>> series[]{{PRODUCT_TITLE_ANCIENT_PACK_1, {lgpack1, lgpack12, lgpack13}},
                                                                     {PRODUCT_TITLE_ANCIENT_PACK_2, {lgpack2, lgpack22, lgpack23}},
                                                                     {PRODUCT_TITLE_STARTER_PACK, {starterpack}}};
    // Without this a second Init would append the same packs again.
    _run->series.Clear();
    for (auto& [title, names] : series) {
        // The size is read before the push, so the first pack of a series gets Order 0, the next
        // one 1.
        for (EProductName name : names) _run->series[title].push_back({title, int32_t(_run->series[title].size()), false, name});
        Refresh(title);
    }
}

// The product that sells this pack for money was bought.
static bool HasBeenBought(EProductName name) {
    auto& shop = ShopController::Instance();
    return std::ranges::any_of(shop.ProductView(), [&](auto& entry) {
        return shop.GetPurchaseRecord(entry.first) > 0 && std::ranges::any_of(entry.second._costGroup, [name](auto& cost) {
                   auto* row = ShopHelper::GetIAPProduct(cost);
                   return row && row->ProductName == name && row->ProductCategory == Telmar::EProductCategory::Nonconsumable;
               });
    });
}

void ShopSpecialPackPurchaseInfo::Refresh(const std::string& title) {
    Series* series = _run->series.Find(title);
    if (!series) return Log::Info("Not found list from title. title: " + title);
    for (Info& info : *series) {
        info.IsPurchased = HasBeenBought(info.ProductNameEnum);
        Log::Info("  - " + info.ToText());
    }
    // Called after the whole series is updated, because a listener may ask IsVisible, which also
    // looks at the pack before.
    if (auto* listeners = _run->onRefresh.Find(title)) (*listeners)();
}

const ShopSpecialPackPurchaseInfo::Info* ShopSpecialPackPurchaseInfo::Find(EProductName name, const Series*& series) {
    for (auto& [title, infos] : _run->series)
        for (const Info& info : infos)
            if (info.ProductNameEnum == name) {
                // Set on a hit alone: callers must check the returned pointer before they touch
                // series.
                series = &infos;
                return &info;
            }
    return nullptr;
}
bool ShopSpecialPackPurchaseInfo::IsPurchased(EProductName name) {
    const Series* series;
    const Info* info = Find(name, series);
    return info && info->IsPurchased;
}
bool ShopSpecialPackPurchaseInfo::IsVisible(EProductName name) {
    const Series* series;
    const Info* info = Find(name, series);
    // For example lgpack12 has Order 1, so it shows once lgpack1 at index 0 is bought and until it
    // is bought itself.
    return info && !info->IsPurchased && (info->Order == 0 || (*series)[size_t(info->Order - 1)].IsPurchased);
}
int32_t ShopSpecialPackPurchaseInfo::GetLeftPurchaseCount(EProductName name) {
    const Series* series;
    const Info* info = Find(name, series);
    // The pack itself is counted: lgpack12 gives 3 - 1 = 2.
    return info ? int32_t(series->size()) - info->Order : 0;
}
int32_t ShopSpecialPackPurchaseInfo::GetTotalPurchasableCount(EProductName name) {
    const Series* series;
    return Find(name, series) ? int32_t(series->size()) : 0;
}

} // namespace Vantrel
