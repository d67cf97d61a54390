/*
 * Copies the camera's whole rotation, so the object lies parallel to the picture instead of
 * pointing at the camera's position.
 */
#include "Game/Common/BillBoarder.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Rendering/Camera.h"
#include "Game/Common/CameraManager.h"

namespace Vantrel {

COMPONENT(BillBoarder)

void BillBoarder::OnEnable() { // it may be drawn before its first update
    // Start has not chosen a camera yet at the first enabling, hence the main one.
    if (Camera* camera = _targetCam ? _targetCam.Get() : Camera::Main(); camera && _isUse)
        GetObject()->SetRotation(camera->GetObject()->Rotation());
}
void BillBoarder::Start() { _targetCam = CameraManager::Instance() ? CameraManager::Instance()->MainCamera() : nullptr; }
void BillBoarder::LateUpdate() {
    if (_isUse && _targetCam) GetObject()->SetRotation(_targetCam->GetObject()->Rotation());
}

} // namespace Vantrel
