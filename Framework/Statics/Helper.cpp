#include "Framework/Statics/Helper.h"
#include "Engine/Core/Log.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Text/Format.h"

namespace Quorvel::Statics {

static bool ReadText(const std::string& path, std::string& text) {
    auto* asset = Resources::Load<TextAsset>(path);
    if (!asset) return false;
    text = std::move(asset->text);
    Resources::Unload(asset); // each is read once
    return true;
}

void Helper::Load(const LoadingListener& callback) {
    bool isSuccess = LoadFromResources();
    if (callback) callback(isSuccess);
}

bool Helper::LoadFromResources() {
    std::string text;
    if (!ReadText("text/statics/versions", text)) return false;
    _staticVersionSet = Json::Parse(text);
    if (!_staticVersionSet.IsObject()) {
        Log::Error("The tables' manifest cannot be read");
        return false;
    }
    for (const Json::Member& table : _staticVersionSet.Members())
        if (LoadData(table.name, table.value.Int(), text)) _parser->ParseStatic(table.name, text);
    return true;
}

bool Helper::LoadData(std::string_view fileName, int version, std::string& loadedString) {
    return ReadText(Format("text/statics/{0}_{1}", fileName, version), loadedString);
}

} // namespace Quorvel::Statics
