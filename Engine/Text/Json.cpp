/*
 * Turns JSON text into a tree of Json values and back, and carries such trees into and out of
 * records described by FieldType. Parse feeds JsonReader, which puts each reported value into the
 * innermost open container; WriteTo walks the finished tree recursively. Single values are kept as
 * text, so the typed readers parse on each call and give their fallback when that fails. A lookup
 * that finds nothing refers to one shared empty value, so lookups can be chained, and Set
 * recognises it by its address. ToJson and FromJson mirror each other, recursing through records
 * and lists.
 */
#include "Engine/Text/Json.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Encoding.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include <nlohmann/json.hpp>

namespace Engine {

static const Json missing;

// Keeps a fraction recognisable as one: 3 becomes "3.0", while text that already has a point or an
// exponent stays as it is. Infinity and NaN become 0.
template<class T> static std::string NumberText(T value) {
    if (!std::isfinite(value)) return "0"; // JSON has no other
    std::string text = ToText(value, "r");
    return text.find_first_of(".e") == std::string::npos ? text + ".0" : text;
}
Json::Json() = default;
Json::Json(Kind kind, std::string text) : _kind(kind), _text(std::move(text)) {}
Json::Json(std::nullptr_t) : Json(Kind::Null, "null") {}
Json::Json(bool value) : Json(Kind::Bool, value ? "true" : "false") {}
Json::Json(int32_t value) : Json(int64_t(value)) {}
Json::Json(int64_t value) : Json(Kind::Number, std::to_string(value)) {}
Json::Json(float value) : Json(Kind::Number, NumberText(value)) {}
Json::Json(double value) : Json(Kind::Number, NumberText(value)) {}
Json::Json(std::string text) : Json(Kind::Text, std::move(text)) {}
Json::Json(std::string_view text) : Json(std::string(text)) {}
// Without this overload a literal would become a bool, because C++ prefers pointer to bool over a
// conversion to a string class.
Json::Json(const char* text) : Json(std::string(text)) {}
Json Json::List() { return {Kind::List, {}}; }
Json Json::Object() { return {Kind::Object, {}}; }

// Builds the tree as the parser reports it. Numbers keep the text in which they were written.
struct JsonReader : nlohmann::json_sax<nlohmann::json> {
    // 200 containers may be open at once and the next one ends the parse. This also bounds the
    // recursion of WriteTo for trees that were parsed.
    static constexpr size_t MaxDepth = 200;
    Json root;
    // The containers not yet closed, innermost last. The pointers stay valid because only the
    // innermost one gets members, so the vector that holds an open container does not grow until
    // that container is closed.
    std::vector<Json*> open;
    // One name is enough: the value of a key, even a container, is put in place before the next
    // key is reported. In {"a":{"b":1}} the inner object is already stored under a when b arrives.
    std::string name, error;

    // Gives the value where it now lies in the tree, which Open needs for its pointer. A key that
    // comes twice keeps its first place and takes the last value, because Set replaces.
    Json& Put(Json value) {
        if (open.empty()) return root = std::move(value);
        return open.back()->IsObject() ? open.back()->Set(name, std::move(value)) : open.back()->Add(std::move(value));
    }
    bool Open(Json value) {
        if (open.size() == MaxDepth) {
            error = "nested too deeply";
            return false;
        }
        open.push_back(&Put(std::move(value)));
        return true;
    }
    bool Close() {
        open.pop_back();
        return true;
    }
    // Goes past the public constructors, so that a fraction is kept as it was written: 1.50 stays
    // "1.50" and is not rounded to a double first.
    bool Number(std::string text) { return Put({Json::Kind::Number, std::move(text)}), true; }

    bool null() override { return Put(nullptr), true; }
    bool boolean(bool value) override { return Put(value), true; }
    bool number_integer(number_integer_t value) override { return Number(std::to_string(value)); }
    bool number_unsigned(number_unsigned_t value) override { return Number(std::to_string(value)); }
    bool number_float(number_float_t, const string_t& text) override { return Number(text); }
    bool string(string_t& text) override { return Put(std::move(text)), true; }
    bool binary(binary_t&) override { return false; }
    bool start_object(size_t) override { return Open(Json::Object()); }
    bool key(string_t& text) override {
        name = std::move(text);
        return true;
    }
    bool end_object() override { return Close(); }
    bool start_array(size_t) override { return Open(Json::List()); }
    bool end_array() override { return Close(); }
    // Returning false stops the parser. Open does the same with its own message, and Parse hands
    // out whichever was set.
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& e) override {
        error = e.what();
        return false;
    }
};

