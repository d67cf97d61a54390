#pragma once
#include "Engine/Math/Mathf.h"
#include "Game/Types/Names.h"
#include <algorithm>
#include <memory>

namespace Vantrel {

// What a unit can do in a fight. Whoever fires keeps a copy of the moment.
class UnitStat {
public:
    virtual ~UnitStat() = default;
    virtual std::unique_ptr<UnitStat> GetCopyStat(const UnitStat& origin) const = 0; // of the own class, with the other's values

    int64_t DPS() const { return _dps; } // damage per second, the base of every hit
    void SetDPS(int64_t value) { _dps = value; }
    int64_t MaxHp() const { return _maxHp; }
    void SetMaxHp(int64_t value) { _maxHp = std::max<int64_t>(1, value); }
    float OriginAtkSpd() const { return _originAtkSpd; } // basic attacks a second, before the multiplier
    void SetOriginAtkSpd(float value) { _originAtkSpd = value; }
    float AtkSpdMult() const { return _atkSpdMult; } // also the speed of attack animations
    void SetAtkSpdMult(float value) { _atkSpdMult = value; }
    float SplashAtkCount() const { return _splashAtkCount; } // targets that share a basic attack's damage
    void SetSplashAtkCount(float value) { _splashAtkCount = value; }
    float AtkRange() const { return _atkRange; }
    void SetAtkRange(float value) { _atkRange = value; }
    float BattleDistance() const { return _battleDistance; }
    void SetBattleDistance(float value) { _battleDistance = value; }
    float MoveSpeed() const { return _moveSpeed; } // tenths of units a second
    void SetMoveSpeed(float value) { _moveSpeed = value; }
    float RetreatSpeed() const { return _retreatSpeed; }
    void SetRetreatSpeed(float value) { _retreatSpeed = value; }
    float CritRate() const { return _critRate; }
    void SetCritRate(float value) { _critRate = value; }
    float CritDamage() const { return _critDamage; }
    void SetCritDamage(float value) { _critDamage = value; }
    int64_t HPRegen() const { return _hpRegen; } // a second
    void SetHPRegen(int64_t value) { _hpRegen = value; }
    float DoubleAttackRate() const { return _doubleAttackRate; }
    void SetDoubleAttackRate(float value) { _doubleAttackRate = value; }
    float TripleAttackRate() const { return _tripleAttackRate; }
    void SetTripleAttackRate(float value) { _tripleAttackRate = value; }
    float VampRate() const { return _vampRate; } // share of the damage that heals the attacker
    void SetVampRate(float value) { _vampRate = value; }
    float SkillCoolDownRate() const { return _skillCoolDownRate; } // 0 to 0.5
    void SetSkillCoolDownRate(float value) { _skillCoolDownRate = Clamp(value, 0.f, 0.5f); }
    float DodgeRate() const { return _dodgeRate; } // 0 to 0.3
    void SetDodgeRate(float value) { _dodgeRate = Clamp(value, 0.f, 0.3f); }
    float SkillDamageMult() const { return _skillDamageMult; } // of all that is no basic attack
    void SetSkillDamageMult(float value) { _skillDamageMult = value; }

    float AtkCoolTime() const; // seconds between basic attacks
    void ShowLog() const;

private:
    int64_t _dps = 10, _maxHp = 100;
    float _originAtkSpd = 1, _atkSpdMult = 1, _splashAtkCount = 1, _atkRange = 5, _battleDistance = 1, _moveSpeed = 30, _retreatSpeed = 60;
    float _critRate = 0, _critDamage = 1.5f;
    int64_t _hpRegen = 0;
    float _doubleAttackRate = 0, _tripleAttackRate = 0, _vampRate = 0, _skillCoolDownRate = 0, _dodgeRate = 0, _skillDamageMult = 1;
};

class PlayerUnitStat : public UnitStat {
public:
    PlayerUnitStat() = default;
    PlayerUnitStat(const PlayerUnitStat& origin) : UnitStat(origin) {}
    PlayerUnitStat& operator=(const PlayerUnitStat&) = default;
    explicit PlayerUnitStat(const UnitStat& origin) : UnitStat(origin) {}
    std::unique_ptr<UnitStat> GetCopyStat(const UnitStat& origin) const override { return std::make_unique<PlayerUnitStat>(origin); }

    float MaxCargo = 0; // not copied
};

class EnemyUnitStat : public UnitStat {
public:
    EnemyUnitStat() = default;
    explicit EnemyUnitStat(const UnitStat& origin) : UnitStat(origin) {}
    std::unique_ptr<UnitStat> GetCopyStat(const UnitStat& origin) const override { return std::make_unique<EnemyUnitStat>(origin); }
};

} // namespace Vantrel
