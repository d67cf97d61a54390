#include "Engine/Animation/Animator.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Canvas/Text.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Input/Input.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Navigation/NavWay.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Framework/Util/ObjectUtil.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/Bullet.h"
#include "Game/Battle/Effect.h"
#include "Game/Battle/EnemyManager.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/HuntGoals.h"
#include "Game/Battle/ObjectPool/EnemyPoolManager.h"
#include "Game/Battle/Player.h"
#include "Game/Battle/Remains.h"
#include "Game/Building/BuildingController.h"
#include "Game/Building/Storehouse.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Common/Welcome.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/DivadaVadad/GiftChest.h"
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Gacha/WeaponGachaView.h"
#include "Game/Guide/QuestGuide.h"
#include "Game/Minimap/MinimapManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/MainQuestObject.h"
#include "Game/Quest/QuestDisplay.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Skill/MonoSkillContainer.h"
#include "Game/Skill/SkillCoolTimeViewList.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/BulletData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Statics/SkillData.h"
#include "Game/Statics/StageData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UI/FadeOutView.h"
#include "Game/UI/GiftChestView.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UI/OptionView.h"
#include "Game/UI/StackableItemListView.h"
#include "Game/UI/UIGroupManager.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

namespace {

struct Listener {
    std::function<void(int64_t)> function;
    void Hear(int64_t amount) { function(amount); }
};

class Fight : public testing::Test {
protected:
    Fight() {
        play.UntilGameScene();
        play.Seconds(4); // he stands up, and the camera is back from the land's boss
        hero = Player::Instance();
        for (int32_t level = 1; level < 100; ++level) UserCurrencyManager::SaveClaimReward(level); // their window would stop the fight
    }
    void StandAtTheFire() {
        OnBoardingManager::SetIsBoneFireUnlocked(true);
        WorldManager::Instance().GetBuildingController(BuildingData::Bonfire)->CheatChangeState(BuildingStateType::Installed);
        hero->ForceMove(WorldManager::Instance().TF_Home()->Position());
    }
    void TakeDagger() {
        hero->ForceMove({0.5f, 0, -21});
        play.Seconds(5);
    }
    void GetReady() { // armed, at the fire; nothing beats him, and no picture holds him up
        TakeDagger();
        StandAtTheFire();
        hero->SetInvincible(true);
        QuestManager::SetIsSkipCamera(true);
    }
    // Alone with one foe, far from all others.
    Enemy* Meet(const std::string& key, float distance = 1.6f) {
        const EnemyData* data = DataBase::Require<EnemyData>(key);
        EnemyPoolManager::InitTargetPool(key, [data](Enemy* enemy) { enemy->Init(E_Camp::Enemy, data); });
        Enemy* enemy = EnemyPoolManager::Get(key);
        Vector3 place(12, 0, -2);
        hero->ForceMove(place);
        enemy->GetObject()->SetPosition(place + Vector3(distance, 0, 0));
        enemy->SetHome(nullptr, enemy->GetObject()->Position(), 2, {});
        enemy->ResetAndAlive({});
        play.Frames(2);
        return enemy;
    }

    Play play;
    Player* hero;
};

} // namespace

TEST_F(Fight, WithHisFirstDaggerTheHeroFellsSlimesAndCarriesTheirGold) {
    hero->ForceMove({0, 0, -13});
    play.Seconds(2);
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Kill, 0), 0); // he has nothing to strike with
    TakeDagger();
    ASSERT_TRUE(WeaponManager::GetEquipingMainWeaponStatus());

    int64_t exp = UserCurrencyManager::Exp_Acc();
    for (int i = 0; i < 20 && GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Kill, 0) < 3; ++i) {
        for (Enemy* slime : EnemyManager::Instance().VisibleEnemies())
            if (slime->Data()->key == EnemyData::CH1_Slime_2) hero->ForceMove(slime->GetObject()->Position() + Vector3(1, 0, 0));
        play.Seconds(2);
    }
    EXPECT_GE(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Kill_SpecificEnemy, 101), 3);
    EXPECT_GT(UserCurrencyManager::Exp_Acc(), exp);
    for (Collider* thing : Physics::OverlapSphere(hero->CurPosition(), 8, Layers::Mask("Place"))) // he walks over what they left
        if (thing->GetObject()->GetComponent<StackableItem>()) {
            hero->ForceMove(thing->GetObject()->Position());
            play.Seconds(0.5f);
        }
    EXPECT_GT(UserCurrencyManager::CurCargo(), 0);
}

// The foe itself is free for its next life at once.
TEST_F(Fight, WhoPutsHisWeaponAwayHasHisFists) {
    TakeDagger();
    WeaponManager::UnequipWeapon(WeaponManager::WEAPON_MAIN_SLOT);
    Enemy* blob = Meet("CH1_Slime_2");
    play.Seconds(15);
    EXPECT_FALSE(blob->IsAlive());
}

TEST_F(Fight, ABeatenFoeIsSeenToFallApart) {
    Enemy* slime = Meet(EnemyData::CH1_Slime_2);
    play.Until([&] { return slime->IsRendering(); });
    Vector3 place = slime->GetObject()->Position();
    slime->Damaged(1'000'000, hero, false, true, false);
    EXPECT_FALSE(slime->GetObject()->IsActive());
    play.Seconds(0.4f);
    auto lying = [] {
        std::vector<Component*> found = TypeOf<Remains>().living;
        std::erase_if(found, [](Component* one) { return !one->GetObject()->IsActiveInHierarchy(); });
        return found;
    };
    ASSERT_EQ(lying().size(), 1u);
    EXPECT_GT(Distance(lying().front()->GetObject()->Position(), hero->CurPosition()), Distance(place, hero->CurPosition()) + 0.8f);
    play.Seconds(0.6f);
    EXPECT_TRUE(lying().empty());
}

// Each skill of each foe hurts whoever stands still as far off as it begins, and nothing is missing for it. The bump that comes with many
// doesn't count.
TEST_F(Fight, EveryFoeStrikesWithEachOfItsSkills) {
    hero->OriginStat()->SetMaxHp(1'000'000'000);
    hero->OriginStat()->SetHPRegen(0);
    auto withoutBumps = [] {
        for (Bullet* bullet : Living<Bullet>())
            if (bullet->IsAlive() && bullet->Data()->key == BulletData::BasicMelee_HitBox) bullet->Die();
    };
    for (const EnemyData* data : EnemyData::GetAllData()) {
        if (data->EnemyType_Enum == E_EnemyType::Fly || data->AttackPower <= 0) continue;
        const auto& skills = data->SkillListArr();
        for (E_SkillKeyType chosen : skills) {
            const SkillData* skill = SkillData::Get(int(chosen));
            if (skill->IsBasicAttack && skills.size() > 1) continue;
            for (E_SkillKeyType each : skills) const_cast<SkillData*>(SkillData::Get(int(each)))->SkillRate = each == chosen;
            Enemy* enemy = Meet(data->key);
            float reach = skill->SkillRange + enemy->ColRadius() + hero->ColRadius() - 0.1f;
            enemy->GetObject()->SetPosition(hero->CurPosition() + Vector3(reach, 0, 0));
            enemy->OriginStat()->SetMoveSpeed(0);
            hero->ResetFullHp();
            enemy->Damaged(0, hero, false, true, false);
            enemy->ChangeState(E_EnemyState::Chase);
            for (int frames = 0; frames < 240 * 60 && hero->Hp() == hero->MaxHp(); ++frames) {
                play.Frames(1);
                if (!skill->IsBasicAttack) withoutBumps();
            }
            EXPECT_LT(hero->Hp(), hero->MaxHp()) << data->key << " " << skill->key << " from " << reach;
            enemy->ResetUnit();
            enemy->ReturnEnemy();
        }
    }
}

// Red tells the truth: whose middle is outside all circles is never hit, and who stands well inside one is.
TEST_F(Fight, ABlowFallsWhereItsCircleIs) {
    hero->OriginStat()->SetMaxHp(1'000'000'000);
    hero->OriginStat()->SetHPRegen(0);
    struct Circle {
        Vector3 middle;
        float radius;
        double until;
    };
    for (const EnemyData* data : EnemyData::GetAllData()) {
        const auto& skills = data->SkillListArr();
        for (E_SkillKeyType chosen : skills) {
            using enum E_SkillKeyType;
            bool goesOn = chosen == SK_CH5_Elf_Elite || chosen == SK_CH4_WolfMan_Elite; // their circles only tell where it begins
            if (SkillData::Get(int(chosen))->IsBasicAttack || goesOn) continue;
            for (E_SkillKeyType each : skills) const_cast<SkillData*>(SkillData::Get(int(each)))->SkillRate = each == chosen;
            for (bool isInside : {false, true}) {
                Enemy* enemy = Meet(data->key, 3);
                hero->ResetFullHp();
                enemy->OriginStat()->SetMoveSpeed(0);
                enemy->Damaged(0, hero, false, true, false);
                enemy->ChangeState(E_EnemyState::Chase);
                std::map<const Effect*, Circle> circles;
                bool wasSeen = false;
                for (int frames = 0; frames < 12 * 60 && hero->Hp() == hero->MaxHp(); ++frames) {
                    for (Bullet* bullet : Living<Bullet>())
                        if (bullet->IsAlive() && bullet->Data()->key == BulletData::BasicMelee_HitBox) bullet->Die();
                    for (Effect* mark : Living<Effect>())
                        if (float radius = 1.02f * mark->DangerRadius()) // with its rim
                            circles[mark] = {mark->GetObject()->Position(), radius, Time::Now() + 1.5};
                    std::erase_if(circles, [](auto& circle) { return circle.second.until < Time::Now(); });
                    wasSeen |= !circles.empty();
                    auto isClear = [&](const Vector3& place) {
                        return std::ranges::none_of(
                            circles, [&](auto& circle) { return (circle.second.middle - place).Flat().Length() < circle.second.radius; });
                    };
                    if (!circles.empty()) {
                        const Circle& circle = circles.begin()->second;
                        for (int i = 0; i < 24; ++i) {
                            Vector3 way(std::sin(float(i) * Pi / 12), 0, std::cos(float(i) * Pi / 12));
                            Vector3 place = circle.middle + way * (isInside ? circle.radius * 0.6f : circle.radius + 0.03f);
                            place.y = hero->CurPosition().y;
                            if (!isInside && !isClear(place)) continue;
                            hero->ForceMove(place);
                            break;
                        }
                    }
                    play.Frames(1);
                }
                if (wasSeen) EXPECT_EQ(hero->Hp() < hero->MaxHp(), isInside) << data->key << " " << ToText(chosen);
                enemy->ResetUnit();
                enemy->ReturnEnemy();
                play.Seconds(2.5);
            }
        }
    }
}

// Who strikes whom, and all that comes of it: wounds, healing, places, and what one hears.
TEST_F(Fight, ABlowHurtsHealsPushesAndIsHeard) {
    struct Blow {
        const char* what;
        int hits;
        float vampire;
    };
    auto swords = [] { return std::ranges::count_if(Audio::Starts(), [](auto& start) { return start.clip.starts_with("Hit_Sword"); }); };
    for (bool isHeros : {true, false})
        for (auto [what, hits, vampire] : {Blow{"single", 1, 0}, {"double", 2, 0}, {"triple", 3, 0}, {"healing", 1, 0.5f}}) {
            Enemy* enemy = Meet("CH6_Devilknight", 1.2f);
            enemy->SetNotAttack(true);
            enemy->OriginStat()->SetMoveSpeed(0);
            CharacterBase *striker = hero, *struck = enemy;
            if (!isHeros) std::swap(striker, struck);
            hero->OriginStat()->SetHPRegen(0);
            hero->OriginStat()->SetMaxHp(enemy->MaxHp());
            for (CharacterBase* unit : {striker, struck}) unit->SetHp(enemy->MaxHp() / 2);
            int64_t health = struck->Hp();
            striker->OriginStat()->SetVampRate(vampire);
            PlayerUnitStat stat;
            stat.SetDPS(100);
            Vector3 place = striker->GetObject()->Position(), way = struck->GetObject()->Position() - place;
            auto heard = swords();
            BattleManager::CreateBullet(
                {.key = "Sword_Bash_Vert", .from = place, .look = way, .isDouble = hits == 2, .isTriple = hits == 3}, striker,
                std::make_shared<PlayerUnitStat>(stat));
            play.Seconds(1);
            std::string who = Format("A {0} blow of {1}", what, striker->Name());
            EXPECT_EQ(struck->Hp(), health - 100 * hits) << who;
            EXPECT_EQ(striker->Hp(), vampire > 0 ? health + 51 : health) << who; // half, and one
            EXPECT_GT(Distance(struck->GetObject()->Position(), place), way.Length() + 0.2f) << who;
            EXPECT_EQ(swords() - heard, hits) << who;
            striker->OriginStat()->SetVampRate(0);
            enemy->ResetUnit();
            enemy->ReturnEnemy();
        }
}

// Of a pack one at a time leaps, and lands however hard he strikes: who stands still pays for it, who steps aside doesn't.
TEST_F(Fight, WhoStandsStillAmongAPackIsLeaptUpon) {
    TakeDagger();
    EnemySpawner* pack = WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>("CH4_Skeleton")->id);
    auto leaping = [&] { return std::ranges::count_if(pack->Enemies(), [](auto& foe) { return foe && foe->IsInvinsible(); }); };
    int64_t lost[2] = {};
    for (bool isAside : {true, false}) {
        hero->ForceMove(pack->GetObject()->Position());
        hero->SetNotAttack(true);
        hero->OriginStat()->SetHPRegen(0);
        hero->OriginStat()->SetMaxHp(1'000'000);
        ASSERT_TRUE(play.Until([&] { return leaping() > 0; }, 30));
        EXPECT_EQ(leaping(), 1);
        hero->OriginStat()->SetDPS(1'000'000);
        hero->SetNotAttack(false);
        hero->ResetFullHp();
        if (isAside) hero->ForceMove(hero->CurPosition() + Vector3(2.5f, 0, 0));
        play.Seconds(1.3);
        lost[isAside] = hero->MaxHp() - hero->Hp();
    }
    EXPECT_GT(lost[false], 100 + lost[true]);
}

// Two rings of one volley close over him, and he is far too weak for who throws them.
TEST_F(Fight, AVolleyHurtsOnceAndLeavesMostOfHisLife) {
    Enemy* giant = Meet("CH5_Elf_Boss", 3);
    giant->SetNotAttack(true);
    hero->OriginStat()->SetHPRegen(0);
    auto volley = std::make_shared<Salvo::element_type>();
    for (int i = 0; i < 2; ++i) giant->CreateBullet({.key = "B_Elf_Elite_Skill", .from = hero->CurPosition(), .salvo = volley});
    play.Seconds(1);
    EXPECT_EQ(hero->Hp(), hero->MaxHp() - hero->MaxHp() / 3);
}
TEST_F(Fight, NobodyFollowsHimIntoAGiantsRing) {
    int32_t boss = DataBase::Require<EnemyData>(std::string_view(EnemyData::CH1_Wood_Boss))->id;
    EnemySpawner* lair = WorldManager::Instance().FindEnemySpawnGroup(boss);
    lair->Enemies().front()->SetNotAttack(true);
    Enemy* spider = Meet("CH1_Spider");
    for (float way : {14.f, 4.f}) {
        Vector3 place = lair->GetObject()->Position() + Vector3(way, 0, 0);
        hero->ForceMove(place);
        spider->GetObject()->SetPosition(place + Vector3(1.5f, 0, 0));
        spider->ChangeState(E_EnemyState::Chase);
        play.Seconds(0.3);
        EXPECT_EQ(spider->CurrentStateKey() == E_EnemyState::Retreat, way < 10);
    }
}
TEST_F(Fight, WhatABeatenGiantHasLeftInTheAirIsHarmless) {
    for (bool isBeaten : {false, true}) {
        Enemy* giant = Meet("CH1_Slime_Elite");
        if (isBeaten) giant->Die(nullptr);
        EXPECT_EQ(hero->Damaged(10, giant, false, true, false) == 0, isBeaten);
    }
}

// The burst of a giant plays out while the camera is away; a mark on the ground waits for its blow.
TEST_F(Fight, OnlyMarksOnTheGroundStandStillWithTheWorld) {
    for (const char* key : {"FX_BossKill", "FX_WarningCircle"}) {
        auto* shown = hero->CreateEffect(key)->GetObject()->GetComponentInChildren<ParticleSystem>();
        Hold rest = TimeManager::Stop();
        float before = shown->Time();
        play.Seconds(0.5);
        EXPECT_EQ(shown->Time() > before, std::string_view(key) == "FX_BossKill") << key;
    }
}

TEST_F(Fight, WhatHeLosesLiesThereUntilHeCanBeBack) {
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime); // the bridge is open
    WorldManager::Instance().UnlockedStage_EnemyKill(0, 0);
    play.Until([] { return WorldManager::Instance().IsStageUnlockFinish() && !CameraManager::Instance()->IsCameraMoving(); });
    Vector3 place(-96, 0, -60);
    hero->ForceMove(place);
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 30);
    hero->Damaged(1'000'000, nullptr, false, true, false);
    ASSERT_TRUE(play.Until([&] { return hero->IsAlive() && hero->EnableJoyStickControl(); }, 20));
    float way = 0, least = 1000;
    NavWay::FindLeg(hero->CurPosition(), place, {}, &way);
    for (const StackableItem* item : Living<StackableItem>())
        if (item->Interactable()) least = std::min(least, item->LifeLeft());
    constexpr float pause = 10, detours = 1.5f;
    EXPECT_GT(least, pause + detours * way / hero->GetAgentSpeed());
}

