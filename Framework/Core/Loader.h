#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Core/Event.h"
#include "Engine/Core/PerRun.h"

namespace Quorvel {

using namespace Engine;

struct LogoInfo {
    Ref<RectTransform> _rtfSelf;
    Ref<Animator> _animator; // plays "Logo"
    Ref<Image> _mainLogo;
    std::vector<Ref<Image>> _subLogos;
    FIELDS(LogoInfo, void, _rtfSelf, _animator, _mainLogo, _subLogos)
};
struct LogoQuorvelOnly {
    Ref<CanvasGroup> _canvasGroup;
    LogoInfo _quorvel;
    FIELDS(LogoQuorvelOnly, void, _canvasGroup, _quorvel)
};
struct LogoWithPartner {
    Ref<CanvasGroup> _canvasGroup;
    LogoInfo _quorvel, _partner;
    FIELDS(LogoWithPartner, void, _canvasGroup, _quorvel, _partner)
};

// The loading screen: the logo, a tip, and a gauge that fills while the app starts. It stays on top of the next scenes until it is done.
class Loader : public Component {
public:
    static inline RunValue<int32_t> NextSceneIdx = 1;
    static bool IsDone() { return _isDone; }
    static void Skip() { _isDone = true; }   // for starts without it
    static inline RunEvent<> OnLoadComplete; // once
    static void ShowAppOpenAdIfAvailable() {}

    void OnEnable() override;
    void Update() override; // three fingers on a development build open the test of adverts
    void Start() override;
    void OnDisable() override;

private:
    Routine Co_Start();
    Routine CO_Loading(Ref<CanvasGroup> logos, std::vector<Ref<Animator>> animators);
    void ShowTip();
    void UpdateGauge(float loadingTimer);
    void AfterProc();

    static constexpr float LoadingTime = 5, AdLoadTime = 7;

    Ref<CanvasScaler> _canvasScaler;
    Ref<RectTransform> _bgRtf, _loadingGauge;
    Ref<SceneObject> _bar;
    Ref<Image> _loadingMessage;
    std::vector<Ref<Sprite>> _loadingMessageSprites, _loadingMessageSprites_kr, _loadingMessageSprites_jp;
    LogoQuorvelOnly _logoQuorvelOnly;
    LogoWithPartner _logoWithParnter;
    Vector2 _gaugeStart, _gaugeEnd;

    static inline RunValue<bool> _isDone = false;

    FIELDS(Loader, void, _canvasScaler, _bgRtf, _loadingGauge, _bar, _loadingMessage, _loadingMessageSprites, _loadingMessageSprites_kr,
           _loadingMessageSprites_jp, _logoQuorvelOnly, _logoWithParnter)
};

// Scenes by the numbers under which the build lists them.
const char* SceneNameOf(int32_t index);

} // namespace Quorvel
