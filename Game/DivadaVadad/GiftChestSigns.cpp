/*
 * Draws the two marks that belong to a gift chest, both placed on the canvas over the world. The
 * gauge follows its chest, fills with time and calls back once when full; the navigator points to
 * the chest and stays within a range on the screen.
 */
#include "Game/DivadaVadad/GiftChestSigns.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Resources/Resources.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/UI/UIGroupManager.h"

namespace Vantrel {

COMPONENT(GiftChestCaptureGauge)
COMPONENT(GiftChestNavigator)

template<class T> static T* ShowOverWorld(const char* name) {
    SceneObject* marks = UIGroupManager::Instance().Marks();
    // Null when there is no layer for marks, so whoever calls Show has to check.
    return marks ? ObjectUtil::Instantiate<T>(Resources::LoadTemplate(std::string("GiftChest/Prefabs/") + name), marks) : nullptr;
}
static Vector2 OnCanvas(const Vector3& place) { return UIGroupManager::Instance().GetCameraToUIPosition(place).XY(); }

GiftChestCaptureGauge* GiftChestCaptureGauge::Show() { return ShowOverWorld<GiftChestCaptureGauge>("GiftChestCaptureGauge"); }
void GiftChestCaptureGauge::Init(float captureTime, SceneObject* chest, std::function<void()> onFull) {
    _captureTime = captureTime;
    _chest = chest;
    _onFull = std::move(onFull);
    IMG_Gauge->SetFillAmount(0);
}
void GiftChestCaptureGauge::Update() {
    if (!_chest) return Release();
    RectTransform::Of(GetObject())->SetAnchoredPosition(OnCanvas(_chest->Position()));
    _elapsed += Time::DeltaTime();
    // A capture time of 0 counts as full at once and avoids the division.
    IMG_Gauge->SetFillAmount(_captureTime > 0 ? _elapsed / _captureTime : 1);
    if (_elapsed < _captureTime) return;
    // Taken out first, so that the call doesn't depend on a gauge that has just been released.
    auto onFull = std::move(_onFull);
    Release();
    onFull();
}

GiftChestNavigator* GiftChestNavigator::Show() { return ShowOverWorld<GiftChestNavigator>("GiftChestNavigator"); }
void GiftChestNavigator::LateUpdate() {
    Camera* camera = Camera::Main();
    if (!_chest || !camera) return;
    Vector3 place = _chest->Position(), ahead = camera->GetObject()->Forward();
    float depth = Dot(place - camera->GetObject()->Position(), ahead);
    // Moves the place to 1 in front of the camera: at a depth of -4 it goes 5 ahead.
    if (depth < 0) place += ahead * (1 - depth); // behind the camera the other way round would look right
    Vector2 wanted = OnCanvas(place), half = RTF_Range->Size() / 2;
    Vector2 middle = RTF_Range->GetObject()->LocalPosition().XY(); // the screen's upper and lower edge are not alike
    Vector2 shown{Clamp(wanted.x, middle.x - half.x, middle.x + half.x), Clamp(wanted.y, middle.y - half.y, middle.y + half.y)};
    RTF_Point->SetAnchoredPosition(shown - middle);
    Vector2 screen = RectTransform::Of(GetObject())->Size() / 2;
    // Measured against the whole canvas, not the range: near the edge the point may be held back
    // while the chest is in sight, and then there is no arrow.
    bool isSeen = std::abs(wanted.x) <= screen.x && std::abs(wanted.y) <= screen.y;
    RTF_Arrow->GetObject()->SetActive(!isSeen);
    // From the held point towards the true one: straight above gives 90 degrees.
    if (!isSeen) RTF_Arrow->GetObject()->SetEulerAngles({0, 0, std::atan2(wanted.y - shown.y, wanted.x - shown.x) * Rad2Deg});
}

} // namespace Vantrel
