#include "Game/SaveData/SaveNode.h"

namespace Vantrel {

Json SaveNode::ReadCollection(const char* key) {
    const std::string& text = _json[key].Text();
    if (text.empty()) return {};
    Json json = Json::Parse(text);
    if (json.IsObject() || json.IsList()) return json;
    _isBroken = true;
    return {};
}

} // namespace Vantrel
