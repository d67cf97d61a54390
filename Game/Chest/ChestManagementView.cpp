/*
 * Runs the chest house screen and keeps its slots current while it is open. Show holds the camera,
 * draws everything from ChestManager and then listens to its chest events; Hide lets go of all
 * this and calls the caller's closing function. The events carry the chest, whose SlotIndex picks
 * the form to redraw. Init has to come first, since it gives forms and buttons their slot indexes.
 */
#include "Game/Chest/ChestManagementView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SoundManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"

namespace Vantrel {

COMPONENT(ChestManagementView)

void ChestManagementView::Init() {
    for (size_t i = 0; i < _chestRevealForms.size(); ++i) _chestRevealForms[i]->Init(int32_t(i));
    for (size_t i = 0; i < _purchaseButtons.size(); ++i) _purchaseButtons[i]->Init(int32_t(i));
    GetObject()->SetActive(false);
}
void ChestManagementView::Release() {
    for (auto& form : _chestRevealForms) form->Release();
    for (auto& button : _purchaseButtons) button->Release();
}

void ChestManagementView::Show(std::function<void()> onClose, const Args& datas) {
    // One argument is required, but its content isn't read: RefreshUI takes the chests from
    // ChestManager.
    if (datas.size() != 1) return Log::Error("[ChestManagementView]RefreshData 파라미터 개수 에러");
    // Noted before the object is switched on, so that a second Show without a Hide doesn't
    // subscribe twice.
    bool isShown = GetObject()->IsActive();
    _onClose = std::move(onClose);
    _cameraRest = CameraManager::Wait();
    GetObject()->SetActive(true);
    RefreshUI();
    // RefreshUI may complete chests and raise events. On a fresh Show nobody listens here yet, and
    // the forms are drawn from the finished state.
    if (!isShown) Listen(true);
    StartRoutine(Co_ShowGuideArrow());
    SoundManager::PlaySfx("UI_Equip");
    GlobalEventManager::AddEventCount(E_GlobalEventType::ChestHouseView_Enter, 1, 0);
}
Routine ChestManagementView::Co_ShowGuideArrow() {
    // The button's position is read one frame after the view was switched on, not in the same one.
    co_await NextFrame();
    E_TutoProgress step = OnBoardingManager::TutoProgress();
    // The number of open slots is the index of the next button. With every slot open it lies past
    // the end, and no arrow is set.
    if (size_t next = size_t(ChestManager::UnlockedSlotCount()); step == E_TutoProgress::UnlockChestSlot && next < _purchaseButtons.size())
        OnBoardingManager::SetUIArrow(step, _purchaseButtons[next]->BTN_Purchase->GetObject()->Position());
}

void ChestManagementView::Hide() {
    // Keeps a repeated Hide from calling the closing function and counting the exit again.
    if (!GetObject()->IsActive()) return;
    // Replacing the hold with an empty one gives up the camera wait that Show took.
    _cameraRest = {};
    GetObject()->SetActive(false);
    _onClose();
    Listen(false);
    SoundManager::PlaySfx("UI_Close");
    if (OnBoardingManager::TutoProgress() == E_TutoProgress::UnlockChestSlot) OnBoardingManager::HideUIArrow();
    GlobalEventManager::AddEventCount(E_GlobalEventType::ChestHouseView_Exit, 1, 0);
}

void ChestManagementView::Listen(bool isOn) {
    ChestManager::OnChestAcquired.Listen(isOn, this, &ChestManagementView::OnChestAcquired);
    ChestManager::OnRevealStarted.Listen(isOn, this, &ChestManagementView::OnChestChanged);
    ChestManager::OnRevealCompleted.Listen(isOn, this, &ChestManagementView::OnChestChanged);
}
void ChestManagementView::OnChestAcquired(const OwnedChest& chest) { _chestRevealForms[size_t(chest->SlotIndex)]->SetData(chest); }
// A new chest reports its start before its arrival, so this may first reach a form that is still
// empty; OnChestAcquired then gives it the chest.
void ChestManagementView::OnChestChanged(const OwnedChest& chest) { _chestRevealForms[size_t(chest->SlotIndex)]->UpdateState(); }

void ChestManagementView::RefreshUI() {
    auto& chests = ChestManager::OwnChestList();
    // The list has an entry for every possible slot, empty ones included, so the view needs as
    // many forms as the slot limit.
    if (chests.size() > _chestRevealForms.size())
        return Log::Error(
            Format("소유한 상자 데이터 개수({0})가 표기할 수 있는 최대 개수({1})보다 많습니다.", chests.size(), _chestRevealForms.size()));
    // Before drawing, so that chests that ripened while the view was closed appear as complete.
    ChestManager::TryRevealCompleteChest_AllSlot();
    for (size_t i = 0; i < chests.size(); ++i) _chestRevealForms[i]->SetData(chests[i]);
    ShowPrices();
}
void ChestManagementView::ShowPrices() {
    for (auto& button : _purchaseButtons) button->Refresh();
    _miniShop->RefreshUI();
}

void ChestManagementView::OnButtonEvent(Button* button) {
    if (BTN_Close == button) Hide();
}

} // namespace Vantrel
