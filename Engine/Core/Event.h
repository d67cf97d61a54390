/*
 * Keeps a list of callbacks and calls them with the event's arguments. Add and Remove turn
 * receiver and function into a Listener without their types, which Push appends and Take finds
 * again by comparison. The list is copied on write: a call holds a share of it, and Own makes a
 * fresh copy for changes as long as somebody else holds one. An exception derived from
 * std::exception ends only the listener that threw it; it is logged and the next one is called.
 */
#pragma once
#include "Engine/Core/Ref.h"
#include <cstring>
#include <exception>
#include <memory>
#include <vector>

namespace Engine {

// Only declared here, because the log's header includes this one for its own events.
void LogListenerError(const std::exception& error);

// Receivers and their member functions, called in the order of adding. One added twice is called twice; Remove takes one away and
// names receiver and function as Add did. Whoever joins or leaves during a call changes the next one only; destroyed receivers are skipped.
template<class... Args> class Event {
public:
    // T and C are deduced apart, so a function that a base class declares can be added for a
    // derived receiver.
    template<class T, class C, class R> void Add(T* who, R (C::*function)(Args...)) { Push(Bind<C, R (C::*)(Args...)>(who, function)); }
    template<class T, class C, class R> void Add(T* who, R (C::*function)(Args...) const) {
        Push(Bind<C, R (C::*)(Args...) const>(who, function));
    }
    void Add(void (*function)(Args...)) { Push(BindStatic(function)); }

    template<class T, class C, class R> void Remove(T* who, R (C::*function)(Args...)) { Take(Bind<C, R (C::*)(Args...)>(who, function)); }
    template<class T, class C, class R> void Remove(T* who, R (C::*function)(Args...) const) {
        Take(Bind<C, R (C::*)(Args...) const>(who, function));
    }
    void Remove(void (*function)(Args...)) { Take(BindStatic(function)); }
    template<class T, class F> void Listen(bool isOn, T* who, F function) { isOn ? Add(who, function) : Remove(who, function); }
    void Listen(bool isOn, void (*function)(Args...)) { isOn ? Add(function) : Remove(function); }
    void Clear() { _list.reset(); }
    bool IsEmpty() const { return !_list || _list->empty(); }

    void operator()(Args... args) const {
        if (!_list) return;
        // This second owner makes Own copy the list if a listener adds or removes, and keeps the
        // list alive if one calls Clear; otherwise the loop would walk changed or freed memory.
        auto now = _list;
        for (const Listener& listener : *now) {
            // Checked right before each call, so a receiver destroyed by an earlier listener of
            // the same call is skipped too. A link that was never set does not count as destroyed.
            if (!listener.life.IsNone() && !listener.life) continue;
            try {
                // The arguments are passed on as they are and not moved, since later listeners
                // need them as well.
                listener.call(listener, args...);
            } catch (const std::exception& error) {
                LogListenerError(error);
            }
        }
    }

private:
    struct Listener {
        void* who;
        unsigned char function[16];
        void (*call)(const Listener&, Args...);
        Ref<Object> life; // none for receivers that are no engine objects
        // `call` takes part because it stands for the types: Bind makes a separate lambda for each
        // combination of receiver type, class and function type.
        bool IsSame(const Listener& o) const {
            return who == o.who && call == o.call && !std::memcmp(function, o.function, sizeof function);
        }
    };

    template<class C, class F, class T> static Listener Bind(T* who, F function) {
        static_assert(sizeof(F) <= 16);
        // The cast to C* comes before the type is lost, because `call` casts the void* back to C*,
        // and with several bases that part may lie at another address than T. The empty braces
        // zero all bytes of `function`, which IsSame compares even where the pointer is shorter.
        Listener listener{static_cast<C*>(who), {}, nullptr, {}};
        std::memcpy(listener.function, &function, sizeof(F));
        listener.call = [](const Listener& l, Args... args) {
            F f;
            std::memcpy(&f, l.function, sizeof(F));
            (static_cast<C*>(l.who)->*f)(args...);
        };
        // Receivers derived from Object are known at compile time; other polymorphic ones are
        // asked at run time, as dynamic_cast needs a virtual function. The rest get no link, so
        // they must be removed before they die.
        if constexpr (std::is_base_of_v<Object, T>)
            listener.life = static_cast<Object*>(who);
        else if constexpr (std::is_polymorphic_v<T>)
            listener.life = dynamic_cast<Object*>(who);
        return listener;
    }
    static Listener BindStatic(void (*function)(Args...)) {
        Listener listener{nullptr, {}, nullptr, {}};
        std::memcpy(listener.function, &function, sizeof function);
        listener.call = [](const Listener& l, Args... args) {
            void (*f)(Args...);
            std::memcpy(&f, l.function, sizeof f);
            f(args...);
        };
        return listener;
    }

    std::vector<Listener>& Own() { // a list that nobody walks
        if (!_list)
            _list = std::make_shared<std::vector<Listener>>();
        else if (_list.use_count() > 1)
            _list = std::make_shared<std::vector<Listener>>(*_list);
        return *_list;
    }
    void Push(Listener listener) { Own().push_back(std::move(listener)); }
    void Take(const Listener& listener) {
        if (!_list) return;
        // Goes backwards, so the latest addition leaves first: A, B, A becomes A, B.
        for (size_t i = _list->size(); i-- > 0;)
            if ((*_list)[i].IsSame(listener)) {
                // Own may put a copy in place of the list, so the position is kept as an index,
                // which fits both.
                auto& list = Own();
                list.erase(list.begin() + ptrdiff_t(i));
                return;
            }
    }

    std::shared_ptr<std::vector<Listener>> _list;
};

} // namespace Engine
