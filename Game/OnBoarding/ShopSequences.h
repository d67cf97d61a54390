/*
 * Declares one guide of three steps and four variants of it, which differ only in the values they
 * pass to its constructor: the tutorial step, the buy button and whether the shop is restricted
 * meanwhile. The base holds all the behaviour, and OnboardingSequenceManager drives it through
 * IOnboardingContext. A new chest therefore needs a variant here and a registration in that
 * manager's Init.
 */
#pragma once
#include "Game/OnBoarding/OnboardingSequenceManager.h"

namespace Vantrel {

// Leads to a weapon box: the lobby's shop button, the shop's chest tab, the box's buy button.
class Sequence_ShopBuyChest : public IOnboardingContext {
public:
    Sequence_ShopBuyChest(E_TutoProgress keyStep, ESequenceTarget buyButton, bool isShopRestricted = false)
        : _keyStep(keyStep), _buyButton(buyButton), _isShopRestricted(isShopRestricted) {}

    int32_t CurStep() const override { return _curStep; }
    const std::vector<std::function<void()>>& StepActions() const override { return _sequenceStep; }
    void Init() override;
    void Release() override;
    void StartSequence() override;
    void FinishSequence() override;
    void MoveToNextStep() override;
    void MoveToPrevStep() override;
    void RestartStep() override;
    void ResumeStep() override;
    void PauseStep() override;

private:
    static constexpr int SORTING_ORDER_LOBBY_MAIN = 1;
    // The values are indexes into _sequenceStep; Finish equals its length, 3, and has no action.
    enum ESquence : int32_t { Step_LobbyBottomButton, Step_ChestTab, Step_ChestBuyButton, Finish };

    void ShowLobbyBottomButtonArrow();
    void ShowChestTabArrow();
    void ShowChestBuyButtonArrow();
    void ShowArrow(ESequenceTarget at, int sortingOrder);
    void RestrictShop(bool isRestricted);
    bool IsValidStep(int32_t step) const; // it is passed over
    bool RunStep();                       // false when there is none

    E_TutoProgress _keyStep;
    ESequenceTarget _buyButton;
    bool _isShopRestricted; // only what the guide shows can be pressed
    // The entries capture this, so the object must stay where it is once Init has run.
    std::vector<std::function<void()>> _sequenceStep;
    int32_t _curStep = 0;
    // Needed beside _curStep, because finishing sets that to 0, which is also the first step. It
    // keeps RestartStep and MoveToPrevStep from bringing the guide back.
    bool _isFinish = false;
};

// Points at the same button as Sequence_ShopNovisBuyChest, but is the one variant that restricts
// the shop.
struct Sequence_ShopFirstBuyChest : Sequence_ShopBuyChest {
    Sequence_ShopFirstBuyChest()
        : Sequence_ShopBuyChest(E_TutoProgress::PurchaseShopFirstChest, ESequenceTarget::Shop_Button_NovisChestBuy, true) {}
};
struct Sequence_ShopNovisBuyChest : Sequence_ShopBuyChest {
    Sequence_ShopNovisBuyChest()
        : Sequence_ShopBuyChest(E_TutoProgress::PurchaseShopNovisChest, ESequenceTarget::Shop_Button_NovisChestBuy) {}
};
struct Sequence_ShopExpertBuyChest : Sequence_ShopBuyChest {
    Sequence_ShopExpertBuyChest()
        : Sequence_ShopBuyChest(E_TutoProgress::PurchaseShopExpertChest, ESequenceTarget::Shop_Button_ExpertChestBuy) {}
};
struct Sequence_ShopWarriorBuyChest : Sequence_ShopBuyChest {
    Sequence_ShopWarriorBuyChest()
        : Sequence_ShopBuyChest(E_TutoProgress::PurchaseShopWarriorChest, ESequenceTarget::Shop_Button_WarriorChestBuy) {}
};

} // namespace Vantrel
