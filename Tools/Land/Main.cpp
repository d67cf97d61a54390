// Land TEXT... models FOLDER into FILE: makes a land's head FILE.land, its tiles and its maps. TEXT are the palette and the world's texts.
#include "Engine/Math/HeightMap.h"
#include "Engine/Math/Mathf.h"
#include "Tools/Land/Boards.h"
#include "Tools/Models/Library.h"
#include <atomic>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <set>
#include <thread>
#include <tuple>

using namespace Engine;
namespace fs = std::filesystem;

// Turns the world's texts into a head file, tiles and maps. main saws the land into boards, cuts
// their triangles along the tiles' borders with Clip, and sorts what stands there into the same
// tiles. A single thread then loads the models, gathers the lamps and completes the head's blocks,
// before the head is written. Tiles and maps follow on all processors through ForAll: there the
// shared lists are only read, and each call writes its own file.
template<class Work> static void ForAll(int count, Work work) { // on all processors
    std::atomic<int> next = 0;
    std::vector<std::thread> threads;
    for (unsigned k = 0; k < std::max(1u, std::thread::hardware_concurrency()); ++k)
        threads.emplace_back([&] {
            // Each index is handed out once, in no fixed order between threads, so a call may not
            // depend on another's result or write where another does.
            for (int i; (i = next++) < count;) work(i);
        });
    for (std::thread& thread : threads) thread.join();
}

// Describe goes both ways: on empty Bytes it fills them, as here, and on Bytes with content it
// fills the object, as in Shapes::Get.
template<class File> static void Write(const fs::path& path, File& file) {
    Bytes bytes;
    file.Describe(bytes);
    std::ofstream(path, std::ios::binary) << bytes.Written();
}

