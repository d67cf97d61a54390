/*
 * Loads the panel's last tab and the cheats' statuses from a JSON file, and writes the whole
 * record back after each setter. A status is reached by a hash of group and cheat name; the names
 * themselves are not stored, so renaming either one leaves the old status behind.
 */
#include "Framework/Util/Cheat/CheatMetaData.h"
#include "Engine/Platform/Files.h"
#include "Engine/Text/Encoding.h"
#include "Engine/Text/Json.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"

namespace Quorvel::Util::Cheat::MetaData {

static const LogClassPrinter& Printer() {
    static const LogClassPrinter printer("CheatMetaData", "2266bb");
    return printer;
}

CheatMetaData CheatMetaData::CreateMetaData() {
    CheatMetaData data;
    if (!Files::Exists(FILE_PATH)) return data;
    std::string error;
    auto text = Files::Read(FILE_PATH, &error);
    Json json = text ? Json::Parse(*text, &error) : Json();
    if (json.IsObject())
        FromJson(json, data);
    else
        Printer().Error("CreateMetaData", "Failed to load CheatMetaData: " + error);
    return data;
}

void CheatMetaData::SaveMetaData() const {
    std::string error;
    if (!Files::Write(FILE_PATH, ToJson(*this).Write(true), &error))
        Printer().Error("SaveMetaData", "Failed to save CheatMetaData: " + error);
}

void CheatMetaData::SetLastSelectGroupIndex(int32_t index) {
    _lastSelectGroupIndex = index;
    SaveMetaData();
}

// Even and odd UTF-16 units feed two separate halves, joined at the end; unsigned arithmetic lets
// overflow wrap. For "A" the first half becomes 5381 * 33 ^ 65 = 177636 and the second stays 5381.
// A change here would orphan the statuses already saved.
int32_t CheatMetaData::Hash(std::string_view text) {
    uint32_t hashes[] = {5381, 5381};
    size_t i = 0;
    for (char16_t unit : ToUtf16(text)) {
        uint32_t& hash = hashes[i++ % 2];
        hash = (hash * 33) ^ unit;
    }
    return int32_t(hashes[0] + hashes[1] * 1566083941u);
}

// The reference points into the vector, so the next added entry may invalidate it.
CheatStatusData& CheatMetaData::GetorCreateCheatItemData(std::string_view groupName, std::string_view cheatName) {
    int32_t hash = Hash(std::string(groupName) + "_" + std::string(cheatName));
    for (CheatStatusData& data : _cheatStatusDatas)
        if (data.GroupCheatHash == hash) return data;
    return _cheatStatusDatas.emplace_back(hash);
}

// Asking for an unknown cheat adds an empty entry, which reaches the file only with the next save.
const std::string& CheatMetaData::GetStatus(std::string_view groupName, std::string_view cheatName) {
    return GetorCreateCheatItemData(groupName, cheatName).Status;
}
void CheatMetaData::SetStatus(std::string_view groupName, std::string_view cheatName, std::string status) {
    GetorCreateCheatItemData(groupName, cheatName).Status = std::move(status);
    SaveMetaData();
}

} // namespace Quorvel::Util::Cheat::MetaData
