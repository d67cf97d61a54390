// Minimap LAND MODELS MOODS into PICTURE: paints what Land has made of the world as one sees it from high above, each stage in its own
// light.
#include "Engine/Math/Color.h"
#include "Engine/Math/Matrix.h"
#include "Engine/Math/Outline.h"
#include "Engine/Rendering/LandFile.h"
#include <algorithm>
#include <fstream>
#include <iostream>
#include <map>
#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb/stb_image_write.h>

using namespace Engine;

namespace {

// With these numbers the land is sampled at 1680 by 1680 spots, four to a pixel.
constexpr int Side = 840, Fine = 2, Spots = Side * Fine; // pixels; each is the mean of some finer spots

struct Light { // colours are squared, as the renderer's are
    Vector3 toSun, sun, sky, bounce, foam, shallow, water, deepWater;
    float saturation = 1, contrast = 0, waterGlow = 0;
};

// The height starts at -99 so that whatever is drawn there first lies above it. A spot that
// nothing covers keeps it and is painted as water, as long as the sea is higher than that.
struct Spot { // what lies uppermost there
    float height = -99, open = 1, glow = 0;
    Vector3 color, normal;
};

// A missing file reads as no bytes. If it is needed, that ends the program with status 1, as does
// one that is not whole; otherwise the caller gets what Describe() makes of nothing.
template<class File> File Read(const std::string& path, bool isNeeded = true) {
    std::ifstream stream(path, std::ios::binary);
    std::string content(std::istreambuf_iterator<char>(stream), {});
    Bytes bytes(content);
    File file;
    file.Describe(bytes);
    if (isNeeded && (content.empty() || !bytes.IsWhole())) {
        std::cerr << path << " can't be read\n";
        exit(1);
    }
    return file;
}

// A mood line chooses the entry that the lines below it fill in, so it has to come before them.
std::map<std::string, Light> ReadMoods(const char* path) {
    static const std::map<std::string_view, Vector3 Light::*> colors = {
        {"sun", &Light::sun},         {"sky", &Light::sky},     {"bounce", &Light::bounce},       {"foam", &Light::foam},
        {"shallow", &Light::shallow}, {"water", &Light::water}, {"deepwater", &Light::deepWater},
    };
    std::map<std::string, Light> moods;
    Light* mood = nullptr;
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
        std::vector<std::string_view> words = SplitWords(line);
        if (words.size() < 2) continue;
        auto number = [&](size_t i, float otherwise) {
            if (i < words.size()) ParseNumber(words[i], otherwise);
            return otherwise;
        };
        if (words[0] == "mood") mood = &moods[std::string(words[1])];
        if (words[0] == "grade") mood->saturation = number(1, 1), mood->contrast = number(2, 0);
        if (words[0] == "water") mood->waterGlow = number(2, 0);
        // Word 3 turns the sun about the upright axis and word 4 tilts it. The vector points to
        // the sun, not the way its light travels, as Look() holds it against the normals.
        if (words[0] == "sun") mood->toSun = Quaternion::Euler(number(4, 45), number(3, 0), 0) * Vector3(0, 0, -1);
        Color c;
        // Squaring matches the colours that Draw() stores. The number after a colour is its
        // strength: a channel of .5 with strength 2 becomes .25 * 2 = .5. For water that number is
        // the glow, hence the 1.
        if (auto color = colors.find(words[0]); color != colors.end() && Color::Parse(words[1], c))
            mood->*color->second = Vector3(c.r * c.r, c.g * c.g, c.b * c.b) * (words[0] == "water" ? 1 : number(2, 1));
    }
    return moods;
}

