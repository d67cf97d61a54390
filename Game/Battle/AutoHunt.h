#pragma once
#include "Game/Battle/EnemySpawner.h"
#include "Game/Common/GameTimer.h"

namespace Vantrel {

class Player;
class StackableItem;
class HarvestableObject;

// The hero hunts by himself in the camps that one sees around him, some time after the thumb let go.
class AutoHunt {
public:
    explicit AutoHunt(Player& hero);
    bool IsOn() const { return _isOn; }
    void Wait() { _timer.ReStartTimer(); } // the thumb let go
    void DontWait() { _timer.Stop(); }
    void Update(bool isDisturbed);
    float Nears() const { return _nears; } // how much of that time is over, 0 to 1; 0 as well when nothing will come of it
    void Begin();                          // nothing where there is nobody to hunt
    void End();
    Enemy* Target() const;                  // the nearest, none of the big ones
    StackableItem* FindGoods() const;       // that lie a few steps away, and for which he has room
    HarvestableObject* FindHarvest() const; // a tree or rock near him, while a quest asks for it

private:
    static constexpr float IN_SIGHT = 5, INSIDE = 0.01f; // from the edge of a camp
    static constexpr float CLOSE = 4;                    // to a foe
    bool IsPossible() const;
    bool FindGround();
    bool FindWork();
    bool IsInVillage() const;
    bool IsResting() const;
    void SwitchOn();

    Player& _hero;
    GameTimer _timer;
    EnemySpawnerDetector _ground;
    bool _isOn = false;
    float _nears = 0;
};

} // namespace Vantrel
