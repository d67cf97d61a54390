#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Controls.h"
#include "Game/ProgressView/ProgressView.h"
#include "Game/Types/Names.h"
#include "UIMenuButton_Base.h"
#include "UI_MenuButton_Portal_Base.h"
#include <functional>

namespace Vantrel {

ENUM(E_LobbySideMenuButtonType, Ability = 0, Weapon = 1, Gacha = 2, Costume = 3, Shop = 4)

// One door of the lobby, with a lock in its place until it opens, and marks that tell what is worth a look.
class UIMenuButton : public UIMenuButton_Base {
public:
    void Init(std::function<void(Button*)> onClick); // hears taps on the door and on its lock

    E_LobbySideMenuButtonType GetMenuType() const { return _buttontype; }
    Button* GetButton() const { return BTN_Click.Get(); }
    Button* GetLockButton() const { return BTN_Lock.Get(); }
    bool IsLock() const { return BTN_Lock->GetObject()->IsActive(); }
    void SetIsLock(bool isLock);
    void SetIsEnableClick(bool isEnabled) { GetComponent<CanvasGroup>()->SetInteractable(isEnabled); } // for a moment

    void SetIsNew(bool isOn) { GO_New->SetActive(isOn); }
    bool IsRecommend() const { return GO_IsRecommend->IsActive(); }
    void SetIsRecommend(bool isOn) { GO_IsRecommend->SetActive(isOn); }
    void SetIsUpgradable(bool isOn) { GO_Upgradable->SetActive(isOn); }
    void SetIsSpecialUpgradable(bool isOn) { GO_SpecialUpgradable->SetActive(isOn); }
    void SetIsMergeable(bool isOn) { GO_New_Merge->SetActive(isOn); }

    Vector3 GetIconFxEndPosition() const { return _iconFxPos->Position(); } // where the icon of a newly opened door lands
    Vector3 GetIconFxEndScale() const { return _iconFxPos->LocalScale(); }
    Vector3 GetLockToastPos() const { return GO_LockToastPos->Position(); }

    void OnButtonEvent(Button* button) override;

private:
    E_LobbySideMenuButtonType _buttontype{};
    Ref<SceneObject> _iconFxPos;
    Ref<Image> _icon;
    FIELDS(UIMenuButton, UIMenuButton_Base, _buttontype, _iconFxPos, _icon)
    std::function<void(Button*)> _onClick;
};

// Brings the hero home at once; then it rests for a while and tells how long.
class UI_MenuButton_Portal : public UI_MenuButton_Portal_Base {
public:
    void Init();
    void Release() {}

    bool Visible() const { return GetObject()->IsActive(); }
    void SetVisible(bool isVisible) { GetObject()->SetActive(isVisible); }
    bool IsPortalCooltimeReady() const { return _isPortalCooltimeReady; }
    void UpdatePortalEnable();
    void RefreshUI();

    void Update() override;
    void OnButtonEvent(Button* button) override;

private:
    Ref<Halvet::ProgressView> _progressView;
    Ref<Animator> _anim;
    FIELDS(UI_MenuButton_Portal, UI_MenuButton_Portal_Base, _progressView, _anim)
    bool _isPortalCooltimeReady = false;
};

} // namespace Vantrel
