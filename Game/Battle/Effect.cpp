/*
 * Runs one pooled effect from its start to its return. Init ties it to a data row and its picture,
 * then ResetEffect begins a showing: it finds place, scale and facing and sets the life timer
 * going. Update feeds that timer with game time, and its alarm calls Die, which hands the object
 * back to the pool. _isAlive marks the time between the two, so that a time scale change leaves a
 * resting effect alone.
 */
#include "Game/Battle/Effect.h"
#include "Engine/Math/Random.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/ObjectPool/EffectPoolManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Statics/EffectData.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(Effect)

static float FindDanger(std::string_view key) { // as large as its picture
    // These are radii at scale 1, and DangerRadius multiplies them by the object's scale:
    // FX_WarningCircle at scale 2 gives 1.3 * 2 = 2.6. The whole key must match.
    static constexpr std::pair<std::string_view, float> marks[] = {
        {"FX_WarningCircle", 1.3f},          {"FX_Wood_Elite_Skill", 2.1f},  {"FX_Wood_Elite_02_Skill", 1.3f},
        {"FX_Elf_Elite_Skill", 1.7f},        {"FX_Mimic_Elite_Skill", 1.7f}, {"FX_Gargoyle_Skill", 2.4f},
        {"FX_IceSkeleton_Boss_Skill", 2.6f}, {"FX_Devil_Skill", 2.1f},       {"FX_HellDog_Elite_Skill", 1.8f}};
    auto* mark = std::ranges::find(marks, key, &std::pair<std::string_view, float>::first);
    return mark == std::end(marks) ? 0 : mark->second;
}
void Effect::Init(const EffectData* data) {
    if (_data) return;
    _data = data;
    _danger = FindDanger(data->key);
    _particle->SetEffect(data->Prefab);
}

void Effect::ResetEffect(CharacterBase* host, const std::optional<Vector3>& startPosOverride, const std::optional<Vector3>& lookVector,
                         float scaleOverride) {
    SceneObject* self = GetObject();
    self->ResetLocal();
    _lifeTime = _data->LifeTime;

    SceneObject* anchor = !startPosOverride && host ? BattleManager::FindAnchor(host, _data->AnchorPoint_Enum, false) : nullptr;
    if (startPosOverride)
        _startPos = *startPosOverride;
    else if (anchor)
        _startPos = anchor->Position();
    float xz = _data->RandOffsetXZ, y = _data->RandOffsetY;
    Vector3 offset;
    offset.x = Random::Range(-xz, xz), offset.y = Random::Range(-y, y), offset.z = Random::Range(-xz, xz);
    self->SetPosition(_startPos + offset);

    // An override other than 1 wins over the host's scale, even when the data asks to inherit it.
    float scale = scaleOverride != 1 ? scaleOverride : host && _data->IsInheriScale ? host->GetObject()->LocalScale().x : 1;
    // A ScaleMult of 0 counts as 1, or the effect would shrink to nothing.
    scale *= _data->ScaleMult == 0 ? 1 : _data->ScaleMult;
    self->SetParent(_data->IsAttach && anchor ? anchor : BattleManager::TF_Layer_Effect());
    // Only x keeps the sign: a scale of -1.5 gives (-1.5, 1.5, 1.5), mirrored along one axis.
    self->SetLocalScale({scale, std::abs(scale), std::abs(scale)});
    if (lookVector && !lookVector->IsZero())
        SetLookVector(*lookVector);
    else if (host && _data->IsInheriRotation)
        SetLookVector(host->LookVector());

    _lifeTimer.StartTimer(_lifeTime);
    _particle->Clear();
    _isAlive = true;
    self->SetActive(true);
}
void Effect::SetLookVector(const Vector3& direction) {
    _lookVector = direction.Normalized();
    GetObject()->LookAt(GetObject()->Position() + _lookVector);
}
float Effect::DangerRadius() const { return _isAlive ? _danger * GetObject()->LocalScale().x : 0; }
void Effect::SetEffectSpeed(float speed) { _particle->SetSimulationSpeed(speed); }

void Effect::Update() {
    if (_isAlive) _lifeTimer.ElapsedTime(TimeManager::DeltaTime());
}
void Effect::Die() {
    // A second call must not return the same object to the pool twice.
    if (!_isAlive) return;
    _isAlive = false;
    _lifeTimer.Stop();
    SetEffectSpeed(DEFAULT_FX_SPEED);
    EffectPoolManager::Return(this);
}

void Effect::OnGenerate() {
    // Both listeners stay on through many showings, until OnTerminate takes them off.
    TimeManager::AddOnTimeScaleChangedEvent(this, &Effect::OnChangedTimeScale);
    _lifeTimer.AddAlarmListener(this, &Effect::Die);
}
void Effect::OnTerminate() {
    TimeManager::RemoveOnTimeScaleChangedEvent(this, &Effect::OnChangedTimeScale);
    _lifeTimer.RemoveAllAlarmListener();
}
void Effect::OnChangedTimeScale(float scale) {
    if (_isAlive) SetEffectSpeed(scale);
}

} // namespace Vantrel
