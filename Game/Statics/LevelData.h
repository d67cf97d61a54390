#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/StackableItemType.h"
#include "Game/Types/WeaponTypes.h"

namespace Quorvel::Statics {

using namespace Vantrel;

// All experience that a player level takes; the id is the level. Levels between two rows are made from both.
struct LevelUpData_Exp : Data {
    int64_t RequireExp_Acc = 0;

    static std::vector<const LevelUpData_Exp*> GetAllData() { return DataBase::GetValues<LevelUpData_Exp>(); }
    static int MaxLevel();
    static const LevelUpData_Exp* Get(int id); // the last level's from there on
    static int64_t PlayerMaxExp_Acc();
    static int64_t GetTotalRequireExp_Acc(int targetLevel);
    static int64_t GetTotalRequireExp_CurLevel(int curLevel); // from that level to the next; on the last one, all there is
    static int GetLevelByExpAcc(int64_t expAcc);              // exactly the first step's experience is still level 1

    static void PrepareDatas();
    FIELDS(LevelUpData_Exp, Data, RequireExp_Acc)
};

// What the hero has from its level alone; the id is the level.
struct PlayerLevelData : Data {
    int64_t Attack = 0, Hp = 0;

    static int MaxLevel();
    static const PlayerLevelData* Get(int id);

    static void PrepareDatas();
    FIELDS(PlayerLevelData, Data, Attack, Hp)
};

// The smithy's levels; its experience is draws.
struct LevelUpData_Smithy : Data {
    int RequireExp_Acc = 0;
    int GachaRateGroup = 0;
    int RewardGroup = 0;                     // what a draw rolls
    int Insure_Count = 0, Insure_Rarity = 0; // weapons of that rarity that come for certain within the level
    int CostType = 0;
    int64_t CostValue = 0;

    E_StackableItemType CostType_Enum{};
    E_Rarity Insure_Rarity_Enum{};

    static int MaxLevel();
    static void SetMaxLevel(int level);
    static const LevelUpData_Smithy* Get(int id);
    static int GetRequireExpAcc(int level);
    static int GetRequireExp(int level); // from that level to the next; on the last one, of the step into it
    static bool IsMaxLevel(int level) { return level == MaxLevel(); }

    static void PrepareDatas();
    void ParseJson() override;
    FIELDS(LevelUpData_Smithy, Data, RequireExp_Acc, GachaRateGroup, RewardGroup, Insure_Count, Insure_Rarity, CostType, CostValue)
};

// One reward of a player level. After the last level of the table its rewards come again, every LEVELUP_REWARD_INTERVAL levels.
struct LevelUpRewardData : Data {
    static constexpr int MIN_LEVEL = 1, MAX_LEVEL = 999;

    int level = 0, reward_type = 0, amount = 0, multiplier = 0;
    bool isBigReward = false;

    E_StackableItemType StackableItemType = E_StackableItemType::Unknown;

    using Datas = std::vector<const LevelUpRewardData*>;
    static const OrderedMap<int, Datas>& GetAllDatas();
    static int FinalLevel(); // -1 without rows
    static bool TryGetDatas(int curLevel, const Datas*& datas);
    static bool IsIntervalRewardLevel(int curLevel);
    static int GetPrevLevel(int curLevel); // the level with rewards before this one
    static int GetNextLevel(int curLevel);

    void ParseJson() override;
    FIELDS(LevelUpRewardData, Data, level, reward_type, amount, multiplier, isBigReward)
};

// What a video adds to a level-up.
struct LevelUpRVData : Data {
    int Level = 0, Currency_Type = 0;
    int64_t Amount = 0;

    E_StackableItemType CurrencyType_Enum = E_StackableItemType::Unknown;
    bool IsValid() const { return Amount > 0 && CurrencyType_Enum != E_StackableItemType::Unknown; }

    void ParseJson() override;
    FIELDS(LevelUpRVData, Data, Level, Currency_Type, Amount)
};

} // namespace Quorvel::Statics
