#pragma once
#include "Engine/Math/Curve.h"
#include "Game/Common/IViewBase.h"
#include "Game/Types/ItemFormFillInfo.h"
#include "Game/Types/OnBoardingTypes.h"
#include "Game/Types/StackableItemType.h"
#include "Game/UI/UIMenuButton.h"
#include "LobbySideMenuButtons_Base.h"
#include <array>

namespace Vantrel {

class ItemForm;

// The lobby's menu: five doors (abilities, weapons, the smithy's draw, costumes, shop) and the small buttons at the side. A door is locked
// until the tutorial opens it, and marked while something waits behind it. Screens hide the menu and show it again when they close.
class LobbySideMenuButtons : public LobbySideMenuButtons_Base, public IViewBase {
public:
    static constexpr int32_t OPEN_NO_ADS_QUEST_ID = 27;
    static constexpr int SORTING_ORDER_LOBBY_MAIN = 1;
    static constexpr const char* PATH_CHESTICON = "UserCurrency/Icons/";

    void Init() override;
    void Release() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Show() { Show(nullptr, {}); }
    void Hide() override;
    void OnButtonEvent(Button* button) override;

    void RefreshUI();                                                // locks and marks
    void PutIn(const ItemFormFillInfo& info, bool isReward = false); // a card that goes into the bag
    void UpdateVisibleSmithy(bool isOpen);
    void ShowOnboarding();
    void EnableClickMenuButtons(bool enable);
    bool CanFocusButtonShop() const;
    bool VisibleReturnHomeBtn() const { return _UIMenuButton_Portal->Visible(); }
    void SetVisibleReturnHomeBtn(bool isVisible) { _UIMenuButton_Portal->SetVisible(isVisible); }
    void ShowChestDropButton(int32_t chestID); // -1: with the icon it has
    void HideChestDropButton() { GO_ChestDrop->SetActive(false); }

    // A door that opens: its icon comes up in the middle and flies to its place.
    void OpenAnim(E_LobbySideMenuButtonType buttonType, const Vector3& endPos, const Vector3& endScale);
    void HideOpenFx();
    bool IsPlayingFx() const { return _openContentsCor.IsRunning(); }
    // A draw: the smith strikes, and what he made is looked at or put away.
    void OpenGacha(const ItemFormFillInfo& itemFormFillInfo);
    bool IsPlayingGachaFx() const { return _openGachaCor.IsRunning(); }

private:
    struct OpenIconInfo {
        SceneObject* FxIcon;
        SceneObject* MoveIcon;
        const char* OpenText;
    };

    void Listen(bool isOn);
    UIMenuButton* Find(E_LobbySideMenuButtonType type) const;
    void OnShowOnboarding(E_TutoProgress step);
    void OnChangeOnboardingFlag(E_OnboardingFlag flag, bool onoff);
    void OnActiveNoAds(int32_t questGroupId);
    void OnAvaiableProductInShop(bool isAvailable);
    void RefreshCurrency(E_StackableItemType stackableItemType, int64_t amount);
    void UpdateGachaAvailable(E_StackableItemType type, int64_t amount);
    void UpdateVisibleReturnHome(float);
    void RefreshRedDot_Ability();
    void RefreshRedDot_Weapon();
    void OnOpenWeaponWork(bool) { RefreshRedDot_Weapon(); }
    void RefreshWeaponUpgradable();
    void RefreshRedDot_Shop();
    void OnAcquireWeapon(const std::shared_ptr<WeaponStatus>&);
    Routine Co_NewWeapon();
    void OpenDoor(E_LobbySideMenuButtonType type, bool isShow, bool isPlayed);
    void UpdateVisible_UI_Ability(bool isShow);
    void UpdateVisible_UI_WeaponInventory(bool isShow);
    void UpdateVisible_UI_Gacha(bool isShow);
    void UpdateVisible_UI_Costume(bool isShow);
    void UpdateVisible_UI_Shop(bool isShow);
    void UpdateVisible_UI_Minimap(bool isShow);
    void UpdateVisible_UI_NoAds(bool isOpen);
    void UpdateVisible_UI_NoAds() { UpdateVisible_UI_NoAds(true); }

    void Enter(E_LobbySideMenuButtonType type); // what lies behind a door
    void Draw();
    Routine PlayOpenFx(E_LobbySideMenuButtonType buttonType, Vector3 endPos, Vector3 endScale);
    Routine MoveIconFx(Vector3 endPos, Vector3 endScale);
    Routine OpenGachaFx(ItemFormFillInfo info);

    std::vector<Ref<UIMenuButton>> _uIMenuButtons; // ability, weapon, draw, costume, shop
    Ref<UI_MenuButton_Portal> _UIMenuButton_Portal;
    Ref<SceneObject> _costumeOnboardingUIArrow, _upgradeSmithy, _mergeable, _gachaBtnBG_On, _gachaBtnBG_Off;
    Ref<Button> _upgradeSmithyBtn, _mergeableBtn;
    Ref<Image> _ticketIcon;
    Ref<Text> _ticketValue;
    Ref<SceneObject> _openFxIcon;
    Ref<CanvasGroup> _gachaMoveIconCanvasGroup;
    Curve _moveCurve, _scaleCurve, _gachaMoveIconAlphaCurve;
    float _iconMoveTime = 0.8f, _middleMoveRatio = -0.5f, _middleScale = 4.5f;
    Ref<Animator> _gachaAnim, _putWeaponInAnim;
    Ref<ItemForm> _gachaItemForm, _putInItemForm;
    std::vector<Ref<SceneObject>> _weaponAppearFXs; // by rarity, from the first one on
    FIELDS(LobbySideMenuButtons, LobbySideMenuButtons_Base, _uIMenuButtons, _UIMenuButton_Portal, _costumeOnboardingUIArrow, _upgradeSmithy,
           _mergeable, _gachaBtnBG_On, _gachaBtnBG_Off, _upgradeSmithyBtn, _mergeableBtn, _ticketIcon, _ticketValue, _openFxIcon,
           _gachaMoveIconCanvasGroup, _moveCurve, _scaleCurve, _gachaMoveIconAlphaCurve, _iconMoveTime, _middleMoveRatio, _middleScale,
           _gachaAnim, _putWeaponInAnim, _gachaItemForm, _putInItemForm, _weaponAppearFXs)

    std::array<OpenIconInfo, 5> _openIconInfos; // by the type of the door
    Vector3 _openFxIconStartPos;
    float _openFxStartScale = 1;
    RoutineHandle _openContentsCor, _openGachaCor, _newWeaponCor;
};

} // namespace Vantrel
