#pragma once
#include "Game/Battle/EnemySpawner.h"
#include "Game/Common/GameTimer.h"

namespace Vantrel {

class Player;

// The hero hunts by himself between the spawners where he stands, some time after the thumb let go.
class AutoHunt {
public:
    explicit AutoHunt(Player& hero);
    bool IsOn() const { return _isOn; }
    void Wait() { _timer.ReStartTimer(); } // the thumb let go
    void DontWait() { _timer.Stop(); }
    void Update(bool isDisturbed);
    void Begin(float radius); // nothing where nobody is to be hunted so near
    void End();
    Enemy* Target() const; // the nearest, none of the big ones

private:
    bool IsPossible() const;
    void SwitchOn() {
        if (IsPossible()) _isOn = true;
    }

    Player& _hero;
    GameTimer _timer;
    EnemySpawnerDetector _ground;
    bool _isOn = false;
};

} // namespace Vantrel
