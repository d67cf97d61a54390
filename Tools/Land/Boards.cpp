#include "Tools/Land/Boards.h"
#include "Engine/Math/Mathf.h"
#include "Tools/Models/Library.h"
#include <algorithm>

namespace Engine {

namespace {
class Dice {
public:
    explicit Dice(uint32_t seed) : _state(seed) { Roll(); }
    float Roll() { return float((_state = _state * 1664525u + 1013904223u) >> 8) / 16777216.f; }
    float Range(float low, float high) { return low + (high - low) * Roll(); }

private:
    uint32_t _state;
};

struct Board {
    float top, thickness, lip;
    Vector3 color, side;
    float edge = 1;
    bool isGround = false; // else a board of a cliff
};

// Where a line from a to b crosses another, as a share of its length; 0: nowhere.
float Crossing(Vector2 a, Vector2 b, Vector2 c, Vector2 d) {
    auto cross = [](Vector2 u, Vector2 v) { return u.x * v.y - u.y * v.x; };
    float slant = cross(b - a, d - c);
    if (std::abs(slant) < 1e-9f) return 0;
    float share = cross(c - a, d - c) / slant, other = cross(c - a, b - a) / slant;
    return share > 0 && share < 1 && other >= 0 && other <= 1 ? share : 0;
}

// Where a board meets others of its kind.
struct Seams {
    std::vector<bool> isJoined; // the edge from this point to the next: it runs on into the neighbour
    Outline beyond;             // as far as it runs
};

// One board lying flat, sawn along an outline.
void AddBoard(Mesh& mesh, const Outline& outline, const Board& board, const Seams& seams = {}) {
    Outline inner = Inset(outline, board.lip);
    uint32_t first = uint32_t(mesh.vertices.size());
    int part = board.isGround ? 1 : 0;
    for (Vector2 p : inner) mesh.Add({{p.x, board.top, p.y}, {0, 1, 0}, board.color, 1, 0, part});
    std::vector<uint32_t> face = Triangulate(inner);
    for (size_t k = 0; k < face.size(); k += 3) mesh.Triangle(first + face[k], first + face[k + 1], first + face[k + 2]);

    Vector3 edge = SandedEdge(board.color, board.edge), lower = SandedEdge(board.side, board.edge * .6f);
    size_t count = outline.size();
    // A thin floor's side is narrower than a pixel of a coarse picture: lit as an upright one it would be a row of dark dots.
    bool isThin = board.thickness < .1f;
    auto outwards = [&](size_t i) {
        Vector2 along = (outline[(i + 1) % count] - outline[(i + count - 1) % count]).Normalized();
        return Vector3(along.y, isThin ? 1.f : 0.f, -along.x).Normalized();
    };
    auto add = [&](Vector2 p, float y, const Vector3& normal, const Vector3& color, float occlusion = 1) {
        return mesh.Add({{p.x, y, p.y}, normal, color, occlusion, 0, 0});
    };
    Vector3 foot = board.side * .86f;
    for (size_t i = 0; i < count; ++i) {
        size_t j = (i + 1) % count;
        Vector3 a = outwards(i), b = outwards(j), up(0, 1, 0);
        if (!seams.isJoined.empty() && seams.isJoined[i]) {
            auto run = [&](Vector2 p) { return mesh.Add({{p.x, board.top, p.y}, up, board.color, 1, 0, part}); };
            mesh.Quad(run(inner[i]), run(inner[j]), run(seams.beyond[j]), run(seams.beyond[i]));
            continue;
        }
        float lip = board.top - board.lip, bottom = board.top - board.thickness;
        mesh.Quad(add(inner[i], board.top, up, edge), add(inner[j], board.top, up, edge), add(outline[j], lip, b, lower),
                  add(outline[i], lip, a, lower));
        mesh.Quad(add(outline[i], lip, a, board.side), add(outline[j], lip, b, board.side),
                  add(outline[j], bottom, b, foot, isThin ? 1 : .62f), add(outline[i], bottom, a, foot, isThin ? 1 : .62f));
    }
}

// Boards of one height and colour that overlap are one: points are added where their outlines cross, and what lies inside another is
// joined.
Seams Join(Outline& outline, const Region& board, const std::vector<Region>& boards) {
    std::vector<const Region*> others;
    for (const Region& other : boards)
        if (&other != &board && other.box.Meets(board.box) && other.height == board.height &&
            other.thing->text.Arg(0) == board.thing->text.Arg(0))
            others.push_back(&other);
    constexpr float slit = .08f; // a gap between two of them that is not wider closes
    auto isCovered = [&](Vector2 p) { return std::ranges::any_of(others, [&](const Region* other) { return other->Contains(p); }); };
    Seams seams;
    Outline cut;
    for (size_t i = 0; i < outline.size(); ++i) {
        Vector2 a = outline[i], b = outline[(i + 1) % outline.size()], along = (b - a).Normalized(), outwards{along.y, -along.x};
        std::vector<float> shares{0, 1};
        for (const Region* other : others)
            for (size_t k = 0; k < other->outline.size(); ++k)
                if (float share = Crossing(a, b, other->outline[k], other->outline[(k + 1) % other->outline.size()]); share > 0)
                    shares.push_back(share);
        std::sort(shares.begin(), shares.end());
        for (size_t k = 0; k + 1 < shares.size(); ++k) {
            Vector2 point = a + (b - a) * shares[k], middle = a + (b - a) * ((shares[k] + shares[k + 1]) / 2),
                    beyond = point + outwards * slit;
            cut.push_back(point);
            seams.beyond.push_back(isCovered(beyond) ? beyond : point);
            seams.isJoined.push_back(isCovered(middle) || isCovered(middle + outwards * (2 * slit)));
        }
    }
    outline = cut;
    return seams;
}

// The eye looks from the south and does not see where a terrace ends at its far side: a pale kerb stands there, wherever somebody can be
// hidden behind it.
void AddKerb(Mesh& mesh, const World& world, const Region& land, const Vector3& color) {
    constexpr float height = .13f, width = .15f, facing = .2f;
    const Outline& outer = land.outline;
    Outline inner = Inset(outer, width);
    if (inner.size() != outer.size()) return;
    auto isWay = [&](Vector2 p) {
        for (std::string_view word : {"bridge", "stair", "stairs", "ladder"})
            for (const LandThing* way : world.All(word)) {
                Vector3 from, to;
                world.GetEnds(*way, from, to);
                float reach = way->text.Number("width", 2) / 2 + .3f;
                if (std::min(Distance(p, {from.x, from.z}), Distance(p, {to.x, to.z})) < reach) return true;
            }
        return false;
    };
    size_t count = outer.size();
    auto outwards = [&](size_t i) {
        Vector2 along = (outer[(i + 1) % count] - outer[i]).Normalized();
        return Vector2{along.y, -along.x};
    };
    std::vector<bool> isFar(count);
    for (size_t i = 0; i < count; ++i) {
        Vector2 middle = (outer[i] + outer[(i + 1) % count]) / 2;
        float beyond = world.Height(middle + outwards(i) * .5f);
        isFar[i] = outwards(i).y > facing && beyond > world.sea && beyond < land.height - .5f && !isWay(middle) &&
                   world.LandAt(middle - outwards(i) * .1f) == &land; // none lies on it
    }
    float low = land.height - .1f, high = land.height + height;
    auto face = [&](Vector2 a, Vector2 b, Vector2 normal) { // upright, seen from where the normal points
        auto add = [&](Vector2 p, float y) { return mesh.Add({{p.x, y, p.y}, {normal.x, 0, normal.y}, color, 1, 0, 0}); };
        mesh.Quad(add(a, high), add(b, high), add(b, low), add(a, low));
    };
    for (size_t i = 0; i < count; ++i) {
        if (!isFar[i]) continue;
        size_t j = (i + 1) % count;
        auto top = [&](Vector2 p) { return mesh.Add({{p.x, high, p.y}, {0, 1, 0}, color, 1, 0, 0}); };
        mesh.Quad(top(inner[i]), top(inner[j]), top(outer[j]), top(outer[i]));
        face(inner[j], inner[i], -outwards(i));
        face(outer[i], outer[j], outwards(i));
        if (!isFar[(i + count - 1) % count]) face(inner[i], outer[i], (outer[i] - outer[j]).Normalized());
        if (!isFar[j]) face(outer[j], inner[j], (outer[j] - outer[i]).Normalized());
    }
}
} // namespace

Mesh SawLand(const World& world, const Library& library) {
    Mesh mesh;
    for (const Region& land : world.lands) {
        const Statement& text = land.thing->text;
        Vector3 top = library.ColorOf(text.Arg(0));
        std::vector<Vector3> sides;
        if (auto* colors = text.Find("sides"))
            for (const std::string& color : colors->values) sides.push_back(library.ColorOf(color));
        if (sides.empty()) sides = {library.ColorOf("clay"), library.ColorOf("cream"), library.ColorOf("brick")};

        Outline edge = land.outline;
        Seams seams = Join(edge, land, world.lands);
        AddBoard(mesh, edge, {land.height, .32f, .085f, top, top * .82f, 1, true}, seams);
        AddKerb(mesh, world, land, LerpUnclamped(top, library.ColorOf("cream"), .6f));
        Outline inland = Inset(land.outline, .8f);
        Vector2 start = land.outline[0];
        Dice dice(uint32_t(int64_t(start.x * 91 + start.y * 37 + land.height * 11 + 777)));
        constexpr float least = .02f, under = .04f; // the top of lower land: flush with it, what stands deeper flickers through
        float y = land.height - .32f, drop = land.height - text.Number("drop", 2) - under, out = 0;
        for (size_t k = 0; y > land.foot + least; ++k) { // boards drift in and out, and their edges sway
            float thickness = dice.Range(.28f, .62f), bottom = y > drop + least ? drop : land.foot;
            if (y - thickness < bottom + .2f + under) thickness = y - bottom;
            out = Clamp(out + dice.Range(-.07f, .13f), -.1f, .5f);
            Outline outline = Inset(land.outline, -out);
            float phase = dice.Range(0, 6), sway = dice.Range(.02f, .07f);
            for (Vector2& p : outline) {
                float along = (p.x + p.y) * .45f + phase;
                p += Vector2{std::sin(along), std::cos(along * .8f)} * sway;
            }
            if (bottom < drop) // only the shore stands so deep; all else keeps behind the cliffs of lower land
                for (size_t i = 0; i < outline.size(); ++i)
                    if (std::ranges::none_of(land.shore, [&](Vector2 corner) { return Distance(corner, land.outline[i]) < 2; }))
                        outline[i] = inland[i];
            Vector3 color = sides[k % sides.size()];
            AddBoard(mesh, outline, {y, thickness, .06f, color * .95f, color});
            y -= thickness;
        }
    }
    int count = 0;
    for (const Region& floor : world.floors) { // those that overlap lie a little higher each
        const Statement& text = floor.thing->text;
        Vector3 color = library.ColorOf(text.Arg(0));
        float layer = text.word == "lawn" ? 0 : text.word == "path" ? .014f : .028f, thickness = text.Number("thick", .045f);
        float top = floor.height + layer + .002f * float(count++ % 6) + thickness;
        Outline outline = floor.outline;
        Seams seams = Join(outline, floor, world.floors);
        AddBoard(mesh, outline,
                 {top, thickness + .02f, std::min(.05f, thickness * .9f), color, color * .8f, text.Number("edge", .8f), !text.Has("plain")},
                 seams);
    }
    return mesh;
}

} // namespace Engine
