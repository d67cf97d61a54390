/*
 * Fills and runs the screen of one owned weapon, from its card, skill and level bonuses to the
 * price of the next level. Show takes the weapon from its arguments and keeps its figures in
 * _formInfo and its table row in _weaponData, which later drawing reads. Handlers for level, lock,
 * sale and merge leave the change itself to WeaponForge, Arsenal or a further view, and Refresh
 * then looks the weapon up again by UniqueId. When it is gone, Refresh closes the screen. The
 * tutorial step decides which buttons answer and where the arrow points.
 */
#include "Game/Weapon/WeaponDetailView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Battle/TotalPowerToastView.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/SkillData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UI/InfoToastView.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponDowngradeView.h"
#include "Game/Weapon/WeaponForge.h"
#include "Game/Weapon/WeaponManagementView.h"
#include "Game/Weapon/WeaponMergeView.h"
#include "Game/Weapon/WeaponRecycleView.h"
#include "Game/Weapon/WeaponSlots.h"
#include <algorithm>

namespace Vantrel {

using enum E_TutoProgress;

COMPONENT(WeaponDetailForm)
COMPONENT(WeaponDetailView)

// ---- The weapon itself

void WeaponDetailForm::SetData(const WeaponFormInfo& info) {
    _weaponForm->SetForm(info);
    _dpsValue->SetText(Exrensions::To1000KFormat(info.DPS));
    _reach->SetText(WeaponData::Get(info.WeaponId())->IsRanged ? "HITS FAR" : "HITS NEAR");
    // Both are cast because whole numbers would give 0 at every level below the maximum. Level 12
    // of 40 fills 0.3 of the bar.
    _progressView->SetProgress(float(info.Level()) / float(info.MaxLevel()));
    _progressView->SetText(Format("{0}/{1}", info.Level(), info.MaxLevel()));
    _bonusOptionsTitle->SetActive(!info.BonusOptions.empty());
    _bonusOptionsParent->SetActive(!info.BonusOptions.empty());
    WeaponBonusOptionForm::SetForms(_bonusOptionForms, info.BonusOptions);
}
void WeaponDetailForm::ShowLevelUpFX() {
    // Switched off first so that a second level-up in a row starts the effect again; an object
    // that is already active would not change.
    HideLevelUpFX();
    _FX_LevelUp->SetActive(true);
}

// ---- The screen

void WeaponDetailView::Init() {
    GetObject()->SetActive(false);
    for (auto& button : {BTN_LockToggle, BTN_Merge, BTN_Recycle}) button->GetObject()->SetActive(false);
}

// Without a weapon nothing happens at all: onClose is neither kept nor called. The two flags are
// optional, and one that is left out keeps its value from the Show before.
void WeaponDetailView::Show(std::function<void()> onClose, const Args& datas) {
    auto weapon = datas.empty() ? nullptr : datas[0].As<OwnedWeapon>();
    if (!weapon) return;
    _detailForm->HideLevelUpFX();
    if (datas.size() > 1) _isMainWeapon = datas[1].As<bool>(_isMainWeapon);
    if (datas.size() > 2) _isEquipped = datas[2].As<bool>(_isEquipped);
    _weaponData = DataBase::Require<WeaponData>(weapon->WeaponId);
    if (!_weaponData) return; // its table can't be read
    _formInfo.SetData(*weapon);
    // Added, not replaced, so a Show while the screen is already open keeps the earlier caller's
    // listener waiting too.
    _onClose.Add(std::move(onClose));
    // Needs _weaponData for the group and rarity and _formInfo for the level, so both are set
    // before.
    CreateLevelBonusGroup();
    _isClickedUpgrade = false;
    GetObject()->SetActive(true);
    RefreshUI();
    ShowOnboarding();
    SoundManager::PlaySfx("UI_Open");
}
void WeaponDetailView::Hide() {
    // The guard keeps a second Hide from calling the listeners and playing the sound again. The
    // object is switched off before they run, so they find the screen closed.
    if (!GetObject()->IsActive()) return;
    GetObject()->SetActive(false);
    _onClose();
    SoundManager::PlaySfx("UI_Close");
}

// Builds the rows once per Show. Later level changes only refresh the rows that exist, so another
// weapon has to come in through Show.
void WeaponDetailView::CreateLevelBonusGroup() {
    // The list is emptied before its objects are destroyed, so it holds no dead forms even when
    // the group is missing and the method ends early.
    for (auto& form : std::exchange(_levelBonusFormList, {})) Destroy(form->GetObject());
    auto* group = WeaponLevelUpBonusGroup::GetGroupList(_weaponData->LevelUpBonusGroup);
    if (!group) {
        return Log::Error(Format("[static 에러]WeaponData의 LevelUpBonusGroup({0})이 WeaponLevelUpBonusGroup id에 없습니다!",
                                 _weaponData->LevelUpBonusGroup));
    }
    SceneObject* list = _levelBonusScrollView->Content()->GetObject();
    for (auto* bonus : *group) {
        // Stops at the first row above the weapon's rarity, which relies on the group being sorted
        // by rising rarity. With rows of rarity 1, 2, 3 and 4, a weapon of rarity 2 gets two.
        if (bonus->Rarity > _weaponData->Rarity) break;
        auto* form = ObjectUtil::LoadAndInstantiate<UIWeaponLevelBonusForm>("Weapon/Views/UIWeaponLevelBonusForm", list);
        form->SetData(bonus, _formInfo.Level());
        _levelBonusFormList.push_back(form);
    }
    // The frame grows by 50 a row on top of 62 and stops at five: two rows make 162, five or more
    // make 312.
    float lines = std::min(float(_levelBonusFormList.size()), 5.f); // the others are scrolled to
    GO_LevelBonus->GetComponent<Image>()->GetRectTransform()->SetSize({604, 62 + lines * 50});
}

// Also the closing callback of the downgrade, recycle and merge views, so a weapon that was used
// up there closes this screen as well.
void WeaponDetailView::Refresh() {
    auto weapon = Arsenal::GetWeaponStatus(_formInfo.UniqueId());
    if (!weapon) return Hide();
    _formInfo.SetData(*weapon);
    RefreshUI();
}
void WeaponDetailView::RefreshUI() {
    _detailForm->SetData(_formInfo);
    IMG_RarityTxt->SetSprite(SO_ConfigData::Instance()->GetRarityIcon(_weaponData->Rarity_Enum));
    TMP_Rarity->SetText(ToText(_weaponData->Rarity_Enum));
    TMP_Rarity->SetColor(SO_ConfigData::Instance()->GetColorByRarity(_weaponData->Rarity_Enum));
    TMP_WeaponName->SetText(_weaponData->Name);
    ShowSkill();
    for (auto& form : _levelBonusFormList) form->Refresh(_formInfo.Level());
    ShowPrices();
    // Comes last, since the window takes its height from the content that the lines above have
    // filled. The width stays.
    RTF_Window->SetSize({RTF_Window->Width(), RTF_Content->Height()});
}

void WeaponDetailView::ShowSkill() {
    _skillForm->SetForm(_weaponData->SkillID_PSV);
    auto* skill = _skillForm->Data();
    // A weapon without a passive skill has no data here; the whole block is hidden and its texts
    // stay untouched.
    GO_Skill->SetActive(skill);
    if (!skill) return;
    TMP_SkillName->SetText(skill->Name);
    TMP_SkillDesc->SetText(skill->Description());
}

static void ShowCost(Image* icon, Text* label, E_StackableItemType type, int64_t amount) {
    icon->SetSprite(CacheResourceManager::Instance().GetCurrencyIcon(type));
    label->SetText(CurrencyHelper::GetCostText(Purse::GetStackableItemAmount(type), amount));
}
// Both calls to WeaponForge write into the same type, so the gold has to be shown before the
// scrolls are asked for. The buttons follow at the end because they depend on whether the player
// can pay.
void WeaponDetailView::ShowPrices() {
    E_StackableItemType type;
    int64_t gold;
    int32_t scrolls;
    WeaponForge::GetRequireGold(_formInfo.Level(), type, gold);
    ShowCost(IMG_CostGold.Get(), TMP_GoldCount.Get(), type, gold);
    WeaponForge::GetRequireScroll(_formInfo.Level(), type, scrolls);
    ShowCost(IMG_CostScroll.Get(), TMP_ScrollCount.Get(), type, scrolls);
    ShowButtons();
}

// Level-ups have two gates. Until the tutorial opens them, the price frame and the upgrade row
// give way to a line that says when they begin; after that, the maximum level and the player's
// means choose among labels and buttons.
void WeaponDetailView::ShowButtons() {
    bool canLevelUp = OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenWeaponLevelUp);
    bool isBelowMax = _formInfo.Level() < _formInfo.MaxLevel();
    bool canPay = WeaponForge::CheckEnableUpgradeWeapon(_formInfo.Rarity, _formInfo.Level());
    TMP_Equip->SetText(_isEquipped ? UNEQUIP_TEXT : EQUIP_TEXT);
    BTN_Equip->GetComponent<Image>()->SetSprite(Resources::Load<Sprite>(_isEquipped ? "UI/btn_ink" : "UI/btn_lagoon"));
    GO_Upgradable->SetActive(_isEquipped);
    GO_Recommand->SetActive(_formInfo.IsRecommend);
    GO_CurrencyFrame->SetActive(canLevelUp);
    GO_UpgradeRow->SetActive(canLevelUp);
    GO_LevelUpLater->SetActive(!canLevelUp);
    GO_LevelUpLater->GetComponent<Text>()->SetText("Level-ups open " + QuestManager::WhenBegins(E_TutoProgress::LevelUpWeapon) + ".");
    bool hasLevels = _formInfo.Level() > 1;
    BTN_Downgrade->GetObject()->SetActive(hasLevels);
    // At level 1 the downgrade button is hidden, and the equip button is made as wide as the
    // upgrade row instead.
    BTN_Equip->GetComponent<LayoutElement>()->SetPreferredWidth(hasLevels ? -1 : GO_UpgradeRow->GetComponent<RectTransform>()->Width());
    GO_UpgradeLabel->SetActive(isBelowMax);
    GO_UpgradeMaxLabel->SetActive(!isBelowMax);
    GO_UpgradeEnable->SetActive(canPay);
    GO_UpgradeDisable->SetActive(!canPay);
    // Raising all levels at once is offered only after a single upgrade has succeeded since Show,
    // and only while another one is possible and affordable.
    GO_UpgradeMax->SetActive(isBelowMax && canPay && _isClickedUpgrade);
}

