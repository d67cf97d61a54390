/*
 * Keeps one baked Detour mesh in memory and answers what agents ask: which ground is near, how far
 * one can walk, which way leads to a goal. NavMesh::Use builds it from bytes and binds the active
 * obstacles, so mesh and obstacles may come in either order. An obstacle closes polygons by
 * clearing their flag, and the shared filter then leaves them out of searches. NavGrid::load tells
 * holders of polygons that the mesh was replaced, NavGrid::version that plans and piece numbers
 * are out of date. Walk and IsClear need a polygon that FindPolygon gave since the last load.
 */
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Navigation/NavGrid.h"
#include "Engine/Navigation/NavMeshFile.h"
#include "Engine/Resources/Resources.h"
#include <cfloat>
#include <cstring>
#include <memory>
#include <recastnavigation/DetourAlloc.h>
#include <recastnavigation/DetourCommon.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <utility>

namespace Engine {

COMPONENT(NavSurface)
COMPONENT(NavObstacle)

namespace {

constexpr uint16_t Open = 1;
// Limits both the polygons of a path and its corners; a longer way is cut off and ends part of the
// way there.
constexpr int LongestPath = 512;

struct Place {
    // The x and z of the ground, so its y is not a height.
    Vector2 center;
    std::vector<uint32_t> polygons;
    int closed = 0; // how many obstacles stand there
};
// The query keeps the address of the mesh beside it, so a Mesh stays where it was allocated and
// only the pointer to it moves.
struct Mesh {
    dtNavMesh mesh;
    dtNavMeshQuery query;
    dtQueryFilter filter;
    uint32_t base = 0; // what makes a polygon's number its name
    std::vector<Place> places;
    std::vector<int> pieces; // by polygon; 0 is closed
    int piecesVersion = -1;

    // by is 1 or -1. With two obstacles on one place, the first to leave brings closed from 2 to 1
    // and the polygons stay shut. The new version makes agents plan again and pieces be counted
    // anew.
    void Close(int index, int by) {
        Place& place = places[size_t(index)];
        place.closed += by;
        for (uint32_t polygon : place.polygons) mesh.setPolyFlags(base | polygon, place.closed > 0 ? 0 : Open);
        ++NavGrid::version;
    }
    // Floods from each open polygon that has no number yet across its links. Closed ones use up a
    // number as well but keep 0, so open, closed, open becomes 1, 0, 3: numbers can only be
    // compared for equality.
    void FindPieces() {
        const dtMeshTile& tile = *std::as_const(mesh).getTile(0);
        pieces.assign(size_t(tile.header->polyCount), 0);
        int count = 0;
        std::vector<uint32_t> edge;
        auto reach = [&](uint32_t polygon) {
            if (pieces[polygon] || tile.polys[polygon].flags != Open) return;
            // Numbered when it is put on the list, not when it is taken off, so no polygon gets
            // there twice.
            pieces[polygon] = count;
            edge.push_back(polygon);
        };
        for (uint32_t first = 0; first < pieces.size(); ++first) {
            if (pieces[first]) continue;
            ++count;
            reach(first);
            while (!edge.empty()) {
                // Read before the pop, and before reach adds others at the back.
                uint32_t link = tile.polys[edge.back()].firstLink;
                edge.pop_back();
                for (; link != DT_NULL_LINK; link = tile.links[link].next) reach(mesh.decodePolyIdPoly(tile.links[link].ref));
            }
        }
    }
    int PieceOf(uint32_t polygon) {
        // Stores the new version and compares the old one in a single step, so the flood runs at
        // most once per version, and only when somebody asks.
        if (std::exchange(piecesVersion, NavGrid::version) != NavGrid::version) FindPieces();
        return pieces[mesh.decodePolyIdPoly(polygon)];
    }
};
std::unique_ptr<Mesh> mesh;
// Kept across loads, so that Use can bind them to the next mesh.
std::vector<NavObstacle*> obstacles; // that are on

[[maybe_unused]] const bool isCleared = [] {
    AtShutdown(&NavMesh::Clear);
    return true;
}();

// Takes the floor over which a point hangs, and only without one the nearest point.
struct Nearest : dtPolyQuery {
    const Vector3& point;
    const float limit;
    float best = 0;
    uint32_t polygon = 0;
    Vector3 found;
    bool isAbove = false;

