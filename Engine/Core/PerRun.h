#pragma once
#include "Engine/Core/Event.h"
#include <memory>

namespace Engine {

// What lasts as long as one run of the game. Stands as a static, and is made known by its first use.
class RunPart {
public:
    virtual void Reset() = 0;

protected:
    constexpr RunPart() = default;
    ~RunPart() = default;
    void EndWithRun(); // once is enough

private:
    bool _isKnown = false;
};
void EndRun(); // resets all of it, what was known last first; Shutdown does so too

// A state that each run has anew: made when it is first asked for, gone with the run.
//   struct Run { std::shared_ptr<SaveData_Ability> record; };
//   static PerRun<Run> run;      run->record
template<class T> class PerRun final : public RunPart {
public:
    T* operator->() {
        if (!_state) [[unlikely]] {
            EndWithRun();
            _state = std::make_unique<T>();
        }
        return _state.get();
    }
    T& operator*() { return *operator->(); }
    explicit operator bool() const { return _state != nullptr; } // without making it
    void Reset() override { auto ended = std::move(_state); }    // whoever asks meanwhile finds a new one

private:
    std::unique_ptr<T> _state;
};

// A plain value that stands as a static, and that each run begins with anew.
//   static inline RunValue<bool> IsInited = false;
template<class T> class RunValue final : public RunPart {
public:
    RunValue(T first = {}) : _first(first), _value(std::move(first)) { EndWithRun(); }
    RunValue(const RunValue&) = delete;
    T& operator=(T value) { return _value = std::move(value); }
    operator const T&() const { return _value; }
    T& operator*() { return _value; }
    T* operator->() { return &_value; }
    void Reset() override { _value = _first; }

private:
    const T _first;
    T _value;
};

// An event that stands as a static: nobody listens on into the next run.
template<class... Args> class RunEvent final : public Event<Args...>, public RunPart {
public:
    RunEvent() { EndWithRun(); }
    void Reset() override { this->Clear(); }
};

} // namespace Engine
