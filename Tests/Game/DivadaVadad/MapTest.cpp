/*
 * Reads the land as baked for the game and checks it without playing: names against the data
 * tables, places against the ground and the walking mesh, and distances, walking times and sizes
 * against what play needs. SetUp loads the land before each test and puts obstacles where
 * buildings and harvest things stand, so that the questions of room and way see a full world. The
 * tests then pick the land's things by their word and put their places to the helpers of the
 * class.
 */
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Outline.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Rendering/Baked.h"
#include "Engine/Rendering/Land.h"
#include "Engine/Rendering/Model.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/EnemySpawnGroupData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Statics/StageData.h"
#include "Game/Types/OnBoardingTypes.h"
#include "Tests/Game/Rules.h"
#include <algorithm>
#include <map>
#include <set>
#include <sstream>

using namespace Vantrel;
using Names = std::set<std::string>;

// The land as it is built into the game, against the tables and against what its players need. Nobody has been here yet: trees are full,
// and every building stands.
class Map : public Rules {
protected:
    // Rules::SetUp comes first. If the land or its mesh does not load, the ASSERT ends SetUp and
    // gtest skips the test body, so the tests may use _land unchecked.
    void SetUp() override {
        Rules::SetUp();
        _land = Land::Load("DivadaVadad");
        ASSERT_TRUE(_land && NavMesh::Load("World/DivadaVadad"));
        for (const char* word : {"building", "harvest"})
            for (auto* thing : _land->Things(word)) {
                SceneObject* object = SceneObject::Create(word);
                object->SetPosition(OnGround(thing->Place()));
                object->AddComponent<NavObstacle>();
            }
    }

    Names On(std::string_view word, size_t arg = 0) const { // what the land's things of a kind are called
        Names names;
        for (auto* thing : _land->Things(word)) names.emplace(thing->text.Arg(arg));
        return names;
    }
    Vector3 OnGround(Vector2 place) const { return {place.x, _land->Height(place), place.y}; }
    // The nearest point of the mesh is sought within 0.5, but the place counts as free only if
    // that point is practically the place itself: at 0.2 beside the mesh a point is found and the
    // answer is still no.
    bool IsFree(Vector2 place) const {
        Vector3 found;
        return NavMesh::FindNearest(OnGround(place), 0.5f, found) && (found - OnGround(place)).Flat().Length() < 0.05f;
    }
    // Tries points 0.25 apart. A radius of 0.5 has 13 of them within its circle, so a share of 0.5
    // needs 7 free ones. The comma makes ++all part of the if as well.
    float FreeShare(Vector2 middle, float radius) const { // of a round place
        int free = 0, all = 0;
        for (float x = -radius; x <= radius; x += 0.25f)
            for (float y = -radius; y <= radius; y += 0.25f)
                if (Vector2{x, y}.Length() <= radius) free += IsFree(middle + Vector2{x, y}), ++all;
        return float(free) / float(all);
    }
    // Adds up the way from corner to corner; last ends at the final corner. If that is not within
    // near of the goal, the way stops short and 1e9 stands for no way. 90 units give 18 seconds.
    float Seconds(Vector2 from, Vector2 to, float near = 2) const { // on foot; with all gates open
        constexpr float speed = 5;
        Vector3 last = OnGround(from);
        float length = 0;
        for (const Vector3& corner : NavMesh::FindPath(last, OnGround(to))) length += Distance(std::exchange(last, corner), corner);
        return (last - OnGround(to)).Flat().Length() < near ? length / speed : 1e9f;
    }

    // Goes 1.8 past the near end, away from the far one: ends at (0, 0) and (0, 4) give (0, -1.8).
    static Vector2 FootOf(const Land::Thing& ladder) { // where it is paid for
        return ladder.Place() + (ladder.Place() - ladder.Place(1)).Normalized() * 1.8f;
    }

    Ref<Land> _land;
};

