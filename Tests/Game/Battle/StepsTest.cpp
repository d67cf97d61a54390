/*
 * placeholder
 */
#include "Game/Battle/Steps.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Navigation/NavAgent.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Rendering/Land.h"
#include "Tests/Game/Rules.h"

using namespace Vantrel;

class StepsOnTheLand : public Rules {
protected:
    // The base is set up first. Land and mesh must both be loaded before the obstacles are placed,
    // since their height is read from the land.
    void SetUp() override {
        Rules::SetUp();
        land = Land::Load("DivadaVadad");
        ASSERT_TRUE(land && NavMesh::Load("World/DivadaVadad"));
        for (const char* word : {"building", "harvest"})
            for (auto* thing : land->Things(word)) {
                SceneObject* object = SceneObject::Create(word);
                object->SetPosition(OnGround(thing->Place()));
                object->AddComponent<NavObstacle>();
            }
    }
    // The y of a place on the map is the z of the world. The world's y is the height of the land
    // there.
    Vector3 OnGround(Vector2 place) const { return {place.x, land->Height(place), place.y}; }

    // A place before him that he could reach in a second.
    static bool GoesOn(const Vector3& from, const Vector3& ahead) {
        // Tries the point 2.5 units ahead first and then points 1 and 2 units to either side of
        // it, at right angles to the direction.
        for (float side : {0.f, 1.f, -1.f, 2.f, -2.f}) {
            Vector3 to, last = from;
            if (!NavMesh::FindNearest(from + ahead * 2.5f + Vector3(ahead.z, 0, -ahead.x) * side, 0.4f, to)) continue;
            float length = 0;
            // Sums the legs of the path: the exchange hands out the previous corner and keeps this
            // one for the next leg.
            for (const Vector3& corner : NavMesh::FindPath(from, to)) length += Distance(std::exchange(last, corner), corner);
            // The path has to end at the point and be shorter than 5 units. An empty path leaves
            // last at the start, some 2 units from the point, and so doesn't count.
            if (Distance(last, to) < 0.1f && length < 5) return true;
        }
        return false;
    }
    Ref<Land> land;
};

// In all lands, from everywhere in eight directions: where he stands still there is nothing to go on to.
TEST_F(StepsOnTheLand, ASteadyThumbIsStoppedByNothingThatOneCanWalkRound) {
    constexpr float step = 0.1f, grid = 5;
    auto* agent = SceneObject::Create("hero")->AddComponent<NavAgent>();
    int walks = 0, stops = 0;
    for (float x = -land->Size() / 2; x < land->Size() / 2; x += grid)
        for (float z = -land->Size() / 2; z < land->Size() / 2; z += grid)
            for (int angle = 10; angle < 360; angle += 45) {
                const Land::Area* area = land->AreaAt({x, z});
                Vector3 place, ahead = Quaternion::Euler(0, float(angle), 0) * Vector3::Forward;
                if (!area || area->isWild || !NavMesh::FindNearest(OnGround({x, z}), 0.5f, place)) continue;
                // One agent serves for all walks. It is switched off while it is set down
                // elsewhere and then on again, so that it starts from the new place.
                agent->SetEnabled(false);
                agent->GetObject()->SetPosition(place);
                agent->SetEnabled(true);
                Steps steps;
                float pace = 1; // as a share of what he could walk, over the last steps
                // A running average, so a short hitch doesn't end the walk. Standing still
                // multiplies it by 0.92 at each step, and from 1 it takes 13 steps to fall below
                // 0.35.
                for (int i = 0; i < 100 && pace > 0.35f; ++i) {
                    steps.Take(*agent, ahead, step);
                    Vector3 now = agent->GetObject()->Position();
                    pace = Lerp(pace, Distance(std::exchange(place, now), now) / step, 0.08f);
                }
                ++walks;
                if (pace > 0.35f) continue;
                ++stops;
                // By now place is where he came to rest, because the exchange above moves it along
                // at every step.
                EXPECT_FALSE(GoesOn(place, ahead))
                    << "stands at " << place.x << " " << place.z << ", on his way to " << angle << " degrees";
            }
    // Both counts guard against a test that passes because hardly any walk was tried or none ever
    // stopped.
    EXPECT_GT(walks, 9000);
    EXPECT_GT(stops, walks / 20); // at shores and walls
}

