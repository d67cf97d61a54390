#pragma once
#include "Engine/Math/Matrix.h"
#include "Engine/Resources/Resources.h"
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class GpuMesh;
struct ApronFile;

// A wooden thing or figure: rigid parts, each hanging from its parent. Baked from Assets/Models. What is told here needs no drawing
// context.
class Model : public Asset {
public:
    struct Part {
        std::string name;
        int parent = -1;
        Vector3 at;      // its pivot, in its parent's space
        Quaternion turn; // at rest
        bool hasSolids = false;
        Vector3 center; // of its solids, from the pivot
    };

    static Model* Load(std::string_view name); // none, with one error line, for an unknown name
    static bool Has(std::string_view name);
    static const std::vector<std::string>& Names();

    const std::vector<Part>& Parts() const { return _parts; }
    int FindPart(std::string_view name) const; // -1: none
    bool IsCharacter() const { return _isCharacter; }
    const Vector3& Low() const { return _low; } // its box at rest
    const Vector3& High() const { return _high; }
    float Radius() const { return _radius; } // half its width on the ground
    int Triangles() const { return _triangles; }

    // Places of a part at rest, in the model's space.
    const Matrix& Rest(int part) const { return _rest[size_t(part)]; }
    const Matrix& FromRest(int part) const { return _fromRest[size_t(part)]; } // and back

    GpuMesh& Mesh() const;          // while drawing only
    const ApronFile& Apron() const; // the same

    Model();
    ~Model() override;

private:
    friend Model* ReadModel(const std::string& path);

    std::vector<Part> _parts;
    std::vector<Matrix> _rest, _fromRest;
    Vector3 _low, _high;
    float _radius = 0;
    int _triangles = 0;
    bool _isCharacter = false;
    mutable std::unique_ptr<GpuMesh> _mesh;
    mutable std::unique_ptr<ApronFile> _apron;
};

// How the parts of one figure stand now: place and turn at rest, then move, turn and size.
struct Pose {
    struct Part {
        Vector3 move;
        Quaternion turn;
        Vector3 size{1, 1, 1}; // 0: hidden, with all that hangs from it
        bool isFree = false;   // flies by itself: move and turn say where its pivot is in the figure's space
    };
    Part root; // the whole figure, with its pivot on the ground
    std::vector<Part> parts;

    // Where each part is, in the figure's space.
    void Place(const Model& model, std::vector<Matrix>& places) const;
};

} // namespace Engine
