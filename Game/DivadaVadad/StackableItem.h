#pragma once
#include "Engine/Physics/Collider.h"
#include "Framework/Util/BehaviourBase.h"
#include "Framework/Util/Repository/IPoolObject.h"
#include "Game/Common/GameTimer.h"
#include "Game/Types/StackableItemType.h"

namespace Vantrel {

// Goods that lie in the world or fly through it, until the hero takes them or their time is over.
class StackableItem : public BehaviourBase, public IPoolObject {
public:
    static constexpr float DROP_DURATION_TIME = 0.4f, JUMP_HEIGHT_EAT = 1.6f, ROTATE_SPEED = 160;
    static constexpr float UNEDIBLE_JUMP_DURATION = 0.25f, UNEDIBLE_JUMP_AMOUNT = 1.75f;

    void SetUp(E_StackableItemType type); // once
    E_StackableItemType ItemType() const { return _itemType; }
    int64_t Amount() const { return _amount; }
    void SetAmount(int64_t amount) { _amount = amount; }
    void Promise(); // his already: if the game ends while it lies there, it goes into his purse
    bool Interactable() const { return _interactable; }
    void SetInteractable(bool isOn);
    void Return() { _ownPool->Return(this); }

    // Flies in an arc, also to somebody who moves.
    void StartArcTween(const Vector3& from, const Vector3& to, std::function<void()> onFinish, float jumpHeight = JUMP_HEIGHT_EAT) {
        StartRoutine(Co_Fly(from, nullptr, to, std::move(onFinish), jumpHeight));
    }
    void StartArcTween(const Vector3& from, SceneObject* to, std::function<void()> onFinish, float jumpHeight = JUMP_HEIGHT_EAT) {
        StartRoutine(Co_Fly(from, to, {}, std::move(onFinish), jumpHeight));
    }
    void OnStackPlaceStacked();       // it lies still on a pile, for as long as that holds it
    void IncreaseResourceAndReturn(); // into the purse
    void StartRandomRotaterTween() { StartRoutine(Co_SpinIn()); }

    void OnContactBegin(Collider* other) override { TryEatItem(other, false); }
    void OnContactStay(Collider* other) override { TryEatItem(other, true); }
    void Update() override;

    void SetOwnPool(IPoolBase* pool) override { _ownPool = pool; }
    IPoolBase* OwnPool() override { return _ownPool; }
    void OnGenerate() override;
    void OnGet() override;
    void OnReturn() override;
    void OnTerminate() override {}

private:
    void TryEatItem(Collider* other, bool isStayEvent);
    void Eaten();
    void EndPromise();
    void ActivateInteractable() { SetInteractable(true); }
    Routine Co_Fly(Vector3 from, Ref<SceneObject> target, Vector3 to, std::function<void()> onFinish, float jumpHeight);
    Routine Co_FlyToHero(int64_t start);
    Routine Co_SpinIn();
    Routine CO_UnEdibleJump();

    Ref<SphereCollider> _col;
    Ref<SceneObject> _rotater;
    FIELDS(StackableItem, void, _col, _rotater)

private:
    E_StackableItemType _itemType = E_StackableItemType::Unknown;
    int64_t _amount = 1;
    bool _interactable = false, _autoRotation = true, _isPromised = false;
    GameTimer _lifeTimer, _interactTimer;
    RoutineHandle _co_unEdibleAnim;
    IPoolBase* _ownPool = nullptr;
};

// One pool for each kind of goods, made when the first is needed.
class StackableItemPoolManager {
public:
    static constexpr int INITIAL_CAPACITY = 20;
    static void Init();
    static void Release();
    static StackableItem* Get(E_StackableItemType type);
    static SceneObject* Home(); // where they wait
};

} // namespace Vantrel
