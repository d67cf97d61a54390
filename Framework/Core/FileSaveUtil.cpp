#include "Framework/Core/FileSaveUtil.h"
#include "Engine/Core/Log.h"
#include "Engine/Platform/Files.h"
#include "Engine/Text/Encoding.h"
#include <algorithm>
#include <set>
#include <stdexcept>

namespace Quorvel {

using namespace Engine;

static std::set<std::string> badFiles; // by path

static void LogFailure(const char* operation, std::string_view error) {
    Log::Error("[FileSaveUtil - " + std::string(operation) + "] " + std::string(error));
}

std::string FileSaveUtil::GetFullPath(const std::string& fileName, bool useEncodeFileName, const char* operation) {
    if (fileName.empty()) {
        Log::Error("[Quorvel.Core.FileSaveUtil." + std::string(operation) + "] 파일명이 비어있습니다.");
        return {};
    }
    std::string stored = useEncodeFileName ? EncodeToBase64(fileName) : fileName;
    if (stored.find_first_of("/\\") == std::string::npos && stored != "." && stored != "..") return Files::PathOf(stored);
    LogFailure(operation, "a file's name must not lead out of the folder: " + stored);
    return {};
}

static void WarnIfEmpty(bool isEmpty) {
    if (isEmpty) Log::Warning("[Quorvel.Core.FileSaveUtil.Save] 저장할 정보가 비어있습니다.");
}
static bool WriteBeside(const std::string& path, std::string_view content) {
    std::string error;
    if (Files::Write(path + ".new", content, &error)) return true;
    LogFailure("Save", error);
    return false;
}
static bool TakePlace(const std::string& path) {
    std::string error;
    if (badFiles.erase(path)) Files::Rename(path, path + ".bad");
    if (Files::Rename(path + ".new", path, &error)) return true;
    LogFailure("Save", error);
    return false;
}

bool FileSaveUtil::Prepare(const std::string& fileName, std::string_view data, bool useEncodeFileName, bool useEncodeData) {
    std::string path = GetFullPath(fileName, useEncodeFileName, "Save");
    if (path.empty()) return false;
    WarnIfEmpty(data.empty());
    return useEncodeData ? WriteBeside(path, EncodeToBase64(data)) : WriteBeside(path, data);
}
bool FileSaveUtil::Replace(const std::string& fileName, bool useEncodeFileName) {
    std::string path = GetFullPath(fileName, useEncodeFileName, "Save");
    return !path.empty() && TakePlace(path);
}
bool FileSaveUtil::Save(const std::string& fileName, std::string_view data, bool useEncodeFileName, bool useEncodeData) {
    return Prepare(fileName, data, useEncodeFileName, useEncodeData) && Replace(fileName, useEncodeFileName);
}

bool FileSaveUtil::SaveBytes(const std::string& fileName, std::optional<std::string_view> data, bool useEncodeFileName) {
    std::string path = GetFullPath(fileName, useEncodeFileName, "Save");
    if (path.empty()) return false;
    WarnIfEmpty(!data);
    return data && WriteBeside(path, *data) && TakePlace(path);
}

std::optional<std::string> FileSaveUtil::LoadBytes(const std::string& fileName, bool useEncodeFileName) {
    std::string path = GetFullPath(fileName, useEncodeFileName, "Load");
    if (path.empty() || !Files::Exists(path)) return {};
    std::string error;
    auto bytes = Files::Read(path, &error);
    if (!bytes) {
        badFiles.insert(path);
        LogFailure("Load", error);
    }
    return bytes;
}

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
        MarkBad(fileName, useEncodeFileName);
        LogFailure("Load", error.what());
        return {};
    }
}

bool FileSaveUtil::Exists(const std::string& fileName, bool useEncodeFileName) {
    std::string path = GetFullPath(fileName, useEncodeFileName, "Exists");
    return !path.empty() && Files::Exists(path);
}

void FileSaveUtil::Delete(const std::string& fileName, bool useEncodeFileName) {
    std::string path = GetFullPath(fileName, useEncodeFileName, "Delete"), error;
    if (!path.empty() && !Files::Delete(path, &error)) LogFailure("Delete", error);
}

bool FileSaveUtil::IsOwn(std::string_view storedName) {
    try { // no other name becomes plain letters
        std::string name = DecodeFromBase64(storedName.substr(0, storedName.find('.')));
        return !name.empty() && std::ranges::all_of(name, [](char c) { return c > ' ' && c <= '~'; });
    } catch (const std::invalid_argument&) {
        return false;
    }
}

void FileSaveUtil::MarkBad(const std::string& fileName, bool useEncodeFileName) {
    badFiles.insert(GetFullPath(fileName, useEncodeFileName, "Load"));
}

} // namespace Quorvel
