/*
 * Declares a panel that starts hidden, moves the camera by two sliders and can put it back.
 */
#pragma once
#include "CameraDebugView_Base.h"
#include "Engine/Canvas/Controls.h"
#include "Game/Common/IViewBase.h"

namespace Vantrel {

// Distance and height of the camera, to try out.
class CameraDebugView : public CameraDebugView_Base, public IViewBase {
public:
    void Init() override;
    // Sets no slider: they come back as they were left, until a reset.
    void Show(std::function<void()> onClose, const Args& datas) override { GetObject()->SetActive(true); }
    void Hide() override { GetObject()->SetActive(false); }
    void ResetCameraDebugData();
    void OnButtonEvent(Button* button) override;

private:
    void OnChangeZoomValue(float value);
    void OnChangeRotateValue(float value);

    Ref<Slider> _zoomSlider, _rotationSlider;
    // Taken from the camera in Init, so a reset has to wait for that; before it, both are zero.
    float _initRadius = 0, _initElevation = 0;
    FIELDS(CameraDebugView, CameraDebugView_Base, _zoomSlider, _rotationSlider)
};

} // namespace Vantrel
