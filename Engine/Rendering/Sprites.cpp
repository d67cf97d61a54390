/*
 * Draws a sprite as one quad in the world, sized by the component and not by the sprite's own
 * Size.
 */
#include "Engine/Rendering/Sprites.h"
#include "Engine/Rendering/Batch.h"

namespace Engine {

COMPONENT(SpriteRenderer)
COMPONENT(BlobShadow)
COMPONENT(Lamp)

void SpriteRenderer::Draw(Batch& batch, const Matrix& place) const {
    // Leaving here also spares the loading of a texture that nobody would see, since GetTexture
    // loads it at its first call.
    if (!_sprite || Tint.a <= 0) return;
    Vector2 half = Size / 2, low = _sprite->Part().Min(), high = _sprite->Part().Max();
    uint32_t color = Tint.ToBytes();
    Batch::Vertex corners[] = {{place.Point({-half.x, -half.y, 0}), low, color},
                               {place.Point({-half.x, half.y, 0}), {low.x, high.y}, color},
                               {place.Point({half.x, half.y, 0}), high, color},
                               {place.Point({half.x, -half.y, 0}), {high.x, low.y}, color}};
    batch.DrawQuad(_sprite->GetTexture(), _sprite->IsMultiplied() ? Batch::Kind::Multiplied : Batch::Kind::Picture, corners);
}

} // namespace Engine
