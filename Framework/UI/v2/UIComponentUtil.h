/*
 * Looks up objects and components by their path below a starting object; callers must be ready for
 * null.
 */
#pragma once
#include "Engine/Core/Log.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Core/TypeName.h"

namespace Quorvel {

// Finds parts of a view by their path below it: "Window/BTN_Close".
class UIComponentUtil {
public:
    // Logs only a null start; a path that leads nowhere passes on the result of Find without an
    // error line here.
    static Engine::SceneObject* FindChild(const Engine::SceneObject* self, std::string_view path) {
        if (self) return self->Find(path);
        Engine::Log::Error("[UIv2.UIComponentUtil.FindChild] self 파라메터가 null 입니다.");
        return nullptr;
    }
    // A null start and a missing child give the same error line, but a child without the component
    // gets none here.
    template<class T> static T* FindComponent(const Engine::SceneObject* self, std::string_view path) {
        if (Engine::SceneObject* child = self ? self->Find(path) : nullptr) return child->GetComponent<T>();
        Engine::Log::Error("[UIv2.UIComponentUtil.FindComponent<" + std::string(Engine::TypeName<T>()) +
                           ">] 오브젝트를 찾지 못했습니다. path: " + std::string(path));
        return nullptr;
    }
    template<class T> static T* FindComponent(const Engine::Component* self, std::string_view path) {
        return FindComponent<T>(self ? self->GetObject() : nullptr, path);
    }
};

} // namespace Quorvel
