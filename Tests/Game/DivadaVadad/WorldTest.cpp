/*
 * Plays whole sessions in the world and checks where the hero can get: on foot, by pads, ladders,
 * stairs and bridges, and through gates that open when a boss falls. Places come from the layout
 * of the Land, On lifts them into space, and then either WalkTo steers the hero there or
 * NavMesh::FindPath tells whether a way exists. UnlockedStage_EnemyKill stands for the fall of a
 * boss and starts an opening that takes time, so the tests wait for IsStageUnlockFinish and a
 * resting camera before they go on. The last test needs no world and computes landing points in an
 * empty scene.
 */
#include "Engine/Canvas/Text.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Navigation/NavWay.h"
#include "Engine/Resources/Template.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/LandWatch.h"
#include "Game/DivadaVadad/ShortCutObject.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/DivadaVadad/StageBlocker.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/UI/LocationNameToastView.h"
#include "Tests/Game/Walk.h"
#include <gtest/gtest.h>

using namespace Vantrel;

namespace {

World* FindWorld() { return Scene::FindComponent<World>(); }
// The y of a place in the layout becomes z in space. Ground below zero is lifted to zero: a place
// (3, 7) with height -0.5 gives (3, 0, 7).
Vector3 On(const Land* land, Vector2 place) { return {place.x, std::max(0.f, land->Height(place)), place.y}; }

} // namespace

TEST(World, ANewPlayerComesThroughTheIntroAndLaterStraightToTheWorld) {
    TestFolder folder;
    // Both sessions use the same folder, so the second one finds the progress of the first and
    // reaches the game scene without the tap.
    Play::Before(folder.path, [](Play& play) {
        play.UntilScene("Intro");
        play.Seconds(1);
        play.Tap(Vector2{360, 600});
        play.UntilGameScene();
        play.Seconds(4); // he has stood up
        EXPECT_EQ(Player::Instance()->CurrentStateKey(), E_UnitState::Idle);
        EXPECT_LT(Distance(Player::Instance()->CurPosition(), WorldManager::Instance().TF_Start()->Position()), 0.5f);
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    EXPECT_EQ(Scene::Name(), "DivadaVadad");
}

TEST(World, TheThumbWalksTheHeroOverTheBridgeToTheFirstGate) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    EXPECT_EQ(ViewManager::GetView<LocationNameToastView>()->GetObject()->FindAnywhere("TMP_StageName")->GetComponent<Text>()->GetText(),
              "STAGE 1");
    const Land* land = FindWorld()->GetLand();
    // The same walk is tried before and after the progress is set, which proves that the progress
    // opens the bridge and not the length of the walk.
    EXPECT_FALSE(WalkTo(play, On(land, {-2.2f, -39}))) << "without a dagger";
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime);
    StageBlocker* gate = FindWorld()->StageBlockers().front().Get();
    ASSERT_EQ(gate->TargetStage(), 2);
    ASSERT_TRUE(WalkTo(play, On(land, {-2.2f, -39})));
    ASSERT_TRUE(WalkTo(play, gate->GetObject()->Position(), 1.5f));
    play.Seconds(1);
    // At the closed gate the hero must stand still, and the stage must stay 1 although he is
    // within 1.5 of the way to stage 2.
    EXPECT_FALSE(Player::Instance()->IsMoving());
    EXPECT_TRUE(gate->GetObject()->FindAnywhere("Notice")->IsActive());
    EXPECT_FALSE(gate->GetObject()->FindAnywhere("Sign")->IsActive()) << "it says the same";
    EXPECT_EQ(WorldManager::Instance().CurrentStage(), 1);
    play.Seconds(4);
    EXPECT_FALSE(gate->GetObject()->FindAnywhere("Notice")->IsActive());
}

