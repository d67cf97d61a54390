#pragma once

namespace Vantrel {

// The game's scene, for those who stand in it.
class GameScene {
public:
    static bool IsReady(); // all managers and the world are there
};

} // namespace Vantrel
