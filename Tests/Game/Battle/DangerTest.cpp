/*
 * Plays the game through the Fight fixture to see how near the hero goes to strong foes while he
 * plays by himself, and how he gets away from them. A case arms him and sets his level, puts him
 * somewhere with ForceMove, names a goal, and switches auto mode on. Then time passes in small
 * steps and the nearest or farthest distance is kept, since a single look at the end would miss a
 * short approach. Many limits come from the foe's own data, such as SightRange.
 */
#include "Engine/Canvas/Text.h"
#include "Engine/Core/Scene.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Battle/Effect.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Common/CameraManager.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/Destination.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/EnemyData.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Game/Battle/Fight.h"

using namespace Vantrel;

// Not for lost pockets either. Whom he leaves to the thumb the picture shows.
TEST_F(Fight, WhoHuntsByHimselfKeepsOutOfAGiantsSight) {
    TakeDagger();
    UserCurrencyManager::CheatSetLevel(8);
    AbilityManager::SetAbilityLevel(E_AbilityType::Cargo, 10);
    UserCurrencyManager::SetGold(1000);                            // what he carries can wait
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime); // the bridge is open
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    hero->SetInvincible(true);
    const EnemyData* boss = DataBase::Require<EnemyData>(std::string_view(EnemyData::CH1_Wood_Boss));
    EnemySpawner* place = WorldManager::Instance().FindEnemySpawnGroup(boss->id);
    Vector3 lair = place->GetObject()->Position();
    SceneObject* pockets = SceneObject::Create("Pockets");
    pockets->SetPosition(lair + Vector3(6, 0, 1));
    for (SceneObject* goal : {pockets, place->GetCameraFocusTarget()}) {
        Destination::Seek(goal);
        hero->ForceMove({-2, 0, -50});
        play.Seconds(1);
        hero->SwitchAutoMode(true);
        // Nearest starts high so that samples lower it. Back stays 0 until he has once come within
        // SightRange + 2, and from then on holds the farthest he stands from the lair.
        float nearest = 100, back = 0; // when he has been there
        for (int i = 0; i < 200; ++i) {
            play.Seconds(0.1);
            nearest = std::min(nearest, Distance(hero->CurPosition(), place->GetCameraFocusTarget()->Position()));
            if (nearest < boss->SightRange + 2) back = std::max(back, Distance(hero->CurPosition(), lair));
        }
        EXPECT_LT(back, boss->SightRange + 6) << "to and fro";
        // Needed beside the check above: had he never come near, back would still be 0 and pass.
        EXPECT_LT(nearest, 25) << "he goes there";
        EXPECT_GT(nearest, boss->SightRange);
    }
    play.Until([&] { return !hero->IsAutoModeState(); }, 10); // he has come as far as he goes
    play.Seconds(2);
    // Divided by the width, x is 0 at the left edge and 1 at the right: 180 on a width of 720
    // gives 0.25. So the two checks ask that he can see the lair in the picture, at least
    // sideways.
    float aside = CameraManager::Instance()->MainCamera()->WorldToScreenPoint(lair).x / float(Screen::Width());
    EXPECT_GT(aside, 0);
    EXPECT_LT(aside, 1);
}

// His weapons reach it from there, but don't wake it for him. Nor does he stand there to be beaten when it comes to him.
TEST_F(Fight, WhoWaitsForTheThumbBeforeAGiantRunsFromIt) {
    TakeDagger();
    WeaponManager::CheatOpenSlotCount(2);
    WeaponManager::EquipWeapon(WeaponManager::AcquireWeapon(4004), 1);
    UserCurrencyManager::CheatSetLevel(8);
    UserCurrencyManager::SetGold(1000); // what he carries can wait
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    hero->SetInvincible(true);
    const EnemyData* boss = DataBase::Require<EnemyData>(std::string_view(EnemyData::CH1_Wood_Boss));
    EnemySpawner* place = WorldManager::Instance().FindEnemySpawnGroup(boss->id);
    Vector3 lair = place->GetObject()->Position();
    Destination::Seek(place->GetCameraFocusTarget());
    hero->ForceMove({-2, 0, -50});
    play.Seconds(1);
    hero->SwitchAutoMode(true);
    // Near the lair but still hunting would mean that he is on his way; not hunting but far off,
    // that he waits for something else. Both together mean that he has arrived.
    ASSERT_TRUE(play.Until([&] { return !hero->IsHuntingByHimself() && Distance(hero->CurPosition(), lair) < 25; }, 60));
    Enemy* giant = place->Enemies().front().Get();
    // The pass without the thumb comes first, because the one with it leaves the giant in battle.
    for (bool isLed : {false, true}) {
        hero->ForceMove(giant->GetObject()->Position() + Vector3(boss->ActionRange + 1.5f, 0, 0));
        if (isLed) Nudge();
        for (int i = 0; i < 50 && !giant->InBattle(); ++i) play.Seconds(0.1);
        EXPECT_EQ(giant->InBattle(), isLed);
    }
    hero->SwitchAutoMode(true);
    hero->ForceMove(lair + Vector3(4, 0, 0));
    EXPECT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), lair) > boss->SightRange; }, 10));
}

