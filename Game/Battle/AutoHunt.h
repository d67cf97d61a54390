#pragma once
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/HuntGoals.h"
#include "Game/Battle/HuntWords.h"

namespace Quorvel::Statics {
struct QuestData;
}
namespace Vantrel {

// When the hero hunts by himself: some time after the thumb let go, out there soon, at home once the player could choose what to buy. What
// he does then are his `HuntGoals`; here is told what he leaves to the thumb.
class AutoHunt {
public:
    explicit AutoHunt(Player& hero);
    HuntGoals& Goals() { return _goals; }
    bool IsJustSent() const;                              // by a tap on a task or on the map, and no thumb has led him since
    bool IsOn() const { return _leave != E_Leave::None; } // he goes on as soon as there is something to do
    bool IsUnderWay() const { return _isUnderWay; }       // by himself, as the screen tells
    bool CameByHimself() const { return _isByHimself; }   // no thumb has led him since
    void WaitForFirstTouch() { _isNew = true; }
    void TakeOver(); // the thumb lies on the glass
    void LetGo();
    void Resume();           // after what had held him up
    void Switch(bool isOn);  // by the player: off for good; or on at once, wherever he is
    bool LooksOff() const;   // he stands there, and will until the player does something
    bool IsSwitchOn() const; // as who taps it has seen it: not while it fills, nor just after
    bool IsSwitchedOff() const { return _isOff; }
    bool RestsByHand() const; // he was left standing there, and won't go on by himself
    void Update(bool isDisturbed);
    float Nears() const { return _nears; } // how much of that time is over, 0 to 1; 0 as well when nothing will come of it
    void Begin();                          // nothing where there is nothing to do
    void End();                            // until he has rested again
    bool Spares(const Enemy& foe) const;   // else his weapons, which reach far, would begin the thumb's fights

private:
    // Each includes those before it.
    enum class E_Leave {
        None,
        GoOn,    // from where he stands in the open
        SetOut,  // from a house, or from work
        Anywhere // at once, past gifts and opponents and into new lands: the player has tapped his sign
    };
    bool IsWaiting() const; // for his time to go on
    bool IsPossible() const;
    bool IsResting() const;
    bool IsWorking() const; // at a tree or a rock
    bool IsStandingStill() const;
    bool IsAtHouse() const; // the fire is one, too
    void UpdateRest(bool isDisturbed);
    void UpdateStandstill();
    void UpdateHalt();
    void UpdateFreedom();
    bool IsThere();
    float Patience();
    bool FindCamp();
    void ShowUnderWay(bool isUnderWay);

    Enemy* Opponent() const; // whom the thumb has begun to fight
    SceneObject* GiftBeside() const;
    void TellHalt();

    Player& _hero;
    HuntGoals _goals;
    HuntWords _words;
    EnemySpawnerDetector _camp; // in which he stands
    E_Leave _leave = E_Leave::None;
    bool _isNew = false;                    // no thumb has ever led him
    bool _isOff = false, _isWanted = false; // the player has switched it off, or on
    bool _isUnderWay = false;
    bool _isFree = false;      // to leave the place where the thumb has left him
    bool _isGathering = false; // what his task wants, until he has it
    float _stayTime = 0;       // there, with the same task
    const QuestData* _task = nullptr;
    const QuestData* _sentFor = nullptr; // a task, by a tap: until it is done, or the thumb leads him elsewhere
    Vector3 _ledFrom;
    double _ledAt = 0, _arrivedAt = -100;
    bool _isInterrupted = false; // by a screen
    bool _isByHimself = false;   // he came to where he is: no thumb has led him since
    float _restTime = 0;         // undisturbed, since the thumb let go or he had nothing more to do
    float _stillTime = 0;        // while nothing comes of that
    float _gateTime = 0;         // before a new land
    bool _hasSeenChests = false; // ready ones, to which he has led the player
    float _nears = 0, _idleTime = 0, _letGoAt = 0, _nearedAt = -100;
    int64_t _cargo = 0;
};

} // namespace Vantrel
