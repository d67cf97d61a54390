/*
 * Fills the screen with things to read and then checks on real screen rectangles that they keep
 * clear of each other. The fight is given weapons in five slots, a gold pickup and the hunting
 * sign; OnScreen turns each of them into a rectangle in root canvas coordinates, and the loop at
 * the end compares these in pairs.
 */
#include "Engine/Core/Scene.h"
#include "Game/Common/ViewManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Skill/SkillCoolTimeViewList.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Game/Battle/Fight.h"

using namespace Vantrel;

static Rect OnScreen(const SceneObject* object) {
    auto corners = RectTransform::Of(object)->WorldCorners();
    const Canvas* canvas = RectTransform::Of(object)->GetCanvas()->Root();
    Vector2 low = canvas->WorldToScreen(corners[0]), size = canvas->WorldToScreen(corners[2]) - low;
    return {low.x, low.y, size.x, size.y};
}

// The sign of the hunt, his skills and what the smith made: each can be read.
TEST_F(Fight, NothingThatIsToldLiesOnAnother) {
    TakeDagger();
    WeaponManager::SetUnlockedSlotCount(5);
    for (int weapon : {1004, 2004, 3004, 4004, 5004}) WeaponManager::AcquireWeapon(weapon);
    WeaponManager::EquipBestWeapons();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    auto* skills = ViewManager::GetView<SkillCoolTimeViewList>();
    for (int i = 0; i < 3; ++i) skills->ToggleSkillUIPosition(); // below
    auto* menu = ViewManager::GetView<LobbySideMenuButtons>();
    SceneObject* sign = Scene::Find("UILayerGroup")->FindAnywhere("IMG_Auto");
    sign->SetActive(true); // as if he hunted by himself
    play.Seconds(3);
    menu->PutIn(ItemFormFillInfo::CreateFillInfo_StackableItem(E_StackableItemType::Stackable_Gold, 5));
    play.Seconds(0.4); // it has come, and doesn't fly off yet
    std::vector<Rect> areas{OnScreen(menu->GetObject()->FindAnywhere("RTF_PutIn")), OnScreen(sign)};
    for (auto* skill : skills->GetObject()->GetComponentsInChildren<SkillCoolTimeView>()) areas.push_back(OnScreen(skill->GetObject()));
    ASSERT_GT(areas.size(), 4u);
    // The first two areas are the pickup and the hunting sign, so each is held against what
    // follows it, while skills are not compared with each other.
    for (size_t a = 0; a < 2; ++a)
        for (size_t b = a + 1; b < areas.size(); ++b) {
            // Two rectangles are apart if they clear each other on one axis, less 2 for touching
            // edges: widths 100 and 60 give a reach of 80, so centres 79 apart still pass.
            Vector2 apart = areas[a].Center() - areas[b].Center(), reach = (areas[a].Size() + areas[b].Size()) / 2;
            EXPECT_TRUE(std::abs(apart.x) > reach.x - 2 || std::abs(apart.y) > reach.y - 2) << a << " on " << b;
        }
}
