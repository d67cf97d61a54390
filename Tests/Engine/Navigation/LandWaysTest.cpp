/*
 * Holds a real land against its navigation mesh and its colliders: whether its places can be
 * reached on foot, whether closed gates bar the way, and whether rays meet floors, blocks and
 * cliffs. The fixture loads land and mesh by the same name, so both data files have to be there
 * and fit each other. The land says where things are; On lifts those flat places into space, and
 * Missing asks the mesh how near one can walk to them.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Land.h"
#include <gtest/gtest.h>

using namespace Engine;

class LandWaysTest : public testing::Test {
protected:
    void SetUp() override {
        Time::UseFixedFrames(1 / 60.f);
        land = Land::Load("DivadaVadad");
        ASSERT_TRUE(land);
        ASSERT_TRUE(NavMesh::Load("World/DivadaVadad"));
    }
    void TearDown() override { Shutdown(); }
    // The y of the flat place becomes z, and ground below 0 counts as 0.
    Vector3 On(Vector2 place) const { return {place.x, std::max(0.f, land->Height(place)), place.y}; }
    // How far from a place the ways end that begin at one of these.
    float Missing(const std::vector<Vector3>& starts, Vector3 place) const {
        // Stays at 999 if no start has a path, far above the limits of 1 and 3 used below. A path
        // may end short of its goal, so what counts is the gap left at its end, with height
        // ignored.
        float least = 999;
        for (const Vector3& start : starts)
            if (auto way = NavMesh::FindPath(start, place); !way.empty()) least = std::min(least, (way.back() - place).Flat().Length());
        return least;
    }
    Land* land = nullptr;
};

TEST_F(LandWaysTest, EveryPlaceIsReachedOnFootOrByAPad) {
    std::vector<Vector3> starts{On(land->FindPoint("start")->Place())};
    // A pad may be listed before the one that leads to it. Each round opens at least one more link
    // of such a chain, so three rounds follow it even against the order of the list.
    for (int round = 0; round < 3; ++round)
        for (const Land::Thing& thing : land->Things()) {
            // A pad names its far end under "to"; a ladder has it in its arguments 4 and 5.
            Vector2 to{thing.text.Number("to", 0, 0), thing.text.Number("to", 0, 1)};
            if (thing.Word() == "ladder") to = {thing.text.Number(4), thing.text.Number(5)};
            if (thing.Word() != "pad" && thing.Word() != "ladder") continue;
            // The far end becomes a new start only if the near end can be reached and the far end
            // can't yet, which also keeps repeated rounds from adding it twice.
            if (Missing(starts, On(thing.Place())) < 1 && Missing(starts, On(to)) > 1) starts.push_back(On(to));
        }
    for (std::string_view word : {"spawner", "harvest", "building", "chest", "gift", "npc", "task", "worker", "dagger", "point", "trigger"})
        for (const Land::Thing* thing : land->Things(word))
            EXPECT_LT(Missing(starts, On(thing->Place())), 3) << word << " " << thing->text.Arg(0) << " of stage " << thing->stage;
}

TEST_F(LandWaysTest, ClosedGatesKeepTheNextLandApart) {
    Vector3 home = On(land->FindPoint("start")->Place());
    std::vector<SceneObject*> gates;
    for (const Land::Thing* thing : land->Things("gate")) {
        gates.push_back(SceneObject::Create("gate"));
        gates.back()->SetPosition(On(thing->Place()));
        gates.back()->AddComponent<NavObstacle>();
    }
    // Walks from home alone, without pads or ladders, to the first spawner of the stage; there has
    // to be one, as front() needs it.
    auto reach = [&](int stage) { return Missing({home}, On(land->Things("spawner", stage).front()->Place())) < 3; };
    EXPECT_TRUE(reach(1));
    EXPECT_FALSE(reach(2));
    // Inactive obstacles give their ground free again, so the same search now gets through.
    for (SceneObject* gate : gates) gate->SetActive(false);
    EXPECT_TRUE(reach(2));
    EXPECT_TRUE(reach(3));
    EXPECT_FALSE(reach(4)); // a ladder lies between
}

TEST_F(LandWaysTest, RaysMeetFloorsCliffsAndTrees) {
    SceneObject* object = SceneObject::Create("land");
    object->AddComponent<LandRenderer>()->SetLand("DivadaVadad");
    object->AddComponent<LandCollider>();
    // The rays below ask for this layer alone and would miss the land without it.
    object->SetLayer(Layers::Find("Ground"));
    RunFrame();
    uint32_t ground = Layers::Mask("Ground");
    RayHit hit;
    Vector3 temple = On(land->FindPoint("home")->Place());
    ASSERT_TRUE(Physics::Raycast(temple + Vector3(0, 2, 0), {0, -1, 0}, 20, ground, &hit));
    EXPECT_NEAR(hit.point.y, temple.y, 0.01);
    // The ray starts 2 above the floor, so a length of 1.5 ends half a unit short of it.
    EXPECT_FALSE(Physics::Raycast(temple + Vector3(0, 2, 0), {0, -1, 0}, 1.5f, ground));

    const Land::Block& block = land->Blocks().front(); // whatever it is, one can't go through
    // Starts 6 before the middle of the block and is 6 long, so a hit means that something stands
    // in front of the middle.
    Vector3 before = On(block.at) + Vector3(-6, 0.5f, 0);
    ASSERT_TRUE(Physics::Raycast(before, {1, 0, 0}, 6, ground, &hit));
    EXPECT_LT(hit.distance, 6);

    int cliffs = 0; // from the sea on towards every terrace
    for (const Land::Area& area : land->Areas())
        if (area.height > 0.5f) {
            Vector2 edge = area.outline[0];
            for (Vector2 way : {Vector2{1, 0}, Vector2{-1, 0}, Vector2{0, 1}, Vector2{0, -1}}) {
                Vector2 outside = edge - way * 2;
                // Goes on only where the way leads from ground at least 0.6 lower up onto the
                // terrace; other directions have no cliff to meet.
                if (land->Height(outside) > area.height - 0.6f || land->Height(edge + way) < area.height) continue;
                ++cliffs;
                // 0.3 below the top is still at least 0.3 above the ground outside, so the ray can
                // only meet the cliff. It runs from 2 before the edge to 2 behind it.
                EXPECT_TRUE(Physics::Raycast({outside.x, area.height - 0.3f, outside.y}, {way.x, 0, way.y}, 4, ground, &hit));
            }
        }
    // Without this the test would pass even if the conditions above skipped every edge.
    EXPECT_GT(cliffs, 10);
}
