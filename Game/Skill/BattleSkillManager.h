#pragma once
#include "Engine/Core/PerRun.h"
#include "Game/Skill/BattleSkillBase.h"
#include <vector>

namespace Vantrel {

class BattleSkillBase;

// Knows the class of each skill, the hero's passive skills, and the cool time that they all share.
class BattleSkillManager {
public:
    static bool Init();
    static void Release();
    static bool IsInit();

    static BattleSkillBase* AddSkill(SceneObject& caster, E_SkillKeyType id); // none for no skill
    static void OnEnterEvent_Enemy(E_SkillKeyType id, ISkillActor* actor, IBattleTarget* target);
    static void OnTimingEvent_Enemy(E_SkillKeyType id, ISkillActor* actor, int timingIndex);

    static float GlobalCoolTime();
    static float GlobalCoolTime_RemainTime();
    static float GlobalCoolTime_ElapsedRate();
    static bool GlobalCoolTimeReady() { return GlobalCoolTime_RemainTime() <= 0; }
    static void StartGlobalCoolTime();
    static void FinishAllSkillCoolTime(); // of the hero

    using Skills = std::vector<Ref<BattleSkillBase>>;
    static const Skills& PlayerPassiveSkillBaseList();
    static void RegistPlayerPassiveSkill(BattleSkillBase* skill);
    static void UnRegistPlayerPassiveSkill(BattleSkillBase* skill);
    static inline RunEvent<BattleSkillBase*> OnRegist_PlayerPassiveSkill, OnUnRegist_PlayerPassiveSkill;
    static inline RunEvent<const Skills&> OnChange_PlayerPassiveSkill;

    static void CheatUseChainLighting(bool isOn); // for wands that are taken up from now on
};

} // namespace Vantrel
