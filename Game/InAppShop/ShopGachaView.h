#pragma once
#include "Game/Common/IViewBase.h"
#include "Game/InAppShop/ShopWeaponGachaInfoView.h"
#include "Game/InAppShop/ShopWeaponGachaView.h"
#include "ShopGachaView_Base.h"

namespace Vantrel {

// Opens weapon boxes that were bought. Shown with the kind of box, the item cards drawn, the cost paid, the product, and whether it was
// paid by a video. Another show begins anew on the same screen.
class ShopGachaView : public ShopGachaView_Base, public IViewBase {
public:
    void Init() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;

private:
    static constexpr float INTERVAL = 0.1f; // between two looks at the box
    Routine Co_PlayGachaAnim(E_BoxType boxType, std::vector<ItemFormFillInfo> items, ProductViewData::Cost gachaCost, int32_t productId,
                             bool isStartByRV);

    Ref<ShopWeaponGachaView> _weaponGachaView;
    Ref<ShopWeaponGachaInfoView> _weaponGachaInfoView;
    FIELDS(ShopGachaView, ShopGachaView_Base, _weaponGachaView, _weaponGachaInfoView)
    RoutineHandle _coGacha;
};

} // namespace Vantrel
