#include "Engine/Core/Scene.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Skill/SkillCoolTimeViewList.h"
#include "Game/Statics/EnemyData.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UI/StackableItemListView.h"
#include "Game/UI/UIGroupManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Game/Battle/Fight.h"

using namespace Vantrel;

static Rect OnScreen(const SceneObject* object) {
    auto corners = RectTransform::Of(object)->WorldCorners();
    const Canvas* canvas = RectTransform::Of(object)->GetCanvas()->Root();
    Vector2 low = canvas->WorldToScreen(corners[0]), size = canvas->WorldToScreen(corners[2]) - low;
    return {low.x, low.y, size.x, size.y};
}

// The sign of the hunt, his skills and what the smith made: each can be read, wherever he stands.
TEST_F(Fight, NothingThatIsToldLiesOnAnother) {
    TakeDagger();
    WeaponManager::SetUnlockedSlotCount(5);
    for (int weapon : {1004, 2004, 3004, 4004, 5004}) WeaponManager::AcquireWeapon(weapon);
    WeaponManager::EquipBestWeapons();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    auto* skills = ViewManager::GetView<SkillCoolTimeViewList>();
    for (int i = 0; i < 3; ++i) skills->ToggleSkillUIPosition(); // below
    Ref<SceneObject> giant = SceneObject::Create("Giant");
    giant->SetPosition(hero->CurPosition());
    auto* menu = ViewManager::GetView<LobbySideMenuButtons>();
    SceneObject* sign = Scene::Find("UILayerGroup")->FindAnywhere("IMG_Auto");
    sign->SetActive(true); // as if he hunted by himself
    int seen = 0;
    for (float away : {4.f, 6.f, 8.f}) {
        hero->ForceMove(giant->Position() - Vector3(away / 2, 0, away));
        CameraManager::Instance()->AddOpponent(giant.Get());
        play.Seconds(3);
        menu->PutIn(ItemFormFillInfo::CreateFillInfo_StackableItem(E_StackableItemType::Stackable_Gold, 5));
        SceneObject* card = menu->GetObject()->FindAnywhere("RTF_PutIn");
        for (int i = 0; i < 6; ++i) { // then it flies off
            play.Seconds(0.1);
            if (i < 3 || !sign->IsActiveInHierarchy()) continue; // it comes
            ++seen;
            std::vector<Rect> areas{OnScreen(card), OnScreen(sign)};
            for (auto* skill : skills->GetObject()->GetComponentsInChildren<SkillCoolTimeView>())
                areas.push_back(OnScreen(skill->GetObject()));
            ASSERT_GT(areas.size(), 4u);
            for (size_t a = 0; a < 2; ++a)
                for (size_t b = a + 1; b < areas.size(); ++b) {
                    Vector2 apart = areas[a].Center() - areas[b].Center(), reach = (areas[a].Size() + areas[b].Size()) / 2;
                    EXPECT_TRUE(std::abs(apart.x) > reach.x - 2 || std::abs(apart.y) > reach.y - 2) << away << ": " << a << " on " << b;
                }
        }
        play.Seconds(2);
    }
    EXPECT_GT(seen, 5);
}