// Nearly full pockets he takes home before he goes to a giant. Once he stands there he stays, whatever falls into them.
TEST_F(Fight, WhoStandsBeforeAGiantWaitsForTheThumb) {
    TakeDagger();
    StandAtTheFire();
    UserCurrencyManager::CheatSetLevel(8);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime);
    constexpr int32_t BeatOldKnothole = 15;
    QuestManager::SetIsSkipCamera(true);
    play.SkipToQuest(BeatOldKnothole);
    hero->SetInvincible(true);
    UserCurrencyManager::SetGold(1000);
    // Multiplied before it is divided, since these are whole numbers: a hold of 50 gives 50 * 96 /
    // 100 = 48, while 96 / 100 alone would be 0. MaxCargo is read anew with each call.
    auto carry = [&](int64_t percent) {
        UserCurrencyManager::SetStackableItem_Cargo(E_StackableItemType::Stackable_Gold, CargoHold::MaxCargo() * percent / 100);
    };
    EnemySpawner* place = Camp("CH1_Wood_Boss");
    auto gap = [&] { return Distance(hero->CurPosition(), place->GetCameraFocusTarget()->Position()); };
    hero->ForceMove({13, 0, -5});
    carry(96);
    Destination::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
    hero->SwitchAutoMode(true);
    const float start = gap();
    float nearest = start;
    // The comma lets a poll note the distance first and then answer with the cargo test, so
    // nearest covers the whole way until his pockets are empty.
    EXPECT_TRUE(play.Until([&] { return nearest = std::min(nearest, gap()), CargoHold::CurCargo() == 0; }, 60));
    EXPECT_GT(nearest, start - 3);
    ASSERT_TRUE(play.Until([&] { return !hero->IsHuntingByHimself() && gap() < 25; }, 60));
    carry(96);
    for (int second = 0; second < 50; ++second) {
        // Seconds 5, 15, 25, 35 and 45: five times gold falls where he waits.
        if (second % 10 == 5)
            StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType::Stackable_Gold, 20, 2, hero->CurPosition(), false, 2);
        play.Seconds(1);
        ASSERT_LT(gap(), 25) << second;
    }
}

// One that he has outgrown he fights by himself, but not from within its marks.
TEST_F(Fight, WhoHuntsByHimselfStepsOutOfMarks) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    UserCurrencyManager::CheatSetLevel(14);
    play.Seconds(1);
    EnemySpawner* place = Camp("CH2_Goblin_Elite");
    Enemy* drummer = place->Enemies().front().Get();
    constexpr int32_t BeatTheDrumMajor = 26;
    QuestManager::SetIsSkipCamera(true);
    play.SkipToQuest(BeatTheDrumMajor);
    Camp(EnemyData::CH2_Goblin_Gold)->Enemies().front()->Damaged(1'000'000'000, hero, false, true, false);
    // Indexed by isByHimself: 0 holds the sums of the pass with auto mode off, 1 those of the pass
    // with it on.
    int64_t lost[2] = {}, dealt[2] = {};
    for (bool isByHimself : {false, true}) {
        hero->ForceMove(drummer->GetObject()->Position() + Vector3(3, 0, 0));
        hero->SwitchAutoMode(isByHimself);
        for (int i = 0; i < 600; ++i) {
            // Both are made whole before each 3 frames, so wounds don't add up to a death, and
            // what is missing afterwards is the loss of these frames alone.
            drummer->SetHp(drummer->MaxHp());
            hero->SetHp(hero->MaxHp());
            play.Frames(3);
            lost[isByHimself] += hero->MaxHp() - hero->Hp();
            dealt[isByHimself] += drummer->MaxHp() - drummer->Hp();
        }
    }
    EXPECT_GT(lost[0], 0) << lost[1] << " " << dealt[0] << " " << dealt[1];
    // With 100 lost and 90 dealt in the first pass, he may lose at most 49 in the second and has
    // to deal at least 31.
    EXPECT_LT(lost[1], lost[0] / 2);
    EXPECT_GT(dealt[1], dealt[0] / 3);
}

