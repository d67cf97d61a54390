#pragma once
#include "Engine/Canvas/RectTransform.h"

namespace Engine {

// How a widget is drawn with all below it, beside where it lies: layouts, touches and code see nothing of it.
struct CanvasPose {
    Vector2 shift;   // canvas units
    float angle = 0; // degrees
    float size = 1;  // around its middle
    float light = 1; // 0: black
    float alpha = 1;
    Vector2 pivot; // of the angle, from its middle
    bool IsAtRest() const { return size == 1 && light == 1 && alpha == 1 && angle == 0 && shift == Vector2(); }
};

class Poser : public Component {
public:
    using Needs = RectTransform;
    virtual CanvasPose GetPose() const = 0;
};

ENUM(EntranceWay, Hang = 0, Rise = 1, Grow = 2, Fade = 3)

// How something comes into view whenever it is switched on. Hang: a window on its cords; Rise: one that stands on the lower edge;
// Grow: a card; Fade: the dim behind them.
class Entrance : public Poser {
public:
    CanvasPose GetPose() const override;
    void OnEnable() override;
    void Play() { OnEnable(); } // once more
    void SetDelay(float seconds) { _delay = seconds; }

private:
    EntranceWay _way = EntranceWay::Hang;
    float _delay = 0;
    double _start = -100;
    FIELDS(Entrance, Poser, _way, _delay)
};

ENUM(IdleWay, Bob = 0, Beat = 1, Sway = 2)

// Moves a little for ever: arrows bob (canvas units), red dots beat (share of their size), signs sway (degrees).
class Idling : public Poser {
public:
    CanvasPose GetPose() const override;

private:
    IdleWay _way = IdleWay::Bob;
    float _amount = 5, _period = 0.8f;
    FIELDS(Idling, Poser, _way, _amount, _period)
};

} // namespace Engine
