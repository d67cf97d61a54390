/*
 * Brings a component's callbacks into line with its life: Create, then Refresh at each change of
 * activity, StartIfOn for those queued in World::waiting, and CallDestroyed last. Call logs a
 * standard exception, so a failing callback doesn't break the sequence. Below that stand the lists
 * of component types, by registration and by name.
 */
#include "Engine/Core/Component.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Core/World.h"
#include <algorithm>
#include <map>

namespace Engine {

const std::string& Component::Name() const { return _object->Name(); }
bool Component::IsActiveAndEnabled() const { return _isEnabled && _object->IsActiveInHierarchy(); }
void Component::SetEnabled(bool isEnabled) {
    _isEnabled = isEnabled;
    Refresh();
}

template<class Callback> static void Call(Component* component, const char* name, Callback callback) {
    try {
        callback();
    } catch (const std::exception& error) {
        LogComponentError(error, component->GetType(), name);
    }
}

void Component::Create() {
    if (_isCreated || !Exists()) return;
    _isCreated = true;
    _type->living.push_back(this);
    Call(this, "OnCreate", [this] { OnCreate(); });
}

// Acts only when the wanted state differs from _isOn, and sets that before the callback, so a
// SetEnabled from within OnEnable compares with the new state.
void Component::Refresh() {
    bool wants = _isCreated && _isEnabled && _object->IsActiveInHierarchy() && Exists();
    if (wants == _isOn) return;
    _isOn = wants;
    if (!wants) {
        _isRunning = false;
        Call(this, "OnDisable", [this] { OnDisable(); });
        return;
    }
    if (_isStarted)
        _isRunning = true;
    else if (!_isWaiting && _type->NeedsStart()) {
        // Keeps it from being queued twice when it goes off and on before its Start.
        _isWaiting = true;
        World::waiting.push_back(this);
    }
    Call(this, "OnEnable", [this] { OnEnable(); });
}

void Component::StartIfOn() {
    _isWaiting = false;
    if (!_isOn || !Exists()) return; // asked again when it is switched on
    _isStarted = true;
    Call(this, "Start", [this] { Start(); });
    // Start may have switched it off or destroyed it.
    _isRunning = _isOn && Exists();
}

void Component::MarkDestroyed() {
    GetLife()->exists = false;
    _isRunning = false;
    StopAllRoutines();
    if (_type) _type->hasDestroyed = true;
}
void Component::CallDestroyed() {
    if (Exists()) MarkDestroyed();
    // Exists is false by now, so one that was on gets OnDisable before OnDestroy.
    Refresh();
    if (!_isCreated) return;
    _isCreated = false;
    Call(this, "OnDestroy", [this] { OnDestroy(); });
    // Again, for routines that the last callbacks started.
    StopAllRoutines();
}

void LogComponentError(const std::exception& error, const ComponentType& type, const char* callback) {
    Log::Exception(error, type.name + "." + callback);
}

// Made on first use, because types register during static initialisation, whose order across files
// isn't fixed.
static std::vector<ComponentType*>& Types() {
    static std::vector<ComponentType*> types;
    return types;
}
static std::map<std::string, ComponentType*, std::less<>>& KnownTypes() {
    static std::map<std::string, ComponentType*, std::less<>> types;
    return types;
}
const std::vector<ComponentType*>& ComponentType::All() { return Types(); }
ComponentType* ComponentType::Find(std::string_view name) {
    auto it = KnownTypes().find(name);
    return it == KnownTypes().end() ? nullptr : it->second;
}
void ComponentType::Register(ComponentType* type) {
    type->number = Types().size();
    Types().push_back(type);
}
void ComponentType::MakeKnown(ComponentType* type) { KnownTypes()[type->name] = type; }

} // namespace Engine
