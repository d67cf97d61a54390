/*
 * Steps a particle system by hand once a frame and draws its living pieces into the canvas mesh,
 * one quad each. LateUpdate simulates and asks for a redraw; Build then brings each piece into
 * this object's space, sizes and turns it, and picks its tile of the sprite sheet.
 */
#include "Framework/UI/Util/UIParticle.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include <cmath>

using namespace Engine;

namespace Quorvel {

COMPONENT(UIParticle)

void UIParticle::OnCreate() { particle = GetComponent<SpriteParticles>(); }
void UIParticle::Replay() {
    if (particle) particle->Restart(withChildren);
}
void UIParticle::LateUpdate() {
    if (!particle) return;
    particle->Simulate(particle->UsesUnscaledTime ? Time::UnscaledDeltaTime() : Time::DeltaTime(), withChildren);
    Redraw();
}

// The part of the picture for a piece of that age, 0 to 1: from the lower left
static Rect FindTile(const SpriteParticles::Sheet& sheet, float age) {
    if (!sheet.IsOn) return {0, 0, 1, 1};
    float frames = sheet.FrameOverTime.Evaluate(age) + sheet.StartFrame.Evaluate(age);
    // Only the fraction counts, so the frames wrap round: on a sheet of 4 by 2, 1.3 leaves a share
    // of 0.3, and int(0.3 * 8) is tile 2.
    float share = Clamp01(frames - std::floor(frames));
    int x = std::max(sheet.TilesX, 1), y = std::max(sheet.TilesY, 1);
    int index = sheet.IsSingleRow ? x * sheet.Row + int(share * float(x)) : int(share * float(x * y));
    // Keeps a row past the last, or a share of exactly 1, within the sheet.
    index %= x * y;
    // Tiles count from the top, but the rectangle from the bottom: tile 2 of 4 by 2 is in the
    // upper row, so x is 2/4 and y is 1 - 1/2.
    return {float(index % x) / float(x), 1 - float(index / x + 1) / float(y), 1 / float(x), 1 / float(y)};
}

void UIParticle::Build(CanvasMesh& mesh, const Rect&) {
    if (!particle || particle->Living().empty()) return;
    Sprite* sprite = particle->Picture.Get();
    Rect part = sprite ? sprite->Part() : Rect{0, 0, 1, 1};
    auto look = !sprite ? CanvasMesh::Look::Plain : sprite->IsMultiplied() ? CanvasMesh::Look::Sprite : CanvasMesh::Look::Picture;
    const SceneObject* space = particle->CustomSpace ? particle->CustomSpace->GetObject() : GetObject();
    Canvas* canvas = GetRectTransform()->GetCanvas();
    float scale = particle->Scaling == ParticleScaling::Shape && canvas ? canvas->ScaleFactor() : 1;

    for (const SpriteParticles::Piece& piece : particle->Living()) {
        Vector2 at = piece.position;
        if (particle->Space == ParticleSpace::World) at = GetObject()->ToLocal(Vector3(at, GetObject()->Position().z)).XY();
        if (particle->Space == ParticleSpace::Custom && space != GetObject()) at = GetObject()->ToLocal(space->ToWorld(Vector3(at))).XY();
        at = at / scale;

        Vector2 half = piece.size / 2;
        float age = 1 - piece.remaining / piece.lifetime;
        if (!particle->SizeOverTime.IsNone()) half *= particle->SizeOverTime.Evaluate(age);
        float angle = -piece.rotation * Deg2Rad, up = angle + Pi / 2;
        // At rotation 0, r is (half.x, 0) and u is (0, half.y), so the four sums below are the
        // corners of an upright quad.
        Vector2 r{half.x * std::cos(angle), half.y * std::sin(angle)}, u{half.x * std::cos(up), half.y * std::sin(up)};

        Rect tile = FindTile(particle->Tiles, age);
        Vector2 min{part.x + part.width * tile.x, part.y + part.height * tile.y};
        Vector2 max = min + Vector2{part.width * tile.width, part.height * tile.height};
        mesh.Add({{{{at - r - u, min}, {at - r + u, {min.x, max.y}}, {at + r + u, max}, {at + r - u, {max.x, min.y}}}},
                  (piece.color * GetColor()).ToBytes(),
                  sprite ? sprite->GetTexture() : nullptr,
                  look});
    }
}

} // namespace Quorvel
