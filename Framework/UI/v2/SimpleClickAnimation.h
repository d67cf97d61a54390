#pragma once
#include "Engine/Canvas/Controls.h"
#include "Engine/Core/Enum.h"

namespace Quorvel {

ENUM(EAnimationStyle, Bounce = 0)

// Lets the button on its object swell for a moment when it is tapped.
class SimpleClickAnimation : public Engine::Component {
public:
    static const Engine::Curve& BasicCurve(); // up to 1.2 at 30 % of the time, and back

    void OnClickButton(Engine::Button* button);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Engine::Routine Co_Bounce();

    EAnimationStyle _style = EAnimationStyle::Bounce;
    float _duration = 0.25f;
    Engine::Curve _curve = BasicCurve();
    Engine::RoutineHandle _bounce;
    Engine::Vector3 _orgScale;
    FIELDS(SimpleClickAnimation, void, _style, _duration, _curve)
};

} // namespace Quorvel
