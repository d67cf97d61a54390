#pragma once
#include "Framework/Util/Extensions/StringExtensions.h"
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Quorvel {

// Small files in the app's private folder, their names and texts made unreadable on request. Nothing is raised: failures are logged, and a
// file that cannot be read is as good as none. A file is replaced whole or not at all; one that could not be read is kept as <name>.bad,
// and of a good one the version before.
class FileSaveUtil {
public:
    static bool Save(const std::string& fileName, std::string_view data, bool useEncodeFileName = true, bool useEncodeData = true);
    static std::string Load(const std::string& fileName, bool useEncodeFileName = true, bool useEncodeData = true);
    static bool SaveBytes(const std::string& fileName, std::optional<std::string_view> data, bool useEncodeFileName = true);
    static std::optional<std::string> LoadBytes(const std::string& fileName, bool useEncodeFileName = true);
    static bool Exists(const std::string& fileName, bool useEncodeFileName = true);
    static void Delete(const std::string& fileName, bool useEncodeFileName = true);
    static bool IsOwn(std::string_view storedName); // a file with an unreadable name from here, or another version of it

    // Files that belong together take their places together, or none does, also when the game is killed meanwhile or the power fails. They
    // do so later, as in Files::Later; those of a try that failed are with the next one.
    struct Content {
        std::string fileName, data;
    };
    static void SaveTogether(const std::vector<Content>& files, std::function<void(bool)> whenDone);
    static bool SaveTogether(const std::vector<Content>& files); // now

    // The version before the last, for a reader to whom the last one makes no sense: a power cut may have torn or emptied it.
    static std::string LoadOlder(const std::string& fileName, bool useEncodeFileName = true, bool useEncodeData = true);
    static void DeleteOlder(); // of all files

    // What was loaded makes no sense to its reader: the next save keeps the file as <name>.bad.
    static void MarkBad(const std::string& fileName, bool useEncodeFileName = true);

private:
    // "" for a refused name. Whoever asks for the full path is about to use the file.
    static std::string StoredPath(const std::string& fileName, bool useEncodeFileName, const char* operation);
    static std::string GetFullPath(const std::string& fileName, bool useEncodeFileName, const char* operation);
};

} // namespace Quorvel
