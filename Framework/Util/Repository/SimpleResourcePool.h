/*
 * Answers a request for a path from a map that exists once per class T, and loads the resource
 * when the map has no usable entry.
 */
#pragma once
#include "Engine/Core/Log.h"
#include "Engine/Resources/Resources.h"
#include <unordered_map>

namespace Quorvel {

// Keeps every asset of a class that was asked for, for good.
template<class T> class SimpleResourcePool {
public:
    static T* GetResource(const std::string& resourcePath) {
        static std::unordered_map<std::string, Engine::Ref<T>> _loadedResourceSet;
        auto found = _loadedResourceSet.find(resourcePath);
        // An entry whose reference is empty counts as missing, so the resource is loaded again.
        if (found != _loadedResourceSet.end() && found->second) return found->second.Get();
        T* resource = Engine::Resources::Load<T>(resourcePath);
        // A failed load leaves no entry, so the next request tries again.
        if (resource)
            _loadedResourceSet[resourcePath] = resource;
        else
            Engine::Log::Error("[SimpleResourcePool<" + std::string(Engine::TypeName<T>()) +
                               ">.GetResource] 해당 경로의 리소스를 로드하지 못했습니다. path: " + resourcePath);
        return resource;
    }
};

} // namespace Quorvel
