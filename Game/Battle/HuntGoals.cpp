#include "Game/Battle/HuntGoals.h"
#include "Engine/Navigation/NavMesh.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/Effect.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/Player.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/Welcome.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/DivadaVadad/GiftChest.h"
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/DivadaVadad/LandWatch.h"
#include "Game/DivadaVadad/PurchasePlace.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestDisplay.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Types/Hero.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/PortalRest.h"
#include "Game/UserCurrency/Purse.h"
#include <set>

namespace Vantrel {

static SceneObject* Home() { return WorldManager::Instance().TF_Home(); }
static bool IsFeared(const Enemy& foe) { return !foe.IsOutgrown() && (foe.IsBig() || (foe.Data()->IsLone() && foe.IsHard())); }
static bool IsJustSent() {
    constexpr double memory = 12; // the camera shows him the place first
    return QuestDisplay::SecondsSinceSent() < memory;
}
static bool IsPaying() {
    return std::ranges::any_of(Living<PurchasePlace>(), [](const PurchasePlace* place) { return place->IsTaking(); });
}

static bool IsMarked(const Vector3& place) {
    constexpr float body = 0.5f;
    return std::ranges::any_of(Living<Effect>(), [&](const Effect* mark) {
        const float size = mark->DangerRadius();
        return size > 0 && (mark->GetObject()->Position() - place).Flat().Length() < size + body;
    });
}

void HuntGoals::Update(bool isByHimself) {
    if (int32_t land = WorldManager::Instance().CurrentStage(); land > _farthest) {
        if (_farthest > 0) _enteredAt = TimeManager::CurTime();
        _farthest = land;
    }
    UpdateCraft(isByHimself);
    LookForGift();
    UpdateStrength();
    UpdateDanger();
    UpdatePockets();
    UpdateStray();
    UpdateWay();
    if (_hero.InJoyStickControl())
        _ledAt = TimeManager::CurTime();
    else
        _halt = FindHalt();
    if (_halt != E_Halt::None) _haltedAt = TimeManager::CurTime();
    const Enemy* foe = _hero.InJoyStickControl() ? nullptr : LoneGoal();
    constexpr float arrived = 25;
    if (foe && Distance(foe->GetObject()->Position(), _hero.CurPosition()) < arrived) _facedAt = TimeManager::CurTime();
}
void HuntGoals::SetAskedToStay(bool stays) {
    if (!_isAskedToStay || _hero.InJoyStickControl()) _stay = _hero.CurPosition();
    _isAskedToStay = stays;
}
void HuntGoals::TakeOver() {
    _ledAt = TimeManager::CurTime();
    _isEarning = _isSetOut = false;
    _astrayUntil = 0;
    _craft = E_InteractionType::None;
}

HuntStep HuntGoals::Next() {
    using enum E_HuntStep;
    if (std::optional<Vector3> way = IsAstray() && !_isWeak ? FindWay() : std::nullopt) return {.kind = Hurry, .place = *way};
    if (HasToFlee()) return {.kind = Flee, .place = WayOut()};
    if (IsMarked(_hero.CurPosition()))
        if (std::optional<Vector3> place = FindUnmarked()) return {.kind = Dodge, .place = *place};
    std::optional<Vector3> way = IsRecovering() ? std::nullopt : FindWay();
    bool isPaying = IsPaying();
    if (way && (_danger == E_Danger::Passing || (_isOnHisWay && IsJustSent() && !isPaying))) return {.kind = Hurry, .place = *way};
    Enemy* foe = Target();
    StackableItem* goods = isPaying ? nullptr : FindGoods();
    const bool isNow = foe && (foe->InBattle() || foe->IsFleeting());
    if (foe && IsInReach(*foe) && (isNow || !goods)) return {.kind = Strike, .foe = foe};
    if (isPaying) return {.kind = Pay};
    const bool isVanishing = foe && foe->IsFleeting() && foe->Hp() < foe->MaxHp();
    if (goods && !isVanishing) return {.kind = Gather, .thing = goods};
    HarvestableObject* thing = FindHarvest();
    auto gap = [this](const Component& to) { return Distance(to.GetObject()->Position(), _hero.CurPosition()); };
    if (foe && (isNow || !thing || gap(*foe) < gap(*thing))) { // else he would tread between the two
        const Vector3 next = NavWay::FindStep(_hero.CurPosition(), foe->GetObject()->Position(), 1);
        return {.kind = IsMarked(next) ? Wait : Chase, .foe = foe};
    }
    if (thing) return {.kind = Work, .thing = thing};
    return way ? HuntStep{.kind = Walk, .place = *way} : HuntStep{};
}

// ---- His goal

SceneObject* HuntGoals::Goal() const {
    SceneObject* shown = OnboardingArrow::CurrentTarget();
    if (_gift) return _gift.Get();
    if (_hero.IsCarryingChest()) return shown;
    if (_isHomeward || IsAstray()) return Home();
    if (IsChestReady()) return _chestHouse.Get();
    return shown && !(_isEarning && _prey) ? shown : _prey.Get();
}
bool HuntGoals::IsAstray() const { return TimeManager::CurTime() < _astrayUntil; }
bool HuntGoals::IsGoal(const Component* thing) const {
    constexpr float near = 1.5f;
    SceneObject* goal = Goal();
    return goal && (thing->GetObject()->Position() - goal->Position()).Flat().Length() < near;
}
Enemy* HuntGoals::LoneGoal() const {
    for (Enemy* foe : Living<Enemy>())
        if (foe->IsAlive() && foe->Data()->IsLone() && !foe->IsOutgrown() && IsGoal(foe)) return foe;
    return nullptr;
}
bool HuntGoals::IsGoalAnEmptyCamp() const {
    return std::ranges::any_of(Living<EnemySpawner>(),
                               [this](const EnemySpawner* camp) { return !camp->IsEnemySpawned() && IsGoal(camp); });
}
void HuntGoals::LookForGift() {
    constexpr float interval = 0.5f, speed = 4, reserve = 5, aside = 25, atHome = 20;
    if (TimeManager::CurTime() < _nextLook) return;
    _nextLook = TimeManager::CurTime() + interval;
    const SceneObject* last = std::exchange(_gift, nullptr).Get(); // he doesn't turn back from it
    if (!_hero.IsAutoModeState()) return;
    SceneObject *shown = OnboardingArrow::CurrentTarget(), *sought = QuestDisplay::SoughtPlace();
    if (!sought) sought = _takenGift.Get();
    const bool isIdle = !sought && !_isWeak && !_arePocketsLost && !IsFacingFoe();
    for (const GiftChestController* gift : Living<GiftChestController>()) {
        Vector3 here = _hero.CurPosition(), place = gift->GetObject()->Position();
        bool isSought = gift->GetObject() == sought, isFree = isIdle && gift->GetObject() != _leftGift;
        if (!isSought && (!isFree || FindGuard(place) || (shown && Distance(shown->Position(), place) < 1))) continue;
        float way = 0, time = float(gift->SecondsLeft()) - reserve;
        if (isSought && gift->SecondsLeft() == 0) time = INFINITY; // it stays
        std::optional<Vector3> leg = NavWay::FindLeg(here, place, {}, &way);
        const float most = isSought || gift->GetObject() == last ? INFINITY : aside;
        if (leg && (isSought || leg == place) && way < std::min(speed * time, most)) _gift = gift->GetObject();
    }
    const bool isBoundHome = _isHomeward || (shown ? Distance(shown->Position(), Home()->Position()) < atHome : !IsPreyAsked());
    if (!_gift && isIdle && isBoundHome && !IsJustSent()) _gift = FindChest(); // else his task would have to wait
}
// He can't fight with it in his arms, nor take the portal.
SceneObject* HuntGoals::FindChest() const {
    constexpr float far = 100, back = 4;
    const SceneObject* shown = OnboardingArrow::CurrentTarget(); // when it is nearer it comes first
    const float aside = std::min(30.f, shown ? Distance(shown->Position(), _hero.CurPosition()) : INFINITY);
    if (ChestManager::IsFullSlot() || !OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenChestStore)) return nullptr;
    auto isWithin = [](float most, const Vector3& from, const Vector3& to) {
        float way = 0;
        return Distance(from, to) < most && NavWay::FindLeg(from, to, {}, &way) && way < most;
    };
    for (const FieldChest* chest : Living<FieldChest>()) {
        Vector3 place = chest->GetObject()->Position();
        if (!chest->Interactable() || FindGuard(place)) continue;
        const Vector3 home = Home()->Position();
        if (_isHomeward && Distance(place, home) > Distance(_hero.CurPosition(), home) + back) continue; // his pockets first
        if (isWithin(aside, _hero.CurPosition(), place) && isWithin(far, place, home)) return chest->GetObject();
    }
    return nullptr;
}
bool HuntGoals::IsChestReady() const {
    const float near = _isOnHisWay ? 8 : 25; // he doesn't turn back for it
    constexpr float there = 8;
    const SceneObject* shown = OnboardingArrow::CurrentTarget();
    if (!_chestHouse || _ready <= _leftReady || _isWeak || _arePocketsLost || IsJustSent() || _hero.IsAutoModeSwitchedOff()) return false;
    bool isShown = shown && Distance(shown->Position(), _chestHouse->Position()) < there; // it leads into the house
    return !isShown && Distance(_hero.CurPosition(), _chestHouse->Position()) < near;
}