// The constructor flattens the world into _spots, keeping the highest surface at each, and Write()
// then lights them. The two can't be mixed, since a spot's shadow depends on the finished heights
// of its neighbours.
class Picture {
public:
    Picture(const std::string& land, std::string models, const char* moods)
        : _models(std::move(models)), _land(Read<LandFile>(land + ".land")), _moods(ReadMoods(moods)), _spots(size_t(Spots) * Spots) {
        for (const LandFile::Area& area : _land.areas) {
            float& reach = _reaches.emplace_back();
            for (Vector2 corner : area.outline) reach = std::max(reach, Distance(area.outline[0], corner));
        }
        // Tiles are counted from the middle of the land. One 100 wide with tiles of 32 gives a
        // count of 2, so columns and rows run from -2 to 1.
        auto forAll = [&](int size, auto call) {
            int count = int(std::ceil(_land.size / 2 / float(size)));
            for (int row = -count; row < count; ++row)
                for (int column = -count; column < count; ++column)
                    call(column, row, land + "." + std::to_string(column) + "." + std::to_string(row));
        };
        // A tile's ground is measured from the tile's middle and is shifted there; the things on
        // it are stood at their places as they are.
        forAll(LandFile::TileSize, [&](int column, int row, const std::string& name) {
            auto tile = Read<LandTileFile>(name + ".tile", false); // there is none where all is sea
            Draw(tile.mesh, Matrix::Translation(Vector3(float(column) + .5f, 0, float(row) + .5f) * LandFile::TileSize));
            for (const LandTileFile::Placed& thing : tile.things) Stand(tile.models[size_t(thing.model)], thing.at, thing.turn, thing.size);
        });
        // Look() fetches its map with at(), so unlike a tile a map must exist for each square, sea
        // or not.
        forAll(LandFile::MapSize, [&](int column, int row, const std::string& name) {
            _maps[{column, row}] = Read<LandMapFile>(name + ".map");
        });
        for (const LandThing& thing : _land.things) // what comes and goes is in no tile: buildings, gates, trees to fell
            if (thing.Word() != "put" && thing.Word() != "row" && !thing.Model().empty())
                Stand(thing.Model(), {thing.Place().x, Height(thing.Place()), thing.Place().y}, Quaternion::Euler(0, thing.Face(), 0),
                      thing.Size());
    }

    // Rows go from the highest y down, because a PNG begins with its top row; so +z is up in the
    // picture.
    bool Write(const char* path) const {
        std::vector<uint8_t> pixels;
        for (int y = Side - 1; y >= 0; --y)
            for (int x = 0; x < Side; ++x) {
                Vector3 sum;
                float shares = 0;
                // Shares needn't add up to 1: with lights of 1 and .5, four spots make 6, and
                // dividing by that gives the mean.
                for (auto [light, share] : LightsAt(PlaceOf(x * Fine + Fine / 2, y * Fine + Fine / 2))) {
                    for (int k = 0; k < Fine * Fine; ++k) sum += Look(x * Fine + k % Fine, y * Fine + k / Fine, *light) * share;
                    shares += share * Fine * Fine;
                }
                for (float channel : {sum.x, sum.y, sum.z}) pixels.push_back(uint8_t(RoundToInt(Clamp01(channel / shares) * 255)));
            }
        return stbi_write_png(path, Side, Side, 3, pixels.data(), Side * 3);
    }

private:
    // The land is centred on the origin, and a spot stands for its middle. Draw() has the inverse,
    // so the two must change together.
    Vector2 PlaceOf(int x, int y) const { return (Vector2{float(x) + .5f, float(y) + .5f} / Spots - Vector2::One / 2) * _land.size; }
    float Height(Vector2 place) const {
        float height = _land.sea;
        for (const LandFile::Area& area : _land.areas)
            if (area.height > height && Contains(area.outline, place)) height = area.height;
        return height;
    }

    void Stand(const std::string& model, const Vector3& at, const Quaternion& turn, float size) {
        auto [found, isNew] = _meshes.try_emplace(model);
        if (isNew) found->second = Read<ModelFile>(_models + "/" + model + ".model").mesh;
        Draw(found->second, Matrix::Place(at, turn, Vector3::One * size));
    }

