/*
 * Joins a figure's mesh and those of its carried pieces into one, with a slot for each piece that
 * counts as one more part after the figure's own. MeshWith adds slots and builds the mesh, then
 * AddPoses appends a matrix per slot in the same order, so poses must already hold the figure's
 * parts.
 */
#include "Engine/Rendering/ModelLoad.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Rendering/Baked.h"
#include "Engine/Rendering/Gpu.h"
#include <algorithm>

namespace Engine {

COMPONENT(ModelLoad)

ModelLoad::ModelLoad() = default;
ModelLoad::~ModelLoad() = default;

ModelLoad* ModelLoad::Of(const SceneObject* figure) {
    for (ModelLoad* load : Living<ModelLoad>())
        if (load->GetObject() == figure && !load->pieces.empty()) return load;
    return nullptr;
}

GpuMesh& ModelLoad::MeshWith(const Model& figure) {
    bool isNew = !_mesh || _mesh->IsLost() || !(_figure == &figure);
    if (isNew) _slots.clear();
    for (const Piece& piece : pieces) {
        auto isSame = [&](const auto& other) { return other.model == piece.model; };
        // Compares counts per model: with one slot for a log, the pieces log, log, stone add a
        // second log and a stone. Fewer pieces remove no slot, so a shrinking load builds nothing.
        if (std::ranges::count_if(_slots, isSame) >= std::ranges::count_if(pieces, isSame)) continue;
        _slots.push_back({piece.model});
        isNew = true;
    }
    if (!isNew) return *_mesh;

    _figure = &figure;
    MeshFile whole = ReadMesh(figure);
    for (size_t i = 0; i < _slots.size(); ++i) {
        const MeshFile& carried = ReadMesh(*_slots[i].model);
        _slots[i].step = carried.step;
        size_t first = whole.vertices.size();
        for (MeshFile::Vertex vertex : carried.vertices) {
            // Must match the place AddPoses gives this slot: with 10 figure parts, slot 2 is part
            // 12.
            vertex.part = uint8_t(figure.Parts().size() + i);
            whole.vertices.push_back(vertex);
        }
        for (uint16_t corner : carried.triangles) whole.triangles.push_back(uint16_t(first + corner));
    }
    _mesh = std::make_unique<GpuMesh>(whole);
    return *_mesh;
}

const MeshFile& ModelLoad::ReadMesh(const Model& model) {
    auto [found, isNew] = _read.try_emplace(model.Path());
    if (ModelFile file; isNew) {
        ReadBaked(model.Path(), ".model", file);
        found->second = std::move(file.mesh);
    }
    return found->second;
}

void ModelLoad::AddPoses(std::vector<Matrix>& poses) const {
    std::vector<bool> isPlaced(pieces.size());
    for (const Slot& slot : _slots) {
        // Size zero: a slot that finds no piece shrinks to a point.
        Matrix place = Matrix::Scaling({});
        for (size_t i = 0; i < pieces.size(); ++i)
            if (!isPlaced[i] && pieces[i].model == slot.model) {
                // The carried vertices keep the steps of their own file, so the slot's matrix
                // brings the scale. Marking the piece keeps two equal ones from sharing it.
                place = pieces[i].place * Matrix::Scaling(Vector3(1, 1, 1) * slot.step);
                isPlaced[i] = true;
                break;
            }
        poses.push_back(place);
    }
}

} // namespace Engine
