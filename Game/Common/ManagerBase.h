#pragma once
#include "Engine/Core/PerRun.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// A manager exists once in a run and is made with its first use. Its set-up is tried again with every use until it succeeds.
//   class WorldManager : public ManagerBase<WorldManager> {
//   public:
//       static WorldManager& Instance() { return _Instance(); }
template<class T = void> class ManagerBase;

template<> class ManagerBase<void> {
public:
    virtual ~ManagerBase() = default;
    virtual void InitInstance() {
        if (_isInited) return;
        _isInited = true; // whoever asks for it meanwhile gets it as it is
        _isInited = OnInit();
    }
    virtual bool OnInit() = 0; // true: done
    virtual void ReleaseInstance() {
        OnRelease();
        _isInited = false;
    }
    virtual void OnRelease() = 0;

private:
    bool _isInited = false;
};

template<class T> class ManagerBase : public ManagerBase<> {
public:
    static void Init() { _instance->InitInstance(); }
    static void Release() { // the object itself stays
        if (_instance) _instance->ReleaseInstance();
    }

protected:
    static T& _Instance() {
        Init();
        return *_instance;
    }

private:
    static inline PerRun<T> _instance;
};

} // namespace Vantrel
