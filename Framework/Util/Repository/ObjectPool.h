#pragma once
#include "Engine/Resources/Template.h"
#include "Framework/Util/Repository/PoolBase.h"

namespace Quorvel {

// A pool of copies of a template, under one parent. Returned ones are switched off; whoever gets one switches it on.
template<class T> class ObjectPool : public PoolBase<T> {
public:
    bool InactiveObject = true; // false: returned ones stay as they are

    ObjectPool(T* origin, typename PoolBase<T>::Generator generator, int capacity)
        : PoolBase<T>(origin, std::move(generator), &Terminator) {
        this->Fill(capacity);
    }
    ObjectPool(T* origin, Engine::SceneObject* initParent, int capacity) : ObjectPool(origin, initParent, nullptr, capacity) {}
    ObjectPool(T* origin, Engine::SceneObject* initParent, std::function<void(T*)> initializer, int capacity)
        : ObjectPool(origin, CopyUnder(initParent, std::move(initializer)), capacity) {}

protected:
    void OnReturn(T* object) override {
        if (InactiveObject && object->Exists()) object->GetObject()->SetActive(false);
    }

private:
    static typename PoolBase<T>::Generator CopyUnder(Engine::SceneObject* initParent, std::function<void(T*)> initializer) {
        return [parent = Engine::Ref<Engine::SceneObject>(initParent), initializer = std::move(initializer)](T* origin) {
            T* copy = origin ? Engine::Copy(origin, parent.Get()) : nullptr;
            if (copy && initializer) initializer(copy);
            return copy;
        };
    }
    static void Terminator(T* object) {
        if (object->Exists()) Engine::Destroy(object->GetObject());
    }
};

} // namespace Quorvel
