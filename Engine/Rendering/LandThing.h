#pragma once
#include "Engine/Math/Vector.h"
#include "Engine/Text/Statement.h"
#include <algorithm>

namespace Engine {

// A statement of a world's text, and the stage it belongs to. The format: docs/world.md.
struct LandThing {
    Statement text;
    int stage = 0;

    std::string_view Word() const { return text.word; }
    Vector2 Place() const;     // where it stands: its first two numbers, after the id if it has one
    std::string Model() const; // what it shows; "" for places and ways
    std::string Plot() const;  // what stands there until the building is bought
    float Face(float fallback = 180) const { return text.Number("face", fallback); }
    float Size() const { return text.Number("size", 1); }
    void Describe(auto& bytes) { text.Describe(bytes), bytes(stage); }

    // Option words, and how many values follow each.
    static int Grammar(std::string_view word);
};

// How many of the first arguments are names and ids, not places.
inline size_t NamesOf(const Statement& text) {
    float number;
    size_t names = 0;
    while (names < text.args.size() && !ParseNumber(text.args[names], number)) ++names;
    for (std::string_view word : {"building", "pillar", "npc", "gift", "gate", "trigger", "ladder", "stairs"}) {
        if (text.word != word) continue;
        ++names; // the id
        while (names < text.args.size() && !ParseNumber(text.args[names], number)) ++names;
        break;
    }
    return names;
}

inline Vector2 LandThing::Place() const {
    size_t names = NamesOf(text);
    return {text.Number(names), text.Number(names + 1)};
}

inline std::string LandThing::Model() const {
    std::string first(text.Arg(0));
    for (std::string_view word : {"put", "row", "harvest", "ladder", "stairs"})
        if (text.word == word) return first;
    if (text.word == "building") return std::string(text.Arg(2));
    if (text.word == "gate") return "Gate_" + first;
    if (text.word == "pad") return text.Has("opens") ? "JumpPad_Folded" : "JumpPad";
    if (text.word == "chest") return "Chest_Wooden";
    if (text.word == "dagger") return "FieldWeapon";
    if (text.word == "ziva" || text.word == "pillar" || text.word == "temple") return text.word;
    if (text.word == "store") return first == "Lumbermill" ? "Pile_Wood_3" : "Pile_Stone_3";
    if (text.word == "npc") return first == "1" ? "sage" : "thimble";
    return {};
}

inline std::string LandThing::Plot() const {
    bool isBuilding = text.word == "building" || text.word == "ladder" || text.word == "stairs";
    return isBuilding ? "Plot_" + std::string(text.Arg(0)) : std::string();
}

inline int LandThing::Grammar(std::string_view word) {
    struct Option {
        std::string_view name;
        int values;
    };
    static constexpr Option options[] = {{"opens", 1},
                                         {"y", 1},
                                         {"up", 1},
                                         {"drop", 1},
                                         {"width", 1},
                                         {"of", 1},
                                         {"face", 1},
                                         {"per", 1},
                                         {"apart", 1},
                                         {"seed", 1},
                                         {"clump", 1},
                                         {"level", 1},
                                         {"range", 1},
                                         {"count", 1},
                                         {"patrol", 1},
                                         {"fly", 1},
                                         {"hunt", 1},
                                         {"thick", 1},
                                         {"look", 2},
                                         {"radius", 1},
                                         {"tip", 2},
                                         {"edge", 1},
                                         {"for", 1},
                                         {"step", 1},
                                         {"kind", 1},
                                         {"wild", 0},
                                         {"over", 0},
                                         {"fall", 1},
                                         {"sway", 1},
                                         {"lone", 0},
                                         {"hidden", 0},
                                         {"plain", 0},
                                         {"hard", 0},
                                         {"sides", AllThatFollow},
                                         {"pts", AllThatFollow},
                                         {"size", AllThatFollow},
                                         {"in", AllThatFollow},
                                         {"to", AllThatFollow},
                                         {"pay", AllThatFollow},
                                         {"use", AllThatFollow},
                                         {"upgrade", AllThatFollow},
                                         {"pose", AllThatFollow}};
    for (const Option& option : options)
        if (option.name == word) return option.values;
    return NoOption;
}

} // namespace Engine
