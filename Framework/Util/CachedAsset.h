/*
 * Loads an asset on the first request and hands out the kept reference afterwards. Get fills the
 * map, the Caching methods run it ahead of time, and Remove and Clear take entries out again. A
 * failed load isn't stored, so the next Get for that path tries again.
 */
#pragma once
#include "Engine/Core/Log.h"
#include "Engine/Resources/Resources.h"
#include <string>
#include <unordered_map>
#include <vector>

namespace Quorvel {

// Assets of one class, or templates, that stay loaded until they are removed. Each miss is an error line.
template<class T> class CachedAsset {
public:
    // Read at each load but not part of the key: with UI here, Icon loads UI/Icon and is kept as
    // Icon. Changing it later leaves the entries as they are.
    std::string PathBase; // the folder in which the paths begin

    CachedAsset() = default;
    explicit CachedAsset(std::string pathBase) : PathBase(std::move(pathBase)) {}

    bool IsCached(const std::string& path) const { return _assets.contains(path); }
    T* Get(const std::string& path) {
        if (path.empty()) {
            Engine::Log::Error("Get : " + path + "가 Empty 입니다.");
            return nullptr;
        }
        // An entry whose reference has become empty counts as a miss and is loaded again.
        if (auto found = _assets.find(path); found != _assets.end() && found->second) return found->second.Get();
        std::string fullPath = PathBase.empty() ? path : PathBase + "/" + path;
        T* asset = Engine::Resources::Load<T>(fullPath);
        if (asset)
            _assets[path] = asset;
        else
            Engine::Log::Error("Get : " + fullPath + "는 존재하지 않는 Asset 입니다.");
        return asset;
    }
    void Caching(const std::string& path) { Get(path); }
    void Caching(const std::vector<std::string>& paths) {
        for (const std::string& path : paths) Get(path);
    }

    bool Remove(const std::string& path) {
        // Only warns: Get never stores an empty path, so the search below finds nothing and false
        // comes back.
        if (path.empty()) Engine::Log::Warning("Remove : path가 Empty 입니다.");
        auto found = _assets.find(path);
        if (found == _assets.end()) return false;
        Unload(found->second);
        _assets.erase(found);
        return true;
    }
    void Clear() {
        for (auto& [path, asset] : _assets) Unload(asset);
        _assets.clear();
        Engine::Resources::UnloadUnused();
    }

private:
    static void Unload(const Engine::Ref<T>& asset) {
        if constexpr (std::is_base_of_v<Engine::Asset, T>) Engine::Resources::Unload(asset.Get()); // templates stay
    }
    std::unordered_map<std::string, Engine::Ref<T>> _assets; // by the asked path, without the folder
};

} // namespace Quorvel
