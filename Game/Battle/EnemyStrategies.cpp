/*
 * Turns an enemy's data row into three small objects: one tells its maximum health, one its speed,
 * one what a hit sets off. The classes stay in an unnamed namespace, so other code gets them
 * through the factory at the bottom and sees only the interfaces. Health is chosen by
 * MaxHp_DPSMult, speed and hits by the row's key.
 */
#include "Game/Battle/EnemyStrategies.h"
#include "Engine/Math/Mathf.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/Statics/EnemyData.h"

namespace Vantrel {

namespace {

class SimpleHealthStrategy : public IHealthStrategy {
public:
    explicit SimpleHealthStrategy(int64_t maxHealth) : _maxHealth(maxHealth) {}
    int64_t GetMaxHealth() const override { return _maxHealth; }

private:
    int64_t _maxHealth;
};

class DpsHealthStrategy : public IHealthStrategy {
public:
    static constexpr float DPS_ADJUST_RATE = 0.95f, SKILL_APPLY_FACTOR = 0.5f;
    DpsHealthStrategy(int64_t maxHealth, float seconds) : _maxHealth(maxHealth), _maxHpDPSMult(seconds) {}
    int64_t GetMaxHealth() const override {
        using Power = TotalPowerManager;
        // Worked out anew at each call, so the result follows the hero's power; until the manager
        // is initialised the plain base value stands in.
        if (!Power::IsInit()) return _maxHealth;
        // Only weapon DPS is multiplied by the seconds. With 10 seconds, weapons at 100 together
        // and skills at 40 and 20, this is 1000 + 20 + 10 = 1030; times 0.95 plus a base of 500
        // gives 1478.5.
        float dps = _maxHpDPSMult * float(Power::DPS_MainWeapon() + Power::DPS_SubWeapons()) +
                    SKILL_APPLY_FACTOR * float(Power::DPS_MainWeapon_Skill()) + SKILL_APPLY_FACTOR * float(Power::DPS_SubWeapons_Skill());
        return TruncToLong(dps * DPS_ADJUST_RATE + float(_maxHealth));
    }

private:
    int64_t _maxHealth;
    float _maxHpDPSMult;
};

class SimpleSpeedStrategy : public ISpeedStrategy {
public:
    using ISpeedStrategy::ISpeedStrategy;
    float CalculateSpeedMultiplierByHealth(float, float) const override { return _baseSpeed; }
};

class HealthBasedSpeedStrategy : public ISpeedStrategy {
public:
    static constexpr float MIN_SPEED_RATE = 0.7f;
    using ISpeedStrategy::ISpeedStrategy;
    float CalculateSpeedMultiplierByHealth(float current, float maximum) const override {
        // With a base speed of 10 it gives 7 at full health, 8.5 at half and nearly 10 close to
        // death. The maximum must not be zero.
        return ((1 - current / maximum) * (1 - MIN_SPEED_RATE) + MIN_SPEED_RATE) * _baseSpeed;
    }
};

class SimpleDamagedStrategy : public IDamageStrategy {
    // Does nothing, so that ordinary kinds also get an object instead of null.
    void ExecuteDamaged(const Vector3&) override {}
};

class GoldDropDamagedStrategy : public IDamageStrategy {
    static constexpr float SPREAD_POWER = 1, SPIT_RANDOM_ANGLE = 40;
    void ExecuteDamaged(const Vector3& position) override {
        StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType::Stackable_Gold, 1, 1, position, true, SPREAD_POWER, {},
                                                          SPIT_RANDOM_ANGLE);
    }
};

bool IsGoldGoblin(const EnemyData& data) { return data.key == EnemyData::CH2_Goblin_Gold; }

} // namespace

std::unique_ptr<IHealthStrategy> EnemyStrategyFactory::CreateHealthStrategy(const EnemyData& data) {
    if (data.MaxHp_DPSMult == 0) return std::make_unique<SimpleHealthStrategy>(data.MaxHp);
    return std::make_unique<DpsHealthStrategy>(data.MaxHp, data.MaxHp_DPSMult);
}
std::unique_ptr<ISpeedStrategy> EnemyStrategyFactory::CreateSpeedStrategy(const EnemyData& data) {
    if (IsGoldGoblin(data)) return std::make_unique<HealthBasedSpeedStrategy>(data.MoveSpeed, data.RetreatSpeed);
    return std::make_unique<SimpleSpeedStrategy>(data.MoveSpeed, data.RetreatSpeed);
}
std::unique_ptr<IDamageStrategy> EnemyStrategyFactory::CreateDamagedStrategy(const EnemyData& data) {
    if (IsGoldGoblin(data)) return std::make_unique<GoldDropDamagedStrategy>();
    return std::make_unique<SimpleDamagedStrategy>();
}

} // namespace Vantrel
