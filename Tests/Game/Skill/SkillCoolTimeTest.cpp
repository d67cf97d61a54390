/*
 * Equips weapons in the running game and checks the strip of cool-time icons: how many show, how
 * they fill, where a tap moves the strip, and that it covers no button. Both tests count through
 * Icons(), which looks the strip up anew at each call.
 */
#include "Engine/Canvas/Widgets.h"
#include "Game/Common/RoomOnScreen.h"
#include "Game/Common/ViewManager.h"
#include "Game/Skill/SkillCoolTimeViewList.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

static std::vector<SkillCoolTimeView*> Icons() { // those that are shown, wherever the strip is
    // The search brings back hidden icons too, so they are filtered out next.
    auto all = ViewManager::GetView<SkillCoolTimeViewList>()->GetObject()->GetComponentsInChildren<SkillCoolTimeView>(true);
    std::erase_if(all, [](auto* icon) { return !icon->GetObject()->IsActive(); });
    return {all.begin(), all.end()};
}

TEST(SkillCoolTimes, AreShownForTheWeaponsThatTheHeroCarries) {
    Play play;
    play.UntilGameScene();
    auto* strip = ViewManager::GetView<SkillCoolTimeViewList>();
    EXPECT_TRUE(Icons().empty());
    EXPECT_FALSE(strip->BTN_TogglePosition->GetObject()->IsActive());
    WeaponManager::SetUnlockedSlotCount(3);
    for (int weapon : {1004, 2004, 3004}) WeaponManager::AcquireWeapon(weapon);
    WeaponManager::EquipBestWeapons();
    play.Frames(2);
    ASSERT_EQ(Icons().size(), 3u);

    auto* first = Icons()[0];
    EXPECT_GT(first->IMG_Fill->FillAmount(), 0.9f); // a new skill has to get ready first
    play.Until([&] { return first->IMG_Fill->FillAmount() < 0.9f; });

    // The sixth tap closes the circle: after Invisible the strip is at Right again.
    for (const char* place : {"Top", "Middle", "Bottom", "Bottom_Right", "Invisible", "Right"}) {
        play.Tap("SkillCoolTimeViewList/BTN_TogglePosition");
        EXPECT_EQ(first->GetObject()->Parent()->Name(), place);
    }
    WeaponManager::UnequipWeapon(1);
    play.Frames(2);
    EXPECT_EQ(Icons().size(), 2u);
}

TEST(SkillCoolTimes, LieOnNoButton) {
    Play play;
    play.UntilGameScene();
    WeaponManager::SetUnlockedSlotCount(6);
    for (int weapon : {1004, 2004, 3004, 4004, 5004, 6004}) WeaponManager::AcquireWeapon(weapon);
    WeaponManager::EquipBestWeapons();
    ASSERT_EQ(Icons().size(), 6u);
    SceneObject* layer = ViewManager::GetView<LobbySideMenuButtons>()->GetObject()->Parent(); // with an offer, tasks and counters
    auto* strip = ViewManager::GetView<SkillCoolTimeViewList>();
    // The strip is moved after each round, so the number matches its real place only if it starts
    // at Right and moves in the order of the enumeration.
    for (int place = SkillCoolTimeViewList::Right; place < SkillCoolTimeViewList::Invisible; ++place, strip->ToggleSkillUIPosition())
        for (Button* button : layer->GetComponentsInChildren<Button>(true)) {
            // A new room for each button, so that two buttons that overlap each other don't count.
            RoomOnScreen room;
            room.Take(RectTransform::Of(button->GetObject())->WorldRect());
            for (auto* icon : Icons()) EXPECT_FALSE(room.IsTaken(icon->GetRectTransform()->WorldRect())) << place << " " << button->Name();
        }
}
