/*
 * Sets up what a battle shares, makes its bullets and effects, and finds targets for those who
 * strike. Its static methods work on one shared BattleRun: Init fills in the joypad and the
 * layers, RegistView_HPBarView ties the health bar to the hero, and Release unties both. A bullet
 * goes from its key to its data, then to its damage, and only then to the pool. The searches for
 * one enemy all end in FindEnemy, which notes whom it picked, so that a later search can prefer
 * somebody else.
 */
#include "Game/Battle/BattleManager.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Scene.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/Effect.h"
#include "Game/Battle/EnemyManager.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/MainPlayerHPBarView.h"
#include "Game/Battle/ObjectPool/BulletPoolManager.h"
#include "Game/Battle/ObjectPool/EffectPoolManager.h"
#include "Game/Battle/PanelJoypad.h"
#include "Game/Battle/Player.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Statics/BulletData.h"
#include "Game/Statics/LevelData.h"
#include <algorithm>
#include <map>

namespace Vantrel {

// Built at the first call, so it doesn't depend on the order in which static objects of other
// files are set up.
static LogClassPrinter& Printer() {
    static LogClassPrinter printer("BattleManager", "B5651D");
    return printer;
}

struct BattleRun {
    Ref<PanelJoypad> joypad;
    Ref<MainPlayerHPBarView> hpBarView;
    Ref<World> world;
    Ref<SceneObject> layers[3];                               // from its start on
    std::vector<std::pair<Ref<CharacterBase>, float>> picked; // and until when, in game time
};
static PerRun<BattleRun> run;

// The first layer doubles as the flag, since Init creates it and nothing here clears it.
bool BattleManager::IsInit() { return bool(run->layers[0]); }
SceneObject* BattleManager::TF_Layer_Player() { return run->layers[0].Get(); }
SceneObject* BattleManager::TF_Layer_Effect() { return run->layers[1].Get(); }
SceneObject* BattleManager::TF_Layer_Bullet() { return run->layers[2].Get(); }

bool BattleManager::Init(Player* player, PanelJoypad* joypad) {
    // A second call changes nothing: its player and joypad are ignored, and it still reports
    // success.
    if (IsInit()) return true;
    run->joypad = joypad;
    // A battle can do without a joypad; the layers are made all the same.
    if (joypad) {
        joypad->Init();
        joypad->SetTarget(player);
    }
    // The order must match the indices in the three TF_Layer getters above.
    const char* names[] = {"TF_Layer_Player", "TF_Layer_Effect", "TF_Layer_Bullet"};
    for (int i = 0; i < 3; ++i) {
        run->layers[i] = SceneObject::Create(names[i]);
        Scene::Keep(run->layers[i].Get());
    }
    return true;
}
bool BattleManager::RegistView_HPBarView(MainPlayerHPBarView* view) {
    // The comma logs first and then gives false as the result.
    if (!view) return Log::Error("[BattleManager.RegistView_HPBarView] 체력바 뷰가 없습니다!"), false;
    run->hpBarView = view;
    auto* hero = Player::Instance();
    auto* firstLevel = PlayerLevelData::Get(1);
    // Without a row for level 1 the bar starts with 0 as its second value. The hero has to exist
    // before this is called.
    view->Init({hero->OriginStat()->MaxHp(), firstLevel ? firstLevel->Hp : 0});
    // Added after Init, so the bar knows its limits before the first change of health reaches it.
    hero->OnChangedHp.Add(view, &MainPlayerHPBarView::UpdateHpGuage);
    return true;
}
void BattleManager::Release() {
    // The bar has to leave the event before its Ref is cleared, because Remove needs the same
    // pointer that Add was given.
    if (run->hpBarView && Player::IsInit())
        Player::Instance()->OnChangedHp.Remove(run->hpBarView.Get(), &MainPlayerHPBarView::UpdateHpGuage);
    run->hpBarView = nullptr;
    if (run->joypad) run->joypad->Release();
    run->joypad = nullptr;
    if (Player::IsInit()) Player::Instance()->Release();
}
void BattleManager::ResetBattle(World* world) {
    run->world = world;
    EnemyManager::Instance().ClearEnemies();
    CameraManager::Instance()->ResetCameraFocus();
}
World* BattleManager::CurWorld() { return run->world.Get(); }

// ---- Bullets and effects

Bullet* BattleManager::CreateBullet(const Shot& shot, CharacterBase* hostUnit, std::shared_ptr<const UnitStat> fireStat) {
    // Data and Damage go in as nullptr and 0, for the other overload fills in both. The values are
    // matched by position, so their order has to follow that of the parameters' fields.
    return CreateBullet(shot.key, {nullptr, hostUnit, 0, std::move(fireStat), shot.isCritical, shot.isDouble, shot.isTriple, shot.strength,
                                   shot.from, shot.look});
}
// Returns null when the data, the host or a pooled bullet is missing, and logs each case. Data and
// host are checked before the pool is asked, so a refused call takes no bullet out of it.
Bullet* BattleManager::CreateBullet(const std::string& key, BulletFireParams params) {
    params.Data = DataBase::Get<BulletData>(key);
    if (!params.Data) {
        Printer().Error("CreateBullet", "BulletData에 해당 키(" + key + ")가 없습니다.");
        return nullptr;
    }
    if (!params.HostUnit) {
        Log::Error("[BattleManager.CreateBullet] Bullet은 HostUnit 없이 만들 수 없습니다. (HostUnit.StatSnapShot이 필요하기 때문))");
        return nullptr;
    }
    // Reads the stat snapshot that came with the parameters, so the caller has to supply one. Any
    // Damage he had set is overwritten.
    params.Damage = CalculateDamage(*params.Data, *params.HostUnitStatSnapShot, params.SkillDamageMult);
    Bullet* bullet = BulletPoolManager::Get(key);
    if (bullet)
        bullet->Init(params);
    else
        Log::Error("[BattleManager.CreateBullet] Pool에서 key에 해당하는 데이터를 찾을 수 없습니다 : key=" + key + ")");
    return bullet;
}
// With a DPS of 100 and a DamageMult of 1.5 the start is 150. A heal returns that 150. A basic
// attack with speed 2 and 3 splash hits shares it out: 150 / (2 * 3) = 25. Any other bullet
// multiplies it: a skillDamageMult of 2 makes 300.
int64_t BattleManager::CalculateDamage(const BulletData& bulletData, const UnitStat& fireStat, float skillDamageMult) {
    float damage = bulletData.DamageMult * float(fireStat.DPS());
    // Leaves before the minimum below, so a tiny heal can come out as 0, while a hit does at least
    // 1.
    if (bulletData.IsHealBullet) return TruncToLong(damage);
    damage = bulletData.IsBasicAttack ? damage / (fireStat.OriginAtkSpd() * fireStat.SplashAtkCount()) : damage * skillDamageMult;
    return std::max<int64_t>(1, TruncToLong(damage));
}

Effect* BattleManager::CreateEffect(const std::string& key, const std::optional<Vector3>& startPosOverride,
                                    const std::optional<Vector3>& lookVector, float scaleOverride) {
    Effect* effect = EffectPoolManager::Get(key);
    if (effect)
        effect->ResetEffect(nullptr, startPosOverride, lookVector, scaleOverride);
    else
        Log::Error("[BattleManager.CreateEffect] Pool에서 key에 해당하는 데이터를 찾을 수 없습니다 : key=" + key + ")");
    return effect;
}
// Like the one above, but with a host. If the pool has nothing for the key it returns null without
// a log, so the caller has to check.
Effect* BattleManager::CreateEffect(const std::string& key, CharacterBase* hostUnit, const std::optional<Vector3>& startPosOverride,
                                    const std::optional<Vector3>& lookVector, float scaleOverride) {
    Effect* effect = EffectPoolManager::Get(key);
    if (effect) effect->ResetEffect(hostUnit, startPosOverride, lookVector, scaleOverride);
    return effect;
}
SceneObject* BattleManager::FindAnchor(CharacterBase* host, E_AnchorPoint point, bool isHostWithoutTarget) {
    CharacterSkin* skin = host->Skin();
    switch (point) {
    case E_AnchorPoint::OVERHEAD: return skin->TF_OverHead();
    case E_AnchorPoint::GUNFIRE: return skin->TF_GunFire();
    case E_AnchorPoint::HIP: return skin->TF_HipTransform();
    case E_AnchorPoint::CENTER: return skin->TF_Center();
    case E_AnchorPoint::TARGET_ROOT:
        // Without a target the host himself stands in if the caller allows it, otherwise the
        // result is null and the caller must be ready for that.
        if (IBattleTarget* target = host->BattleTarget()) return target->Transform();
        return isHostWithoutTarget ? host->GetObject() : nullptr;
    default: return host->GetObject();
    }
}

// ---- Camps

E_Camp BattleManager::GetOppositeCamp(E_Camp hostCamp) {
    if (hostCamp == E_Camp::Ally) return E_Camp::Enemy;
    if (hostCamp == E_Camp::Enemy) return E_Camp::Ally;
    Log::Error(Format("There is no opposite camp of : {0}", hostCamp));
    return E_Camp::None;
}
E_Camp BattleManager::GetTargetCamp(E_Camp hostCamp, E_TargetCamp targetCamp) {
    // Ally is meant from the host's side: for a host of the Enemy camp it gives Enemy, and
    // Opposite gives Ally. Other values give None without a log.
    return targetCamp == E_TargetCamp::Ally ? hostCamp : targetCamp == E_TargetCamp::Opposite ? GetOppositeCamp(hostCamp) : E_Camp::None;
}

// ---- Who is near

CharacterBase* BattleManager::GetUnit_NearestOpposite(CharacterBase* hostUnit, float rangeLimit) {
    Vector3 position = hostUnit->GetObject()->Position();
    if (hostUnit->Camp() == E_Camp::Ally) return GetNearestEnemy(position, hostUnit, rangeLimit);
    Player* hero = Player::Instance();
    return rangeLimit != Unlimited && Distance(position, hero->CurPosition()) <= rangeLimit ? hero : nullptr;
}
CharacterBase* BattleManager::GetUnit_FarthestOpposite(CharacterBase* hostUnit, float rangeLimit) {
    if (hostUnit->Camp() == E_Camp::Enemy) return Player::Instance();
    return GetFarthestEnemy(hostUnit->GetObject()->Position(), hostUnit, rangeLimit);
}
CharacterBase* BattleManager::GetNearestEnemy(const Vector3& hostPos, CharacterBase* hostUnit, float rangeLimit,
                                              bool isNotPickSameEnemyInOneSec, bool isPickDeadEnemy) {
    return FindEnemy(hostPos, hostUnit, rangeLimit, true, isNotPickSameEnemyInOneSec, isPickDeadEnemy);
}
CharacterBase* BattleManager::GetFarthestEnemy(const Vector3& hostPos, CharacterBase* hostUnit, float rangeLimit,
                                               bool isNotPickSameEnemyInOneSec, bool isPickDeadEnemy) {
    return FindEnemy(hostPos, hostUnit, rangeLimit, false, isNotPickSameEnemyInOneSec, isPickDeadEnemy);
}

// Measures from edge to edge by adding the radii to the limit, and compares squares to save the
// root. With radii of 0.5 each and a limit of 5 the reach is 6, so a squared distance up to 36
// passes. The distance handed back is the squared one, and it is written even when the limit is
// Unlimited or the test fails.
static bool IsWithin(CharacterBase* enemy, const Vector3& hostPos, CharacterBase* hostUnit, float rangeLimit, float& distance) {
    float reach = enemy->ColRadius() + rangeLimit + (hostUnit ? hostUnit->ColRadius() : 0);
    distance = enemy->GetDistanceSqrByTransform(hostPos);
    return rangeLimit == BattleManager::Unlimited || distance <= reach * reach;
}

// One pass over the visible enemies serves nearest and farthest, living and dead. Null means that
// nobody fitted.
CharacterBase* BattleManager::FindEnemy(const Vector3& hostPos, CharacterBase* hostUnit, float rangeLimit, bool isNearest, bool isNotSame,
                                        bool isDead) {
    CharacterBase *best = nullptr, *fallback = nullptr;
    float bestDistance = 0;
    for (CharacterBase* enemy : EnemyManager::Instance().VisibleEnemies()) {
        float distance;
        // The flag chooses one kind, not both: with isDead set the living are skipped, without it
        // the dead are. IsWithin comes last and fills in the distance that the next lines compare.
        if (enemy == hostUnit || enemy->IsAlive() == isDead || !IsWithin(enemy, hostPos, hostUnit, rangeLimit, distance)) continue;
        // An equal distance doesn't replace the best so far, so the first one in the list stays.
        if (best && (isNearest ? distance >= bestDistance : distance <= bestDistance)) continue;
        fallback = enemy;
        // Comes after the fallback is noted, so that somebody picked lately is still remembered in
        // case nobody else is found.
        if (isNotSame && WasPicked(enemy)) continue;
        best = enemy;
        bestDistance = distance;
    }
    // If all in range were picked lately, one of them is taken again: isNotSame is a preference
    // and doesn't by itself lead to null.
    if (!best && isNotSame) best = fallback;
    // Noted even when the caller didn't ask for isNotSame. The list is shared by all hosts, so one
    // host's pick also steers the next search of another.
    if (best) AddPickedEnemy(best);
    return best;
}
std::vector<std::pair<float, CharacterBase*>> BattleManager::GetNearEnemyList(const Vector3& hostPos, CharacterBase* hostUnit,
                                                                              float rangeLimit) {
    // The map sorts by its key, so the result runs from near to far. The keys are squared
    // distances: an enemy 4 away is listed with 16. Unlike FindEnemy, this notes nobody as picked.
    std::map<float, CharacterBase*> found; // of two as far away the first
    float distance;
    for (CharacterBase* enemy : EnemyManager::Instance().VisibleEnemies())
        if (enemy != hostUnit && enemy->IsAlive() && IsWithin(enemy, hostPos, hostUnit, rangeLimit, distance))
            found.try_emplace(distance, enemy);
    return {found.begin(), found.end()};
}

// Compares the time itself, as entries that have run out stay in the list until the next pick
// clears them away.
bool BattleManager::WasPicked(const CharacterBase* character) {
    return std::ranges::any_of(run->picked, [&](auto& entry) { return entry.first == character && entry.second > TimeManager::CurTime(); });
}
void BattleManager::AddPickedEnemy(CharacterBase* character) {
    // Drops the character's own entry along with the stale ones, so nobody is listed twice and a
    // new pick starts his time afresh. An entry that ends exactly now counts as over here and in
    // WasPicked alike.
    std::erase_if(run->picked, [&](auto& entry) { return entry.second <= TimeManager::CurTime() || entry.first == character; });
    run->picked.emplace_back(character, TimeManager::CurTime() + NOT_PICK_SAME_ENEMY_DURATION_TIME);
}

void BattleManager::CheatSetInvinsible(bool isOn) {
    // Without a hero the spawners are still switched below.
    if (Player* hero = Player::Instance()) hero->SetInvincible(isOn);
    WorldManager::Instance().CheatToggleInvinsibleEnemySpawner(isOn);
}

} // namespace Vantrel
