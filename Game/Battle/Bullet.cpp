/*
 * Takes a bullet through one life: Init copies the shot's parameters, places the bullet, picks a
 * target and a way of flying, and starts the life timer. Update then moves it and feeds that
 * timer, while contacts bring damage or healing. The timer's alarm, or a hit without penetration,
 * leads to Die, which lets follow-up bullets and listeners act before Release hands the object
 * back to its pool. SetUp belongs before Init, because Place reads the reach of the effect chosen
 * there. Linked bullets pass on the ids of the units they hit.
 */
#include "Game/Battle/Bullet.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include "Framework/Core/App.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/ObjectPool/BulletPoolManager.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/Statics/BulletData.h"
#include "Game/Types/Hero.h"

namespace Vantrel {

COMPONENT(Bullet)

static LogClassPrinter& Printer() {
    static LogClassPrinter printer("Bullet", "808000");
    return printer;
}

// ---- Flight

namespace {

class StraightMovement : public IBulletMovementBehavior {
public:
    StraightMovement(const Vector3& look, bool isHoming, SceneObject* target) : _look(look), _isHoming(isHoming), _target(target) {}
    const Vector3& CurLookVector() const override { return _look; }
    Vector3 CalculateNextPosition(const Vector3& position, const Vector3& direction, float speed, float deltaTime) override {
        // The step below uses the direction handed in, so a homing turn bends the path from the
        // next frame on. The length of this vector does not matter, because Bullet::SetLookVector
        // flattens and normalizes it.
        if (_isHoming && _target) _look = _target->Position() - position;
        return position + direction * (speed * deltaTime);
    }

private:
    Vector3 _look;
    bool _isHoming;
    Ref<SceneObject> _target;
};

// Works out the place on the arc from the start and the elapsed time, not from the last step, and
// ignores the speed. Progress is elapsed time over LifeTime, so the curves reach their end just as
// the bullet's life does.
class BowshotMovement : public IBulletMovementBehavior {
public:
    static constexpr float DEFAULT_BOWSHOT_HEIGHT = 5.0f, DEFAULT_LOOK_SMOOTH = 20.0f;

