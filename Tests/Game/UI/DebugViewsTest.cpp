/*
 * Plays the real game up to its game scene, then drives two debug views through ViewManager. One
 * test feeds timed damage to DPSManager and checks the averages and their label; the other moves
 * the camera by slider and resets it.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Time.h"
#include "Engine/Text/DateTime.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/UI/CameraDebugView.h"
#include "Game/UI/DPSView.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

TEST(DamageMeter, AveragesTheLastSeconds) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4); // the camera is back from its first visit, which stops the clock
    auto* view = ViewManager::GetView<DPSView>();
    ViewManager::ShowView<DPSView>();
    EXPECT_FALSE(view->GetObject()->IsActive()) << "seen by players";
    BuildTools::BuildSetting::singleton()._dev = true;
    // Shown again because the first call, made before _dev was set, had to leave the view
    // inactive.
    ViewManager::ShowView<DPSView>();

    // At the check the blows are 10.1, 9.9, 5 and 1 seconds old, so 5000 has just dropped out and
    // (50 + 600 + 300) / 10 gives 95.
    const std::pair<int64_t, double> blows[]{{5000, 0.2}, {50, 4.9}, {600, 4}, {300, 1}}; // and how long until the next one
    for (auto [damage, wait] : blows) {
        DPSManager::RegistDamage(damage);
        Time::SetUtcTicks(Time::UtcTicks() - DateTime::TicksPerDay); // does not matter
        play.Seconds(wait);
    }
    DPSManager::UpdateList();
    // Fits a three-second window: only the 300 is recent enough, and 300 / 3 = 100.
    EXPECT_EQ(DPSManager::DPS_Sec(), 100);
    EXPECT_EQ(DPSManager::DPS_10Sec(), 95);

    DPSManager::RegistDamage(3000);
    TimeManager::StartStopMotion(1);
    // Still inside the one-second stop; the next 0.6 passes its end, and the label can reach (300
    // + 3000) / 3 = 1100.
    play.Seconds(0.9);
    EXPECT_NE(view->TMP_TotalDPS_Sec->GetText(), "1100"); // it stands still with the game
    play.Seconds(0.6);
    EXPECT_EQ(view->TMP_TotalDPS_Sec->GetText(), "1100");
}

TEST(CameraDebug, MovesTheCameraAndBack) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4); // it has settled over the hero
    ViewManager::ShowView<CameraDebugView>();
    auto* camera = CameraManager::Instance();
    // Read before the slider moves, as Reset must bring back exactly these values.
    float radius = camera->Radius(), elevation = camera->Elevation();
    auto* view = ViewManager::GetView<CameraDebugView>();
    view->GetObject()->FindAnywhere("Zoom")->GetComponent<Slider>()->SetValue(20);
    EXPECT_EQ(view->TMP_Value_Zoom->GetText(), "x20");
    EXPECT_EQ(camera->Radius(), 20);
    play.Tap("CameraDebugView/RTF_Frame/BTN_Reset");
    EXPECT_EQ(camera->Radius(), radius);
    EXPECT_EQ(camera->Elevation(), elevation);
}