// The pile on his back hangs over the next terrace.
TEST_F(Fight, WhoFallsWithHisBackToAWallLosesNothingBehindIt) {
    const Vector3 wall(37, 0, 79);
    hero->ForceMove(wall);
    const int land = NavMesh::PieceAt(hero->CurPosition(), 1);
    UserCurrencyManager::SetMaxCargo(3000);
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 3000);
    hero->SetLookVector_Smooth({0, 0, -1});
    play.Seconds(2);
    hero->Damaged(1'000'000, nullptr, false, true, false);
    play.Seconds(3);
    int pieces = 0;
    for (const StackableItem* item : Living<StackableItem>()) {
        if (!item->Interactable() || Distance(item->GetObject()->Position(), wall) > 8) continue;
        ++pieces;
        EXPECT_EQ(NavMesh::PieceAt(item->GetObject()->Position(), 1.5f), land);
    }
    EXPECT_GT(pieces, 10);
}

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
        QuestDisplay::Seek(goal);
        hero->ForceMove({-2, 0, -50});
        play.Seconds(1);
        hero->SwitchAutoMode(true);
        float nearest = 100, back = 0; // when he has been there
        for (int i = 0; i < 200; ++i) {
            play.Seconds(0.1);
            nearest = std::min(nearest, Distance(hero->CurPosition(), place->GetCameraFocusTarget()->Position()));
            if (nearest < boss->SightRange + 2) back = std::max(back, Distance(hero->CurPosition(), lair));
        }
        EXPECT_LT(back, boss->SightRange + 6) << "to and fro";
        EXPECT_LT(nearest, 25) << "he goes there";
        EXPECT_GT(nearest, boss->SightRange);
    }
    play.Until([&] { return !hero->IsAutoModeState(); }, 10); // he has come as far as he goes
    play.Seconds(2);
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
    QuestDisplay::Seek(place->GetCameraFocusTarget());
    hero->ForceMove({-2, 0, -50});
    play.Seconds(1);
    hero->SwitchAutoMode(true);
    ASSERT_TRUE(play.Until([&] { return !hero->IsHuntingByHimself() && Distance(hero->CurPosition(), lair) < 25; }, 60));
    Enemy* giant = place->Enemies().front().Get();
    for (bool isLed : {false, true}) {
        hero->ForceMove(giant->GetObject()->Position() + Vector3(boss->ActionRange + 1.5f, 0, 0));
        if (isLed) play.Drag({{360, 900}, {360, 880}}, 0.1);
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
    auto carry = [&](int64_t percent) {
        UserCurrencyManager::SetStackableItem_Cargo(E_StackableItemType::Stackable_Gold, CargoHold::MaxCargo() * percent / 100);
    };
    EnemySpawner* place = WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>("CH1_Wood_Boss")->id);
    auto gap = [&] { return Distance(hero->CurPosition(), place->GetCameraFocusTarget()->Position()); };
    hero->ForceMove({13, 0, -5});
    carry(96);
    QuestDisplay::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
    hero->SwitchAutoMode(true);
    const float start = gap();
    float nearest = start;
    EXPECT_TRUE(play.Until([&] { return nearest = std::min(nearest, gap()), CargoHold::CurCargo() == 0; }, 60));
    EXPECT_GT(nearest, start - 3);
    ASSERT_TRUE(play.Until([&] { return !hero->IsHuntingByHimself() && gap() < 25; }, 60));
    carry(96);
    for (int second = 0; second < 50; ++second) {
        if (second % 10 == 5)
            StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType::Stackable_Gold, 20, 2, hero->CurPosition(), false, 2);
        play.Seconds(1);
        ASSERT_LT(gap(), 25) << second;
    }
}

// In, and out again; from its feet he leaves them to the thumb.
TEST_F(Fight, WhoLostHisPocketsBesideAGiantRunsInForThem) {
    TakeDagger();
    StandAtTheFire();
    UserCurrencyManager::CheatSetLevel(8);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime);
    const EnemyData* boss = DataBase::Require<EnemyData>("CH1_Wood_Boss");
    const Vector3 lair = WorldManager::Instance().FindEnemySpawnGroup(boss->id)->GetObject()->Position();
    play.Seconds(2);
    hero->ForceMove(lair + Vector3(0.6f * boss->SightRange, 0, 0));
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 12);
    hero->Damaged(1'000'000, hero, false, true, false);
    ASSERT_TRUE(play.Until([&] { return hero->IsAlive() && hero->EnableJoyStickControl(); }));
    ASSERT_EQ(CargoHold::CurCargo(), 0);
    hero->SwitchAutoMode(true);
    EXPECT_TRUE(play.Until([] { return CargoHold::CurCargo() >= 8; }, 35));
    EXPECT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), lair) > boss->SightRange; }, 10));
    EXPECT_TRUE(hero->IsAlive());
}

// One that he has outgrown he fights by himself, but not from within its marks.
TEST_F(Fight, WhoHuntsByHimselfStepsOutOfMarks) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    UserCurrencyManager::CheatSetLevel(14);
    play.Seconds(1);
    EnemySpawner* place = WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>("CH2_Goblin_Elite")->id);
    Enemy* drummer = place->Enemies().front().Get();
    constexpr int32_t BeatTheDrumMajor = 26;
    QuestManager::SetIsSkipCamera(true);
    play.SkipToQuest(BeatTheDrumMajor);
    WorldManager::Instance()
        .FindEnemySpawnGroup(DataBase::Require<EnemyData>(std::string_view(EnemyData::CH2_Goblin_Gold))->id)
        ->Enemies()
        .front()
        ->Damaged(1'000'000'000, hero, false, true, false);
    int64_t lost[2] = {}, dealt[2] = {};
    for (bool isByHimself : {false, true}) {
        hero->ForceMove(drummer->GetObject()->Position() + Vector3(3, 0, 0));
        hero->SwitchAutoMode(isByHimself);
        for (int i = 0; i < 600; ++i) {
            drummer->SetHp(drummer->MaxHp());
            hero->SetHp(hero->MaxHp());
            play.Frames(3);
            lost[isByHimself] += hero->MaxHp() - hero->Hp();
            dealt[isByHimself] += drummer->MaxHp() - drummer->Hp();
        }
    }
    EXPECT_GT(lost[0], 0) << lost[1] << " " << dealt[0] << " " << dealt[1];
    EXPECT_LT(lost[1], lost[0] / 2);
    EXPECT_GT(dealt[1], dealt[0] / 3);
}

// Refreshed at the fire he goes to whom he has just run from, and is not kept there by its memory.
TEST_F(Fight, WhoWasDrivenOffGoesBackFromTheFire) {
    TakeDagger();
    StandAtTheFire();
    UserCurrencyManager::CheatSetLevel(8);
    UserCurrencyManager::SetGold(1000);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime);
    hero->SetInvincible(true);
    EnemySpawner* place = WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>("CH1_Wood_Boss")->id);
    Vector3 lair = place->GetObject()->Position();
    QuestDisplay::Seek(place->GetCameraFocusTarget());
    hero->ForceMove(lair + Vector3(4, 0, 0));
    hero->SwitchAutoMode(true);
    ASSERT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), lair) > 10; }, 10));
    hero->ForceMove(WorldManager::Instance().TF_Home()->Position());
    SceneObject* pockets = SceneObject::Create("Pockets");
    pockets->SetPosition(lair + Vector3(6, 0, 1));
    QuestDisplay::Seek(pockets);
    play.Seconds(1);
    hero->SwitchAutoMode(true);
    EXPECT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), lair) < 25; }, 20));
}

TEST_F(Fight, WhoHuntsByHimselfRunsAfterGoldhatAndTakesThePortalHome) {
    TakeDagger();
    UserCurrencyManager::CheatSetLevel(12);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    OnBoardingManager::SetOnboardingFlag(E_OnboardingFlag::Feature_HomePortal, true);
    hero->SetInvincible(true);
    const EnemyData* goldhat = DataBase::Require<EnemyData>(std::string_view(EnemyData::CH2_Goblin_Gold));
    EnemySpawner* place = WorldManager::Instance().FindEnemySpawnGroup(goldhat->id);
    ASSERT_TRUE(place->IsEnemySpawned());
    Enemy* foe = place->Enemies().front().Get();
    hero->ForceMove(foe->GetObject()->Position() + Vector3(5, 0, 0));
    hero->SwitchAutoMode(true);
    EXPECT_TRUE(play.Until([&] { return foe->Hp() < foe->MaxHp(); }, 10));

    AbilityManager::SetAbilityLevel(E_AbilityType::Cargo, 30);
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, CargoHold::MaxCargo() * 4 / 5);
    float away = Distance(hero->CurPosition(), WorldManager::Instance().TF_Home()->Position());
    play.Seconds(8); // it is all that he has, but the portal wants more
    EXPECT_GT(Distance(hero->CurPosition(), WorldManager::Instance().TF_Home()->Position()), away - 20);
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, CargoHold::MaxCargo());
    EXPECT_TRUE(play.Until([&] { return UserCurrencyManager::CurCargo() == 0; }, 20)); // on foot it takes a minute
    EXPECT_TRUE(play.Until([&] { return hero->IsAutoModeState(); }, 20));              // and on he goes
}

