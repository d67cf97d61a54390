/*
 * Plays through meetings with particular strong enemies, from the blow of a dead giant to the
 * opening of the second stage. The tests share the hero and the clock of the Fight fixture: they
 * place him or steer him by thumb, let game time run, and then read states, quests and signs. Much
 * of what they check comes about over several frames, so the waits between the steps are part of
 * each test.
 */
#include "Engine/Canvas/Text.h"
#include "Engine/Navigation/NavWay.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Common/CameraManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Quest/MainQuestObject.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/EnemyData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Game/Battle/Fight.h"
#include "Tests/Game/Walk.h"

using namespace Vantrel;

// The living giant goes first and must do damage; without that round, the zero of the beaten one
// could have some other cause.
TEST_F(Fight, WhatABeatenGiantHasLeftInTheAirIsHarmless) {
    for (bool isBeaten : {false, true}) {
        Enemy* giant = Meet("CH1_Slime_Elite");
        if (isBeaten) giant->Die(nullptr);
        EXPECT_EQ(hero->Damaged(10, giant, false, true, false) == 0, isBeaten);
    }
}

// Across the water he is near, but the way there is long.
TEST_F(Fight, WhoRunsAfterGoldhatGetsHim) {
    TakeDagger();
    hero->SetInvincible(true);
    EnemySpawner* place = Camp(EnemyData::CH2_Goblin_Gold);
    Ref<Enemy> foe = place->Enemies().front();
    UserCurrencyManager::CheatSetLevel(9);
    AbilityManager::SetAbilityLevel(E_AbilityType::Power, 20); // he is as strong as one is when that is asked for
    WeaponManager::EquipMainWeapon(WeaponManager::AcquireWeapon(2001, true, true, 70));
    QuestManager::SetIsSkipCamera(true);
    constexpr int32_t Errands = 2, CatchGoldhat = 207;
    if (!QuestManager::GetQuestInfo(Errands)) QuestManager::ReceiveQuest(Errands);
    play.SkipToQuest(CatchGoldhat);
    play.Seconds(4);
    hero->ForceMove({-74, 0, -46});
    play.Seconds(3);
    EXPECT_LT(Distance(hero->CurPosition(), foe->GetObject()->Position()), 25);

    hero->ForceMove({-47, 0, -64});
    play.Seconds(1);
    NavRoute route;
    // The chase ends with the foe's death or after 40 seconds of game time, so a foe that can't be
    // caught fails the test instead of hanging it.
    for (double end = Time::Now() + 40; Time::Now() < end && foe->IsAlive();) {
        // Within 1.8 of the foe no new drag is made, which leaves him standing for 0.7 seconds
        // before the distance is measured again.
        if (Distance(hero->CurPosition(), foe->GetObject()->Position()) < 1.8f) {
            play.Seconds(0.7);
            continue;
        }
        route.Follow(hero->CurPosition(), foe->GetObject()->Position());
        // The next step of the route becomes a flat direction of length 120. World z is subtracted
        // from the thumb's y, so a step straight along positive z drags from (360, 850) to (360,
        // 730).
        Vector3 way = (NavWay::FindStep(hero->CurPosition(), route.Next(), NavWay::SIGHT) - hero->CurPosition()).Flat().Normalized() * 120;
        Vector2 thumb(360, 850), to(360 + way.x, 850 - way.z);
        play.Drag({thumb, to, to, to, to}, 0.5);
    }
    EXPECT_FALSE(foe->IsAlive());
    EXPECT_TRUE(QuestManager::IsAchievedQuest(Errands));
}

// Who shoots stops before her, and strikes whoever is nearest.
TEST_F(Fight, NobodyFollowsHimToDamePetal) {
    GetReady();
    hero->ForceMove({47.6f, 0, 30}); // where the pad from home lets him down
    play.Seconds(1);
    // An assertion, since the enemies' states say nothing about the walk if he hasn't arrived.
    ASSERT_TRUE(WalkTo(play, Camp("CH5_Flower_Unique")->GetObject()->Position(), 7));
    for (Enemy* foe : Living<Enemy>()) EXPECT_TRUE(!foe->InBattle() || foe->Data()->key == "CH5_Flower_Unique") << foe->Name();
}

