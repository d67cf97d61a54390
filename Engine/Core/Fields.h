/*
 * Describes the members of a class at run time, so that code can read and write them by name
 * without knowing the class. FIELDS adds a Fields method whose table is built on its first call:
 * each listed member becomes a FieldMember with its address and its FieldType, and MakeFields
 * turns the addresses into offsets. The table then serves all objects of that class. Its user
 * finds a Field, reaches the value through In or As, and handles it by the kind and functions of
 * its FieldType.
 */
#pragma once
#include "Engine/Core/Enum.h"
#include "Engine/Core/Ref.h"
#include "Engine/Core/TypeName.h"
#include "Engine/Math/Color.h"
#include "Engine/Math/Curve.h"
#include "Engine/Math/Quaternion.h"
#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

namespace Engine {

struct FieldTable;

// Other is left for types that MakeFieldType does not recognise; of the functions in FieldType
// they have at most `copy`.
enum class FieldKind {
    Bool,
    Int,
    Long,
    Float,
    Double,
    Text,
    Enum,
    Vector2,
    Vector3,
    Vector4,
    Quaternion,
    Color,
    Curve,
    Record,
    List,
    Ref,
    Other
};

// What a field is. Tables, templates, settings and saves switch over it.
struct FieldType {
    // The kind tells which of the members below are set. Functions of other kinds stay null, so
    // look at the kind before calling one.
    FieldKind kind = FieldKind::Other;
    const EnumInfo* (*enumeration)() = nullptr;         // Enum
    // Needs a value, because Fields is a member function and measures its offsets on a real
    // object.
    const FieldTable& (*record)(void* value) = nullptr; // Record
    const FieldType* element = nullptr;                 // List
    size_t (*size)(const void* list) = nullptr;
    void* (*at)(void* list, size_t index) = nullptr;
    // Appends a default element and returns its address, which holds only until the list grows
    // again.
    void* (*add)(void* list) = nullptr;
    void (*clear)(void* list) = nullptr;
    std::string_view target;                          // Ref: the class it holds
    Object* (*get)(const void* ref) = nullptr;        // none when destroyed
    bool (*set)(void* ref, Object* object) = nullptr; // false when the object is of another class
    bool isNeeded = false;                            // no template may lack it
    // Null when the type cannot be assigned by copy; both sides must be of the field's own type.
    void (*copy)(void* to, const void* from) = nullptr;
};

struct Field {
    std::string name; // as declared, with its underscore
    const FieldType* type;
    size_t offset; // from the record's start
    bool isInherited;

