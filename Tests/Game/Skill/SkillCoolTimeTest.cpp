#include "Engine/Canvas/Widgets.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingUpgradeView.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Skill/SkillCoolTimeViewList.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/SkillData.h"
#include "Game/Types/Hero.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

TEST(SkillCoolTimes, AreShownForTheWeaponsThatTheHeroCarries) {
    Play play;
    play.UntilGameScene();
    auto* strip = ViewManager::GetView<SkillCoolTimeViewList>();
    auto icons = [&] {
        std::vector<SkillCoolTimeView*> shown;
        for (auto* icon : strip->GetObject()->GetComponentsInChildren<SkillCoolTimeView>())
            if (icon->GetObject()->IsActive()) shown.push_back(icon);
        return shown;
    };
    EXPECT_TRUE(icons().empty());
    EXPECT_FALSE(strip->BTN_TogglePosition->GetObject()->IsActive());
    WeaponManager::SetUnlockedSlotCount(3);
    for (int weapon : {1004, 2004, 3004}) WeaponManager::AcquireWeapon(weapon);
    WeaponManager::EquipBestWeapons();
    play.Frames(2);
    ASSERT_EQ(icons().size(), 3u);

    auto* first = icons()[0];
    EXPECT_GT(first->IMG_Fill->FillAmount(), 0.9f); // a new skill has to get ready first
    play.Until([&] { return first->IMG_Fill->FillAmount() < 0.9f; });

    play.Tap("SkillCoolTimeViewList/BTN_TogglePosition");
    EXPECT_EQ(first->GetObject()->Parent()->Name(), "Top");
    WeaponManager::UnequipWeapon(1);
    play.Frames(2);
    EXPECT_EQ(icons().size(), 2u);
}

TEST(SkillCoolTimes, MakeRoomForTheHeroBesideAGiant) {
    Play play;
    play.UntilGameScene();
    WeaponManager::SetUnlockedSlotCount(3);
    for (int weapon : {1004, 2004, 3004}) WeaponManager::AcquireWeapon(weapon);
    WeaponManager::EquipBestWeapons();
    auto* strip = ViewManager::GetView<SkillCoolTimeViewList>();
    strip->ToggleSkillUIPosition();
    strip->ToggleSkillUIPosition();                          // to the middle
    SceneObject* giant = WorldManager::Instance().TF_Home(); // any big thing
    Player::Instance()->ForceMove(giant->Position() - Vector3(0, 0, 7));
    CameraManager::Instance()->AddOpponent(giant);
    play.Seconds(4);
    Vector3 feet = Camera::Main()->WorldToScreenPoint(Hero::Place());
    for (auto* icon : strip->GetObject()->GetComponentsInChildren<SkillCoolTimeView>()) {
        Vector2 middle = icon->GetRectTransform()->ScreenCenter();
        EXPECT_TRUE(std::abs(middle.x - feet.x) > 80 || middle.y < feet.y - 90 || middle.y > feet.y + 180) << middle.x << " " << middle.y;
    }
    auto* icon = strip->GetObject()->GetComponentInChildren<SkillCoolTimeView>(); // he circles, they don't
    const Vector2 before = icon->GetRectTransform()->ScreenCenter();
    for (Vector3 place : {Vector3(7, 0, 0), Vector3(0, 0, 7), Vector3(-7, 0, 0), Vector3(0, 0, -7)}) {
        Player::Instance()->ForceMove(giant->Position() + place);
        for (int frame = 0; frame < 60; ++frame) {
            play.Frames(1);
            EXPECT_LT(Distance(icon->GetRectTransform()->ScreenCenter(), before), 1);
        }
    }
}

