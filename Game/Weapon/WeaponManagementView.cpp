/*
 * Runs the weapon screen: it joins the equipped slots, the bag, the hero's preview and the
 * tutorial's arrow. Show resets the screen through HideWeaponEquipMode, which also refreshes it,
 * then plays a reserved equip effect and starts listening; Hide undoes this. Equip mode hangs on
 * _isChangeWeaponMode: ShowWeaponEquipMode lifts a card out, PlayEquipWeaponFx flies it to a slot,
 * and the landing calls HideWeaponEquipMode. The effect changes no equipment; it shows what has
 * been decided elsewhere. Merging and recycling hide this screen and hand over a callback that
 * opens it again.
 */
#include "Game/Weapon/WeaponManagementView.h"
#include "Engine/Canvas/Priced.h"
#include "Engine/Canvas/Widgets.h"
#include "Game/Battle/PreviewPlayer.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/Battle/TotalPowerToastView.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Costume/CostumeManagementView.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/UI/InfoToastView.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UI/PlayerInfoPopupView.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponForge.h"
#include "Game/Weapon/WeaponMergeView.h"
#include "Game/Weapon/WeaponRecycleView.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

using enum E_TutoProgress;

COMPONENT(WeaponManagementView)

void WeaponManagementView::ShowDetails(int32_t uniqueId) {
    Arsenal::ShowDetailView(uniqueId, [] {
        // The screen is looked up again when the callback runs, because it may be gone or hidden
        // by then.
        auto* screen = ViewManager::GetView<WeaponManagementView>();
        if (!screen || !screen->IsVisible()) return;
        TotalPowerToastView::Move(TotalPowerToastView::OverHisPower);
        screen->RefreshUI();
        screen->ShowOnboarding();
    });
    TotalPowerToastView::Move(TotalPowerToastView::AboveACard); // what a new level brings is read on the card
}

void WeaponManagementView::Init() {
    _equipInfo->Init();
    _inventoryView->Init();
    // The flight moves this card, and HideWeaponEquipMode needs the place to put it back.
    _selectFormStartPos = _selectedWeaponForm->GetObject()->LocalPosition();
    OnBoardingManager::OnChangeTutoProgress.Add(this, &WeaponManagementView::CheckTutoProgressChanged);
    GetObject()->SetActive(false);
}
void WeaponManagementView::Release() {
    OnBoardingManager::OnChangeTutoProgress.Remove(this, &WeaponManagementView::CheckTutoProgressChanged);
    _equipInfo->Release();
    _inventoryView->Release();
}

void WeaponManagementView::ShowHero() {
    PreviewPlayer::ShowOn(RIMG_Hero.Get());
    TotalPowerToastView::Move(TotalPowerToastView::OverHisPower); // one looks at his face, and at what he holds
}
void WeaponManagementView::Show(std::function<void()> onClose, const Args&) {
    GetObject()->SetActive(true);
    ShowHero();
    _onClose.Add(std::move(onClose));
    _inventoryView->Show();
    HideWeaponEquipMode();
    // The exchange clears the reservation, so it plays for one opening. The weapon is read from
    // the slot itself, so it has to be equipped before the screen opens.
    if (int32_t slot = std::exchange(_reservedEquipWeaponFXIndex, -1); auto weapon = WeaponSlots::GetWeaponStatusAtSlotIndex(slot)) {
        ShowWeaponEquipMode(weapon);
        PlayEquipWeaponFx(slot);
    }
    SoundManager::PlaySfx("UI_Weapons");
    // Listening is switched off first, so that a Show on an open screen doesn't register twice.
    Listen(false);
    Listen(true);
    ShowOnboarding();
}
void WeaponManagementView::Hide() {
    // A second Hide would otherwise play the sound and call the close listeners again.
    if (!IsVisible()) return;
    GetObject()->SetActive(false);
    if (auto* hero = PreviewPlayer::Instance()) hero->HidePreview();
    _onClose();
    EndShake();
    _equipInfo->ShakeStop();
    _inventoryView->Hide();
    SoundManager::PlaySfx("UI_Close");
    TotalPowerToastView::Move(0);
    Listen(false);
}
void WeaponManagementView::Listen(bool isOn) {
    TotalPowerManager::OnChangeTotalPower.Listen(isOn, this, &WeaponManagementView::UpdateTotalPower);
    WeaponSlots::OnChangeEquipWeapon.Listen(isOn, this, &WeaponManagementView::RefreshEquipBestButton);
    WeaponSlots::OnChangeMaxSlotCount.Listen(isOn, this, &WeaponManagementView::OnChangeMaxSlotCount);
}