// Across the water he is near, but the way there is long.
TEST_F(Fight, WhoIsToldOfGoldhatAndRunsAfterHisSignGetsHim) {
    TakeDagger();
    hero->SetInvincible(true);
    EnemySpawner* place =
        WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>(std::string_view(EnemyData::CH2_Goblin_Gold))->id);
    Ref<Enemy> foe = place->Enemies().front();
    UserCurrencyManager::CheatSetLevel(9);
    QuestManager::SetIsSkipCamera(true);
    constexpr int32_t Errands = 2, CatchGoldhat = 207; // for whom he doesn't leave
    if (!QuestManager::GetQuestInfo(Errands)) QuestManager::ReceiveQuest(Errands);
    play.SkipToQuest(CatchGoldhat);
    play.Seconds(4);
    hero->ForceMove({-74, 0, -46});
    play.Seconds(3);
    EXPECT_LT(Distance(hero->CurPosition(), foe->GetObject()->Position()), 25);
    EXPECT_FALSE(foe->IsNoticed());

    hero->ForceMove({-47, 0, -64});
    ASSERT_TRUE(play.Until([&] { return foe->IsNoticed(); }, 3));
    NavRoute route;
    for (double end = Time::Now() + 40; Time::Now() < end && foe->IsAlive();) {
        if (Distance(hero->CurPosition(), foe->GetObject()->Position()) < 1.8f) {
            play.Seconds(0.7);
            continue;
        }
        route.Follow(hero->CurPosition(), foe->GetObject()->Position());
        Vector3 way = (NavWay::FindStep(hero->CurPosition(), route.Next(), NavWay::SIGHT) - hero->CurPosition()).Flat().Normalized() * 120;
        Vector2 thumb(360, 850), to(360 + way.x, 850 - way.z);
        play.Drag({thumb, to, to, to, to}, 0.5);
    }
    EXPECT_FALSE(foe->IsAlive());
    EXPECT_TRUE(QuestManager::IsAchievedQuest(Errands));
}

// Goldhat runs from who strikes it, and is gone before long; nobody is paid.
TEST_F(Fight, GoldhatLeavesThroughItsDoor) {
    Enemy* goldhat = Meet(EnemyData::CH2_Goblin_Gold, 3);
    goldhat->Damaged(1, hero, false, true, false);
    play.Frames(30);
    EXPECT_EQ(goldhat->CurrentStateKey(), E_EnemyState::Flee);
    EXPECT_TRUE(play.Until(
        [&] {
            if (goldhat->IsAlive()) hero->ForceMove(goldhat->GetObject()->Position()); // what is far away stands still
            return !goldhat->GetObject()->IsActive();
        },
        10));
}

TEST_F(Fight, TwoGiantsNeverFightHimAtOnce) {
    hero->SetInvincible(true);
    Enemy* first = Meet("CH1_Slime_Elite", 4);
    first->Damaged(1, hero, false, true, false);
    ASSERT_TRUE(play.Until([&] { return first->InBattle(); }, 10));
    Enemy* second = Meet("CH1_Wood_Boss", -5);
    second->Damaged(1, hero, false, true, false); // a blow that went astray
    play.Seconds(4);
    EXPECT_FALSE(second->InBattle());
    EXPECT_EQ(second->Hp(), second->MaxHp());
    first->Damaged(first->MaxHp() * 10, hero, false, true, false);
    EXPECT_TRUE(play.Until([&] { return second->InBattle(); }, 10));
}

TEST_F(Fight, WhoCannotComeToHimKeepsNoGiantFromTheFight) {
    hero->SetInvincible(true);
    Enemy* far = Meet("CH1_Slime_Elite", 15);
    far->Agent()->SetEnabled(false); // below a cliff
    far->EnterBattle(hero);
    far->ChangeState(E_EnemyState::Chase);
    Enemy* giant = Meet("CH1_Wood_Boss", -2.5f);
    play.Until([&] { return giant->InBattle(); }, 10);
    EXPECT_TRUE(far->InBattle());
}

TEST_F(Fight, AGiantHealsOnItsWayHome) {
    Enemy* giant = Meet("CH1_Wood_Boss", 4);
    play.Until([&] { return giant->IsRendering(); });
    giant->BirthPos += Vector3(20, 0, 0);
    giant->SetHp(giant->MaxHp() / 4);
    giant->ChangeState(E_EnemyState::Retreat);
    play.Seconds(0.5);
    EXPECT_EQ(giant->CurrentStateKey(), E_EnemyState::Retreat);
    EXPECT_GT(giant->Hp(), giant->MaxHp() / 3);
    EXPECT_TRUE(Scene::FindComponent<SimpleToastMessageItemView>()) << "who has stepped over its ring learns why";
}

TEST_F(Fight, WhoHasSteppedUpToAFoeStandsStill) {
    TakeDagger();
    Meet("CH1_Wood_Boss", 3.5f)->OriginStat()->SetMoveSpeed(0);
    ASSERT_TRUE(play.Until([&] { return hero->IsMoving(); }, 20));
    ASSERT_TRUE(play.Until([&] { return hero->IsAttackState(); }, 5));
    EXPECT_FALSE(hero->IsMoving()) << "he would run on the spot, also when it has fallen";
}

// Before he can hunt by himself, too. The coins of those whom he beats come to him.
TEST_F(Fight, WhoStandsBesideABlobBeatsIt) {
    TakeDagger();
    Enemy* blob = Meet("CH1_Slime_2", 3.6f);
    blob->OriginStat()->SetMoveSpeed(0);
    play.Drag({{360, 900}, {360, 890}}, 0.1);
    Vector3 place = hero->CurPosition();
    EXPECT_TRUE(play.Until([&] { return !blob->IsAlive(); }, 10));
    EXPECT_TRUE(play.Until([] { return CargoHold::CurCargo() > 0; }, 3));
    EXPECT_LT(Distance(hero->CurPosition(), place), 2);
}

TEST_F(Fight, WhoBuysBiggerPocketsFillsThem) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    Vector3 place(-8, 0, -41);
    hero->ForceMove(place);
    CargoHold::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, CargoHold::MaxCargo());
    hero->SwitchAutoMode(true);
    ASSERT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), place) > 2; }, 10)); // on his way home
    StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType::Stackable_Gold, 40, 8, hero->CurPosition(), true, 8);
    AbilityManager::SetAbilityLevel(E_AbilityType::Cargo, 10);
    int64_t most = 0, full = CargoHold::CurCargo();
    for (int i = 0; i < 150; ++i) play.Seconds(0.1), most = std::max(most, CargoHold::CurCargo());
    EXPECT_GE(most, full + 40);
}

TEST_F(Fight, WhoIsFullBeatsThoseBesideHimWhomHisTaskWants) {
    GetReady();
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID, BeatGoblins = 17;
    play.SkipToQuest(BeatGoblins);
    WeaponManager::EquipMainWeapon(WeaponManager::AcquireWeapon(2004));
    UserCurrencyManager::CheatSetLevel(7);
    play.Seconds(3);
    EnemySpawner* pack = WorldManager::Instance().FindEnemySpawnGroup(QuestData::Get(BeatGoblins)->Condition_Param);
    ASSERT_FALSE(pack->Enemies().front()->IsHard());
    hero->ForceMove(pack->GetObject()->Position());
    CargoHold::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, CargoHold::MaxCargo());
    hero->SwitchAutoMode(true);
    EXPECT_TRUE(play.Until([] { return QuestManager::GetProgressValue(Main) >= 3; }, 15));
    EXPECT_TRUE(play.Until([&] { return hero->IsAtHome(); }, 120));
    auto* note = Scene::FindComponent<SimpleToastMessageItemView>()->GetObject()->GetComponentInChildren<Text>();
    EXPECT_TRUE(play.Until([&] { return note->GetText().starts_with("Pockets too small?"); }, 5));
}

TEST_F(Fight, AGiftWaitsWhileAGiantIsAfterHim) {
    BattleManager::CheatSetInvinsible(true);
    hero->SetInvincible(true);
    Enemy* giant = Meet("CH1_Wood_Boss", 4);
    ASSERT_TRUE(play.Until([&] { return giant->InBattle(); }));
    auto* gift = ObjectUtil::LoadAndInstantiate<GiftChestController>("GiftChest/Prefabs/Item_GiftChest", nullptr, hero->CurPosition());
    gift->Init(1, 120);
    SceneObject* window = ViewManager::GetView<GiftChestView>()->GetObject();
    play.Seconds(5);
    EXPECT_TRUE(giant->InBattle());
    EXPECT_FALSE(window->IsActive());
    hero->ForceMove({0, 0, -70}); // as by a pad
    gift->GetObject()->SetPosition(hero->CurPosition());
    EXPECT_TRUE(play.Until([&] { return window->IsActive(); }, 10));
    EXPECT_TRUE(giant->InBattle());
}

TEST_F(Fight, AGiantThatHasBeatenHimGoesBackToItsPlace) {
    Enemy* giant = Meet("CH1_Wood_Boss", 4);
    play.Until([&] { return giant->IsRendering(); });
    giant->ForceMove(giant->BirthPos + Vector3(9, 0, 0));
    hero->ForceMove(giant->BirthPos + Vector3(11, 0, 0));
    EXPECT_TRUE(play.Until([&] { return giant->CurrentStateKey() == E_EnemyState::Attack; }));
    giant->SetHp(giant->MaxHp() / 20);
    hero->Damaged(1'000'000, giant, false, true, false);
    auto* note = Scene::FindComponent<SimpleToastMessageItemView>();
    EXPECT_TRUE(note && note->GetObject()->GetComponentInChildren<Text>()->GetText().starts_with("So close!"));
    EXPECT_TRUE(play.Until([&] { return (giant->GetObject()->Position() - giant->BirthPos).Flat().Length() < 2; }, 15));
}

// He has to grow first, unless he wants his revenge at once.
TEST_F(Fight, OnlyWhoAsksForItIsLedBackToWhoHasBeatenHim) {
    GetReady();
    constexpr int32_t BeatOldKnothole = 15;
    play.SkipToQuest(BeatOldKnothole);
    Enemy* giant = WorldManager::Instance().FindEnemySpawnGroup(QuestData::Get(BeatOldKnothole)->Condition_Param)->Enemies().front().Get();
    auto* guide = Scene::FindComponent<QuestGuide>();
    auto isLedToHim = [&] {
        hero->ForceMove(WorldManager::Instance().TF_Home()->Position());
        play.Seconds(2);
        return guide->IsShown() && Distance(guide->GetObject()->Position(), giant->GetObject()->Position()) < 4;
    };
    EXPECT_TRUE(isLedToHim());
    hero->SetInvincible(false);
    hero->Damaged(1'000'000, giant, false, true, false);
    EXPECT_FALSE(hero->IsAlive());
    play.Until([&] { return hero->IsAlive(); }, 20);
    EXPECT_FALSE(isLedToHim());
    QuestDisplay::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
    EXPECT_TRUE(isLedToHim());
    for (int i = 0; i < 80; ++i) isLedToHim(); // he has changed his mind
    EXPECT_FALSE(isLedToHim());
}

// The thumb let go: a sign says that he will soon go from foe to foe, as far as one sees them.
TEST_F(Fight, WhoRestsNearFoesHuntsByHimself) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    Vector3 camp =
        WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>(EnemyData::CH1_Slime_2)->id)->GetObject()->Position();
    SceneObject* sign = Scene::Find("UILayerGroup")->FindAnywhere("IMG_AutoNears");
    auto rest = [&](float distance) {
        hero->ForceMove(camp + Vector3(0, 0, distance));
        play.Drag({{360, 900}, {360, 880}}, 0.1);
        play.Seconds(1);
    };
    EXPECT_FALSE(sign->IsActive());
    rest(-6);
    EXPECT_TRUE(sign->IsActive());
    auto kills = [] { return GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Kill, 0); };
    EXPECT_TRUE(play.Until([&] { return kills() >= 3 && hero->IsAutoModeState(); }, 40));
    EXPECT_FALSE(sign->IsActive());
    EXPECT_EQ(Preferences::GetInt("IsAutoHuntExplained"), 1);

    CameraManager::ReserveFocusCamera(CameraManager::GetEnemyFocusInfo(1, WorldManager::Instance().TF_Home()));
    play.Until([] { return CameraManager::Instance()->IsCameraMoving(); });
    EXPECT_FALSE(hero->InAutoMode());
    EXPECT_TRUE(hero->Invincible());                                      // whom nobody sees
    EXPECT_TRUE(play.Until([&] { return hero->IsAutoModeState(); }, 20)); // he goes on by himself afterwards
    auto lies = [&](const StackableItem* item) {                          // and leaves nothing behind
        return item->Interactable() && item->GetObject()->IsActiveInHierarchy() && Distance(item->GetObject()->Position(), camp) < 5;
    };
    EXPECT_TRUE(play.Until([&] { return std::ranges::none_of(Living<StackableItem>(), lies); }, 15));
}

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

