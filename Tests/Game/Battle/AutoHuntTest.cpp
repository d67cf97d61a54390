/*
 * Watches when the hero starts to hunt by himself and what stops him, in a running fight with
 * simulated touches. InAutoMode tells that the mode is on, while IsAutoModeState tells that he is
 * really hunting; he can be in the first and still wait for the second. The tests usually lead him
 * with Nudge, let go, and poll with Hunts. Since he moves between the steps, they put him back
 * with ForceMove wherever the place matters.
 */
#include "Engine/Core/Scene.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Navigation/NavWay.h"
#include "Game/Common/CameraManager.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Statics/EnemyData.h"
#include "Tests/Game/Battle/Fight.h"

using namespace Vantrel;

// He stands among blobs, armed, and the fire burns.
class Hunt : public Fight {
protected:
    Hunt() {
        TakeDagger();
        hero->SetInvincible(true);
        OnBoardingManager::SetIsBoneFireUnlocked(true);
        // camp is declared below but is initialised before this body runs, so it can be used here.
        hero->ForceMove(camp);
    }
    bool Hunts(double seconds) {
        // Looks every tenth of a second and stops at the first success, so Hunts(6) takes 60 looks
        // at most. If he is hunting already, it returns true without any time passing.
        for (int i = 0; i < seconds * 10 && !hero->IsAutoModeState(); ++i) play.Seconds(0.1);
        return hero->IsAutoModeState();
    }
    const Vector3 camp = Camp(EnemyData::CH1_Slime_2)->GetObject()->Position();
};

TEST_F(Hunt, BeginsSomeTimeAfterTheThumbLetGoAndEndsWithTheNextTouch) {
    SceneObject* sign = Scene::Find("UILayerGroup")->FindAnywhere("IMG_Auto");
    EXPECT_FALSE(Hunts(6)) << "no thumb has led him";
    Nudge();
    ASSERT_TRUE(Hunts(10));
    EXPECT_TRUE(sign->IsActive());
    auto kills = [] { return GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Kill, 0); };
    const int64_t before = kills();
    // Three kills need more than one target, so he has to choose the next one without help.
    EXPECT_TRUE(play.Until([&] { return kills() >= before + 3; }, 40)) << "from one to the next";
    Input::Down(1, {200, 380});
    play.Seconds(0.5);
    EXPECT_FALSE(hero->IsAutoModeState());
    EXPECT_FALSE(hero->IsMoving());
    EXPECT_FALSE(sign->IsActive());
    Input::Up(1);
    EXPECT_TRUE(Hunts(10));
}

TEST_F(Hunt, WaitsForTheFireAndForFoes) {
    OnBoardingManager::SetIsBoneFireUnlocked(false);
    Nudge();
    EXPECT_FALSE(Hunts(5));
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    hero->ForceMove({0, 0, -30}); // no camp is there
    Nudge();
    EXPECT_FALSE(Hunts(5));
    // The mode is on although nothing is in reach. That tells this case from the one above, where
    // the fire was missing.
    EXPECT_TRUE(hero->InAutoMode());
    hero->ForceMove(camp + Vector3(0, 0, -5.5f));
    EXPECT_TRUE(Hunts(10)) << "he only needs to come near them";
    StandAtTheFire();
    Nudge();
    EXPECT_FALSE(Hunts(5));
}

// Who has just come to a land looks around first, and no hunt leads him past one who is too strong.
TEST_F(Hunt, WaitsWhereverHeLandsAndKeepsAwayFromGiants) {
    std::vector<Vector3> landings = {WorldManager::Instance().RebirthPosition(), WorldManager::Instance().TF_Portal()->Position()};
    for (const NavJump* jump : Living<NavJump>()) landings.push_back(jump->End());
    hero->ForceMove({0, 0, -30});
    Nudge();
    // The mode has to be on before he lands; otherwise the checks below would pass merely because
    // he was not in it yet.
    play.Until([&] { return hero->InAutoMode(); }, 5);
    for (const Vector3& landing : landings) {
        hero->ForceMove(landing);
        play.Frames(3);
        EXPECT_TRUE(hero->InAutoMode());
        EXPECT_FALSE(hero->IsAutoModeState()) << landing.x << " " << landing.z;
    }
    for (EnemySpawner* from : Living<EnemySpawner>())
        for (EnemySpawner* to : Living<EnemySpawner>())
            for (EnemySpawner* giant : Living<EnemySpawner>()) {
                E_EnemyType type = giant->Data()->EnemyType_Enum;
                // Pairs are taken only within one group, as he is led between spawners that share
                // it. A giant must not belong to a group itself: paired with itself, its distance
                // would be 0.
                if (!from->AutoTargetGroup() || from->AutoTargetGroup() != to->AutoTargetGroup()) continue;
                if (type != E_EnemyType::Elite && type != E_EnemyType::Boss) continue;
                Vector3 start = from->GetObject()->Position(), way = to->GetObject()->Position() - start;
                Vector3 place = giant->GetObject()->Position() - start;
                // Finds the point of the way nearest to the giant, as a share from 0 to 1. For a
                // way of (10, 0, 0) and a giant at (5, 0, 4) it is 50 / 100 = 0.5, which leaves a
                // distance of 4. The lower bound of 1 avoids a division by zero when both ends are
                // the same spawner.
                float nearest = Clamp01(Dot(place, way) / std::max(way.LengthSquared(), 1.f));
                EXPECT_GT((place - way * nearest).Flat().Length(), giant->Data()->SightRange) << from->Data()->key << giant->Data()->key;
            }
}

