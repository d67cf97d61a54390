#include "Engine/Rendering/Sprites.h"
#include "Engine/Rendering/Batch.h"

namespace Engine {

COMPONENT(SpriteRenderer)
COMPONENT(BlobShadow)
COMPONENT(Lamp)

void SpriteRenderer::OnCreate() {
    if (!_sprite.empty()) SetSprite(_sprite);
}

void SpriteRenderer::Draw(Batch& batch, const Matrix& place) const {
    if (!Sprite) return;
    Vector2 half = Size / 2;
    uint32_t color = Tint.ToBytes();
    Batch::Vertex corners[] = {{place.Point({-half.x, -half.y, 0}), {0, 0}, color},
                               {place.Point({-half.x, half.y, 0}), {0, 1}, color},
                               {place.Point({half.x, half.y, 0}), {1, 1}, color},
                               {place.Point({half.x, -half.y, 0}), {1, 0}, color}};
    batch.DrawQuad(Sprite.Get(), Batch::Kind::Picture, corners);
}

} // namespace Engine