    // Fills the triangles as seen from straight above, with the height as depth. Those facing down
    // are filled as well, since the sign of the area cancels out in the weights.
    void Draw(const MeshFile& mesh, const Matrix& place) {
        auto spot = [&](const Vector3& p) { return (Vector2{p.x, p.z} / _land.size + Vector2::One / 2) * Spots; };
        auto cross = [](Vector2 p, Vector2 q) { return p.x * q.y - p.y * q.x; };
        std::vector<Spot> corners;
        std::vector<Vector2> at;
        for (const MeshFile::Vertex& v : mesh.vertices) {
            Vector3 p = place.Point(Vector3(v.position[0], v.position[1], v.position[2]) * mesh.step);
            // Undoes PackNormal(): shifting the ten bits to the top and back down brings their
            // sign along. A stored 513 becomes -511, so the side is -1.
            auto side = [&](int shift) { return float(int32_t(v.normal << (22 - shift)) >> 22) / 511; };
            Vector3 color = Vector3(v.color[0], v.color[1], v.color[2]) / 255;
            corners.push_back({p.y, float(v.occlusion) / 255, float(v.glow) / 255, color * color,
                               place.Direction({side(0), side(10), side(20)}).Normalized()});
            at.push_back(spot(p));
        }
        for (size_t i = 0; i < mesh.triangles.size(); i += 3) {
            size_t a = mesh.triangles[i], b = mesh.triangles[i + 1], c = mesh.triangles[i + 2];
            float area = cross(at[b] - at[a], at[c] - at[a]);
            // Upright walls have no area from above and would divide by zero.
            if (std::fabs(area) < 1e-6f) continue;
            auto [left, right] = std::minmax({at[a].x, at[b].x, at[c].x});
            auto [low, high] = std::minmax({at[a].y, at[b].y, at[c].y});
            for (int y = std::max(0, int(low)); y <= std::min(Spots - 1, int(high)); ++y)
                for (int x = std::max(0, int(left)); x <= std::min(Spots - 1, int(right)); ++x) {
                    Vector2 p{float(x) + .5f, float(y) + .5f};
                    // The weights of the corners at the spot's middle. With corners (0, 0), (4,
                    // 0), (0, 4) and p (1, 1) the area is 16, u is 8 / 16 = .5 and v is 4 / 16 =
                    // .25, which leaves .25 for w.
                    float u = cross(at[b] - p, at[c] - p) / area, v = cross(at[c] - p, at[a] - p) / area, w = 1 - u - v;
                    if (u < 0 || v < 0 || w < 0) continue;
                    auto mix = [&](auto Spot::*part) { return corners[a].*part * u + corners[b].*part * v + corners[c].*part * w; };
                    // At equal heights what was drawn first stays.
                    if (Spot& seen = _spots[size_t(y) * Spots + size_t(x)]; mix(&Spot::height) > seen.height)
                        seen = {mix(&Spot::height), mix(&Spot::open), mix(&Spot::glow), mix(&Spot::color), mix(&Spot::normal)};
                }
        }
    }

    // A stage's light goes on over the sea, and meets that of the next halfway.
    std::vector<std::pair<const Light*, float>> LightsAt(Vector2 place) const {
        constexpr float border = 5;
        std::map<int, float> distances;
        float least = 1e9f;
        for (size_t i = 0; i < _land.areas.size(); ++i) {
            const LandFile::Area& area = _land.areas[i];
            float& distance = distances.try_emplace(area.stage, 1e9f).first->second;
            // No corner can be nearer than the first one's distance less the reach. If even that
            // can't better the stage's distance or come within the border, the outline needn't be
            // walked.
            if (Distance(place, area.outline[0]) - _reaches[i] >= std::min(distance, least + border)) continue;
            for (Vector2 corner : area.outline) distance = std::min(distance, Distance(place, corner));
            if (Contains(area.outline, place)) distance = 0;
            least = std::min(least, distance);
        }
        std::vector<std::pair<const Light*, float>> lights;
        // This waits for the loop to end, as least may sink until then. The nearest stage gets 1,
        // and the share falls to 0 over the border: with distances 2 and 4.5 the second gets 1 -
        // 2.5 / 5 = .5.
        for (const LandFile::Stage& stage : _land.stages)
            if (auto found = distances.find(stage.number); found != distances.end() && found->second < least + border)
                lights.push_back({&_moods.at(stage.mood), 1 - (found->second - least) / border});
        return lights;
    }

    // Walks towards the sun until something stands above the ray. x and z count spots while y is
    // in units of the land, hence the scaling of the rise alone. A ray that leaves the picture
    // counts as lit.
    bool IsInSun(int x, int y, float height, const Vector3& toSun) const {
        constexpr float tallest = 8, shadowless = .1f;
        Vector3 step = toSun / toSun.Flat().Length(); // from spot to spot
        step.y *= _land.size / Spots;
        for (Vector3 p = Vector3(float(x) + .5f, height + shadowless, float(y) + .5f) + step; p.y < height + tallest; p += step) {
            if (std::min(p.x, p.z) < 0 || std::max(p.x, p.z) >= Spots) break;
            if (_spots[size_t(p.z) * Spots + size_t(p.x)].height > p.y) return false;
        }
        return true;
    }

