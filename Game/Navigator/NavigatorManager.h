#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/Text.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"
#include <functional>
#include <vector>

namespace Vantrel {

ENUM(ENavigator, None = 0, Home = 1, Target = 2)

// An arrow on a circle as wide as the screen, with the distance of what lies there.
class NavigatorView : public BehaviourBase {
public:
    static constexpr float ARROW_ROTATE_FACTOR = 15, WAIT_UPDATE_TIME = 0.1f;

    void SetIsVisible(bool isVisible);
    void SetTargetViewportPoint(const Vector3& point); // 0 to 1 across the screen; z below 0: behind the camera
    void SetDistanceToTarget(int distance);
    void OnEnable() override;

private:
    Ref<Animator> _anim;
    Ref<RectTransform> _viewportRTF, _arrowPivotRTF; // the pivot moves
    Ref<SceneObject> _arrow;                         // and this turns in it
    Ref<Text> _TMP_Distance;
    FIELDS(NavigatorView, void, _anim, _viewportRTF, _arrowPivotRTF, _arrow, _TMP_Distance)
    bool _isVisible = true;
    float _nextUpdatableAt = 0; // on the game's clock
};

// Leads from one object to another: by the view while it is far, then by a marker over the place.
class NavigatorUnit : public BehaviourBase {
public:
    static constexpr float DISTANCE_FACTOR = 4;
    static constexpr int HOME_RANGE = 18, HIDE_UI_RANGE = 20;
    using GetTarget = std::function<SceneObject*()>;

    void Init();
    void Release();
    void Play(SceneObject* start, GetTarget getTarget);
    void Stop();
    bool IsPlaying() const { return _isPlaying; }
    void SetIsVisible(bool isVisible) { _view->SetIsVisible(isVisible); }
    void UpdateUnit();

private:
    void VisibleOn() { SetIsVisible(true); }
    void VisibleOff() { SetIsVisible(false); }

    Ref<SceneObject> _arrow; // or none
    Ref<NavigatorView> _view;
    FIELDS(NavigatorUnit, void, _arrow, _view)
    bool _isPlaying = false;
    Ref<SceneObject> _startTF;
    GetTarget _getTargetTF;
};

// Shows the player the way to places that he may not see. Each kind leads to one place at a time.
class NavigatorManager {
public:
    static constexpr const char* UNIT_PATH = "Navigator/NavigatorUnit_";

    static bool Init(SceneObject* root);
    static void Release();
    static void Play(ENavigator kind, SceneObject* start, SceneObject* target);
    static void Play(ENavigator kind, SceneObject* start, std::vector<Ref<SceneObject>> targets); // to the nearest
    static void Play(ENavigator kind, SceneObject* start, NavigatorUnit::GetTarget getTarget);
    static void Stop(ENavigator kind);
    static void Clear();                            // stops all
    static NavigatorUnit* GetUnit(ENavigator kind); // or none
    static bool IsVisible();
    static void SetVisible(bool isVisible); // of all that lead somewhere
    static bool IsPlaying(ENavigator kind);
    static bool HasPlayingUnit();
};

} // namespace Vantrel
