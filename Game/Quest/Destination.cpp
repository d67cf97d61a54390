/*
 * Keeps track of which quest the player chose to follow and of a place he is sent to. Follow sets
 * both: the quest's id goes into the preferences, while the place and the times live only in
 * memory. The queries work out from these and the current quests whether the choice still holds,
 * so nothing has to be cleared when a quest is done or time runs out.
 */
#include "Game/Quest/Destination.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Files.h"
#include "Game/Building/BuildingController.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/Purse.h"
#include <algorithm>

namespace Vantrel {

using enum E_GlobalEventType;

static constexpr const char* FollowedKey = "FollowedQuest";
namespace {
struct Sought {
    Ref<SceneObject> place;
    double since = 0;
};
} // namespace
static PerRun<Sought> sought;
// Seeking null drops the former place.
void Destination::Seek(SceneObject* place) { *sought = {place, Time::Now()}; }
// Tells errands out in the world from those done in a window. Without a quest the type is Unknown,
// which gives false.
bool Destination::HasPlaceToGo(int32_t groupId) {
    const QuestData* quest = QuestManager::QuestToDo(groupId);
    E_GlobalEventType type = quest ? quest->Condition_Type_Enum : Unknown;
    return type == Collect_SpecificObject || type == Kill || type == Kill_Elite || type == Kill_SpecificEnemy || type == GetTreasureBox;
}
// With what he owns and what he carries he can build what the main quest asks for.
static bool CanBuild() {
    const QuestData* quest = QuestManager::QuestToDo();
    if (!quest || quest->Condition_Type_Enum != Build_SpecificBuilding) return false;
    const std::vector<CurrencyInfo> price = BuildingController::AskedPrice();
    // An empty price has to be ruled out, because all_of is true for an empty list. Purse and
    // cargo count together: 60 and 40 meet a cost of 100.
    return !price.empty() && std::ranges::all_of(price, [](const CurrencyInfo& cost) {
        return Purse::GetStackableItemAmount(cost.CostType) + CargoHold::GetStackableItemAmount_Cargo(cost.CostType) >= cost.Amount;
    });
}
static PerRun<bool> canBuildingWait; // the player knew it when he chose an errand
static PerRun<std::optional<double>> followedAt;
// Infinite before the first Follow, so IsOnHisWay is false then without a check of its own.
double Destination::SecondsSinceFollow() { return *followedAt ? Time::Now() - **followedAt : INFINITY; }
double Destination::SecondsSinceSent() { return sought->place ? Time::Now() - sought->since : SecondsSinceFollow(); }
bool Destination::IsOnHisWay() {
    constexpr double walk = 150;
    return SecondsSinceFollow() < walk;
}
bool Destination::IsSentToDuel() {
    const QuestData* quest = IsOnHisWay() ? QuestManager::QuestToDo(FollowedGroup()) : nullptr;
    // An elite always counts as a duel, a specific enemy only if it is a lone one, and other
    // quests never.
    if (!quest || quest->Condition_Type_Enum != Kill_SpecificEnemy) return quest && quest->Condition_Type_Enum == Kill_Elite;
    auto* foe = DataBase::Get<EnemyData>(quest->Condition_Param);
    return foe && foe->IsLone();
}
void Destination::Follow(int32_t groupId) {
    const QuestData* quest = QuestManager::QuestToDo(groupId);
    const bool isForHome = quest && quest->Condition_Type_Enum == EmptyCargo && CargoHold::CurCargo() > 0;
    // Done before the early return below, so choosing any quest replaces the former place. Only
    // emptying a cargo that holds something leads home.
    Seek(isForHome ? WorldManager::Instance().TF_Home() : nullptr);
    // An errand without a place keeps the earlier choice and its time. The main quest goes on
    // regardless.
    if (groupId != QuestManager::MAIN_QUEST_GROUP_ID && !HasPlaceToGo(groupId)) return; // it is done in a window
    *followedAt = Time::Now();
    *canBuildingWait = CanBuild() && OnBoardingManager::IsBoneFireUnlocked();
    KeepTo(groupId);
}
// Stores the id of the quest and not its group, so the choice lapses by itself when the group
// moves on to its next quest.
void Destination::KeepTo(int32_t groupId) { Preferences::SetInt(FollowedKey, QuestManager::GetCurrentQuestId(groupId)); }
int32_t Destination::FollowedGroup() {
    const QuestData* quest = QuestData::Get(Preferences::GetInt(FollowedKey));
    bool isToDo = quest && QuestManager::GetCurrentQuestId(quest->GroupId) == quest->id && HasPlaceToGo(quest->GroupId);
    // An errand gives way to the main quest once its building becomes affordable. If the player
    // could already build when he chose, canBuildingWait is set and the errand stays.
    return isToDo && (*canBuildingWait || !CanBuild()) ? quest->GroupId : QuestManager::MAIN_QUEST_GROUP_ID;
}
SceneObject* Destination::SoughtPlace() {
    constexpr double patience = 150;
    // The place is only hidden from callers, not forgotten: if it is inactive and becomes active
    // again within the 150 seconds, it is returned again.
    bool isThere = Time::Now() < sought->since + patience && sought->place && sought->place->IsActiveInHierarchy();
    return isThere ? sought->place.Get() : nullptr;
}

} // namespace Vantrel
