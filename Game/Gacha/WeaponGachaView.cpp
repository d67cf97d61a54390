/*
 * Runs the smithy's screen: the outer view opens, fades and reports visits, and the popup inside
 * sells draws. A tap goes through Draw, which pays and gets the card at once, then Co_Open, which
 * holds back input while the smith strikes, then Present, which offers a weapon or puts the card
 * in the bag. Hiding makes the screen transparent but leaves it active, so a draw under way runs
 * to its end.
 */
#include "Game/Gacha/WeaponGachaView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Text/Format.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Gacha/GachaManager.h"
#include "Game/Gacha/SmithyUpgradePopup.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/UI/Price.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/UserCurrency/SmithyLevel.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponEquipmentView.h"

namespace Vantrel {

COMPONENT(GachaShopPopup)
COMPONENT(WeaponGachaView)

// ---- The smith

void GachaShopPopup::Init() {
    Listen(true);
    RefreshUI();
}
void GachaShopPopup::Release() { Listen(false); }
void GachaShopPopup::Listen(bool isOn) {
    // These stay connected from Init to Release, also while the screen is hidden.
    Purse::OnChangeCurrency.Listen(isOn, this, &GachaShopPopup::RefreshUI);
    SmithyLevel::OnChangeSmithyLevel.Listen(isOn, this, &GachaShopPopup::RefreshUI);
    SmithyLevel::OnChangeSmithyExpAcc.Listen(isOn, this, &GachaShopPopup::RefreshUI);
}

void GachaShopPopup::Show(int32_t smithyBuildingId) {
    _smithyBuildingID = smithyBuildingId;
    LockInput(false);
    _canvasGroup->SetInteractable(true);
    _smithyAnim->Play("Idle");
    for (Entrance* entrance : GetObject()->GetComponentsInChildren<Entrance>()) entrance->Play();
    RefreshUI();
    // Removed first, so that a second Show without a Hide between them does not leave the listener
    // registered twice.
    OnBoardingManager::OnChangeTutoProgress.Remove(this, &GachaShopPopup::OnChangeTutoProgress);
    OnBoardingManager::OnChangeTutoProgress.Add(this, &GachaShopPopup::OnChangeTutoProgress);
    StartRoutine(Co_ShowOnboarding());
}
void GachaShopPopup::Hide() { OnBoardingManager::OnChangeTutoProgress.Remove(this, &GachaShopPopup::OnChangeTutoProgress); }

void GachaShopPopup::RefreshUI() {
    bool isEnough = ShowPrice(IMG_CostIcon.Get(), TMP_Price.Get(), GachaManager::SmithyCostType(), GachaManager::SmithyCost());
    IMG_BtnFrame_On->GetObject()->SetActive(isEnough);
    IMG_BtnFrame_Off->GetObject()->SetActive(!isEnough);
    IMG_RedDot->GetObject()->SetActive(SmithyLevel::IsEnableSmithyUpgrade());
    TMP_Level->SetText(Format("Lv{0}", SmithyLevel::SmithyCurLevel()));
}

void GachaShopPopup::OnButtonEvent(Button* button) {
    GachaShopPopup_Base::OnButtonEvent(button);
    if (BTN_Close == button) ViewManager::HideView<WeaponGachaView>();
    if (BTN_Smith == button) ViewManager::ShowView<SmithyUpgradePopup>([this] { StartRoutine(Co_ShowOnboarding()); }, {_smithyBuildingID});
    if (BTN_Gacha == button) Draw();
}

void GachaShopPopup::Draw() {
    ItemFormFillInfo card;
    // A failed purchase leaves the input free and only lets the button refuse.
    if (!GachaManager::TryBuyWeaponGacha_Smithy(card)) return BTN_Gacha->Refuse();
    _canvasGroup->SetInteractable(false);
    LockInput(true);
    // The routine takes the card by value: Draw returns while it still runs, and its own card is
    // gone by then.
    StartRoutine(Co_Open(card));
}
void GachaShopPopup::LockInput(bool isLocked) { BTN_TouchBlock->GetObject()->SetActive(isLocked); }

Routine GachaShopPopup::Co_Open(ItemFormFillInfo card) {
    SoundManager::PlaySfx("UI_Click_Switch");
    SoundManager::PlaySfx("UI_Craft_Proc");
    IMG_Shine->GetObject()->SetActive(card.Rarity >= E_Rarity::Epic); // each stroke tells more of what is coming
    IMG_Shine->SetColor(SO_ConfigData::Instance()->GetColorByRarity(card.Rarity));
    _smithyAnim->Play("Pound");
    // One frame passes before the first question, as the animator may not yet report the state it
    // was just told to play, and the wait would end at once.
    co_await NextFrame();
    co_await While([this] { return _smithyAnim->IsIn("Pound"); });
    Present(card);
    // The touch block goes as soon as the card is shown, but the canvas group stays off until the
    // Get animation has ended, so that no second draw starts in the middle of it.
    LockInput(false);
    co_await While([this] { return _smithyAnim->IsIn("Get"); });
    _canvasGroup->SetInteractable(true);
}
void GachaShopPopup::Present(const ItemFormFillInfo& card) {
    bool isWeapon = card.Type == E_ItemType::Weapon || card.Type == E_ItemType::Weapon_Rarity;
    // A weapon without a status in the arsenal is treated like goods and goes straight into the
    // bag.
    if (auto weapon = isWeapon ? Arsenal::GetWeaponStatus(card.UniqueId) : nullptr)
        WeaponEquipmentView::Offer(weapon, nullptr, [this, card] { PutIn(card); });
    else
        PutIn(card);
}
void GachaShopPopup::PutIn(const ItemFormFillInfo& card) {
    _putInItemForm->SetForm(card);
    _putWeaponInAnim->GetObject()->SetActive(true);
    _putWeaponInAnim->Play("PutIn");
    SoundManager::PlaySfx("UI_ThrowAndGet", 0.6f);
}

Routine GachaShopPopup::Co_ShowOnboarding() {
    co_await NextFrame();
    E_TutoProgress step = OnBoardingManager::TutoProgress();
    if (step == E_TutoProgress::CreateWeapon) OnBoardingManager::SetUIArrow(step, BTN_Gacha->GetObject()->Position());
    if (step == E_TutoProgress::UpgradeSmithyGacha) OnBoardingManager::SetUIArrow(step, BTN_Smith->GetObject()->Position());
}

// ---- The screen

void WeaponGachaView::Init() {
    _gachaShopPopup->Init();
    SetVisible(false);
}
void WeaponGachaView::SetVisible(bool isVisible) {
    // A fade still running would go on lowering the alpha of a screen that has just been opened
    // again.
    _fading.Stop();
    _canvasGroup->SetAlpha(isVisible);
    _canvasGroup->SetBlocksTouches(isVisible);
    _canvasGroup->SetInteractable(isVisible);
}

Routine WeaponGachaView::Co_Fade() { // as other windows do
    constexpr float length = 0.1f;
    // Halfway, with 0.05 seconds left, the alpha is 0.5; the line after the loop sets the exact 0
    // that the steps may miss.
    for (float left = length; left > 0; left -= Time::DeltaTime()) {
        _canvasGroup->SetAlpha(left / length);
        co_await NextFrame();
    }
    _canvasGroup->SetAlpha(0);
}

void WeaponGachaView::Show(std::function<void()> onClose, const Args& datas) {
    if (datas.size() != 1) return Log::Error(Format("[{0}]Show 인자 전달 실패 length({1})", "WeaponGachaView", int(datas.size())));
    _cameraRest = CameraManager::Wait();
    _onClose = std::move(onClose);
    SetVisible(true);
    _gachaShopPopup->Show(datas[0].As<int32_t>());
    SoundManager::PlaySfx("UI_Craft");
    GlobalEventManager::AddEventCount(E_GlobalEventType::SmithyView_Enter, 1, 0);
}
void WeaponGachaView::Hide() {
    // The object stays active when hidden, so visibility is asked instead; a second Hide would
    // otherwise report the exit and call _onClose again.
    if (!IsVisible()) return;
    if (CameraManager::GetFocusEqueueCount() == 0) CameraManager::Instance()->ZoomOutBuilding();
    _cameraRest = {};
    OnBoardingManager::HideUIArrow();
    SetVisible(false);
    // Started after SetVisible, which would stop it; its first step puts the alpha back to 1 while
    // touches are already let through.
    _fading = StartRoutine(Co_Fade());
    _gachaShopPopup->Hide();
    SoundManager::PlaySfx("UI_Close");
    _onClose();
    GlobalEventManager::AddEventCount(E_GlobalEventType::SmithyView_Exit, 1, 0);
}

} // namespace Vantrel
