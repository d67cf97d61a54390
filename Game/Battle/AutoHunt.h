#pragma once
#include "Engine/Navigation/NavWay.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/DivadaVadad/InteractionPlace.h"
#include <optional>

namespace Vantrel {

class Player;
class StackableItem;
class HarvestableObject;

// Some time after the thumb let go, the hero goes on by himself: out there soon, at home once the player could choose what to buy. He
// follows the yellow arrow, picks up what lies there, and beats who stands in his way, Goldhat too; who else has a name of his own, gifts
// and new lands he leaves to the thumb. While none leads him he goes for whom he sees, or for the next tree or rock after those that he has
// begun with.
class AutoHunt {
public:
    explicit AutoHunt(Player& hero);
    bool IsOn() const { return _isOn; }             // he goes on as soon as there is something to do
    bool IsUnderWay() const { return _isUnderWay; } // by himself, as the screen tells
    void WaitForFirstTouch() { _isNew = true; }
    void TakeOver(); // the thumb lies on the glass
    void LetGo();
    void Resume() { _isOn = !_isOff; } // after what had held him up
    void Switch(bool isOn);            // by the player: off for good; or on at once, wherever he is
    bool LooksOff() const;             // he stands there, and will until the player does something
    bool IsSwitchedOff() const { return _isOff; }
    void Update(bool isDisturbed);
    float Nears() const { return _nears; }         // how much of that time is over, 0 to 1; 0 as well when nothing will come of it
    void Begin();                                  // nothing where there is nothing to do
    void End();                                    // until he has rested again
    Enemy* Target() const;                         // none of the big ones, and nobody while he is weak
    bool Spares(const Enemy& foe) const;           // else his weapons, which reach far, would wake it for him
    bool HasToFlee() const;                        // they are after him then
    bool IsRecovering() const;                     // nobody is, and he rests until he is well
    static Enemy* FindGuard(const Vector3& place); // a giant or a strong lone one, who would see him there
    static bool IsPaying();                        // for a building: he stays until all is there, or he has no more
    std::optional<Vector3> FindWay();              // where the arrow leads him; without one, to his prey
    Vector3 WayOut();                              // of danger: home, unless that leads past it
    void SetPrey(SceneObject* prey) { _prey = prey; }
    void SetArePocketsLost(bool areLost) { _arePocketsLost = areLost; } // and still lie where he can get them
    bool IsEarning() const { return _isEarning; } // until his pockets are full, since the thumb did not come to where the arrow leads
    StackableItem* FindGoods() const;             // that lie a few steps away, and for which he has room
    HarvestableObject* FindHarvest() const;       // a tree or rock near him

private:
    static constexpr float INSIDE = 0.01f; // a camp
    static constexpr float CLOSE = 4;      // to a foe
    bool IsPossible() const;
    Vector3 FindWayOut();
    Enemy* Opponent() const; // whom he has begun to fight
    Enemy* Pursuer() const;  // from whom he runs
    bool IsBoundForSafety() const;
    Enemy* LoneGoal() const;    // whom the arrow shows: he leaves him to the thumb
    static bool IsSentToTask(); // by a tap on it
    void LookForGift();
    SceneObject* GiftBeside() const;
    bool IsToTell() const;
    void LeaveToThumb(SceneObject* thing, const std::string& word);
    void LeaveToThumb(const Enemy& foe, const char* word);
    void LeaveToThumb(const Enemy& foe);
    bool IsStandingStill() const;
    void UpdateRest(bool isDisturbed);
    void UpdateCraft();
    void UpdateStrength();
    int32_t NewLandAhead(const Vector3& next) const; // 0: none there, to where he walks now
    bool IsGoal(const Component* thing) const;       // that the arrow shows
    SceneObject* Goal() const;
    bool IsGoalAnEmptyCamp() const;
    bool WantsHome() const;
    bool IsAwaitedAt(const Vector3& place) const;
    bool IsPortalNearer() const; // full pockets may go through it
    void UpdateWay();
    bool IsPreyAsked() const; // by an errand
    bool IsBetterElsewhere() const;
    bool FindWork();
    bool FindCamp();
    void CountDefeat();
    bool IsResting() const;
    void ShowUnderWay(bool isUnderWay);

    Player& _hero;
    EnemySpawnerDetector _camp; // in which he stands
    E_InteractionType _craft{}; // that he has begun with
    bool _isOn = false, _isUnderWay = false, _isWeak = false, _isFullTold = false;
    bool _isOff = false;                         // the player has switched it off
    bool _isSent = false;                        // and on again: he leaves home, gifts and the edge of a new land at once
    bool _isRested = false;                      // he leaves home
    bool _isNew = false;                         // no thumb has ever led him
    bool _isFleeing = false, _isPassing = false; // until nobody is after him
    bool _isEarning = false, _isThumbsTurn = false, _arePocketsLost = false;
    bool _isBrought = false;  // to where he stands, by himself: no thumb has come since
    bool _isHomeward = false; // with what he carries, before he goes on
    int32_t _newLand = 0;     // before which he stands
    bool _isSetOut = false;   // from home or from his flight, to his prey
    bool _isOnHisWay = false; // to what is far
    Vector3 _place;           // where he has last come forward
    Vector3 _out;             // of danger
    float _outUntil = 0;
    float _restTime = 0;  // undisturbed, since the thumb let go or he had nothing more to do
    float _stillTime = 0; // while nothing comes of that
    float _nears = 0, _idleTime = 0, _treadTime = 0, _resolve = 0;
    int32_t _bane = 0; // the kind that drove him off the last time
    int64_t _killsThen = 0, _cargo = 0;
    Ref<SceneObject> _left; // to the thumb, and he has said so
    Ref<SceneObject> _prey, _fledFrom;
    Ref<SceneObject> _gift, _leftGift; // to which he goes; beside which he has waited enough
    float _fledAt = 0, _letGoAt = 0, _nextLook = 0;
    NavRoute _route, _routeHome;
};

} // namespace Vantrel
