#pragma once
#include "Engine/Core/Component.h"

namespace Quorvel {

// What all scene components of the framework and the game have in common.
class BehaviourBase : public Engine::Component {};

} // namespace Quorvel