// Gold lies where a blow will fall.
TEST_F(Fight, WhoWaitsAtTheEdgeOfAMarkStandsStill) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    hero->SwitchAutoMode(true);
    play.Until([&] { return hero->IsAutoModeState(); });
    const Vector3 place = hero->CurPosition() + Vector3(3, 0, 0);
    StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType::Stackable_Gold, 1, 1, place, true, 0.1f);
    Effect* mark = hero->CreateEffect("FX_WarningCircle");
    mark->GetObject()->SetPosition(place);
    // Were the mark harmless from the beginning, the loop below would not run, and 0 turns would
    // pass for standing still.
    ASSERT_GT(mark->DangerRadius(), 0);
    int turns = 0, frames = 0;
    Vector3 last = hero->CurPosition(), step;
    for (; mark->DangerRadius() > 0 && frames < 300; ++frames) {
        play.Frames(1);
        Vector3 next = hero->CurPosition() - std::exchange(last, hero->CurPosition());
        // A negative dot product means that he moves against his last step: (0.1, 0, 0) followed
        // by (-0.1, 0, 0) gives -0.01 and counts as one turn.
        turns += Dot(next, step) < 0;
        // Frames in which he stands leave the last direction as it is, so a rest between to and
        // fro doesn't hide the turn.
        if (next.Length() > 0) step = next;
    }
    EXPECT_LE(turns, 2) << frames;
}

// Refreshed at the fire he goes to whom he has just run from, and is not kept there by its memory.
TEST_F(Fight, WhoWasDrivenOffGoesBackFromTheFire) {
    TakeDagger();
    StandAtTheFire();
    UserCurrencyManager::CheatSetLevel(8);
    UserCurrencyManager::SetGold(1000);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime);
    hero->SetInvincible(true);
    EnemySpawner* place = Camp("CH1_Wood_Boss");
    Vector3 lair = place->GetObject()->Position();
    Destination::Seek(place->GetCameraFocusTarget());
    hero->ForceMove(lair + Vector3(4, 0, 0));
    hero->SwitchAutoMode(true);
    ASSERT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), lair) > 10; }, 10));
    hero->ForceMove(WorldManager::Instance().TF_Home()->Position());
    SceneObject* pockets = SceneObject::Create("Pockets");
    pockets->SetPosition(lair + Vector3(6, 0, 1));
    Destination::Seek(pockets);
    play.Seconds(1);
    hero->SwitchAutoMode(true);
    // That he was driven off must not hold him back: within the limit of 20 he has to come nearer
    // than 25 to the lair.
    EXPECT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), lair) < 25; }, 20));
}

TEST_F(Fight, WhoseThumbFightsIsNotToldToFight) {
    TakeDagger();
    hero->SetInvincible(true);
    Enemy* giant = Meet("CH1_Wood_Boss", 4);
    // One level above the foe's, after which it should no longer count as hard. The next line
    // makes sure, since the test rests on it.
    UserCurrencyManager::CheatSetLevel(giant->Data()->Level + 1);
    ASSERT_FALSE(giant->IsHard());
    ASSERT_TRUE(play.Until([&] { return giant->InBattle(); }));
    for (int i = 0; i < 8; ++i) {
        play.Drag({{360, 900}, {360, 890}}, 0.1);
        hero->EnterAutoMode();
        play.Seconds(0.4);
        // There may be no toast at all, so note is tested before its text is read.
        auto* note = Scene::FindComponent<SimpleToastMessageItemView>();
        ASSERT_FALSE(note && note->GetObject()->GetComponentInChildren<Text>()->GetText().ends_with("fight yourself!"));
    }
}

