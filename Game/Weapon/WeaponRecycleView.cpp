#include "Game/Weapon/WeaponRecycleView.h"
#include "Engine/Canvas/Widgets.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Statics/BalancingData.h"
#include "Game/UI/InfoToastView.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(WeaponRecycleForm)
COMPONENT(WeaponRaritySelectForm)
COMPONENT(WeaponRecycleView)

// ---- One weapon

void WeaponRecycleForm::SetForm(const OwnedWeapon& weapon, bool isEquipped) {
    _status = weapon;
    _isEquipped = isEquipped;
    _weaponForm->SetForm(*weapon);
    GO_Equipped->SetActive(isEquipped);
    GO_Lock->SetActive(weapon->IsLock || weapon->Level > 1);
    SetSelect(false);
    GetObject()->SetActive(true);
}
void WeaponRecycleForm::ClearForm() {
    _status = nullptr;
    GetObject()->SetActive(false);
}
void WeaponRecycleForm::SetSelect(bool isSelect) {
    _isSelect = isSelect;
    GO_Select->SetActive(isSelect);
}
void WeaponRecycleForm::ChangeSelect(bool isSelect) {
    if (!_isEquipped && !_status->IsLock && _status->Level == 1) SetSelect(isSelect);
}

bool WeaponRecycleForm::TryClickButton(int selectedCount) {
    const char* refusal = !_isSelect && selectedCount == int(WeaponManager::OwnList().Count()) - 1 ? "Can't Select the last weapon!"
                          : _isEquipped                                                            ? "Can't Select Equipped!"
                          : _status->IsLock                                                        ? "Can't Select Locked!"
                          : _status->Level != 1                                                    ? "Can't Select More than Lv1!"
                                                                                                   : nullptr;
    if (refusal)
        ViewManager::ShowView<InfoToastView>(nullptr, {refusal, GO_ToastFail->Position()});
    else
        SetSelect(!_isSelect);
    return !refusal;
}

// ---- The screen

void WeaponRecycleView::Init() {
    GetObject()->SetActive(false);
    _costForms.Init(_costScrollView.Get());
    for (auto& toggle : _raritySelectForms) toggle->OnClick.Add(this, &WeaponRecycleView::OnClickRarity);
}

void WeaponRecycleView::Show(std::function<void()> onClose, const Args& datas) {
    GetObject()->SetActive(true);
    _onClose = std::move(onClose);
    for (auto& toggle : _raritySelectForms) toggle->ChangeSelect(false);
    FillForms();
    _weaponSrollView->SetVerticalPosition(1);
    RefreshCosts();
    if (datas.size() == 1 && !datas[0].IsNone())
        for (auto& form : _weaponForms)
            if (form->Status() && form->Status()->UniqueId == datas[0].As<int32_t>()) OnClickWeapon(form.Get());
    StartRoutine(Co_ShowOnboarding());
    SoundManager::PlaySfx("UI_Open");
}
void WeaponRecycleView::Hide() {
    if (!GetObject()->IsActive()) return;
    GetObject()->SetActive(false);
    _onClose();
    SoundManager::PlaySfx("UI_Close");
}

void WeaponRecycleView::FillForms() {
    std::vector<OwnedWeapon> weapons;
    for (auto& [uniqueId, weapon] : WeaponManager::OwnList()) weapons.push_back(weapon);
    std::ranges::stable_sort(weapons, {}, [](const OwnedWeapon& weapon) { // what is missed least comes first
        return std::tuple(WeaponManager::IsEquipped(weapon->UniqueId), weapon->IsLock, weapon->Level != 1, weapon->DPS(), weapon->Rarity,
                          weapon->WeaponId);
    });
    while (_weaponForms.size() < weapons.size()) {
        SceneObject* list = _weaponSrollView->Content()->GetObject();
        auto* form = ObjectUtil::LoadAndInstantiate<WeaponRecycleForm>("Weapon/Views/WeaponRecycleForm", list);
        form->OnClick.Add(this, &WeaponRecycleView::OnClickWeapon);
        _weaponForms.push_back(form);
    }
    for (size_t i = 0; i < _weaponForms.size(); ++i) {
        if (i < weapons.size())
            _weaponForms[i]->SetForm(weapons[i], WeaponManager::IsEquipped(weapons[i]->UniqueId));
        else
            _weaponForms[i]->ClearForm();
    }
}

