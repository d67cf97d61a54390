/*
 * A building's state as a number: hidden, for sale or built.
 */
#pragma once
#include "Engine/Core/Enum.h"
#include "Game/Types/Names.h"

namespace Vantrel {

ENUM(BuildingStateType, NotVisible = 0, Purchasable = 1, Installed = 2)

} // namespace Vantrel