// Whom he has outgrown he doesn't leave to the thumb.
TEST_F(Fight, ALoneFoeHoldsHimOnlyWhileItIsAMatch) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    hero->SetInvincible(true);
    Enemy* foe = Meet("CH1_Slime_Elite", 9);
    foe->Damaged(1, hero, false, true, false);
    foe->EnterBattle(hero);
    // At its own level he must wait for the thumb, 6 levels above it he must hunt by himself. The
    // order matters, for the last check needs him ahead.
    for (int32_t ahead : {0, 6}) {
        UserCurrencyManager::CheatSetLevel(foe->Data()->Level + ahead);
        // Begins and ends at the same point: a touch that gives no direction.
        play.Drag({{360, 900}, {360, 900}}, 0.1);
        play.Seconds(3);
        EXPECT_EQ(hero->IsHuntingByHimself(), ahead > 0);
    }
    EXPECT_TRUE(play.Until([&] { return !foe->IsAlive(); }, 30));
}

// A quest sends him to a giant, and for 40 seconds he has to stay in the ring between SightRange +
// 1 and 20 from it.
TEST_F(Fight, WhoIsSentToAGiantWaitsWhereItDoesNotSeeHim) {
    GetReady();
    constexpr int32_t BeatLordRake = 66, LordRake = 508;
    play.SkipToQuest(BeatLordRake);
    for (int32_t gate : {0, 1, 2, 3}) WorldManager::Instance().UnlockedStage_EnemyKill(0, gate);
    UserCurrencyManager::CheatSetLevel(30);
    AbilityManager::SetAbilityLevel(E_AbilityType::Power, 70);
    play.Seconds(8);
    Ref<Enemy> foe = WorldManager::Instance().FindEnemySpawnGroup(LordRake)->Enemies().front();
    auto gap = [&] { return Distance(hero->CurPosition(), foe->GetObject()->Position()); };
    Vector3 ground;
    // The point 45 to the side of the giant may lie off the walkable ground, so the nearest
    // walkable one within 20 is taken instead.
    ASSERT_TRUE(NavMesh::FindNearest(foe->GetObject()->Position() + Vector3(-45, 0, 0), 20, ground));
    hero->ForceMove(ground);
    play.Seconds(2);
    hero->SwitchAutoMode(true);
    play.Tap({130, 170});
    // The camp's list is copied before the loop, because foes are given back while it runs and the
    // list itself may change with that. Lone foes are left where they are.
    for (EnemySpawner* camp : Living<EnemySpawner>())
        for (const Ref<Enemy>& other : std::vector(camp->Enemies().begin(), camp->Enemies().end()))
            if (other && other->IsAlive() && !other->Data()->IsLone()) other->ResetUnit(), other->ReturnEnemy(); // they would hold him
    // Neither what he has won on the way nor a few wounds take him home again.
    UserCurrencyManager::SetStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 2 * CargoHold::MaxCargo());
    hero->OriginStat()->SetHPRegen(0);
    hero->SetHp(hero->MaxHp() * 6 / 10);
    ASSERT_TRUE(play.Until([&] { return gap() < 13; }, 60));
    for (int second = 0; second < 40; ++second) {
        play.Seconds(1);
        EXPECT_FALSE(foe->InBattle() || foe->CurrentStateKey() == E_EnemyState::Watch) << second;
        EXPECT_GT(gap(), foe->Data()->SightRange + 1) << second << ": it sways where it stands";
        EXPECT_LT(gap(), 20) << second;
    }
}