std::vector<WeaponRecycleForm*> WeaponRecycleView::Selected() const {
    std::vector<WeaponRecycleForm*> selected;
    for (auto& form : _weaponForms)
        if (form->IsSelect()) selected.push_back(form.Get());
    return selected;
}

void WeaponRecycleView::OnClickWeapon(WeaponRecycleForm* form) {
    if (_onboardingType == OnBoardingType::RECYCLE) return;
    if (form->TryClickButton(int(Selected().size()))) {
        SoundManager::PlaySfx("UI_Equip");
        if (_onboardingType == OnBoardingType::SELECT && _weaponForms.front() == form && form->IsSelect())
            SetOnboarding(OnBoardingType::RECYCLE);
        if (!form->IsSelect())
            for (auto& toggle : _raritySelectForms)
                if (toggle->Rarity() == form->Status()->Rarity) toggle->ChangeSelect(false);
    }
    RefreshCosts();
}
void WeaponRecycleView::OnClickRarity(WeaponRaritySelectForm* toggle) {
    if (OnBoardingManager::TutoProgress() == E_TutoProgress::RecycleWeapon) return;
    SoundManager::PlaySfx("UI_Equip");
    toggle->ChangeSelect(!toggle->IsSelect());
    for (auto& form : _weaponForms)
        if (form->Status() && form->Status()->Rarity == toggle->Rarity()) form->ChangeSelect(toggle->IsSelect());
    auto selected = Selected();
    if (!selected.empty() && selected.size() == WeaponManager::OwnList().Count()) selected.front()->ChangeSelect(false);
    RefreshCosts();
}

void WeaponRecycleView::RefreshCosts() {
    WeaponManager::Refunds costs;
    for (auto* form : Selected())
        if (auto* price = BalancingData_Rarity::Get(form->Status()->Rarity)) {
            costs[price->SellType1_Enum] += price->SellAmount1;
            costs[price->SellScrollType_Enum] += price->SellScrollAmount;
        }
    bool isAny = _costForms.Show(costs);
    TMP_Empty->GetObject()->SetActive(!isAny);
    BTN_Recycle_Off->GetObject()->SetActive(!isAny);
    GO_CostGroup->SetActive(isAny);
    BTN_Recycle_On->GetObject()->SetActive(isAny);
}

void WeaponRecycleView::OnButtonEvent(Button* button) {
    WeaponRecycleView_Base::OnButtonEvent(button);
    if (BTN_BgBlack == button || BTN_Close == button) Hide();
    if (BTN_Recycle_Off == button) ViewManager::ShowView<InfoToastView>(nullptr, {"Select Weapons!", GO_RecycleToastPos->Position()});
    if (BTN_Recycle_On == button) Recycle();
}
void WeaponRecycleView::Recycle() {
    SetOnboarding(OnBoardingType::NONE);
    std::vector<int32_t> uniqueIds;
    for (auto* form : Selected()) uniqueIds.push_back(form->Status()->UniqueId);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Weapon_Recycle, 1, 0);
    WeaponManager::Refunds refunds;
    WeaponManager::SellRecycleWeapons(uniqueIds, refunds);
    SoundManager::PlaySfx("ItemGet_Many");
    Hide();
}

// ---- The tutorial's arrow

void WeaponRecycleView::SetOnboarding(OnBoardingType type) {
    _onboardingType = type;
    if (type == OnBoardingType::NONE) return OnBoardingManager::HideUIArrow();
    SceneObject* place = type == OnBoardingType::SELECT ? _weaponForms.front()->GetObject() : BTN_Recycle_On->GetObject();
    OnBoardingManager::SetUIArrow(E_TutoProgress::RecycleWeapon, place->Position());
}
Routine WeaponRecycleView::Co_ShowOnboarding() {
    co_await NextFrame();
    bool isGuided = OnBoardingManager::TutoProgress() == E_TutoProgress::RecycleWeapon && !_weaponForms.empty();
    SetOnboarding(isGuided ? OnBoardingType::SELECT : OnBoardingType::NONE);
}

} // namespace Vantrel
