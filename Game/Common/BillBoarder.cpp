#include "Game/Common/BillBoarder.h"
#include "Engine/Core/SceneObject.h"
#include "Game/Common/CameraManager.h"

namespace Vantrel {

COMPONENT(BillBoarder)

void BillBoarder::Start() { _targetCam = CameraManager::Instance() ? CameraManager::Instance()->MainCamera() : nullptr; }
void BillBoarder::LateUpdate() {
    if (_isUse && _targetCam) GetObject()->SetRotation(_targetCam->GetObject()->Rotation());
}

} // namespace Vantrel
