#pragma once
#include "Engine/Core/PerRun.h"
#include "Framework/Telmar/IAP_v2/ProductTypes.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Types/Names.h"
#include <string>
#include <vector>

namespace Vantrel {

// Packs that are sold one after the other: the next one comes when the one before it is bought. A series is named by its packs' title.
class ShopSpecialPackPurchaseInfo {
public:
    static constexpr const char *PRODUCT_TITLE_ANCIENT_PACK_1 = "Ancient Pack 1", *PRODUCT_TITLE_ANCIENT_PACK_2 = "Ancient Pack 2",
                                *PRODUCT_TITLE_STARTER_PACK = "Starter Pack";
    using EProductName = Telmar::EProductName;

    struct Info {
        std::string Title;
        int32_t Order = INT32_MAX; // in its series
        bool IsPurchased = false;
        EProductName ProductNameEnum{};
        std::string ToText() const;
    };

    static void Init();
    static void Refresh(const std::string& title); // after a purchase
    static bool IsSeries(const std::string& title) { return _run->series.Contains(title); }

    static bool IsPurchased(EProductName name);
    static bool IsVisible(EProductName name);               // it is its turn
    static int32_t GetLeftPurchaseCount(EProductName name); // from this one to the last
    static int32_t GetTotalPurchasableCount(EProductName name);

    template<class... Receiver> static void RegisterRefreshListener(const std::string& title, Receiver... receiver) {
        _run->onRefresh[title].Add(receiver...); // named as for any event
    }
    template<class... Receiver> static void UnregisterRefreshListener(const std::string& title, Receiver... receiver) {
        if (auto* listeners = _run->onRefresh.Find(title)) listeners->Remove(receiver...);
    }

private:
    using Series = std::vector<Info>;
    static const Info* Find(EProductName name, const Series*& series);

    struct Run {
        OrderedMap<std::string, Series> series;
        OrderedMap<std::string, Event<>> onRefresh;
    };
    static inline PerRun<Run> _run;
};

} // namespace Vantrel
