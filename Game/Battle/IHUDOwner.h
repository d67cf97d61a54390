#pragma once
#include "Engine/Core/Enum.h"
#include "Engine/Math/Vector.h"
#include "Game/Types/Names.h"

namespace Engine {
class SceneObject;
}
namespace Vantrel {

ENUM(E_CharacterHUDType, Unknown = -1, Player = 0, Enemy = 1, Ally = 2, Enemy_Unique = 3, Enemy_Elite = 4, Enemy_Boss = 5)

// Somebody over whose head a health bar and a level can float.
class IHUDOwner {
public:
    virtual Vector3 GetWorldPos_ForHUDShow() const = 0;
    virtual E_CharacterHUDType HUDType() const = 0;
    virtual SceneObject* GetOwnerObject() const = 0;

protected:
    ~IHUDOwner() = default;
};

} // namespace Vantrel
