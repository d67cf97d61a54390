#pragma once
#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace Engine {

class Object;

// Lies before every object in one block of memory, and stays until its last holder lets go.
struct alignas(16) Life {
    uint32_t holders = 0;
    bool exists = true; // false from Destroy() on
    bool intact = true; // false once the object itself is gone, at the end of that frame
    uint32_t size = 0;  // of the object
    static Life none;
};

// A call through a reference whose object is gone, or was never set. Ends the callback in which it happens.
struct GoneError : std::logic_error {
    using std::logic_error::logic_error;
};
[[noreturn]] void ThrowGone(bool isNone);

// What references can hold: scene objects, components, assets. Made with Make, ended with Destroy, never on the stack.
class Object {
public:
    Object();
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    uint32_t GetInstanceID() const { return _instanceID; } // unique in the run, never given out again
    bool Exists() const { return _life->exists; }
    Life* GetLife() const { return _life; }

    static size_t LivingCount();

private:
    Life* _life;
    uint32_t _instanceID;
};

void* BeginMake(size_t size);
void CancelMake(void* place);
void FreeBlock(Life* life);
Life* LifeOf(const Object* object);
void Finish(Object* object); // ends the object itself; its bare memory waits for the last holder

template<class T, class... Args> T* Make(Args&&... args) {
    static_assert(std::is_base_of_v<Object, T> && alignof(T) <= 16);
    void* place = BeginMake(sizeof(T));
    try {
        return new (place) T(std::forward<Args>(args)...);
    } catch (...) {
        CancelMake(place);
        throw;
    }
}

// How anything holds an object for longer than a call. False as soon as the object is destroyed;
// until that frame ends it can still be read and called, afterwards a call is an error. T may be only declared, or an interface.
template<class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template<class U>
        requires std::is_convertible_v<U*, T*>
    Ref(U* object) : _object(object), _life(FindLife(object)) {
        Hold();
    }
    Ref(const Ref& other) : _object(other._object), _life(other._life) { Hold(); }
    Ref(Ref&& other) noexcept : _object(std::exchange(other._object, nullptr)), _life(std::exchange(other._life, &Life::none)) {}
    template<class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : _object(other._object), _life(other._life) {
        Hold();
    }
    ~Ref() { Release(); }
    Ref& operator=(Ref other) noexcept {
        std::swap(_object, other._object);
        std::swap(_life, other._life);
        return *this;
    }

    explicit operator bool() const { return _life->exists; }
    bool IsNone() const { return _life == &Life::none; } // never set, as against destroyed
    T* Get() const { return _life->exists ? _object : nullptr; }
    T* GetEvenDestroyed() const { return _life->intact ? _object : nullptr; }
    T* operator->() const {
        if (!_life->intact) [[unlikely]]
            ThrowGone(IsNone());
        return _object;
    }
    T& operator*() const { return *operator->(); }

    // The same object, also when it is destroyed; addresses are never reused while somebody compares them.
    template<class U> bool operator==(const Ref<U>& other) const { return _life == other._life; }
    bool operator==(const T* object) const { return IsNone() ? !object : _object == object; }
    bool operator==(std::nullptr_t) const { return !_life->exists; }
    size_t Hash() const { return size_t(_life) >> 4; }

private:
    template<class U> friend class Ref;
    template<class U> static Life* FindLife(U* object) {
        if (!object) return &Life::none;
        if constexpr (std::is_base_of_v<Object, std::remove_cv_t<U>>)
            return LifeOf(object);
        else
            return LifeOf(dynamic_cast<const Object*>(object));
    }
    void Hold() {
        if (!IsNone()) ++_life->holders;
    }
    void Release() {
        if (!IsNone() && --_life->holders == 0 && !_life->intact) FreeBlock(_life);
    }

    T* _object = nullptr;
    Life* _life = &Life::none;
};

} // namespace Engine

template<class T> struct std::hash<Engine::Ref<T>> {
    size_t operator()(const Engine::Ref<T>& ref) const { return ref.Hash(); }
};
