/*
 * Hands the registered product ids to the phone's store, and passes its answers and the finished
 * purchases on to callbacks and analytics. PaymentManager holds the lists by category, while
 * IapManager holds the state of the set-up. Set-up runs from InitIapManager through
 * IapManager::Init to the store and comes back by OnInitialized or OnInitializeFailed. The id
 * lists must be filled before that, and prices can be read only after a success. A finished
 * purchase comes in through the two OnComplete_ methods, which send an analytics event for a
 * registered product and then call back.
 */
#include "Framework/Telmar/IAP_v2/PaymentManager.h"
#include "Engine/Core/Scene.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include "Framework/Core/AnalyticsV3/AnalyticsManager.h"
#include <algorithm>

namespace Quorvel::Telmar::IAP_v2 {

using namespace Engine;

static Quorvel::FuncLogPrinter& Printer(const char* function) {
    static Quorvel::LogClassPrinter printer("IAP.PaymentManager", "#ffaa55");
    return printer.GetFuncPrinter(function);
}
static Quorvel::FuncLogPrinter& StorePrinter(const char* function) {
    static Quorvel::LogClassPrinter printer("IAP.IapManager", "#ffaa55");
    return printer.GetFuncPrinter(function);
}

// A category other than Consumable or Nonconsumable, Unknown included, ends at the subscriptions.
PaymentManager::Products& PaymentManager::Of(EProductCategory category) {
    return category == EProductCategory::Consumable      ? *_consumable
           : category == EProductCategory::Nonconsumable ? *_nonConsumable
                                                         : *_subscription;
}

void PaymentManager::Initialize() { InitIapManager(nullptr); }
// done may be empty. It runs before this returns when the store is already set up, otherwise when
// the store answers.
void PaymentManager::InitIapManager(Callback done) {
    if (InitializedIAP()) {
        Printer("InitIapManager").Log("Already initialized.");
        if (done) done(true);
        return;
    }
    IapManager::Init(
        [done](bool isSuccess) {
            Printer("InitIapManager").Log(Format("result: {0}", isSuccess));
            if (done) done(isSuccess);
        },
        _consumable->ids, _nonConsumable->ids, _subscription->ids);
}
bool PaymentManager::InitializedIAP() { return IapManager::IsInitialized(); }
bool PaymentManager::HasAnswered() { return IapManager::IsInitialized() || IapManager::HasFailed(); }
std::string PaymentManager::GetProductPrice(const std::string& productId) { return IapManager::GetProductPrice(productId); }
std::string PaymentManager::GetProductCurrencyCode(const std::string& productId) { return IapManager::GetProductCurrencyCode(productId); }

void PaymentManager::OnComplete_Consumalbe(const std::string& productId, const Callback& callback, bool bought,
                                           const std::string& receipt) {
    OnComplete(EProductCategory::Consumable, "Consumable", productId, callback, bought, receipt);
}
void PaymentManager::OnComplete_NonConsumalbe(const std::string& productId, const Callback& callback, bool bought,
                                              const std::string& receipt) {
    OnComplete(EProductCategory::Nonconsumable, "NonConsumable", productId, callback, bought, receipt);
}
// The callback runs whether or not the product was bought or registered; only the analytics event
// depends on both.
void PaymentManager::OnComplete(EProductCategory category, const char* purchaseType, const std::string& productId, const Callback& callback,
                                bool bought, const std::string& receipt) {
    Printer("OnComplete").Log(Format("productId: {0},  bought: {1}", productId, bought));
    const Products& products = Of(category);
    // The place of the id in its list is also the place of its token: an id at index 2 takes
    // adjustTokens[2]. The token list must therefore be at least as long as the id list.
    auto it = std::ranges::find(products.ids, productId);
    if (bought && it != products.ids.end())
        SendPurchaseAnalytics(category, productId, products.adjustTokens[size_t(it - products.ids.begin())], purchaseType, receipt);
    if (callback) callback(bought);
}

// Nothing is sent when the id, the token or the type is empty, or when there is no payment sender.
void PaymentManager::SendPurchaseAnalytics(EProductCategory category, const std::string& productId, const std::string& token,
                                           const std::string& purchaseType, const std::string& receipt) {
    if (productId.empty() || token.empty() || purchaseType.empty()) return;
    // The price is read from the end of the id, after the last underscore: "gem1_1.99" gives 1.99,
    // which is sent as 199 after rounding. An id without an underscore keeps 2.99 and is sent as
    // 299.
    float price = 2.99f;
    if (size_t mark = productId.rfind('_'); mark != std::string::npos) TryParse(std::string_view(productId).substr(mark + 1), price);
    if (auto* sender = Quorvel::AnalyticsManager::Instance().PaymentEvent())
        sender->Purchase(
            {Engine::ToText(category), productId, productId, token, "USD", RoundToInt(price * 100), Engine::ToText(price), receipt});
}

// ---- The store

COMPONENT(IapManager)

void IapManager::Init(InitCallback initCallback, const std::vector<std::string>& consumable, const std::vector<std::string>& nonConsumable,
                      const std::vector<std::string>& subscription) {
    if (!_instance) {
        _instance = SceneObject::Create("IapManager")->AddComponent<IapManager>();
        Scene::Keep(_instance->GetObject());
    }
    // Stored before the set-up begins, because OnInitialized and OnInitializeFailed take the
    // callback from here.
    _initCallback = std::move(initCallback);
    if (_isInitialized) {
        StorePrinter("Init").Log("Already initialized.");
        return (*_initCallback)(true);
    }
    std::vector<std::pair<std::string, std::string>> products;
    // The logged number is the place in the joined list, so it runs on from one category to the
    // next: after two consumables the first non-consumable is 2.
    auto add = [&](const std::vector<std::string>& ids, const char* type) {
        for (const std::string& id : ids) {
            StorePrinter("Init").Log(Format("Add: [{0}], {1}, {2}", products.size(), id, type));
            products.emplace_back(id, type);
        }
    };
    add(consumable, "Consumable");
    add(nonConsumable, "NonConsumable");
    add(subscription, "Subscription");
    // An empty error text means success.
    Services::Store().SetUp(products, [](const std::string& error) { error.empty() ? OnInitialized() : OnInitializeFailed(error); });
}
void IapManager::OnInitialized() {
    _isInitialized = true;
    // Clears an earlier failure, so that a second try that succeeds does not leave both flags set.
    _hasFailed = false;
    if (*_initCallback) (*_initCallback)(true);
}
void IapManager::OnInitializeFailed(const std::string& reason) {
    _hasFailed = true;
    StorePrinter("OnInitializeFailed").Log("reason: " + reason);
    if (*_initCallback) (*_initCallback)(false);
}

// Both ways to miss are logged under the caller's name and give a null pointer, which the getters
// turn into an empty text or 0.
const StoreProduct* IapManager::Find(const char* function, const std::string& productId) {
    if (!_isInitialized) return StorePrinter(function).Log("store controller is null. productId: " + productId), nullptr;
    const StoreProduct* product = Services::Store().Find(productId);
    if (!product) StorePrinter(function).Log("not found product. productId: " + productId);
    return product;
}
std::string IapManager::GetProductPrice(const std::string& productId) {
    const StoreProduct* product = Find("GetProductPrice", productId);
    return product ? Format("{0} {1}", product->currency, product->price) : "";
}
double IapManager::GetProductPriceDecimal(const std::string& productId) {
    const StoreProduct* product = Find("GetProductPriceDecimal", productId);
    return product ? product->price : 0;
}
std::string IapManager::GetProductCurrencyCode(const std::string& productId) {
    const StoreProduct* product = Find("GetProductCurrencyCode", productId);
    return product ? product->currency : "";
}

} // namespace Quorvel::Telmar::IAP_v2
