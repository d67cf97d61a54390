#pragma once
#include "Engine/Text/Json.h"
#include "Game/Types/WeaponTypes.h"
#include <memory>
#include <vector>

namespace Vantrel {

// One random bonus of a weapon; 0.05 is 5 %.
struct BonusOption {
    E_BonusOption BonusOptionType{};
    float Value = 0;
    FIELDS(BonusOption, void, BonusOptionType, Value)
};

// One owned weapon. The save record owns it; every list and screen shares it.
struct WeaponStatus {
    int32_t UniqueId = 0; // among all weapons ever owned
    int32_t WeaponId = 0; // its table row
    int32_t Level = 1;    // SetLevel keeps it within the rarity's highest
    E_Rarity Rarity{};
    float AddRate = 0; // rolled when it was made
    int64_t FixedDPSAdd = 0;
    bool IsLock = false;
    bool IsNew = false; // until it is equipped or looked at
    bool IsRecommend = false;
    std::vector<BonusOption> BonusOptions;
    int32_t LevelsAside = 0; // above what this start's tables allow: saved with the others, and back when they are allowed again
    Json Unknown{};

    FIELDS(WeaponStatus, void, UniqueId, WeaponId, Level, Rarity, AddRate, FixedDPSAdd, IsLock, IsNew, IsRecommend, BonusOptions, Unknown)

    void SetLevel(int32_t level);
    void CopyData(const WeaponStatus* other); // what it is, not whose: no id, no fixed damage, no flags
    int64_t DPSAt(int32_t level) const { return CalculateDPS(level, Rarity, AddRate, FixedDPSAdd); }
    int64_t DPS() const { return DPSAt(Level); }
    int64_t OriginDPS() const { return DPSAt(1); }
    static int64_t CalculateDPS(int32_t level, E_Rarity rarity, float addRate, int64_t fixedDPSAdd);

    // Stored for whoever reads the file
    template<class Write> void WriteComputed(Write write) const {
        if (LevelsAside) write("Level", Level + LevelsAside);
        write("DPS", DPS());
        write("OriginDPS", OriginDPS());
    }
};
using OwnedWeapon = std::shared_ptr<WeaponStatus>;

} // namespace Vantrel
