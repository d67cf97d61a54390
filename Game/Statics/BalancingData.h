#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/StackableItemType.h"
#include "Game/Types/WeaponTypes.h"

namespace Quorvel::Statics {

using namespace Vantrel;

// What a rarity is worth; the id is the rarity.
struct BalancingData_Rarity : Data {
    int Rarity = 0;
    int MaxLevel = 0; // of a weapon
    int64_t WeaponDPSAdd = 0;
    float WeaponDPSMult = 0, WeaponDPS_LevelUpAdd = 0;
    int BonusOptionCount = 0;
    int SellType1 = 0; // what recycling pays
    int64_t SellAmount1 = 0;
    int SellScrollType = 0, SellScrollAmount = 0;

    E_StackableItemType SellType1_Enum{}, SellScrollType_Enum{};

    static std::vector<const BalancingData_Rarity*> GetAllData() { return DataBase::GetValues<BalancingData_Rarity>(); }
    static const BalancingData_Rarity* Get(E_Rarity rarity) { return Get(int(rarity)); }
    static const BalancingData_Rarity* Get(int id) { return DataBase::Require<BalancingData_Rarity>(id); }

    void ParseJson() override;
    FIELDS(BalancingData_Rarity, Data, Rarity, MaxLevel, WeaponDPSAdd, WeaponDPSMult, WeaponDPS_LevelUpAdd, BonusOptionCount, SellType1,
           SellAmount1, SellScrollType, SellScrollAmount)
};

// Standard amounts of a player level; the id is the level.
struct BalancingData_Currency : Data {
    int64_t StandardGold = 0;
    int StandardGem = 0;

    static int MaxLevel();
    static const BalancingData_Currency* Get(int level);

    static void PrepareDatas();
    FIELDS(BalancingData_Currency, Data, StandardGold, StandardGem)
};

} // namespace Quorvel::Statics
