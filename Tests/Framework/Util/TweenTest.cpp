/*
 * Runs tweens in fixed quarter-second frames and compares what they write with traced values.
 * Position, scale, colour, rotation and hand-written tweens are covered, along with looping,
 * stopping and the loss of the target. Note appends values to seen as whole tenths, so a course
 * over several frames becomes one string.
 */
#include "Engine/Core/Frame.h"
#include "Framework/Util/Animation/TweenUtil.h"
#include "Tests/Expect.h"
#include <gtest/gtest.h>

using namespace Engine;
using namespace Quorvel;

class TweenTest : public testing::Test {
protected:
    void SetUp() override { Time::UseFixedFrames(0.25f); }
    SceneObject* object = SceneObject::Create("card");
    std::string seen;
    void Note(float value) { seen += std::to_string(int(std::lround(value * 10))) + " "; }
};

TEST_F(TweenTest, GoesThereAndMaybeBack) {
    struct Case {
        bool isLoop, isYoyo;
        double duration, beginsIn;
        const char* seen; // tenths, at once and then every quarter of a second
        bool isRunning;
    } cases[] = {
        {false, false, 1, 0, "0 25 50 75 100 100 ", false},      {false, true, 1, 0, "0 50 100 50 0 0 ", false},
        {true, false, 1, 0, "0 25 50 75 0 25 ", true},           {true, true, 1, 0, "0 50 100 50 0 50 ", true},
        {false, false, 0, 0, "100 100 100 100 100 100 ", false}, {false, false, 2, -1, "0 63 75 88 100 100 ", false}, // began in the past
        {false, false, 1, 0.5, "0 -25 0 25 50 75 ", true},                                                            // begins later
    };
    for (auto& c : cases) {
        seen.clear();
        int calls = 0;
        // The start is a point in time and may lie on either side of now. Begun a second ago with
        // duration 2, the first frame is at 1.25 / 2 = 0.625, which rounds to 63. Half a second
        // ahead, it is at -0.25 and runs backwards past the start.
        TweenUtil::Params params(TimeType::Scale, TweenUtil::Now(TimeType::Scale) + c.beginsIn);
        params.isYoyo = c.isYoyo;
        params.secDuration = c.duration;
        TweenUtil::Way way{Vector3(), Vector3(10, 0, 0)};
        auto token =
            c.isLoop ? TweenUtil::LoopPosition(object, way, params) : TweenUtil::TweenPosition(object, way, params, [&](int) { ++calls; });
        // The first value is noted before a frame runs, since creating a tween already places the
        // object.
        for (int i = 0; i < 6; ++i) {
            if (i) RunFrame();
            Note(object->Position().x);
        }
        EXPECT_EQ(seen, c.seen) << c.duration << c.isLoop << c.isYoyo;
        EXPECT_EQ(token.IsValid(), c.isRunning);
        EXPECT_EQ(calls, !c.isRunning);
        // Stop tells whether there was something left to stop. It also keeps a loop from moving
        // the object during the next case.
        EXPECT_EQ(token.Stop(), c.isRunning);
        EXPECT_FALSE(token.Stop());
    }
}

TEST_F(TweenTest, ChangesEverything) {
    SceneObject *goal = SceneObject::Create("goal"), *parent = SceneObject::Create("parent");
    goal->SetPosition({8, 0, 0});
    parent->SetPosition({0, 2, 0});
    object->SetParent(parent);
    Material* material = Make<Material>();
    TweenUtil::TweenPosition(object, goal, {false, 0.5});
    RunFrame();
    // The goal is given in world space: under a parent at height 2 the object still passes through
    // (4, 0, 0).
    EXPECT_LT(Distance(object->Position(), {4, 0, 0}), 1e-5f);
    TweenUtil::TweenScale(object, Vector3(3, 3, 3), {false, 0.5});
    TweenUtil::TweenColor(material, Color::Black, {false, 0.5});
    TweenUtil::TweenRotation(object, {Vector3(0, 350, 0), Vector3(0, 10, 0)}, {false, 0.5}); // the long way
    RunFrame();
    EXPECT_EQ(object->LocalScale().x, 2);
    EXPECT_EQ(material->Tint.r, 0.5f);
    // Angles are blended as plain numbers, (350 + 10) / 2 = 180, and not over the short arc
    // through 0.
    EXPECT_NEAR(object->EulerAngles().y, 180, 0.01f);
    RunFrame();
    EXPECT_NEAR(object->EulerAngles().y, 10, 0.01f);
    TweenUtil::TweenLookAt(object, object->Position() + Vector3::Right, {false, 0});
    EXPECT_NEAR(object->EulerAngles().y, 90, 0.01f);
    Destroy(material);
}

TEST_F(TweenTest, EndsWithItsTargetAndRefusesNone) {
    int calls = 0;
    auto count = [&](int) { ++calls; };
    auto token = TweenUtil::TweenScale(object, Vector3(2, 2, 2), {false, 5}, count);
    Destroy(object);
    RunFrame();
    // Losing the target counts as an end: the callback comes once, though 5 seconds were asked
    // for.
    EXPECT_TRUE(calls == 1 && !token.IsValid());
    SceneObject* none = nullptr;
    EXPECT_THROW(TweenUtil::TweenScale(none, Vector3(), {false, 1}), std::invalid_argument);
    EXPECT_THROW(TweenUtil::TweenManual(nullptr, {false, 1}), std::invalid_argument);

    Curve curve = Curve::Linear(0, 0, 1, 4);
    TweenUtil::Params params(false, 1);
    auto manual = TweenUtil::TweenManual<int>(7, params.SetCurve(curve), [&](int to, float ratio) { Note(to * ratio); });
    RunFrame();
    // The curve reaches 4 at time 1, so a quarter second gives 0.25 * 4 = 1, and 7 * 1 is noted as
    // 70.
    EXPECT_EQ(seen, "0 70 ");
    Time::SetTimeScale(0); // from the next frame on
    RunFrame();
    RunFrame();
    EXPECT_EQ(seen, "0 70 70 70 ");
    // With the time scale at 0 it would not finish by itself, and its function writes into this
    // fixture.
    manual.Stop();
}
