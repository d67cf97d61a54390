/*
 * Builds triangle meshes for boxes, lathed profiles, balls, tubes, plates and crescents, and
 * appends them to a mesh that may already hold others. The shapes therefore note the vertex count
 * before they add, or use the indices they get back, and build their triangles from that. Colors
 * are set per vertex from the paint by height, so the paint needs its range before a shape is
 * added. The cut decides how fine a shape is and how wide its bevels are. Bevels get vertices of
 * their own, since they carry the edge color and not the color of the face beside them.
 */
#include "Tools/Models/Shapes.h"
#include "Engine/Math/Mathf.h"
#include <algorithm>
#include <array>

namespace Engine {

// The count is taken before the insert: the other mesh's index 0 must land on the first vertex
// added here.
void Mesh::Append(const Mesh& other) {
    uint32_t first = uint32_t(vertices.size());
    vertices.insert(vertices.end(), other.vertices.begin(), other.vertices.end());
    for (uint32_t index : other.triangles) triangles.push_back(index + first);
}

// Normals need their own matrix, or uneven scaling would tilt them off the surface, and they are
// brought back to length 1 afterwards.
void Mesh::Transform(const Matrix& matrix) {
    Matrix normals = matrix.NormalMatrix();
    for (Vertex& v : vertices) {
        v.position = matrix.Point(v.position);
        v.normal = normals.Direction(v.normal).Normalized();
    }
}

// A mesh without vertices gives an inverted box, low at 1e9 and high at -1e9.
void Mesh::GetBox(Vector3& low, Vector3& high) const {
    low = {1e9f, 1e9f, 1e9f};
    high = -low;
    for (const Vertex& v : vertices) {
        low = {std::min(low.x, v.position.x), std::min(low.y, v.position.y), std::min(low.z, v.position.z)};
        high = {std::max(high.x, v.position.x), std::max(high.y, v.position.y), std::max(high.z, v.position.z)};
    }
}

Vector3 Mix(const Vector3& a, const Vector3& b, float t) { return a * (1 - t) + b * t; }

// Brightens first, then mixes towards the wood. Strength 1 on a grey of .5 gives .55, then .55 *
// .58 + .42 = .739 for red. The clamp catches bright colors that the first step lifts above 1.
Vector3 SandedEdge(const Vector3& color, float strength) { // paint thins out, pale wood shines through
    Vector3 c = Mix(color * (1 + .1f * strength), {1, .9f, .7f}, .42f * strength);
    return {Clamp01(c.x), Clamp01(c.y), Clamp01(c.z)};
}

// Blends by height: with low 0 and high 2, y = .5 lies a quarter of the way to the upper color.
// The minimum keeps a range of no height from dividing by zero.
Vector3 Paint::At(float y) const { return Mix(below, above, Clamp01((y - low) / std::max(1e-5f, high - low))); }
// A piece gets its paint when it is drawn, so its edges carry the bare strength in y instead of a
// sanded color.
Vector3 Paint::EdgeAt(float y) const { return isPiece ? Vector3(At(y).x, edge, 0) : SandedEdge(At(y), edge); }

// Takes the blend's range from the profile, so it has to run before At or EdgeAt is asked for this
// shape.
void Paint::Between(const Outline& profile) {
    low = 1e9f;
    high = -1e9f;
    for (Vector2 p : profile) {
        low = std::min(low, p.y);
        high = std::max(high, p.y);
    }
}

// Normals are normalized here, which is why callers may pass sums and leaning or scaled
// directions.
static Mesh::Vertex Painted(const Vector3& position, const Vector3& normal, const Vector3& color, const Paint& paint) {
    return {position, normal.Normalized(), color, 1, paint.glow};
}

// ---- box

namespace {
// Works on points around the box's middle, indexed by axis, so that one loop can serve x, y and z.
// Add then stands the box on y = 0 and narrows or widens it towards the top.
struct BoxMaker {
    Mesh& mesh;
    std::array<float, 3> half;
    float bevel;
    Vector2 top;
    const Paint& paint;

