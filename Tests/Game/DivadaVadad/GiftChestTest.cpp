#include "Game/DivadaVadad/GiftChest.h"
#include "Engine/Canvas/Text.h"
#include "Engine/Core/Scene.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/Camera.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/Player.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Common/Welcome.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Navigator/NavigatorManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestPanelView.h"
#include "Game/Statics/ChestData.h"
#include "Game/Types/Hero.h"
#include "Game/UI/OptionView.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

static void UntilGiftsComeAtOnce(Play& play) {
    GiftChestSpawnerController::ForceSpawn = true;
    GiftChestSpawnerController::ForceRespawnTime = 1;
    play.UntilGameScene();
    play.Seconds(3);
}

TEST(GiftChest, OpensForWhoeverStaysAndGivesWhatItHolds) {
    Play play;
    UntilGiftsComeAtOnce(play);
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenGiftChest, true);
    Scene::FindComponent<GiftChestSpawnerController>()->RestartSpanwerSequence();
    play.Seconds(2);
    auto* chest = Scene::FindComponent<GiftChestController>();
    ASSERT_TRUE(chest);
    int64_t gems = UserCurrencyManager::Gem() + UserCurrencyManager::Gold();
    Player::Instance()->ForceMove(chest->GetObject()->Position());
    play.Seconds(0.5);
    Player::Instance()->ForceMove({0, 0, -9}); // too early: it begins anew
    play.Seconds(1);
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::AcquireGiftChest, 0), 0);
    Player::Instance()->ForceMove(chest->GetObject()->Position());
    play.Seconds(4);
    EXPECT_FALSE(Welcome::IsNow() || Welcome::Tell("A note")); // the gift is all that one sees
    play.Tap("GiftChestView/BTN_Clame");
    play.Seconds(2);
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::AcquireGiftChest, 0), 1);
    EXPECT_GT(UserCurrencyManager::Gem() + UserCurrencyManager::Gold(), gems);
}

TEST(GiftChest, IsHisOnceThoughTheGameEndsWhileItOpens) {
    for (bool isTaken : {true, false}) {
        TestFolder folder;
        Play::Before(folder.path, [&](Play& play) {
            UntilGiftsComeAtOnce(play);
            OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenGiftChest, true);
            Scene::FindComponent<GiftChestSpawnerController>()->RestartSpanwerSequence();
            play.Seconds(2);
            Player::Instance()->ForceMove(Scene::FindComponent<GiftChestController>()->GetObject()->Position());
            play.Seconds(4);
            if (isTaken) play.Tap("GiftChestView/BTN_Clame");
            play.Seconds(0.5);
            _exit(testing::Test::HasFailure());
        });
        Play::Before(folder.path, [&](Play& play) {
            play.UntilGameScene();
            for (const GiftChestData* gift : GiftChestData::GetDataByLevel(1))
                EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(E_StackableItemType(gift->currency_type)), gift->amount) << isTaken;
        });
    }
}

static Player* OpenLands(Play& play, int giants) {                 // and nobody can hurt him there
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime); // the bridge is open
    for (int giant = 0; giant < giants; ++giant) WorldManager::Instance().UnlockedStage_EnemyKill(0, giant);
    play.Seconds(40);
    BattleManager::CheatSetInvinsible(true);
    Player::Instance()->SetInvincible(true);
    return Player::Instance();
}

// From the snow by a pad, home and to the far west. He knows nothing but the mark.
TEST(GiftChest, ItsMarkLeadsThereAndItsMetresShrink) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    Player* hero = OpenLands(play, 4);
    for (auto& [from, to] :
         {std::pair(Vector3(-3.4f, 0, 74.6f), Vector3(14, 0, 11.4f)), {Vector3(-3.4f, 0, 74.6f), Vector3(-90, 0, 29.4f)}}) {
        hero->ForceMove(from);
        play.Seconds(3); // the camera is there, too
        auto* chest = ObjectUtil::LoadAndInstantiate<GiftChestController>("GiftChest/Prefabs/Item_GiftChest", nullptr, to);
        chest->Init(1, 120);
        play.Frames(2);
        SceneObject* mark = Scene::FindComponent<GiftChestNavigator>()->GetObject();
        SceneObject *arrow = mark->FindAnywhere("RTF_Arrow"), *point = mark->FindAnywhere("RTF_Point");
        auto metres = [&] { return std::atoi(mark->FindAnywhere("TMP_Info")->GetComponent<Text>()->GetText().c_str()); };
        int least = metres();
        for (int i = 0; i < 100 && arrow->IsActiveInHierarchy(); ++i) {
            if (ViewManager::IsScreenOpen()) ViewManager::GoBack();
            EXPECT_LE(metres(), least + 8) << "at " << hero->CurPosition().x << " " << hero->CurPosition().z;
            EXPECT_GT(point->LocalPosition().XY().Length(), 150) << "it lies in the middle of the picture";
            least = std::min(least, metres());
            float angle = arrow->EulerAngles().z * Deg2Rad;
            play.Drag({{360, 900}, {360 + 130 * std::cos(angle), 900 - 130 * std::sin(angle)}}, 0.4);
        }
        EXPECT_FALSE(arrow->IsActiveInHierarchy()) << "He stands at " << hero->CurPosition().x << " " << hero->CurPosition().z;
        chest->Release();
        play.Frames(2);
    }
}

