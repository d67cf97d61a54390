/*
 * Tests what the hero does under the player's thumb and what befalls him: walking, damage,
 * recovery, knockback, portals, camera visits and being hidden. The fixture brings the game to a
 * quiet start with him on open ground, and each test then presses a finger or calls him directly,
 * advances frames and compares places, states or pixels. Frames are counted as sixtieths of a
 * second. Several tests interrupt one action with another, so the number of frames between two
 * calls matters.
 */
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Land.h"
#include "Engine/Rendering/Mood.h"
#include "Engine/Rendering/Renderer.h"
#include "Game/Battle/CharacterHUD.h"
#include "Game/Battle/Player.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/UI/FadeOutView.h"
#include "Game/UI/UIGroupManager.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/UserCurrency/PortalRest.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Play.h"
#include <GLES3/gl3.h>
#include <algorithm>
#include <gtest/gtest.h>

using namespace Vantrel;

namespace {

// One finger, number 1, serves all tests. It is lifted in the destructor because input is reached
// through static calls and a press would otherwise outlast the fixture.
class Hero : public testing::Test {
protected:
    Hero() {
        play.UntilGameScene();
        play.Seconds(4); // he stands up, and the camera is back from the land's boss
        hero = Player::Instance();
        hero->ForceMove(Vector3(0, 0, -9)); // room on all sides
        play.Frames(2);
    }
    ~Hero() override { Input::Up(1); }
    void Press() { Input::Down(1, Thumb::ToPixels({360, 900})); }
    // The way is added in pixels to the point of the press, not to the last place of the finger,
    // so a second pull replaces the first.
    void Pull(Vector2 way) { Input::Move(1, Thumb::ToPixels({360, 900}) + way); }

    Play play;
    Player* hero;
};

} // namespace

// The camera follows him first, and then the signs take their places in its picture.
TEST_F(Hero, WhatHangsOverHisHeadKeepsPaceWithHim) {
    // The sign is measured while he is still walking, as one that lags behind looks right once he
    // stands.
    Press();
    Pull({100, 0});
    play.Frames(40);
    Vector2 head = UIGroupManager::Instance().GetCameraToUIPosition(hero->GetWorldPos_ForHUDShow()).XY();
    CharacterHUD* sign = CharacterHUDManager::Find(hero);
    ASSERT_TRUE(sign);
    EXPECT_LT(Distance(RectTransform::Of(sign->GetObject())->AnchoredPosition(), head), 0.5f);
}

TEST_F(Hero, WalksAsFastForAShortDragAsForALongOne) {
    for (float length : {30.f, 240.f}) {
        Vector3 start = hero->CurPosition();
        Press();
        play.Frames(2);
        Pull({length, 0});
        play.Frames(60);
        // Both lengths must give the same way in 60 frames, a tenth of MoveSpeed: at a speed of 50
        // that is 5, give or take 0.2.
        EXPECT_NEAR(hero->CurPosition().x - start.x, hero->MoveSpeed() / 10, 0.2f);
        EXPECT_GT(Dot(hero->LookVector(), Vector3::Right), 0.99f);
        Input::Up(1);
        play.Frames(3);
        // His place is taken three frames after the thumb is lifted and must then stay exactly the
        // same, so he may not glide on.
        Vector3 end = hero->CurPosition();
        EXPECT_FALSE(hero->IsMoving());
        play.Frames(30);
        EXPECT_EQ(hero->CurPosition(), end);
        hero->ForceMove(start);
    }
    Press(); // a thumb that rests moves nobody
    play.Frames(2);
    Pull({10, 0});
    play.Frames(30);
    EXPECT_FALSE(hero->IsMoving());
}

TEST_F(Hero, StandsStillInAStopOfTimeAndAfterTheThumbWentAway) {
    Press();
    play.Frames(2);
    Pull({0, 100});
    play.Frames(20);
    EXPECT_TRUE(hero->IsMoving());
    TimeManager::StartStopMotion(1);
    play.Frames(2);
    Vector3 place = hero->CurPosition();
    play.Frames(20);
    EXPECT_EQ(hero->CurPosition(), place);
    // The thumb is lifted while time still stands, about 22 frames into a stop of one second. The
    // two seconds after it outlast the stop and show that the release wasn't lost.
    Input::Up(1);
    play.Seconds(2);
    EXPECT_FALSE(hero->IsMoving());
    EXPECT_FALSE(hero->InJoyStickControl());
}