// ---- Home with his pockets

static std::set<int32_t> AskedForAFewMore() {
    constexpr int64_t few = 10;
    std::set<int32_t> kinds;
    const auto* groups = QuestManager::ActiveQuestInfos();
    if (!groups) return kinds;
    for (auto& [group, info] : *groups) {
        const QuestData* quest = QuestManager::QuestToDo(group);
        bool isCount = quest && quest->Condition_Type_Enum == E_GlobalEventType::Kill_SpecificEnemy && quest->Condition_Value > 1;
        if (isCount && quest->Condition_Value - QuestManager::GetProgressValue(group) <= few) kinds.insert(quest->Condition_Param);
    }
    return kinds;
}
SceneObject* HuntGoals::FindLastAsked() {
    constexpr float near = 30;
    SceneObject* nearest = nullptr;
    float least = near;
    const std::set<int32_t> kinds = AskedForAFewMore();
    for (const Enemy* foe : Living<Enemy>()) {
        if (!foe->IsAlive() || !kinds.contains(foe->Data()->id) || foe->Data()->IsLone() || foe->IsHard()) continue;
        float distance = Distance(foe->GetObject()->Position(), Hero::Place());
        if (distance < least && !FindGuard(foe->GetObject()->Position())) nearest = foe->GetObject(), least = distance;
    }
    return nearest;
}
bool HuntGoals::WantsHome() const {
    constexpr float good = 0.25f, much = 0.5f, most = 0.8f, full = 0.9f, far = 30;
    if (!_hero.IsAutoModeState() || !Goal() || (IsFacingFoe() && !_isWeak)) return false;
    constexpr float justLeft = 30;
    const float some = TimeManager::CurTime() < _emptyAt + justLeft ? 0.2f : 0.05f;
    const Enemy* giant = LoneGoal();
    Vector3 here = _hero.CurPosition();
    const float load = CargoHold::CargoFillRate(), near = load > good ? 20 : 14;
    const float home = Distance(here, Home()->Position()), goal = Distance(here, Goal()->Position());
    const bool isBeside = load > some && home < near && !IsAwaitingThumb();
    if (isBeside && goal > far) return true; // it lies on his way
    constexpr double errand = 60;
    const bool isSent = QuestDisplay::SecondsSinceSent() < errand || _hero.IsAutoModeSwitchedOff();
    if (isSent && !CargoHold::CheckCargoMaxed() && !_isWeak) return false;
    if (giant && QuestDisplay::IsSentToDuel() && !_isWeak) return false; // on the way there they would soon be full again
    bool isNearlyRich = _missing > 0 && _missing <= CargoHold::MaxCargo() - CargoHold::CurCargo();
    if ((isNearlyRich && !_isWeak) || ((FindGoods() || FindHarvest()) && !CargoHold::CheckCargoMaxed())) return false;
    constexpr auto Gold = E_StackableItemType::Stackable_Gold;
    const int64_t carried = CargoHold::GetStackableItemAmount_Cargo(Gold), owned = Purse::GetStackableItemAmount(Gold);
    bool isMuchToHim = carried > owned, isSomethingToHim = carried > owned / 10;
    bool isPoor = carried > 10 * owned; // all that he has is in his pockets
    const float enough = !giant            ? isPoor ? much : full
                         : home > goal     ? full // he has come so far
                         : giant->IsHard() ? good // he may lose it all
                         : isMuchToHim     ? much
                                           : most;
    bool isWorthTheWay = (isSomethingToHim && load > enough) || (_isWeak && load > much);
    const World* world = BattleManager::CurWorld();
    const int32_t land = world ? LandWatch::StageAt(*world, Goal()->Position()) : 0;
    constexpr float aside = 40;
    bool isLeaving = load > much && home < aside && land > WorldManager::Instance().CurrentStage(); // there they would soon be full
    constexpr float patience = 240;
    bool isSoonFull = !giant && IsFarFromPortal() && TimeManager::CurTime() < _emptyAt + patience; // it takes full pockets only
    bool isLoaded = CargoHold::CheckCargoMaxed() || (isWorthTheWay && !isSoonFull);
    return isLeaving || (isBeside && isMuchToHim) || (isLoaded && !FindLastAsked());
}
void HuntGoals::UpdatePockets() {
    if (CargoHold::CurCargo() == 0) _emptyAt = TimeManager::CurTime();
    bool haveGrown = CargoHold::MaxCargo() > std::exchange(_maxCargo, CargoHold::MaxCargo());
    bool wantsHome = WantsHome(), wasHomeward = _isHomeward && !haveGrown;
    if (!wasHomeward && wantsHome && LoneGoal()) Welcome::Tell("First your pockets go home, then you fight!");
    _isHomeward = CargoHold::CurCargo() > 0 && (wasHomeward || wantsHome);
    if (wasHomeward && !_isHomeward) _isEarning = false; // at the fire he looks again whether the thumb has come
}
bool HuntGoals::IsFarFromPortal() const {
    constexpr float far = 40;
    return OnBoardingManager::IsOnboardingFlagExists(E_OnboardingFlag::Feature_HomePortal) &&
           Distance(_hero.CurPosition(), Home()->Position()) > far;
}
bool HuntGoals::IsForPortal() const {
    constexpr float patience = 6;
    if (!IsFarFromPortal() || !PortalRest::IsPortalCooltimeReady() || _hero.UsingShortCut || _hero.InBattle()) return false;
    if (_treadTime > patience) return true; // there is no way on from here
    const SceneObject* goal = Goal();       // an arrow, maybe
    return goal && Distance(goal->Position(), Home()->Position()) < 1 && !FindGoods() && !Target() &&
           (CargoHold::CheckCargoMaxed() || QuestDisplay::SoughtPlace() == Home());
}

