/*
 * Declares a row that holds levels for the player, the upgrades and six numbered weapon places
 * side by side. It has no logic of its own: Parser fills the table by the class name, and the
 * static getters read from it.
 */
#pragma once
#include "Framework/Statics/DataBase.h"

namespace Quorvel::Statics {

// A developer's shortcut: a player's whole progress at once.
struct MilestonePresetData : Data {
    std::string Desc;
    int LV_Player = 0;
    int LV_Power = 0, LV_Cargo = 0, LV_MoveSpeed = 0, LV_Hp = 0, LV_Crit_Rate = 0, LV_AttackSpeed = 0, LV_Crit_Damage = 0, LV_HPRegen = 0,
        LV_DoubleAttack_Rate = 0, LV_TripleAttack_Rate = 0;
    int Lv_Sp_Grade = 0, Lv_Sp_Power = 0, Lv_Sp_Cargo = 0, Lv_Sp_MoveSpeed = 0, Lv_Sp_Hp = 0, Lv_Sp_HPRegen = 0, Lv_Sp_Crit_Rate = 0,
        Lv_Sp_DoubleAttack_Rate = 0, Lv_Sp_TripleAttack_Rate = 0, Lv_Sp_LifeSteal = 0, Lv_Sp_SkillCooldown = 0, Lv_Sp_SkillDamage = 0;
    // The numbered columns are separate members, so a seventh weapon needs a new member in both
    // lines and both names in FIELDS.
    int WeaponLevel_1 = 0, WeaponLevel_2 = 0, WeaponLevel_3 = 0, WeaponLevel_4 = 0, WeaponLevel_5 = 0, WeaponLevel_6 = 0;
    int WeaponRarity_1 = 0, WeaponRarity_2 = 0, WeaponRarity_3 = 0, WeaponRarity_4 = 0, WeaponRarity_5 = 0, WeaponRarity_6 = 0;

    static std::vector<const MilestonePresetData*> GetAllData() { return DataBase::GetValues<MilestonePresetData>(); }
    // Gives null for an id without a row, so callers must check the result.
    static const MilestonePresetData* Get(int id) { return DataBase::Get<MilestonePresetData>(id); }
    // A member is found by column name only when it is listed here. One that is left out still
    // compiles, as the enum members of other rows do.
    FIELDS(MilestonePresetData, Data, Desc, LV_Player, LV_Power, LV_Cargo, LV_MoveSpeed, LV_Hp, LV_Crit_Rate, LV_AttackSpeed,
           LV_Crit_Damage, LV_HPRegen, LV_DoubleAttack_Rate, LV_TripleAttack_Rate, Lv_Sp_Grade, Lv_Sp_Power, Lv_Sp_Cargo, Lv_Sp_MoveSpeed,
           Lv_Sp_Hp, Lv_Sp_HPRegen, Lv_Sp_Crit_Rate, Lv_Sp_DoubleAttack_Rate, Lv_Sp_TripleAttack_Rate, Lv_Sp_LifeSteal, Lv_Sp_SkillCooldown,
           Lv_Sp_SkillDamage, WeaponLevel_1, WeaponLevel_2, WeaponLevel_3, WeaponLevel_4, WeaponLevel_5, WeaponLevel_6, WeaponRarity_1,
           WeaponRarity_2, WeaponRarity_3, WeaponRarity_4, WeaponRarity_5, WeaponRarity_6)
};

} // namespace Quorvel::Statics
