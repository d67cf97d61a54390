/*
 * Answers questions about assets straight from the file system and keeps no state of its own;
 * failures come back as false or as a shorter list.
 */
#include "Engine/Platform/Package.h"
#include <filesystem>
#include <fstream>

namespace Engine {

namespace fs = std::filesystem;

bool Package::Has(const std::string& file) {
    std::error_code error;
    return fs::is_regular_file(file, error);
}

bool Package::Read(const std::string& file, std::string& content) {
    // Opened at its end, so tellg is the size; in binary mode that equals the bytes that read must
    // deliver.
    std::ifstream stream(file, std::ios::binary | std::ios::ate);
    if (!stream) return false;
    content.resize(size_t(stream.tellg()));
    stream.seekg(0);
    return bool(stream.read(content.data(), std::streamsize(content.size())));
}

std::vector<std::string> Package::List(const std::string& folder) {
    std::vector<std::string> files;
    std::error_code error;
    for (fs::recursive_directory_iterator it(folder, error), end; !error && it != end; it.increment(error))
        if (it->is_regular_file(error)) files.push_back(it->path().generic_string());
    return files;
}

} // namespace Engine