// A tap on the sign ends it until it is tapped once more.
TEST_F(Fight, WhoWantsToLookRoundSwitchesTheHuntOff) {
    TakeDagger();
    WorldManager::Instance().SetUnlockedStage(2);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    Vector3 camp =
        WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>(EnemyData::CH1_Slime_2)->id)->GetObject()->Position();
    auto rest = [&] {
        hero->ForceMove(camp + Vector3(0, 0, -9));
        play.Drag({{360, 900}, {360, 880}}, 0.1);
    };
    constexpr Vector2 sign(360, 790);
    auto hunts = [&](double seconds) {
        for (int i = 0; i < seconds * 10 && !hero->IsAutoModeState(); ++i) play.Seconds(0.1);
        return hero->IsAutoModeState();
    };
    rest();
    ASSERT_TRUE(hunts(5));
    for (int i = 0; i < 5; ++i) { // beside it or on a skill it was not meant for him
        play.Tap({200, 900});
        EXPECT_TRUE(hero->IsHuntingByHimself());
    }
    play.Seconds(1); // now he has seen that it is on
    play.Tap(sign);
    EXPECT_FALSE(hunts(6));
    play.Tap({200, 900}); // elsewhere it means nothing
    EXPECT_FALSE(hunts(6));
    play.Tap(sign);
    EXPECT_TRUE(hunts(1));
    play.Tap(sign);
    EXPECT_FALSE(hunts(3));
    play.Tap(sign);
    for (double soon : {1., 1.9, 2.4}) { // while it fills, or has just begun, he wants him to go
        ASSERT_TRUE(hunts(5));
        rest();
        play.Seconds(soon);
        play.Tap(sign);
        EXPECT_TRUE(hunts(0.5)) << soon;
    }
    play.Tap(sign);
    rest(); // also after a walk
    EXPECT_FALSE(hunts(6));
    play.Tap(sign);
    EXPECT_TRUE(hunts(1));
    ViewManager::ShowView<OptionView>(); // he does not run away behind a window
    EXPECT_FALSE((play.Seconds(1), hunts(5)));
    ViewManager::HideView<OptionView>();
    play.Seconds(0.2);
    play.Tap(sign); // it was meant for the window
    EXPECT_TRUE(hunts(0.5));

    StandAtTheFire();
    play.Drag({{360, 900}, {360, 880}}, 0.1);
    EXPECT_FALSE(hunts(6)); // at home he waits for the player
    play.Tap(sign);
    EXPECT_TRUE(hunts(2)) << "he was about to go";
}

TEST_F(Fight, WhatAFoeWillLeaveIsNotWrittenOverHisLevel) {
    hero->SetInvincible(true);
    for (Vector3 beside : {Vector3(0, 0, 1.8f), {0, 0, 2.2f}, {0.5f, 0, 2}}) { // its head is there in the picture
        Enemy* slime = Meet(EnemyData::CH1_Slime_2);
        slime->OriginStat()->SetMoveSpeed(0);
        slime->ForceMove(hero->CurPosition() + beside);
        play.Frames(3);
        slime->Damaged(1, hero, false, true, false);
        play.Frames(3);
        SceneObject* huds = UIGroupManager::Instance().HudContainer();
        auto* level = RectTransform::Of(huds->FindAnywhere("PlayerHUDCanvas")->FindAnywhere("Level"));
        for (auto* drops : huds->GetComponentsInChildren<StackableItemListView>()) {
            if (!drops->GetObject()->IsActiveInHierarchy() || !drops->Visible()) continue;
            Vector2 apart = level->ScreenCenter() - RectTransform::Of(drops->GetObject())->ScreenCenter();
            EXPECT_TRUE(std::abs(apart.x) > 60 || std::abs(apart.y) > 24)
                << beside.x << " " << beside.z << ": " << apart.x << " " << apart.y;
        }
        slime->Damaged(1'000'000, hero, false, true, false);
        play.Seconds(1);
    }
}

TEST_F(Fight, WhoseThumbFightsIsNotToldToFight) {
    TakeDagger();
    hero->SetInvincible(true);
    Enemy* giant = Meet("CH1_Wood_Boss", 4);
    UserCurrencyManager::CheatSetLevel(giant->Data()->Level + 1);
    ASSERT_FALSE(giant->IsHard());
    ASSERT_TRUE(play.Until([&] { return giant->InBattle(); }));
    for (int i = 0; i < 8; ++i) {
        play.Drag({{360, 900}, {360, 890}}, 0.1);
        hero->EnterAutoMode();
        play.Seconds(0.4);
        auto* note = Scene::FindComponent<SimpleToastMessageItemView>();
        ASSERT_FALSE(note && note->GetObject()->GetComponentInChildren<Text>()->GetText().ends_with("fight yourself!"));
    }
}

// The camera looks at the giant as well, so he stands low.
TEST_F(Fight, ANoteLiesNeitherOverHimNorOverTheSignOfTheHunt) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    Enemy* giant = Meet("CH1_Wood_Boss");
    giant->OriginStat()->SetMoveSpeed(0);
    SceneObject* sign = Scene::Find("UILayerGroup")->FindAnywhere("IMG_AutoNears");
    for (float away : {6.f, 8.f, 10.f}) {
        hero->ForceMove(giant->GetObject()->Position() - Vector3::Forward * away);
        CameraManager::Instance()->AddOpponent(giant->GetObject());
        play.Seconds(3);
        ASSERT_TRUE(Welcome::Tell("Colonel Cluck: this one you fight yourself!"));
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

TEST_F(Fight, WhoFightsOthersStandsInTheMiddleOfThePicture) {
    TakeDagger();
    hero->SetInvincible(true);
    Enemy* giant = Meet("CH1_Wood_Boss");
    giant->OriginStat()->SetMoveSpeed(0);
    hero->ForceMove(giant->GetObject()->Position() - Vector3(6, 0, 6));
    CameraManager::Instance()->AddOpponent(giant->GetObject());
    auto aside = [&] { return std::abs(Camera::Main()->WorldToScreenPoint(hero->CurPosition()).x / float(Screen::Width()) - 0.5f); };
    play.Seconds(3);
    EXPECT_GT(aside(), 0.15f);
    Enemy* spider = Meet("CH1_Spider", 1.5f);
    spider->OriginStat()->SetMoveSpeed(0);
    EXPECT_TRUE(play.Until([&] { return aside() < 0.04f; }, 3)) << aside();
}

TEST_F(Fight, HeWalksRoundGiants) {
    Enemy* giant = Meet("CH2_Goblin_Elite", 3);
    Vector3 ahead = (giant->GetObject()->Position() - hero->CurPosition()).Flat().Normalized(), end = hero->CurPosition() + ahead * 8;
    float nearest = 3;
    for (int frame = 0; frame < 120 && Dot(end - hero->CurPosition(), ahead) > 2; ++frame) {
        hero->Move_Agent(hero->CurPosition() + ahead);
        play.Frames(1);
        nearest = std::min(nearest, Distance(hero->CurPosition(), giant->GetObject()->Position()));
    }
    EXPECT_LT(Dot(end - hero->CurPosition(), ahead), 2.1f);
    EXPECT_GT(nearest, giant->ColRadius());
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
    SceneObject* sign = Scene::Find("UILayerGroup")->FindAnywhere("IMG_AutoNears");
    int seen[2] = {};
    for (float away : {4.f, 6.f, 8.f}) {
        hero->ForceMove(giant->Position() - Vector3(away / 2, 0, away));
        CameraManager::Instance()->AddOpponent(giant.Get());
        play.Seconds(3);
        for (bool isNote : {true, false}) {
            if (isNote)
                play.Until([] { return Welcome::Tell("Colonel Cluck: this one you fight yourself!"); });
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

TEST_F(Fight, WhatAPileHoldsIsNotWrittenOverTheSignOfTheHunt) {
    StandAtTheFire();
    WorldManager::Instance().GetBuildingController(BuildingData::Quarry)->CheatChangeState(BuildingStateType::Installed);
    play.Seconds(5);
    hero->SwitchAutoMode(false);
    SceneObject* sign = Scene::Find("UILayerGroup")->FindAnywhere("IMG_AutoNears");
    SceneObject* pile = Scene::FindComponent<UI_StorePanel>()->GetObject();
    int seen = 0;
    for (float z : {-0.25f, 0.f, 0.25f, 0.5f})
        for (float x = 3; x < 13; x += 4 / 60.f) { // he runs past
            hero->ForceMove({x, 0, z});
            play.Frames(1);
            if (!sign->IsActiveInHierarchy() || pile->Parent()->GetComponent<CanvasGroup>()->Alpha() < 0.5f) continue;
            ++seen;
            Rect a = OnScreen(sign), b = OnScreen(pile);
            Vector2 apart = a.Center() - b.Center(), reach = (a.Size() + b.Size()) / 2;
            EXPECT_TRUE(std::abs(apart.x) > reach.x - 10 || std::abs(apart.y) > reach.y - 10) << x << " " << z;
        }
    EXPECT_GT(seen, 60);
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

// Before the fight there is time to look.
TEST_F(Fight, AGiantAtTheSideStandsBesideTheButtons) {
    TakeDagger();
    Ref<SceneObject> giant = SceneObject::Create("Giant");
    giant->SetPosition({20, 0, -20});
    for (float away : {6.f, 8.f, 10.f}) {
        hero->ForceMove(giant->Position() - Vector3(away, 0, 1));
        CameraManager::Instance()->AddOpponent(giant.Get());
        play.Seconds(5);
        EXPECT_LT(Camera::Main()->WorldToScreenPoint(giant->Position()).x, 560) << away;
        EXPECT_GT(Camera::Main()->WorldToScreenPoint(hero->CurPosition()).x, 80) << away;
    }
}

TEST_F(Fight, AGiantBelowHimStandsOverTheMenu) {
    TakeDagger();
    Enemy* giant = Meet("CH1_Wood_Boss");
    giant->OriginStat()->SetMoveSpeed(0);
    for (float away : {7.f, 9.f}) {
        hero->ForceMove(giant->GetObject()->Position() + Vector3::Forward * away);
        CameraManager::Instance()->AddOpponent(giant->GetObject());
        play.Seconds(3);
        EXPECT_GT(Camera::Main()->WorldToScreenPoint(giant->GetObject()->Position()).y, 250) << away;
        EXPECT_LT(Camera::Main()->WorldToScreenPoint(hero->CurPosition()).y, 1280 - 330) << "he is behind the counters";
    }
}

// He fights where the thumb has left him, and sets out after long only, unless a tap sends him.
TEST_F(Fight, TheWaysAreThePlayers) {
    TakeDagger();
    StandAtTheFire();
    QuestManager::SetIsSkipCamera(true);
    constexpr int32_t BeatFootstools = 4;
    play.SkipToQuest(BeatFootstools);
    const Vector3 place = WorldManager::Instance().TF_Home()->Position() + Vector3(6, 0, 0);
    for (bool isSent : {true, false}) {
        if (!isSent) WorldManager::Instance().SetUnlockedStage(2); // in later lands as well
        hero->ForceMove(place);
        play.Drag({{360, 900}, {360, 880}}, 0.1);
        if (isSent) QuestDisplay::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
        float nears = 0; // as his sign fills
        auto hasLeft = [&] {
            nears = std::max(nears, hero->AutoModeNears());
            return Distance(hero->CurPosition(), place) > 8;
        };
        double start = Time::Now();
        EXPECT_TRUE(play.Until(hasLeft, 40));
        EXPECT_EQ(Time::Now() - start > 25, !isSent) << Time::Now() - start;
        EXPECT_LT(nears, 1.1f) << "when it is full he goes";
    }
    play.SkipToQuest(BeatFootstools + 1); // with full pockets that doesn't stop him before the fire
    ASSERT_TRUE(hero->IsHuntingByHimself());
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 10'000);
    EXPECT_TRUE(play.Until([] { return CargoHold::CurCargo() == 0; }, 15));
}

// The smith's window stands below the world, and a tap on either closes it.
TEST_F(Fight, WhoIsSentGoesOnWhenAWindowIsClosed) {
    TakeDagger();
    StandAtTheFire();
    hero->SetInvincible(true);
    hero->SwitchAutoMode(false);
    for (const char* closes : {"WeaponGachaView/BTN_Close", ""}) {
        hero->ForceMove(WorldManager::Instance().TF_Home()->Position() + Vector3(0, 0, -30));
        play.Seconds(1);
        QuestDisplay::Seek(WorldManager::Instance().TF_Home());
        play.Seconds(1);
        ViewManager::ShowView<WeaponGachaView>(nullptr, {DataBase::Require<BuildingData>(BuildingData::Smithy)->id});
        play.Seconds(9); // he was not just sent
        ASSERT_TRUE(ViewManager::IsScreenOpen());
        *closes ? play.Tap(closes) : play.Tap({360, 400});
        play.Seconds(0.5);
        ASSERT_FALSE(ViewManager::IsScreenOpen());
        EXPECT_TRUE(play.Until([&] { return hero->IsAtHome(); }, 15)) << closes;
    }
}

// Also with the switch off, and from a giant's side: there he waits again.
TEST_F(Fight, WhoIsSentByATapGoesThere) {
    TakeDagger();
    StandAtTheFire();
    hero->SetInvincible(true);
    hero->SwitchAutoMode(false);
    SceneObject* home = WorldManager::Instance().TF_Home();
    Enemy* giant = Meet("CH1_Wood_Boss", 4);
    ASSERT_TRUE(play.Until([&] { return giant->InBattle() && giant->Hp() < giant->MaxHp(); }));
    QuestDisplay::Seek(home);
    EXPECT_TRUE(play.Until([&] { return hero->IsAtHome(); }, 20));
    giant->ReturnEnemy();
    play.Seconds(20);
    EXPECT_TRUE(hero->IsAtHome());

    const Vector3 place = home->Position() + Vector3(0, 0, -15);
    SceneObject* goal = SceneObject::Create("Goal");
    goal->SetPosition(place);
    QuestDisplay::Seek(goal);
    EXPECT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), place) < 2; }, 10));
    play.Seconds(20);
    EXPECT_FALSE(hero->IsHuntingByHimself());
    EXPECT_LT(Distance(hero->CurPosition(), place), 3);

    QuestDisplay::Seek(nullptr);
    UserCurrencyManager::SetGold(0); // he has to fetch it, and the next task is elsewhere
    constexpr int32_t BuildChestHouse = 7;
    play.SkipToQuest(BuildChestHouse);
    play.Seconds(1);
    ASSERT_TRUE(play.Until([] { return !CameraManager::Instance()->IsCameraMoving(); }, 30));
    play.Drag({{360, 900}, {360, 880}}, 0.1);
    QuestDisplay::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
    QuestDisplay::FocusCameraToQuest(QuestManager::QuestToDo()); // he goes when it is back
    ASSERT_TRUE(play.Until([] { return QuestManager::IsAchievedQuest(QuestManager::MAIN_QUEST_GROUP_ID); }, 20));
    const Vector3 site = hero->CurPosition();
    play.Seconds(1);
    play.SkipToQuest(BuildChestHouse + 1);
    play.Seconds(12);
    EXPECT_LT(Distance(hero->CurPosition(), site), 3);
}

