/*
 * Runs a small world for thousands of frames of uneven length and checks after each one that
 * contacts, clip events and heights are right. Walk builds the ground, a hero, his chasers and the
 * pads from one seed, then moves the hero at random while the others pursue him. What the engine
 * reports is compared with values worked out here by plain geometry and arithmetic. Walk boils the
 * final positions down to one number, by which the test compares whole runs.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Clips.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Navigation/NavAgent.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Navigation/NavMeshBuilder.h"
#include "Engine/Physics/Physics.h"
#include <gtest/gtest.h>
#include <set>

using namespace Engine;

namespace {
// Wanders about at random, notes the pads on which it stands, and counts its steps.
class Wanderer : public Component, public IClipListener {
public:
    std::set<const Collider*> pads;
    int steps = 0;
    // A pad may not begin twice without an end between, nor end without having begun; the set's
    // own answers tell.
    void OnContactBegin(Collider* pad) override { EXPECT_TRUE(pads.insert(pad).second); }
    void OnContactEnd(Collider* pad) override { EXPECT_EQ(pads.erase(pad), 1u); }
    void OnClipEvent(const ClipEvent&) override { ++steps; }
};
} // namespace

// The ramp climbs from 0 to 1.1 between y 6 and y 8, so its middle at y 7 lies at 0.55. Elsewhere
// the terrace's edge is a sheer step.
static float Height(Vector2 at) { // an island with a terrace, a ramp and a pond
    if (at.Length() > 25 || Distance(at, {-8, -8}) < 4) return NavGround::None;
    if (at.y > 8) return 1.1f;
    return std::abs(at.x) < 1.5f && at.y > 6 ? (at.y - 6) / 2 * 1.1f : 0.f;
}

// The layer's name also names the object. Layers::Read must have run before, since the layer is
// looked up here.
static NavAgent* Walker(const char* layer, Vector3 at, float speed) {
    SceneObject* object = SceneObject::Create(layer);
    object->SetPosition(at);
    object->SetLayer(Layers::Find(layer));
    object->AddComponent<SphereCollider>()->SetRadius(0.4f);
    auto* agent = object->AddComponent<NavAgent>();
    agent->SetSpeed(speed);
    return agent;
}

// Tells where everybody ended, so that two runs can be compared.
static double Walk(uint64_t seed) {
    Time::UseFixedFrames(1 / 60.f);
    Random::SetSeed(seed);
    Layers::Read("Default\nPlayer meets Place\nEnemy\nPlace");
    // Two events in a loop of 0.37 seconds: the count of steps below relies on both numbers.
    StateTable::Read("set a\nclip Walk .37 loop ; event 0 Step ; event .2 Step\nanimator walker ; from a ; layer 0 ; state Walk");
    NavGround ground;
    ground.low = {-26, -26}, ground.high = {26, 26};
    ground.height = Height;
    ground.solids = {{{-1.5f, 7}, 0, {0.2f, 2.4f}}, {{1.5f, 7}, 0, {0.2f, 2.4f}}}; // the ramp's rails
    for (int i = 0; i < 12; ++i)
        ground.solids.push_back({{Random::Range(-20.f, 20.f), Random::Range(-20.f, 5.f)}, Random::Range(0.3f, 1.5f)});
    EXPECT_TRUE(NavMesh::Use(BuildNavMesh(ground)));

    NavAgent* hero = Walker("Player", {0, 0, 0}, 5);
    auto* wanderer = hero->GetObject()->AddComponent<Wanderer>();
    hero->GetObject()->AddComponent<Animator>()->SetController("walker");
    std::vector<NavAgent*> everybody{hero};
    for (int i = 0; i < 20; ++i) everybody.push_back(Walker("Enemy", {Random::Range(-15.f, 15.f), 0, Random::Range(-15.f, 5.f)}, 3));
    std::vector<SphereCollider*> pads;
    for (int i = 0; i < 30; ++i) {
        SceneObject* pad = SceneObject::Create("pad");
        Vector2 at{Random::Range(-18.f, 18.f), Random::Range(-18.f, 18.f)};
        // Height may be None here, in the pond or off the island; max keeps each pad at 0 or
        // above.
        pad->SetPosition({at.x, std::max(0.f, Height(at)), at.y});
        pad->SetLayer(Layers::Find("Place"));
        pads.push_back(pad->AddComponent<SphereCollider>());
    }

    float heading = 0;
    double walked = 0;
    // Stops at the first failure, which would otherwise repeat itself for thousands of frames.
    for (int step = 0; step < 10'000 && !testing::Test::HasFailure(); ++step) {
        // A long frame can outlast the whole clip of 0.37 seconds, and no event may get lost in
        // it.
        float seconds = Random::Range(0, 20) ? 1 / 60.f : Random::Range(0.02f, 0.6f); // now and then a frame takes long
        Time::UseFixedFrames(seconds);
        heading += Random::Range(-0.5f, 0.5f);
        hero->Move(Vector3(std::sin(heading), 0, std::cos(heading)) * 5 * seconds);
        if (Random::Range(0, 500) == 0)
            hero->GetObject()->SetPosition({Random::Range(-20.f, 20.f), 0, Random::Range(-20.f, 20.f)}); // a portal
        for (NavAgent* chaser : everybody)
            if (chaser != hero) chaser->SetDestination(hero->GetObject()->Position());
        // Worked out after the hero has moved and before the frame runs, so that the frame's
        // contacts are held against the place where he stands now. 0.9 is his radius of 0.4 plus
        // 0.5 for a pad.
        std::set<const Collider*> under;
        for (SphereCollider* pad : pads)
            if (Distance(pad->GetObject()->Position(), hero->GetObject()->Position()) <= 0.9f) under.insert(pad);
        RunFrame();
        walked += seconds;
        EXPECT_EQ(wanderer->pads, under) << "in step " << step;
        // Two steps in each 0.37 seconds: after 3.7 seconds there should be 20, give or take 2.
        EXPECT_NEAR(wanderer->steps, walked / 0.37 * 2, 2) << "in step " << step;
        // The portal sets him down at height 0 even on the terrace, so heights are checked only
        // after the frame and this empty move.
        hero->Move({});
        for (NavAgent* agent : everybody) {
            Vector3 at = agent->GetObject()->Position();
            EXPECT_NEAR(at.y, Height({at.x, at.z}), 0.1f) << agent->Name() << " at " << at.x << " " << at.z << " in step " << step;
        }
    }
    double places = 0;
    // The factor makes the order count: two walkers who swapped places would change the sum.
    for (NavAgent* agent : everybody) places = places * 1.7 + agent->GetObject()->Position().x + agent->GetObject()->Position().z;
    Shutdown();
    return places;
}

TEST(WalkersTest, TenThousandRandomStepsStayOnTheGroundAndMissNothing) {
    double first = Walk(1);
    EXPECT_EQ(Walk(1), first);
    // Without a difference between seeds, the equality above would prove nothing.
    EXPECT_NE(Walk(2), first);
}
