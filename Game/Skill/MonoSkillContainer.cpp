/*
 * Moves a caster's skills between waiting and being carried out. AddSkillBase gives each new skill
 * a callback that puts it at the end of its row when it is ready; activation takes the front one
 * but leaves it in the row, and FinishSkill takes it out. Init has to come before AddSkillBase,
 * which hands the actor on to the skill.
 */
#include "Game/Skill/MonoSkillContainer.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/SceneObject.h"
#include "Game/Skill/BattleSkillManager.h"
#include "Game/Types/SkillKeyType.h"

namespace Vantrel {

COMPONENT(MonoSkillContainer)

void MonoSkillContainer::Init(ISkillActor* actor) {
    if (!actor) return Log::Error("[UnitSkillContainer] hostUnit 이 null 이면 안됩니다!");
    _skillActor = actor;
}

BattleSkillBase* MonoSkillContainer::GetSkillBase(E_SkillKeyType id) const {
    const Ref<BattleSkillBase>* skill = _skillDict.Find(id);
    return skill ? skill->Get() : nullptr;
}
bool MonoSkillContainer::TryGetBasicAttackSkill(BattleSkillBase*& skill) const {
    skill = nullptr;
    for (auto& [id, each] : _skillDict)
        if (!skill && each->IsBasicAttack()) skill = each.Get();
    return skill;
}
BattleSkillBase* MonoSkillContainer::AddSkillBase(E_SkillKeyType id) {
    if (id == E_SkillKeyType::SK_None) return nullptr;
    if (BattleSkillBase* known = GetSkillBase(id)) return known;
    BattleSkillBase* skill = BattleSkillManager::AddSkill(*GetObject(), id);
    if (!skill) return nullptr;
    skill->Init(_skillActor.Get(), [this](BattleSkillBase* ready) { RegistPreparedSkill(ready); });
    // The new skill isn't in the dictionary yet, so a basic attack found here is the old one.
    if (BattleSkillBase * old; skill->IsBasicAttack() && TryGetBasicAttackSkill(old)) RemoveSkillBase(old);
    _skillDict[id] = skill;
    return skill;
}
void MonoSkillContainer::RemoveSkillBase(BattleSkillBase* skill) {
    if (!skill) return;
    // This comes before the rows are cleared, because FinishSkill may put the skill back into its
    // row; the other way round, a destroyed skill would stay there.
    if (_curExcutingSkill == skill) FinishSkill();
    for (Row* row : {&_preparedBasicAttackSkillList, &_preparedPassiveSkillList})
        row->remove_if([&](auto& ready) { return ready == skill; });
    _skillDict.Remove(skill->STATIC_SKILL_ID());
    Destroy(skill);
}

void MonoSkillContainer::ActivateBasicAttack(IBattleTarget* target) {
    BattleSkillBase* skill = CurPreparedBasicAttackSkill();
    if (_curExcutingSkill || !skill) return;
    skill->EnterSkill(_skillActor.Get(), target);
    _curExcutingSkill = skill;
}
void MonoSkillContainer::ActivatePassiveSkill(IBattleTarget* target) {
    BattleSkillBase* skill = CurPreparedPassiveSkill();
    // The global cool time holds back passive skills alone; a basic attack neither asks for it nor
    // starts it.
    if (_curExcutingSkill || !skill || !BattleSkillManager::GlobalCoolTimeReady()) return;
    skill->EnterSkill(_skillActor.Get(), target);
    _curExcutingSkill = skill;
    BattleSkillManager::StartGlobalCoolTime();
}
void MonoSkillContainer::DoTimingEvent(int timingIndex, BattleSkillBase* skill) {
    if (!skill) skill = _curExcutingSkill.Get();
    // A skill that has been removed or replaced no longer matches the entry under its id, and its
    // late event is dropped.
    if (skill && GetSkillBase(skill->STATIC_SKILL_ID()) == skill) skill->OnTimingEvent(timingIndex);
}
void MonoSkillContainer::FinishSkill() {
    if (!_curExcutingSkill) return;
    BattleSkillBase* skill = std::exchange(_curExcutingSkill, nullptr).Get();
    Row& row = RowOf(*skill);
    row.remove(skill); // each time that it struck along with another skill it was ready once more
    // A skill that is ready again goes behind the others: with A carried out, the row A, B, A
    // becomes B, and then B, A.
    if (skill->TimeOver()) row.emplace_back(skill);
}
void MonoSkillContainer::FinishAllSkillCoolTime_Force() {
    for (auto& [id, skill] : _skillDict)
        if (!skill->TimeOver()) skill->FinishCoolTime_Force();
}

} // namespace Vantrel
