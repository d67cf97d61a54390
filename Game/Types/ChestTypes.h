/*
 * How far the opening of a chest is; ChestStatus starts in Revealing.
 */
#pragma once
#include "Engine/Core/Enum.h"
#include "Game/Types/Names.h"

namespace Vantrel {

ENUM(E_ChestOpenState, Unknown = -1, Idle = 0, Revealing = 1, RevealComplete = 2)

} // namespace Vantrel
