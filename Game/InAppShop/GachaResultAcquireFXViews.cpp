/*
 * Shows the drawn items for a few seconds and then hides itself and calls back. The two Show
 * methods check and unpack their arguments, and the shared Play fills the cards, starts the
 * animation and the timer; Hide ends it. Being shown is kept in the alpha of CVG_Bg alone, which
 * SetVisible sets to 0 or 1, so Visible can compare it with 1 exactly.
 */
#include "Game/InAppShop/GachaResultAcquireFXViews.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"

namespace Vantrel {

COMPONENT(GachaSingleResultAcquireFXView)
COMPONENT(Gacha10ResultAcquireFXView)

template<class Widgets> bool GachaResultAcquireFXView<Widgets>::Visible() const { return this->CVG_Bg->Alpha() == 1; }
template<class Widgets> void GachaResultAcquireFXView<Widgets>::SetVisible(bool isVisible) { this->CVG_Bg->SetAlpha(isVisible); }

template<class Widgets> void GachaResultAcquireFXView<Widgets>::Play(std::function<void()> onClose,
                                                                     const std::vector<Ref<ShopWeaponForm>>& forms,
                                                                     const std::vector<ItemFormFillInfo>& items) {
    SetVisible(true);
    _onClose = std::move(onClose);
    for (size_t i = 0; i < forms.size(); ++i) {
        // Cards without an item are switched off: with ten cards and three items, seven go dark.
        forms[i]->SetActive(i < items.size());
        if (i >= items.size()) continue;
        forms[i]->SetForm(0.7f, items[i], false);
        forms[i]->HideTag();
    }
    this->AMT_PutInWeapon->Play("PutIn");
    // An older timer would hide the new result too early: started 2 seconds ago, it would leave it
    // just 1 second.
    _coHide.Stop();
    _coHide = this->StartRoutine(Co_WaitAndHide());
}
template<class Widgets> Routine GachaResultAcquireFXView<Widgets>::Co_WaitAndHide() {
    co_await Seconds(C_WAIT_AND_HIDE_DURATION);
    // Hide does not stop the timer, so without this test a view closed earlier would call _onClose
    // again.
    if (Visible()) Hide();
}
template<class Widgets> void GachaResultAcquireFXView<Widgets>::Hide() {
    // Hidden first, so that a callback which shows the view again is not undone.
    SetVisible(false);
    _onClose();
}

void GachaSingleResultAcquireFXView::Show(std::function<void()> onClose, const Args& datas) {
    if (datas.size() != 1 || !datas[0].Is<ItemFormFillInfo>()) {
        Log::Error("[GachaSingleResultAcquireFXView.Show] one item card is needed");
        return Hide();
    }
    Play(std::move(onClose), {_shopWeaponForm}, {datas[0].As<ItemFormFillInfo>()});
}
void Gacha10ResultAcquireFXView::Show(std::function<void()> onClose, const Args& datas) {
    using Items = std::vector<ItemFormFillInfo>;
    if (datas.size() != 1 || !datas[0].Is<Items>()) {
        Log::Error("[Gacha10ResultAcquireFXView.Show] a list of item cards is needed");
        return Hide();
    }
    Play(std::move(onClose), _shopWeaponForms, datas[0].As<Items>());
}

} // namespace Vantrel
