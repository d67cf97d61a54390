/*
 * Turns a floor, given as a height for each spot, into Recast's cells and then into a Detour mesh
 * packed in one string. Build runs the steps in a fixed order: MeasureGround sets the grid and
 * heights that MakeField reads, and the field then becomes outlines, polygons and fine heights.
 * Polygons inside places are kept apart from the rest, and Write lists them by place ahead of
 * Detour's data. A library step that fails throws, while ground without floor or polygons gives an
 * empty string.
 */
#include "Engine/Navigation/NavMeshBuilder.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Navigation/NavMeshFile.h"
#include <algorithm>
#include <cstring>
#include <memory>
#include <recastnavigation/DetourAlloc.h>
#include <recastnavigation/DetourCommon.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>
#include <stdexcept>

namespace Engine {

// The distance to the edge is what counts, so a margin rounds a box's corners: a point 1 beyond
// one side and 0.5 beyond another is 1.12 away and outside a margin of 1. Yaw is in degrees.
bool NavGround::Shape::Contains(Vector2 place, float margin) const {
    Vector2 way = place - center;
    if (radius > 0) return way.Length() <= radius + margin;
    float sine = std::sin(yaw * Deg2Rad), cosine = std::cos(yaw * Deg2Rad);
    Vector2 beyond{std::abs(way.x * cosine - way.y * sine) - size.x / 2, std::abs(way.x * sine + way.y * cosine) - size.y / 2};
    return Vector2{std::max(beyond.x, 0.f), std::max(beyond.y, 0.f)}.Length() <= margin;
}
float NavGround::Shape::Reach() const { return radius > 0 ? radius : size.Length() / 2; }

namespace {

constexpr float CellHeight = 0.05f;
// This makes 62, as Recast's walkable area is 63 and 0 is its null area. Places beyond that share
// numbers, and Write tells them apart.
constexpr int Areas = RC_WALKABLE_AREA - 1; // neighbouring places differ in their area, or their polygons would be one

template<class T, void (*Free)(T*)> struct Freed {
    void operator()(T* t) const { Free(t); }
};
template<class T, void (*Free)(T*)> using Owned = std::unique_ptr<T, Freed<T, Free>>;

void Check(bool isDone, const char* step) {
    if (!isDone) throw std::runtime_error(std::string("the navigation mesh can't be made: ") + step);
}

struct Builder {
    const NavGround& ground;
    rcContext context{false};
    int width = 0, depth = 0;
    float low[3], high[3];
    std::vector<float> heights;

    Vector2 PlaceOf(int x, int z) const { return {low[0] + (float(x) + 0.5f) * ground.cell, low[2] + (float(z) + 0.5f) * ground.cell}; }

    // Visits the cells whose middle lies in the shape. The square around its reach is clamped to
    // the grid, so a shape wholly outside still tests some edge cells, and Contains turns them
    // down.
    template<class Visit> void ForCellsIn(const NavGround::Shape& shape, float margin, Visit visit) const {
        float reach = shape.Reach() + margin;
        auto cell = [&](float value, int count) { return Clamp(int(std::floor(value / ground.cell)), 0, count - 1); };
        int lastX = cell(shape.center.x + reach - low[0], width), lastZ = cell(shape.center.y + reach - low[2], depth);
        for (int z = cell(shape.center.y - reach - low[2], depth); z <= lastZ; ++z)
            for (int x = cell(shape.center.x - reach - low[0], width); x <= lastX; ++x)
                if (shape.Contains(PlaceOf(x, z), margin)) visit(x, z);
    }

    bool MeasureGround() {
        low[0] = ground.low.x, low[2] = ground.low.y, high[0] = ground.high.x, high[2] = ground.high.y;
        rcCalcGridSize(low, high, ground.cell, &width, &depth);
        heights.resize(size_t(width) * size_t(depth));
        low[1] = 1e9f, high[1] = -1e9f;
        for (int z = 0; z < depth; ++z)
            for (int x = 0; x < width; ++x) {
                float height = heights[size_t(z * width + x)] = ground.height(PlaceOf(x, z));
                if (height == NavGround::None) continue;
                low[1] = std::min(low[1], height - 1);
                high[1] = std::max(high[1], height + 3);
            }
        // Solids come after the range of heights is taken. Their cells lose the floor and so
        // become holes, which the erosion in MakeField widens by the agent's radius.
        for (const auto& solid : ground.solids)
            ForCellsIn(solid, 0, [&](int x, int z) { heights[size_t(z * width + x)] = NavGround::None; });
        return low[1] < high[1];
    }

