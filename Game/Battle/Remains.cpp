#include "Game/Battle/Remains.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Game/Battle/Enemy.h"
#include "Game/Common/TimeManager.h"
#include "Game/Statics/EnemyData.h"

namespace Vantrel {

COMPONENT(Remains)

void Remains::Leave(const Enemy& foe, const Vector3& away) {
    constexpr float begin = 0.11f; // of the clip: it has no time to tremble
    SceneObject* object = SceneObject::Create(foe.Data()->key);
    object->SetPosition(foe.GetObject()->Position());
    object->SetRotation(foe.GetObject()->Rotation());
    object->AddComponent<ModelRenderer>()->SetModel(foe.Data()->key);
    auto* animator = object->AddComponent<Animator>();
    for (int layer : {Enemy::ANIM_LAYER_STATE, Enemy::ANIM_LAYER_MOVE}) animator->Play("Die", layer, begin);
    auto* remains = object->AddComponent<Remains>();
    remains->_from = object->Position();
    remains->_away = away.Flat().Normalized() * THROW_WAY;
}

void Remains::Update() {
    _age += TimeManager::DeltaTime();
    GetObject()->GetComponent<Animator>()->SetSpeed(TimeManager::TimeScale());
    float rest = 1 - Clamp01(_age / THROW_TIME), sunk = Clamp01((_age - SINK_START) / SINK_TIME);
    GetObject()->SetPosition(_from + _away * (1 - rest * rest) - Vector3::Up * (sunk * sunk * SINK_DEPTH));
    if (sunk >= 1) Destroy(GetObject());
}

} // namespace Vantrel