template<class T> static Names Keys() {
    auto keys = DataBase::GetKeys<T>();
    return {keys.begin(), keys.end()};
}
template<class T> static Names Ids() {
    Names ids;
    for (int id : DataBase::GetIds<T>()) ids.insert(std::to_string(id));
    return ids;
}

static Names Odd(const Names& placed, const Names& wanted) { // only those that one side lacks: the failure names them
    Names odd;
    // Needs both sides sorted, which a std::set is. {a, b} against {b, c} gives {a, c}; nothing is
    // left when both agree.
    std::ranges::set_symmetric_difference(placed, wanted, std::inserter(odd, odd.end()));
    return odd;
}

TEST_F(Map, HasWhatTheTablesNameAndNothingElse) {
    EXPECT_EQ(Odd(On("spawner"), Keys<EnemySpawnGroupData>()), Names());
    EXPECT_EQ(Odd(On("spawner", 1), Keys<EnemyData>()), Names());
    EXPECT_EQ(Odd(On("chest"), Keys<ChestSpawnerData>()), Names());
    EXPECT_EQ(Odd(On("npc"), Ids<NpcData>()), Names{"3"}) << "Ziva alone comes later";
    Names stages = On("trigger"); // the way home has no land
    for (const Land::Area& area : _land->Areas()) stages.insert(std::to_string(area.stage));
    EXPECT_EQ(Odd(stages, Ids<StageData>()), Names());
    // Pads without opens are not judged; for the others a goal outside every area fails as well,
    // since end is then null.
    for (auto* pad : _land->Things("pad"))
        if (const Land::Area* end = _land->AreaAt({pad->text.Number("to"), pad->text.Number("to", 0, 1)}); pad->text.Has("opens")) {
            EXPECT_TRUE(end && end->stage == int(pad->text.Number("opens"))) << "a pad ends elsewhere than in the land that it opens";
        }
    Names gifts, gates = Ids<StageData>();
    for (auto* band : DataBase::GetValues<GiftChestSpawnData>())
        for (int id : band->SpawnerIdsArr()) gifts.insert(std::to_string(id));
    EXPECT_EQ(Odd(On("gift"), gifts), Names());
    gates.erase("1");
    EXPECT_EQ(Odd(On("gate"), gates), Names());

    Names buildings;
    // Key and id must come from the same row, and emplace finds a building that stands twice,
    // which a plain set would hide.
    for (const char* word : {"building", "ladder", "stairs"})
        for (auto* thing : _land->Things(word)) {
            auto* row = DataBase::Get<BuildingData>(thing->text.Arg(0));
            EXPECT_TRUE(row && thing->text.Arg(1) == std::to_string(row->id)) << thing->text.Arg(0);
            EXPECT_TRUE(buildings.emplace(thing->text.Arg(0)).second) << "stands twice: " << thing->text.Arg(0);
        }
    EXPECT_EQ(Odd(buildings, Keys<BuildingData>()), Names());
    for (const char* word : {"worker", "task"}) EXPECT_EQ(Odd(On(word), On("store")), Names()) << word;

    // A giant for each stage, in their order, and a pillar for each giant.
    auto bosses = ConfigData::GetList(ConfigData::MainQuestBossEnemies);
    EXPECT_EQ(On("pillar").size(), bosses.size());
    for (auto* spawner : _land->Things("spawner"))
        if (auto boss = std::ranges::find(bosses, spawner->text.Arg(1)); boss != bosses.end())
            EXPECT_EQ(boss - bosses.begin() + 1, spawner->stage) << *boss;
    for (int stage = 1; stage <= int(bosses.size()); ++stage) EXPECT_EQ(_land->NameOf(stage), StageData::Get(stage)->Name);
}