    Owned<rcCompactHeightfield, rcFreeCompactHeightfield> MakeField() {
        Owned<rcHeightfield, rcFreeHeightField> solid(rcAllocHeightfield());
        Check(rcCreateHeightfield(&context, *solid, width, depth, low, high, ground.cell, CellHeight), "no room");
        for (int z = 0; z < depth; ++z)
            for (int x = 0; x < width; ++x) {
                float height = heights[size_t(z * width + x)];
                if (height == NavGround::None) continue;
                // low[1] lies at least 1 below any floor, so top is 20 or more and top - 1 can't
                // wrap below 0.
                auto top = uint16_t(std::lround((height - low[1]) / CellHeight));
                rcAddSpan(&context, *solid, x, z, uint16_t(top - 1), top, RC_WALKABLE_AREA, 1);
            }
        Owned<rcCompactHeightfield, rcFreeCompactHeightfield> field(rcAllocCompactHeightfield());
        int climb = int(ground.climb / CellHeight);
        Check(rcBuildCompactHeightfield(&context, int(2 / CellHeight), climb, *solid, *field), "compact field");
        // The 0.01 takes up rounding: 0.4 / 0.2 gives 2 cells even if the quotient comes out a
        // hair above 2, where a bare ceil would make it 3.
        Check(rcErodeWalkableArea(&context, int(std::ceil(ground.agentRadius / ground.cell - 0.01f)), *field), "agent's radius");
        // Places stay walkable but get an area number, widened by the agent's radius because the
        // erosion knows only holes and edges. Eroded cells stay closed, and where places overlap
        // the later one wins.
        for (size_t i = 0; i < ground.places.size(); ++i)
            ForCellsIn(ground.places[i], ground.agentRadius, [&](int x, int z) {
                const rcCompactCell& cell = field->cells[z * width + x];
                for (unsigned s = cell.index; s < cell.index + cell.count; ++s)
                    if (field->areas[s] != RC_NULL_AREA) field->areas[s] = uint8_t(1 + i % Areas);
            });
        Check(rcBuildDistanceField(&context, *field), "distances");
        // Regions need the distances from the step before. Islands under 8 cells are dropped, and
        // regions under 400 cells, 16 square units at the default cell, are merged into neighbours
        // where possible.
        Check(rcBuildRegions(&context, *field, 0, 8, 400), "regions");
        return field;
    }

    // Trades the rasterised height for the floor's own, but only when the two are less than two
    // climbs apart, 0.8 by default. Otherwise the point may lie over a hole or past a ledge, and
    // the old height stays.
    float HeightAt(float x, float z, float fallback) const {
        float height = ground.height({x, z});
        return std::abs(height - fallback) < 2 * ground.climb ? height : fallback;
    }

