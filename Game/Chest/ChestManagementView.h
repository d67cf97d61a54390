/*
 * Declares the chest house view, which brings slots, purchase buttons and the counter together.
 * Its closing function and camera hold belong to the time between Show and Hide.
 */
#pragma once
#include "ChestManagementView_Base.h"
#include "Engine/Core/Hold.h"
#include "Game/Chest/ChestForms.h"
#include "Game/Common/IViewBase.h"
#include "Game/UserCurrency/WithPrices.h"

namespace Vantrel {

// The chest house from inside. Shown with the list of owned chests.
class ChestManagementView : public WithPrices<ChestManagementView_Base>, public IViewBase {
public:
    void Init() override;
    void Release() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

    void RefreshUI();

private:
    // The part of RefreshUI that depends on the purse, kept apart so that prices can be redrawn
    // without touching the chests.
    void ShowPrices() override;
    // Show calls it with true and Hide with false.
    void Listen(bool isOn);
    void OnChestAcquired(const OwnedChest& chest);
    void OnChestChanged(const OwnedChest& chest);
    Routine Co_ShowGuideArrow();

    // The position in the list is the slot index, here and for the purchase buttons, so the order
    // matters.
    std::vector<Ref<ChestRevealForm>> _chestRevealForms;
    std::vector<Ref<ChestSlotPurchaseButton>> _purchaseButtons;
    Ref<ChestMiniShopView> _miniShop;
    CloseListeners _onClose;
    Hold _cameraRest;
    FIELDS(ChestManagementView, ChestManagementView_Base, _chestRevealForms, _purchaseButtons, _miniShop)
};

} // namespace Vantrel
