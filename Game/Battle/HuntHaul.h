#pragma once
#include "Game/Types/Names.h"
#include <cstdint>

namespace Engine {
class SceneObject;
}
namespace Vantrel {

class HuntGoals;
class Player;

// What the hero has in his pockets while he hunts by himself, and when he brings it home.
class HuntHaul {
public:
    HuntHaul(const Player& hero, const HuntGoals& goals) : _hero(hero), _goals(goals) {}
    void Update();
    bool IsHomeward() const { return _isHomeward; }      // until they are empty
    void SetMissing(int64_t goods) { _missing = goods; } // for his task: he brings all in one go, if his pockets hold it
    bool IsFarFromPortal() const;                        // at home
    static SceneObject* FindLastAsked();                 // near him, of whom a quest wants only a few more: he would come back for them

private:
    bool WantsHome() const;
    float Enough() const;

    const Player& _hero;
    const HuntGoals& _goals;
    int64_t _missing = 0, _most = 0; // that they have held
    float _emptyAt = 0;
    bool _isHomeward = false;
};

} // namespace Vantrel