// A guide that waits for a step which never comes would never show; one with a misspelt name neither.
TEST_F(Map, ItsGuidesWaitForStepsThatCome) {
    // These three count as steps that come though no quest has to name them; the rest is gathered
    // from the start and end steps of the quests.
    std::set<E_TutoProgress> steps{E_TutoProgress::EquipInitialSword, E_TutoProgress::ChestPickedUp, E_TutoProgress::ChestPickedUp2};
    E_TutoProgress step;
    for (auto* quest : QuestData::GetAllData())
        for (auto& name : {quest->StartOnboarding, quest->CondFinishedOnboarding})
            if (!name.empty() && TryParse(name, step, true)) steps.insert(step);
    // The order matters: step is only worth reading after TryParse has filled it. A misspelt name
    // fails there, a step that no quest brings fails at contains.
    auto check = [&](std::string_view name) { EXPECT_TRUE(TryParse(name, step) && steps.contains(step)) << name; };
    for (const char* word : {"arrow", "lock"})
        for (auto* thing : _land->Things(word)) check(thing->text.Arg(0));
    for (auto* ziva : _land->Things("ziva")) check(ziva->text.Text("step"));
}

TEST_F(Map, EveryPlaceIsOnItsLandAndFreeToStandIn) {
    auto check = [&](const Land::Thing& thing, Vector2 place, float radius, float share) {
        SCOPED_TRACE(std::string(thing.Word()) + " " + std::string(thing.text.Arg(0)) + " " + std::string(thing.text.Arg(1)));
        EXPECT_GT(_land->Height(place), Land::Void);
        if (const Land::Area* area = _land->AreaAt(place)) // else it is on a bridge
            EXPECT_TRUE(area->stage == thing.stage && !area->isWild) << "on the land of stage " << area->stage;
        EXPECT_GE(FreeShare(place, radius), share);
    };
    // Each kind asks for its own room. Harvest needs only a fifth of its circle, because its own
    // obstacle takes up the middle; temples and pillars must have nothing free at all; ladders are
    // judged at their foot. Kinds not named here are passed over.
    for (const Land::Thing& thing : _land->Things()) {
        std::string_view word = thing.Word();
        if (word == "spawner") {
            if (!thing.text.Has("fly")) check(thing, thing.Place(), std::max(thing.text.Number("range", 1), 0.5f), 0.8f);
        } else if (word == "npc") { // one stands round them
            check(thing, thing.Place(), thing.text.Number("range"), 0.5f);
        } else if (word == "harvest") {
            check(thing, thing.Place(), 2.4f, 0.2f); // from some side
        } else if (word == "temple" || word == "pillar") {
            EXPECT_EQ(FreeShare(thing.Place(), 0.6f), 0) << "he walks through the " << word;
        } else if (word == "ladder" || word == "stairs") {
            check(thing, FootOf(thing), 1.1f, 0.9f);
        } else if (word == "point" || word == "chest" || word == "gift" || word == "pad" || word == "leap" || word == "trigger" ||
                   word == "dagger" || word == "arrow" || word == "ziva" || word == "task" || word == "worker" || word == "store")
            if (thing.text.Arg(0) != "center") check(thing, thing.Place(), 0.5f, 0.5f);
    }
}

// Her window would cover the screen of whoever passes.
TEST_F(Map, NobodysWayAtHomeCrossesZivasCircle) {
    constexpr float Circle = 0.7f + 0.5f; // hers, and the hero's
    const Vector2 ziva = _land->FindPoint("mainnpc")->Place();
    std::vector<Vector2> places{_land->FindPoint("home")->Place()};
    for (auto* house : _land->Things("building", 1)) {
        // Three units before the side it faces: yaw 0 gives (0, 3), yaw 90 gives (3, 0).
        float yaw = house->Face(0) * Deg2Rad;
        places.push_back(house->Place() + Vector2(std::sin(yaw), std::cos(yaw)) * 3);
    }
    for (auto* store : _land->Things("store", 1)) places.push_back(store->Place());
    const size_t hubs = places.size(); // one walks between all of these, and from them to the others
    for (const char* word : {"harvest", "pad", "gate", "npc", "gift"})
        for (auto* thing : _land->Things(word, 1)) places.push_back(thing->Place());
    // Starting at from + 1 takes each pair of hubs once, and each hub with all the other places;
    // those others are not paired among themselves.
    for (size_t from = 0; from < hubs; ++from)
        for (size_t to = from + 1; to < places.size(); ++to) {
            Vector2 last = places[from];
            for (const Vector3& corner : NavMesh::FindPath(OnGround(last), OnGround(places[to]))) {
                Vector2 next{corner.x, corner.z}, way = next - last;
                // How far along this leg the point nearest to her lies, held within 0 and 1. From
                // (0, 0) to (4, 0) with her at (1, 2): 4 / 16 = 0.25, so (1, 0), at a distance of
                // 2. A leg of no length gets 0 instead of a division by zero.
                float share = way.Length() > 0 ? Clamp01(Dot(ziva - last, way) / Dot(way, way)) : 0;
                EXPECT_GT(Distance(ziva, last + way * share), Circle) << last.x << " " << last.y << " to " << next.x << " " << next.y;
                last = next;
            }
        }
}

