// NavMesh TEXT... land FILE.land into FILE.nav: bakes where one can walk. TEXT are the palette and the world's texts.
#include "Engine/Math/Mathf.h"
#include "Engine/Navigation/NavMeshBuilder.h"
#include "Tools/Land/World.h"
#include <fstream>
#include <iostream>

using namespace Engine;

static constexpr Vector2 GateSize{5.6f, 1.4f}; // as wide as its quay

static LandFile ReadLand(const char* path) {
    std::ifstream file(path, std::ios::binary);
    std::string content(std::istreambuf_iterator<char>(file), {});
    Bytes bytes(content);
    LandFile land;
    land.Describe(bytes);
    return land;
}

static NavGround::Shape ToShape(const LandFile::Block& block) { return {block.at, block.radius, block.size, block.yaw}; }

int main(int count, char** words) {
    std::vector<std::string> texts;
    int i = 1;
    // Leaves i on the word land, so the files stand at i + 1 and i + 3. Without that word i ends
    // at count and the usage is shown.
    for (; i < count && std::string_view(words[i]) != "land"; ++i) texts.push_back(words[i]);
    if (i + 3 >= count) {
        std::cerr << "usage: NavMesh TEXT... land FILE.land into FILE.nav\n";
        return 1;
    }
    World world(texts);
    LandFile land = ReadLand(words[i + 1]);

    NavGround ground;
    ground.low = Vector2{-1, -1} * (world.size / 2);
    ground.high = Vector2{1, 1} * (world.size / 2);
    // Gives the highest floor at a place: that of its region, wild ones only if asked for, or of a
    // way that covers it and lies higher.
    auto floorAt = [&](Vector2 place, bool isWildToo) {
        const Region* region = world.LandAt(place);
        float height = region && (isWildToo || !region->IsWild()) ? region->height : NavGround::None;
        for (const LandFile::Way& way : land.ways)
            if (float above; way.Covers(place, above)) height = std::max(height, above);
        return height;
    };
    // Behind a stair or terrace one would see no more of him than his hat: nobody goes there.
    auto isHidden = [&](Vector2 place, float height) {
        constexpr float head = 0.7f, rise = 1.3f, step = 0.25f, highest = 3.4f; // the eye is in the south
        // Looks south from 0.5 to 2 units away; a floor hides him if it is more than 1.35 higher
        // at the nearest step, 3.3 at the farthest. Wild land hides him too, though it is no floor
        // of its own to walk on.
        for (float way = 2 * step; head + rise * way < highest; way += step)
            if (floorAt(place - Vector2{0, way}, true) > height + head + rise * way) return true;
        return false;
    };
    // None is sorted out first, so isHidden only compares real heights. World and land are held by
    // reference and must live until the mesh is built.
    ground.height = [&](Vector2 place) {
        float height = floorAt(place, false);
        return height == NavGround::None || isHidden(place, height) ? NavGround::None : height;
    };
    for (const LandFile::Block& block : land.blocks) ground.solids.push_back(ToShape(block));
    for (const LandFile::Block& block : world.Closables()) ground.places.push_back(ToShape(block));
    for (const LandThing* gate : world.All("gate")) ground.places.push_back({gate->Place(), 0, GateSize, gate->Face()});
    for (const LandThing* lock : world.All("lock"))
        ground.places.push_back({lock->Place(), 0, {lock->text.Number(3), lock->text.Number(4)}, lock->Face()});
    for (const LandFile::Way& way : land.ways) {
        if (way.building.empty()) continue;
        // The way seen from above: its middle, width, length and turn from the z axis. From (0, 0)
        // to (3, 0) the length is 3 and the turn 90 degrees.
        Vector2 from{way.from.x, way.from.z}, to{way.to.x, way.to.z}, along = to - from;
        ground.places.push_back({(from + to) * 0.5f, 0, {way.width, along.Length()}, std::atan2(along.x, along.y) * Rad2Deg});
    }
    std::string mesh = BuildNavMesh(ground);
    std::ofstream(words[i + 3], std::ios::binary) << mesh;
    // An empty mesh is still written, but makes the exit code 1.
    return mesh.empty();
}
