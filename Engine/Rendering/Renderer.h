#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Rendering/Batch.h"

namespace Engine {

// Draws all that is to be seen, once a frame, when there is a drawing context. The world first, then what listens to `Overlay`.
class Renderer {
public:
    static Event<Batch&>& Overlay(); // canvases, texts: in the order of adding

    struct Figures { // of the last drawn frame
        int draws = 0, triangles = 0;
        int worldDraws = 0, worldTriangles = 0, shadowTriangles = 0;
    };
    static const Figures& Last();

    // What a weak phone leaves out, in this order.
    struct Quality {
        bool hasClouds = true, hasVarnish = true, hasShadowMap = true;
        int samples = 4;
        int height = 1280; // the world is drawn at this size at most, the overlay in full
    };
    static Quality Settings;

    static void Shake(float amount, float seconds); // the camera trembles
};

} // namespace Engine
