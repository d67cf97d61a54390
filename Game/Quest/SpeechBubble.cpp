/*
 * Places a speech bubble on every frame so that it stays clear of what else is on screen, and
 * fades it out where no place is found. Taken areas are gathered in pixels, a free spot is
 * searched near the speaker, and the shift found is turned back into canvas units.
 */
#include "Game/Quest/SpeechBubble.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Screen.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Types/Hero.h"

namespace Vantrel {

COMPONENT(SpeechBubble)

void SpeechBubble::LateUpdate() {
    constexpr float Hold = 40, MostLift = 140, FadeSpeed = 8;
    constexpr Vector2 Plate(130, 60); // the hero's, on a screen of 720 units
    auto* rect = GetComponent<RectTransform>();
    if (rect->GetPose().opacity <= 0) { // nobody speaks
        _room = {};
        return;
    }
    const Canvas* canvas = rect->GetCanvas()->Root();
    SceneObject* sign = GetObject()->Parent();
    Vector2 middle = canvas->WorldToScreen(sign->Position());
    // Measures how far 100 local units reach on screen: 50 pixels give a unit of 0.5.
    float unit = (canvas->WorldToScreen(sign->ToWorld({100, 0, 0})).x - middle.x) / 100; // in pixels
    if (unit <= 0) return;

    _room.TakeInterface();
    _room.TakeSigns(sign->Parent()->Parent());
    if (Hero::IsThere()) {
        // With a Portrait.x of 720, a screen 1080 pixels wide scales the plate by 1.5, to 195 by
        // 90.
        Vector2 size = Plate * (float(Screen::Width()) / CanvasScaler::Portrait.x);
        Vector2 low = canvas->WorldToScreen(Hero::Get()->GetWorldPos_ForHUDShow());
        _room.Take({low.x - size.x / 2, low.y, size.x, size.y});
    }
    Vector2 size = rect->Size() * unit;
    // Leaves 40 units of the sheet past the middle: one 300 wide may move 110 to either side.
    float aside = (_sheet->Size().x / 2 - Hold) * unit;
    bool hasRoom = _room.Find({middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}, {-aside, 0}, {aside, MostLift * unit});
    Vector2 shift = _room.Shift() * (1 / unit);
    _sheet->SetAnchoredPosition({shift.x, _sheet->AnchoredPosition().y});
    rect->SetAnchoredPosition({0, shift.y});
    auto* group = GetComponent<CanvasGroup>();
    // At 8 per second, a full fade takes an eighth of a second.
    group->SetAlpha(MoveTowards(group->Alpha(), hasRoom ? 1 : 0, FadeSpeed * Time::DeltaTime()));
}

} // namespace Vantrel
