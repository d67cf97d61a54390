#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Rendering/LandFile.h"
#include "Engine/Resources/Resources.h"
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// A world of terraces, sawn from Assets/World: its ground for rays, feet and navigation, what stands on it by itself, and the places
// that its text names. Needs no drawing context.
class Land : public Asset {
public:
    static constexpr float Void = -99; // height where there is no land

    using Area = LandFile::Area;   // a terrace; those of one height may overlap: they are one floor
    using Way = LandFile::Way;     // a sloped floor that joins two areas: bridges, stairs
    using Block = LandFile::Block; // what stands in the way by itself: round, or with a width and depth
    using Thing = LandThing;       // a statement of the world's text: spawners, buildings, gates, points ...
    using Light = LandFile::Light;

    static Land* Load(std::string_view name); // a folder below World; none, with one error line, when it is missing

    float Height(Vector2 place) const; // of the highest floor there, open ways included
    const Area* AreaAt(Vector2 place) const;
    // Where a ray comes down on a floor.
    bool Raycast(const Vector3& from, const Vector3& direction, float length, Vector3& hit) const;
    void OpenWay(std::string_view building, bool isOpen = true); // the ways of buildings are closed until somebody opens them

    const std::vector<Area>& Areas() const;
    const std::vector<Way>& Ways() const;
    const std::vector<Block>& Blocks() const; // without buildings, and trees and rocks to harvest: those come and go
    const std::vector<Thing>& Things() const;
    std::vector<const Thing*> Things(std::string_view word, int stage = 0) const; // stage 0: of all
    const Thing* FindPoint(std::string_view name) const;
    const std::vector<Light>& Lights() const; // that models throw around them
    const std::string& MoodOf(int stage) const;
    const std::string& NameOf(int stage) const;
    int StageOfMood(std::string_view mood) const; // 0: none
    float Size() const;                           // its side; the middle is 0 0
    float Sea() const;

    Land();
    ~Land() override;

private:
    friend Land* ReadLand(const std::string& path);
    struct Cell {
        std::vector<uint16_t> areas, ways;
        bool isCovered = false; // by the last of its areas, all of it
    };
    int CellOf(Vector2 place) const;
    void SortIntoCells();

    std::unique_ptr<LandFile> _file;
    std::vector<Cell> _cells;
    int _cellsPerSide = 0;
    float _top = Void; // of all areas
    std::set<std::string, std::less<>> _openWays;
};

// Shows a land.
class LandRenderer : public Component {
public:
    void OnCreate() override;
    Land* GetLand() const { return _loaded.Get(); }
    void SetLand(std::string_view name);

private:
    FIELDS(LandRenderer, void, _land, _mood)
    std::string _land, _mood; // the mood it is first seen in; empty: as it is
    Ref<Land> _loaded;
};

} // namespace Engine
