#pragma once
#include "Engine/Core/Fields.h"

namespace Engine {

// FIELDS(Enemy, CharacterBase, Needed(_skin), _mark): a template without a skin is an error when it is read, so nobody asks for one later.
template<class T> FieldMember Needed(Ref<T>& reference) {
    static const FieldType type = [] {
        FieldType marked = FieldTypeOf<Ref<T>>();
        marked.element = &FieldTypeOf<Ref<T>>(); // else only lists have one
        return marked;
    }();
    FieldMember member(reference);
    member.type = &type;
    return member;
}
inline bool IsNeeded(const FieldType& type) { return type.kind == FieldKind::Ref && type.element; }

} // namespace Engine