TEST_F(Hunt, LeavesGiantsToTheThumb) {
    Nudge();
    ASSERT_TRUE(Hunts(10));
    Enemy* giant = Meet("CH1_Slime_Elite", 3);
    // Without speed it stays at the camp, so it is within reach and still must not be chosen.
    giant->OriginStat()->SetMoveSpeed(0);
    hero->ForceMove(camp);
    giant->ForceMove(camp);
    play.Seconds(10);
    EXPECT_NE(hero->GetBattleTargetInAutoMode(), giant);
}

// What takes him out of it finds him standing.
TEST_F(Hunt, EndsWithAVisitOfTheCameraAndInThePortal) {
    Nudge();
    ASSERT_TRUE(Hunts(10));
    CameraManager::ReserveFocusCamera(CameraManager::GetEnemyFocusInfo(1, WorldManager::Instance().TF_Home()));
    // First the visit has to begin, then the camera has to rest. Waiting for rest alone could
    // succeed before the visit starts.
    play.Until(&CameraManager::IsVisiting);
    play.Until([] { return !CameraManager::Instance()->IsCameraMoving(); });
    // The hunt does not come back by itself after a visit; it takes another nudge.
    EXPECT_FALSE(Hunts(4));
    Nudge();
    ASSERT_TRUE(Hunts(10));
    // He has to be walking when the chest comes, or the check that he stands would prove nothing.
    play.Until([&] { return hero->IsMoving(); }, 10);
    hero->PickUpChest(1, FieldChest::Create(1, nullptr));
    EXPECT_FALSE(hero->IsMoving());
    // The thumb goes down while he is busy with the chest, and is still there when that ends.
    Input::Down(1, {200, 380});
    play.Seconds(0.5);
    hero->AcquireChest_HomePlace();
    EXPECT_FALSE(Hunts(3)) << "he never pulls against a thumb";
    Input::Up(1);
    ASSERT_TRUE(Hunts(10));
    play.Until([&] { return hero->IsMoving(); }, 10);
    hero->EnterHomePortal();
    play.Seconds(4);
    EXPECT_FALSE(hero->IsMoving());
    EXPECT_FALSE(Hunts(4));
}

// The thumb is down again before he has stepped out of the portal. It leads him as soon as he can walk, or rests.
TEST_F(Hunt, NeverBeginsAgainstAThumbThatWaitedForHim) {
    for (float pull : {0.f, 100.f}) {
        Nudge();
        play.Seconds(0.3);
        hero->EnterHomePortal();
        // The touch has to arrive while he is still stepping out, so that its beginning is past
        // when he can move again.
        play.Until([&] { return hero->CurrentStateKey() == E_UnitState::ExitPortal; }, 10);
        Input::Down(1, Thumb::ToPixels({360, 900}));
        play.Frames(2);
        // With a pull of 0 the thumb rests where it went down, and with 100 it asks him to walk.
        Input::Move(1, Thumb::ToPixels({360, 900 + pull}));
        play.Until([&] { return hero->IsIdleState(); }, 10);
        hero->ForceMove(camp);
        play.Seconds(3);
        EXPECT_FALSE(hero->InAutoMode()) << pull;
        EXPECT_EQ(hero->IsMoving(), pull > 0);
        // The pulled thumb has led him away during the three seconds, and a hunt needs foes
        // nearby.
        hero->ForceMove(camp);
        Input::Up(1);
        EXPECT_TRUE(Hunts(10)) << pull;
    }
}
