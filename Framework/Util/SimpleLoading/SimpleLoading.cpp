/*
 * Shows two kinds of waiting display: a cover that fades over the full screen, and a small sign
 * with a moving icon. The static functions of SimpleLoading create the view on first use and pass
 * calls on to it. The view keeps a flag for each display and lets the cover take precedence:
 * showing it hides the sign, and the sign can't be shown while the cover is up. A fade runs as a
 * routine and calls back when it ends or is replaced by another.
 */
#include "Framework/Util/SimpleLoading/SimpleLoading.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Resources/Template.h"
#include <cmath>

using namespace Engine;

namespace Quorvel {

SETTINGS(SimpleLoadingSettings)
COMPONENT(SimpleLoadingView)

struct SimpleLoadingRun {
    Ref<SimpleLoadingSettings> settings;
    Ref<SimpleLoadingView> view;
};
static PerRun<SimpleLoadingRun> run;

static void Call(std::function<void()> callback) { // by value: it may start the next wait
    if (callback) callback();
}

SimpleLoadingView* SimpleLoading::Init() {
    // Missing settings are logged but do not stop the view, which then fades in 0.25 seconds and
    // leaves the icon still. The load is tried again on the next call.
    if (!run->settings) {
        run->settings = Resources::Load<SimpleLoadingSettings>(SimpleLoadingSettings::SettingsPath);
        if (!run->settings) Log::Error("[SimpleLoading.InitSettings] 셋팅 파일을 로드하지 못했습니다.");
    }
    if (run->view) return run->view.Get();
    auto* original = Resources::Load<SimpleLoadingView>("SimpleLoadingView");
    if (!original) {
        Log::Error("[SimpleLoading.InitView] 뷰 프리팹을 로드하지 못했습니다.");
        return nullptr;
    }
    run->view = Copy(original);
    Scene::Keep(run->view->GetObject());
    run->view->Init(run->settings.Get());
    return run->view.Get();
}

void SimpleLoading::ShowFullOfScreen(std::function<void()> done) {
    // The callback runs even when there is no view, so a caller that waits for it can go on.
    if (auto* view = Init())
        view->ShowFullOfScreen(std::move(done));
    else
        Call(done);
}
void SimpleLoading::HideFullOfScreen(std::function<void()> done) {
    if (auto* view = Init())
        view->HideFullOfScreen(std::move(done));
    else
        Call(done);
}
void SimpleLoading::ShowPartsOfScreen() {
    if (auto* view = Init()) view->ShowPartsOfScreen();
}
void SimpleLoading::HidePartsOfScreen() {
    if (auto* view = Init()) view->HidePartsOfScreen();
}
bool SimpleLoading::IsVisibleFullOfScreen() {
    // Asking creates the view too, if there is none yet.
    auto* view = Init();
    return view && view->IsVisibleFullOfScreen();
}
bool SimpleLoading::IsVisiblePartsOfScreen() {
    auto* view = Init();
    return view && view->IsVisiblePartsOfScreen();
}

void SimpleLoadingView::Init(SimpleLoadingSettings* settings) {
    _settings = settings;
    // A fade starts from the current alpha, so the first one has to find 0 here.
    _fullOfScreen.CanvasGroup->SetAlpha(0);
    if (settings) {
        auto& full = settings->FullOfScreenInfo();
        auto& parts = settings->PartsOfScreenInfo();
        if (full.Thumbnail) _fullOfScreen.Thumbnail->SetSprite(full.Thumbnail.Get());
        // Without a picture its object is turned off, and the cover consists of its colour.
        _fullOfScreen.Thumbnail->GetObject()->SetActive(bool(full.Thumbnail));
        _fullOfScreen.Dimd->SetColor(full.DimdColor);
        _partsOfScreen.Dimd->SetColor(parts.DimdColor);
        if (parts.LoadingIcon) _partsOfScreen.Thumbnail->SetSprite(parts.LoadingIcon.Get());
    }
    _fullOfScreen.Self->SetActive(false);
    _partsOfScreen.Self->SetActive(false);
}

// ---- The cover

void SimpleLoadingView::ShowFullOfScreen(std::function<void()> done) {
    // Has to come before the flag of the cover is set, because HidePartsOfScreen does nothing
    // while the cover is up.
    if (_isVisiblePartsOfScreen) HidePartsOfScreen();
    // The flag changes when a fade starts, not when it ends, so a repeated request during the fade
    // calls back at once.
    if (_isVisibleFullOfScreen) return Call(done);
    _isVisibleFullOfScreen = true;
    StartFade(true, _settings ? _settings->FullOfScreenInfo().Duration_show : 0.25f, std::move(done));
}
void SimpleLoadingView::HideFullOfScreen(std::function<void()> done) {
    if (!_isVisibleFullOfScreen) return Call(done);
    _isVisibleFullOfScreen = false;
    StartFade(false, _settings ? _settings->FullOfScreenInfo().Duration_hide : 0.25f, std::move(done));
}
void SimpleLoadingView::StartFade(bool show, float duration, std::function<void()> done) {
    // A fade that is cut short still calls back, so whoever waited for it is not left hanging.
    if (_coFullOfScreen.IsRunning()) {
        _coFullOfScreen.Stop();
        Call(std::exchange(_doneCallback_fullOfScreen, nullptr));
    }
    _doneCallback_fullOfScreen = std::move(done);
    _fullOfScreen.Self->SetActive(true);
    _coFullOfScreen = StartRoutine(Co_ChangeFullScreenAlpha(show, duration));
}
Routine SimpleLoadingView::Co_ChangeFullScreenAlpha(bool show, float duration) {
    // Starts from the present alpha, so a reversed fade does not jump: hidden at 0.4 over 0.25
    // seconds, it is at 0.4 + 0.4 * (0 - 0.4) = 0.24 after 0.1 seconds.
    float start = _fullOfScreen.CanvasGroup->Alpha(), end = show ? 1.f : 0.f;
    // A duration of 0 skips the loop, and with it the division, and goes straight to the end
    // value.
    for (float timer = 0; timer < duration; timer += Time::DeltaTime()) {
        _fullOfScreen.CanvasGroup->SetAlpha(start + timer / duration * (end - start));
        co_await NextFrame();
    }
    // The loop ends without having set the full value, so it is set here.
    _fullOfScreen.CanvasGroup->SetAlpha(end);
    if (!show) _fullOfScreen.Self->SetActive(false);
    // The slot is emptied before the call, so a callback that starts the next fade can store its
    // own there without it being cleared afterwards.
    Call(std::exchange(_doneCallback_fullOfScreen, nullptr));
}

// ---- The small sign

void SimpleLoadingView::ShowPartsOfScreen() {
    if (_isVisibleFullOfScreen || _isVisiblePartsOfScreen) return;
    _isVisiblePartsOfScreen = true;
    _partsOfScreen.Self->SetActive(true);
    _rotZ_partsOfScreenIcon = 0;
    // Hiding stops the routine in the middle of a movement, so the icon may still be turned or
    // enlarged from last time.
    if (_partsOfScreen.ThumbnailRtf) {
        _partsOfScreen.ThumbnailRtf->GetObject()->SetLocalScale(1);
        _partsOfScreen.ThumbnailRtf->GetObject()->SetLocalEulerAngles({});
    }
    if (!_settings) return;
    auto& info = _settings->PartsOfScreenInfo();
    _coPartsOfScreen = StartRoutine(Co_PlayIcon(info.DirectingStyle, info.DirectingSpeed));
}
void SimpleLoadingView::HidePartsOfScreen() {
    if (_isVisibleFullOfScreen || !_isVisiblePartsOfScreen) return;
    _isVisiblePartsOfScreen = false;
    _coPartsOfScreen.Stop();
    _partsOfScreen.Self->SetActive(false);
}
Routine SimpleLoadingView::Co_PlayIcon(EPartsOfScreenIconDirectingStyle style, float speed) {
    if (!_partsOfScreen.ThumbnailRtf) co_return;
    // Has no end of its own; HidePartsOfScreen stops it.
    for (double time = 0;; time += Time::DeltaTime()) {
        SceneObject* icon = _partsOfScreen.ThumbnailRtf->GetObject();
        // The speed counts turns or pulse cycles per second. At speed 1 the pulse peaks at a scale
        // of 1.12 after 0.125 and 0.625 seconds, and rests at 1 from 0.25 to 0.5 and from 0.75 to
        // 1.
        if (style == EPartsOfScreenIconDirectingStyle::Rotation) {
            // The remainder keeps the angle small however long the wait: -350 less 18 degrees is
            // -368, which becomes -8.
            _rotZ_partsOfScreenIcon = std::fmod(_rotZ_partsOfScreenIcon - Time::DeltaTime() * speed * 360, 360.f);
            icon->SetLocalEulerAngles({0, 0, _rotZ_partsOfScreenIcon});
        } else // two beats and a rest
            icon->SetLocalScale(1 + 0.12f * float(std::max(0., std::sin(time * speed * 4 * Pi)) * (std::fmod(time * speed, 1.) < 0.75)));
        co_await NextFrame();
    }
}

} // namespace Quorvel
