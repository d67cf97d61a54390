#pragma once
#include "Engine/Core/PerRun.h"
#include "Game/Battle/PanelJoypad.h"

namespace Vantrel {

// A skill that is aimed: a small joystick that stays where it is, and tells all listeners how far it was pulled and where to.
class ActiveSkillButtonBase : public PanelJoypad {
public:
    static void AddListener(ISkillAimAble* listener); // once
    static void RemoveListener(ISkillAimAble* listener);

    void OnPointerDown(const Pointer& pointer) override;
    void OnDisable() override; // drops the aim

protected:
    Vector2 FindPull() const override { return _point - _beginPoint; }
    float DeadZone() const override { return 0; }
    void OnBeginInput() override;
    void OnUpdateMoveFactor(float radian, float factor) override;
    void OnFinishMoveFactor(float radian, float factor) override;
    void BeginInput() override;
    void DragInput() override;

private:
    static inline PerRun<std::vector<Ref<ISkillAimAble>>> _aimAbleListeners;
    Vector2 _beginPoint; // in pixels
};

} // namespace Vantrel
