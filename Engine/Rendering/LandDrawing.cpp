#include "Engine/Rendering/LandDrawing.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/ModelRenderer.h"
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
    _lights.clear();
    if (!land) return false;
    _path = land->Path();
    for (const Land::Light& light : land->Lights()) _lights["Models/" + light.model] = &light;
    return true;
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
    if (_frame++ % 20 == 0) FindLamps();
    LoadMaps(low, high);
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
                Matrix place = Matrix::Place(thing.at, Quaternion::Euler(thing.turn), Vector3(1, 1, 1) * thing.size);
                instance.SetPlace(place * Matrix::Scaling(Vector3(1, 1, 1) * mesh.Step()));
                AddShine(view, *model, place);
            }
        }
    if (_tiles.size() > 400) std::erase_if(_tiles, [this](auto& entry) { return !entry.second || entry.second->lastSeen < _frame - 600; });
}

void LandDrawing::AddShine(View& view, const Model& model, const Matrix& place) const {
    auto found = _lights.find(model.Path());
    if (found == _lights.end() || found->second->shineRadius <= 0) return;
    const Land::Light& light = *found->second;
    view.AddShine(place.Point({0, light.shineHeight, 0}), light.shineRadius * place.y.Length(),
                  Color(light.shineColor.x, light.shineColor.y, light.shineColor.z), light.shineStrength);
}

// What always stands there shines in the baked maps. The lamps of buildings and trees are added when one comes or goes.
void LandDrawing::FindLamps() {
    std::vector<Lamp> lamps;
    for (Component* component : TypeOf<ModelRenderer>().living) {
        auto* renderer = static_cast<ModelRenderer*>(component);
        const Model* model = renderer->Exists() && renderer->IsActiveAndEnabled() ? renderer->GetModel() : nullptr;
        auto found = model ? _lights.find(model->Path()) : _lights.end();
        if (found == _lights.end() || found->second->radius <= 0) continue;
        Vector3 at = renderer->GetObject()->Position();
        lamps.push_back({found->second, {at.x, at.z}, found->second->radius * renderer->GetObject()->Scale().x});
    }
    if (lamps == _lamps) return;
    for (const std::vector<Lamp>* some : {&lamps, &_lamps})
        for (const Lamp& lamp : *some)
            if (std::ranges::find(some == &lamps ? _lamps : lamps, lamp) == (some == &lamps ? _lamps : lamps).end())
                for (auto& [column, row] : _maps) {
                    Vector2 away = lamp.at - Vector2{float(column) + .5f, float(row) + .5f} * LandFile::MapSize;
                    if (std::max(std::fabs(away.x), std::fabs(away.y)) < LandFile::MapSize / 2.f + lamp.radius) column = 999;
                }
    _lamps = std::move(lamps);
}

void LandDrawing::AddLamps(LandMapFile& map, Vector2 corner) const {
    constexpr float texels = float(LandFile::MapTexels) / LandFile::MapSize;
    for (const Lamp& lamp : _lamps) {
        Vector2 middle = (lamp.at - corner) * texels;
        float reach = lamp.radius * texels;
        auto edge = [](float value) { return Clamp(int(value), 0, LandFile::MapTexels); };
        for (int y = edge(middle.y - reach); y < edge(middle.y + reach + 1); ++y)
            for (int x = edge(middle.x - reach); x < edge(middle.x + reach + 1); ++x) {
                float k = 1 - (Vector2{float(x) + .5f, float(y) + .5f} - middle).LengthSquared() / (reach * reach);
                if (k <= 0) continue;
                uint8_t* texel = &map.above[size_t(y * LandFile::MapTexels + x) * 4];
                const Vector3& color = lamp.light->color;
                for (auto [channel, own] : {std::pair{0, color.x}, {1, color.y}, {2, color.z}}) {
                    float before = float(texel[channel]) / 255;
                    texel[channel] = uint8_t(255 * Clamp01(std::sqrt(before * before + own * own * k * k * lamp.light->strength / 4)));
                }
            }
    }
}

// Everything drifts in one block of air that goes on for ever: the part around the camera's focus is shown.
void LandDrawing::CollectAir(View& view) const {
    const Vector3 block(14, 4.6f, 24);
    float time = float(std::fmod(Time::Now(), 10000.));
    for (const Land::Thing* thing : _land->Things("air", _land->StageOfMood(Mood::CurrentName()))) {
        const Model* model = Model::Load(thing->text.Arg(0));
        if (!model) continue;
        GpuMesh& mesh = model->Mesh();
        float fall = thing->text.Number("fall"), sway = thing->text.Number("sway", .4f);
        uint32_t state = uint32_t(thing->text.line) * 7717u + 1;
        auto chance = [&] { return float((state = state * 1664525u + 1013904223u) >> 8) / 16777216.f; };
        for (int i = 0; i < int(thing->text.Number(1)); ++i) {
            Vector3 at(chance() * block.x, chance() * block.y, chance() * block.z), start(chance(), chance(), chance());
            float speed = .7f + .6f * chance(), size = thing->text.Number(2) * (.7f + .6f * chance());
            Vector3 swing(std::sin(time * speed * 1.1f + start.x * 6.3f), std::sin(time * speed * 1.7f + start.y * 6.3f) * .4f,
                          std::sin(time * speed * .8f + start.z * 6.3f));
            at += Vector3(.3f, -fall, -.12f) * (time * speed) + swing * sway;
            Vector3 low = view.focus - block / 2;
            low.y = view.ground + .2f;
            float height = Repeat(at.y, block.y);
            size *= Clamp01(std::min(height, block.y - height) * 3); // it comes and goes softly
            Vector3 place(low.x + Repeat(at.x - low.x, block.x), low.y + height, low.z + Repeat(at.z - low.z, block.z));
            if (!view.Touches(place, size)) continue;
            view.Add(View::Kind::Piece, mesh)
                .SetPlace(Matrix::Place(place, Quaternion::Euler(start * 360 + Vector3(70, 40, 55) * (time * speed)),
                                        Vector3(1, 1, 1) * (size * mesh.Step())));
        }
    }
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
            AddLamps(map, Vector2{float(column), float(row)} * LandFile::MapSize);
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
