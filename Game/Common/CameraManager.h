#pragma once
#include "Engine/Core/Hold.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Rendering/Camera.h"
#include "Game/Common/CameraFocusInfo.h"
#include "Game/Common/Tracker.h"

namespace Vantrel {

// The rig through which the world is seen: an orbit around the hero, and a queue of visits to other places, played one after another.
class CameraManager : public BehaviourBase {
public:
    static constexpr int SUBWEAPON_COUNT = 5;
    static constexpr const char* ORIGIN_PATH = "Common/CameraManager";
    static constexpr float CAMERA_LERP_DURATION = CameraFocusInfo::CAMERA_LERP_DURATION, BOSS_KILL_CAMERA_MOVE_TIME = 4.0f;
    static constexpr float SHORT_WAY = 14, MAX_FLIGHT_HEIGHT = 26; // units: farther visits rise on their way

    static CameraManager* Instance(); // the first access makes it
    static void Init();
    static void Release();

    Camera* MainCamera() const { return _mainCamera.Get(); }
    Camera* UICamera() const { return _uiCamera.Get(); }
    class Tracker* Tracker() const {
        return _tracker.Get();
    }
    SceneObject* CullableDetector() const { return _cullableDetector.Get(); }

    float Radius() const { return _tracker->Radius(); }
    void SetRadius(float value) { _tracker->SetRadius(value); }
    float Azimuth() const { return _tracker->Azimuth(); }
    void SetAzimuth(float value) { _tracker->SetAzimuth(value); }
    float Elevation() const { return _tracker->Elevation(); }
    void SetElevation(float value) { _tracker->SetElevation(value); }
    static float DefaultRadius();
    static float DefaultAzimuth();
    static float DefaultElevation();

    static Hold Wait(); // while somebody holds it, no visit begins
    static bool IsWaitMove();
    static bool IsVisiting();                // or on the way back from it; between two visits it rests where it is
    static bool IsShowing();                 // what nobody may miss: the interface steps aside
    static Hold RefuseVisits();              // while somebody holds it, none can be reserved
    void AddOpponent(SceneObject* opponent); // something big: nothing hides it
    static void RemoveOpponent(SceneObject* opponent);
    bool IsCameraMoving() const; // a move runs, or it looks at something else than the hero

    // Visits
    static int GetFocusEqueueCount();
    static bool ReserveFocusCamera(CameraFocusInfo focusInfo); // false when it will not be played
    static void FinishFocusing(const std::string& keyName);    // takes it out of the queue; a visit under way goes on
    static void ReserveResetFocusCamera();
    static CameraFocusInfo GetResetFocusInfo();
    static CameraFocusInfo GetEnemyFocusInfo(int32_t enemyId, SceneObject* target, std::function<void()> startCallback = nullptr);
    static CameraFocusInfo GetBuildingFocusInfo(int32_t buildingId, SceneObject* target, std::function<void()> startCallback = nullptr);
    static CameraFocusInfo GetBossKillFocusInfo(int32_t enemyDataId, SceneObject* target);
    static std::string GetEnemyKey(int32_t id);
    static std::string GetBuildingKey(int32_t id);
    static std::string GetBossKillKey(int32_t id);
    static std::string GetQuestKey(int32_t questId);
    static std::string GetTutoProgressKey(const std::string& stepName) { return stepName; }
    static std::string GetMainObjectKey() { return "MainQuestObject"; }

    static inline RunEvent<> OnStartFocus;  // a visit begins, the way back to the hero too
    static inline RunEvent<> OnFinishFocus; // the camera is back on the hero

    // Zooms and direct moves
    void UpdateCameraBaseRadius(float distanceRate);
    void UpdateCamBaseRadius_ByWeaponCount();
    void RecalculateRadiusImmedietely();
    void PlayZoomRadiusLerp(float zoomRate);
    void StopZoomRadiusLerp();
    void ZoomInBuilding();
    void ZoomOutBuilding();
    void ResetCameraFocus(); // jumps to the hero
    void PlayFocusLerp(float duration, float radius, float azimuth, float elevation, const Vector3& finishOffset,
                       std::function<void()> doneCallback = nullptr);

    void Start() override;
    void Update() override;

private:
    static CameraManager* CreateStaticInstance();
    void OnInit();
    void UpdateFocusQueue();
    void ExecuteFocusingCamera(CameraFocusInfo focusInfo);
    Routine Co_FlyHigh(float duration, float height);
    void PlaceCamera();
    void CheckFocusFinish();
    bool HasTracker(const char* funcName) const;

    Routine Co_UpdateFocusQueue();
    Routine Co_WaitFocus(float focusTime);
    Routine CO_LerpCamProps(float duration, float radius, float azimuth, float elevation, Vector3 finishOffset);
    Routine CO_LerpRadiusAdd(float duration, float start, float end);

    Ref<Camera> _mainCamera, _uiCamera;
    Ref<class Tracker> _tracker;
    Ref<SceneObject> _BlackBGForLoading, _cullableDetector;
    float _trackerRadius_Min = 26, _trackerRadius_Max = 30, _moveZoomOutDuration = 2;
    Curve _moveZoomOutCurve;

    bool _isInit = false;
    std::vector<Ref<SceneObject>> _opponents;
    float _height = 0; // above the usual one, on a long flight
    RoutineHandle _co_CamLerp, _co_RadiusLerp, _coWaitFocus;
    std::function<void()> _camLerpDone; // of the running move; also run when another move replaces it

    FIELDS(CameraManager, void, _mainCamera, _uiCamera, _tracker, _BlackBGForLoading, _cullableDetector, _trackerRadius_Min,
           _trackerRadius_Max, _moveZoomOutDuration, _moveZoomOutCurve)
};

} // namespace Vantrel
