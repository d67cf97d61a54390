/*
 * Lets two sliders drive the camera's radius and elevation and shows each number beside them. Init
 * remembers where the camera stood, and the reset button goes back there. Both the sliders and the
 * reset end in the same two handlers, which write the text and move the camera.
 */
#include "Game/UI/CameraDebugView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Text/Format.h"
#include "Game/Common/CameraManager.h"

namespace Vantrel {

COMPONENT(CameraDebugView)

void CameraDebugView::Init() {
    GetObject()->SetActive(false);
    // Read before the reset below, which sends these two values to the camera.
    _initRadius = CameraManager::Instance()->Radius();
    _initElevation = CameraManager::Instance()->Elevation();
    ResetCameraDebugData();
    // Joined after the first reset, which calls both handlers itself and needs no listener.
    _zoomSlider->OnValueChanged.Add(this, &CameraDebugView::OnChangeZoomValue);
    _rotationSlider->OnValueChanged.Add(this, &CameraDebugView::OnChangeRotateValue);
}
void CameraDebugView::ResetCameraDebugData() {
    _zoomSlider->SetValue(_initRadius);
    _rotationSlider->SetValue(_initElevation);
    OnChangeZoomValue(_initRadius); // the camera may have moved without them
    OnChangeRotateValue(_initElevation);
}
void CameraDebugView::OnChangeZoomValue(float value) {
    TMP_Value_Zoom->SetText(Format("x{0}", value));
    CameraManager::Instance()->SetRadius(value);
}
void CameraDebugView::OnChangeRotateValue(float value) {
    TMP_Value_Rotate->SetText(Format("{0}", value));
    CameraManager::Instance()->SetElevation(value);
}
void CameraDebugView::OnButtonEvent(Button* button) {
    CameraDebugView_Base::OnButtonEvent(button);
    if (BTN_Reset == button) ResetCameraDebugData();
}

} // namespace Vantrel