// Goldhat runs from who strikes it, and is gone before long; nobody is paid.
TEST_F(Fight, GoldhatLeavesThroughItsDoor) {
    Enemy* goldhat = Meet(EnemyData::CH2_Goblin_Gold, 3);
    goldhat->Damaged(1, hero, false, true, false);
    play.Frames(30);
    EXPECT_EQ(goldhat->CurrentStateKey(), E_EnemyState::Flee);
    // The wait is for the object to go inactive, not merely for the end of its life, and the hero
    // is put beside it at every poll while it lives.
    EXPECT_TRUE(play.Until(
        [&] {
            if (goldhat->IsAlive()) hero->ForceMove(goldhat->GetObject()->Position()); // what is far away stands still
            return !goldhat->GetObject()->IsActive();
        },
        10));
}

TEST_F(Fight, AGiantHealsOnItsWayHome) {
    Enemy* giant = Meet("CH1_Wood_Boss", 4);
    play.Until([&] { return giant->IsRendering(); });
    // Its home is moved 20 away so that it still has a way to go after half a second; the state is
    // checked again below to show that it healed while walking. With 1200 at most, it starts from
    // 300 and must pass 400.
    giant->BirthPos += Vector3(20, 0, 0);
    giant->SetHp(giant->MaxHp() / 4);
    giant->ChangeState(E_EnemyState::Retreat);
    play.Seconds(0.5);
    EXPECT_EQ(giant->CurrentStateKey(), E_EnemyState::Retreat);
    EXPECT_GT(giant->Hp(), giant->MaxHp() / 3);
}

TEST_F(Fight, TheFirstBossOpensTheWayToTheSecondStage) {
    WeaponManager::EquipMainWeapon(WeaponManager::AcquireWeapon(2008, true, true, 1'000'000));
    EXPECT_EQ(WorldManager::Instance().UnlockedStage(), 1);
    MainQuestPillar* pillar = BattleManager::CurWorld()->MainQuestObject()->GetPillarByIndex(0);
    EXPECT_FALSE(pillar->IsUnlocked());
    int32_t boss = DataBase::Require<EnemyData>(std::string_view(EnemyData::CH1_Wood_Boss))->id;
    SceneObject* lair = WorldManager::Instance().FindEnemySpawnGroup(boss)->GetObject();
    // The lair has no text before the victory, so the text found later must have come with it.
    EXPECT_TRUE(lair->GetComponentsInChildren<Text>().empty());
    hero->ForceMove(lair->Position() + Vector3(2.5f, 0, 0));
    Enemy* giant = WorldManager::Instance().FindEnemySpawnGroup(boss)->Enemies().front().Get();
    EXPECT_TRUE(play.Until([=] { return !giant->IsAlive(); }, 20));
    // This condition also strikes the hero at each poll, so his protection is tested through the
    // whole wait and not just at its end. It holds once the stage number is 2 and the unlocking
    // has finished as well.
    auto isOpen = [this] {
        EXPECT_EQ(hero->Damaged(1'000'000, nullptr, false, true, false), 0) << "a shot on its way takes the victory from him";
        return WorldManager::Instance().UnlockedStage() == 2 && WorldManager::Instance().IsStageUnlockFinish();
    };
    EXPECT_TRUE(play.Until(isOpen, 40));
    // His invincibility is looked at after he has control again and the camera rests, because
    // until then he may still be protected.
    EXPECT_TRUE(play.Until([this] { return hero->EnableJoyStickControl() && !CameraManager::Instance()->IsCameraMoving(); }, 20));
    play.Seconds(1.5);
    EXPECT_FALSE(hero->Invincible());
    EXPECT_TRUE(pillar->IsUnlocked());
    ASSERT_TRUE(play.Until([&] { return !lair->GetComponentsInChildren<Text>().empty(); }, 10));
    play.Seconds(2);
    // The first 15 characters end just after the colon and its space, which leaves the rest of the
    // countdown out of the comparison.
    EXPECT_EQ(lair->GetComponentsInChildren<Text>()[0]->GetText().substr(0, 15), "NEXT BOSS\n09 : ");
    EXPECT_EQ(lair->GetComponentsInChildren<Text>()[1]->GetText(), giant->Data()->Name);
}
