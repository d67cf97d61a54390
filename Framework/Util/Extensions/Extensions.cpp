/*
 * Turns a direction on the ground into a heading and applies it.
 */
#include "Framework/Util/Extensions/Extensions.h"

namespace Quorvel {

float LookAngle_OnlyYAxis(const Engine::SceneObject* transform, const Engine::Vector3& target) {
    Engine::Vector3 way = target - transform->Position();
    // x comes first, so 0 lies along z; x 1, z 1 gives 45.
    return std::atan2(way.x, way.z) * 57.29578f;
}
// Replaces the whole rotation, so any tilt is lost.
void LookAt_OnlyYAxis(Engine::SceneObject* transform, const Engine::Vector3& target) {
    transform->SetRotation(Engine::Quaternion::Euler(0, LookAngle_OnlyYAxis(transform, target), 0));
}

} // namespace Quorvel
