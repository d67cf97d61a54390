#include "Engine/Canvas/Text.h"
#include "Engine/Core/Scene.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Resources/Template.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/CharacterHUD.h"
#include "Game/Battle/Player.h"
#include "Game/Cheat/CheatGroups.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/Navigator/NavigatorManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Quest/QuestPanelView.h"
#include "Game/Skill/SkillCoolTimeViewList.h"
#include "Game/Types/Hero.h"
#include "Game/UI/UIGroupManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

// Between them lies the sea: with a bridge, and with a pad.
TEST(FieldArrow, WhoFollowsItComesOverBridgesAndPads) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime); // the bridge is open
    BattleManager::CheatSetInvinsible(true);
    Player* hero = Player::Instance();
    hero->SetInvincible(true);
    SceneObject* guide = Copy(Resources::LoadTemplate("DivadaVadad/World/GuideArrow"));
    auto* arrow = guide->GetComponentInChildren<OnboardingArrow>(true);
    arrow->GetObject()->SetParent(nullptr);
    arrow->GetObject()->SetActive(true);
    SceneObject* goal = SceneObject::Create("Goal");
    for (auto& [from, to] : {std::pair(Vector3(0, 0, -9), Vector3(-24, 0, -64)), {Vector3(20, 0, -52), Vector3(40, 0, -44)}}) {
        hero->ForceMove(from);
        goal->SetPosition(to);
        arrow->ChangeTrackFrom(hero->TF_Center(), 2.2f);
        arrow->ChangeLookTo(goal, 1.5f, 1.5f);
        play.Frames(30);
        for (int i = 0; i < 80 && (hero->CurPosition() - to).Flat().Length() > 2; ++i) {
            if (Thumb::CanTap("QuestPopupView/BTN_Confirm")) play.Tap("QuestPopupView/BTN_Confirm"); // somebody has an errand for him
            Vector3 way = (arrow->GetObject()->Position() - hero->CurPosition()).Flat().Normalized();
            play.Drag({{360, 900}, {360 + 130 * way.x, 900 - 130 * way.z}}, 0.4);
        }
        EXPECT_LT((hero->CurPosition() - to).Flat().Length(), 2.5f)
            << "He stands at " << hero->CurPosition().x << " " << hero->CurPosition().z;
    }
}

// A hat comes with a body of its own.
TEST(FieldArrow, RunsAheadOfWhoChangedHisHat) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::PickUpChest);
    CostumeManager::AcquireCostume(2);
    CostumeManager::EquipCostume(2);
    Player::Instance()->ForceMove({0, 0, 5});
    play.Seconds(1);
    int count = 0;
    for (OnboardingArrow* arrow : Living<OnboardingArrow>()) {
        if (!arrow->IsShown()) continue;
        ++count;
        EXPECT_NEAR((arrow->GetObject()->Position() - Hero::Place()).Flat().Length(), OnboardingArrow::DISTANCE, 1);
    }
    EXPECT_GT(count, 0);
}

TEST(FieldArrow, StaysWithWhoIsTakenFarAway) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    for (Vector3 place : {Vector3(0, 0, -12), {40, 0, -44}, {-12, 0, 4}}) {
        Player::Instance()->ForceMove(place);
        for (int frame = 0; frame < 30; ++frame) {
            play.Frames(1);
            ASSERT_TRUE(OnboardingArrow::Current());
            EXPECT_LT((OnboardingArrow::Current()->GetObject()->Position() - Hero::Place()).Flat().Length(), 5) << "frame " << frame;
        }
    }
}

TEST(LockArea, OpensBeforeTheCameraAndStays) {
    Play play;
    play.UntilGameScene();
    play.Seconds(5);
    SceneObject* original = Template::Parse(R"(<OnBoardingLockArea animator="Bar" closed="Closed" focusWhenTargeted="true">
        <ModelRenderer name="Bar" model="Barrier"><Animator controller="area"/></ModelRenderer><Object name="Closed"/></OnBoardingLockArea>)",
                                            "Area", "Area");
    auto* area = Copy(original)->GetComponent<OnBoardingLockArea>();
    Destroy(original);
    area->SetUp(E_TutoProgress::BonFireBuilt);
    play.Seconds(0.5);
    EXPECT_FALSE(area->IsOpened());
    OnBoardingManager::SetTutoProgress(E_TutoProgress::BonFireBuilt);
    EXPECT_TRUE(area->IsOpened());
    EXPECT_TRUE(play.Until([&] { return CameraManager::Instance()->Tracker()->Target() == area->GetObject(); }, 3));
    play.Seconds(8);
    EXPECT_TRUE(area->Exists() && area->GetObject()->FindAnywhere("Bar")->GetComponent<Animator>()->IsIn("Opened"));
}