TEST(World, EachBossOpensTheWayToTheNextLandAndToNoOther) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime); // the bridge is open
    World* world = FindWorld();
    const Land* land = world->GetLand();
    // Places from which a path may begin. leap adds the far ends of pads and ladders, because a
    // path over the navigation mesh alone isn't expected to cover them.
    std::vector<Vector3> starts{On(land, land->FindPoint("start")->Place())};
    // A path that was found may still end short of its goal, so its last point is measured against
    // the place, on the ground and without height. One start that comes near enough will do.
    auto reaches = [&](const Vector3& place, float near = 3) {
        for (const Vector3& start : starts)
            if (auto way = NavMesh::FindPath(start, place); !way.empty() && (way.back() - place).Flat().Length() < near) return true;
        return false;
    };
    auto leap = [&](std::string_view word, int stage) { // by pads, and up the ladders that the player builds
        // The far end becomes a new start if the pad or ladder is open, its near end can be
        // reached and its far end can't be yet. The last condition keeps the list from growing
        // with starts that add nothing. A thing without "opens" counts as open from the beginning.
        for (const Land::Thing* thing : land->Things(word, stage)) {
            Vector2 to = word == "pad" ? Vector2{thing->text.Number("to"), thing->text.Number("to", 0, 1)} : thing->Place(1);
            bool isOpen = !thing->text.Has("opens") || WorldManager::Instance().UnlockedStage() >= int(thing->text.Number("opens"));
            if (isOpen && reaches(On(land, thing->Place()), 1) && !reaches(On(land, to), 1)) starts.push_back(On(land, to));
        }
    };
    // Pads are tried again after the ladders, since the top of a ladder may be the first place
    // from which a pad can be reached.
    for (int stage = 1; stage <= 6; ++stage) {
        leap("pad", stage);
        leap("ladder", stage);
        leap("pad", stage);
        SceneObject* stairs = nullptr;
        if (stage == 6 && (stairs = world->GetObject()->Find("Stair_Stage6/Barrier"))) stairs->SetActive(false); // built
        for (std::string_view word : {"spawner", "harvest", "building", "chest", "gift", "npc"})
            for (const Land::Thing* thing : land->Things(word, stage))
                EXPECT_TRUE(reaches(On(land, thing->Place()))) << word << " " << thing->text.Arg(0) << " of stage " << stage;
        // Here the path has to end within 1 instead of 3. With the wider limit a place close
        // behind a closed gate would count as reached, though the path stops in front of it.
        for (int later = stage + 1; later <= 6; ++later)
            for (std::string_view word : {"spawner", "harvest", "building", "chest", "gift", "npc"})
                for (const Land::Thing* thing : land->Things(word, later))
                    EXPECT_FALSE(reaches(On(land, thing->Place()), 1)) << word << " " << thing->text.Arg(0) << " of stage " << later;
        // The old starts must go: they lie on the near side, from where home can be reached
        // anyway, and would hide that the long bridge is still closed. So for stages 1 to 5 home
        // is expected to be within reach, and for stage 6 not before the boss has fallen.
        if (stage == 6) starts = {On(land, land->Things("spawner", 6).back()->Place())}; // from the last boss home over the bridge
        EXPECT_EQ(reaches(On(land, land->FindPoint("home")->Place())), stage < 6);

        // Bosses count from 0, so the boss of stage 1 is number 0. Right after the call the
        // opening is still running, which is why the next line expects it to be unfinished.
        WorldManager::Instance().UnlockedStage_EnemyKill(0, stage - 1);
        EXPECT_FALSE(WorldManager::Instance().IsStageUnlockFinish());
        play.Until([] { return WorldManager::Instance().IsStageUnlockFinish(); });
        play.Until([] { return !CameraManager::Instance()->IsCameraMoving(); });
        EXPECT_TRUE(Player::Instance()->EnableJoyStickControl());
        EXPECT_TRUE(reaches(On(land, land->FindPoint("home")->Place())));
    }
}

