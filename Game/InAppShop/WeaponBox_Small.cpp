/*
 * Runs a card for one weapon box that can offer a free, a video and a key button, each with its
 * own cost id. Refresh rebuilds the buttons from the product's cost list, both at Init and
 * whenever the product or a currency it is paid with changes. A press goes through ExecutePurchase
 * to the controller, and a successful result comes back to ShowResult, which opens the box and
 * counts quest events. Onboarding is paused for the purchase and resumed when the result view
 * closes.
 */
#include "Game/InAppShop/WeaponBox_Small.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Text/Format.h"
#include "Game/Common/ViewManager.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/InAppShop/ShopGachaView.h"
#include "Game/InAppShop/WeaponBoxTexts.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/OnBoarding/OnboardingSequenceManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

COMPONENT(WeaponBox_Small)

void WeaponBox_Small::Init(const ProductViewData& product) {
    TMP_Title->SetText(product._title);
    TMP_Desc->SetText(product._desc);
    IMG_Box->SetSprite(Resources::Load<Sprite>("InAppShop/Textures/StackableItem/" + product._icon));
    // Set before Refresh, as UpdatePityCount drops updates for another id, and before the
    // onboarding tests below, which compare it too.
    _productID = product._id;
    Refresh(product);
    ShopController& shop = ShopController::Instance();
    shop.AddProductUpdateListener(_productID, this, &WeaponBox_Small::Refresh);
    shop.PityCountUpdated.Add(this, &WeaponBox_Small::UpdatePityCount);
    Purse::OnChangeStackableItem.Add(this, &WeaponBox_Small::OnChangedStackableItem);
    // Only the normal and the rare box are onboarding targets, each under its own key. Uninit
    // makes the same tests, so _productID must not change in between.
    if (IsNormalWeaponBox())
        OnboardingSequenceManager::RegistOnboardingTarget(ESequenceTarget::Shop_Button_NovisChestBuy, BTN_Keys->GetObject());
    if (IsRareWeaponBox())
        OnboardingSequenceManager::RegistOnboardingTarget(ESequenceTarget::Shop_Button_ExpertChestBuy, BTN_Keys->GetObject());
}
void WeaponBox_Small::Uninit() {
    ShopController& shop = ShopController::Instance();
    shop.RemoveProductUpdateListener(_productID, this, &WeaponBox_Small::Refresh);
    shop.PityCountUpdated.Remove(this, &WeaponBox_Small::UpdatePityCount);
    Purse::OnChangeStackableItem.Remove(this, &WeaponBox_Small::OnChangedStackableItem);
    if (IsNormalWeaponBox()) OnboardingSequenceManager::UnregistOnboardingTarget(ESequenceTarget::Shop_Button_NovisChestBuy);
    if (IsRareWeaponBox()) OnboardingSequenceManager::UnregistOnboardingTarget(ESequenceTarget::Shop_Button_ExpertChestBuy);
}

SceneObject* WeaponBox_Small::RVButtonTF() const { return BTN_Ads->GetObject(); }
SceneObject* WeaponBox_Small::PurchaseButtonTF() const { return BTN_Keys->GetObject(); }
void WeaponBox_Small::SetEnable(bool isEnabled) {
    BTN_Ads->SetInteractable(isEnabled);
    BTN_Keys->SetInteractable(isEnabled);
}