namespace {
struct Foe : IHUDOwner { // only what floats over his head
    explicit Foe(E_CharacterHUDType type) : type(type) {}
    E_CharacterHUDType type;
    Vector3 head;
    Vector3 GetWorldPos_ForHUDShow() const override { return head; }
    E_CharacterHUDType HUDType() const override { return type; }
    SceneObject* GetOwnerObject() const override { return Player::Instance()->GetObject(); }

    void StandAt(Vector2 pixel) { // as near as the ground around the hero allows
        auto distance = [&](const Vector3& place) { return Distance(Camera::Main()->WorldToScreenPoint(place).XY(), pixel); };
        Vector3 hero = head = Player::Instance()->CurPosition();
        for (float x = -15; x <= 15; x += 0.25f)
            for (float z = -15; z <= 15; z += 0.25f)
                if (Vector3 place = hero + Vector3(x, 0, z); distance(place) < distance(head)) head = place;
        ASSERT_LT(distance(head), 30);
        EnemyHUDManager::ShowLVText(this, 7, Color::White);
        EnemyHUDManager::ShowEnemyHPHud(this, 0.5f, {}, CharacterHUDManager::Always);
    }
};
} // namespace

TEST(HomeMark, PointsStraightToTheFireAndTellsHowFarItIs) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    SceneObject* home = SceneObject::Create("Home");
    const Vector3 hero = Player::Instance()->CurPosition();
    NavigatorManager::Play(ENavigator::Home, Player::Instance()->GetObject(), home);
    SceneObject* mark = nullptr;
    for (Vector3 way : {Vector3(20, 0, 0), {0, 0, 20}, {-20, 0, 0}}) {
        home->SetPosition(hero + way);
        play.Seconds(1);
        mark = Scene::FindComponent<NavigatorView>()->GetObject();
        EXPECT_EQ(mark->FindAnywhere("Distance")->GetComponent<Text>()->GetText(), "62M"); // four times the way, less the ring
        const Vector2 shown = RectTransform::Of(mark->Find("Pivot"))->AnchoredPosition();
        EXPECT_GT(Dot(shown.Normalized(), Vector2(way.x, way.z).Normalized()), 0.9f) << way.x << " " << way.z;
        EXPECT_NEAR(shown.Length(), RectTransform::Of(mark)->Width() / 2, 1);
    }
    home->SetPosition(hero + Vector3(9, 0, 0));
    play.Seconds(0.2);
    EXPECT_FALSE(mark->IsActiveInHierarchy());
    NavigatorManager::Stop(ENavigator::Home);
}

TEST(FoesHealth, IsSeenThroughSkillsAndNotBelowButtons) {
    Foe foe(E_CharacterHUDType::Enemy);
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    WeaponManager::AcquireWeapon(1004);
    WeaponManager::EquipBestWeapons();
    play.Seconds(1);
    auto* task = RectTransform::Of(Scene::FindComponent<QuestPanelView>()->GetObject());
    auto* skill = Scene::FindComponent<SkillCoolTimeView>()->GetRectTransform();
    for (Vector2 place : {task->ScreenCenter(), skill->ScreenCenter(), Vector2{200, 640}}) {
        foe.StandAt(place);
        play.Seconds(1);
        for (SceneObject* hud : UIGroupManager::Instance().HudContainer()->Children()) {
            if (!hud->IsActive() || hud->Name() != "EnemyHUDCanvas") continue;
            EXPECT_EQ(hud->GetComponent<CanvasGroup>()->Alpha(), place == task->ScreenCenter() ? 0 : 1);
        }
    }
    EnemyHUDManager::ReturnHUD(&foe);
}

TEST(GiantsHealth, IsSeenBesideTheInterface) {
    Foe foe(E_CharacterHUDType::Enemy_Boss);
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    auto* quest = RectTransform::Of(Scene::FindComponent<QuestPanelView>()->GetObject());
    Vector2 middle = quest->ScreenCenter();
    foe.StandAt(middle);
    play.Seconds(1);
    SceneObject* bar = UIGroupManager::Instance().HudContainer()->FindAnywhere("EnemyHUDCanvas_Boss")->FindAnywhere("Bar");
    EXPECT_GT((middle - RectTransform::Of(bar)->ScreenCenter()).y, quest->Size().y / 2);

    auto* level = bar->Parent()->Find("Level")->GetComponent<Text>(); // before the fight it is over his head or nowhere
    for (Vector2 place : {middle, Vector2{200, 640}}) {
        foe.StandAt(place);
        EnemyHUDManager::HideHPBar(&foe);
        play.Seconds(0.5);
        EXPECT_EQ(level->Alpha(), place != middle);
        EXPECT_LT(std::abs(level->GetRectTransform()->ScreenCenter().y - place.y), 60);
    }
    EnemyHUDManager::ReturnHUD(&foe);
}
