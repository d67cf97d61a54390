#pragma once
#include <cstdint>

namespace Engine {

// A baked mesh: this, then all places, then the polygons of all places, then the library's own data.
struct NavMeshFile {
    static constexpr uint32_t Mark = 0x3156414e; // "NAV1"

    struct Place {
        float x, z;
        uint32_t firstPolygon, polygonCount;
    };
    uint32_t mark = Mark, placeCount = 0, polygonCount = 0, dataSize = 0;
};

} // namespace Engine
