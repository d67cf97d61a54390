#pragma once
#include "Engine/Math/Vector.h"
#include "Engine/Text/Statement.h"

namespace Engine {

// A statement of a world's text, and the stage it belongs to. The text says itself what its words mean: docs/world.md.
struct LandThing {
    Statement text;
    int stage = 0;
    int names = 0;           // how many of its first words are names and ids, not places
    std::string model, plot; // what it shows, and what stands there until it is bought; "" for places and ways

    std::string_view Word() const { return text.word; }
    Vector2 Place(int number = 0) const { // where it stands; ways have a second one
        auto first = size_t(names + 2 * number);
        return {text.Number(first), text.Number(first + 1)};
    }
    const std::string& Model() const { return model; }
    const std::string& Plot() const { return plot; }
    float Face(float fallback = 180) const { return text.Number("face", fallback); }
    float Size() const { return text.Number("size", 1); }
    void Describe(auto& bytes) { text.Describe(bytes), bytes(stage), bytes(names), bytes(model), bytes(plot); }
};

} // namespace Engine
