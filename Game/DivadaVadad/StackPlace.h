#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Math/Curve.h"
#include "Engine/Physics/Collider.h"
#include "Framework/Util/BehaviourBase.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Types/StackableItemType.h"
#include <functional>

namespace Vantrel {

class StackableItem;

// A pile of goods on one or more points, taken in turn; what came last goes first. It may count more than it shows.
class StackPlace_Base : public BehaviourBase {
public:
    struct StackingCountInfo {
        E_StackableItemType ItemType{};
        int32_t TotalStackingCount = 0;
    };
    struct PopAllInfo {
        std::vector<Ref<StackableItem>> StackingList; // what was to be seen
        std::vector<E_StackableItemType> OverStackingList;
        std::vector<StackingCountInfo> StackingCountInfos;
    };

    void Init();
    void Release();
    bool IsValid() const { return _isValid; } // between the two
    bool Interactable() const { return _interactable; }
    void SetInteractable(bool isOn) { _interactable = isOn; }

    int32_t CurStackCount() const { return int32_t(_stackingList.size() + _overStackingList.size()); }
    int32_t MaxStackCountByPoint() const { return _maximumCountByPoint; }
    void SetMaxStackCountByPoint(int32_t count);
    int32_t GetStackingCountAbout(E_StackableItemType type) const;
    int32_t GetStackingCountAbout(const std::vector<E_StackableItemType>& types) const;
    void CopyStackingTypesTo(std::vector<E_StackableItemType>& list) const;

    // At once, or in a short flight. A full pile that doesn't count on swallows the thing.
    bool TryPush(StackableItem* item, bool isImmediate, std::function<void()> doneCallback = nullptr);
    void ImmediatePush(E_StackableItemType type, int32_t count);
    StackableItem* Pop(); // or none; still where it lay
    PopAllInfo PopAll();
    void PopAll_ToInventoryPlace(SceneObject* destination); // one after another, into the purse

    static StackPlace_Base* Identify(Collider* collider); // the pile that a volume stands for, or none
    Event<> OnChangeStatus;
    Event<StackableItem*> OnPushItem, OnPopItem;

private:
    struct StackingInfo {
        int32_t TotalStackingCount = 0, OverStackingCount = 0;
    };
    int32_t NextPoint();
    void PlaceLevels();
    Routine Co_Push(Ref<StackableItem> item, Vector3 target, bool isOver, std::function<void()> doneCallback);
    Routine Co_HandOver(std::vector<Ref<StackableItem>> items, Ref<SceneObject> destination);

    int32_t _maximumCountByPoint = 360;
    bool _useOverStacking = false;
    Ref<Collider> _col;
    std::vector<Ref<SceneObject>> _points;
    Vector3 _stackItemScale{1, 1, 1};
    float _stackInterval = 0.4f; // between levels, rows and columns
    bool _useRowColumn = false;
    int32_t _row = 0, _column = 0;
    float _stackBezierHeightOffset = 5, _stackTimeLength = 0.25f;
    Curve _stackCurve;
    FIELDS(StackPlace_Base, void, _maximumCountByPoint, _useOverStacking, _col, _points, _stackItemScale, _stackInterval, _useRowColumn,
           _row, _column, _stackBezierHeightOffset, _stackTimeLength, _stackCurve)

private:
    bool _isValid = false, _interactable = true;
    int32_t _targetPointIndex = -1; // that took the last thing
    std::vector<Ref<StackableItem>> _stackingList;
    std::vector<E_StackableItemType> _overStackingList;
    std::vector<Vector3> _nextStackPositionList; // of each level, on its point
    OrderedMap<E_StackableItemType, StackingInfo> _stackingInfos;
};

} // namespace Vantrel
