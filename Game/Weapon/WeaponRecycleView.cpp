/*
 * Lets the player mark weapons, previews what they bring in, and sells the marked ones. Show
 * rebuilds _weapons from the bag. A tap on a row or a rarity toggle changes IsSelect there and
 * then calls RefreshUI, which hands the list to the scroll view and adds up the refunds anew. Rows
 * hold no choice of their own: Selected and Recycle go by _weapons. Init has to come before Show
 * and be paired with Release, because one static click event serves all rows. In the tutorial,
 * _onboardingType limits what a tap may do.
 */
#include "Game/Weapon/WeaponRecycleView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/StackableItemData.h"
#include "Game/UI/InfoToastView.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponForge.h"
#include "Game/Weapon/WeaponSlots.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(WeaponRecycleForm)
COMPONENT(WeaponRecycleScrollRect)
COMPONENT(WeaponRaritySelectForm)
COMPONENT(WeaponRecycleView)

// ---- One weapon

void WeaponRecycleForm::SetData(const WeaponRecycleFormData& data) {
    _status = data.Status;
    _weaponForm->SetForm(*_status);
    // A row may be given another weapon later, so each mark is set on or off every time; one left
    // out would keep the state of the weapon before.
    GO_Equipped->SetActive(data.IsEquipped);
    // The lock also stands for a level above 1, since Choose refuses such a weapon just as it does
    // a locked one.
    GO_Lock->SetActive(_status->IsLock || _status->Level > 1);
    GO_Select->SetActive(data.IsSelect);
}
void WeaponRecycleForm::Refuse(const char* reason) const { InfoToastView::Refuse(reason, GO_ToastFail->Position()); }

// ---- The screen

void WeaponRecycleView::Init() {
    GetObject()->SetActive(false);
    _costForms.Init(_costScrollView.Get());
    _weaponSrollView->Init(_weapons);
    WeaponRecycleForm::OnClick.Add(this, &WeaponRecycleView::OnClickWeapon);
    for (auto& toggle : _raritySelectForms) toggle->OnClick.Add(this, &WeaponRecycleView::OnClickRarity);
}
void WeaponRecycleView::Release() {
    _weaponSrollView->Release();
    // The event is static and outlives this screen, so a handler left on it would still be called
    // after Release.
    WeaponRecycleForm::OnClick.Remove(this, &WeaponRecycleView::OnClickWeapon);
}

void WeaponRecycleView::Show(std::function<void()> onClose, const Args& datas) {
    GetObject()->SetActive(true);
    _onClose = std::move(onClose);
    for (auto& toggle : _raritySelectForms) toggle->ChangeSelect(false);
    bool isLesson = OnBoardingManager::TutoProgress() == E_TutoProgress::RecycleWeapon; // there he chooses one
    // OnClickRarity doesn't look at _onboardingType, so the toggles are hidden in the lesson to
    // keep the choice to a single weapon.
    GO_ByRarity->SetActive(!isLesson);
    constexpr float low = 14, middle = 90;
    RectTransform::Of(GO_CostFrame.Get())->SetAnchoredPosition({0, isLesson ? middle : low});
    CollectWeapons();
    _weaponSrollView->SetVerticalNormalizedPosition(1);
    RefreshUI();
    // Has to follow CollectWeapons, which fills the list that Choose searches and leaves every
    // weapon unmarked. The argument meets the same tests as a tap, so an equipped weapon is
    // refused here too.
    if (datas.size() == 1 && !datas[0].IsNone()) Choose(datas[0].As<int32_t>());
    StartRoutine(Co_ShowOnboarding());
    SoundManager::PlaySfx("UI_Open");
}
void WeaponRecycleView::Hide() {
    // Without this, a second Hide would call _onClose again.
    if (!GetObject()->IsActive()) return;
    GetObject()->SetActive(false);
    _onClose();
    SoundManager::PlaySfx("UI_Close");
}

void WeaponRecycleView::CollectWeapons() {
    _weapons.clear();
    for (auto& [uniqueId, weapon] : Arsenal::OwnList()) _weapons.push_back({weapon, WeaponSlots::IsEquipped(uniqueId)});
    std::ranges::stable_sort(_weapons, {}, [](const WeaponRecycleFormData& data) { // what is missed least comes first
        const WeaponStatus& weapon = *data.Status;
        // Compared from left to right, false before true: a spare level 1 weapon with 90 DPS comes
        // before a locked one with 10, and equipped ones come last. DPS decides only where the
        // three flags agree.
        return std::tuple(data.IsEquipped, weapon.IsLock, weapon.Level != 1, weapon.DPS(), weapon.Rarity, weapon.WeaponId);
    });
}
std::vector<OwnedWeapon> WeaponRecycleView::Selected() const {
    std::vector<OwnedWeapon> selected;
    for (auto& weapon : _weapons)
        if (weapon.IsSelect) selected.push_back(weapon.Status);
    return selected;
}
void WeaponRecycleView::RefreshUI() {
    _weaponSrollView->SetDataList(_weapons);
    RefreshCosts();
}

