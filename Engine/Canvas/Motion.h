#pragma once
#include "Engine/Math/Curve.h"

namespace Engine::Motion {

// How things on canvases move, from 0 to 1: quickly in, beyond the goal and back, slowly away.
const Curve& Out();
const Curve& Back();
const Curve& In();

} // namespace Engine::Motion
