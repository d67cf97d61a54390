#pragma once
#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/RectTransform.h"
#include "Engine/Canvas/Text.h"
#include "Engine/Navigation/NavWay.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Common/RoomOnScreen.h"
#include "Game/Types/Names.h"
#include <functional>

namespace Vantrel {

// Fills while the hero stands by a gift chest, over the chest.
class GiftChestCaptureGauge : public BehaviourBase {
public:
    static GiftChestCaptureGauge* Show();
    void Init(float captureTime, SceneObject* chest, std::function<void()> onFull);
    void Release() { Destroy(GetObject()); }
    void Update() override;
    bool IsOf(const SceneObject* chest) const { return _chest == chest; } // its own sign hangs there then

private:
    Ref<Image> IMG_Gauge;
    FIELDS(GiftChestCaptureGauge, void, IMG_Gauge)

private:
    Ref<SceneObject> _chest;
    std::function<void()> _onFull;
    RoomOnScreen _room;
    float _captureTime = 1, _elapsed = 0;
};

// Shows where a gift chest lies, how long the way there is and how long it stays; at the screen's edge, with an arrow, while it is out of
// sight.
class GiftChestNavigator : public BehaviourBase {
public:
    static GiftChestNavigator* Show(const char* name);                                 // its template
    void Init(SceneObject* chest, float lifeTime) { Init(chest, lifeTime, lifeTime); } // up to 0: it stays
    void Init(SceneObject* chest, float lifeTime, float left);
    void Prolong(float seconds) { _endsAt += seconds; }
    double SecondsLeft() const;
    void Release() { Destroy(GetObject()); }
    void LateUpdate() override;
    static void Tap(Vector2 pixel); // on a mark: the camera shows what lies there

private:
    bool IsSeen(const Vector3& place) const; // beside the interface
    Vector2 FindEdge(const Vector3& place);  // to which he has to walk
    void Write(const Vector3& place, bool isSeen);
    void StepAside(const Vector3& place, bool isSeen);
    Rect AreaOnScreen() const; // in pixels

    Ref<RectTransform> RTF_Range, RTF_Point, RTF_Arrow;
    Ref<Image> IMG_Life;
    Ref<Text> TMP_Info;
    FIELDS(GiftChestNavigator, void, RTF_Range, RTF_Point, RTF_Arrow, IMG_Life, TMP_Info)
    Ref<SceneObject> _chest;
    float _lifeTime = 0;
    double _endsAt = 0; // on the game's clock
    RoomOnScreen _room; // beside the interface
    EdgePlace _place;
    NavRoute _route;
    Vector2 _way; // on the screen, to where he has to walk
    float _textDrop = 0;
    std::string _land; // where it lies, unless he is there
};

} // namespace Vantrel
