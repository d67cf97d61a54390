#pragma once
#include "Engine/Math/Color.h"
#include "Engine/Math/Quaternion.h"
#include "Engine/Rendering/Model.h"
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// One line of an effect: how many pieces there are, and where, how large and in which colours each is at any age. docs/effects.md tells
// what the options mean.
struct PieceText {
    enum class Kind { Solid, Model, Hoop, Arc, Halo, Light, Effect, Shake };
    enum class Birth { Middle, Ring, Fan, Disc, Cloud };
    enum class Facing { Own, Aim, Eye, World };
    struct Paint {
        Color color;
        int given = -1; // or the colour that the player of the effect gives
    };
    struct Paints {
        Paint below, above;
    };

    Kind kind = Kind::Solid;
    std::string name; // of the model or effect
    std::vector<Paints> paints;
    float numbers[4] = {};

    int count = 1;
    float wait = 0, over = 0, every = 0, life = -1; // below 0: to the end of the effect
    float time = 1, size = 1;                       // of a played effect
    Paint given[3];

    Birth birth = Birth::Middle;
    Vector3 at, line;
    float radius = 0, from = 0, to = 360;

    Vector3 fly;
    float drag = 0, fall = 0, floor = 0, bounce = .35f, orbit = 0;
    bool hasFloor = false, stays = false;

    Vector3 turn, spin;
    Facing facing = Facing::Own;
    bool turnsByChance = false;

    float pop = .05f, shrink = .4f, taper = 1, beat = 0, beatTime = 1, vary = 0;
    Vector3 stretch{1, 1, 1}, grow{1, 1, 1};
    bool rises = false;
    float glow = .9f, high = .06f, open = .06f;

    Model* FindModel() const; // what it is made of

private:
    mutable Ref<Model> _model;
};

// An effect or a shot of Assets/Effects.
struct EffectText {
    bool isShot = false;
    float life = 0; // 0: endless
    float near = 0; // seen as if so many units nearer to the eye
    float lies = 0; // on the ground, below whoever stands there, and seen also where that rises up to so many units before it
    Vector2 reach;  // of a shot
    std::vector<PieceText> pieces;

    static const EffectText* Find(std::string_view name); // none when there is no such effect
    static const std::vector<std::string>& Names();
};

} // namespace Engine