// ---- Buttons

void WeaponDetailView::OnButtonEvent(Button* button) {
    WeaponDetailView_Base::OnButtonEvent(button);
    E_TutoProgress step = OnBoardingManager::TutoProgress();
    if (BTN_Equip == button && step != LevelUpWeapon) return EquipOrUnequip();
    if (BTN_Recycle == button) return SellWeapon();
    if (BTN_Merge == button) return MergeWeapon();
    if (BTN_Upgrade == button) return UpgradeWeapon();
    if (BTN_UpgradeMax == button) return UpgradeMaxWeapon();
    if (BTN_Downgrade == button) return ShowDowngradeView();
    if (BTN_LockToggle == button) {
        Arsenal::LockWeapon(_formInfo.UniqueId(), !_formInfo.IsLock);
        return Refresh();
    }
    if ((BTN_Close == button || BTN_BgBlack == button) && step != EquipWeapon && step != EquipSubWeapon) Hide();
}

// During the two equip steps an equipped weapon is not taken off but goes on to choosing a slot.
// That choice needs the management screen to be visible; otherwise the view just closes.
void WeaponDetailView::EquipOrUnequip() {
    E_TutoProgress step = OnBoardingManager::TutoProgress();
    if (_isEquipped && step != EquipWeapon && step != EquipSubWeapon)
        WeaponSlots::UnequipSubWeapon(_formInfo.UniqueId());
    else if (auto* screen = ViewManager::GetView<WeaponManagementView>(); screen && screen->IsVisible())
        if (auto weapon = Arsenal::GetWeaponStatus(_formInfo.UniqueId())) screen->ShowWeaponEquipMode(weapon);
    // Follows the change of slots or mode, so the close listeners already see the result.
    Hide();
}

