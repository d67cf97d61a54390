/*
 * Answers questions about levels: the experience they take, the hero's values, the smithy's steps
 * and which levels pay rewards. Player tables go through interpolating controllers, while the
 * smithy uses its rows as they are. Their PrepareDatas must run once the tables are filled,
 * because it sets the highest level that lookups are cut to. Rewards need no such step: they are
 * indexed during parsing and combined with a remote interval.
 */
#include "Game/Statics/LevelData.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Game/Statics/Interpolation.h"
#include "Game/Statics/RemoteConfig.h"
#include <algorithm>

namespace Quorvel::Statics {

static InterpolationController<LevelUpData_Exp> exps;
static const LogClassPrinter& Printer() {
    static const LogClassPrinter printer("LevelUpData_Exp", "336699");
    return printer;
}
static void LogMissing(const char* funcName, int level) {
    Printer().Error(funcName, Format("데이터가 없습니다! : {0} ({1})", level, "LevelUpData_Exp"));
}

int LevelUpData_Exp::MaxLevel() { return exps.MaxId(); }
// Levels above the last are cut to it, so null is left for a level below the first row or an empty
// table. The error line shows the level after that cut.
const LevelUpData_Exp* LevelUpData_Exp::Get(int id) {
    auto* row = exps.Find(id);
    if (!row) LogMissing("Get", std::min(id, MaxLevel()));
    return row;
}
void LevelUpData_Exp::PrepareDatas() { exps.Init({"RequireExp_Acc"}); }

int64_t LevelUpData_Exp::PlayerMaxExp_Acc() {
    auto* last = Get(MaxLevel());
    return last ? last->RequireExp_Acc : 0;
}

int64_t LevelUpData_Exp::GetTotalRequireExp_Acc(int targetLevel) {
    if (auto* row = Get(targetLevel)) return row->RequireExp_Acc;
    LogMissing("GetTotalRequireExp_Acc", targetLevel);
    return PlayerMaxExp_Acc();
}

int64_t LevelUpData_Exp::GetTotalRequireExp_CurLevel(int curLevel) {
    curLevel = std::clamp(curLevel, 1, MaxLevel());
    if (curLevel == MaxLevel()) return PlayerMaxExp_Acc();
    return GetTotalRequireExp_Acc(curLevel + 1) - GetTotalRequireExp_Acc(curLevel);
}

// Finds the highest level whose total is not above expAcc, so totals must grow with the level.
// With totals 0, 100 and 250, an expAcc of 150 passes both end checks, level 2 raises low to 2,
// level 3 lowers high to 2, and the result is 2.
int LevelUpData_Exp::GetLevelByExpAcc(int64_t expAcc) {
    if (expAcc <= GetTotalRequireExp_CurLevel(1)) return 1;
    if (expAcc >= PlayerMaxExp_Acc()) return MaxLevel();
    int low = 1, high = MaxLevel();
    while (low != high) {
        // Rounding up matters: with low 2 and high 3, rounding down would pick 2 again and the
        // loop would never end.
        int middle = (low + high + 1) / 2;
        auto* row = Get(middle);
        if (!row) {
            Printer().Error("GetLevelByExpAcc", Format("데이터에 없는 레벨을 요청 중입니다. level({0})", middle));
            return 1;
        }
        if (expAcc < row->RequireExp_Acc)
            high = middle - 1;
        else
            low = middle;
    }
    return high;
}

static InterpolationController<PlayerLevelData> playerLevels;

int PlayerLevelData::MaxLevel() { return playerLevels.MaxId(); }
const PlayerLevelData* PlayerLevelData::Get(int id) { return playerLevels.GetUpToMax(id); }
void PlayerLevelData::PrepareDatas() { playerLevels.Init({"Attack", "Hp"}); }

static CommonController<LevelUpData_Smithy> smithyLevels;
static int smithyMaxLevel = 1;

void LevelUpData_Smithy::ParseJson() {
    CostType_Enum = ConvertEnum<E_StackableItemType>(CostType);
    Insure_Rarity_Enum = ConvertEnum<E_Rarity>(Insure_Rarity);
}

int LevelUpData_Smithy::MaxLevel() { return smithyMaxLevel; }
void LevelUpData_Smithy::SetMaxLevel(int level) { smithyMaxLevel = level; }
const LevelUpData_Smithy* LevelUpData_Smithy::Get(int id) { return smithyLevels.Get(id); }

void LevelUpData_Smithy::PrepareDatas() {
    auto ids = DataBase::GetIds<LevelUpData_Smithy>();
    if (ids.empty()) Log::Error("Static - LevelUpData_Smithy이 비어있습니다.");
    smithyMaxLevel = ids.empty() ? 1 : ids.back();
}

int LevelUpData_Smithy::GetRequireExpAcc(int level) {
    auto* row = Get(std::clamp(level, 0, smithyMaxLevel));
    return row ? row->RequireExp_Acc : 0;
}

// With a maximum of 5, level 2 gives total 3 minus total 2, while level 5 finds next equal to
// itself and gives total 5 minus total 4.
int LevelUpData_Smithy::GetRequireExp(int level) {
    int next = std::min(level + 1, smithyMaxLevel);
    if (level == next) return GetRequireExpAcc(level) - GetRequireExpAcc(std::max(level - 1, 1));
    return GetRequireExpAcc(next) - GetRequireExpAcc(level);
}

// Rewards by their level, and the levels in order; both filled while the table is read.
static RunValue<OrderedMap<int, LevelUpRewardData::Datas>> rewards;
static RunValue<std::vector<int>> rewardLevels;

void LevelUpRewardData::ParseJson() {
    // Inserting at upper_bound keeps the levels ascending, which FinalLevel and the neighbour
    // lookups rely on. This test must come before the push below, because operator[] creates the
    // entry and the level would then never be listed.
    if (!rewards->Contains(level)) rewardLevels->insert(std::ranges::upper_bound(*rewardLevels, level), level);
    (*rewards)[level].push_back(this);
    if (IsDefined(E_StackableItemType(reward_type))) StackableItemType = E_StackableItemType(reward_type);
}

const OrderedMap<int, LevelUpRewardData::Datas>& LevelUpRewardData::GetAllDatas() { return rewards; }
int LevelUpRewardData::FinalLevel() { return rewardLevels->empty() ? -1 : rewardLevels->back(); }

static int RewardInterval() { return RemoteConfigAsInt(RemoteConfig::LEVELUP_REWARD_INTERVAL); }

bool LevelUpRewardData::TryGetDatas(int curLevel, const Datas*& datas) {
    datas = rewards->Find(IsIntervalRewardLevel(curLevel) ? FinalLevel() : curLevel);
    return datas != nullptr;
}

// With a last level of 50 and an interval of 10, 60 and 70 qualify, but 50 and 65 do not. Testing
// the interval first keeps the remainder from dividing by 0.
bool LevelUpRewardData::IsIntervalRewardLevel(int curLevel) {
    int interval = RewardInterval(), beyond = curLevel - FinalLevel();
    return !rewardLevels->empty() && interval > 0 && beyond > 0 && beyond % interval == 0;
}

// With reward levels 5, 10 and 50 and an interval of 10, 10 gives 5 and 60 gives 50. The first
// level, 5, gives MIN_LEVEL, and so does a level without rewards, such as 7.
int LevelUpRewardData::GetPrevLevel(int curLevel) {
    if (rewardLevels->empty()) {
        Log::Error("[Quorvel.Statics.LevelUpRewardData.GetPrevLevel] _sortedLevels가 올바르지 않습니다.");
        return MIN_LEVEL;
    }
    auto place = std::ranges::find(*rewardLevels, curLevel);
    if (place != rewardLevels->end()) return place == rewardLevels->begin() ? MIN_LEVEL : place[-1];
    return IsIntervalRewardLevel(curLevel) ? curLevel - RewardInterval() : MIN_LEVEL;
}

int LevelUpRewardData::GetNextLevel(int curLevel) {
    if (rewardLevels->empty()) {
        Log::Error("[Quorvel.Statics.LevelUpRewardData.GetNextLevel] _sortedLevels가 올바르지 않습니다.");
        return MAX_LEVEL;
    }
    auto place = std::ranges::find(*rewardLevels, curLevel);
    // The last level is left to the next line, because place[1] would lie past the end.
    if (place != rewardLevels->end() && curLevel != FinalLevel()) return place[1];
    if (curLevel == FinalLevel() || IsIntervalRewardLevel(curLevel)) return RewardInterval() > 0 ? curLevel + RewardInterval() : MAX_LEVEL;
    return MAX_LEVEL;
}

void LevelUpRVData::ParseJson() { CurrencyType_Enum = ConvertEnum<E_StackableItemType>(Currency_Type); }

} // namespace Quorvel::Statics
