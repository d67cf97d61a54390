#pragma once
#include "Engine/Rendering/ParticleSystem.h"
#include "Framework/Util/BehaviourBase.h"
#include "Framework/Util/Repository/IPoolObject.h"
#include "Game/Common/GameTimer.h"
#include <optional>

namespace Quorvel::Statics {
struct EffectData;
}
namespace Vantrel {

class CharacterBase;

// Something to see for a moment: a flash, a portal, a warning on the ground. It lives on the game's clock, then goes back to its pool.
class Effect : public BehaviourBase, public IPoolObject {
public:
    static constexpr float DEFAULT_FX_SPEED = 1.0f;

    void Init(const EffectData* data); // once
    // Places and starts it: at the given place, else at its host's. A scale of 1 is its own.
    void ResetEffect(CharacterBase* host, const std::optional<Vector3>& startPosOverride, const std::optional<Vector3>& lookVector,
                     float scaleOverride);
    void Die();

    const EffectData* Data() const { return _data; }
    bool IsAlive() const { return _isAlive; }
    const Vector3& LookVector() const { return _lookVector; }
    void SetLookVector(const Vector3& direction);
    float DangerRadius() const; // of a mark on the ground that a blow will follow; 0 for all others
    float LifeTime() const { return _lifeTime; }
    void SetEffectSpeed(float speed);

    void Update() override;

    void SetOwnPool(IPoolBase* pool) override { _ownPool = pool; }
    IPoolBase* OwnPool() override { return _ownPool; }
    void OnGenerate() override;
    void OnGet() override {}
    void OnReturn() override {}
    void OnTerminate() override;

private:
    void OnChangedTimeScale(float scale);

    const EffectData* _data = nullptr;
    Ref<ParticleSystem> _particle;
    Vector3 _lookVector = Vector3::Forward, _startPos;
    GameTimer _lifeTimer;
    float _lifeTime = 5, _danger = 0;
    bool _isAlive = false;
    IPoolBase* _ownPool = nullptr;
    FIELDS(Effect, void, _particle)
};

} // namespace Vantrel
