#pragma once
#include "Engine/Math/Vector.h"
#include "Game/Types/Names.h"
#include <memory>
#include <string>

namespace Quorvel::Statics {
struct EnemyData;
}
namespace Vantrel {

// How much an enemy can take.
class IHealthStrategy {
public:
    virtual ~IHealthStrategy() = default;
    virtual int64_t GetMaxHealth() const = 0;
};

// How fast it is, in tenths of units a second.
class ISpeedStrategy {
public:
    ISpeedStrategy(float baseSpeed, float retreatSpeed) : _baseSpeed(baseSpeed), _retreatSpeed(retreatSpeed) {}
    virtual ~ISpeedStrategy() = default;
    float GetBaseSpeed() const { return _baseSpeed; }
    float GetRetreatSpeed() const { return _retreatSpeed; }
    virtual float CalculateSpeedMultiplierByHealth(float current, float maximum) const = 0; // the speed itself, for its health

protected:
    float _baseSpeed, _retreatSpeed;
};

// What happens at every hit, also at one that does no damage.
class IDamageStrategy {
public:
    virtual ~IDamageStrategy() = default;
    virtual void ExecuteDamaged(const Vector3& position) = 0;
};

// The parts of an enemy that differ between kinds.
class EnemyStrategyFactory {
public:
    static std::unique_ptr<IHealthStrategy> CreateHealthStrategy(const EnemyData& data);  // some grow with the hero's strength
    static std::unique_ptr<ISpeedStrategy> CreateSpeedStrategy(const EnemyData& data);    // the gold goblin runs faster the more it hurts
    static std::unique_ptr<IDamageStrategy> CreateDamagedStrategy(const EnemyData& data); // and loses a coin at every hit
};

} // namespace Vantrel