namespace {
// The models that stand on the land, for their height.
class Shapes {
public:
    explicit Shapes(fs::path folder) : _folder(std::move(folder)) {}
    // Loads a model on first use. A map's entries stay where they are as it grows, so main may
    // keep pointers to them while this object lives. There is no lock: call it from one thread.
    const ModelFile& Get(const std::string& name) {
        auto [it, isNew] = _models.try_emplace(name);
        if (isNew) {
            std::ifstream file(_folder / (name + ".model"), std::ios::binary);
            std::string content(std::istreambuf_iterator<char>(file), {});
            if (content.empty()) Library::Fail("the world's text", "there is no model " + name);
            Bytes bytes(content);
            it->second.Describe(bytes);
        }
        return it->second;
    }

private:
    fs::path _folder;
    std::map<std::string, ModelFile> _models;
};

Matrix PlaceOf(const Standing& thing) { return Matrix::Place(thing.at, Quaternion::Euler(thing.turn), Vector3(1, 1, 1) * thing.size); }

// Corners are stored as whole steps: at a step of 1/512, 256 means half a unit.
Vector3 Position(const MeshFile& mesh, uint16_t corner) {
    const int16_t* p = mesh.vertices[corner].position;
    return Vector3(p[0], p[1], p[2]) * mesh.step;
}

// Packs a value into a 16-bit float; below the smallest normal one it gives 0. For .75, frexp
// yields .75 and exponent 0, so the bits are 512 + (14 << 10) = 0x3A00.
uint16_t ToHalf(float value) { // 0 to 1
    if (value < 1.f / 16384) return 0;
    int exponent;
    float share = std::frexp(value, &exponent); // .5 to 1
    // Added, not or-ed: a fraction that rounds up to 1024 carries into the exponent, which is the
    // right next value.
    int bits = RoundToInt((share * 2 - 1) * 1024) + ((exponent + 14) << 10);
    return uint16_t(bits);
}

float DistanceToLine(Vector2 a, Vector2 b, Vector2 p) {
    Vector2 along = b - a, away = p - a;
    // Clamped to the ends, so it measures to the segment and not to the endless line. The lower
    // bound avoids dividing by 0 if both ends coincide.
    float t = Clamp01(Dot(away, along) / std::max(1e-6f, Dot(along, along)));
    return (away - along * t).Length();
}

// light points into the world's lights, so the world must outlive it.
struct Glow {
    Vector3 at;
    const LandFile::Light* light;
    float size;
};

// One map of what lies under the sky, with a margin so that neighbours meet without a seam.
LandMapFile DrawMap(const World& world, Vector2 corner, const std::vector<Standing>& standing,
                    const std::map<std::string, const ModelFile*>& models, const std::vector<Glow>& glows) {
    constexpr int margin = 24, texels = LandFile::MapTexels, size = texels + 2 * margin;
    Vector2 start = corner - Vector2{1, 1} * (margin / HeightMap::TexelsPerUnit);
    Box box{start, start + Vector2{1, 1} * (size / HeightMap::TexelsPerUnit)};
    // Holds the bare terraces above the sea. It stays without floors and models, because the
    // openness, the blur, the shore and the lamps all ask for the height of the land itself.
    HeightMap ground(start, size, size, world.sea);
    auto raise = [&](HeightMap& map, const Region& region, float height) { // row by row
        for (int y = 0; y < size; ++y) {
            float z = ground.PlaceOf(0, y).y;
            if (z < region.box.low.y || z > region.box.high.y) continue;
            std::vector<float> cuts;
            for (size_t i = 0, j = region.outline.size() - 1; i < region.outline.size(); j = i++) {
                Vector2 a = region.outline[i], b = region.outline[j];
                // An end that lies exactly on the row counts as below it, so a corner is not
                // counted twice and the cuts come in pairs.
                if ((a.y > z) != (b.y > z)) cuts.push_back(a.x + (b.x - a.x) * (z - a.y) / (b.y - a.y));
            }
            std::sort(cuts.begin(), cuts.end());
            for (size_t k = 0; k + 1 < cuts.size(); k += 2) {
                // Takes the texels whose centres lie between the two cuts: from 2.3 to 5.3 texels
                // these are 2 to 4, with centres at 2.5 to 4.5.
                int left = int(std::ceil((cuts[k] - start.x) * HeightMap::TexelsPerUnit - .5f));
                int right = int(std::floor((cuts[k + 1] - start.x) * HeightMap::TexelsPerUnit - .5f));
                for (int x = std::max(left, 0); x <= std::min(right, size - 1); ++x) map.At(x, y) = std::max(map.At(x, y), height);
            }
        }
    };
    // Used twice, for the heights and for the shores. The 6 units to spare are more than the 5
    // that a shore reaches.
    std::vector<const Region*> near;
    for (const Region& land : world.lands)
        if (land.box.Meets(box, 6)) near.push_back(&land);
    for (const Region* land : near) raise(ground, *land, land->height);
    HeightMap heights = ground;
    for (const Region& floor : world.floors) // thin boards darken what they lie on, and each other: it sets off paths from lawns
        if (floor.box.Meets(box)) raise(heights, floor, floor.height + floor.thing->text.Number("thick", .045f) + .01f);
    for (const Standing& thing : standing) {
        // What stands up to 6 units outside may still lean in and darken the map.
        if (!Box{box.low - Vector2{6, 6}, box.high + Vector2{6, 6}}.Contains({thing.at.x, thing.at.z})) continue;
        Matrix place = PlaceOf(thing);
        const MeshFile& mesh = models.at(thing.model)->mesh;
        for (size_t i = 0; i < mesh.triangles.size(); i += 3)
            heights.Raise(place.Point(Position(mesh, mesh.triangles[i])), place.Point(Position(mesh, mesh.triangles[i + 1])),
                          place.Point(Position(mesh, mesh.triangles[i + 2])));
    }
    std::vector<float> open(size_t(size) * size);
    auto at = [&](int x, int y) -> float& { return open[size_t(y) * size + size_t(x)]; };
    // Asks how much sky is open from the land's own height, among the floors and models that
    // heights adds.
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) at(x, y) = heights.OpenSky(x, y, ground.At(x, y));
    for (int round = 0; round < 2; ++round) { // blurred, but not across steps
        // Each round reads a copy, so that results do not feed into their neighbours. A texel is
        // always level with itself, so count is at least 1. The outermost ring is left alone, but
        // it lies in the margin and is not stored.
        std::vector<float> sharp = open;
        for (int y = 1; y + 1 < size; ++y)
            for (int x = 1; x + 1 < size; ++x) {
                float sum = 0, count = 0;
                for (int j = y - 1; j <= y + 1; ++j)
                    for (int i = x - 1; i <= x + 1; ++i)
                        if (std::fabs(ground.At(i, j) - ground.At(x, y)) <= .15f) {
                            sum += sharp[size_t(j) * size + size_t(i)];
                            ++count;
                        }
                at(x, y) = sum / count;
            }
    }
    // Each shore and each lamp reaches some texels around it.
    std::vector<float> shore(size_t(texels) * texels, 5);
    std::vector<Vector3> lamps(shore.size());
    // Calls back for the map's texels in a box widened by reach. The index leaves out the margin,
    // while place and height are looked up with it. Clamping makes the range empty if the box lies
    // elsewhere.
    auto forAllAround = [&](Vector2 low, Vector2 high, float reach, auto&& call) {
        auto texel = [](float value) { return Clamp(int(value * HeightMap::TexelsPerUnit), 0, texels); };
        for (int y = texel(low.y - reach - corner.y); y < texel(high.y + reach - corner.y + 1); ++y)
            for (int x = texel(low.x - reach - corner.x); x < texel(high.x + reach - corner.x + 1); ++x)
                call(size_t(y) * texels + size_t(x), ground.PlaceOf(x + margin, y + margin), ground.At(x + margin, y + margin));
    };
    for (const Region* land : near) {
        // Only land that rises through the sea's surface has a shore: what ends below it or starts
        // above it is passed over.
        if (land->height < world.sea || land->foot > world.sea) continue;
        for (size_t i = 0, j = land->outline.size() - 1; i < land->outline.size(); j = i++) {
            Vector2 a = land->outline[j], b = land->outline[i];
            Box line;
            line.Add(a), line.Add(b);
            forAllAround(line.low, line.high, 5, [&](size_t texel, Vector2 p, float height) {
                shore[texel] = std::min(shore[texel], DistanceToLine(a, b, p));
            });
        }
    }
    for (const Glow& glow : glows) {
        Vector2 middle{glow.at.x, glow.at.z};
        float reach = glow.light->radius * glow.size;
        forAllAround(middle, middle, reach, [&](size_t texel, Vector2 p, float height) {
            // The light falls off smoothly to 0 at its reach: half way, d is .5, k is .75 and its
            // square about .56. A height difference of 2 units halves it again, as exp(-.7) is
            // about .5. main lets no light with a radius of 0 in here.
            float d = (middle - p).Length() / reach, k = 1 - d * d;
            if (d < 1)
                lamps[texel] += glow.light->color * glow.light->color *
                                (k * k * glow.light->strength * std::exp(-std::fabs(height - glow.at.y) * .35f));
        });
    }
    LandMapFile map;
    map.above.resize(shore.size() * 4);
    map.shore.resize(shore.size());
    for (int y = 0; y < texels; ++y)
        for (int x = 0; x < texels; ++x) {
            size_t texel = size_t(y) * texels + size_t(x);
            auto byte = [](float value) { return uint8_t(Clamp01(value) * 255); };
            const Vector3& lamp = lamps[texel];
            // The lamps' colours were squared before they were added up, so the root brings them
            // back. A sum of 4 is the brightest that fits; 1 becomes .5, stored as 127.
            const uint8_t channels[] = {byte(std::sqrt(lamp.x / 4)), byte(std::sqrt(lamp.y / 4)), byte(std::sqrt(lamp.z / 4)),
                                        byte(at(x + margin, y + margin))};
            std::copy_n(channels, 4, &map.above[texel * 4]);
            bool isLand = ground.At(x + margin, y + margin) > world.sea + .02f; // there it counts down, to -1
            // Maps -1 to 5 onto 0 to 1: the shoreline gives 1/6, two units out at sea 3/6, and one
            // unit or more inland 0.
            map.shore[texel] = ToHalf(((isLand ? -std::min(shore[texel], 1.f) : shore[texel]) + 1) / 6);
        }
    return map;
}

