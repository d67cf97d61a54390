/*
 * Reads and writes the files of one folder, which is locked against other processes, and keeps
 * small preferences in a JSON file there. The functions that touch files first wait for the
 * Writer, so they see what was handed over for later. Write puts new bytes beside the old file and
 * renames them into place. Preferences live in memory, are read again when the folder changes, and
 * go out through Files::Later from the frame's writing step, or at once through Save.
 */
#include "Engine/Platform/Files.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Writer.h"
#include "Engine/Text/Json.h"
#include <algorithm>
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace Engine {

namespace fs = std::filesystem;

static std::string folder = ".";

// Takes its reason from errno, so it has to be called before anything else can change that. It
// returns false so that callers can fail in one line.
static bool Fail(std::string* error, std::string_view what, std::string_view file) {
    if (error) *error = std::string(what) + " " + std::string(file) + ": " + std::strerror(errno);
    return false;
}

// Two games with the same files would undo what the other has done: each writes all it knows when it ends. The lock goes with the
// process, however that ends. Where the file system knows none, there is none. Who closes the game and opens it again at once waits until
// the earlier one has saved.
static bool Lock(const std::string& path) {
    // The open file is the lock: closing it lets the folder go. O_CLOEXEC keeps started programs
    // from holding it on.
    static int locked = -1;
    constexpr int patience = 300; // hundredths of a second
    int file = open((path + "/.lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // Waits only while another holds the lock, 300 times 10 ms, so 3 seconds. Any other failure
    // ends the loop and counts as success without a lock.
    for (int waited = 0; file >= 0 && flock(file, LOCK_EX | LOCK_NB) && errno == EWOULDBLOCK; ++waited) {
        if (waited == patience) {
            close(file);
            return false;
        }
        usleep(10'000);
    }
    // The old folder is let go only when the new one is held, so a refused change leaves the old
    // lock in place.
    if (locked >= 0) close(locked);
    locked = file;
    return true;
}

const std::string& Files::Folder() { return folder; }
bool Files::SetFolder(const std::string& newFolder, std::string* error) {
    // What is still to be written belongs to the old folder and must get there before the name
    // changes.
    Writer::Wait();
    std::error_code code, ignored;
    fs::create_directories(newFolder, code);
    // Whether the folder is there decides, not whether it had to be made. Its error code goes into
    // errno, where Fail looks for it.
    if (!fs::is_directory(newFolder, ignored)) {
        errno = code.value();
        return Fail(error, "Cannot make the folder", newFolder);
    }
    if (access(newFolder.c_str(), R_OK | W_OK | X_OK)) return Fail(error, "Cannot read and write in the folder", newFolder);
    std::string path = fs::canonical(newFolder, code).string();
    // The same folder must not be locked again: flock through a second opening conflicts with the
    // first even within one process, and the game would wait for itself. The initial "." never
    // equals a canonical path, so the first call always locks.
    if (path == folder) return true;
    if (!Lock(path)) {
        if (error) *error = "The game is already open with the files in " + path + ".";
        return false;
    }
    folder = path;
    return true;
}
std::string Files::PathOf(std::string_view name) {
    return name.starts_with('/') ? std::string(name) : name.empty() ? folder : folder + "/" + std::string(name);
}

std::optional<std::string> Files::Read(std::string_view name, std::string* error) {
    Writer::Wait();
    std::string path = PathOf(name), content;
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat info {};
    bool isRead = file >= 0 && fstat(file, &info) == 0;
    if (isRead) content.resize(size_t(info.st_size));
    // One read may bring less than was asked for, so it goes on until all is there. If the file
    // has become shorter, say 60 bytes instead of 100, the read of 0 cuts the content to 60 and
    // ends the loop.
    for (size_t done = 0; isRead && done < content.size();) {
        ssize_t count = read(file, content.data() + done, content.size() - done);
        if (count == 0) content.resize(done);
        isRead = count >= 0;
        done += size_t(std::max<ssize_t>(count, 0));
    }
    // Before the close, which could overwrite errno.
    if (!isRead) Fail(error, "Cannot read", path);
    if (file >= 0) close(file);
    return isRead ? std::optional(std::move(content)) : std::nullopt;
}

// What a power cut leaves of a file that takes its place before its bytes are on the disk is an empty one.
bool Files::Write(std::span<const Content> files, std::string* error) {
    Writer::Wait();
    struct Fresh {
        std::string path;
        int file;
        std::string Name() const { return path + ".new"; }
    };
    std::vector<Fresh> all;
    // Each round sets this before it can fail, and all_of stops at the first failure, so the error
    // names the right file.
    std::string current; // whose turn it is
    auto write = [&](const Content& content) {
        Fresh& fresh = all.emplace_back(PathOf(content.name), -1);
        current = fresh.path;
        std::error_code code;
        fs::create_directories(fs::path(fresh.path).parent_path(), code);
        fresh.file = open(fresh.Name().c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
        std::string_view rest = content.bytes;
        // A write may take only a part of the bytes; the rest is tried again.
        for (ssize_t count; fresh.file >= 0 && !rest.empty(); rest.remove_prefix(size_t(count)))
            if ((count = ::write(fresh.file, rest.data(), rest.size())) <= 0) return false;
        return fresh.file >= 0;
    };
    auto settle = [&](Fresh& fresh) { // the disk takes several at once as quickly as one
        current = fresh.path;
        bool isSafe = fdatasync(fresh.file) == 0;
        // The -1 keeps the cleaning up below from closing the file a second time.
        return close(std::exchange(fresh.file, -1)) == 0 && isSafe;
    };
    auto takePlace = [&](const Fresh& fresh) { return rename(fresh.Name().c_str(), (current = fresh.path).c_str()) == 0; };
    if (std::ranges::all_of(files, write) && std::ranges::all_of(all, settle) && std::ranges::all_of(all, takePlace)) return true;
    Fail(error, "Cannot write", current);
    // Removes what is left of the ".new" files. Those that were already renamed have none any more
    // and stay in place with their new content.
    for (const Fresh& fresh : all) {
        if (fresh.file >= 0) close(fresh.file);
        unlink(fresh.Name().c_str());
    }
    return false;
}
bool Files::Write(std::string_view name, std::string_view bytes, std::string* error) {
    Content content{name, bytes};
    return Write({&content, 1}, error);
}

bool Files::Exists(std::string_view name) {
    Writer::Wait();
    return access(PathOf(name).c_str(), F_OK) == 0;
}
bool Files::Delete(std::string_view name, std::string* error) {
    Writer::Wait();
    std::error_code code;
    fs::remove_all(PathOf(name), code);
    errno = code.value();
    return !code || Fail(error, "Cannot delete", PathOf(name));
}
bool Files::Rename(std::string_view from, std::string_view to, std::string* error) {
    Writer::Wait();
    std::string path = PathOf(to);
    std::error_code code;
    fs::create_directories(fs::path(path).parent_path(), code);
    return rename(PathOf(from).c_str(), path.c_str()) == 0 || Fail(error, "Cannot rename", PathOf(from));
}
// Write brings the bytes to the disk but not the renaming, which is an entry of the folder;
// syncing the folder does that.
bool Files::Settle() { // of each file only its new name may still be missing there
    Writer::Wait();
    int place = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    bool isSafe = place >= 0 && fsync(place) == 0;
    if (place >= 0) close(place);
    return isSafe;
}
std::vector<std::string> Files::List(std::string_view name) {
    Writer::Wait();
    std::vector<std::string> names;
    std::error_code code;
    // For a missing folder the iterator is at its end from the start, and the list is empty.
    for (const fs::directory_entry& entry : fs::directory_iterator(PathOf(name), code)) {
        std::string file = entry.path().filename().string();
        if (!file.starts_with('.')) names.push_back(entry.is_directory(code) ? file + "/" : file);
    }
    std::ranges::sort(names);
    return names;
}

// The preferences' file is hidden from List, as a phone keeps them apart from the app's files.
static constexpr std::string_view PreferencesFile = ".preferences.json";
static struct {
    Json values;
    std::string folder; // for which they were read
    bool isChanged = false;
    int32_t nextTry = 0; // the frame of the next one, after a failure
} preferences;

// The mark is taken off before writing, so a change made meanwhile sets it again and is written
// next time. The text is made here, so the writing thread never touches the values.
static void WriteChanges() {
    if (!std::exchange(preferences.isChanged, false)) return;
    auto write = [text = preferences.values.Write(true)] {
        std::string error;
        bool isWritten = Files::Write(PreferencesFile, text, &error);
        if (!isWritten) Log::Error(error);
        return isWritten;
    };
    Files::Later(write, [](bool isWritten) {
        if (isWritten) return;
        // Marked again, so nothing is lost; the frame step waits 600 frames before it tries again,
        // while Save doesn't wait.
        preferences.isChanged = true;
        preferences.nextTry = Time::FrameCount() + 600; // the disk may have room again
    });
}

// All access to the preferences goes through here, and the comparison of folders is what triggers
// reading. A missing or broken file gives an empty object.
static Json& Values() {
    if (preferences.folder != Files::Folder()) {
        preferences.folder = Files::Folder();
        preferences.values = Json::Parse(Files::Read(PreferencesFile).value_or(""));
        if (!preferences.values.IsObject()) preferences.values = Json::Object();
        preferences.isChanged = false;
        // The steps are added once, however often the folder changes.
        static bool isListening = [] {
            Steps().writing.Add([] {
                if (Time::FrameCount() >= preferences.nextTry) WriteChanges();
            });
            AtShutdown([] {
                // Saving comes first, as it needs the values. The reset also empties the folder's
                // name, so the next access reads the file again.
                Preferences::Save();
                preferences = {};
            });
            return true;
        }();
        (void)isListening;
    }
    return preferences.values;
}
static void Change(std::string_view key, Json value) {
    const Json& old = Values()[key];
    // Setting what is already there causes no writing. The kind is compared too, so the number 5
    // and the text "5" count as different.
    if (old && old.GetKind() == value.GetKind() && old.Text() == value.Text()) return;
    Values().Set(key, std::move(value));
    preferences.isChanged = true;
}

int32_t Preferences::GetInt(std::string_view key, int32_t fallback) { return Values()[key].Int(fallback); }
std::string Preferences::GetText(std::string_view key, std::string_view fallback) {
    const Json& value = Values()[key];
    return value ? value.Text() : std::string(fallback);
}
void Preferences::SetInt(std::string_view key, int32_t value) { Change(key, value); }
void Preferences::SetText(std::string_view key, std::string_view value) { Change(key, value); }
bool Preferences::Has(std::string_view key) { return Values().Has(key); }
// With |= a key that wasn't there doesn't wipe out the mark of an earlier change.
void Preferences::Delete(std::string_view key) { preferences.isChanged |= Values().Remove(key); }
void Preferences::DeleteAll() {
    preferences.isChanged |= Values().Size() > 0;
    Values() = Json::Object();
}
void Preferences::Save() {
    WriteChanges();
    Files::Finish();
}

} // namespace Engine
