#pragma once
#include "Engine/Core/Fields.h"
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// A JSON value with its members in the order in which they were written. Reading never fails: what is missing is a value that tests
// false, has no text and no members. Every single value can be read through its text, whether it was quoted or not.
class Json {
public:
    enum class Kind : uint8_t { None, Null, Bool, Number, Text, List, Object };
    struct Member;

    Json();
    Json(std::nullptr_t);
    Json(bool value);
    Json(int32_t value);
    Json(int64_t value);
    Json(float value); // the shortest text that reads back
    Json(double value);
    Json(std::string text);
    Json(std::string_view text);
    Json(const char* text);
    static Json List();
    static Json Object();

    static Json Parse(std::string_view text, std::string* error = nullptr); // none when it is broken
    std::string Write(bool isIndented = false) const;

    Kind GetKind() const { return _kind; }
    explicit operator bool() const { return _kind != Kind::None; }
    bool IsObject() const { return _kind == Kind::Object; }
    bool IsList() const { return _kind == Kind::List; }

    // Single values
    const std::string& Text() const { return _text; } // null reads "null"; lists and objects have none
    int32_t Int(int32_t fallback = 0) const;
    int64_t Long(int64_t fallback = 0) const;
    float Float(float fallback = 0) const;
    double Double(double fallback = 0) const;
    bool Bool(bool fallback = false) const; // "true" and "false" in any case

    // Lists and objects
    size_t Size() const;
    std::span<const Member> Members() const&;           // of a list too: their names are empty
    std::span<const Member> Members() const&& = delete; // they would be gone before the first is read
    const Json& operator[](std::string_view name) const;
    const Json& operator[](const char* name) const { return (*this)[std::string_view(name)]; }
    const Json& operator[](size_t index) const;
    bool Has(std::string_view name) const { return bool((*this)[name]); }
    Json& Set(std::string_view name, Json value); // a member that is there keeps its place; gives the value in its place
    Json& Add(Json value);                        // to a list
    bool Remove(std::string_view name);

private:
    friend struct JsonReader;
    Json(Kind kind, std::string text);
    void WriteTo(std::string& text, int indent) const;

    Kind _kind = Kind::None;
    mutable uint32_t _next = 0; // whoever reads members mostly goes on with the next one
    std::string _text;
    std::vector<Member> _members;
};

struct Json::Member {
    std::string name;
    Json value;
};
inline std::span<const Json::Member> Json::Members() const& { return _members; }
inline size_t Json::Size() const { return _members.size(); }

// Records by their fields: names as declared, enumerations as numbers, what Fields.h does not know is left out.
// Reading leaves alone what is missing, and ignores what is unknown, unless the record has a field of type Json: that takes it, and gives
// it back when the record is written. So an older version of the game loses nothing of what a newer one has saved.
Json ToJson(const FieldType& type, const void* value);
void FromJson(const Json& json, const FieldType& type, void* value);
template<class T> Json ToJson(const T& value) { return ToJson(FieldTypeOf<T>(), &value); }
template<class T> void FromJson(const Json& json, T& value) { FromJson(json, FieldTypeOf<T>(), &value); }

} // namespace Engine
