#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Rendering/Model.h"
#include "Engine/Rendering/ModelFile.h"
#include <map>

namespace Engine {

// Models that the hero beside it carries, or another figure that shows through what hides it. They go along as if they were parts of it,
// and cost no draw call: a pile on a back.
class ModelLoad : public Component {
public:
    struct Piece {
        Ref<Model> model; // that nobody poses
        Matrix place;     // in the object's space
    };
    std::vector<Piece> pieces;

    ModelLoad();
    ~ModelLoad() override;

    // While drawing: the figure and its load as one mesh, made anew only when it has to grow.
    static ModelLoad* Of(const SceneObject* figure); // none when it carries nothing
    GpuMesh& MeshWith(const Model& figure);
    void AddPoses(std::vector<Matrix>& poses) const; // where each piece stands, after the figure's own parts

private:
    struct Slot {
        Ref<Model> model;
        float step = 1;
    };
    const MeshFile& ReadMesh(const Model& model);

    std::map<std::string, MeshFile> _read; // by path: a pile grows piece by piece, out of the same few models
    Ref<const Model> _figure;
    std::vector<Slot> _slots; // what is left over from a larger load is nowhere to be seen
    std::unique_ptr<GpuMesh> _mesh;
};

} // namespace Engine
