#pragma once
#include "Engine/Core/SceneObject.h"
#include "Game/Types/Names.h"
#include <functional>
#include <string>

namespace Vantrel {

// One visit of the camera to a place. Values that are not above 0 stand for the rig's own.
struct CameraFocusInfo {
    static constexpr float CAMERA_LERP_DURATION = 1.0f;

    std::string KeyName; // never twice in the queue
    Ref<SceneObject> TargetTF;
    float DurationTime = CAMERA_LERP_DURATION; // of the way there
    float Radius = -1, Azimuth = -1, Elevation = -1;
    Vector3 FinishOffset;
    float FocusTime = 1;   // how long it stays
    bool IsToGoal = false; // of a quest, or to a gift: the interface stays in sight
    std::function<void()> StartCallBack, FinishCallback;
};

} // namespace Vantrel
