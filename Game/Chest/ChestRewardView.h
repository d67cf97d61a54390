#pragma once
#include "ChestRewardView_Base.h"
#include "Framework/UI/Util/UIParticle.h"
#include "Game/Common/IViewBase.h"
#include "Game/Weapon/WeaponForm.h"

namespace Vantrel {

// The small feast of opening a chest: each tap shows the next card. What is in it is the player's already. Shown with the chest's id and
// its cards.
class ChestRewardView : public ChestRewardView_Base, public IViewBase {
public:
    void Init() override { GetObject()->SetActive(false); }
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override; // on to the list of all cards
    void OnButtonEvent(Button* button) override;

    void ShowChestInfo(int32_t chestId);
    void ContinueShow();
    bool IsShut() const { return GetObject()->IsActive() && _index < 0; }

private:
    void Open();
    void SetRewardData(const ItemFormFillInfo& card);
    void SetColor(E_Rarity rarity); // of the light behind
    void Celebrate(E_Rarity rarity);

    int32_t _chestId = 0, _index = -1;
    std::vector<ItemFormFillInfo> _cards;
    CloseListeners _onClose; // of each Show since it was hidden
    Ref<WeaponForm> _weaponForm;
    Ref<Image> _glow, _rays, _openChest;
    Ref<UIParticle> _burst;
    Ref<Animator> _flash;
    FIELDS(ChestRewardView, ChestRewardView_Base, _weaponForm, _glow, _rays, _openChest, _burst, _flash)
};

} // namespace Vantrel
