#pragma once
#include "Engine/Core/Time.h"
#include <coroutine>
#include <exception>
#include <functional>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>

namespace Engine {

class Component;
class RoutineHandle;

// Something that goes on over frames: Routine StageGate::Co_Open() { ... co_await Seconds(0.5f); ... }
// Started on a component it takes its first step inside the call and then one a frame. Awaited, it runs as part of the awaiting one;
// a wait that is already over costs no frame. Its arguments are held by value.
class Routine {
public:
    // When the scheduler asks a wait: with the frame's routines, with the contacts, or after the drawn frame.
    enum class When : uint8_t { Frame, Fixed, Drawn };
    struct Wait {
        bool (*isOver)(Wait*);
        When when = When::Frame;
    };
    struct promise_type;
    using Place = std::coroutine_handle<promise_type>;

    Routine() = default;
    explicit Routine(Place place) : _place(place) {}
    Routine(Routine&& other) noexcept : _place(std::exchange(other._place, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(_place, other._place);
        return *this;
    }
    ~Routine() {
        if (_place) _place.destroy();
    }

    bool Step(); // one step by hand: false when it has ended. An error inside comes out here.
    bool IsDone() const;
    When WaitsFor() const; // of a paused one
    explicit operator bool() const { return bool(_place); }

    auto operator co_await() &&;

private:
    Place _place;
};

struct Routine::promise_type {
    promise_type* root = this; // the outermost; it alone uses leaf and wait
    Place parent;              // who awaits this one
    Place leaf;                // the innermost, who goes on next
    Wait* wait = nullptr;
    std::exception_ptr error;

    Routine get_return_object() {
        leaf = Place::from_promise(*this);
        return Routine(leaf);
    }
    std::suspend_always initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
        root->leaf = parent;
        return std::suspend_always{};
    }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    static void* operator new(size_t size); // from lists by size
    static void operator delete(void* place, size_t size);
};

inline auto Routine::operator co_await() && {
    struct Awaiter {
        Routine inner;
        bool await_ready() { return !inner._place; }
        void await_suspend(Place outer) {
            promise_type &mine = inner._place.promise(), *root = outer.promise().root;
            mine.root = root;
            mine.parent = outer;
            root->leaf = inner._place;
        }
        void await_resume() {
            if (inner._place && inner._place.promise().error) std::rethrow_exception(std::exchange(inner._place.promise().error, nullptr));
        }
    };
    return Awaiter{std::move(*this)};
}

// A wait whose end is asked once a frame, without waking the routine. Over at once, it costs no frame.
template<class IsOver> struct WaitFor : Routine::Wait {
    IsOver over;
    bool costsFrame;
    explicit WaitFor(IsOver over, bool costsFrame = false, Routine::When when = Routine::When::Frame)
        : Wait{[](Wait* wait) -> bool { return static_cast<WaitFor*>(wait)->over(); }, when}, over(std::move(over)),
          costsFrame(costsFrame) {}
    bool await_ready() { return !costsFrame && over(); }
    void await_suspend(Routine::Place place) { place.promise().root->wait = this; }
    void await_resume() {}
};

inline auto Seconds(double seconds) { // of the scaled clock: over on the first frame at or after the mark
    return WaitFor([end = Time::Now() + seconds] { return Time::Now() >= end; });
}
inline auto UnscaledSeconds(double seconds) {
    return WaitFor([end = Time::UnscaledNow() + seconds] { return Time::UnscaledNow() >= end; });
}
inline auto RealSeconds(double seconds) {
    return WaitFor([end = Time::RealNow() + seconds] { return Time::RealNow() >= end; });
}
template<class F> auto Until(F condition) { return WaitFor(std::move(condition)); }
template<class F> auto While(F condition) {
    return WaitFor([condition = std::move(condition)] { return !condition(); });
}
inline auto NextFrame() {
    return WaitFor([] { return true; }, true);
}
inline auto NextFixedStep() { // with the contacts
    return WaitFor([] { return true; }, true, Routine::When::Fixed);
}
inline auto EndOfFrame() { // after drawing
    return WaitFor([] { return true; }, true, Routine::When::Drawn);
}

// Stops a started routine and says whether it runs. Stopping an ended one, or none, is harmless.
// A routine stopped from inside its own step still runs on to its next pause.
class RoutineHandle {
public:
    RoutineHandle() = default;
    RoutineHandle(const RoutineHandle& other);
    RoutineHandle(RoutineHandle&& other) noexcept : _run(std::exchange(other._run, nullptr)) {}
    RoutineHandle& operator=(RoutineHandle other) noexcept {
        std::swap(_run, other._run);
        return *this;
    }
    ~RoutineHandle();

    bool IsRunning() const;
    void Stop() const;

private:
    friend class Routines;
    struct Run* _run = nullptr;
    explicit RoutineHandle(Run* run);
};

inline auto Ended(RoutineHandle handle) { // waits for a routine that was started on its own
    return Until([handle] { return !handle.IsRunning(); });
}

// The scheduler. Components start and stop through their own operations.
class Routines {
public:
    static RoutineHandle Start(Component* owner, Routine routine);
    static void StopAll(Component* owner);
    static void Step(Routine::When when); // called by the frame only
    static size_t Count();
    static void Clear();
};

template<class T> consteval bool IsLambda() { return std::string_view(__PRETTY_FUNCTION__).find("(lambda") != std::string_view::npos; }
template<class T> constexpr bool IsBorrowed = std::is_same_v<std::remove_cvref_t<T>, std::string_view>;
template<class T, size_t N> constexpr bool IsBorrowed<std::span<T, N>> = true;

} // namespace Engine

template<class... Args> struct std::coroutine_traits<Engine::Routine, Args...> {
    using promise_type = Engine::Routine::promise_type;
};
template<class First, class... Rest> struct std::coroutine_traits<Engine::Routine, First, Rest...> {
    static_assert(!Engine::IsLambda<std::remove_cvref_t<First>>(), "no lambda as a routine: its captures die at the first pause");
    static_assert((!std::is_reference_v<Rest> && ...), "a routine takes its arguments by value");
    static_assert((!Engine::IsBorrowed<Rest> && ...), "a routine owns its arguments: take std::string or std::vector");
    using promise_type = Engine::Routine::promise_type;
};
