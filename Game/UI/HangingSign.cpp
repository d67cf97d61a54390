/*
 * Moves signs each frame to where they cover neither the interface nor the hero's plate. Each sign
 * collects the taken areas in its room, asks it for a free place near its anchor, and applies the
 * shift, turned from pixels into canvas units. A hanging sign fades out when it finds no place,
 * while a way mark takes the shift in any case.
 */
#include "Game/UI/HangingSign.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Types/Hero.h"

namespace Vantrel {

COMPONENT(HangingSign)
COMPONENT(SpeechBubble)
COMPONENT(WayMark)

// The hero's level and bar, and himself for who spares him
static void TakePlate(RoomOnScreen& room, bool sparesHero) {
    constexpr Vector2 Plate(130, 60); // on a screen of 720 units
    const Camera* camera = Camera::Main();
    if (!camera || !Hero::IsThere()) return;
    const Vector2 size = Plate * (float(Screen::Width()) / CanvasScaler::Portrait.x);
    const Vector3 low = camera->WorldToScreenPoint(Hero::Get()->GetWorldPos_ForHUDShow());
    room.Take({low.x - size.x / 2, low.y, size.x, size.y});
    const float feet = camera->WorldToScreenPoint(Hero::Place()).y;
    // The body is a box half as wide as the plate, from the feet up to the plate's lower edge.
    if (sparesHero) room.Take({low.x - size.x / 4, feet, size.x / 2, low.y - feet});
}

void HangingSign::LateUpdate() {
    constexpr float FadeSpeed = 8;
    auto* rect = GetComponent<RectTransform>();
    if (rect->GetPose().opacity <= 0) { // as between two words
        _room = {};
        return;
    }
    const Canvas* canvas = rect->GetCanvas()->Root();
    SceneObject* hook = GetObject()->Parent();
    bool isInFront = false;
    Vector2 middle = canvas->WorldToScreen(hook->Position(), &isInFront);
    // Measured by projecting a point 100 units to the side: if it lands 250 pixels away, one unit
    // is 2.5 pixels.
    float unit = (canvas->WorldToScreen(hook->ToWorld({100, 0, 0})).x - middle.x) / 100; // in pixels
    constexpr float Beside = 400;                                                        // then nobody sees it
    if (!isInFront || unit <= 0 || std::abs(middle.x - float(Screen::Width()) / 2) > float(Screen::Width()) / 2 + Beside * unit ||
        std::abs(middle.y - float(Screen::Height()) / 2) > float(Screen::Height()) / 2 + Beside * unit)
        return;

    _room.TakeInterface();
    _room.TakeToast();
    _room.TakeSigns(hook->Parent()->Parent()); // his own mark hangs below it
    if (auto* arrow = OnboardingArrow::Current(); arrow && arrow->Leads()) _room.Take(OnboardingArrow::AreaOnScreen());
    TakePlate(_room, _sparesHero);
    Vector2 size = rect->Size() * unit;
    // All areas must be taken before this search. It works in pixels, so the limits are scaled up
    // here and the shift is scaled back below.
    bool hasRoom = _room.Find({middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}, _least * unit, _most * unit);
    Place(_room.Shift() / unit);
    auto* group = GetComponent<CanvasGroup>();
    // At speed 8 a full fade takes an eighth of a second; a sign that isn't clear vanishes at
    // once.
    group->SetAlpha(_room.IsClear() ? MoveTowards(group->Alpha(), hasRoom ? 1 : 0, FadeSpeed * Time::DeltaTime()) : 0);
    group->SetBlocksTouches(hasRoom);
}

void WayMark::LateUpdate() {
    constexpr Vector2 Most(400, 400);
    auto* rect = GetComponent<RectTransform>();
    const float unit = rect->GetCanvas()->Root()->ScaleFactor();
    // Lower left corner of a box centred on the parent, not on the mark's own shifted place.
    const Vector2 size = rect->Size() * unit, low = RectTransform::Of(GetObject()->Parent())->ScreenCenter() - size / 2;
    _room.TakeInterface(GetObject());
    TakePlate(_room, true);
    _room.Find({low.x, low.y, size.x, size.y}, Most * -unit, Most * unit);
    rect->SetAnchoredPosition(_room.Shift() / unit);
}

void SpeechBubble::Place(Vector2 shift) {
    _sheet->SetAnchoredPosition({shift.x, _sheet->AnchoredPosition().y});
    // How far the sheet can slide before the tail must follow. With a sheet of 200 and a tail of
    // 20 it is 80: a shift of 50 leaves the tail at 0, a shift of 100 pulls it to 20.
    float reach = _sheet->Width() / 2 - _tail->Width();
    _tail->SetAnchoredPosition({Clamp(0.f, shift.x - reach, shift.x + reach), _tail->AnchoredPosition().y});
    // Only the height goes to the whole sign; the sideways part was already given to the sheet.
    HangingSign::Place({0, shift.y});
}

} // namespace Vantrel
