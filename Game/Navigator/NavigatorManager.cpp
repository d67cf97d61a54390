/*
 * Leads the player to his home or to a target with an arrow while it is far and a marker once it
 * is near. NavigatorManager loads a NavigatorUnit for each kind, and Play gives it a start and a
 * function that finds the target. A single routine updates the playing units every frame and ends
 * when none is left. Units and routine live in run, so Init has to come before Play, which
 * otherwise finds no unit.
 */
#include "Game/Navigator/NavigatorManager.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Text/Format.h"
#include "Framework/Core/App.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Navigator/HomePointerView.h"
#include <cmath>
#include <map>

namespace Vantrel {

COMPONENT(NavigatorView)
COMPONENT(NavigatorUnit)
COMPONENT(HomePointerView)

// ---- The arrow at the edge

void NavigatorView::OnEnable() {
    _arrowPivotRTF->SetAnchoredPosition({});
    _arrow->SetLocalRotation({});
    // Until then SetTargetViewportPoint returns early, so the arrow rests in the middle for the
    // first 0.1 s.
    _nextUpdatableAt = TimeManager::CurTime() + WAIT_UPDATE_TIME;
    // Hands the animator the value that SetIsVisible stored, even if it was set while the view was
    // inactive.
    _anim->SetBool("show", _isVisible);
}
void NavigatorView::SetIsVisible(bool isVisible) {
    _isVisible = isVisible;
    _anim->SetBool("show", isVisible);
}
void NavigatorView::SetDistanceToTarget(int distance) { _TMP_Distance->SetText(Format("{0}M", distance)); }
void NavigatorView::SetTargetViewportPoint(const Vector3& point) {
    if (TimeManager::CurTime() < _nextUpdatableAt) return;
    // Behind the camera the projection comes out mirrored, so the point is turned about the
    // middle: 0.2, 0.6 becomes 0.8, 0.4.
    Vector2 place = point.z < 0 ? Vector2{1 - point.x, 1 - point.y} : Vector2{point.x, point.y}, size = _viewportRTF->Size();
    Vector2 way{(place.x - 0.5f) * size.x, (place.y - 0.5f) * size.y};
    // A target right in the middle has no direction, and dividing by its length would fail; the
    // arrow then stays in the centre.
    way = way.Length() > 0.00001f ? way / way.Length() : Vector2();
    // Half the width serves both axes, which makes it a circle. With a size of 1000 by 2000, a
    // target to the right gives 500, 0 and one above gives 0, 500.
    _arrowPivotRTF->SetAnchoredPosition(way * (size.x / 2));
    // atan2 with x first measures clockwise from straight up, while a positive turn about z goes
    // the other way, hence the minus: a target to the right gives -90.
    Quaternion turn = Quaternion::Euler(0, 0, -std::atan2(way.x, way.y) * Rad2Deg);
    // Turns by a share of what is left: at 60 frames a second a quarter each frame. The clamp
    // keeps a slow frame from overshooting.
    _arrow->SetLocalRotation(Slerp(_arrow->LocalRotation(), turn, Clamp01(Time::DeltaTime() * ARROW_ROTATE_FACTOR)));
}

// ---- From here to there

void NavigatorUnit::Init() {
    Stop();
    CameraManager::OnStartFocus.Add(this, &NavigatorUnit::VisibleOff);
    CameraManager::OnFinishFocus.Add(this, &NavigatorUnit::VisibleOn);
}
void NavigatorUnit::Release() {
    CameraManager::OnStartFocus.Remove(this, &NavigatorUnit::VisibleOff);
    CameraManager::OnFinishFocus.Remove(this, &NavigatorUnit::VisibleOn);
}
void NavigatorUnit::Play(SceneObject* start, GetTarget getTarget) {
    // Clears the former lead first, so a second Play replaces it.
    Stop();
    _startTF = start;
    _getTargetTF = std::move(getTarget);
    _isPlaying = true;
}
void NavigatorUnit::Stop() {
    _isPlaying = false;
    _startTF = nullptr;
    _getTargetTF = nullptr;
    if (_arrow) _arrow->SetActive(false);
    _view->GetObject()->SetActive(false);
}
void NavigatorUnit::UpdateUnit() {
    // The start is checked first: the search for the nearest target reads its position, and after
    // Stop there is no function to call.
    SceneObject* target = _startTF ? _getTargetTF() : nullptr;
    Camera* camera = CameraManager::Instance()->MainCamera();
    if (!target || !camera) return;
    // At 10 units this gives 10 * 4 - 18 = 22, beyond 20, so the view shows 22M. At 9.5 it gives
    // 20 and the marker takes over. Below 4.5 it turns negative, but then no number is shown.
    int distance = TruncToInt(Distance(target->Position(), _startTF->Position()) * DISTANCE_FACTOR - HOME_RANGE);
    bool isNear = distance <= HIDE_UI_RANGE;
    _view->GetObject()->SetActive(!isNear);
    if (_arrow) {
        _arrow->SetActive(isNear);
        _arrow->SetPosition(target->Position());
    }
    if (isNear) return;
    Vector3 point = camera->WorldToScreenPoint(target->Position());
    // Pixels become shares of the screen; z stays as it is, because its sign tells whether the
    // target is behind.
    _view->SetTargetViewportPoint({point.x / float(Screen::Width()), point.y / float(Screen::Height()), point.z});
    _view->SetDistanceToTarget(distance);
}

// ---- All kinds

struct NavigatorRun {
    std::map<ENavigator, Ref<NavigatorUnit>> units;
    bool isVisible = false;
    RoutineHandle update;
};
static PerRun<NavigatorRun> run;

bool NavigatorManager::Init(SceneObject* root) {
    if (!root) return Log::Error("NavigatorManager.Init 인자 에러 : tf_Parent 가 null 입니다."), false;
    for (ENavigator kind : {ENavigator::Home, ENavigator::Target}) {
        std::string path = std::string(UNIT_PATH) + std::string(ToText(kind));
        auto* unit = ObjectUtil::LoadAndInstantiate<NavigatorUnit>(path, root);
        if (!unit) {
            Log::Error("[GlobalNavigator - TryGenerateNavigators] " + path + " is not exist !");
            // A kind that can't be loaded is left out, and the other still works. Init succeeds if
            // at least one was loaded.
            continue;
        }
        unit->Init();
        run->units[kind] = unit;
    }
    SetVisible(!run->units.empty());
    return IsVisible();
}
void NavigatorManager::Release() {
    // The routine walks through the units, so it stops before they are destroyed.
    run->update.Stop();
    for (auto& [kind, unit] : std::exchange(run->units, {}))
        if (unit) {
            unit->Release();
            ObjectUtil::SafeDestroy(unit.Get());
        }
}

static Routine Co_UpdateNavigator() {
    while (NavigatorManager::HasPlayingUnit()) {
        for (auto& [kind, unit] : run->units)
            if (NavigatorManager::IsPlaying(kind)) unit->UpdateUnit();
        co_await NextFrame();
    }
}

void NavigatorManager::Play(ENavigator kind, SceneObject* start, SceneObject* target) {
    Play(kind, start, [target = Ref<SceneObject>(target)] { return target.Get(); });
}
void NavigatorManager::Play(ENavigator kind, SceneObject* start, std::vector<Ref<SceneObject>> targets) {
    // The search runs anew at each update, so the lead can change to another target as the start
    // moves.
    Play(kind, start, [start = Ref<SceneObject>(start), targets = std::move(targets)] {
        SceneObject* nearest = nullptr;
        auto distance = [&](SceneObject* target) { return Distance(start->Position(), target->Position()); };
        // Empty entries are skipped, and of two equally near targets the later one wins. With none
        // left the result is null, and UpdateUnit changes nothing.
        for (const Ref<SceneObject>& target : targets)
            if (target && (!nearest || distance(target.Get()) <= distance(nearest))) nearest = target.Get();
        return nearest;
    });
}
void NavigatorManager::Play(ENavigator kind, SceneObject* start, NavigatorUnit::GetTarget getTarget) {
    NavigatorUnit* unit = GetUnit(kind);
    if (!unit) return;
    unit->Play(start, std::move(getTarget));
    // Comes after the unit's Play, because SetVisible reaches only units that are playing.
    SetVisible(true);
    // Both kinds share the routine, so a second Play must not start another.
    if (!run->update.IsRunning()) run->update = App::Coroutine(Co_UpdateNavigator());
}
void NavigatorManager::Stop(ENavigator kind) {
    if (NavigatorUnit* unit = GetUnit(kind)) unit->Stop();
    if (!HasPlayingUnit()) SetVisible(false);
}
void NavigatorManager::Clear() {
    for (auto& [kind, unit] : run->units)
        if (IsPlaying(kind)) Stop(kind);
}

NavigatorUnit* NavigatorManager::GetUnit(ENavigator kind) {
    if (auto unit = run->units.find(kind); unit != run->units.end()) return unit->second.Get();
    Log::Error(Format("[GlobalNavigator - GetUnit] {0}'s Unit is not exist !", kind));
    return nullptr;
}
bool NavigatorManager::IsVisible() { return run->isVisible; }
void NavigatorManager::SetVisible(bool isVisible) {
    run->isVisible = isVisible;
    for (auto& [kind, unit] : run->units)
        if (IsPlaying(kind)) unit->SetIsVisible(isVisible);
}
bool NavigatorManager::IsPlaying(ENavigator kind) {
    auto unit = run->units.find(kind);
    return unit != run->units.end() && unit->second && unit->second->IsPlaying();
}
bool NavigatorManager::HasPlayingUnit() { return IsPlaying(ENavigator::Home) || IsPlaying(ENavigator::Target); }

} // namespace Vantrel
