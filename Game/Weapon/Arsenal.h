#pragma once
#include "Engine/Core/PerRun.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/WeaponStatus.h"
#include "Game/SaveData/WithRecord.h"
#include <functional>

namespace Quorvel::Statics {
struct WeaponData;
}
namespace Vantrel {

class SaveData_Weapon;

// All weapons that the player owns, each named by its unique id.
class Arsenal : public WithRecord<SaveData_Weapon> {
public:
    static const OrderedMap<int32_t, OwnedWeapon>& OwnList();
    static const OrderedMap<int32_t, std::vector<OwnedWeapon>>& OwnList_WeaponID();
    static const std::vector<OwnedWeapon>& OwnList_DPSSort(); // the strongest first
    static OwnedWeapon GetWeaponStatus(int32_t uniqueId);     // none when it is not owned
    static const WeaponData* GetWeaponData(int32_t uniqueId);
    static int64_t CalculateDPS(int32_t level, E_Rarity rarity, float addRate, int64_t fixedDPSAdd) {
        return WeaponStatus::CalculateDPS(level, rarity, addRate, fixedDPSAdd);
    }
    static void UpdateDPSSortList(); // after every change that may move a weapon; marks the recommended ones too
    static bool HasNewWeapon();
    static void HideAllRedDot();
    static bool CheckFirstAcquiredWeapon_AndRegist(int32_t weaponId); // true once for each kind of weapon
    static void LockWeapon(int32_t uniqueId, bool isLock);
    static void ShowDetailView(int32_t uniqueId, std::function<void()> onClose);

    static int32_t AcquireWeapon(int32_t weaponID, const NewWeapon& has); // its unique id; 0 when there is no such weapon
    static int32_t AcquireWeapon(int32_t weaponID, bool isRandomDPS = true, bool isBonusOptions = true, int64_t fixedDPSAdd = 0,
                                 bool isSortDPSList = true) {
        return AcquireWeapon(weaponID, {isRandomDPS, isBonusOptions, fixedDPSAdd, isSortDPSList});
    }
    static std::vector<BonusOption> GetBonusOptions(int32_t count);
    static bool TryDeleteWeapon(int32_t uniqueId, bool isSortDPSList = true);

    static inline RunEvent<const OwnedWeapon&> OnAcquireWeapon, OnDeleteWeapon;

    // For the developer's console
    static void CheatDeleteWeapon(int32_t uniqueId) { TryDeleteWeapon(uniqueId); }

protected:
    static void ListAll(); // what the record has
};

} // namespace Vantrel