TEST_F(Hero, TakesDamageOnlyAsFarAsItGoes) {
    UnitStat& stat = *hero->OriginStat();
    struct Case {
        int64_t amount;
        bool isCritical, isBasic;
        float critical, skill;
        int64_t damage;
    };
    // A critical hit adds at least one, so 0 becomes 1 and 10 at a factor of 1 becomes 11;
    // fractions are dropped, so 10 at 2.25 gives 22. The skill factor counts for hits that aren't
    // basic, and the critical factor is left out of plain hits.
    const Case cases[] = {{0, true, true, 1.5f, 1, 1},       {10, true, true, 1, 1, 11},       {10, true, true, 2.25f, 1, 22},
                          {100, false, false, 1, 1.5f, 150}, {100, false, true, 1, 1.5f, 100}, {7, false, true, 2, 2, 7}};
    for (const Case& c : cases) {
        stat.SetCritDamage(c.critical);
        stat.SetSkillDamageMult(c.skill);
        EXPECT_EQ(hero->DamageCalcFunc(c.amount, hero, c.isCritical, c.isBasic), c.damage) << c.amount;
    }
    // Without an attacker the factor is 1.5: his own stat still stands at 2 from the last case and
    // would have given 20.
    EXPECT_EQ(hero->DamageCalcFunc(10, nullptr, true, true), 15);

    // Health is kept within its maximum: 1000 is cut to 100, the blow leaves 70, and healing 50
    // stops at 100 instead of 120.
    stat.SetMaxHp(100);
    hero->SetHp(1000);
    EXPECT_EQ(hero->Hp(), 100);
    EXPECT_EQ(hero->Damaged(30, nullptr, false, true, false), 30);
    hero->Heal(50, false);
    EXPECT_EQ(hero->Hp(), 100);
    hero->SetInvincible(true);
    EXPECT_EQ(hero->Damaged(30, nullptr, false, true, false), 0);
    // The hold protects him apart from the switch, so turning the switch off changes nothing while
    // it lasts. It has to be dropped before the deadly blow below.
    Hold portal = hero->Protect();
    hero->SetInvincible(false);
    EXPECT_EQ(hero->Damaged(30, nullptr, false, true, false), 0);
    portal = {};

    hero->Damaged(1000, nullptr, false, true, false);
    EXPECT_FALSE(hero->IsAlive());
    EXPECT_EQ(hero->Damaged(5, nullptr, false, true, false), 0);
    play.Seconds(4);
    EXPECT_TRUE(hero->IsAlive());
    EXPECT_EQ(hero->Hp(), hero->MaxHp());
    EXPECT_LT(Distance(hero->CurPosition(), WorldManager::Instance().RebirthPosition()), 0.1f);
}

TEST_F(Hero, RecoversASecondAtATimeAndWhollyWithANewLevel) {
    hero->OriginStat()->SetMaxHp(1000);
    hero->OriginStat()->SetHPRegen(7);
    hero->SetHp(100);
    play.Seconds(3.1);
    // Three whole seconds at 7 each lift 100 to 121, and the tolerance allows for one step more or
    // less. The maximum of 1000 keeps the cap out of the way.
    EXPECT_NEAR(double(hero->Hp()), 121, 7);
    hero->SetHp(10);
    PlayerLevel::OnChangeLevel(2);
    EXPECT_EQ(hero->Hp(), hero->MaxHp());
}

TEST_F(Hero, FliesInAnArcWhenHeIsKnockedBack) {
    Vector3 start = hero->CurPosition();
    hero->KnockBack({1, 5, 0}, 0, 1); // no push: nothing
    EXPECT_FALSE(hero->InAirborne());
    hero->KnockBack({1, 5, 0}, 2, 1);
    float highest = 0;
    int frames = 0;
    for (; hero->InAirborne(); ++frames) {
        highest = std::max(highest, hero->CurPosition().y - start.y);
        play.Frames(1);
    }
    // The flight is timed by counting frames until he lands, so 35 to 40 of them pass. He must
    // come down 2 further along x, the push he was given, though the direction also points
    // upwards.
    EXPECT_NEAR(float(frames) / 60, 0.63f, 0.05f);
    EXPECT_NEAR(highest, 1.3f, 0.1f);
    EXPECT_NEAR(hero->CurPosition().x - start.x, 2, 0.05f);
}

