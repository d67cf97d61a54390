/*
 * Keeps the skill state of one run in a single object: the foes' skills by key, the hero's passive
 * skills and the cool time they share. Init fills the map and starts the coroutine that advances
 * the cool time; Release resets all of it together. An event of a foe arrives with a key and goes
 * to the one object stored under it, while AddSkill puts a new component on its caster.
 * Registering and unregistering change the passive list first and raise their events afterwards,
 * so listeners see the new list.
 */
#include "Game/Skill/BattleSkillManager.h"
#include "Engine/Text/Format.h"
#include "Framework/Core/App.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Common/GameTimer.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/TimeManager.h"
#include "Game/Skill/BattleSkillBase.h"
#include "Game/Skill/EnemySkill.h"
#include "Game/Skill/EnemySkills.h"
#include "Game/Skill/MonoSkillContainer.h"
#include "Game/Skill/WeaponSkills.h"
#include "Game/Statics/SkillData.h"
#include "Game/Types/Hero.h"
#include <algorithm>

namespace Vantrel {

struct BattleSkillRun {
    std::map<E_SkillKeyType, std::unique_ptr<EnemySkillBase>> enemySkills;
    BattleSkillManager::Skills passiveSkills; // the hero's
    GameTimer globalCoolTime;
    RoutineHandle update;
    bool usesWandForPictures = false;
    // Co_Update loops without end and reads run at each frame, so it has to stop together with
    // this object.
    ~BattleSkillRun() { update.Stop(); }
};
static PerRun<BattleSkillRun> run;

static Routine Co_Update() {
    for (;; co_await NextFrame()) run->globalCoolTime.ElapsedTime(TimeManager::DeltaTime());
}

bool BattleSkillManager::IsInit() { return run->update.IsRunning(); }
bool BattleSkillManager::Init() {
    // The running coroutine is the sign that Init is done. A second call would otherwise replace
    // the skill objects and lose their counters of casts.
    if (IsInit()) return true;
    run->enemySkills = MakeEnemySkills();
    // Comes before the first cast, because EnemySkillBase::CreateBullet takes the strength of its
    // bullets from this data.
    for (auto& [id, skill] : run->enemySkills) skill->SetData(SkillData::Get(int(id)));
    run->update = App::Coroutine(Co_Update());
    return true;
}
void BattleSkillManager::Release() { run.Reset(); }

BattleSkillBase* BattleSkillManager::AddSkill(SceneObject& caster, E_SkillKeyType id) {
    // One class serves all of these keys, so it has to be told its key; the others below have a
    // class for each key.
    if (WeaponSkill::Has(id)) {
        auto* skill = caster.AddComponent<WeaponSkill>();
        skill->SetId(id);
        return skill;
    }
    std::string name = ToText(id); // a basic attack's class carries the name of its key
    if (id == E_SkillKeyType::SK_BA_Wand && run->usesWandForPictures) name = "SK_BA_Wand_CPI";
    ComponentType* type = ComponentType::Find(name);
    // A key without a component of that name adds nothing and gives null.
    return type ? static_cast<BattleSkillBase*>(caster.AddComponent(*type)) : nullptr;
}

// A key that MakeEnemySkills did not fill is logged, and both callers then drop the event.
static EnemySkillBase* FindEnemySkill(E_SkillKeyType id) {
    if (auto found = run->enemySkills.find(id); found != run->enemySkills.end()) return found->second.get();
    Log::Error(Format("[{0}]코드에서 해당 enum에 연결되는 구현 클래스 추가 바랍니다.", id));
    return nullptr;
}
void BattleSkillManager::OnEnterEvent_Enemy(E_SkillKeyType id, ISkillActor* actor, IBattleTarget* target) {
    if (EnemySkillBase* skill = FindEnemySkill(id)) skill->OnEnterEvent(id, actor, target);
}
void BattleSkillManager::OnTimingEvent_Enemy(E_SkillKeyType id, ISkillActor* actor, int timingIndex) {
    if (EnemySkillBase* skill = FindEnemySkill(id)) skill->OnTimingEvent(id, actor, timingIndex);
}

float BattleSkillManager::GlobalCoolTime() { return SO_ConfigData::Instance()->GlobalCoolTime_PassiveSkill; }
float BattleSkillManager::GlobalCoolTime_RemainTime() { return run->globalCoolTime.RemainTime(); }
float BattleSkillManager::GlobalCoolTime_ElapsedRate() { return run->globalCoolTime.ElapsedRate(); }
void BattleSkillManager::StartGlobalCoolTime() { run->globalCoolTime.StartTimer(GlobalCoolTime()); }
void BattleSkillManager::FinishAllSkillCoolTime() { Hero::Get()->SkillContainer()->FinishAllSkillCoolTime_Force(); }

void BattleSkillManager::CheatUseChainLighting(bool isOn) { run->usesWandForPictures = isOn; }

const BattleSkillManager::Skills& BattleSkillManager::PlayerPassiveSkillBaseList() { return run->passiveSkills; }
void BattleSkillManager::RegistPlayerPassiveSkill(BattleSkillBase* skill) {
    // Null and duplicates leave before the events, so a skill is announced once, however often it
    // is registered.
    if (!skill || std::ranges::find(run->passiveSkills, skill) != run->passiveSkills.end()) return;
    run->passiveSkills.emplace_back(skill);
    OnRegist_PlayerPassiveSkill(skill);
    OnChange_PlayerPassiveSkill(run->passiveSkills);
}
void BattleSkillManager::UnRegistPlayerPassiveSkill(BattleSkillBase* skill) {
    auto found = std::ranges::find(run->passiveSkills, skill);
    if (!skill || found == run->passiveSkills.end()) return;
    // Erased before the events, so OnChange hands out the list without it. A skill that is not in
    // the list raises nothing.
    run->passiveSkills.erase(found);
    OnUnRegist_PlayerPassiveSkill(skill);
    OnChange_PlayerPassiveSkill(run->passiveSkills);
}

} // namespace Vantrel