TEST_F(Map, ItsCampsKeepTheirDistance) {
    auto spawners = _land->Things("spawner");
    std::erase_if(spawners, [](auto* s) { return (s->text.Has("fly") || s->text.Has("patrol")) && !s->text.Has("lone"); });
    for (size_t i = 0; i < spawners.size(); ++i)
        for (size_t k = i + 1; k < spawners.size(); ++k) {
            auto &one = spawners[i]->text, &other = spawners[k]->text;
            // Lone wins over the other rule: 12 if either is lone, else 2.5 if either has a count
            // of 1, else 7. The 0.01 forgives rounding.
            bool isLone = one.Has("lone") || other.Has("lone"), livesInCamp = one.Number("count") == 1 || other.Number("count") == 1;
            EXPECT_GE(Distance(spawners[i]->Place(), spawners[k]->Place()), (isLone        ? 12
                                                                             : livesInCamp ? 2.5f
                                                                                           : 7) -
                                                                                0.01f)
                << one.Arg(0) << " and " << other.Arg(0);
        }
    // Here the flying and patrolling ones count too. With a range of 3 a spawner must be 7 from a
    // building's middle and 4.1 from a ladder's foot.
    for (auto* spawner : _land->Things("spawner")) // nobody fights where one pays
        for (const Land::Thing& thing : _land->Things()) {
            bool isLadder = thing.Word() == "ladder" || thing.Word() == "stairs";
            if (!isLadder && thing.Word() != "building") continue;
            EXPECT_GE(Distance(spawner->Place(), isLadder ? FootOf(thing) : thing.Place()),
                      spawner->text.Number("range", 1) + (isLadder ? 1.1f : 4))
                << spawner->text.Arg(0) << " and " << thing.text.Arg(0);
        }
    Names ways = On("walk");
    ways.merge(On("fly"));
    for (auto* spawner : _land->Things("spawner"))
        for (const char* way : {"fly", "patrol"})
            if (spawner->text.Has(way)) EXPECT_TRUE(ways.contains(spawner->text.Text(way))) << spawner->text.Arg(0);
    for (auto* walk : _land->Things("walk"))
        for (size_t i = 1; i + 1 < walk->text.args.size(); i += 2)
            EXPECT_GT(FreeShare({walk->text.Number(i), walk->text.Number(i + 1)}, 0.6f), 0) << walk->text.Arg(0) << " " << i / 2;
}

