#pragma once
#include "Engine/Text/Format.h"
#include "Engine/Text/Json.h"
#include "Engine/Text/Text.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Types/Names.h"
#include <memory>
#include <set>

namespace Vantrel {

// Tables, lists and what they hold, as JSON and back. Keys and enumerations are numbers; an empty place in a list is null.
template<class T> Json Pack(const T& value) {
    Json json = ToJson(value);
    if constexpr (requires { value.WriteComputed([](const char*, auto) {}); })
        value.WriteComputed([&json](const char* name, auto computed) { json.Set(name, computed); });
    return json;
}
template<class T> Json Pack(const std::shared_ptr<T>& value) { return value ? Pack(*value) : Json(nullptr); }
template<class T> Json Pack(const std::vector<T>& values) {
    Json list = Json::List();
    for (auto& value : values) list.Add(Pack(value));
    return list;
}
template<class K, class V> Json Pack(const OrderedMap<K, V>& values) {
    Json object = Json::Object();
    for (auto& [key, value] : values)
        if constexpr (std::is_same_v<K, std::string>)
            object.Set(key, Pack(value));
        else
            object.Set(std::to_string(int(key)), Pack(value));
    return object;
}

template<class T> void Unpack(const Json& json, T& value) { FromJson(json, value); }
template<class T> void Unpack(const Json& json, std::shared_ptr<T>& value) {
    value = json.IsObject() ? std::make_shared<T>() : nullptr;
    if (value) Unpack(json, *value);
}
template<class T> void Unpack(const Json& json, std::vector<T>& values) {
    values.clear();
    for (auto& member : json.Members()) Unpack(member.value, values.emplace_back());
}
template<class K, class V> void Unpack(const Json& json, OrderedMap<K, V>& values) {
    values.Clear();
    for (auto& [name, value] : json.Members()) {
        if constexpr (std::is_same_v<K, std::string>)
            Unpack(value, values[name]);
        else if (int32_t key; TryParse(name, key))
            Unpack(value, values[K(key)]);
    }
}

// The JSON object of a record. Naming a member writes it, or reads it back: one list of members serves both.
class SaveNode {
public:
    SaveNode() : _json(Json::Object()), _isLoading(false) {}                   // to be written
    explicit SaveNode(Json json) : _json(std::move(json)), _isLoading(true) {} // to be read

    bool IsLoading() const { return _isLoading; }
    bool IsObject() const { return _json.IsObject(); }
    bool IsBroken() const { return _isBroken; } // something was there and could not be read
    std::string Text() const { return _json.Write(); }

    // Members that nobody asked for come from a newer version of the game, which finds them in the file again.
    Json Unknown() const;
    void Keep(const Json& unknown);

    // A number, a truth value or a member of an enumeration, as text. Not in the file, it becomes what is given here.
    template<class T> void Value(const char* key, T& value, std::type_identity_t<T> ifAbsent = {}) {
        if (!_isLoading)
            _json.Set(key, Write(value));
        else if (auto& json = Get(key))
            Read(json.Text(), value = {});
        else
            value = ifAbsent;
    }
    // A table or a list, as JSON within a text. Not in the file, or unreadable there, it stays as it is.
    template<class T> void Collection(const char* key, T& collection) {
        if (!_isLoading) {
            _json.Set(key, Pack(collection).Write());
        } else if (Json json = ReadCollection(key))
            Unpack(json, collection);
    }

    bool Has(const char* key) const { return bool(Get(key)); }
    const Json& Get(const char* key) const {
        _asked.insert(key);
        return _json[key];
    }
    void Set(const char* key, Json value) { _json.Set(key, std::move(value)); }

private:
    Json ReadCollection(const char* key);

    static std::string Write(bool value) { return value ? "true" : "false"; }
    static std::string Write(int32_t value) { return std::to_string(value); }
    static std::string Write(int64_t value) { return std::to_string(value); }
    static std::string Write(float value) { return ToText(value, "r"); }
    template<Enumeration E> static std::string Write(E value) { return std::to_string(int(value)); }

    static void Read(const std::string& text, bool& value) { value = !text.empty() && !EqualsIgnoreCase(text, "false"); }
    template<class T> static void Read(const std::string& text, T& value) { TryParse(text, value); }
    template<Enumeration E> static void Read(const std::string& text, E& value) {
        int32_t number = 0;
        TryParse(text, number);
        value = E(number);
    }

    Json _json;
    mutable std::set<std::string_view> _asked; // keys are literals
    bool _isLoading;
    bool _isBroken = false;
};

} // namespace Vantrel