// ---- His way

// To and fro between two wishes, whichever they are: then he goes home for a while.
void HuntGoals::UpdateStray() {
    constexpr float around = 12, far = 40, patience = 12, resolve = 10;
    const Vector3 here = _hero.CurPosition();
    const float now = TimeManager::CurTime();
    _strayed += Distance(std::exchange(_lastPlace, here), here);
    const int64_t gain = CargoHold::CurCargo() + GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Kill, 0);
    if (std::exchange(_gain, gain) != gain || _hero.CurrentStateKey() == E_UnitState::AutoMode_Attack) _postedAt = now, _strayed = 0;
    if (_hero.IsAutoModeState() && Distance(_post, here) < around && now < _postedAt + patience) return;
    if (_hero.IsAutoModeState() && Distance(_post, here) < around && _strayed > far) _astrayUntil = now + resolve;
    _post = here, _postedAt = now, _strayed = 0;
}
void HuntGoals::UpdateWay() {
    constexpr float far = 12, back = 16; // who has turned back for goods is not on his way again
    constexpr float step = 1, patience = 1.5f, resolve = 4, there = 9;
    // Torn between two things he would tread on the spot: then he leaves for a while what lies beside his way.
    bool isTreading = _hero.IsAutoModeState() && _hero.IsMoving() && Distance(_place, _hero.CurPosition()) < step;
    if (!isTreading) _place = _hero.CurPosition();
    _treadTime = isTreading ? _treadTime + TimeManager::DeltaTime() : 0;
    _resolve = _treadTime > patience ? resolve : std::max(_resolve - TimeManager::DeltaTime(), 0.f);

    SceneObject* goal = Goal();
    const float distance = goal ? (goal->Position() - _hero.CurPosition()).Flat().Length() : 0;
    bool isComing = _danger == E_Danger::Fleeing || (_hero.IsAutoModeState() && (_hero.IsAtHome() || IsBetterElsewhere()));
    _isSetOut = isComing || (_isSetOut && distance > there);
    bool isLed = goal && (OnboardingArrow::Current() || _isSetOut || _gift);
    _isOnHisWay = isLed && !_isAskedToStay && distance > (_resolve > 0 ? 0 : IsJustSent() ? CLOSE : _isOnHisWay ? far : far + back);
    if (goal) _route.Follow(_hero.CurPosition(), goal->Position());
}
std::optional<Vector3> HuntGoals::FindWay() const {
    constexpr float step = 6; // from what he was led to
    if (!Goal() || _hero.UsingShortCut || _halt != E_Halt::None) return {};
    if (_isAskedToStay && Distance(Goal()->Position(), _hero.CurPosition()) > step) return {};
    return _route.Next();
}
const Vector3* HuntGoals::NextOnWayTo(const SceneObject& goal) const {
    constexpr float same = 1;
    return Goal() && Distance(Goal()->Position(), goal.Position()) < same ? &_route.Next() : nullptr;
}

