#include "Engine/Navigation/NavMesh.h"
#include "Game/Battle/AutoHunt.h"
#include "Game/Battle/Player.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/Welcome.h"
#include "Game/DivadaVadad/GiftChest.h"
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestDisplay.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/PortalRest.h"
#include "Game/UserCurrency/Purse.h"
#include <set>

namespace Vantrel {

// ---- Where to

static bool IsFeared(const Enemy& foe) { // giants are the thumb's
    return !foe.IsOutgrown() && (foe.IsBig() || (foe.Data()->IsLone() && foe.IsHard()));
}
bool AutoHunt::Spares(const Enemy& foe) const {
    return (_isUnderWay || _isBrought) && IsFeared(foe) && (foe.IsBig() || !foe.InBattle());
}
// Then the first step into a new land was the thumb's, too.
bool AutoHunt::IsSentToTask() {
    constexpr double memory = 90;
    return QuestDisplay::SecondsSinceFollow() < memory;
}
void AutoHunt::UpdateWay() {
    constexpr float far = 12, back = 16; // who has turned back for goods is not on his way again
    constexpr float step = 1, patience = 1.5f, resolve = 4;
    // Torn between two things he would tread on the spot: then he leaves for a while what lies beside his way.
    bool isTreading = _hero.IsAutoModeState() && _hero.IsMoving() && Distance(_place, _hero.CurPosition()) < step;
    if (!isTreading) _place = _hero.CurPosition();
    _treadTime = isTreading ? _treadTime + TimeManager::DeltaTime() : 0;
    _resolve = _treadTime > patience ? resolve : std::max(_resolve - TimeManager::DeltaTime(), 0.f);
    bool isLed = Goal() && (OnboardingArrow::Current() || _isSetOut || _gift);
    float nearest = _resolve > 0 ? 0 : _isOnHisWay ? far : far + back;
    _isOnHisWay = isLed && Distance(Goal()->Position(), _hero.CurPosition()) > nearest;
}
SceneObject* AutoHunt::Goal() const {
    SceneObject* shown = OnboardingArrow::CurrentTarget();
    if (shown && shown->GetComponent<GiftChestController>()) return shown; // its time runs
    if (_gift) return _gift.Get();
    if (_isHomeward && !_hero.IsCarryingChest()) return WorldManager::Instance().TF_Home();
    return shown && !(IsEarning() && _prey) ? shown : _prey.Get();
}
bool AutoHunt::IsGoal(const Component* thing) const {
    constexpr float near = 1.5f;
    SceneObject* goal = Goal();
    return goal && (thing->GetObject()->Position() - goal->Position()).Flat().Length() < near;
}
std::optional<Vector3> AutoHunt::FindWay() {
    constexpr float there = 9;
    SceneObject* goal = Goal();
    if (!goal || _hero.UsingShortCut) return {};
    float distance = (goal->Position() - _hero.CurPosition()).Flat().Length();
    auto isNear = [this](const Enemy* foe) {
        constexpr float shy = 9.5f, respect = 0.5f; // his weapons don't reach him from there, and the picture shows him
        float reach = foe ? std::max(foe->Data()->SightRange, shy) + respect : 0;
        return foe && Distance(foe->GetObject()->Position(), _hero.CurPosition()) < reach;
    };
    Enemy* foe = LoneGoal();
    _isThumbsTurn = isNear(foe);
    if (_isThumbsTurn && IsToTell()) LeaveToThumb(*foe);
    if (_isThumbsTurn) return {};
    _isThumbsTurn = distance < 0.8f; // a house, say, that waits for a tap
    if (_isThumbsTurn) return {};
    Enemy* guard = foe || _isHomeward ? nullptr : FindGuard(goal->Position()); // of lost pockets, for one
    bool hasDrivenHimOff = guard && !_arePocketsLost && guard->GetObject() == _fledFrom && TimeManager::CurTime() < _fledAt + 60;
    _isThumbsTurn = (isNear(guard) || hasDrivenHimOff) && !FindGuard(_hero.CurPosition());
    if (_isThumbsTurn && IsToTell()) LeaveToThumb(*guard, "{0} bars the way: steer past!");
    if (_isThumbsTurn) return {};
    if (distance < there) _isSetOut = false;
    _route.Follow(_hero.CurPosition(), goal->Position());
    bool isHomeward = Distance(goal->Position(), WorldManager::Instance().TF_Home()->Position()) < 1; // that way may lead through one
    bool isInDanger = FindGuard(_hero.CurPosition()) || TimeManager::CurTime() < _fledAt + 3;         // no place to wait
    const NavJump* jump = isHomeward || isInDanger ? nullptr : NavJump::At(_route.Next());
    _isThumbsTurn = jump && IsAwaitedAt(jump->End());
    if (_isThumbsTurn) return {};
    int32_t newLand = _isSent || IsSentToTask() || isHomeward || isInDanger ? 0 : NewLandAhead(_route.Next());
    _isThumbsTurn = newLand;
    if (!newLand) return _route.Next();
    if (IsToTell() && _newLand != newLand && Welcome::Tell("A new land! The first step is yours.")) _newLand = newLand;
    return {};
}
// Who has just driven him off from there
bool AutoHunt::IsAwaitedAt(const Vector3& place) const {
    constexpr float memory = 45, near = 16;
    return _fledFrom && TimeManager::CurTime() < _fledAt + memory && Distance(_fledFrom->Position(), place) < near;
}
Vector3 AutoHunt::WayOut() {
    constexpr float resolve = 1.2f, there = 0.5f; // between two ways he would stand there and be beaten
    bool isOnIt = TimeManager::CurTime() < _outUntil && Distance(_out, _hero.CurPosition()) > there;
    if (isOnIt) return _out;
    _outUntil = TimeManager::CurTime() + resolve;
    return _out = FindWayOut();
}
Vector3 AutoHunt::FindWayOut() {
    constexpr float step = 3, away = 6;
    Vector3 here = _hero.CurPosition(), ground;
    _routeHome.Follow(here, WorldManager::Instance().TF_Home()->Position());
    Enemy* foe = FindGuard(here);
    if (!foe || !IsFeared(*foe)) return _routeHome.Next();
    Vector3 danger = foe->GetObject()->Position();
    auto gap = [&](const Vector3& next) { return Distance(danger, NavWay::FindStep(here, next, step)); };
    bool hasRoom = NavMesh::FindNearest(here + (here - danger).Flat().Normalized() * away, 1, ground) &&
                   Distance(here, NavWay::FindStep(here, ground, step)) > step / 2 && (foe == FindGuard(ground) || !FindGuard(ground));
    return hasRoom && gap(ground) > gap(_routeHome.Next()) ? ground : _routeHome.Next();
}
static bool IsCountNearlyDone() { // of those whom the main quest wants
    constexpr int64_t few = 10;
    const QuestData* quest = QuestManager::QuestToDo();
    return quest && quest->Condition_Type_Enum == E_GlobalEventType::Kill_SpecificEnemy && quest->Condition_Value > few &&
           quest->Condition_Value - QuestManager::GetProgressValue(quest->GroupId) <= few;
}
// Before a long way with something in his pockets, when the fire is near; or when he was driven off.
bool AutoHunt::WantsHome() const {
    constexpr float some = 0.1f, good = 0.25f, much = 0.5f, most = 0.8f, full = 0.9f, far = 30;
    if (!_hero.IsAutoModeState() || !Goal()) return false;
    Vector3 here = _hero.CurPosition();
    const float load = CargoHold::CargoFillRate(), near = load > good ? 20 : 12;
    const float home = Distance(here, WorldManager::Instance().TF_Home()->Position()), goal = Distance(here, Goal()->Position());
    bool isBeside = home < near, isPassing = isBeside && goal > far;
    constexpr auto Gold = E_StackableItemType::Stackable_Gold;
    const int64_t carried = CargoHold::GetStackableItemAmount_Cargo(Gold), owned = Purse::GetStackableItemAmount(Gold);
    bool isMuchToHim = carried > owned, isSomethingToHim = carried > owned / 10;
    bool isPoor = carried > 10 * owned; // all that he has is in his pockets
    const float enough = !LoneGoal() ? isPoor ? much : full : isMuchToHim && home < goal ? much : most;
    bool isLoaded = (isSomethingToHim && load > enough) || (_isWeak && load > much);
    return (isBeside && isMuchToHim) || (isPassing && load > some) || (isLoaded && !IsCountNearlyDone());
}
bool AutoHunt::IsPortalNearer() const {
    constexpr float far = 40;
    return OnBoardingManager::IsOnboardingFlagExists(E_OnboardingFlag::Feature_HomePortal) && CargoHold::CheckCargoMaxed() &&
           PortalRest::IsPortalCooltimeReady() && !_hero.UsingShortCut && !_hero.InBattle() &&
           Distance(_hero.CurPosition(), WorldManager::Instance().TF_Home()->Position()) > far;
}

// ---- Whom he fights, and from whom he runs

// Its foes will soon be back.
bool AutoHunt::IsGoalAnEmptyCamp() const {
    return std::ranges::any_of(Living<EnemySpawner>(),
                               [this](const EnemySpawner* camp) { return !camp->IsEnemySpawned() && IsGoal(camp); });
}

// Whoever stands beside him or is after him, then whom the arrow shows. Without one, whom a quest asks for, then whom one sees.
Enemy* AutoHunt::Target() const {
    constexpr float sight = 24, dash = 12, notAsked = 1000, leash = 18;
    bool isWaiting = IsGoalAnEmptyCamp(); // he beats others beside it
    bool isLed = (OnboardingArrow::Current() || (_isSetOut && _prey) || _isHomeward || _gift) && !isWaiting;
    Vector3 here = _hero.CurPosition();
    int land = NavMesh::PieceAt(here, 1);
    bool isInHurry = (_arePocketsLost || CargoHold::CheckCargoMaxed()) && !_isThumbsTurn;
    if (_isWeak || isInHurry || Pursuer()) return nullptr; // he heals first
    std::set<int32_t> asked = QuestManager::AskedFor(E_GlobalEventType::Kill_SpecificEnemy);
    Enemy* best = nullptr;
    float least = 2 * notAsked;
    for (EnemySpawner* camp : Living<EnemySpawner>()) {
        bool isAsked = camp->Data() && asked.contains(camp->Data()->id);
        for (const Ref<Enemy>& foe : camp->Enemies()) {
            if (!foe || !foe->IsAlive()) continue;
            bool isFleeting = foe->EnemyType() == E_EnemyType::Special;
            if (foe->Data()->IsLone() && !isFleeting && !foe->IsOutgrown() && (foe->IsBig() || !foe->InBattle())) continue;
            Vector3 place = foe->GetObject()->Position();
            float distance = Distance(place, here), cost = distance + (isAsked || distance < CLOSE ? 0 : notAsked);
            if (isFleeting && distance < (foe->InBattle() ? 2 * dash : dash) && NavMesh::PieceAt(place, 1) == land && !FindGuard(place))
                return foe.Get(); // now or never
            if (isFleeting || cost >= least || distance > sight) continue;
            if (_isOnHisWay && !(foe->InBattle() && distance < CLOSE)) continue; // others would keep him there: they come back
            if (isWaiting && distance > CLOSE && Distance(place, Goal()->Position()) > leash) continue;
            if (distance > CLOSE && !foe->InBattle() && (isLed ? !IsGoal(foe.Get()) : foe->IsHard())) continue;
            if ((!foe->InBattle() || distance > CLOSE) && FindGuard(place)) continue;
            if (NavMesh::PieceAt(place, 1) == land) best = foe.Get(), least = cost;
        }
    }
    return best;
}
bool AutoHunt::IsPreyAsked() const {
    auto* foe = _prey ? _prey->GetComponent<Enemy>() : nullptr;
    auto* thing = _prey ? _prey->GetComponent<HarvestableObject>() : nullptr;
    return foe ? QuestManager::AskedFor(E_GlobalEventType::Kill_SpecificEnemy).contains(foe->Data()->id)
               : thing && QuestManager::AskedFor(E_GlobalEventType::Collect_SpecificObject).contains(int32_t(thing->Goods()));
}
// For an errand, or in a later land that he knows, while nobody here is asked for.
bool AutoHunt::IsBetterElsewhere() const {
    auto* prey = _prey ? _prey->GetComponent<Enemy>() : nullptr;
    int32_t land = prey ? prey->Data()->ThemeId : 0;
    if (!IsPreyAsked() && (land <= WorldManager::Instance().CurrentStage() || WorldManager::IsNewLand(land))) return false;
    Enemy* near = Target();
    return !near || !QuestManager::AskedFor(E_GlobalEventType::Kill_SpecificEnemy).contains(near->Data()->id);
}
Enemy* AutoHunt::FindGuard(const Vector3& place) {
    for (Enemy* foe : Living<Enemy>())
        if (foe->IsAlive() && IsFeared(*foe) && Distance(foe->GetObject()->Position(), place) < foe->Data()->SightRange) return foe;
    return nullptr;
}
Enemy* AutoHunt::Pursuer() const {
    const float safe = _isFleeing ? 22 : 9; // else he would turn back to it at once
    for (Enemy* foe : Living<Enemy>()) {
        if (!foe->IsAlive() || !foe->InBattle() || Distance(foe->GetObject()->Position(), _hero.CurPosition()) > safe) continue;
        if (_isWeak || (IsFeared(*foe) && foe->CurrentStateKey() != E_EnemyState::Watch)) return foe;
    }
    return nullptr;
}
// He stops before whom he leaves to the thumb.
bool AutoHunt::IsBoundForSafety() const {
    const float far = _isPassing ? 3 : 12;
    SceneObject* goal = Goal();
    if (!goal || Distance(goal->Position(), _hero.CurPosition()) < far) return false;
    Enemy* guard = FindGuard(goal->Position());
    return !guard || guard == LoneGoal();
}
bool AutoHunt::HasToFlee() const {
    if (_isWeak && FindGuard(_hero.CurPosition())) return true;         // no place to rest
    return (_isWeak || _isFleeing || !IsBoundForSafety()) && Pursuer(); // else he runs on past them
}
bool AutoHunt::IsRecovering() const {
    constexpr float near = 30; // there he heals at once
    bool isNearlyHome = _isHomeward && Distance(_hero.CurPosition(), WorldManager::Instance().TF_Home()->Position()) < near;
    return _isWeak && _hero.IsAutoModeState() && !isNearlyHome && !HasToFlee();
}
void AutoHunt::UpdateStrength() {
    constexpr float ahead = 5;
    bool wasWeak = _isWeak;
    const float life = float(_hero.Hp()) / float(_hero.MaxHp());
    if (life < 0.33f || life > 0.95f) _isWeak = life < 0.33f;
    if (_isWeak && !wasWeak && _hero.IsAutoModeState()) CountDefeat();
    Vector3 here = _hero.CurPosition();
    bool isOnHisWay = _isOnHisWay && _hero.IsAutoModeState() && !_hero.UsingShortCut;
    if (life < 0.7f && isOnHisWay && !FindGuard(here) && FindGuard(NavWay::FindStep(here, _route.Next(), ahead)))
        _isWeak = true; // before he runs past a giant he rests
}
// Who drives him off alone, or as a pack twice before he has felled a few, is too strong for him: he earns elsewhere until he has grown.
void AutoHunt::CountDefeat() {
    constexpr int64_t few = 5;
    auto* foe = dynamic_cast<Enemy*>(_hero.BattleTarget());
    if (!foe) foe = Pursuer();
    if (!foe) return;
    if (foe->Data()->IsLone()) return foe->RememberVictory();
    int64_t kills = GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Kill, 0);
    bool isInVain = std::exchange(_bane, foe->Data()->id) == foe->Data()->id && kills < _killsThen + few;
    _killsThen = kills;
    if (!isInVain) return;
    Welcome::Tell("Too strong for you yet: grow on weaker ones first!");
    foe->RememberVictory();
    for (const Enemy* prey : Living<Enemy>()) // that flies among them
        if (prey->IsAlive() && IsGoal(prey)) prey->RememberVictory();
}

