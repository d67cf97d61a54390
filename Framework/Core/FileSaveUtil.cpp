/*
 * Saves and loads files so that a save cut short leaves an earlier content to fall back on. New
 * content is written beside the file, the present file moves to the older folder, and only then
 * does the new one take the name; loading turns to the older copy if the name is vacant.
 * SaveTogether queues several files, which WriteWaiting later writes as one group with a list of
 * their names. GetFullPath and WriteGroup first finish a group that was interrupted.
 */
#include "Framework/Core/FileSaveUtil.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Platform/Files.h"
#include "Engine/Text/Encoding.h"
#include "Engine/Text/Text.h"
#include <algorithm>
#include <cstdio>
#include <deque>
#include <map>
#include <mutex>
#include <set>
#include <stdexcept>

namespace Quorvel {

using namespace Engine;

static constexpr std::string_view OlderFolder = ".older"; // Files::List passes over it
static constexpr std::string_view GroupFile = ".group";   // the files that are about to take their places together, while they do
static RunValue<std::set<std::string>> badFiles;          // by path

// Contents by path that are to take their places together. A slow disk finds those of several saves here, and takes them all at once.
static std::map<std::string, std::string> waiting;
// Guards the map between callers that add to it and WriteWaiting, which is handed to Files::Later.
static std::mutex waitingMutex;

// The defaults are evaluated at the call, so the log names the place that reported the failure.
static void LogFailure(const char* operation, std::string_view error, const char* file = __builtin_FILE(), int line = __builtin_LINE()) {
    Log::Error({Format("[FileSaveUtil - {0}] {1}\n\n{2}:{3}", operation, error, file, line), file, line});
}

static void FinishGroup();

// Tests the name after encoding, since that form becomes the path. An empty result means refused,
// and callers must check for it.
std::string FileSaveUtil::StoredPath(const std::string& fileName, bool useEncodeFileName, const char* operation) {
    if (fileName.empty()) {
        Log::Error("[Quorvel.Core.FileSaveUtil." + std::string(operation) + "] 파일명이 비어있습니다.");
        return {};
    }
    std::string stored = useEncodeFileName ? EncodeToBase64(fileName) : fileName;
    if (stored.find_first_of("/\\") == std::string::npos && stored != "." && stored != "..") return Files::PathOf(stored);
    LogFailure(operation, "a file's name must not lead out of the folder: " + stored);
    return {};
}
std::string FileSaveUtil::GetFullPath(const std::string& fileName, bool useEncodeFileName, const char* operation) {
    FinishGroup();
    return StoredPath(fileName, useEncodeFileName, operation);
}

static std::string OlderOf(const std::string& path) { return Files::PathOf(OlderFolder) + path.substr(path.rfind('/')); }
static void WarnIfEmpty(bool isEmpty) {
    if (isEmpty) Log::Warning("[Quorvel.Core.FileSaveUtil.Save] 저장할 정보가 비어있습니다.");
}
// The present file stays untouched until the whole new content has been written.
static bool WriteBeside(const std::string& path, std::string_view content) {
    std::string error;
    if (Files::Write(path + ".new", content, &error)) return true;
    LogFailure("Save", error);
    return false;
}
static bool TakePlace(const std::string& path) {
    std::string error;
    // A file marked bad goes to .bad, so it doesn't replace the good copy in the older folder;
    // erasing the mark makes this happen once. The result is not checked, as a first save has no
    // file to move.
    Files::Rename(path, badFiles->erase(path) ? path + ".bad" : OlderOf(path));
    if (Files::Rename(path + ".new", path, &error)) return true;
    LogFailure("Save", error);
    return false;
}

// A game that was killed while a group took its places leaves some of it beside them still, and the list of all.
static void FinishGroup() {
    if (!Files::Exists(GroupFile)) return;
    for (auto& name : Split(Files::Read(GroupFile).value_or(""), '\n')) // whatever else lies there goes, or nothing could be saved
        if (std::string path = Files::PathOf(name); !name.empty() && Files::Exists(path + ".new")) TakePlace(path);
    Files::Delete(GroupFile);
}

bool FileSaveUtil::Save(const std::string& fileName, std::string_view data, bool useEncodeFileName, bool useEncodeData) {
    std::string path = GetFullPath(fileName, useEncodeFileName, "Save");
    if (path.empty()) return false;
    WarnIfEmpty(data.empty());
    return WriteBeside(path, useEncodeData ? EncodeToBase64(data) : std::string(data)) && TakePlace(path);
}

static bool WriteGroup(const std::map<std::string, std::string>& files) {
    FinishGroup();
    std::deque<std::string> texts; // that stay where they are
    std::vector<Files::Content> beside;
    std::string group, error;
    for (auto& [path, text] : files) {
        beside.push_back({texts.emplace_back(path + ".new"), texts.emplace_back(EncodeToBase64(text))});
        group += path.substr(path.rfind('/') + 1) + "\n";
    }
    // One file needs no list, as there are no others it must match.
    if (files.size() > 1) beside.push_back({GroupFile, group}); // the last one: all the others are there
    if (!Files::Write(beside, &error)) {
        LogFailure("Save", error);
        for (auto& file : beside) std::remove(Files::PathOf(file.name).c_str()); // the next try may need the room
        return false;
    }
    bool isInPlace = true;
    for (auto& [path, text] : files) isInPlace &= TakePlace(path);
    Files::Delete(GroupFile);
    return isInPlace;
}
static bool WriteWaiting() {
    std::map<std::string, std::string> files;
    {
        std::lock_guard lock(waitingMutex);
        // Takes the whole map and releases the lock, so callers can queue more while the disk is
        // busy.
        files.swap(waiting);
    }
    if (files.empty() || WriteGroup(files)) return true; // none: they went along with an earlier group
    std::lock_guard lock(waitingMutex);
    // Merge keeps the entries already there: if a path was queued again during the failed write,
    // its new text stays and the old one is dropped with the local map.
    waiting.merge(files); // what has come meanwhile is newer
    return false;
}
void FileSaveUtil::SaveTogether(const std::vector<Content>& files, std::function<void(bool)> whenDone) {
    {
        std::lock_guard lock(waitingMutex);
        // A refused name is left out and the others still go. For a path given twice, the later
        // text wins.
        for (auto& file : files)
            if (std::string path = StoredPath(file.fileName, true, "Save"); !path.empty()) waiting[path] = file.data;
    }
    Files::Later(&WriteWaiting, std::move(whenDone));
}
bool FileSaveUtil::SaveTogether(const std::vector<Content>& files) {
    bool isSaved = false;
    SaveTogether(files, [&isSaved](bool isDone) { isSaved = isDone; });
    // The callback writes to a local variable, so it must have run before this method returns.
    Files::Finish();
    return isSaved;
}

bool FileSaveUtil::SaveBytes(const std::string& fileName, std::optional<std::string_view> data, bool useEncodeFileName) {
    std::string path = GetFullPath(fileName, useEncodeFileName, "Save");
    if (path.empty()) return false;
    WarnIfEmpty(!data);
    // No data at all fails, but an empty view is valid content and is written.
    return data && WriteBeside(path, *data) && TakePlace(path);
}

std::optional<std::string> FileSaveUtil::LoadBytes(const std::string& fileName, bool useEncodeFileName) {
    std::string path = GetFullPath(fileName, useEncodeFileName, "Load");
    if (path.empty()) return {};
    if (!Files::Exists(path)) path = OlderOf(path); // the last save may have ended between its two names
    if (!Files::Exists(path)) return {};
    std::string error;
    auto bytes = Files::Read(path, &error);
    if (!bytes) {
        // The mark sends this file to .bad at the next save.
        badFiles->insert(path);
        LogFailure("Load", error);
    }
    return bytes;
}

// Removes a UTF-8 byte order mark, or converts little-endian UTF-16 that is announced by its own
// mark; other bytes pass unchanged.
static std::string TextOf(std::string bytes) {
    if (bytes.starts_with("\xEF\xBB\xBF")) return bytes.substr(3);
    if (bytes.starts_with("\xFF\xFE")) return FromUtf16Bytes(std::string_view(bytes).substr(2));
    return bytes;
}

std::string FileSaveUtil::Load(const std::string& fileName, bool useEncodeFileName, bool useEncodeData) {
    auto bytes = LoadBytes(fileName, useEncodeFileName);
    if (!bytes) return {};
    std::string text = TextOf(std::move(*bytes));
    if (!useEncodeData) return text;
    try {
        return DecodeFromBase64(text);
    } catch (const std::exception& error) {
        // Readable bytes that don't decode count as bad too. The caller gets the same empty string
        // as for a missing file.
        MarkBad(fileName, useEncodeFileName);
        LogFailure("Load", error.what());
        return {};
    }
}

std::string FileSaveUtil::LoadOlder(const std::string& fileName, bool useEncodeFileName, bool useEncodeData) {
    std::string path = GetFullPath(fileName, useEncodeFileName, "Load");
    // Goes straight to the older copy. Failures give an empty string without a log or a mark, so
    // the current file's state is unaffected.
    std::string text = path.empty() ? path : TextOf(Files::Read(OlderOf(path)).value_or(""));
    try {
        return useEncodeData ? DecodeFromBase64(text) : text;
    } catch (const std::exception&) {
        return {};
    }
}
void FileSaveUtil::DeleteOlder() {
    Files::Delete(OlderFolder);
    std::lock_guard lock(waitingMutex);
    // Drops queued saves that have not been picked up yet, along with the older copies.
    waiting.clear();
}

bool FileSaveUtil::Exists(const std::string& fileName, bool useEncodeFileName) {
    std::string path = GetFullPath(fileName, useEncodeFileName, "Exists");
    // Counts the older copy as well, to agree with what LoadBytes can find.
    return !path.empty() && (Files::Exists(path) || Files::Exists(OlderOf(path)));
}

void FileSaveUtil::Delete(const std::string& fileName, bool useEncodeFileName) {
    std::string path = GetFullPath(fileName, useEncodeFileName, "Delete"), error;
    if (path.empty()) return;
    // Both copies must go, or the next load would bring the older one back. If the first delete
    // fails, the second isn't tried.
    if (!Files::Delete(path, &error) || !Files::Delete(OlderOf(path), &error)) LogFailure("Delete", error);
}

bool FileSaveUtil::IsOwn(std::string_view storedName) {
    try { // no other name becomes plain letters
        // Cuts at the first dot, so side files are judged by their stem: YWJj.new becomes YWJj,
        // decodes to abc and counts as own. A decoded name with a space does not.
        std::string name = DecodeFromBase64(storedName.substr(0, storedName.find('.')));
        return !name.empty() && std::ranges::all_of(name, [](char c) { return c > ' ' && c <= '~'; });
    } catch (const std::invalid_argument&) {
        return false;
    }
}

void FileSaveUtil::MarkBad(const std::string& fileName, bool useEncodeFileName) {
    badFiles->insert(GetFullPath(fileName, useEncodeFileName, "Load"));
}

} // namespace Quorvel
