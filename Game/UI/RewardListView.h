#pragma once
#include "Framework/UI/v2/UIBase.h"
#include "Game/Common/IViewBase.h"
#include "Game/UI/ItemForm.h"

namespace Vantrel {

struct WeaponStatus;

// All that the player just received, card by card. Shown with a title and the cards. A weapon among them is offered to the hero afterwards.
class RewardListView : public PopupOf<UIBase> {
public:
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

    void HideAndTryEquip();

protected:
    virtual void Present(ItemForm& card, size_t index, size_t cardCount); // how it comes into view

private:
    Routine CO_Show(std::vector<ItemFormFillInfo> cards);

    Ref<Button> BTN_BgBlack;
    Ref<Text> TMP_Title, TMP_BonusReward, TMP_TapToContinue, _bonusLabel;
    Ref<RectTransform> RTF_Bonus, _itemContainer;
    Ref<ItemForm> _bonusItemForm;
    FIELDS(RewardListView, void, BTN_BgBlack, TMP_Title, TMP_BonusReward, TMP_TapToContinue, RTF_Bonus, _itemContainer, _bonusItemForm,
           _bonusLabel)
    std::vector<Ref<ItemForm>> _rewardItemForms;
    std::vector<std::shared_ptr<WeaponStatus>> _receivedWeaponStatusList;
    RoutineHandle _coShow;
};

} // namespace Vantrel
