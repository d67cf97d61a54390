/*
 * Finds the player's currency, reads prices, and carries a purchase to the store and back.
 * Products are looked up in DataBase, and the store's prices come through PaymentManager. TryBuy
 * runs the purchase against a timer kept in _patience, and the same handle keeps GetUnfinished
 * empty meanwhile. A paid item that nobody waited for is picked up by GetUnfinished and closed
 * with Finish.
 */
#include "Framework/Telmar/IAP_v2/PurchaseHelper.h"
#include "Engine/Services/Services.h"
#include "Framework/Core/App.h"
#include "Framework/Telmar/IAP_v2/DataBase.h"
#include "Framework/Telmar/IAP_v2/PaymentManager.h"
#include "Framework/Util/CoroutineUtil.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Framework/Util/SimpleLoading/SimpleLoading.h"

namespace Quorvel::Telmar::IAP_v2 {

using namespace Engine;

// The first catalogue product whose store currency the parser knows decides for all. Without a
// set-up or a match it is US dollars.
static ECurrencyCode FindCurrency() {
    if (PaymentManager::InitializedIAP())
        for (const DataBase::RawData& rawData : DataBase::RawDataEnumerator()) {
            ECurrencyCode code = CurrencyCodeParser::Parse(PaymentManager::GetProductCurrencyCode(std::string(rawData.ProductId)));
            if (code != ECurrencyCode::unknown) return code;
        }
    return ECurrencyCode::usd;
}

void PurchaseHelper::InitCurrencyCode(std::function<void()> done, bool forced) {
    static Quorvel::LogClassPrinter printer("PurchaseHelper", "#ffaa55");
    if (IsInitedCurrencyCodeEnum() && !forced) {
        printer.Log("InitCurrencyCode", "Already inited and not forced");
        return done();
    }
    // done is a parameter, so the routine's own frame holds it across the wait; a lambda's
    // captures would go with the lambda.
    struct Waiting {
        static Routine Co_Wait(std::function<void()> done) {
            co_await Quorvel::CoroutineUtil::WaitForSecondsOrUntil(5, [] { return PaymentManager::HasAnswered(); });
            _currencyCodeEnum = FindCurrency();
            done();
        }
    };
    Quorvel::App::Coroutine(Waiting::Co_Wait(std::move(done)));
}

bool PurchaseHelper::TryGetPrice(EProductCategory category, EProductName name, std::string& price) {
    price = "-";
    PurchaseItem* item;
    if (!DataBase::TryGetItem(category, name, item)) return false;
    price = item->Price();
    return true;
}
bool PurchaseHelper::TryGetLocalPrice(EProductCategory category, EProductName name, std::string& price) {
    price = "-";
    PurchaseItem* item;
    if (!DataBase::TryGetItem(category, name, item)) return false;
    // The store may not know a product that the catalogue has; price then stays "-" and the result
    // is false.
    std::string local = PaymentManager::GetProductPrice(item->ProductId());
    if (local.empty()) return false;
    price = local;
    return true;
}

Routine PurchaseHelper::Co_GiveUp(Done done) {
    co_await Seconds(30);
    Quorvel::SimpleLoading::HidePartsOfScreen();
    done(EBuyResult::Fail, {});
}

void PurchaseHelper::TryBuy(EProductCategory category, EProductName name, Done done) {
    PurchaseItem* item;
    if (!DataBase::TryGetItem(category, name, item)) return done(EBuyResult::Fail, {});
    Quorvel::SimpleLoading::ShowPartsOfScreen();
    // Started before Buy, so an answer given at once finds it running. The callback keeps its own
    // handle, because _patience may belong to a later purchase by then.
    RoutineHandle patience = _patience = Quorvel::App::Coroutine(Co_GiveUp(done));
    std::string id = item->ProductId();
    Services::Store().Buy(id, [=](StoreResult storeResult, const std::string& receipt) {
        // The cast needs EBuyResult and StoreResult to share their numbers.
        EBuyResult result = EBuyResult(int(storeResult));
        // Once the timer has run out, Co_GiveUp has already called done with Fail. A late answer
        // still goes to PaymentManager, but done is not called a second time.
        bool isAwaited = patience.IsRunning();
        if (isAwaited) {
            patience.Stop();
            Quorvel::SimpleLoading::HidePartsOfScreen();
        }
        auto complete =
            category == EProductCategory::Consumable ? &PaymentManager::OnComplete_Consumalbe : &PaymentManager::OnComplete_NonConsumalbe;
        // Only Success counts as bought here; Restored and AlreadyHas reach done without an
        // analytics event.
        complete(
            id,
            [=](bool) {
                if (isAwaited) done(result, receipt);
            },
            result == EBuyResult::Success, receipt);
    });
}

// Leaves out ids that are not in the catalogue and receipts already passed to Finish.
std::vector<PurchaseHelper::Paid> PurchaseHelper::GetUnfinished() {
    std::vector<Paid> all;
    if (!_patience.IsRunning())
        for (auto& [id, receipt] : Services::Store().Unfinished())
            if (auto* item = DataBase::FindItem(id); item && !_finished->contains(receipt))
                all.push_back({item->CategoryEnum, item->NameEnum, receipt});
    return all;
}
void PurchaseHelper::Finish(const std::string& receipt) {
    // insert reports true only for a new receipt, so repeated calls tell the store once.
    if (_finished->insert(receipt).second) Services::Store().Finish(receipt);
}

} // namespace Quorvel::Telmar::IAP_v2
