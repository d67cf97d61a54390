/*
 * Shows the cargo as a bar with its fill and a card for each kind. Update redraws both from the
 * cargo list when the changed flag is set, while a new maximum and the alert for a full cargo go
 * from CargoHold's events straight to the bar. Camera focus hides the view by alpha, and the
 * onboarding state switches its contents on and off. Release undoes the subscriptions that Init
 * made.
 */
#include "Game/UserCurrency/CargoMainView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Time.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Battle/Player.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

COMPONENT(CargoMainView)
COMPONENT(CargoBarUI)
COMPONENT(CargoItemListUI)
COMPONENT(CargoItemForm)

// ---- The view

void CargoMainView::Init() {
    // The sum for the run starts at 0 although the record may already hold goods.
    CargoHold::ReCalculateCurCargoAmount();
    _cargoBarUI->Init(CargoHold::CargoItemList(), CargoHold::MaxCargo());
    // The bar has just been filled, but the cards have not; this makes the next Update draw them.
    _isChangedCargo = true;
    // Sets the state as it is now; a later opening arrives through the action added in Subscribe.
    SetCargoVisible(OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenCargo));
    RefreshAutoHuntingVisible(false);
    Subscribe(true);
}
void CargoMainView::Release() {
    Subscribe(false);
    _isChangedCargo = false;
}

// One list serves both ways, so adding and removing stay in step. A new event belongs here, with
// the same receiver and method for both.
void CargoMainView::Subscribe(bool isOn) {
    CameraManager::OnStartFocus.Listen(isOn, this, &CargoMainView::VisibleOff);
    CameraManager::OnFinishFocus.Listen(isOn, this, &CargoMainView::VisibleOn);
    CargoHold::OnAddStackableItem_Cargo.Listen(isOn, this, &CargoMainView::ShowItemAddToast);
    CargoHold::OnChangeMaxCargo.Listen(isOn, _cargoBarUI.Get(), &CargoBarUI::UpdateMaxCargo);
    CargoHold::OnEat_DuringCargoMaxed.Listen(isOn, _cargoBarUI.Get(), &CargoBarUI::ShowAlertTMPAnim);
    CargoHold::OnChangeStackableItem_Cargo.Listen(isOn, this, &CargoMainView::RefreshCargoData);
    if (isOn)
        OnBoardingManager::AddOpenAction(E_OpenContentsType::OpenCargo, this, &CargoMainView::SetCargoVisible);
    else
        OnBoardingManager::RemoveOpenAction(E_OpenContentsType::OpenCargo, this, &CargoMainView::SetCargoVisible);
    // When subscribing, the player must already exist. On release it may be gone, and then there
    // is nothing to remove.
    if (isOn || Player::IsInit()) Player::Instance()->_onChangeAutoMode.Listen(isOn, this, &CargoMainView::RefreshAutoHuntingVisible);
}

// Tells of the alpha alone, which camera focus changes; contents switched off by SetCargoVisible
// still count as visible here.
bool CargoMainView::IsVisible() const { return _canvasGroup->Alpha() == 1; }
void CargoMainView::VisibleOn() { _canvasGroup->SetAlpha(1); }
void CargoMainView::VisibleOff() { _canvasGroup->SetAlpha(0); }
void CargoMainView::SetCargoVisible(bool isShow) { RTF_Contents->GetObject()->SetActive(isShow); }
void CargoMainView::RefreshAutoHuntingVisible(bool isAutoMode) { IMG_Auto->GetObject()->SetActive(isAutoMode); }
void CargoMainView::Update() {
    auto* cargo = CargoHold::CargoItemList();
    // The flag stays set while the view is hidden or there is no record, so the change is drawn as
    // soon as both are there again.
    if (!_isChangedCargo || !cargo || !IsVisible()) return;
    _isChangedCargo = false; // however many changes a frame had
    _cargoBarUI->UpdateCurCargo(cargo);
    _cargoItemListUI->UpdateCargoItemList(*cargo);
}

void CargoMainView::ShowItemAddToast(E_StackableItemType type, int64_t addAmount) {
    // Only gains of precious kinds get the toast.
    if (addAmount <= 0 || !StackableItemHelper::IsPreciousItem(type)) return;
    IMG_PreciousItem->SetSprite(CacheResourceManager::Instance().GetCurrencyIcon(type));
    AMT_AcquirePreciousItem->Play("ShowItem");
}

