#pragma once
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Routine.h"
#include "Framework/Telmar/IAP_v2/ProductTypes.h"
#include <functional>
#include <set>
#include <string>
#include <vector>

namespace Quorvel::Telmar::IAP_v2 {

ENUM(EBuyResult, Fail = 0, Success = 1, Restored = 2, AlreadyHas = 3)

// Prices and purchases by a product's category and name.
class PurchaseHelper {
public:
    static ECurrencyCode CurrencyCodeEnum() { return _currencyCodeEnum; }
    static bool IsInitedCurrencyCodeEnum() { return _currencyCodeEnum != ECurrencyCode::unknown; }
    // Waits for the store; one that fails, or says nothing for five seconds, counts as ready with US dollars.
    static void InitCurrencyCode(std::function<void()> done, bool forced = false);

    static bool TryGetPrice(EProductCategory category, EProductName name, std::string& price);      // the catalogue's; "-" without one
    static bool TryGetLocalPrice(EProductCategory category, EProductName name, std::string& price); // the store's
    // The game takes no touches until the store answers, so nothing is bought twice. After 30 seconds without a word that was a Fail.
    using Done = std::function<void(EBuyResult result, const std::string& receipt)>;
    static void TryBuy(EProductCategory category, EProductName name, Done done);

    // Who hands over what was paid says so, once that is saved. Until then the store offers it again: after a crash, or when it sold
    // something after all that nobody waited for any longer.
    struct Paid {
        EProductCategory Category;
        EProductName Name;
        std::string Receipt;
    };
    static std::vector<Paid> GetUnfinished(); // none while a purchase is under way
    static void Finish(const std::string& receipt);

private:
    static Engine::Routine Co_GiveUp(Done done);
    static inline Engine::RoutineHandle _patience;                   // with the purchase under way
    static inline Engine::RunValue<std::set<std::string>> _finished; // the store may hear of it late
    static inline Engine::RunValue<ECurrencyCode> _currencyCodeEnum = ECurrencyCode::unknown;
};

} // namespace Quorvel::Telmar::IAP_v2
