#include "Game/Chest/ChestRewardListView.h"
#include "Engine/Canvas/Motion.h"
#include "Engine/Canvas/Widgets.h"
#include "Framework/Util/Animation/TweenUtil.h"

namespace Vantrel {

COMPONENT(ChestRewardListView)

// A single card was just seen large, in the same place: it only steps back.
void ChestRewardListView::Present(ItemForm& card, size_t index, size_t cardCount) {
    RewardListView::Present(card, index, cardCount);
    if (cardCount != 1) return;
    card.GetObject()->GetComponent<Entrance>()->SetEnabled(false);
    TweenUtil::TweenScale(card.GetObject(), {Vector3::One * 2.1f, Vector3::One}, TweenUtil::Params(false, 0.2).SetCurve(Motion::Out()));
}

} // namespace Vantrel
