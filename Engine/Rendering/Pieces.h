#pragma once

namespace Engine {

class View;

// Adds the pieces of all effects that are seen.
void CollectPieces(View& view);

} // namespace Engine
