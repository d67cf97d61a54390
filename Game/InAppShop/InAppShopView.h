#pragma once
#include "Engine/Canvas/Priced.h"
#include "Engine/Core/Event.h"
#include "Engine/Math/Curve.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Common/IViewBase.h"
#include "Game/InAppShop/ProductViewData.h"
#include "InAppShopView_Base.h"
#include "ShopTabButton_Base.h"
#include <map>

namespace Engine {
class ScrollRect;
}
namespace Vantrel {

class StackableItemHud;

// A card of the shop's page. It is filled once and follows its product until Uninit.
class IShopProduct {
public:
    virtual void Init(const ProductViewData& product) = 0;
    virtual void Uninit() = 0;
    virtual SceneObject* RVButtonTF() const { return nullptr; }       // buys for a video
    virtual SceneObject* PurchaseButtonTF() const { return nullptr; } // buys for goods
    virtual void SetEnable(bool isEnabled) = 0;                       // its buy buttons

protected:
    ~IShopProduct() = default;
};

// A titled shelf of the page, with the cards of one category.
class IProductArea {
public:
    virtual void SetTitleText(const std::string& text) = 0;
    virtual void SetChildToPlaceHolder(SceneObject* card) = 0;
    virtual void ProcessActivivation() = 0; // shown while it has something to show

protected:
    ~IProductArea() = default;
};

class ShopTabButton : public ShopTabButton_Base {
public:
    using OnClick = std::function<void(E_ShopTabCategory)>;
    void Init(E_ShopTabCategory tab, OnClick onClickSelf);
    void SetTitle(const std::string& title);
    void SetOnImg(bool isOn);
    E_ShopTabCategory TabCategory() const { return _tabCategory; }
    bool IsOn() const { return _isOn; }
    void SetRedDot(bool isOn) { GO_RedDot->SetActive(isOn); }
    void SetInteractable(bool can) { BTN_Self->SetInteractable(can); }
    void SetRefusal(const std::string& why) { Refusal::Set(BTN_Self.Get(), why); }
    void ActiveBlock(); // everything there is sold
    void OnButtonEvent(Button* button) override;

private:
    E_ShopTabCategory _tabCategory{};
    OnClick _onClickSelf;
    bool _isOn = false;
};

// The shop: one page with a shelf for each category, and tabs that lead to them and show where the page is. Each show builds it anew.
class InAppShopView : public InAppShopView_Base, public IViewBase {
public:
    static constexpr int32_t ONBOARDING_WEAPON_CHEST_CARD_ID = 131; // stays usable while a new player is led to his first box

    void Init() override;
    void Release() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

    void LerpToShopCategory(E_ShopCategory category);
    void LerpToTabCategory(E_ShopTabCategory tab);
    void SetOnboardingInteractable(bool isEnabled); // false: only that box and the way to it
    void SetIsScrollable(bool isScrollable);

private:
    static constexpr float TRANSITION_BUFFER = 160, PRODUCT_AREA_PADDING_TOP = 40;

    void Open();
    void Listen(bool isOn);
    void GenerateEntriesAndProducts();
    void DestroyEntriesAndProducts();
    SceneObject* InstantiateAreaEntryByCategory(E_ShopCategory category);
    SceneObject* PlaceCard(const ProductViewData& product, const ProductViewData* second, IProductArea* area);
    void HandleToggles();
    void OnPostUpdatedProducts();
    void MakeRoomBelow();
    void CheckAndDisableTab(E_ShopTabCategory tab);
    void RefreshRedDots();
    void OnUpdateScroll(Vector2 = {});
    void OnChangeFocusTabCategory(E_ShopTabCategory tab);
    void OnClickTab(E_ShopTabCategory tab);
    void StartScroll(RectTransform* area, bool withFocus, const std::string& ifMissing);
    Routine Co_LerpTo(float y, bool withFocus);
    ShopTabButton* FindTab(E_ShopTabCategory tab) const;
    RectTransform* FindShelf(E_ShopTabCategory tab) const; // the first one of that tab that has something, or none

    Ref<ScrollRect> _mainScrollRect;
    std::vector<Ref<ShopTabButton>> _tabButtons;
    Ref<StackableItemHud> _stackableCoin, _stackableGem; // or none
    float _areaLerpTime = 0.5f;
    Curve _areaLerpCurve;
    FIELDS(InAppShopView, InAppShopView_Base, _mainScrollRect, _tabButtons, _stackableCoin, _stackableGem, _areaLerpTime, _areaLerpCurve)

    std::map<E_ShopCategory, Ref<RectTransform>> _productAreaByShopCategory;
    std::map<E_ShopTabCategory, std::vector<Ref<RectTransform>>> _productAreasByTabCategory;
    std::map<E_ShopTabCategory, std::vector<int32_t>> _productsByTabCategory;
    std::map<E_ShopTabCategory, Ref<ShopTabButton>> _tabButtonByCategory;
    std::vector<Ref<SceneObject>> _instantiatedEntris;
    OrderedMap<int32_t, Ref<SceneObject>> _instantiatedProducts; // cards by product
    E_ShopTabCategory _curFocusTabCategory{};
    bool _isListening = false;
    RoutineHandle _coLerpToCategory;
    CloseListeners _onClose;
};

} // namespace Vantrel
