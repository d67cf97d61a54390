#pragma once
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Types/CurrencyInfo.h"

namespace Vantrel {

// Leads to where goods come from while the player lacks some for what the main quest wants him to pay. The tutorial's own arrows rest then.
class GoodsGuide : public FieldArrow {
public:
    void Start() override { StartRoutine(Co_Watch()); }
    void Update() override;

private:
    Routine Co_Watch();
    Ref<SceneObject> _source;
};

} // namespace Vantrel
