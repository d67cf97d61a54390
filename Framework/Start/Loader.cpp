/*
 * Runs the start screen from the first logo to the handover to the next scene. Start launches
 * Co_Start, which lays out the logos and then waits for CO_Loading to play them, fade them, wait
 * for App and an interstitial, and fill the gauge. Only then are the load listeners called,
 * _isDone set and the object destroyed. The routines advance frame by frame and share the gauge's
 * two end sizes, which CO_Loading must set before UpdateGauge is first called.
 */
#include "Framework/Core/Loader.h"
#include "Engine/Canvas/Touches.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Input/Input.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Text/Format.h"
#include "Framework/Ads/AdManager.h"
#include "Framework/Ads/AdTestUI.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/AnalyticsV3/AnalyticsManager.h"
#include "Framework/Core/App.h"
#include "Framework/Core/Performance/FirebasePerformance.h"
#include "Framework/Core/User.h"

namespace Quorvel {

COMPONENT(Loader)

const char* SceneNameOf(int32_t index) {
    // The index is clamped to the two names, so -3 gives "Loading" and 7 gives "SceneSelector".
    static const char* const names[] = {"Loading", "SceneSelector"};
    return names[Clamp(index, 0, 1)];
}

static void Tell(const char* function, std::string_view text) {
    Log::Info("[Quorvel.Loader." + std::string(function) + "] " + std::string(text));
}

void Loader::OnEnable() { Tell("OnEnable", "Enabled"); }
void Loader::OnDisable() { Tell("OnDisable", "Disabled"); }
void Loader::Update() {
    // Takes at least three simultaneous touches, and does nothing outside development builds.
    if (Input::Touches().size() > 2 && BuildSetting::IS_DEV()) AdTestUI::Create();
}
void Loader::Start() { StartRoutine(Co_Start()); }

Routine Loader::Co_Start() {
    FirebasePerformance::StartTrace("QV_Loader");
    Tell("Start", "Begin");
    // The object has to outlive its own scene, since CO_Loading starts the next scene's load and
    // goes on running afterwards. AfterProc destroys it in the end.
    Scene::Keep(GetObject());
    if (Screen::IsLandscape()) {
        if (_canvasScaler) _canvasScaler->SetReferenceResolution({1280, 720});
        if (_bgRtf) _bgRtf->SetSizeDelta({600, 1200});
        // Shifts a logo vertically from where it stands. The two calls below move the pair by 50
        // in opposite directions.
        auto move = [](LogoInfo& logo, float up) {
            if (logo._rtfSelf) logo._rtfSelf->SetAnchoredPosition(logo._rtfSelf->AnchoredPosition() + Vector2{0, up});
        };
        move(_logoWithParnter._quorvel, -50);
        move(_logoWithParnter._partner, 50);
    }

    Sprite* partner = BuildSetting::PartnerLogo();
    // The flag also serves as the alpha: true becomes 1 and false 0. A partner sprite therefore
    // selects the group with both logos, and none selects the single logo.
    auto show = [](Ref<CanvasGroup>& group, bool isShown) {
        if (!group) return;
        group->GetObject()->SetActive(isShown);
        group->SetAlpha(isShown);
    };
    show(_logoQuorvelOnly._canvasGroup, !partner);
    show(_logoWithParnter._canvasGroup, partner);
    std::vector<Ref<Animator>> animators = {partner ? _logoWithParnter._quorvel._animator : _logoQuorvelOnly._quorvel._animator};
    if (partner) {
        LogoInfo& logo = _logoWithParnter._partner;
        // A copy of the list, so adding the main logo here leaves _subLogos as it was.
        std::vector<Ref<Image>> images = logo._subLogos;
        images.push_back(logo._mainLogo);
        for (auto& image : images)
            if (image) {
                image->SetSprite(partner);
                image->SetNativeSize();
            }
        animators.push_back(logo._animator);
    }

    Tell("Start", "Proc Co_Loading");
    co_await CO_Loading(partner ? _logoWithParnter._canvasGroup : _logoQuorvelOnly._canvasGroup, animators);
    Tell("Start", "Invoke onload complete");
    OnLoadComplete();
    // Each listener is called for one load only. _isDone turns true after they have returned, so a
    // listener still sees it unset.
    OnLoadComplete.Clear();
    Tell("Start", "isDone TRUE");
    _isDone = true;
    FirebasePerformance::StopTrace("QV_Loader");
    AfterProc();
    Tell("Start", "End");
}

Routine Loader::CO_Loading(Ref<CanvasGroup> logos, std::vector<Ref<Animator>> animators) {
    Tell("CO_Loading", "Begin");
    if (_loadingGauge) {
        // The size set in the layout is the full gauge; the empty one has the same height and a
        // width of 15.
        _gaugeEnd = _loadingGauge->Size();
        _gaugeStart = {15, _gaugeEnd.y};
    }
    co_await NextFrame();
    Tell("CO_Loading", "Proc. UI Directing");
    for (auto& animator : animators)
        if (animator) animator->Play("Logo");
    co_await Seconds(1);

    Tell("CO_Loading", "Proc. UI Alpha Directing");
    // The log countdown uses unscaled time while the fade uses scaled time. At a time scale of 0
    // the fade stands still, yet a line still appears about every five seconds and shows why.
    float untilLog = 0;
    for (float faded = 0; faded <= 1; faded += Time::DeltaTime()) {
        if (untilLog <= 0) {
            untilLog += 5;
            Log::Info("[Quorvel.Loader.Co_Loading.DirectingWhile] timescale: {0}", Time::TimeScale());
        }
        if (logos) logos->SetAlpha(1 - faded);
        co_await NextFrame();
        untilLog -= Time::UnscaledDeltaTime();
    }

    Tell("CO_Loading", "Proc. Bar Show");
    if (_bar) _bar->SetActive(true);
    ShowTip();
    // The loop ends once faded passes 1, so the last alpha it set may still be slightly above 0.
    if (logos) logos->SetAlpha(0);
    float loadingTimer = LoadingTime, adLoadTimer = AdLoadTime;
    // Waiting for App uses up loadingTimer but not adLoadTimer, so the advert's own allowance is
    // still whole when its wait begins.
    while (!App::IsInitialized()) {
        loadingTimer -= Time::DeltaTime();
        UpdateGauge(loadingTimer);
        co_await NextFrame();
    }

    Touches::SetEnabled(false); // until the next scene stands
    if (auto load = Scene::Load(SceneNameOf(NextSceneIdx))) load->onCompleted = [] { Touches::SetEnabled(true); };
    Tell("CO_Loading", "Proc. AD_MONETIZATION");
    // Ends at the first of four events: adverts are removed, an interstitial is ready, or either
    // timer runs out.
    while (!User::NoAds() && !AdManager::IsInterstitialReady() && loadingTimer > 0 && adLoadTimer > 0) {
        loadingTimer -= Time::DeltaTime();
        adLoadTimer -= Time::DeltaTime();
        UpdateGauge(loadingTimer);
        co_await NextFrame();
    }
    Tell("CO_Loading", "Proc. finish timer");
    // Whatever time is left runs five times as fast, so 2 seconds remaining take about 0.4. The
    // gauge thus glides to its end instead of jumping.
    while (loadingTimer > 0) {
        loadingTimer -= 5 * Time::DeltaTime();
        UpdateGauge(loadingTimer);
        co_await NextFrame();
    }
    UpdateGauge(0);
    co_await NextFrame();
    Tell("CO_Loading", "End.");
}

void Loader::ShowTip() {
    if (!_loadingMessage) return;
    int language = App::Language();
    auto& sprites = language == int(SystemLanguage::Japanese) ? _loadingMessageSprites_jp
                    : language == int(SystemLanguage::Korean) ? _loadingMessageSprites_kr
                                                              : _loadingMessageSprites;
    // An empty list gives no sprite, and the message object is then hidden rather than shown with
    // an old picture.
    Sprite* sprite = sprites.empty() ? nullptr : sprites[size_t(Random::Range(0, int(sprites.size())))].Get();
    _loadingMessage->GetObject()->SetActive(sprite);
    if (sprite) _loadingMessage->SetSprite(sprite);
}
void Loader::UpdateGauge(float loadingTimer) {
    // The fraction grows as the timer falls: a full LoadingTime gives 0, half of it 0.5, and 0
    // gives the full size.
    if (_loadingGauge) _loadingGauge->SetSize(Lerp(_gaugeStart, _gaugeEnd, 1 - loadingTimer / LoadingTime));
}

void Loader::AfterProc() {
    AnalyticsManager::Instance().InitFirebaseUserProperties();
    Destroy(GetObject());
}

} // namespace Quorvel
