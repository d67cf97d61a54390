/*
 * Offers up to three rewards of a chest, each as a plain amount and a larger one for a video. Show
 * fills the cards and two parallel lists, then keeps the buttons locked until the opening
 * animation is over. Taking or closing pays the plain list, while the video pays from a shared
 * list that outlives the popup. That shared list also marks an open gift: Hide clears it, and
 * buttons do nothing without it.
 */
#include "Game/UI/GiftChestView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Time.h"
#include "Engine/Text/Format.h"
#include "Game/Common/SoundManager.h"
#include "Game/IngameRV/IngameRVManager.h"
#include "Game/Statics/ChestData.h"
#include "Game/Types/Gain.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

COMPONENT(GiftChestView)

void GiftChestView::Show(std::function<void()> onClose, const Args& datas) {
    if (datas.empty()) return;
    auto rows = GiftChestData::GetDataByLevel(datas[0].As<int>());
    if (rows.empty()) return;
    _onClose = std::move(onClose);
    SoundManager::PlaySfx("UI_GiftRV_Open", 1, 1, 0);

    // Fewer rows are padded with null, whose cards get hidden, and surplus rows are cut off.
    rows.resize(MAX_REWARD_COUNT);
    _defaultCurrenyInfo.clear();
    _rvCurrencyInfo = std::make_shared<std::vector<CurrencyInfo>>();
    const Ref<SceneObject> times[MAX_REWARD_COUNT]{GO_CanvasGrp_00, GO_CanvasGrp_01, GO_CanvasGrp_02};
    for (size_t i = 0; i < MAX_REWARD_COUNT; ++i) {
        // Row 0 goes to slot 2 and row 2 to slot 0.
        size_t slot = MAX_REWARD_COUNT - 1 - i; // the first one lies at the end
        CurrencyInfo plain, bonus;
        if (auto* row = rows[i]) {
            plain = {E_StackableItemType(row->currency_type), row->amount};
            bonus = {E_StackableItemType(row->currency_type), row->rv_amount};
            _defaultCurrenyInfo.push_back(plain);
            _rvCurrencyInfo->push_back(bonus);
            times[slot]->SetActive(row->MultipleNumber() >= 2);
            times[slot]->GetComponentInChildren<Text>(true)->SetText(Format("x{0}", row->MultipleNumber()));
        }
        ShowReward(plain, _defaultRewardItemForms[slot].Get(), _defaultRewardItemGOs[slot].Get());
        ShowReward(bonus, _rewardItemForms[slot].Get(), _rewardItemGOs[slot].Get());
    }

    GetObject()->SetActive(true);
    // Starts well past the limit in Update, so without a video the label says so at once.
    _withoutFilm = 60;
    _canvasGroup->SetInteractable(false);
    _popupAnimator->Rebind();
    StartRoutine(Co_WaitUntilOpen());
}
void GiftChestView::ShowReward(const CurrencyInfo& reward, ItemForm* card, SceneObject* slot) {
    slot->SetActive(reward.Amount > 0);
    if (reward.Amount > 0) card->SetForm(ItemFormFillInfo::CreateFillInfo_StackableItem(reward.CostType, reward.Amount));
}
Routine GiftChestView::Co_WaitUntilOpen() {
    // Read after the Rebind in Show: leaving this state means that the opening is over.
    int32_t opening = _popupAnimator->CurrentState();
    co_await Until([this, opening] { return _popupAnimator->CurrentState() != opening; });
    _canvasGroup->SetInteractable(true);
}

void GiftChestView::Update() {
    constexpr float answer = 2; // seconds until one that was watched has paid
    // A short gap between videos doesn't change the label: after 1.5 seconds it still says WATCH,
    // from 2 on it doesn't.
    _withoutFilm = IngameRVManager::HasVideo() ? 0 : _withoutFilm + Time::DeltaTime();
    BTN_RV_GET->GetObject()->Find("Label")->GetComponent<Text>()->SetText(_withoutFilm < answer ? "WATCH" : "NO FILM YET");
}

void GiftChestView::Hide() {
    _rvCurrencyInfo = nullptr;
    GetObject()->SetActive(false);
    _onClose();
}

void GiftChestView::OnButtonEvent(Button* button) {
    GiftChestView_Base::OnButtonEvent(button);
    bool isTaken = BTN_Clame == button || BTN_Close == button; // who closes it has his gift as well
    if (!_rvCurrencyInfo || (!isTaken && BTN_RV_GET != button)) return;
    SoundManager::PlaySfx("UI_Open", 1, 1, 0);
    Vector3 from = button->GetObject()->Position();
    if (BTN_RV_GET == button) return ClaimWithVideo(from);
    Receive(_defaultCurrenyInfo, from);
    // The lists were filled together, so the indexes match. A video still running then pays only
    // the rest: with 100 plain and 300 for the video, 200 remain. This must come before Hide,
    // which lets go of the list.
    for (size_t i = 0; i < _defaultCurrenyInfo.size(); ++i) (*_rvCurrencyInfo)[i].Amount -= _defaultCurrenyInfo[i].Amount;
    Hide();
}
// Until the video has paid, the plain gift can still be taken.
void GiftChestView::ClaimWithVideo(const Vector3& from) {
    IngameRVManager::PlayGiftChestRV([view = Ref<GiftChestView>(this), rewards = _rvCurrencyInfo, from] {
        // Emptying the shared list means a second call would pay nothing. The payment doesn't need
        // the view, which may be gone by now.
        Receive(std::exchange(*rewards, {}), from);
        // Another gift may be on show by now, with a list of its own; that one stays open.
        if (view && view->_rvCurrencyInfo == rewards) view->Hide();
    });
}
void GiftChestView::Receive(const std::vector<CurrencyInfo>& rewards, const Vector3& from) {
    SoundManager::PlaySfx("ItemGet_Many", 1, 1, 0);
    for (auto& [kind, amount] : rewards)
        if (amount > 0) Purse::AddStackableItem(kind, amount, {.from = from});
}

} // namespace Vantrel