// One that ended above the water would float.
TEST_F(Map, EveryCliffOverTheSeaStandsInIt) {
    constexpr float square = 0.5f;
    // floor, not a cast: -0.3 and 0.3 would both land in square 0, while floor puts them in -1 and
    // 0.
    auto squareOf = [](Vector2 place) { return std::pair(int(std::floor(place.x / square)), int(std::floor(place.y / square))); };
    std::set<std::pair<int, int>> wet; // where boards reach below the water
    const int tiles = int(std::ceil(_land->Size() / 2 / LandFile::TileSize));
    for (int row = -tiles; row < tiles; ++row)
        for (int column = -tiles; column < tiles; ++column) {
            LandTileFile tile;
            ReadBaked(_land->Path() + "." + std::to_string(column) + "." + std::to_string(row), ".tile", tile);
            const Vector2 middle = (Vector2{float(column), float(row)} + Vector2::One / 2) * LandFile::TileSize;
            // Corners are stored in steps from the middle of their tile; times step they are
            // units, with the height at index 1.
            for (const MeshFile::Vertex& corner : tile.mesh.vertices)
                if (float(corner.position[1]) * tile.mesh.step < _land->Sea())
                    wet.insert(squareOf(middle + Vector2(corner.position[0], corner.position[2]) * tile.mesh.step));
        }
    std::map<int, int> shores;
    for (const Land::Area& area : _land->Areas())
        for (size_t i = 0; i < area.outline.size(); ++i) {
            const Vector2 corner = area.outline[i], along = (area.outline[(i + 1) % area.outline.size()] - corner).Normalized();
            // Looks 0.2 to the right of the edge, which is outside if the outline runs
            // counterclockwise. Ground there means that other land joins and there is no shore.
            if (_land->Height(corner + Vector2(along.y, -along.x) * 0.2f) > Land::Void) continue;
            ++shores[area.stage];
            auto [x, y] = squareOf(corner);
            bool isWet = false;
            // Looks at the corner's square and its eight neighbours, as the boards may stand just
            // across a border: k = 5 is the one at x + 1, y.
            for (int k = 0; k < 9; ++k) isWet |= wet.contains({x + k % 3 - 1, y + k / 3 - 1});
            EXPECT_TRUE(isWet) << "stage " << area.stage << " at " << corner.x << " " << corner.y;
        }
    for (int stage = 1; stage <= 6; ++stage) EXPECT_GT(shores[stage], 100) << stage;
}

// Trees that give no wood have a look of their own wherever he can stand beside them. Low tufts are no tall grass.
TEST_F(Map, WhatLooksLikeHarvestIsHarvest) {
    const std::vector<std::string>& models = Model::Names();
    for (std::string word : {"put", "row", "scatter"})
        for (auto* thing : _land->Things(word)) {
            // Only a put has one place whose area can tell that it is wild; rows and scatters must
            // say so themselves.
            const Land::Area* area = word == "put" ? _land->AreaAt(thing->Place()) : nullptr;
            if (thing->text.Has("wild") || (area && area->isWild)) continue;
            std::istringstream names{std::string(thing->text.Arg(0))};
            // A model counts as harvest if there is another of its name with _hp behind it; of
            // these only grass may stand as mere decoration.
            for (std::string name; std::getline(names, name, ',');)
                if (std::ranges::count(models, name + "_hp"))
                    EXPECT_EQ(name, "grass") << "line " << thing->text.line << " of stage " << thing->stage;
        }
}

TEST_F(Map, NothingStandsInAnotherThing) {
    auto& blocks = _land->Blocks();
    // A box has radius 0 and is taken as a circle of a little under half its longer side: 2.2 long
    // reaches 1. Two round ones of radius 1 may then come as near as 1.72.
    auto reach = [](const Land::Block& block) { return block.radius > 0 ? block.radius : std::max(block.size.x, block.size.y) / 2.2f; };
    for (size_t i = 0; i < blocks.size(); ++i) {
        EXPECT_GT(_land->Height(blocks[i].at), Land::Void) << "in the water: " << blocks[i].at.x << " " << blocks[i].at.y;
        for (size_t k = i + 1; k < blocks.size(); ++k)
            if (blocks[i].radius > 0 || blocks[k].radius > 0) // fences join
                EXPECT_GE(Distance(blocks[i].at, blocks[k].at), (reach(blocks[i]) + reach(blocks[k])) * 0.86f)
                    << blocks[i].at.x << " " << blocks[i].at.y;
    }
}