// A long way leads past others, over pads and bridges.
TEST_F(Fight, WhoIsSentFarAwayWithAutoOffDoesHisTask) {
    GetReady();
    constexpr int32_t BeatNapkins = 34;
    play.SkipToQuest(BeatNapkins);
    for (int32_t gate : {0, 1}) WorldManager::Instance().UnlockedStage_EnemyKill(0, gate);
    UserCurrencyManager::CheatSetLevel(25);
    UserCurrencyManager::SetMaxCargo(1'000'000);
    play.Seconds(8);
    hero->SwitchAutoMode(false);
    hero->ForceMove(WorldManager::Instance().TF_Home()->Position() + Vector3(12, 0, 6));
    play.Drag({{360, 900}, {360, 880}}, 0.1);
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 300'000);
    QuestDisplay::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
    EXPECT_TRUE(play.Until([] { return CargoHold::CurCargo() == 0; }, 10)) << "the fire lies on his way";
    play.Seconds(3);
    play.Drag({{360, 900}, {400, 900}}, 0.5); // a nudge, with nobody near
    auto beaten = [] { return QuestManager::GetProgressValue(QuestManager::MAIN_QUEST_GROUP_ID); };
    EXPECT_TRUE(play.Until([&] { return beaten() > 0; }, 120)) << hero->CurPosition().x << " " << hero->CurPosition().z;
    play.Drag({{360, 900}, {400, 900}}, 0.8); // he dodges, and goes on until none is asked for any more
    EXPECT_TRUE(play.Until([] { return QuestManager::IsAchievedQuest(QuestManager::MAIN_QUEST_GROUP_ID); }, 300)) << beaten();
    play.Seconds(1);
    const Vector3 place = hero->CurPosition();
    play.Seconds(10);
    EXPECT_LT(Distance(hero->CurPosition(), place), 3);
}

// Who is sent for three levels brings home what all of them cost.
TEST_F(Fight, WhoIsSentForAPriceBringsItHome) {
    StandAtTheFire();
    hero->SetInvincible(true);
    QuestManager::SetIsSkipCamera(true);
    constexpr int32_t WeaponToLevel20 = 51, CroquetComet = 3004;
    const int32_t weapon = WeaponManager::AcquireWeapon(CroquetComet);
    WeaponManager::EquipWeapon(weapon, 0);
    WeaponForge::CheatChangeWeaponLevel(weapon, 17);
    play.SkipToQuest(WeaponToLevel20);
    UserCurrencyManager::SetStackableItem(E_StackableItemType::Stackable_WeaponScroll_Normal, 1000);
    E_StackableItemType gold;
    int64_t price;
    WeaponForge::GetRequireGoldRange(17, 20, gold, price);
    UserCurrencyManager::CheatSetLevel(12);
    UserCurrencyManager::SetMaxCargo(1'000'000);
    play.Seconds(8);
    UserCurrencyManager::SetGold(0);
    hero->SwitchAutoMode(false);
    hero->ForceMove(WorldManager::Instance().TF_Home()->Position() + Vector3(0, 0, -30));
    play.Drag({{360, 900}, {360, 880}}, 0.1);
    UserCurrencyManager::AddStackableItem_Cargo(gold, price - 20);
    QuestDisplay::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
    EXPECT_TRUE(play.Until([&] { return UserCurrencyManager::GetStackableItemAmount(gold) >= price; }, 120)) << CargoHold::CurCargo();
    play.Seconds(10);
    EXPECT_LT(Distance(hero->CurPosition(), WorldManager::Instance().TF_Home()->Position()), 15) << "there he waits for the player";
}

// On his way he is led to the Chest House first.
TEST_F(Fight, WhoIsSentToAGiantWithAChestInHisArmsGoesOn) {
    GetReady();
    constexpr int32_t BeatMadamWick = 29;
    play.SkipToQuest(BeatMadamWick);
    WorldManager::Instance().UnlockedStage_EnemyKill(0, 0);
    WorldManager::Instance().GetBuildingController(BuildingData::ChestHouse)->CheatChangeState(BuildingStateType::Installed);
    UserCurrencyManager::CheatSetLevel(12);
    play.Seconds(8);
    hero->SwitchAutoMode(false);
    hero->ForceMove(WorldManager::Instance().TF_Home()->Position() + Vector3(12, 0, 6));
    play.Drag({{360, 900}, {360, 880}}, 0.1);
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, CargoHold::MaxCargo());
    hero->PickUpChest(1, FieldChest::Create(1, nullptr));
    play.Seconds(1);
    QuestDisplay::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
    EXPECT_TRUE(play.Until([&] { return !hero->IsCarryingChest(); }, 30));
    const Vector3 home = WorldManager::Instance().TF_Home()->Position();
    EXPECT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), home) > 60; }, 40)) << CargoHold::CurCargo();
}

// Blobs on the other side of the fire don't pull him back.
TEST_F(Fight, WhoHuntsByHimselfComesToAReadyChest) {
    TakeDagger();
    StandAtTheFire();
    QuestManager::SetIsSkipCamera(true);
    WorldManager::Instance().GetBuildingController(BuildingData::ChestHouse)->CheatChangeState(BuildingStateType::Installed);
    constexpr int32_t RaiseStrength = 6; // no arrow leads him
    play.SkipToQuest(RaiseStrength);
    UserCurrencyManager::SetGold(100'000);
    ChestManager::AcquireChest(1);
    ChestManager::ForceRevealAllChest();
    play.Seconds(3);
    hero->SwitchAutoMode(true);
    BuildingController* chests = WorldManager::Instance().GetBuildingController(BuildingData::ChestHouse);
    const Vector3 house = chests->BuildingObject()->GetObject()->Find("Insert")->Position();
    EXPECT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), house) < 1; }, 20));
}

// Whatever pulls him now here, now there
TEST_F(Fight, WhoRunsToAndFroGoesHome) {
    GetReady();
    WorldManager::Instance().SetUnlockedStage(2);
    const Vector3 place(12, 0, -58);
    SceneObject* goal = SceneObject::Create("Goal");
    goal->SetPosition(place);
    hero->ForceMove(place);
    QuestDisplay::Seek(goal);
    hero->SwitchAutoMode(true);
    bool isHome = false;
    for (int i = 0; i < 60 && !isHome; ++i) {
        goal->SetPosition(place + Vector3(i % 4 < 2 ? 8.f : -8.f, 0, 0));
        play.Seconds(1);
        isHome = Distance(hero->CurPosition(), place) > 25;
    }
    EXPECT_TRUE(isHome);
}

class Site : public Fight {
protected:
    // He can pay the smithy, and is left beside it.
    void Begin(const Vector3& away) {
        TakeDagger();
        StandAtTheFire();
        QuestManager::SetIsSkipCamera(true);
        constexpr int32_t BuildSmithy = 11;
        play.SkipToQuest(BuildSmithy);
        for (auto& [type, amount] : smithy->GetTotalPurchaseCost()) UserCurrencyManager::AddStackableItem(type, amount, true);
        play.Seconds(3);
        hero->ForceMove(smithy->BuildingObject()->Core()->PurchasePlace->GetObject()->Position() + away);
        play.Drag({{360, 900}, {360, 880}}, 0.1);
    }
    bool IsBuilt() const { return smithy->BuildingState() == BuildingStateType::Installed; }
    BuildingController* smithy = WorldManager::Instance().GetBuildingController(BuildingData::Smithy);
};

TEST_F(Site, TheLastStepsHeWalksHimself) {
    Begin({4, 0, 0});
    EXPECT_TRUE(play.Until([&] { return IsBuilt(); }, 20));
}

TEST_F(Site, WhoWasSentStaysThereUntilHisTaskIsClaimed) {
    Begin({14, 0, 0});
    QuestDisplay::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
    ASSERT_TRUE(play.Until([&] { return IsBuilt(); }, 20));
    const Vector3 place = hero->CurPosition();
    play.Seconds(12);
    EXPECT_LT(Distance(hero->CurPosition(), place), 5);
}

TEST_F(Fight, NobodyIsSentWhereNoWayLeads) {
    StandAtTheFire();
    MinimapManager::OnGoalChosen(DataBase::Require<EnemyData>("CH6_Devil_Boss")->id);
    EXPECT_FALSE(QuestDisplay::SoughtPlace());
    MinimapManager::OnGoalChosen(0);
    EXPECT_TRUE(QuestDisplay::SoughtPlace());
}

// One chooses there what to buy; but nobody stands there for ever. What he lost won't wait for him.
TEST_F(Fight, WhoRestsAtHomeGoesOnAfterAWhile) {
    TakeDagger();
    WorldManager::Instance().SetUnlockedStage(2);
    StandAtTheFire();
    BuildingController* smithy = WorldManager::Instance().GetBuildingController(BuildingData::Smithy);
    smithy->CheatChangeState(BuildingStateType::Installed);
    hero->SwitchAutoMode(true);
    hero->ForceMove(smithy->BuildingObject()->Core()->UpgradeRange->GetObject()->Position() + Vector3(5.5f, 0, 0));
    play.Drag({{360, 1000}, {360, 980}}, 0.1);
    play.Seconds(5);
    ASSERT_FALSE(hero->IsAtHome());
    EXPECT_FALSE(hero->IsAutoModeState());
    EXPECT_TRUE(play.Until([&] { return hero->IsAutoModeState(); }, 10));
    hero->ForceMove(WorldManager::Instance().TF_Home()->Position());
    play.Drag({{360, 1000}, {360, 980}}, 0.1);
    SceneObject* sign = Scene::Find("UILayerGroup")->FindAnywhere("IMG_AutoNears");
    play.Seconds(5);
    ASSERT_TRUE(hero->IsAtHome());
    EXPECT_FALSE(hero->IsAutoModeState());
    EXPECT_EQ(sign->Find("TMP_AutoNears")->GetComponent<Text>()->GetText(), "AUTO") << "soon";
    EXPECT_TRUE(play.Until([&] { return !hero->IsAtHome(); }, 20));

    hero->ForceMove({0, 0, -30});
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 30);
    play.Seconds(1);
    hero->SetHp(1);
    hero->Damaged(100, hero, false, true, false);
    play.Until([&] { return hero->IsAlive() && hero->EnableJoyStickControl(); });
    EXPECT_TRUE(play.Until([&] { return hero->IsAutoModeState(); }, 5));
    EXPECT_TRUE(play.Until([] { return CargoHold::CurCargo() > 0; }, 20));
}

// Also when the thumb let go while he could not walk.
TEST_F(Fight, WhoLetsGoWhileNothingMovesHuntsAfterwards) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    Vector3 camp =
        WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>(EnemyData::CH1_Slime_2)->id)->GetObject()->Position();
    for (bool isVisiting : {false, true}) {
        hero->ForceMove(camp + Vector3(0, 0, -6));
        Input::Down(1, {360, 280});
        play.Frames(3);
        Input::Move(1, {360, 380});
        play.Seconds(0.5);
        Hold rest = isVisiting ? Hold() : TimeManager::Stop();
        if (isVisiting) CameraManager::ReserveFocusCamera(CameraManager::GetEnemyFocusInfo(1, WorldManager::Instance().TF_Home()));
        play.Seconds(0.5);
        Input::Up(1);
        play.Seconds(0.5);
        rest = {};
        EXPECT_TRUE(play.Until([&] { return hero->IsAutoModeState(); }, 15)) << (isVisiting ? "during a visit" : "while the world stood");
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
    for (int32_t ahead : {0, 6}) {
        UserCurrencyManager::CheatSetLevel(foe->Data()->Level + ahead);
        play.Drag({{360, 900}, {360, 900}}, 0.1);
        play.Seconds(3);
        EXPECT_EQ(hero->IsHuntingByHimself(), ahead > 0);
    }
    EXPECT_TRUE(play.Until([&] { return !foe->IsAlive(); }, 30));
}

