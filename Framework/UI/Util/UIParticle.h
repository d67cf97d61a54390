#pragma once
#include "Engine/Canvas/SpriteParticles.h"

namespace Quorvel {

// Draws the particles of its object among the widgets, so that they sort and are masked with them.
class UIParticle : public Engine::Graphic {
public:
    UIParticle() { _receivesTouches = false; }

    bool WithChildren() const { return withChildren; }
    Engine::SpriteParticles* Particle() const { return particle.Get(); }
    void Replay(); // from the start

    void OnCreate() override;
    void LateUpdate() override;
    void Build(Engine::CanvasMesh& mesh, const Engine::Rect& rect) override;

private:
    bool withChildren = true;
    Engine::Ref<Engine::SpriteParticles> particle;
    FIELDS(UIParticle, Engine::Graphic, withChildren)
};

} // namespace Quorvel
