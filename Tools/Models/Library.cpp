/*
 * Reads models written as text and carves them into meshes ready to be stored. Read() files the
 * statements under their model's name, and Carve() turns one such text into parts, each with a
 * mesh and with solids that can tell whether a point is inside. Darken() needs the solids to shade
 * corners; they don't go into the file. ToFile() then rounds the parts, in their rest pose, into
 * one packed mesh. The texts must be read before Hash() or Carve() asks for them, and a model that
 * another uses must be carved first and handed over.
 */
#include "Tools/Models/Library.h"
#include "Engine/Math/HeightMap.h"
#include "Engine/Math/Mathf.h"
#include <algorithm>
#include <fstream>
#include <iostream>
#include <unordered_map>

namespace Engine {

// Ends the program, and callers count on it: AddSolid() goes on to use what it looked up without
// another check.
void Library::Fail(const std::string& place, const std::string& what) {
    std::cerr << place << ": " << what << std::endl;
    std::exit(1);
}

// A word that is no number begins an option; its numbers follow.
static int ModelGrammar(std::string_view word) {
    float number;
    if (ParseNumber(word, number)) return NoOption;
    // The one value after these is a name or a colour, and a colour such as 336699 would pass for
    // a number.
    return word == "to" || word == "in" || word == "like" ? 1 : AllThatFollow;
}

// Several files add up to one palette and one set of models. Solids look up their colours when
// carved, so a colour may stand below the models that use it.
void Library::Read(const std::string& path) {
    std::ifstream file(path);
    if (!file) Fail(path, "cannot be read");
    std::string line;
    // The model that body lines belong to. It starts at null for each file, so lines ahead of the
    // first head are skipped and a model can't run on into the next file.
    Text* open = nullptr;
    for (int number = 1; std::getline(file, line); ++number) {
        std::vector<std::string_view> words = SplitWords(line);
        if (words.empty()) continue;
        std::string place = path + ":" + std::to_string(number);
        Statement statement;
        statement.line = number;
        if (words[0] == "colour") {
            if (words.size() != 3) Fail(place, "a colour has a name and six digits");
            _palette[std::string(words[1])] = ColorOf(words[2]);
            _paletteText += line;
        } else if (words[0] == "model" || words[0] == "shape") {
            bool isPiece = words[0] == "shape";
            ReadStatement(line, ModelGrammar, statement, 1);
            // The prefix lets a shape and a model have the same name.
            std::string name = (isPiece ? "Piece." : "") + std::string(statement.Arg(0));
            if (_texts.contains(name)) Fail(place, "there is a model " + name + " already: " + _texts[name].place);
            open = &_texts[name];
            *open = {place, {}, {}, {}, line, isPiece};
            if (isPiece) {
                // The solid of a shape starts at the third word: of "shape Bar box 1 1 1" the rest
                // from box on is read as a statement of its own. The words point into line, which
                // gives the offset.
                ReadStatement(std::string_view(line).substr(size_t(words[2].data() - line.data())), ModelGrammar, statement, 1);
                open->lines.push_back(statement);
                open = nullptr;
            } else
                open->head = statement;
        } else if (words[0] == "effect" || words[0] == "shot") {
            // With no model open, the lines beneath are skipped until the next head.
            open = nullptr; // not ours
        } else if (open) {
            ReadStatement(line, ModelGrammar, statement, 1);
            if (statement.word == "use") open->uses.emplace_back(statement.Arg(0));
            open->source += '\n' + line;
            open->lines.push_back(std::move(statement));
        }
    }
}

// An FNV-1a hash of the palette, the model's text and, by recursion, the texts of the models it
// uses. Line numbers are left out, so moving a model within its file changes nothing. Uses mustn't
// run in a circle, as the walk doesn't note where it has been.
uint64_t Library::Hash(const std::string& name) const {
    constexpr uint64_t version = 4; // of this program: a new one builds all anew
    uint64_t hash = 14695981039346656037u ^ version;
    auto add = [&](std::string_view text) {
        for (char c : text) hash = (hash ^ uint8_t(c)) * 1099511628211u;
    };
    auto addAll = [&](auto&& self, const std::string& model) -> void {
        auto text = _texts.find(model);
        // An unknown name adds nothing here; AddSolid() reports it.
        if (text == _texts.end()) return;
        add(text->second.source);
        for (const std::string& used : text->second.uses) self(self, used);
    };
    add(_paletteText);
    addAll(addAll, name);
    return hash;
}

// A name in the palette goes before digits. Otherwise ff8000 gives 1, about .502 and 0.
Vector3 Library::ColorOf(std::string_view name) const {
    auto known = _palette.find(std::string(name));
    if (known != _palette.end()) return known->second;
    if (name.size() != 6 || name.find_first_not_of("0123456789abcdefABCDEF") != std::string_view::npos)
        Fail("colour", "unknown: " + std::string(name));
    unsigned long number = std::stoul(std::string(name), nullptr, 16);
    return {float(number >> 16 & 255) / 255.f, float(number >> 8 & 255) / 255.f, float(number & 255) / 255.f};
}

// ---- one solid

void Solid::Place(const Matrix& matrix) {
    // Points go through the new matrix's inverse first and then the old toLocal, hence the order.
    // The radius grows by the longest axis, so the sphere still holds the solid when the scale is
    // uneven.
    toLocal = toLocal * matrix.Inverse();
    center = matrix.Point(center);
    radius *= std::max({matrix.x.Length(), matrix.y.Length(), matrix.z.Length()});
}

// One number stands for three, so "size 2" is (2, 2, 2); two leave z at 0, so "at 1 2" is (1, 2,
// 0).
static Vector3 VectorOf(const Statement& line, std::string_view option, const Vector3& fallback) {
    std::vector<float> n = line.Numbers(option);
    if (n.empty()) return fallback;
    if (n.size() == 1) return {n[0], n[0], n[0]};
    return {n[0], n[1], n.size() > 2 ? n[2] : 0};
}

static float WidestAt(const Outline& profile, float y) {
    float widest = -1;
    for (size_t i = 0; i + 1 < profile.size(); ++i) {
        Vector2 a = profile[i], b = profile[i + 1];
        if (y >= std::min(a.y, b.y) && y <= std::max(a.y, b.y) && a.y != b.y)
            widest = std::max(widest, a.x + (b.x - a.x) * (y - a.y) / (b.y - a.y));
    }
    return widest;
}

// t is held between 0 and 1, so beyond an end the end itself is nearest. The small floor keeps two
// equal points from dividing by zero.
static Vector3 NearestOnLine(const Vector3& a, const Vector3& b, const Vector3& p, float& t) {
    Vector3 along = b - a;
    t = Clamp01(Dot(p - a, along) / std::max(1e-6f, Dot(along, along)));
    return a + along * t;
}

// Makes the mesh once, with a test for being inside it, then adds it once for each placement.
// Unless the model is for drawing there must be a part already, which Carve() sees to.
void Library::AddSolid(Carving& model, const Statement& line, float cell, const Text& text,
                       const std::map<std::string, Carving>& used) const {
    std::vector<float> n;
    for (size_t i = 1; i < line.args.size(); ++i) n.push_back(line.Number(i));
    auto number = [&](size_t i, float fallback) { return i < n.size() ? n[i] : fallback; };
    std::string place = text.place + " (line " + std::to_string(line.line) + ")";

    Mesh mesh;
    std::function<bool(const Vector3&)> contains;
    if (line.word == "use") {
        auto other = used.find(std::string(line.Arg(0)));
        if (other == used.end()) Fail(place, "no model " + std::string(line.Arg(0)));
        // The other model comes in as one mesh with the shading it has. It brings no test, so it
        // casts no darkness on what stands beside it.
        mesh = other->second.RestMesh();
    } else {
        Paint paint;
        if (text.isPiece) { // red tells the way from the first colour to the second, green the sanded edge
            paint.below = {0, 0, 0};
            paint.above = {line.Has("to") ? 1.f : 0.f, 0, 0};
            paint.isPiece = true;
        } else {
            paint.below = ColorOf(line.Arg(0));
            paint.above = line.Has("to") ? ColorOf(line.Text("to")) : paint.below;
        }
        paint.edge = model.isForDrawing ? 0 : line.Number("edge", 1);
        paint.glow = line.Number("glow", line.Has("glow") ? 1 : 0);
        Cut cut;
        cut.bevel = line.Number("bevel", .035f);
        cut.cell = cell;
        cut.isFaceted = line.Has("facet");
        cut.isSoft = line.Has("soft");
        cut.sides = int(line.Number("sides", line.Number("facet", 0)));
        if (model.isForDrawing && !cut.isFaceted) cut.sides = 36;

        if (line.word == "box") {
            Vector3 size(number(0, 1), number(1, 1), number(2, 1));
            // One number tapers both ways, two taper x and z apart.
            Vector2 top{line.Number("top", 1, 0), line.Number("top", line.Number("top", 1, 0), 1)};
            paint.high = size.y;
            AddBox(mesh, size, top, cut, paint);
            // Captured by value, because the test outlives this call. A box stands on y = 0: one 2
            // wide with top .5 is 1.5 wide at half its height.
            contains = [=](const Vector3& p) {
                float t = p.y / size.y;
                return p.y >= 0 && p.y <= size.y && std::fabs(p.x) < size.x / 2 * LerpUnclamped(1, top.x, t) &&
                       std::fabs(p.z) < size.z / 2 * LerpUnclamped(1, top.y, t);
            };
        } else if (line.word == "cyl" || line.word == "cone" || line.word == "lathe") {
            Outline profile;
            if (line.word == "cyl")
                profile = {{number(0, .5f), 0}, {line.Number("top", number(0, .5f)), number(1, 1)}};
            else if (line.word == "cone")
                profile = {{number(0, .5f), 0}, {0, number(1, 1)}};
            else
                for (size_t i = 0; i + 1 < n.size(); i += 2) profile.push_back({n[i], n[i + 1]});
            paint.Between(profile);
            AddLathe(mesh, profile, line.Has("closed"), {line.Number("oval", 1, 0), line.Number("oval", 1, 1)}, cut, paint);
            if (profile.front().x > 0) profile.insert(profile.begin(), {0, profile.front().y});
            // The -1 of WidestAt() must be caught before squaring, or points above and below the
            // solid within 1 of the axis would count as inside.
            contains = [=](const Vector3& p) {
                float radius = WidestAt(profile, p.y);
                return radius > 0 && p.x * p.x + p.z * p.z < radius * radius;
            };
        } else if (line.word == "ball") {
            Vector3 radius(number(0, .5f), number(1, number(0, .5f)), number(2, number(0, .5f)));
            paint.low = -radius.y;
            paint.high = radius.y;
            AddBall(mesh, radius, cut, paint);
            contains = [=](const Vector3& p) { return Vector3(p.x / radius.x, p.y / radius.y, p.z / radius.z).LengthSquared() < 1; };
        } else if (line.word == "tube") {
            std::vector<Joint> joints;
            Outline heights;
            // Four numbers make a joint: the radius, then x, y and z.
            for (size_t i = 0; i + 3 < n.size(); i += 4) {
                joints.push_back({{n[i + 1], n[i + 2], n[i + 3]}, n[i]});
                heights.push_back({0, n[i + 2]});
            }
            if (joints.size() < 2) Fail(place, "a tube needs two points");
            paint.Between(heights);
            AddTube(mesh, joints, cut, paint);
            contains = [=](const Vector3& p) {
                for (size_t i = 0; i + 1 < joints.size(); ++i) {
                    float t;
                    Vector3 away = NearestOnLine(joints[i].at, joints[i + 1].at, p, t) - p;
                    float radius = Lerp(joints[i].radius, joints[i + 1].radius, t);
                    if (Dot(away, away) < radius * radius) return true;
                }
                return false;
            };
        } else if (line.word == "plate") {
            Outline outline;
            for (size_t i = 1; i + 1 < n.size(); i += 2) outline.push_back({n[i], n[i + 1]});
            float thickness = number(0, .1f);
            paint.Between(outline);
            AddPlate(mesh, outline, thickness, cut, paint);
            if (cut.isSoft) outline = SmoothClosed(outline, 3);
            contains = [=](const Vector3& p) { return std::fabs(p.z) <= thickness / 2 && Engine::Contains(outline, {p.x, p.y}); };
        } else if (line.word == "arc") {
            paint.low = -1;
            AddCrescent(mesh, number(0, 1), number(1, .3f), number(2, -60), number(3, 60), number(4, .05f), paint);
        } else
            Fail(place, "unknown solid " + line.word);
    }

    // Sets the solid within its part. The copies below move it as placed here, so the distance
    // from the middle of a ring comes from "at".
    Matrix first =
        Matrix::Place(VectorOf(line, "at", {}), Quaternion::Euler(VectorOf(line, "turn", {})), VectorOf(line, "size", {1, 1, 1}));
    std::vector<Matrix> copies{Matrix()};
    // Multiplies the copies so far, the new placement being applied after theirs: a row of 3 in a
    // ring of 4 makes 12, and mirror makes that 24. A count of 0 leaves none.
    auto repeat = [&](int count, auto&& placeOf) {
        std::vector<Matrix> more;
        for (const Matrix& copy : copies)
            for (int i = 0; i < count; ++i) more.push_back(placeOf(i) * copy);
        copies = std::move(more);
    };
    for (const char* row : {"row", "row2"})
        if (line.Has(row)) {
            Vector3 step(line.Number(row, 0, 1), line.Number(row, 0, 2), line.Number(row, 0, 3));
            repeat(int(line.Number(row, 1)), [&](int i) { return Matrix::Translation(step * float(i)); });
        }
    if (line.Has("ring")) {
        // The count comes first, then the angle to start from: 4 copies stand at 0, 90, 180 and
        // 270 degrees beyond it.
        int count = int(line.Number("ring", 1));
        repeat(count, [&](int i) {
            return Matrix::Rotation(Quaternion::Euler(0, line.Number("ring", 0, 1) + 360.f * float(i) / float(count), 0));
        });
    }
    // The second copy has x turned round, which also turns the winding of its triangles; Pack()
    // sets that right.
    if (line.Has("mirror")) repeat(2, [](int i) { return Matrix::Scaling({i ? -1.f : 1.f, 1, 1}); });

    for (const Matrix& copy : copies) {
        Mesh placed = mesh;
        Matrix matrix = copy * first;
        placed.Transform(matrix);
        if (model.isForDrawing) model.parts.emplace_back();
        Carving::Part& part = model.parts.back();
        part.mesh.Append(placed);
        if (!contains) continue;
        Vector3 low, high;
        // The box is taken after placing, so the sphere lies in the part's space, where
        // Solid::Place() can move it on. Half the diagonal reaches the corners, with .01 to spare.
        placed.GetBox(low, high);
        part.solids.push_back({contains, matrix.Inverse(), (low + high) / 2, (high - low).Length() / 2 + .01f});
    }
}

// Goes through the text in order, a part line opening the part that the solids after it join.
// Scaling has to come before Darken(), whose reach has bounds in units of the finished model.
Carving Library::Carve(const std::string& name, const std::map<std::string, Carving>& used, bool isForDrawing) const {
    const Text& text = _texts.at(name);
    Carving model;
    model.isForDrawing = isForDrawing;
    model.name = name;
    model.isCharacter = text.head.Has("character");
    model.isGrounded = !model.isCharacter && !text.head.Has("floating") && !text.isPiece;
    float cell = text.isPiece ? 9 : text.head.Number("cell", .5f), size = text.head.Number("size", 1);
    for (const Statement& line : text.lines) {
        if (line.word == "part") {
            // Find() knows the parts written so far, so a parent has to stand above its children.
            // It also keeps Rest() from going in circles.
            Carving::Part part{std::string(line.Arg(0)),
                               line.Has("in") ? model.Find(line.Text("in")) : -1,
                               VectorOf(line, "at", {}),
                               Quaternion::Euler(VectorOf(line, "turn", {})),
                               {},
                               {}};
            // Copies the mesh and solids of an earlier part with x turned round, but not its place
            // or turn. That part is complete by now, since new solids join the last one.
            if (line.Has("like")) {
                int other = model.Find(line.Text("like"));
                if (other < 0) Fail(text.place, "no part " + line.Text("like"));
                Matrix mirror = Matrix::Scaling({-1, 1, 1});
                part.mesh = model.parts[size_t(other)].mesh;
                part.solids = model.parts[size_t(other)].solids;
                part.mesh.Transform(mirror);
                for (Solid& solid : part.solids) solid.Place(mirror);
            }
            model.parts.push_back(std::move(part));
            continue;
        }
        // Solids ahead of the first part line go into a root.
        if (model.parts.empty()) model.parts.push_back({"root", -1, {}, {}, {}, {}});
        AddSolid(model, line, cell, text, used);
    }
    if (size != 1)
        for (Carving::Part& part : model.parts) {
            Matrix scaling = Matrix::Scaling({size, size, size});
            part.at = part.at * size;
            part.mesh.Transform(scaling);
            for (Solid& solid : part.solids) solid.Place(scaling);
        }
    if (!text.isPiece && !isForDrawing) model.Darken();
    return model;
}

// ---- a whole model

int Carving::Find(std::string_view part) const {
    for (size_t i = 0; i < parts.size(); ++i)
        if (parts[i].name == part) return int(i);
    return -1;
}

// Climbs through the parents, so a point goes through its own part's placement first and the
// outermost last.
Matrix Carving::Rest(int index) const {
    const Part& part = parts[size_t(index)];
    Matrix own = Matrix::Place(part.at, part.turn);
    return part.parent < 0 ? own : Rest(part.parent) * own;
}

Mesh Carving::RestMesh() const {
    Mesh all;
    for (size_t i = 0; i < parts.size(); ++i) {
        Mesh mesh = parts[i].mesh;
        mesh.Transform(Rest(int(i)));
        // Replaces the numbers that a used model had set, so its corners belong to the part that
        // took them in.
        for (Mesh::Vertex& v : mesh.vertices) v.part = int(i);
        all.Append(mesh);
    }
    return all;
}

static const std::vector<Vector3>& Rays() { // over the upper hemisphere of z
    // The squares of z are evenly spaced, from about .98 down to .07. That crowds the rays around
    // the normal as a cosine would, so Darken() can count them alike. Turning by the golden angle,
    // 2.399963, spreads them around it.
    static const std::vector<Vector3> rays = [] {
        std::vector<Vector3> all;
        for (int i = 0; i < 22; ++i) {
            float z = std::sqrt(1 - (float(i) + .5f) / 22 * .95f), r = std::sqrt(1 - z * z), angle = float(i) * 2.399963f;
            all.push_back({r * std::cos(angle), r * std::sin(angle), z});
        }
        return all;
    }();
    return rays;
}

// Sends rays out from each corner and dims its occlusion by those that soon end inside a solid.
// The solids are brought into the rest pose first, so that parts darken each other too.
void Carving::Darken() {
    std::vector<Solid> solids;
    for (size_t i = 0; i < parts.size(); ++i)
        for (Solid solid : parts[i].solids) {
            solid.Place(Rest(int(i)));
            solids.push_back(std::move(solid));
        }
    Vector3 low, high;
    RestMesh().GetBox(low, high);
    // A model 2 across looks .44 far; one 5 across would look 1.1 and is held to .8.
    float reach = Clamp((high - low).Length() * .22f, .12f, .8f);
    auto isInside = [&](const Vector3& p) {
        return (isGrounded && p.y < 0) || std::any_of(solids.begin(), solids.end(), [&](const Solid& s) { return s.Contains(p); });
    };
    for (size_t i = 0; i < parts.size(); ++i) {
        Matrix rest = Rest(int(i));
        for (Mesh::Vertex& v : parts[i].mesh.vertices) {
            // Starting a twentieth of the reach off the surface helps keep the corner's own solid
            // from blocking its rays.
            Vector3 n = rest.Direction(v.normal).Normalized(), start = rest.Point(v.position) + n * (reach * .05f);
            // Two directions at right angles to the normal. The helper axis changes when the
            // normal is nearly upright, where the cross product would shrink to nothing.
            Vector3 u = Cross(std::fabs(n.y) < .9f ? Vector3(0, 1, 0) : Vector3(1, 0, 0), n).Normalized(), w = Cross(n, u);
            float dark = 0;
            for (const Vector3& ray : Rays()) {
                Vector3 way = (u * ray.x + w * ray.y + n * ray.z) * reach;
                float weight = 1;
                // The first hit ends the ray and counts less the farther it is: 1, .78, .56 or
                // .34.
                for (float t : {.12f, .3f, .6f, 1.f}) {
                    if (isInside(start + way * t)) {
                        dark += weight;
                        break;
                    }
                    weight -= .22f;
                }
            }
            // Darkness up to .12 is forgiven, and full darkness leaves .12. With 11 of 22 rays
            // blocked at the first step, the factor is 1.12 - .5 = .62. Multiplying keeps the
            // shade that a used model brought along.
            v.occlusion *= Clamp01(1.12f - dark / float(Rays().size()));
        }
    }
}

// ---- the file

static uint8_t ToByte(float value) { return uint8_t(Clamp01(value) * 255 + .5f); }

// Ten bits a side in two's complement, x lowest: -1 becomes -511, stored as 513. Whoever reads it
// has to bring the sign back.
uint32_t PackNormal(const Vector3& n) {
    auto ten = [](float value) { return uint32_t(RoundToInt(Clamp(value, -1.f, 1.f) * 511)) & 1023u; };
    return ten(n.x) | ten(n.y) << 10 | ten(n.z) << 20;
}

// Rounds corners to whole steps and merges those that come out alike; corners that share a place
// but differ in colour or normal stay apart.
MeshFile Pack(const Mesh& mesh, float step, const std::string& name) {
    struct Hash {
        size_t operator()(const MeshFile::Vertex& v) const {
            return std::hash<std::string_view>()({reinterpret_cast<const char*>(&v), sizeof v});
        }
    };
    // The hash goes over raw bytes, so there must be no padding: 6 for the position, 1 + 1 for
    // part and glow, 4 for the normal, 3 + 1 for colour and occlusion make 16.
    static_assert(sizeof(MeshFile::Vertex) == 16);
    MeshFile file;
    file.step = step;
    std::unordered_map<MeshFile::Vertex, uint16_t, Hash> known;
    auto add = [&](const Mesh::Vertex& v) {
        auto steps = [&](float p) { return int16_t(Clamp(RoundToInt(p / step), -32767, 32767)); };
        MeshFile::Vertex packed{
            {steps(v.position.x), steps(v.position.y), steps(v.position.z)}, uint8_t(v.part),    ToByte(v.glow), PackNormal(v.normal),
            {ToByte(v.color.x), ToByte(v.color.y), ToByte(v.color.z)},       ToByte(v.occlusion)};
        auto [it, isNew] = known.try_emplace(packed, uint16_t(file.vertices.size()));
        if (isNew) file.vertices.push_back(packed);
        // Indices have 16 bits and must not wrap.
        if (file.vertices.size() > 65535) Library::Fail(name, "has more than 65535 corners");
        return it->second;
    };
    auto isSamePlace = [&](uint16_t a, uint16_t b) {
        return std::equal(file.vertices[a].position, file.vertices[a].position + 3, file.vertices[b].position);
    };
    for (size_t i = 0; i < mesh.triangles.size(); i += 3) {
        const Mesh::Vertex* v[3] = {&mesh.vertices[mesh.triangles[i]], &mesh.vertices[mesh.triangles[i + 1]],
                                    &mesh.vertices[mesh.triangles[i + 2]]};
        Vector3 face = Cross(v[1]->position - v[0]->position, v[2]->position - v[0]->position);
        if (Dot(face, v[0]->normal + v[1]->normal + v[2]->normal) < 0) std::swap(v[1], v[2]); // mirrored copies look outwards too
        uint16_t a = add(*v[0]), b = add(*v[1]), c = add(*v[2]);
        // Thin triangles can collapse in the rounding. Places are compared and not indices, since
        // two different corners may lie on the same place.
        if (!isSamePlace(a, b) && !isSamePlace(b, c) && !isSamePlace(a, c)) file.triangles.insert(file.triangles.end(), {a, b, c});
    }
    return file;
}

// Small and flat things darken the ground too little to be worth it.
static ApronFile CastApron(const Mesh& mesh, const Vector3& low, const Vector3& high) {
    constexpr float reach = 2.4f;
    ApronFile apron;
    if (high.y < .25f || std::max(high.x - low.x, high.z - low.z) < .7f) return apron;
    // The grid covers the footprint and the reach on either side; the 1 makes up for the fraction
    // cut off. At 4 texels to a unit, a model 2 wide would need 6.8 * 4 = 27.2, so it gets 28.
    apron.corner = {low.x - reach, low.z - reach};
    apron.width = int32_t((high.x - low.x + 2 * reach) * HeightMap::TexelsPerUnit) + 1;
    apron.height = int32_t((high.z - low.z + 2 * reach) * HeightMap::TexelsPerUnit) + 1;
    HeightMap heights(apron.corner, apron.width, apron.height, 0);
    for (size_t i = 0; i < mesh.triangles.size(); i += 3)
        heights.Raise(mesh.vertices[mesh.triangles[i]].position, mesh.vertices[mesh.triangles[i + 1]].position,
                      mesh.vertices[mesh.triangles[i + 2]].position);
    for (int y = 0; y < apron.height; ++y)
        for (int x = 0; x < apron.width; ++x) apron.open.push_back(ToByte(heights.OpenSky(x, y, 0)));
    return apron;
}

ModelFile Carving::ToFile() const {
    ModelFile file;
    file.isCharacter = isCharacter;
    file.isGrounded = isGrounded;
    for (const Part& part : parts) {
        Vector3 low, high;
        part.mesh.GetBox(low, high);
        // Without corners there is no box to take the middle of, so it is put at zero.
        bool hasSolids = !part.mesh.vertices.empty();
        file.parts.push_back({part.name, part.parent, part.at, hasSolids ? (low + high) / 2 : Vector3(), part.turn, hasSolids});
    }
    Mesh mesh = RestMesh();
    if (!mesh.vertices.empty()) mesh.GetBox(file.low, file.high);
    float reach = 0;
    for (const Vector3& v : {file.low, file.high}) reach = std::max({reach, std::fabs(v.x), std::fabs(v.y), std::fabs(v.z)});
    // The farthest coordinate lands on 32767, which uses the full range of 16 bits: a reach of
    // 3.2767 makes steps of .0001. The floor of .01 keeps an empty model from a step of zero.
    file.mesh = Pack(mesh, std::max(reach, .01f) / 32767, name);
    file.triangles = int32_t(file.mesh.triangles.size() / 3);
    if (isGrounded) file.apron = CastApron(mesh, file.low, file.high);
    return file;
}

} // namespace Engine
