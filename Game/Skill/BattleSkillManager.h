#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Core/Routine.h"
#include "Game/Common/GameTimer.h"
#include "Game/Skill/BattleSkillBase.h"
#include "Game/Skill/EnemySkill.h"
#include <map>
#include <memory>

namespace Vantrel {

class BattleSkillBase;

// Knows the class of each skill, the hero's passive skills, and the cool time that they all share.
class BattleSkillManager {
public:
    static bool Init();
    static void Release();
    static bool IsInit() { return _isInit; }

    static BattleSkillBase* AddSkill(SceneObject& caster, E_SkillKeyType id); // none for no skill
    static void OnEnterEvent_Enemy(E_SkillKeyType id, ISkillActor* actor, IBattleTarget* target);
    static void OnTimingEvent_Enemy(E_SkillKeyType id, ISkillActor* actor, int timingIndex);

    static float GlobalCoolTime();
    static float GlobalCoolTime_RemainTime() { return _globalCoolTimeTimer.RemainTime(); }
    static float GlobalCoolTime_ElapsedRate() { return _globalCoolTimeTimer.ElapsedRate(); }
    static bool GlobalCoolTimeReady() { return GlobalCoolTime_RemainTime() <= 0; }
    static void StartGlobalCoolTime() { _globalCoolTimeTimer.StartTimer(GlobalCoolTime()); }
    static void FinishAllSkillCoolTime(); // of the hero

    using Skills = std::vector<Ref<BattleSkillBase>>;
    static const Skills& PlayerPassiveSkillBaseList() { return _playerPassiveSkillBaseList; }
    static void RegistPlayerPassiveSkill(BattleSkillBase* skill);
    static void UnRegistPlayerPassiveSkill(BattleSkillBase* skill);
    static inline Event<BattleSkillBase*> OnRegist_PlayerPassiveSkill, OnUnRegist_PlayerPassiveSkill;
    static inline Event<const Skills&> OnChange_PlayerPassiveSkill;

    static void CheatUseChainLighting(bool isOn) { _usesWandForPictures = isOn; } // for wands that are taken up from now on

private:
    static Routine Co_Update();
    static EnemySkillBase* FindEnemySkill(E_SkillKeyType id);

    static inline bool _isInit = false, _usesWandForPictures = false;
    static inline std::map<E_SkillKeyType, std::unique_ptr<EnemySkillBase>> _enemySkillDict;
    static inline Skills _playerPassiveSkillBaseList;
    static inline GameTimer _globalCoolTimeTimer;
    static inline RoutineHandle _co_Update;
};

} // namespace Vantrel
