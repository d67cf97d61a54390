#pragma once
#include "Engine/Core/Fields.h"
#include "Engine/Core/Ref.h"
#include "Engine/Core/Routine.h"
#include "Engine/Core/TypeName.h"
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class SceneObject;
class Collider;
class Placement;
struct ComponentType;

// What a scene object does. A class overrides the callbacks that it needs; they are public, and called directly.
// `using Needs = RectTransform;` in a class: that component stands on the same object before it, and is added where it is missing.
class Component : public Object {
public:
    virtual void OnCreate() {} // once, inside the call that makes it, when its fields are filled
    virtual void OnEnable() {} // each time it becomes active: its object, all above it, and itself
    virtual void Start() {}    // once, before its first Update
    virtual void Update() {}
    virtual void LateUpdate() {} // after all updates, routines and animations
    virtual void OnDisable() {}
    virtual void OnDestroy() {} // at the end of the frame in which it was destroyed

    virtual void OnContactBegin(Collider*) {} // with the other's collider
    virtual void OnContactStay(Collider*) {}
    virtual void OnContactEnd(Collider*) {}
    virtual void OnPause(bool) {} // the app went to the background, or came back
    virtual void OnQuit() {}

    SceneObject* GetObject() const { return _object; }
    const std::string& Name() const; // of its object
    bool IsEnabled() const { return _isEnabled; }
    void SetEnabled(bool isEnabled);
    bool IsActiveAndEnabled() const;

    // A routine ends when this component's object is deactivated or destroyed; nothing restarts it.
    RoutineHandle StartRoutine(Routine routine) { return Routines::Start(this, std::move(routine)); }
    void StopAllRoutines() { Routines::StopAll(this); }

    template<class T> T* GetComponent() const; // on the same object
    const ComponentType& GetType() const { return *_type; }

private:
    friend class SceneObject;
    friend class Scene;
    friend class Routines;
    friend void Destroy(Object* object);
    template<class T> friend ComponentType MakeComponentType();
    friend struct Run;

    void Create();
    void Refresh(); // brings callbacks and lists into line with the activity
    void StartIfOn();
    void MarkDestroyed();
    void CallDestroyed();

    SceneObject* _object = nullptr;
    ComponentType* _type = nullptr;
    Run* _routines = nullptr;
    bool _isEnabled = true;
    bool _isCreated = false;
    bool _isOn = false; // OnEnable was called, OnDisable not yet
    bool _isStarted = false;
    bool _isRunning = false; // on and started: it gets its updates
    bool _isWaiting = false; // for its Start
};

// A class of components: how it is made by name, and what the frame calls on it.
struct ComponentType {
    std::string name;
    size_t number = 0;              // among all classes, from 0 on
    int order = 0;                  // T::UpdateOrder: lower ones update first
    Component* (*make)() = nullptr; // none for abstract classes
    bool (*isA)(Component*) = nullptr;
    void (*update)(ComponentType&) = nullptr;
    void (*lateUpdate)(ComponentType&) = nullptr;
    bool hasStart = false, hasContacts = false;
    ComponentType& (*needs)() = nullptr; // T::Needs: a class that must stand before it on the same object, and is added if missing
    Placement* (*placement)(Component*) = nullptr;                   // of a T that says where its object lies
    const FieldTable* (*fields)(Component*, void*& place) = nullptr; // known from COMPONENT on
    std::vector<Component*> living;                                  // in order of creation
    bool hasDestroyed = false;                                       // among the living, until the frame ends

    bool NeedsStart() const { return hasStart || update || lateUpdate; }

    static ComponentType* Find(std::string_view name); // of those that COMPONENT made known
    static const std::vector<ComponentType*>& All();   // in order of their updates

    static void Register(ComponentType* type);
    static void MakeKnown(ComponentType* type);
};

template<class C> constexpr bool IsOwn(void (C::*)()) { return !std::is_same_v<C, Component>; }
template<class C> constexpr bool IsOwn(void (C::*)(Collider*)) { return !std::is_same_v<C, Component>; }
void LogComponentError(const std::exception& error, const ComponentType& type, const char* callback);