Json Json::Parse(std::string_view text, std::string* error) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    JsonReader reader;
    bool isRead = nlohmann::json::sax_parse(text, &reader);
    if (error) *error = reader.error;
    // What was read before an error is dropped. The result then tests false, while the valid text
    // null gives a value of Kind::Null, which tests true.
    return isRead ? std::move(reader.root) : Json();
}

static void WriteText(std::string& out, const std::string& text) {
    out += '"';
    for (char c : CleanUtf8(text)) switch (c) {
        case '"': out += "\\\""; break;
        case '\\': out += "\\\\"; break;
        case '\n': out += "\\n"; break;
        case '\r': out += "\\r"; break;
        case '\t': out += "\\t"; break;
        default:
            if (static_cast<unsigned char>(c) < 32)
                out += "\\u" + ToText(int(c), "x4");
            else
                out += c;
        }
    out += '"';
}

// Appends to one string through the whole recursion. The indent is the depth of this value, and a
// negative one means everything on a single line.
void Json::WriteTo(std::string& text, int indent) const {
    if (_kind == Kind::Text) return WriteText(text, _text);
    if (!IsList() && !IsObject()) {
        // A value of Kind::None has no text, so it is written as null to keep the output valid,
        // for example as an element of a list.
        text += _kind == Kind::None ? "null" : _text;
        return;
    }
    // A negative indent is passed on unchanged, so the children are compact too. Otherwise each
    // level adds one, which breakLine turns into two blanks.
    int inner = indent < 0 ? indent : indent + 1;
    auto breakLine = [&text](int depth) {
        if (depth >= 0) text.append(1, '\n').append(size_t(depth) * 2, ' ');
    };
    text += IsList() ? '[' : '{';
    for (const Member& member : _members) {
        if (&member != &_members.front()) text += ',';
        breakLine(inner);
        if (IsObject()) {
            WriteText(text, member.name);
            text += indent < 0 ? ":" : ": ";
        }
        member.value.WriteTo(text, inner);
    }
    // An empty container stays [] or {} without a line break. In others the closing bracket lines
    // up with the line on which the container began.
    if (!_members.empty()) breakLine(indent);
    text += IsList() ? ']' : '}';
}
std::string Json::Write(bool isIndented) const {
    std::string text;
    WriteTo(text, isIndented ? 0 : -1);
    return text;
}

// The number is used only when the whole text parsed. A quoted "12" therefore reads like 12, while
// null, lists and objects give the fallback, and so does "1.5" when an integer is asked for.
template<class T> static T Read(const std::string& text, T fallback) {
    T value;
    return TryParse(text, value) ? value : fallback;
}
int32_t Json::Int(int32_t fallback) const { return Read(_text, fallback); }
int64_t Json::Long(int64_t fallback) const { return Read(_text, fallback); }
float Json::Float(float fallback) const { return Read(_text, fallback); }
double Json::Double(double fallback) const { return Read(_text, fallback); }
bool Json::Bool(bool fallback) const {
    std::string_view text = Trim(_text);
    // Any text other than the two words gives the fallback: with true only "false" reads as false,
    // and with false only "true" reads as true.
    return EqualsIgnoreCase(text, "true") || (fallback && !EqualsIgnoreCase(text, "false"));
}

// The search starts behind the last hit and wraps around: with 3 members and _next at 2 it looks
// at 2, 0 and 1. Reading members in their written order thus takes one comparison each. Though
// const, a hit changes _next.
const Json& Json::operator[](std::string_view name) const {
    if (!IsObject()) return missing;
    for (size_t i = 0, count = _members.size(); i < count; ++i) {
        size_t at = _next + i < count ? _next + i : _next + i - count;
        if (_members[at].name != name) continue;
        _next = uint32_t(at + 1 < count ? at + 1 : 0);
        return _members[at].value;
    }
    return missing;
}
const Json& Json::operator[](size_t index) const { return index < _members.size() ? _members[index].value : missing; }

// The reference it gives holds until another member is added or removed, since the members lie in
// a vector. The same goes for Add.
Json& Json::Set(std::string_view name, Json value) {
    // Has to come before the lookup, which answers with the missing value for every other kind.
    _kind = Kind::Object;
    Json& old = const_cast<Json&>((*this)[name]);
    // The constness is cast away above, but the shared missing value is never written, because its
    // address is checked first.
    if (&old != &missing) return old = std::move(value);
    return _members.emplace_back(std::string(name), std::move(value)).value;
}
Json& Json::Add(Json value) {
    _kind = Kind::List;
    return _members.emplace_back(std::string(), std::move(value)).value;
}
bool Json::Remove(std::string_view name) {
    // The wrap in operator[] subtracts the count only once, so a _next left beyond a shortened
    // list would lead outside of it.
    _next = 0;
    return IsObject() && std::erase_if(_members, [name](const Member& member) { return member.name == name; }) > 0;
}

