/*
 * Shows the smithy's level, its progress, the price of an upgrade and how the odds change with the
 * next level, and carries the upgrade out. Init gives the lines their rarities, which Co_Refresh
 * later reads back to look up the odds. Show and a successful upgrade both pass through RefreshUI,
 * which writes the texts and prices at once and leaves the odds to a routine, so that they can
 * appear one by one.
 */
#include "Game/Gacha/SmithyUpgradePopup.h"
#include "Engine/Canvas/Priced.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Text/Format.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Statics/LevelData.h"
#include "Game/UI/CardList.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/SmithyLevel.h"

namespace Vantrel {

COMPONENT(RarityRateForm)
COMPONENT(SmithyUpgradePopup)

// ---- One rarity

void RarityRateForm::SetRarity(E_Rarity rarity) {
    _rarity = rarity;
    ShowRarity(rarity, _nameTxt.Get(), _gradeImg.Get(), _curBgImg.Get());
}
void RarityRateForm::SetRate(float currentPercent, float nextPercent, bool isLevelUp) {
    _curRateTxt->SetText(Format("{0:f2}%", currentPercent));
    _nextRateTxt->SetText(Format("{0:f2}%", nextPercent));
    auto* config = SO_ConfigData::Instance();
    // Green marks a chance that grows; one that stays or falls is white.
    _nextRateTxt->SetColor(nextPercent > currentPercent ? config->Color_GreenEmphasis : config->Color_White);
    if (!isLevelUp) return;
    _FX_LevelUp->SetActive(true);
    _AMT_LevelUp->Play("SmithyLevelUp");
}

// ---- The window

void SmithyUpgradePopup::Init() {
    for (size_t i = 0; i < _rarityForms.size(); ++i) _rarityForms[i]->SetRarity(E_Rarity(i + 1));
    GetObject()->SetActive(false);
}

void SmithyUpgradePopup::Show(std::function<void()> onClose, const Args& datas) {
    // A refused Show leaves the window as it is and does not keep onClose.
    if (!_controller.TryShow(datas)) return;
    _onClose = std::move(onClose);
    GetObject()->SetActive(true);
    RefreshUI(false);
    const Vector3 overButton = BTN_LevelUp->GetObject()->Position() + Vector3(0, 0.5f, 0);
    _controller.SetInfoToastPosition(overButton);
    OnBoardingManager::HideUIArrow();
    if (OnBoardingManager::TutoProgress() == E_TutoProgress::UpgradeSmithyGacha)
        OnBoardingManager::SetUIArrow(E_TutoProgress::UpgradeSmithyGacha, overButton);
    SoundManager::PlaySfx("UI_Equip");
}
void SmithyUpgradePopup::Hide() {
    if (!GetObject()->IsActive()) return;
    GetObject()->SetActive(false);
    OnBoardingManager::HideUIArrow();
    BuildingUpgradeViewHelper::ShowLobbyButtonViewOnboarding();
    SoundManager::PlaySfx("UI_Close");
    _onClose();
}

void SmithyUpgradePopup::OnButtonEvent(Button* button) {
    SmithyUpgradePopup_Base::OnButtonEvent(button);
    if (BTN_Close == button || BTN_BgBlack == button) Hide();
    // TryUpgradeBuilding has to succeed before the smithy's level rises; otherwise nothing below
    // runs.
    if (BTN_LevelUp != button || !_controller.TryUpgradeBuilding()) return;
    SmithyLevel::ExecuteSmithyLevelUp();
    // Off and on again, so that the effect starts anew when it is still on from the last upgrade.
    _FX_LevelUp->SetActive(false);
    _FX_LevelUp->SetActive(true);
    RefreshUI(true);
}

void SmithyUpgradePopup::RefreshUI(bool isLevelUp) {
    int32_t level = SmithyLevel::SmithyCurLevel();
    bool isMax = SmithyLevel::IsSmithyMaxLevel();
    TMP_BuildingName->SetText(_controller.GetName());
    TMP_TitleLevel->SetText(Format("Lv{0}", _controller.GetCurLevel()));
    _curLevelTxt->SetText(Format("Now Lv.{0}", level));
    _nextLevelTxt->SetText(Format("Next Lv.{0}", SmithyLevel::SmithyNextLevel()));
    _nextLevelTxt->SetColor(isMax ? _curLevelTxt->GetColor() : SO_ConfigData::Instance()->Color_GreenEmphasis);

    int need = LevelUpData_Smithy::GetRequireExp(level);
    // Experience is counted over all levels, so what this level starts from is subtracted: 130 in
    // all with a start of 100 leaves 30, shown as 30/50 when 50 are needed. At the top level have
    // equals need and the bar is full.
    int have = isMax ? need : SmithyLevel::SmithyExpAcc() - LevelUpData_Smithy::GetRequireExpAcc(level);
    _expProgress->SetText(Format("{0}/{1}", have, need));
    _expProgress->SetProgress(need > 0 ? float(have) / float(need) : 1);
    GO_ExpWarning->SetActive(have < need);
    GO_ExpEnough->SetActive(have >= need);
    ShowPrices();

    GO_UpgradeTxt->SetActive(!isMax);
    GO_LevelMaxTxt->SetActive(isMax);
    // An older routine may still be waiting between two lines; it is stopped so that it cannot
    // write outdated odds over the new ones.
    _co_LevelUp.Stop();
    _co_LevelUp = StartRoutine(Co_Refresh(isLevelUp));
}
void SmithyUpgradePopup::ShowPrices() {
    std::vector<CurrencyInfo> costs;
    _controller.TryGetCurrencyInfos(costs);
    ShowCards(_costPanels, costs, _costPanel.Get(), [](InfoPanel& panel, const CurrencyInfo& cost) {
        panel.SetInfo(BuildingUpgradeViewHelper::GetStackableIcon(cost.CostType),
                      CurrencyHelper::GetCostText(BuildingUpgradeViewHelper::GetCurrencyAmount(cost.CostType), cost.Amount));
    });
    // Both the building's controller and SmithyLevel have to agree; the frame and the button's
    // state follow the same answer.
    bool canUpgrade = _controller.CanUpgrade() && SmithyLevel::IsEnableSmithyUpgrade();
    IMG_BtnFrame_On->GetObject()->SetActive(canUpgrade);
    IMG_BtnFrame_Off->GetObject()->SetActive(!canUpgrade);
    BTN_LevelUp->SetInteractable(canUpgrade);
    Refusal::Set(BTN_LevelUp.Get(), _controller.WhyNot());
}

// With a new level the lines light up one after another, each a little higher in tone.
Routine SmithyUpgradePopup::Co_Refresh(bool isLevelUp) {
    constexpr float pause = 0.08f;
    // A level without a row falls back to reward group 1001, so GachaOdds::Of gets an id in any
    // case.
    auto oddsAt = [](int32_t level) {
        auto* row = LevelUpData_Smithy::Get(level);
        return GachaOdds::Of(row ? row->RewardGroup : 1001);
    };
    GachaOdds now = oddsAt(SmithyLevel::SmithyCurLevel()), next = oddsAt(SmithyLevel::SmithyNextLevel());
    _rarityForm_Material->SetRate(now.OfMaterials(), next.OfMaterials(), false);
    _rarityForm_Material->GetObject()->SetActive(now.OfMaterials() > 0 || next.OfMaterials() > 0);
    RTF_Window->SetSize({RTF_Window->Width(), RTF_Content->Height()});
    // Without a new level there is no pause, and the lines are filled in one go.
    if (isLevelUp) co_await Seconds(pause);
    float pitch = 0.8f;
    for (auto& form : _rarityForms) {
        form->SetRate(now.Of(form->Rarity()), next.Of(form->Rarity()), isLevelUp);
        SoundManager::PlaySfx("UI_LevelUp", 0.3f, pitch, 0.01f);
        pitch += 0.05f;
        if (isLevelUp) co_await Seconds(pause);
    }
}

} // namespace Vantrel