E_Halt HuntGoals::FindHalt() {
    constexpr float there = 0.8f;
    const SceneObject* goal = Goal();
    if (!goal || _hero.UsingShortCut) return E_Halt::None;
    Vector3 here = _hero.CurPosition(), place = goal->Position();
    auto isNear = [&](const Enemy* foe) {
        constexpr float shy = 9.5f, respect = 1.5f, seen = 0.5f; // from there the picture shows him, who sways a little
        const float sway = _halt == E_Halt::None ? 0 : 1.5f;     // of who stands there: he doesn't step after him
        if (!foe) return false;
        const float sight = foe->Data()->SightRange;
        const bool isCrowded = std::ranges::any_of(Living<Enemy>(), [&](const Enemy* other) { // whose ring he had better leave behind him
            constexpr float aside = 2;
            const float gap = Distance(other->GetObject()->Position(), here);
            return other != foe && other->IsAlive() && IsFeared(*other) && gap < other->Data()->SightRange + aside;
        });
        const float near = foe->IsPatrolType() && foe == LoneGoal() ? sight - seen : std::max(sight, isCrowded ? 0 : shy) + respect;
        return Distance(foe->GetObject()->Position(), here) < near + sway; // who walks his round stands still once he sees him
    };
    Enemy* foe = LoneGoal();
    _haltsBefore = foe;
    if (isNear(foe)) return E_Halt::Foe;
    if ((place - here).Flat().Length() < there) return goal == _chestHouse ? E_Halt::Chest : E_Halt::House;

    bool isInDanger = FindGuard(here), isHomeward = Distance(place, Home()->Position()) < 1; // that way may lead through one
    Enemy* guard = foe || _isHomeward ? nullptr : FindGuardOfGoods(place);                   // of lost pockets, for one
    bool hasDrivenHimOff = guard && !_arePocketsLost && guard->GetObject() == _fledFrom && TimeManager::CurTime() < _fledAt + 60;
    _haltsBefore = guard;
    if ((isNear(guard) || hasDrivenHimOff) && !isInDanger) return E_Halt::Guard;

    if (isHomeward || isInDanger || TimeManager::CurTime() < _fledAt + 3) return E_Halt::None; // it is no place to wait
    const NavJump* jump = NavJump::At(_route.Next());
    _haltsBefore = jump ? FindAmbush(jump->End()) : nullptr;
    if (_haltsBefore) return E_Halt::Ambush;
    return IsNewLandAhead() ? E_Halt::NewLand : E_Halt::None;
}
// To packs he goes back as soon as he is well.
Enemy* HuntGoals::FindAmbush(const Vector3& place) const {
    constexpr float memory = 45, near = 16;
    auto* foe = _fledFrom && TimeManager::CurTime() < _fledAt + memory ? _fledFrom->GetComponent<Enemy>() : nullptr;
    return foe && IsFeared(*foe) && Distance(_fledFrom->Position(), place) < near ? foe : nullptr;
}
bool HuntGoals::IsInNewLand() const { return TimeManager::CurTime() < _enteredAt + 20; }
void HuntGoals::EnterNewLand() { _entersUntil = TimeManager::CurTime() + TO_ENTER; }
bool HuntGoals::IsNewLandAhead() const {
    constexpr float steps = 4;
    if (_isSent || QuestDisplay::SecondsSinceSent() < TO_ENTER) return false; // the first step was the thumb's
    if (TimeManager::CurTime() < _entersUntil) return false;
    Vector3 here = _hero.CurPosition(), next = _route.Next(), ahead = NavWay::FindStep(here, next, steps);
    if (Distance(next, here) < steps)
        if (const NavJump* jump = NavJump::At(next)) ahead = jump->End();
    World* world = BattleManager::CurWorld();
    int32_t stage = world ? LandWatch::StageAt(*world, ahead) : 0;
    return stage > _farthest && WorldManager::IsNewLand(stage);
}

