#pragma once
#include <functional>
#include <string>
#include <vector>

namespace Engine {

// What the outside world lays over the whole game: an advertisement, the consent form, the store's sheet. While it is open the game stands
// still, as on a phone: it hears that it is paused, no clock but the wall clock moves, and nothing below is touched.
// Without a window it answers itself, and its seconds pass on the wall clock.
struct Panel {
    struct Choice {
        std::string text;
        float after = 0;  // seconds until it can be tapped
        float before = 0; // seconds until it is gone; 0: it stays
    };
    std::string look; // the template that shows it: "Advertisement", "Form" or "Store", below Assets/UI/Services
    std::string title, text;
    float seconds = 0;           // shown, with how much of them is left
    std::vector<Choice> choices; // one or two
    int ownChoice = 0;           // what a headless player taps
    bool needsAnswer = false;    // else the key that goes back takes the last choice

    // The answer comes when the game runs again. One panel after the other.
    static void Open(Panel panel, std::function<void(int choice)> answer);
    static const Panel* Current(); // none when none is open
    static float SecondsOpen();
    static void Choose(int choice); // not before its time
};

} // namespace Engine
