// Models TEXT... into FOLDER: carves all models of the texts, one file each. What has not changed stays as it is.
#include "Tools/Models/Library.h"
#include <atomic>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <mutex>
#include <set>
#include <thread>

using namespace Engine;
namespace fs = std::filesystem;

// Gives the first bytes of a file, at most as many as asked for. A path that does not exist has
// size 0 here, so the result is an empty text and no error.
static std::string ReadFile(const fs::path& path, size_t most = SIZE_MAX) {
    std::ifstream file(path, std::ios::binary);
    std::string text(std::min<size_t>(most, fs::exists(path) ? fs::file_size(path) : 0), 0);
    file.read(text.data(), std::streamsize(text.size()));
    return text;
}

// A model file must begin with the eight bytes of its source hash, for this compares them as they
// lie in memory. A missing or shorter file fails the size test and counts as changed.
static bool IsCurrent(const fs::path& path, uint64_t source) {
    std::string head = ReadFile(path, sizeof source);
    return head.size() == sizeof source && !memcmp(head.data(), &source, sizeof source);
}

int main(int count, char** words) {
    Library library;
    int i = 1;
    for (; i < count && std::string_view(words[i]) != "into"; ++i) library.Read(words[i]);
    if (i + 1 >= count) Library::Fail("usage", "Models TEXT... into FOLDER");
    fs::path folder = words[i + 1];
    fs::create_directories(folder);

    // What changed, and what that is made of, by how deep it is nested.
    std::map<std::string, int> depth;
    // Records a model and, through the recursion, what it is made of, even if those files are
    // current, since Carve wants their carvings at hand. If A uses B and B uses C, then C gets 0,
    // B 1 and A 2.
    auto need = [&](auto&& self, const std::string& name) -> int {
        auto text = library.Texts().find(name);
        if (text == library.Texts().end()) return 0;
        int deepest = 0;
        for (const std::string& used : text->second.uses) deepest = std::max(deepest, self(self, used) + 1);
        return depth[name] = deepest;
    };
    std::string names;
    std::set<std::string> files{"Models.txt"};
    for (auto& [name, text] : library.Texts()) {
        names += name + '\n';
        files.insert(name + ".model");
        if (!IsCurrent(folder / (name + ".model"), library.Hash(name))) need(need, name);
    }
    // The folder belongs to this tool: a model taken out of the texts loses its file here.
    for (auto& entry : fs::directory_iterator(folder))
        if (!files.contains(entry.path().filename())) fs::remove(entry.path());

    std::map<std::string, Carving> carved;
    // A model uses carvings of lower levels, so these must be finished first. While the threads
    // run they just read the map; it grows after the join.
    for (int level = 0; !depth.empty(); ++level) {
        std::vector<std::string> todo;
        for (auto& [name, at] : depth)
            if (at == level) todo.push_back(name);
        std::vector<Carving> made(todo.size());
        std::atomic<size_t> next = 0;
        auto work = [&] {
            // The atomic counter hands an index to one thread, and the slots exist beforehand, so
            // no lock is needed.
            for (size_t k; (k = next++) < todo.size();) {
                made[k] = library.Carve(todo[k], carved);
                ModelFile file = made[k].ToFile();
                file.source = library.Hash(todo[k]);
                Bytes bytes;
                file.Describe(bytes);
                std::ofstream(folder / (todo[k] + ".model"), std::ios::binary) << bytes.Written();
            }
        };
        std::vector<std::thread> threads;
        for (unsigned k = 0; k < std::max(1u, std::thread::hardware_concurrency()); ++k) threads.emplace_back(work);
        for (std::thread& thread : threads) thread.join();
        for (size_t k = 0; k < todo.size(); ++k) {
            carved.emplace(todo[k], std::move(made[k]));
            depth.erase(todo[k]);
        }
    }
    std::ofstream(folder / "Models.txt") << names;
}
