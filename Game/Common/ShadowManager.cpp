/*
 * Keeps a shadow's anchor at the height of the ground below a host, by a ray cast down when the
 * host has moved. LateUpdate does nothing before Init, which works only once; a later host comes
 * through SetHost.
 */
#include "Game/Common/ShadowManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Physics/Physics.h"

namespace Vantrel {

COMPONENT(ShadowManager)

static void SayNoAnchor() { Log::Error("BattleShadowManager : (_tf_anchor) 그림자 오브젝트 연결이 안되있습니다!!"); }

void ShadowManager::Start() {
    if (!_shadow) Log::Error("BattleShadowManager : 그림자 오브젝트 연결이 안되있습니다!!");
    if (!_tf_anchor) SayNoAnchor();
}
void ShadowManager::Init(SceneObject* host) {
    if (_isInit) return;
    _isInit = true;
    _tf_anchor->SetLocalPosition({0, _height_Shadow, 0});
    SetVisible_Shadow(true);
    SetHost(host);
}
void ShadowManager::SetHost(SceneObject* host) {
    _hostTF = host;
    _lastHostPos = {0, -9999, 0}; // looks for the ground at once
}

float ShadowManager::Size_Shadow() const {
    if (_tf_anchor) return _tf_anchor->LocalScale().x;
    SayNoAnchor();
    return -1;
}
void ShadowManager::SetSize_Shadow(float size) { _tf_anchor ? _tf_anchor->SetLocalScale({size, 1, size}) : SayNoAnchor(); }

void ShadowManager::LateUpdate() {
    if (!_isInit || !_hostTF) return;
    Vector3 position = _hostTF->Position();
    if ((position - _lastHostPos).IsZero()) return;
    _lastHostPos = position;
    RayHit hit;
    // Begins 2 above the host, so one sunk a little into the ground still finds it, and reaches 18
    // below him. On a miss the anchor keeps its height until a cast after his next move hits.
    if (!Physics::Raycast(position + Vector3(0, 2, 0), {0, -1, 0}, 20, Layers::Mask("Ground"), &hit)) return;
    Vector3 anchor = _tf_anchor->Position();
    _tf_anchor->SetPosition({anchor.x, hit.point.y + _height_Shadow, anchor.z});
}

} // namespace Vantrel
