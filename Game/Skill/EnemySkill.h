#pragma once
#include "Framework/Util/OrderedMap.h"
#include "Game/Common/GameTimer.h"
#include "Game/Skill/ISkillActor.h"
#include "Game/Types/BattleTypes.h"
#include <vector>

namespace Quorvel::Statics {
struct SkillData;
}
namespace Vantrel {

// A skill of foes: one object for all who cast it, so each call brings its caster along.
class EnemySkillBase {
public:
    virtual ~EnemySkillBase() = default;
    const SkillData* Data() const { return _data; }
    void SetData(const SkillData* data) { _data = data; }

    virtual void OnEnterEvent(E_SkillKeyType id, ISkillActor* actor, IBattleTarget* target) = 0;
    virtual void OnTimingEvent(E_SkillKeyType id, ISkillActor* actor, int timingIndex) = 0;

protected:
    Bullet* CreateBullet(ISkillActor* actor, const std::string& key, const std::optional<Vector3>& startPosOverride = {},
                         const std::optional<Vector3>& lookVectorOverride = {});
    static Effect* CreateEffect(ISkillActor* actor, const std::string& key, const std::optional<Vector3>& startPosOverride = {},
                                const std::optional<Vector3>& lookVectorOverride = {}) {
        return actor->CreateEffect(key, startPosOverride, lookVectorOverride);
    }

private:
    const SkillData* _data = nullptr;
};

// The skills of one foe: which are ready, which reach, and which comes next by chance.
class EnemySkillContainer {
public:
    void Init(ISkillActor* actor, std::vector<E_SkillKeyType> skillKeyTypes);
    void Release();
    void Update();
    bool IsSkillAvailable(IBattleTarget* target) const; // one is ready and reaches him
    bool TryExecuteSkill(IBattleTarget* target);
    const SkillData* CurSkillData() const { return _curSkillData; }
    ISkillActor* CurSkillActor() const { return _skillActor.Get(); }

    bool IsCoolTimeReady(E_SkillKeyType id) const;
    void StartGolbalGoolTime(float seconds); // nothing is ready before
    void StartCoolTime(E_SkillKeyType id, float seconds);
    E_SkillKeyType GetRandomSkillKey(bool isCheckRemainCooltime) const;

private:
    bool IsInSkillRange(E_SkillKeyType id, IBattleTarget* target) const;

    Ref<ISkillActor> _skillActor;
    OrderedMap<E_SkillKeyType, GameTimer> _skillCoolTimeDict; // in the order of the foe's list
    const SkillData* _curSkillData = nullptr;
};

} // namespace Vantrel
