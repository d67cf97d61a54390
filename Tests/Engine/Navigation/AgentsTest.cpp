/*
 * Bakes a navigation mesh from a small made-up yard and sends agents over it, to check paths,
 * halts, obstacles, steps by hand, leaps and crowding. Yard describes the ground; the fixture puts
 * the baked mesh to use before each test and shuts down after it. A destination only takes effect
 * in RunFrame, so tests set a goal, run frames and then read the agent's place. Ground is given in
 * Vector2, whose y is the z of the world.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Random.h"
#include "Engine/Navigation/NavAgent.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Navigation/NavMeshBuilder.h"
#include <gtest/gtest.h>

using namespace Engine;

// Two floors, the upper one 1.1 higher, joined by a ramp in the middle; a wall with a gate cuts the lower one, a tree stands beside it.
//
//   z 20  +----------------+  height 1.1
//     10  +----[ramp]------+
//         |      tree      |
//      0  |=====[gate]=====|  height 0
//    -10  +----------------+
//        -10               10 x
static NavGround Yard() {
    NavGround ground;
    // The box reaches 2 beyond the floor on every side, so the outer edges lie within it.
    ground.low = {-12, -12}, ground.high = {12, 22};
    ground.height = [](Vector2 at) {
        if (std::abs(at.x) > 10 || at.y < -10 || at.y > 20) return NavGround::None;
        if (at.y > 10) return 1.1f;
        // The ramp climbs from 0 at y 8 to 1.1 at y 10, where it meets the upper floor; halfway,
        // at 9, it is 0.55. Beside it the ground stays at 0 up to the cliff.
        return std::abs(at.x) < 2 && at.y > 8 ? (at.y - 8) / 2 * 1.1f : 0.f;
    };
    // Each wall is 8 wide, so they cover x from -10 to -2 and from 2 to 10. The gap of 4 between
    // them is the gate.
    ground.solids = {{{-6, 0}, 0, {8, 1}}, {{6, 0}, 0, {8, 1}}};
    // These spots are open ground until a NavObstacle stands on them: the gate, and a round one of
    // radius 0.8 for the tree.
    ground.places = {{{0, 0}, 0, {4, 1}}, {{5, 5}, 0.8f}};
    return ground;
}

class AgentsTest : public testing::Test {
protected:
    void SetUp() override {
        Time::UseFixedFrames(1 / 60.f);
        // Static, so the first test bakes the yard and the others use the same string.
        static const std::string yard = BuildNavMesh(Yard());
        ASSERT_TRUE(NavMesh::Use(yard));
        RunFrame();
    }
    void TearDown() override {
        Shutdown();
        EXPECT_EQ(Object::LivingCount(), 0u);
    }
    static NavAgent* Agent(Vector3 at, float speed = 5) {
        SceneObject* object = SceneObject::Create("agent");
        // Placed before the agent is added, so that it begins here and needn't make a leap later.
        object->SetPosition(at);
        auto* agent = object->AddComponent<NavAgent>();
        agent->SetSpeed(speed);
        return agent;
    }
    // Runs at least one frame, even for an agent that has arrived, and gives up after most frames;
    // a result of 2000 can mean that it never got there.
    static int FramesUntilArrival(NavAgent* agent, int most = 2000) {
        int frames = 0;
        do RunFrame();
        while (++frames < most && !agent->HasArrived());
        return frames;
    }
    static Vector3 Place(const Component* component) { return component->GetObject()->Position(); }
};

TEST_F(AgentsTest, ArrivesAfterAPendingPathAndThenStands) {
    NavAgent* agent = Agent({-5, 0, -5});
    // An agent without a goal counts as arrived. Once a goal is set it must not, even while the
    // path is pending, or waiting loops would end at once.
    EXPECT_TRUE(agent->HasArrived());
    agent->SetDestination({5, 0, -5});
    EXPECT_TRUE(agent->IsPathPending());
    EXPECT_FALSE(agent->HasArrived());
    RunFrame();
    EXPECT_TRUE(agent->HasPath() && !agent->IsPathPending());
    EXPECT_NEAR(agent->Velocity().x, 5, 0.01);
    // There is no slow start: the first frame already covers 5 / 60, about 0.083.
    EXPECT_NEAR(agent->RemainingDistance(), 10 - 5 / 60.f, 0.01);
    // 10 at speed 5 takes 2 seconds or 120 frames, and one of them has been run.
    EXPECT_NEAR(FramesUntilArrival(agent), 119, 2);
    EXPECT_NEAR(Distance(Place(agent), {5, 0, -5}), 0, 0.03);
    EXPECT_FALSE(agent->HasPath());
    EXPECT_EQ(agent->Velocity(), Vector3::Zero);
    EXPECT_EQ(agent->Destination(), Place(agent));
}

TEST_F(AgentsTest, HaltsAtSpeedZeroAndWhenStopped) {
    NavAgent* agent = Agent({-5, 0, -5});
    agent->SetDestination({5, 0, -5});
    RunFrame();
    // First stopped at full speed, then released at speed 0: either alone must halt the agent, and
    // neither may cost it its path.
    for (bool isStopped : {true, false}) {
        agent->SetStopped(isStopped);
        agent->SetSpeed(isStopped ? 5 : 0);
        Vector3 place = Place(agent);
        RunFrame();
        EXPECT_EQ(Place(agent), place);
        EXPECT_EQ(agent->Velocity(), Vector3::Zero);
        EXPECT_TRUE(agent->HasPath());
    }
    agent->SetSpeed(5);
    FramesUntilArrival(agent);
    EXPECT_NEAR(Place(agent).x, 5, 0.03);
}

TEST_F(AgentsTest, GoesRoundWallsUpTheRampAndThroughOpenPlacesOnly) {
    NavAgent* agent = Agent({5, 0, -5});
    SceneObject* gate = SceneObject::Create("gate");
    gate->AddComponent<NavObstacle>();
    agent->SetDestination({5, 1.1f, 15});
    FramesUntilArrival(agent);
    // The gate begins at z -0.5 and the mesh keeps about 0.4 away from edges, which gives -0.9.
    EXPECT_NEAR(Place(agent).z, -0.9f, 0.25f); // as near as the closed gate lets it

    gate->SetActive(false);
    // Arriving before the gate ended the old path, so opening it isn't enough: the goal has to be
    // set again.
    agent->SetDestination({5, 1.1f, 15});
    float steepest = 0;
    for (int frame = 0; frame < 1000 && (frame == 0 || !agent->HasArrived()); ++frame) {
        Vector3 last = Place(agent);
        RunFrame();
        steepest = std::max(steepest, std::abs(Place(agent).y - last.y));
    }
    EXPECT_NEAR(Distance(Place(agent), {5, 1.1f, 15}), 0, 0.06);
    // On the ramp a frame climbs about 5 / 60 * 0.55 = 0.046; over the cliff it would be 1.1 at
    // once.
    EXPECT_LT(steepest, 0.12); // on the ramp, not up the cliff

    SceneObject* tree = SceneObject::Create("tree");
    tree->SetPosition({5, 0, 5});
    auto* obstacle = tree->AddComponent<NavObstacle>();
    Vector3 found;
    EXPECT_TRUE(NavMesh::FindNearest({5, 1, 5}, 2, found));
    EXPECT_GT(Distance(found, {5, 0, 5}), 0.9);
    // Switching off the component is enough to open the spot again; the tree itself stays.
    obstacle->SetEnabled(false);
    EXPECT_TRUE(NavMesh::FindNearest({5, 1, 5}, 2, found));
    EXPECT_NEAR(Distance(found, {5, 0, 5}), 0, 0.01);
}

TEST_F(AgentsTest, StepsByHandSlideAlongEdges) {
    NavAgent* hero = Agent({-5, 0, -8});
    for (int i = 0; i < 60; ++i) hero->Move({0.05f, 0, -0.05f});
    // 60 steps of 0.05 make 3, so x goes from -5 to -2 in full. z would reach -11 but is held at
    // the edge, -10 less the 0.4.
    EXPECT_NEAR(Place(hero).x, -2, 0.1);
    EXPECT_NEAR(Place(hero).z, -9.6, 0.21);
    EXPECT_FALSE(hero->HasPath());
    Vector3 found;
    // The point lies more than 4 from the mesh, outside the radius of 2; the search for an edge
    // has no such limit.
    EXPECT_FALSE(NavMesh::FindNearest({0, 1, -14}, 2, found));
    EXPECT_TRUE(NavMesh::FindClosestEdge({0, 1, -14}, found));
    EXPECT_NEAR(found.z, -9.6, 0.21);
}

TEST_F(AgentsTest, GoesAlongWhenItsObjectIsPlacedElsewhere) {
    NavAgent* agent = Agent({-5, 0, -5});
    agent->SetDestination({-5, 0, 5});
    RunFrame();
    agent->GetObject()->SetPosition({5, 1, 14}); // a leap: not pulled back, and on from there
    RunFrame();
    EXPECT_GT(Place(agent).z, 10);
    EXPECT_TRUE(agent->HasPath());

    agent->SetEnabled(false); // placed by hand beyond the edge
    agent->GetObject()->SetPosition({14, 0, -5});
    // While the agent is off it leaves its object alone, even beyond the floor.
    RunFrame();
    EXPECT_EQ(Place(agent), Vector3(14, 0, -5));
    agent->SetDestination({5, 0, -5});
    // The goal set while it was off is not taken up. On being enabled the agent is put on the
    // nearest piece of mesh, 0.4 inside the edge at x 10.
    agent->SetEnabled(true);
    EXPECT_TRUE(agent->HasArrived());
    EXPECT_TRUE(agent->IsOnMesh());
    EXPECT_NEAR(Place(agent).x, 9.6, 0.21);

    for (float height : {0.f, 2.5f}) { // never below the ground, but in the air if he is thrown there
        agent->SetEnabled(false);
        agent->GetObject()->SetPosition({5, height, 14});
        agent->SetEnabled(true);
        EXPECT_NEAR(Place(agent).y, std::max(height, 1.1f), 0.05);
    }
    // A step of no length is enough to bring him down from 2.5 to the floor at 1.1.
    agent->Move({});
    EXPECT_NEAR(Place(agent).y, 1.1, 0.05);
}

TEST_F(AgentsTest, ChasersSurroundTheirTargetWithoutStandingInEachOther) {
    NavAgent* hero = Agent({0, 0, -5});
    std::vector<NavAgent*> chasers;
    // A fixed seed, so that each run starts from the same places.
    Random::SetSeed(3);
    for (int i = 0; i < 8; ++i) chasers.push_back(Agent({-8 + Random::Value(), 0, -8 + 0.8f * float(i)}, 4));
    auto isNear = [&](NavAgent* chaser) { return Distance(Place(chaser), Place(hero)) < 1.3f; };
    for (int frame = 0; frame < 600; ++frame) {
        for (NavAgent* chaser : chasers) {
            // Goals are set anew every frame as in a real chase; whoever is near enough drops his
            // path and stands.
            if (isNear(chaser))
                chaser->ResetPath();
            else
                chaser->SetDestination(Place(hero));
        }
        RunFrame();
    }
    for (NavAgent* a : chasers) {
        EXPECT_LT(Distance(Place(a), Place(hero)), 2.3f);
        for (NavAgent* b : chasers)
            if (a != b) EXPECT_GT(Distance(Place(a), Place(b)), 0.5f);
    }
    // Six of the eight must be within 1.3; the rest may stand in a second row, but within 2.3.
    EXPECT_GE(std::count_if(chasers.begin(), chasers.end(), isNear), 6);
}
