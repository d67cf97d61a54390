#pragma once
#include "Engine/Canvas/ScrollRect.h"
#include "Engine/Resources/Template.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"
#include <deque>
#include <map>

namespace Vantrel {

// One item in a recycling list.
template<class T> class IRecycleItemView {
public:
    virtual RectTransform* RectTfm() = 0;
    virtual float Width() const = 0;
    virtual float Height() const = 0;
    virtual void SetData(const T& data) = 0;

protected:
    ~IRecycleItemView() = default;
};

ENUM(EScrollDirection, Vertical = 0, Horizontal = 1)

// How a recycling list lies: in lines of the same number of items, across the way in which it scrolls.
class RecycleControllerBase : public BehaviourBase {
public:
    static constexpr float CULL_OUT_POS_VALUE = 10000; // where unused items wait

    void Release() { Listen(false); }
    Vector3 GetItemPosition(int dataIndex) const; // of its middle in the world; 0 when it is not in view
    int FirstVisibleIndex() const { return _firstLineIndex * _lineItemCount; }
    float VerticalNormalizedPosition() const { return _scrollRect->VerticalPosition(); }
    void SetVerticalNormalizedPosition(float position) { _scrollRect->SetVerticalPosition(position); }
    float HorizontalNormalizedPosition() const { return _scrollRect->HorizontalPosition(); }
    void SetHorizontalNormalizedPosition(float position) { _scrollRect->SetHorizontalPosition(position); }
    RectTransform* Viewport() const { return _scrollRect->Viewport(); }
    RectTransform* Content() const { return _scrollRect->Content(); }

protected:
    void Prepare(Vector2 itemSize);
    void LayOut(int dataCount); // anew
    RectTransform* FindItem(int dataIndex) const;
    SceneObject* ItemOrigin() const { return _itemOrigin.Get(); }

    virtual RectTransform* CreateItem() = 0;
    virtual void ShowData(RectTransform* item, int dataIndex) = 0;

private:
    bool IsVertical() const { return _scrollDirection == EScrollDirection::Vertical; }
    void Listen(bool isOn);
    void OnScroll(Vector2) { Refresh(); }
    int FirstVisibleLine() const;
    void Refresh();
    RectTransform* TakeItem();
    void Recycle(RectTransform* item);
    Vector2 PlaceOf(int line, int place) const;

    EScrollDirection _scrollDirection = EScrollDirection::Vertical;
    int _maxVisibleLineCount = 5, _lineItemCount = 4;
    float _paddingTop = 0, _paddingBottom = 0, _paddingLeft = 0, _paddingRight = 0;
    Vector2 _spacing{10, 10};
    Ref<SceneObject> _itemOrigin;
    Ref<ScrollRect> _scrollRect;

    std::deque<Ref<RectTransform>> _itemPool;
    std::map<int, Ref<RectTransform>> _activeItemDict; // by the place in the data
    Vector2 _itemSize;
    float _lineLength = 0;
    int _dataCount = 0, _firstLineIndex = -1;
    bool _isListening = false;
    FIELDS(RecycleControllerBase, void, _scrollDirection, _maxVisibleLineCount, _lineItemCount, _paddingTop, _paddingBottom, _paddingLeft,
           _paddingRight, _spacing, _itemOrigin, _scrollRect)
};

// A list for many things, with items only for those in view:
//   class WeaponList : public RecycleController<WeaponOwnForm, WeaponStatus*> {};
// The data stay their owner's. Whoever changes them calls SetDataList again.
template<class T_ViewItem, class T_Model> class RecycleController : public RecycleControllerBase {
public:
    void Init(const std::vector<T_Model>& dataList) {
        auto* origin = ItemOrigin()->template GetComponent<T_ViewItem>();
        Prepare({origin->Width(), origin->Height()});
        SetDataList(dataList);
    }
    void SetDataList(const std::vector<T_Model>& dataList) {
        _dataList = &dataList;
        LayOut(int(dataList.size()));
    }
    T_ViewItem* GetViewItem(int dataIndex) const { // none when it is not in view
        RectTransform* item = FindItem(dataIndex);
        return item ? item->GetComponent<T_ViewItem>() : nullptr;
    }

private:
    RectTransform* CreateItem() override {
        return Copy(ItemOrigin()->template GetComponent<T_ViewItem>(), Content()->GetObject())->RectTfm();
    }
    void ShowData(RectTransform* item, int dataIndex) override {
        item->GetComponent<T_ViewItem>()->SetData((*_dataList)[size_t(dataIndex)]);
    }
    const std::vector<T_Model>* _dataList = nullptr;
};

} // namespace Vantrel