void WeaponManagementView::RefreshUI() {
    _equipInfo->RefreshUI();
    _inventoryView->RefreshUI();
    RefreshEquipBestButton();
    GO_New_Merge->SetActive(WeaponForge::IsMergeAble());
    auto show = [this](const Ref<Button>& button, E_OpenContentsType content) {
        // Asking for the mode here keeps a refresh during equip mode from bringing these buttons
        // back.
        button->GetObject()->SetActive(!_isChangeWeaponMode && OnBoardingManager::IsOpenedType(content));
    };
    show(BTN_Merge, E_OpenContentsType::OpenWeaponMerge);
    show(BTN_Recycle, E_OpenContentsType::OpenWeaponRecycle);
    // Takes the place of the merge button: it needs three alike while merging is still closed,
    // whereas the button needs merging to be open.
    GO_MergeLater->SetActive(!_isChangeWeaponMode && WeaponForge::IsMergeAble() &&
                             !OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenWeaponMerge));
    GO_MergeLater->GetComponent<Text>()->SetText("You have three alike!\nMerging opens\n" + QuestManager::WhenBegins(MergeWeapon) + ".");
    UpdateTotalPower(TotalPowerManager::TotalPower());
}
void WeaponManagementView::RefreshEquipBestButton() {
    bool canImprove = WeaponSlots::IsRecommend_EquipOptimized();
    IMG_EquipBestBG_On->GetObject()->SetActive(canImprove);
    GO_New_EquipBest->SetActive(canImprove);
    IMG_EquipBestBG_Off->GetObject()->SetActive(!canImprove);
}
void WeaponManagementView::UpdateTotalPower(int64_t power) { TMP_TotalPower->SetText(Exrensions::To1000KFormat(power)); }

// ---- A weapon in search of its place

void WeaponManagementView::ShowWeaponEquipMode(const OwnedWeapon& weapon) {
    _isChangeWeaponMode = true;
    _equipInfo->ShowEquipMode(weapon);
    _inventoryView->ShowEquipMode();
    GO_EquipMode->SetActive(true);
    _selectedWeaponForm->SetForm(*weapon);
    // RefreshUI keeps the first two hidden through the flag, but it doesn't touch BTN_EquipBest,
    // so HideWeaponEquipMode has to show that one again itself.
    for (auto& button : {BTN_Merge, BTN_Recycle, BTN_EquipBest}) button->GetObject()->SetActive(false);
    GO_MergeLater->SetActive(false);
    BTN_EquipModeCancel->GetObject()->SetActive(true);
    // Ends a shake that is still running and sets the card straight before the new loop takes over
    // the token.
    EndShake();
    constexpr Vector3 range = WeaponEquipSlotForm::SHAKE_EULER_RANGE;
    _shakeToken = Quorvel::TweenUtil::LoopRotation(_selectedWeaponForm, {-range, range}, {true, 0.2});
    ShowOnboarding();
}
void WeaponManagementView::HideWeaponEquipMode() {
    // Must be cleared before the RefreshUI below, or the merge and recycle buttons would stay
    // hidden.
    _isChangeWeaponMode = false;
    EndShake();
    // The flight has to stop before position and scale are put back, or it would go on moving the
    // card afterwards.
    EndFlight();
    _equipInfo->HideEquipMode();
    _inventoryView->HideEquipMode();
    GO_EquipMode->SetActive(false);
    _selectedWeaponForm->GetObject()->SetLocalPosition(_selectFormStartPos);
    _selectedWeaponForm->GetObject()->SetLocalScale(Vector3::One);
    BTN_EquipBest->GetObject()->SetActive(true);
    RefreshUI();
}
void WeaponManagementView::EndShake() {
    _shakeToken.Stop();
    _selectedWeaponForm->GetObject()->SetLocalRotation({});
}

void WeaponManagementView::EndFlight() {
    _flightToken.Stop();
    _shrinkToken.Stop();
}

void WeaponManagementView::PlayEquipWeaponFx(int32_t slotIndex) {
    _equipInfo->ShakeStop();
    // The place is shown empty while the card is on its way, so the weapon isn't seen twice.
    _equipInfo->ShowEmptySlot(slotIndex);
    EndShake();
    BTN_EquipModeCancel->GetObject()->SetActive(false);
    EndFlight(); // a second tap may send it elsewhere
    _shrinkToken = Quorvel::TweenUtil::TweenScale(_selectedWeaponForm, Vector3::One * 0.6f, {false, _equipTime}); // as large as the place
    _flightToken = Quorvel::TweenUtil::TweenPosition(_selectedWeaponForm, _equipInfo->GetWeaponFormPosition(slotIndex),
                                                     Quorvel::TweenUtil::Params(false, _equipTime).SetCurve(_equipCurve),
                                                     [screen = Ref<WeaponManagementView>(this), slotIndex](int32_t) {
                                                         // The screen may be gone when the card lands. If it
                                                         // is there, equip mode ends first, which refreshes
                                                         // the slots, and then the slot is bumped.
                                                         if (!screen) return;
                                                         screen->HideWeaponEquipMode();
                                                         screen->_equipInfo->Bump(slotIndex);
                                                     });
}

// ---- Buttons

