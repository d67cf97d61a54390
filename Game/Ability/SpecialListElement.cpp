/*
 * Shows one special upgrade with its effect, level, price and lock, and sells its next level.
 * Grade, level and costs are asked of SpecialUpgradeManager at each refresh, so a refresh is all
 * it takes to follow a change there. Init fills the row and subscribes to the purse; Release has
 * to end that subscription before it destroys the object. A tap pays, raises the level, redraws
 * the row and only then calls the owner.
 */
#include "Game/Ability/SpecialListElement.h"
#include "Engine/Canvas/Priced.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Common/SoundManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/UI/Price.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

COMPONENT(SpecialListElement)

using Rules = SpecialUpgradeManager;

// The percent sign in the format multiplies by 100: 125 thousandths become 0.125 and read 12.5%.
static std::string Percent(int32_t thousandths) { return Format("{0:0.##%}", float(thousandths) / 1000); }

void SpecialListElement::Init(E_BonusOption option, std::function<void()> onLevelUp) {
    _bonusOption = option;
    _onClick = std::move(onLevelUp);
    auto* row = Rules::GetStatTypeData(option);
    // An option without data keeps its widgets as they are and never subscribes to the purse.
    if (!row) return;
    IMG_Icon->SetSprite(Resources::Load<Sprite>("Ability/Icons_SpecialUpgrade/" + row->IconName));
    TMP_Title->SetText(row->Title);
    TMP_Desc->SetText(row->Description);
    RefreshLockUI();
    RefreshLevelUI();
    GO_FX_LevelUp->SetActive(false);
    Purse::OnChangeStackableItem.Add(this, &SpecialListElement::RefreshCurrency);
}
void SpecialListElement::Release() {
    Purse::OnChangeStackableItem.Remove(this, &SpecialListElement::RefreshCurrency);
    Destroy(GetObject());
}

void SpecialListElement::RefreshLockUI() {
    int32_t unlockGrade = Rules::GetUnlockGrade(_bonusOption);
    // With an unlock grade of 3, grades up to 2 lock the row and play Idle_Lock_3. Once unlocked,
    // the texts are left to RefreshLevelUI.
    bool isLocked = Rules::CurGradeLevel() < unlockGrade;
    AMT_LockFx->GetObject()->SetActive(isLocked);
    BTN_LevelUp->GetObject()->SetActive(!isLocked);
    TMP_Maxed->GetObject()->SetActive(!isLocked);
    if (!isLocked) return;
    AMT_LockFx->Play(Format("Idle_Lock_{0}", unlockGrade));
    TMP_Effect_Before->SetText("0%");
    TMP_Effect_After->SetText(Percent(Rules::GetNextStatLevelAmount(_bonusOption)));
    TMP_Level->SetText("");
}

void SpecialListElement::RefreshLevelUI() {
    auto* row = Rules::GetCurUpgradeLevelData(_bonusOption);
    if (!row) return;
    int32_t grade = Rules::CurGradeLevel(), level = Rules::GetCurGradeStatLevel(_bonusOption);
    int32_t maxLevel = Rules::GetUpgradeMaxLevel(_bonusOption);
    bool isTopGrade = grade == Rules::MAX_SPECIAL_LEVEL, isLocked = grade < Rules::GetUnlockGrade(_bonusOption);
    // A level rises only below the top grade and below its present maximum. At 5 of 5 the button
    // is off and its refusal asks for a higher grade; at the top grade it says that the maximum is
    // reached.
    bool canRise = !isTopGrade && level != maxLevel;
    auto* next = Rules::GetNextUpgradeLevelData(_bonusOption);
    TMP_Effect_Before->SetText(Percent(row->RateAmount));
    TMP_Effect_After->SetText(Percent(next ? next->RateAmount : 0));
    // A locked row keeps the arrow and the second value, to show what unlocking would bring.
    IMG_Arrow->GetObject()->SetActive(canRise || isLocked);
    TMP_Effect_After->GetObject()->SetActive(canRise || isLocked);
    BTN_LevelUp->SetInteractable(canRise);
    Refusal::Set(BTN_LevelUp.Get(), isTopGrade ? "Reached Max Level!" : "Grade Up First!");
    for (SceneObject* part : {IMG_BtnOn->GetObject(), IMG_BtnOff->GetObject(), GO_Price.Get()}) part->SetActive(canRise);
    TMP_Level->GetObject()->SetActive(!isLocked && !isTopGrade);
    // A maximum of 0 would otherwise read as Level 0 / 0.
    TMP_Level->SetText(maxLevel == 0 ? "Level Max" : Format("Level {0} / {1}", level, maxLevel));
    RefreshCostUI();
}