TEST(GiftChest, ItsMarkIsReadWhereTheMenuHidesIt) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    for (float south : {5.f, 7.f, 9.f, 30.f}) {
        Vector3 place = Player::Instance()->CurPosition() - Vector3::Forward * south;
        auto* chest = ObjectUtil::LoadAndInstantiate<GiftChestController>("GiftChest/Prefabs/Item_GiftChest", nullptr, place);
        chest->Init(1, 120);
        play.Seconds(1);
        auto* text = Scene::FindComponent<GiftChestNavigator>()->GetObject()->FindAnywhere("TMP_Info")->GetComponent<Text>();
        constexpr float menu = 142, lines = 50; // pixels
        EXPECT_GT(text->GetRectTransform()->ScreenCenter().y + text->GetRectTransform()->Size().y / 2 - lines, menu) << south;
        chest->Release();
        play.Frames(2);
    }
}

TEST(GiftChest, BehindATasksPlateItIsShownTheWayTo) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    Vector2 plate = RectTransform::Of(ViewManager::GetView<QuestPanelViewList>()->GetObject()->FindAnywhere("TMP_Desc"))->ScreenCenter();
    Vector3 place = Hero::Place(); // there the plate lies over it
    for (int i = 0; i < 400; ++i) {
        Vector2 way = plate - Camera::Main()->WorldToScreenPoint(place).XY();
        place += Vector3(way.x, 0, way.y) * 0.003f;
    }
    auto* chest = ObjectUtil::LoadAndInstantiate<GiftChestController>("GiftChest/Prefabs/Item_GiftChest", nullptr, place);
    chest->Init(1, 120);
    play.Seconds(1);
    EXPECT_TRUE(Scene::FindComponent<GiftChestNavigator>()->GetObject()->FindAnywhere("RTF_Arrow")->IsActive());
    chest->Release();
}

// He who won't be there for long is marked alike.
TEST(GiftChest, ItsGaugeFillsBesideTheHero) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    for (Vector3 from : {Vector3(0, 0, -1), {0, 0, 1}, {0, 0, 1.8f}, {-0.6f, 0, 0.5f}}) {
        auto* chest = ObjectUtil::LoadAndInstantiate<GiftChestController>("GiftChest/Prefabs/Item_GiftChest", nullptr, Vector3(0, 0, -10));
        chest->Init(1, 120);
        Player::Instance()->ForceMove(chest->GetObject()->Position() + from);
        play.Seconds(0.6);
        auto* gauge = Scene::FindComponent<GiftChestCaptureGauge>();
        ASSERT_TRUE(gauge);
        Vector2 apart = RectTransform::Of(gauge->GetObject()->FindAnywhere("IMG_Gauge"))->ScreenCenter() -
                        Camera::Main()->WorldToScreenPoint(Hero::Center()->Position()).XY();
        EXPECT_TRUE(std::abs(apart.x) > 90 || std::abs(apart.y) > 120) << from.x << " " << from.z << ": " << apart.x << " " << apart.y;
        chest->Release();
        play.Frames(2);
    }
}

TEST(GiftChest, MarksInOneDirectionStandSideBySide) {
    Play play;
    play.UntilGameScene();
    play.Seconds(8);
    Player::Instance()->ForceMove({0, 0, -9});
    for (auto [x, z] : {std::pair(0.f, -40.f), {30, -9}, {-30, -9}, {0, 40}}) {
        GiftChestController* gifts[2];
        for (auto& gift : gifts) {
            gift = ObjectUtil::LoadAndInstantiate<GiftChestController>("GiftChest/Prefabs/Item_GiftChest", nullptr, Vector3(x, 0, z));
            gift->Init(1, 120);
        }
        play.Seconds(1);
        std::vector<Vector2> marks;
        for (auto* mark : Living<GiftChestNavigator>())
            marks.push_back(RectTransform::Of(mark->GetObject()->FindAnywhere("RTF_Arrow"))->ScreenCenter());
        ASSERT_EQ(marks.size(), 2u);
        Vector2 apart = marks[0] - marks[1];
        constexpr float width = 105, height = 150; // with the words
        EXPECT_TRUE(std::abs(apart.x) > width || std::abs(apart.y) > height) << x << " " << z << ": " << apart.x << " " << apart.y;
        for (auto* gift : gifts) gift->Release();
        play.Frames(2);
    }
}

