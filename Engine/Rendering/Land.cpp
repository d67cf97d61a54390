/*
 * Answers what ground lies at a place of the world, and finds the statements, stages and moods its
 * text names. ReadLand reads the baked file and then sorts terraces and ways into a grid of square
 * cells, so that a question looks at one cell instead of the whole land. AreaAt and Height read
 * that grid, and Raycast asks Height along the ray. Ways that belong to a building count only
 * while OpenWay has them open. LandRenderer ties a land and a first mood to an object of the
 * scene.
 */
#include "Engine/Rendering/Land.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Outline.h"
#include "Engine/Rendering/LandFile.h"
#include "Engine/Rendering/Mood.h"
#include <algorithm>

namespace Engine {

COMPONENT(LandRenderer)

static constexpr float CellSize = 4;

Land::Land() = default;
Land::~Land() = default;

Land* ReadLand(const std::string& path) {
    std::string content, file = Resources::FindFile(path, {".land"});
    // A file that is missing stays silent here, because Load writes the error line.
    if (file.empty() || !Resources::ReadFile(file, content)) return nullptr;
    Bytes bytes(content);
    auto baked = std::make_unique<LandFile>();
    baked->Describe(bytes);
    if (!bytes.IsWhole()) {
        Log::Error("The land " + path + " is damaged: build the game anew.");
        return nullptr;
    }
    Land* land = Make<Land>();
    // The file has to be in place before the sorting, which reads its size, areas and ways.
    land->_file = std::move(baked);
    land->SortIntoCells();
    return land;
}
ASSET(Land, ReadLand)

Land* Land::Load(std::string_view name) {
    Land* land = Resources::Load<Land>("World/" + std::string(name));
    if (!land) Log::Error("There is no land " + std::string(name) + ".");
    return land;
}

const std::vector<Land::Area>& Land::Areas() const { return _file->areas; }
const std::vector<Land::Way>& Land::Ways() const { return _file->ways; }
const std::vector<Land::Block>& Land::Blocks() const { return _file->blocks; }
const std::vector<Land::Thing>& Land::Things() const { return _file->things; }
const std::vector<Land::Light>& Land::Lights() const { return _file->lights; }
float Land::Size() const { return _file->size; }
float Land::Sea() const { return _file->sea; }

int Land::CellOf(Vector2 place) const {
    int side = _cellsPerSide;
    // With a size of 100 there are 25 cells to a side, and place 0 0 gives column and row 12, cell
    // 312. Floor matters just outside the low edge: a plain cast would turn -.5 into 0 and count
    // it as inside.
    int column = int(std::floor((place.x + Size() / 2) / CellSize)), row = int(std::floor((place.y + Size() / 2) / CellSize));
    return column < 0 || row < 0 || column >= side || row >= side ? -1 : row * side + column;
}

// Whether an outline may run through a box.
static bool Crosses(const std::vector<Vector2>& outline, Vector2 low, Vector2 high) {
    for (size_t i = 0; i < outline.size(); ++i) {
        Vector2 a = outline[i], b = outline[(i + 1) % outline.size()];
        if (std::max(a.x, b.x) < low.x || std::min(a.x, b.x) > high.x || std::max(a.y, b.y) < low.y || std::min(a.y, b.y) > high.y) continue;
        // Counts the corners to the left of the edge's line: 0 or 4 means that the box lies wholly
        // on one side. For a box from 0 0 to 4 4 and an edge from 2 -1 to 2 5 it is 2, so the edge
        // runs through.
        int left = 0;
        for (Vector2 corner : {low, high, Vector2{low.x, high.y}, Vector2{high.x, low.y}})
            left += (b.x - a.x) * (corner.y - a.y) > (b.y - a.y) * (corner.x - a.x);
        if (left % 4) return true;
    }
    return false;
}

void Land::SortIntoCells() {
    // Rounded up, so a size of 10 gets 3 cells to a side and the last one sticks out.
    _cellsPerSide = int(std::ceil(Size() / CellSize));
    _cells.resize(size_t(_cellsPerSide) * size_t(_cellsPerSide));
    // Steps through a box cell by cell, with the last step held at the far edge: from 1 to 6 it
    // visits 1, 5 and 6. A cell may thus come up twice and list an index twice, which changes no
    // answer.
    auto add = [&](Vector2 low, Vector2 high, auto&& call) {
        for (float y = low.y; y < high.y + CellSize; y += CellSize)
            for (float x = low.x; x < high.x + CellSize; x += CellSize)
                if (int cell = CellOf({std::min(x, high.x), std::min(y, high.y)}); cell >= 0) call(_cells[size_t(cell)]);
    };
    for (const Area& area : Areas()) _top = std::max(_top, area.height);
    for (size_t i = 0; i < Areas().size(); ++i) {
        // An area without an outline keeps this reversed box and gets into no cell.
        Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
        for (Vector2 p : Areas()[i].outline) {
            low = {std::min(low.x, p.x), std::min(low.y, p.y)};
            high = {std::max(high.x, p.x), std::max(high.y, p.y)};
        }
        add(low, high, [&](Cell& cell) { cell.areas.push_back(uint16_t(i)); });
    }
    for (size_t i = 0; i < Ways().size(); ++i) {
        const Way& way = Ways()[i];
        float reach = way.width;
        Vector2 low{std::min(way.from.x, way.to.x) - reach, std::min(way.from.z, way.to.z) - reach};
        Vector2 high{std::max(way.from.x, way.to.x) + reach, std::max(way.from.z, way.to.z) + reach};
        add(low, high, [&](Cell& cell) { cell.ways.push_back(uint16_t(i)); });
    }
    for (size_t i = 0; i < _cells.size(); ++i) { // the highest first: the first that holds a place is its ground
        Cell& cell = _cells[i];
        // Has to come before the erasing below, which drops whatever follows a covering area.
        // Areas of equal height keep the order of the file.
        std::ranges::stable_sort(cell.areas, [&](uint16_t a, uint16_t b) { return Areas()[a].height > Areas()[b].height; });
        int column = int(i) % _cellsPerSide, row = int(i) / _cellsPerSide;
        // Widens the cell a little, so that an outline exactly along its rim counts as crossing
        // it.
        constexpr float margin = .01f;
        Vector2 low{float(column) * CellSize - Size() / 2 - margin, float(row) * CellSize - Size() / 2 - margin};
        Vector2 high = low + Vector2{1, 1} * (CellSize + 2 * margin);
        // An area whose outline crosses the cell stays. Otherwise the cell's middle decides:
        // outside, the area goes; inside, it covers the cell and stays as the last, and all after
        // it go. Heights 6 crossing, 4 covering and 0 leave 6 and 4.
        std::erase_if(cell.areas, [&](uint16_t area) {
            const std::vector<Vector2>& outline = Areas()[area].outline;
            if (cell.isCovered) return true;
            if (Crosses(outline, low, high)) return false;
            return !(cell.isCovered = Contains(outline, (low + high) / 2));
        });
    }
}

const Land::Area* Land::AreaAt(Vector2 place) const {
    int cell = CellOf(place);
    if (cell < 0) return nullptr;
    const auto& [areas, ways, isCovered] = _cells[size_t(cell)];
    // The last area of a covered cell holds every place in it, so its outline need not be tested.
    for (uint16_t index : areas)
        if ((isCovered && index == areas.back()) || Contains(Areas()[index].outline, place)) return &Areas()[index];
    return nullptr;
}

float Land::Height(Vector2 place) const {
    const Area* area = AreaAt(place);
    float height = area ? area->height : Void;
    int cell = CellOf(place);
    if (cell < 0) return height;
    for (uint16_t index : _cells[size_t(cell)].ways) {
        const Way& way = Ways()[index];
        // The set is asked anew each time, so opening or closing a way also changes the next
        // Raycast.
        if (!way.building.empty() && !_openWays.contains(way.building)) continue;
        // The higher floor wins: a bridge hides the terrace below it, and over a gap the way alone
        // gives the height.
        if (float above; way.Covers(place, above)) height = std::max(height, above);
    }
    return height;
}

void Land::OpenWay(std::string_view building, bool isOpen) {
    if (isOpen)
        _openWays.emplace(building);
    else
        _openWays.erase(std::string(building));
}

bool Land::Raycast(const Vector3& from, const Vector3& direction, float length, Vector3& hit) const {
    Vector3 way = direction.Normalized();
    // Level and rising rays never hit.
    if (way.y > -1e-4f) return false;
    if (std::fabs(way.x) + std::fabs(way.z) < 1e-4f) { // straight down, as nearly all
        float height = Height({from.x, from.z});
        hit = {from.x, height, from.z};
        // The hit is filled in even when the answer is no. From a height of 10 onto ground at 2, a
        // length of 5 is too short.
        return height > Void && height <= from.y && from.y - height <= length;
    }
    constexpr float step = .1f;
    // From 20 high, with the top at 8, the sea at 0 and a slope of -.8, the search runs from 15 to
    // 25, or to length if that is less.
    float first = std::max((_top - from.y) / way.y, 0.f),
          last = std::min((Sea() - from.y) / way.y, length); // between them there may be land
    for (float past = first; past <= last; past += step) {
        Vector3 p = from + way * past;
        float height = Height({p.x, p.z});
        if (height <= Void || p.y > height) continue;
        // The first step at or below the ground counts, so the place may lie up to one step past
        // the true crossing.
        hit = {p.x, height, p.z};
        return true;
    }
    return false;
}

std::vector<const Land::Thing*> Land::Things(std::string_view word, int stage) const {
    // The pointers lead into the land's own list and must not outlive it.
    std::vector<const Thing*> found;
    for (const Thing& thing : Things())
        if (thing.text.word == word && (!stage || thing.stage == stage)) found.push_back(&thing);
    return found;
}

const Land::Thing* Land::FindPoint(std::string_view name) const {
    for (const Thing& thing : Things())
        if (thing.text.word == "point" && thing.text.Arg(0) == name) return &thing;
    return nullptr;
}

static const LandFile::Stage& StageOf(const std::vector<LandFile::Stage>& stages, int number) {
    // Static, because MoodOf and NameOf hand out references into it when no stage has the number.
    static const LandFile::Stage none;
    auto found = std::ranges::find(stages, number, &LandFile::Stage::number);
    return found == stages.end() ? none : *found;
}
const std::string& Land::MoodOf(int stage) const { return StageOf(_file->stages, stage).mood; }
const std::string& Land::NameOf(int stage) const { return StageOf(_file->stages, stage).name; }
int Land::StageOfMood(std::string_view mood) const {
    // The first stage with this mood wins. The 0 for none means all stages when it is passed on to
    // Things.
    for (const LandFile::Stage& stage : _file->stages)
        if (stage.mood == mood) return stage.number;
    return 0;
}

void LandRenderer::OnCreate() {
    if (!_land.empty()) _loaded = Land::Load(_land);
    if (!_mood.empty()) Mood::Set(_mood);
}
void LandRenderer::SetLand(std::string_view name) {
    _land = name;
    // Sets the mood again too, if one is given. An empty name leaves the loaded land as it is.
    OnCreate();
}

} // namespace Engine
