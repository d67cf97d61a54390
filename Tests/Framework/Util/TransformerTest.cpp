/*
 * Sends requests to a transformer that moves, scales, turns and shakes an object by named markers.
 * SetUp builds the markers and curves from a template, the tests issue requests, and Run advances
 * the clock by quarter seconds. The requests share the callback done, which raises calls, so a
 * test can tell how many were answered.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Resources/Template.h"
#include "Framework/Util/SimpleTF/SimpleTransformer2.h"
#include "Tests/Expect.h"
#include <gtest/gtest.h>

using namespace Engine;
using namespace Quorvel;
using Option = SimpleTransformer2;

class TransformerTest : public testing::Test {
protected:
    void SetUp() override {
        // A quarter has an exact binary form, so four frames make one second without rounding and
        // results can be compared with EXPECT_EQ.
        Time::UseFixedFrames(0.25f);
        SceneObject* original = Template::Parse(R"(
<SimpleTransformer2 infos="Top, Side, Old">
    <curves Key="over" Curve="0:0 0.5:1.5 1:1"/>
    <curves Key="even" Curve="linear"/>
    <SimpleTransformInfo name="Old" Key="side"/>
    <SimpleTransformInfo name="Top" Key="top" position="0 8 0" scale="3"/>
    <SimpleTransformInfo name="Side" Key="side" position="8 0 0"/>
</SimpleTransformer2>)",
                                                "Test", "Test");
        // The tests use a copy whose original is destroyed, so its marker references have to lead
        // to its own children.
        transformer = Copy(original)->GetComponent<SimpleTransformer2>();
        Destroy(original);
    }
    void Run(int frames) {
        while (frames-- > 0) RunFrame();
    }
    SimpleTransformer2* transformer;
    SceneObject* thing = SceneObject::Create("thing");
    int calls = 0;
    std::function<void()> done = [this] { ++calls; };
};

TEST_F(TransformerTest, FollowsItsMarker) {
    transformer->Change(thing, Option::Position | Option::Scale, 1, "top", "over", done);
    // Half a second in, "over" yields 1.5: the height is 8 * 1.5 = 12 and the scale 1 + (3 - 1) *
    // 1.5 = 4.
    Run(2);
    EXPECT_EQ(thing->Position(), Vector3(0, 12, 0)); // beyond it
    EXPECT_EQ(thing->LocalScale().x, 4);
    transformer->GetTransform("top")->SetPosition({0, 4, 0});
    Run(2);
    EXPECT_EQ(thing->Position(), Vector3(0, 4, 0));
    EXPECT_EQ(calls, 1);
    transformer->Change(thing, Option::Position, 1, "top", "over", done, true);
    transformer->GetTransform("side")->SetEulerAngles({0, 90, 0});
    transformer->Change(thing, Option::Rotation, 0, "side", "even", done);
    // No frame has run since the two requests, so the turn with duration 0 has to take effect
    // within the call.
    EXPECT_EQ(calls, 2);
    EXPECT_LT(Distance(thing->Forward(), Vector3::Right), 1e-5f);
}

TEST_F(TransformerTest, FliesAlongACurveToWhereTheMarkerWas) {
    transformer->ChangePositionBezier(thing, SimpleTransformer2::EUpdateOption::Frame, 1, "top", "top", "even", done);
    transformer->GetTransform("top")->SetPosition({0, 99, 0});
    Run(2);
    // Control point and end are both the old marker: halfway, 2 * 0.5 * 0.5 * 8 + 0.25 * 8 = 6.
    EXPECT_EQ(thing->Position(), Vector3(0, 6, 0));
    Run(2);
    EXPECT_EQ(thing->Position(), Vector3(0, 8, 0));
    EXPECT_EQ(calls, 1);
}

TEST_F(TransformerTest, ShakesAndComesBack) {
    thing->SetPosition({1, 2, 3});
    transformer->Shake(thing, 1, 4, 2, 0.5f, true);
    float ranges[] = {2, 1, 0.5f, 0.25f, 0};
    for (float range : ranges) {
        Run(1);
        EXPECT_NEAR(Distance(thing->Position(), {1, 2, 3}), range, 1e-4f);
        EXPECT_EQ(thing->Position().y, 2);
    }
    EXPECT_EQ(thing->Position(), Vector3(1, 2, 3));
}

TEST_F(TransformerTest, AnswersARequestThatFailsAtOnce) {
    ExpectError("타겟을 찾을 수 없습니다.");
    ExpectError("끝 정보를 찾을 수 없습니다. key: moon");
    ExpectError("커브 정보를 찾을 수 없습니다. key: odd");
    ExpectError("해당 옵션을 실행할 수 없습니다. option: 8");
    transformer->Change(nullptr, 1, 1, "top", "even", done);
    transformer->Change(thing, 1, 1, "moon", "even", done);
    transformer->ChangePositionBezier(thing, SimpleTransformer2::EUpdateOption::Frame, 1, "top", "top", "odd", done);
    transformer->Change(thing, 8, 1, "top", "even", done);
    // A refused request still calls done before it returns, so a caller waiting for it never
    // hangs.
    EXPECT_EQ(calls, 4);
    EXPECT_EQ(transformer->GetPosition("moon"), Vector3());
    EXPECT_EQ(transformer->GetPosition("side"), Vector3()); // "Old" comes later in the list
}
