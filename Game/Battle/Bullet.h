#pragma once
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Framework/Util/BehaviourBase.h"
#include "Framework/Util/Repository/IPoolObject.h"
#include "Game/Common/GameTimer.h"
#include "Game/Types/BattleTypes.h"
#include "Game/Types/Shot.h"
#include "Game/Types/UnitStat.h"
#include <set>

namespace Quorvel::Statics {
struct BulletData;
}
namespace Vantrel {

class CharacterBase;
class Effect;

// One shot: what is fired, by whom, and what it does.
struct BulletFireParams {
    const BulletData* Data = nullptr;
    Ref<CharacterBase> HostUnit;
    int64_t Damage = 0;
    std::shared_ptr<const UnitStat> HostUnitStatSnapShot; // of the moment of firing; what follows from the shot is worked out from it too
    bool IsCrit = false, IsDoubleAttack = false, IsTripleAttack = false;
    float SkillDamageMult = 1;
    std::optional<Vector3> InitialPositionOverride = {}, InitialLookVectorOverride = {};
};

// How a bullet flies.
class IBulletMovementBehavior {
public:
    virtual ~IBulletMovementBehavior() = default;
    virtual const Vector3& CurLookVector() const = 0;
    virtual Vector3 CalculateNextPosition(const Vector3& position, const Vector3& direction, float speed, float deltaTime) = 0;
};

// Whatever hits: a blow, an arrow, an explosion. It hurts, or heals, whom it touches of its target camp, once each.
class Bullet : public BehaviourBase, public IPoolObject {
public:
    static constexpr float C_SFX_VOLUME = 0.3f, DOUBLE_ATTACK_DELAY = 0.1f, TRIPLE_ATTACK_DELAY = 0.2f;

    void SetUp(const BulletData* data); // once: what it looks like, and how far it reaches
    bool Init(const BulletFireParams& params);
    void Die();
    void Release();

    const BulletData* Data() const { return _params.Data; }
    CharacterBase* HostUnit() const { return _params.HostUnit.Get(); }
    bool IsAlive() const { return _isAlive; }
    const Vector3& LookVector() const { return _lookVector; }
    void SetLookVector(const Vector3& direction);               // level
    const Vector3& TargetPos() const { return _bowshotTarget; } // where an arc comes down
    void SetTargetPos(const Vector3& place);
    void AddLinkedBullet(Bullet* bullet); // whom one of them has hit, the others spare
    void RegistHitUnit(uint32_t unit);
    Effect* CreateEffect(const std::string& key, const std::optional<Vector3>& startPos = {},
                         const std::optional<Vector3>& lookVector = {});
    Bullet* CreateBullet(const std::string& key); // from here, with the same strength

    std::string HitFx_Override; // one more effect on whom it hits
    Event<const Vector3&> OnDeadEvent;

    void Update() override;
    void OnContactBegin(Collider* other) override;

    void SetOwnPool(IPoolBase* pool) override { _ownPool = pool; }
    IPoolBase* OwnPool() override { return _ownPool; }
    void OnGenerate() override { _lifeTimer.AddAlarmListener(this, &Bullet::Die); }
    void OnGet() override {}
    void OnReturn() override {}
    void OnTerminate() override { _lifeTimer.RemoveAllAlarmListener(); }

private:
    void Place();
    void FindTarget();
    void StartFlight();
    bool CanHit(CharacterBase* target) const;
    void DoDamageToUnit(CharacterBase* target);
    void DoHealToUnit(CharacterBase* target);
    void DoAfterHit(CharacterBase* target);
    Routine Co_HitAgain(Ref<CharacterBase> target, BulletFireParams params, std::string weaponFx, float delay);

    const BulletData* _setUpFor = nullptr;
    BulletFireParams _params;
    Ref<ParticleSystem> _particle;
    Ref<SphereCollider> _collider;
    GameTimer _lifeTimer;
    Vector3 _lookVector = Vector3::Forward, _bowshotTarget;
    bool _isAlive = false, _isFirstFrame = true, _isInit = false;
    E_Camp _targetCamp = E_Camp::None;
    std::set<uint32_t> _hitUnits;
    std::vector<Ref<Bullet>> _linkedBullets;
    Ref<SceneObject> _aimingTarget;
    std::unique_ptr<IBulletMovementBehavior> _movement; // none: it stays where it is
    IPoolBase* _ownPool = nullptr;
    FIELDS(Bullet, void, _particle, _collider)
};

} // namespace Vantrel
