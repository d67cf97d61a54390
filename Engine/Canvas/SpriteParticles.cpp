/*
 * Pieces are plain records that Emit creates with rolled values and Simulate moves, recolours and
 * removes. Restart empties the list and gives the first burst; after that each Simulate call moves
 * the living pieces before it adds new ones, so a new piece is first seen where it began. Nothing
 * here draws.
 */
#include "Engine/Canvas/SpriteParticles.h"
#include "Engine/Math/Mathf.h"
#include <algorithm>
#include <cmath>

namespace Engine {

COMPONENT(SpriteParticles)

// What flies on a canvas is only to look at: its chance is its own, so that a drawn run plays like one that nobody draws.
static float Roll(Vector2 range) {
    // An xorshift, which would stay at 0 if it ever were 0. The upper 24 bits fit a float exactly,
    // so the fraction stays below 1.
    static uint32_t state = 2463534242u;
    state ^= state << 13, state ^= state >> 17, state ^= state << 5;
    return LerpUnclamped(range.x, range.y, float(state >> 8) / 16777216.f);
}

void SpriteParticles::Restart(bool withChildren) {
    _pieces.clear();
    _time = _owed = 0;
    Emit(Burst);
    if (withChildren)
        for (SceneObject* child : GetObject()->Children())
            for (auto* below : child->GetComponentsInChildren<SpriteParticles>()) below->Restart(false);
}

void SpriteParticles::Emit(int count) {
    // What exceeds MaxCount is dropped, not made up for later.
    for (; count > 0 && int(_pieces.size()) < MaxCount; --count) {
        Piece piece;
        float angle = (Direction + Roll({-Spread / 2, Spread / 2})) * Deg2Rad;
        piece.position = {Roll({-Area.x / 2, Area.x / 2}), Roll({-Area.y / 2, Area.y / 2})};
        piece.velocity = Vector2{std::cos(angle), std::sin(angle)} * Roll(Speed);
        if (Space == ParticleSpace::World) { // from here on they stay in the world
            Vector3 place = GetObject()->ToWorld(Vector3(piece.position));
            // The difference of two converted points takes on the object's turn and scale, but not
            // its place.
            piece.velocity = (GetObject()->ToWorld(Vector3(piece.position + piece.velocity)) - place).XY();
            piece.position = place.XY();
        }
        piece.size = Vector2::One * Roll(Size);
        piece.rotation = Roll(Rotation);
        piece.spin = Roll(Spin);
        piece.remaining = piece.lifetime = std::max(Roll(Lifetime), 0.01f);
        piece.color = StartColor;
        _pieces.push_back(piece);
    }
}

void SpriteParticles::Simulate(float seconds, bool withChildren) {
    for (Piece& piece : _pieces) {
        piece.remaining -= seconds;
        piece.velocity += Gravity * seconds;
        piece.position += piece.velocity * seconds;
        piece.rotation += piece.spin * seconds;
        float age = 1 - piece.remaining / piece.lifetime;
        // Set afresh from StartColor each time; otherwise the alpha factor would pile up step by
        // step.
        piece.color = Lerp(StartColor, EndColor, age);
        if (!AlphaOverTime.IsNone()) piece.color.a *= Clamp01(AlphaOverTime.Evaluate(age));
    }
    std::erase_if(_pieces, [](const Piece& piece) { return piece.remaining <= 0; });

    bool isEmitting = IsLooping || _time < Duration;
    _time += seconds;
    if (isEmitting) {
        // A rate of 10 at 60 frames a second owes a sixth of a piece per frame; the fraction is
        // kept until it makes a whole one.
        _owed += Rate * seconds;
        Emit(int(_owed));
        _owed -= std::floor(_owed);
        if (IsLooping && Duration > 0 && _time >= Duration) {
            _time = std::fmod(_time, Duration);
            Emit(Burst);
        }
    }
    if (withChildren)
        for (SceneObject* child : GetObject()->Children())
            for (auto* below : child->GetComponentsInChildren<SpriteParticles>()) below->Simulate(seconds, false);
}

} // namespace Engine
