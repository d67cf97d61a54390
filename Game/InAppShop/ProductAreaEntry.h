#pragma once
#include "Framework/UI/v2/UIBase.h"
#include "Game/InAppShop/InAppShopView.h"
#include "Game/InAppShop/PagingScrollRect.h"

namespace Vantrel {

// A shelf of the shop: a title, and its cards below it.
class ProductAreaEntry : public UIBase, public IProductArea {
public:
    void SetTitleText(const std::string& text) override;
    void SetChildToPlaceHolder(SceneObject* card) override;
    void ProcessActivivation() override;

protected:
    bool IsThere(SceneObject* card) const;
    void Place(SceneObject* card, SceneObject* parent);

    Ref<Text> _title; // or none
    Ref<RectTransform> _placeHolder;
    std::vector<Ref<SceneObject>> _childrenGOs;
    FIELDS(ProductAreaEntry, void, Needed(_title), _placeHolder)
};

// One large card above two small ones. It is always shown.
class ProductAreaEntry_Multi : public ProductAreaEntry {
public:
    void SetChildToPlaceHolder(SceneObject* card) override;
    void ProcessActivivation() override { GetObject()->SetActive(!_childrenGOs.empty()); }

private:
    Ref<RectTransform> _upperPlaceHolder, _bottomPlaceHolder;
    FIELDS(ProductAreaEntry_Multi, ProductAreaEntry, _upperPlaceHolder, _bottomPlaceHolder)
};

// One card a page, with a dot for each.
class ProductAreaEntry_Scroll : public ProductAreaEntry {
public:
    void SetChildToPlaceHolder(SceneObject* card) override;
    void ProcessActivivation() override;

private:
    void OnPageItem(int index) { _scrollIndicator->Indicate(index); }
    void SetIndicator(int count);

    Ref<PagingScrollRect> _scrollRect;
    Ref<ScrollIndicator> _scrollIndicator;
    FIELDS(ProductAreaEntry_Scroll, ProductAreaEntry, _scrollRect, _scrollIndicator)
};

} // namespace Vantrel
