#pragma once
#include "Game/Common/IViewBase.h"
#include "Game/Types/CurrencyInfo.h"
#include "Game/UI/ItemForm.h"
#include "GiftChestView_Base.h"
#include <memory>

namespace Vantrel {

// What lies in a gift chest of the field, and how much more of it a video brings. Shown with the player's level; it does not open, and does
// not call back, for a level without gifts.
class GiftChestView : public GiftChestView_Base, public IViewBase {
public:
    static constexpr size_t MAX_REWARD_COUNT = 3;

    void Init() override { GetObject()->SetActive(false); }
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void Update() override; // says whether there is a film to watch
    void OnButtonEvent(Button* button) override;

private:
    void ShowReward(const CurrencyInfo& reward, ItemForm* card, SceneObject* slot);
    Routine Co_WaitUntilOpen();
    void ClaimWithVideo(const Vector3& from);
    static void Receive(const std::vector<CurrencyInfo>& rewards, const Vector3& from);

    std::vector<Ref<ItemForm>> _defaultRewardItemForms, _rewardItemForms;
    std::vector<Ref<SceneObject>> _defaultRewardItemGOs, _rewardItemGOs;
    Ref<Animator> _popupAnimator;
    Ref<CanvasGroup> _canvasGroup;
    std::vector<CurrencyInfo> _defaultCurrenyInfo;
    std::shared_ptr<std::vector<CurrencyInfo>> _rvCurrencyInfo; // what a video still brings; it may end when another gift is shown
    CloseListeners _onClose;
    FIELDS(GiftChestView, GiftChestView_Base, _defaultRewardItemForms, _rewardItemForms, _defaultRewardItemGOs, _rewardItemGOs,
           _popupAnimator, _canvasGroup)
    float _withoutFilm = 0;
};

} // namespace Vantrel
