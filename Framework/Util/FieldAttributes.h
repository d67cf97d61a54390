/*
 * Holds plain values that describe the limits of a vector field or that it is read-only; nothing
 * here applies them or checks that a minimum lies below its maximum.
 */
#pragma once
#include <cstdint>

namespace Quorvel {

// Notes on fields, for editors that show them.
struct PropertyAttribute {};

struct MinVectorAttribute : PropertyAttribute {
    float minX, minY, minZ, minW;
    // Axes that are left out get a minimum of 0, not an absent one.
    explicit MinVectorAttribute(float minX, float minY = 0, float minZ = 0, float minW = 0)
        : minX(minX), minY(minY), minZ(minZ), minW(minW) {}
};
struct MinVectorIntAttribute : PropertyAttribute {
    int32_t minX, minY, minZ, minW;
    explicit MinVectorIntAttribute(int32_t minX, int32_t minY = 0, int32_t minZ = 0, int32_t minW = 0)
        : minX(minX), minY(minY), minZ(minZ), minW(minW) {}
};
struct RangeVectorAttribute : PropertyAttribute {
    float minX, maxX, minY, maxY, minZ, maxZ, minW, maxW;
    // Bounds come in pairs, axis by axis: (0, 1, -5, 5) means x from 0 to 1 and y from -5 to 5,
    // with z and w both 0 to 0.
    RangeVectorAttribute(float minX, float maxX, float minY = 0, float maxY = 0, float minZ = 0, float maxZ = 0, float minW = 0,
                         float maxW = 0)
        : minX(minX), maxX(maxX), minY(minY), maxY(maxY), minZ(minZ), maxZ(maxZ), minW(minW), maxW(maxW) {}
};
struct RangeVectorIntAttribute : PropertyAttribute {
    int32_t minX, maxX, minY, maxY, minZ, maxZ;
    // Takes three axes; unlike the float form it has no w.
    RangeVectorIntAttribute(int32_t minX, int32_t maxX, int32_t minY = 0, int32_t maxY = 0, int32_t minZ = 0, int32_t maxZ = 0)
        : minX(minX), maxX(maxX), minY(minY), maxY(maxY), minZ(minZ), maxZ(maxZ) {}
};
struct ReadOnlyAttribute : PropertyAttribute {
    bool RuntimeOnly;
    explicit ReadOnlyAttribute(bool runtimeOnly = false) : RuntimeOnly(runtimeOnly) {}
};

} // namespace Quorvel
