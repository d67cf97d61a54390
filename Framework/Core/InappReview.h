#pragma once

namespace Quorvel {

// Asks the player to rate the game.
class InappReview {
public:
    static void Show(); // tells analytics that he was asked
};

} // namespace Quorvel
