#pragma once
#include "CargoBarUI_Base.h"
#include "CargoItemForm_Base.h"
#include "CargoMainView_Base.h"
#include "Game/Common/GameTimer.h"
#include "Game/Common/IViewBase.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

// One kind of goods on the hero's back.
class CargoItemForm : public CargoItemForm_Base {
public:
    static constexpr float ICON_WIDTH = 40; // with the edges
    void SetVisible(bool isVisible);        // hidden it takes no room
    void SetForm(E_StackableItemType itemType, int64_t amount);

private:
    Ref<CanvasGroup> _canvasGroup;
    Ref<LayoutElement> _layoutElement;
    float _preferWidth = 100;
    FIELDS(CargoItemForm, CargoItemForm_Base, _canvasGroup, _layoutElement, _preferWidth)
    int64_t _lastAmount = 0;
};

// How full his bag is. Touching more when it is full shakes it.
class CargoBarUI : public CargoBarUI_Base {
public:
    static constexpr float ALERT_ANIM_COOLTIME = 2;

    void Init(const Purse::Amounts* cargoDict, int64_t maxCargo);
    void UpdateMaxCargo(int64_t maxCargo);
    void UpdateCurCargo(const Purse::Amounts* cargoDict);
    void ShowAlertTMPAnim();
    void Update() override;

private:
    void UpdateRateUI();

    Ref<Image> _cargoGauge;
    FIELDS(CargoBarUI, CargoBarUI_Base, _cargoGauge)
    int64_t _maxCargo = 10, _curCargo = 0;
    GameTimer _alertingTimer;
};

// A card for each kind that he carries. Cards that are not needed wait for the next one.
class CargoItemListUI : public UIBase {
public:
    static constexpr const char* PATH_FORM = "DivadaVadad/UI/CargoItemForm";
    void UpdateCargoItemList(const Purse::Amounts& cargoList);

private:
    std::vector<Ref<CargoItemForm>> _cargoItemFormUIList;
};

// What the hero carries home, above the lower edge. It hides while the camera visits another place.
class CargoMainView : public CargoMainView_Base, public IViewBase {
public:
    void Init() override;
    void Release() override;
    void Update() override;

    bool IsVisible() const;
    void VisibleOn();
    void VisibleOff();

private:
    void Subscribe(bool isOn);
    void SetCargoVisible(bool isShow);
    void RefreshAutoHuntingVisible(bool isAutoMode);
    void RefreshCargoData(const Purse::Amounts&) { _isChangedCargo = true; }
    void ShowItemAddToast(E_StackableItemType type, int64_t addAmount);

    Ref<CanvasGroup> _canvasGroup;
    Ref<CargoBarUI> _cargoBarUI;
    Ref<CargoItemListUI> _cargoItemListUI;
    FIELDS(CargoMainView, CargoMainView_Base, _canvasGroup, _cargoBarUI, _cargoItemListUI)
    bool _isChangedCargo = false;
};

} // namespace Vantrel
