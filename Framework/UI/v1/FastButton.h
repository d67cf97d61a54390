#pragma once
#include "Engine/Canvas/Controls.h"

namespace Quorvel {

// Fires when it is pressed, not when it is let go; at most twice a second of real time.
class FastButton : public Engine::Button {
public:
    void OnPointerDown(const Engine::Pointer& pointer) override;
    void OnPointerClick(const Engine::Pointer&) override {}

private:
    double sec = 0; // when it fired last
};

} // namespace Quorvel