TEST_F(Map, NothingStandsInItsRoads) {
    for (auto* road : _land->Things("path")) {
        Outline middle;
        const std::vector<float> points = road->text.Numbers("pts");
        for (size_t i = 0; i + 1 < points.size(); i += 2) middle.push_back({points[i], points[i + 1]});
        // At the width of 1.6 taken by default, a block must stay 0.4 off the middle line beyond
        // its own radius, so it may reach into the outer half of the road.
        for (Vector2 place : SmoothOpen(middle, 12))
            for (const Land::Block& block : _land->Blocks())
                EXPECT_GE(Distance(place, block.at), block.radius + road->text.Number("width", 1.6f) / 4)
                    << block.at.x << " " << block.at.y << " in the road of line " << road->text.line << " of stage " << road->stage;
    }
}

TEST_F(Map, IsWalkedInTheTimeThatItsStagesAreWorth) {
    auto point = [&](const char* name) { return _land->FindPoint(name)->Place(); };
    auto gate = [&](int stage) {
        // The gate to a stage stands on the land before it. It must exist, since the result is
        // used without a look at the end.
        auto gates = _land->Things("gate", stage - 1);
        return (*std::ranges::find_if(gates, [&](auto* gate) { return gate->text.Number(0) == float(stage); }))->Place();
    };
    EXPECT_LT(Seconds(point("start"), point("home")), 6);
    // At 5 units a second, 17 to 23 seconds are a way of 85 to 115 units.
    EXPECT_NEAR(Seconds(point("home"), gate(2)), 20, 3);
    for (int stage : {2, 5}) EXPECT_NEAR(Seconds(gate(stage), gate(stage + 1)), 18, 6) << stage; // the others have a ladder on their way
}

TEST_F(Map, GrowsFromStageToStageAndIsNowhereEmpty) {
    std::vector<Vector2> sights;
    for (const char* word : {"spawner", "chest", "gift", "npc", "dagger", "arrow", "ziva", "worker", "store", "ladder", "stairs",
                             "building", "harvest", "temple", "pillar"})
        for (auto* thing : _land->Things(word)) sights.push_back(thing->Place());
    for (auto& block : _land->Blocks()) // landmarks
        if (std::max(block.radius, block.size.x / 2) > 1.2f) sights.push_back(block.at);

    std::map<int, float> sizes; // square units to walk on
    std::map<int, std::pair<float, Vector2>> farthest;
    int cutOff = 0;
    float half = _land->Size() / 2;
    for (float x = -half; x < half; ++x)
        for (float y = -half; y < half; ++y) {
            const Land::Area* area = _land->AreaAt({x, y});
            if (!area || area->isWild || !IsFree({x, y})) continue;
            ++sizes[area->stage];
            if (int(x) % 4 || int(y) % 4) continue;
            // The nearest four as the crow flies are brought to the front, since the nearest of
            // all may be cut off or a long way round. Sights change their order here, which
            // nothing relies on; there must be at least four.
            std::ranges::partial_sort(sights, sights.begin() + 4, {}, [&](Vector2 sight) { return Distance(sight, {x, y}); });
            float seconds = 1e9f;
            for (int i = 0; i < 4; ++i) seconds = std::min(seconds, Seconds({x, y}, sights[size_t(i)], 4.5f));
            // No way to any of the four. Counted apart, for 1e9 would otherwise be the farthest of
            // its stage.
            if (seconds == 1e9f) {
                ++cutOff;
                continue;
            }
            farthest[area->stage] = std::max(farthest[area->stage], {seconds, {x, y}}, [](auto& a, auto& b) { return a.first < b.first; });
        }
    for (int stage = 1; stage <= 6; ++stage) {
        // A land may be a little under 1 percent smaller than the last: after 1000, 991 passes and
        // 990 does not.
        if (stage > 1) EXPECT_GT(sizes[stage], sizes[stage - 1] * 0.99f) << stage;
        auto& [seconds, place] = farthest[stage];
        EXPECT_LT(seconds, 12) << "to the next thing of interest from " << place.x << " " << place.y;
    }
    EXPECT_LE(cutOff, 2) << "land to walk on that nobody reaches; crumbs at the edge do no harm";
}
