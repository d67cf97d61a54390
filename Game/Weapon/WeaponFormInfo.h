#pragma once
#include "Game/SaveData/WeaponStatus.h"
#include "Game/Types/ItemFormFillInfo.h"
#include <algorithm>

namespace Vantrel {

// What a weapon card shows: an owned weapon, or one that may be won. Changing it changes no weapon.
struct WeaponFormInfo {
    int UniqueId() const { return _uniqueId; }
    int WeaponId() const { return _weaponId; }
    int Level() const { return _level; }
    void SetLevel(int level) { _level = std::min(level, _maxLevel); } // to look ahead
    int MaxLevel() const { return _maxLevel; }                        // of its rarity; -1 when the tables don't know it

    E_Rarity Rarity = E_Rarity::NONE;
    float AddRate = 0;
    int64_t FixedDPSAdd = 0;
    int64_t DPS = 0;
    std::vector<BonusOption> BonusOptions;
    bool IsLock = false, IsNew = false, IsRecommend = false;

    void SetData(const WeaponStatus& weapon);
    void SetData(const WeaponFormInfo& other);
    void SetData(const ItemFormFillInfo& item); // not owned yet

private:
    void SetMaxLevel();

    int _uniqueId = 0;
    int _weaponId = -1;
    int _level = 1, _maxLevel = 1;
};

} // namespace Vantrel
