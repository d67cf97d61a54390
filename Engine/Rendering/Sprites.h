#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Rendering/Texture.h"

namespace Engine {

// A flat picture in the world, in its object's x and y; for circles on the ground turn it by 90 degrees around x.
class SpriteRenderer : public Component {
public:
    Ref<Texture> Sprite;
    Color Tint;
    Vector2 Size{1, 1}; // units
    void SetSprite(std::string_view path) { Sprite = Texture::Load(path); }
    void OnCreate() override;
    void Draw(class Batch& batch, const struct Matrix& place) const;

private:
    std::string _sprite; // by path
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
