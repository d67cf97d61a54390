/*
 * Turns the text and the addresses of a FIELDS list into a table of names, types and offsets.
 * MakeFields takes over the base's fields first and then walks names and members in step. Find
 * searches the result from the front, so a base's field wins over a later one of the same name.
 */
#include "Engine/Core/Fields.h"

namespace Engine {

const Field* FieldTable::Find(std::string_view name) const {
    for (const Field& field : fields)
        if (field.name == name || field.Attribute() == name) return &field;
    return nullptr;
}

FieldTable MakeFields(const void* self, const char* type, FieldBase base, const char* names, std::initializer_list<FieldMember> members) {
    auto offset = [self](const void* place) { return size_t(static_cast<const char*>(place) - static_cast<const char*>(self)); };
    FieldTable table;
    table.typeName = type;
    if (base.table)
        for (Field field : base.table->fields) {
            // Base offsets count from the base part: a field at 16 in a base that starts at 8 ends
            // up at 24.
            field.offset += offset(base.place);
            field.isInherited = true;
            table.fields.push_back(std::move(field));
        }
    std::string_view rest = names;
    for (const FieldMember& member : members) {
        while (rest.starts_with(' ')) rest.remove_prefix(1);
        if (rest.starts_with("Needed(")) rest.remove_prefix(7);
        // `Needed(_skin)` has become `_skin)` here, and the cut at the parenthesis leaves `_skin`.
        size_t end = rest.find_first_of(",) ");
        table.fields.push_back({std::string(rest.substr(0, end)), member.type, offset(member.place), false});
        size_t comma = rest.find(',');
        rest.remove_prefix(comma == std::string_view::npos ? rest.size() : comma + 1);
    }
    return table;
}

} // namespace Engine
