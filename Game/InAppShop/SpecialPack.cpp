/*
 * Shows one special pack in the shop while it is that pack's turn in its series, and sells it.
 * Init stores the product and registers Refresh for the series title, so a purchase in the series
 * makes the pack hide or appear without the shop building it anew. Refresh checks cost, store
 * product and visibility before it fills in the texts, price and rewards. A tap on the frame buys
 * the first cost of the group, the same one whose price is shown.
 */
#include "Game/InAppShop/SpecialPack.h"
#include "Engine/Canvas/Priced.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Common/ViewManager.h"
#include "Game/InAppShop/RewardResultView.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/InAppShop/ShopSpecialPackPurchaseInfo.h"
#include "Game/Statics/IAPProduct.h"

namespace Vantrel {

COMPONENT(SpecialPack)

static FuncLogPrinter& Printer(const char* function) {
    // Static, so the packs share one printer, made on the first call.
    static LogClassPrinter printer("Shop.SpecialPack", "#5588ff");
    return printer.GetFuncPrinter(function);
}

void SpecialPack::Init(const ProductViewData& product) {
    Printer("Init").Begin(product.ToText());
    // Stored before the registration, because Refresh reads it and Uninit needs its title to find
    // the listener again.
    _viewData = product;
    ShopSpecialPackPurchaseInfo::RegisterRefreshListener(product._title, this, &SpecialPack::Refresh);
    Refresh();
    Printer("Init").End();
}
// Title, object and method must match those given in Init, or the listener would not be found.
void SpecialPack::Uninit() { ShopSpecialPackPurchaseInfo::UnregisterRefreshListener(_viewData._title, this, &SpecialPack::Refresh); }
void SpecialPack::SetEnable(bool isEnabled) { BTN_Frame->SetInteractable(isEnabled); }

void SpecialPack::Refresh() {
    auto& print = Printer("Refresh");
    // Hidden first, so each early return below leaves the pack unseen. It stays registered, and a
    // later Refresh can still show it.
    GetObject()->SetActive(false);
    // The rest of the class takes front() of this group, which needs at least one cost.
    if (_viewData._costGroup.empty()) return print.Error("Not found cost data."), print.Stop();
    auto* iapProduct = ShopHelper::GetIAPProduct(_viewData._costGroup.front());
    if (!iapProduct) return print.Error("Not found IAPProduct data from statics."), print.Stop();
    if (!ShopSpecialPackPurchaseInfo::IsVisible(iapProduct->ProductName)) return print.Stop("Disabled product");

    GetObject()->SetActive(true);
    TMP_Title->SetText(_viewData._title);
    IMG_Icon->SetSprite(Resources::Load<Sprite>("InAppShop/Textures/StackableItem/" + _viewData._icon));
    // The second of three packs gets 2 and 3 here, as the count includes the pack itself.
    SetPurchaseCount(ShopSpecialPackPurchaseInfo::GetLeftPurchaseCount(iapProduct->ProductName),
                     ShopSpecialPackPurchaseInfo::GetTotalPurchasableCount(iapProduct->ProductName));
    SetPrice();
    TMP_ExtraValue->SetText(Format("{0}%", _viewData._extraValuePercentage));
    SetRewards();
    print.End();
}
void SpecialPack::SetPurchaseCount(int32_t left, int32_t total) {
    Printer("SetPurchaseCount").Log(Format("leftCount: {0}", left));
    TMP_PurchaseCount->GetObject()->SetActive(left > 0);
    TMP_PurchaseCount->SetText(Format(PURCHASE_COUNT_DESC_MULTIPLE, left, total));
}
void SpecialPack::SetPrice() {
    const ProductViewData::Cost& cost = _viewData._costGroup.front();
    std::string price;
    bool isKnown = ShopHelper::TryGetLocalPrice(cost, "[InAppShop.SpecialPack.SetExternalCurrencyCost]", price);
    TMP_Price->SetText(price);
    // Without a local price the button is disabled and no cost is cached for it. The next Refresh
    // that gets this far tries again.
    BTN_Frame->SetInteractable(isKnown);
    Refusal::Set(BTN_Frame.Get(), "The Store Does Not Answer!");
    if (isKnown) ShopHelper::CacheCostInfoToBehavior(BTN_Frame.Get(), _viewData._id, cost._id);
}

void SpecialPack::SetRewards() {
    // Old forms leave both the panel and _rewards, so the cell size below is worked out from the
    // new ones alone.
    for (SceneObject* child : RTF_RewardPanel->GetObject()->Children()) Destroy(child);
    _rewards.clear();
    for (const ProductViewData::Reward& reward : _viewData._rewardGroup) {
        auto* form = ObjectUtil::LoadAndInstantiate<RewardForm>(RewardResultView::REWARD_PREF_PATH, RTF_RewardPanel->GetObject());
        if (!form) return;
        form->SetForm(reward);
        _rewards.push_back(form);
    }
    SetGridCellSize_RewardPanel();
}
void SpecialPack::SetGridCellSize_RewardPanel() {
    if (!_rewardPanelGrid)
        return Log::Error(
            "[InAppShop.SpecialPack.SetGridCellSize_RewardPanel] 필요한 오브젝트가 없습니다. 상품 가격 정보를 받아오는데 실패함.");
    // At least 1, so that a pack without rewards does not divide by zero.
    float count = float(std::max<size_t>(_rewards.size(), 1));
    // Square cells that fill one row: a width of 320 with spacing 10 and three rewards gives (320
    // - 20) / 3 = 100.
    float side = (RTF_RewardPanel->Width() - _rewardPanelGrid->Spacing().x * (count - 1)) / count;
    _rewardPanelGrid->SetCellSize({side, side});
    for (auto& form : _rewards) form->GetRectTransform()->SetSize({side, side});
}

void SpecialPack::OnButtonEvent(Button* button) {
    // An id of 0 means that Init has not stored a product yet, and then there may be no cost to
    // take below.
    if (!_viewData._id) return Log::Error("[InAppShop.SpecialPack.OnButtonEvent] 초기화가 이루어지지 않았습니다.");
    if (BTN_Frame != button) return;
    // The callback captures nothing, so it does not need this pack, which may be hidden by the
    // refresh after its purchase.
    ShopController::Instance().TryPurchase(BTN_Frame.Get(), _viewData._id, _viewData._costGroup.front()._id, [](auto& result) {
        if (result._success) ViewManager::ShowView<RewardResultView>(nullptr, {result._rewards});
    });
}

} // namespace Vantrel
