#pragma once

namespace Engine {
class Object;
}
namespace Quorvel {

// A pool as its objects see it: they give themselves back through it.
class IPoolBase {
public:
    virtual bool Contains(Engine::Object* object) const = 0;
    virtual void Return(Engine::Object* object) = 0;
    virtual void Terminate(Engine::Object* object) = 0;

protected:
    ~IPoolBase() = default;
};

// An object that wants to hear what its pool does with it. A new one is returned before it is ever handed out.
class IPoolObject {
public:
    virtual void SetOwnPool(IPoolBase* pool) = 0;
    virtual IPoolBase* OwnPool() = 0;
    virtual void OnGenerate() = 0;
    virtual void OnGet() = 0;
    virtual void OnReturn() = 0;
    virtual void OnTerminate() = 0;

protected:
    ~IPoolObject() = default;
};

} // namespace Quorvel
