/*
 * Carries a skill from cool time to shot. Init looks up the table row and starts the first wait,
 * and Update moves the timer on. Once it has run out, EnterSkill restarts it, rolls the critical
 * hit and starts the animation, whose moments come back through OnTimingEvent and fire. The rolls
 * stay in the skill until the next use and go into each shot. Init must have succeeded before a
 * skill is entered, because the row is used unchecked from then on.
 */
#include "Game/Skill/BattleSkillBase.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Random.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include "Framework/Util/Extensions/StringExtensions.h"
#include "Game/Battle/Effect.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Statics/SkillData.h"
#include <algorithm>

namespace Vantrel {

static constexpr int MOST_VARIATIONS = 20; // a table may say anything

// Calls after a successful one do nothing; if the row was not found, a later call tries again.
void BattleSkillBase::Init(ISkillActor* actor, std::function<void(BattleSkillBase*)> onReady) {
    if (_isInitialized) return;
    _data = SkillData::Get(int(STATIC_SKILL_ID()));
    if (!_data)
        return Log::Error(
            Format("[{0} - {1}] id에 해당하는 staic data를 받아오는데 실패하였음. {2}", "BattleSkillBase", "Init", STATIC_SKILL_ID()));
    // Must be set before RestartCoolTime, which reads this actor's stats.
    _lastSkillActor = actor;
    if (!_data->AnimName.empty()) {
        _animHash = Animator::Hash(_data->AnimName);
        // The first variation has no number: "Slash" with 3 variations gives Slash, Slash2 and
        // Slash3.
        for (int n = 2; n <= std::min(_data->Anim_Variation, MOST_VARIATIONS); ++n)
            _additional_AnimHash.push_back(Animator::Hash(Format("{0}{1}", _data->AnimName, n)));
    }
    _critAnimHash = _data->AnimName_Crit.empty() ? _animHash : Animator::Hash(_data->AnimName_Crit);
    _onReady = std::move(onReady);
    _skillCoolTimer.AddAlarmListener(this, &BattleSkillBase::OnReady);
    RestartCoolTime();
    _isInitialized = true;
}
// The owner given to Init hears of it before the subscribers do.
void BattleSkillBase::OnReady() {
    if (_onReady) _onReady(this);
    Action_OnCoolTimeReady(this);
}
void BattleSkillBase::Update() { _skillCoolTimer.ElapsedTime(TimeManager::DeltaTime()); }

bool BattleSkillBase::IsBasicAttack() const { return _data && _data->IsBasicAttack; }
float BattleSkillBase::SkillRange() const { return _data ? _data->SkillRange : 0; }
// A basic attack waits as long as the attack stats say; other skills shorten the table's time, so
// 10 s at a rate of 0.2 become 8. Stats that change during the wait count from the next start.
void BattleSkillBase::RestartCoolTime() {
    const UnitStat& stat = *_lastSkillActor->OriginStat();
    _skillCoolTimer.StartTimer(_data->IsBasicAttack ? stat.AtkCoolTime() : _data->CoolTime * (1 - stat.SkillCoolDownRate()));
}

bool BattleSkillBase::EnterSkill(ISkillActor* actor, IBattleTarget* target) {
    if (!actor) {
        Log::Error("[BattleSkillBase - EnterSkill] hostUnit 이 null 입니다!");
        return false;
    }
    if (!TimeOver()) return false;
    _lastSkillActor = actor;
    _lastTarget = target;
    RestartCoolTime();
    // Rolled before NextAnimation, which chooses the critical clip by it.
    _isCrit = actor->RecalculateNextAttackIsCritical();
    // For other skills both flags stay false.
    if (_data->IsBasicAttack) {
        _isDoubleAttack = actor->RecalculateNextAttackIsDoubleAttack();
        _isTripleAttack = actor->RecalculateNextAttackIsTripleAttack();
    }
    actor->Look_LookVector_Immediately();
    actor->OnEnterSkill(NextAnimation(), target);
    // An actor that is not alive after its own OnEnterSkill skips the skill's hook, but the events
    // go out and the use counts, since the cool time already runs.
    if (CheckSkillActorAlive(_lastSkillActor)) _OnEnterSkill(actor, target);
    Action_OnEnterSkill(this);
    Action_OnStartCoolTime(this, _skillCoolTimer.AlarmTime());
    return true;
}
int32_t BattleSkillBase::NextAnimation() {
    // Moves on even for a critical hit. Starting from 0, three variations play as second, third,
    // first.
    if (++_ba_Anim_Index >= _data->Anim_Variation) _ba_Anim_Index = 0;
    if (_isCrit) return _critAnimHash;
    size_t variation = size_t(_ba_Anim_Index);
    // A table with more than 20 variations falls back to the first clip for those without a hash.
    return variation > 0 && variation <= _additional_AnimHash.size() ? _additional_AnimHash[variation - 1] : _animHash;
}

void BattleSkillBase::OnTimingEvent(int timingIndex) {
    // The actor may have died since the animation began.
    if (CheckSkillActorAlive(_lastSkillActor)) _OnTimingEvent(timingIndex);
}
void BattleSkillBase::_OnEnterSkill(ISkillActor* actor, IBattleTarget* /*target*/) { CreateMultipleEffects(actor->BA_StartFX()); }
void BattleSkillBase::_OnTimingEvent(int /*timingIndex*/) {
    CreateMultipleEffects(_lastSkillActor->BA_FireFX());
    CreateMultipleBullets(_lastSkillActor->BA_FireBullet());
    PlayMultipleSounds(_lastSkillActor->BA_FireSFX());
}

// ---- What it fires

Shot BattleSkillBase::ShotOf(const std::string& key, const std::optional<Vector3>& startPosOverride,
                             const std::optional<Vector3>& lookVectorOverride) const {
    // A total of 1.5 over 3 bullets gives 0.5 each; a count of 0 is taken as 1. The skill must
    // really fire that many for the total to be right.
    float strength = _data->TotalDPSMult / float(std::max(1, _data->BulletCount));
    return {key, startPosOverride, lookVectorOverride, strength, _isCrit, _isDoubleAttack, _isTripleAttack};
}
Bullet* BattleSkillBase::CreateBullet(const std::string& key, const std::optional<Vector3>& startPosOverride,
                                      const std::optional<Vector3>& lookVectorOverride) {
    return _lastSkillActor->CreateBullet(ShotOf(key, startPosOverride, lookVectorOverride));
}
Effect* BattleSkillBase::CreateEffect(const std::string& key, const std::optional<Vector3>& startPosOverride,
                                      const std::optional<Vector3>& lookVectorOverride) {
    return _lastSkillActor->CreateEffect(key, startPosOverride, lookVectorOverride);
}
void BattleSkillBase::CreateMultipleBullets(const std::string& keys) {
    // Trimming allows spaces after the commas, as in "A, B".
    for (const std::string& key : ToStringList(keys, ',')) CreateBullet(std::string(Trim(key)));
}
void BattleSkillBase::CreateMultipleEffects(const std::string& keys, bool isMirrored) {
    for (const std::string& key : ToStringList(keys, ',')) {
        Effect* effect = CreateEffect(std::string(Trim(key)));
        // The index is that of the current use, set by NextAnimation; 0 is the unmirrored first
        // variation.
        if (!effect || !isMirrored || _ba_Anim_Index == 0) continue;
        Vector3 scale = effect->GetObject()->LocalScale();
        effect->GetObject()->SetLocalScale({-scale.x, scale.y, scale.z});
    }
}
void BattleSkillBase::PlayMultipleSounds(const std::string& names, float volume, float lowestPitch, float highestPitch) {
    auto all = ToStringList(names, ',');
    // With no names there is nothing to draw from.
    if (all.empty()) return;
    SoundManager::PlaySfx(std::string(Trim(all[size_t(Random::Range(0, int(all.size())))])), volume,
                          Random::Range(lowestPitch, highestPitch), 0.1f);
}

} // namespace Vantrel