// ---- The bar

void CargoBarUI::Init(const Purse::Amounts* cargoDict, int64_t maxCargo) {
    _maxCargo = maxCargo;
    // UpdateCurCargo returns early without a cargo list, so this call draws the bar in that case.
    // It needs the maximum set above.
    UpdateRateUI();
    UpdateCurCargo(cargoDict);
    _alertingTimer.SetAlarmTime(ALERT_ANIM_COOLTIME);
}
void CargoBarUI::UpdateMaxCargo(int64_t maxCargo) {
    _maxCargo = maxCargo;
    UpdateRateUI();
}
void CargoBarUI::UpdateCurCargo(const Purse::Amounts* cargoDict) {
    if (!cargoDict) return;
    _curCargo = 0;
    for (auto& [type, amount] : *cargoDict) _curCargo += amount;
    UpdateRateUI();
}
void CargoBarUI::UpdateRateUI() {
    // Over-full counts as full, and so does a maximum of 0, which keeps the division below from a
    // zero divisor as long as amounts aren't negative. At 30 of 120 the gauge stands at 0.25; once
    // full, gauge and text stay as last drawn.
    bool isFull = _curCargo >= _maxCargo;
    AMT_MaxBar->GetObject()->SetActive(isFull);
    if (isFull) return;
    _cargoGauge->SetFillAmount(float(_curCargo) / float(_maxCargo));
    TMP_CargoText->SetText("CARGO (" + Exrensions::To1000KFormat(_curCargo) + "/" + Exrensions::To1000KFormat(_maxCargo) + ")");
}
void CargoBarUI::Update() { _alertingTimer.ElapsedTime(Time::DeltaTime()); }
void CargoBarUI::ShowAlertTMPAnim() {
    // Touches during the cooldown are dropped, so a hero standing among goods doesn't restart the
    // animation each time. Update moves the timer on.
    if (!_alertingTimer.TimeOver()) return;
    AMT_FullText->Play("ShowAlert");
    AMT_MaxBar->Play("ShowAlert");
    _alertingTimer.StartTimer(ALERT_ANIM_COOLTIME);
}

// ---- The cards

void CargoItemListUI::UpdateCargoItemList(const Purse::Amounts& cargoList) {
    // Cards are added as needed and kept: going from 5 kinds to 3 hides the last two, and a later
    // fourth kind takes one of them again.
    while (_cargoItemFormUIList.size() < cargoList.Count()) {
        auto* form = ObjectUtil::LoadAndInstantiate<CargoItemForm>(PATH_FORM, GetObject());
        // Leaves before the loop below, which needs a card for each kind.
        if (!form) return Log::Error(std::string("프리펩이 없습니다. 경로:") + PATH_FORM);
        _cargoItemFormUIList.push_back(form);
    }
    size_t used = 0;
    for (auto& [type, amount] : cargoList) {
        auto& form = _cargoItemFormUIList[used++];
        form->SetVisible(true);
        form->SetForm(type, amount);
    }
    while (used < _cargoItemFormUIList.size()) _cargoItemFormUIList[used++]->SetVisible(false);
}

void CargoItemForm::SetVisible(bool isVisible) {
    _canvasGroup->SetAlpha(isVisible);
    // The width goes to 0 too, because a card that is only transparent would still take up room in
    // the layout.
    _layoutElement->SetPreferredWidth(isVisible ? _preferWidth : 0);
}
void CargoItemForm::SetForm(E_StackableItemType itemType, int64_t amount) {
    IMG_Icon->SetSprite(CacheResourceManager::Instance().GetCurrencyIcon(itemType));
    TMP_Distance->SetText(Exrensions::To1000KFormat(amount));
    // A long amount widens the card: if the usual width were 100 and the icon's 40, a text of 50
    // would leave 100 and one of 80 would make it 120. This follows SetText because the text is
    // measured, and SetVisible has to come before SetForm because it sets the usual width again.
    _layoutElement->SetPreferredWidth(std::max(_preferWidth, TMP_Distance->GetRectTransform()->PreferredWidth() + ICON_WIDTH));
    // Stores the new amount while comparing the old, so drawing the same amount again doesn't play
    // the animation.
    if (std::exchange(_lastAmount, amount) != amount) AMT_Boing->Play("Boing");
}

} // namespace Vantrel
