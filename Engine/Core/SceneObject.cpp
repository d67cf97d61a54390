/*
 * Builds and maintains the hierarchy of objects with their children and components. An object can
 * be made asleep, furnished, and then woken with Wake, which lists it, marks the subtree awake,
 * and creates and refreshes its components. Activity is cached in _isActiveInHierarchy and passed
 * down when it changes, while the world place is computed through the parents at each call.
 * Destroy only marks a subtree and queues its top; Scene::DestroyDoomed later runs CallDestroyed,
 * Sweep and FinishAll in that order.
 */
#include "Engine/Core/SceneObject.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/World.h"
#include <algorithm>

namespace Engine {

// ---- Making and waking

SceneObject* SceneObject::Create(std::string name, SceneObject* parent) {
    SceneObject* object = Make<SceneObject>(std::move(name));
    object->Wake(parent);
    return object;
}
// Without a parent the object hangs in no list until Wake or SetParent, so the caller must hold on
// to it.
SceneObject* SceneObject::CreateAsleep(std::string name, SceneObject* parent) {
    SceneObject* object = Make<SceneObject>(std::move(name));
    if (parent) object->Attach(parent);
    return object;
}

bool SceneObject::Lacks(ComponentType& type) const {
    // Types are compared by address, so only a component made from this very type counts; a
    // destroyed one that is still listed doesn't.
    return std::ranges::none_of(_components, [&](Component* component) { return component->_type == &type && component->Exists(); });
}

Component* SceneObject::AddAsleep(ComponentType& type) {
    if (!type.make) throw std::logic_error("the component " + type.name + " is abstract");
    if (type.needs && Lacks(type.needs())) AddAsleep(type.needs());
    Component* component = type.make();
    component->_object = this;
    component->_type = &type;
    if (type.placement) _placement = type.placement(component);
    _components.push_back(component);
    return component;
}

Component* SceneObject::AddComponent(ComponentType& type) {
    // The needed component is created and refreshed before the one that needs it is made.
    // AddAsleep checks again and finds it present.
    if (type.needs && Lacks(type.needs())) AddComponent(type.needs());
    Component* component = AddAsleep(type);
    if (_isAwake) {
        component->Create();
        component->Refresh();
    }
    return component;
}

void SceneObject::Wake(SceneObject* parent) {
    Detach();
    Attach(parent);
    // Each pass covers the whole subtree before the next begins, so a component's Create already
    // finds the objects below marked awake, and Refresh comes after the creation of those beside
    // and below it.
    SetAwake();
    CreateComponents();
    RefreshComponents();
}

void SceneObject::SetAwake() {
    _isAwake = true;
    _isActiveInHierarchy = _isActive && (!_parent || _parent->_isActiveInHierarchy);
    for (SceneObject* child : Children()) child->SetAwake();
}
void SceneObject::CreateComponents() {
    for (size_t i = 0; i < _components.size(); ++i) _components[i]->Create();
    for (SceneObject* child : Children()) child->CreateComponents();
}
void SceneObject::RefreshComponents() {
    for (size_t i = 0; i < _components.size(); ++i) _components[i]->Refresh();
    for (SceneObject* child : Children()) child->RefreshComponents();
}

// ---- Activity

void SceneObject::SetActive(bool isActive) {
    if (isActive != _isActive) TellPlacement();
    _isActive = isActive;
    RefreshActivity();
}

void SceneObject::RefreshActivity() {
    bool isActive = _isActive && _isAwake && (!_parent || _parent->_isActiveInHierarchy);
    // An unchanged result ends the descent. When a parent is switched on, a child that is itself
    // off stays at false, and nothing below it needs a visit.
    if (isActive == _isActiveInHierarchy) return;
    _isActiveInHierarchy = isActive;
    for (size_t i = 0; i < _components.size(); ++i) {
        // The field is read afresh each round, in case a Refresh has switched the object again.
        if (!_isActiveInHierarchy) _components[i]->StopAllRoutines();
        _components[i]->Refresh();
    }
    for (SceneObject* child : Children()) child->RefreshActivity();
}

void SceneObject::SetLayerOfAll(int layer) {
    _layer = layer;
    for (SceneObject* child : Children()) child->SetLayerOfAll(layer);
}

// ---- Hierarchy

std::vector<SceneObject*>& SceneObject::Siblings() const { return _parent ? _parent->_children : World::roots; }

void SceneObject::Attach(SceneObject* parent) {
    // Siblings() goes by _parent, so this must be set first.
    _parent = parent;
    Siblings().push_back(this);
    TellPlacement();
}
void SceneObject::Detach() {
    if (!_parent && !_isAwake) return; // an asleep root hangs nowhere
    auto& siblings = Siblings();
    auto it = std::find(siblings.begin(), siblings.end(), this);
    if (it == siblings.end()) return;
    *it = nullptr; // somebody may be walking the list
    World::MarkSweep(_parent);
    TellPlacement();
    _parent = nullptr;
}

void SceneObject::SetParent(SceneObject* parent, bool keepsWorldPlace) {
    if (parent == _parent) return SetAsLastSibling();
    // IsBelow counts the object itself, so this also refuses an object as its own parent.
    if (parent && parent->IsBelow(this)) {
        Log::Error("an object can't hang below itself: " + _name);
        return;
    }
    Vector3 position, scale;
    Quaternion rotation;
    if (keepsWorldPlace) position = Position(), rotation = Rotation(), scale = Scale();
    Detach();
    Attach(parent);
    _isKept = false;
    if (keepsWorldPlace) {
        Vector3 above = parent ? parent->Scale() : Vector3::One;
        auto divide = [](float a, float b) { return b == 0 ? a : a / b; };
        // A world scale of 6 below a parent of scale 2 becomes a local 3; below a scale of 0 it
        // stays 6.
        _localScale = {divide(scale.x, above.x), divide(scale.y, above.y), divide(scale.z, above.z)};
        SetRotation(rotation);
        SetPosition(position);
    }
    // Comes last, so components that the new parent switches on or off find the final place.
    RefreshActivity();
}

size_t SceneObject::ChildCount() const {
    size_t count = 0;
    for ([[maybe_unused]] SceneObject* child : Children()) ++count;
    return count;
}
int SceneObject::SiblingIndex() const {
    int index = 0;
    for (SceneObject* sibling : ChildList(Siblings())) {
        if (sibling == this) break;
        ++index;
    }
    return index;
}
void SceneObject::SetSiblingIndex(int index) {
    auto& siblings = Siblings();
    auto own = std::find(siblings.begin(), siblings.end(), this);
    if (own == siblings.end()) return;
    siblings.erase(own);
    auto place = siblings.begin();
    // Only living siblings count, without the object itself. Moving C to 1 in [A, null, B, C]
    // leaves [A, null, B], passes A, and gives [A, C, null, B]. An index of 0 or less puts it
    // first, one beyond the end puts it last.
    for (; place != siblings.end() && index > 0; ++place)
        if (*place && (*place)->Exists()) --index;
    siblings.insert(place, this);
    TellPlacement();
}
void SceneObject::SetAsLastSibling() {
    auto& siblings = Siblings();
    auto own = std::find(siblings.begin(), siblings.end(), this);
    if (own != siblings.end()) std::rotate(own, own + 1, siblings.end());
    TellPlacement();
}

SceneObject* SceneObject::Find(std::string_view path) const {
    size_t slash = path.find('/');
    std::string_view name = path.substr(0, slash);
    // The first child with a matching name decides: if the rest of the path is missing below it,
    // the result is null.
    for (SceneObject* child : Children())
        if (child->_name == name) return slash == std::string_view::npos ? child : child->Find(path.substr(slash + 1));
    return nullptr;
}
SceneObject* SceneObject::FindAnywhere(std::string_view name) const {
    for (SceneObject* child : Children()) {
        if (child->_name == name) return child;
        if (SceneObject* found = child->FindAnywhere(name)) return found;
    }
    return nullptr;
}
bool SceneObject::IsBelow(const SceneObject* other) const {
    for (const SceneObject* object = this; object; object = object->_parent)
        if (object == other) return true;
    return false;
}
SceneObject* SceneObject::Root() { return _parent ? _parent->Root() : this; }

// ---- Place

void SceneObject::SetLocalPosition(const Vector3& position) {
    if (_placement)
        _placement->SetLocalPosition(position);
    else
        _localPosition = position;
}
void SceneObject::ResetLocal() {
    SetLocalPosition({});
    _localRotation = {};
    _localScale = Vector3::One;
}
Vector3 SceneObject::ToWorld(Vector3 point) const {
    // Goes from the inside out, at each level scaling, then rotating, then moving. Unrotated, with
    // scale 2 and position 5, an x of 1 becomes 7.
    for (const SceneObject* object = this; object; object = object->_parent)
        point = object->LocalPosition() + object->_localRotation * (object->_localScale * point);
    return point;
}
Vector3 SceneObject::ToLocal(Vector3 point) const {
    if (_parent) point = _parent->ToLocal(point);
    point = _localRotation.Inverse() * (point - LocalPosition());
    // Undoes ToWorld, (7 - 5) / 2 = 1; an axis scaled to 0 can't be undone and gives 0.
    auto divide = [](float a, float b) { return b == 0 ? 0 : a / b; };
    return {divide(point.x, _localScale.x), divide(point.y, _localScale.y), divide(point.z, _localScale.z)};
}
Vector3 SceneObject::Position() const { return _parent ? _parent->ToWorld(LocalPosition()) : LocalPosition(); }
void SceneObject::SetPosition(const Vector3& position) { SetLocalPosition(_parent ? _parent->ToLocal(position) : position); }
Quaternion SceneObject::Rotation() const {
    Quaternion rotation = _localRotation;
    for (const SceneObject* object = _parent; object; object = object->_parent) rotation = object->_localRotation * rotation;
    return rotation;
}
void SceneObject::SetRotation(const Quaternion& rotation) {
    _localRotation = _parent ? (_parent->Rotation().Inverse() * rotation).Normalized() : rotation;
}
Vector3 SceneObject::Scale() const {
    Vector3 scale = _localScale;
    for (const SceneObject* object = _parent; object; object = object->_parent) scale = scale * object->_localScale;
    return scale;
}

// ---- End

void SceneObject::MarkDestroyed() {
    TellPlacement();
    GetLife()->exists = false;
    for (Component* component : _components) component->MarkDestroyed();
    for (SceneObject* child : _children)
        if (child && child->Exists()) child->MarkDestroyed();
}
void SceneObject::CallDestroyed() {
    // Walked by index, because a callback may add components or children and so move the lists in
    // memory.
    for (size_t i = 0; i < _components.size(); ++i) _components[i]->CallDestroyed();
    for (size_t i = 0; i < _children.size(); ++i)
        if (_children[i]) {
            if (_children[i]->Exists()) _children[i]->MarkDestroyed(); // added after its parent's end
            _children[i]->CallDestroyed();
        }
}
void SceneObject::FinishAll() {
    for (SceneObject* child : _children)
        if (child) child->FinishAll();
    for (Component* component : _components) Finish(component);
    // Last, as it destroys the two lists walked above.
    Finish(this);
}
void SceneObject::Sweep() {
    std::erase_if(_children, [](SceneObject* child) { return !child || !child->Exists(); });
    std::erase_if(_components, [](Component* component) { return !component->Exists(); });
}

void Destroy(Object* object) {
    if (!object || !object->Exists()) return;
    if (auto* sceneObject = dynamic_cast<SceneObject*>(object))
        sceneObject->MarkDestroyed();
    else if (auto* component = dynamic_cast<Component*>(object))
        component->MarkDestroyed();
    else
        object->GetLife()->exists = false;
    // Only the object handed in is queued; what hangs below is reached through it. The Exists
    // check above keeps it from being queued twice.
    World::doomed.push_back(object);
}

} // namespace Engine