void WeaponDetailView::Refuse(const std::string& reason, SceneObject* place) const { InfoToastView::Refuse(reason, place->Position()); }

void WeaponDetailView::UpgradeWeapon() {
    if (!OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenWeaponLevelUp)) return;
    // The upgrade itself runs in the lambda given to ShowLower, and its result tells success from
    // failure. On failure nothing is redrawn; the level decides which reason is shown.
    if (!TotalPowerToastView::ShowLower([this] { return WeaponForge::TryUpgradeWeapon(_formInfo.UniqueId()); })) {
        BTN_Upgrade->Refuse();
        bool isBelowMax = _formInfo.Level() < _formInfo.MaxLevel();
        return Refuse(isBelowMax ? "Need More Materials!" : "Reached Max Level!", GO_UpgradeFail.Get());
    }
    if (OnBoardingManager::TutoProgress() == LevelUpWeapon) OnBoardingManager::HideUIArrow();
    // Set before Refresh, because ShowButtons reads it there to open the button for all levels.
    _isClickedUpgrade = true;
    _detailForm->ShowLevelUpFX();
    Refresh();
    SoundManager::PlaySfx("UI_LevelUp");
    SoundManager::PlaySfx("UI_GachaGet");
}
void WeaponDetailView::UpgradeMaxWeapon() {
    if (TotalPowerToastView::ShowLower([this] { return WeaponForge::TryUpgradeMaxWeapon(_formInfo.UniqueId()); })) {
        SoundManager::PlaySfx("UI_LevelUp");
        SoundManager::PlaySfx("UI_GachaGet");
        _detailForm->ShowLevelUpFX();
    } else {
        BTN_UpgradeMax->Refuse();
        Refuse("Need More Materials!", GO_UpgradeMaxFail.Get());
    }
    // Redraws after a failure too, unlike the single upgrade.
    Refresh();
}

