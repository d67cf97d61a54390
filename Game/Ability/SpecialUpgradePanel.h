#pragma once
#include "Engine/Math/Curve.h"
#include "Game/Ability/PlayerGradeForm.h"
#include "Game/Ability/SpecialListElement.h"
#include "SpecialUpgradePanel_Base.h"

namespace Vantrel {

// The second tab of the ability screen: the hero's grade, and the upgrades that lead to the next. It shows its own copies of grade and
// gauge, which run after the real ones as its effects play.
class SpecialUpgradePanel : public SpecialUpgradePanel_Base {
public:
    static constexpr const char* STACKABLE_HUD_PATH = "DivadaVadad/UI/StackableItemHUD_AbilityView";
    static constexpr const char* SPECIAL_ITEM_PATH = "DivadaVadad/UI/SpecialListElement";
    static constexpr E_StackableItemType HudTypes[] = {
        E_StackableItemType::Stackable_Gold,       E_StackableItemType::Stackable_SoulStone,  E_StackableItemType::Stackable_SoulStone2,
        E_StackableItemType::Stackable_SoulStone3, E_StackableItemType::Stackable_SoulStone4, E_StackableItemType::Stackable_SoulStone5};

    void Init() { GetObject()->SetActive(false); }
    void Release() { _specialListElements.clear(); }
    void Show();
    void Hide() { GetObject()->SetActive(false); }
    void OnEnable() override;
    void OnDisable() override;
    void OnButtonEvent(Button* button) override;
    SceneObject* GetMuscleUpgradeBtnTF() const; // for the tutorial's arrow; none when there is no such upgrade

private:
    void RefreshData();
    void RefreshSpecialFrameTop();
    void RefreshCostUI();
    void RefreshGradeStats();
    void RefreshCurrency(E_StackableItemType, int64_t) { RefreshCostUI(); }
    void ShowFull(bool isFull);

    void SuccessUpgradeSpecialGauge();
    Routine UpgradeSpecialGaugeCor(int32_t gauge);
    Routine PlayMaxUpgradeGauge();
    void UpgradeSpecialLevel();
    Routine UpgradeSpecialLevelCor(int32_t grade);

    Ref<PlayerGradeForm> _curPlayerGradeForm, _nextPlayerGradeForm;
    Ref<Image> _expSlider;
    Curve _expSliderCurve;
    float _lerpDuration = 0.2f;
    Ref<SceneObject> _stackableHudParent, _specialUpgradeItemParent;
    Ref<Animator> _animBtnUpgrade;
    FIELDS(SpecialUpgradePanel, SpecialUpgradePanel_Base, _curPlayerGradeForm, _nextPlayerGradeForm, _expSlider, _expSliderCurve,
           _lerpDuration, _stackableHudParent, _specialUpgradeItemParent, _animBtnUpgrade)
    std::vector<Ref<SpecialListElement>> _specialListElements;
    int32_t _curSpecialLevel = 1, _maxSpecialGauge = 1, _curSpecialGauge = 0;
    RoutineHandle _coSpecialUpgradeLevel, _coSpecialUpgradeGauge;
};

} // namespace Vantrel
