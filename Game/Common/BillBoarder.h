#pragma once
#include "Engine/Rendering/Camera.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// Keeps a label or marker in the world turned to the camera.
class BillBoarder : public BehaviourBase {
public:
    bool IsUse() const { return _isUse; }
    void SetIsUse(bool isUse) { _isUse = isUse; }
    Camera* TargetCamera() const { return _targetCam.Get(); }
    void SetTargetCamera(Camera* camera) { _targetCam = camera; }

    void OnEnable() override;
    void Start() override;
    void LateUpdate() override;

private:
    bool _isUse = true;
    Ref<Camera> _targetCam;

    FIELDS(BillBoarder, void, _isUse)
};

} // namespace Vantrel
