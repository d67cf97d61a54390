#pragma once
#include "Engine/Animation/Animator.h"
#include "Game/Common/IViewBase.h"
#include "Game/InAppShop/ProductViewData.h"
#include "Game/UI/ItemForm.h"
#include "Game/UserCurrency/WithPrices.h"
#include "ShopPurchaseConfirmView_Base.h"

namespace Vantrel {

// "Do you want this, for that?" Shown with a cost and item cards; what is given as close callback runs only when the player confirms.
class ShopPurchaseConfirmView : public WithPrices<ShopPurchaseConfirmView_Base>, public IViewBase {
public:
    void Init() override { Hide(); }
    void Show(std::function<void()> onConfirm, const Args& datas) override;
    void Hide() override { GetObject()->SetActive(false); }
    void OnButtonEvent(Button* button) override;

private:
    void ShowPrices() override;
    void SetItems(const std::vector<ItemFormFillInfo>& items);

    Ref<Animator> _anim;
    FIELDS(ShopPurchaseConfirmView, ShopPurchaseConfirmView_Base, _anim)

    ProductViewData::Cost _cost;
    std::function<void()> _onConfirm;
    std::vector<Ref<ItemForm>> _items; // as many as were ever needed
};

} // namespace Vantrel
