#include "Game/Quest/SpeechBubble.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Screen.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Types/Hero.h"

namespace Vantrel {

COMPONENT(SpeechBubble)

void SpeechBubble::LateUpdate() {
    constexpr float Margin = 12, Hold = 40, MostLift = 140, LiftSpeed = 1200, FadeSpeed = 8;
    constexpr Vector2 Plate(130, 60); // the hero's, on a screen of 720 units
    auto* rect = GetComponent<RectTransform>();
    const Canvas* canvas = rect->GetCanvas()->Root();
    SceneObject* sign = GetObject()->Parent();
    Vector2 middle = canvas->WorldToScreen(sign->Position());
    float unit = (canvas->WorldToScreen(sign->ToWorld({100, 0, 0})).x - middle.x) / 100; // in pixels
    if (unit <= 0) return;

    float half = _sheet->Size().x / 2, at = middle.x / unit, most = std::max(Screen::Width() / unit - Margin - half, Margin + half);
    float aside = Clamp(Clamp(at, Margin + half, most) - at, Hold - half, half - Hold);
    _sheet->SetAnchoredPosition({aside, _sheet->AnchoredPosition().y});

    float lift = 0, low = -rect->Size().y / 2;
    if (Hero::IsThere()) {
        Vector2 size = Plate * (Screen::Width() / CanvasScaler::Portrait.x / unit);
        Vector2 plate = (canvas->WorldToScreen(Hero::Get()->GetWorldPos_ForHUDShow()) - middle) * (1 / unit); // its lower edge
        bool isBeside = std::abs(plate.x - aside) > half + size.x / 2;
        if (!isBeside && plate.y + size.y > low && plate.y < -low) lift = plate.y + size.y - low;
    }
    _lift = MoveTowards(_lift, std::min(lift, MostLift), LiftSpeed * Time::DeltaTime());
    rect->SetAnchoredPosition({0, _lift});
    auto* group = GetComponent<CanvasGroup>();
    group->SetAlpha(MoveTowards(group->Alpha(), lift > MostLift ? 0 : 1, FadeSpeed * Time::DeltaTime()));
}

} // namespace Vantrel
