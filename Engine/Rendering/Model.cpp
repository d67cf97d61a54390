/*
 * Reads a baked model in two steps. ReadModel takes the head alone: parts, box and counts, and
 * works out where the parts rest, while Mesh and Apron go back to the file when drawing first
 * asks. Pose::Place later walks the same list of parts to say where they stand in a pose. Both
 * walks go once from front to back, so a parent must come before its children.
 */
#include "Engine/Rendering/Model.h"
#include "Engine/Core/Log.h"
#include "Engine/Rendering/Baked.h"
#include "Engine/Rendering/Gpu.h"
#include <algorithm>

namespace Engine {

Model::Model() = default;
Model::~Model() = default;

Model* ReadModel(const std::string& path) {
    std::string content, file = Resources::FindFile(path, {".model"});
    if (file.empty() || !Resources::ReadFile(file, content)) return nullptr;
    Bytes bytes(content);
    ModelFile baked;
    baked.DescribeHead(bytes);
    if (!bytes.IsWhole()) {
        Log::Error("The model " + path + " is damaged: build the game anew.");
        return nullptr;
    }
    Model* model = Make<Model>();
    for (const ModelFile::Part& part : baked.parts) {
        model->_parts.push_back({part.name, part.parent, part.at, part.turn, part.hasSolids, part.center});
        Matrix own = Matrix::Place(part.at, part.turn);
        // The parent's matrix is looked up in the list that is still growing: part 3 may hang from
        // part 1, never from part 4.
        model->_rest.push_back(part.parent < 0 ? own : model->_rest[size_t(part.parent)] * own);
        model->_fromRest.push_back(model->_rest.back().Inverse());
    }
    model->_low = baked.low;
    model->_high = baked.high;
    // Half of the wider side: a box 2 wide and 1 deep has radius 1.
    model->_radius = std::max(baked.high.x - baked.low.x, baked.high.z - baked.low.z) / 2;
    model->_triangles = baked.triangles;
    model->_isCharacter = baked.isCharacter;
    return model;
}
ASSET(Model, ReadModel)

static std::string PathOf(std::string_view name) { return "Models/" + std::string(name); }

Model* Model::Load(std::string_view name) {
    Model* model = Resources::Load<Model>(PathOf(name));
    if (!model) Log::Error("There is no model " + std::string(name) + ".");
    return model;
}

bool Model::Has(std::string_view name) { return !Resources::FindFile(PathOf(name), {".model"}).empty(); }

const std::vector<std::string>& Model::Names() {
    static const std::vector<std::string> names = [] {
        std::vector<std::string> all;
        for (const std::string& path : Resources::List("Models", ".model"))
            if (std::string name = path.substr(path.rfind('/') + 1); !name.starts_with("Piece.")) all.push_back(name);
        return all;
    }();
    return names;
}

int Model::FindPart(std::string_view name) const {
    for (size_t i = 0; i < _parts.size(); ++i)
        if (_parts[i].name == name) return int(i);
    return -1;
}

GpuMesh& Model::Mesh() const {
    // A lost mesh is read from the file again, and the apron is replaced with it, so don't keep a
    // reference to either past a later call.
    if (!_mesh || _mesh->IsLost()) {
        ModelFile baked;
        ReadBaked(Path(), ".model", baked);
        _mesh = std::make_unique<GpuMesh>(baked.mesh);
        _apron = std::make_unique<ApronFile>(std::move(baked.apron));
    }
    return *_mesh;
}

const ApronFile& Model::Apron() const {
    // Called for what it leaves behind: it fills _apron.
    Mesh();
    return *_apron;
}

void Pose::Place(const Model& model, std::vector<Matrix>& places) const {
    auto matrix = [](const Part& part) { return Matrix::Place(part.move, part.turn, part.size); };
    Matrix whole = matrix(root);
    places.resize(model.Parts().size());
    for (size_t i = 0; i < places.size(); ++i) {
        const Model::Part& part = model.Parts()[i];
        // A free part leaves out its parent and the root, but its children still hang from where
        // it flies.
        if (i < parts.size() && parts[i].isFree) {
            places[i] = matrix(parts[i]);
            continue;
        }
        Matrix own = Matrix::Place(part.at, part.turn);
        // The pose is applied within the place at rest, so a move runs along the part's resting
        // axes. Parts beyond the end of the pose stay at rest.
        if (i < parts.size()) own = own * matrix(parts[i]);
        places[i] = (part.parent < 0 ? whole : places[size_t(part.parent)]) * own;
    }
}

} // namespace Engine