TEST_F(Hero, GoesHomeThroughThePortalAndIsNotInvincibleForGood) {
    hero->ForceMove({28.6f, 0, -46});
    play.Seconds(3);
    hero->KnockBack({1, 0, 0}, 1, 0.4f); // out of a fight
    hero->EnterHomePortal();
    EXPECT_TRUE(hero->Invincible());
    // Every frame of the way home is checked, not just the arrival: he has to be inside the
    // picture unless the screen is dark.
    for (int i = 0; i < 240; ++i, play.Frames(1)) {
        Vector3 middle = Camera::Main()->WorldToScreenPoint(hero->CurPosition());
        bool isSeen = middle.x > 0 && middle.x < float(Screen::Width()) && middle.y > 0 && middle.y < float(Screen::Height());
        ASSERT_TRUE(isSeen || FadeOutView::IsDark()) << "the camera flies home without him, frame " << i;
    }
    EXPECT_FALSE(hero->Invincible());
    EXPECT_TRUE(hero->EnableJoyStickControl());
    EXPECT_LT(Distance(hero->CurPosition(), WorldManager::Instance().TF_Portal()->Position()), 0.1f);
    EXPECT_FALSE(PortalRest::IsPortalCooltimeReady());
    // Ticks are turned into seconds here, so the test waits exactly as long as the portal says it
    // needs.
    play.Seconds(double(PortalRest::PortalCooltimeTick()) / Time::TicksPerSecond);
    EXPECT_TRUE(PortalRest::IsPortalCooltimeReady());

    hero->EnterHomePortal();
    // The portal is left by a change of state instead of its normal end, and the invincibility it
    // gave must go with it.
    hero->ChangeState(E_UnitState::Idle); // something came in between
    EXPECT_FALSE(hero->Invincible());

    hero->Damaged({.amount = hero->MaxHp()});
    hero->EnterHomePortal();
    EXPECT_EQ(hero->CurrentStateKey(), E_UnitState::Die);
}

TEST_F(Hero, ComesHomeIntoTheLightOfHome) {
    const Color home = Mood::Current().sun;
    hero->ForceMove({-86, 0, -74});
    play.Seconds(4);
    // If the far place had the same sun as home, the last comparison would prove nothing.
    ASSERT_NE(Mood::Current().sun, home);
    hero->EnterHomePortal();
    // Two waits are needed, one for the dark to come and one for it to lift. The light is compared
    // as soon as he can be seen again, so it must have changed by then.
    play.Until([&] { return FadeOutView::IsDark(); });
    play.Until([&] { return !FadeOutView::IsDark(); });
    EXPECT_EQ(Mood::Current().sun, home);
}

TEST_F(Hero, IsNotCaughtBetweenAPadAndThePortal) {
    for (int frames : {2, 5, 8, 20}) { // while he steps on the pad, and later
        hero->ForceMove({28.6f, 0, -48.6f});
        play.Frames(frames);
        // The portal is entered at different moments of the step onto the pad. Whichever of the
        // two wins, he must end up with control and without protection, and he is put back on open
        // ground before the next round.
        hero->EnterHomePortal();
        play.Seconds(8);
        EXPECT_FALSE(hero->Invincible()) << frames;
        EXPECT_TRUE(hero->EnableJoyStickControl()) << frames;
        hero->ForceMove(Vector3(0, 0, -9));
        play.Seconds(1);
    }
}