template<class Call> void CallAll(ComponentType& type, const char* name, Call call) {
    size_t i = 0, count = type.living.size(); // who joins now waits for the next frame
    while (i < count) try {
            for (; i < count; ++i) call(type.living[i]);
        } catch (const std::exception& error) {
            LogComponentError(error, type, name);
            ++i;
        }
}

template<class T> ComponentType& TypeOf();

template<class T> ComponentType MakeComponentType() {
    ComponentType type;
    type.name = TypeName<T>();
    if constexpr (requires { T::UpdateOrder; }) type.order = T::UpdateOrder;
    if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>) type.make = []() -> Component* { return Make<T>(); };
    type.isA = [](Component* c) { return dynamic_cast<T*>(c) != nullptr; };
    if constexpr (requires { typename T::Needs; }) type.needs = []() -> ComponentType& { return TypeOf<typename T::Needs>(); };
    if constexpr (std::is_base_of_v<Placement, T>) type.placement = [](Component* c) -> Placement* { return static_cast<T*>(c); };
    type.hasStart = IsOwn(&T::Start);
    type.hasContacts = IsOwn(&T::OnContactBegin) || IsOwn(&T::OnContactStay) || IsOwn(&T::OnContactEnd);
    if constexpr (IsOwn(&T::Update))
        type.update = [](ComponentType& t) {
            CallAll(t, "Update", [](Component* c) {
                if (c->_isRunning) static_cast<T*>(c)->T::Update();
            });
        };
    if constexpr (IsOwn(&T::LateUpdate))
        type.lateUpdate = [](ComponentType& t) {
            CallAll(t, "LateUpdate", [](Component* c) {
                if (c->_isRunning) static_cast<T*>(c)->T::LateUpdate();
            });
        };
    return type;
}

template<class T> ComponentType& TypeOf() {
    static ComponentType& type = *[] {
        auto* made = new ComponentType(MakeComponentType<T>());
        ComponentType::Register(made);
        return made;
    }();
    return type;
}

// Walks in place those of a list that exist. They may be destroyed, added or moved away meanwhile; who comes later is not walked. Not for
// longer than a frame.
template<class T, class Held> class ExistingIn {
public:
    explicit ExistingIn(const std::vector<Held*>& list) : _list(&list), _count(list.size()) {}
    class Iterator {
    public:
        using value_type = T*;
        using difference_type = std::ptrdiff_t;
        Iterator() = default;
        Iterator(const std::vector<Held*>* list, size_t count) : _list(list), _count(count) { Skip(); }
        T* operator*() const { return static_cast<T*>((*_list)[_index]); }
        Iterator& operator++() {
            ++_index;
            Skip();
            return *this;
        }
        Iterator operator++(int) {
            Iterator old = *this;
            ++*this;
            return old;
        }
        bool operator==(std::default_sentinel_t) const { return _index >= _count; }

    private:
        void Skip() {
            while (_index < _count && !((*_list)[_index] && (*_list)[_index]->Exists())) ++_index;
        }
        const std::vector<Held*>* _list = nullptr;
        size_t _index = 0, _count = 0;
    };
    Iterator begin() const { return {_list, _count}; }
    std::default_sentinel_t end() const { return {}; }
    bool empty() const { return begin() == end(); }

private:
    const std::vector<Held*>* _list;
    size_t _count;
};
using ChildList = ExistingIn<SceneObject, SceneObject>;

// All of this class, in order of creation
template<class T> ExistingIn<T, Component> Living() { return ExistingIn<T, Component>(TypeOf<T>().living); }

// The part of an object that its field table speaks of: the class in which the table stands.
template<class T, class C> void* FieldsPlace(T* self, const FieldTable& (C::*)()) { return static_cast<C*>(self); }

template<class T> bool MakeComponentKnown() {
    ComponentType& type = TypeOf<T>();
    type.fields = [](Component* component, void*& place) -> const FieldTable* {
        T* self = static_cast<T*>(component);
        if constexpr (Record<T>) {
            const FieldTable& table = self->Fields();
            place = FieldsPlace(self, &T::template Fields<0>);
            return &table;
        } else
            return nullptr;
    };
    ComponentType::MakeKnown(&type);
    return true;
}

} // namespace Engine

// One line in Player.cpp makes the class known to templates: COMPONENT(Player)
#define COMPONENT(Type) [[maybe_unused]] static const bool isKnown##Type = ::Engine::MakeComponentKnown<Type>();
