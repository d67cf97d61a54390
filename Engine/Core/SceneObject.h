#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Math/Quaternion.h"
#include <climits>
#include <iterator>
#include <string>
#include <vector>

namespace Engine {

// Something else than the object itself may say where it lies in its parent: rectangles of the canvas do. A component that is one
// places its object from the moment it is added.
class Placement {
public:
    static inline uint32_t Changes = 0; // counts whatever such places may depend on: children that come, go, or change their order

    virtual Vector3 GetLocalPosition() const = 0;
    virtual void SetLocalPosition(const Vector3& position) = 0;

protected:
    ~Placement() = default;
};

// A thing in a scene: name, place, children, and components that make it do something.
// Places in the world are computed when they are read, so they are never stale. Degrees, metres; +z is forward, y up.
class SceneObject : public Object {
public:
    explicit SceneObject(std::string name = {}) : _name(std::move(name)) {}
    // A new object in the running scene, awake. `asleep` ones are the templates' own: they never run, until a copy is woken.
    static SceneObject* Create(std::string name, SceneObject* parent = nullptr);

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    int Layer() const { return _layer; }
    void SetLayer(int layer) { _layer = layer; } // of this object only
    void SetLayerOfAll(int layer);               // and of all below it

    bool IsActive() const { return _isActive; }                       // its own flag
    bool IsActiveInHierarchy() const { return _isActiveInHierarchy; } // with all above it
    void SetActive(bool isActive);

    // Hierarchy. Destroyed children are out of it at once.
    SceneObject* Parent() const { return _parent; }
    void SetParent(SceneObject* parent, bool keepsWorldPlace = true); // becomes the last child
    ChildList Children() const;
    size_t ChildCount() const;
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling();
    SceneObject* Find(std::string_view path) const;         // names below it, one a level: "Window/BTN_Close"
    SceneObject* FindAnywhere(std::string_view name) const; // the first of that name below it
    bool IsBelow(const SceneObject* other) const;           // or the same
    SceneObject* Root();

    // Components
    template<class T> T* AddComponent() { return static_cast<T*>(AddComponent(TypeOf<T>())); }
    Component* AddComponent(ComponentType& type);
    template<class T> T* GetComponent() const; // the first that is a T, derived ones and interfaces included
    template<class T> std::vector<T*> GetComponents() const;
    template<class T> T* GetComponentInChildren(bool withInactive = false) const; // itself first
    template<class T> std::vector<T*> GetComponentsInChildren(bool withInactive = false) const;
    template<class T> T* GetComponentInParent() const;                        // itself first
    const std::vector<Component*>& Components() const { return _components; } // destroyed ones too until the frame ends

    // Place
    Vector3 LocalPosition() const { return _placement ? _placement->GetLocalPosition() : _localPosition; }
    void SetLocalPosition(const Vector3& position);
    const Quaternion& LocalRotation() const { return _localRotation; }
    void SetLocalRotation(const Quaternion& rotation) { _localRotation = rotation; }
    const Vector3& LocalScale() const { return _localScale; }
    void SetLocalScale(const Vector3& scale) { _localScale = scale; }
    void SetLocalScale(float scale) { _localScale = {scale, scale, scale}; }
    Vector3 LocalEulerAngles() const { return _localRotation.ToEuler(); }
    void SetLocalEulerAngles(const Vector3& degrees) { _localRotation = Quaternion::Euler(degrees); }
    void ResetLocal(); // position 0, no rotation, scale 1

    Vector3 Position() const;
    void SetPosition(const Vector3& position);
    Quaternion Rotation() const;
    void SetRotation(const Quaternion& rotation);
    Vector3 EulerAngles() const { return Rotation().ToEuler(); }
    void SetEulerAngles(const Vector3& degrees) { SetRotation(Quaternion::Euler(degrees)); }
    Vector3 Scale() const; // of it and all above it
    Vector3 Forward() const { return Rotation() * Vector3::Forward; }
    Vector3 Right() const { return Rotation() * Vector3::Right; }
    Vector3 Up() const { return Rotation() * Vector3::Up; }
    void SetForward(const Vector3& direction) { SetRotation(Quaternion::LookRotation(direction)); }
    void LookAt(const Vector3& point) { SetForward(point - Position()); }
    Vector3 ToWorld(Vector3 localPoint) const;
    Vector3 ToLocal(Vector3 worldPoint) const;