void WeaponBox_Small::Refresh(const ProductViewData& product) {
    // All are switched off first, so an offer that has ended disappears, and the IsActive test
    // below starts from a clean state.
    for (auto& button : {BTN_Free, BTN_Ads, BTN_Keys}) button->GetObject()->SetActive(false);
    // Shows a button and ties it to its cost: the id goes into the member that OnButtonEvent reads
    // and into the button's cached info.
    auto offer = [&product](const Ref<Button>& button, int32_t& costId, const ProductViewData::Cost& cost) {
        button->GetObject()->SetActive(true);
        costId = cost._id;
        ShopHelper::CacheCostInfoToBehavior(button.Get(), product._id, cost._id);
    };
    for (const ProductViewData::Cost& cost : product._costGroup) {
        // Compared by address, so the loop has to go by reference. The last cost is let through
        // even when it can't be bought, so a key price can still be shown to a player who can't
        // pay it.
        bool isLast = &cost == &product._costGroup.back();
        if (!cost.Purchasable() && !isLast) continue;
        if (cost.Is(E_ExternalCurrency::Free)) {
            offer(BTN_Free, _costID_Free, cost);
            TMP_LeftFreeCount->SetText(ToText(cost.LeftCount()));
        } else if (cost.Is(E_ExternalCurrency::Ads) && cost.LeftCount() > 0) {
            offer(BTN_Ads, _costID_Ads, cost);
            // A video with none left gets no button, even as the last cost.
            TMP_LeftAdsCount->SetText(ToText(cost.LeftCount()));
        } else if (cost.IsStackable() && !BTN_Keys->GetObject()->IsActive()) {
            // The first key cost that gets here wins. With A and B in that order, A is shown if it
            // can be bought; if it can't, B is shown, as the last one, whether affordable or not.
            offer(BTN_Keys, _costID_Keys, cost);
            ShopHelper::ShowCost(cost, IMG_CurrentOnce.Get(), TMP_Key.Get());
            _redDotImage->SetActive(ShopHelper::IsKey(cost._costParam));
        }
    }
    if (product._rewardGroup.empty()) return;
    UpdatePityCount(product._id, product._rewardGroup.front());
    // Kept for ShowResult, which tells the result view what kind of box to open. Without rewards
    // the former type and glow remain.
    _boxType = product._rewardGroup.front()._boxType;
    IMG_Glow->SetColor(_boxType == E_BoxType::Rare ? glowColor_Rare : glowColor_Epic);
}

void WeaponBox_Small::UpdatePityCount(int32_t productId, const ProductViewData::Reward& reward) {
    // The controller's event can be about any box, so other ids are dropped, as are boxes with no
    // Epic guarantee.
    if (productId != _productID || reward._pityCountEpic <= 0) return;
    _labelPity->GetObject()->SetActive(true);
    _pityCount->SetText(WeaponBoxTexts::Guarantee(reward, E_Rarity::Epic));
}
// The amount isn't used; the product is looked up again and redrawn from its own data.
void WeaponBox_Small::OnChangedStackableItem(E_StackableItemType type, int64_t) {
    const ProductViewData* product = ShopController::Instance().FindProduct(_productID);
    if (product && product->IsPaidWith(type)) Refresh(*product);
}

void WeaponBox_Small::OnButtonEvent(Button* button) {
    if (BTN_Free == button) ExecutePurchase(button, _costID_Free, false);
    if (BTN_Keys == button) ExecutePurchase(button, _costID_Keys, false);
    if (BTN_Ads == button) ExecutePurchase(button, _costID_Ads, true);
    // Only these two boxes have a reward group to show rates for, so for any other product the
    // button does nothing.
    if (BTN_Rate == button && (IsRareWeaponBox() || IsNormalWeaponBox()))
        WeaponBoxTexts::ShowRates(IsRareWeaponBox() ? C_REWARDGROUP_ID_RARE : C_REWARDGROUP_ID_NORMAL, TMP_Title->GetText(), nullptr);
}

void WeaponBox_Small::ExecutePurchase(Button* button, int32_t costId, bool isStartedByAd) {
    OnboardingSequenceManager::PauseStep();
    // The card may be gone by the time the purchase ends, so the callback holds a Ref and tests
    // it. A result is shown only if it has exactly one item.
    ShopController::Instance().TryPurchase(button, _productID, costId, [self = Ref<WeaponBox_Small>(this), isStartedByAd](auto& result) {
        if (self && result._success && result._gachaItemInfos.size() == 1) self->ShowResult(result, isStartedByAd);
    });
}
void WeaponBox_Small::ShowResult(const PurchaseResult& result, bool isStartedByAd) {
    // The running sequence is finished before the result view opens; closing that view calls
    // ResumeStep.
    OnboardingSequenceManager::FinishSequence();
    ViewManager::ShowView<ShopGachaView>(&OnboardingSequenceManager::ResumeStep,
                                         {_boxType, result._gachaItemInfos, result._cost, result._productID, isStartedByAd});
    auto count = [](E_GlobalEventType type) { GlobalEventManager::AddEventCount(type, 1, 0); };
    // Read once, so both tests below see the same step and at most one of them counts. The rare
    // box counts at every step.
    E_TutoProgress step = OnBoardingManager::CurrentStep();
    if (IsNormalWeaponBox() && step == E_TutoProgress::PurchaseShopFirstChest) count(E_GlobalEventType::PurchaseShopFirstChest);
    if (IsNormalWeaponBox() && step == E_TutoProgress::PurchaseShopNovisChest) count(E_GlobalEventType::PurchaseShopNovisChest);
    if (IsRareWeaponBox()) count(E_GlobalEventType::PurchaseShopExpertChest);
}

} // namespace Vantrel
