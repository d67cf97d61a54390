/*
 * Keeps a pile as a list of shown items, a list of bare types for what is counted above the
 * visible limit, and counts by type that must change along with both. A push picks the next point
 * in turn and takes its height from the number of items shown. A pop uses up the bare types first,
 * then the last item shown. Init() has to run before things can be pushed or popped, and Release()
 * empties the pile and drops its listeners.
 */
#include "Game/DivadaVadad/StackPlace.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Routine.h"
#include "Engine/Math/Mathf.h"
#include "Framework/Util/MathUtil.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/StackableItem.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(StackPlace_Base)

void StackPlace_Base::Init() {
    _stackingList.clear();
    _overStackingList.clear();
    _stackingInfos.Clear();
    PlaceLevels();
    _isValid = true;
}
void StackPlace_Base::Release() {
    StopAllRoutines();
    // Init() does the emptying but also marks the pile valid, so the flag must be cleared after
    // it.
    Init();
    _targetPointIndex = -1;
    OnChangeStatus.Clear();
    _isValid = false;
}
StackPlace_Base* StackPlace_Base::Identify(Collider* collider) {
    auto* place = collider && collider->Exists() ? collider->GetObject()->GetComponentInParent<StackPlace_Base>() : nullptr;
    // Other colliders under the same pile don't stand for it; only its own _col does.
    return place && place->_isValid && place->_col == collider ? place : nullptr;
}

void StackPlace_Base::SetMaxStackCountByPoint(int32_t count) {
    _maximumCountByPoint = count;
    PlaceLevels();
}
void StackPlace_Base::PlaceLevels() {
    // A negative count would turn into a huge size_t, hence the max.
    _nextStackPositionList.assign(size_t(std::max(0, _maximumCountByPoint)), {});
    int32_t block = _row * _column;
    for (int32_t i = 0; i < _maximumCountByPoint; ++i) {
        Vector3& place = _nextStackPositionList[size_t(i)];
        // With 2 rows and 3 columns a level holds 6: i = 7 gives row 0, level 1, column 1, centred
        // (-0.5, 1, 0), and with an interval of 0.4 (-0.2, 0.4, 0).
        if (!_useRowColumn)
            place.y = float(i);
        else if (block > 0)
            place = {float(i % block / _column) - float(_row - 1) / 2, float(i / block), float(i % _column) - float(_column - 1) / 2};
        place = place * _stackInterval;
    }
}

int32_t StackPlace_Base::GetStackingCountAbout(E_StackableItemType type) const { return _stackingInfos.Get(type).TotalStackingCount; }
int32_t StackPlace_Base::GetStackingCountAbout(const std::vector<E_StackableItemType>& types) const {
    int32_t sum = 0;
    // A type that is listed twice counts twice.
    for (E_StackableItemType type : types) sum += GetStackingCountAbout(type);
    return sum;
}
// Lists the shown items from the bottom up, without those that are only counted.
void StackPlace_Base::CopyStackingTypesTo(std::vector<E_StackableItemType>& list) const {
    list.clear();
    for (const Ref<StackableItem>& item : _stackingList) list.push_back(item->ItemType());
}

// ---- Onto it

