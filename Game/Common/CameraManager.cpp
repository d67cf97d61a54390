/*
 * Runs the camera rig: it makes the single instance, blends its orbit and plays queued visits to
 * other places. A reserved visit waits in the run's queue until a routine, looking once a frame,
 * finds nothing in its way. The visit then blends the orbit while the tracker changes its target,
 * and the end of the blend starts the stay. After the stay the next visit may begin, or a way back
 * to the hero is reserved if none is left. Init must run first, since it starts the routine that
 * watches the queue.
 */
#include "Game/Common/CameraManager.h"
#include "Engine/Core/Scene.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Resources/Template.h"
#include "Engine/Text/Format.h"
#include "Framework/Core/App.h"
#include "Framework/Core/Loader.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Game/Common/ViewManager.h"
#include "Game/Types/Hero.h"
#include "Game/UI/FadeOutView.h"
#include "Game/Weapon/WeaponManager.h"
#include "Game/Weapon/WeaponSlots.h"
#include <algorithm>
#include <deque>
#include <optional>
#include <utility>

namespace Vantrel {

COMPONENT(CameraManager)

struct CameraRun {
    Ref<CameraManager> instance;
    Holders waiting, refusing;
    float baseRadius = 26, initAzimuth = 0, initElevation = 80;
    Vector3 initFinishOffset;
    std::deque<CameraFocusInfo> focusInfoQueue;
    // Set from the start of a visit to the end of its stay; while it is set, the queue waits.
    std::optional<CameraFocusInfo> curFocusInfo; // being played
    bool isShowing = false;                      // until the next one begins
    RoutineHandle flight;
};
static PerRun<CameraRun> run;

static Quorvel::LogClassPrinter& Printer() {
    static Quorvel::LogClassPrinter printer("CameraManager", "#aaff88");
    return printer;
}

// ---- The rig itself

CameraManager* CameraManager::CreateStaticInstance() {
    auto* origin = Resources::Load<CameraManager>(ORIGIN_PATH);
    if (!origin) {
        Printer().Error("CreateStaticInstance", Format("({0})에 원본 파일이 존재하지 않습니다.", ORIGIN_PATH));
        return nullptr;
    }
    run->instance = Copy(origin);
    Scene::Keep(run->instance->GetObject());
    return run->instance.Get();
}
CameraManager* CameraManager::Instance() { return run->instance ? run->instance.Get() : CreateStaticInstance(); }

void CameraManager::Start() {
    // A rig that was placed in a scene is not the kept copy and removes itself, so two never
    // compete.
    if (run->instance == this) return;
    Printer().Warning("Start", Format("({0})은 ({1})을 복제한 인스턴스가 아닙니다. 제거합니다.", Name(), ORIGIN_PATH));
    Destroy(GetObject());
}

float CameraManager::DefaultRadius() { return run->baseRadius; }
float CameraManager::DefaultAzimuth() { return run->initAzimuth; }
float CameraManager::DefaultElevation() { return run->initElevation; }
Hold CameraManager::Wait() { return run->waiting.Take(); }
bool CameraManager::IsWaitMove() { return bool(run->waiting); }
bool CameraManager::IsVisiting() { return run->curFocusInfo.has_value(); }
bool CameraManager::IsShowing() {
    // The way back sets isShowing too, as its IsToGoal is false. The comparison with the hero is
    // what ends the showing then.
    return run->isShowing && run->instance && run->instance->_tracker && run->instance->_tracker->Target() != Hero::Object();
}
Hold CameraManager::RefuseVisits() { return run->refusing.Take(); }
int CameraManager::GetFocusEqueueCount() { return int(run->focusInfoQueue.size()); }

void CameraManager::Init() {
    if (CameraManager* rig = Instance()) rig->OnInit();
}
void CameraManager::OnInit() {
    Printer().GetFuncPrinter("OnInit").Begin();
    // A second Init does nothing, so the handlers are not added twice. Release clears the flag,
    // and a later Init starts the queue and the handlers anew.
    if (!_isInit && HasTracker("OnInit")) {
        run->baseRadius = Radius();
        run->initAzimuth = Azimuth();
        run->initElevation = Elevation();
        run->initFinishOffset = _tracker->FinishOffset();
        UpdateCameraBaseRadius(0);
        ResetCameraFocus();
        StartRoutine(Co_UpdateFocusQueue());
        WeaponManager::OnFinishInit.Add(this, &CameraManager::UpdateCamBaseRadius_ByWeaponCount);
        WeaponSlots::OnChangeEquipWeapon.Add(this, &CameraManager::UpdateCamBaseRadius_ByWeaponCount);
        if (_BlackBGForLoading) _BlackBGForLoading->SetActive(false);
        _isInit = true;
    }
    Printer().GetFuncPrinter("OnInit").End();
}
void CameraManager::Release() {
    // Asks run->instance directly, because Instance() would create a rig just to release it.
    if (!run->instance) return;
    WeaponManager::OnFinishInit.Remove(run->instance.Get(), &CameraManager::UpdateCamBaseRadius_ByWeaponCount);
    WeaponSlots::OnChangeEquipWeapon.Remove(run->instance.Get(), &CameraManager::UpdateCamBaseRadius_ByWeaponCount);
    run->instance->StopAllRoutines();
    run->instance->_isInit = false;
}

bool CameraManager::HasTracker(const char* funcName) const {
    if (_tracker) return true;
    Printer().Error(funcName, "Tracker가 null입니다.");
    return false;
}
bool CameraManager::IsCameraMoving() const { return _co_CamLerp.IsRunning() || !_tracker || _tracker->Target() != Hero::Object(); }

void CameraManager::Update() {
    if (!_isInit) return;
    constexpr float reach = 11;
    // Only the opponent added last counts. If it is inactive or too far away, no earlier one takes
    // its place.
    SceneObject* opponent = _opponents.empty() ? nullptr : _opponents.back().Get();
    if (opponent && opponent->IsActiveInHierarchy() && Distance(opponent->Position(), Hero::Place()) < reach)
        Renderer::KeepInSight(opponent->Position() + Vector3(0, 1, 0));
}
void CameraManager::AddOpponent(SceneObject* opponent) {
    // Compares with the last entry only, so one opponent can be listed twice; RemoveOpponent
    // erases all its entries.
    if (!_opponents.empty() && _opponents.back() == opponent) return;
    _opponents.emplace_back(opponent);
}
void CameraManager::RemoveOpponent(SceneObject* opponent) {
    if (run->instance) std::erase(run->instance->_opponents, opponent);
}
void CameraManager::PlaceCamera() { MainCamera()->GetObject()->SetLocalPosition({0, 0, -_height}); }

// ---- Moves and zooms

void CameraManager::PlayFocusLerp(float duration, float radius, float azimuth, float elevation, const Vector3& finishOffset,
                                  std::function<void()> doneCallback) {
    // The zoom writes the radius as well, and both together would fight over it.
    StopZoomRadiusLerp();
    _co_CamLerp.Stop();
    // Whoever waits for the replaced move must not wait for ever, or no further visit would begin.
    if (auto replaced = std::exchange(_camLerpDone, std::move(doneCallback))) replaced();
    _co_CamLerp = StartRoutine(CO_LerpCamProps(duration, radius, azimuth, elevation, finishOffset));
}

// The offset is taken by value because the routine runs on after the caller's reference may be
// gone.
Routine CameraManager::CO_LerpCamProps(float duration, float radius, float azimuth, float elevation, Vector3 finishOffset) {
    float startRadius = Radius(), startAzimuth = Azimuth(), startElevation = Elevation();
    Vector3 startOffset = _tracker->FinishOffset();
    // With a duration of 0 the loop is skipped, so nothing is divided by it and the end values
    // apply at once.
    for (float timer = 0; timer < duration; timer += Time::DeltaTime()) {
        float k = Clamp01(_tracker->FocusCurve().Evaluate(timer / duration));
        SetRadius(startRadius + (radius - startRadius) * k);
        // Angles blend as plain numbers: from 350 to 10 the values run down through 180, not the
        // short way round.
        SetAzimuth(startAzimuth + (azimuth - startAzimuth) * k);
        SetElevation(startElevation + (elevation - startElevation) * k);
        _tracker->SetFinishOffset(startOffset + (finishOffset - startOffset) * k);
        co_await NextFrame();
    }
    // The last step of the loop falls short of the end, so the exact values are set here.
    SetRadius(radius);
    SetAzimuth(azimuth);
    SetElevation(elevation);
    _tracker->SetFinishOffset(finishOffset);
    // Emptied before the call, so a callback that starts another move is not run a second time as
    // the replaced one.
    if (auto done = std::exchange(_camLerpDone, nullptr)) done();
}

void CameraManager::PlayZoomRadiusLerp(float zoomRate) {
    StopZoomRadiusLerp();
    // zoomRate is added in units, not multiplied: with a base of 26, a rate of 8 is cut to 6 and
    // ends at 32.
    _co_RadiusLerp = StartRoutine(CO_LerpRadiusAdd(_moveZoomOutDuration, Radius(), run->baseRadius + Clamp(zoomRate, 0.f, 6.f)));
}
void CameraManager::StopZoomRadiusLerp() {
    _co_RadiusLerp.Stop();
    _co_RadiusLerp = {};
}
Routine CameraManager::CO_LerpRadiusAdd(float duration, float start, float end) {
    co_await NextFrame();
    for (float timer = 0; timer < duration; timer += Time::DeltaTime()) {
        // The curve is not clamped here, so it may swing past the end before the last line settles
        // the radius.
        SetRadius(start + (end - start) * _moveZoomOutCurve.Evaluate(timer / duration));
        co_await NextFrame();
    }
    SetRadius(end);
}

void CameraManager::UpdateCameraBaseRadius(float distanceRate) {
    // With 26 and 30 as limits, a rate of 0.4 gives 27.6.
    run->baseRadius = _trackerRadius_Min + Clamp01(distanceRate) * (_trackerRadius_Max - _trackerRadius_Min);
    // A camera that is moving or away from the hero keeps its radius; the new base serves later
    // moves.
    if (!IsCameraMoving()) RecalculateRadiusImmedietely();
}
void CameraManager::UpdateCamBaseRadius_ByWeaponCount() {
    UpdateCameraBaseRadius(float(WeaponSlots::EquippedSubWeaponCount()) / SUBWEAPON_COUNT);
}
void CameraManager::RecalculateRadiusImmedietely() {
    StopZoomRadiusLerp();
    SetRadius(run->baseRadius);
}

void CameraManager::ZoomInBuilding() {
    // Only the orbit changes. The target stays and no visit is recorded, so a queued visit may
    // still begin and replace this move.
    if (HasTracker("ZoomInBuilding")) PlayFocusLerp(1, 17, 0, 40, {});
}
void CameraManager::ZoomOutBuilding() {
    if (HasTracker("ZoomOutBuilding"))
        PlayFocusLerp(CAMERA_LERP_DURATION, run->baseRadius, run->initAzimuth, run->initElevation, run->initFinishOffset);
}
void CameraManager::ResetCameraFocus() {
    if (!_tracker) return;
    _tracker->ChangeTarget(Hero::Object(), CAMERA_LERP_DURATION);
    _tracker->TrackingImmediately();
}

// ---- Visits

bool CameraManager::ReserveFocusCamera(CameraFocusInfo focusInfo) {
    auto& print = Printer().GetFuncPrinter("ReserveFocusCamera");
    print.Begin();
    if (run->refusing || !Instance() || !Instance()->HasTracker("ReserveFocusCamera")) return false;
    if (!focusInfo.TargetTF) {
        print.Error("이동할 위치(targetTF)가 null입니다.");
        return false;
    }
    // Looks at waiting visits only. The one being played has left the queue, so its key can be
    // reserved again.
    if (std::ranges::any_of(run->focusInfoQueue, [&](const CameraFocusInfo& info) { return info.KeyName == focusInfo.KeyName; }))
        return false;
    run->focusInfoQueue.push_back(std::move(focusInfo));
    print.End();
    return true;
}
void CameraManager::FinishFocusing(const std::string& keyName) {
    // The callbacks of a visit taken out this way are not run.
    std::erase_if(run->focusInfoQueue, [&](const CameraFocusInfo& info) { return info.KeyName == keyName; });
}
void CameraManager::ReserveResetFocusCamera() {
    run->focusInfoQueue.clear();
    ReserveFocusCamera(GetResetFocusInfo());
}

Routine CameraManager::Co_UpdateFocusQueue() {
    while (true) {
        co_await NextFrame();
        UpdateFocusQueue();
    }
}
void CameraManager::UpdateFocusQueue() {
    // One visit at a time, and none while the loader works or somebody holds Wait().
    if (!Quorvel::Loader::IsDone() || IsWaitMove() || run->curFocusInfo || run->focusInfoQueue.empty()) return;
    CameraFocusInfo next = std::move(run->focusInfoQueue.front());
    run->focusInfoQueue.pop_front();
    // None of its callbacks run. No visit is current at this point, so CheckFocusFinish adds no
    // stay.
    if (!next.TargetTF) return CheckFocusFinish(); // it is gone: the next one, or back to the hero
    ExecuteFocusingCamera(std::move(next));
}

// A long way is flown high, or one would see a smear instead of the land between.
Routine CameraManager::Co_FlyHigh(float duration, float height) {
    float start = _height; // of a flight that was cut short
    for (float time = 0; time < duration; time += Time::DeltaTime()) {
        float way = Clamp01(_tracker->FocusCurve().Evaluate(time / duration));
        // The first part is an arch, 0 at both ends and full height at half way. The second lets
        // an old height fade: from 6 towards a height of 10, the middle is at 10 + 3 = 13.
        _height = 4 * way * (1 - way) * height + (1 - way) * start;
        PlaceCamera();
        co_await NextFrame();
    }
    _height = 0;
    PlaceCamera();
}
void CameraManager::ExecuteFocusingCamera(CameraFocusInfo info) {
    // Recorded before the event and the callback, so that IsVisiting already answers true inside
    // them.
    run->curFocusInfo = info;
    run->isShowing = !info.IsToGoal;
    // An azimuth of exactly 0 also falls back to the rig's own. FinishOffset has no such fallback
    // and is used as given.
    auto orDefault = [](float value, float fallback) { return value > 0 ? value : fallback; };
    float duration = orDefault(info.DurationTime, CAMERA_LERP_DURATION);
    OnStartFocus();
    if (info.StartCallBack) info.StartCallBack();
    // The finish callback is copied into the lambda, as info is gone when the move ends. It runs
    // on arrival, before the stay begins.
    PlayFocusLerp(duration, orDefault(info.Radius, run->baseRadius), orDefault(info.Azimuth, run->initAzimuth),
                  orDefault(info.Elevation, run->initElevation), info.FinishOffset, [finish = info.FinishCallback] {
                      if (finish) finish();
                      if (run->instance) run->instance->CheckFocusFinish();
                  });
    if (FadeOutView::IsDark()) return _tracker->ChangeTarget(info.TargetTF.Get(), 0); // nobody sees a flight: it is there when light comes
    float way = _tracker->Target() ? (info.TargetTF->Position() - _tracker->Target()->Position()).Flat().Length() : 0;
    _tracker->ChangeTarget(info.TargetTF.Get(), duration);
    run->flight.Stop();
    // Up to 14 units the flight stays level, 30 units rise to 8, and from 66 on the limit of 26
    // holds.
    run->flight = StartRoutine(Co_FlyHigh(duration, Clamp(0.5f * (way - SHORT_WAY), 0.f, MAX_FLIGHT_HEIGHT)));
}
void CameraManager::CheckFocusFinish() {
    // An older wait is dropped, or it could end the visit too early.
    _coWaitFocus.Stop();
    _coWaitFocus = StartRoutine(Co_WaitFocus(run->curFocusInfo ? run->curFocusInfo->FocusTime : 0));
}
Routine CameraManager::Co_WaitFocus(float focusTime) {
    if (focusTime > 0) co_await Seconds(focusTime);
    // Frees the queue. With more visits waiting the camera goes straight on to the next; once it
    // looks at the hero, no further way back is reserved.
    run->curFocusInfo.reset();
    if (run->focusInfoQueue.empty() && _tracker->Target() != Hero::Object()) ReserveResetFocusCamera();
}

CameraFocusInfo CameraManager::GetResetFocusInfo() {
    // Copies the defaults at the time of reserving. FocusTime stays at 1, so the queue rests for a
    // second after the return.
    CameraFocusInfo info{.KeyName = "ResetPlayer", .Radius = run->baseRadius, .Azimuth = run->initAzimuth, .Elevation = run->initElevation};
    info.TargetTF = Hero::Object();
    info.FinishOffset = run->initFinishOffset;
    info.FinishCallback = [] { OnFinishFocus(); };
    return info;
}
CameraFocusInfo CameraManager::GetEnemyFocusInfo(int32_t enemyId, SceneObject* target, std::function<void()> startCallback) {
    return {.KeyName = GetEnemyKey(enemyId), .TargetTF = target, .StartCallBack = std::move(startCallback)};
}
CameraFocusInfo CameraManager::GetBuildingFocusInfo(int32_t buildingId, SceneObject* target, std::function<void()> startCallback) {
    return {.KeyName = GetBuildingKey(buildingId), .TargetTF = target, .StartCallBack = std::move(startCallback)};
}
CameraFocusInfo CameraManager::GetBossKillFocusInfo(int32_t enemyDataId, SceneObject* target) {
    // The way there takes 4 seconds instead of the usual 1.
    return {.KeyName = GetBossKillKey(enemyDataId), .TargetTF = target, .DurationTime = BOSS_KILL_CAMERA_MOVE_TIME};
}
// The prefixes keep equal ids apart: enemy 7, building 7 and the kill of boss 7 can all wait in
// the queue together.
std::string CameraManager::GetEnemyKey(int32_t id) { return Format("EnemyData_{0}", id); }
std::string CameraManager::GetBuildingKey(int32_t id) { return Format("BuildingData_{0}", id); }
std::string CameraManager::GetBossKillKey(int32_t id) { return Format("BossKill_EnemyData_{0}", id); }
std::string CameraManager::GetQuestKey(int32_t questId) { return Format("QuestData_{0}", questId); }

} // namespace Vantrel