// ---- Whom he fights

// One that attacks him he fights, unless it is a giant; and Goldhat, who won't wait.
bool HuntGoals::IsThumbs(const Enemy& foe) { return foe.IsMatch() && (foe.IsBig() || !foe.InBattle()); }
bool HuntGoals::IsInReach(const Enemy& foe) const {
    return Distance(foe.GetObject()->Position(), _hero.CurPosition()) < _hero.ColRadius() + foe.ColRadius() + _hero.GetBattleRange();
}
// He stays there, and has only gone a few steps to beat somebody or to gather.
bool HuntGoals::IsAwaitingThumb() const { return !_isEarning && TimeManager::CurTime() < _haltedAt + ASIDE; }
bool HuntGoals::IsFacingFoe() const {
    const bool isLoaded = CargoHold::CheckCargoMaxed() && !QuestDisplay::IsSentToDuel(); // what he wins there he would lose
    return !_isEarning && !isLoaded && TimeManager::CurTime() < _facedAt + ASIDE;
}
// Whoever stands beside him or is after him, then whom the arrow shows. Without one, whom a quest asks for, then whom one sees.
Enemy* HuntGoals::Target() const {
    constexpr float sight = 24, dash = 12, hunt = 45, notAsked = 1000, leash = 18;
    bool isWaiting = IsGoalAnEmptyCamp(), isAwaiting = IsAwaitingThumb(); // he beats others beside the first
    const bool hasGoal = OnboardingArrow::Current() || (_isSetOut && _prey) || _isHomeward || _gift || IsChestReady();
    const bool isLed = hasGoal && !isWaiting && !_isAskedToStay;
    Vector3 here = _hero.CurPosition();
    int land = NavMesh::PieceAt(here, 1);
    bool isOnErrand = _halt == E_Halt::None, isFull = isOnErrand && CargoHold::CheckCargoMaxed();
    if (_isWeak || (isOnErrand && _arePocketsLost) || Pursuer()) return nullptr; // he heals first
    std::set<int32_t> asked = QuestManager::AskedFor(E_GlobalEventType::Kill_SpecificEnemy);
    Enemy* best = nullptr;
    float least = 2 * notAsked;
    const bool isSent = IsJustSent();
    for (EnemySpawner* camp : Living<EnemySpawner>()) {
        bool isAsked = camp->Data() && asked.contains(camp->Data()->id);
        for (const Ref<Enemy>& foe : camp->Enemies()) {
            if (!foe || !foe->IsAlive() || IsThumbs(*foe)) continue;
            bool isFleeting = foe->IsFleeting();
            Vector3 place = foe->GetObject()->Position();
            float distance = Distance(place, here), cost = distance + (isAsked || distance < CLOSE ? 0 : notAsked);
            if (isFleeting && !isFull && distance < (!isAwaiting && (foe->IsNoticed() || foe->Hp() < foe->MaxHp()) ? hunt : dash) &&
                NavMesh::PieceAt(place, 1) == land && !FindGuard(place))
                return foe.Get(); // now or never
            if (isSent && !isFleeting && !isAsked && !foe->InBattle()) continue;
            if (isFleeting || cost >= least || distance > (_isAskedToStay ? dash : sight)) continue;
            if (_isAskedToStay && !foe->InBattle() && Distance(place, _stay) > dash) continue; // nor from pack to pack
            bool isAtHand = isFull && isAsked && distance < NEAR && !foe->IsHard();            // it counts, and he would come back for it
            if (isFull && !isAtHand) continue;
            if (isAwaiting && distance > (foe->InBattle() ? NEAR : CLOSE)) continue;
            constexpr float memory = 20; // he ends the fight that the thumb has begun
            const bool isBegun = foe->Hp() < foe->MaxHp() && TimeManager::CurTime() < _ledAt + memory;
            if (_isOnHisWay && !isAtHand && !(foe->InBattle() && distance < (isBegun ? NEAR : CLOSE))) continue; // others come back
            if (isWaiting && distance > CLOSE && Distance(place, Goal()->Position()) > leash) continue;
            if (distance > CLOSE && !foe->InBattle() && !isAtHand && (isLed ? !IsGoal(foe.Get()) : foe->IsHard())) continue;
            if ((!foe->InBattle() || distance > CLOSE) && FindGuard(place)) continue;
            if (NavMesh::PieceAt(place, 1) == land) best = foe.Get(), least = cost;
        }
    }
    return best;
}
bool HuntGoals::IsPreyAsked() const {
    auto* foe = _prey ? _prey->GetComponent<Enemy>() : nullptr;
    auto* thing = _prey ? _prey->GetComponent<HarvestableObject>() : nullptr;
    return foe ? QuestManager::AskedFor(E_GlobalEventType::Kill_SpecificEnemy).contains(foe->Data()->id)
               : thing && QuestManager::AskedFor(E_GlobalEventType::Collect_SpecificObject).contains(int32_t(thing->Goods()));
}
// For an errand, or in a later land that he knows, while nobody here is asked for.
bool HuntGoals::IsBetterElsewhere() const {
    auto* prey = _prey ? _prey->GetComponent<Enemy>() : nullptr;
    int32_t land = prey ? prey->Data()->ThemeId : 0;
    if (!IsPreyAsked() && (land <= WorldManager::Instance().CurrentStage() || WorldManager::IsNewLand(land))) return false;
    Enemy* near = Target();
    return !near || !QuestManager::AskedFor(E_GlobalEventType::Kill_SpecificEnemy).contains(near->Data()->id);
}