    Nearest(const Vector3& point, float limit) : point(point), limit(limit) {}
    // Detour may hand over the polygons in several batches, so the best one so far lives in the
    // members.
    void process(const dtMeshTile*, dtPoly**, dtPolyRef* polygons, int count) override {
        for (int i = 0; i < count; ++i) {
            Vector3 closest;
            bool isOver = false;
            mesh->query.closestPointOnPoly(polygons[i], &point.x, &closest.x, &isOver);
            float distance = Distance(point, closest);
            // The search covers a box; this cuts it down to a sphere. Once a floor above or below
            // the point is found, those beside it are out.
            if (distance > limit || (isAbove && !isOver)) continue;
            // Distance decides only between two of the same kind. After one beside the point at
            // 0.5, a floor under it at 2 still wins.
            if (polygon && isAbove == isOver && distance >= best) continue;
            best = distance, polygon = polygons[i], found = closest, isAbove = isOver;
        }
    }
};

} // namespace

// ---- The polygons

int NavGrid::version = 0, NavGrid::load = 0;

uint32_t NavGrid::FindPolygon(const Vector3& point, float distance, Vector3& found) {
    if (!mesh) return 0;
    Nearest nearest(point, distance);
    const float reach[3] = {distance, distance, distance};
    mesh->query.queryPolygons(&point.x, reach, &mesh->filter, &nearest);
    // On failure found keeps what the caller had in it.
    if (nearest.polygon) found = nearest.found;
    return nearest.polygon;
}

Vector3 NavGrid::Walk(uint32_t& polygon, const Vector3& from, const Vector3& to) {
    Vector3 end = from;
    dtPolyRef visited[32];
    int count = 0;
    mesh->query.moveAlongSurface(polygon, &from.x, &to.x, &mesh->filter, &end.x, visited, &count, 32);
    if (count > 0) polygon = visited[count - 1];
    // moveAlongSurface doesn't fit the height to the ground, so it is taken from the polygon
    // reached.
    if (dtStatusFailed(mesh->query.getPolyHeight(polygon, &end.x, &end.y))) { // right on an edge
        Vector3 at = end;
        mesh->query.closestPointOnPoly(polygon, &at.x, &end.x, nullptr);
    }
    return end;
}

bool NavGrid::IsClear(uint32_t polygon, const Vector3& from, const Vector3& to) {
    float share = 0, normal[3];
    int count;
    mesh->query.raycast(polygon, &from.x, &to.x, &mesh->filter, &share, normal, nullptr, &count, 0);
    // Detour gives the share of the way up to the wall, or a huge number when none is hit; the
    // tolerance lets a wall at the very end pass.
    return share > 0.999f;
}

void NavGrid::FindPath(uint32_t polygon, const Vector3& from, const Vector3& to, std::vector<Vector3>& corners) {
    corners.clear();
    Vector3 goal;
    uint32_t last = FindPolygon(to, 2, goal);
    // Tries 8, 32, 128 and 512. Starting small matters: a floor under the goal beats nearer ground
    // beside it, so a wide search could choose one far below.
    for (float distance = 8; !last && distance < 600; distance *= 4) last = FindPolygon(to, distance, goal);
    if (!last) return;
    if (IsClear(polygon, from, goal)) return corners.push_back(goal);
    dtPolyRef path[LongestPath];
    int count = 0;
    mesh->query.findPath(polygon, last, &from.x, &goal.x, &mesh->filter, path, &count, LongestPath);
    if (count == 0) return;
    // The goal can't be reached, or the path was cut off: the way then ends at the point of the
    // last polygon nearest to the goal.
    if (path[count - 1] != last) mesh->query.closestPointOnPoly(path[count - 1], &goal.x, &goal.x, nullptr);
    Vector3 straight[LongestPath];
    int length = 0;
    mesh->query.findStraightPath(&from.x, &goal.x, path, count, &straight[0].x, nullptr, nullptr, &length, LongestPath);
    // Of three points two remain. A single one is kept, as an empty list means that there is no
    // way.
    corners.assign(straight + (length > 1), straight + length); // the first one is where it stands
}

// ---- The mesh

bool NavMesh::Load(std::string_view path) {
    std::string file = Resources::FindFile(path, {".nav"}), baked;
    // A file that isn't found leaves the present mesh in place; a damaged one leaves none, since
    // Use clears first.
    if (!file.empty() && Resources::ReadFile(file, baked)) return Use(baked);
    Log::Error("there is no navigation mesh " + std::string(path));
    return false;
}

bool NavMesh::Use(std::string_view baked) {
    Clear();
    // Copies the next bytes and moves on, so the order of the calls is the order in the file:
    // header, places, polygon numbers, Detour's data.
    auto take = [&](void* to, size_t size) {
        if (baked.size() < size) return false;
        if (size) std::memcpy(to, baked.data(), size);
        baked.remove_prefix(size);
        return true;
    };
    NavMeshFile file{};
    auto fresh = std::make_unique<Mesh>();
    // What follows the header must be exactly as long as its counts say; the later calls of take
    // rely on it and ignore their result.
    bool isWhole = take(&file, sizeof file) && file.mark == NavMeshFile::Mark &&
                   baked.size() == file.placeCount * sizeof(NavMeshFile::Place) + file.polygonCount * sizeof(uint32_t) + file.dataSize;
    if (isWhole) {
        std::vector<NavMeshFile::Place> places(file.placeCount);
        std::vector<uint32_t> polygons(file.polygonCount);
        take(places.data(), places.size() * sizeof places[0]);
        take(polygons.data(), polygons.size() * sizeof polygons[0]);
        for (auto& place : places) {
            auto first = polygons.begin() + place.firstPolygon;
            fresh->places.push_back({{place.x, place.z}, {first, first + place.polygonCount}});
        }
        // Comes from Detour's own allocator because the mesh frees it there. It owns the data only
        // once init has succeeded; until then it is freed here.
        auto* data = static_cast<unsigned char*>(dtAlloc(file.dataSize, DT_ALLOC_PERM));
        take(data, file.dataSize);
        isWhole = dtStatusSucceed(fresh->mesh.init(data, int(file.dataSize), DT_TILE_FREE_DATA));
        if (!isWhole) dtFree(data);
    }
    if (!isWhole) {
        Log::Error("the navigation mesh is damaged");
        return false;
    }
    // The search has 4096 nodes; when they run out, findPath returns the best way found so far.
    fresh->query.init(&fresh->mesh, 4096);
    fresh->filter.setIncludeFlags(Open);
    // Detour's getTile for a mesh that isn't const is private, hence the const reference.
    const dtNavMesh& tiles = fresh->mesh;
    fresh->base = tiles.getPolyRefBase(tiles.getTile(0));
    mesh = std::move(fresh);
    // Only after mesh is set, as Bind works on that one. The new places count from 0, so each
    // obstacle is counted once.
    for (NavObstacle* obstacle : obstacles) NavGrid::Bind(*obstacle);
    return true;
}

void NavMesh::Clear() {
    mesh.reset();
    ++NavGrid::load;
    ++NavGrid::version;
}

bool NavMesh::FindNearest(const Vector3& point, float distance, Vector3& found) {
    return NavGrid::FindPolygon(point, distance, found) != 0;
}
bool NavMesh::FindClosestEdge(const Vector3& point, Vector3& found) {
    // Tries 4, 16, 64 and 256, and gives up after that.
    for (float distance = 4; distance < 600; distance *= 4)
        if (NavGrid::FindPolygon(point, distance, found)) return true;
    return false;
}
std::vector<Vector3> NavMesh::FindPath(const Vector3& from, const Vector3& to) {
    std::vector<Vector3> corners;
    Vector3 start;
    if (uint32_t polygon = NavGrid::FindPolygon(from, 2, start)) NavGrid::FindPath(polygon, start, to, corners);
    return corners;
}
int NavMesh::PieceAt(const Vector3& point, float distance) {
    Vector3 ground;
    uint32_t polygon = NavGrid::FindPolygon(point, distance, ground);
    // A polygon from FindPolygon means that a mesh is loaded.
    return polygon ? mesh->PieceOf(polygon) : 0;
}

void NavSurface::OnEnable() { NavMesh::Load(_mesh); }
void NavSurface::OnDisable() { NavMesh::Clear(); }

// ---- Places that close

void NavGrid::Bind(NavObstacle& obstacle) {
    // Forgets the old place without giving back its count, so it must only be called for an
    // obstacle that this mesh hasn't counted yet.
    obstacle._place = -1;
    if (!mesh) return;
    Vector3 position = obstacle.GetObject()->Position();
    // A place must be less than 1 away on the ground, whatever its height; of several the nearest
    // is taken.
    float nearest = 1;
    for (size_t i = 0; i < mesh->places.size(); ++i) {
        float distance = Distance(mesh->places[i].center, {position.x, position.z});
        if (distance < nearest) nearest = distance, obstacle._place = int(i);
    }
    if (obstacle._place >= 0)
        mesh->Close(obstacle._place, 1);
    else
        Log::Warning("the navigation mesh keeps no place for " + obstacle.Name());
}

void NavObstacle::OnEnable() {
    obstacles.push_back(this);
    NavGrid::Bind(*this);
}
void NavObstacle::OnDisable() {
    std::erase(obstacles, this);
    // Takes back what Bind added; without a mesh or a place there is nothing to take back.
    if (mesh && _place >= 0) mesh->Close(_place, -1);
    _place = -1;
}

} // namespace Engine
