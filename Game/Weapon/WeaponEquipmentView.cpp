/*
 * Lets the player put a newly gained weapon into an equipment slot or keep it in the bag, and
 * animates either choice. Offer decides whether the popup opens; Show then picks a slot and fills
 * two WeaponFormInfo members, one for the worn weapon and one for the gained one, from which
 * RefreshUI redraws slots, cards and buttons. Equipping goes through ExecuteEquip, which changes
 * the data at once, swaps the roles of the two infos and leaves EquipFx to replay the change.
 * Storing runs CargoFx, which ends in Hide. OnButtonEvent waits for the opening timer, and the
 * tutorial step narrows the choice further.
 */
#include "Game/Weapon/WeaponEquipmentView.h"
#include "Engine/Canvas/Priced.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Game/Battle/TotalPowerToastView.h"
#include "Game/Common/AccountManager.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponAcquireView.h"
#include "Game/Weapon/WeaponForge.h"
#include "Game/Weapon/WeaponSlots.h"
#include <algorithm>
#include <limits>
#include <map>

namespace Vantrel {

COMPONENT(WeaponEquipmentView)
COMPONENT(WeaponGachaSellPopup)

void WeaponEquipmentView::Offer(const OwnedWeapon& weapon, std::function<void()> onClose, std::function<void()> onPutAway) {
    // The captures are held by value because the introduction gets this as a callback, which may
    // run when the arguments of Offer are gone.
    auto compare = [weapon, onClose = std::move(onClose), onPutAway = std::move(onPutAway)] {
        // With the comparison switched off, each gain opens the popup. Switched on, a weapon that
        // is not better than the worn ones goes to onPutAway instead.
        if (!AccountManager::IsBetterCompareOn() || WeaponSlots::CheckWeaponIsBetterThanEquipping(*weapon))
            return ViewManager::ShowView<WeaponEquipmentView>(onClose, {weapon});
        if (auto* introduction = ViewManager::GetView<WeaponAcquireView>()) introduction->IsSkipTransferWeaponIconAnim = true;
        if (onPutAway) onPutAway();
    };
    if (Arsenal::CheckFirstAcquiredWeapon_AndRegist(weapon->WeaponId))
        WeaponAcquireView::Introduce(weapon->WeaponId, compare);
    else
        compare();
}

void WeaponEquipmentView::Init() {
    GetObject()->SetActive(false);
    _currencyFx->Init();
    // The first particle to arrive ends the wait in ExchangeWeaponLevelFx.
    _currencyFx->OnAbsorbParticle.Add(this, &WeaponEquipmentView::OnCostArrives);
    // The slot index is read once, here, so a form must know its index before this runs. Clicks on
    // a locked slot are ignored.
    for (auto& form : _weaponIconForms)
        form->Init([this, slot = form->SlotIndex()] {
            if (!WeaponSlots::IsUnlockSlot(slot)) return;
            SelectEquipSlot(slot);
            RefreshUI();
        });
    _showMaintaintimer.AddAlarmListener(this, &WeaponEquipmentView::OnShowMaintaintimer);
}
void WeaponEquipmentView::Release() {
    for (auto& form : _weaponIconForms) form->Release();
}

void WeaponEquipmentView::Show(std::function<void()> onClose, const Args& datas) {
    // The weapon must be the first argument. Without it nothing is shown and the state of the
    // popup stays as it was.
    auto weapon = datas.empty() ? nullptr : datas[0].As<OwnedWeapon>();
    if (!weapon) return Log::Error("[WeaponEquipmentView]Show 파라미터 에러");
    // Closing first runs the previous _onClose before it is replaced, and takes the toggle
    // listener off before it is added again below.
    if (IsVisible()) Hide();
    _onClose = std::move(onClose);
    _canInput = false;
    // Has to come before SelectEquipSlot and RefreshUI, because every comparison they draw is made
    // against this info.
    _gainWeaponInfo.SetData(*weapon);
    GetObject()->SetActive(true);
    // The popup object is reused, so what the last round switched off comes back: CargoFx hides
    // GO_Popups, ExecuteEquip hides IMG_New and OnClickStore hides BTN_Dimmed.
    GO_Popups->SetActive(true);
    IMG_New->GetObject()->SetActive(true);
    BTN_Dimmed->GetObject()->SetActive(true);
    _formFx->SetVisible(false);
    SelectEquipSlot(GetMinDpsSlotIndex());
    // Set before RefreshUI so that AllowButtons locks the store buttons from the start. The arrow
    // itself appears only when the timer calls OnShowMaintaintimer.
    _onboardingType = IsFirstGacha() ? OnBoardingType::EQUIP_GUIDE : OnBoardingType::NONE;
    RefreshUI();
    _weaponAppearFX->SetColor(SO_ConfigData::Instance()->GetColorByRarity(weapon->Rarity).WithAlpha(0.45f));
    _weaponAppearFX->GetObject()->SetActive(true);
    // Particles spread from the gained card and are absorbed by the worn one. They play after a
    // swap, when the gained card already shows the replaced weapon, so the levels are seen leaving
    // the old weapon for the new.
    _currencyFx->SetAbsorbPoint_FromUI(_curEquipDetailForm->GetWeaponFormPos());
    _currencyFx->SetSpreadPoint_FromUI(_gainWeaponDetailForm->GetWeaponFormPos());
    _appearAnimCor = StartRoutine(AppearFx());
    _showMaintaintimer.StartTimer(_maintainTime);
    _switchToggle_BetterWeapon->SetIsOn(AccountManager::IsBetterCompareOn());
    _switchToggle_BetterWeapon->AddListener(this, &WeaponEquipmentView::ToggleBetterWeaponCompare);
    SoundManager::PlaySfx("UI_GachaGet_Good");
    TotalPowerToastView::Move(TotalPowerToastView::AtTheTop); // above the slots
}
void WeaponEquipmentView::Hide() {
    if (!IsVisible()) return;
    // Stopped before the object is switched off, so that no half-played effect reaches into the
    // next Show.
    for (auto& routine : {_appearAnimCor, _equipCor, _cargoCor}) routine.Stop();
    _showMaintaintimer.Stop();
    _currencyFx->HideAllParticle();
    _switchToggle_BetterWeapon->RemoveListener(this, &WeaponEquipmentView::ToggleBetterWeaponCompare);
    TotalPowerToastView::Move(0);
    GetObject()->SetActive(false);
    // Comes last, when the popup is already inactive, so that a listener finds IsVisible false.
    _onClose();
}

void WeaponEquipmentView::ToggleBetterWeaponCompare(bool isOn) { AccountManager::SetBetterWeaponCompareOn(isOn); }

// ---- The place

int32_t WeaponEquipmentView::GetMinDpsSlotIndex() {
    // The first empty unlocked slot wins at once; otherwise it is the weakest by OriginDPS. Equal
    // values keep the earlier slot: 50, 30, 30 gives slot 1. Without any unlocked slot the result
    // is 0.
    int32_t weakest = 0;
    int64_t lowest = std::numeric_limits<int64_t>::max();
    for (int32_t slot = 0; slot < WeaponSlots::UnlockedSlotCount(); ++slot) {
        auto weapon = WeaponSlots::GetWeaponStatusAtSlotIndex(slot);
        if (!weapon) return slot;
        if (weapon->OriginDPS() >= lowest) continue;
        lowest = weapon->OriginDPS();
        weakest = slot;
    }
    return weakest;
}
void WeaponEquipmentView::SelectEquipSlot(int32_t slotIndex) {
    // At least 1, since the count is a divisor below. With 4 slots, -1 becomes 3 and 4 becomes 0.
    int32_t count = std::max(WeaponSlots::UnlockedSlotCount(), 1);
    _curSlotIndex = (slotIndex + count) % count;
    // For an empty slot the info keeps the weapon selected before, so check SelectedWeapon before
    // reading _equipWeaponInfo.
    if (auto weapon = SelectedWeapon()) _equipWeaponInfo.SetData(*weapon);
}

static int64_t DpsAtLevel(const WeaponFormInfo& info, int level) {
    return WeaponStatus::CalculateDPS(level, info.Rarity, info.AddRate, info.FixedDPSAdd);
}
int32_t WeaponEquipmentView::LevelInPlaceOf(const OwnedWeapon& worn) const {
    // The result is never below the gained weapon's own level. With own level 1 and a maximum of
    // 20, a worn level of 10 gives 10 and one of 35 gives 20; with own level 12, a worn 10 gives
    // 12. An empty place counts as level 0.
    return std::max(_gainWeaponInfo.Level(), worn ? std::min(_gainWeaponInfo.MaxLevel(), worn->Level) : 0);
}
bool WeaponEquipmentView::IsBetterHere() const {
    auto worn = SelectedWeapon();
    // The gained weapon is judged at the level it would have after taking over, not at its present
    // one. Equal damage does not count as better.
    return !worn || DpsAtLevel(_gainWeaponInfo, LevelInPlaceOf(worn)) > worn->DPS();
}
void WeaponEquipmentView::RefreshUI() {
    RefreshEquipSlots();
    RefreshDetailForms();
    AllowButtons();
}
void WeaponEquipmentView::RefreshEquipSlots() {
    for (auto& form : _weaponIconForms) {
        auto weapon = WeaponSlots::GetWeaponStatusAtSlotIndex(form->SlotIndex());
        bool isSelected = form->SlotIndex() == _curSlotIndex;
        // The compared damage differs from slot to slot, because the gained weapon would take over
        // another level in each.
        form->SetForm(weapon, isSelected, DpsAtLevel(_gainWeaponInfo, LevelInPlaceOf(weapon)));
        if (!isSelected) continue;
        Vector3 place = _arrowEquip->GetObject()->Position();
        RectTransform* card = form->GetRectTransform();
        // Only x follows the selected card; y and z stay as laid out.
        _arrowEquip->GetObject()->SetPosition({card->WorldRect().Center().x, place.y, place.z});
        _arrowEquip->SetColor(Exrensions::ParseColor_Hex(form->IsEmpty() ? "20225C" : "AFAAE8"));
    }
}
void WeaponEquipmentView::RefreshDetailForms() {
    bool isEmpty = !SelectedWeapon();
    int level = LevelInPlaceOf(SelectedWeapon());
    _upgradeLevelObj->SetActive(TakesLevels());
    if (isEmpty) {
        _curEquipDetailForm->ClearForm();
        // With nothing worn to compare against, the weapon is measured against its own damage.
        return _gainWeaponDetailForm->SetForm(_gainWeaponInfo, _gainWeaponInfo.DPS);
    }
    // Both cards must tell the same story: the worn one is compared with the gained one's damage
    // at the level taken over, and SetPreviewForm then puts that level's damage on the gained
    // card.
    _curEquipDetailForm->SetForm(_equipWeaponInfo, DpsAtLevel(_gainWeaponInfo, level));
    _gainWeaponDetailForm->SetForm(_gainWeaponInfo, _equipWeaponInfo.DPS);
    _gainWeaponDetailForm->SetPreviewForm(level);
    if (!TakesLevels()) return;
    // The card's own level gives way to the pair of labels, from the present level to the one
    // taken over, such as 1 and 20.
    _gainWeaponDetailForm->HideFormLevel();
    _txtNewWeaponLevel->SetLevel(_gainWeaponInfo.Level());
    _txtEquipWeaponLevel->SetLevel(level);
}

// ---- Buttons

void WeaponEquipmentView::Update() { _showMaintaintimer.ElapsedTime(Time::DeltaTime()); }
void WeaponEquipmentView::OnShowMaintaintimer() {
    _canInput = true;
    ShowOnboardingArrow(_onboardingType);
}

void WeaponEquipmentView::OnButtonEvent(Button* button) {
    // Input is ignored until the opening timer has run out and again while the weapon flies into
    // the bag. The swap animation does not block it.
    if (!_canInput || _cargoCor.IsRunning()) return;
    WeaponEquipmentView_Base::OnButtonEvent(button);
    // Closing is the same as storing, so both take the tutorial and the flight along.
    if (BTN_Close == button || BTN_StoreReal == button) OnClickStore();
    if (BTN_EquipReal == button) OnClickEquip();
    if (BTN_ArrowLeft != button && BTN_ArrowRight != button) return;
    SoundManager::PlaySfx("UI_Click_Switch");
    SelectEquipSlot(_curSlotIndex + (BTN_ArrowRight == button ? 1 : -1));
    RefreshUI();
}

void WeaponEquipmentView::OnClickEquip() {
    SoundManager::PlaySfx("UI_Equip");
    // Nothing is replaced in an empty place, so there are no levels to take and no second weapon
    // to decide about, and the popup closes at once.
    if (!SelectedWeapon()) {
        ShowOnboardingArrow(OnBoardingType::NONE);
        WeaponSlots::EquipWeapon(_gainWeaponInfo.UniqueId(), _curSlotIndex);
        return Hide();
    }
    if (_onboardingType == OnBoardingType::EQUIP_GUIDE) ShowOnboardingArrow(OnBoardingType::STORE_GUIDE);
    // The warning is needed only when levels would be lost: a maximum of 20 against a worn level
    // of 35 asks, a worn level of 20 or less does not.
    if (!TakesLevels() || _gainWeaponInfo.MaxLevel() >= _equipWeaponInfo.Level()) return ExecuteEquip();
    auto* warning = ViewManager::GetView<WeaponGachaSellPopup>();
    warning->SetFinishEvent(
        [this] {
            // Must be worked out before ExecuteEquip, which overwrites both infos. For a maximum
            // of 20 and a worn level of 35 it covers the costs of levels 20 to 34, which are paid
            // out after the swap.
            auto refunds = WeaponForge::GetRequireLevelCostRange(_gainWeaponInfo.MaxLevel(), _equipWeaponInfo.Level());
            ExecuteEquip();
            for (auto& [type, amount] : refunds) Purse::AddStackableItem(type, amount, true);
        },
        nullptr);
    ViewManager::ShowView<WeaponGachaSellPopup>();
    SoundManager::PlaySfx("UI_Open");
}
void WeaponEquipmentView::ExecuteEquip() {
    // Taken before the change, because afterwards SelectedWeapon returns the new weapon. The same
    // holds for TakesLevels, which compares the two.
    auto replaced = SelectedWeapon();
    if (!replaced) return;
    bool takesLevels = TakesLevels();
    if (takesLevels)
        WeaponSlots::SwapWeaponLevel(_curSlotIndex, _gainWeaponInfo.UniqueId());
    else
        WeaponSlots::EquipWeapon(_gainWeaponInfo.UniqueId(), _curSlotIndex);
    // The infos change roles here, so the weapon left over becomes the gained one, and pressing
    // the button again would offer it for the same slot.
    _equipWeaponInfo.SetData(*SelectedWeapon());
    _gainWeaponInfo.SetData(*replaced);
    // AllowButtons reads this image to know that a swap has happened, so it is hidden before
    // RefreshUI.
    IMG_New->GetObject()->SetActive(false);
    _weaponAppearFX->GetObject()->SetActive(false);
    RefreshUI();
    // The opening animation and the swap play on the same _animator, so the earlier one has to
    // end, as does a swap still running.
    _appearAnimCor.Stop();
    _equipCor.Stop();
    _equipCor = StartRoutine(EquipFx(takesLevels));
}

void WeaponEquipmentView::OnClickStore() {
    ShowOnboardingArrow(OnBoardingType::NONE);
    _equipCor.Stop();
    // After a swap this is the replaced weapon. Only the picture flies: no weapon data changes on
    // this path.
    _formFx->SetForm(_gainWeaponInfo);
    _formFx->SetVisible(true);
    BTN_Dimmed->GetObject()->SetActive(false);
    _cargoCor = StartRoutine(CargoFx());
}

// ---- What one sees of it

Routine WeaponEquipmentView::AppearFx() {
    _animator->Play("WeaponGacha");
    // Play has just been called; a frame passes first, so that the progress read below is not that
    // of the state before.
    co_await NextFrame();
    co_await Until([this] { return _animator->NormalizedTime() >= 1; });
    _animator->Play("WeaponGacha_Default");
}

// The two change sides; then the levels flow over, if it takes any, and the new one's damage grows with them.
Routine WeaponEquipmentView::EquipFx(bool withLevels) {
    if (withLevels) {
        // RefreshUI has already drawn the final values, so the card is put back to level 1, from
        // where the arriving levels raise it.
        _curEquipDetailForm->SetTextLevel(1);
        _curEquipDetailForm->SetTextDPS(DpsAtLevel(_equipWeaponInfo, 1));
    }
    _animator->Play("WeaponGacha_Swap");
    co_await NextFrame();
    co_await Until([this] { return _animator->HasEnded("WeaponGacha_Swap"); });
    _animator->Play("WeaponGacha_Default");
    if (withLevels) {
        co_await ExchangeWeaponLevelFx(_equipWeaponInfo.Level());
        co_await ChangeDpsFx();
    }
    // ChangeDpsFx stops short of the full share, so this sets the exact final values.
    RefreshUI();
}
Routine WeaponEquipmentView::ExchangeWeaponLevelFx(int32_t level) {
    _currencyFx->HideAllParticle();
    _hasCostArrived = false;
    auto costs = WeaponForge::GetRequireLevelCostRange(1, level);
    // At level 1 there are no costs and no particle would fly, so the wait below would never end.
    if (costs.IsEmpty()) co_return;
    std::map<E_StackableItemType, int64_t> sorted; // gold first
    for (auto& [type, amount] : costs) sorted[type] = amount;
    // At most 10 particles for each type: 2500 gold shows 10, 3 scrolls show 3.
    for (auto& [type, amount] : sorted)
        _currencyFx->Play(CacheResourceManager::Instance().GetCurrencyIcon(type), {48, 48}, int(std::min<int64_t>(amount, 10)), nullptr);
    // Waits for the first arrival only; the damage starts to count up while others may still be
    // flying.
    co_await Until([this] { return _hasCostArrived; });
}
void WeaponEquipmentView::OnCostArrives() {
    _hasCostArrived = true;
    // Many particles land close together, so the card bumps again only once the interval has
    // passed. The arrival flag above is set regardless.
    if (TimeManager::CurTime() - _lastDrainCostTime <= _intervalCostDrainTime) return;
    _lastDrainCostTime = TimeManager::CurTime();
    _curEquipDetailForm->Bump();
}
Routine WeaponEquipmentView::ChangeDpsFx() {
    for (float time = 0; time < _dpsAnimTime; time += Time::DeltaTime()) {
        float share = time / _dpsAnimTime;
        // Rounded down but held at 1 or more: for level 20, a share of 0.5 shows 10 and a share of
        // 0.02 shows 1.
        _curEquipDetailForm->SetTextLevel(std::max(int(share * float(_equipWeaponInfo.Level())), 1));
        _curEquipDetailForm->SetTextDPS(int64_t(share * float(_equipWeaponInfo.DPS)));
        co_await NextFrame();
    }
}

// The weapon flies into the bag, while the caller goes on already.
Routine WeaponEquipmentView::CargoFx() {
    _onClose();
    SoundManager::PlaySfx("UI_ThrowAndGet", 0.6f);
    // Only the popups go; the object itself stays active until the flight is over.
    GO_Popups->SetActive(false);
    _storeAnim->Play("Get");
    co_await NextFrame();
    co_await While([this] { return _storeAnim->IsIn("Get"); });
    // Has to stay the last step, since Hide also stops this very routine.
    Hide();
}

// ---- The tutorial: the first drawn weapon is worn first; then the other one is put away

bool WeaponEquipmentView::IsFirstGacha() { return GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Smithy_Gacha, 0) == 1; }
void WeaponEquipmentView::AllowButtons() {
    // During the equip guide the equip button is painted as the best choice even if the weapon is
    // weaker.
    bool isBetter = IsBetterHere() || _onboardingType == OnBoardingType::EQUIP_GUIDE;
    bool isLeftOver = !isBetter && !IMG_New->GetObject()->IsActive(); // he wears the new one already
    auto paint = [](const Ref<Image>& ground, bool isBest) {
        ground->SetSprite(Resources::Load<Sprite>(isBest ? "UI/btn_lagoon" : "UI/btn_ink"));
    };
    paint(_equipGround, isBetter);
    paint(_storeGround, !isBetter);
    _storeLabel->SetText(isLeftOver ? "DONE" : "KEEP");
    BTN_EquipReal->SetInteractable(_onboardingType != OnBoardingType::STORE_GUIDE);
    Refusal::Set(BTN_EquipReal.Get(), isLeftOver ? "Tap DONE!" : "Tap KEEP!");
    for (auto& button : {BTN_StoreReal, BTN_Close}) {
        button->SetInteractable(_onboardingType != OnBoardingType::EQUIP_GUIDE);
        Refusal::Set(button.Get(), "Tap EQUIP!");
    }
}
void WeaponEquipmentView::ShowOnboardingArrow(OnBoardingType type) {
    // Stored first, because AllowButtons decides from it which button the step locks.
    _onboardingType = type;
    AllowButtons();
    if (type == OnBoardingType::NONE) return OnBoardingManager::HideUIArrow();
    auto& button = type == OnBoardingType::EQUIP_GUIDE ? BTN_EquipReal : BTN_StoreReal;
    OnBoardingManager::SetUIArrow(E_TutoProgress::WeaponCreated, button->GetObject()->Position());
}

// ---- The warning

void WeaponGachaSellPopup::SetFinishEvent(std::function<void()> onConfirm, std::function<void()> onCancel) {
    _onConfirm = std::move(onConfirm);
    _onCancel = std::move(onCancel);
}
void WeaponGachaSellPopup::OnButtonEvent(Button* button) {
    WeaponGachaSellPopup_Base::OnButtonEvent(button);
    // Any button other than confirm counts as cancel. This refers to the stored callback, not to a
    // copy, so a callback must not set new ones while it runs.
    auto& chosen = BTN_Confirm == button ? _onConfirm : _onCancel;
    if (chosen) chosen();
    if (BTN_Confirm != button) SoundManager::PlaySfx("UI_Close");
    Hide();
}

} // namespace Vantrel
