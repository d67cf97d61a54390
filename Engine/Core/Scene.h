#pragma once
#include "Engine/Core/SceneObject.h"
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace Engine {

// A scene change under way.
struct SceneLoad {
    std::string name;
    bool isDone = false;
    std::function<void()> onCompleted; // called once the new scene's objects are made
};

// All that lives now: one hierarchy a scene, and roots that survive scene changes.
class Scene {
public:
    static const std::string& Name(); // of the running one
    // The old scene is replaced at the start of the next frame. None, with no change, for an unknown name.
    static std::shared_ptr<SceneLoad> Load(std::string name);
    static bool Has(std::string_view name);

    static ChildList Roots();
    static void Keep(SceneObject* object);           // survives scene changes; becomes a root
    static SceneObject* Find(std::string_view path); // from the roots on: "UILayerGroup/Layer_5"
    template<class T> static T* FindComponent(bool withInactive = false) {
        for (SceneObject* root : Roots())
            if (T* found = root->GetComponentInChildren<T>(withInactive)) return found;
        return nullptr;
    }

    // Where scenes come from: tells whether a name is one, and makes its objects as roots.
    static void SetSource(bool (*has)(std::string_view name), bool (*make)(const std::string& name));

    // Called by the frame and the platform only
    static void ChangeIfDue();
    static void StartAndUpdate();
    static void LateUpdate();
    static void DestroyDoomed();
    static void Pause(bool isPaused);
    static void Quit();
    static void Clear(); // ends everything, as a quit does
};

} // namespace Engine