// His goal lies behind the round of a strong foe. He must give way to it and still get past,
// without coming into its sight and without a short cut.
TEST_F(Fight, WhoMeetsAStrongOneOnItsRoundGoesAsideOnly) {
    TakeDagger();
    StandAtTheFire();
    QuestManager::SetIsSkipCamera(true);
    constexpr int32_t BeatClackers = 30;
    play.SkipToQuest(BeatClackers);
    WeaponManager::EquipMainWeapon(WeaponManager::AcquireWeapon(2004));
    UserCurrencyManager::CheatSetLevel(7);
    AbilityManager::SetAbilityLevel(E_AbilityType::Cargo, 20);
    AbilityManager::SetAbilityLevel(E_AbilityType::Hp, 20);
    play.Seconds(3);
    const EnemyData* pullAlong = DataBase::Require<EnemyData>("CH3_Elephant");
    Enemy* foe = WorldManager::Instance().FindEnemySpawnGroup(pullAlong->id)->Enemies().front().Get();
    ASSERT_TRUE(foe->IsHard());
    hero->ForceMove({-68, 0, 28});
    SceneObject* goal = SceneObject::Create("Goal");
    goal->SetPosition({-108, 0, 14}); // behind its round
    Destination::Seek(goal);
    hero->SwitchAutoMode(true);
    float least = 100, farthest = 0;
    for (int i = 0; i < 120 && farthest < 100; ++i) {
        play.Seconds(0.5);
        // He walks towards smaller x, so the sign is turned: from 68 at the start the number grows
        // towards 108 at the goal.
        farthest = std::max(farthest, -hero->CurPosition().x);
        if (foe->IsAlive()) least = std::min(least, Distance(hero->CurPosition(), foe->GetObject()->Position()));
        ASSERT_FALSE(hero->UsingShortCut) << "it drives him out of the land";
    }
    EXPECT_GT(farthest, 90);
    EXPECT_GT(least, pullAlong->SightRange - 1);
}

// He would hang among them for minutes.
TEST_F(Fight, WhoIsStruckByAPackTooStrongForHimRunsOn) {
    GetReady();
    hero->ForceMove({66, 2.2f, -55});
    play.Seconds(1);
    SceneObject* goal = SceneObject::Create("Goal");
    goal->SetPosition({66, 2.2f, -84}); // behind their lawns
    Destination::Seek(goal);
    play.Seconds(13); // just sent he would pass everybody
    hero->SwitchAutoMode(true);
    bool isStruck = false;
    // From z -55 to -84 it is 29, so to come within 12 of the goal he has to get 17 further before
    // the limit of 15.
    EXPECT_TRUE(play.Until(
        [&] {
            // Gathered over all polls, because the battle may be over by the time he arrives.
            isStruck |= std::ranges::any_of(Living<Enemy>(), [](const Enemy* foe) { return foe->InBattle() && foe->IsHard(); });
            return Distance(hero->CurPosition(), goal->Position()) < 12;
        },
        15));
    EXPECT_TRUE(isStruck);
}

// He goes to no giant by himself, but lets none beat him while he waits for smaller ones: he strikes back, or leaves one that is too
// strong.
TEST_F(Fight, WhoIsStruckByAGiantOnHisWayRunsOutOfItsReach) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    auto* camp = Camp(EnemyData::CH1_Slime_2);
    for (auto [key, isHard] : {std::pair("CH1_Wood_Boss", true), std::pair("CH1_Slime_Elite", false)}) {
        hero->ForceMove(camp->GetObject()->Position());
        hero->SwitchAutoMode(true);
        play.Until([&] { return hero->IsAutoModeState(); });
        Enemy* giant = Meet(key, 2.5f);
        ASSERT_EQ(giant->IsHard(), isHard);
        EXPECT_TRUE(play.Until([&] { return Distance(giant->GetObject()->Position(), hero->CurPosition()) > 9; }, 20));
        // Raises him to the level of the foe just met. The second round relies on it, for its foe
        // is expected not to be hard.
        UserCurrencyManager::CheatSetLevel(giant->Data()->Level);
    }
}

TEST_F(Fight, WhoseThumbLeadsHimToSomebodyFarStrongerIsWarnedInTime) {
    GetReady();
    const EnemyData* boss = DataBase::Require<EnemyData>("CH2_Spider_Boss");
    const Vector3 lair = WorldManager::Instance().FindEnemySpawnGroup(boss->id)->GetObject()->Position();
    // Outside its sight by three tenths of the range: with a range of 10 he starts 13 away and has
    // 3 to go.
    hero->ForceMove(lair + Vector3(1.3f * boss->SightRange, 0, 0));
    play.Seconds(1);
    bool isWarned = false;
    for (int i = 0; i < 15 && !isWarned && !hero->InBattle(); ++i) {
        // He stands on the right of the lair, so a drag to the left leads him towards it.
        play.Drag({{360, 900}, {345, 900}}, 0.4);
        auto* note = Scene::FindComponent<SimpleToastMessageItemView>();
        isWarned = note && note->GetObject()->GetComponentInChildren<Text>()->GetText().starts_with(boss->Name);
    }
    EXPECT_TRUE(isWarned);
    EXPECT_GT(Distance(hero->CurPosition(), lair), boss->SightRange);
}
