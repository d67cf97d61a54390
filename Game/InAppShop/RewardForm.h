/*
 * Keeps the type, id and amount of the reward it shows, so that a view can ask its cards later
 * what they hold.
 */
#pragma once
#include "Game/InAppShop/ProductViewData.h"
#include "RewardForm_Base.h"

namespace Vantrel {

// One thing in a pack. Its size is its panel's.
class RewardForm : public RewardForm_Base {
public:
    // May be called again with another reward; it replaces what was shown before.
    void SetForm(const ProductViewData::Reward& reward);
    void Appear();
    void Disappear() { RTF_Contents->GetObject()->SetActive(false); }

    E_ShopRewardType RewardType() const { return _rewardType; }
    int32_t ItemID() const { return _itemID; }
    int64_t Amount() const { return _amount; }

private:
    void SetFrame();
    void SetIcon();

    Ref<Animator> _anim;
    FIELDS(RewardForm, RewardForm_Base, _anim)

    E_ShopRewardType _rewardType{};
    int32_t _itemID = 0;
    int64_t _amount = 0;
};

} // namespace Vantrel