void WeaponRecycleView::OnClickWeapon(WeaponRecycleForm* form) { Choose(form->Status()->UniqueId); }
void WeaponRecycleView::Choose(int32_t uniqueId) {
    // Once the arrow is on the recycle button the choice is fixed, so the marked weapon can't be
    // unmarked.
    if (_onboardingType == OnBoardingType::RECYCLE) return;
    auto weapon = std::ranges::find(_weapons, uniqueId, [](auto& data) { return data.Status->UniqueId; });
    if (weapon == _weapons.end()) return;
    // The first reason that fits is the one told. Of 5 weapons with 4 marked, a tap on the fifth
    // gives 4 + 1 == 5 and is refused; a sole weapon gives 0 + 1 == 1.
    const char* refusal = !weapon->IsSelect && Selected().size() + 1 == _weapons.size() ? "Can't Select the last weapon!"
                          : weapon->IsEquipped                                          ? "Can't Select Equipped!"
                          : weapon->Status->IsLock                                      ? "Can't Select Locked!"
                          : weapon->Status->Level != 1                                  ? "Can't Select More than Lv1!"
                                                                                        : nullptr;
    if (refusal) {
        // The reason is shown at the weapon's own row; when the scroll view has no row for it, the
        // refusal stays silent.
        if (auto* form = _weaponSrollView->GetViewItem(int(weapon - _weapons.begin()))) form->Refuse(refusal);
        return;
    }
    SoundManager::PlaySfx("UI_Equip");
    weapon->IsSelect = !weapon->IsSelect;
    if (_onboardingType == OnBoardingType::SELECT && weapon->IsSelect) SetOnboarding(OnBoardingType::RECYCLE); // whichever it is
    // A toggle stands for its whole rarity, so it goes out when one of its weapons is unmarked.
    // Marking them one by one doesn't light it.
    if (!weapon->IsSelect)
        for (auto& toggle : _raritySelectForms)
            if (toggle->Rarity() == weapon->Status->Rarity) toggle->ChangeSelect(false);
    RefreshUI();
}
void WeaponRecycleView::OnClickRarity(WeaponRaritySelectForm* toggle) {
    SoundManager::PlaySfx("UI_Equip");
    toggle->ChangeSelect(!toggle->IsSelect());
    for (auto& weapon : _weapons)
        if (weapon.Status->Rarity == toggle->Rarity() && weapon.CanSelect()) weapon.IsSelect = toggle->IsSelect();
    // All can be marked only when all are spare level 1 weapons, so by the sort order the front
    // one has the lowest DPS. It may be of another rarity than the toggle.
    if (!_weapons.empty() && Selected().size() == _weapons.size()) _weapons.front().IsSelect = false; // one stays
    RefreshUI();
}

void WeaponRecycleView::RefreshCosts() {
    // A preview only: Recycle shows the amounts that SellRecycleWeapons fills in.
    WeaponForge::Refunds costs;
    for (auto& weapon : Selected())
        if (auto* price = BalancingData_Rarity::Get(weapon->Rarity)) {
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
    if (BTN_Recycle_Off == button) {
        button->Refuse();
        ViewManager::ShowView<InfoToastView>(nullptr, {"Select Weapons!", GO_RecycleToastPos->Position()});
    }
    if (BTN_Recycle_On == button) Recycle();
}
void WeaponRecycleView::Recycle() {
    SetOnboarding(OnBoardingType::NONE);
    std::vector<int32_t> uniqueIds;
    for (auto& weapon : Selected()) uniqueIds.push_back(weapon->UniqueId);
    // Counts one recycling, however many weapons go.
    GlobalEventManager::AddEventCount(E_GlobalEventType::Weapon_Recycle, 1, 0);
    WeaponForge::Refunds refunds;
    WeaponForge::SellRecycleWeapons(uniqueIds, refunds);
    std::string gains; // the counters lie behind the screens
    for (auto& [type, amount] : refunds)
        if (auto* goods = StackableItemData::Get(type)) gains += Format("{0}{1} +{2}", gains.empty() ? "" : ",  ", goods->Name, amount);
    SimpleToastMessage::Show(gains);
    SoundManager::PlaySfx("ItemGet_Many");
    // Comes last because _onClose runs inside Hide, and its listeners should find the sale done.
    Hide();
}

// ---- The tutorial's arrow

void WeaponRecycleView::SetOnboarding(OnBoardingType type) {
    _onboardingType = type;
    if (type == OnBoardingType::NONE) return OnBoardingManager::HideUIArrow();
    Vector3 place = type == OnBoardingType::SELECT ? _weaponSrollView->GetItemPosition(0) : BTN_Recycle_On->GetObject()->Position();
    OnBoardingManager::SetUIArrow(E_TutoProgress::RecycleWeapon, place);
}
Routine WeaponRecycleView::Co_ShowOnboarding() {
    // The arrow is placed by the first row's position, so it waits a frame after Show has filled
    // the list.
    co_await NextFrame();
    bool isGuided = OnBoardingManager::TutoProgress() == E_TutoProgress::RecycleWeapon;
    SetOnboarding(isGuided ? OnBoardingType::SELECT : OnBoardingType::NONE);
}

} // namespace Vantrel
