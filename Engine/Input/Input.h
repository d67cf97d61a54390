#pragma once
#include "Engine/Math/Vector.h"
#include <span>
#include <string>

namespace Engine {

// A finger on the glass, or the mouse with its button held. In pixels from the lower left.
struct Touch {
    enum class Phase { Began, Held, Ended, Cancelled }; // Cancelled: the system took it away
    int id = 0;
    Phase phase = Phase::Began;
    Vector2 position;
    Vector2 start; // where it came down
    bool IsDown() const { return phase == Phase::Began || phase == Phase::Held; }
};

// Keys: letters and digits by their capital character, IsPressed('C'), and these.
namespace Key {
constexpr int Enter = 256, Escape = 257, Backspace = 258, Tab = 259, Space = ' ', Delete = 260, Left = 261, Right = 262, Up = 263,
              Down = 264, Back = 265; // a phone's own
}

// What the player does, the same all through a frame. Every touch is seen to begin in one frame and to end in a later one.
class Input {
public:
    static std::span<const Touch> Touches(); // in the order in which they came down; ended ones are there for one more frame
    static const Touch* Find(int id);
    static bool IsHeld(int key);
    static bool IsPressed(int key); // it went down in this frame
    static const std::string& TypedText();

    // What happens to the glass and the keys: called by the window, and by whoever plays in its place.
    static void Down(int id, Vector2 position);
    static void Move(int id, Vector2 position);
    static void Up(int id);
    static void CancelAll(); // the window lost its focus
    static void SetKey(int key, bool isHeld);
    static void Type(std::string_view text);
};

} // namespace Engine
