#pragma once
#include "ChestMiniShopView_Base.h"
#include "ChestRevealForm_Base.h"
#include "ChestSlotPurchaseButton_Base.h"
#include "Engine/Canvas/Graphic.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Common/GameTimer.h"
#include "Game/Statics/ChestData.h"

namespace Vantrel {

// A chest slot on the screen, with its chest's countdown or the button that opens it.
class ChestRevealForm : public ChestRevealForm_Base {
public:
    static constexpr std::string_view PATH_ICON = "UserCurrency/Icons/";

    void Init(int32_t slotIndex);
    void Release();
    void SetData(OwnedChest status);
    void UpdateState();
    void OnButtonEvent(Button* button) override;
    void OnEnable() override;
    void OnPause(bool isPaused) override;
    void Update() override;

    static Sprite* FindIcon(int32_t chestId); // none, with an error line, when there is no such picture

private:
    void UpdateVisible(int32_t unlockedSlotCount);
    void UpdateRemainRevealTime();
    void CheckRevealCompleted();
    bool IsRevealing() const;

    int32_t _slotIndex = -1;
    OwnedChest _status;
    GameTimer _revealTimer;
};

// Over a locked slot. Only the first one is for sale.
class ChestSlotPurchaseButton : public ChestSlotPurchaseButton_Base {
public:
    void Init(int32_t slotIndex);
    void Release();
    void Refresh();
    void OnButtonEvent(Button* button) override;

private:
    void UpdateVisible(int32_t unlockedSlotCount);

    int32_t _slotIndex = -1;
    const ChestSlotUnlockCostData* _data = nullptr;
};

// Sells two chests, which are opened on the spot.
class ChestMiniShopView : public ChestMiniShopView_Base {
public:
    static constexpr int32_t CHESTID_WOODEN = 1, CHESTID_SILVER = 2;

    void RefreshUI();
    void OnButtonEvent(Button* button) override;
};

} // namespace Vantrel
