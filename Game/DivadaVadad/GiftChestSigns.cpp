#include "Game/DivadaVadad/GiftChestSigns.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/ObjectUtil.h"
#include "Framework/Util/TimeUtil.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/Player.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Common/Welcome.h"
#include "Game/DivadaVadad/LandWatch.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Navigator/NavigatorManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Statics/StageData.h"
#include "Game/Types/Hero.h"
#include "Game/UI/UIGroupManager.h"
#include "Game/UserCurrency/PlayerLevelUpRewardView.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(GiftChestCaptureGauge)
COMPONENT(GiftChestNavigator)

template<class T> static T* ShowOverWorld(const char* name) {
    SceneObject* marks = UIGroupManager::Instance().Marks();
    return marks ? ObjectUtil::Instantiate<T>(Resources::LoadTemplate(std::string("GiftChest/Prefabs/") + name), marks) : nullptr;
}

GiftChestCaptureGauge* GiftChestCaptureGauge::Show() { return ShowOverWorld<GiftChestCaptureGauge>("GiftChestCaptureGauge"); }
void GiftChestCaptureGauge::Init(float captureTime, SceneObject* chest, std::function<void()> onFull) {
    _captureTime = captureTime;
    _chest = chest;
    _onFull = std::move(onFull);
    IMG_Gauge->SetFillAmount(0);
}
// One that he left by a pad stands there unseen, as angry as it was.
static bool IsGiantAfterHim() {
    return std::ranges::any_of(Living<Enemy>(), [](const Enemy* foe) { return foe->IsBig() && foe->InBattle() && foe->IsRendering(); });
}
// Its window lies above the reward of a level, which waits below; anything else that he uses comes first. Who hunts by himself runs past.
static bool CanOpen() {
    if (IsGiantAfterHim()) return false;
    auto* reward = ViewManager::GetView<PlayerLevelUpRewardView>();
    bool isStanding = !Hero::IsWalking() && !Hero::Get()->InBattle() && !ViewManager::IsScreenOpen();
    return Welcome::IsNow() || isStanding || (reward && reward->GetObject()->IsActive());
}
void GiftChestCaptureGauge::Update() {
    if (!_chest) return Release();
    constexpr float Above = 90, Size = 104, Reach = 220; // beside the hero, who stands at it
    auto* rect = RectTransform::Of(GetObject());
    rect->SetAnchoredPosition(UIGroupManager::Instance().GetCameraToUIPosition(_chest->Position()).XY());
    float unit = rect->GetCanvas()->Root()->ScaleFactor();
    Vector2 middle = rect->ScreenCenter() + Vector2(0, Above) * unit, size = Vector2(Size, Size) * unit;
    _room.TakeInterface();
    _room.TakeHero();
    if (_room.Find({middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}, {-Reach * unit, 0}, {Reach * unit, Reach * unit}))
        rect->SetAnchoredPosition(rect->AnchoredPosition() + _room.Shift() / unit);
    if (CanOpen()) _elapsed += Time::DeltaTime();
    if (!_isTold && !Hero::IsWalking() && IsGiantAfterHim()) _isTold = Welcome::Tell("A gift opens when the fight is over!");
    IMG_Gauge->SetFillAmount(_captureTime > 0 ? _elapsed / _captureTime : 1);
    if (_elapsed < _captureTime) return;
    auto onFull = std::move(_onFull);
    Release();
    onFull();
}

GiftChestNavigator* GiftChestNavigator::Show(const char* name) { return ShowOverWorld<GiftChestNavigator>(name); }
void GiftChestNavigator::Init(SceneObject* chest, float lifeTime, float left) {
    _chest = chest;
    _lifeTime = lifeTime;
    _endsAt = Time::Now() + left;
    IMG_Life->GetObject()->SetActive(lifeTime > 0);
}
double GiftChestNavigator::SecondsLeft() const { return std::max(_endsAt - Time::Now(), 0.); }
static Vector2 OnCanvas(const Vector3& place) { return UIGroupManager::Instance().GetCameraToUIPosition(place).XY(); }

