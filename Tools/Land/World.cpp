/*
 * Turns the lines of land texts into things, regions, lights and block sizes, then works out from
 * them what stands and what grows. The constructor does the reading and everything that depends on
 * order: things first, then outlines, then shores and floor heights, then the circles in which
 * growth is held back. The const methods afterwards answer from that finished state, so Placed,
 * Blocks, Closables and Grown can be called in any order. Regions and the lists from All point
 * into the things, which must therefore stay unchanged once they are read. The table of option
 * words is shared by all worlds of the program.
 */
#include "Tools/Land/World.h"
#include "Engine/Math/Mathf.h"
#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <set>
#include <sstream>

namespace Engine {

// Takes six hex digits without a leading sign, because strtoul stops at the first character that
// is no digit. "ff8000" gives 1, about .5 and 0; an empty text gives black.
static Vector3 ReadColor(std::string_view hex) {
    unsigned long n = std::strtoul(std::string(hex).c_str(), nullptr, 16);
    return {float(n >> 16 & 255) / 255.f, float(n >> 8 & 255) / 255.f, float(n & 255) / 255.f};
}

// ---- What the texts say about their words

static std::map<std::string, int, std::less<>> optionValues;
// ReadStatement is handed this function to learn how many values an option word takes.
static int Grammar(std::string_view word) {
    auto option = optionValues.find(word);
    return option == optionValues.end() ? NoOption : option->second;
}
// The line "takes 2 look tip" gives both look and tip two values. If the second word is no number,
// the options take all that follows. Such a line must come before the statements that use its
// words, since these are split up as they are read.
static bool ReadOptions(std::string_view line) { // takes 2 look tip
    std::vector<std::string_view> words = SplitWords(line);
    if (words.size() < 2 || words[0] != "takes") return false;
    float count = 0;
    int values = ParseNumber(words[1], count) ? int(count) : AllThatFollow;
    for (size_t i = 2; i < words.size(); ++i) optionValues[std::string(words[i])] = values;
    return true;
}

// Replaces three characters at a time, so a place is one digit between braces: with 7 as first
// argument, "Plot_{0}" becomes "Plot_7". Each search starts again at the front, so an argument
// must not contain an opening brace itself.
static std::string Fill(std::string pattern, const Statement& text) { // Plot_{0}
    for (size_t open; (open = pattern.find('{')) != pattern.npos;) pattern.replace(open, 3, text.Arg(size_t(pattern[open + 1] - '0')));
    return pattern;
}
// shows npc 1 thimble 1=sage
static void Name(LandThing& thing, const std::map<std::string, Statement>& shows) {
    // A rule holds the word, the count of names, the usual model and then plots or exceptions.
    // With "shows npc 1 thimble 1=sage" an npc gets thimble, but sage if its first argument or one
    // of its options is 1.
    const Statement& text = thing.text;
    auto rule = shows.find(text.word);
    if (rule == shows.end()) { // its place begins with its first number
        // The number itself is thrown away; what counts is how many arguments come before the
        // first one that parses.
        float number;
        while (size_t(thing.names) < text.args.size() && !ParseNumber(text.args[size_t(thing.names)], number)) ++thing.names;
        return;
    }
    const std::vector<std::string>& says = rule->second.args;
    thing.names = int(rule->second.Number(1));
    // Goes from left to right, so an exception overrides the usual model before it, and the last
    // exception that fits wins.
    for (size_t i = 2; i < says.size(); ++i)
        if (size_t equals = says[i].find('='); equals != says[i].npos) {
            std::string_view word = std::string_view(says[i]).substr(0, equals);
            if (text.Arg(0) == word || text.Has(word)) thing.model = says[i].substr(equals + 1);
        } else
            (i == 2 ? thing.model : thing.plot) = Fill(says[i], text);
}

static Outline PointsOf(const LandThing& thing) {
    std::vector<float> n = thing.text.Numbers("pts");
    Outline points;
    // Numbers are taken in pairs, and an odd one at the end is dropped.
    for (size_t i = 0; i + 1 < n.size(); i += 2) points.push_back({n[i], n[i + 1]});
    return points;
}

// A path's line widened to both sides; its edges sway a little.
static Outline Ribbon(const Outline& points, float width) {
    Outline line = SmoothOpen(points, 6), left, right;
    for (size_t i = 0; i < line.size(); ++i) {
        // The direction runs from the point before to the point after, which softens bends. At
        // both ends the missing neighbour is replaced by the point itself.
        Vector2 along = (line[std::min(i + 1, line.size() - 1)] - line[i ? i - 1 : 0]).Normalized();
        // The factor moves between .86 and 1, so with a width of 2 each edge lies .86 to 1 from
        // the middle. It depends on the index alone and comes out the same on every run.
        Vector2 aside = Vector2{-along.y, along.x} * (width / 2 * (.93f + .07f * std::sin(float(i) * .45f)));
        left.push_back(line[i] + aside);
        right.push_back(line[i] - aside);
    }
    // The right side is added backwards, so that the outline goes up one side and down the other
    // without crossing itself.
    left.insert(left.end(), right.rbegin(), right.rend());
    return left;
}

// Keeps those corners of a land that face open water, in the order of its outline; an inland
// region gives an empty shore. It needs all lands with their heights, and outlines that run the
// way the constructor turned them, or outwards would point inwards.
static Outline ShoreOf(const Region& land, const World& world) {
    constexpr float before = .1f, behind = .4f; // the cliff of lower land comes out as far
    Outline shore;
    size_t count = land.outline.size();
    for (size_t i = 0; i < count; ++i) {
        Vector2 corner = land.outline[i], along = (land.outline[(i + 1) % count] - land.outline[(i + count - 1) % count]).Normalized(),
                outwards{along.y, -along.x};
        // Looks .4 inwards for lower land beneath this one. Where there is some, its cliff covers
        // the corner and the corner is no shore of the higher land.
        auto isBelow = [&](const Region& other) { return other.height < land.height && other.Contains(corner - outwards * behind); };
        if (!world.LandAt(corner + outwards * before) && std::ranges::none_of(world.lands, isBelow)) shore.push_back(corner);
    }
    return shore;
}

// Files are read in the given order as if they were one text: the stage, the rules for names and
// the option words carry over from one to the next. A file that can't be opened adds nothing.
World::World(const std::vector<std::string>& files) {
    int stage = 0;
    std::map<std::string, Statement> shows;
    for (const std::string& path : files) {
        std::ifstream file(path);
        std::string line;
        for (int number = 1; std::getline(file, line); ++number) {
            LandThing thing;
            // Things before the first stage line belong to stage 0.
            thing.stage = stage;
            thing.text.line = number;
            // Option lines are taken out first, so they don't reach the statement parser; lines it
            // refuses are skipped.
            if (ReadOptions(line) || !ReadStatement(line, Grammar, thing.text)) continue;
            const Statement& text = thing.text;
            // One line can serve several models, named in its first argument with commas between
            // them.
            auto forModels = [&](auto&& call) {
                std::istringstream list{std::string(text.Arg(0))};
                for (std::string model; std::getline(list, model, ',');) call(model);
            };
            if (text.word == "stage") {
                stage = int(text.Number(0));
                std::string name;
                // The name is all that follows the second argument, joined by spaces, and may be
                // empty. The second argument itself has to be there.
                for (size_t i = 2; i < text.args.size(); ++i) name += (i > 2 ? " " : "") + text.args[i];
                stages.push_back({stage, text.args[1], name});
            } else if (text.word == "solid" || text.word == "posts") {
                // For a solid, one number is the radius of a round block and two are the sides of
                // a box. For posts they are the distance from the middle and the radius. A later
                // line for the same model replaces the earlier one.
                std::vector<float> numbers;
                for (size_t i = 1; i < text.args.size(); ++i) numbers.push_back(text.Number(i));
                forModels([&](const std::string& model) { (text.word == "solid" ? solids : posts)[model] = numbers; });
            } else if (text.word == "light") {
                forModels([&](const std::string& model) {
                    // Light and shine lines fill different fields of the same entry, so they can
                    // come in either order, or one without the other.
                    LandFile::Light& light = lights[model];
                    light.model = model, light.radius = text.Number(1), light.color = ReadColor(text.Arg(2)),
                    light.strength = text.Number(3);
                });
            } else if (text.word == "shine") {
                forModels([&](const std::string& model) {
                    LandFile::Light& light = lights[model];
                    light.model = model, light.shineHeight = text.Number(1), light.shineRadius = text.Number(2);
                    light.shineColor = ReadColor(text.Arg(3)), light.shineStrength = text.Number(4);
                });
            } else if (text.word == "shows")
                shows[std::string(text.Arg(0))] = text;
            else if (text.word == "colour")
                colors.push_back(line);
            else if (text.word == "size")
                size = text.Number(0);
            else if (text.word == "sea")
                sea = text.Number(0);
            else {
                // The name is settled while reading, so a shows line works for the things after it
                // and not for those before.
                Name(thing, shows);
                things.push_back(std::move(thing));
            }
        }
    }
    // Regions are made in a second pass because they keep pointers to their things, and these
    // would move while the list still grows.
    for (const LandThing& thing : things) {
        bool isLand = thing.text.word == "land", isPath = thing.text.word == "path";
        if (!isLand && !isPath && thing.text.word != "inlay" && thing.text.word != "lawn") continue;
        Outline points = PointsOf(thing);
        if (points.size() < 2) {
            std::cerr << "line " << thing.text.line << " of stage " << thing.stage << ": an outline needs points" << std::endl;
            std::exit(1);
        }
        // For a floor this height is provisional; the land beneath it decides further down.
        Region region{&thing, {}, {}, thing.text.Number("y", 0)};
        if (isPath)
            region.outline = Ribbon(points, thing.text.Number("width", 1.6f));
        else {
            if (Area(points) < 0) std::reverse(points.begin(), points.end());
            // The option hard keeps the corners as written. A path is still smoothed by Ribbon,
            // and hard spares it just the rounding.
            region.outline = thing.text.Has("hard") ? points : SmoothClosed(points, isLand ? 7 : 6);
        }
        if (!thing.text.Has("hard")) region.outline = Rounded(region.outline, 5);
        // Checked again here because a ribbon can run either way round, and ShoreOf needs one
        // direction for all lands.
        if (Area(region.outline) < 0) std::reverse(region.outline.begin(), region.outline.end());
        for (Vector2 p : region.outline) region.box.Add(p);
        (isLand ? lands : floors).push_back(std::move(region));
    }
    // Runs after all lands are known, as each shore depends on its neighbours.
    for (Region& land : lands) {
        constexpr float draught = .2f;
        land.shore = ShoreOf(land, *this);
        land.foot = land.height - land.thing->text.Number("drop", 2);
        // A land at the sea reaches at least .2 under water, so no gap shows below its cliff. With
        // the sea at 0, a height of 3 and a drop of 2, the foot goes from 1 down to -.2.
        if (!land.shore.empty()) land.foot = std::min(land.foot, sea - draught);
    }
    for (Region& floor : floors) { // a path lies on the land half way along it, all others on that of their middle
        Outline points = PointsOf(*floor.thing);
        Vector2 middle;
        for (Vector2 p : points) middle += p / float(points.size());
        // Where there is no land, Height gives -99, and the sea's level takes its place.
        floor.height = std::max(Height(floor.thing->text.word == "path" ? points[points.size() / 2] : middle), sea);
    }

    std::vector<LandFile::Block> blocks = Blocks(), closables = Closables();
    blocks.insert(blocks.end(), closables.begin(), closables.end());
    // A box is treated as a circle: one of 3.4 by 1 gets a radius of 2.
    for (const LandFile::Block& block : blocks)
        _clear.push_back({block.at, block.radius > 0 ? block.radius : std::max(block.size.x, block.size.y) / 1.7f});
    for (std::string_view word : {"bridge", "stair", "stairs"}) // nothing grows through their boards
        for (const LandThing* way : All(word)) {
            Vector3 from, to;
            GetEnds(*way, from, to);
            float width = way->text.Number("width", 2), length = (to - from).Length();
            // Circles of slightly more than half the width follow each other at half the width, so
            // they overlap. A way 2 wide and 5 long gets six of them, with radius 1.1.
            for (float past = 0; past <= length; past += width / 2) {
                Vector3 at = Lerp(from, to, past / length);
                _clear.push_back({{at.x, at.z}, width * .55f});
            }
        }
    for (const LandThing* store : All("store")) // nor over what is written or piled up on the ground
        for (size_t i = 1; i + 1 < store->text.args.size(); i += 2)
            _clear.push_back({{store->text.Number(i), store->text.Number(i + 1)}, .8f});
    for (const LandThing* building : All("building"))
        for (const char* zone : {"pay", "upgrade", "use"}) {
            // A building without its own zone takes that of the first zones line, and at(0) throws
            // if there is none.
            auto place = (building->text.Has(zone) ? *building : *All("zones").at(0)).text.Numbers(zone);
            float yaw = building->Face(0) * Deg2Rad;
            // The zone's two numbers are steps to the right and to the front of the building, so
            // they turn with it. At a yaw of 90 the front points along x.
            Vector2 right{std::cos(yaw), -std::sin(yaw)}, front{std::sin(yaw), std::cos(yaw)};
            _clear.push_back({building->Place() + right * place.at(0) + front * place.at(1), .6f});
        }
    // Copied once the clear circles are complete, so that the busy ones include them all. Grown
    // keeps blocking things out of the busy circles and the rest out of the clear ones.
    _busy = _clear;
    for (Room& room : _busy) room.radius += 1; // between a fence's end and a stump one can walk
    // Cuts the name off before "_hp", so that it can be compared with the models of a scatter. A
    // name without it stays whole.
    for (const LandThing* thing : All("harvest")) harvest.insert(std::string(thing->text.Arg(0).substr(0, thing->text.Arg(0).find("_hp"))));
    for (const LandThing& thing : things) {
        const std::string& word = thing.text.word;
        auto add = [&](float radius) { _busy.push_back({thing.Place(), radius}); };
        if (word == "spawner") {
            // The ending of the name goes before lone, and lone before range. Without any of them
            // the radius is 2.2.
            bool isBoss = thing.text.Arg(0).ends_with("_Boss");
            add(isBoss ? 7.5f : thing.text.Has("lone") ? 5.f : thing.text.Number("range", 1) + 1.2f);
        } else if (word == "gift" || word == "npc")
            add(thing.text.Has("lone") ? 5.f : thing.text.Number("range", 1) + 1.2f);
        else if (word == "building" || word == "temple")
            add(4.2f);
        else if (word == "gate" || word == "box" || word == "leap")
            add(3);
        else if (word == "chest" || word == "pad" || word == "point" || word == "dagger" || word == "ziva")
            add(2);
        else if (word == "task" || word == "harvest" || word == "store")
            add(1.5f);
        else if (word == "walk") {
            for (size_t i = 1; i + 1 < thing.text.args.size(); i += 2)
                _busy.push_back({{thing.text.Number(i), thing.text.Number(i + 1)}, 1.2f});
        } else if (word == "bridge" || word == "stair" || word == "stairs" || word == "ladder") {
            // Both ends need room for stepping on and off, more than the strip along the boards
            // gives.
            Vector3 from, to;
            GetEnds(thing, from, to);
            _busy.push_back({{from.x, from.z}, 2.2f});
            _busy.push_back({{to.x, to.z}, 2.2f});
        }
    }
}

// Lands may overlap, and the highest at the place counts; of equally high ones the last read is
// taken. Gives null over open water.
const Region* World::LandAt(Vector2 place) const {
    const Region* best = nullptr;
    for (const Region& land : lands)
        if ((!best || land.height >= best->height) && land.Contains(place)) best = &land;
    return best;
}

float World::Height(Vector2 place) const {
    const Region* land = LandAt(place);
    return land ? land->height : -99;
}

std::vector<const LandThing*> World::All(std::string_view word) const {
    std::vector<const LandThing*> all;
    for (const LandThing& thing : things)
        if (thing.text.word == word) all.push_back(&thing);
    return all;
}

// The ends are the last four arguments, whatever names stand before them, so there must be at
// least four. Heights are taken .6 beyond each end, on the ground the way leads to: from x 0 to 10
// they are read at -.6 and 10.6.
void World::GetEnds(const LandThing& way, Vector3& from, Vector3& to) const {
    size_t last = way.text.args.size();
    Vector2 a{way.text.Number(last - 4), way.text.Number(last - 3)}, b{way.text.Number(last - 2), way.text.Number(last - 1)};
    Vector2 beyond = (b - a).Normalized() * .6f;
    from = {a.x, Height(a - beyond), a.y};
    to = {b.x, Height(b + beyond), b.y};
}

// ---- what stands there

static std::vector<Vector2> PlacesOfRow(const LandThing& row) {
    int count = int(row.text.Number(1));
    Vector2 a{row.text.Number(2), row.text.Number(3)}, b{row.text.Number(4), row.text.Number(5)};
    std::vector<Vector2> places;
    // Both ends are included: 3 places from 0 to 10 lie at 0, 5 and 10. The max avoids a division
    // by zero for a single place, which lies at the start.
    for (int i = 0; i < count; ++i) places.push_back(a + (b - a) * (float(i) / float(std::max(count - 1, 1))));
    return places;
}

// Adds what can't be walked through, scaled and turned like the thing. A model with neither posts
// nor a solid adds nothing.
void World::AddBlocks(const LandThing& thing, std::vector<LandFile::Block>& blocks) const {
    float scale = thing.Size(), yaw = thing.Face(0);
    if (auto post = posts.find(thing.Model()); post != posts.end()) { // of arches and gates only the posts
        // With posts at 1.5 and .3 and a size of 2, two circles of radius .6 stand 3 to either
        // side of the middle, and the way between them stays open.
        Vector2 aside = Vector2{std::cos(yaw * Deg2Rad), -std::sin(yaw * Deg2Rad)} * (post->second[0] * scale);
        for (float side : {-1.f, 1.f}) blocks.push_back({thing.Place() + aside * side, 0, post->second[1] * scale, {}});
    }
    auto solid = solids.find(thing.Model());
    if (solid == solids.end()) return;
    std::vector<Vector2> places = thing.text.word == "row" ? PlacesOfRow(thing) : std::vector{thing.Place()};
    for (Vector2 place : places)
        if (solid->second.size() == 1)
            blocks.push_back({place, yaw, solid->second[0] * scale, {}});
        else
            blocks.push_back({place, yaw, 0, Vector2{solid->second[0], solid->second[1]} * scale});
}

// Harvest and building things are left to Closables, so joining both lists counts nothing twice.
std::vector<LandFile::Block> World::Blocks() const {
    std::vector<LandFile::Block> blocks;
    for (const LandThing& thing : things)
        for (std::string_view word : {"put", "row", "gate", "npc", "temple", "pillar"})
            if (thing.text.word == word) AddBlocks(thing, blocks);
    return blocks;
}

std::vector<LandFile::Block> World::Closables() const {
    std::vector<LandFile::Block> blocks;
    for (const LandThing& thing : things)
        if (thing.text.word == "harvest" || thing.text.word == "building") AddBlocks(thing, blocks);
    return blocks;
}

std::vector<Standing> World::Placed() const {
    constexpr float bridgeLength = 3.42f, stairRun = 1.94f, stairRise = 1.1f, plankStep = .52f;
    std::vector<Standing> placed;
    for (const LandThing& thing : things) {
        const Statement& text = thing.text;
        if (text.word == "put") {
            Vector2 place = thing.Place();
            // A given y is an absolute height. Otherwise the thing stands on the land or the
            // water, whichever is higher, raised by up.
            float height = text.Has("y") ? text.Number("y") : std::max(Height(place), sea) + text.Number("up", 0);
            placed.push_back({thing.Model(),
                              {place.x, height, place.y},
                              {text.Number("tip", 0, 0), thing.Face(0), text.Number("tip", 0, 1)},
                              thing.Size()});
        } else if (text.word == "row") {
            for (Vector2 p : PlacesOfRow(thing))
                placed.push_back({thing.Model(), {p.x, Height(p), p.y}, {0, thing.Face(0), 0}, thing.Size()});
        } else if (text.word == "bridge" || text.word == "stair") {
            Vector3 from, to;
            GetEnds(thing, from, to);
            // Length and direction are measured flat; the rise is handled on its own in each of
            // the cases below.
            Vector3 way = (to - from).Flat(), ahead = way.Normalized(), aside(ahead.z, 0, -ahead.x);
            float length = way.Length(), face = std::atan2(way.x, way.z) * Rad2Deg;
            if (text.word == "stair") {
                // The rise sets the number of flights and the width how many stand side by side:
                // 3.3 up and 4 wide makes 3 flights of 2. A stair is written from its low end,
                // since a fall gives just one flight.
                int flights = std::max(1, RoundToInt((to.y - from.y) / stairRise)),
                    across = std::max(1, RoundToInt(text.Number("width", 2) / 2));
                for (int flight = 0; flight < flights; ++flight)
                    for (int k = 0; k < across; ++k) {
                        // The last part centres the row, so two side by side stand at -1 and 1.
                        Vector3 at = from + ahead * (.25f + float(flight) * stairRun) + aside * ((float(k) - float(across - 1) / 2) * 2);
                        placed.push_back({"stair", {at.x, from.y + float(flight) * stairRise, at.z}, {0, face, 0}});
                    }
            } else if (text.Has("of")) {
                float size = text.Number("width", 1.6f) / 1.5f;
                // Rounded up, so planks never lie further apart than their step. At a width of 1.5
                // and a length of 5 there are 10 planks, .5 apart.
                int count = int(std::ceil(length / (plankStep * size)));
                for (int i = 0; i < count; ++i) {
                    // A sway from the index and the start, not from chance, so the same bridge
                    // looks the same each time.
                    float wave = std::sin(float(i) * 2.4f + from.x);
                    Vector3 at = Lerp(from, to, (float(i) + .5f) / float(count)) + Vector3(wave * .05f, -.06f, 0);
                    placed.push_back({text.Text("of"), at, {0, face + wave * 4, 0}, size});
                }
            } else {
                // Whole pieces are stretched or shrunk to fit: a length of 10 takes 3 pieces at
                // about .97 of their size.
                int count = std::max(1, RoundToInt(length / bridgeLength));
                float tilt = -std::atan2(to.y - from.y, length) * Rad2Deg;
                for (int i = 0; i < count; ++i) {
                    Vector3 at = Lerp(from, to, (float(i) + .055f) / float(count)) - Vector3(0, .2f, 0);
                    placed.push_back({"bridge", at, {tilt, face, 0}, length / float(count) / bridgeLength});
                }
            }
        }
    }
    return placed;
}

// ---- what grows: it depends on the square and a seed only, so that every tile can be filled alone

namespace {
class Dice {
public:
    // Unsigned numbers wrap round, so negative squares work too. Neighbouring squares begin with
    // related states, and the first three rolls are thrown away to mix them.
    Dice(int i, int j, int seed) : _state(uint32_t(i) * 73856093u ^ uint32_t(j) * 19349663u ^ uint32_t(seed) * 83492791u) {
        for (int k = 0; k < 3; ++k) Roll();
    }
    float Roll() {
        _state = _state * 1664525u + 1013904223u;
        // Uses the upper 24 bits, which mix better than the low ones and fit a float exactly, so
        // the result is at least 0 and stays below 1.
        return float(_state >> 8) / 16777216.f;
    }

private:
    uint32_t _state;
};

// Patches about nine units wide, 0 to 1: where things grow thick.
float Patch(Vector2 place, int seed) {
    // Floor rather than a cast keeps the patches even across zero: an x of -4.5 lies in square -1,
    // half way along.
    float x = place.x / 9, z = place.y / 9, u = x - std::floor(x), v = z - std::floor(z);
    int i = int(std::floor(x)), j = int(std::floor(z));
    // Eases the blend so that no creases show along the borders of the squares.
    u = u * u * (3 - 2 * u), v = v * v * (3 - 2 * v);
    auto corner = [&](int di, int dj) { return Dice(i + di, j + dj, seed + 77).Roll(); };
    return LerpUnclamped(LerpUnclamped(corner(0, 0), corner(1, 0), u), LerpUnclamped(corner(0, 1), corner(1, 1), u), v);
}

// Order and repeats are kept, and both matter to Grow: a model named twice is picked twice as
// often, and the last one stands in for others.
std::vector<std::string> ModelsOf(const LandThing& scatter) {
    std::vector<std::string> models;
    std::istringstream list{std::string(scatter.text.Arg(0))};
    for (std::string model; std::getline(list, model, ',');) models.push_back(model);
    return models;
}
} // namespace

// A single solid model makes the whole scatter blocking, while a wild one doesn't count as
// blocking even if its models are solid.
bool World::IsBlocking(const LandThing& scatter) const {
    if (scatter.text.Has("wild")) return false;
    for (const std::string& model : ModelsOf(scatter))
        if (solids.contains(model)) return true;
    return false;
}

// Tries one spot in each square of a grid. The grid is fixed to the world, not to the box, so a
// square rolls the same dice whichever box asks for it.
void World::Grow(const LandThing& scatter, const Box& box, const std::vector<Room>& keep, std::vector<Standing>& grown) const {
    const Statement& text = scatter.text;
    std::vector<std::string> models = ModelsOf(scatter);
    // A square has the area per, and spread keeps spots in neighbouring squares at least apart
    // from each other. With per 16 and apart 1 the side is 4 and a spot strays up to 1.5 from the
    // middle, leaving .5 to each border.
    float side = std::sqrt(text.Number("per", 10)), apart = text.Number("apart", .3f), spread = 1 - apart / side,
          rim = text.Number("edge", .45f);
    float smallest = text.Number("size", .85f, 0), largest = text.Number("size", 1.15f, 1), trunk = 0;
    int seed = int(text.Number("seed", 1));
    bool isWild = text.Has("wild");
    if (!isWild)
        for (const std::string& model : models)
            if (auto solid = solids.find(model); solid != solids.end()) trunk = std::max(trunk, solid->second[0] * largest);
    // The distance kept from rooms: the thickest trunk at its largest size, or else apart, up to
    // .6.
    float body = std::max(trunk, std::min(apart, .6f));
    std::vector<const Region*> near, covered;
    // Lands are picked with some room to spare, as the tests below look past the box's edge. Lawns
    // are left out of the covered floors, so things may grow on them.
    for (const Region& land : lands)
        if (land.box.Meets(box, 3)) near.push_back(&land);
    for (const Region& floor : floors)
        if (floor.box.Meets(box) && floor.thing->text.word != "lawn") covered.push_back(&floor);
    auto top = [&](Vector2 p) {
        const Region* best = nullptr;
        for (const Region* land : near)
            if ((!best || land->height > best->height) && land->Contains(p)) best = land;
        return best;
    };
    // What he could cut elsewhere stands back from where he walks.
    auto isInReach = [&](Vector2 p) {
        // Tries eight directions, 2.2 away; one land there that isn't wild is enough.
        for (int k = 0; k < 8; ++k)
            if (const Region* around = top(p + Vector2{std::cos(float(k) * .785f), std::sin(float(k) * .785f)} * 2.2f);
                around && !around->IsWild())
                return true;
        return false;
    };
    auto beside = [](Vector2 p, int k, float away) { return p + Vector2{std::cos(float(k) * 1.05f), std::sin(float(k) * 1.05f)} * away; };
    auto isFree = [&](Vector2 p, const Region& land) {
        for (const Region* floor : covered) {
            if (floor->Contains(p)) return false;
            // Six points around the trunk keep it from jutting over a path; thin growth is tested
            // at its middle alone.
            for (int k = 0; trunk > 0 && k < 6; ++k)
                if (floor->Contains(beside(p, k, trunk))) return false;
        }
        for (const Room& room : keep)
            if ((p - room.at).Length() < room.radius + body) return false;
        // The ground must be equally high all around at the distance of the rim, so nothing hangs
        // over a cliff or stands against one.
        for (int k = 0; k < 6; ++k) {
            const Region* around = top(beside(p, k, rim));
            if (!around || around->height != land.height) return false;
        }
        return true;
    };
    for (int i = int(std::floor(box.low.x / side)); i <= int(std::floor(box.high.x / side)); ++i)
        for (int j = int(std::floor(box.low.y / side)); j <= int(std::floor(box.high.y / side)); ++j) {
            Dice dice(i, j, seed);
            float x = (float(i) + .5f + (dice.Roll() - .5f) * spread) * side, z = (float(j) + .5f + (dice.Roll() - .5f) * spread) * side;
            Vector2 p{x, z};
            // The upper borders are excluded, so a spot on the line between two boxes belongs to
            // one of them. Without clump no patch is too thin.
            if (!(x >= box.low.x && x < box.high.x && z >= box.low.y && z < box.high.y) || Patch(p, seed) < text.Number("clump", 0))
                continue;
            const Region* land = top(p);
            if (!land || land->thing->stage != scatter.stage || land->IsWild() != isWild || !isFree(p, *land)) continue;
            size_t choice = std::min(size_t(dice.Roll() * float(models.size())), models.size() - 1);
            // The last model takes the place of a harvest one within reach, so a list should end
            // with one that isn't for harvest.
            if (harvest.contains(models[choice]) && isInReach(p)) choice = models.size() - 1;
            const std::string& model = models[choice];
            float yaw = dice.Roll() * 360;
            grown.push_back({model, {x, land->height, z}, {0, yaw, 0}, smallest + (largest - smallest) * dice.Roll()});
        }
}

// Fills one box. Blocking things are grown 6 further out as well, because one just outside can
// still push away what grows inside.
std::vector<Standing> World::Grown(const Box& box) const {
    Box near{box.low - Vector2{6, 6}, box.high + Vector2{6, 6}};
    auto close = [&](const std::vector<Room>& rooms) {
        std::vector<Room> found;
        for (const Room& room : rooms)
            if (near.Contains(room.at)) found.push_back(room);
        return found;
    };
    // Things that block grow first, and keep clear of all that lives.
    std::vector<Standing> blocking, all;
    std::vector<Room> busy = close(_busy), keep = close(_clear);
    std::vector<const LandThing*> scatters = All("scatter");
    for (const LandThing* scatter : scatters)
        if (IsBlocking(*scatter)) Grow(*scatter, near, busy, blocking);
    for (const Standing& thing : blocking) {
        Vector2 place{thing.at.x, thing.at.z};
        // A blocking scatter may also hold models without a solid, and these keep nothing away.
        if (auto solid = solids.find(thing.model); solid != solids.end()) keep.push_back({place, solid->second[0] * thing.size});
        // Those from the wider margin have done their work in keep and are not returned; they
        // belong to the neighbouring box.
        if (place.x >= box.low.x && place.x < box.high.x && place.y >= box.low.y && place.y < box.high.y) all.push_back(thing);
    }
    for (const LandThing* scatter : scatters)
        if (!IsBlocking(*scatter)) Grow(*scatter, box, keep, all);
    return all;
}

} // namespace Engine