std::vector<CurrencyInfo> SpecialListElement::Costs() const {
    auto* row = Rules::GetCurUpgradeLevelData(_bonusOption);
    return row ? row->Costs() : std::vector<CurrencyInfo>();
}
bool SpecialListElement::IsPurchasableElement() const { return CurrencyHelper::CanPay(Costs()); }
void SpecialListElement::RefreshCostUI() {
    auto costs = Costs();
    // Without costs the last price stays in the widgets; RefreshLevelUI hides it when the level
    // cannot rise.
    if (costs.empty()) return;
    struct Place {
        SceneObject* well;
        Image* icon;
        Text* amount;
    } places[]{{IMG_CostIcon->GetObject()->Parent(), IMG_CostIcon.Get(), TMP_CostAmount.Get()},
               {IMG_Well_Add1->GetObject(), IMG_CostIcon_Add1.Get(), TMP_CostAmount_Add1.Get()},
               {IMG_Well_Add2->GetObject(), IMG_CostIcon_Add2.Get(), TMP_CostAmount_Add2.Get()}};
    for (size_t i = 0; i < std::size(places); ++i) {
        // Places beyond the number of costs are switched off: two costs fill the first two and
        // hide the third.
        places[i].well->SetActive(i < costs.size());
        if (i < costs.size()) ShowShortPrice(places[i].icon, places[i].amount, costs[i].CostType, costs[i].Amount);
    }
    bool isAffordable = IsPurchasableElement();
    // This enables only the images, while RefreshLevelUI switches their objects. An image needs
    // both to be seen, so a row that cannot rise shows neither, whatever the purse holds.
    IMG_BtnOn->SetEnabled(isAffordable);
    IMG_BtnOff->SetEnabled(!isAffordable);
}

void SpecialListElement::OnButtonEvent(Button* button) {
    // At the maximum level a tap ends here, before any price is looked at.
    if (BTN_LevelUp != button || Rules::IsGradeMaxLevel(_bonusOption)) return;
    if (!Rules::GetCurUpgradeLevelData(_bonusOption))
        return Log::Error(Format("특수 업그레이드 스탯에 LevelData가 없습니다!({0})", _bonusOption));
    if (!IsPurchasableElement()) return button->Refuse();
    // Costs reads the row of the current level, so paying has to come before the raise; afterwards
    // it would give the price of the following level.
    CurrencyHelper::Pay(Costs());
    Rules::IncreaseUpgradeLevel(_bonusOption);
    if (Rules::IsFinishOnboarding()) OnBoardingManager::HideUIArrow();
    // The row shows its new level before the owner's callback runs.
    LevelUp();
    SoundManager::PlaySfx("UI_LevelUp");
    HapticUtil::Haptic(HapticPreset::MediumImpact);
    _onClick();
}
void SpecialListElement::LevelUp() {
    // Off and on again, so that an effect still active from the tap before starts anew.
    GO_FX_LevelUp->SetActive(false);
    GO_FX_LevelUp->SetActive(true);
    IMG_Icon->GetObject()->GetComponent<Animator>()->Play("Boing");
    RefreshLevelUI();
}
void SpecialListElement::PlayGradeUpUI() {
    RefreshLevelUI();
    // An active lock object marks a row that was locked at its last refresh; rows already open
    // need no second look at their lock.
    if (AMT_LockFx->GetObject()->IsActive()) RefreshLockUI();
}

} // namespace Vantrel
