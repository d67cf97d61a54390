#pragma once
#include "Engine/Core/Ref.h"
#include "Game/Types/Names.h"

namespace Engine {
class SceneObject;
}
namespace Vantrel {

class FieldChest;
class Player;

// The chest that the hero carries in both arms; he does not fight meanwhile.
class ChestInArms {
public:
    explicit ChestInArms(Player& hero) : _hero(hero) {}
    explicit operator bool() const { return _id != -1; }
    void PickUp(int32_t chestId, FieldChest* chest);
    void HandOver(); // the chest house takes it
    void Drop();     // it can be taken again
    void GoTo(SceneObject* arms);
    void LayOut(); // into his arms, or beside him: what he had not brought home when the game ended

private:
    Player& _hero;
    int32_t _id = -1;
    Ref<FieldChest> _chest;
};

} // namespace Vantrel
