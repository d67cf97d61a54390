/*
 * Holds one object pool per string key and a common parent under which idle objects rest. Init
 * creates the parent and must come before CreatePool, which refuses to work without it. Get and
 * Return then look the pool up by key, and an unknown key gives null or does nothing. Release
 * empties the pools but keeps the parent, so new ones can be made without another Init.
 */
#pragma once
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Scene.h"
#include "Framework/Util/Repository/ObjectPool.h"
#include "Game/Types/Names.h"
#include <algorithm>
#include <map>

namespace Vantrel {

// Pools of copies of templates, each by its key, all under one parent.
template<class T> class ObjectPoolManager {
public:
    using Pool = ObjectPool<T>;

    void Init(const char* name) { // the parent's; once
        if (_t_PoolParent) return;
        _t_PoolParent = SceneObject::Create(name);
        // Meant to outlast a change of scene, as the pools below it are kept by key and not by
        // scene.
        Scene::Keep(_t_PoolParent.Get());
    }
    bool IsInit() const { return bool(_t_PoolParent); }

    bool CreatePool(const std::string& key, T* origin, int initialSize, std::function<void(T*)> initializer) {
        const char* fault = !_t_PoolParent ? "CreateObjectPool : Cannot create obj pool! Pool Parent is null!"
                            : !origin      ? "CreateObjectPool : Cannot create obj pool! Target Object is null!"
                                           : nullptr;
        if (fault) {
            Log::Error(fault);
            return false;
        }
        if (CheckPoolExists(key)) {
            Log::Error("<color=#55ff88>[ObjectPoolManager.CreateObjectPool]</color> Already exists pool. name: " + key);
            return false;
        }
        // A negative size counts as 0: the pool then starts empty.
        _poolDictionary[key] = std::make_unique<Pool>(origin, _t_PoolParent.Get(), std::move(initializer), std::max(initialSize, 0));
        return true;
    }
    bool CheckPoolExists(const std::string& key) const { return _poolDictionary.contains(key); }
    Pool* TryGetPool(const std::string& key) const {
        auto found = _poolDictionary.find(key);
        return found == _poolDictionary.end() ? nullptr : found->second.get();
    }

    T* Get(const std::string& key, int capacity) { // makes so many more when the last one is taken
        Pool* pool = TryGetPool(key);
        T* object = pool ? pool->Get(true) : nullptr;
        // Refilled after the take, not before it, so the next caller finds one ready: with a
        // capacity of 1, taking the last idle object adds one.
        if (pool && pool->InactiveCount() == 0) pool->Prepare(capacity, true);
        return object;
    }
    void Return(T* object, const std::string& key) {
        Pool* pool = TryGetPool(key);
        if (!pool) return;
        pool->Return(object);
        // Its user may have hung it under something else meanwhile; without this it would share
        // that parent's fate.
        object->GetObject()->SetParent(_t_PoolParent.Get());
    }
    void ReturnAll() {
        for (auto& [key, pool] : _poolDictionary) pool->ReturnAll();
    }
    void ReleasePool(const std::string& key) {
        // Cleared before the entry goes, since erasing destroys the pool itself. An object of this
        // key returned later finds no pool, and Return passes over it.
        if (Pool* pool = TryGetPool(key)) pool->Clear();
        _poolDictionary.erase(key);
    }
    void Release() {
        for (auto& [key, pool] : _poolDictionary) pool->Clear();
        _poolDictionary.clear();
    }

private:
    std::map<std::string, std::unique_ptr<Pool>> _poolDictionary;
    Ref<SceneObject> _t_PoolParent;
};

} // namespace Vantrel