TEST(SkillCoolTimes, LetTheArrowBeSeen) {
    Play play;
    play.UntilGameScene();
    WeaponManager::AcquireWeapon(1004);
    WeaponManager::EquipBestWeapons();
    ASSERT_TRUE(play.Until([] { return OnboardingArrow::Current() && OnboardingArrow::Current()->Leads(); }));
    play.Seconds(2);
    auto* skill = ViewManager::GetView<SkillCoolTimeViewList>()->GetObject()->GetComponentInChildren<SkillCoolTimeView>();
    auto* group = skill->GetComponent<CanvasGroup>();
    EXPECT_EQ(group->Alpha(), 1);
    auto* place = RectTransform::Of(skill->GetObject()->Parent());
    for (int frame = 0; frame < 20; ++frame) { // he stands beside it, and they make room for him
        place->SetAnchoredPosition(place->AnchoredPosition() + OnboardingArrow::AreaOnScreen().Center() - skill->AreaOnScreen().Center());
        play.Frames(1);
    }
    EXPECT_LT(group->Alpha(), 0.2f);
}

static void BeginWithSixSkills(Play& play) {
    play.UntilGameScene();
    play.Seconds(4);
    WeaponManager::SetUnlockedSlotCount(6);
    for (int weapon : {1004, 2004, 3004, 4004, 5004, 6004}) WeaponManager::AcquireWeapon(weapon);
    WeaponManager::EquipBestWeapons();
}
static Vector2 Finger(Vector2 pixel) { return {pixel.x, float(Screen::Height()) - pixel.y}; }

TEST(SkillCoolTimes, NeverLieOnTheSmallButtons) {
    Play play;
    BeginWithSixSkills(play);
    auto* menu = ViewManager::GetView<LobbySideMenuButtons>();
    for (Button* button : {menu->BTN_Minimap.Get(), menu->BTN_NoAds.Get()}) button->GetObject()->SetActive(true);
    auto* strip = ViewManager::GetView<SkillCoolTimeViewList>();
    SceneObject* giant = WorldManager::Instance().TF_Home(); // any big thing
    CameraManager::Instance()->AddOpponent(giant);
    for (int place = SkillCoolTimeViewList::Right; place < SkillCoolTimeViewList::Invisible; ++place, strip->ToggleSkillUIPosition())
        for (Vector3 way : {Vector3(7, 0, 0), Vector3(7, 0, 5), Vector3(5, 0, -6), Vector3(0, 0, 7)}) {
            Player::Instance()->ForceMove(giant->Position() + way);
            play.Seconds(2);
            RoomOnScreen buttons;
            for (Button* button : {menu->BTN_Minimap.Get(), menu->BTN_Setting.Get(), menu->BTN_NoAds.Get()})
                buttons.TakeAllOf(button->GetObject());
            for (auto* icon : strip->GetObject()->GetComponentsInChildren<SkillCoolTimeView>())
                EXPECT_FALSE(icon->GetObject()->IsActive() && buttons.IsTaken(icon->AreaOnScreen()))
                    << place << ", " << way.x << " " << way.z;
        }
}

// A building's window closes by itself, and who was about to tap its X finds them below.
TEST(SkillCoolTimes, StayWhereTheyAreForATapThatWasMeantForAWindow) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    WeaponManager::AcquireWeapon(1004);
    WeaponManager::EquipBestWeapons();
    auto* strip = ViewManager::GetView<SkillCoolTimeViewList>();
    auto place = [&] { return strip->GetObject()->GetComponentInChildren<SkillCoolTimeView>(true)->GetObject()->Parent()->Name(); };
    Vector2 skill = strip->GetObject()->GetComponentInChildren<SkillCoolTimeView>()->GetRectTransform()->ScreenCenter();
    for (float after : {0.05f, 0.3f, 0.6f}) {
        ViewManager::ShowView<BuildingUpgradeView>(nullptr, {DataBase::Get<BuildingData>(BuildingData::Bonfire)->id});
        play.Seconds(1.5);
        auto* close = RectTransform::Of(ViewManager::GetView<BuildingUpgradeView>()->GetObject()->FindAnywhere("BTN_Close"));
        ASSERT_LT(Distance(close->ScreenCenter(), skill), 60);
        ViewManager::HideView<BuildingUpgradeView>();
        play.Seconds(after);
        play.Tap(Finger(close->ScreenCenter()));
        play.Tap("SkillCoolTimeViewList/BTN_TogglePosition");
        EXPECT_EQ(place(), "Right") << after;
        play.Seconds(2);
    }
    play.Tap("SkillCoolTimeViewList/BTN_TogglePosition");
    EXPECT_EQ(place(), "Top");
}
