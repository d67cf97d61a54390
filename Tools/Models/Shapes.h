#pragma once
#include "Engine/Math/Matrix.h"
#include "Engine/Math/Outline.h"
#include "Engine/Rendering/ModelFile.h"
#include <cstdint>
#include <vector>

namespace Engine {

// A triangle mesh while it is being made. Colours are sRGB.
struct Mesh {
    struct Vertex {
        Vector3 position, normal, color;
        float occlusion = 1; // 1: open sky
        float glow = 0;
        int part = 0;
    };
    std::vector<Vertex> vertices;
    std::vector<uint32_t> triangles;

    uint32_t Add(const Vertex& vertex) {
        vertices.push_back(vertex);
        return uint32_t(vertices.size() - 1);
    }
    void Triangle(uint32_t a, uint32_t b, uint32_t c) { triangles.insert(triangles.end(), {a, b, c}); }
    void Quad(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }
    void Append(const Mesh& other);
    void Transform(const Matrix& matrix);
    void GetBox(Vector3& low, Vector3& high) const;
};

// Colours run from the first one at the bottom to the second at the top. Corners show sanded wood.
struct Paint {
    Vector3 below, above;
    float low = 0, high = 1;
    float edge = 1; // strength of the sanded corners
    float glow = 0;
    bool isPiece = false; // painted when it is drawn: green marks the edge

    Vector3 At(float y) const;
    Vector3 EdgeAt(float y) const;
    void Between(const Outline& profile); // from its lowest to its highest point
};
Vector3 SandedEdge(const Vector3& color, float strength);
Vector3 Mix(const Vector3& a, const Vector3& b, float t);

// What a shape is cut with.
struct Cut {
    float bevel = .035f;
    float cell = .5f; // greatest distance of vertices on flat faces
    int sides = 0;    // of round shapes; 0: by their size
    bool isFaceted = false, isSoft = false;
};

// All stand on y = 0 but the ball and the plate, which are centred.
void AddBox(Mesh& mesh, const Vector3& size, Vector2 top, const Cut& cut, const Paint& paint);
void AddLathe(Mesh& mesh, Outline profile, bool isClosed, Vector2 oval, const Cut& cut, const Paint& paint); // x: radius
void AddBall(Mesh& mesh, const Vector3& radius, const Cut& cut, const Paint& paint);
struct Joint {
    Vector3 at;
    float radius;
};
void AddTube(Mesh& mesh, std::vector<Joint> joints, const Cut& cut, const Paint& paint);
void AddPlate(Mesh& mesh, Outline outline, float thickness, const Cut& cut, const Paint& paint);
void AddCrescent(Mesh& mesh, float radius, float width, float from, float to, float thickness, const Paint& paint);

// Vertices once each, triangles looking outwards, positions in steps.
MeshFile Pack(const Mesh& mesh, float step, const std::string& name);

} // namespace Engine