    uint32_t Add(const std::array<float, 3>& p, const Vector3& normal, bool isEdge) {
        // t runs from 0 at the bottom to 1 at the top. In a box 2 high with top.x = .5, the point
        // (1, 1, 0) ends up at x = .5, y = 2.
        float height = 2 * half[1], t = (p[1] + half[1]) / height;
        Vector3 position{p[0] * LerpUnclamped(1, top.x, t), p[1] + half[1], p[2] * LerpUnclamped(1, top.y, t)};
        Vector3 n = normal;
        // The normal comes in along one axis, and the lean of the wall is added to it. With half
        // width 1, height 2 and top.x = .5 the wall moves in by .5 over 2, so the normal becomes
        // (1, .25, 0) before normalizing. A top above 1 makes it look down.
        if (std::fabs(n.x) > .5f)
            n.y += (1 - top.x) * half[0] / height; // leaning walls look up or down
        else if (std::fabs(n.z) > .5f)
            n.y += (1 - top.y) * half[2] / height;
        return mesh.Add(Painted(position, n, isEdge ? paint.EdgeAt(position.y) : paint.At(position.y), paint));
    }
    static Vector3 Axis(int axis, float side) { return {axis == 0 ? side : 0, axis == 1 ? side : 0, axis == 2 ? side : 0}; }
    // The three axes must be 0, 1 and 2 in some order, or an entry stays unset.
    static std::array<float, 3> At(int a, float pa, int b, float pb, int c, float pc) {
        std::array<float, 3> p;
        p[size_t(a)] = pa, p[size_t(b)] = pb, p[size_t(c)] = pc;
        return p;
    }
    // Spreads the steps between the bevels: half 1, bevel .1 and two steps give -.9, 0 and .9.
    float Along(int axis, int step, int steps) const {
        float inner = half[size_t(axis)] - bevel;
        return -inner + 2 * inner * float(step) / float(steps);
    }
};
} // namespace

void AddBox(Mesh& mesh, const Vector3& size, Vector2 top, const Cut& cut, const Paint& paint) {
    std::array<float, 3> half{size.x / 2, size.y / 2, size.z / 2};
    // Staying below the smallest half leaves the faces some width between their bevels.
    float bevel = std::min(cut.bevel, std::min({half[0], half[1], half[2]}) * .9f);
    BoxMaker box{mesh, half, bevel, top, paint};
    // A side of 1 with cells of .3 gets 4 steps. Edges use the same count along their axis, so
    // their points meet those of the faces.
    auto steps = [&](int axis) { return int(Clamp(std::ceil(2 * half[size_t(axis)] / cut.cell), 1.f, 8.f)); };

    for (int a = 0; a < 3; ++a)
        for (float side : {-1.f, 1.f}) {
            int u = (a + 1) % 3, v = (a + 2) % 3, nu = steps(u), nv = steps(v);
            uint32_t first = uint32_t(mesh.vertices.size());
            for (int i = 0; i <= nu; ++i)
                for (int j = 0; j <= nv; ++j)
                    box.Add(BoxMaker::At(a, half[size_t(a)] * side, u, box.Along(u, i, nu), v, box.Along(v, j, nv)),
                            BoxMaker::Axis(a, side), false);
            for (int i = 0; i < nu; ++i)
                for (int j = 0; j < nv; ++j) {
                    // A row holds nv + 1 vertices, so next is the same j one row further. With nv
                    // = 3, i = 1 and j = 2 they are first + 6 and first + 10.
                    uint32_t q = first + uint32_t(i * (nv + 1) + j), next = q + uint32_t(nv) + 1;
                    mesh.Quad(q, q + 1, next + 1, next);
                }
        }
    // Without a bevel the faces already meet, and the strips and corners below would have no area.
    if (bevel <= 0) return;
    for (int a = 0; a < 3; ++a) { // the twelve edges
        int u = (a + 1) % 3, v = (a + 2) % 3, n = steps(a);
        float hu = half[size_t(u)], hv = half[size_t(v)];
        for (float su : {-1.f, 1.f})
            for (float sv : {-1.f, 1.f}) {
                // Joins the border of the face along u with that of the face along v. Both rows
                // keep their face's normal, so light runs smoothly over the bevel.
                uint32_t lastU = 0, lastV = 0;
                for (int i = 0; i <= n; ++i) {
                    float x = box.Along(a, i, n);
                    uint32_t onU = box.Add(BoxMaker::At(a, x, u, hu * su, v, (hv - bevel) * sv), BoxMaker::Axis(u, su), true);
                    uint32_t onV = box.Add(BoxMaker::At(a, x, u, (hu - bevel) * su, v, hv * sv), BoxMaker::Axis(v, sv), true);
                    if (i) mesh.Quad(lastU, lastV, onV, onU);
                    lastU = onU, lastV = onV;
                }
            }
    }
    for (float x : {-1.f, 1.f}) // the eight corners
        for (float y : {-1.f, 1.f})
            for (float z : {-1.f, 1.f}) {
                // Each corner point lies on one of the three faces, where two edge strips end, so
                // the triangle closes the gap between three bevels.
                uint32_t a = box.Add({half[0] * x, (half[1] - bevel) * y, (half[2] - bevel) * z}, {x, 0, 0}, true);
                uint32_t b = box.Add({(half[0] - bevel) * x, half[1] * y, (half[2] - bevel) * z}, {0, y, 0}, true);
                uint32_t c = box.Add({(half[0] - bevel) * x, (half[1] - bevel) * y, half[2] * z}, {0, 0, z}, true);
                mesh.Triangle(a, b, c);
            }
}

// ---- lathe

namespace {
// A point of the profile that is turned around the y axis: at.x is its distance from the axis,
// at.y its height.
struct Ring {
    Vector2 at, normal;
    bool isEdge;
};
// Round corners share one blended normal, sharp ones keep the normals of both sides and may get a
// bevel, and End is the tip of an open profile.
enum class Corner { End, Round, Sharp };

// The profile cut into strips: one a side of it, and one for each bevelled corner.
std::vector<std::vector<Ring>> CutProfile(const Outline& profile, bool isClosed, const Cut& cut) {
    // A closed profile has one more side, from the last point back to the first: four points make
    // 4 sides closed, 3 open.
    int points = int(profile.size()), sides = isClosed ? points : points - 1;
    std::vector<Vector2> along(static_cast<size_t>(sides)), out(static_cast<size_t>(sides));
    std::vector<float> lengths(static_cast<size_t>(sides));
    auto point = [&](int i) { return profile[size_t(i % points)]; };
    for (int i = 0; i < sides; ++i) {
        Vector2 d = point(i + 1) - point(i);
        lengths[size_t(i)] = d.Length();
        // Two points in the same place give a zero direction instead of a division by zero. Its
        // corners then count as sharp but not convex and get no bevel.
        along[size_t(i)] = d.Length() > 1e-9f ? d / d.Length() : Vector2{};
        // The direction turned a quarter clockwise: a side going up, (0, 1), looks away from the
        // axis, (1, 0). Outer walls must therefore run upwards.
        out[size_t(i)] = {along[size_t(i)].y, -along[size_t(i)].x};
    }
    auto corner = [&](int i, bool& isConvex) { // between side i - 1 and side i
        isConvex = false;
        if (!isClosed && (i <= 0 || i >= points - 1)) return Corner::End;
        Vector2 a = along[size_t((i - 1 + sides) % sides)], b = along[size_t(i % sides)];
        // A left turn is convex: outwards along the floor (1, 0), then up (0, 1), gives 1. Sides
        // that turn by less than about 37 degrees, whose cosine is .8, count as round.
        isConvex = a.x * b.y - a.y * b.x > 0;
        return Dot(a, b) > .8f ? Corner::Round : Corner::Sharp;
    };
    std::vector<std::vector<Ring>> strips;
    for (int i = 0; i < sides; ++i) {
        size_t s = size_t(i), after = size_t((i + 1) % sides), before = size_t((i - 1 + sides) % sides);
        bool isFirstConvex, isLastConvex;
        Corner first = corner(isClosed ? i % sides : i, isFirstConvex), last = corner(isClosed ? (i + 1) % sides : i + 1, isLastConvex);
        bool hasBevel = last == Corner::Sharp && isLastConvex;
        // Both ends may be cut, so each takes at most 45% of the side and a tenth remains. A side
        // of .1 with a bevel of .08 loses .045 at each end.
        float cutFirst = first == Corner::Sharp && isFirstConvex ? std::min(cut.bevel, lengths[s] * .45f) : 0;
        float cutLast = hasBevel ? std::min(cut.bevel, lengths[s] * .45f) : 0;
        Vector2 from = point(i) + along[s] * cutFirst, to = point(i + 1) - along[s] * cutLast;
        // The neighbouring side works out the same mean for this corner, so no seam shows in the
        // light.
        Vector2 fromNormal = first == Corner::Round ? (out[before] + out[s]).Normalized() : out[s];
        Vector2 toNormal = last == Corner::Round ? (out[s] + out[after]).Normalized() : out[s];
        // A soft profile has been split finely by the smoothing, so one cell a side is enough.
        int cells = cut.isSoft ? 1 : int(Clamp(std::ceil((to - from).Length() / cut.cell), 1.f, 6.f));
        std::vector<Ring>& strip = strips.emplace_back();
        for (int k = 0; k <= cells; ++k) {
            float t = float(k) / float(cells);
            strip.push_back({from + (to - from) * t, (fromNormal * (1 - t) + toNormal * t).Normalized(), false});
        }
        // The side before a corner makes its bevel. The far end is cut by the same rule as the
        // start of the next side, so the strips meet without a gap.
        if (hasBevel && cut.bevel > 0) {
            Vector2 next = point(i + 1) + along[after] * std::min(cut.bevel, lengths[after] * .45f);
            strips.push_back({{to, out[s], true}, {next, out[after], true}});
        }
    }
    return strips;
}
} // namespace

void AddLathe(Mesh& mesh, Outline profile, bool isClosed, Vector2 oval, const Cut& cut, const Paint& paint) {
    // Smoothing can swing past the points it is given, and a negative distance would turn up on
    // the other side of the axis.
    if (cut.isSoft) {
        profile = isClosed ? SmoothClosed(profile, 3) : SmoothOpen(profile, 3);
        for (Vector2& p : profile) p.x = std::max(0.f, p.x);
    }
    float widest = 0;
    for (Vector2 p : profile) widest = std::max(widest, p.x);
    // An open profile that ends away from the axis gets a flat lid at that height. This comes
    // before the cutting, so the rim is bevelled like other corners.
    if (!isClosed) {
        if (profile.front().x > 1e-4f) profile.insert(profile.begin(), {0, profile.front().y});
        if (profile.back().x > 1e-4f) profile.push_back({0, profile.back().y});
    }
    // Wider shapes get more sides: a distance of .5 from the axis makes 15.
    int sides = cut.sides > 0 ? cut.sides : int(Clamp(5 + widest * 20, 5.f, 28.f));
    auto position = [&](const Ring& ring, float angle) {
        return Vector3(std::sin(angle) * ring.at.x * oval.x, ring.at.y, std::cos(angle) * ring.at.x * oval.y);
    };
    auto angleOf = [&](int side) { return 2 * Pi * float(side) / float(sides); };

    for (const std::vector<Ring>& strip : CutProfile(profile, isClosed, cut)) {
        if (cut.isFaceted) {
            for (int k = 0; k < sides; ++k) {
                // Facets differ slightly in brightness, by a fixed pattern that repeats after
                // five: 1.03, .94, 1, 1.06, .97. It depends on the side's number alone, so carving
                // again gives the same result.
                float middle = (angleOf(k) + angleOf(k + 1)) / 2, shade = .94f + .12f * float((k * 7 + 3) % 5) / 4.f;
                for (size_t r = 0; r + 1 < strip.size(); ++r) {
                    uint32_t corners[4];
                    for (int c = 0; c < 4; ++c) {
                        // The corners go round the quad: up at angle k, then down at k + 1. They
                        // are not shared with the next facet, and the normal of the middle angle
                        // keeps it flat across.
                        const Ring& ring = strip[c == 0 || c == 3 ? r : r + 1];
                        Vector3 color = (ring.isEdge ? paint.EdgeAt(ring.at.y) : paint.At(ring.at.y)) * shade;
                        color = {Clamp01(color.x), Clamp01(color.y), Clamp01(color.z)};
                        Vector3 normal(std::sin(middle) * ring.normal.x, ring.normal.y, std::cos(middle) * ring.normal.x);
                        corners[c] = mesh.Add(Painted(position(ring, angleOf(c < 2 ? k : k + 1)), normal, color, paint));
                    }
                    mesh.Quad(corners[0], corners[1], corners[2], corners[3]);
                }
            }
            continue;
        }
        // The first column is repeated at the full turn, so k + 1 needs no wrapping. Strips share
        // no vertices, which keeps sharp corners and edge colors apart.
        uint32_t first = uint32_t(mesh.vertices.size()), row = uint32_t(sides) + 1;
        for (const Ring& ring : strip)
            for (int k = 0; k <= sides; ++k) {
                float angle = angleOf(k);
                // Dividing by the oval keeps normals upright on the stretched surface: twice as
                // wide in x means half the x part.
                Vector3 normal(std::sin(angle) * ring.normal.x / oval.x, ring.normal.y, std::cos(angle) * ring.normal.x / oval.y);
                mesh.Add(Painted(position(ring, angle), normal, ring.isEdge ? paint.EdgeAt(ring.at.y) : paint.At(ring.at.y), paint));
            }
        for (uint32_t r = 0; r + 1 < strip.size(); ++r)
            for (uint32_t k = 0; k < uint32_t(sides); ++k) {
                uint32_t a = first + r * row + k;
                mesh.Quad(a, a + 1, a + row + 1, a + row);
            }
    }
}

// ---- ball, tube

void AddBall(Mesh& mesh, const Vector3& radius, const Cut& cut, const Paint& paint) {
    float widest = std::max({radius.x, radius.y, radius.z});
    // Twice as many columns as rows makes the cells about square. A radius of .1 gives 4 rows and
    // 8 columns.
    uint32_t rows = cut.sides > 0 ? uint32_t(cut.sides / 2) : uint32_t(Clamp(3.5f + widest * 11, 4.f, 12.f)), columns = rows * 2;
    uint32_t first = uint32_t(mesh.vertices.size());
    for (uint32_t i = 0; i <= rows; ++i)
        for (uint32_t k = 0; k <= columns; ++k) {
            // a climbs from the bottom pole to the top one, where a whole row falls on one point.
            // The ball is centered on the origin, so its paint range reaches below 0.
            float a = Pi * float(i) / float(rows), b = 2 * Pi * float(k) / float(columns);
            Vector3 d(std::sin(a) * std::sin(b), -std::cos(a), std::sin(a) * std::cos(b));
            // The normal is divided by the radius and not multiplied, as a flattened ball needs;
            // no radius may be 0.
            mesh.Add(Painted(d * radius, {d.x / radius.x, d.y / radius.y, d.z / radius.z}, paint.At(d.y * radius.y), paint));
        }
    for (uint32_t i = 0; i < rows; ++i)
        for (uint32_t k = 0; k < columns; ++k) {
            uint32_t a = first + i * (columns + 1) + k;
            mesh.Quad(a, a + 1, a + columns + 2, a + columns + 1);
        }
}

// Puts three points on each stretch of a curve through the joints, so 3 joints become 7. At the
// ends the missing neighbour is mirrored from the next joint. The last joint is added separately,
// as k stops at two thirds.
static std::vector<Joint> Soften(const std::vector<Joint>& joints) {
    std::vector<Joint> soft;
    for (size_t i = 0; i + 1 < joints.size(); ++i) {
        Joint b = joints[i], c = joints[i + 1];
        Vector3 a = i ? joints[i - 1].at : b.at * 2.f - c.at, d = i + 2 < joints.size() ? joints[i + 2].at : c.at * 2.f - b.at;
        for (int k = 0; k < 3; ++k)
            soft.push_back({CatmullRom(a, b.at, c.at, d, float(k) / 3.f), Lerp(b.radius, c.radius, float(k) / 3.f)});
    }
    soft.push_back(joints.back());
    return soft;
}

// Needs at least two joints, for the first two give the starting direction. Two alone make a
// straight line with nothing to soften.
void AddTube(Mesh& mesh, std::vector<Joint> joints, const Cut& cut, const Paint& paint) {
    if (cut.isSoft && joints.size() > 2) joints = Soften(joints);
    float thickest = 0;
    for (const Joint& joint : joints) thickest = std::max(thickest, joint.radius);
    int sides = cut.sides > 0 ? cut.sides : int(Clamp(5 + thickest * 18, 5.f, 12.f));
    Vector3 start = (joints[1].at - joints[0].at).Normalized();
    // Some direction across the tube. A nearly upright one is crossed with x instead of y, as the
    // cross product with y would almost vanish.
    Vector3 side = Cross(std::fabs(start.y) < .9f ? Vector3(0, 1, 0) : Vector3(1, 0, 0), start).Normalized();
    uint32_t first = uint32_t(mesh.vertices.size()), rings = 0;
    // lean tilts the normal along the tube: 0 on the wall, towards -1 or 1 on the caps. The square
    // root keeps its length at 1.
    auto addRing = [&](const Vector3& middle, const Vector3& along, float radius, float lean) {
        Vector3 other = Cross(along, side);
        for (int s = 0; s <= sides; ++s) {
            float angle = 2 * Pi * float(s) / float(sides);
            Vector3 out = side * std::cos(angle) + other * std::sin(angle), position = middle + out * radius;
            mesh.Add(Painted(position, out * std::sqrt(std::max(0.f, 1 - lean * lean)) + along * lean, paint.At(position.y), paint));
        }
        ++rings;
    };
    size_t last = joints.size() - 1;
    for (size_t i = 0; i <= last; ++i) {
        const Joint& joint = joints[i];
        // Sums the stretches before and after the joint, so the ring halves the bend, leaning
        // towards the longer one. The end joints have one stretch.
        Vector3 along = ((i ? joint.at - joints[i - 1].at : Vector3()) + (i < last ? joints[i + 1].at - joint.at : Vector3())).Normalized();
        // Carries the side on from the ring before and takes out what points along the tube.
        // Choosing it anew for each ring could twist the quads between them.
        side = (side - along * Dot(side, along)).Normalized();
        // A ring on the ball around the joint: with radius 1, a = .6 lies .6 further along and has
        // radius .8.
        auto cap = [&](float a) { addRing(joint.at + along * (a * joint.radius), along, joint.radius * std::sqrt(1 - a * a), a); };
        // Rings are joined in the order they are added, so the starting cap goes from the tip
        // inwards and the last one outwards.
        if (i == 0) cap(-.97f), cap(-.6f);
        addRing(joint.at, along, joint.radius, 0);
        if (i == last) cap(.6f), cap(.97f);
    }
    uint32_t row = uint32_t(sides) + 1;
    for (uint32_t i = 0; i + 1 < rings; ++i)
        for (uint32_t s = 0; s < uint32_t(sides); ++s) {
            uint32_t a = first + i * row + s;
            mesh.Quad(a, a + 1, a + row + 1, a + row);
        }
}

// ---- plate, crescent

void AddPlate(Mesh& mesh, Outline outline, float thickness, const Cut& cut, const Paint& paint) {
    // The outline must run counterclockwise, since the walls below take the right-hand side of
    // each edge as outside.
    if (Area(outline) < 0) std::reverse(outline.begin(), outline.end());
    if (cut.isSoft) outline = SmoothClosed(outline, 5);
    // The bevel leaves at least a twentieth of the thickness as wall on each side of the middle:
    // thickness .2 and bevel .15 give .09, and a wall of .01.
    float bevel = std::min(cut.bevel, thickness * .45f), half = thickness / 2, wall = half - bevel;
    // The bevels below pair inner[i] with outline[i], so the inset has to keep the number and
    // order of the points.
    Outline inner = Inset(outline, bevel);
    std::vector<uint32_t> face = Triangulate(inner);
    for (float s : {-1.f, 1.f}) {
        uint32_t first = uint32_t(mesh.vertices.size());
        for (Vector2 p : inner) mesh.Add(Painted({p.x, p.y, half * s}, {0, 0, s}, paint.At(p.y), paint));
        for (size_t k = 0; k < face.size(); k += 3) mesh.Triangle(first + face[k], first + face[k + 1], first + face[k + 2]);
    }
    size_t count = outline.size();
    auto along = [&](size_t i) { return (outline[(i + 1) % count] - outline[i % count]).Normalized(); };
    for (size_t i = 0; i < count; ++i) {
        size_t j = (i + 1) % count;
        // Adding count - 1 steps back one edge without taking the unsigned index below 0. Where
        // edges turn by less than about 41 degrees, both use the mean normal and the rim looks
        // round.
        Vector2 e = along(i), before = along(i + count - 1), after = along(j), out{e.y, -e.x}, outA = out, outB = out;
        if (Dot(before, e) > .75f) outA = (Vector2{before.y, -before.x} + out).Normalized();
        if (Dot(after, e) > .75f) outB = (Vector2{after.y, -after.x} + out).Normalized();
        Vector2 a = outline[i], b = outline[j];
        auto add = [&](Vector2 p, float z, const Vector3& normal, const Vector3& color) {
            return mesh.Add(Painted({p.x, p.y, z}, normal, color, paint));
        };
        // Very thin plates skip the wall, and their bevels nearly meet in the middle.
        if (wall > .001f)
            mesh.Quad(add(a, -wall, outA, paint.At(a.y)), add(b, -wall, outB, paint.At(b.y)), add(b, wall, outB, paint.At(b.y)),
                      add(a, wall, outA, paint.At(a.y)));
        for (float s : {-1.f, 1.f}) {
            float z = std::max(wall, 0.f) * s;
            Vector3 colorA = paint.EdgeAt(a.y), colorB = paint.EdgeAt(b.y);
            // The normal goes from the wall's to the face's over the bevel, which makes it look
            // rounded.
            mesh.Quad(add(a, z, outA, colorA), add(b, z, outB, colorB), add(inner[j], half * s, {0, 0, s}, colorB),
                      add(inner[i], half * s, {0, 0, s}, colorA));
        }
    }
}

void AddCrescent(Mesh& mesh, float radius, float width, float from, float to, float thickness, const Paint& paint) {
    // One step for 8 degrees, so a sweep of 120 takes 15. The sweep may run either way, as the
    // difference is taken without its sign.
    int steps = int(Clamp(std::fabs(to - from) / 8, 6.f, 40.f));
    Vector3 edge = paint.EdgeAt(paint.high);
    uint32_t last[4] = {};
    for (int i = 0; i <= steps; ++i) {
        float t = float(i) / float(steps), angle = LerpUnclamped(from, to, t) * Deg2Rad;
        // The width swells from almost nothing at the tips to the full width halfway. The clamp
        // matters at the end, where the sine could come out just below 0 and its power would be no
        // number.
        float w = width * std::pow(std::sin(Pi * Clamp(t, .001f, .999f)), .7f);
        // The ridge lies 42% of the width in from the outer rim, and its height shrinks with the
        // width, so the tips get thin as well. width must not be 0.
        Vector3 out(std::sin(angle), 0, std::cos(angle)), middle = out * (radius - w * .42f), high(0, thickness * w / width, 0);
        // The four points go round the cross-section: inner rim, upper ridge, outer rim, lower
        // ridge. The quads rely on this order when they join neighbours and wrap from the last to
        // the first.
        uint32_t now[4] = {mesh.Add(Painted(out * (radius - w), out * -.5f + Vector3(0, .8f, 0), paint.below, paint)),
                           mesh.Add(Painted(middle + high, {0, 1, 0}, Mix(paint.below, paint.above, .5f), paint)),
                           mesh.Add(Painted(out * radius, out * .5f + Vector3(0, .8f, 0), edge, paint)),
                           mesh.Add(Painted(middle - high, {0, -1, 0}, paint.below, paint))};
        if (i)
            for (int k = 0; k < 4; ++k) mesh.Quad(last[k], last[(k + 1) % 4], now[(k + 1) % 4], now[k]);
        std::copy(now, now + 4, last);
    }
}

} // namespace Engine
