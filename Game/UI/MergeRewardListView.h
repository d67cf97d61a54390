#pragma once
#include "Game/Common/IViewBase.h"
#include "Game/UI/ItemForm.h"
#include "MergeRewardListView_Base.h"

namespace Vantrel {

// What many merges at once made, one by one, and what they paid back. Shown with the new weapons' unique ids and the refunded cards.
class MergeRewardListView : public PopupOf<MergeRewardListView_Base> {
public:
    int64_t PowerBefore = 0; // the hero's

    void Show(std::function<void()> onClose, const Args& datas) override;
    void OnButtonEvent(Button* button) override;

private:
    using Cards = std::vector<ItemFormFillInfo>;
    void GenerateItemForms(size_t weapons, size_t refunds);
    Routine CO_Show(std::vector<int32_t> newWeaponUIDs, Cards refunds);

    std::vector<Ref<ItemForm>> _rewardItemForms, _refundedItemForms;
    RoutineHandle _coShow;
};

} // namespace Vantrel