TEST_F(Hero, WhoLeapsOutOfAFightArrives) {
    for (int frames : {0, 50}) {
        hero->ForceMove({28.6f, 0, -48.6f});
        play.Until([&] { return hero->UsingShortCut; });
        play.Frames(frames);
        // A blow of his full health and a push hit him during the leap, once at its start and once
        // 50 frames in. Neither may kill him or turn him from the place where the leap ends.
        hero->Damaged({.amount = hero->MaxHp()});
        hero->KnockBack({-1, 0, 0}, 1, 0.4f);
        play.Until([&] { return !hero->UsingShortCut; });
        play.Frames(20);
        EXPECT_TRUE(hero->IsAlive());
        EXPECT_LT(Distance(hero->CurPosition(), {36.4f, 0, -46.8f}), 0.5f) << frames;
        EXPECT_FALSE(hero->Invincible());
    }
}

TEST_F(Hero, WaitsWhileTheCameraVisitsOthersAndWalksAgainAfterwards) {
    int starts = 0, ends = 0;
    struct Counter : Object {
        int starts = 0, ends = 0;
        void Start() { ++starts; }
        void End() { ++ends; }
    };
    auto* counter = Make<Counter>();
    CameraManager::OnStartFocus.Add(counter, &Counter::Start);
    CameraManager::OnFinishFocus.Add(counter, &Counter::End);

    std::vector<std::string> order;
    for (const char* name : {"one", "two", "three", "two"}) {
        SceneObject* place = SceneObject::Create(name);
        place->SetPosition(hero->CurPosition() + Vector3(float(order.size()) + 5, 0, 0));
        CameraFocusInfo visit{.KeyName = name, .TargetTF = place};
        // The name is captured by value because it changes with each round, while order is shared
        // by all the callbacks and outlives the visits.
        visit.FinishCallback = [&order, name] { order.emplace_back(name); };
        CameraManager::ReserveFocusCamera(visit);
    }
    EXPECT_EQ(CameraManager::GetFocusEqueueCount(), 3); // nobody twice
    play.Seconds(1.5);
    EXPECT_FALSE(hero->EnableJoyStickControl());
    CameraManager::Instance()->ZoomInBuilding(); // in the middle of a visit
    play.Seconds(7.5);
    EXPECT_TRUE(hero->EnableJoyStickControl());
    EXPECT_EQ(order, (std::vector<std::string>{"one", "two", "three"}));
    // The counts are copied out first, since the counter can't be read after it is destroyed. The
    // finish is told once for the whole row of visits, not once for each.
    starts = counter->starts, ends = counter->ends;
    Destroy(counter);
    EXPECT_EQ(starts, 4);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(CameraManager::Instance()->IsCameraMoving());
}

// Behind the great lantern, whose roof is teal, his red cap is seen.
static Color cap;
// Runs as part of drawing, where the picture can be read back, and leaves the colour in a static
// because a plain function carries no state. The channels run from 0 to 255, which does no harm as
// they are compared with each other.
static void LookAtHisCap(Batch&) {
    Vector3 at = Camera::Main()->WorldToScreenPoint(Player::Instance()->CurPosition() + Vector3(0, 1.3f, 0));
    uint8_t pixel[4];
    glReadPixels(int(at.x), int(at.y), 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    cap = {float(pixel[0]), float(pixel[1]), float(pixel[2])};
}
TEST_F(Hero, IsSeenThroughWhatHidesHim) {
    TestFolder folder;
    auto things = Land::Load("DivadaVadad")->Things("put", 2);
    Vector2 lantern = (*std::ranges::find_if(things, [](auto* thing) { return thing->text.Arg(0) == "lighthouse"; }))->Place();
    hero->ForceMove({lantern.x, 0, lantern.y + 2.9f});
    play.Seconds(2);
    Renderer::Overlay().Add(&LookAtHisCap);
    play.Shot(folder.path + "/picture.png");
    // In the first picture the roof still covers him, so green outweighs red. That shows he really
    // stands behind it, and the twelve further pictures give it time to clear: red 130 against
    // green 90 would then pass, as 90 times 1.3 is 117.
    EXPECT_LT(cap.r, cap.g);
    for (int i = 0; i < 12; ++i) play.Shot(folder.path + "/picture.png");
    EXPECT_GT(cap.r, cap.g * 1.3f);
    // The overlay list is shared, so the reader would go on running in later tests if it stayed
    // there.
    Renderer::Overlay().Remove(&LookAtHisCap);
}