void GiftChestNavigator::LateUpdate() {
    if (!_chest || !Camera::Main() || !Player::Instance()) return;
    const bool isSpectacle = CameraManager::IsVisiting() || CameraManager::IsShowing() || CameraManager::HasOpponent();
    const bool isOpening = std::ranges::any_of(Living<GiftChestCaptureGauge>(), [this](auto* gauge) { return gauge->IsOf(_chest.Get()); });
    const Vector3 place = _chest->Position();
    const bool isHidden = isSpectacle || isOpening, isSeen = !isHidden && IsSeen(place);
    RTF_Point->GetObject()->SetActive(!isHidden);
    if (!RTF_Point->GetObject()->IsActive()) return;

    constexpr Vector2 OverBox(0, 45); // its clock hangs over the gift, not on it
    const Vector2 middle = RTF_Range->GetObject()->LocalPosition().XY();
    RTF_Point->SetAnchoredPosition((isSeen ? OnCanvas(place) + OverBox : FindEdge(place)) - middle);
    RTF_Arrow->GetObject()->SetActive(!isSeen);
    RTF_Arrow->GetObject()->SetEulerAngles({0, 0, std::atan2(_way.y, _way.x) * Rad2Deg});
    Write(place, isSeen);
    StepAside(place, isSeen);
}
bool GiftChestNavigator::IsSeen(const Vector3& place) const {
    const Camera* camera = Camera::Main();
    const Vector2 shown = OnCanvas(place), screen = RectTransform::Of(GetObject())->Size() / 2;
    const float menu = RTF_Range->GetObject()->LocalPosition().y - RTF_Range->Size().y / 2;
    if (Dot(place - camera->GetObject()->Position(), camera->GetObject()->Forward()) <= 0) return false;
    if (std::abs(shown.x) > screen.x || shown.y > screen.y || shown.y < menu) return false;
    RoomOnScreen interface;
    interface.TakeInterface();
    return !interface.IsTaken(camera->WorldToScreenPoint(place).XY());
}
Vector2 GiftChestNavigator::FindEdge(const Vector3& place) {
    const Vector3 hero = Hero::Place();
    if (!Hero::IsJumping()) {
        _route.Follow(hero, place);
        const Vector2 way = OnCanvas(NavWay::FindBearing(hero, _route.Next())) - OnCanvas(hero);
        if (way.Length() > 1) _way = way; // else he stands at a corner of it
    }
    constexpr float aboveCargo = 190;                                                                  // its words lie below it
    const Vector2 middle = RTF_Range->GetObject()->LocalPosition().XY(), half = RTF_Range->Size() / 2; // upper and lower edge differ
    const float toEdge = std::max(std::abs(_way.x) / half.x, std::abs(_way.y) / (_way.y < 0 ? half.y - aboveCargo : half.y));
    return middle + (toEdge > 0 ? _way / toEdge : Vector2());
}
void GiftChestNavigator::Write(const Vector3& place, bool isSeen) {
    std::string clock;
    if (_lifeTime > 0) {
        const double seconds = SecondsLeft();
        clock = Quorvel::TimeUtil::GetRemainTimeText_mmss(seconds);
        const float left = float(seconds) / _lifeTime;
        IMG_Life->SetFillAmount(left);
        IMG_Life->SetColor(left > 0.3f ? Color{1, 0.69f, 0.18f, 1} : Color{1, 0.35f, 0.37f, 1});
    }
    constexpr float there = 2.5f; // his own plate hangs there
    TMP_Info->GetObject()->SetActive(!isSeen || Distance(place, Hero::Place()) > there);
    const int32_t stage = isSeen ? 0 : LandWatch::StageAt(*BattleManager::CurWorld(), place);
    _land = stage && stage != WorldManager::Instance().CurrentStage() ? StageData::Get(stage)->Name : "";
    const int distance = TruncToInt(_route.Length() * NavigatorUnit::DISTANCE_FACTOR);
    TMP_Info->SetText(isSeen ? clock : Format("{0}m\n{1}\n{2}", distance, clock, _land));
    constexpr float belowArrow = 40;
    _textDrop = MoveTowards(_textDrop, !isSeen && -_way.y > std::abs(_way.x) ? belowArrow : 0, 4 * belowArrow * Time::DeltaTime());
    TMP_Info->GetRectTransform()->SetAnchoredPosition({0, -82 - _textDrop});
}
// From all that is to be read; where there is no room it hides, as it does when it passes somebody.
void GiftChestNavigator::StepAside(const Vector3& place, bool isSeen) {
    const float unit = RTF_Point->GetCanvas()->ScaleFactor(), reach = 400 * unit;
    _room.TakeInterface();
    _room.TakeSigns();
    _room.TakeHuds();
    _room.TakeToast();
    _room.Take(OnboardingArrow::AreaOnScreen());
    _room.TakeHero();
    if (isSeen) {
        constexpr Vector2 Box(100, 62);
        const Vector2 box = Camera::Main()->WorldToScreenPoint(place).XY();
        _room.Take({box.x - Box.x / 2 * unit, box.y, Box.x * unit, Box.y * unit});
    } else { // it keeps to the edge
        const float around = 150 * unit;
        const Vector2 him = RTF_Point->GetCanvas()->Root()->WorldToScreen(Hero::Place());
        _room.Take({him.x - around, him.y - around, 2 * around, 2 * around});
    }
    NavigatorManager::TakePlaces(_room);
    for (const GiftChestNavigator* older : Living<GiftChestNavigator>()) { // which doesn't step aside
        if (older == this) break;
        if (older->RTF_Point->GetObject()->IsActive()) _room.Take(older->AreaOnScreen());
    }
    const bool hasRoom = _room.Find(AreaOnScreen(), {-reach, -reach}, {reach, reach});
    const Vector2 goal = RTF_Point->AnchoredPosition() + (hasRoom ? _room.Shift() / unit : Vector2());
    if (isSeen) _place.Put(goal);
    RTF_Point->SetAnchoredPosition(_place.GlideTo(goal, true));
    if (_place.IsLeaping() || !(hasRoom && _room.IsClear())) RTF_Point->GetObject()->SetActive(false);
}
Rect GiftChestNavigator::AreaOnScreen() const {
    constexpr float above = 55; // with the arrow and the text
    const bool isAtEdge = RTF_Arrow->GetObject()->IsActive(), hasLand = !_land.empty();
    float side = hasLand ? 160 : 110, below = hasLand ? 126 : isAtEdge ? 100 : 72, unit = RTF_Point->GetCanvas()->ScaleFactor();
    below += _textDrop;
    Vector2 mark = RTF_Arrow->ScreenCenter();
    return {mark.x - side / 2 * unit, mark.y - below * unit, side * unit, (above + below) * unit};
}
void GiftChestNavigator::Tap(Vector2 pixel) {
    if (CameraManager::IsVisiting()) return; // once is enough
    for (GiftChestNavigator* mark : Living<GiftChestNavigator>()) {
        if (!mark->_chest || !mark->RTF_Point->GetObject()->IsActive() || !mark->AreaOnScreen().Contains(pixel)) continue;
        CameraManager::ReserveFocusCamera(
            {.KeyName = mark->_chest->Name(), .TargetTF = mark->_chest.Get(), .IsToGoal = true, .StartCallBack = [] {
                 TimeManager::StartStopMotion(5);
             }});
        return;
    }
}

} // namespace Vantrel