TEST_F(StepsOnTheLand, OutOfTheCornerBesideAFlightOfStepsHeGoesUp) {
    auto* agent = SceneObject::Create("hero")->AddComponent<NavAgent>();
    Vector3 corner;
    ASSERT_TRUE(NavMesh::FindNearest({2.5f, 0, 15.7f}, 0.3f, corner));
    agent->SetEnabled(false);
    agent->GetObject()->SetPosition(corner);
    agent->SetEnabled(true);
    Steps steps;
    // Enough steps for 12 units, slanting towards the stairs. He has to slide out of the corner
    // and gain more than 0.9 in height.
    for (int i = 0; i < 120; ++i) steps.Take(*agent, Vector3(-0.4f, 0, 0.9f).Normalized(), 0.1f);
    EXPECT_GT(agent->GetObject()->Position().y, corner.y + 0.9f);
}

// A stump grew before the fence's end, and who came along the fence hung between both.
TEST_F(StepsOnTheLand, RoundTheEndOfAFenceOneCanWalk) {
    auto* agent = SceneObject::Create("hero")->AddComponent<NavAgent>();
    for (float x : {5.5f, 6.5f, 7.5f}) {
        Vector3 lawn;
        ASSERT_TRUE(NavMesh::FindNearest(OnGround({x, -23}), 0.3f, lawn));
        agent->SetEnabled(false);
        agent->GetObject()->SetPosition(lawn);
        agent->SetEnabled(true);
        Steps steps;
        // He is steered straight along negative z from about -23 and has 12 units of steps for the
        // 6 that he must gain, which leaves some for the way round.
        for (int i = 0; i < 120; ++i) steps.Take(*agent, Vector3(0, 0, -1), 0.1f);
        EXPECT_LT(agent->GetObject()->Position().z, -29) << "from " << x;
    }
}

// With every other tree felled there are places from which two ways are as long.
TEST_F(StepsOnTheLand, HeTurnsBackOnNoWay) {
    constexpr float step = 0.15f;
    int number = 0;
    // Switches off the first obstacle, the third and so on, buildings as well as harvest spots.
    for (Component* tree : TypeOf<NavObstacle>().living) tree->SetEnabled(number++ % 2);
    auto* agent = SceneObject::Create("hero")->AddComponent<NavAgent>();
    const std::pair<Vector2, Vector2> ways[] = {
        {{-95, 57}, {-82, 43}}, {{-96, 58}, {-77, 38}},   {{-86, -46}, {-77, -63}},
        {{-47, 47}, {-26, 43}}, {{62, -109}, {48, -105}}, {{-76, -44}, {-73, -64}},
    };
    for (auto& [from, to] : ways) {
        Vector3 place, goal;
        ASSERT_TRUE(NavMesh::FindNearest(OnGround(from), 0.5f, place) && NavMesh::FindNearest(OnGround(to), 0.5f, goal));
        agent->SetEnabled(false);
        agent->GetObject()->SetPosition(place);
        agent->SetEnabled(true);
        // Allows twice the straight distance. From {-95, 57} to {-82, 43} that is about 19 units,
        // so some 250 steps. Who turns back and forth between two ways uses them up, and 0 steps
        // left means that he didn't arrive.
        int steps = int(2 * Distance(place, goal) / step);
        while (steps > 0 && !agent->Follow(goal, step)) --steps;
        EXPECT_GT(steps, 0) << "stands at " << agent->GetObject()->Position().x << " " << agent->GetObject()->Position().z;
    }
}
