#pragma once
#include "Engine/Core/PerRun.h"
#include "Engine/Resources/Resources.h"
#include "UpdateNotifyPopupView_Base.h"
#include <functional>
#include <string>

namespace Quorvel {

class IUpdateNotifyPopupView;

// The same notice with a view of the game's own.
class UpdateNotifyHelper {
public:
    enum class EResult { Update = 1, NotNow = 2 };
    using Callback = std::function<void(EResult)>;

    static void ShowPopup(Callback onHide);
    static void HidePopup();
    static inline Engine::RunValue<bool> IsVisiblePopup = false; // set by who wants no second one

private:
    static bool TryLoadView();
    static inline Engine::Ref<IUpdateNotifyPopupView> _view;
};

class IUpdateNotifyPopupView {
public:
    virtual void Show(UpdateNotifyHelper::Callback onClose) = 0;
    virtual void Hide() = 0;

protected:
    virtual ~IUpdateNotifyPopupView() = default;
};

// Names the view's template.
class UpdateNotifySettings : public Engine::Asset {
public:
    static constexpr const char* SettingsPath = "Quorvel/UpdateNotifySettings";
    static UpdateNotifySettings* Load() { return Engine::Resources::Load<UpdateNotifySettings>(SettingsPath); }
    const std::string& ViewPrefabPath() const { return _viewPrefabPath; }

private:
    std::string _viewPrefabPath = "QV_UpdateNotifyPopup/UpdateNotifyPopupView";
    FIELDS(UpdateNotifySettings, Engine::Asset, _viewPrefabPath)
};

// The view for games that have none of their own.
class UpdateNotifyPopupView : public UpdateNotifyPopupView_Base, public IUpdateNotifyPopupView {
public:
    void Show(UpdateNotifyHelper::Callback onClose) override;
    void Hide() override { GetObject()->SetActive(false); }
    void OnButtonEvent(Engine::Button* button) override;

private:
    UpdateNotifyHelper::Callback _onClose;
};

} // namespace Quorvel
