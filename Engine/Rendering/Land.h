#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Rendering/LandThing.h"
#include "Engine/Resources/Resources.h"
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// A world of terraces, sawn from Assets/World: its ground for rays, feet and navigation, what stands on it by itself, and the places
// that its text names. Needs no drawing context.
class Land : public Object {
public:
    static constexpr float Void = -99; // height where there is no land

    struct Area {                     // a terrace; those of one height may overlap: they are one floor
        std::vector<Vector2> outline; // x and z
        float height = 0;
        int stage = 0;
        bool isWild = false; // only to look at
    };
    struct Way { // a sloped floor that joins two areas: bridges, stairs
        Vector3 from, to;
        float width = 2;
        std::string building; // key of the building that opens it; "": always open
    };
    struct Block { // what stands in the way, from the ground up
        Vector2 at;
        float yaw = 0;
        float radius = 0;   // round, or else
        Vector2 size{0, 0}; // its width and depth
    };
    using Thing = LandThing; // a statement of the world's text: spawners, buildings, gates, points ...

    static Land* Load(std::string_view name); // a folder below World; none, with one error line, when it is missing

    float Height(Vector2 place) const; // of the highest floor there, ways included
    const Area* AreaAt(Vector2 place) const;
    // The nearest hit of a ray with the tops, walls excluded; false when there is none.
    bool Raycast(const Vector3& from, const Vector3& direction, float length, Vector3& hit) const;

    const std::vector<Area>& Areas() const { return _areas; }
    const std::vector<Way>& Ways() const { return _ways; }
    const std::vector<Block>& Blocks() const { return _blocks; } // without buildings, gates, trees and rocks to harvest: those come and go
    const std::vector<Thing>& Things() const { return _things; }
    std::vector<const Thing*> Things(std::string_view word, int stage = 0) const; // stage 0: of all
    const Thing* FindPoint(std::string_view name) const;
    const std::string& MoodOf(int stage) const;
    const std::string& NameOf(int stage) const;
    float Size() const { return _size; } // its side; the middle is 0 0
    float Sea() const { return _sea; }

    Land() = default;
    ~Land() override;

private:
    friend class Renderer;
    friend struct LandFile;
    struct Stage {
        int number;
        std::string mood, name;
    };

    std::string _name;
    std::vector<Area> _areas;
    std::vector<Way> _ways;
    std::vector<Block> _blocks;
    std::vector<Thing> _things;
    std::vector<Stage> _stages;
    float _size = 0, _sea = Void;
    std::vector<std::vector<uint16_t>> _cells; // areas that meet each square, the highest first
};

// Shows a land.
class LandRenderer : public Component {
public:
    void OnCreate() override;
    Land* GetLand() const { return _loaded.Get(); }

private:
    friend class Renderer;
    FIELDS(LandRenderer, void, _land)
    std::string _land;
    Ref<Land> _loaded;
};

} // namespace Engine
