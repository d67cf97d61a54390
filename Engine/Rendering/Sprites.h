#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Rendering/Sprite.h"

namespace Engine {

// A drawing that lies in the world, in its object's x and y; for circles on the ground turn it by 90 degrees around x.
class SpriteRenderer : public Component {
public:
    Color Tint;
    Vector2 Size{1, 1}; // units
    Sprite* GetSprite() const { return _sprite.Get(); }
    void SetSprite(Sprite* sprite) { _sprite = sprite; }
    void Draw(class Batch& batch, const struct Matrix& place) const;

private:
    Ref<Sprite> _sprite;
    FIELDS(SpriteRenderer, void, _sprite, Tint, Size)
};

// The soft shadow right under a figure. Without it figures seem to float.
class BlobShadow : public Component {
public:
    float Radius = 2; // times the object's scale
    float Strength = .6f;
    FIELDS(BlobShadow, void, Radius, Strength)
};

// Something that shines: a soft disc of light towards the eye, and light on the ground around it.
class Lamp : public Component {
public:
    Color Light{1, .5f, .1f, 1};
    float Radius = 2, Strength = .4f;
    bool IsOnGround = false; // lies on the ground instead of facing the eye
    FIELDS(Lamp, void, Light, Radius, Strength, IsOnGround)
};

} // namespace Engine
