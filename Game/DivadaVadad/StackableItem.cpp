/*
 * Runs the life of pooled goods from the pool into the world and back. OnGet() starts two timers
 * that Update() drives: one makes the item fit to be picked up, the other returns it when its time
 * is over. A contact with the hero asks the player to absorb it, and if that works the item flies
 * to the cargo pile and returns from there. At the end the manager keeps one pool for each type,
 * all under a common home object.
 */
#include "Game/DivadaVadad/StackableItem.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Scene.h"
#include "Engine/Math/Random.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Framework/Util/Repository/ObjectPool.h"
#include "Game/Battle/Player.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/DivadaVadad/CargoPile.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/Types/Hero.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/Purse.h"
#include <map>

namespace Vantrel {

COMPONENT(StackableItem)

void StackableItem::SetUp(E_StackableItemType type) {
    _itemType = type;
    _rotater->GetComponent<ModelRenderer>()->SetModel(ToText(type));
}
// The listeners are added here and not in OnGet(), which would add them once more at each reuse.
void StackableItem::OnGenerate() {
    _interactTimer.AddAlarmListener(this, &StackableItem::ActivateInteractable);
    _lifeTimer.AddAlarmListener(this, &StackableItem::Return);
}
void StackableItem::OnGet() {
    GetObject()->SetActive(true);
    // Not to be picked up until the delay timer rings.
    SetInteractable(false);
    // Both times depend on the type, so SetUp() must have run by now.
    _lifeTimer.StartTimer(StackableItemHelper::GetLifeTime(_itemType));
    _interactTimer.StartTimer(StackableItemHelper::GetDelayTime(_itemType));
    _autoRotation = true;
    _rotater->ResetLocal();
}
void StackableItem::OnReturn() {
    // A promise must not outlive the item's stay in the world, or the next user of this object
    // would inherit it.
    EndPromise();
    StopAllRoutines();
    // Home comes before the reset, because local values count from the parent.
    if (GetObject()->Parent() != StackableItemPoolManager::Home()) GetObject()->SetParent(StackableItemPoolManager::Home());
    GetObject()->ResetLocal();
}
void StackableItem::OnStackPlaceStacked() {
    // A running life timer would pull the item out of the pile, and the other would switch its
    // collider on.
    _lifeTimer.Stop();
    _interactTimer.Stop();
    _autoRotation = false;
    _rotater->ResetLocal();
}
void StackableItem::IncreaseResourceAndReturn() {
    // The position has to be used before Return(), which resets it.
    StackableItemHelper::SetSpreadPoint_WorldPos(_itemType, GetObject()->Position());
    Purse::AddStackableItem(_itemType, _amount, false);
    Return();
}
// The amount must stay the same until EndPromise(): a promise of 5 is taken back as -5 from
// whatever _amount holds then.
void StackableItem::Promise() {
    _isPromised = true;
    Purse::Promise(_itemType, _amount);
}
void StackableItem::EndPromise() {
    // The flag falls with the first call, so the second one, from OnReturn() after a pick-up,
    // takes nothing back.
    if (std::exchange(_isPromised, false)) Purse::Promise(_itemType, -_amount);
}
void StackableItem::SetInteractable(bool isOn) {
    _interactable = isOn;
    _col->SetEnabled(isOn);
}

void StackableItem::Update() {
    // At 160 degrees a second a frame of 0.02 s turns it by 3.2 degrees.
    if (_autoRotation) _rotater->SetLocalRotation(Quaternion::Euler(0, ROTATE_SPEED * Time::DeltaTime(), 0) * _rotater->LocalRotation());
    _lifeTimer.ElapsedTime(TimeManager::DeltaTime());
    _interactTimer.ElapsedTime(TimeManager::DeltaTime());
}

// ---- Picked up

void StackableItem::TryEatItem(Collider* other, bool isStayEvent) {
    if (!_interactable || !Hero::Is(other)) return;
    if (Player::Instance()->TryAbsorbingStackableItem(_itemType, _amount)) {
        EndPromise();
        // Contacts go on during the flight; without this the same item would be absorbed again.
        SetInteractable(false);
        _lifeTimer.Stop(); // it is the hero's now
        StartRoutine(Co_FlyToHero(Player::Instance()->GetNextEatDataTime()));
        return;
    }
    // Staying in contact keeps trying in silence; only the first touch gives the hop and the
    // event.
    if (isStayEvent) return;
    if (!_co_unEdibleAnim.IsRunning()) _co_unEdibleAnim = StartRoutine(CO_UnEdibleJump());
    CargoHold::CallEvent_EatDuringCargoMaxed();
}
Routine StackableItem::Co_FlyToHero(int64_t start) {
    while (int64_t(Time::Now() * Time::TicksPerSecond) < start) co_await NextFrame();
    StartArcTween(GetObject()->Position(), CargoPile::Instance().GetObject(), [this] { Eaten(); });
}
void StackableItem::Eaten() {
    StackableItemHelper::PlayAbsorbSound(_itemType);
    HapticUtil::Haptic(HapticPreset::LightImpact);
    Return();
}

// A hop on the spot: there is no room for it.
Routine StackableItem::CO_UnEdibleJump() {
    for (float time = 0; time < UNEDIBLE_JUMP_DURATION; time += TimeManager::DeltaTime()) {
        float way = time / UNEDIBLE_JUMP_DURATION;
        // The parabola is 0 at both ends and 1 in the middle, so the hop peaks at 1.75.
        _rotater->SetLocalPosition({0, 4 * way * (1 - way) * UNEDIBLE_JUMP_AMOUNT, 0});
        co_await NextFrame();
    }
    _rotater->SetLocalPosition({});
}

// ---- Through the air

Routine StackableItem::Co_Fly(Vector3 from, Ref<SceneObject> target, Vector3 to, std::function<void()> onFinish, float jumpHeight) {
    const Curve& height = SO_ConfigData::Instance()->ItemPopOutYCurve;
    for (float time = 0; time < DROP_DURATION_TIME; time += TimeManager::DeltaTime()) {
        // Remembers the last place of the target, so the flight still has an end if the target
        // disappears.
        if (target) to = target->Position();
        float way = time / DROP_DURATION_TIME;
        GetObject()->SetPosition(Lerp(from, to, way) + Vector3::Up * (height.Evaluate(way) * jumpHeight));
        // Halfway in time towards a target the object has done half the way but the model only a
        // quarter.
        if (onFinish) // somebody takes it: its model doesn't bounce, and after one who runs it hesitates, then rushes
            _rotater->SetPosition(Lerp(from, to, target ? way * way : way) + Vector3::Up * (4 * way * (1 - way) * jumpHeight));
        co_await NextFrame();
    }
    GetObject()->SetPosition(target ? target->Position() : to);
    _rotater->SetLocalPosition({});
    // Stays last: the callback may return the item, which stops its routines and resets it.
    if (onFinish) onFinish();
}
Routine StackableItem::Co_SpinIn() {
    Quaternion from = Random::Rotation();
    const Curve& turn = SO_ConfigData::Instance()->ItemPopOutRotCurve;
    for (float time = 0; time < DROP_DURATION_TIME; time += TimeManager::DeltaTime()) {
        _rotater->SetRotation(Slerp(from, Quaternion(), turn.Evaluate(time / DROP_DURATION_TIME)));
        co_await NextFrame();
    }
    _rotater->SetRotation({});
}

// ---- Pools

struct StackableItemRun {
    std::map<E_StackableItemType, std::unique_ptr<ObjectPool<StackableItem>>> pools;
    Ref<SceneObject> home;
};
static PerRun<StackableItemRun> run;

SceneObject* StackableItemPoolManager::Home() { return run->home.Get(); }
void StackableItemPoolManager::Init() {
    // A second call changes nothing while the home exists.
    if (run->home) return;
    run->home = SceneObject::Create("StackableItemPool");
    Scene::Keep(run->home.Get());
    run->home->SetPosition({15000, 0, 0});
}
void StackableItemPoolManager::Release() { run.Reset(); }
StackableItem* StackableItemPoolManager::Get(E_StackableItemType type) {
    if (type == E_StackableItemType::Unknown) {
        LogClassPrinter("StackableItemPoolManager", "aa2277").Error("OnGet", Format("Not Used E_StackableItemType({0})", type));
        return nullptr;
    }
    // The first request for a type leaves an empty slot here, filled just below. The pool's
    // callback keeps its own copy of the type, so pieces made later are set up alike.
    auto& pool = run->pools[type];
    if (!pool) {
        auto* origin = Resources::Load<StackableItem>("DivadaVadad/Stackable/StackableItem");
        pool = std::make_unique<ObjectPool<StackableItem>>(
            origin, run->home.Get(), [type](StackableItem* item) { item->SetUp(type); }, INITIAL_CAPACITY);
    }
    return pool->Get(true);
}

} // namespace Vantrel
