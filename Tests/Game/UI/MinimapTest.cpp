/*
 * Opens the minimap in a running game, moves the hero and checks that his point and the boss
 * levels are right and that the window closes. Mapping without a hero has to report an error.
 */
#include "Engine/Canvas/Widgets.h"
#include "Game/Battle/Player.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Minimap/MinimapManager.h"
#include "Game/Minimap/MinimapView.h"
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
    // World x and z become x and y on the map, scaled by 640 / 252: 12 gives about 30.5 and -25
    // about -63.5. One unit of tolerance is allowed.
    EXPECT_NEAR(point.x, 12 / 252.f * 640, 1);
    EXPECT_NEAR(point.y, -25 / 252.f * 640, 1);
    std::string levels;
    for (auto* boss : map->GetObject()->GetComponentsInChildren<MinimapBossIcon>()) levels += boss->TMP_Level->GetText() + " ";
    EXPECT_EQ(levels, "Lv4 Lv7 Lv10 Lv18 Lv31 Lv50 ");
    play.Tap("MinimapView/Main/Window/BTN_Close");
    EXPECT_FALSE(ViewManager::GetView<MinimapView>()->GetObject()->IsActive());

    ExpectError("[MinimapManager - Init] playerTrans 가 널입니다.");
    MinimapManager::Remap(nullptr, WorldManager::Instance().TF_WorldCenter());
}
