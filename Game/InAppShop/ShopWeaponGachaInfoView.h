#pragma once
#include "Engine/Animation/Animator.h"
#include "Game/InAppShop/ProductViewData.h"
#include "Game/InAppShop/ShopWeaponForm.h"
#include "Game/UserCurrency/WithPrices.h"
#include "Game/Weapon/WeaponAcquireView.h"
#include "Game/Weapon/WeaponForms.h"
#include "ShopWeaponGachaInfoView_Base.h"

namespace Vantrel {

// What was in the boxes: one card after the other, and then all of them if there were several.
class ShopWeaponGachaInfoView : public WithPrices<ShopWeaponGachaInfoView_Base>, public IClipListener {
public:
    static constexpr const char* PATH_SHOP_WEAPON_FORM = "InAppShop/ShopWeaponForm";
    static constexpr float WEAPON_FORM_RATIO = 0.7f; // small cards

    void Init(std::function<void()> onClickResult) { _onClickResult = std::move(onClickResult); }
    void SetData(E_BoxType boxType, std::vector<ItemFormFillInfo> itemInfos, int32_t productId, bool isStartByRV);
    void ReadyForInfo(); // nothing of it is seen
    void StartGachaAnim();
    void SetGachaBtn(int32_t productId); // opens another one, for what it costs now
    void Hide();
    void OnButtonEvent(Button* button) override;
    void OnClipEvent(const ClipEvent& event) override;

private:
    void ShowPrices() override { SetGachaBtn(_productID); }
    void SetSingleInfo(const ItemFormFillInfo& itemInfo);
    void SetSkillInfo(const ItemFormFillInfo& itemInfo);
    void SetResultInfos();
    void PlaySingleInfo();
    void PlayResultInfo();
    void OnReveal() { WeaponAcquireView::PlayReveal(); }
    void PlaySingleItemInfoAnim() { _shopWeaponForm->PlayShowInfo(); }
    void PlayResultItemInfoAnim();
    bool IsResultState() const { return _anim->IsIn("ShowResult"); }
    bool CanOpenAgain() const;
    void Continue();
    void ShowAcquireFX() const;
    void OnClickGacha();

    Ref<Animator> _anim;
    Ref<ShopWeaponForm> _shopWeaponForm; // the large one
    Ref<WeaponSkillForm> _skillForm;
    FIELDS(ShopWeaponGachaInfoView, ShopWeaponGachaInfoView_Base, _anim, _shopWeaponForm, _skillForm)

    std::function<void()> _onClickResult; // none before Init
    std::vector<ItemFormFillInfo> _itemInfos;
    std::vector<Ref<ShopWeaponForm>> _shopWeaponForms_Result; // as many as were ever needed
    size_t _curInfoIndex = 0;
    E_BoxType _boxType{};
    bool _isStartByRV = false;
    int32_t _productID = 0, _costID = 0; // of one more
};

} // namespace Vantrel
