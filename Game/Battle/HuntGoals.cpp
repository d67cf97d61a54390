/*
 * Decides for a hero who fights by himself where he is bound, where he stops for the thumb and
 * what he does next. Update refreshes the finds, fears, haul and wavering, then the route to the
 * goal, and last the halt, which is judged on that route. Next builds on what Update has left and
 * returns the first step that applies, asking Target, FindGoods and FindHarvest for what is near.
 * Goal is worked out anew at each call, so a change in a helper shows at once. The times kept here
 * let a decision outlast the moment that caused it.
 */
#include "Game/Battle/HuntGoals.h"
#include "Engine/Navigation/NavMesh.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/HuntFears.h"
#include "Game/Battle/HuntFinds.h"
#include "Game/Battle/HuntHaul.h"
#include "Game/Battle/Player.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/DivadaVadad/LandWatch.h"
#include "Game/DivadaVadad/PurchasePlace.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Quest/Destination.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/EnemyData.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/PortalRest.h"
#include <set>

namespace Vantrel {

static SceneObject* Home() { return WorldManager::Instance().TF_Home(); }
static bool IsPaying() {
    return std::ranges::any_of(Living<PurchasePlace>(), [](const PurchasePlace* place) { return place->IsTaking(); });
}

// The helpers get *this while the members declared after them, such as _prey and _route, don't
// exist yet. Their constructors may keep the reference, but must not ask the goals anything.
HuntGoals::HuntGoals(Player& hero)
    : _hero(hero), _fears(std::make_unique<HuntFears>(hero, *this)), _finds(std::make_unique<HuntFinds>(hero, *this)),
      _haul(std::make_unique<HuntHaul>(hero, *this)) {}
// It stands here because the header only declares the three helpers, and unique_ptr needs their
// full types to delete them.
HuntGoals::~HuntGoals() = default;

void HuntGoals::Update(bool isByHimself) {
    // The first land seen only sets _farthest. From then on a higher one also starts the time that
    // IsInNewLand reads, so he doesn't look round where the game has begun.
    if (int32_t land = WorldManager::Instance().CurrentStage(); land > _farthest) {
        if (_farthest > 0) _enteredAt = TimeManager::CurTime();
        _farthest = land;
    }
    UpdateCraft(isByHimself);
    _finds->Look();
    _fears->Update();
    // Has to be read before the haul's Update, which clears the flag as soon as the pockets are
    // empty. Afterwards nobody could tell that he has just unloaded.
    const bool wasHomeward = _haul->IsHomeward();
    _haul->Update();
    if (wasHomeward && CargoHold::CurCargo() == 0) _isEarning = false; // at the fire he looks again whether the thumb has come
    _wavering.Update(_hero);
    UpdateWay();
    // While the joystick leads, the halt isn't judged anew: _halt keeps its last value, and if
    // that isn't None, _haltedAt is renewed below all the same.
    if (_hero.InJoyStickControl())
        _ledAt = TimeManager::CurTime();
    else
        _halt = FindHalt();
    if (_halt != E_Halt::None) _haltedAt = TimeManager::CurTime();
    const Enemy* foe = _hero.InJoyStickControl() ? nullptr : LoneGoal();
    constexpr float arrived = 25;
    if (foe && Distance(foe->GetObject()->Position(), _hero.CurPosition()) < arrived) _facedAt = TimeManager::CurTime();
}
bool HuntGoals::IsJustSent() {
    constexpr double memory = 12; // the camera shows him the place first
    return Destination::SecondsSinceSent() < memory;
}
void HuntGoals::SetAskedToStay(bool stays) {
    // The place is taken when the asking begins, or while the thumb is moving him. Repeated calls
    // leave it alone, else it would creep along with each foe he goes after.
    if (!_isAskedToStay || _hero.InJoyStickControl()) _stay = _hero.CurPosition();
    _isAskedToStay = stays;
}
// Drops what he had made up his mind to by himself, so that old plans don't pull him back when the
// thumb lets go. Halt and route stay until the next Update.
void HuntGoals::TakeOver() {
    _ledAt = TimeManager::CurTime();
    _isEarning = _isSetOut = false;
    _wavering.End();
    _craft = E_InteractionType::None;
}

// Runs the whole of Next, which also writes _chased, so asking this is not without effect on the
// next choice of a foe.
bool HuntGoals::HasWork() { return _fears->IsWeak() || Next().kind != E_HuntStep::Rest; }
HuntStep HuntGoals::Next() {
    using enum E_HuntStep;
    // Astray, his goal is home unless a find or a carried chest comes before it, and he goes there
    // before flight and marks are even looked at. Without a way the usual order below applies.
    if (std::optional<Vector3> way = _wavering.IsAstray() && !_fears->IsWeak() ? FindWay() : std::nullopt)
        return {.kind = Hurry, .place = *way};
    if (_fears->HasToFlee()) return {.kind = Flee, .place = _fears->NextInFlight()};
    if (Danger::IsMarked(_hero.CurPosition()))
        if (std::optional<Vector3> place = Danger::FindUnmarked(_hero.CurPosition())) return {.kind = Dodge, .place = *place};
    // While he recovers there is no way at all, so neither Hurry nor Walk can come out below.
    std::optional<Vector3> way = _fears->IsRecovering() ? std::nullopt : FindWay();
    bool isPaying = IsPaying();
    Enemy* foe = Target();
    _chased = foe;
    const bool isHeld = foe && foe->Data()->IsLone() && !foe->IsFleeting() && foe->InBattle(); // it would strike after him
    if (way && (_fears->IsPassing() || (_isOnHisWay && IsJustSent() && !isPaying && !isHeld))) return {.kind = Hurry, .place = *way};
    StackableItem* goods = isPaying ? nullptr : FindGoods();
    // A foe who fights or runs is struck even if goods lie near. One who merely stands in reach
    // has to wait until they are gathered.
    const bool isNow = foe && (foe->InBattle() || foe->IsFleeting());
    if (foe && IsInReach(*foe) && (isNow || !goods)) return {.kind = Strike, .foe = foe};
    if (isPaying) return {.kind = Pay};
    // Only a wounded runaway goes before goods. One still unhurt is chased after they are picked
    // up.
    const bool isVanishing = foe && foe->IsFleeting() && foe->Hp() < foe->MaxHp();
    // Looks one step ahead on the way to the place. If a mark lies there, the step keeps its foe,
    // thing or place and only its kind becomes Wait.
    auto walk = [this](HuntStep step, const Vector3& place) { // else he would tremble at a mark's edge
        if (Danger::IsMarked(NavWay::FindStep(_hero.CurPosition(), place, 1))) step.kind = Wait;
        return step;
    };
    if (goods && !isVanishing) return walk({.kind = Gather, .thing = goods}, goods->GetObject()->Position());
    HarvestableObject* thing = FindHarvest();
    auto gap = [this](const Component& to) { return Distance(to.GetObject()->Position(), _hero.CurPosition()); };
    // With a quiet foe at 7 and a tree at 5 he works at the tree; with the foe at 4 he chases. A
    // foe in battle or in flight goes first at any distance.
    if (foe && (isNow || !thing || gap(*foe) < gap(*thing))) // else he would tread between the two
        return walk({.kind = Chase, .foe = foe}, foe->GetObject()->Position());
    if (thing) return walk({.kind = Work, .thing = thing}, thing->GetObject()->Position());
    return way ? walk({.kind = Walk, .place = *way}, *way) : HuntStep{};
}

// ---- His goal

SceneObject* HuntGoals::Goal() const {
    // The order of the returns is the order of rank. The arrow is read first because a carried
    // chest goes where it points, even if it points nowhere and the answer is null.
    SceneObject* shown = OnboardingArrow::CurrentTarget();
    if (SceneObject* find = _finds->Place()) return find;
    if (_hero.IsCarryingChest()) return shown;
    if (_haul->IsHomeward() || _wavering.IsAstray()) return Home();
    if (_finds->IsChestReady()) return _finds->ChestHouse();
    // Earning sets the arrow aside only while there is a prey. Without one he still follows the
    // arrow, and with neither the goal is null, which callers have to expect.
    return shown && !(_isEarning && _prey) ? shown : _prey.Get();
}
// Compares places, not objects, because the goal may be an arrow or a camp rather than the foe
// itself. Whatever is less than 1.5 away on the flat counts as the goal.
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
bool HuntGoals::IsForPortal() const {
    // These conditions bind even when he is stuck; being stuck only spares him the ones below.
    // Otherwise he must be bound for home with nothing left to gather or fight, and either be full
    // or have been sent there.
    if (!_haul->IsFarFromPortal() || !PortalRest::IsPortalCooltimeReady() || _hero.UsingShortCut || _hero.InBattle()) return false;
    if (_wavering.IsStuck()) return true;
    const SceneObject* goal = Goal(); // an arrow, maybe
    return goal && Distance(goal->Position(), Home()->Position()) < 1 && !FindGoods() && !Target() &&
           (CargoHold::CheckCargoMaxed() || Destination::SoughtPlace() == Home());
}

// ---- His way

void HuntGoals::UpdateWay() {
    constexpr float far = 12, back = 16; // who has turned back for goods is not on his way again
    constexpr float there = 9;
    SceneObject* goal = Goal();
    // Without a goal the distance is 0, which fails each "farther than" test below. So he is not
    // on his way, and _isSetOut holds only if isComing sets it again.
    const float distance = goal ? (goal->Position() - _hero.CurPosition()).Flat().Length() : 0;
    bool isComing = _fears->IsFleeing() || (_hero.IsAutoModeState() && (_hero.IsAtHome() || IsBetterElsewhere()));
    // Once set it lasts until he is within 9 of the goal, though the reason, such as being at
    // home, has long passed.
    _isSetOut = isComing || (_isSetOut && distance > there);
    bool isLed = goal && (OnboardingArrow::Current() || _isSetOut || _finds->Place());
    // Not yet on his way, he starts beyond 12 + 16 = 28, and then goes on until 12. At 20,
    // therefore, the last answer stands, and he doesn't waver at one border. Just sent, or bound
    // for a find, he presses on until 4, and once resolved, to the very place.
    _isOnHisWay = isLed && !_isAskedToStay &&
                  distance > (_wavering.IsResolved()            ? 0
                              : IsJustSent() || _finds->Place() ? CLOSE // what lies there won't wait
                              : _isOnHisWay                     ? far
                                                                : far + back);
    // Without a goal the route keeps its old points, so whoever reads _route.Next() has to check
    // Goal() first.
    if (goal) _route.Follow(_hero.CurPosition(), goal->Position());
}
Vector3 HuntGoals::Ahead(float steps) const { return NavWay::FindStep(_hero.CurPosition(), _route.Next(), steps); }
std::optional<Vector3> HuntGoals::FindWay() const {
    constexpr float step = 6; // from what he was led to
    if (!Goal() || _hero.UsingShortCut || _halt != E_Halt::None) return {};
    // Where he was asked to stay he still takes the last 6 steps to a goal, but doesn't set out
    // for one farther off.
    if (_isAskedToStay && Distance(Goal()->Position(), _hero.CurPosition()) > step) return {};
    return _route.Next();
}
const Vector3* HuntGoals::NextOnWayTo(const SceneObject& goal) const {
    // The pointer leads into _route and shows what the route holds at that moment, so it is for
    // use at once, not for keeping.
    constexpr float same = 1;
    return Goal() && Distance(Goal()->Position(), goal.Position()) < same ? &_route.Next() : nullptr;
}

// As near as he goes to whom he leaves to the thumb: it doesn't see him, who sways a little, and the picture shows both.
bool HuntGoals::IsNear(const Enemy& foe) const {
    // With a sight of 8 he stops at 9.5 + 1.5 = 11. In a crowd the shy distance falls away and he
    // comes up to 8 + 1.5 = 9.5. One on its round he approaches to 8 - 0.5 = 7.5, inside its
    // sight, so that it sees him and stands still.
    constexpr float shy = 9.5f, respect = 1.5f, seen = 0.5f, aside = 2;
    const Vector3 here = _hero.CurPosition();
    const float sight = foe.Data()->SightRange;
    const bool isCrowded = std::ranges::any_of(Living<Enemy>(), [&](const Enemy* other) { // whose ring he had better leave behind him
        return other != &foe && other->IsAlive() && Danger::IsFeared(*other) &&
               Distance(other->GetObject()->Position(), here) < other->Data()->SightRange + aside;
    });
    const bool isOnItsRound = foe.IsPatrolType() && &foe == LoneGoal(); // it stands still once it sees him
    const float near = isOnItsRound ? sight - seen : std::max(sight, isCrowded ? 0 : shy) + respect;
    // _halt is still the last Update's here, since FindHalt's result is stored only afterwards.
    // Who halted at 11 thus stays halted until 12.5, and small movements don't end the halt.
    const float sway = _halt == E_Halt::None ? 0 : 1.5f; // of who stands there: he doesn't step after it
    return Distance(foe.GetObject()->Position(), here) < near + sway;
}
E_Halt HuntGoals::FindHalt() {
    constexpr float there = 0.8f;
    const SceneObject* goal = Goal();
    if (!goal || _hero.UsingShortCut) return E_Halt::None;
    Vector3 here = _hero.CurPosition(), place = goal->Position();
    Enemy* foe = LoneGoal();
    // Set before the distance is tested, here and below, so it may name somebody he hasn't come
    // near yet. Whether he really stops is told by Halt().
    _haltsBefore = foe;
    if (foe && IsNear(*foe)) return E_Halt::Foe;
    if ((place - here).Flat().Length() < there) return goal == _finds->ChestHouse() ? E_Halt::Chest : E_Halt::House;

    bool isInDanger = Danger::FindGuard(here), isHomeward = Distance(place, Home()->Position()) < 1; // that way may lead through one
    // No guard is sought when the goal is itself a lone foe, who would be found as his own guard's
    // rival, nor on the way home with the haul.
    Enemy* guard = foe || _haul->IsHomeward() ? nullptr : _fears->FindGuard(place);                  // of lost pockets, for one
    bool hasDrivenHimOff = guard && !_fears->ArePocketsLost() && guard == _fears->FledFrom(60);
    _haltsBefore = guard;
    // One who has driven him off stops him at any distance, another only when near. Already in
    // danger he doesn't stop, as he would stand in somebody's reach.
    if (guard && !isInDanger && (hasDrivenHimOff || IsNear(*guard))) return E_Halt::Guard;

    if (isHomeward || isInDanger || _fears->FledFrom(3)) return E_Halt::None; // it is no place to wait
    const NavJump* jump = NavJump::At(_route.Next());
    // Judged by where the jump ends, not by where it starts: once he has jumped he would land
    // beside the foe.
    _haltsBefore = jump ? FindAmbush(jump->End()) : nullptr;
    if (_haltsBefore) return E_Halt::Ambush;
    return IsNewLandAhead() ? E_Halt::NewLand : E_Halt::None;
}
// To packs he goes back as soon as he is well.
Enemy* HuntGoals::FindAmbush(const Vector3& place) const {
    constexpr float memory = 45, near = 16;
    Enemy* foe = _fears->FledFrom(memory);
    // Only the foe he fled from counts, and only while still feared, so an ambush ends by itself
    // when he has grown strong enough or the memory of 45 runs out.
    return foe && Danger::IsFeared(*foe) && Distance(foe->GetObject()->Position(), place) < near ? foe : nullptr;
}
bool HuntGoals::IsInNewLand() const { return TimeManager::CurTime() < _enteredAt + 20; }
// Opens the way into new lands for the next 90 seconds; IsNewLandAhead reports nothing until then.
void HuntGoals::EnterNewLand() { _entersUntil = TimeManager::CurTime() + TO_ENTER; }
bool HuntGoals::IsNewLandAhead() const {
    constexpr float steps = 4;
    if (_isSent || Destination::SecondsSinceSent() < TO_ENTER) return false; // the first step was the thumb's
    if (TimeManager::CurTime() < _entersUntil) return false;
    // Looks 4 steps ahead. If the next point is nearer than that and is a jump, its end counts
    // instead, since the land on the other side is what matters.
    Vector3 here = _hero.CurPosition(), next = _route.Next(), ahead = Ahead(steps);
    if (Distance(next, here) < steps)
        if (const NavJump* jump = NavJump::At(next)) ahead = jump->End();
    World* world = BattleManager::CurWorld();
    // Without a world the stage is 0, which is never above _farthest, so he isn't stopped.
    int32_t stage = world ? LandWatch::StageAt(*world, ahead) : 0;
    return stage > _farthest && WorldManager::IsNewLand(stage);
}

// ---- Whom he fights

// One that attacks him he fights, unless it is a giant; and Goldhat, who won't wait.
bool HuntGoals::IsThumbs(const Enemy& foe) { return foe.IsMatch() && (foe.IsBig() || !foe.InBattle()); }
bool HuntGoals::IsInReach(const Enemy& foe) const {
    // Measured from edge to edge: both radii are added to his battle range, so a bulky foe can be
    // struck from farther off.
    return Distance(foe.GetObject()->Position(), _hero.CurPosition()) < _hero.ColRadius() + foe.ColRadius() + _hero.GetBattleRange();
}
// He stays there, and has only gone a few steps to beat somebody or to gather.
bool HuntGoals::IsAwaitingThumb() const { return !_isEarning && TimeManager::CurTime() < _haltedAt + ASIDE; }
bool HuntGoals::IsFacingFoe() const {
    const bool isLoaded = CargoHold::CheckCargoMaxed() && !Destination::IsSentToDuel(); // what he wins there he would lose
    return !_isEarning && !isLoaded && TimeManager::CurTime() < _facedAt + ASIDE;
}
Enemy* HuntGoals::FindFleeting() const {
    constexpr float dash = 12, hunt = 45;
    const Vector3 here = _hero.CurPosition();
    // With full pockets he runs after nobody while on the move, but where he has halted he still
    // may.
    if (_halt == E_Halt::None && CargoHold::CheckCargoMaxed()) return nullptr;
    const bool isSent = Destination::IsOnHisWay(); // then he doesn't turn back for him, nor before who waits there
    for (Enemy* foe : Living<Enemy>()) {
        if (!foe->IsAlive() || !foe->IsFleeting()) continue;
        const Vector3 place = foe->GetObject()->Position();
        // A noticed or wounded runaway is worth 45 steps, but only if he neither waits for the
        // thumb nor was sent somewhere. Otherwise 12 have to do.
        const bool isSeen = !IsAwaitingThumb() && !isSent && (foe->IsNoticed() || foe->Hp() < foe->MaxHp());
        // The first who fits is taken, not the nearest. Both must stand on the same piece of the
        // mesh, else he would run towards somebody he can't reach on foot.
        if (Distance(place, here) < (isSeen ? hunt : dash) && NavMesh::PieceAt(place, 1) == NavMesh::PieceAt(here, 1) &&
            !Danger::FindGuard(place))
            return foe;
    }
    return nullptr;
}
// How far he goes for one of a pack: not far from where he is bound, nor from where he was asked to stay.
float HuntGoals::ReachFor(const Enemy& foe, bool isAsked) const {
    // First come the cases that rule a foe out with 0, then a basic reach, which the later rules
    // can only shorten. Their order among themselves matters little, but a rule that lengthens it
    // would undo those before it.
    constexpr float sight = 24, dash = 12, leash = 18, memory = 20;
    const Vector3 place = foe.GetObject()->Position();
    const bool isAfterHim = foe.InBattle(), isFull = _halt == E_Halt::None && CargoHold::CheckCargoMaxed();
    const SceneObject* find = _finds->Place(); // he stays at it: it opens while he stands there
    if (find && Distance(find->Position(), _hero.CurPosition()) < CLOSE && !IsInReach(foe)) return 0;
    if (isFull && (!isAsked || foe.IsHard())) return 0; // who counts he would come back for
    if (!isAfterHim && ((IsJustSent() && !isAsked && !IsGoal(&foe)) || (_isAskedToStay && Distance(place, _stay) > dash)))
        return 0; // nor from pack to pack
    // Full pockets give 9, being asked to stay 12, and otherwise it is 24. If he also awaits the
    // thumb, the 12 shrink to 9 for an attacker and to 4 for a quiet foe.
    float reach = isFull ? NEAR : _isAskedToStay ? dash : sight;
    if (IsAwaitingThumb()) reach = std::min(reach, isAfterHim ? NEAR : CLOSE); // he beats others beside whom he leaves to it
    // On his way he ignores whoever doesn't attack. Of the attackers a lone one counts within 12,
    // one the thumb has wounded in the last 20 seconds within 9, and others within 4.
    if (_isOnHisWay && !isFull) {
        const bool isBegun = foe.Hp() < foe.MaxHp() && TimeManager::CurTime() < _ledAt + memory;  // by the thumb: he ends that fight
        const bool isInVain = foe.IsHard() || Destination::IsSentToDuel();                        // he would hang there; he is faster
        if (!isAfterHim || (isInVain && !foe.Data()->IsLone() && !isAsked && !isBegun)) return 0; // others come back
        reach = std::min(reach, foe.Data()->IsLone() ? dash : isBegun ? NEAR : CLOSE);            // great ones strike from afar
    }
    const bool isWaiting = IsGoalAnEmptyCamp();
    // While he waits for a camp to fill again, foes more than 18 from it count only within 4, so
    // that he is there when its own come back.
    if (isWaiting && Distance(place, Goal()->Position()) > leash) reach = std::min(reach, CLOSE);
    if (!isAfterHim && !isFull) {
        const bool hasGoal =
            OnboardingArrow::Current() || (_isSetOut && _prey) || _haul->IsHomeward() || _finds->Place() || _finds->IsChestReady();
        const bool isLed = hasGoal && !isWaiting && !_isAskedToStay;
        // When something leads him, only foes at the goal keep the full reach. When nothing does,
        // it is the hard ones that he leaves alone beyond 4.
        if (isLed ? !IsGoal(&foe) : foe.IsHard()) reach = std::min(reach, CLOSE);
    }
    return reach;
}
// Whoever stands beside him or is after him, then whom the arrow shows. Without one, whom a quest asks for, then whom one sees.
Enemy* HuntGoals::Target() const {
    constexpr float sight = 24, notAsked = 1000;
    if (_fears->IsWeak() || (_halt == E_Halt::None && _fears->ArePocketsLost()) || _fears->Pursuer()) return nullptr; // he heals first
    if (Enemy* foe = FindFleeting()) return foe;                                                                      // now or never
    const Vector3 here = _hero.CurPosition();
    const int land = NavMesh::PieceAt(here, 1);
    const std::set<int32_t> asked = QuestManager::AskedFor(E_GlobalEventType::Kill_SpecificEnemy);
    Enemy* best = nullptr;
    float least = INFINITY;
    // Goes by camps because the kind a quest asks for is compared with the camp's data. Runaways
    // are passed over, as FindFleeting has already judged them.
    for (EnemySpawner* camp : Living<EnemySpawner>()) {
        const bool isAsked = camp->Data() && asked.contains(camp->Data()->id);
        for (const Ref<Enemy>& foe : camp->Enemies()) {
            if (!foe || !foe->IsAlive() || foe->IsFleeting() || IsThumbs(*foe)) continue;
            const Vector3 place = foe->GetObject()->Position();
            // The surcharge makes two classes: an asked foe at 20 costs 20 and beats another at 6,
            // who costs 1006. Within 4 it falls away, so somebody at 3 still comes before both.
            const float distance = Distance(place, here), cost = distance + (isAsked || distance < CLOSE ? 0 : notAsked);
            // Whom he chased last may be half as far again, up to 36 instead of 24, before he is
            // dropped. It widens only the limits, not the cost, so a cheaper foe still replaces
            // him.
            const float more = foe.Get() == _chased.Get() ? 1.5f : 1; // the way there may lead away from him at first
            if (distance > more * sight || cost >= least || distance > more * ReachFor(*foe, isAsked)) continue;
            // Beside a guard he takes on only who already fights him within 4; for anyone else he
            // would walk into the guard's reach.
            if ((!foe->InBattle() || distance > CLOSE) && Danger::FindGuard(place)) continue;
            if (NavMesh::PieceAt(place, 1) == land) best = foe.Get(), least = cost;
        }
    }
    return best;
}
bool HuntGoals::IsPreyAsked() const {
    // The prey may be a foe or a thing to harvest, and each has its own kind of quest. Without a
    // prey both are null and the answer is no.
    auto* foe = _prey ? _prey->GetComponent<Enemy>() : nullptr;
    auto* thing = _prey ? _prey->GetComponent<HarvestableObject>() : nullptr;
    return foe ? QuestManager::AskedFor(E_GlobalEventType::Kill_SpecificEnemy).contains(foe->Data()->id)
               : thing && QuestManager::AskedFor(E_GlobalEventType::Collect_SpecificObject).contains(int32_t(thing->Goods()));
}
// For an errand, or in a later land that he knows, while nobody here is asked for.
bool HuntGoals::IsBetterElsewhere() const {
    auto* prey = _prey ? _prey->GetComponent<Enemy>() : nullptr;
    // A prey that is no foe counts as land 0, so it draws him away only if a quest asks for it.
    int32_t land = prey ? prey->Data()->ThemeId : 0;
    if (!IsPreyAsked() && (land <= WorldManager::Instance().CurrentStage() || WorldManager::IsNewLand(land))) return false;
    Enemy* near = Target();
    return !near || !QuestManager::AskedFor(E_GlobalEventType::Kill_SpecificEnemy).contains(near->Data()->id);
}

// ---- What he gathers

void HuntGoals::UpdateCraft(bool isByHimself) {
    // A task overrides the craft and clears it. Without one, the craft is learned only from what
    // the thumb makes him do, and by himself he goes on with what he learned last.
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
    bool isLed = OnboardingArrow::Current() || _finds->Place();
    // Told to stay, and with no nearly finished hunt close by, he may also work at what stands
    // within 3.5 of that place, even if nobody asked for it.
    const bool isAtLeisure = _isAskedToStay && !HuntHaul::FindLastAsked();
    std::set<int32_t> asked = QuestManager::AskedFor(E_GlobalEventType::Collect_SpecificObject);
    HarvestableObject* best = nullptr;
    float least = near;
    for (HarvestableObject* thing : Living<HarvestableObject>()) {
        Vector3 place = thing->GetObject()->Position();
        if (thing->IsHarvestComplete() || Distance(place, here) >= least || Danger::FindGuard(place)) continue;
        // The cases exclude each other: something that leads him leaves only what stands at the
        // goal, then quests decide, and the craft counts only without any.
        bool isWanted = isLed           ? IsGoal(thing)
                        : asked.empty() ? thing->InteractionType() == _craft
                                        : asked.contains(int32_t(thing->Goods()));
        const bool isMeant = isAtLeisure && thing->InteractionType() != E_InteractionType::Mowing && Distance(place, _stay) < beside;
        if (!isWanted && !isMeant) continue;
        // The limit shrinks only for a thing that he can reach, so a nearer one across the water
        // doesn't hide one that is farther but on his land.
        if (NavMesh::PieceAt(place, 2) == land) best = thing, least = Distance(place, here);
    }
    return best;
}
StackableItem* HuntGoals::FindGoods() const {
    constexpr float sameFloor = 0.5f, reach = 1.5f; // from the shore
    // Resolved, both limits are 0 and nothing is found. Otherwise an ordinary item 7 away is left
    // lying on his way but fetched at leisure, while a long-lived one is fetched from up to 14 in
    // either case.
    const float near = _wavering.IsResolved()             ? 0
                       : _isOnHisWay || IsAwaitingThumb() ? 5
                                                          : NEAR,
                nearHeap = _wavering.IsResolved() ? 0 : 14; // of a giant: it flies far
    Vector3 here = _hero.CurPosition();
    bool isFull = CargoHold::CheckCargoMaxed();
    StackableItem* best = nullptr;
    float least = nearHeap;
    for (StackableItem* item : Living<StackableItem>()) {
        if (!item->Interactable() || !item->IsActiveAndEnabled() || (isFull && !StackableItemHelper::IsPreciousItem(item->ItemType())))
            continue;
        Vector3 way = item->GetObject()->Position() - here, ground;
        if (way.Length() > (item->LifeTime() > StackableItemHelper::ITEM_LIFETIME_LONG ? nearHeap : near)) continue;
        // Goods on another floor or too far from walkable ground are passed over, else he would
        // stand below or before them and never get there. Only whether ground is found counts; the
        // point itself isn't used.
        if (way.Length() >= least || std::abs(way.y) > sameFloor || !NavMesh::FindNearest(here + way, reach, ground)) continue;
        if (!_fears->FindGuard(here + way)) best = item, least = way.Length();
    }
    return best;
}

} // namespace Vantrel