// A piece of a board's face.
using Face = std::vector<Mesh::Vertex>;

// The part of a face beyond a line (side 1) or before it (side -1), across x (axis 0) or z.
Face Clip(const Face& face, int axis, float line, float side) {
    // Positive on the side that is kept.
    auto along = [&](const Mesh::Vertex& v) { return ((axis ? v.position.z : v.position.x) - line) * side; };
    auto between = [&](const Mesh::Vertex* a, const Mesh::Vertex* b) {
        // Neighbours that share this edge go along it the other way, and must find the same point.
        if (std::tie(b->position.x, b->position.z, b->position.y) < std::tie(a->position.x, a->position.z, a->position.y)) std::swap(a, b);
        float share = along(*a) / (along(*a) - along(*b));
        Mesh::Vertex v = *a;
        // The share only finds the point roughly; the coordinate across the border is then set to
        // the line itself, so both sides of the cut agree to the last bit. What is not blended,
        // such as the part, comes from a.
        v.position = LerpUnclamped(a->position, b->position, share);
        (axis ? v.position.z : v.position.x) = line;
        v.normal = LerpUnclamped(a->normal, b->normal, share);
        v.color = LerpUnclamped(a->color, b->color, share);
        v.occlusion = LerpUnclamped(a->occlusion, b->occlusion, share);
        v.glow = LerpUnclamped(a->glow, b->glow, share);
        return v;
    };
    Face part;
    // Walks round the face, keeps the corners on the wanted side and adds a point wherever an edge
    // changes sides. A corner right on the line is kept without a cut beside it. The order stays
    // the same, and a face wholly beyond gives an empty one.
    for (size_t i = 0; i < face.size(); ++i) {
        const Mesh::Vertex &a = face[i], &b = face[(i + 1) % face.size()];
        if (along(a) >= 0) part.push_back(a);
        if (along(a) * along(b) < 0) part.push_back(between(&a, &b));
    }
    return part;
}
} // namespace

