#pragma once
#include "Engine/Math/Outline.h"
#include "Engine/Rendering/LandFile.h"
#include <map>
#include <set>
#include <string>
#include <vector>

namespace Engine {

struct Box {
    Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    void Add(Vector2 p) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    bool Contains(Vector2 p) const { return p.x >= low.x && p.x <= high.x && p.y >= low.y && p.y <= high.y; }
    bool Meets(const Box& o, float margin = 0) const {
        return low.x <= o.high.x + margin && high.x >= o.low.x - margin && low.y <= o.high.y + margin && high.y >= o.low.y - margin;
    }
};

// An outline on the map, and the statement that draws it.
struct Region {
    const LandThing* thing;
    Outline outline;
    Box box;
    float height = 0;
    float foot = 0; // the lowest end of a land's cliff
    Outline shore;  // its corners over the sea
    bool IsWild() const { return thing->text.Has("wild"); }
    bool Contains(Vector2 p) const { return box.Contains(p) && Engine::Contains(outline, p); }
};

// Something that stands in the way, or only wants room around it.
struct Room {
    Vector2 at;
    float radius;
};

struct Standing {
    std::string model;
    Vector3 at, turn;
    float size = 1;
};

// The texts of a world, and what they say about any place.
class World {
public:
    explicit World(const std::vector<std::string>& files);

    std::vector<LandThing> things;
    std::vector<LandFile::Stage> stages;
    std::map<std::string, LandFile::Light> lights;
    std::map<std::string, std::vector<float>> solids, posts; // what a model blocks
    std::set<std::string> harvest;                           // models that look like what can be cut
    float size = 0, sea = 0;
    std::vector<Region> lands, floors;
    std::vector<std::string> colors; // lines of the palette

    const Region* LandAt(Vector2 place) const; // the highest; none over water
    float Height(Vector2 place) const;         // -99 over water
    std::vector<const LandThing*> All(std::string_view word) const;
    void GetEnds(const LandThing& way, Vector3& from, Vector3& to) const; // with the heights of the lands that it joins

    std::vector<LandFile::Block> Blocks() const;       // set by hand, what comes and goes left out
    std::vector<LandFile::Block> Closables() const;    // trees, rocks, buildings, gates: they come and go
    std::vector<Standing> Placed() const;              // set by hand: things, bridges, stairs
    std::vector<Standing> Grown(const Box& box) const; // what grows by itself there

private:
    void Grow(const LandThing& scatter, const Box& box, const std::vector<Room>& keep, std::vector<Standing>& grown) const;
    bool IsBlocking(const LandThing& scatter) const;
    void AddBlocks(const LandThing& thing, std::vector<LandFile::Block>& blocks) const;
    std::vector<Room> _clear, _busy; // bodies of what was set by hand; and all that wants elbow room
};

} // namespace Engine
