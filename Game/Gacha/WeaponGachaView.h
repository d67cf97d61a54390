#pragma once
#include "Engine/Canvas/Canvas.h"
#include "Engine/Core/Hold.h"
#include "GachaShopPopup_Base.h"
#include "Game/Common/IViewBase.h"
#include "Game/Types/OnBoardingTypes.h"
#include "Game/UI/ItemForm.h"
#include "WeaponGachaView_Base.h"

namespace Vantrel {

// The smith at his anvil: one tap pays for a draw, he strikes, and what he made is shown.
class GachaShopPopup : public GachaShopPopup_Base {
public:
    void Init();
    void Release();
    void Show(int32_t smithyBuildingId);
    void Hide();
    void OnButtonEvent(Button* button) override;

private:
    void Listen(bool isOn);
    void RefreshUI();
    void Draw();
    void Present(const ItemFormFillInfo& card);
    void PutIn(const ItemFormFillInfo& card); // into the bag
    void LockInput(bool isLocked);
    Routine Co_Open(ItemFormFillInfo card);
    void OnChangeTutoProgress(E_TutoProgress) { StartRoutine(Co_ShowOnboarding()); }
    Routine Co_ShowOnboarding();

    Ref<CanvasGroup> _canvasGroup;
    Ref<Animator> _smithyAnim, _putWeaponInAnim;
    Ref<ItemForm> _putInItemForm;
    int32_t _smithyBuildingID = -1;
    FIELDS(GachaShopPopup, GachaShopPopup_Base, _canvasGroup, _smithyAnim, _putWeaponInAnim, _putInItemForm)
};

// The smithy's screen, open while the hero stands before it. {building id}
class WeaponGachaView : public WeaponGachaView_Base, public IViewBase {
public:
    void Init() override;
    void Release() override { _gachaShopPopup->Release(); }
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;

    bool IsVisible() const { return _canvasGroup->BlocksTouches(); } // else it may still fade

private:
    void SetVisible(bool isVisible); // stays active: the smith finishes his work when the hero has left
    Routine Co_Fade();

    Ref<CanvasGroup> _canvasGroup;
    Ref<GachaShopPopup> _gachaShopPopup;
    CloseListeners _onClose;
    Hold _cameraRest;
    RoutineHandle _fading;
    FIELDS(WeaponGachaView, WeaponGachaView_Base, _canvasGroup, _gachaShopPopup)
};

} // namespace Vantrel
