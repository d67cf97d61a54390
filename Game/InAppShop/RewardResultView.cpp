/*
 * Shows what a pack held, then passes its weapons on. Show fills the cards with their contents
 * hidden and plays a clip; the clip's event calls AppearRewards, which uncovers them one by one. A
 * tap sends each weapon card to GachaSingleResultAcquireFXView and hides the view. The cards
 * themselves are the record of what was given, so they must stay filled until then.
 */
#include "Game/InAppShop/RewardResultView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/InAppShop/GachaResultAcquireFXViews.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UI/CardList.h"

namespace Vantrel {

COMPONENT(RewardResultView)

void RewardResultView::Show(std::function<void()>, const Args& datas) {
    using Rewards = std::vector<ProductViewData::Reward>;
    // The general way in takes exactly one argument, the list of rewards; otherwise the view stays
    // as it was.
    if (datas.size() != 1) return Log::Error("[InAppShop.RewardResultView.Show] 변수 갯수가 정상적이지 않습니다");
    if (!datas[0].Is<Rewards>())
        return Log::Error("[InAppShop.RewardResultView.Show] 첫 번째 매개변수가 ProductViewData.Reward[]이 아닙니다.");
    Show(datas[0].As<Rewards>());
}
void RewardResultView::Show(const std::vector<ProductViewData::Reward>& rewards) {
    ShowCards(_rewards, rewards, REWARD_PREF_PATH, RTF_RewardPanel->GetObject(),
              [](RewardForm& card, const ProductViewData::Reward& reward) {
                  card.SetForm(reward);
                  card.Disappear();
              });
    // Four make two rows of two; five make a row of three and one of two.
    RTF_RewardPanel->GetComponent<GridLayout>()->SetColumns(rewards.size() == 4 ? 2 : 3);
    GetObject()->SetActive(true);
    _anim->Play("Show");
}

void RewardResultView::AppearRewards() {
    // A second event starts the row again instead of running two at once.
    _coRewardAppear.Stop();
    _coRewardAppear = StartRoutine(Co_AppearRewards());
}
Routine RewardResultView::Co_AppearRewards() {
    // Goes by index, as the list may grow during a wait, which would spoil an iterator.
    for (size_t i = 0, count = _rewards.size(); i < count; ++i) {
        if (_rewards[i]->GetObject()->IsActive()) _rewards[i]->Appear();
        // A card that is off costs its wait too: at 0.05 the eighth place has its turn after 0.35
        // seconds.
        co_await Seconds(_rewardInterval);
    }
}

void RewardResultView::OnButtonEvent(Button* button) {
    RewardResultView_Base::OnButtonEvent(button);
    if (BTN_Self != button) return;
    SoundManager::PlaySfx("UI_Close");
    for (auto& form : _rewards) {
        // Cards that are off are not part of this pack, though they may still hold an older
        // reward.
        if (!form->GetObject()->IsActive() || form->RewardType() != E_ShopRewardType::Weapon) continue;
        auto* weapon = WeaponData::Get(form->ItemID());
        ItemFormFillInfo card =
            ItemFormFillInfo::CreateFillInfo_Weapon(-1, form->ItemID(), weapon ? weapon->Rarity_Enum : E_Rarity::Normal);
        ViewManager::ShowView<GachaSingleResultAcquireFXView>(nullptr, {card});
    }
    Hide();
}

} // namespace Vantrel
