#include "Game/Skill/BattleSkillManager.h"
#include "Engine/Core/Frame.h"
#include "Engine/Text/Format.h"
#include "Framework/Core/App.h"
#include "Game/Battle/Player.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/TimeManager.h"
#include "Game/Skill/BattleSkillBase.h"
#include "Game/Skill/EnemySkills.h"
#include "Game/Skill/MonoSkillContainer.h"
#include "Game/Skill/WeaponSkills.h"
#include "Game/Statics/SkillData.h"
#include <algorithm>

namespace Vantrel {

bool BattleSkillManager::Init() {
    if (_isInit) return true;
    _enemySkillDict = MakeEnemySkills();
    for (auto& [id, skill] : _enemySkillDict) skill->SetData(SkillData::Get(int(id)));
    _co_Update = App::Coroutine(Co_Update());
    AtShutdown([] { _isInit = false, _enemySkillDict.clear(), _playerPassiveSkillBaseList.clear(); });
    return _isInit = true;
}
void BattleSkillManager::Release() {
    OnRegist_PlayerPassiveSkill.Clear();
    OnUnRegist_PlayerPassiveSkill.Clear();
    _enemySkillDict.clear();
    _globalCoolTimeTimer.Stop();
    _co_Update.Stop();
    _isInit = false;
}
Routine BattleSkillManager::Co_Update() {
    for (;; co_await NextFrame()) _globalCoolTimeTimer.ElapsedTime(TimeManager::DeltaTime());
}

BattleSkillBase* BattleSkillManager::AddSkill(SceneObject& caster, E_SkillKeyType id) {
    if (WeaponSkill::Has(id)) {
        auto* skill = caster.AddComponent<WeaponSkill>();
        skill->SetId(id);
        return skill;
    }
    std::string name = ToText(id); // a basic attack's class carries the name of its key
    if (id == E_SkillKeyType::SK_BA_Wand && _usesWandForPictures) name = "SK_BA_Wand_CPI";
    ComponentType* type = ComponentType::Find(name);
    return type ? static_cast<BattleSkillBase*>(caster.AddComponent(*type)) : nullptr;
}

EnemySkillBase* BattleSkillManager::FindEnemySkill(E_SkillKeyType id) {
    if (auto found = _enemySkillDict.find(id); found != _enemySkillDict.end()) return found->second.get();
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
void BattleSkillManager::FinishAllSkillCoolTime() { Player::Instance()->SkillContainer()->FinishAllSkillCoolTime_Force(); }

void BattleSkillManager::RegistPlayerPassiveSkill(BattleSkillBase* skill) {
    if (!skill || std::ranges::find(_playerPassiveSkillBaseList, skill) != _playerPassiveSkillBaseList.end()) return;
    _playerPassiveSkillBaseList.emplace_back(skill);
    OnRegist_PlayerPassiveSkill(skill);
    OnChange_PlayerPassiveSkill(_playerPassiveSkillBaseList);
}
void BattleSkillManager::UnRegistPlayerPassiveSkill(BattleSkillBase* skill) {
    auto found = std::ranges::find(_playerPassiveSkillBaseList, skill);
    if (!skill || found == _playerPassiveSkillBaseList.end()) return;
    _playerPassiveSkillBaseList.erase(found);
    OnUnRegist_PlayerPassiveSkill(skill);
    OnChange_PlayerPassiveSkill(_playerPassiveSkillBaseList);
}

} // namespace Vantrel