TEST_F(Fight, WhoPaysForABuildingByHimselfStaysUntilItStands) {
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    BuildingController* door = WorldManager::Instance().GetBuildingController(BuildingData::Portal);
    door->CheatChangeState(BuildingStateType::Purchasable);
    for (auto& [type, amount] : door->GetTotalPurchaseCost()) UserCurrencyManager::AddStackableItem(type, amount, true);
    Vector3 place = door->BuildingObject()->Core()->PurchasePlace->GetObject()->Position();
    hero->ForceMove(place);
    StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType::Stackable_Gold, 9, 9, place + Vector3(-4, 0, -2), true, 0.5f);
    SceneObject* next = SceneObject::Create("Next"); // he has just been sent there
    next->SetPosition({0, 0, -50});
    QuestDisplay::Seek(next);
    play.Frames(40);
    hero->SwitchAutoMode(true);
    play.Until([&] { return door->BuildingState() == BuildingStateType::Installed || Distance(hero->CurPosition(), place) > 3; }, 5);
    EXPECT_EQ(door->BuildingState(), BuildingStateType::Installed);
}

// The camera shows him a new task as soon as he is home.
TEST_F(Fight, WhoWasOnHisWayLeavesTheFireAfterAVisit) {
    TakeDagger();
    StandAtTheFire();
    hero->SwitchAutoMode(true);
    ASSERT_TRUE(play.Until([&] { return hero->IsAutoModeState(); }, 5));
    CameraManager::ReserveFocusCamera(CameraManager::GetEnemyFocusInfo(1, WorldManager::Instance().TF_Home()));
    play.Until(&CameraManager::IsVisiting);
    hero->ForceMove(WorldManager::Instance().TF_Home()->Position());
    play.Until([] { return !CameraManager::Instance()->IsCameraMoving(); });
    EXPECT_TRUE(play.Until([&] { return !hero->IsAtHome(); }, 10));
}

TEST_F(Fight, AThumbThatCameDownDuringAVisitHoldsHim) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    hero->ForceMove({0, 0, -13});
    hero->SwitchAutoMode(true);
    ASSERT_TRUE(play.Until([&] { return hero->IsAutoModeState(); }, 5));
    CameraManager::ReserveFocusCamera(CameraManager::GetEnemyFocusInfo(1, WorldManager::Instance().TF_Home()));
    play.Until(&CameraManager::IsVisiting);
    Input::Down(1, {200, 380});
    play.Until([] { return !CameraManager::Instance()->IsCameraMoving(); });
    play.Seconds(0.5);
    EXPECT_FALSE(hero->InAutoMode());
    Input::Up(1);
}

TEST_F(Fight, WhoRestsBesideGoodsGathersThem) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    Vector3 place(-8, 0, -41); // no camp is in sight
    hero->ForceMove(place);
    StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType::Stackable_Gold, 3, 3, place + Vector3(3, 0, 0), true, 0.5f);
    play.Drag({{360, 900}, {360, 880}}, 0.1);
    EXPECT_TRUE(play.Until([] { return CargoHold::CurCargo() == 3; }, 10));
    play.Seconds(1);
    EXPECT_FALSE(hero->IsAutoModeState());
}

TEST_F(Fight, WhoHuntsByHimselfTakesAGiftInTime) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    SceneObject* window = ViewManager::GetView<GiftChestView>()->GetObject();
    for (auto [seconds, isInTime] : {std::pair(5.f, false), {60.f, true}}) {
        hero->ForceMove({0, 0, -25});
        auto* gift = ObjectUtil::LoadAndInstantiate<GiftChestController>("GiftChest/Prefabs/Item_GiftChest", nullptr, Vector3(-8, 0, -41));
        gift->Init(1, seconds);
        hero->SwitchAutoMode(true);
        for (float time = 0; time < seconds / 2 && !window->IsActive(); ++time) play.Seconds(1);
        EXPECT_EQ(window->IsActive(), isInTime);
        if (!isInTime) gift->Release();
        play.Seconds(22); // nobody is there
        EXPECT_FALSE(window->IsActive());
        hero->SwitchAutoMode(false);
        play.Seconds(1);
    }
}

// He stands before it only because the camera shows him something else.
TEST_F(Fight, WhoHuntsByHimselfPassesAHouse) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    BuildingController* house = WorldManager::Instance().GetBuildingController(BuildingData::CostumeShop);
    house->CheatChangeState(BuildingStateType::Installed);
    play.Seconds(2);
    hero->SwitchAutoMode(true);
    ASSERT_TRUE(play.Until([&] { return hero->IsHuntingByHimself(); }));
    hero->ForceMove(house->BuildingObject()->Core()->BuildingRange->GetObject()->Position());
    play.Frames(5);
    CameraManager::ReserveFocusCamera(
        {.KeyName = "Task", .TargetTF = WorldManager::Instance().TF_Home(), .StartCallBack = [] { TimeManager::StartStopMotion(5); }});
    for (int second = 0; second < 12; ++second) {
        play.Seconds(1);
        EXPECT_FALSE(ViewManager::IsScreenOpen()) << second;
    }
}

// There is time to look first.
TEST_F(Fight, WhoWasLedToAGiftTakesItAfterAWhile) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    auto* gift = ObjectUtil::LoadAndInstantiate<GiftChestController>("GiftChest/Prefabs/Item_GiftChest", nullptr, Vector3(-8, 0, -41));
    gift->Init(1, 60);
    hero->ForceMove({-4, 0, -39});
    play.Drag({{360, 900}, {360, 880}}, 0.1);
    play.Seconds(6);
    EXPECT_TRUE(hero->IsAutoModeOff()) << "it is the thumb's turn";
    SceneObject* window = ViewManager::GetView<GiftChestView>()->GetObject();
    EXPECT_TRUE(play.Until([&] { return window->IsActive(); }, 35)) << "it would be lost";
}

// The mark over it was tapped: then neither a fight nor heavy pockets hold him.
TEST_F(Fight, WhoIsSentToAGiftTakesItAtOnce) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    EnemySpawner* camp = WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>("CH1_Spider")->id);
    hero->ForceMove(camp->GetObject()->Position());
    hero->SwitchAutoMode(true);
    ASSERT_TRUE(play.Until([&] { return hero->CurrentStateKey() == E_UnitState::AutoMode_Attack; }, 20));
    for (const Ref<Enemy>& foe : camp->Enemies()) foe->OriginStat()->SetMaxHp(1'000'000), foe->ResetFullHp();
    CargoHold::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, hero->GetMaxCargo() * 2 / 3);
    auto* gift = ObjectUtil::LoadAndInstantiate<GiftChestController>("GiftChest/Prefabs/Item_GiftChest", nullptr, Vector3(-8, 0, -41));
    gift->Init(1, 60);
    QuestDisplay::Seek(gift->GetObject());
    Vector3 start = hero->CurPosition();
    EXPECT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), start) > 8; }, 4));
    SceneObject* window = ViewManager::GetView<GiftChestView>()->GetObject();
    EXPECT_TRUE(play.Until([&] { return window->IsActive(); }, 40));
}

// Short of a few coins for what his task wants, he does not go twice.
TEST_F(Fight, WhoHuntsByHimselfBringsHomeAllThatIsWanted) {
    GetReady();
    AbilityManager::SetAbilityLevel(E_AbilityType::Cargo, 10);
    constexpr int32_t BuildChestHouse = 7;
    play.SkipToQuest(BuildChestHouse);
    play.Seconds(5);
    int64_t price = 0;
    for (auto& [type, amount] : WorldManager::Instance().GetBuildingController(BuildingData::ChestHouse)->GetTotalPurchaseCost())
        if (type == E_StackableItemType::Stackable_Gold) price = amount;
    ASSERT_GT(price, 10);
    ASSERT_LT(price, hero->GetMaxCargo());
    hero->ForceMove({13, 0, -5});
    UserCurrencyManager::SetGold(0);
    CargoHold::ClearCargoToInventory(0);
    UserCurrencyManager::SetGold(0);
    CargoHold::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, price - 8);
    play.Seconds(1);
    hero->SwitchAutoMode(true);
    int64_t brought = 0;
    play.Until([&] { return brought = std::max(brought, CargoHold::CurCargo()), CargoHold::CurCargo() == 0; }, 60);
    EXPECT_GE(brought, price);
}

TEST_F(Fight, WhoStandsBesideAGiftIsSentToItByATap) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    auto* gift = ObjectUtil::LoadAndInstantiate<GiftChestController>("GiftChest/Prefabs/Item_GiftChest", nullptr, Vector3(-8, 0, -41));
    gift->Init(1, 60);
    hero->ForceMove({-3, 0, -37});
    play.Drag({{360, 900}, {360, 880}}, 0.1);
    play.Seconds(0.5);
    QuestDisplay::Seek(gift->GetObject());
    EXPECT_TRUE(play.Until([&] { return hero->IsHuntingByHimself(); }, 1.2));
    SceneObject* window = ViewManager::GetView<GiftChestView>()->GetObject();
    EXPECT_TRUE(play.Until([&] { return window->IsActive(); }, 10));
}

// A pad that only lies on his way would carry him to another land.
TEST_F(Fight, WhoWalksByHimselfRunsOverPads) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    QuestManager::SetIsSkipCamera(true);
    play.SkipToQuest(30);
    int crossed = 0;
    for (const NavJump* pad : Living<NavJump>()) {
        Vector3 place = pad->GetObject()->Position(), aside(3.5f, 0, 0), from, to;
        bool isWide = NavMesh::FindNearest(place - aside, 0.1f, from) && NavMesh::FindNearest(place + aside, 0.1f, to) &&
                      (NavMesh::FindPath(from, to).back() - to).Length() < 0.1f;
        if (!pad->GetObject()->IsActiveInHierarchy() || !isWide || HuntGoals::FindGuard(place)) continue;
        hero->ForceMove(from);
        StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType::Stackable_Gold, 1, 1, to, true, 0.1f);
        play.Seconds(1);
        hero->SwitchAutoMode(true);
        play.Until([&] { return hero->CurPosition().x > place.x + 1 || hero->UsingShortCut; }, 5);
        EXPECT_FALSE(hero->UsingShortCut) << place.x << ", " << place.z;
        if (++crossed == 3) break;
    }
    EXPECT_GT(crossed, 0);
}

TEST_F(Fight, WhoRestsGoesForThoseWhomTheQuestWants) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    QuestManager::SetIsSkipCamera(true);
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID, BeatFootstools = 4;
    play.SkipToQuest(BeatFootstools);
    play.Seconds(3);
    Vector3 others =
        WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>(EnemyData::CH1_Slime_2)->id)->GetObject()->Position();
    hero->ForceMove(others + Vector3(0, 0, -6));
    play.Drag({{360, 900}, {360, 880}}, 0.1);
    EXPECT_TRUE(play.Until([] { return QuestManager::IsAchievedQuest(Main); }, 60));
}

TEST_F(Fight, WhoLeavesForAnotherLandTakesHalfFullPocketsHomeFirst) {
    GetReady();
    constexpr int32_t BeatGoblins = 17;
    play.SkipToQuest(BeatGoblins);
    WorldManager::Instance().UnlockedStage_EnemyKill(0, 0);
    UserCurrencyManager::CheatSetLevel(12);
    UserCurrencyManager::SetGold(1000);
    play.Seconds(5);
    hero->ForceMove({-8, 0, -30});
    UserCurrencyManager::SetMaxCargo(400);
    UserCurrencyManager::SetStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 240);
    hero->SwitchAutoMode(true);
    EXPECT_TRUE(play.Until([] { return CargoHold::CurCargo() == 0; }, 20));
}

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
    ASSERT_TRUE(NavMesh::FindNearest(foe->GetObject()->Position() + Vector3(-45, 0, 0), 20, ground));
    hero->ForceMove(ground);
    play.Seconds(2);
    hero->SwitchAutoMode(true);
    play.Tap({130, 170});
    ASSERT_TRUE(play.Until([&] { return gap() < 13; }, 60));
    for (int second = 0; second < 40; ++second) {
        play.Seconds(1);
        EXPECT_FALSE(foe->InBattle() || foe->CurrentStateKey() == E_EnemyState::Watch) << second;
        EXPECT_GT(gap(), foe->Data()->SightRange + 1) << second << ": it sways where it stands";
    }
}

