/*
 * Shows the result of a bulk merge: first the new weapons, then the refunded cards, popping up one
 * after another. Show checks its two arguments and starts CO_Show, which has GenerateItemForms
 * prepare enough hidden cards and size the lists, then fills them one by one. The background
 * button is locked until the last card is out. A tap on it closes the popup, reports the change of
 * power if one was noted, and opens the weapon screen.
 */
#include "Game/UI/MergeRewardListView.h"
#include "Engine/Canvas/Layout.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/Battle/TotalPowerToastView.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponManagementView.h"

namespace Vantrel {

COMPONENT(MergeRewardListView)

void MergeRewardListView::Show(std::function<void()> onClose, const Args& datas) {
    // The arguments are checked before anything is touched, so a bad call leaves the popup as it
    // was.
    if (datas.size() != 2) return Log::Error("[ChestRewardView]RefreshData 파라미터 개수 에러");
    if (!datas[0].Is<std::vector<int32_t>>()) return Log::Error("[ChestRewardView]RefreshData 파라미터1(List<int>) 타입 에러");
    if (!datas[1].Is<Cards>()) return Log::Error("[ChestRewardView]RefreshData 파라미터2(List<ItemFormFillInfo>) 타입 에러");
    PopupOf::Show(std::move(onClose), datas);
    // An earlier run still dealing out cards would write into the same forms as the new one.
    _coShow.Stop();
    _coShow = StartRoutine(CO_Show(datas[0].As<std::vector<int32_t>>(), datas[1].As<Cards>()));
}

void MergeRewardListView::GenerateItemForms(size_t weapons, size_t refunds) {
    auto fill = [](std::vector<Ref<ItemForm>>& forms, size_t count, SceneObject* parent) {
        auto* grid = parent->GetComponent<GridLayout>();
        // Forms are kept between showings and only added when too few, so a smaller result leaves
        // spare ones, which the loop below hides with the rest.
        while (forms.size() < count) {
            forms.push_back(ObjectUtil::LoadAndInstantiate<ItemForm>("UI/Parts/ItemForm", parent));
            forms.back()->GetRectTransform()->SetSize(grid->CellSize());
        }
        for (auto& form : forms) form->SetVisible(false);
        // Rounds up to whole lines: 7 cards in 3 columns give (7 + 2) / 3 = 3 lines. The height is
        // then three cells with two gaps, as the gap after the last line is taken off again.
        size_t columns = size_t(grid->Columns()), lines = (count + columns - 1) / columns;
        Vector2 size{RectTransform::Of(parent)->Width(), float(lines) * (grid->CellSize().y + grid->Spacing().y) - grid->Spacing().y};
        RectTransform::Of(parent)->SetSize(size);
        return size;
    };
    fill(_refundedItemForms, refunds, GO_RefundedItemList.Get());
    Vector2 size = fill(_rewardItemForms, weapons, GO_RewardItemList.Get());
    RectTransform::Of(GO_RewardItemList.Get())->SetAnchoredPosition({});
    // It scrolls in the room that the others leave.
    RTF_WeaponList->SetSize(size);
    // The list got its full height first so that the page can be measured with it. What the page
    // then needs beyond its own height is cut from the list, and nothing is cut when everything
    // fits.
    auto* page = RTF_WeaponList->GetObject()->GetComponentInParent<ColumnLayout>();
    size.y -= std::max(0.f, page->PreferredLength(1) - RectTransform::Of(page->GetObject())->Height());
    RTF_WeaponList->SetSize(size);
}

Routine MergeRewardListView::CO_Show(std::vector<int32_t> newWeaponUIDs, Cards refunds) {
    // Settled before GenerateItemForms, which measures the page that has to hold both lists.
    RTF_RefundList->GetObject()->SetActive(!refunds.empty());
    GenerateItemForms(newWeaponUIDs.size(), refunds.size());
    BTN_BgBlack->SetInteractable(false);
    TMP_TapToContinue->GetObject()->SetActive(false);
    co_await Seconds(0.01f);
    for (size_t i = 0; i < newWeaponUIDs.size(); ++i) {
        auto weapon = Arsenal::GetWeaponStatus(newWeaponUIDs[i]);
        // A weapon that is not found is passed over, and the form with its index stays hidden.
        if (!weapon) continue;
        SoundManager::PlaySfx("UI_Weapon_Success", 0.3f);
        _rewardItemForms[i]->SetVisible(true);
        _rewardItemForms[i]->SetForm(ItemFormFillInfo::CreateFillInfo_Weapon(*weapon), true);
        co_await Seconds(0.01f);
    }
    co_await Seconds(0.02f);
    for (size_t i = 0; i < refunds.size(); ++i) {
        _refundedItemForms[i]->SetVisible(true);
        _refundedItemForms[i]->SetForm(refunds[i], true);
        co_await Seconds(0.01f);
    }
    co_await Seconds(0.4f);
    BTN_BgBlack->SetInteractable(true);
    TMP_TapToContinue->GetObject()->SetActive(true);
}

void MergeRewardListView::OnButtonEvent(Button* button) {
    if (BTN_BgBlack != button) return;
    Hide();
    // Taking the value also resets it to 0, so a later close without a new value shows no power
    // toast.
    if (int64_t before = std::exchange(PowerBefore, 0))
        ViewManager::GetView<TotalPowerToastView>()->Show(before, TotalPowerManager::TotalPower());
    ViewManager::ShowView<WeaponManagementView>();
}

} // namespace Vantrel