// Vectors and colours are lists of their numbers.
static std::span<float> Numbers(const FieldType& type, void* value) {
    // The value is read as that many floats side by side. Quaternions and colours have 4, like
    // Vector4.
    size_t count = type.kind == FieldKind::Vector2 ? 2 : type.kind == FieldKind::Vector3 ? 3 : 4;
    return {static_cast<float*>(value), count};
}

static bool TakesUnknown(const Field& field) { return field.type == &FieldTypeOf<Json>(); }

// The constness is dropped only because the accessors of FieldType take plain pointers; the value
// is just read. A kind without a case gives Kind::None, which a record leaves out.
Json ToJson(const FieldType& type, const void* value) {
    void* place = const_cast<void*>(value);
    switch (type.kind) {
    case FieldKind::Bool: return *static_cast<const bool*>(value);
    case FieldKind::Int:
    case FieldKind::Enum: return *static_cast<const int32_t*>(value);
    case FieldKind::Long: return *static_cast<const int64_t*>(value);
    case FieldKind::Float: return *static_cast<const float*>(value);
    case FieldKind::Double: return *static_cast<const double*>(value);
    case FieldKind::Text: return *static_cast<const std::string*>(value);
    case FieldKind::Vector2:
    case FieldKind::Vector3:
    case FieldKind::Vector4:
    case FieldKind::Quaternion:
    case FieldKind::Color: {
        Json list = Json::List();
        for (float number : Numbers(type, place)) list.Add(number);
        return list;
    }
    case FieldKind::Record: {
        // The members of a Json field are laid beside the declared ones and not nested: x = 1 with
        // a Json field holding {"y":2} gives {"x":1,"y":2}.
        Json object = Json::Object();
        for (const Field& field : type.record(place).fields)
            if (TakesUnknown(field))
                for (auto& [name, unknown] : field.As<Json>(value).Members()) object.Set(name, unknown);
            else if (Json member = ToJson(*field.type, field.In(value)))
                object.Set(field.name, std::move(member));
        return object;
    }
    case FieldKind::List: {
        Json list = Json::List();
        // Every element is added, even one that gives none, so the positions in the list stay the
        // same.
        for (size_t i = 0; i < type.size(value); ++i) list.Add(ToJson(*type.element, type.at(place, i)));
        return list;
    }
    default: return {};
    }
}

void FromJson(const Json& json, const FieldType& type, void* value) {
    // A missing member and a written null both end here, so the value keeps what it had before,
    // such as its default.
    if (!json || json.GetKind() == Json::Kind::Null) return;
    auto read = [&json](auto& number) { TryParse(json.Text(), number); };
    switch (type.kind) {
    case FieldKind::Bool: *static_cast<bool*>(value) = json.Bool(*static_cast<bool*>(value)); break;
    case FieldKind::Int: read(*static_cast<int32_t*>(value)); break;
    case FieldKind::Enum: ParseEnum(*type.enumeration(), json.Text(), *static_cast<int32_t*>(value), true); break;
    case FieldKind::Long: read(*static_cast<int64_t*>(value)); break;
    case FieldKind::Float: read(*static_cast<float*>(value)); break;
    case FieldKind::Double: read(*static_cast<double*>(value)); break;
    // Takes the text of any single value, so 5 gives "5". A list or an object has no text and
    // empties the string.
    case FieldKind::Text: *static_cast<std::string*>(value) = json.Text(); break;
    case FieldKind::Vector2:
    case FieldKind::Vector3:
    case FieldKind::Vector4:
    case FieldKind::Quaternion:
    case FieldKind::Color:
        // Each number is its own fallback: [1, 2] read into a Vector3 changes the first two and
        // leaves the third.
        for (size_t i = 0; float& number : Numbers(type, value)) number = json[i++].Float(number);
        break;
    case FieldKind::Record: {
        const FieldTable& table = type.record(value);
        for (const Field& field : table.fields)
            if (TakesUnknown(field)) {
                // Only names that the table does not declare are collected, so a declared member
                // is not stored twice and cannot come back with an old value when the record is
                // written.
                for (auto& [name, unknown] : json.Members())
                    if (!table.Find(name)) field.As<Json>(value).Set(name, unknown);
            } else
                FromJson(json[field.name], *field.type, field.In(value));
        break;
    }
    case FieldKind::List:
        // Anything but a list leaves the old elements alone. A list replaces them all, and each
        // new element keeps what add gave it wherever its JSON is null or lacks a member.
        if (!json.IsList()) break;
        type.clear(value);
        for (const Json::Member& member : json.Members()) FromJson(member.value, *type.element, type.add(value));
        break;
    default: break;
    }
}

} // namespace Engine