// The first step into a new land is the thumb's. When it doesn't come he goes in by himself.
TEST_F(Fight, WhoWaitsBeforeANewLandInVainEntersIt) {
    GetReady();
    constexpr int32_t BeatGoblins = 17;
    play.SkipToQuest(BeatGoblins);
    WorldManager& world = WorldManager::Instance();
    world.UnlockedStage_EnemyKill(0, 0);
    UserCurrencyManager::CheatSetLevel(12);
    AbilityManager::SetAbilityLevel(E_AbilityType::Cargo, 10);
    play.Seconds(5);
    hero->SwitchAutoMode(true);
    hero->ForceMove({0, 0, -13});
    play.Drag({{360, 900}, {360, 880}}, 0.1);
    ASSERT_TRUE(play.Until([&] { return hero->IsAutoModeOff(); }, 60));
    auto* menu = ViewManager::GetView<LobbySideMenuButtons>(); // a draw lies over the word
    menu->OpenGacha(ItemFormFillInfo::CreateFillInfo_StackableItem(E_StackableItemType::Stackable_Gold, 5));
    auto isTold = [] {
        auto* note = Scene::FindComponent<SimpleToastMessageItemView>();
        const std::string& text = note->GetObject()->GetComponentsInChildren<Text>()[0]->GetText();
        return note->GetComponent<CanvasGroup>()->Alpha() > 0.9f && text.starts_with("A new land");
    };
    EXPECT_TRUE(play.Until(isTold, 12));
    EXPECT_EQ(world.CurrentStage(), 1);
    play.Tap("LobbySideMenuButtons/Ability/BTN_Click");
    play.Seconds(40);
    play.Tap("AbilityPopupView/BTN_Close");
    play.Seconds(15);
    EXPECT_EQ(world.CurrentStage(), 1) << "who was in a window has not waited yet";
    EXPECT_TRUE(play.Until([&] { return world.CurrentStage() == 2; }, 60));
    play.Drag({{360, 900}, {360, 880}}, 0.1);
    play.Seconds(5);
    EXPECT_FALSE(hero->IsHuntingByHimself()) << "there is much to look at";
}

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
    QuestDisplay::Seek(goal);
    hero->SwitchAutoMode(true);
    float least = 100, farthest = 0;
    for (int i = 0; i < 120 && farthest < 100; ++i) {
        play.Seconds(0.5);
        farthest = std::max(farthest, -hero->CurPosition().x);
        if (foe->IsAlive()) least = std::min(least, Distance(hero->CurPosition(), foe->GetObject()->Position()));
        ASSERT_FALSE(hero->UsingShortCut) << "it drives him out of the land";
    }
    EXPECT_GT(farthest, 90);
    EXPECT_GT(least, pullAlong->SightRange - 1);
}

TEST_F(Fight, AGuardDoesNotWalkOffToHealWhileHeStrikesIt) {
    TakeDagger();
    hero->SetInvincible(true);
    Enemy* guard = WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>("CH3_Elephant")->id)->Enemies().front().Get();
    hero->ForceMove(guard->GetObject()->Position() + Vector3(3, 0, 0));
    ASSERT_TRUE(play.Until([&] { return guard->InBattle(); }, 10));
    int64_t least = guard->MaxHp();
    for (int i = 0; i < 120 && guard->IsAlive(); ++i, play.Seconds(0.5)) {
        guard->Damaged(guard->MaxHp() / 200, hero, false, true, false);
        EXPECT_LE(guard->Hp(), least) << i;
        least = guard->Hp();
    }
}

// The ladder is not built yet.
TEST_F(Fight, WhoIsCutOffTakesThePortalHome) {
    GetReady();
    constexpr int32_t UpgradeSmithy = 35;
    play.SkipToQuest(UpgradeSmithy);
    OnBoardingManager::SetOnboardingFlag(E_OnboardingFlag::Feature_HomePortal, true);
    UserCurrencyManager::SetGold(1'000'000);
    UserCurrencyManager::SetGem(1000);
    play.Seconds(3);
    hero->ForceMove({-46, 2.2f, 43.2f});
    play.Seconds(1);
    hero->SwitchAutoMode(true);
    EXPECT_TRUE(play.Until([&] { return hero->CurPosition().x > 0; }, 40));
}

// While the main quest waits for the thumb he neither idles nor goes for the first blobs.
TEST_F(Fight, WhoRestsDoesAnErrandMeanwhile) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    QuestManager::SetIsSkipCamera(true);
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID, BeatFootstools = 4, Errands = 2, GardenWall = 204;
    play.SkipToQuest(BeatFootstools);
    QuestManager::SetProgressValue(Main, 4);
    if (!QuestManager::GetQuestInfo(Errands)) QuestManager::ReceiveQuest(Errands);
    play.SkipToQuest(GardenWall);
    play.Seconds(5);
    hero->ForceMove({13.2f, 0, -14.8f}); // among rocks
    play.Drag({{360, 900}, {360, 800}}, 0.3);
    EXPECT_TRUE(play.Until([] { return QuestManager::GetProgressValue(Errands) > 2; }, 120));
}

// Goods behind him draw him back, and then the arrow draws him on.
TEST_F(Fight, GoodsBesideHisWayDoNotHoldHim) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    SceneObject* goal = WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>(EnemyData::CH1_Slime_2)->id)->GetObject();
    for (float gap : {10.f, 12.5f, 15.f}) {
        Vector3 place = goal->Position() + Vector3(0, 0, gap);
        hero->ForceMove(place);
        StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType::Stackable_Gold, 1, 1, place + Vector3(0, 0, 6), true, 0.1f);
        int64_t cargo = CargoHold::CurCargo();
        play.Drag({{360, 900}, {360, 900}}, 0.1);
        int backwards = 0; // steps in a row
        auto goesOn = [&] {
            Vector3 step = hero->CurPosition() - std::exchange(place, hero->CurPosition());
            backwards = Dot(step, hero->GetObject()->Rotation() * Vector3::Forward) < 0 ? backwards + 1 : 0;
            return backwards > 20 || CargoHold::CurCargo() > cargo || Distance(place, goal->Position()) < 6;
        };
        EXPECT_TRUE(play.Until(goesOn, 12)) << gap;
        EXPECT_LE(backwards, 20) << gap;
    }
}

TEST_F(Fight, WhoRestsAmongRocksWorksWhileAQuestAsksForStone) {
    TakeDagger();
    WorldManager::Instance().SetUnlockedStage(2);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    QuestManager::SetIsSkipCamera(true);
    auto stones = [] {
        return UserCurrencyManager::GetStackableItemAmount(E_StackableItemType::Stackable_Rock) +
               UserCurrencyManager::GetStackableItemAmount_Cargo(E_StackableItemType::Stackable_Rock);
    };
    auto rest = [&] {
        hero->ForceMove({13.2f, 0, -14.8f}); // some steps away
        play.Drag({{360, 900}, {360, 800}}, 0.3);
    };
    rest();
    play.Seconds(40);
    EXPECT_EQ(stones(), 0);
    play.SkipToQuest(10);
    play.Seconds(5);
    rest();
    play.Until([&] { return hero->IsHuntingByHimself() && hero->CurrentStateKey() == E_UnitState::PickPicking; }, 30);
    EXPECT_FALSE(Welcome::IsNow());                              // no window opens while he works by himself
    EXPECT_TRUE(play.Until([&] { return stones() >= 10; }, 90)); // more than one rock has
    hero->ForceMove({13.4f, 0, -19.8f});                         // foes stand on the other side, just in sight
    hero->SwitchAutoMode(true);
    EXPECT_TRUE(play.Until([&] { return hero->CurrentStateKey() == E_UnitState::PickPicking; }, 8));
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, UserCurrencyManager::MaxCargo());
    EXPECT_TRUE(play.Until([&] { return hero->IsAtHome(); }, 40)) << "with full pockets";
}

// Also when his pockets get full meanwhile: he empties them and comes back.
TEST_F(Fight, WhoIsLedToWhatHisTaskWantsGathersAllOfIt) {
    GetReady();
    constexpr int32_t GatherTenStones = 10;
    play.SkipToQuest(GatherTenStones);
    play.Seconds(5);
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, UserCurrencyManager::MaxCargo() - 4);
    hero->ForceMove({13.2f, 0, -14.8f});
    play.Drag({{360, 900}, {360, 800}}, 0.3);
    EXPECT_TRUE(play.Until([] { return QuestManager::IsAchievedQuest(QuestManager::MAIN_QUEST_GROUP_ID); }, 40));
}

TEST_F(Fight, WhoWorksByHimselfLeavesTheRockForGoldhat) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    QuestManager::SetIsSkipCamera(true);
    constexpr int32_t GatherStones = 10;
    play.SkipToQuest(GatherStones);
    play.Seconds(5);
    EnemySpawner* place = WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>(EnemyData::CH2_Goblin_Gold)->id);
    Enemy* goldhat = place->Enemies().front().Get();
    goldhat->ForceMove(goldhat->BirthPos = {-62, 0, -49.5f});
    hero->SetInvincible(true);
    hero->ForceMove({-63.8f, 0, -36.8f}); // between two rocks
    hero->ChangeState(E_UnitState::PickPicking);
    hero->SwitchAutoMode(true);
    EXPECT_TRUE(play.Until([&] { return goldhat->Hp() < goldhat->MaxHp(); }, 20));
}

// He goes to no giant by himself, but lets none beat him while he waits for smaller ones: he strikes back, or leaves one that is too
// strong.
TEST_F(Fight, WhoIsStruckByAGiantOnHisWayRunsOutOfItsReach) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    auto* camp = WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>(EnemyData::CH1_Slime_2)->id);
    for (auto [key, isHard] : {std::pair("CH1_Wood_Boss", true), std::pair("CH1_Slime_Elite", false)}) {
        hero->ForceMove(camp->GetObject()->Position());
        hero->SwitchAutoMode(true);
        play.Until([&] { return hero->IsAutoModeState(); });
        Enemy* giant = Meet(key, 2.5f);
        ASSERT_EQ(giant->IsHard(), isHard);
        EXPECT_TRUE(play.Until([&] { return Distance(giant->GetObject()->Position(), hero->CurPosition()) > 9; }, 20));
        UserCurrencyManager::CheatSetLevel(giant->Data()->Level);
    }
}

TEST_F(Fight, TheCameraMakesRoomForEachGiant) {
    auto lean = [] { return CameraManager::Instance()->MainCamera()->GetObject()->LocalPosition().Length(); };
    auto remove = [](Enemy* enemy) {
        enemy->ExitBattle();
        enemy->ResetUnit();
        enemy->ReturnEnemy();
    };
    hero->SetInvincible(true);
    Enemy *first = Meet("CH1_Wood_Boss", 3), *second = Meet("CH1_Slime_Elite", 3);
    play.Seconds(3);
    EXPECT_GT(lean(), 0.5f);
    remove(first);
    play.Seconds(3);
    EXPECT_GT(lean(), 0.5f);
    remove(second);
    play.Seconds(5);
    EXPECT_EQ(lean(), 0);
}

TEST_F(Fight, WhatFliesAtHimIsSeenOverTheGround) {
    Enemy* enemy = Meet("CH4_WolfMan_Elite");
    Bullet* howl = enemy->CreateBullet({"B_WolfMan_Elite_Skill", enemy->GetObject()->Position()});
    EXPECT_GT(howl->GetObject()->Position().y, 0.5f);
}

TEST_F(Fight, AGuardPassesOverPointsWhereNobodyCanStand) {
    hero->SetInvincible(true);
    EnemySpawner* place = WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>("CH3_Elephant")->id);
    Vector3 home = place->GetObject()->Position();
    place->Plan({"CH3_Spawn_Elephant", "CH3_Elephant", 1, 1, true, PatrolPath({{500, 0, 500}, {-130, 0, -60}}), {}});
    hero->ForceMove(home + Vector3(9, 0, 0));
    play.Seconds(20);
    EXPECT_LT(Distance(place->Enemies().front()->GetObject()->Position(), home), 5);
}

// Whatever he holds, and whatever flies beside him, strikes by itself, with its skill too.
TEST_F(Fight, EveryWeaponStrikesInHisHandAndByItself) {
    WeaponManager::CheatOpenSlotCount(2);
    std::set<int> kinds;
    for (const WeaponData* row : WeaponData::GetAllData()) {
        if (row->Prefab.empty() || !kinds.insert(row->SkillID_BA * 10000 + row->SkillID_PSV).second) continue;
        int32_t weapon = WeaponManager::AcquireWeapon(row->id);
        for (int slot : {0, 1}) {
            WeaponManager::EquipWeapon(weapon, slot);
            Enemy* enemy = Meet("CH1_Mushroom");
            enemy->OriginStat()->SetMoveSpeed(0);
            int blows = 0;
            auto count = [&blows](int64_t) { ++blows; };
            Listener listener{count};
            enemy->OnDamagedEvent.Add(&listener, &Listener::Hear);
            for (int i = 0; i < 12 && blows < 3 && enemy->IsAlive(); ++i) play.Seconds(1);
            EXPECT_TRUE(blows >= 3 || !enemy->IsAlive()) << row->Name << " in slot " << slot;
            enemy->OnDamagedEvent.Remove(&listener, &Listener::Hear);
            if (enemy->IsAlive()) {
                enemy->ResetUnit();
                enemy->ReturnEnemy();
            }
            WeaponManager::UnequipWeapon(slot);
        }
    }
}

