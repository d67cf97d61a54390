/*
 * Reports a level-up to analytics in up to four events: equipped weapons, currency gained in game,
 * currency gained from videos, and owned weapons by rarity. Player::ChangeLevel calls it as its
 * last step, when the new stats are in force. Without the player's save data the two currency
 * events are left out, while the other two still go.
 */
#include "Engine/Math/Mathf.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Game/Battle/Player.h"
#include "Game/Common/AnalyticsHelper.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Player.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponForge.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

using enum E_StackableItemType;

// What the hero has and what he ever gained, in all and from videos.
void Player::SendLevelUpReports() {
    int32_t level = PlayerLevel::Level();
    AnalyticsHelper::SendPlayerLevelUpEvent_Equip(level, WeaponSlots::GetEquipWeaponIds());

    if (auto gains = SaveDataManager::GetData<SaveData_Player>()) {
        static LogClassPrinter printer("Player", "ffaa33");
        // Sends between Begin and End, so that whatever is logged on the way falls into the same
        // block. The callback runs before report returns, which is why the lambdas may capture
        // locals by reference.
        auto report = [](const char* name, int64_t allGold, auto send) {
            auto& log = printer.GetFuncPrinter(name);
            log.Begin();
            CompressedCurrencyData gold = CurrencyHelper::GetCompressedCurrencyData(allGold);
            log.Log("Gain Accumulate gold(" + gold.ToText() + ")");
            send(gold);
            log.End();
        };
        // These go out as plain integers with any fraction cut off. Gold goes as mantissa and
        // exponent instead.
        auto all = [&](E_StackableItemType type) { return TruncToInt(double(gains->GetCurrencyAmount(type))); };
        auto fromVideos = [&](E_StackableItemType type) { return TruncToInt(double(gains->GetCurrencyAmount_RV(type))); };
        report("SendLevelUpCurrencyIngame", gains->GetCurrencyAmount(Stackable_Gold), [&](const CompressedCurrencyData& gold) {
            AnalyticsHelper::SendPlayerLevelUpEvent_Currency_Ingame(level, gold.Mantissa, gold.Exponent, all(Stackable_SoulStone),
                                                                    all(Stackable_SoulStone2), all(Stackable_Gem), all(Stackable_Crystal),
                                                                    0);
        });
        report("SendLevelUpCurrencyRV", gains->GetCurrencyAmount_RV(Stackable_Gold), [&](const CompressedCurrencyData& gold) {
            AnalyticsHelper::SendPlayerLevelUpEvent_Currency_RV(level, gold.Mantissa, gold.Exponent, fromVideos(Stackable_SoulStone),
                                                                fromVideos(Stackable_SoulStone2), fromVideos(Stackable_Gem), 0);
        });
    }

    // The index is the rarity less one: rarity 3 is counted in counts[2], MAX_RARITY in the last
    // place. Weapons outside the range from Normal to MAX_RARITY are left out, so none is counted
    // past the end.
    std::array<int32_t, int(WeaponForge::MAX_RARITY)> counts{};
    for (auto& [id, weapon] : Arsenal::OwnList())
        if (weapon->Rarity >= E_Rarity::Normal && weapon->Rarity <= WeaponForge::MAX_RARITY) ++counts[size_t(weapon->Rarity) - 1];
    AnalyticsHelper::SendPlayerLevelUpEvent_Weapons(level, counts);
}

} // namespace Vantrel
