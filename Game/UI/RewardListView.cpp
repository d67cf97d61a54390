/*
 * Shows what the player has received as a row of cards, with an extra panel for a weapon. Show
 * checks the title and card list and starts CO_Show, which fills the cards, gathers the weapons
 * found in the arsenal and unlocks the background button at the end. A tap goes to
 * HideAndTryEquip, which offers the first gathered weapon unless this was the very first chest,
 * and then hides the popup.
 */
#include "Game/UI/RewardListView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Common/SoundManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponEquipmentView.h"

namespace Vantrel {

COMPONENT(RewardListView)

void RewardListView::Show(std::function<void()> onClose, const Args& datas) {
    if (datas.size() != 2) return Log::Error("[ChestRewardView]RefreshData 파라미터 개수 에러");
    if (!datas[0].Is<std::string>()) return Log::Error("[ChestRewardView]RefreshData 파라미터1(string) 타입 에러");
    if (!datas[1].Is<std::vector<ItemFormFillInfo>>())
        return Log::Error("[ChestRewardView]RefreshData 파라미터2(List<ItemFormFillInfo>) 타입 에러");
    // Nothing from an earlier showing may be offered again, and the bonus panel stays off unless a
    // weapon turns up.
    _receivedWeaponStatusList.clear();
    RTF_Bonus->GetObject()->SetActive(false);
    PopupOf::Show(std::move(onClose), datas);
    TMP_Title->SetText(datas[0].As<std::string>());
    _coShow.Stop();
    _coShow = StartRoutine(CO_Show(datas[1].As<std::vector<ItemFormFillInfo>>()));
}

void RewardListView::Present(ItemForm& card, size_t index, size_t) {
    auto* entrance = card.GetObject()->GetComponent<Entrance>();
    entrance->SetEnabled(true);
    // The cards enter in turn: the first at once, the fifth after 0.24 seconds.
    entrance->SetDelay(0.06f * float(index));
}

// The cards are taken by value because the routine goes on after Show has returned.
Routine RewardListView::CO_Show(std::vector<ItemFormFillInfo> cards) {
    BTN_BgBlack->SetInteractable(false);
    TMP_TapToContinue->GetObject()->SetActive(false);
    for (auto& form : _rewardItemForms) form->SetVisible(false);
    co_await Seconds(0.01f);

    // Four cards make a square of two by two; other counts use three columns.
    _itemContainer->GetObject()->GetComponent<GridLayout>()->SetColumns(cards.size() == 4 ? 2 : 3);
    for (size_t i = 0; i < cards.size(); ++i) {
        // Forms are reused from earlier showings, and the list grows by one just when the index
        // reaches its end.
        if (i == _rewardItemForms.size())
            _rewardItemForms.push_back(ObjectUtil::LoadAndInstantiate<ItemForm>("UI/Parts/RewardCard", _itemContainer->GetObject()));
        ItemForm* form = _rewardItemForms[i].Get();
        // The delay is set before the card becomes visible, so that its entrance can start with
        // it.
        Present(*form, i, cards.size());
        form->SetVisible(true);
        form->SetForm(cards[i]);
        if (cards[i].Type != E_ItemType::Weapon) continue;
        // There is one bonus panel, so with several weapons the last one stays in it.
        RTF_Bonus->GetObject()->SetActive(true);
        _bonusItemForm->SetForm(cards[i]);
        _bonusItemForm->ForceHideCount();
        auto weapon = Arsenal::GetWeaponStatus(cards[i].UniqueId);
        // A weapon missing from the arsenal still shows its card and panel, but is not gathered
        // for the offer.
        if (!weapon) continue;
        _receivedWeaponStatusList.push_back(weapon);
        if (auto* row = WeaponData::Get(weapon->WeaponId)) TMP_BonusReward->SetText(row->Name);
        // The first-chest flag is not set until this popup closes, so the very first weapon is
        // still said to wait, unless the weapon inventory is already open.
        bool canEquip = OnBoardingManager::FirstChestRewarded() || OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenWeaponInventory);
        _bonusLabel->SetText(canEquip ? "NOW IN YOUR BAG" : "WAITS FOR YOUR SMITHY");
    }
    SoundManager::PlaySfx("ItemGet_Many");
    co_await Seconds(0.4f);
    BTN_BgBlack->SetInteractable(true);
    TMP_TapToContinue->GetObject()->SetActive(true);
}

void RewardListView::HideAndTryEquip() {
    if (!OnBoardingManager::FirstChestRewarded()) { // the first weapon of all is not offered: the tutorial leads to it
        OnBoardingManager::SetFirstChestRewarded(true);
        OnBoardingManager::ReserveSave();
    } else if (!_receivedWeaponStatusList.empty())
        WeaponEquipmentView::Offer(_receivedWeaponStatusList.front(), nullptr, nullptr);
    Hide();
}
void RewardListView::Hide() {
    // A call while already hidden does nothing, so the base Hide is not run twice.
    if (!GetObject()->IsActive()) return;
    _receivedWeaponStatusList.clear();
    PopupOf::Hide();
}
void RewardListView::OnButtonEvent(Button* button) {
    if (BTN_BgBlack != button) return;
    SoundManager::PlaySfx("UI_Close");
    HideAndTryEquip();
}

} // namespace Vantrel
