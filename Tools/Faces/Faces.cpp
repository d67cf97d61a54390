// Faces TEXT... into FOLDER: draws every model that has a `face`, flat and with an ink line round it, as an SVG.
#include "Engine/Math/HeightMap.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Tools/Models/Library.h"
#include <algorithm>
#include <climits>
#include <filesystem>
#include <fstream>
#include <set>

using namespace Engine;

namespace {

// Draws models as small SVG pictures, seen from above. Draw turns a model by its `face` numbers,
// scales it to the picture and makes a Piece of each part that has vertices. A Piece lays its
// triangles into a height map, by which Hides judges which of two solids lies on top. Draw takes
// the pieces from the lowest up, with a gradient from Tones and a shape from Outline for each, and
// the SVG paints all ink below all fills.
constexpr float Side = 128, Room = 117, Ink = 5.5f, Swell = 2; // pixels; solids swell a little, which rounds their corners
constexpr float Pixel = 1 / HeightMap::TexelsPerUnit;
constexpr int Map = 200; // pixels: the picture may lie across it

// A solid, seen from above.
struct Piece {
    Mesh mesh;
    // -1e9 marks what nothing covers. The rolled model is at most 113 pixels wide and high, so
    // however it is rolled back it stays within half that square's diagonal, about 80, of the
    // centre; the map has 100 to each side.
    HeightMap heights{{-Map / 2 * Pixel, -Map / 2 * Pixel}, Map, Map, -1e9f};
    int area = 0; // in pixels

    explicit Piece(const Mesh& from) : mesh(from) {
        for (size_t i = 0; i < mesh.triangles.size(); i += 3) {
            auto corner = [&](size_t k) { return mesh.vertices[mesh.triangles[i + k]].position; };
            heights.Raise(corner(0), corner(1), corner(2));
            // Triangles that face down are turned over, as Outline cancels an edge only against
            // the same edge running the other way.
            if (Cross(corner(1) - corner(0), corner(2) - corner(0)).y < 0) std::swap(mesh.triangles[i], mesh.triangles[i + 1]);
        }
        for (int i = 0; i < Map * Map; ++i) area += heights.At(i % Map, i / Map) > -1e8f;
    }

    // How much of the other one this one hides. What looks out of a larger one lies on it as a whole.
    int Hides(const Piece& other) const {
        int above = 0, below = 0;
        for (int i = 0; i < Map * Map; i += 7) { // some are enough
            float mine = heights.At(i % Map, i / Map), its = other.heights.At(i % Map, i / Map);
            if (std::min(mine, its) > -1e8f) ++(mine > its ? above : below);
        }
        // A smaller piece needs more than a third of the shared samples on top, any other more
        // than two thirds. With 12 of 30 above, the small one hides 30 and the large one, with 18,
        // hides 0. Compared with itself a piece gives 0.
        return (area < other.area ? above * 2 > below : above > below * 2) ? above + below : 0;
    }

    // The rim of all triangles, which are turned the same way round: what two of them share is none.
    std::string Outline() const {
        using Point = std::pair<int, int>;
        std::multiset<std::pair<Point, Point>> rim;
        auto point = [&](size_t i) {
            Vector3 at = mesh.vertices[mesh.triangles[i]].position / Pixel * 100;
            // Whole hundredths of a pixel, so that separate vertices at one place compare equal.
            // SVG's y grows downwards, hence the minus.
            return Point{RoundToInt(at.x), RoundToInt(-at.z)};
        };
        for (size_t i = 0; i < mesh.triangles.size(); ++i) {
            Point from = point(i), to = point(i % 3 == 2 ? i - 2 : i + 1);
            if (auto shared = rim.find({to, from}); shared != rim.end())
                rim.erase(shared);
            else if (from != to)
                rim.insert({from, to});
        }
        std::string path;
        while (!rim.empty()) {
            std::string_view command = "M";
            for (auto edge = rim.begin(); edge != rim.end();) {
                auto [from, to] = *edge;
                path += Format("{0}{1} {2}", command, from.first, from.second);
                command = "L";
                rim.erase(edge);
                // Goes on with an edge that starts where the last one ended. If none is left the
                // loop closes, and the outer loop starts another from what remains.
                edge = rim.lower_bound({to, {INT_MIN, INT_MIN}});
                if (edge != rim.end() && edge->first != to) edge = rim.end();
            }
            path += 'Z';
        }
        return path;
    }