    // As the renderer's shaders reckon it.
    Vector3 Look(int x, int y, const Light& light) const {
        Vector2 place = PlaceOf(x, y);
        // Rounding down, not towards zero, puts places just below 0 into tile -1, as the
        // constructor numbers them.
        auto tile = [](float value) { return int(std::floor(value / LandFile::MapSize)); };
        auto texel = [](float value) { return size_t(Repeat(value, LandFile::MapSize) / LandFile::MapSize * LandFile::MapTexels); };
        const LandMapFile& map = _maps.at({tile(place.x), tile(place.y)});
        size_t at = texel(place.y) * LandFile::MapTexels + texel(place.x);
        const uint8_t* above = &map.above[at * 4];
        const Spot& spot = _spots[size_t(y) * Spots + size_t(x)];
        Vector3 lamp = Vector3(above[0], above[1], above[2]) / 255;
        // Lamps fade with height: the factor is 4 at height 0 and about 1.47 at 4.
        lamp = lamp * lamp * (4 * std::exp(-std::max(spot.height, 0.f) * .25f));
        float open = float(above[3]) / 255;
        bool isSea = spot.height < _land.sea;
        // What lies under water is lifted to the surface, so that shadows fall on the water and
        // not on the sea bed.
        float sun = IsInSun(x, y, std::max(spot.height, _land.sea), light.toSun) ? 1 : 0;
        Vector3 c;
        if (isSea) {
            // A half float taken apart by hand: five bits of exponent, ten of fraction, and no
            // sign looked for. 13312 is 13 << 10, so .25 * 6 - 1 = .5, which is shallow; 0 comes
            // to nearly -1, which is foam.
            float shore = std::ldexp(1 + float(map.shore[at] & 1023) / 1024, (map.shore[at] >> 10) - 15) * 6 - 1;
            c = shore < .2f ? light.foam : shore < .78f ? light.shallow : shore < 1.78f ? light.water : light.deepWater;
            c = Lerp(c * ((light.sun * (sun * .8f) + light.sky * (.4f + .6f * open)) * .62f + Vector3::One * .18f), c * 1.2f,
                     light.waterGlow);
            c += lamp * .4f * light.shallow;
        } else {
            open = std::min(open, spot.open);
            float facing = std::max(Dot(spot.normal, light.toSun), 0.f);
            // A surface facing up gets the sky's colour, one facing down the bounce, an upright
            // one half of both.
            Vector3 around = Lerp(light.bounce, light.sky, spot.normal.y * .5f + .5f) * (.36f + .64f * open * open);
            c = spot.color * (light.sun * (facing > 0 ? sun * (facing * .8f + .2f) : 0) + around + lamp);
            c = Lerp(c, spot.color * 1.15f + Vector3::One * .04f, spot.glow);
        }
        float grey = Dot(c, {.3f, .59f, .11f});
        // Saturation may go over 1, hence the unclamped lerp and the floor at 0. Bright values are
        // pressed together before the root undoes the squaring: 1 becomes 1 / 1.2475, about .80,
        // and then .90. Contrast bends the result towards an S curve.
        auto finish = [&](float v) {
            v = std::max(LerpUnclamped(grey, v, light.saturation), 0.f);
            v = std::sqrt(std::min(v / (1 + std::max(v - .55f, 0.f) * .55f), 1.f));
            return Lerp(v, v * v * (3 - 2 * v), light.contrast);
        };
        return {finish(c.x), finish(c.y), finish(c.z)};
    }

    std::string _models;
    LandFile _land;
    std::vector<float> _reaches; // of each area, from its first corner
    std::map<std::string, Light> _moods;
    std::vector<Spot> _spots;
    std::map<std::pair<int, int>, LandMapFile> _maps;
    std::map<std::string, MeshFile> _meshes;
};

} // namespace

// Status 2 means wrong words; 1 means a needed file that couldn't be read or a picture that
// couldn't be written.
int main(int count, char** words) {
    if (count != 6 || std::string_view(words[4]) != "into") return std::cerr << "usage: Minimap LAND MODELS MOODS into PICTURE\n", 2;
    return Picture(words[1], words[2], words[3]).Write(words[5]) ? 0 : 1;
}