// ---- From whom he runs

Enemy* HuntGoals::FindGuardOfGoods(const Vector3& place) const {
    constexpr float near = 8;
    const bool isWell = _hero.Hp() > _hero.MaxHp() * 3 / 4; // then he runs in, and out again
    if (_arePocketsLost && !_isWeak && (isWell || Distance(place, _hero.CurPosition()) < near)) return nullptr;
    return FindGuard(place, _arePocketsLost ? 0.75f : 1);
}
Enemy* HuntGoals::FindGuard(const Vector3& place, float share) {
    for (Enemy* foe : Living<Enemy>())
        if (foe->IsAlive() && IsFeared(*foe) && Distance(foe->GetObject()->Position(), place) < share * foe->Data()->SightRange) return foe;
    return nullptr;
}
Enemy* HuntGoals::Pursuer() const {
    const float safe = _danger == E_Danger::Fleeing ? 22 : 9; // else he would turn back to it at once
    for (Enemy* foe : Living<Enemy>()) {
        if (!foe->IsAlive() || !foe->InBattle() || Distance(foe->GetObject()->Position(), _hero.CurPosition()) > safe) continue;
        if (_isWeak || (IsFeared(*foe) && foe->CurrentStateKey() != E_EnemyState::Watch)) return foe;
    }
    return nullptr;
}
// He stops before whom he leaves to the thumb.
bool HuntGoals::IsBoundForSafety() const {
    const float far = _danger == E_Danger::Passing ? 3 : 12;
    SceneObject* goal = Goal();
    if (!goal) return false;
    Enemy* guard = FindGuardOfGoods(goal->Position());
    if (_arePocketsLost) return !guard; // two more steps, and he has them
    if (_halt != E_Halt::None || Distance(goal->Position(), _hero.CurPosition()) < far) return false;
    return !guard || guard == LoneGoal();
}
bool HuntGoals::HasToFlee() const {
    if (_isWeak && FindGuard(_hero.CurPosition())) return true;                           // no place to rest
    return (_isWeak || _danger == E_Danger::Fleeing || !IsBoundForSafety()) && Pursuer(); // else he runs on past them
}
void HuntGoals::UpdateDanger() {
    const Enemy* foe = _hero.IsAutoModeState() ? Pursuer() : nullptr;
    if (foe) _fledFrom = foe->GetObject(), _fledAt = TimeManager::CurTime();
    if (_hero.IsAtHome()) _fledFrom = nullptr; // he is well, and it has gone back to its place
    _danger = _hero.IsAutoModeState() && HasToFlee() ? E_Danger::Fleeing : foe ? E_Danger::Passing : E_Danger::None;
}
Vector3 HuntGoals::WayOut() {
    constexpr float resolve = 1.2f, there = 0.5f; // between two ways he would stand there and be beaten
    bool isOnIt = TimeManager::CurTime() < _outUntil && Distance(_out, _hero.CurPosition()) > there;
    if (isOnIt) return _out;
    _outUntil = TimeManager::CurTime() + resolve;
    return _out = FindWayOut();
}
Vector3 HuntGoals::FindWayOut() {
    constexpr float step = 3, away = 6;
    Vector3 here = _hero.CurPosition(), ground;
    _routeHome.Follow(here, Home()->Position());
    Enemy* foe = FindGuard(here);
    if (!foe && !_isWeak) foe = Pursuer(); // which will soon turn back: no pad is needed
    if (!foe || !IsFeared(*foe)) return _routeHome.Next();
    Vector3 danger = foe->GetObject()->Position();
    auto gap = [&](const Vector3& next) { return Distance(danger, NavWay::FindStep(here, next, step)); };
    bool hasRoom = NavMesh::FindNearest(here + (here - danger).Flat().Normalized() * away, 1, ground) &&
                   Distance(here, NavWay::FindStep(here, ground, step)) > step / 2 && (foe == FindGuard(ground) || !FindGuard(ground));
    return hasRoom && gap(ground) > gap(_routeHome.Next()) ? ground : _routeHome.Next();
}
std::optional<Vector3> HuntGoals::FindUnmarked() const {
    constexpr int directions = 12;
    for (float far : {1.f, 2.f, 3.f, 4.f})
        for (int i = 0; i < directions; ++i) {
            const float turn = 2 * Pi * float(i) / directions;
            Vector3 place = _hero.CurPosition() + Vector3(std::sin(turn), 0, std::cos(turn)) * far, ground;
            if (!IsMarked(place) && NavMesh::FindNearest(place, 0.4f, ground)) return ground;
        }
    return {};
}

