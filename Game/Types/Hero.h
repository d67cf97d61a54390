#pragma once
#include "Engine/Math/Vector.h"
#include "Game/Types/Names.h"

namespace Engine {
class Collider;
class SceneObject;
} // namespace Engine
namespace Vantrel {

class CharacterBase;

// The hero, for those who ask no more of him than where he is, or what any character can do. Player.h tells the rest.
class Hero {
public:
    static bool IsThere();
    static bool Is(const SceneObject* object);
    static bool Is(const Collider* body);
    static bool IsWalking();
    static bool IsHuntingByHimself();
    static bool IsProtected(); // on his way home, or while the giant he has beaten falls and the gate opens
    // These make him.
    static CharacterBase* Get();
    static SceneObject* Object();
    static SceneObject* Center(); // of his body
    static Vector3 Place();
};

} // namespace Vantrel
