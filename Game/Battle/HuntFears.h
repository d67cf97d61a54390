#pragma once
#include "Engine/Core/Ref.h"
#include "Game/Battle/Danger.h"

namespace Vantrel {

class HuntGoals;
class Player;

// How the hero looks after himself while he hunts by himself: from whom he runs, and when he is too weak to go on.
class HuntFears {
public:
    HuntFears(const Player& hero, const HuntGoals& goals) : _hero(hero), _goals(goals) {}
    void Update();
    bool IsWeak() const { return _isWeak; }
    bool IsRecovering() const; // weak, and nobody is after him: he rests until he is well, or goes home past nobody

    bool IsPursued() const; // by anybody near
    Enemy* Pursuer() const; // from whom he runs
    bool HasToFlee() const;
    Vector3 NextInFlight();                                         // to where
    bool IsFleeing() const { return _danger == E_Danger::Fleeing; } // until nobody is after him
    bool IsPassing() const { return _danger == E_Danger::Passing; } // whoever is after him: he runs on to his goal
    Enemy* FledFrom(float memory) const;                            // within so many seconds

    void SetArePocketsLost(bool areLost);
    bool ArePocketsLost() const { return _arePocketsLost; } // and still lie where he can get them
    bool IsSlippingOut() const;                             // with them, of the ring where they lay
    Enemy* FindGuard(const Vector3& goods) const;           // his pockets he fetches also from within a ring

private:
    enum class E_Danger { None, Passing, Fleeing };

    void UpdateStrength();
    void CountDefeat();
    void UpdateDanger();
    bool IsWayClear() const; // nobody would see him on his next steps
    bool IsBoundForSafety() const;

    const Player& _hero;
    const HuntGoals& _goals;
    bool _isWeak = false, _arePocketsLost = false, _hasPocketsBack = false;
    E_Danger _danger = E_Danger::None;
    Flight _flight;
    Ref<Enemy> _fledFrom;
    float _fledAt = 0;
    int32_t _bane = 0; // the kind that drove him off the last time
    int64_t _killsThen = 0;
};

} // namespace Vantrel
