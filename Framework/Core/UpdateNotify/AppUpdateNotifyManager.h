#pragma once
#include "AppUpdateNotifyPopupView_Base.h"
#include "Engine/Core/PerRun.h"
#include <functional>
#include <string>

namespace Quorvel {

class AppUpdateNotifyPopupView;

// Tells the player, in his language, that a feature needs a newer app.
class AppUpdateNotifyManager {
public:
    enum class EResult { Update = 0, NotNow = 1, FailedToShow = 2, AlreadyShowing = 3 };
    using Callback = std::function<void(EResult)>;
    static constexpr const char* VIEW_PREFAB_PATH = "AppUpdateNotify/AppUpdateNotifyPopupView";

    static void ShowPopup(Callback onHide);
    static void Hide();                                          // forgets that it is shown; the view stays
    static inline Engine::RunValue<bool> IsVisiblePopup = false; // set by who wants no second one

private:
    static inline Engine::Ref<AppUpdateNotifyPopupView> _view;
};

class AppUpdateNotifyPopupView : public AppUpdateNotifyPopupView_Base {
public:
    using EResult = AppUpdateNotifyManager::EResult;

    void Show(AppUpdateNotifyManager::Callback onHide);
    void Hide() { Hide(EResult::NotNow); }
    void OnButtonEvent(Engine::Button* button) override;

private:
    struct LocalizeText {
        int language;
        const char *Title, *Message, *Update, *NotNow;
    };
    static const LocalizeText _textSet[];
    bool FillTexts();
    void Hide(EResult result);

    AppUpdateNotifyManager::Callback _onHideCallback;
    bool _lockedButtons = false;
};

} // namespace Quorvel
