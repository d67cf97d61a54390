/*
 * Gathers what is seen of the current land for a view: tiles of ground, the things placed on them,
 * their shine, and pieces adrift in the air; and draws the water. Find has to succeed first, since
 * the other methods use the land it stores without asking. Collect loads maps and tiles around the
 * view and adds instances to it, while Stand brings in models from outside the tiles. Tiles are
 * read when first needed and kept in a cache that Collect trims.
 */
#include "Engine/Rendering/LandDrawing.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/Baked.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Model.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Rendering/Shaders.h"
#include <algorithm>
#include <cmath>

namespace Engine {

LandDrawing::LandDrawing() : _waterProgram("", Shaders::WaterVertex, Shaders::WaterFragment) {
    // Two triangles that make a square of 140 by 140 around 0 0; DrawWater gives the shader its
    // middle.
    const float corners[] = {-70, -70, -70, 70, 70, 70, -70, -70, 70, 70, 70, -70};
    glGenVertexArrays(1, &_water);
    glBindVertexArray(_water);
    glGenBuffers(1, &_waterCorners);
    glBindBuffer(GL_ARRAY_BUFFER, _waterCorners);
    glBufferData(GL_ARRAY_BUFFER, sizeof corners, corners, GL_STATIC_DRAW);
    glEnableVertexAttribArray(0);
    glVertexAttribPointer(0, 2, GL_FLOAT, false, 0, nullptr);
}

bool LandDrawing::Find() {
    Land* land = nullptr;
    for (LandRenderer* renderer : Living<LandRenderer>())
        if (renderer->IsActiveAndEnabled()) land = renderer->GetLand();
    if (_land == land) return land;
    _land = land;
    // Tiles are known by column and row alone, so those of the former land would be taken for the
    // new one's.
    _tiles.clear();
    _map.SetLand(land);
    if (land) _path = land->Path();
    return land;
}

float LandDrawing::GroundBelow(const Camera& camera) const {
    const SceneObject* object = camera.GetObject();
    Vector3 hit;
    // Where the camera looks at no ground within 200 units, 0 stands in for it.
    return _land->Raycast(object->Position(), object->Forward(), 200, hit) ? hit.y : 0;
}

bool LandDrawing::HidesFeet(const Vector3& body, const Vector3& eye) const {
    constexpr float ankle = 0.3f;
    Vector3 way = Vector3(body.x, _land->Height({body.x, body.z}) + ankle, body.z) - eye, hit;
    // The ray aims a little above the ground and stops short of its end by as much, so that the
    // floor the body stands on does not count as hiding it.
    return _land->Raycast(eye, way, way.Length() - ankle, hit);
}

LandDrawing::Tile* LandDrawing::FindTile(int column, int row) {
    // The entry is made before the file is read. A tile that has no file leaves it empty, and
    // later calls return that null without looking on the disk again.
    auto [it, isNew] = _tiles.try_emplace({column, row});
    if (!isNew) return it->second.get();
    auto tile = std::make_unique<Tile>();
    if (!ReadBaked(_path + "." + std::to_string(column) + "." + std::to_string(row), ".tile", tile->file)) return nullptr;
    tile->middle = {(float(column) + .5f) * LandFile::TileSize, 0, (float(row) + .5f) * LandFile::TileSize};
    // Radius of a ball around the middle for the test of sight, with some room to spare. It is
    // never below a whole tile size, as the box of the file need not be centred on the middle.
    tile->reach = std::max((tile->file.high - tile->file.low).Length() / 2, float(LandFile::TileSize)) + 2;
    if (!tile->file.mesh.vertices.empty()) tile->mesh.emplace(tile->file.mesh);
    // The mesh has been built from it, so this copy is let go.
    tile->file.mesh = {};
    // Kept in the order of the names, because placed things refer to their model by index.
    for (const std::string& name : tile->file.models) tile->models.push_back(Model::Load(name));
    it->second = std::move(tile);
    return it->second.get();
}

void LandDrawing::Collect(View& view) {
    view.sea = _land->Sea();
    Vector2 low, high;
    view.GetGroundBox(low, high);
    auto cut = [&](float side) {
        low = {Clamp(low.x, -side, side), Clamp(low.y, -side, side)};
        high = {Clamp(high.x, -side, side), Clamp(high.y, -side, side)};
    };
    float side = _land->Size() / 2;
    // The box is cut twice: the maps may reach one MapSize beyond the land, the tiles below may
    // not.
    cut(side + LandFile::MapSize); // the sea goes on
    _map.Load(low, high, {view.place.origin.x, view.place.origin.z});
    cut(side);
    ++_frame;
    // Floor keeps negative places apart: half a tile below 0 is tile -1, where a cast would give
    // 0.
    auto index = [](float value) { return int(std::floor(value / LandFile::TileSize)); };
    constexpr float reach = 5, height = 8;            // of things whose feet are out of sight
    constexpr float leastHeight = .075f, most = 1.4f; // by distance, of what is shown beyond where one usually looks
    const float shadow = height * view.shade.x;       // of the highest: it comes from one side
    // Looks past the visible box for things that reach into it from outside. The side that shadows
    // come from is widened further: a shade.x of 1 makes it 8 to the left and 5 to the right, -1
    // the other way round.
    for (int row = index(low.y - height); row <= index(high.y + reach); ++row)
        for (int column = index(low.x - std::max(reach, shadow)); column <= index(high.x + std::max(reach, -shadow)); ++column) {
            Tile* tile = FindTile(column, row);
            if (!tile) continue;
            tile->lastSeen = _frame;
            // Tiles of the widened rim add their things but not their ground.
            bool isInSight = row >= index(low.y) && row <= index(high.y) && column >= index(low.x) && column <= index(high.x);
            if (tile->mesh && isInSight && view.Shows(tile->middle, tile->reach))
                view.Add(View::Kind::Land, *tile->mesh)
                    .SetPlace(Matrix::Translation(tile->middle) * Matrix::Scaling(Vector3(1, 1, 1) * tile->mesh->Step()));
            for (const LandTileFile::Placed& thing : tile->file.things) {
                const Model* model = tile->models[size_t(thing.model)].Get();
                if (!model) continue;
                float size = (model->High() - model->Low()).Length() * thing.size;
                // Middle of the model's box, turned and scaled along with the thing; half the
                // box's diagonal serves as radius.
                Vector3 middle = thing.turn * (model->Low() + model->High()) * (thing.size / 2);
                if (!view.Touches(thing.at + middle, size / 2)) continue;
                // Height below which a thing is left out. Up to twice the usual distance it is not
                // above 0 and nothing is; 10 units beyond that it is .75. The cap of 1.4 keeps
                // taller things in sight at any distance.
                float least = std::min(most, (Dot(thing.at - view.place.origin, view.place.z) - 2 * Mood::UsualDistance) * leastHeight);
                float tall = model->High().y * thing.size;
                if (tall <= least) continue;
                AddShine(view, *model, thing.at, thing.size);
                GpuMesh& mesh = model->Mesh();
                Instance& instance = view.Add(View::Kind::Thing, mesh);
                // At a least height of .75, a thing .9 tall shows at a fifth of its size, and from
                // 1.5 on at its full size. So things grow in instead of popping up.
                float shown = least > 0 ? thing.size * std::min(tall / least - 1, 1.f) : thing.size; // it grows when one comes nearer
                instance.SetPlace(Matrix::Place(thing.at, thing.turn, Vector3(1, 1, 1) * shown) *
                                  Matrix::Scaling(Vector3(1, 1, 1) * mesh.Step()));
            }
        }
    // Only a cache of more than 400 entries is trimmed, of empty entries and of tiles not seen for
    // 600 frames. An empty one is looked for on the disk again when next needed.
    if (_tiles.size() > 400) std::erase_if(_tiles, [this](auto& entry) { return !entry.second || entry.second->lastSeen < _frame - 600; });
}

// Everything drifts in one block of air that goes on for ever: the part around the camera's focus is shown.
void LandDrawing::CollectAir(View& view) const {
    const Vector3 block(14, 4.6f, 24);
    // Wrapped so that the float stays fine enough for smooth motion: near 10000 its steps are
    // about a thousandth.
    float time = float(std::fmod(Time::Now(), 10000.));
    // A mood that belongs to no stage gives stage 0, which brings the air of all stages.
    for (const Land::Thing* thing : _land->Things("air", _land->StageOfMood(Mood::CurrentName()))) {
        const Model* model = Model::Load(thing->text.Arg(0));
        if (!model) continue;
        GpuMesh& mesh = model->Mesh();
        float fall = thing->text.Number("fall"), sway = thing->text.Number("sway", .4f);
        // Seeded by the line in the text, so every frame draws the same numbers and no piece has
        // to be stored. Each piece takes all its numbers before it can be skipped, or the pieces
        // after it would jump.
        uint32_t state = uint32_t(thing->text.line) * 7717u + 1;
        auto chance = [&] { return float((state = state * 1664525u + 1013904223u) >> 8) / 16777216.f; };
        for (int i = 0; i < int(thing->text.Number(1)); ++i) {
            Vector3 at(chance() * block.x, chance() * block.y, chance() * block.z), start(chance(), chance(), chance());
            float speed = .7f + .6f * chance(), size = thing->text.Number(2) * (.7f + .6f * chance());
            Vector3 swing(std::sin(time * speed * 1.1f + start.x * 6.3f), std::sin(time * speed * 1.7f + start.y * 6.3f) * .4f,
                          std::sin(time * speed * .8f + start.z * 6.3f));
            at += Vector3(.3f, -fall, -.12f) * (time * speed) + swing * sway;
            // The block follows the focus, but the pieces do not: of the copies of a piece, 14
            // apart in x, the one inside is shown. At x 3 with the focus at 20, the block starts
            // at 13 and the piece shows at 17.
            Vector3 low = view.focus - block / 2;
            low.y = view.ground + .2f;
            float height = Repeat(at.y, block.y);
            // Shrinks within a third of a unit of the block's bottom and top, where a piece jumps
            // to the other end: at a height of .1 it has .3 of its size.
            size *= Clamp01(std::min(height, block.y - height) * 3); // it comes and goes softly
            Vector3 place(low.x + Repeat(at.x - low.x, block.x), low.y + height, low.z + Repeat(at.z - low.z, block.z));
            if (!view.Touches(place, size)) continue;
            view.Add(View::Kind::Piece, mesh)
                .SetPlace(Matrix::Place(place, Quaternion::Euler(start * 360 + Vector3(70, 40, 55) * (time * speed)),
                                        Vector3(1, 1, 1) * (size * mesh.Step())));
        }
    }
}

void LandDrawing::Stand(View& view, uint32_t number, const Model& model, const Matrix& place) {
    Vector3 away = place.origin - view.focus;
    // What is further from the focus than this is neither given to the map nor allowed to shine.
    if (std::fabs(away.x) > 22 || std::fabs(away.z) > 28) return;
    _map.Stand(number, model, place);
    // The length of the x axis is taken as the scale, which supposes that the model is scaled
    // alike in all directions.
    AddShine(view, model, place.origin, place.x.Length());
}

void LandDrawing::AddShine(View& view, const Model& model, const Vector3& at, float size) {
    const Land::Light* light = _map.LightOf(model);
    // Radius and height grow with the size of the model, the strength does not.
    if (!light || light->shineRadius <= 0 || !view.Touches(at, light->shineRadius * size)) return;
    const Vector3& c = light->shineColor;
    view.AddShine(at + Vector3(0, light->shineHeight * size, 0), light->shineRadius * size, {c.x, c.y, c.z, 1}, light->shineStrength);
}

void LandDrawing::DrawWater(const View& view) {
    _waterProgram.Use();
    // The square moves with the focus, so the sea has no edge near it, while its height stays that
    // of the land's sea.
    glUniform3f(_waterProgram.Find("middle"), view.focus.x, _land->Sea(), view.focus.z);
    glBindVertexArray(_water);
    glDrawArrays(GL_TRIANGLES, 0, 6);
    Renderer::Count(2);
}

} // namespace Engine
