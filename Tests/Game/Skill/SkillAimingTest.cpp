/*
 * Runs the game and drags a thumb over a skill button to check what aiming does: time slows to
 * 0.05 while the thumb is down, and the aiming view turns with the drag. The button reaches the
 * hero and the view through listeners, so both are added before the first drag.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Math/Mathf.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Battle/ActiveSkillButtonBase.h"
#include "Game/Battle/Player.h"
#include "Game/Battle/SkillAimingManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/UI/UIGroupManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

TEST(SkillAiming, TheWorldSlowsDownWhileASkillIsAimedAndTheViewFollows) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    SceneObject* layer = UIGroupManager::Instance().GetLayerTransform(UILayerType::RTF_LobbyMain)->GetObject();
    auto* button = ObjectUtil::LoadAndInstantiate<ActiveSkillButtonBase>("UI/SkillButton", layer);
    button->Init();
    auto* view = SkillAimingManager::ShowAimingView(E_SkillAimingType::Straight, {Player::Instance()->CurPosition()}, 1, 6, -1, nullptr);
    ActiveSkillButtonBase::AddListener(Player::Instance());
    ActiveSkillButtonBase::AddListener(view);
    ActiveSkillButtonBase::AddListener(view); // counts once

    // This drag lasts 0.5 s, so the check after 0.3 s falls within it and the one after 0.8 s
    // follows its end.
    Thumb::Drag({{360, 640}, {440, 640}}, 0.5, Time::InterfaceNow()); // to the right
    play.Seconds(0.3);
    EXPECT_FLOAT_EQ(TimeManager::TimeScale(), 0.05f);
    EXPECT_NEAR(view->GetObject()->Forward().x, 1, 0.001f);
    play.Seconds(0.5);
    EXPECT_EQ(TimeManager::TimeScale(), 1);
    EXPECT_TRUE(view->GetObject()->IsActive());

    // A drag of 5 s still runs when the button is destroyed.
    Thumb::Drag({{360, 640}, {360, 560}}, 5, Time::InterfaceNow());
    play.Seconds(0.3);
    Destroy(button->GetObject()); // whoever takes the button away must not leave the world at a crawl
    play.Seconds(0.1);
    EXPECT_EQ(TimeManager::TimeScale(), 1);
    EXPECT_FALSE(view->GetObject()->IsActive());
}
