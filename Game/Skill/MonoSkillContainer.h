#pragma once
#include "Framework/Util/BehaviourBase.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Skill/BattleSkillBase.h"
#include <list>

namespace Vantrel {

// The skills of one caster. Those that are ready wait in two rows, basic attacks and the others; one at a time is carried out.
class MonoSkillContainer : public BehaviourBase {
public:
    void Init(ISkillActor* actor);
    void Release() {}

    BattleSkillBase* GetSkillBase(E_SkillKeyType id) const;
    bool TryGetBasicAttackSkill(BattleSkillBase*& skill) const;
    BattleSkillBase* AddSkillBase(E_SkillKeyType id); // a new basic attack replaces the old one
    void RemoveSkillBase(E_SkillKeyType id) { RemoveSkillBase(GetSkillBase(id)); }
    void RemoveSkillBase(BattleSkillBase* skill);

    BattleSkillBase* CurPreparedBasicAttackSkill() const { return First(_preparedBasicAttackSkillList); }
    BattleSkillBase* CurPreparedPassiveSkill() const { return First(_preparedPassiveSkillList); }
    BattleSkillBase* CurExcutingSkill() const { return _curExcutingSkill.Get(); }

    void ActivateBasicAttack(IBattleTarget* target);
    void ActivatePassiveSkill(IBattleTarget* target);
    void DoTimingEvent(int timingIndex, BattleSkillBase* skill = nullptr); // none: the one that is carried out
    void FinishSkill();
    void FinishAllSkillCoolTime_Force();

private:
    using Row = std::list<Ref<BattleSkillBase>>;
    static BattleSkillBase* First(const Row& row) { return row.empty() ? nullptr : row.front().Get(); }
    Row& RowOf(const BattleSkillBase& skill) { return skill.IsBasicAttack() ? _preparedBasicAttackSkillList : _preparedPassiveSkillList; }
    void RegistPreparedSkill(BattleSkillBase* skill) { RowOf(*skill).emplace_back(skill); }

    Ref<ISkillActor> _skillActor;
    OrderedMap<E_SkillKeyType, Ref<BattleSkillBase>> _skillDict;
    Row _preparedBasicAttackSkillList, _preparedPassiveSkillList;
    Ref<BattleSkillBase> _curExcutingSkill;
};

} // namespace Vantrel
