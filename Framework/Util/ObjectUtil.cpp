/*
 * Copies a template into the scene and places the copy relative to its parent.
 */
#include "Framework/Util/ObjectUtil.h"
#include "Engine/Resources/Template.h"

namespace Quorvel {

Engine::SceneObject* ObjectUtil::Instantiate(const SceneObject* prefab, SceneObject* parent, const Vector3& pos, const Vector3& scale,
                                             const Quaternion& rot) {
    if (!prefab) {
        Engine::Log::Error("[ObjectUtil.Instantiate] 프리팹을 찾을 수 없습니다.");
        return nullptr;
    }
    SceneObject* copy = Engine::Copy(prefab);
    // The parent comes first, so that the position, scale and rotation set below are local to it.
    if (parent) copy->SetParent(parent, false);
    copy->SetLocalPosition(pos);
    copy->SetLocalScale(scale);
    copy->SetLocalRotation(rot);
    return copy;
}

} // namespace Quorvel
