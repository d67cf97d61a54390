#include "Engine/Rendering/LandDrawing.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Model.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Rendering/Shaders.h"
#include <algorithm>
#include <cmath>

namespace Engine {

static constexpr int MapsWidth = LandFile::MapTexels * 2; // two maps each way stay in memory: more than is ever seen

bool LandDrawing::Find() {
    Land* land = nullptr;
    for (Component* component : TypeOf<LandRenderer>().living)
        if (component->Exists() && component->IsActiveAndEnabled()) land = static_cast<LandRenderer*>(component)->GetLand();
    if (land == _land) return land;
    _land = land;
    _tiles.clear();
    std::ranges::fill(_maps, std::pair{999, 0});
    if (land) _path = land->Path();
    return land;
}

float LandDrawing::GroundBelow(const Camera& camera) const {
    const SceneObject* object = camera.GetObject();
    Vector3 hit;
    return _land->Raycast(object->Position(), object->Forward(), 200, hit) ? hit.y : 0;
}

template<class File> static bool ReadBaked(const std::string& path, const char* ending, File& file) {
    std::string content, found = Resources::FindFile(path, {ending});
    if (found.empty() || !Resources::ReadFile(found, content)) return false;
    Bytes bytes(content);
    file.Describe(bytes);
    return bytes.IsWhole();
}

LandDrawing::Tile* LandDrawing::FindTile(int column, int row) {
    auto [it, isNew] = _tiles.try_emplace({column, row});
    if (!isNew) return it->second.get();
    auto tile = std::make_unique<Tile>();
    if (!ReadBaked(_path + "." + std::to_string(column) + "." + std::to_string(row), ".tile", tile->file)) return nullptr;
    tile->middle = {(float(column) + .5f) * LandFile::TileSize, 0, (float(row) + .5f) * LandFile::TileSize};
    tile->reach = std::max((tile->file.high - tile->file.low).Length() / 2, float(LandFile::TileSize)) + 2;
    if (!tile->file.mesh.vertices.empty()) tile->mesh.emplace(tile->file.mesh);
    tile->file.mesh = {};
    for (const std::string& name : tile->file.models) tile->models.push_back(Model::Load(name));
    it->second = std::move(tile);
    return it->second.get();
}

void LandDrawing::Collect(View& view) {
    Vector2 low, high;
    view.GetGroundBox(low, high);
    LoadMaps(low, high);
    ++_frame;
    auto index = [](float value) { return int(std::floor(value / LandFile::TileSize)); };
    for (int row = index(low.y); row <= index(high.y); ++row)
        for (int column = index(low.x); column <= index(high.x); ++column) {
            Tile* tile = FindTile(column, row);
            if (!tile) continue;
            tile->lastSeen = _frame;
            if (tile->mesh && view.Touches(tile->middle, tile->reach))
                view.Add(View::Kind::Land, *tile->mesh)
                    .SetPlace(Matrix::Translation(tile->middle) * Matrix::Scaling(Vector3(1, 1, 1) * tile->mesh->Step()));
            for (const LandTileFile::Placed& thing : tile->file.things) {
                const Model* model = tile->models[size_t(thing.model)];
                if (!model || !view.Touches(thing.at + Vector3(0, model->High().y * thing.size / 2, 0),
                                            (model->High() - model->Low()).Length() / 2 * thing.size))
                    continue;
                GpuMesh& mesh = model->Mesh();
                Instance& instance = view.Add(View::Kind::Thing, mesh);
                instance.SetPlace(Matrix::Place(thing.at, Quaternion::Euler(thing.turn), Vector3(1, 1, 1) * thing.size) *
                                  Matrix::Scaling(Vector3(1, 1, 1) * mesh.Step()));
            }
        }
    if (_tiles.size() > 400) std::erase_if(_tiles, [this](auto& entry) { return !entry.second || entry.second->lastSeen < _frame - 600; });
}

void LandDrawing::LoadMaps(Vector2 low, Vector2 high) {
    if (!_worldMap) {
        _worldMap = MakeTexture(GL_RGBA8, MapsWidth, MapsWidth, GL_LINEAR, GL_REPEAT);
        _shoreMap = MakeTexture(GL_R16F, MapsWidth, MapsWidth, GL_LINEAR, GL_REPEAT);
    }
    auto index = [](float value) { return int(std::floor(value / LandFile::MapSize)); };
    for (int row = index(low.y); row <= index(high.y); ++row)
        for (int column = index(low.x); column <= index(high.x); ++column) {
            int slot = (column & 1) + (row & 1) * 2;
            if (_maps[slot] == std::pair{column, row}) continue;
            _maps[slot] = {column, row};
            LandMapFile map;
            constexpr int size = LandFile::MapTexels;
            if (!ReadBaked(_path + "." + std::to_string(column) + "." + std::to_string(row), ".map", map)) {
                map.above.assign(size * size * 4, 0);
                for (size_t i = 3; i < map.above.size(); i += 4) map.above[i] = 255; // open sea under the sky
                map.shore.assign(size * size, 0x4400);                               // 4, far from any shore
            }
            int x = (column & 1) * size, y = (row & 1) * size;
            glBindTexture(GL_TEXTURE_2D, _worldMap);
            glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, size, size, GL_RGBA, GL_UNSIGNED_BYTE, map.above.data());
            glBindTexture(GL_TEXTURE_2D, _shoreMap);
            glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, size, size, GL_RED, GL_HALF_FLOAT, map.shore.data());
        }
}

void LandDrawing::DrawWater(const View& view) {
    if (!_waterProgram) {
        _waterProgram = std::make_unique<Program>("", Shaders::WaterVertex, Shaders::WaterFragment);
        const float corners[] = {-70, -70, -70, 70, 70, 70, -70, -70, 70, 70, 70, -70};
        glGenVertexArrays(1, &_water);
        glBindVertexArray(_water);
        glGenBuffers(1, &_waterCorners);
        glBindBuffer(GL_ARRAY_BUFFER, _waterCorners);
        glBufferData(GL_ARRAY_BUFFER, sizeof corners, corners, GL_STATIC_DRAW);
        glEnableVertexAttribArray(0);
        glVertexAttribPointer(0, 2, GL_FLOAT, false, 0, nullptr);
    }
    _waterProgram->Use();
    glUniform3f(_waterProgram->Find("middle"), view.focus.x, _land->Sea(), view.focus.z);
    glBindVertexArray(_water);
    glDrawArrays(GL_TRIANGLES, 0, 6);
    Renderer::Count(2);
}

} // namespace Engine
