#pragma once
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/LandThing.h"
#include "Engine/Rendering/ModelFile.h"

namespace Engine {

// What the build makes of a land's text: this head, tiles of sixteen units with what is drawn, and maps of 64 units from above.
struct LandFile {
    static constexpr int TileSize = 16, MapSize = 64, MapTexels = 512;

    struct Area {
        std::vector<Vector2> outline;
        float height = 0;
        int32_t stage = 0;
        bool isWild = false;
        void Describe(Bytes& bytes) { bytes(outline), bytes(height), bytes(stage), bytes(isWild); }
    };
    struct Way {
        Vector3 from, to;
        float width = 2;
        std::string building;
        void Describe(Bytes& bytes) { bytes(from), bytes(to), bytes(width), bytes(building); }

        // Its ends lie a little on the land, or one could fall through the joint.
        static constexpr float Lap = .4f;
        bool Covers(Vector2 place, float& height) const {
            Vector2 start{from.x, from.z}, along = Vector2{to.x, to.z} - start, away = place - start;
            float length = along.Length(), ahead = Dot(away, along) / length,
                  aside = std::abs(along.x * away.y - along.y * away.x) / length;
            height = Lerp(from.y, to.y, ahead / length);
            return ahead >= -Lap && ahead <= length + Lap && aside <= width / 2;
        }
    };
    struct Block {
        Vector2 at;
        float yaw = 0, radius = 0;
        Vector2 size;
    };
    struct Stage {
        int32_t number = 0;
        std::string mood, name;
        void Describe(Bytes& bytes) { bytes(number), bytes(mood), bytes(name); }
    };
    struct Light { // of a model: on the ground around it, and around its lamp
        std::string model;
        float radius = 0, strength = 0;
        Vector3 color;
        float shineHeight = 0, shineRadius = 0, shineStrength = 0;
        Vector3 shineColor;
        void Describe(Bytes& bytes) {
            bytes(model), bytes(radius), bytes(strength), bytes(color);
            bytes(shineHeight), bytes(shineRadius), bytes(shineStrength), bytes(shineColor);
        }
    };
    float size = 0, sea = 0;
    std::vector<Area> areas;
    std::vector<Way> ways;
    std::vector<Block> blocks;
    std::vector<LandThing> things;
    std::vector<Stage> stages;
    std::vector<Light> lights;
    void Describe(Bytes& bytes) {
        bytes(size), bytes(sea), bytes(areas), bytes(ways), bytes(blocks), bytes(things), bytes(stages), bytes(lights);
    }
};

struct LandTileFile {
    struct Placed { // something that stands there by itself
        Vector3 at;
        Quaternion turn;
        float size = 1;
        int32_t model = 0;
    };
    Vector3 low, high; // of the mesh, which is relative to the tile's middle
    MeshFile mesh;
    std::vector<std::string> models;
    std::vector<Placed> things;
    void Describe(Bytes& bytes) { bytes(low), bytes(high), mesh.Describe(bytes), bytes(models), bytes(things); }
};

struct LandMapFile {
    std::vector<uint8_t> above;  // light of lamps, and open sky
    std::vector<uint16_t> shore; // distance to it, -1 inland to 5 at sea, as 0 to 1 in 16-bit floats
    void Describe(Bytes& bytes) { bytes(above), bytes(shore); }
};

} // namespace Engine
