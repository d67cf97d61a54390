/*
 * Fades a black image in or out over the screen. Both starters activate the view and then run the
 * same routine, which differs only in its direction and in whether the view is hidden at the end.
 * After a fade out the image stays opaque and active, which is what IsDark looks for.
 */
#include "Game/UI/FadeOutView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Time.h"
#include "Game/Common/ViewManager.h"

namespace Vantrel {

COMPONENT(FadeOutView)

void FadeOutView::Init() {
    IMG_BgBlack->GetObject()->SetActive(true);
    Hide();
}
void FadeOutView::Release() { Destroy(GetObject()); }
void FadeOutView::Show(std::function<void()>, const Args&) { GetObject()->SetActive(true); }
void FadeOutView::Hide() {
    if (GetObject()->IsActive()) GetObject()->SetActive(false);
}

void FadeOutView::StartFadeOut(float duration, std::function<void()> onFinish, bool blockTouch) {
    Show(nullptr, {});
    StartRoutine(CO_Fade(false, duration, std::move(onFinish), blockTouch));
}
void FadeOutView::StartFadeIn(float duration, std::function<void()> onFinish, bool blockTouch) {
    Show(nullptr, {});
    StartRoutine(CO_Fade(true, duration, std::move(onFinish), blockTouch));
}

bool FadeOutView::IsDark() {
    auto* view = ViewManager::GetView<FadeOutView>();
    return view && view->GetObject()->IsActiveInHierarchy() && view->IMG_BgBlack->Alpha() > 0.9f;
}

Routine FadeOutView::CO_Fade(bool isFadeIn, float duration, std::function<void()> onFinish, bool blockTouch) {
    IMG_BgBlack->SetReceivesTouches(blockTouch);
    // Lifting the black runs from 1 to 0; halfway through the duration the alpha is 0.5 either
    // way.
    float start = isFadeIn ? 1.f : 0.f, end = 1 - start;
    IMG_BgBlack->SetAlpha(start);
    for (float timer = 0; timer < duration; timer += Time::DeltaTime()) {
        IMG_BgBlack->SetAlpha(start + timer / duration * (end - start));
        co_await NextFrame();
    }
    // The loop stops short of the end value, and a duration of 0 skips it, so the end is set here.
    IMG_BgBlack->SetAlpha(end);
    if (onFinish) onFinish();
    if (isFadeIn) Hide();
}

} // namespace Vantrel
