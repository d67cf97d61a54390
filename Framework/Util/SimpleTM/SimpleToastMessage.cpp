/*
 * Plays toasts on a single copy of a template, made at the first need and kept across scenes. Show
 * and SetFont first call Init, which loads the settings, copies the template and hands the
 * settings to the view; the item view then plays each toast as a routine. Settings and view are
 * shared through run.
 */
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Resources/Template.h"

using namespace Engine;

namespace Quorvel {

SETTINGS(SimpleToastMessageSettings)
COMPONENT(SimpleToastMessageItemView)
COMPONENT(SimpleToastMessageView)

struct SimpleToastMessageRun {
    Ref<SimpleToastMessageSettings> settings;
    Ref<SimpleToastMessageView> view;
};
static PerRun<SimpleToastMessageRun> run;

void SimpleToastMessage::Init() {
    // Settings that failed to load are tried again at the next call. Once they are there this
    // returns early, even if the template failed, so callers test view themselves.
    if (run->settings) return;
    run->settings = Resources::Load<SimpleToastMessageSettings>("Quorvel/SimpleToastMessageSettings");
    if (!run->settings) return Log::Error("[SimpleToastMessage.Init] 셋팅 파일을 로드하지 못했습니다.");
    auto* original = Resources::Load<SimpleToastMessageView>("SimpleToastMessageView");
    if (!original) return Log::Error("[SimpleToastMessage.Init] 토스트 팝업 프리팹을 로드하지 못했습니다.");
    run->view = Copy(original);
    Scene::Keep(run->view->GetObject());
    run->view->Init(*run->settings);
    run->view->SetSortingOrder(run->settings->SortingOrder());
}
void SimpleToastMessage::Show(const std::string& message, std::function<void()> doneCallback) {
    if (message.empty()) return;
    Init();
    if (run->view) run->view->ItemView()->Show(message, std::move(doneCallback));
}
void SimpleToastMessage::SetFont(const std::string& style) {
    Init();
    if (run->view) run->view->ItemView()->SetFont(style);
}

void SimpleToastMessageView::Init(const SimpleToastMessageSettings& settings) {
    // Remembers the template's position from the first call, so that a second Init doesn't add up
    // offsets: 100 with an offset of 20 gives 120 again, not 140.
    if (!_orgAlignPos) _orgAlignPos = _rtfAlign->AnchoredPosition();
    _rtfAlign->SetAnchoredPosition(*_orgAlignPos + settings.PositionOffset());
    _itemView->Init(settings.BgSprite(), settings.BgColor(), settings.FontAsset());
}
void SimpleToastMessageView::SetSortingOrder(int order) {
    if (!_canvas) _canvas = GetComponent<Canvas>();
    if (_canvas) _canvas->SetSortingOrder(order);
}

void SimpleToastMessageItemView::Init(Sprite* sprite, const Color& color, const std::string& font) {
    if (sprite) _imageBg->SetSprite(sprite);
    _imageBg->SetColor(color);
    if (!font.empty()) SetFont(font);
    _canvasGroup->SetAlpha(0);
}
void SimpleToastMessageItemView::SetFont(const std::string& style) { _tmpMessage->SetStyle(style); }

void SimpleToastMessageItemView::Show(const std::string& message, std::function<void()> doneCallback) {
    _tmpMessage->SetText(message);
    // Two routines would both set position and alpha, so the old one stops first; its callback, at
    // the routine's end, is then not reached.
    _coShow.Stop();
    _coShow = StartRoutine(Co_Show(std::move(doneCallback)));
}

Routine SimpleToastMessageItemView::Co_Show(std::function<void()> doneCallback) {
    constexpr float slideTime = 0.25f, holdTime = 2;
    constexpr Vector2 below{0, 0}, rest{0, 50}, above{0, 120};
    // At a curve value of 0.5 the way in is at a y of 25 and the way out at 85.
    auto place = [this](Vector2 from, Vector2 to, float share) {
        _rtfSelf->SetAnchoredPosition(LerpUnclamped(from, to, Clamp01(_curve.Evaluate(share))));
    };
    for (float timer = 0; timer < slideTime; timer += Time::DeltaTime()) {
        place(below, rest, timer / slideTime);
        _canvasGroup->SetAlpha(timer / slideTime);
        co_await NextFrame();
    }
    // The loop's last round falls short of the end, for instance at 0.24 of 0.25 seconds with an
    // alpha of 0.96, so the resting pose is set outright.
    _rtfSelf->SetAnchoredPosition(rest);
    _canvasGroup->SetAlpha(1);
    co_await Seconds(holdTime);
    for (float timer = 0; timer < slideTime; timer += Time::DeltaTime()) {
        place(rest, above, timer / slideTime);
        _canvasGroup->SetAlpha(1 - timer / slideTime);
        co_await NextFrame();
    }
    _rtfSelf->SetAnchoredPosition(above);
    _canvasGroup->SetAlpha(0);
    if (doneCallback) doneCallback();
}

} // namespace Quorvel