    std::string Build() {
        if (!MeasureGround()) return {};
        auto field = MakeField();
        Owned<rcContourSet, rcFreeContourSet> contours(rcAllocContourSet());
        Check(rcBuildContours(&context, *field, 1.1f, int(12 / ground.cell), *contours), "outlines");
        Owned<rcPolyMesh, rcFreePolyMesh> mesh(rcAllocPolyMesh());
        Check(rcBuildPolyMesh(&context, *contours, DT_VERTS_PER_POLYGON, *mesh), "polygons");
        if (mesh->npolys == 0) return {};
        Owned<rcPolyMeshDetail, rcFreePolyMeshDetail> detail(rcAllocPolyMeshDetail());
        Check(rcBuildPolyMeshDetail(&context, *mesh, *field, 1.2f, 0.06f, *detail), "heights");
        for (int i = 0; i < detail->nverts; ++i) {
            float* v = &detail->verts[i * 3];
            v[1] = HeightAt(v[0], v[2], v[1]);
        }
        // Detour's default filter passes only polygons that share a flag with it, so with 0 it
        // would pass none.
        std::fill_n(mesh->flags, mesh->npolys, uint16_t(1));

        dtNavMeshCreateParams params{};
        params.verts = mesh->verts, params.vertCount = mesh->nverts;
        params.polys = mesh->polys, params.polyAreas = mesh->areas, params.polyFlags = mesh->flags;
        params.polyCount = mesh->npolys, params.nvp = mesh->nvp;
        params.detailMeshes = detail->meshes, params.detailVerts = detail->verts, params.detailVertsCount = detail->nverts;
        params.detailTris = detail->tris, params.detailTriCount = detail->ntris;
        params.walkableHeight = 2, params.walkableRadius = ground.agentRadius, params.walkableClimb = ground.climb;
        rcVcopy(params.bmin, mesh->bmin);
        rcVcopy(params.bmax, mesh->bmax);
        params.cs = ground.cell, params.ch = CellHeight, params.buildBvTree = true;
        unsigned char* data = nullptr;
        int size = 0;
        Check(dtCreateNavMeshData(&params, &data, &size), "too many polygons");
        // The data comes from Detour's allocator, so dtFree must release it. Write copies it into
        // the string before that happens.
        Owned<unsigned char, FreeData> owner(data);
        // The vertices follow the header, aligned to 4. Their heights are corrected here too,
        // because Detour takes a polygon's corners from them and not from the detail mesh.
        auto* corners = reinterpret_cast<float*>(data + dtAlign4(sizeof(dtMeshHeader)));
        for (int i = 0; i < mesh->nverts; ++i) corners[i * 3 + 1] = HeightAt(corners[i * 3], corners[i * 3 + 2], corners[i * 3 + 1]);
        return Write(*mesh, corners, {reinterpret_cast<char*>(data), size_t(size)});
    }
    static void FreeData(unsigned char* data) { dtFree(data); }

    std::string Write(const rcPolyMesh& mesh, const float* corners, std::string_view data) const {
        std::vector<std::vector<uint32_t>> polygons(ground.places.size());
        for (int i = 0; i < mesh.npolys; ++i) {
            if (mesh.areas[i] == RC_WALKABLE_AREA) continue;
            Vector2 middle;
            int count = 0;
            for (; count < mesh.nvp && mesh.polys[i * mesh.nvp * 2 + count] != RC_MESH_NULL_IDX; ++count) {
                const float* corner = corners + mesh.polys[i * mesh.nvp * 2 + count] * 3;
                middle += {corner[0], corner[2]};
            }
            middle *= 1.f / float(count);
            size_t nearest = SIZE_MAX;
            // Areas repeat every 62 places: with 130 places, area 3 may be place 2, 64 or 126, and
            // the one whose center is nearest gets the polygon.
            for (size_t p = mesh.areas[i] - 1u; p < ground.places.size(); p += Areas)
                if (nearest == SIZE_MAX || Distance(ground.places[p].center, middle) < Distance(ground.places[nearest].center, middle))
                    nearest = p;
            polygons[nearest].push_back(uint32_t(i));
        }
        std::string places, list;
        auto append = [](std::string& to, const void* from, size_t size) { to.append(static_cast<const char*>(from), size); };
        NavMeshFile file;
        file.placeCount = uint32_t(ground.places.size());
        file.dataSize = uint32_t(data.size());
        for (size_t i = 0; i < polygons.size(); ++i) {
            // polygonCount is still the sum of the places before this one: with 3 and 2 polygons
            // the places start at 0 and 3. The header is complete only after this loop, so it is
            // appended later.
            NavMeshFile::Place place{ground.places[i].center.x, ground.places[i].center.y, file.polygonCount, uint32_t(polygons[i].size())};
            append(places, &place, sizeof place);
            append(list, polygons[i].data(), polygons[i].size() * sizeof(uint32_t));
            file.polygonCount += place.polygonCount;
        }
        std::string all;
        append(all, &file, sizeof file);
        return all.append(places).append(list).append(data);
    }
};

} // namespace

std::string BuildNavMesh(const NavGround& ground) { return Builder{ground}.Build(); }

} // namespace Engine