int32_t StackPlace_Base::NextPoint() {
    if (_points.empty()) return -1;
    // With 3 points this goes 0, 1, 2, 0; the start value -1 makes point 0 the first.
    return _targetPointIndex = (_targetPointIndex + 1) % int32_t(_points.size());
}
bool StackPlace_Base::TryPush(StackableItem* item, bool isImmediate, std::function<void()> doneCallback) {
    if (!_isValid || !_interactable) return false;
    if (!item) return Log::Warning("[StackPlace - Push] Item is null !"), false;
    int32_t index = NextPoint();
    SceneObject* point = index < 0 ? nullptr : _points[size_t(index)].Get();
    if (!point) return Log::Warning("[StackPlace - Push] " + Name() + "'s Points is invalid !"), false;

    size_t points = _points.size();
    // With 3 levels and 2 points there is room for 6; the seventh is over.
    bool isOver = _stackingList.size() >= size_t(_maximumCountByPoint) * points;
    Vector3 target;
    if (!isOver) {
        // Worked out before the item joins the list: 5 things on 2 points give 5 / 2 = 2, the
        // third level. The remainder can't divide by zero, because a limit of 0 makes everything
        // over.
        target = _nextStackPositionList[_stackingList.size() / points % size_t(_maximumCountByPoint)];
        _stackingList.emplace_back(item);
    } else if (_useOverStacking)
        _overStackingList.push_back(item->ItemType());
    if (!isOver || _useOverStacking) {
        StackingInfo& info = _stackingInfos[item->ItemType()];
        ++info.TotalStackingCount;
        info.OverStackingCount += isOver;
        // Listeners hear of the thing before its flight, with the counts already raised.
        OnChangeStatus();
        OnPushItem(item);
    }
    // Targets are local to the point, so the parent must be set before the position or the flight.
    item->GetObject()->SetParent(point);
    item->OnStackPlaceStacked();
    if (!isImmediate) {
        StartRoutine(Co_Push(item, target, isOver, std::move(doneCallback)));
        return true;
    }
    item->GetObject()->SetLocalPosition(target);
    item->GetObject()->SetRotation(GetObject()->Rotation());
    item->GetObject()->SetLocalScale(1);
    if (isOver) item->Return();
    if (doneCallback) doneCallback();
    return true;
}
Routine StackPlace_Base::Co_Push(Ref<StackableItem> item, Vector3 target, bool isOver, std::function<void()> doneCallback) {
    SceneObject* object = item->GetObject();
    Vector3 start = object->LocalPosition(), startScale = object->LocalScale();
    Vector3 middle{(start.x + target.x) / 2, std::max(start.y, target.y) + _stackBezierHeightOffset, (start.z + target.z) / 2};
    Quaternion startRotation = object->LocalRotation();
    for (float elapsed = 0; elapsed < _stackTimeLength;) {
        co_await NextFrame();
        // The item can be gone after a wait; the flight then ends without calling doneCallback.
        if (!item) co_return;
        elapsed += TimeManager::DeltaTime();
        float t = _stackCurve.Evaluate(elapsed / _stackTimeLength);
        object->SetLocalPosition(MathUtil::Calc_Bezier(start, middle, target, t));
        // Only the turn is clamped, so a curve above 1 still lets position and scale overshoot.
        object->SetLocalRotation(Slerp(startRotation, Quaternion(), Clamp01(t)));
        object->SetLocalScale(Lerp(startScale, _stackItemScale, t));
    }
    object->SetLocalPosition(target);
    object->SetLocalRotation({});
    object->SetLocalScale(_stackItemScale);
    if (isOver) item->Return();
    if (doneCallback) doneCallback();
}
void StackPlace_Base::ImmediatePush(E_StackableItemType type, int32_t count) {
    // What the pile refuses goes back to its pool.
    for (int32_t i = 0; i < count; ++i)
        if (StackableItem* item = StackableItemPoolManager::Get(type); item && !TryPush(item, true)) item->Return();
}

// ---- Off it

StackableItem* StackPlace_Base::Pop() {
    if (!_isValid || CurStackCount() == 0) return nullptr;
    StackableItem* item;
    if (!_overStackingList.empty()) { // one that is only counted comes anew, from the top of the pile
        item = StackableItemPoolManager::Get(_overStackingList.back());
        // Nothing has been taken off the lists or counts yet, so a failed Get leaves the pile as
        // it was.
        if (!item) return nullptr;
        _overStackingList.pop_back();
        --_stackingInfos[item->ItemType()].OverStackingCount;
        SceneObject* top = _stackingList.empty() ? GetObject() : _stackingList.back()->GetObject();
        item->GetObject()->SetPosition(top->Position());
        item->GetObject()->SetRotation(top->Rotation());
        item->GetObject()->SetLocalScale(top->LocalScale());
    } else {
        item = _stackingList.back().Get();
        _stackingList.pop_back();
        if (!item) return Log::Warning("[StackPlace - Pop] Item is null !"), nullptr;
        // From point 0 of 3 it steps back to 2, and the next push lands on 0 again.
        if (--_targetPointIndex < 0) _targetPointIndex = int32_t(_points.size()) - 1; // the next one takes its place
    }
    --_stackingInfos[item->ItemType()].TotalStackingCount;
    OnPopItem(item);
    OnChangeStatus();
    return item;
}
// Hands everything to the caller with a single OnChangeStatus and no OnPopItem; a pile without
// counts gives an empty result and no event.
StackPlace_Base::PopAllInfo StackPlace_Base::PopAll() {
    PopAllInfo all;
    if (!_isValid) return all;
    for (auto& [type, info] : _stackingInfos) {
        if (info.TotalStackingCount > 0) all.StackingCountInfos.push_back({type, info.TotalStackingCount});
        info = {};
    }
    if (all.StackingCountInfos.empty()) return all;
    all.StackingList = std::exchange(_stackingList, {});
    all.OverStackingList = std::exchange(_overStackingList, {});
    OnChangeStatus();
    return all;
}
void StackPlace_Base::PopAll_ToInventoryPlace(SceneObject* destination) { StartRoutine(Co_HandOver(PopAll().StackingList, destination)); }
Routine StackPlace_Base::Co_HandOver(std::vector<Ref<StackableItem>> items, Ref<SceneObject> destination) {
    // Counts down from the top; the test comes before the decrement, so an empty list does nothing
    // and the unsigned index can't wrap inside the loop.
    for (size_t i = items.size(); i-- > 0;) {
        if (StackableItem* item = items[i].Get())
            item->StartArcTween(
                item->GetObject()->Position(), destination.Get(), [item] { item->IncreaseResourceAndReturn(); }, 1);
        co_await Seconds(0.03f);
    }
}

} // namespace Vantrel
