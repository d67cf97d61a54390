#pragma once
#include "Engine/Core/PerRun.h"
#include "Game/Common/GameTimer.h"
#include "Game/Common/IViewBase.h"
#include "TotalPowerToastView_Base.h"

namespace Vantrel {

// Tells for a moment how much stronger the hero has become, or weaker. Changes that follow each other are told as one.
class TotalPowerToastView : public TotalPowerToastView_Base, public IViewBase {
public:
    static constexpr float C_RESHOW_LIMIT_TIME = 1.3f;

    static inline float OffsetY = 0;                              // what is shown now lies so much higher than usual
    template<class Change> static auto ShowLower(Change change) { // what that change of a weapon's level brings
        OffsetY = -130;
        auto result = change();
        OffsetY = 0;
        return result;
    }
    static constexpr float AtTheTop = 293, AboveACard = 382, AtHisFeet = -88, OverHisPower = -225;
    static void Move(float place);              // where the screen in front leaves room; also what is to be seen already
    static inline RunEvent<int32_t> OnHideDone; // with the player's level

    void Init() override;
    using IViewBase::Show;
    void Show(int64_t oldPower, int64_t newPower);
    void Hide() override;
    void Update() override;

private:
    static constexpr float GLIDE_SPEED = 2700; // canvas units a second
    void SetPlace(float y);

    GameTimer _showingTimer;
    int64_t _firstOldPower = 0, _lastNewPower = 0;
    float _y = 0, _goalY = 0; // of the place
};

} // namespace Vantrel
