#pragma once
#include "Engine/Core/Log.h"
#include "Engine/Resources/Resources.h"
#include "Framework/Util/PrefabLoader.h"
#include <string>

namespace Quorvel {

// Makes scene objects from templates. A copy is created without a parent; what it looks for above itself is there from Start on, or in
// whatever its maker calls then. A missing template or component is an error line and gives none.
class ObjectUtil {
    using SceneObject = Engine::SceneObject;
    using Vector3 = Engine::Vector3;
    using Quaternion = Engine::Quaternion;

public:
    static SceneObject* Instantiate(const SceneObject* prefab, SceneObject* parent, const Vector3& pos = {},
                                    const Vector3& scale = Vector3::One, const Quaternion& rot = {});

    // Gives the copy's T; without one the copy stays in the scene.
    template<class T> static T* Instantiate(const SceneObject* prefab, SceneObject* parent, const Vector3& pos = {},
                                            const Vector3& scale = Vector3::One, const Quaternion& rot = {}) {
        SceneObject* copy = Instantiate(prefab, parent, pos, scale, rot);
        T* component = copy ? copy->GetComponent<T>() : nullptr;
        if (!component)
            Engine::Log::Error((copy ? "[ObjectUtil.Instantiate] 해당 컴포넌트를 찾을 수 없습니다. type: "
                                     : "[ObjectUtil.Instantiate] 오브젝트 생성에 실패했습니다. type: ") +
                               std::string(Engine::TypeName<T>()));
        return component;
    }
    template<class T>
        requires std::is_base_of_v<Engine::Component, T>
    static T* Instantiate(const T* prefab, SceneObject* parent, const Vector3& pos = {}, const Vector3& scale = Vector3::One,
                          const Quaternion& rot = {}) {
        return Instantiate<T>(prefab ? prefab->GetObject() : static_cast<SceneObject*>(nullptr), parent, pos, scale, rot);
    }

    // None, without a word, when there is no template at the path.
    template<class T> static T* LoadAndInstantiate(std::string_view path, SceneObject* parent, const Vector3& pos = {},
                                                   const Vector3& scale = Vector3::One, const Quaternion& rot = {}) {
        SceneObject* prefab = Engine::Resources::LoadTemplate(path);
        return prefab ? Instantiate<T>(prefab, parent, pos, scale, rot) : nullptr;
    }
    template<class T> static T* LoadAndInstantiate(int key, SceneObject* parent, const Vector3& pos = {},
                                                   const Vector3& scale = Vector3::One, const Quaternion& rot = {}) {
        T* prefab = PrefabLoader::Instance().GetPrefab<T>(key);
        return prefab ? Instantiate<T>(prefab, parent, pos, scale, rot) : nullptr;
    }

    // A component's whole object.
    static void SafeDestroy(Engine::Component* component) {
        if (component && component->Exists()) Engine::Destroy(component->GetObject());
    }
    static void ChangeLayerWithAllChilds(SceneObject* go, int layer) {
        if (go) go->SetLayerOfAll(layer);
    }
};

} // namespace Quorvel
