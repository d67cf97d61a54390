#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Rendering/Batch.h"

namespace Engine {

// Draws all that is to be seen, once a frame, when there is a drawing context. The world first, then what listens to `Overlay`.
class Renderer {
public:
    static Event<Batch&>& Overlay(); // canvases, texts: in the order of adding

    // Asked before the world is drawn: how much of it the overlay lets through. A veiled one is drawn now and then.
    enum class Sight { Clear, Veiled, Hidden };
    static Event<Sight&>& Covering();

    struct Figures { // of the last drawn frame
        int draws = 0, triangles = 0;
        int worldDraws = 0, worldTriangles = 0; // without the overlay
        int shadowTriangles = 0;
    };
    static const Figures& Last();
    static void Count(int triangles); // one draw call more

    // What a weak phone leaves out; Pace says when.
    struct Quality {
        bool hasClouds = true;   // and the shadow map and varnish: they come and go together, softly
        int samples = 4;         // of each pixel; 0: edges are not smooth
        int pixels = 720 * 1280; // the world is drawn with so many at most, the overlay with all
    };
    static Quality Settings;

    // Things give way before it as before the hero while he is near; every frame.
    static void KeepInSight(const Vector3& place);
    static void Shake(float amount, float seconds); // the camera trembles by so many units, falling to 0
};

} // namespace Engine
