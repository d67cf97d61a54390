#include "Engine/Core/Scene.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Building/BuildingController.h"
#include "Game/Building/Storehouse.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Common/Welcome.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Skill/SkillCoolTimeViewList.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UI/StackableItemListView.h"
#include "Game/UI/UIGroupManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Game/Battle/Fight.h"

using namespace Vantrel;

// Back from a flight to the next goal he had no time to step aside.
TEST_F(Fight, ANextGoalIsShownWhenTheFightIsOver) {
    TakeDagger();
    int32_t blob = DataBase::Require<EnemyData>(EnemyData::CH1_Slime_2)->id, next;
    hero->ForceMove(WorldManager::Instance().FindEnemySpawnGroup(blob)->GetObject()->Position());
    GlobalEventManager::AddEventCount(E_GlobalEventType::Kill_SpecificEnemy, 3, blob);
    ASSERT_TRUE(play.Until([&] { return hero->InBattle() && !CameraManager::Instance()->IsCameraMoving(); }, 10));
    ASSERT_TRUE(QuestManager::TryCompleteQuest(QuestManager::MAIN_QUEST_GROUP_ID, next));
    while (hero->InBattle()) {
        EXPECT_FALSE(CameraManager::IsVisiting());
        play.Seconds(0.1);
    }
    EXPECT_TRUE(play.Until([] { return CameraManager::IsVisiting(); }, 3));
}

// The camera looks at the giant as well, so he stands low.
TEST_F(Fight, ANoteLiesNeitherOverHimNorOverTheSignOfTheHunt) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    Enemy* giant = Meet("CH1_Wood_Boss");
    giant->OriginStat()->SetMoveSpeed(0);
    SceneObject* sign = Scene::Find("UILayerGroup")->FindAnywhere("IMG_Auto");
    sign->SetActive(true); // as if he hunted by himself
    for (float away : {6.f, 8.f, 10.f}) {
        hero->ForceMove(giant->GetObject()->Position() - Vector3::Forward * away);
        CameraManager::Instance()->AddOpponent(giant->GetObject());
        play.Seconds(3);
        ASSERT_TRUE(Welcome::Tell("A giant heals outside its ring: stay inside!"));
        auto* note = Scene::FindComponent<SimpleToastMessageItemView>();
        int seen = 0;
        for (int i = 0; i < 28; ++i, play.Seconds(0.1)) {
            if (!sign->IsActiveInHierarchy() || note->GetComponent<CanvasGroup>()->Alpha() < 0.5f) continue;
            ++seen;
            Vector2 apart = RectTransform::Of(sign)->ScreenCenter() - RectTransform::Of(note->GetObject())->ScreenCenter();
            float heights = (RectTransform::Of(sign)->Height() + RectTransform::Of(note->GetObject())->Height()) / 2;
            EXPECT_GE(std::abs(apart.y), heights - 1) << away;
            float feet = Camera::Main()->WorldToScreenPoint(hero->CurPosition()).y;
            float middle = RectTransform::Of(note->GetObject())->ScreenCenter().y;
            EXPECT_TRUE(middle < feet - 20 || middle > feet + 150) << "it lies over him: " << middle - feet;
            EXPECT_LT(RectTransform::Of(sign)->ScreenCenter().y, feet - 20) << away;
        }
        EXPECT_GT(seen, 10) << away;
    }
}

TEST_F(Fight, ANoteMakesRoomForWhoRunsFromAGiant) {
    TakeDagger();
    Enemy* giant = Meet("CH1_Wood_Boss");
    hero->ForceMove(giant->GetObject()->Position() - Vector3::Forward * 10);
    CameraManager::Instance()->AddOpponent(giant->GetObject());
    play.Seconds(3);
    ASSERT_TRUE(Welcome::Tell("A giant heals outside its ring: stay inside!"));
    hero->ForceMove(hero->CurPosition() - Vector3::Forward * 14);
    auto* note = Scene::FindComponent<SimpleToastMessageItemView>();
    play.Seconds(1.5);
    ASSERT_GT(note->GetComponent<CanvasGroup>()->Alpha(), 0.9f);
    float up = RectTransform::Of(note->GetObject())->ScreenCenter().y - Camera::Main()->WorldToScreenPoint(hero->CurPosition()).y;
    EXPECT_TRUE(up < -20 || up > 150) << up;
}

