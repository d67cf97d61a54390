#pragma once
#include "Engine/Math/Quaternion.h"
#include "Engine/Text/Bytes.h"
#include <cstdint>

namespace Engine {

// What the build makes of a model, and of each tile of land: sixteen bytes a corner.
struct MeshFile {
    struct Vertex {
        int16_t position[3]; // in steps of `step`
        uint8_t part;        // land: 1 on ground that grain runs over
        uint8_t glow;
        uint32_t normal; // ten bits each
        uint8_t color[3];
        uint8_t occlusion;
        bool operator==(const Vertex&) const = default;
    };
    float step = 1;
    std::vector<Vertex> vertices;
    std::vector<uint16_t> triangles;

    void Describe(Bytes& bytes) {
        bytes(step);
        bytes(vertices);
        bytes(triangles);
    }
};

// How much sky the ground around a standing model still sees, in texels of the land's maps.
struct ApronFile {
    Vector2 corner;
    int32_t width = 0, height = 0;
    std::vector<uint8_t> open;
    void Describe(Bytes& bytes) { bytes(corner), bytes(width), bytes(height), bytes(open); }
};

struct ModelFile {
    struct Part {
        std::string name;
        int parent = -1;
        Vector3 at, center;
        Quaternion turn;
        bool hasSolids = false;
        void Describe(Bytes& bytes) { bytes(name), bytes(parent), bytes(at), bytes(center), bytes(turn), bytes(hasSolids); }
    };
    uint64_t source = 0; // tells whether the text has changed since
    bool isCharacter = false, isGrounded = true;
    std::vector<Part> parts;
    Vector3 low, high;
    int32_t triangles = 0;
    MeshFile mesh; // what a run without pictures does not read comes last
    ApronFile apron;

    void DescribeHead(Bytes& bytes) {
        bytes(source), bytes(isCharacter), bytes(isGrounded), bytes(parts), bytes(low), bytes(high), bytes(triangles);
    }
    void Describe(Bytes& bytes) {
        DescribeHead(bytes);
        mesh.Describe(bytes);
        apron.Describe(bytes);
    }
};

} // namespace Engine
