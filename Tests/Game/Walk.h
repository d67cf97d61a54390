#pragma once
#include "Tests/Play.h"

// Leads the hero with a thumb on the glass, along the ways that there are. False when he does not come near.
bool WalkTo(Play& play, const Engine::Vector3& goal, float near = 1);