static bool IsGuided() { // the arrow shows what comes first
    // Steps in which costume, info and cancel are blocked. LevelUpWeapon and BatchMergeWeapon get
    // an arrow too, but block nothing.
    E_TutoProgress step = OnBoardingManager::TutoProgress();
    return step == UnlockWeaponSlot || step == EquipSubWeapon || step == RecycleWeapon || step == MergeWeapon || step == EquipWeapon;
}
void WeaponManagementView::OnButtonEvent(Button* button) {
    WeaponManagementView_Base::OnButtonEvent(button);
    if (BTN_Close == button || BTN_BgBlack == button) {
        // Done here and not in Hide, so going to merge or recycle leaves the red dots alone.
        Arsenal::HideAllRedDot();
        Hide();
        return ViewManager::ShowView<LobbySideMenuButtons>();
    }
    if (BTN_EquipBest == button) return EquipBest();
    auto comeBack = [] { ViewManager::ShowView<WeaponManagementView>(); };
    if (BTN_Merge == button) {
        ViewManager::ShowView<WeaponMergeView>(comeBack);
        return Hide();
    }
    if (BTN_Recycle == button) {
        ViewManager::ShowView<WeaponRecycleView>(comeBack);
        return Hide();
    }
    if (BTN_Rotate == button) {
        SoundManager::PlaySfx("UI_Click_Switch");
        Quorvel::TweenUtil::TweenLocalRotation(PreviewPlayer::Instance()->TF_Rotator(), Vector3(0, 360, 0), {false, 0.8});
    }
    // The order matters: closing, equipping the best, merging, recycling and rotating are handled
    // above and work during a guided step, while the buttons below do nothing then.
    if (IsGuided()) return;
    if (BTN_Costume == button)
        ViewManager::ShowView<CostumeManagementView>([screen = Ref<WeaponManagementView>(this)] {
            // This screen stays open under the costumes, so coming back needs just the hero again,
            // and not if the screen was closed meanwhile.
            if (screen && screen->IsVisible()) screen->ShowHero();
        });
    if (BTN_Info == button) ViewManager::ShowView<PlayerInfoPopupView>();
    if (BTN_EquipModeCancel == button) HideWeaponEquipMode();
}

void WeaponManagementView::EquipBest() {
    SoundManager::PlaySfx("UI_Equip");
    // With nothing to improve, a message appears at the button and the slots stay as they are.
    if (!WeaponSlots::IsRecommend_EquipOptimized())
        return ViewManager::ShowView<InfoToastView>(nullptr, {"Best Gear Equipped!", BTN_EquipBest->GetObject()->Position(), 0.3f});
    std::vector<OwnedWeapon> before;
    // Taken before the change, because afterwards the slots give the new weapons. If A and B
    // become A and C, slot 1 alone is bumped.
    for (int32_t slot = 0; slot < WeaponSlots::UnlockedSlotCount(); ++slot) before.push_back(WeaponSlots::GetWeaponStatusAtSlotIndex(slot));
    WeaponSlots::EquipBestWeapons();
    RefreshUI();
    ShowOnboarding();
    for (int32_t slot = 0; slot < int32_t(before.size()); ++slot) // a twin of the one before looks the same
        if (WeaponSlots::GetWeaponStatusAtSlotIndex(slot) != before[size_t(slot)]) _equipInfo->Bump(slot);
}

// ---- The tutorial's arrow

void WeaponManagementView::CheckTutoProgressChanged(E_TutoProgress) {
    // A hidden screen can skip this, since Show asks for the arrow itself.
    if (IsVisible()) ShowOnboarding();
}
Routine WeaponManagementView::Co_ShowOnboarding() {
    // What follows is read one frame later, so changes made after the call in the same frame, such
    // as entering equip mode, still count.
    co_await NextFrame();
    for (auto& button : {BTN_Info, BTN_Costume}) {
        button->SetInteractable(!IsGuided());
        Refusal::Set(button.Get(), "Follow the arrow first!");
    }
    // Must follow the loop, which makes the costume button usable again outside guided steps. The
    // later message also replaces the one about the arrow.
    if (!OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenCostume)) {
        BTN_Costume->SetInteractable(false);
        Refusal::Set(BTN_Costume.Get(), "Hats come with the Hat Shop!");
    }
    E_TutoProgress step = OnBoardingManager::TutoProgress();
    auto pointAt = [step](const Vector3& place) { OnBoardingManager::SetUIArrow(step, place); };
    // The arrow goes in two stages: first to the strongest weapon not worn, then, in equip mode,
    // to its place. That is slot 0 for EquipWeapon and slot 1 for EquipSubWeapon.
    if (step == EquipWeapon || step == EquipSubWeapon)
        pointAt(_isChangeWeaponMode ? _equipInfo->GetWeaponFormPosition(step == EquipSubWeapon ? 1 : 0)
                                    : _inventoryView->GetOnboardingFirstItemPosition());
    if (step == UnlockWeaponSlot) pointAt(_equipInfo->GetWeaponFormPosition(1));
    if (step == LevelUpWeapon) pointAt(_equipInfo->GetWeaponFormPosition(0));
    if (step == RecycleWeapon) pointAt(BTN_Recycle->GetObject()->Position());
    // Both steps start at the same button, because merging has its own screen.
    if (step == MergeWeapon || step == BatchMergeWeapon) pointAt(BTN_Merge->GetObject()->Position());
}

} // namespace Vantrel