// From the first point through all lands to the last gate, and over the long bridge home: on foot, among the foes.
TEST(World, IsWalkedAllTheWayRound) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime);
    // The foes stay where they are, but must not end the walk by killing the hero.
    BattleManager::CheatSetInvinsible(true);
    Player* hero = Player::Instance();
    World* world = FindWorld();
    const Land* land = world->GetLand();
    for (int stage = 1; stage <= 6; ++stage) {
        for (std::string_view word : {"ladder", "stairs"})
            for (const Land::Thing* way : land->Things(word, stage)) {
                // Ladders and stairs are buildings, named by the second number of their entry.
                // They are put up at once, without their price, so that the way exists before the
                // hero comes to it.
                WorldManager::Instance()
                    .GetBuildingController(int32_t(way->text.Number(1)))
                    ->CheatChangeState(BuildingStateType::Installed);
                if (word == "stairs") continue;
                Vector3 foot = On(land, way->Place()), end = On(land, way->Place(1));
                // He is steered to a point 0.9 beyond the foot towards the end, so that he surely
                // runs into the ladder: with the foot at (0, 0) and the end at (0, 5) the goal is
                // (0, 0.9). Whether WalkTo arrives isn't asked, because the ladder may take him
                // away before; what counts is that he is at the end within 3 seconds.
                WalkTo(play, foot + (end - foot).Flat().Normalized() * 0.9f, 0.4f);
                EXPECT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), end) < 0.5f; }, 3)) << way->text.Arg(0);
                play.Seconds(0.2);
            }
        for (const Land::Thing* gate : land->Things("gate", stage))
            if (int(gate->text.Number(0)) == stage + 1)
                ASSERT_TRUE(WalkTo(play, On(land, gate->Place()), 2)) << "the gate of stage " << stage + 1;
        // He stands before the gate of the next stage and still belongs to this one. The check
        // comes before the boss falls, so the stage is known to follow from where he is.
        EXPECT_EQ(WorldManager::Instance().CurrentStage(), stage);
        WorldManager::Instance().UnlockedStage_EnemyKill(0, stage - 1);
        play.Until([] { return WorldManager::Instance().IsStageUnlockFinish() && !CameraManager::Instance()->IsCameraMoving(); });
    }
    EXPECT_EQ(WorldManager::Instance().CurrentStage(), 6);
    EXPECT_TRUE(WalkTo(play, world->TF_Home()->Position(), 2));
    EXPECT_EQ(WorldManager::Instance().CurrentStage(), 1);
}

TEST(World, WhoPushesAtTheShoreBesideABridgeComesOntoIt) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    Player::Instance()->ForceMove({-82.8f, 0, -34.1f});
    // The thumb goes 100 up and just 20 to the side, so he pushes against the shore rather than
    // along it. From z = -34.1 he must get past -30, which he can't do by standing there.
    play.Drag({{360, 900}, {380, 800}, {380, 800}}, 4);
    EXPECT_GT(Player::Instance()->CurPosition().z, -30);
}

TEST(World, NobodySticksAtTheCornersOfABridge) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    // Skipping to a later quest shall not send the camera travelling while the hero is being
    // steered.
    QuestManager::SetIsSkipCamera(true);
    play.SkipToQuest(12);
    Player::Instance()->SetInvincible(true);
    play.Seconds(5);
    // The goal lies at x = 0, and the starts are to the left of it, nearly below it and to the
    // right, so the bridge is entered from different sides. ForceMove makes each try independent
    // of where the last one ended.
    for (const Vector3& place : {Vector3(-20, 0, -64), Vector3(-6, 0, -62), Vector3(9, 0, -62)}) {
        Player::Instance()->ForceMove(place);
        EXPECT_TRUE(WalkTo(play, {0, 0, -20}, 1.5f)) << place.x;
    }
}

