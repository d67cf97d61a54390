#include "Game/InAppShop/ShopPurchaseConfirmView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/InAppShop/ShopHelper.h"

namespace Vantrel {

COMPONENT(ShopPurchaseConfirmView)

void ShopPurchaseConfirmView::Show(std::function<void()> onConfirm, const Args& datas) {
    using Items = std::vector<ItemFormFillInfo>;
    if (datas.size() < 2) return Log::Error("[InAppShop.ShopPurchaseConfirmView.Show] 뷰에 필요한 파라미터가 부족합니다.");
    if (!datas[0].Is<ProductViewData::Cost>())
        return Log::Error("[InAppShop.ShopPurchaseConfirmView.Show] 첫 번째 매개변수가 ProductViewData.Cost이 아닙니다.");
    if (!datas[1].Is<Items>())
        return Log::Error("[InAppShop.ShopPurchaseConfirmView.Show] 두 번째 매개변수가 List<ItemFormFillInfo>이 아닙니다.");
    _onConfirm = std::move(onConfirm);
    SetCost(datas[0].As<ProductViewData::Cost>());
    SetItems(datas[1].As<Items>());
    GetObject()->SetActive(true);
    _anim->Play("Show");
}

void ShopPurchaseConfirmView::SetCost(const ProductViewData::Cost& cost) {
    if (!cost.IsStackable())
        return Log::Error(
            Format("[InAppShop.ShopPurchaseConfirmView.SetCost] E_ShopCostType {0}에 해당하는 로직이 없습니다.", cost._costType));
    IMG_CostIcon->SetSprite(ShopHelper::GetCostIcon(cost));
    TMP_CostAmount->SetText(ToText(cost._costValue));
    auto* config = SO_ConfigData::Instance();
    TMP_CostAmount->SetColor(cost.HasEnoughStackable() ? config->Color_White : config->Color_RedError);
}
void ShopPurchaseConfirmView::SetItems(const std::vector<ItemFormFillInfo>& items) {
    while (_items.size() < items.size()) {
        auto* item = ObjectUtil::LoadAndInstantiate<ItemForm>("UI/Parts/ItemForm", RTF_RewardPanel->GetObject());
        if (!item) return;
        _items.push_back(item);
    }
    for (size_t i = 0; i < _items.size(); ++i) {
        _items[i]->SetVisible(i < items.size());
        if (i < items.size()) _items[i]->SetForm(items[i]);
    }
}

void ShopPurchaseConfirmView::OnButtonEvent(Button* button) {
    ShopPurchaseConfirmView_Base::OnButtonEvent(button);
    if (BTN_Confirm == button && _onConfirm) _onConfirm();
    if (BTN_Confirm == button || BTN_Cancel == button) Hide();
}

} // namespace Vantrel
