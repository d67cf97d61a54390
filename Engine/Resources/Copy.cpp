/*
 * Copies a tree of scene objects with its components and makes references within it point to the
 * copies. The tree is copied first and references are turned afterwards, as one may point to a
 * part that is copied later. Copies are built asleep and woken only when they are complete.
 */
#include "Engine/Resources/References.h"
#include "Engine/Resources/Template.h"
#include <algorithm>

namespace Engine {

namespace {

// Serves for one copy: CopyTree fills the pairs, then TurnReferences and Find read them. No pair
// may be added after the first Find, because the list is sorted only once.
struct Copier {
    std::vector<std::pair<const Object*, Object*>> pairs; // original and copy
    bool isSorted = false;

    SceneObject* CopyTree(const SceneObject* original, SceneObject* parent) {
        SceneObject* copy = SceneObject::CreateAsleep(original->Name(), parent);
        copy->SetLayer(original->Layer());
        copy->SetActive(original->IsActive());
        copy->SetLocalPosition(original->LocalPosition());
        copy->SetLocalRotation(original->LocalRotation());
        copy->SetLocalScale(original->LocalScale());
        pairs.emplace_back(original, copy);
        for (Component* component : original->Components())
            if (component->Exists()) CopyFields(component, copy);
        for (SceneObject* child : original->Children()) CopyTree(child, copy);
        return copy;
    }

    // The first call of type.fields gives the table and the start of the original's fields, the
    // second the start of the copy's. Fields whose type has no copy function keep what the new
    // component set.
    void CopyFields(Component* original, SceneObject* owner) {
        auto& type = const_cast<ComponentType&>(original->GetType());
        Component* copy = owner->AddAsleep(type);
        copy->SetEnabled(original->IsEnabled());
        pairs.emplace_back(original, copy);
        void *from = nullptr, *to = nullptr;
        const FieldTable* table = type.fields ? type.fields(original, from) : nullptr;
        if (!table) return;
        type.fields(copy, to);
        for (const Field& field : table->fields)
            if (field.type->copy) field.type->copy(field.In(to), field.In(from));
    }

    Object* Find(const Object* original) {
        // A few pairs are searched one by one; from 24 on they are sorted by original and halved,
        // so 1000 pairs take about ten steps.
        if (pairs.size() < 24) {
            for (auto& [from, to] : pairs)
                if (from == original) return to;
            return nullptr;
        }
        if (!isSorted) std::ranges::sort(pairs);
        isSorted = true;
        auto it = std::ranges::lower_bound(pairs, original, {}, [](auto& pair) { return pair.first; });
        return it != pairs.end() && it->first == original ? it->second : nullptr;
    }

    void TurnReferences(SceneObject* copy) {
        VisitReferences(copy, [this](const FieldType& type, void* ref) {
            // Targets outside the tree have no pair, so the copy goes on sharing them with the
            // original.
            if (const Object* target = type.get(ref))
                if (Object* own = Find(target)) type.set(ref, own);
        });
    }
};

} // namespace

SceneObject* CopyAsleep(const SceneObject* original, SceneObject* parent) {
    Copier copier;
    SceneObject* copy = copier.CopyTree(original, parent);
    copier.TurnReferences(copy);
    return copy;
}

SceneObject* Copy(const SceneObject* original, SceneObject* parent) {
    SceneObject* copy = CopyAsleep(original);
    copy->Wake(parent);
    return copy;
}

// Copies the whole object that the component belongs to, with all below it, and returns the
// component's partner; null if the component no longer exists, as CopyTree skips it.
Component* CopyComponent(const Component* original, SceneObject* parent) {
    Copier copier;
    SceneObject* copy = copier.CopyTree(original->GetObject(), nullptr);
    copier.TurnReferences(copy);
    auto* own = static_cast<Component*>(copier.Find(original));
    copy->Wake(parent);
    return own;
}

} // namespace Engine
