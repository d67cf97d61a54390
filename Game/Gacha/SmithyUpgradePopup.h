#pragma once
#include "Game/Building/BuildingUpgradeView.h"
#include "Game/Gacha/RarityRateForms.h"
#include "Game/ProgressView/ProgressView.h"
#include "Game/UserCurrency/WithPrices.h"
#include "RarityRateForm_Base.h"
#include "SmithyUpgradePopup_Base.h"

namespace Vantrel {

// How likely a rarity is now, and on the smithy's next level.
class RarityRateForm : public RarityRateForm_Base {
public:
    E_Rarity Rarity() const { return _rarity; }
    void SetRarity(E_Rarity rarity);
    void SetRate(float currentPercent, float nextPercent, bool isLevelUp); // lights up with a new level

private:
    E_Rarity _rarity{};
    Ref<Image> _gradeImg, _curBgImg;
    Ref<Text> _nameTxt, _curRateTxt, _nextRateTxt;
    Ref<SceneObject> _FX_LevelUp;
    Ref<Animator> _AMT_LevelUp;
    FIELDS(RarityRateForm, RarityRateForm_Base, _gradeImg, _curBgImg, _nameTxt, _curRateTxt, _nextRateTxt, _FX_LevelUp, _AMT_LevelUp)
};

// The smithy's level: draws earn it, the building's upgrade pays for it, and better weapons come of it. {building id}
class SmithyUpgradePopup : public WithPrices<SmithyUpgradePopup_Base>, public IViewBase {
public:
    void Init() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

private:
    void RefreshUI(bool isLevelUp);
    void ShowPrices() override;
    Routine Co_Refresh(bool isLevelUp);

    std::vector<Ref<RarityRateForm>> _rarityForms; // from Normal on
    Ref<RarityRateForm> _rarityForm_Material;
    Ref<Text> _curLevelTxt, _nextLevelTxt;
    Ref<Halvet::ProgressView> _expProgress;
    Ref<SceneObject> _FX_LevelUp;
    Ref<InfoPanel> _costPanel; // copied for each cost
    std::vector<Ref<InfoPanel>> _costPanels;
    BuildingUpgradeViewHelper _controller;
    RoutineHandle _co_LevelUp;
    CloseListeners _onClose;
    FIELDS(SmithyUpgradePopup, SmithyUpgradePopup_Base, _rarityForms, _rarityForm_Material, _curLevelTxt, _nextLevelTxt, _expProgress,
           _FX_LevelUp, _costPanel)
};

} // namespace Vantrel