    // `_skin` gives `skin` and `Speed` stays whole, since the bool counts as 1 or 0 characters to
    // drop. The view points into `name` and must not outlive the field.
    std::string_view Attribute() const { return std::string_view(name).substr(name.starts_with('_')); }
    // `record` must be the address of the class whose table this is. A pointer to one of its bases
    // may differ from it and has to be cast first.
    void* In(void* record) const { return static_cast<char*>(record) + offset; }
    const void* In(const void* record) const { return static_cast<const char*>(record) + offset; }
    // T is not checked against `type`; it must be exactly the member's declared type.
    template<class T> T& As(void* record) const { return *static_cast<T*>(In(record)); }
    template<class T> const T& As(const void* record) const { return *static_cast<const T*>(In(record)); }
};

// All fields of a record, its base's first.
struct FieldTable {
    std::string typeName;
    std::vector<Field> fields;
    const Field* Find(std::string_view name) const; // with or without the leading underscore
};

// Asks for a Fields that can be called on a non-const object. The one from FIELDS is a template
// with a declared return type, so this check does not yet compile its body.
template<class T>
concept Record = requires(T& t) { t.Fields(); };

template<class T> struct ListOf : std::false_type {};
template<class T> struct ListOf<std::vector<T>> : std::true_type {
    using Element = T;
};
template<class T> struct RefTo : std::false_type {};
template<class T> struct RefTo<Ref<T>> : std::true_type {
    using Target = T;
};

// Declared ahead because the two call each other: a list's type asks FieldTypeOf for the type of
// its elements.
template<class T> FieldType MakeFieldType();
template<class T> const FieldType& FieldTypeOf() {
    // One object per type, which lasts until the program ends; Field::type and FieldType::element
    // can therefore keep plain pointers to it.
    static const FieldType type = MakeFieldType<T>();
    return type;
}

template<class T> FieldType MakeFieldType() {
    FieldType type;
    if constexpr (std::is_copy_assignable_v<T>)
        type.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    // The types must match exactly: an unsigned int or a short is not taken for Int and ends as
    // Other.
    if constexpr (std::is_same_v<T, bool>)
        type.kind = FieldKind::Bool;
    else if constexpr (std::is_same_v<T, int32_t>)
        type.kind = FieldKind::Int;
    else if constexpr (std::is_same_v<T, int64_t>)
        type.kind = FieldKind::Long;
    else if constexpr (std::is_same_v<T, float>)
        type.kind = FieldKind::Float;
    else if constexpr (std::is_same_v<T, double>)
        type.kind = FieldKind::Double;
    else if constexpr (std::is_same_v<T, std::string>)
        type.kind = FieldKind::Text;
    else if constexpr (std::is_same_v<T, Vector2>)
        type.kind = FieldKind::Vector2;
    else if constexpr (std::is_same_v<T, Vector3>)
        type.kind = FieldKind::Vector3;
    else if constexpr (std::is_same_v<T, Vector4>)
        type.kind = FieldKind::Vector4;
    else if constexpr (std::is_same_v<T, Quaternion>)
        type.kind = FieldKind::Quaternion;
    else if constexpr (std::is_same_v<T, Color>)
        type.kind = FieldKind::Color;
    else if constexpr (std::is_same_v<T, Curve>)
        type.kind = FieldKind::Curve;
    else if constexpr (Enumeration<T>) {
        type.kind = FieldKind::Enum;
        // A function instead of the table itself, so the names are read only when somebody first
        // asks for them.
        type.enumeration = [] { return &InfoOfEnum<T>(); };
    } else if constexpr (ListOf<T>::value && !std::is_same_v<T, std::vector<bool>>) {
        // A std::vector<bool> packs its elements into bits that have no address, so `at` could not
        // point to one; it ends as Other.
        type.kind = FieldKind::List;
        type.element = &FieldTypeOf<typename ListOf<T>::Element>();
        type.size = [](const void* list) { return static_cast<const T*>(list)->size(); };
        // The index is not checked and must be below `size`.
        type.at = [](void* list, size_t index) -> void* { return &(*static_cast<T*>(list))[index]; };
        type.add = [](void* list) -> void* { return &static_cast<T*>(list)->emplace_back(); };
        type.clear = [](void* list) { static_cast<T*>(list)->clear(); };
    } else if constexpr (RefTo<T>::value) {
        using Target = typename RefTo<T>::Target;
        type.kind = FieldKind::Ref;
        type.target = TypeName<Target>();
        // A target derived from Object converts directly. Any other, such as an interface, is
        // asked at run time and gives null if the object behind it is no Object.
        type.get = [](const void* ref) -> Object* {
            Target* target = static_cast<const T*>(ref)->Get();
            if constexpr (std::is_base_of_v<Object, Target>)
                return target;
            else
                return dynamic_cast<Object*>(target);
        };
        type.set = [](void* ref, Object* object) {
            auto* target = dynamic_cast<Target*>(object);
            *static_cast<T*>(ref) = target;
            // An object of another class leaves the reference empty and returns false; null
            // empties it too, but returns true.
            return target || !object;
        };
    } else if constexpr (Record<T>) {
        type.kind = FieldKind::Record;
        // The table is fetched only on call. A record that holds a list of its own type would
        // otherwise ask for its table while that is still being built.
        type.record = [](void* value) -> const FieldTable& { return static_cast<T*>(value)->Fields(); };
    } else
        static_assert(!std::is_enum_v<T>, "Include the file that defines this enumeration: FIELDS needs its names.");
    return type;
}

struct FieldMember {
    const void* place;
    const FieldType* type;
    // Not explicit, so that the plain member names in the braces of FIELDS convert by themselves.
    // The address is needed only until MakeFields has measured it.
    template<class T> FieldMember(T& member) : place(&member), type(&FieldTypeOf<T>()) {}
};

// FIELDS(Enemy, CharacterBase, Needed(_skin), _mark): a template without a skin is an error when it is read, so nobody asks for one later.
template<class T> FieldMember Needed(Ref<T>& reference) {
    // Marks a copy of its own; a mark on the shared type from FieldTypeOf would make each Ref<T>
    // field needed.
    static const FieldType type = [] {
        FieldType marked = FieldTypeOf<Ref<T>>();
        marked.isNeeded = true;
        return marked;
    }();
    FieldMember member(reference);
    member.type = &type;
    return member;
}

// Where the base part of the object lies and which fields it has; both stay null when there is
// nothing to inherit.
struct FieldBase {
    const FieldTable* table = nullptr;
    const void* place = nullptr;
};
// A Base that is void or has no Fields adds nothing. Otherwise its address goes along, since
// MakeFields must shift the base's offsets by the distance to `self`.
template<class Base, class T> FieldBase BaseFields(T* self) {
    if constexpr (std::is_void_v<Base>)
        return {};
    else if constexpr (Record<Base>)
        return {&static_cast<Base*>(self)->Base::Fields(), static_cast<Base*>(self)};
    else
        return {};
}
// `names` is the text of the same macro arguments that fill `members`, so both have the same order
// and count. `self` is used only to measure and is not kept.
FieldTable MakeFields(const void* self, const char* type, FieldBase base, const char* names, std::initializer_list<FieldMember> members);

} // namespace Engine

// Makes a record's fields known by name: FIELDS(BulletData, Data, Speed, TargetCamp, HitFx). Base is void, or the class it derives from.
// Stands at the end of a class; what follows it is public.
#define FIELDS(Type, Base, ...)                                                                                                            \
public:                                                                                                                                    \
    template<int = 0> const ::Engine::FieldTable& Fields() {                                                                               \
        static const ::Engine::FieldTable table =                                                                                          \
            ::Engine::MakeFields(this, #Type, ::Engine::BaseFields<Base>(this), #__VA_ARGS__, {__VA_ARGS__});                              \
        return table;                                                                                                                      \
    }
