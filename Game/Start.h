#pragma once
#include <string>

namespace Vantrel {

// Begins the game with its loading screen, or right away in the given scene.
void StartGame(const std::string& scene);

} // namespace Vantrel
