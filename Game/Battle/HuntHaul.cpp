/*
 * Decides when the hero should carry his load home, weighing how full he is, what gold he would
 * risk, what still lies around and where he is bound. Update asks WantsHome and keeps the answer
 * in _isHomeward until the pockets are empty. HuntGoals turns that flag into home as his goal,
 * while this code in turn asks HuntGoals for the goal, so the flag may change only after the
 * questions are answered.
 */
#include "Game/Battle/HuntHaul.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/Danger.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/HuntFears.h"
#include "Game/Battle/HuntGoals.h"
#include "Game/Battle/Player.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/Welcome.h"
#include "Game/DivadaVadad/LandWatch.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Quest/Destination.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Types/Hero.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/Purse.h"
#include <set>

namespace Vantrel {

static Vector3 Home() { return WorldManager::Instance().TF_Home()->Position(); }
static int64_t GoldCarried() { return CargoHold::GetStackableItemAmount_Cargo(E_StackableItemType::Stackable_Gold); }
static int64_t GoldOwned() { return Purse::GetStackableItemAmount(E_StackableItemType::Stackable_Gold); }
static std::set<int32_t> AskedForAFewMore() {
    constexpr int64_t few = 10;
    std::set<int32_t> kinds;
    const auto* groups = QuestManager::ActiveQuestInfos();
    if (!groups) return kinds;
    for (auto& [group, info] : *groups) {
        const QuestData* quest = QuestManager::QuestToDo(group);
        bool isCount = quest && quest->Condition_Type_Enum == E_GlobalEventType::Kill_SpecificEnemy && quest->Condition_Value > 1;
        // Of 30 wanted foes, 21 beaten leave 9, and the kind is included; 15 beaten leave 15, and
        // it isn't. Quests for a single foe never count.
        if (isCount && quest->Condition_Value - QuestManager::GetProgressValue(group) <= few) kinds.insert(quest->Condition_Param);
    }
    return kinds;
}
SceneObject* HuntHaul::FindLastAsked() {
    constexpr float near = 30;
    SceneObject* nearest = nullptr;
    float least = near;
    const std::set<int32_t> kinds = AskedForAFewMore();
    for (const Enemy* foe : Living<Enemy>()) {
        if (!foe->IsAlive() || !kinds.contains(foe->Data()->id) || foe->Data()->IsLone() || foe->IsHard()) continue;
        float distance = Distance(foe->GetObject()->Position(), Hero::Place());
        // The search starts at 30 and narrows with each find, so the nearest one that no guard
        // watches remains.
        if (distance < least && !Danger::FindGuard(foe->GetObject()->Position())) nearest = foe->GetObject(), least = distance;
    }
    return nearest;
}
// How full they are when that is worth the way.
float HuntHaul::Enough() const {
    // The first case that fits decides. With 1000 owned, 100 carried are too little for any way,
    // and 101 without a giant ask for 0.9. With 10 owned, 101 carried are more than ten times as
    // much, and 0.5 is enough. Weakness lowers even "never" to 0.5.
    constexpr float good = 0.25f, much = 0.5f, most = 0.8f, full = 0.9f, never = INFINITY;
    const Enemy* giant = _goals.LoneGoal();
    const int64_t carried = GoldCarried(), owned = GoldOwned();
    auto toHome = [&] { return Distance(_hero.CurPosition(), Home()); };
    // Asked only once there is a giant, and LoneGoal finds one only at a goal, so Goal() isn't
    // null here.
    auto toGoal = [&] { return Distance(_hero.CurPosition(), _goals.Goal()->Position()); };
    const float enough = carried <= owned / 10 ? never
                         : !giant              ? carried > 10 * owned ? much : full
                         : toHome() > toGoal() ? full // he has come so far
                         : giant->IsHard()     ? good // he may lose it all
                         : carried > owned     ? much
                                               : most;
    return _goals.Fears().IsWeak() ? std::min(enough, much) : enough;
}
// It takes what is in his pockets, too.
static bool IsBesideHisSite(const Vector3& here) {
    const QuestData* task = QuestManager::QuestToDo();
    const SceneObject* site = OnboardingArrow::CurrentTarget();
    const bool canPay =
        task && task->Condition_Type_Enum == E_GlobalEventType::Build_SpecificBuilding && !OnBoardingManager::AreGoodsMissing();
    return canPay && site && Distance(site->Position(), here) < Distance(Home(), here);
}
bool HuntHaul::WantsHome() const {
    const Vector3 here = _hero.CurPosition();
    const bool isWeak = _goals.Fears().IsWeak(); // then nothing else keeps him
    if (!_hero.IsAutoModeState() || !_goals.Goal()) return false;
    if (!isWeak && (_goals.IsFacingFoe() || IsBesideHisSite(here))) return false;
    const float load = CargoHold::CargoFillRate(), now = TimeManager::CurTime(), home = Distance(here, Home());
    constexpr float far = 30, justLeft = 30, quarter = 0.25f;
    // Just after unloading he needs a load above 0.2 to turn in again, later only 0.05, else he
    // would circle round his home. Above a quarter he also comes from 20 away instead of 14.
    const float some = now < _emptyAt + justLeft ? 0.2f : 0.05f, near = load > quarter ? 20 : 14;
    const bool isBeside = load > some && home < near && !_goals.IsAwaitingThumb();
    if (isBeside && Distance(here, _goals.Goal()->Position()) > far) return true; // it lies on his way

    constexpr double errand = 60;
    const bool isFull = CargoHold::CheckCargoMaxed();
    const bool isSent = Destination::SecondsSinceSent() < errand || _hero.IsAutoModeSwitchedOff();
    // If what is missing still fits into the free room, he goes on until he has it rather than
    // turning back shortly before.
    const bool isNearlyRich = _missing > 0 && _missing <= CargoHold::MaxCargo() - CargoHold::CurCargo();
    if (!isWeak && !isFull && (isSent || isNearlyRich)) return false;
    if (!isWeak && _goals.LoneGoal() && Destination::IsSentToDuel()) return false; // on the way there they would soon be full again
    // Holds for the weak, too: with room left, he first takes what is within reach.
    if (!isFull && (_goals.FindGoods() || _goals.FindHarvest())) return false;

    constexpr float half = 0.5f, aside = 40, patience = 240;
    const World* world = BattleManager::CurWorld();
    const int32_t land = world ? LandWatch::StageAt(*world, _goals.Goal()->Position()) : 0;
    if (load > half && home < aside && land > WorldManager::Instance().CurrentStage()) return true; // there they would soon be full
    if (isBeside && GoldCarried() > GoldOwned()) return true;
    // Where the portal could serve him he waits for full pockets, but no longer than 240 seconds
    // after they were last empty; then Enough decides again.
    const bool isSoonFull = !_goals.LoneGoal() && IsFarFromPortal() && now < _emptyAt + patience; // it takes full pockets only
    return (isFull || (load > Enough() && !isSoonFull)) && !FindLastAsked();
}
void HuntHaul::Update() {
    if (CargoHold::CurCargo() == 0) _emptyAt = TimeManager::CurTime();
    // More room makes full pockets no longer full, so the old decision is dropped and has to be
    // justified anew.
    bool haveGrown = CargoHold::MaxCargo() > std::exchange(_most, CargoHold::MaxCargo());
    bool wantsHome = WantsHome(), wasHomeward = _isHomeward && !haveGrown;
    // Has to come before the flag is set: afterwards the goal would be home, and the giant no
    // longer found there.
    if (!wasHomeward && wantsHome && _goals.LoneGoal()) Welcome::Tell("First your pockets go home, then you fight!");
    // Once homeward he stays so until the load is gone. WantsHome can't hold it up by itself,
    // because its distances are then measured to home as the goal.
    _isHomeward = CargoHold::CurCargo() > 0 && (wasHomeward || wantsHome);
}
bool HuntHaul::IsFarFromPortal() const {
    // Without the portal's flag the answer is no at any distance, so nobody waits for a portal
    // that he doesn't have.
    constexpr float far = 40;
    return OnBoardingManager::IsOnboardingFlagExists(E_OnboardingFlag::Feature_HomePortal) && Distance(_hero.CurPosition(), Home()) > far;
}

} // namespace Vantrel