    BowshotMovement(const Vector3& start, const Vector3& look, const Vector3& goal, SceneObject* target, float lifeTime, bool isHoming)
        : _start(start), _look(look), _goal(goal), _target(target), _lifeTime(lifeTime), _isHoming(isHoming) {}
    const Vector3& CurLookVector() const override { return _look; }
    Vector3 CalculateNextPosition(const Vector3& position, const Vector3&, float, float deltaTime) override {
        const SO_ConfigData* config = SO_ConfigData::Instance();
        _elapsed += deltaTime;
        float t = _elapsed / _lifeTime;
        // A homing arc follows the target as it moves. If the target vanishes, the goal falls back
        // to the place given at the start.
        Vector3 goal = _isHoming && _target ? _target->Position() : _goal;
        Vector3 next = _start + (goal - _start) * Clamp01(config->BowShot_MoveCurve.Evaluate(t));
        // The height curve is not clamped, unlike the way forward: a value of 1 lifts the bullet 5
        // units above the straight line, and a negative one would sink it below.
        next.y += config->BowShot_JumpCurve.Evaluate(t) * DEFAULT_BOWSHOT_HEIGHT;
        // Turns part of the way towards the actual direction of travel. A frame of 0.02 s closes
        // 0.4 of the difference; from 0.05 s on, the clamp makes it turn fully at once.
        _look += ((next - position).Normalized() - _look) * Clamp01(deltaTime * DEFAULT_LOOK_SMOOTH);
        return next;
    }

private:
    Vector3 _start, _look, _goal;
    Ref<SceneObject> _target;
    float _lifeTime, _elapsed = 0;
    bool _isHoming;
};

} // namespace

// ---- Firing

void Bullet::SetUp(const BulletData* data) {
    // A bullet that comes back for the same data keeps its effect and collider, and a tool does
    // not get a second HarvestTrigger.
    if (_setUpFor == data) return;
    _setUpFor = data;
    _particle->SetEffect(data->Prefab);
    Vector2 reach = _particle->Reach();
    // The x of the reach is the radius, the y how far ahead the centre lies. Without a radius the
    // collider is off, and the bullet touches nobody.
    _collider->SetRadius(reach.x);
    _collider->SetCenter({0, 0, reach.y});
    _collider->SetEnabled(reach.x > 0);
    static constexpr std::pair<std::string_view, E_InteractionType> tools[] = {{"Harvest_Chop", E_InteractionType::AxeChopping},
                                                                               {"Harvest_Pick", E_InteractionType::PickPicking},
                                                                               {"Harvest_Mow", E_InteractionType::Mowing}};
    for (auto [key, type] : tools)
        if (data->key == key) GetObject()->AddComponent<HarvestTrigger>()->SetInteractionType(type);
}

// Refuses while the bullet is still in use; Release makes it ready again. The reset below also
// wipes HitFx_Override and the linked bullets, so callers have to set those after Init.
bool Bullet::Init(const BulletFireParams& params) {
    if (_isInit) return false;
    if (!params.Data || !params.HostUnit) {
        Log::Error("Bullet.TryFire : hostUnit 이 Null 입니다!!");
        return false;
    }
    _params = params;
    HitFx_Override.clear();
    _hitUnits.clear();
    _linkedBullets.clear();
    _aimingTarget = nullptr;
    _lookVector = Vector3::Forward;
    _targetCamp = BattleManager::GetOppositeCamp(params.HostUnit->Camp());
    Place();
    GetObject()->SetLayer(Layers::Find(_targetCamp == E_Camp::Enemy ? "AllyBullet" : "EnemyBullet"));

    _isAlive = _isFirstFrame = _isInit = true;
    GetObject()->SetActive(true);
    _particle->Clear();
    const BulletData& data = *params.Data;
    if (!data.StartFx.empty()) CreateEffect(data.StartFx);
    if (!data.StartSfx.empty()) SoundManager::PlaySfx(data.StartSfx, C_SFX_VOLUME);
    // The order matters: the flight is built from the position and heading that Place has set and
    // from the target found here.
    FindTarget();
    StartFlight();
    _lifeTimer.StartTimer(data.LifeTime);
    return true;
}

// Whom the hero shoots at may stand nearer than the end of his bow.
static bool IsNearerThan(const CharacterBase& host, const Vector3& muzzle) {
    // A host other than the hero has no target here, so the answer is false. Heights are left out:
    // with the target 0.8 away and the muzzle 1.2 away, the shot begins at the hero's own x and z,
    // so that it does not start behind its target.
    IBattleTarget* target = Hero::Is(host.GetObject()) ? host.BattleTarget() : nullptr;
    auto distance = [&](const Vector3& place) { return (place - host.GetObject()->Position()).Flat().Length(); };
    return target && distance(target->Transform()->Position()) < distance(muzzle);
}
void Bullet::Place() {
    const BulletData& data = *_params.Data;
    CharacterBase* host = _params.HostUnit.Get();
    SceneObject* self = GetObject();
    self->ResetLocal();
    SceneObject* anchor = BattleManager::FindAnchor(host, data.AnchorPoint_Enum, true);
    Vector3 position = _params.InitialPositionOverride.value_or(anchor->Position());
    RayHit ground;
    // The ray begins one unit up and is 5 long, so it finds ground from 1 above to 4 below. If it
    // finds none, a bullet with speed still gets the height rule that follows.
    if (data.IsGround && Physics::Raycast(position + Vector3::Up, {0, -1, 0}, 5, Layers::Mask("Ground"), &ground))
        position.y = ground.point.y;
    else if (data.Speed > 0) { // wherever a skill lets it begin, also on a lower terrace: one sees what flies
        const SceneObject* muzzle = host->Camp() == E_Camp::Enemy ? host->Skin()->TF_GunFire() : anchor;
        // Lifts the start to muzzle height, less however far it lies below the host's feet. Feet
        // at 2, muzzle at 3 and a start at 0 give a step of -2 and a height of 1; a start at 2.5
        // gives no step and rises to 3.
        const float step = std::min(position.y - host->GetObject()->Position().y, 0.f);
        position.y = std::max(position.y, muzzle->Position().y + step);
    }
    if (data.FireType_Enum == E_Bullet_FireType::Straight && IsNearerThan(*host, position))
        position = Vector3(host->GetObject()->Position().x, position.y, host->GetObject()->Position().z);
    self->SetParent(data.IsAttach ? anchor : BattleManager::TF_Layer_Bullet());
    self->SetPosition(position);
    // A ScaleMult of 0 counts as 1. A mirrored host passes his sign on to x alone: -1.5 with a
    // multiplier of 2 becomes (-3, 3, 3).
    float scale = (data.ScaleMult == 0 ? 1 : data.ScaleMult) * host->GetObject()->LocalScale().x;
    self->SetLocalScale({scale, std::abs(scale), std::abs(scale)});
    if (data.key == BulletData::BasicMelee_HitBox) { // a large body stands further off, and strikes as much further
        // Worked out afresh from the effect's reach, as adding to the collider's present radius
        // would make it grow with each reuse. A host radius of 1 adds 0.5 to both radius and
        // centre, which moves the far edge out by 1.
        Vector2 reach = _particle->Reach() + Vector2(1, 1) * (host->ColRadius() / 2);
        _collider->SetRadius(reach.x);
        _collider->SetCenter({0, 0, reach.y});
    }
    if (_params.InitialLookVectorOverride)
        SetLookVector(*_params.InitialLookVectorOverride);
    else if (data.IsInheriRotation)
        SetLookVector(host->LookVector());
}
void Bullet::SetLookVector(const Vector3& direction) {
    _lookVector = direction.Flat().Normalized();
    GetObject()->SetForward(_lookVector);
}

void Bullet::FindTarget() {
    CharacterBase* host = _params.HostUnit.Get();
    CharacterBase* target = nullptr;
    switch (_params.Data->AimingTargetType_Enum) {
    case E_AimingTargetType::Oppo_Nearest: target = BattleManager::GetUnit_NearestOpposite(host); break;
    case E_AimingTargetType::Oppo_Farest: target = BattleManager::GetUnit_FarthestOpposite(host); break;
    case E_AimingTargetType::Enemy_Nearest: target = BattleManager::GetNearestEnemy(host->GetObject()->Position(), host); break;
    case E_AimingTargetType::Enemy_Farest: target = BattleManager::GetFarthestEnemy(host->GetObject()->Position(), host); break;
    case E_AimingTargetType::Player: target = Hero::Get(); break;
    case E_AimingTargetType::Unknown: break;
    }
    // When nobody is found the target stays empty, as Init left it: an arc then lands ahead of the
    // bullet, and a homing straight shot keeps its heading.
    if (target) _aimingTarget = target->GetObject();
}

void Bullet::StartFlight() {
    const BulletData& data = *_params.Data;
    SceneObject* self = GetObject();
    switch (data.FireType_Enum) {
    case E_Bullet_FireType::Bowshot:
    case E_Bullet_FireType::Bowshot_FixedTime: {
        // Without a target the arc comes down four units ahead, at height 0.
        Vector3 ahead = self->Position() + _lookVector * 4.f;
        return SetTargetPos(_aimingTarget ? _aimingTarget->Position() : Vector3(ahead.x, 0, ahead.z));
    }
    case E_Bullet_FireType::Straight:
        _movement = std::make_unique<StraightMovement>(self->Forward(), data.IsHoming, _aimingTarget.Get());
        return;
    case E_Bullet_FireType::JustStay: _movement = nullptr; return;
    case E_Bullet_FireType::Unknown:
        // The shot is still live: it stays in place and can hit until its lifetime is over.
        _movement = nullptr;
        Log::Error(Format("[Bullet.Init_SetFireData] 지원하지 않는 _fireType 입니다. : {0}", data.FireType_Enum));
    }
}

// Builds a new arc from where the bullet is now, with the whole LifeTime ahead of it, but leaves
// the life timer as it is. Other ways of flying only remember the place.
void Bullet::SetTargetPos(const Vector3& place) {
    _bowshotTarget = place;
    E_Bullet_FireType type = _params.Data->FireType_Enum;
    if (type != E_Bullet_FireType::Bowshot && type != E_Bullet_FireType::Bowshot_FixedTime) return;
    _movement = std::make_unique<BowshotMovement>(GetObject()->Position(), GetObject()->Up(), place, _aimingTarget.Get(),
                                                  _params.Data->LifeTime, _params.Data->IsHoming);
}

void Bullet::Update() {
    if (!_isInit || !_isAlive) return;
    float seconds = TimeManager::DeltaTime();
    if (_movement && !_isFirstFrame) { // it hits where it begins, too
        bool isStraight = _params.Data->FireType_Enum == E_Bullet_FireType::Straight;
        SceneObject* self = GetObject();
        self->SetPosition(
            _movement->CalculateNextPosition(self->Position(), isStraight ? _lookVector : Vector3(), _params.Data->Speed, seconds));
        // A straight shot is kept level, and its new heading steers the next step. An arc tilts
        // the object only, so _lookVector, which its effects use by default, keeps the heading
        // from firing.
        isStraight ? SetLookVector(_movement->CurLookVector()) : self->SetForward(_movement->CurLookVector());
    }
    // A first frame as long as the whole life is not counted: with a life of 0.01 s and frames of
    // 0.016 s, the bullet ends on the second. This stands last because the alarm can run Die,
    // which gives the bullet back to the pool.
    if (!std::exchange(_isFirstFrame, false) || seconds < _lifeTimer.AlarmTime()) _lifeTimer.ElapsedTime(seconds); // it is always seen once
}

// ---- Hitting

void Bullet::OnContactBegin(Collider* other) {
    auto* unit = _isInit && _isAlive ? other->GetObject()->GetComponent<CharacterBase>() : nullptr;
    if (!unit || unit->Camp() != _targetCamp) return;
    _params.Data->IsHealBullet ? DoHealToUnit(unit) : DoDamageToUnit(unit);
    // The contact itself uses up the bullet, even if DoDamageToUnit turned the hit down, as it
    // does for an invincible unit.
    if (!_params.Data->Penetration) Die();
}

bool Bullet::CanHit(CharacterBase* target) const {
    return _isAlive && target && target->Exists() && target->IsAlive() && !_hitUnits.contains(target->GetInstanceID());
}
static void ShowHit(CharacterBase& target, const BulletData& data, const std::string& weaponFx, const Vector3& place) {
    // Hit effects face the hero, not the way the bullet came. When the hero himself is hit at his
    // own place there is no direction, hence the fixed one below.
    Vector3 toHero = (Hero::Place() - place).Flat().Normalized();
    if (toHero.IsZero()) toHero = Vector3::Right;
    for (const std::string& effect : {data.HitFx, weaponFx})
        if (!effect.empty()) target.CreateEffect(effect, {}, toHero);
}
static void PlayHitSound(const BulletData& data, float volume, float lowestPitch, float highestPitch, float repeatLimit = 0.1f) {
    if (data.HitSfx.empty()) return;
    // HitSfx may name several sounds separated by commas, of which one is picked by chance; the
    // blanks around it are cut off.
    std::vector<std::string> names = Split(data.HitSfx, ',');
    SoundManager::PlaySfx(std::string(Trim(names[size_t(Random::Range(0, int(names.size())))])), volume,
                          Random::Range(lowestPitch, highestPitch), repeatLimit);
}
void Bullet::DoDamageToUnit(CharacterBase* target) {
    const BulletData& data = *_params.Data;
    CharacterBase* host = _params.HostUnit.Get();
    if (!CanHit(target) || !host || target->IsInvinsible() ||
        target->Camp() != BattleManager::GetTargetCamp(host->Camp(), data.TargetCamp_Enum))
        return;
    // Noted before the damage is dealt, so that nothing the damage sets off can make this bullet
    // or a linked one hit the same unit again.
    RegistHitUnit(target->GetInstanceID());
    target->Damaged({_params.Damage, host, _params.IsCrit, data.IsBasicAttack});
    // A double attack adds one blow after 0.1 s, a triple one two, after 0.1 and 0.2 s. With a
    // damage of 50, a triple attack hands 50 to Damaged three times. Triple wins if both are set.
    for (float delay : {DOUBLE_ATTACK_DELAY, TRIPLE_ATTACK_DELAY})
        if (_params.IsTripleAttack || (_params.IsDoubleAttack && delay == DOUBLE_ATTACK_DELAY))
            App::Coroutine(Co_HitAgain(target, _params, HitFx_Override, delay));

    ShowHit(*target, data, HitFx_Override, GetObject()->Position());
    PlayHitSound(data, C_SFX_VOLUME, 0.8f, 1.2f);
    DoAfterHit(target);
    if (data.Haptic) HapticUtil::Haptic(HapticPreset::LightImpact);
}
// Goes on when the bullet has long been fired anew: everything it needs comes along.
Routine Bullet::Co_HitAgain(Ref<CharacterBase> target, BulletFireParams params, std::string weaponFx, float delay) {
    co_await Seconds(delay);
    // Target and host may both have gone during the wait. What follows repeats damage, effects and
    // sound, but not the knock-back, the HitBullet or the haptic.
    if (!target || !params.HostUnit || !target->IsAlive()) co_return;
    const BulletData& data = *params.Data;
    ShowHit(*target, data, weaponFx, target->GetObject()->Position());
    PlayHitSound(data, C_SFX_VOLUME, 1.12f, 1.25f, 0.05f); // a little higher than the first
    target->Damaged({params.Damage, params.HostUnit.Get(), params.IsCrit, data.IsBasicAttack});
}
void Bullet::DoHealToUnit(CharacterBase* target) {
    if (!CanHit(target)) return;
    RegistHitUnit(target->GetInstanceID());
    target->Heal(_params.Damage, true);
    if (!_params.Data->HitFx.empty()) target->CreateEffect(_params.Data->HitFx);
    PlayHitSound(*_params.Data, 1, 1, 1);
    DoAfterHit(target);
}
void Bullet::DoAfterHit(CharacterBase* target) {
    const BulletData& data = *_params.Data;
    if (!data.HitBullet.empty()) CreateBullet(data.HitBullet);
    if (data.KnockBack != 0)
        target->KnockBack(target->GetObject()->Position() - GetObject()->Position(), data.KnockBack, data.KnockBackJumpAmount);
}

// The link goes one way: for two bullets to spare each other's victims, each must be added to the
// other. Units the added bullet has already hit are taken over at once.
void Bullet::AddLinkedBullet(Bullet* bullet) {
    if (!bullet || bullet == this || std::ranges::find(_linkedBullets, bullet) != _linkedBullets.end()) return;
    _linkedBullets.emplace_back(bullet);
    for (uint32_t unit : bullet->_hitUnits) RegistHitUnit(unit);
}
void Bullet::RegistHitUnit(uint32_t unit) {
    // A known id ends the call, which is what stops bullets linked in a circle: A tells B, B tells
    // A, and A already has it.
    if (!_hitUnits.insert(unit).second) return;
    for (const Ref<Bullet>& bullet : std::vector(_linkedBullets))
        if (bullet) bullet->RegistHitUnit(unit);
}

// ---- What it leaves behind

Effect* Bullet::CreateEffect(const std::string& key, const std::optional<Vector3>& startPos, const std::optional<Vector3>& lookVector) {
    return BattleManager::CreateEffect(key, startPos.value_or(GetObject()->Position()), lookVector.value_or(_lookVector),
                                       GetObject()->LocalScale().x);
}
Bullet* Bullet::CreateBullet(const std::string& key) {
    // Place has already read this override, so changing it does not move the present bullet. The
    // new one gets its own copy of the parameters.
    _params.InitialPositionOverride = GetObject()->Position();
    return BattleManager::CreateBullet(key, _params);
}
void Bullet::Die() {
    if (!_isInit) return Printer().Error("Die", "Init되지 않는 함수가 호출되었습니다.");
    // Only the first call gets through, so a listener or a follow-up bullet that leads back here
    // cannot end the same life twice. DeadBullet and the event come before Release, while
    // parameters, position and listeners are still there.
    if (!std::exchange(_isAlive, false)) return;
    if (!_params.Data->DeadBullet.empty()) CreateBullet(_params.Data->DeadBullet);
    OnDeadEvent(GetObject()->Position());
    Release();
}
// Ends the bullet quietly, without DeadBullet or event. Listeners are dropped, so whoever wants to
// hear of the next death must subscribe again for each shot. The return to the pool comes last,
// since the object may be fired anew after it.
void Bullet::Release() {
    _isAlive = _isInit = false;
    _lifeTimer.Stop();
    OnDeadEvent.Clear();
    BulletPoolManager::Return(this);
}

} // namespace Vantrel
