/*
 * Passes ad, payment and stage events on to AdjustEventHelper, which finds the tokens and does the
 * sending. The adapters decide only what is let through: ad steps before the revenue are just
 * logged, and purchases are filtered by price. The AppendAdjust overloads are the way in, as the
 * classes are declared nowhere else.
 */
#include "Framework/Core/AnalyticsV3/Adapters.h"
#include "Framework/Core/AnalyticsV3/AdjustEventHelper.h"

// To the attribution service.
namespace Quorvel {

class AdEventAdapter_Adjust : public AdEventAdapter {
public:
    AdEventAdapter_Adjust() : AdEventAdapter("Adjust") {}
    void ReachedDisplayPlacement(EAdType, const std::string&) override { Printer("ReachedDisplayPlacement").Log("Do nothing."); }
    void CallAd(EAdType, const std::string&) override { Printer("CallAd").Log("Do nothing."); }
    void RevenuePaid(const AdRevenuePaidInfo& info) override { AdjustEventHelper::AdRevenuePaid(info); }
};

class PaymentEventAdapter_Adjust : public PaymentEventAdapter {
public:
    PaymentEventAdapter_Adjust() : PaymentEventAdapter("Adjust") {}
    void Purchase(const PaymentPurchaseInfo& info) override {
        // Only prices whose last two digits are 33, 66 or 99 go on. 499 leaves 99 and is sent as
        // 4.99, while 500 leaves 0 and ends in the log.
        int32_t remainder = info.PriceAmountIncrease100Times % 100;
        if (remainder != 33 && remainder != 66 && remainder != 99)
            return Printer("Purchase").Stop("Invalid price. price: " + info.PriceAmount);
        AdjustEventHelper::Purchase(info.TokenId, info.PriceAmountIncrease100Times * 0.01, info.CurrencyCode);
    }
};

class StageEventAdapter_Adjust : public StageEventAdapter {
public:
    StageEventAdapter_Adjust() : StageEventAdapter("Adjust") {}
    void Start(int32_t stage) override { AdjustEventHelper::StageStart(stage); }
    // The score is dropped here, and the helper ignores an end without success.
    void End(int32_t stage, bool isSuccess, int32_t) override { AdjustEventHelper::StageEnd(stage, isSuccess); }
};

void AppendAdjust(AdapterList<AdEventAdapter>& list) { list.push_back(std::make_unique<AdEventAdapter_Adjust>()); }
void AppendAdjust(AdapterList<PaymentEventAdapter>& list) { list.push_back(std::make_unique<PaymentEventAdapter_Adjust>()); }
void AppendAdjust(AdapterList<StageEventAdapter>& list) { list.push_back(std::make_unique<StageEventAdapter_Adjust>()); }

} // namespace Quorvel
