/*
 * Keeps objects in two lists, handed out and waiting, and moves them between the two instead of
 * making new ones. Get takes a waiting object or has TryGenerate make one while there is room, and
 * Return puts it back after its hooks. Terminate, Clear and a shrinking Resize finish objects
 * through End; the destructor does not. _places gives the index of a handed-out object in
 * _actives, so the two must change together. The lists hold references that turn empty when an
 * object is destroyed elsewhere, and the counts include those until they are swept out.
 */
#pragma once
#include "Engine/Core/Log.h"
#include "Engine/Core/SceneObject.h"
#include "Framework/Util/Repository/IPoolObject.h"
#include <algorithm>
#include <bit>
#include <functional>
#include <stdexcept>
#include <unordered_map>
#include <vector>

namespace Quorvel {

// Objects that are made once and used again, up to a capacity. The one returned last is handed out first.
// Errors while making and ending objects are logged; those in get and return hooks reach the caller.
template<class T> class PoolBase : public IPoolBase {
public:
    // Lies 56 below the largest int32_t, so adding 1 to a full capacity in Get can't overflow.
    static constexpr int Limit = 2147483591;
    using Generator = std::function<T*(T* origin)>;
    using Terminator = std::function<void(T* object)>;

    const Engine::Ref<T> Origin;

    virtual ~PoolBase() = default;
    PoolBase(const PoolBase&) = delete;

    int Capacity() const { return _capacity; }
    int Count() const { return ActiveCount() + InactiveCount(); }
    int ActiveCount() const { return int(_actives.size()); }
    int InactiveCount() const { return int(_inactives.size()); }
    // Counts waiting objects as well as room for new ones, unlike EmptyCount.
    int AvailableCount() const { return _capacity - ActiveCount(); }
    int EmptyCount() const { return _capacity - Count(); } // room for new ones

    T* Get(bool increaseCapacity = false) { // none when the pool is used up
        while (!_inactives.empty()) {
            Engine::Ref<T> object = std::move(_inactives.back());
            _inactives.pop_back();
            // Waiting objects that were destroyed meanwhile are dropped here, which also makes
            // room.
            if (object) return HandOut(object.Get());
        }
        // Sweeping is put off until the pool looks full: with capacity 3 and three handed out, one
        // of them destroyed, it frees one place without growing.
        if (EmptyCount() < 1) DropDestroyed();
        if (increaseCapacity && EmptyCount() < 1) Resize(_capacity + 1);
        // Tested again because Resize refuses to go beyond Limit.
        if (EmptyCount() < 1) return nullptr;
        T* object = TryGenerate();
        return object ? HandOut(object) : nullptr;
    }

    void Return(T* object) { // nothing for one that is not handed out
        // Taking the object off the active list before the hooks run makes a second Return of it,
        // even from a hook, do nothing.
        if (!object || !TakeActive(object)) return;
        ReturnHooks(object);
        // A hook may have destroyed the object, and then it must not wait for reuse.
        if (object->Exists()) _inactives.emplace_back(object);
    }
    void ReturnAll() {
        DropDestroyed();
        // Walks a copy, since each Return reorders _actives.
        for (auto& object : CloneActives()) Return(object.Get());
    }

    void Terminate(T* object) {
        if (!object) return;
        // An object still handed out goes through its return hooks before it ends; a waiting one
        // has had them. One that belongs to neither list is left alone.
        if (TakeActive(object))
            ReturnHooks(object);
        else {
            auto it = std::ranges::find(_inactives, object);
            if (it == _inactives.end()) return;
            _inactives.erase(it);
        }
        End(object);
    }
    virtual void Clear(bool trimExcess = false) {
        DropDestroyed();
        for (auto& object : CloneActives()) Terminate(object.Get());
        // The list is emptied before its objects end, so hooks that touch the pool don't disturb
        // this loop. The capacity stays.
        for (auto& object : std::exchange(_inactives, {})) End(object.Get());
        if (trimExcess) TrimExcess();
    }

    void Prepare(int count, bool increaseCapacity = false) { // makes objects ahead of their use; none when they don't all fit
        if (count <= 0) return;
        // Adds the whole count, not just the shortfall: with capacity 10, 8 objects and a count of
        // 5, it becomes 15. The sum is made in 64 bits so that it can't overflow.
        if (increaseCapacity && EmptyCount() < count) Resize(int(std::min<int64_t>(int64_t(_capacity) + count, INT32_MAX)));
        if (EmptyCount() < count) return;
        _inactives.reserve(size_t(GetOptimalCapacity(InactiveCount() + count)));
        for (int i = 0; i < count; ++i)
            if (T* object = TryGenerate()) {
                ReturnHooks(object);
                _inactives.emplace_back(object);
            }
    }

    virtual void Resize(int capacity, bool trimExcess = false) {
        if (capacity < 0) throw std::out_of_range("capacity");
        if (capacity == _capacity) return;
        if (capacity > Limit) {
            Engine::Log::Info("Resize : capacity greater than Limit(" + std::to_string(capacity) + "/" + std::to_string(Limit) + ")");
            return;
        }
        // Handed-out objects are not taken away, so a capacity below their number is refused
        // without a word.
        if (capacity < ActiveCount()) return;
        bool isShrinking = capacity < _capacity;
        _capacity = capacity;
        if (!isShrinking) return;
        // Ends waiting objects from the back, the next to be handed out. With 4 out and 5 waiting,
        // shrinking to 6 ends 3. The list can't run dry, since the active ones fit.
        while (EmptyCount() < 0) {
            Engine::Ref<T> object = std::move(_inactives.back());
            _inactives.pop_back();
            End(object.Get());
        }
        if (trimExcess) TrimExcess();
    }

    bool Contains(T* object) const {
        // Handed-out objects are found by hash, waiting ones by a search through the list.
        return object && (_places.contains(object) || std::ranges::find(_inactives, object) != _inactives.end());
    }
    template<class Less> void SortInactives(Less less) { std::ranges::sort(_inactives, less); } // the last one is handed out next
    const std::vector<Engine::Ref<T>>& GetActives() const { return _actives; }                  // not to be walked while the pool changes
    const std::vector<Engine::Ref<T>>& GetInactives() const { return _inactives; }
    std::vector<Engine::Ref<T>> CloneActives() const { return _actives; }
    std::vector<Engine::Ref<T>> CloneInactives() const { return _inactives; }

    // An object of another type becomes null in the cast, which these three treat as not belonging
    // to the pool.
    bool Contains(Engine::Object* object) const override { return Contains(dynamic_cast<T*>(object)); }
    void Return(Engine::Object* object) override { Return(dynamic_cast<T*>(object)); }
    void Terminate(Engine::Object* object) override { Terminate(dynamic_cast<T*>(object)); }

protected:
    // Empty at first: a pool fills itself in the constructor of its last class, so that its own hooks run.
    PoolBase(T* origin, Generator generator, Terminator terminator)
        : Origin(origin), _generator(std::move(generator)), _terminator(std::move(terminator)) {
        if (!_generator) throw std::invalid_argument("PoolBase : generator is null");
        if (!_terminator) throw std::invalid_argument("PoolBase : terminator is null");
    }
    void Fill(int capacity) {
        // The capacity is set first, so Prepare finds exactly enough room and need not grow it. A
        // negative capacity throws here.
        Resize(capacity);
        Prepare(capacity, true);
    }

    // The pool's own hooks, each before the object's.
    virtual void OnGenerate(T*) {}
    virtual void OnGet(T*) {}
    virtual void OnReturn(T*) {}
    virtual void OnTerminate(T*) {}

    void TrimExcess() {
        _actives.shrink_to_fit();
        _inactives.shrink_to_fit();
        _inactives.reserve(size_t(GetOptimalCapacity(InactiveCount())));
    }
    static int GetOptimalCapacity(int count) { // a power of two
        // At least 4, otherwise rounded up: 5 gives 8. Above 2^30 the next power would not fit an
        // int, so Limit stands in.
        return count > 1 << 30 ? Limit : int(std::bit_ceil(unsigned(std::max(count, 4))));
    }

private:
    // Picks the cheapest way that T allows at compile time. Callers must test for null, since an
    // object need not implement the interface.
    static IPoolObject* AsPoolObject(T* object) {
        if constexpr (std::is_base_of_v<IPoolObject, T>)
            return object;
        else if constexpr (std::is_base_of_v<Engine::Component, T>)
            return Engine::CastTo<IPoolObject>(object);
        else
            return dynamic_cast<IPoolObject*>(object);
    }

    T* HandOut(T* object) {
        // The object is listed before its hooks run, so they already find it handed out.
        _places[object] = _actives.size();
        _actives.emplace_back(object);
        OnGet(object);
        if (auto* own = AsPoolObject(object)) own->OnGet();
        return object;
    }
    void ReturnHooks(T* object) {
        OnReturn(object);
        if (auto* own = AsPoolObject(object)) own->OnReturn();
    }

    T* TryGenerate() {
        T* object = nullptr;
        try {
            object = _generator(Origin.Get());
            if (!object) return nullptr;
            auto* own = AsPoolObject(object);
            // The pool is set before the generate hooks, so that they can use it.
            if (own) own->SetOwnPool(this);
            OnGenerate(object);
            if (own) own->OnGenerate();
            return object;
        } catch (const std::exception& error) {
            Engine::Log::Exception(error, "PoolBase.TryGenerate");
        }
        // Reached only after an error. If a hook threw, the finished object is ended here; if the
        // generator threw, the pointer is still null and End does nothing.
        End(object);
        return nullptr;
    }
    void End(T* object) {
        if (!object) return;
        try {
            OnTerminate(object);
            if (auto* own = AsPoolObject(object)) {
                own->OnTerminate();
                own->SetOwnPool(nullptr);
            }
        } catch (const std::exception& error) {
            Engine::Log::Exception(error, "PoolBase.Terminate");
        }
        // A separate try, so that the terminator runs even when a hook above has thrown.
        try {
            _terminator(object);
        } catch (const std::exception& error) {
            Engine::Log::Exception(error, "PoolBase.Terminate");
        }
    }

    bool TakeActive(T* object) {
        auto it = _places.find(object);
        if (it == _places.end()) return false;
        size_t place = it->second;
        _places.erase(it);
        // Fills the gap with the last object instead of shifting the rest: taking B from A, B, C,
        // D leaves A, D, C, and D's index becomes 1. The order of _actives is therefore not kept.
        if (place + 1 < _actives.size()) {
            _actives[place] = std::move(_actives.back());
            _places[_actives[place]] = place;
        }
        _actives.pop_back();
        return true;
    }
    void DropDestroyed() { // handed out, and never given back
        // Dropping entries shifts those behind them, so the indexes are rebuilt from scratch.
        _places.clear();
        for (auto& object : std::exchange(_actives, {}))
            if (object) {
                _places[object] = _actives.size();
                _actives.push_back(object);
            }
    }

    Generator _generator;
    Terminator _terminator;
    int _capacity = 0;
    std::vector<Engine::Ref<T>> _actives, _inactives;
    std::unordered_map<Engine::Ref<T>, size_t> _places; // in _actives
};

} // namespace Quorvel