int main(int count, char** words) {
    std::vector<std::string> texts;
    Library library;
    int i = 1;
    for (; i < count && std::string_view(words[i]) != "models"; ++i) {
        library.Read(words[i]);
        texts.push_back(words[i]);
    }
    // i stands at "models", so the folder, "into" and the file must follow it.
    if (i + 3 >= count) Library::Fail("usage", "Land TEXT... models FOLDER into FILE");
    fs::path name = words[i + 3];
    Shapes shapes(words[i + 1]);
    World world(texts);
    fs::create_directories(name.parent_path());

    LandFile head{world.size, world.sea, {}, {}, world.Blocks(), world.things, world.stages, {}};
    for (const Region& land : world.lands) head.areas.push_back({land.outline, land.height, land.thing->stage, land.IsWild()});
    // The three words differ as whole words, so a thing becomes a way at most once. Only "stairs"
    // name a building.
    for (const LandThing& thing : world.things)
        for (std::string_view word : {"bridge", "stair", "stairs"})
            if (thing.text.word == word) {
                LandFile::Way way;
                world.GetEnds(thing, way.from, way.to);
                way.width = thing.text.Number("width", 2);
                if (word == "stairs") way.building = thing.text.Arg(0);
                head.ways.push_back(way);
            }
    for (auto& [model, light] : world.lights) head.lights.push_back(light);

    // Tiles: the boards' triangles, cut where they cross a border, and all that stands there.
    float half = world.size / 2;
    // Makes the grid even and symmetric, with a border through the origin: for a world of 5 tiles,
    // first is -3 and the count becomes 6, numbered -3 to 2.
    int tiles = int(std::ceil(world.size / LandFile::TileSize)), first = -(tiles + 1) / 2;
    tiles = -2 * first;
    std::vector<Mesh> meshes(size_t(tiles) * size_t(tiles));
    std::vector<std::vector<Standing>> standing(meshes.size());
    auto tileOf = [&](float x, float z) {
        // What lies beyond the grid goes to the outermost tile.
        int column = Clamp(int(std::floor(x / LandFile::TileSize)) - first, 0, tiles - 1),
            row = Clamp(int(std::floor(z / LandFile::TileSize)) - first, 0, tiles - 1);
        return size_t(row * tiles + column);
    };
    Mesh land = SawLand(world, library);
    for (size_t k = 0; k < land.triangles.size(); k += 3) {
        const Mesh::Vertex *a = &land.vertices[land.triangles[k]], *b = &land.vertices[land.triangles[k + 1]],
                           *c = &land.vertices[land.triangles[k + 2]];
        auto tile = [](float value) { return int(std::floor(value / LandFile::TileSize)); };
        auto [lowX, highX] = std::minmax({a->position.x, b->position.x, c->position.x});
        auto [lowZ, highZ] = std::minmax({a->position.z, b->position.z, c->position.z});
        // A triangle may cross several borders, so it is clipped against each tile that its box
        // touches.
        for (int column = tile(lowX); column <= tile(highX); ++column)
            for (int row = tile(lowZ); row <= tile(highZ); ++row) {
                float x = float(column) * LandFile::TileSize, z = float(row) * LandFile::TileSize;
                Face face = Clip(Clip({*a, *b, *c}, 0, x, 1), 0, x + LandFile::TileSize, -1);
                face = Clip(Clip(face, 1, z, 1), 1, z + LandFile::TileSize, -1);
                // One unit inside the tile, so that rounding at the border cannot pick the
                // neighbour.
                Mesh& mesh = meshes[tileOf(x + 1, z + 1)];
                auto corner = uint32_t(mesh.vertices.size());
                for (const Mesh::Vertex& v : face) mesh.Add(v);
                // A clipped triangle stays convex, so a fan from its first corner fills it: five
                // corners make three triangles, and fewer than three make none.
                for (uint32_t i = 2; i < face.size(); ++i) mesh.Triangle(corner, corner + i - 1, corner + i);
            }
    }
    for (const Standing& thing : world.Placed()) standing[tileOf(thing.at.x, thing.at.z)].push_back(thing);
    // Each call adds to its own tile's list only. Grown runs in several threads at once, so it
    // must not change the world.
    ForAll(int(standing.size()), [&](int tile) {
        Vector2 low = Vector2{float(tile % tiles + first), float(tile / tiles + first)} * LandFile::TileSize;
        Box box{low, low + Vector2{1, 1} * LandFile::TileSize};
        if (box.low.x >= half || box.low.y >= half || box.high.x <= -half || box.high.y <= -half) return;
        std::vector<Standing> grown = world.Grown(box);
        standing[size_t(tile)].insert(standing[size_t(tile)].end(), grown.begin(), grown.end());
    });

    std::vector<Standing> all;
    std::vector<Glow> glows;
    std::map<std::string, const ModelFile*> models;
    // Done in one thread, as it fills the shared lists and the model cache. It comes after the
    // growing, so that grown things cast shade and shine too, and each model in `all` is found in
    // `models` by DrawMap.
    for (const std::vector<Standing>& things : standing)
        for (const Standing& thing : things) {
            all.push_back(thing);
            models[thing.model] = &shapes.Get(thing.model);
            if (auto light = world.lights.find(thing.model); light != world.lights.end() && light->second.radius > 0)
                glows.push_back({thing.at, &light->second, thing.size});
            if (auto solid = world.solids.find(thing.model); solid != world.solids.end())
                if (const Region* at = world.LandAt({thing.at.x, thing.at.z}); at && !at->IsWild()) {
                    // A block that already stands within .01 of the place takes precedence over
                    // the model's own.
                    bool isSet = std::any_of(head.blocks.begin(), head.blocks.end(),
                                             [&](auto& b) { return (b.at - Vector2{thing.at.x, thing.at.z}).Length() < .01f; });
                    if (!isSet) head.blocks.push_back({{thing.at.x, thing.at.z}, 0, solid->second[0] * thing.size, {}});
                }
        }
    // Written only now, as the loop above may still add blocks.
    Write(name.string() + ".land", head);

    ForAll(int(meshes.size()), [&](int tile) {
        fs::path path = name.string() + "." + std::to_string(tile % tiles + first) + "." + std::to_string(tile / tiles + first) + ".tile";
        Mesh& mesh = meshes[size_t(tile)];
        if (mesh.vertices.empty() && standing[size_t(tile)].empty()) {
            // Removes what an earlier run may have left for a tile that is empty now.
            fs::remove(path);
            return;
        }
        LandTileFile file;
        // The mesh is stored around the tile's middle, which keeps its numbers small: 16 bits in
        // steps of 1/512 reach just under 64 units each way. The things below keep their places in
        // the world.
        Vector3 middle((float(tile % tiles + first) + .5f) * LandFile::TileSize, 0,
                       (float(tile / tiles + first) + .5f) * LandFile::TileSize);
        for (Mesh::Vertex& v : mesh.vertices) v.position = v.position - middle;
        if (!mesh.vertices.empty()) mesh.GetBox(file.low, file.high);
        file.mesh = Pack(mesh, 1.f / 512, path.filename()); // the same steps everywhere: tiles meet exactly
        std::map<std::string, int> numbers;
        for (const Standing& thing : standing[size_t(tile)]) {
            // Names each model once per tile, and things refer to it by number: oak, rock, oak
            // gives the list oak, rock and the numbers 0, 1, 0.
            auto [it, isNew] = numbers.try_emplace(thing.model, int(file.models.size()));
            if (isNew) file.models.push_back(thing.model);
            file.things.push_back({thing.at, Quaternion::Euler(thing.turn), thing.size, it->second});
        }
        Write(path, file);
    });
    // The maps lie symmetrically around the origin, 2 * maps in each direction. With maps = 2, k =
    // 5 is column -1 and row -1.
    int maps = int(std::ceil(half / LandFile::MapSize));
    ForAll(4 * maps * maps, [&](int k) {
        int column = k % (2 * maps) - maps, row = k / (2 * maps) - maps;
        LandMapFile map = DrawMap(world, Vector2{float(column), float(row)} * LandFile::MapSize, all, models, glows);
        Write(name.string() + "." + std::to_string(column) + "." + std::to_string(row) + ".map", map);
    });
}
