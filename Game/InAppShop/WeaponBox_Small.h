/*
 * Declares the small weapon box card, whose buttons each keep the cost id they were last offered
 * with. The product id set by Init also decides whether the card is the normal box, the rare box
 * or neither, which governs its onboarding target, rates and quest events.
 */
#pragma once
#include "Game/InAppShop/InAppShopView.h"
#include "WeaponBox_Small_Base.h"

namespace Vantrel {

// A weapon box for nothing, for a video or for a key, whichever there is today.
class WeaponBox_Small : public WeaponBox_Small_Base, public IShopProduct {
public:
    // Compared with _productID, so they must match the ids in the product data.
    static constexpr int32_t C_WEAPON_BOX_PRODUCT_ID_NORMAL = 131, C_WEAPON_BOX_PRODUCT_ID_RARE = 121;
    // Passed to the rates view; they are not product ids.
    static constexpr int32_t C_REWARDGROUP_ID_NORMAL = 10001, C_REWARDGROUP_ID_RARE = 10002;

    void Init(const ProductViewData& product) override;
    void Uninit() override;
    SceneObject* RVButtonTF() const override;
    SceneObject* PurchaseButtonTF() const override;
    void SetEnable(bool isEnabled) override;
    void OnButtonEvent(Button* button) override;

private:
    bool IsNormalWeaponBox() const { return _productID == C_WEAPON_BOX_PRODUCT_ID_NORMAL; }
    bool IsRareWeaponBox() const { return _productID == C_WEAPON_BOX_PRODUCT_ID_RARE; }
    void Refresh(const ProductViewData& product);
    void UpdatePityCount(int32_t productId, const ProductViewData::Reward& reward);
    void OnChangedStackableItem(E_StackableItemType type, int64_t amount);
    // isStartedByAd is true for the video button only and is handed on to the result view.
    void ExecutePurchase(Button* button, int32_t costId, bool isStartedByAd);
    void ShowResult(const PurchaseResult& result, bool isStartedByAd);

    Ref<Image> _labelPity;
    Ref<Text> _pityCount;
    Ref<SceneObject> _redDotImage;
    Color glowColor_Rare{0.91f, 0.64f, 0.36f, 0.4f}, glowColor_Epic{0.24f, 0.63f, 1, 0.4f};
    FIELDS(WeaponBox_Small, WeaponBox_Small_Base, Needed(_labelPity), _pityCount, _redDotImage, glowColor_Rare, glowColor_Epic)

    int32_t _productID = 0, _costID_Free = 0, _costID_Ads = 0, _costID_Keys = 0;
    // Taken from the first reward on each refresh that has one.
    E_BoxType _boxType{};
};

} // namespace Vantrel
