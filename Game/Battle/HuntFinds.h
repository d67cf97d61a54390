#pragma once
#include "Engine/Core/Ref.h"
#include "Game/Types/Names.h"

namespace Engine {
class SceneObject;
}
namespace Vantrel {

class HuntGoals;
class Player;

// What the hero turns aside for while he hunts by himself: gifts, before they vanish, and chests.
class HuntFinds {
public:
    HuntFinds(const Player& hero, const HuntGoals& goals) : _hero(hero), _goals(goals) {}
    void Look();                                        // now and then
    SceneObject* Place() const { return _place.Get(); } // of a gift that he can reach in time, else of a chest that he can carry home
    void TakeGift(SceneObject* gift) { _taken = gift; } // he has waited enough for the thumb to do it
    void LeaveGift(SceneObject* gift) { _left = gift; } // the player wants him to go on
    bool HasLeft(const SceneObject* gift) const { return gift == _left; }

    void SetReadyChests(SceneObject* house, int32_t count);
    SceneObject* ChestHouse() const { return _chestHouse.Get(); }
    bool IsChestReady() const;                       // there, near him, and to be seen to
    bool IsAtChests() const;                         // he stands there, and one is ready or soon will be
    void LeaveReadyChests() { _leftReady = _ready; } // until another one is ready

private:
    SceneObject* FindGift(const SceneObject* sought, bool isIdle, const SceneObject* last) const;
    SceneObject* FindChest() const;

    const Player& _hero;
    const HuntGoals& _goals;
    Ref<SceneObject> _place, _taken, _left;
    float _nextLook = 0;
    Ref<SceneObject> _chestHouse;
    int32_t _ready = 0, _leftReady = 0; // chests there
};

} // namespace Vantrel
