/*
 * Works out poses from the interface clock whenever they are asked for, without a step per frame.
 * Entrance measures from the moment OnEnable noted, plus the delay; Idling keeps no state, so
 * those with equal periods move in step.
 */
#include "Engine/Canvas/Poser.h"
#include "Engine/Canvas/Motion.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include <algorithm>
#include <cmath>

namespace Engine {

COMPONENT(Entrance)
COMPONENT(Idling)

void Entrance::OnEnable() { _start = Time::InterfaceNow() + _delay; }

CanvasPose Entrance::GetPose() const {
    float past = float(Time::InterfaceNow() - _start);
    if (past > 1) return {};
    if (past < 0) return {.alpha = 0}; // its turn is yet to come
    auto share = [past](float seconds) { return std::min(past / seconds, 1.f); };
    CanvasPose pose;
    switch (_way) {
    case EntranceWay::Hang: { // swings about the screen's upper edge, where its cords end
        constexpr float fall = 0.26f, swing = 0.3f;
        float way = Motion::Back().Evaluate(share(fall));
        pose.shift.y = 90 * (1 - way);
        pose.angle = -2 * (1 - way);
        // One full swing whose reach shrinks from 1 degree to 0. It begins at 0, where the fall
        // ends, so nothing jumps.
        if (float t = past - fall; t > 0 && t < swing) pose.angle = std::sin(t / swing * 2 * Pi) * (1 - t / swing);
        pose.pivot = {0, 640};
        break;
    }
    case EntranceWay::Rise: pose.shift.y = -120 * (1 - Motion::Out().Evaluate(share(0.22f))); break;
    // Unclamped, so that the 1.08 of Back shows as a size of 0.6 + 0.4 * 1.08 = 1.032.
    case EntranceWay::Grow: pose.size = LerpUnclamped(0.6f, 1.f, Motion::Back().Evaluate(share(0.22f))); break;
    case EntranceWay::Fade: pose.alpha = share(0.15f); break;
    }
    return pose;
}

CanvasPose Idling::GetPose() const {
    // The remainder is taken in double, as a float would lose the fractions of a large time.
    float phase = float(std::fmod(Time::InterfaceNow(), double(std::max(_period, 0.01f)))) / std::max(_period, 0.01f);
    float wave = std::sin(phase * 2 * Pi);
    CanvasPose pose;
    switch (_way) {
    case IdleWay::Bob: pose.shift.y = _amount * wave; break;
    case IdleWay::Beat: pose.size = 1 + _amount * std::max(0.f, std::sin(std::min(phase * 4, 1.f) * Pi)); break; // a beat, then a rest
    case IdleWay::Sway: pose.angle = _amount * wave; break;
    }
    return pose;
}

} // namespace Engine
