#pragma once
#include "Engine/Navigation/NavWay.h"
#include "Game/Battle/Wavering.h"
#include "Game/DivadaVadad/InteractionPlace.h"
#include <memory>
#include <optional>

namespace Vantrel {

class Enemy;
class HarvestableObject;
class HuntFears;
class HuntFinds;
class HuntHaul;
class Player;
class StackableItem;

// What the hero does next by himself. What stands first here comes first.
enum class E_HuntStep {
    Flee,   // from a giant, and while he is weak from everybody: who is beaten loses his pockets
    Hurry,  // to his goal, past everything: the player has just sent him there, or a giant is after him
    Dodge,  // out of a mark on the ground, before the blow falls
    Wait,   // until it has fallen where he wants to go
    Strike, // whom he has beside him: it would strike him while he does something else
    Pay,    // he stands still until a building has all that it wants, or he has no more
    Gather, // what lies a few steps away: it won't for ever
    Chase,  // a foe that he may fight by himself; Goldhat, once he runs, before what lies there
    Work,   // at a tree or a rock, if one is asked for, or the thumb has begun with them; before a foe that is farther away
    Walk,   // to his goal
    Rest    // he is weak, the thumb has to go on, or there is nothing to do
};
struct HuntStep {
    E_HuntStep kind = E_HuntStep::Rest;
    Enemy* foe = nullptr;
    const Component* thing = nullptr; // that he gathers, or works at
    Vector3 place;                    // to where he walks or flees
};

// What is the thumb's: on the way to his goal he stops before it.
enum class E_Halt {
    None,
    Foe,    // his goal, with a name of its own and a match for him
    House,  // his goal: its button waits for a tap
    Chest,  // that is ready, and that the player likes to open
    Guard,  // somebody strong beside his goal
    Ambush, // who has just driven him off waits behind the next pad
    NewLand // where he has never beaten anybody
};

// What the hero wants while he hunts by himself. `Next` says what he does about it.
class HuntGoals {
public:
    explicit HuntGoals(Player& hero);
    ~HuntGoals();
    HuntFears& Fears() const { return *_fears; }
    HuntFinds& Finds() const { return *_finds; }
    HuntHaul& Haul() const { return *_haul; }
    void Update(bool isByHimself);
    void TakeOver(); // the thumb leads him, and has the last word
    HuntStep Next();
    bool HasWork();

    // ---- Where all that leads. The first that there is:
    // 1. a gift that he can reach in time, first the one that the player has tapped: they vanish
    // 2. a chest beside his way that he can carry home
    // 3. home, with full pockets; with less before a giant, a long way, or when it lies beside his way
    // 4. at home the house where a chest is ready, for a while
    // 5. where the yellow arrow leads, unless the thumb was awaited there in vain
    // 6. his prey: whom an errand wants, or who brings most
    SceneObject* Goal() const;
    bool IsGoal(const Component* thing) const;
    Enemy* LoneGoal() const;                                   // a giant, or another who lives alone and is a match for him
    bool IsGoalAnEmptyCamp() const;                            // whose foes will soon be back
    std::optional<Vector3> FindWay() const;                    // to where he walks first; none where he stops
    const Vector3* NextOnWayTo(const SceneObject& goal) const; // none when he goes elsewhere
    bool IsOnHisWay() const { return _isOnHisWay; }            // to what is far: others don't hold him
    Vector3 Ahead(float steps) const;                          // of him, on his way
    bool IsForPortal() const;                                  // his way home, with full pockets, or where he is cut off
    static bool IsJustSent();                                  // by the player, whatever the thumb has done since
    bool IsPreyAsked() const;                                  // by an errand
    bool IsInNewLand() const;                                  // he has just come there, and wants to look round
    StackableItem* FindGoods() const;                          // that lie a few steps away, and for which he has room
    HarvestableObject* FindHarvest() const;                    // a tree or rock near him

    // ---- Where he waits for the thumb
    E_Halt Halt() const { return _halt; }
    const Enemy* HaltsBefore() const { return _haltsBefore.Get(); } // him or her
    bool IsAwaitingThumb() const;           // he stays there, and has only gone a few steps to beat somebody or to gather
    bool IsFacingFoe() const;               // he has come to whom he was sent to, and stays there for the thumb, whatever else there is
    static bool IsThumbs(const Enemy& foe); // he doesn't begin that fight by himself

    // ---- What others tell him
    void SetPrey(SceneObject* prey) { _prey = prey; }
    void SetEarning(bool isEarning) { _isEarning = isEarning; }
    bool IsEarning() const { return _isEarning; }   // until his pockets are full, since the thumb did not come to where the arrow leads
    void EnterNewLand();                            // the thumb did not come to its gate
    void SetAskedToStay(bool stays);                // where the thumb has left him: he fights and gathers there only
    void SetSent(bool isSent) { _isSent = isSent; } // by the player: also into new lands

private:
    static constexpr float CLOSE = 4, NEAR = 9, TO_ENTER = 90, ASIDE = 5;

    void UpdateCraft(bool isByHimself);
    void UpdateWay();
    E_Halt FindHalt();
    bool IsNear(const Enemy& foe) const;

    Enemy* Target() const;
    Enemy* FindFleeting() const;
    float ReachFor(const Enemy& foe, bool isAsked) const;
    bool IsInReach(const Enemy& foe) const;

    Enemy* FindAmbush(const Vector3& place) const; // who has just driven him off from there
    bool IsNewLandAhead() const;
    bool IsBetterElsewhere() const;

    Player& _hero;
    const std::unique_ptr<HuntFears> _fears;
    const std::unique_ptr<HuntFinds> _finds;
    const std::unique_ptr<HuntHaul> _haul;
    Ref<SceneObject> _prey;
    E_InteractionType _craft{}; // that the thumb has begun with
    bool _isEarning = false, _isSent = false, _isAskedToStay = false;

    E_Halt _halt = E_Halt::None;
    Ref<Enemy> _haltsBefore, _chased;
    float _haltedAt = -100, _facedAt = -100, _entersUntil = 0, _enteredAt = -100;
    int32_t _farthest = 0; // land in which he has been
    NavRoute _route;
    bool _isSetOut = false; // from home or from his flight, to his prey
    bool _isOnHisWay = false;
    Wavering _wavering;

    float _ledAt = -100; // by the thumb
    Vector3 _stay;       // where he is asked to
};

} // namespace Vantrel
