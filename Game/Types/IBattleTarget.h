#pragma once
#include "Engine/Math/Vector.h"
#include "Game/Types/Names.h"

namespace Engine {
class SceneObject;
}
namespace Vantrel {

class CharacterBase;

// A character as those see it who aim at it and measure the way to it.
class IBattleTarget {
public:
    virtual SceneObject* Transform() const = 0;
    virtual float GetBattleRange() const = 0;
    virtual bool IsAlive() const = 0;
    virtual float ColRadius() const = 0;
    virtual void AddOnDeadSubscriber(CharacterBase* unit) = 0; // who counts it, or aims at it, hears of its end
    virtual void RemoveOnDeadSubscriber(CharacterBase* unit) = 0;

protected:
    ~IBattleTarget() = default;
};

} // namespace Vantrel