// ---- What he gathers

void AutoHunt::UpdateCraft() {
    bool hasTask = IsPreyAsked() || !QuestManager::AskedFor(E_GlobalEventType::Collect_SpecificObject).empty();
    if (hasTask) _craft = E_InteractionType::None;
    if (hasTask || _isUnderWay || _isBrought) return; // the thumb has to choose it
    if (_hero.CurrentStateKey() == E_UnitState::AxeChopping) _craft = E_InteractionType::AxeChopping;
    if (_hero.CurrentStateKey() == E_UnitState::PickPicking) _craft = E_InteractionType::PickPicking;
}
HarvestableObject* AutoHunt::FindHarvest() const {
    constexpr float near = 9;
    if (CargoHold::CheckCargoMaxed()) return nullptr;
    Vector3 here = _hero.CurPosition();
    int land = NavMesh::PieceAt(here, 1);
    bool isLed = OnboardingArrow::Current() || _gift;
    std::set<int32_t> asked = QuestManager::AskedFor(E_GlobalEventType::Collect_SpecificObject);
    HarvestableObject* best = nullptr;
    float least = near;
    for (HarvestableObject* thing : Living<HarvestableObject>()) {
        Vector3 place = thing->GetObject()->Position();
        if (thing->IsHarvestComplete() || Distance(place, here) >= least || FindGuard(place)) continue;
        bool isWanted = isLed           ? IsGoal(thing)
                        : asked.empty() ? thing->InteractionType() == _craft
                                        : asked.contains(int32_t(thing->Goods()));
        if (!isWanted) continue;
        if (NavMesh::PieceAt(place, 2) == land) best = thing, least = Distance(place, here);
    }
    return best;
}
StackableItem* AutoHunt::FindGoods() const {
    constexpr float sameFloor = 0.5f;
    const float near = _resolve > 0 ? 0 : _isOnHisWay ? 5 : 9, nearHeap = _resolve > 0 ? 0 : 14; // of a giant: it flies far
    Vector3 here = _hero.CurPosition();
    bool isFull = CargoHold::CheckCargoMaxed();
    StackableItem* best = nullptr;
    float least = nearHeap;
    for (StackableItem* item : Living<StackableItem>()) {
        if (!item->Interactable() || !item->IsActiveAndEnabled() || (isFull && !StackableItemHelper::IsPreciousItem(item->ItemType())))
            continue;
        Vector3 way = item->GetObject()->Position() - here, ground;
        if (way.Length() > (item->LifeTime() > StackableItemHelper::ITEM_LIFETIME_LONG ? nearHeap : near)) continue;
        if (way.Length() >= least || std::abs(way.y) > sameFloor || !NavMesh::FindNearest(here + way, sameFloor, ground)) continue;
        if (!FindGuard(here + way)) best = item, least = way.Length();
    }
    return best;
}

} // namespace Vantrel
