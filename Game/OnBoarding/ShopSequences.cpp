/*
 * Walks the player through three arrows, which Init puts into a list that _curStep indexes.
 * Starting, resuming and moving all end in RunStep, which calls the entry at that index; its false
 * result means the end to MoveToNextStep and an error to the others. Moving passes over steps
 * whose registered condition holds. Init must come before StartSequence, as the list is empty
 * until then.
 */
#include "Game/OnBoarding/ShopSequences.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/ViewManager.h"
#include "Game/InAppShop/InAppShopView.h"
#include "Game/OnBoarding/OnBoardingManager.h"

namespace Vantrel {

void Sequence_ShopBuyChest::Init() {
    // The order must match ESquence, since IsValidStep judges an index by those names.
    _sequenceStep = {[this] { ShowLobbyBottomButtonArrow(); }, [this] { ShowChestTabArrow(); }, [this] { ShowChestBuyButtonArrow(); }};
}
void Sequence_ShopBuyChest::Release() {
    _sequenceStep.clear();
    _curStep = 0;
    _isFinish = false;
}

void Sequence_ShopBuyChest::StartSequence() {
    _isFinish = false;
    _curStep = 0;
    ResumeStep();
}
void Sequence_ShopBuyChest::FinishSequence() {
    _curStep = 0;
    _isFinish = true;
    // Gives the shop back to the player, which the chest steps may have restricted.
    RestrictShop(false);
}
void Sequence_ShopBuyChest::ResumeStep() {
    if (!RunStep()) Log::Error("[Sequence_ShopBuyChest.ResumeStep]온보딩이 등록되지 않았습니다!");
}
void Sequence_ShopBuyChest::RestartStep() {
    if (_isFinish) return;
    _curStep = 0;
    ResumeStep();
}
// Leaves _curStep alone, so ResumeStep shows the same arrow again.
void Sequence_ShopBuyChest::PauseStep() { OnBoardingManager::HideUIArrow(); }

bool Sequence_ShopBuyChest::RunStep() {
    if (_curStep < 0 || _curStep >= int32_t(_sequenceStep.size())) return false;
    _sequenceStep[size_t(_curStep)]();
    return true;
}
void Sequence_ShopBuyChest::MoveToNextStep() {
    // From step 0 with the chest tab's condition true, next goes from 1 to 2 and the buy button is
    // shown at once. If that one's condition holds as well, next reaches 3, and the step falls
    // back to the direct neighbour, 1. From step 2 there is no neighbour, so _curStep becomes 3,
    // RunStep fails and the guide finishes.
    int32_t count = int32_t(_sequenceStep.size()), next = _curStep + 1;
    while (next < count && IsValidStep(next)) ++next;
    _curStep = next < count ? next : _curStep + 1;
    if (!RunStep()) FinishSequence();
}
void Sequence_ShopBuyChest::MoveToPrevStep() {
    if (_isFinish) return;
    // Step 0 always counts as passed over, so it is reached only through the fallback to the
    // direct neighbour: from step 1, previous runs down to -1 and _curStep becomes 0.
    int32_t previous = _curStep - 1;
    while (previous >= 0 && IsValidStep(previous)) --previous;
    _curStep = previous >= 0 ? previous : _curStep - 1;
    if (!RunStep()) Log::Error("[Sequence_ShopBuyChest.MoveToPrevStep]온보딩이 등록되지 않았습니다!");
}
// True means that the step can be left out. A condition that no screen has registered counts as
// false, so its step is shown.
bool Sequence_ShopBuyChest::IsValidStep(int32_t step) const {
    auto holds = [](ESequenceCondition condition) {
        const std::function<bool()>* check = OnboardingSequenceManager::GetOnboardingCondition(condition);
        return check && (*check)();
    };
    switch (step) {
    case Step_LobbyBottomButton: return true;
    case Step_ChestTab: return holds(ESequenceCondition::CanFocusChestTab);
    case Step_ChestBuyButton: return holds(ESequenceCondition::CanFocusChestBuyButton);
    case Finish: return false;
    }
    Log::Error(Format("[IsValidStep]없는 step({0})입니다.", step));
    return false;
}

void Sequence_ShopBuyChest::ShowArrow(ESequenceTarget at, int sortingOrder) {
    if (SceneObject* target = OnboardingSequenceManager::GetOnboardingTarget(at))
        OnBoardingManager::SetUIArrow(_keyStep, target, sortingOrder);
}
void Sequence_ShopBuyChest::ShowLobbyBottomButtonArrow() {
    // Checked before hiding, so an arrow already on screen stays when the button is not
    // registered.
    if (!OnboardingSequenceManager::GetOnboardingTarget(ESequenceTarget::LobbyBottomButton_Shop)) return;
    OnBoardingManager::HideUIArrow();
    ShowArrow(ESequenceTarget::LobbyBottomButton_Shop, SORTING_ORDER_LOBBY_MAIN);
}
void Sequence_ShopBuyChest::ShowChestTabArrow() {
    // Without the tab the shop is not restricted either, so the player is not held in it with
    // nothing to press.
    if (!OnboardingSequenceManager::GetOnboardingTarget(ESequenceTarget::Shop_Tab_Chest)) return;
    RestrictShop(true);
    ShowArrow(ESequenceTarget::Shop_Tab_Chest, OnBoardingManager::DEFAULT_UI_SORTING_ORDER);
}
void Sequence_ShopBuyChest::ShowChestBuyButtonArrow() {
    RestrictShop(true);
    ShowArrow(_buyButton, OnBoardingManager::DEFAULT_UI_SORTING_ORDER);
}
void Sequence_ShopBuyChest::RestrictShop(bool isRestricted) {
    // Guides that do not restrict the shop never touch its state, not even on finishing. The view
    // may be missing, for instance when the guide ends outside the shop.
    auto* shop = _isShopRestricted ? ViewManager::GetView<InAppShopView>() : nullptr;
    if (shop) shop->SetOnboardingInteractable(!isRestricted);
}

} // namespace Vantrel
