/*
 * Chooses the next skill of a foe and turns it into cool times, an animation and an enter event.
 * The container keeps one timer for each valid skill: Update advances them, IsSkillAvailable looks
 * for one that is ready and in reach, and TryExecuteSkill draws among the ready ones by weight.
 * Skill objects are shared by foes, so a cast goes by key through BattleSkillManager and takes its
 * caster along. Init comes first, since range checks and casts need the actor.
 */
#include "Game/Skill/EnemySkill.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Random.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Game/Common/TimeManager.h"
#include "Game/Skill/BattleSkillManager.h"
#include "Game/Statics/SkillData.h"

namespace Vantrel {

Bullet* EnemySkillBase::CreateBullet(ISkillActor* actor, const std::string& key, const std::optional<Vector3>& startPosOverride,
                                     const std::optional<Vector3>& lookVectorOverride) {
    // The total is shared out among the bullets: TotalDPSMult 3 with BulletCount 6 gives each 0.5.
    // A count below 1 is taken as 1, which avoids a division by zero.
    float strength = _data ? _data->TotalDPSMult / float(std::max(1, _data->BulletCount)) : 1;
    return actor->CreateBullet({.key = key, .from = startPosOverride, .look = lookVectorOverride, .strength = strength});
}

void EnemySkillContainer::Init(ISkillActor* actor, std::vector<E_SkillKeyType> skillKeyTypes) {
    _skillActor = actor;
    // Only keys with data get a timer. The other methods read SkillData by these keys without a
    // null test and rely on this.
    for (E_SkillKeyType id : skillKeyTypes)
        if (int(id) == 0 || !SkillData::Get(int(id)))
            LogClassPrinter("EnemySkillContainer", "1fd2d3").Error("Init", "없는 스킬이 등록되었습니다. actor(" + actor->ActorName() + ")");
        else
            _skillCoolTimeDict[id];
}
void EnemySkillContainer::Release() {
    _skillActor = nullptr;
    _skillCoolTimeDict.Clear();
}
void EnemySkillContainer::Update() {
    // A loop of its own, because the next one returns at the first ready skill and the timers
    // behind it would stand still.
    for (auto& [id, timer] : _skillCoolTimeDict) timer.ElapsedTime(TimeManager::DeltaTime());
    for (auto& [id, timer] : _skillCoolTimeDict)
        if (timer.TimeOver()) {
            _curSkillData = SkillData::Get(int(id));
            return;
        }
}

bool EnemySkillContainer::IsCoolTimeReady(E_SkillKeyType id) const {
    const GameTimer* timer = _skillCoolTimeDict.Find(id);
    return timer && timer->TimeOver();
}
bool EnemySkillContainer::IsInSkillRange(E_SkillKeyType id, IBattleTarget* target) const {
    // Reach is measured between the edges of both bodies: range 2 and radii of 0.5 each allow 3
    // between the middles, compared as 9.
    float reach = SkillData::Get(int(id))->SkillRange + _skillActor->ColRadius() + target->ColRadius();
    return (target->Transform()->Position() - _skillActor->Transform()->Position()).LengthSquared() <= reach * reach;
}
bool EnemySkillContainer::IsSkillAvailable(IBattleTarget* target) const {
    if (!target) return false;
    for (auto& [id, timer] : _skillCoolTimeDict)
        if (timer.TimeOver() && IsInSkillRange(id, target)) return true;
    return false;
}

E_SkillKeyType EnemySkillContainer::GetRandomSkillKey(bool isCheckRemainCooltime) const {
    std::vector<E_SkillKeyType> candidates;
    int total = 0;
    for (auto& [id, timer] : _skillCoolTimeDict)
        if (!isCheckRemainCooltime || timer.TimeOver()) {
            candidates.push_back(id);
            total += SkillData::Get(int(id))->SkillRate;
        }
    // Weights 30 and 70 make a total of 100: a roll of 29 takes the first, 30 the second. Weight 0
    // is never drawn, and without candidates the result is SK_None.
    int roll = Random::Range(0, total), sum = 0;
    for (E_SkillKeyType id : candidates)
        if ((sum += SkillData::Get(int(id))->SkillRate) > roll) return id;
    return E_SkillKeyType::SK_None;
}
void EnemySkillContainer::StartGolbalGoolTime(float seconds) {
    for (auto& [id, timer] : _skillCoolTimeDict)
        if (timer.RemainTime() < seconds) timer.StartTimer(seconds);
}
void EnemySkillContainer::StartCoolTime(E_SkillKeyType id, float seconds) {
    GameTimer* timer = _skillCoolTimeDict.Find(id);
    if (!timer)
        return Log::Error(Format("[EnemySkillContainer] 다음 스킬타입의 GameTimer 가 준비되지 않았습니다! skillType = {0}, gameObject={1}",
                                 id, _skillActor->ActorName()));
    if (timer->RemainTime() < seconds) timer->StartTimer(seconds);
}
bool EnemySkillContainer::TryExecuteSkill(IBattleTarget* target) {
    E_SkillKeyType id = GetRandomSkillKey(true);
    if (id == E_SkillKeyType::SK_None) return false;
    _curSkillData = SkillData::Get(int(id));
    // The common wait goes to all skills, then the cast one gets its own if that is longer. With 2
    // and 8 seconds it waits 8, the others at least 2. A basic attack has the common wait only.
    StartGolbalGoolTime(_skillActor->OriginStat()->AtkCoolTime());
    if (!_curSkillData->IsBasicAttack) StartCoolTime(id, _curSkillData->CoolTime);
    _skillActor->OnEnterSkill(Animator::Hash(_curSkillData->AnimName), target);
    BattleSkillManager::OnEnterEvent_Enemy(id, _skillActor.Get(), target);
    return true;
}

} // namespace Vantrel