TEST(World, PadsCarryTheHeroAndTheWaysOutAreFoldedUntilTheirGateOpens) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    Player* hero = Player::Instance();
    World* world = FindWorld();
    // Pads are numbered from 1 here, while the list begins at 0.
    auto padOf = [&](size_t number) { return world->GetLand()->Things("pad")[number - 1]; };
    // The distance is taken without height, so the result tells whether he was carried: near 0 he
    // was, and a large value means that he stayed where he was put.
    auto leap = [&](size_t number) { // the hero steps onto a pad; how far from its end he is then
        const Land::Thing* pad = padOf(number);
        hero->ForceMove(On(world->GetLand(), pad->Place()));
        play.Seconds(2);
        return (hero->CurPosition() - On(world->GetLand(), {pad->text.Number("to"), pad->text.Number("to", 0, 1)})).Flat().Length();
    };
    EXPECT_LT(leap(1), 0.5f); // a rootling is waiting for him, and he steps up to it
    EXPECT_LT(leap(2), 0.5f);
    EXPECT_TRUE(hero->IsShortCutUsable());
    // An end outside of all lands gives no stage above 0, and a pad must not lead there.
    for (const NavJump* pad : Living<NavJump>())
        EXPECT_GT(LandWatch::StageAt(*world, pad->End()), 0) << pad->End().x << " " << pad->End().z << " is only to look at";
    ASSERT_EQ(padOf(4)->text.Number("opens"), 3);
    EXPECT_GT(leap(4), 5) << "folded";
    // The pad opens with stage 3. The fall of boss 0 opens stage 2 and that of boss 1 stage 3, so
    // both are needed, in this order, and each opening has to finish before the next.
    for (int boss : {0, 1}) {
        WorldManager::Instance().UnlockedStage_EnemyKill(0, boss);
        play.Until([] { return WorldManager::Instance().IsStageUnlockFinish() && !CameraManager::Instance()->IsCameraMoving(); });
    }
    // The jump that began by itself has to end before he is moved, and he is taken home so that
    // the last leap begins with a fresh step onto the pad.
    play.Until([&] { return !hero->UsingShortCut; }); // he stood on it as it opened
    hero->ForceMove(world->TF_Home()->Position());
    play.Seconds(1);
    EXPECT_LT(leap(4), 0.1f);
}

// A bat dies over the river.
TEST(World, GoodsThatFallIntoTheWaterCanBeGot) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    constexpr Vector3 river(-5, 1, -35.5f);
    Vector3 shore;
    // There is no ground within 2 of the place where the goods appear. Coins that are later within
    // 1.5 of it must therefore have moved towards the shore.
    ASSERT_FALSE(NavMesh::FindNearest(river, 2, shore));
    StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType::Stackable_Gold, 8, 8, river, true, 1);
    play.Seconds(1.5f);
    // Pieces that aren't active are left out, as they aren't lying in the world. The shore that
    // FindNearest writes is of no interest, just whether it finds one.
    auto isNear = [&](const StackableItem* coin) {
        return coin->GetObject()->IsActiveInHierarchy() && NavMesh::FindNearest(coin->GetObject()->Position(), 1.5f, shore);
    };
    EXPECT_EQ(std::ranges::count_if(Living<StackableItem>(), isNear), 8);
}

TEST(World, ABoardCarriesHimFromAnywhereOnIt) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    const Land* land = FindWorld()->GetLand();
    const Land::Thing* board = land->Things("leap").at(0);
    // The board works from both ends, and "to" holds the two landing places one after the other:
    // end 0 reads the numbers 0 and 1, end 1 the numbers 2 and 3.
    for (int end : {0, 1}) {
        Player::Instance()->ForceMove(On(land, board->Place(end)));
        play.Seconds(2);
        const Vector2 there{board->text.Number("to", 0, 2 * end), board->text.Number("to", 0, 2 * end + 1)};
        EXPECT_LT((Player::Instance()->CurPosition() - On(land, there)).Flat().Length(), 0.5f) << end;
    }
}

TEST(World, WhoEntersAnEdgeSomewhereLandsAtTheSamePlaceOfTheOther) {
    Play play("EmptyScene");
    SceneObject* original =
        Template::Parse("<ShortCutLineObject tf_StartPoint_A='A' tf_StartPoint_B='B' tf_EndPoint_A='C' tf_EndPoint_B='D'>"
                        "<Object name='A'/><Object name='B' position='4 0 0'/>"
                        "<Object name='C' position='0 1 10'/><Object name='D' position='8 1 10'/></ShortCutLineObject>",
                        "Pad.xml", "Pad");
    auto* pad = Copy(original)->GetComponent<ShortCutLineObject>();
    Destroy(original);
    // The share of the way along the first edge is carried over to the second. The first runs from
    // x = 0 to 4 and the second from 0 to 8, so x = 1 is a quarter and lands at 2; height and z
    // come from the second edge alone. Beyond the ends the share stops at 0 or 1: -5 lands at 0,
    // and 9 at 8.
    EXPECT_EQ(pad->GetEndPos({1, 0, -3}), Vector3(2, 1, 10));
    EXPECT_EQ(pad->GetEndPos({-5, 0, 0}), Vector3(0, 1, 10));
    EXPECT_EQ(pad->GetEndPos({9, 2, 1}), Vector3(8, 1, 10));
}