// Both come up at once when he lands somewhere.
TEST(GiftChest, ItsMarkAndTheWayHomeDontLieOnEachOther) {
    Play play;
    play.UntilGameScene();
    play.Seconds(8);
    Player* hero = Player::Instance();
    auto* chest = ObjectUtil::LoadAndInstantiate<GiftChestController>("GiftChest/Prefabs/Item_GiftChest", nullptr, Vector3(32, 0, -9));
    chest->Init(1, 120);
    int seen = 0;
    for (float side : {30.f, -30.f, 28.f}) {
        SceneObject* home = SceneObject::Create("Home");
        home->SetPosition({side, 0, -9});
        chest->GetObject()->SetPosition({side * 1.1f, 0, -10});
        hero->ForceMove({0, 0, -9});
        NavigatorManager::Play(ENavigator::Home, hero->GetObject(), home);
        for (int i = 0; i < 60; ++i) {
            play.Frames(1);
            auto* mark = Scene::FindComponent<GiftChestNavigator>()->GetObject()->FindAnywhere("RTF_Point");
            auto* fire = Scene::FindComponent<NavigatorView>();
            if (!fire || !mark->IsActiveInHierarchy() || !fire->AreaOnScreen().width) continue;
            ++seen;
            Vector2 apart = RectTransform::Of(mark->FindAnywhere("RTF_Arrow"))->ScreenCenter() - fire->AreaOnScreen().Center();
            EXPECT_TRUE(std::abs(apart.x) > 80 || std::abs(apart.y) > 80) << side << ", frame " << i << ": " << apart.x << " " << apart.y;
        }
        NavigatorManager::Stop(ENavigator::Home);
        Destroy(home);
    }
    EXPECT_GT(seen, 90);
    chest->Release();
}

TEST(GiftChest, WhoTapsItsMarkTwiceFliesThereOnce) {
    Play play;
    play.UntilGameScene();
    play.Seconds(8);
    Player::Instance()->ForceMove({0, 0, -9});
    play.Seconds(1);
    auto* chest = ObjectUtil::LoadAndInstantiate<GiftChestController>("GiftChest/Prefabs/Item_GiftChest", nullptr, Vector3(0, 0, -30));
    chest->Init(1, 120);
    play.Seconds(0.5);
    Vector2 mark = RectTransform::Of(Scene::FindComponent<GiftChestNavigator>()->GetObject()->FindAnywhere("RTF_Arrow"))->ScreenCenter();
    for (double wait : {0.3, 3.5}) {
        play.Tap({mark.x, 1280 - mark.y});
        play.Seconds(wait);
    }
    EXPECT_FALSE(CameraManager::Instance()->IsCameraMoving());
}

TEST(GiftChest, ItsClockRestsWithTheWorld) {
    Play play;
    play.UntilGameScene();
    play.Seconds(8);
    auto* chest = ObjectUtil::LoadAndInstantiate<GiftChestController>("GiftChest/Prefabs/Item_GiftChest", nullptr, Vector3(0, 0, -30));
    chest->Init(1, 50);
    auto* text = Scene::FindComponent<GiftChestNavigator>()->GetObject()->FindAnywhere("TMP_Info")->GetComponent<Text>();
    auto left = [&] { return std::atoi(text->GetText().substr(text->GetText().size() - 2).c_str()); };
    play.Seconds(1);
    int before = left();
    ViewManager::ShowView<OptionView>();
    play.Seconds(10);
    ViewManager::HideView<OptionView>();
    play.Seconds(0.5);
    EXPECT_NEAR(left(), before, 1);
    play.Seconds(5);
    EXPECT_NEAR(left(), before - 5, 1);
}

// In each land, and on foot: whoever follows the mark is there in time.
TEST(GiftChest, LiesNearTheHero) {
    Play play;
    UntilGiftsComeAtOnce(play);
    Player* hero = OpenLands(play, 6);
    for (Vector3 from : {Vector3(0, 0, -9), {0, 0, -58}, {-59, 0, -60}, {-86, 0, 22}, {0, 0, 52}, {88, 0, 58}, {100, 0, -50}}) {
        hero->ForceMove(from);
        Scene::FindComponent<GiftChestSpawnerController>()->RestartSpanwerSequence();
        play.Seconds(6);
        auto* chest = Scene::FindComponent<GiftChestController>();
        ASSERT_TRUE(chest) << from.x << " " << from.z;
        Vector3 place = chest->GetObject()->Position();
        float way = 0;
        EXPECT_EQ(NavWay::FindLeg(hero->CurPosition(), place, {}, &way), place);
        EXPECT_LT(way, 65) << from.x << " " << from.z;
        for (const NavShun* ring : Living<NavShun>()) // a giant would keep it closed
            EXPECT_GT((ring->GetObject()->Position() - place).Flat().Length(), ring->Radius()) << place.x << " " << place.z;
    }
}