TEST_F(Fight, AFlyingWeaponDoesWhatItsCardSays) {
    WeaponManager::CheatOpenSlotCount(2);
    hero->SetInvincible(true);
    for (int32_t id : {1004, 2004, 3004, 4004, 5004, 6004}) {
        WeaponManager::EquipWeapon(WeaponManager::AcquireWeapon(id), 1);
        Enemy* enemy = Meet("CH1_Mushroom");
        int64_t damage = 0;
        auto add = [&damage](int64_t amount) { damage += amount; };
        Listener listener{add};
        enemy->OnDamagedEvent.Add(&listener, &Listener::Hear);
        for (int i = 0; i < 20 * 60; ++i) { // it lasts
            enemy->OriginStat()->SetMaxHp(1'000'000'000);
            enemy->ResetFullHp();
            play.Frames(1);
        }
        EXPECT_GT(damage, hero->GetFinalWeaponDps(1) * 20 * 8 / 10) << id;
        enemy->OnDamagedEvent.Remove(&listener, &Listener::Hear);
        enemy->ResetUnit();
        enemy->ReturnEnemy();
        WeaponManager::UnequipWeapon(1);
    }
}

// Three explosions at one spot are one blow for whoever stands there.
TEST_F(Fight, AThumpHurtsEachFoeOnce) {
    constexpr int32_t Doorknob = 3002;
    WeaponManager::EquipMainWeapon(WeaponManager::AcquireWeapon(Doorknob));
    hero->SkillContainer()->RemoveSkillBase(E_SkillKeyType(WeaponData::Get(Doorknob)->SkillID_BA));
    Enemy* enemy = Meet("CH1_Wood_Boss", 2.7f);
    enemy->Agent()->SetEnabled(false);
    enemy->OriginStat()->SetMoveSpeed(0);
    hero->SetInvincible(true);
    int blows = 0;
    auto count = [&blows](int64_t) { ++blows; };
    Listener listener{count};
    enemy->OnDamagedEvent.Add(&listener, &Listener::Hear);
    EXPECT_TRUE(play.Until([this] { return hero->CurrentStateKey() == E_UnitState::Attack; }, 15));
    play.Seconds(2);
    EXPECT_EQ(blows, 1);
    enemy->OnDamagedEvent.Remove(&listener, &Listener::Hear);
}

TEST_F(Fight, NewClothesInThePortalDoNotHoldHimThere) {
    CostumeManager::AcquireCostume(2);
    hero->EnterHomePortal();
    play.Seconds(0.6);
    CostumeManager::EquipCostume(2);
    play.Seconds(5);
    EXPECT_TRUE(hero->EnableJoyStickControl());
}

TEST_F(Fight, ADeadHeroLosesHisCargoAndStandsUpAtTheStart) {
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 10);
    Enemy* enemy = Meet("CH1_Slime_2");
    hero->Damaged(1'000'000, enemy, false, true, false);
    EXPECT_FALSE(hero->IsAlive());
    EXPECT_EQ(UserCurrencyManager::CurCargo(), 0);
    play.Seconds(5);
    EXPECT_TRUE(hero->IsAlive());
    EXPECT_EQ(hero->Hp(), hero->MaxHp());
    EXPECT_LT(Distance(hero->CurPosition(), WorldManager::Instance().RebirthPosition()), 1);
}

// What he opens in that moment stops the world, and the dark that was about to hide his way home.
TEST_F(Fight, NoWindowIsDarkThatOpensWhileHeFalls) {
    auto* dark = ViewManager::GetView<FadeOutView>();
    for (double opens : {1.0, 1.65, 1.95}) {
        hero->Damaged(1'000'000, nullptr, false, true, false);
        play.Seconds(opens);
        ViewManager::ShowView<OptionView>();
        play.Seconds(1);
        EXPECT_FALSE(dark->GetObject()->IsActive()) << opens;
        ViewManager::HideView<OptionView>();
        EXPECT_TRUE(play.Until([&] { return hero->IsAlive() && !dark->GetObject()->IsActive(); }, 4)) << opens;
    }
}

TEST_F(Fight, WhoFallsTogetherWithAFoeHasNotLostToIt) {
    for (bool hasFallen : {true, false}) {
        Enemy* enemy = Meet("CH1_Slime_2");
        EXPECT_FALSE(enemy->IsHard());
        if (hasFallen) enemy->Die(nullptr);
        hero->Damaged(1'000'000, enemy, false, true, false); // by what was still in the air
        EXPECT_EQ(enemy->IsHard(), !hasFallen);
        play.Seconds(5);
    }
}

TEST_F(Fight, TheFirstBossOpensTheWayToTheSecondStage) {
    WeaponManager::EquipMainWeapon(WeaponManager::AcquireWeapon(2008, true, true, 1'000'000));
    EXPECT_EQ(WorldManager::Instance().UnlockedStage(), 1);
    MainQuestPillar* pillar = BattleManager::CurWorld()->MainQuestObject()->GetPillarByIndex(0);
    EXPECT_FALSE(pillar->IsUnlocked());
    int32_t boss = DataBase::Require<EnemyData>(std::string_view(EnemyData::CH1_Wood_Boss))->id;
    SceneObject* lair = WorldManager::Instance().FindEnemySpawnGroup(boss)->GetObject();
    EXPECT_TRUE(lair->GetComponentsInChildren<Text>().empty());
    hero->ForceMove(lair->Position() + Vector3(2.5f, 0, 0));
    Enemy* giant = WorldManager::Instance().FindEnemySpawnGroup(boss)->Enemies().front().Get();
    EXPECT_TRUE(play.Until([=] { return !giant->IsAlive(); }, 20));
    auto isOpen = [this] {
        EXPECT_EQ(hero->Damaged(1'000'000, nullptr, false, true, false), 0) << "a shot on its way takes the victory from him";
        return WorldManager::Instance().UnlockedStage() == 2 && WorldManager::Instance().IsStageUnlockFinish();
    };
    EXPECT_TRUE(play.Until(isOpen, 40));
    EXPECT_TRUE(play.Until([this] { return hero->EnableJoyStickControl() && !CameraManager::Instance()->IsCameraMoving(); }, 20));
    play.Seconds(1.5);
    EXPECT_FALSE(hero->Invincible());
    EXPECT_TRUE(pillar->IsUnlocked());
    ASSERT_TRUE(play.Until([&] { return !lair->GetComponentsInChildren<Text>().empty(); }, 10));
    play.Seconds(2);
    EXPECT_EQ(lair->GetComponentsInChildren<Text>()[0]->GetText().substr(0, 15), "NEXT BOSS\n09 : ");
    EXPECT_EQ(lair->GetComponentsInChildren<Text>()[1]->GetText(), giant->Data()->Name);
}

TEST_F(Fight, AGiantFallsApartAlsoOutOfSight) { // the camera comes to see it
    int32_t boss = DataBase::Require<EnemyData>(std::string_view(EnemyData::CH1_Wood_Boss))->id;
    Enemy* giant = WorldManager::Instance().FindEnemySpawnGroup(boss)->Enemies().front().Get();
    EXPECT_FALSE(giant->IsRendering());
    giant->Die(nullptr);
    play.Seconds(1);
    EXPECT_TRUE(giant->IsRendering());
    EXPECT_TRUE(giant->Anim()->IsIn("Die", Enemy::ANIM_LAYER_STATE));
}
TEST_F(Fight, AGiantsFirstPrizeAndGoldhatsNeedNoRoomInThePockets) {
    const EnemyData* data = DataBase::Require<EnemyData>(EnemyData::CH1_Wood_Boss);
    EnemySpawner* lair = WorldManager::Instance().FindEnemySpawnGroup(data->id);
    hero->ForceMove(lair->GetObject()->Position() + Vector3(3, 0, 0));
    hero->SetInvincible(true);
    play.Seconds(1);
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Rock, hero->GetMaxCargo());
    lair->Enemies().front()->Die(nullptr);
    play.Until([&] { return hero->EnableJoyStickControl() && !CameraManager::Instance()->IsCameraMoving(); }, 40);
    for (Vector3 side : {Vector3(0, 0, 2), Vector3(-3, 0, 2), Vector3(-3, 0, -2), Vector3(0, 0, -2), Vector3()}) {
        hero->ForceMove(lair->GetObject()->Position() + side);
        play.Seconds(1);
    }
    EXPECT_GT(UserCurrencyManager::Gold(), data->DropGoldAmount / 2);

    CargoHold::ClearAllStackableItem_Cargo();
    int64_t before = UserCurrencyManager::Gold();
    Enemy* goldhat = Meet(EnemyData::CH2_Goblin_Gold);
    goldhat->Die(nullptr);
    EXPECT_TRUE(play.Until([&] { return UserCurrencyManager::Gold() == before + goldhat->Data()->DropGoldAmount; }, 30));
    EXPECT_EQ(CargoHold::GetStackableItemAmount_Cargo(E_StackableItemType::Stackable_Gold), 0);
}

// Two blows for each hit point; with each that is lost one hears and gets something, and all grows again.
TEST_F(Fight, TreesRocksAndGrassGiveUntilTheyAreBareGrowAgainAndGiveMoreWithTheWorld) {
    struct Work {
        std::string_view model, tool, sound;
        E_UnitState state;
        E_StackableItemType goods;
        int64_t atFirst = 0;
    };
    Work works[] = {{"tree_hp", "Harvest_Chop", "Harvest_Wood", E_UnitState::AxeChopping, E_StackableItemType::Stackable_Wood},
                    {"rock_hp", "Harvest_Pick", "Harvest_Stone", E_UnitState::PickPicking, E_StackableItemType::Stackable_Rock},
                    {"grass_hp", "Harvest_Mow", "Harvest_Grass", E_UnitState::Mowing, E_StackableItemType::Stackable_Gold}};
    AbilityManager::SetAbilityLevel(E_AbilityType::Cargo, 10);
    for (int32_t stage : {1, 4})
        for (Work& work : works) {
            SCOPED_TRACE(work.model);
            WorldManager::Instance().SetUnlockedStage(stage);
            HarvestableObject* thing = nullptr;
            for (const Land::Thing* place : BattleManager::CurWorld()->GetLand()->Things("harvest", 1))
                if (!thing && place->Model() == work.model)
                    for (Collider* collider : Physics::OverlapSphere({place->Place().x, 1, place->Place().y}, 1, Layers::Mask("Harvest")))
                        thing = HarvestableObject::Identify(collider);
            ASSERT_TRUE(thing);
            CargoHold::ClearCargoToInventory(0);
            hero->ForceMove(thing->GetObject()->Position() + Vector3(1.5f, 0, 0));
            play.Seconds(1);
            EXPECT_EQ(hero->CurrentStateKey(), work.state);
            TimeManager::StartStopMotion(2); // his arms rest, too
            int blows = Audio::CountStarts(work.tool);
            play.Seconds(1.5);
            EXPECT_EQ(Audio::CountStarts(work.tool), blows);
            EXPECT_TRUE(play.Until([&] { return thing->IsHarvestComplete(); }, 20));
            EXPECT_EQ(std::ranges::count_if(Audio::Starts(), [&](auto& start) { return start.clip.starts_with(work.sound); }),
                      stage == 1 ? 4 : 8);
            play.Seconds(3);
            int64_t gain = UserCurrencyManager::GetStackableItemAmount_Cargo(work.goods);
            EXPECT_GT(gain, 0);
            if (stage == 1) work.atFirst = gain;
            EXPECT_EQ(gain, work.atFirst * StageData::Get(stage)->HarvestMult);
            hero->ForceMove({0, 0, -9});
            EXPECT_TRUE(play.Until([&] { return thing->Hp() == 4; }, 70));
        }
}

// A new player has to lead him first; who comes back needs no touch.
TEST(Return, HeGoesOnByHimself) {
    TestFolder folder;
    auto light = [] {
        OnBoardingManager::SetIsBoneFireUnlocked(true);
        WorldManager::Instance().GetBuildingController(BuildingData::Bonfire)->CheatChangeState(BuildingStateType::Installed);
    };
    Play::Before(folder.path, [&](Play& play) {
        play.UntilGameScene();
        light();
        play.Seconds(20);
        EXPECT_FALSE(Player::Instance()->InAutoMode());
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    EXPECT_TRUE(play.Until([] { return Player::Instance()->IsAutoModeState(); }, 35));
}

// He grows first, also on another day.
TEST(Return, HeRemembersWhoHasBeatenHim) {
    TestFolder folder;
    auto giant = [] {
        return WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>("CH1_Wood_Boss")->id)->Enemies().front().Get();
    };
    Play::Before(folder.path, [&](Play& play) {
        play.UntilGameScene();
        for (int32_t level = 1; level < 100; ++level) UserCurrencyManager::SaveClaimReward(level); // no window opens
        UserCurrencyManager::CheatSetLevel(8);
        play.Seconds(5);
        EXPECT_FALSE(giant()->IsHard());
        Player::Instance()->Damaged(1'000'000, giant(), false, true, false);
        EXPECT_TRUE(giant()->IsHard());
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    EXPECT_TRUE(giant()->IsHard());
    UserCurrencyManager::CheatSetLevel(12);
    AbilityManager::SetAbilityLevel(E_AbilityType::Power, 20);
    play.Seconds(1);
    EXPECT_FALSE(giant()->IsHard());
}
