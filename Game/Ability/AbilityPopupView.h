/*
 * Declares a popup that switches between an ability list and a special upgrade panel. Both opening
 * it and pressing a tab go through SelectTab, which records the choice in _tab, and then
 * ShowFrame, which acts on it. Tutorial progress is heard by two handlers with different
 * lifetimes: one for as long as the popup is shown, the other only while the ability list is open.
 */
#pragma once
#include "AbilityPopupView_Base.h"
#include "Game/Ability/AbilityListElement.h"
#include "Game/Ability/SpecialUpgradePanel.h"
#include "Game/Common/IViewBase.h"
#include "Game/OnBoarding/OnBoardingUIArrow_WithScroll.h"
#include "Game/Types/OnBoardingTypes.h"
#include "Game/UserCurrency/StackableItemHud.h"
#include "Game/UserCurrency/WithPrices.h"

namespace Vantrel {

// Where the hero grows: abilities level by level, and his special upgrades. Shown with the tab.
class AbilityPopupView : public WithPrices<AbilityPopupView_Base>, public IViewBase {
public:
    // Show also reads its argument as a plain number, so 0 and 1 have to keep their meaning.
    enum AbilityTabType { Ability = 0, Special = 1 };

    void Init() override;
    void Release() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

private:
    void SelectTab(AbilityTabType tab);
    void RefreshDots(); // on the other tab
    void ShowFrame();
    void ShowAbilityFrame();
    void LeaveAbilities();
    void RefreshAllUI();
    void ShowPrices() override;
    void RefreshHuds();
    void Listen(bool isOn);
    void CheckTuto_Special(E_TutoProgress step);
    void CheckTuto_Button(E_TutoProgress step);
    void GuideToAsked();
    AbilityListElement* Find(E_AbilityType type) const;

    Ref<Animator> _tabAbility, _tabSpecial;
    Ref<SceneObject> _dotAbility, _dotSpecial;
    std::vector<Ref<AbilityListElement>> _elements;
    std::vector<Ref<StackableItemHud>> _huds;
    Ref<ScrollRect> _scrollView;
    Ref<OnBoardingUIArrow_WithScroll> _guide;
    Ref<SpecialUpgradePanel> _specialPanel;
    FIELDS(AbilityPopupView, AbilityPopupView_Base, _tabAbility, _tabSpecial, _dotAbility, _dotSpecial, _elements, _huds, _scrollView,
           _guide, _specialPanel)
    AbilityTabType _tab = Ability;
    CloseListeners _onClose; // of each Show since it was hidden
    // Each flag mirrors whether its tutorial handler is registered, and is changed together with
    // it, so that none is added twice.
    bool _isListening = false, _isAbilityShown = false;
};

} // namespace Vantrel
