#pragma once
#include "Tools/Land/World.h"
#include "Tools/Models/Shapes.h"

namespace Engine {

class Library;

// Saws all terraces, and lays floors on them. Vertices of part 1 are ground that grain runs over.
Mesh SawLand(const World& world, const Library& library);

} // namespace Engine
