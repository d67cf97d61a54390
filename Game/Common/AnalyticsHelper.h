/*
 * Declares the calls through which the game passes its figures to analytics. They are all static
 * and the class declares no state, so a caller needs no instance and hands over each figure
 * itself. Most figures are plain int32_t values side by side, which means the compiler cannot
 * notice two that change places. Lists arrive as spans, which only view the caller's storage.
 */
#pragma once
#include "Game/Types/Names.h"
#include <cstdint>
#include <span>
#include <string>

namespace Vantrel {

// What the game reports about itself. What every report needs, such as the days since installation, it adds by itself.
class AnalyticsHelper {
public:
    static void SendAppStartEvent(int32_t playerLevel, int32_t stageMaxLevel);
    // The quest comes before the level here, the reverse of SendAD2Event and SendPurchase2Event.
    // Both are int32_t, so swapped arguments still compile.
    static void SendMainQuestClearEvent(int32_t mainQuestId, int32_t playerLevel);
    static void SendPlayerDeathEvent(int32_t playerlevel, int32_t deathcount, int32_t deathcount_day, const std::string& deathcause);
    static void SendAD2Event(int32_t playerlevel, int32_t mainquest, const std::string& placement);
    static void SendPurchase2Event(int32_t playerlevel, int32_t mainquest, const std::string& productName);
    static void SendPurchaseNoAds(int32_t playerlevel, int32_t purchase_count, const std::string& purchase_previous);
    // The level stands fifth, behind four amounts. ispaid is text, while the level-up reports take
    // paid as a number.
    static void SendChangeInAppCurreny(int32_t change_amount, int32_t amount_own, int32_t totalgain, int32_t totalspend,
                                       int32_t playerlevel, const std::string& placement_gain, const std::string& placement_spend,
                                       const std::string& ispaid);
    static void SendOpenChest_Store(int32_t playerlevel, int32_t chestopen_count, const std::string& chest_type,
                                    const std::string& openpath);

    // At a new level
    static void SendPlayerLevelUpEvent_Equip(int32_t playerlevel, std::span<const int32_t> equipWeaponIds);
    static void SendPlayerLevelUpEvent_Currency_Ingame(int32_t playerlevel, int32_t GoldGet, int32_t GoldGet_factor, int32_t Orb1Get,
                                                       int32_t Orb2Get, int32_t BlueStoneGet, int32_t GemGet, int32_t paid);
    static void SendPlayerLevelUpEvent_Currency_RV(int32_t playerlevel, int32_t RVGoldGet, int32_t RVGoldGet_factor, int32_t RVOrb1Get,
                                                   int32_t RVOrb2Get, int32_t RVBlueStoneGet, int32_t paid);
    // Only the position in the span tells the rarity, so a rarity with no weapons needs its 0 in
    // place.
    static void SendPlayerLevelUpEvent_Weapons(int32_t playerlevel, std::span<const int32_t> counts); // by rarity, from Normal on

    // At the first kill of a boss
    static void SendFirstBossKillStatus(int32_t playerlevel, int32_t mainquest, const std::string& bossname);
    static void SendFirstBossKillSpecStatus(int32_t playerlevel, std::span<const int32_t> equipWeaponIds, const std::string& bossname);

    // Steps of the tutorial, and of stages
    static void SendFunnel_Open(const std::string& eventLog);
    static void SendFunnel_Start(const std::string& eventLog);
    static void SendFunnel_End(const std::string& eventLog);
    static void SendStage_Start(int32_t stage);
    static void SendStage_Fail(int32_t stage);
    static void SendStage_Complete(int32_t stage, int32_t score);

    // A fixed text, not a question to the device.
    static std::string GetOSName() { return "android"; }
};

} // namespace Vantrel
