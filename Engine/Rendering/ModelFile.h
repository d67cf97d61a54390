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

struct ModelFile {
    struct Part {
        std::string name;
        int parent = -1;
        Vector3 at, center;
        Quaternion turn;
        bool hasSolids = false;
        void Describe(Bytes& bytes) {
            bytes(name), bytes(parent), bytes(at), bytes(center), bytes(turn), bytes(hasSolids);
        }
    };
    uint64_t source = 0; // tells whether the text has changed since
    bool isCharacter = false, isGrounded = true;
    std::vector<Part> parts;
    Vector3 low, high;
    int32_t triangles = 0;
    MeshFile mesh; // comes last: what a run without pictures does not read

    void DescribeHead(Bytes& bytes) {
        bytes(source), bytes(isCharacter), bytes(isGrounded), bytes(parts), bytes(low), bytes(high), bytes(triangles);
    }
    void Describe(Bytes& bytes) {
        DescribeHead(bytes);
        mesh.Describe(bytes);
    }
};

} // namespace Engine
