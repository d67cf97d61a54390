/*
 * Reads collections that are stored as JSON within a text, and carries members that the reader did
 * not ask for over to the next file.
 */
#include "Game/SaveData/SaveNode.h"

namespace Vantrel {

Json SaveNode::ReadCollection(const char* key) {
    const std::string& text = Get(key).Text();
    if (text.empty()) return {};
    Json json = Json::Parse(text);
    if (json.IsObject() || json.IsList()) return json;
    // Text such as "12" parses but is no table or list; the caller's collection then stays
    // unchanged.
    _isBroken = true;
    return {};
}

// Call it after the members were read: until then, every key counts as unknown.
Json SaveNode::Unknown() const {
    Json unknown = Json::Object();
    for (auto& [name, value] : _json.Members())
        if (!_asked.contains(name)) unknown.Set(name, value);
    return unknown;
}
void SaveNode::Keep(const Json& unknown) {
    for (auto& [name, value] : unknown.Members())
        if (!_json.Has(name)) _json.Set(name, value);
}

} // namespace Vantrel
