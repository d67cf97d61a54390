/*
 * Loads the design tables listed in a manifest and hands each one's text to the parser, which Init
 * must have set before. LoadFromResources uses only what ships with the build. Co_LoadFromServer
 * takes versions from the server's manifest, prefers a shipped file of that version, and downloads
 * the rest table by table.
 */
#include "Framework/Statics/Helper.h"
#include "Engine/Core/Log.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Http.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Text/Format.h"
#include "Framework/BuildTools/BuildSetting.h"

namespace Quorvel::Statics {

// On failure text keeps its former content.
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

std::string Helper::URL() { return BuildTools::BuildSetting::FIREBASE_URL() + "/" + BuildTools::BuildSetting::CODE(); }

Routine Helper::Co_LoadFromServer(LoadingListener callback) {
    auto answer = Http::Send({.address = URL() + "/versions.json"});
    co_await Until([answer] { return answer->isDone; });
    Json versions = answer->IsSuccess() ? Json::Parse(answer->body) : Json();
    std::string text;
    // Without a usable manifest from the server, everything is read from the shipped files and
    // that result is reported.
    if (!versions.IsObject() || !ReadText("text/statics/versions", text)) {
        bool isSuccess = LoadFromResources();
        if (callback) callback(isSuccess);
        co_return;
    }
    _staticVersionSet = versions;
    Files::Write("versions.txt", answer->body);
    Log::Info("path " + Files::PathOf("versions.txt"));

    bool isComplete = true;
    const Json shipped = Json::Parse(text);
    for (const Json::Member& table : shipped.Members()) {
        // A table the server does not name keeps its shipped version. If 3 ships and the server
        // says 5, the file ending in _5 is tried first, then the download, and last the file
        // ending in _3.
        int version = versions.Has(table.name) ? versions[table.name].Int() : table.value.Int();
        if (!LoadData(table.name, version, text)) {
            answer = Http::Send({.address = URL() + "/" + table.name + "/data.json"});
            co_await Until([answer] { return answer->isDone; });
            text = answer->body;
            Json rows = answer->IsSuccess() ? Json::Parse(text) : Json();
            // A list needs the header and at least one row; anything less counts as not delivered.
            if (!rows.IsList() || rows.Size() < 2) {
                isComplete = false;
                LoadData(table.name, table.value.Int(), text);
            }
        }
        _parser->ParseStatic(table.name, text);
    }
    if (callback) callback(isComplete);
}

bool Helper::LoadData(std::string_view fileName, int version, std::string& loadedString) {
    return ReadText(Format("text/statics/{0}_{1}", fileName, version), loadedString);
}

} // namespace Quorvel::Statics
