/*
 * Finds a component template by class name and number, loading it on first request and keeping it
 * for later ones. AddResourcePathes must have registered a path format for the class before
 * GetPrefab can load anything. The loader is one shared instance, so formats and kept templates
 * are common to its callers.
 */
#pragma once
#include "Engine/Core/Log.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Text/Format.h"
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

namespace Quorvel {

// Templates by their component's class and a number: AddResourcePathes({"Unit"}, {"Units/Unit_{0}"}), GetPrefab<Unit>(7).
class PrefabLoader {
public:
    static PrefabLoader& Instance() {
        static PrefabLoader _instance;
        return _instance;
    }

    void AddResourcePathes(const std::vector<std::string>& types, const std::vector<std::string>& pathFormats) {
        if (types.empty() || types.size() != pathFormats.size()) {
            Engine::Log::Error("[PrefabLoader.AddResourcePathes] 매개변수가 정상적이지 않습니다.");
            return;
        }
        // A class named again gets the new format, but templates already kept stay in use until
        // ClearAllPrefabs.
        for (size_t i = 0; i < types.size(); ++i) _resourcePathSet[types[i]] = pathFormats[i];
    }

    template<class T> T* GetPrefab(int id) {
        std::string type(Engine::TypeName<T>());
        auto& prefabs = _resourceSetSet[type];
        // A kept reference may have gone empty, in which case the template is loaded again. The
        // cast relies on entries under this name having been stored from a T, so class names must
        // be distinct.
        if (auto found = prefabs.find(id); found != prefabs.end() && found->second) return static_cast<T*>(found->second.Get());
        auto format = _resourcePathSet.find(type);
        if (format == _resourcePathSet.end()) {
            Engine::Log::Error("[PrefabLoader.GetPrefab] pathFormat 이 지정되지 않은 리소스를 로드하려 합니다. type: " + type);
            return nullptr;
        }
        std::string path = Engine::Format(format->second, id);
        // Only a successful load is kept; after a failure the next call tries again.
        T* prefab = Engine::Resources::Load<T>(path);
        if (prefab)
            prefabs[id] = prefab;
        else
            Engine::Log::Error("[PrefabLoader.GetPrefab] 프리팹 로드에 실패했습니다. type: " + type + ",  path: " + path);
        return prefab;
    }
    template<class T> void ClearAllPrefabs() { _resourceSetSet[std::string(Engine::TypeName<T>())].clear(); }

private:
    PrefabLoader() = default;
    std::map<std::string, std::unordered_map<int, Engine::Ref<Engine::Component>>> _resourceSetSet; // by the class's short name
    std::map<std::string, std::string> _resourcePathSet;
};

} // namespace Quorvel
