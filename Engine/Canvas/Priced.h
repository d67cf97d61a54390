#pragma once
#include "Engine/Canvas/Controls.h"

namespace Engine {

// Beside a button: a tap on it costs something, or asks whether it may. Touches keeps those taps from it that were meant for what lay
// there before.
class Priced : public Component {
public:
    static void
    KeepPlace(const Control& control); // of one that goes: for a moment nothing that costs answers there, unless a tap closed it
};

// Beside a button that says yes to a question: it hears nobody before that could be read, and no thumb that steers.
class Answer : public Component {
public:
    bool IsReadable() const;
    void OnEnable() override;

private:
    float _readFor = 0.5f; // seconds
    FIELDS(Answer, void, _readFor)
    double _since = 0;
};

// What a button says to who taps it while it is switched off.
class Refusal : public Component {
public:
    static void Set(Button* button, std::string why);
    static std::string Of(const Button* button); // none while it can be pressed

private:
    std::string _why;
    FIELDS(Refusal, void, _why)
};

} // namespace Engine