void WeaponDetailView::ShowDowngradeView() {
    if (_formInfo.Level() == 1) return Refuse("Can't Downgrade!", BTN_Downgrade->GetObject());
    ViewManager::ShowView<WeaponDowngradeView>([this] { Refresh(); }, {Arsenal::GetWeaponStatus(_formInfo.UniqueId())});
    SoundManager::PlaySfx("UI_Click_Switch");
}

// Checked in this order, so an equipped weapon of level 5 is told about being equipped first.
// Requiring level 1 sends the player through the downgrade before a sale. _isEquipped is what Show
// was given, not a fresh look at the slots.
void WeaponDetailView::SellWeapon() {
    if (_isEquipped) return Refuse("Equipped weapons cannot be sold!", GO_SellFail.Get());
    if (_formInfo.Level() != 1) return Refuse("Only downgraded weapons can be sold!", GO_SellFail.Get());
    if (_formInfo.IsLock) return Refuse("Locked weapons cannot be sold!", GO_SellFail.Get());
    ViewManager::ShowView<WeaponRecycleView>([this] { Refresh(); }, {_formInfo.UniqueId()});
}
// Only the lock is checked here; level and equipment do not stop a merge from being opened.
void WeaponDetailView::MergeWeapon() {
    if (_formInfo.IsLock) return Refuse("Locked weapons cannot be merged!", GO_SellFail.Get());
    ViewManager::ShowView<WeaponMergeView>([this] { Refresh(); }, {_formInfo.UniqueId()});
}

Routine WeaponDetailView::Co_ShowOnboarding() {
    // The step and the button's position are read one frame later, after Show has finished filling
    // and sizing the window.
    co_await NextFrame();
    E_TutoProgress step = OnBoardingManager::TutoProgress();
    if (step == EquipWeapon || step == EquipSubWeapon) OnBoardingManager::SetUIArrow(step, BTN_Equip->GetObject()->Position());
    if (step == LevelUpWeapon) // between the prices
        OnBoardingManager::SetUIArrow(step, BTN_Upgrade->GetObject()->Position() + Vector3(0.95f, 0, 0));
}

} // namespace Vantrel
