/*
 * Plain records that carry one paid ad impression or one purchase from the game through a sender
 * to its adapters, each able to write itself out as text for the log.
 */
#pragma once
#include "Engine/Core/Enum.h"
#include "Engine/Text/Format.h"
#include <string>

namespace Quorvel {

using namespace Engine;

// The numbers matter: ServiceAdType in the ByteBrew adapters uses them as an index into a
// three-entry table, so the first three types must keep 0 to 2.
ENUM(EAdType, Banner = 0, Interstitial = 1, RewardedVideo = 2, AppOpen = 3, Native = 4)

struct AdRevenuePaidInfo {
    EAdType AdType = EAdType::Banner;
    std::string NetworkName, AdUnitId, Placement, NetworkPlacement, Waterfall;
    double Revenue = 0; // US dollars

    std::string ToText() const {
        return Format(
            "adType: {0},  networkName: {1}, adUnitId: {2},  placement: {3},  NetworkPlacement: {4},  Waterfall: {5},  revenue: {6}",
            AdType, NetworkName, AdUnitId, Placement, NetworkPlacement, Waterfall, Revenue);
    }
};

struct PaymentPurchaseInfo {
    std::string ProductCategory, ProductName, ProductId;
    std::string TokenId; // of the attribution event
    std::string CurrencyCode;
    // The price in hundredths: 499 stands for 4.99, and readers multiply by 0.01 to get the amount
    // back.
    int32_t PriceAmountIncrease100Times = 0;
    std::string PriceAmount, Receipt;

    std::string ToText() const {
        return Format(
            "PaymentPurchaseInfo - category: {0},  name: {1},  productId: {2},  token: {3},  currencyCode: {4},  priceAmount: {5},  "
            "priceAmountIncrease100Times: {6}",
            ProductCategory, ProductName, ProductId, TokenId, CurrencyCode, PriceAmount, PriceAmountIncrease100Times);
    }
};

} // namespace Quorvel
