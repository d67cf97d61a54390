/*
 * Names the three stages of a building and fixes their numbers.
 */
#pragma once
#include "Engine/Core/Enum.h"
#include "Game/Common/Names.h"

namespace Vantrel {

ENUM(BuildingStateType, NotVisible = 0, Purchasable = 1, Installed = 2)

} // namespace Vantrel