static Rect OnScreen(const SceneObject* object) {
    auto corners = RectTransform::Of(object)->WorldCorners();
    const Canvas* canvas = RectTransform::Of(object)->GetCanvas()->Root();
    Vector2 low = canvas->WorldToScreen(corners[0]), size = canvas->WorldToScreen(corners[2]) - low;
    return {low.x, low.y, size.x, size.y};
}

// The sign of the hunt, his skills, a note and what the smith made: each can be read, wherever he stands.
TEST_F(Fight, NothingThatIsToldLiesOnAnother) {
    TakeDagger();
    WeaponManager::SetUnlockedSlotCount(5);
    for (int weapon : {1004, 2004, 3004, 4004, 5004}) WeaponManager::AcquireWeapon(weapon);
    WeaponManager::EquipBestWeapons();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    auto* skills = ViewManager::GetView<SkillCoolTimeViewList>();
    for (int i = 0; i < 3; ++i) skills->ToggleSkillUIPosition(); // below
    Ref<SceneObject> giant = SceneObject::Create("Giant");       // the camera looks at it as well
    giant->SetPosition(hero->CurPosition());
    auto* menu = ViewManager::GetView<LobbySideMenuButtons>();
    SceneObject* sign = Scene::Find("UILayerGroup")->FindAnywhere("IMG_Auto");
    sign->SetActive(true); // as if he hunted by himself
    int seen[2] = {};
    for (float away : {4.f, 6.f, 8.f}) {
        hero->ForceMove(giant->Position() - Vector3(away / 2, 0, away));
        CameraManager::Instance()->AddOpponent(giant.Get());
        play.Seconds(3);
        for (bool isNote : {true, false}) {
            if (isNote)
                play.Until([] { return Welcome::Tell("A giant heals outside its ring: stay inside!"); });
            else
                menu->PutIn(ItemFormFillInfo::CreateFillInfo_StackableItem(E_StackableItemType::Stackable_Gold, 5));
            SceneObject* news =
                isNote ? Scene::FindComponent<SimpleToastMessageItemView>()->GetObject() : menu->GetObject()->FindAnywhere("RTF_PutIn");
            for (int i = 0; i < 6; ++i) { // then the card flies off
                play.Seconds(0.1);
                if (i < 3 || !sign->IsActiveInHierarchy()) continue; // it comes
                ++seen[isNote];
                std::vector<Rect> areas{OnScreen(news), OnScreen(sign)};
                for (auto* skill : skills->GetObject()->GetComponentsInChildren<SkillCoolTimeView>())
                    areas.push_back(OnScreen(skill->GetObject()));
                ASSERT_GT(areas.size(), 4u);
                for (size_t a = 0; a < 2; ++a)
                    for (size_t b = a + 1; b < areas.size(); ++b) {
                        Vector2 apart = areas[a].Center() - areas[b].Center(), reach = (areas[a].Size() + areas[b].Size()) / 2;
                        EXPECT_TRUE(std::abs(apart.x) > reach.x - 2 || std::abs(apart.y) > reach.y - 2)
                            << away << (isNote ? ", note: " : ", card: ") << a << " on " << b;
                    }
            }
            play.Seconds(2);
        }
    }
    EXPECT_GT(std::min(seen[0], seen[1]), 5);
}

TEST_F(Fight, ADoorThatOpensIsCelebratedAfterIt) {
    TakeDagger();
    hero->SetInvincible(true);
    Enemy* foe = Meet("CH1_Wood_Boss");
    play.Until([&] { return hero->InBattle(); });
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenBuildingSmithy, true);
    auto isSeen = [] { return ViewManager::GetView<LobbySideMenuButtons>()->AMT_Anim->GetObject()->IsActive(); };
    for (int i = 0; i < 30; ++i, play.Seconds(0.1)) ASSERT_FALSE(isSeen());
    ASSERT_TRUE(foe->IsAlive());
    foe->Damaged(1'000'000, hero, false, true, false);
    EXPECT_TRUE(play.Until(isSeen, 40));
}
