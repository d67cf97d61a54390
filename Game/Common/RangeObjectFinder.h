#pragma once
#include "Engine/Physics/Physics.h"
#include "Game/Common/TimeManager.h"

namespace Vantrel {

// Who looks around himself: where he is, and on whom the search runs.
class IFinder {
public:
    virtual Vector3 CurPosition() const = 0;
    virtual Component* CoroutineOwner() = 0;

protected:
    ~IFinder() = default;
};

// Keeps the list of all T whose volumes lie around its owner. It looks anew after each interval of game time.
template<class T> class RangeObjectFinder {
public:
    void Init(IFinder* owner, float interval, uint32_t layerMask, float range, int maxColliderCount) {
        Release();
        _owner = owner;
        Range = range;
        _colliders.assign(size_t(maxColliderCount), nullptr);
        _search = owner->CoroutineOwner()->StartRoutine(Co_Search(interval, layerMask));
    }
    void Release() { // the last list stays
        _search.Stop();
        _owner = nullptr;
    }

    float Range = 0; // from the next search on
    const std::vector<Ref<T>>& RangeObjects() const { return _rangeObjects; }

private:
    Routine Co_Search(float interval, uint32_t layerMask) {
        for (float next = TimeManager::CurTime() + interval;; co_await NextFrame()) {
            if (TimeManager::CurTime() < next) continue;
            Search(layerMask);
            next = TimeManager::CurTime() + interval;
        }
    }
    void Search(uint32_t layerMask) {
        _rangeObjects.clear();
        int count = Physics::OverlapSphere(_owner->CurPosition(), Range, layerMask, _colliders);
        for (int i = 0; i < count; ++i)
            if (T* found = _colliders[size_t(i)]->GetObject()->template GetComponent<T>()) _rangeObjects.emplace_back(found);
    }

    IFinder* _owner = nullptr;
    std::vector<Collider*> _colliders;
    std::vector<Ref<T>> _rangeObjects;
    RoutineHandle _search;
};

} // namespace Vantrel
