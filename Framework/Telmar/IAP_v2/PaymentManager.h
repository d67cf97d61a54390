/*
 * Declares the payment side of the shop in two layers. PaymentManager takes ids and tokens by
 * category, starts the set-up and closes a purchase. Beneath it IapManager talks to the store and
 * keeps the outcome in static flags, which InitializedIAP and HasAnswered read. The order is to
 * register the ids, then initialize, then ask for prices.
 */
#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Services/Services.h"
#include "Framework/Telmar/IAP_v2/ProductTypes.h"
#include <functional>
#include <string>
#include <vector>

namespace Quorvel::Telmar::IAP_v2 {

// Sets up the phone's store with the catalogue's ids, and reports what was bought.
class PaymentManager {
public:
    using Texts = std::vector<std::string>;
    // Two parallel lists, filled by separate calls; OnComplete finds a token by the index of its
    // id.
    struct Products {
        Texts ids, adjustTokens; // in the same order
    };
    using Callback = std::function<void(bool)>;

    // A call replaces the whole list and does not add to it. The ids are read when set-up starts,
    // so a list registered later is not part of that set-up.
    static void RegistConsumable(Texts productIds) { _consumable->ids = std::move(productIds); }
    static void RegistNonConsumable(Texts productIds) { _nonConsumable->ids = std::move(productIds); }
    static void RegistSubscription(Texts productIds) { _subscription->ids = std::move(productIds); }
    static void RegistAdjustConsumable(Texts tokens) { _consumable->adjustTokens = std::move(tokens); }
    static void RegistAdjustNonConsumable(Texts tokens) { _nonConsumable->adjustTokens = std::move(tokens); }
    static void RegistAdjustSubscription(Texts tokens) { _subscription->adjustTokens = std::move(tokens); }
    static void Initialize(); // the start-up's step: the answer comes later
    static void InitIapManager(Callback done);
    static bool InitializedIAP();
    static bool HasAnswered(); // the store is set up, or has refused
    static std::string GetProductPrice(const std::string& productId);
    static std::string GetProductCurrencyCode(const std::string& productId);

    static void OnComplete_Consumalbe(const std::string& productId, const Callback& callback, bool bought, const std::string& receipt);
    static void OnComplete_NonConsumalbe(const std::string& productId, const Callback& callback, bool bought, const std::string& receipt);
    static void SendPurchaseAnalytics(EProductCategory category, const std::string& productId, const std::string& token,
                                      const std::string& purchaseType, const std::string& receipt);

private:
    // purchaseType is the text for analytics, while category picks the list to search.
    static void OnComplete(EProductCategory category, const char* purchaseType, const std::string& productId, const Callback& callback,
                           bool bought, const std::string& receipt);
    static inline Engine::RunValue<Products> _consumable, _nonConsumable, _subscription;
    static Products& Of(EProductCategory category);
};

// The object that stands for the store, kept across scenes. A failed set-up is an answer too: the shop opens without its prices.
class IapManager : public Engine::Component {
public:
    using InitCallback = std::function<void(bool isSuccess)>;
    static void Init(InitCallback initCallback, const std::vector<std::string>& consumable, const std::vector<std::string>& nonConsumable,
                     const std::vector<std::string>& subscription);
    static bool IsInitialized() { return _isInitialized; }
    static bool HasFailed() { return _hasFailed; }
    static std::string GetProductPrice(const std::string& productId); // "USD 1.99"; empty: not known
    // 0 when the product is not known or the store is not set up.
    static double GetProductPriceDecimal(const std::string& productId);
    static std::string GetProductCurrencyCode(const std::string& productId);

private:
    static void OnInitialized();
    static void OnInitializeFailed(const std::string& reason);
    // function is the name under which a miss is logged. The pointer is null until set-up has
    // succeeded.
    static const Engine::StoreProduct* Find(const char* function, const std::string& productId);
    static inline Engine::Ref<IapManager> _instance;
    // Both are false until the store answers. Success sets the first and clears the second;
    // failure sets only the second.
    static inline Engine::RunValue<bool> _isInitialized = false, _hasFailed = false;
    static inline Engine::RunValue<InitCallback> _initCallback;
};

} // namespace Quorvel::Telmar::IAP_v2