// ---- His strength

bool HuntGoals::IsRecovering() const {
    constexpr float near = 30; // there he heals at once
    bool isNearlyHome = _isHomeward && Distance(_hero.CurPosition(), Home()->Position()) < near;
    return _isWeak && _hero.IsAutoModeState() && !isNearlyHome && !HasToFlee() && !(_isHomeward && IsWayClear());
}
bool HuntGoals::IsWayClear() const {
    constexpr float ahead = 8, shy = 3;
    const Vector3 next = NavWay::FindStep(_hero.CurPosition(), _route.Next(), ahead);
    return std::ranges::none_of(Living<Enemy>(), [&](const Enemy* foe) {
        return foe->IsAlive() && Distance(foe->GetObject()->Position(), next) < foe->Data()->SightRange + shy;
    });
}
bool HuntGoals::IsPursued() const {
    return std::ranges::any_of(Living<Enemy>(), [this](const Enemy* foe) {
        return foe->IsAlive() && foe->InBattle() && Distance(foe->GetObject()->Position(), _hero.CurPosition()) < NEAR;
    });
}
void HuntGoals::UpdateStrength() {
    constexpr float ahead = 5;
    bool wasWeak = _isWeak;
    const float life = float(_hero.Hp()) / float(_hero.MaxHp());
    if (life < 0.33f || life > 0.95f) _isWeak = life < 0.33f;
    if (_isWeak && !wasWeak && _hero.IsAutoModeState()) CountDefeat();
    Vector3 here = _hero.CurPosition();
    bool isOnHisWay = _isOnHisWay && _hero.IsAutoModeState() && !_hero.UsingShortCut;
    if (life < 0.7f && isOnHisWay && !_hero.InBattle() && !IsPursued() && !FindGuard(here) &&
        FindGuard(NavWay::FindStep(here, _route.Next(), ahead)))
        _isWeak = true; // before he runs past a giant he rests
}
// Who drives him off alone, or as a pack twice before he has felled a few, is too strong for him: he earns elsewhere until he has grown.
void HuntGoals::CountDefeat() {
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

void HuntGoals::UpdateCraft(bool isByHimself) {
    bool hasTask = IsPreyAsked() || !QuestManager::AskedFor(E_GlobalEventType::Collect_SpecificObject).empty();
    if (hasTask) _craft = E_InteractionType::None;
    if (hasTask || isByHimself) return;
    if (_hero.CurrentStateKey() == E_UnitState::AxeChopping) _craft = E_InteractionType::AxeChopping;
    if (_hero.CurrentStateKey() == E_UnitState::PickPicking) _craft = E_InteractionType::PickPicking;
}
HarvestableObject* HuntGoals::FindHarvest() const {
    constexpr float near = 9, beside = 3.5f; // where the thumb has left him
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
        const bool isMeant = _isAskedToStay && thing->InteractionType() != E_InteractionType::Mowing && Distance(place, _stay) < beside;
        if (!isWanted && !isMeant) continue;
        if (NavMesh::PieceAt(place, 2) == land) best = thing, least = Distance(place, here);
    }
    return best;
}
StackableItem* HuntGoals::FindGoods() const {
    constexpr float sameFloor = 0.5f, reach = 1.5f; // from the shore
    const float near = _resolve > 0                       ? 0
                       : _isOnHisWay || IsAwaitingThumb() ? 5
                                                          : NEAR,
                nearHeap = _resolve > 0 ? 0 : 14; // of a giant: it flies far
    Vector3 here = _hero.CurPosition();
    bool isFull = CargoHold::CheckCargoMaxed();
    StackableItem* best = nullptr;
    float least = nearHeap;
    for (StackableItem* item : Living<StackableItem>()) {
        if (!item->Interactable() || !item->IsActiveAndEnabled() || (isFull && !StackableItemHelper::IsPreciousItem(item->ItemType())))
            continue;
        Vector3 way = item->GetObject()->Position() - here, ground;
        if (way.Length() > (item->LifeTime() > StackableItemHelper::ITEM_LIFETIME_LONG ? nearHeap : near)) continue;
        if (way.Length() >= least || std::abs(way.y) > sameFloor || !NavMesh::FindNearest(here + way, reach, ground)) continue;
        if (!FindGuardOfGoods(here + way)) best = item, least = way.Length();
    }
    return best;
}

} // namespace Vantrel
