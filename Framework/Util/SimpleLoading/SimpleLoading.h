#pragma once
#include "Engine/Canvas/Widgets.h"
#include "Engine/Resources/Resources.h"
#include <functional>

namespace Quorvel {

ENUM(EPartsOfScreenIconDirectingStyle, Rotation = 0, HeartBeat = 1)

class SimpleLoadingSettings : public Engine::Asset {
public:
    struct FullOfScreen {
        Engine::Color DimdColor = Engine::Color::Black;
        Engine::Ref<Engine::Sprite> Thumbnail; // or none
        float Duration_show = 0.25f, Duration_hide = 0.25f;
        FIELDS(FullOfScreen, void, DimdColor, Thumbnail, Duration_show, Duration_hide)
    };
    struct PartsOfScreen {
        Engine::Color DimdColor{0, 0, 0, 0};
        Engine::Ref<Engine::Sprite> LoadingIcon; // none: the template's
        EPartsOfScreenIconDirectingStyle DirectingStyle = EPartsOfScreenIconDirectingStyle::Rotation;
        float DirectingSpeed = 1; // turns a second
        FIELDS(PartsOfScreen, void, DimdColor, LoadingIcon, DirectingStyle, DirectingSpeed)
    };
    static constexpr std::string_view SettingsPath = "Quorvel/SimpleLoadingSettings";

    const FullOfScreen& FullOfScreenInfo() const { return _fullOfScreen; }
    const PartsOfScreen& PartsOfScreenInfo() const { return _partsOfScreen; }

private:
    FullOfScreen _fullOfScreen;
    PartsOfScreen _partsOfScreen;
    FIELDS(SimpleLoadingSettings, Engine::Asset, _fullOfScreen, _partsOfScreen)
};

// Something to look at while the game waits: a cover over everything, or a small sign that turns. Only one of them at a time.
// Every callback comes exactly once: at the end of its fade, when another show or hide interrupts it, or at once if there is nothing to do.
class SimpleLoading {
public:
    static void ShowFullOfScreen(std::function<void()> done = nullptr);
    static void HideFullOfScreen(std::function<void()> done = nullptr);
    static void ShowPartsOfScreen();
    static void HidePartsOfScreen();
    static bool IsVisibleFullOfScreen();
    static bool IsVisiblePartsOfScreen();

private:
    static class SimpleLoadingView* Init();
};

class SimpleLoadingView : public Engine::Component {
public:
    struct ScreenInfo {
        Engine::Ref<Engine::SceneObject> Self;
        Engine::Ref<Engine::CanvasGroup> CanvasGroup;
        Engine::Ref<Engine::Image> Dimd, Thumbnail;
        Engine::Ref<Engine::RectTransform> ThumbnailRtf;
        FIELDS(ScreenInfo, void, Self, CanvasGroup, Dimd, Thumbnail, ThumbnailRtf)
    };

    void Init(SimpleLoadingSettings* settings); // or none
    void ShowFullOfScreen(std::function<void()> done);
    void HideFullOfScreen(std::function<void()> done);
    void ShowPartsOfScreen();
    void HidePartsOfScreen();
    bool IsVisibleFullOfScreen() const { return _isVisibleFullOfScreen; }
    bool IsVisiblePartsOfScreen() const { return _isVisiblePartsOfScreen; }

private:
    void StartFade(bool show, float duration, std::function<void()> done);
    Engine::Routine Co_ChangeFullScreenAlpha(bool show, float duration);
    Engine::Routine Co_PlayIcon(EPartsOfScreenIconDirectingStyle style, float speed);

    ScreenInfo _fullOfScreen, _partsOfScreen;
    Engine::Ref<SimpleLoadingSettings> _settings;
    std::function<void()> _doneCallback_fullOfScreen;
    Engine::RoutineHandle _coFullOfScreen, _coPartsOfScreen;
    float _rotZ_partsOfScreenIcon = 0;
    bool _isVisibleFullOfScreen = false, _isVisiblePartsOfScreen = false;
    FIELDS(SimpleLoadingView, void, _fullOfScreen, _partsOfScreen)
};

} // namespace Quorvel
