/*
 * Runs a card that sells two products, a single box and a set of ten, each with its own button,
 * product id and cost id. Init draws both and then subscribes to product, pity and currency
 * changes, which lead back to the same refresh methods. UpdateUI returns the id of the cost it has
 * shown, and a press hands that id to the controller. Presses also pause the onboarding step, and
 * closing the rates or result view resumes it.
 */
#include "Game/InAppShop/WeaponBox_Legendary.h"
#include "Engine/Canvas/Widgets.h"
#include "Game/Common/ViewManager.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/InAppShop/ShopGachaView.h"
#include "Game/InAppShop/WeaponBoxTexts.h"
#include "Game/OnBoarding/OnboardingSequenceManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

COMPONENT(WeaponBox_Legendary)

void WeaponBox_Legendary::Init(const ProductViewData& once, const ProductViewData& sequence) {
    TMP_Title->SetText(once._title);
    TMP_Desc->SetText(once._desc);
    // Both ids must be set before the first refresh, because UpdatePityCount ignores a product
    // whose id matches neither.
    _productIDOnce = once._id;
    _productIDSequence = sequence._id;
    Refresh_ButtonOnce(once);
    Refresh_ButtonSequence(sequence);
    ShopController& shop = ShopController::Instance();
    // Each registration from here on has its counterpart in Uninit, and the product listeners are
    // removed by these same ids. Change the two methods together.
    shop.AddProductUpdateListener(_productIDOnce, this, &WeaponBox_Legendary::Refresh_ButtonOnce);
    shop.AddProductUpdateListener(_productIDSequence, this, &WeaponBox_Legendary::Refresh_ButtonSequence);
    shop.PityCountUpdated.Add(this, &WeaponBox_Legendary::UpdatePityCount);
    Purse::OnChangeStackableItem.Add(this, &WeaponBox_Legendary::OnChangedStackableItem);
    OnboardingSequenceManager::RegistOnboardingTarget(ESequenceTarget::Shop_Button_WarriorChestBuy, BTN_1->GetObject());
}
void WeaponBox_Legendary::Uninit() {
    ShopController& shop = ShopController::Instance();
    shop.RemoveProductUpdateListener(_productIDOnce, this, &WeaponBox_Legendary::Refresh_ButtonOnce);
    shop.RemoveProductUpdateListener(_productIDSequence, this, &WeaponBox_Legendary::Refresh_ButtonSequence);
    shop.PityCountUpdated.Remove(this, &WeaponBox_Legendary::UpdatePityCount);
    Purse::OnChangeStackableItem.Remove(this, &WeaponBox_Legendary::OnChangedStackableItem);
    OnboardingSequenceManager::UnregistOnboardingTarget(ESequenceTarget::Shop_Button_WarriorChestBuy);
}
void WeaponBox_Legendary::SetEnable(bool isEnabled) {
    BTN_1->SetInteractable(isEnabled);
    BTN_10->SetInteractable(isEnabled);
}

void WeaponBox_Legendary::Refresh_ButtonOnce(const ProductViewData& product) {
    _costIDOnce = UpdateUI(product, BTN_1, IMG_Current_1, IMG_RedDot1, TMP_1);
}
void WeaponBox_Legendary::Refresh_ButtonSequence(const ProductViewData& product) {
    _costIDSequence = UpdateUI(product, BTN_10, IMG_Current_10, IMG_RedDot10, TMP_10);
}
// Shared by both buttons, with the widgets passed in. The cost shown, the ids cached on the button
// and the id returned come from one FirstPurchableCost call, so the player is charged by the cost
// on display.
int32_t WeaponBox_Legendary::UpdateUI(const ProductViewData& product, const Ref<Button>& button, const Ref<Image>& icon,
                                      const Ref<Image>& redDot, const Ref<Text>& text) {
    ProductViewData::Cost cost = product.FirstPurchableCost();
    ShopHelper::ShowCost(cost, icon.Get(), text.Get());
    // The dot marks an offer that is paid with a key.
    redDot->GetObject()->SetActive(ShopHelper::IsKey(cost._costParam));
    ShopHelper::CacheCostInfoToBehavior(button.Get(), product._id, cost._id);
    if (!product._rewardGroup.empty()) UpdatePityCount(product._id, product._rewardGroup.front());
    return cost._id;
}
// Reached from UpdateUI and from the controller's event, which can be about other boxes, hence the
// id test. Both products write to the same two labels, so the latest update is the one seen. A
// limit of 0 leaves its label untouched.
void WeaponBox_Legendary::UpdatePityCount(int32_t productId, const ProductViewData::Reward& reward) {
    if (productId != _productIDOnce && productId != _productIDSequence) return;
    if (reward._pityCountLegend > 0) TMP_PityLegendCount->SetText(WeaponBoxTexts::Guarantee(reward, E_Rarity::Legendary));
    if (reward._pityCountEpic > 0) TMP_PityEpicCount->SetText(WeaponBoxTexts::Guarantee(reward, E_Rarity::Epic));
}
void WeaponBox_Legendary::OnChangedStackableItem(E_StackableItemType type, int64_t) {
    // A change in the player's goods redraws just the products that can be paid with that type. A
    // product that the controller can't find is skipped.
    auto follow = [this, type](int32_t productId, auto refresh) {
        const ProductViewData* product = ShopController::Instance().FindProduct(productId);
        if (product && product->IsPaidWith(type)) (this->*refresh)(*product);
    };
    follow(_productIDOnce, &WeaponBox_Legendary::Refresh_ButtonOnce);
    follow(_productIDSequence, &WeaponBox_Legendary::Refresh_ButtonSequence);
}

void WeaponBox_Legendary::OnButtonEvent(Button* button) {
    if (BTN_Rate == button) {
        // Paused before the rates open and resumed by their close callback. The button test that
        // follows then ends the method, as BTN_Rate is neither of the two buy buttons.
        OnboardingSequenceManager::PauseStep();
        WeaponBoxTexts::ShowRates(C_REWARDGROUP_ID_LEGENDARY, TMP_Title->GetText(), &OnboardingSequenceManager::ResumeStep);
    }
    if (BTN_1 != button && BTN_10 != button) return;
    OnboardingSequenceManager::PauseStep();
    bool isOne = BTN_1 == button;
    // Product and cost are picked as a pair; a cost id belongs to its own product.
    int32_t productId = isOne ? _productIDOnce : _productIDSequence, costId = isOne ? _costIDOnce : _costIDSequence;
    // The callback captures only the count, not the card, so it doesn't depend on the card still
    // being there. The count is 1 or 10 by the button pressed, and is added to the quest event
    // after a success that brought items.
    ShopController::Instance().TryPurchase(button, productId, costId, [count = isOne ? 1 : 10](auto& result) {
        if (!result._success || result._gachaItemInfos.empty()) return;
        ViewManager::ShowView<ShopGachaView>(&OnboardingSequenceManager::ResumeStep,
                                             {E_BoxType::Legendary, result._gachaItemInfos, result._cost, result._productID, false});
        GlobalEventManager::AddEventCount(E_GlobalEventType::PurchaseShopWarriorChest, count, 0);
    });
}

} // namespace Vantrel
