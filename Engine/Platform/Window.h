#pragma once
#include <string>

namespace Engine {

// The window with its drawing context, behind Screen and Input. For the run only.
class Window {
public:
    static bool Open(std::string& error); // as large as the screen, on the player's desk
    static void OpenHidden();             // a headless run draws its next frame, into a window that nobody sees
    static void Close();
    static void ReadEvents(); // into touches, keys and notices
    static void DrawNextFrame(bool isDrawn);
    static void Show(); // what was drawn
    static void WaitForNextFrame();
    static double DrawingSeconds(); // of the processor, since the start
};

} // namespace Engine
