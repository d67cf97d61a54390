#pragma once
#include "Engine/Canvas/Poser.h"

namespace Engine {

// Darkens what lies behind a window. It fades in with it and, when the window is closed, both are still seen for a moment. Where one window
// follows another, the second one's begins full: the world doesn't flash up between them. On a view without a dark sheet the view itself
// fades.
class Dim : public Poser {
public:
    CanvasPose GetPose() const override;
    void OnEnable() override;
    void OnDisable() override;

    bool IsNew() const; // a thumb that taps on didn't mean to close its window

    static const Dim* Parting(); // that is switched off, but still seen
    float LeftOver() const;      // of it, from 1 to 0

private:
    bool IsDark() const;
    static constexpr float FadeTime = 0.15f, PartingTime = 0.1f;
    static inline Ref<Dim> _newest, _parting;
    double _start = -100, _end = -100, _shownAt = -100;
};

} // namespace Engine
