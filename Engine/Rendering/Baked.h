#pragma once
#include "Engine/Resources/Resources.h"
#include "Engine/Text/Bytes.h"

namespace Engine {

// Reads what the build made of a text. False when it is missing or damaged.
template<class File> bool ReadBaked(const std::string& path, const char* ending, File& file) {
    std::string content, found = Resources::FindFile(path, {ending});
    if (found.empty() || !Resources::ReadFile(found, content)) return false;
    Bytes bytes(content);
    file.Describe(bytes);
    return bytes.IsWhole();
}

} // namespace Engine
