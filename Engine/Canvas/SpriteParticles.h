#pragma once
#include "Engine/Canvas/Graphic.h"
#include <span>

namespace Engine {

ENUM(ParticleSpace, Local = 0, World = 1, Custom = 2)
ENUM(ParticleScaling, Hierarchy = 0, Shape = 1) // Shape: positions are measured in pixels, whatever the canvas's scale

// Flat pieces that fly: where they are and how they look. Who draws them also moves them on, frame by frame.
class SpriteParticles : public Component {
public:
    using Needs = RectTransform;

    struct Piece {
        Vector2 position, velocity, size;
        float rotation = 0, spin = 0; // degrees, clockwise
        Color color;
        float remaining = 0, lifetime = 1; // seconds
    };
    // The picture is a sheet of tiles, one a frame
    struct Sheet {
        bool IsOn = false, IsSingleRow = false;
        int TilesX = 1, TilesY = 1, Row = 0;
        Curve FrameOverTime = Curve::Linear(0, 0, 1, 1), StartFrame;
        FIELDS(Sheet, void, IsOn, IsSingleRow, TilesX, TilesY, Row, FrameOverTime, StartFrame)
    };

    int MaxCount = 60;
    float Duration = 1;
    bool IsLooping = true, UsesUnscaledTime = false;
    int Burst = 0;                             // at the start of each round
    float Rate = 10;                           // a second
    Vector2 Area;                              // where they begin: a rectangle of this size
    Vector2 Lifetime{0.6f, 1}, Speed{60, 120}; // from, to
    float Direction = 90, Spread = 360;        // degrees: 0 right, 90 up
    Vector2 Gravity;                           // units a second, each second
    Vector2 Size{16, 28};
    Vector2 Rotation, Spin;            // degrees, and a second
    Curve SizeOverTime, AlphaOverTime; // over their life; without keys 1
    Color StartColor, EndColor;
    ParticleSpace Space = ParticleSpace::Local;
    Ref<RectTransform> CustomSpace;
    ParticleScaling Scaling = ParticleScaling::Hierarchy;
    Ref<Sprite> Picture;
    Sheet Tiles;
    FIELDS(SpriteParticles, void, MaxCount, Duration, IsLooping, UsesUnscaledTime, Burst, Rate, Area, Lifetime, Speed, Direction, Spread,
           Gravity, Size, Rotation, Spin, SizeOverTime, AlphaOverTime, StartColor, EndColor, Space, CustomSpace, Scaling, Picture, Tiles)

    std::span<const Piece> Living() const { return _pieces; }
    void Simulate(float seconds, bool withChildren = true);
    void Restart(bool withChildren = true); // from 0, without pieces
    bool IsOver() const { return !IsLooping && _time >= Duration && _pieces.empty(); }

    void OnEnable() override { Restart(false); }

private:
    void Emit(int count);
    std::vector<Piece> _pieces;
    float _time = 0, _owed = 0; // pieces that the rate has not yet given
};

} // namespace Engine