    // Two tones with one hard edge along the solid, the light one above or to the left; a glint on large ones.
    std::string Tones(int id) const {
        auto brightness = [](const Mesh::Vertex& v) { return Dot(v.color, {.3f, .59f, .11f}); };
        auto [darkest, brightest] = std::ranges::minmax(mesh.vertices, {}, brightness);
        Vector3 dark = darkest.color, light = brightest.color;
        // A solid of nearly one colour gets its two tones made up: a channel of .5 darkens to
        // .5^1.5 * .96, about .34.
        if (brightness(brightest) - brightness(darkest) < .17f) {
            light = Mix(light, {1, 1, .95f}, .4f * brightness(brightest));
            dark = Vector3(std::pow(dark.x, 1.5f), std::pow(dark.y, 1.5f), std::pow(dark.z, 1.5f)) * .96f;
        }
        Vector3 low, high;
        mesh.GetBox(low, high);
        bool isWide = high.x - low.x > 1.15f * (high.z - low.z);
        std::string stops;
        // Each band has its colour at both ends, so neighbouring bands meet in a hard edge instead
        // of blending.
        auto band = [&](float from, float to, const Vector3& c) {
            for (float at : {from, to})
                stops += Format(R"svg(<stop offset="{0}" stop-color="#{1:x2}{2:x2}{3:x2}"/>)svg", at, int(Clamp01(c.x) * 255),
                                int(Clamp01(c.y) * 255), int(Clamp01(c.z) * 255));
        };
        band(0, .2f, light);
        band(.2f, .3f, area > 900 ? Mix(light, {1, .96f, .86f}, .7f) : light);
        band(.3f, .5f, light);
        band(.5f, 1, dark);
        // A wide solid's gradient runs downwards, any other's to the right.
        return Format(R"svg(<linearGradient id="t{0}" x2="{1}" y2="{2}">{3}</linearGradient>)svg", id, int(!isWide), int(isWide), stops);
    }
};

std::string Draw(const Carving& model, const Statement& head) {
    float roll = head.Number("face");
    Matrix turn = Matrix::Rotation(Quaternion::Euler(head.Number("face", 0, 1), 0, 0)) *
                  Matrix::Rotation(Quaternion::Euler(0, head.Number("face", 0, 2), 0));
    Mesh all = model.RestMesh();
    // The roll counts for the size, but the pieces are placed without it: the SVG's rotate adds
    // it, and the tones turn along.
    all.Transform(Matrix::Rotation(Quaternion::Euler(0, roll, 0)) * turn);
    Vector3 low, high;
    all.GetBox(low, high);
    float size = (Room - 2 * Swell) * Pixel / std::max(high.x - low.x, high.z - low.z);
    // The middle was measured with the roll, so it is turned back before the unrolled pieces are
    // moved by it.
    Vector3 middle = Quaternion::Euler(0, -roll, 0) * ((low + high) / 2);
    Matrix place = Matrix::Scaling({size, size, size}) * Matrix::Translation(-middle) * turn;

    std::vector<Piece> pieces;
    for (const Carving::Part& part : model.parts) {
        Mesh mesh = part.mesh;
        mesh.Transform(place);
        if (!mesh.vertices.empty()) pieces.emplace_back(mesh);
    }
    std::string tones, outlines, fills;
    for (int id = 0; !pieces.empty(); ++id) { // the lowest first
        // Counted anew among the pieces that are left, since each one taken away may have been
        // what another was hiding.
        auto hidden = [&](const Piece& piece) {
            int pixels = 0;
            for (const Piece& other : pieces) pixels += piece.Hides(other);
            return pixels;
        };
        auto lowest = std::ranges::min_element(pieces, {}, hidden);
        tones += lowest->Tones(id);
        outlines += Format(R"svg(<path id="p{0}" d="{1}"/>)svg", id, lowest->Outline());
        fills += Format(R"svg(<use href="#p{0}" fill="url(#t{0})" stroke="url(#t{0})"/>)svg", id);
        pieces.erase(lowest);
    }
    // Half a stroke lies outside its path: the ink reaches 7.5 pixels out and the fills cover 2 of
    // them, which leaves 5.5. 113 + 2 * 7.5 is just the side of 128.
    return Format(R"svg(<svg xmlns="http://www.w3.org/2000/svg" viewBox="-6 -6 140 140" width="{0}" height="{0}" data-pixels="272">
<defs>{1}</defs><g transform="translate({2} {2}) rotate({3}) scale(.01)" stroke-linejoin="round">
<g fill="#17122b" stroke="#17122b" stroke-width="{4}">{5}</g>
<g stroke-width="{6}">{7}</g></g></svg>
)svg",
                  Side, tones, Side / 2, roll, 200 * (Ink + Swell), outlines, 200 * Swell, fills);
}

} // namespace

int main(int count, char** words) {
    Library library;
    int i = 1;
    for (; i < count && std::string_view(words[i]) != "into"; ++i) library.Read(words[i]);
    if (i + 1 >= count) Library::Fail("usage", "Faces TEXT... into FOLDER");
    std::filesystem::path folder = words[i + 1];
    std::filesystem::create_directories(folder);
    for (auto& [name, text] : library.Texts())
        if (text.head.Has("face")) std::ofstream(folder / (name + ".svg")) << Draw(library.Carve(name, {}, true), text.head);
}
