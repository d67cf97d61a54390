/*
 * Drives an animator frame by frame through a small motion text and checks the events it sends,
 * the state it tells and the pose it gives. SetUp reads that text before a controller is chosen
 * from it by name. The fixture's tests then change states and let Run advance frames of a chosen
 * length, after which events stand in the listener's diary and the pose in the widget. The two
 * tests at the end do without the fixture and look at the reading of motion tables itself.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Clips.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Tests/Expect.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {
class Widget : public Component, public IPosable {
public:
    PartPose pose;
    void SetPose(const PartPose& p) override { pose = p; }
};

class ClipHearer : public Component, public IClipListener {
public:
    std::string diary;
    // Runs in the middle of event delivery, so a test can change the animator while later events
    // of the same frame are still due.
    std::function<void()> onHit;
    void Hit(int number) {
        diary += "hit" + std::to_string(number) + " ";
        if (onHit) onHit();
    }
    void Step() { diary += "step "; }
    void OnClipEvent(const ClipEvent& event) override {
        // A Call that does not take the event hands on to the next. A name neither of them takes,
        // such as Begin or TerminateState, is written down as it is, and the comma makes that
        // branch a bool for the chain.
        event.Call("SendTimingActionEvent", this, &ClipHearer::Hit) || event.Call("Step", this, &ClipHearer::Step) ||
            (diary += event.name + " ", true);
    }
};
} // namespace

// Idle loops on layer 0 with Begin at 0 and Step at 0.5 s, so its events mix into the diaries of
// tests that are about layer 2.
static const char* const Motions = R"(
set a
clip Idle 1 loop ; keys 0 .5 ; root up 0 1 ; event .5 Step ; event 0 Begin
clip Blow .5 ; keys 0 .5- ; root up 2 4 ; add root side 0 1 ; hit .1 0 ; hit .4 1 ; end TerminateState
clip Back .5 like Blow mirror
clip Show .2 ; keys 0 .2- ; root fade 0 1 ; event .1 Activate Icon
animator fighter
  from a ; float Rate 1 ; bool Armed 0 ; int Count 0
  layer 0 ; state Idle ; state Walk clip none
  layer 2 ; state Rest clip none if Count>1 Show ; state Blow speed Rate then Rest ; state Back ; state Show if !Armed Rest fade .1 ; state Long clip Blow then Blow
)";

class AnimatorTest : public testing::Test {
protected:
    void SetUp() override {
        Time::UseFixedFrames(0.1f);
        StateTable::Read(Motions);
        SceneObject* object = SceneObject::Create("fighter");
        hearer = object->AddComponent<ClipHearer>();
        widget = object->AddComponent<Widget>();
        animator = object->AddComponent<Animator>();
        animator->SetController("fighter");
    }
    void TearDown() override {
        Shutdown();
        EXPECT_EQ(Object::LivingCount(), 0u);
    }
    // Clears the diary first, so the result holds only what these frames sent.
    std::string Run(float seconds, int frames = 1) {
        Time::UseFixedFrames(seconds);
        hearer->diary.clear();
        for (int i = 0; i < frames; ++i) RunFrame();
        return hearer->diary;
    }
    ClipHearer* hearer;
    Widget* widget;
    Animator* animator;
};

TEST_F(AnimatorTest, SendsEachPassedEventOnceAndInOrder) {
    EXPECT_EQ(Run(0.25f), "Begin ");
    EXPECT_EQ(Run(0.25f), "step ");
    EXPECT_EQ(Run(0.25f), "");
    animator->Play("Blow", 2);
    // Idle goes from 0.75 to 1 and wraps round to Begin, while Blow goes from 0 to 0.25 and passes
    // its hit at 0.1.
    EXPECT_EQ(Run(0.25f), "Begin hit0 ");
    EXPECT_EQ(Run(0.25f), "hit1 TerminateState "); // also the one at the very end
    EXPECT_TRUE(animator->IsIn("Rest", 2));
    animator->Play("Blow", 2);
    // Idle runs from 1.25 to 4.25 and passes 1.5, 2, 2.5, 3, 3.5 and 4, hence three pairs. Layer 0
    // sends all its events before layer 2.
    EXPECT_EQ(Run(3), "step Begin step Begin step Begin hit0 hit1 TerminateState "); // a long frame
}

TEST_F(AnimatorTest, EventsOfAReplacedClipDoNotArrive) {
    // Leaving Blow from inside its first hit must drop hit1 and the end event, though the same 0.9
    // s frame passes both.
    hearer->onHit = [&] { animator->Play("Rest", 2); };
    animator->Play("Blow", 2);
    EXPECT_EQ(Run(0.9f), "Begin step hit0 ");
    hearer->onHit = [&] { animator->GetObject()->SetActive(false); };
    animator->Play("Blow", 2);
    EXPECT_EQ(Run(0.9f), "Begin step hit0 ");
    EXPECT_EQ(Run(0.9f), "");
}

TEST_F(AnimatorTest, TellsItsStateAtOnceAndTheEndOfWhatDoesNotLoop) {
    animator->Play("Back", 2);
    EXPECT_TRUE(animator->IsIn("Back", 2));
    EXPECT_FALSE(animator->HasEnded("Back", 2));
    Run(0.25f);
    EXPECT_FLOAT_EQ(animator->NormalizedTime(2), 0.5f);
    Run(0.25f, 8);
    EXPECT_FLOAT_EQ(animator->NormalizedTime(2), 1);
    EXPECT_TRUE(animator->HasEnded("Back", 2));
    // Nine frames of 0.25 s make 2.25 rounds of Idle: a looping clip counts its rounds, where Back
    // stops at 1.
    EXPECT_FLOAT_EQ(animator->NormalizedTime(0), 2.25f);
    animator->Play("Blow"); // on the first layer that has it
    EXPECT_TRUE(animator->IsIn("Blow", 2));
}

TEST_F(AnimatorTest, SpeedsAndConditions) {
    animator->SetFloat("Rate", 2);
    animator->SetSpeed(0.5f);
    animator->Play("Blow", 2);
    Run(0.25f);
    // Rate 2 times speed 0.5 is normal pace, so 0.25 s is half of Blow.
    EXPECT_FLOAT_EQ(animator->NormalizedTime(2), 0.5f);
    animator->SetFloat("Rate", 0);
    Run(0.25f, 5);
    EXPECT_FLOAT_EQ(animator->NormalizedTime(2), 0.5f);
    animator->Play("Rest", 2);
    animator->SetBool("Armed", true);
    animator->SetInteger("Count", 2);
    Run(0.1f);
    EXPECT_TRUE(animator->IsIn("Show", 2));
    // Count goes back as well, or Rest would meet its condition for Show again.
    animator->SetInteger("Count", 0);
    animator->SetBool("Armed", false);
    Run(0.1f);
    EXPECT_TRUE(animator->IsIn("Rest", 2));
}

TEST_F(AnimatorTest, AMissingStateIsAnErrorAndEndsAllTheSame) {
    Log::SetShown(LogLevel::None);
    animator->Play("Skill_Nobody", 2);
    EXPECT_EQ(Log::Count(LogLevel::Error), 1);
    // TerminateState arrives although there was no clip to end, so whoever waits for it is not
    // left waiting. Begin comes from Idle.
    EXPECT_EQ(Run(0.1f), "Begin TerminateState ");
    animator->Play(-1, 2);
    EXPECT_EQ(Run(0.1f), "");
    EXPECT_EQ(Log::Count(LogLevel::Error), 1);
}

TEST_F(AnimatorTest, AnInactiveOneIgnoresPlayAndBeginsAnewUnlessItKeepsItsState) {
    for (bool keeps : {false, true}) {
        animator->SetKeepsState(keeps);
        animator->Play("Back", 2);
        Run(0.25f);
        animator->GetObject()->SetActive(false);
        animator->Play("Blow", 2);
        animator->GetObject()->SetActive(true);
        EXPECT_EQ(animator->IsIn("Back", 2), keeps);
        animator->SetEnabled(false); // frozen
        Run(0.25f);
        animator->SetEnabled(true);
        // Without keeping, layer 2 is back in Rest, which has no clip and reads as 1. With it,
        // Back still stands at 0.5, as the frame passed while the animator was disabled.
        EXPECT_FLOAT_EQ(animator->NormalizedTime(2), keeps ? 0.5f : 1);
    }
}

TEST_F(AnimatorTest, LayersLieOverEachOtherAndFadeAcross) {
    SceneObject* icon = SceneObject::Create("Icon", animator->GetObject());
    icon->SetActive(false);
    Run(0.25f);
    EXPECT_FLOAT_EQ(widget->pose.move.y, 0.5f);
    animator->Play("Blow", 2);
    Run(0.25f);
    EXPECT_FLOAT_EQ(widget->pose.move.y, 3); // replaces what lies below
    EXPECT_FLOAT_EQ(widget->pose.move.x, 0.5f);
    // The last argument is a share of the clip, not seconds: half of Back is 0.25 s, where side is
    // 0.5, mirrored to -0.5. Run(0) poses without moving on.
    animator->Play("Back", 2, 0.5f);
    Run(0);
    EXPECT_FLOAT_EQ(widget->pose.move.x, -0.5f);
    animator->CrossFade("Rest", 0.5f, 2);
    // Back is held at 3 while it fades out; had it run on to 4, the mean would be 2.25.
    Run(0.25f); // half way from 3 to the 0.5 of the layer below
    EXPECT_NEAR(widget->pose.move.y, 1.75f, 1e-4f);
    animator->SetBool("Armed", true);
    animator->Play("Show", 2);
    Run(0.05f);
    EXPECT_FLOAT_EQ(widget->pose.opacity, 0.25f);
    EXPECT_FALSE(icon->IsActive());
    Run(0.05f);
    EXPECT_TRUE(icon->IsActive());
}

TEST(ClipsTest, WhatSlippedBelowAnotherAnimatorIsAnError) {
    ExpectError("Animation/Clips:4: from a: the animator has its sets already");
    StateTable::Read("set a ; clip Idle 1\n"
                     "animator lock ; from a ; layer 0 ; state Idle\n"
                     "animator key like lock ; from a\n"
                     "from a ; layer 0 ; state Idle");
    Shutdown();
}

// What the game ships: every line of it can be read, and all states have their clips.
TEST(ClipsTest, TheGamesMotionsAreWhole) {
    int errors = Log::Count(LogLevel::Error);
    ASSERT_TRUE(StateTable::Find("hero"));
    EXPECT_EQ(Log::Count(LogLevel::Error), errors);
    EXPECT_EQ(StateTable::FindForModel("Skin_Acorn")->name, "hero");
    EXPECT_EQ(StateTable::FindForModel("Dagger_2")->name, "weapon_DaggerStings"); // an exact name beats a pattern
    EXPECT_EQ(StateTable::FindForModel("Dagger_3")->name, "weapon_Dagger");
    for (const char* name : {"hero", "biped", "blob", "dragon"}) {
        const StateTable* table = StateTable::Find(name);
        // FindLayer turns a layer's number into its place in the list, which can differ: in the
        // motions above, layer 2 comes second.
        EXPECT_EQ(table->layers[size_t(table->FindLayer(2))].endEvent, "TerminateState");
    }
    Shutdown();
}