    Placement* GetPlacement() const { return _placement; }

    // Templates: an object made asleep, with all below it, does nothing until it is woken.
    static SceneObject* CreateAsleep(std::string name, SceneObject* parent);
    Component* AddAsleep(ComponentType& type);
    void Wake(SceneObject* parent = nullptr); // hangs it in, then OnCreate for all of it, then OnEnable

private:
    friend class Scene;
    friend class Component;
    friend void Destroy(Object* object);

    bool Lacks(ComponentType& type) const;
    void Attach(SceneObject* parent);
    void Detach();
    void SetAwake();
    void CreateComponents();
    void RefreshComponents();
    void RefreshActivity();
    void MarkDestroyed();
    void CallDestroyed();
    void FinishAll();
    void Sweep();
    void TellPlacement() const {
        if (_parent && _parent->_placement) ++Placement::Changes;
    }
    std::vector<SceneObject*>& Siblings() const;

    std::string _name;
    int _layer = 0;
    bool _isActive = true, _isActiveInHierarchy = false, _isAwake = false, _isKept = false;
    Vector3 _localPosition, _localScale{1, 1, 1};
    Quaternion _localRotation;
    Placement* _placement = nullptr;
    SceneObject* _parent = nullptr;
    std::vector<SceneObject*> _children; // with holes, where one went away, until the frame ends
    std::vector<Component*> _components;
};

inline ChildList SceneObject::Children() const { return ChildList(_children); }

// Takes effect at once for everybody who asks; callbacks and memory follow at the end of the frame. None, and a second time, do no harm.
void Destroy(Object* object);
template<class T> void Destroy(const Ref<T>& ref) { Destroy(static_cast<Object*>(ref.Get())); }

// Finds the T in a component of any class: a cast that remembers its answer for each of them.
template<class T> T* CastTo(Component* component) {
    if constexpr (std::is_same_v<T, Component>)
        return component;
    else {
        constexpr int unknown = INT_MIN, never = INT_MIN + 1;
        static std::vector<int> steps; // by the class's number: from the component to its T, in bytes
        size_t number = component->GetType().number;
        if (number >= steps.size()) steps.resize(number + 1, unknown);
        char* start = reinterpret_cast<char*>(component);
        if (steps[number] == unknown) {
            T* found = dynamic_cast<T*>(component);
            steps[number] = found ? int(reinterpret_cast<char*>(found) - start) : never;
        }
        return steps[number] == never ? nullptr : reinterpret_cast<T*>(start + steps[number]);
    }
}

template<class T> T* SceneObject::GetComponent() const {
    for (Component* component : _components)
        if (component->Exists())
            if (T* found = CastTo<T>(component)) return found;
    return nullptr;
}
template<class T> std::vector<T*> SceneObject::GetComponents() const {
    std::vector<T*> all;
    for (Component* component : _components)
        if (component->Exists())
            if (T* found = CastTo<T>(component)) all.push_back(found);
    return all;
}
template<class T> T* SceneObject::GetComponentInChildren(bool withInactive) const {
    if (!withInactive && !_isActive) return nullptr;
    if (T* found = GetComponent<T>()) return found;
    for (SceneObject* child : Children())
        if (T* found = child->GetComponentInChildren<T>(withInactive)) return found;
    return nullptr;
}
template<class T> std::vector<T*> SceneObject::GetComponentsInChildren(bool withInactive) const {
    std::vector<T*> all;
    auto collect = [&](auto&& self, const SceneObject* object) -> void {
        if (!withInactive && !object->_isActive) return;
        for (T* found : object->GetComponents<T>()) all.push_back(found);
        for (SceneObject* child : object->Children()) self(self, child);
    };
    collect(collect, this);
    return all;
}
template<class T> T* SceneObject::GetComponentInParent() const {
    for (const SceneObject* object = this; object; object = object->_parent)
        if (T* found = object->GetComponent<T>()) return found;
    return nullptr;
}
template<class T> T* Component::GetComponent() const { return _object->GetComponent<T>(); }

} // namespace Engine
