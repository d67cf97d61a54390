#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Sprites.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/BattleTypes.h"
#include <string>

namespace Vantrel {

// Who strikes: the dead are told.
struct AttackInfo {
    std::string Name;
};

// Hears of whoever comes into its attack range, and leaves it.
class IAtkRangeNotifyReceiver {
public:
    virtual void OnColliderEnterInAtkRange(Collider* other) = 0;
    virtual void OnColliderExitInAtkRange(Collider* other) = 0;
    virtual Event<E_Camp>& OnCampChanged() = 0;

protected:
    ~IAtkRangeNotifyReceiver() = default;
};

// The ball around a character that meets the other camp.
class AtkRangeNotifier : public BehaviourBase {
public:
    void Init(IAtkRangeNotifyReceiver* receiver);
    void UpdateHostCamp(E_Camp camp);
    float Range() const { return _col_atkRange->Radius(); }
    void SetRange(float range) { _col_atkRange->SetRadius(range); }

    void OnContactBegin(Collider* other) override;
    void OnContactEnd(Collider* other) override;

private:
    Ref<IAtkRangeNotifyReceiver> _receiver;
    Ref<SphereCollider> _col_atkRange;
    FIELDS(AtkRangeNotifier, void, _col_atkRange)
};

// Shows the range as a faint circle on the ground. It fades on the game's clock.
class AtkRangeViewer : public BehaviourBase {
public:
    static constexpr float RANGESPRITE_MAX_ALPHA = 0.5f;

    void Init() { HideRange_Immediately(); }
    float Range() const { return _go_Range->LocalScale().x; }
    void SetRange(float range) { _go_Range->SetLocalScale(range); }
    bool Visible() const { return _go_Range->IsActive(); }
    void SetVisible(bool isVisible) { isVisible ? ShowRange() : HideRange(); }
    void ShowRange() { Fade(true); }
    void HideRange() { Fade(false); }
    void HideRange_Immediately();

private:
    void Fade(bool isIn);
    Routine Co_Fade(bool isIn);

    Ref<SceneObject> _go_Range;
    Ref<SpriteRenderer> _rangeSprite;
    RoutineHandle _fade;
    FIELDS(AtkRangeViewer, void, _go_Range, _rangeSprite)
};

} // namespace Vantrel
