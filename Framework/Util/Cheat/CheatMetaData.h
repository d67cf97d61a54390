#pragma once
#include "Engine/Core/Fields.h"
#include <string>
#include <string_view>
#include <vector>

namespace Quorvel::Util::Cheat::MetaData {

using namespace Engine;

// What a developer last gave to a cheat, found by the hash of its group's and its own name.
struct CheatStatusData {
    int32_t GroupCheatHash = 0;
    std::string Status;
    FIELDS(CheatStatusData, void, GroupCheatHash, Status)
};

// How the cheat panel was left: its tab, and the status of every cheat that was ever listed. Kept in a file of its own.
class CheatMetaData {
public:
    static constexpr const char* FILE_PATH = "cheat_metafile.json"; // in the app's private folder

    static CheatMetaData CreateMetaData(); // empty without a readable file
    void SaveMetaData() const;

    int32_t LastSelectGroupIndex() const { return _lastSelectGroupIndex; }
    void SetLastSelectGroupIndex(int32_t index);
    const std::string& GetStatus(std::string_view groupName, std::string_view cheatName);
    void SetStatus(std::string_view groupName, std::string_view cheatName, std::string status);

    static int32_t Hash(std::string_view text); // the same on every machine, since the file is read by it

private:
    CheatStatusData& GetorCreateCheatItemData(std::string_view groupName, std::string_view cheatName);

    int32_t _lastSelectGroupIndex = 0;
    std::vector<CheatStatusData> _cheatStatusDatas;
    FIELDS(CheatMetaData, void, _lastSelectGroupIndex, _cheatStatusDatas)
};

} // namespace Quorvel::Util::Cheat::MetaData
