/*
 * Smooths somebody's steps into a speed, a turn and a drift, and foretells from them where he will
 * be. Follow has to see each frame's place before Ahead is asked.
 */
#include "Game/Battle/Course.h"
#include "Engine/Math/Mathf.h"
#include "Game/Common/Exrensions.h"
#include <utility>

namespace Vantrel {

static constexpr float FASTEST = 10;                      // units a second
static constexpr float TURN_TIME = 0.25f, DRIFT_TIME = 1; // seconds over which they are taken, since a thumb turns in jerks

void Course::Follow(const Vector3& place, float seconds) {
    if (seconds <= 0) return;
    Vector3 speed = (place - std::exchange(_place, place)).Flat() / seconds;
    // One unit in 0.05 seconds makes 20 a second: a jump, not a walk.
    if (speed.Length() > FASTEST) speed = {}; // he was put there
    float turn = 0;
    if (!speed.IsZero() && !_speed.IsZero())
        turn = DeltaAngle(Exrensions::ToRad(_speed) * Rad2Deg, Exrensions::ToRad(speed) * Rad2Deg) * Deg2Rad / seconds;
    // A frame of 0.025 seconds takes over a tenth of the difference.
    _turn += (std::clamp(turn, -2 * Pi, 2 * Pi) - _turn) * Clamp01(seconds / TURN_TIME);
    _speed = speed;
    // The drift turns along with him, or a steady circle would average out to nothing.
    _drift = Quaternion::Euler(0, _turn * Rad2Deg * seconds, 0) * _drift;
    _drift += (speed - _drift) * Clamp01(seconds / DRIFT_TIME);
}
Vector3 Course::Ahead(float seconds) const {
    if (_speed.IsZero()) return _place;
    float half = _turn * seconds / 2, heading = Exrensions::ToRad(_drift) + half; // the chord of his arc
    // At speed 4 with drift 2 this is 0.5, and straight ahead he gets 2 * 0.25 = 0.5 units in a
    // second.
    float steadiness = Clamp01(_drift.Length() / _speed.Length());
    // Near zero the quotient would become 0 / 0, so a nearly straight way counts as 1.
    float length = _drift.Length() * steadiness * steadiness * seconds * (std::abs(half) < 0.01f ? 1 : std::sin(half) / half);
    return _place + Vector3(std::sin(heading), 0, std::cos(heading)) * length;
}

} // namespace Vantrel
