/*
 * Walks through a tree of scene objects to find references held in component fields, or the
 * objects and components themselves. The walk goes from object to component to field and on into
 * records and lists. Visitors get the address of the reference and so may change it in place.
 */
#pragma once
#include "Engine/Core/SceneObject.h"

namespace Engine {

// Calls visit(type, ref) for every reference in a field, also inside records and lists.
template<class Visit> void VisitReferences(const FieldType& type, void* value, Visit& visit) {
    // Lists of plain values are skipped by the order of FieldKind, so a kind that can hold
    // references must not stand before Record. A list's size is read once, so visit must not
    // resize it.
    if (type.kind == FieldKind::Ref)
        visit(type, value);
    else if (type.kind == FieldKind::Record)
        for (const Field& field : type.record(value).fields) VisitReferences(*field.type, field.In(value), visit);
    else if (type.kind == FieldKind::List && type.element->kind >= FieldKind::Record)
        for (size_t i = 0, count = type.size(value); i < count; ++i) VisitReferences(*type.element, type.at(value, i), visit);
}
template<class Visit> void VisitReferences(Component* component, Visit& visit) {
    void* place = nullptr;
    // Sets place to the start of the component's fields; a component type without a table has
    // nothing to visit.
    auto* table = component->GetType().fields ? component->GetType().fields(component, place) : nullptr;
    if (table)
        for (const Field& field : table->fields) VisitReferences(*field.type, field.In(place), visit);
}
template<class Visit> void VisitReferences(SceneObject* object, Visit&& visit) { // and all below it
    for (Component* component : object->Components())
        if (component->Exists()) VisitReferences(component, visit);
    for (SceneObject* child : object->Children()) VisitReferences(child, visit);
}

inline void CollectObjects(SceneObject* object, std::vector<Object*>& all) { // with their components
    all.push_back(object);
    for (Component* component : object->Components())
        if (component->Exists()) all.push_back(component);
    for (SceneObject* child : object->Children()) CollectObjects(child, all);
}

} // namespace Engine
