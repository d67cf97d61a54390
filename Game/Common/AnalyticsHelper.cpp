/*
 * Builds the game's reports and hands them to the analytics senders. The general ones go through
 * Send as a name with lists of whole numbers, texts and decimals; the tutorial funnel and the
 * stages have senders of their own. When a sender is null the report is dropped and the caller
 * isn't told. Nothing is remembered between calls: levels and totals come from the caller, while
 * days, ad counts and play time are read at the moment of sending.
 */
#include "Game/Common/AnalyticsHelper.h"
#include "Framework/Core/AnalyticsCommon/DeviceInfoManager.h"
#include "Framework/Core/AnalyticsCommon/SessionTimeTracker.h"
#include "Framework/Core/AnalyticsV3/AnalyticsManager.h"
#include "Framework/Core/User.h"

namespace Vantrel {

using Longs = AnalyticsLongParamList;
using Texts = AnalyticsStringParamList;
using Doubles = AnalyticsDoubleParamList;

// Null texts or doubles mean the report has no such list. The pointers lead to the caller's
// locals, which are gone once the calling report function returns.
static void Send(const char* name, const Longs& longs, const Texts* texts = nullptr, const Doubles* doubles = nullptr) {
    if (auto* sender = AnalyticsManager::Instance().VerboseEvent()) sender->Send(name, texts, &longs, doubles);
}

// ---- What the reports have in common

static int64_t Days() { return DeviceInstallationInfo::GetDaysSinceInstallation(); }
static int64_t ActiveDays() { return DeviceInstallationInfo::GetActiveDaysCount(); }
static int64_t Videos() { return User::RvImpressionCount(); }
static int64_t Interstitials() { return User::IsImpressionCount(); }
static Doubles PlayTime() { // nobody counts it before the reports begin
    // The caller still passes the address of this empty list, so the sender gets an empty list and
    // not null.
    if (!AnalyticsManager::Instance().IsInited()) return {};
    return {{"totalplaytime", SessionTimeTracker::GetUserTotalPlayTimeSeconds()}};
}
// Appends to the list it is given, so the report's own texts, if there are any, stay in front.
static void AddDevice(Texts& texts) {
    texts.Add("os", AnalyticsHelper::GetOSName());
    texts.Add("build_version", DeviceInfoManager::BuildVersion());
    texts.Add("country", DeviceInfoManager::CountryCode());
}
static void AddWeapons(Longs& longs, std::span<const int32_t> ids) {
    // Slots count from 1 in the key: ids {7, 9} give weaponslot_1 = 7 and weaponslot_2 = 9, with
    // no key for the other four. Ids past the sixth are left out.
    for (size_t slot = 0; slot < 6 && slot < ids.size(); ++slot) longs.Add("weaponslot_" + std::to_string(slot + 1), ids[slot]);
}

// ---- The reports

void AnalyticsHelper::SendAppStartEvent(int32_t playerLevel, int32_t stageMaxLevel) {
    Doubles time = PlayTime();
    // There are no device texts here, hence the null. This is the one report with the session
    // count, which is read from the tracker and not passed in.
    Send("app_start",
         {{"playerlevel", playerLevel},
          {"stagemaxlv", stageMaxLevel},
          {"cohort", Days()},
          {"cohort_play", ActiveDays()},
          {"sessioncount", SessionTimeTracker::GetSessionCount()},
          {"rv_count", Videos()}},
         nullptr, &time);
}
void AnalyticsHelper::SendMainQuestClearEvent(int32_t mainQuestId, int32_t playerLevel) {
    Doubles time = PlayTime();
    Texts texts;
    AddDevice(texts);
    // The quest goes out as mainquestID here, but as mainquest in ad_2, purchase_2 and
    // bosskill_status.
    Send("mainquest_clear",
         {{"mainquestID", mainQuestId},
          {"playerlevel", playerLevel},
          {"cohort", Days()},
          {"cohort_play", ActiveDays()},
          {"rv_count", Videos()},
          {"is_count", Interstitials()}},
         &texts, &time);
}
void AnalyticsHelper::SendPlayerDeathEvent(int32_t playerlevel, int32_t deathcount, int32_t deathcount_day, const std::string& deathcause) {
    Texts texts{{"deathcause", deathcause}};
    Send("death_count", {{"playerlevel", playerlevel}, {"deathcount", deathcount}, {"deathcount_day", deathcount_day}}, &texts);
}

// The texts are taken by value, so the device fields are added to this call's own list. An ad_2
// report ends up with placement, os, build_version and country.
static void SendWithAds(const char* name, int32_t playerlevel, int32_t mainquest, Texts texts) {
    Doubles time = PlayTime();
    AddDevice(texts);
    Send(
        name,
        {{"playerlevel", playerlevel}, {"mainquest", mainquest}, {"is_count", Interstitials()}, {"rv_count", Videos()}, {"cohort", Days()}},
        &texts, &time);
}
void AnalyticsHelper::SendAD2Event(int32_t playerlevel, int32_t mainquest, const std::string& placement) {
    SendWithAds("ad_2", playerlevel, mainquest, {{"placement", placement}});
}
void AnalyticsHelper::SendPurchase2Event(int32_t playerlevel, int32_t mainquest, const std::string& productName) {
    SendWithAds("purchase_2", playerlevel, mainquest, {{"product_name", productName}});
}
void AnalyticsHelper::SendPurchaseNoAds(int32_t playerlevel, int32_t purchase_count, const std::string& purchase_previous) {
    Doubles time = PlayTime();
    Texts texts{{"purchase_previous", purchase_previous}};
    // Doesn't go through SendWithAds: it carries the active days and the purchase count, but
    // neither the main quest nor the device.
    Send("NoAds_purchase",
         {{"playerlevel", playerlevel},
          {"rv_count", Videos()},
          {"is_count", Interstitials()},
          {"cohort", Days()},
          {"cohort_play", ActiveDays()},
          {"purchase_count", purchase_count}},
         &texts, &time);
}
void AnalyticsHelper::SendChangeInAppCurreny(int32_t change_amount, int32_t amount_own, int32_t totalgain, int32_t totalspend,
                                             int32_t playerlevel, const std::string& placement_gain, const std::string& placement_spend,
                                             const std::string& ispaid) {
    // ispaid is a text here, while the level-up currency reports send paid as a number.
    Texts texts{{"placement_gain", placement_gain}, {"placement_spend", placement_spend}, {"ispaid", ispaid}};
    Send("Currency_tracker",
         {{"change_amount", change_amount},
          {"amount_own", amount_own},
          {"totalgain", totalgain},
          {"totalspend", totalspend},
          {"playerlevel", playerlevel}},
         &texts);
}
void AnalyticsHelper::SendOpenChest_Store(int32_t playerlevel, int32_t chestopen_count, const std::string& chest_type,
                                          const std::string& openpath) {
    Doubles time = PlayTime();
    Texts texts{{"chest_type", chest_type}, {"openpath", openpath}};
    Send("ShopChest_Open", {{"playerlevel", playerlevel}, {"chestopen_count", chestopen_count}}, &texts, &time);
}

// One of four level-up reports, each sent as a separate event; the player's level is the one key
// all four share.
void AnalyticsHelper::SendPlayerLevelUpEvent_Equip(int32_t playerlevel, std::span<const int32_t> equipWeaponIds) {
    Longs longs{{"playerlevel", playerlevel}};
    AddWeapons(longs, equipWeaponIds);
    Send("lvup_spec_status", longs);
}
void AnalyticsHelper::SendPlayerLevelUpEvent_Currency_Ingame(int32_t playerlevel, int32_t GoldGet, int32_t GoldGet_factor, int32_t Orb1Get,
                                                             int32_t Orb2Get, int32_t BlueStoneGet, int32_t GemGet, int32_t paid) {
    Send("lvup_currency_status", {{"playerlevel", playerlevel},
                                  {"GoldGet", GoldGet},
                                  {"GoldGet_factor", GoldGet_factor},
                                  {"Orb1Get", Orb1Get},
                                  {"Orb2Get", Orb2Get},
                                  {"BlueStoneGet", BlueStoneGet},
                                  {"GemGet", GemGet},
                                  {"paid", paid}});
}
void AnalyticsHelper::SendPlayerLevelUpEvent_Currency_RV(int32_t playerlevel, int32_t RVGoldGet, int32_t RVGoldGet_factor,
                                                         int32_t RVOrb1Get, int32_t RVOrb2Get, int32_t RVBlueStoneGet, int32_t paid) {
    // The keys repeat those of lvup_currency_status with RV in front, apart from playerlevel and
    // paid; there is no gem key.
    Send("lvup_currency_status_rv", {{"playerlevel", playerlevel},
                                     {"RVGoldGet", RVGoldGet},
                                     {"RVGoldGet_factor", RVGoldGet_factor},
                                     {"RVOrb1Get", RVOrb1Get},
                                     {"RVOrb2Get", RVOrb2Get},
                                     {"RVBlueStoneGet", RVBlueStoneGet},
                                     {"paid", paid}});
}
void AnalyticsHelper::SendPlayerLevelUpEvent_Weapons(int32_t playerlevel, std::span<const int32_t> counts) {
    // Position ties a name to its count, so the order here has to match the order in which the
    // caller fills counts.
    static constexpr const char* names[] = {"normal_count",    "fine_count",    "rare_count",   "epic_count",
                                            "legendary_count", "ancient_count", "mythic_count", "exotic_count"};
    Longs longs{{"playerlevel", playerlevel}};
    // Stops at the shorter of the two: counts {5, 3} send normal_count 5 and fine_count 3, and a
    // ninth count is ignored.
    for (size_t i = 0; i < std::size(names) && i < counts.size(); ++i) longs.Add(names[i], counts[i]);
    Send("lvup_weapon_status", longs);
}

void AnalyticsHelper::SendFirstBossKillStatus(int32_t playerlevel, int32_t mainquest, const std::string& bossname) {
    Doubles time = PlayTime();
    Texts texts{{"bossname", bossname}};
    // That the kill is the first is for the caller to know; a second call sends a second report.
    Send("bosskill_status", {{"playerlevel", playerlevel}, {"cohort", Days()}, {"cohort_play", ActiveDays()}, {"mainquest", mainquest}},
         &texts, &time);
}
void AnalyticsHelper::SendFirstBossKillSpecStatus(int32_t playerlevel, std::span<const int32_t> equipWeaponIds,
                                                  const std::string& bossname) {
    Texts texts{{"bossname", bossname}};
    Longs longs{{"playerlevel", playerlevel}};
    AddWeapons(longs, equipWeaponIds);
    Send("bosskill_spec_status", longs, &texts);
}

// Uses the funnel's sender rather than Send; the category is fixed, so Open, Start and End differ
// in the action alone.
static void SendFunnel(const char* action, const std::string& eventLog) {
    if (auto* sender = AnalyticsManager::Instance().FunnelEvent()) sender->Send("Tutorial", action, eventLog);
}
void AnalyticsHelper::SendFunnel_Open(const std::string& eventLog) { SendFunnel("Open", eventLog); }
void AnalyticsHelper::SendFunnel_Start(const std::string& eventLog) { SendFunnel("Start", eventLog); }
void AnalyticsHelper::SendFunnel_End(const std::string& eventLog) { SendFunnel("End", eventLog); }
void AnalyticsHelper::SendStage_Start(int32_t stage) {
    if (auto* sender = AnalyticsManager::Instance().StageEvent()) sender->Start(stage);
}
void AnalyticsHelper::SendStage_Fail(int32_t stage) {
    // A failed stage ends through the same call as a completed one, told apart by false, and its
    // score is sent as 0.
    if (auto* sender = AnalyticsManager::Instance().StageEvent()) sender->End(stage, false, 0);
}
void AnalyticsHelper::SendStage_Complete(int32_t stage, int32_t score) {
    if (auto* sender = AnalyticsManager::Instance().StageEvent()) sender->End(stage, true, score);
}

} // namespace Vantrel
