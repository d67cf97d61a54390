#pragma once
#include "Framework/Telmar/IAP_v2/ProductTypes.h"
#include <functional>
#include <string>

namespace Telmar::IAP_v2 {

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
    // The game takes no touches until the store answers, so nothing is bought twice. After 30 seconds without a word that was a Fail;
    // should the store sell after all, `done` hears of it once more, for what was paid is handed over.
    static void TryBuy(EProductCategory category, EProductName name, std::function<void(EBuyResult)> done);

private:
    static inline ECurrencyCode _currencyCodeEnum = ECurrencyCode::unknown;
};

} // namespace Telmar::IAP_v2
