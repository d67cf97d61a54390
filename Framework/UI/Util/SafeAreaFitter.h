#pragma once
#include "Engine/Canvas/RectTransform.h"

namespace Quorvel {

ENUM(AreaType, None = 0, Top = 1, Bottom = 2, Vertical = 3, Left = 4, Right = 8, Horizontal = 12)

// Keeps its rectangle clear of notches and rounded edges on the chosen sides, or just within the margin that they take.
class SafeAreaFitter : public Engine::Component {
public:
    using Needs = Engine::RectTransform;

    void OnCreate() override;
    void LateUpdate() override;

private:
    void Fit();

    bool isOuter = false;
    AreaType type = AreaType::Vertical;
    int _fittedFor = -1; // number of the change of the safe area
    FIELDS(SafeAreaFitter, void, isOuter, type)
};

} // namespace Quorvel
