#include "Engine/Canvas/Widgets.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/Player.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Minimap/MinimapManager.h"
#include "Game/Minimap/MinimapView.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/Destination.h"
#include "Game/Statics/EnemyData.h"
#include "Tests/Expect.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

TEST(Minimap, FollowsTheHeroAndKnowsTheBosses) {
    Play play;
    play.UntilGameScene();
    MinimapManager::ShowMinimap();
    Player::Instance()->ForceMove(Vector3(12, 0, -25));
    play.Frames(2);
    auto* map = ViewManager::GetView<MinimapView>()->GetObject()->GetComponentInChildren<MinimapPopup>();
    Vector2 point = map->RTF_PlayerPoint->AnchoredPosition();
    EXPECT_NEAR(point.x, 12 / 252.f * 640, 1);
    EXPECT_NEAR(point.y, -25 / 252.f * 640, 1);
    std::string levels;
    for (auto* boss : map->GetObject()->GetComponentsInChildren<MinimapBossIcon>()) levels += boss->TMP_Level->GetText() + " ";
    EXPECT_EQ(levels, "Lv4 Lv7 Lv10 Lv18 Lv31 Lv50 ");
    auto tap = [&](const RectTransform* thing) {
        Vector2 pixel = thing->ScreenCenter();
        play.Tap(Vector2(pixel.x, 1280 - pixel.y));
        return map->TMP_Name->GetText();
    };
    EXPECT_EQ(tap(map->GetObject()->GetComponentInChildren<MinimapBossIcon>()->GetRectTransform()), "Old Knothole");
    EXPECT_EQ(tap(map->RTF_PlayerPoint.Get()), "You");
    EXPECT_TRUE(map->GO_Told->IsActive());
    play.Tap("MinimapView/Main/Window/BTN_Close");
    EXPECT_FALSE(ViewManager::GetView<MinimapView>()->GetObject()->IsActive());

    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime); // the bridge is open
    OnBoardingManager::SetIsBoneFireUnlocked(true);                // a second tap sends him there
    Player::Instance()->ForceMove({0, 0, -13});
    play.Seconds(3);
    play.Drag({{360, 900}, {360, 880}}, 0.1);
    MinimapManager::ShowMinimap();
    play.Seconds(0.5);
    for (bool isSent : {false, true}) {
        play.Tap(Vector2(map->GetRectTransform()->ScreenCenter().x, 1280 - map->GetRectTransform()->ScreenCenter().y));
        EXPECT_EQ(map->TMP_Name->GetText(), "Home");
        EXPECT_EQ(ViewManager::GetView<MinimapView>()->GetObject()->IsActive(), !isSent);
    }
    MinimapManager::ShowMinimap(); // or to a giant whose land is open
    play.Seconds(0.5);
    auto* giant = map->GetObject()->GetComponentInChildren<MinimapBossIcon>();
    EXPECT_TRUE((tap(giant->GetRectTransform()), ViewManager::GetView<MinimapView>()->GetObject()->IsActive()));
    tap(giant->GetRectTransform());
    EXPECT_FALSE(ViewManager::GetView<MinimapView>()->GetObject()->IsActive());
    Vector3 lair = WorldManager::Instance().FindEnemySpawnGroup(giant->Boss()->id)->GetCameraFocusTarget()->Position();
    EXPECT_LT(Distance(Destination::SoughtPlace()->Position(), lair), 1);
    Destination::Seek(WorldManager::Instance().TF_Home());
    auto isHome = [] { return Distance(Player::Instance()->CurPosition(), WorldManager::Instance().TF_Home()->Position()) < 5; };
    EXPECT_TRUE(play.Until(isHome, 15));

    ExpectError("[MinimapManager - Init] playerTrans 가 널입니다.");
    MinimapManager::Remap(nullptr, WorldManager::Instance().TF_WorldCenter());
}
