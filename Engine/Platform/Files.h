#pragma once
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// The app's private folder. Names are relative to it; a full path is taken as it is. Any thread may ask.
// What goes wrong comes back as a sentence in `error`; nothing is logged. One process at a time has the folder.
//
// No frame waits for the disk: what is written while somebody plays goes to one thread by `Later`, in order. All the others wait until that
// has nothing left to do, so that nobody sees yesterday's files.
class Files {
public:
    static const std::string& Folder();                                             // without a "/" at its end
    static bool SetFolder(const std::string& folder, std::string* error = nullptr); // makes it; false when nobody can write there now
    static std::string PathOf(std::string_view name);

    static std::optional<std::string> Read(std::string_view name, std::string* error = nullptr);    // none when missing or unreadable
    static bool Write(std::string_view name, std::string_view bytes, std::string* error = nullptr); // the whole file, or not at all
    struct Content {
        std::string_view name, bytes;
    };
    static bool Write(std::span<const Content> files, std::string* error = nullptr); // each of them so, in this order
    static bool Exists(std::string_view name);
    static bool Delete(std::string_view name, std::string* error = nullptr); // a folder with all in it; what is missing is no error
    static bool Rename(std::string_view from, std::string_view to, std::string* error = nullptr);
    static bool Settle(); // waits until all that was written outlives a power cut; it takes a while
    static std::vector<std::string> List(std::string_view folder = {}); // names in it, sorted; folders end in "/"

    // `work` writes, and says whether it could; `whenDone` hears that in the main thread, in a later frame. Without a thread, as in
    // headless runs and tests, both are called at once, and the same seed gives the same run.
    static void Later(std::function<bool()> work, std::function<void(bool)> whenDone = {});
    static void Finish();                   // waits for all of it, and tells whom it concerns
    static void WriteBehind(bool isBehind); // with a thread or without
};

// Small values by name, kept beside the files. Changes are written at the end of their frame.
class Preferences {
public:
    static int32_t GetInt(std::string_view key, int32_t fallback = 0);
    static std::string GetText(std::string_view key, std::string_view fallback = {});
    static void SetInt(std::string_view key, int32_t value);
    static void SetText(std::string_view key, std::string_view value);
    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
    static void DeleteAll();
    static void Save(); // now, if something has changed
};

} // namespace Engine
