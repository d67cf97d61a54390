/*
 * Checks the rules of battle in the running game: who is hurt and how much, what is seen and heard
 * of it, how foes keep to their homes, and whether skills and weapons do what their data rows say.
 * A case sets hero and foe in place, starts a blow or a state, lets frames pass and reads what has
 * changed. Foes from Meet belong to a pool, so the long loops give them back with ResetUnit and
 * then ReturnEnemy. Some cases also write into shared tables, and must do so before the foe is met
 * that is to act on them.
 */
#include "Tests/Game/Battle/Fight.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/Bullet.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/Effect.h"
#include "Game/Battle/EnemyManager.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/Remains.h"
#include "Game/Battle/Weapon.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Skill/BattleSkillManager.h"
#include "Game/Skill/MonoSkillContainer.h"
#include "Game/Statics/BulletData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/SkillData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UI/FadeOutView.h"
#include "Game/UI/OptionView.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Expect.h"

using namespace Vantrel;

namespace {
// Lets a lambda hear an event that wants an object and a method: Add gets the address of the
// Listener, and Hear passes the amount on. It has to be removed with the same pair before it goes
// out of scope, or the event would keep an address to nothing.
struct Listener {
    std::function<void(int64_t)> function;
    void Hear(int64_t amount) { function(amount); }
};
} // namespace

TEST_F(Fight, WithHisFirstDaggerTheHeroFellsSlimesAndCarriesTheirGold) {
    hero->ForceMove({0, 0, -13});
    play.Seconds(2);
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Kill, 0), 0); // he has nothing to strike with
    TakeDagger();
    ASSERT_TRUE(WeaponManager::GetEquipingMainWeaponStatus());

    int64_t exp = UserCurrencyManager::Exp_Acc();
    // At most 20 rounds of 2 seconds, left once three are slain. In a round he is set beside one
    // slime after the other without time passing between, so he fights from beside the last one
    // found.
    for (int i = 0; i < 20 && GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Kill_SpecificEnemy, 101) < 3; ++i) {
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

TEST_F(Fight, WhoPutsHisWeaponAwayHasHisFists) {
    TakeDagger();
    WeaponManager::UnequipWeapon(WeaponManager::WEAPON_MAIN_SLOT);
    Enemy* blob = Meet("CH1_Slime_2");
    play.Seconds(15);
    EXPECT_FALSE(blob->IsAlive());
}

// The foe itself is free for its next life at once.
TEST_F(Fight, ABeatenFoeIsSeenToFallApart) {
    Enemy* slime = Meet(EnemyData::CH1_Slime_2);
    play.Until([&] { return slime->IsRendering(); });
    Vector3 place = slime->GetObject()->Position();
    slime->Damaged(1'000'000, hero, false, true, false);
    EXPECT_FALSE(slime->GetObject()->IsActive());
    play.Seconds(0.4f);
    auto lying = [] {
        // The list of living ones can hold Remains that are switched off, so these are taken out
        // and what is left is what one sees.
        std::vector<Component*> found = TypeOf<Remains>().living;
        std::erase_if(found, [](Component* one) { return !one->GetObject()->IsActiveInHierarchy(); });
        return found;
    };
    ASSERT_EQ(lying().size(), 1u);
    // The pieces fly away from the hero. From a slime that stood 1.6 from him they must lie beyond
    // 2.4.
    EXPECT_GT(Distance(lying().front()->GetObject()->Position(), hero->CurPosition()), Distance(place, hero->CurPosition()) + 0.8f);
    play.Seconds(0.6f);
    EXPECT_TRUE(lying().empty());
}

// Each of them, also who comes later, until he falls or the task is done.
TEST_F(Fight, WhomATaskAsksForWearsItsMark) {
    GetReady();
    play.SkipToQuest(2);
    EnemySpawner* blobs = Camp(EnemyData::CH1_Slime_2);
    auto wears = [](Enemy* foe) { return foe->Skin()->TF_OverHead()->Find("QuestMark")->IsActiveInHierarchy(); };
    // Goes to the camp, waits until the foes are in view, and compares both ways: the asked kind
    // must wear the mark, and no other kind may, nor that kind once the task is over.
    auto expectMarks = [&](bool isAsked) {
        hero->ForceMove(blobs->GetObject()->Position() + Vector3(0, 0, -6));
        play.Seconds(1);
        EXPECT_TRUE(blobs->IsFullEnemy());
        for (Enemy* foe : EnemyManager::Instance().VisibleEnemies())
            EXPECT_EQ(wears(foe), isAsked && foe->Data() == blobs->Data()) << foe->Data()->Name;
    };
    expectMarks(true);
    blobs->Enemies().front()->Damaged(1'000'000, hero, false, true, false);
    play.Until([&] { return blobs->IsFullEnemy(); }, 120);
    expectMarks(true);
    play.SkipToQuest(3);
    expectMarks(false);

    Enemy* giant = Camp("CH1_Wood_Boss")->Enemies().front().Get(); // his soul stone is a task from the beginning
    hero->ForceMove(giant->GetObject()->Position() + Vector3(0, 0, -6));
    play.Seconds(1);
    EXPECT_TRUE(wears(giant));
    giant->Damaged(1'000'000, hero, false, true, false);
    EXPECT_TRUE(giant->GetObject()->IsActiveInHierarchy()); // he takes his time
    EXPECT_FALSE(wears(giant));
}

// Each skill of each foe hurts whoever stands still as far off as it begins, one hears it, and nothing is missing for it. The bump that
// comes with many doesn't count.
TEST_F(Fight, EveryFoeStrikesWithEachOfItsSkills) {
    // So much health that a blow leaves him alive, and no healing, so that any loss still shows
    // when the loop asks for it.
    hero->OriginStat()->SetMaxHp(1'000'000'000);
    hero->OriginStat()->SetHPRegen(0);
    // Takes the bumps out of the world after each frame, so that a loss of health comes from the
    // chosen skill. Where the basic attack is itself under test they are left alone.
    auto withoutBumps = [] {
        for (Bullet* bullet : Living<Bullet>())
            if (bullet->IsAlive() && bullet->Data()->key == BulletData::BasicMelee_HitBox) bullet->Die();
    };
    auto isHeard = [] { // not the music, which goes on
        return std::ranges::any_of(Living<AudioSource>(), [](auto* source) { return source->IsPlaying() && !source->IsLooping(); });
    };
    for (const EnemyData* data : EnemyData::GetAllData()) {
        if (data->EnemyType_Enum == E_EnemyType::Fly || data->AttackPower <= 0) continue;
        const auto& skills = data->SkillListArr();
        for (E_SkillKeyType chosen : skills) {
            const SkillData* skill = SkillData::Get(int(chosen));
            // A basic attack is tried when it is all the foe has.
            if (skill->IsBasicAttack && skills.size() > 1) continue;
            // The comparison gives 1 for the chosen skill and 0 for the foe's others, so the
            // choice falls on that one. The rows are shared and handed out const, hence the cast,
            // and the rates stay changed until the next round writes them anew.
            for (E_SkillKeyType each : skills) const_cast<SkillData*>(SkillData::Get(int(each)))->SkillRate = each == chosen;
            Enemy* enemy = Meet(data->key);
            // The range counts from skin to skin, so both radii are added: a range of 2 with radii
            // of 0.5 and 0.4 gives 2.8 after the 0.1 that keeps him just within it. With a speed
            // of 0 the foe can't come closer.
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
            EXPECT_TRUE(isHeard()) << data->key << " " << skill->key;
            enemy->ResetUnit();
            enemy->ReturnEnemy();
        }
    }
}

// First without what shots leave behind, then without any shot.
TEST_F(Fight, ASkillGoesOnWithoutTheStrikesThatTheTableLacks) {
    using enum E_SkillKeyType;
    // From these a mark on the ground is still demanded when the rows are gone. For the others it
    // is enough that the skill runs through.
    const std::set meteors{SK_CH2_Spider_Elite, SK_CH5_SkullGoblin_Elite, SK_CH5_Chicken_Elite, SK_CH5_Flower_Elite};
    Log::SetShown(LogLevel::None);
    hero->SetInvincible(true);
    // Nothing puts the removed rows back, so the second round runs without both kinds, not just
    // without the second.
    for (std::string_view missing : {"_Expl", "_Skill"}) {
        for (const std::string& key : DataBase::GetKeys<BulletData>())
            if (key.ends_with(missing)) DataBase::Table<BulletData>().byKey->Remove(key);
        for (const EnemyData* data : EnemyData::GetAllData())
            for (E_SkillKeyType skill : data->SkillListArr()) {
                if (SkillData::Get(int(skill))->IsBasicAttack) continue;
                Enemy* enemy = Meet(data->key, 3);
                enemy->EnterBattle(hero);
                bool isMarked = false;
                // The three moments of the skill are called directly and at once, so the test
                // doesn't depend on the foe choosing it or on its movements.
                for (int moment = 0; moment < 3; ++moment) BattleSkillManager::OnTimingEvent_Enemy(skill, enemy, moment);
                // Looks 20 times within 2 seconds, the first time before any time has passed,
                // because a mark may be gone again soon.
                for (int i = 0; i < 20; ++i, play.Seconds(0.1))
                    for (Effect* mark : Living<Effect>()) isMarked |= mark->DangerRadius() > 0;
                if (meteors.contains(skill)) EXPECT_TRUE(isMarked) << data->key << " without " << missing;
                enemy->ResetUnit();
                enemy->ReturnEnemy();
            }
    }
}

TEST_F(Fight, TheLogTellsWhichFoeItMeans) {
    // Meet has already brought the foe to life, so the second ResetAndAlive is a mistake that must
    // be logged with the foe's key. The expectation has to stand before it happens.
    ExpectError(EnemyData::CH1_Slime_2);
    Meet(EnemyData::CH1_Slime_2)->ResetAndAlive({}); // it lives
}

// Red tells the truth: whose middle is outside all circles is never hit, and who stands well inside one is.
TEST_F(Fight, ABlowFallsWhereItsCircleIs) {
    hero->OriginStat()->SetMaxHp(1'000'000'000);
    hero->OriginStat()->SetHPRegen(0);
    // A danger on the ground as the test remembers it. It counts until the given time, which lies
    // beyond the moment the mark was last seen.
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
                // Keyed by the effect, so a mark that still shows renews its own entry. After its
                // last sight it counts for 1.5 seconds more, since the blow may fall when the red
                // is already gone.
                std::map<const Effect*, Circle> circles;
                bool wasSeen = false;
                for (int frames = 0; frames < 12 * 60 && hero->Hp() == hero->MaxHp(); ++frames) {
                    for (Bullet* bullet : Living<Bullet>())
                        if (bullet->IsAlive() && bullet->Data()->key == BulletData::BasicMelee_HitBox) bullet->Die();
                    // Effects without danger have a radius of 0 and are passed over by the
                    // condition. A mark of radius 2 is taken as 2.04.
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
                        // Tries 24 directions 15 degrees apart, then again one unit further out,
                        // for ten rings: i = 30 is 90 degrees on the second ring, as 30 / 24 is 1
                        // in whole numbers. Around a radius of 2 the rings lie at 2.03, 3.03 and
                        // so on. Inside, the first place is taken at once, at 6 tenths of the
                        // radius.
                        for (int i = 0; i < 240; ++i) { // further away where circles lie close together
                            Vector3 way(std::sin(float(i) * Pi / 12), 0, std::cos(float(i) * Pi / 12));
                            Vector3 place = circle.middle + way * (isInside ? circle.radius * 0.6f : circle.radius + 0.03f + float(i / 24));
                            // The mark may lie at another height than he does, so he keeps his
                            // own.
                            place.y = hero->CurPosition().y;
                            if (!isInside && !isClear(place)) continue;
                            hero->ForceMove(place);
                            break;
                        }
                    }
                    play.Frames(1);
                }
                // Inside he must be hurt, outside he must not. A skill that never showed a circle
                // has promised nothing, so it isn't judged.
                if (wasSeen) EXPECT_EQ(hero->Hp() < hero->MaxHp(), isInside) << data->key << " " << ToText(chosen);
                enemy->ResetUnit();
                enemy->ReturnEnemy();
                // Longer than the 1.5 seconds a circle counts, so that what is left of this blow
                // doesn't reach into the next round.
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
            // Half full, so that there is room to lose health and to gain it. Both have the same
            // health here, which is why one number serves for striker and struck below.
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
            // A blow of 100 with a rate of 0.5 gives back 50, and 1 on top.
            EXPECT_EQ(striker->Hp(), vampire > 0 ? health + 51 : health) << who; // half, and one
            EXPECT_GT(Distance(struck->GetObject()->Position(), place), way.Length() + 0.2f) << who;
            EXPECT_EQ(swords() - heard, hits) << who;
            // The hero stays the same through all rounds, so a rate left on him would heal him in
            // the next ones.
            striker->OriginStat()->SetVampRate(0);
            enemy->ResetUnit();
            enemy->ReturnEnemy();
        }
}

TEST_F(Fight, WhatIsSeenOfAFightStandsStillWithTheWorld) {
    auto* shown = hero->CreateEffect("FX_BossKill")->GetObject()->GetComponentInChildren<ParticleSystem>();
    Hold rest = TimeManager::Stop();
    const float before = shown->Time();
    play.Seconds(0.5);
    EXPECT_EQ(shown->Time(), before);
    // An empty Hold takes the place of the one that stops the world, and time goes on.
    rest = {};
    play.Seconds(0.5);
    EXPECT_GT(shown->Time(), before);
}

TEST_F(Fight, AGuardDoesNotWalkOffToHealWhileHeStrikesIt) {
    TakeDagger();
    hero->SetInvincible(true);
    Enemy* guard = Camp("CH3_Elephant")->Enemies().front().Get();
    hero->ForceMove(guard->GetObject()->Position() + Vector3(3, 0, 0));
    ASSERT_TRUE(play.Until([&] { return guard->InBattle(); }, 10));
    int64_t least = guard->MaxHp();
    for (int i = 0; i < 120 && guard->IsAlive(); ++i, play.Seconds(0.5)) {
        // Each blow takes a 200th, so 120 of them take 60 percent at most and don't fell it by
        // themselves. If it went off to heal, its health would rise above the last value, and the
        // check below would see it.
        guard->Damaged(guard->MaxHp() / 200, hero, false, true, false);
        EXPECT_LE(guard->Hp(), least) << i;
        least = guard->Hp();
    }
}

// Else it would leave the fight, and come back as good as new.
TEST_F(Fight, WhoLeapsAtHimKeepsNearItsHome) {
    GetReady();
    Enemy* foe = Camp(EnemyData::CH6_HellDog_Elite)->Enemies().front().Get();
    for (bool follows : {false, true}) {
        hero->ForceMove(foe->BirthPos + Vector3(0, 0, -2));
        for (int frame = 0; frame < 60 * 100; ++frame) {
            foe->ResetFullHp();
            Vector3 way = (foe->GetObject()->Position() - hero->CurPosition()).Flat();
            // He goes one step towards it when it is more than 1.7 away, so in this pass the
            // leaper is never left alone for long.
            if (follows && way.Length() > 1.7f) hero->Move_Agent(hero->CurPosition() + way.Normalized());
            play.Frames(1);
            ASSERT_LT(Distance(foe->GetObject()->Position(), foe->BirthPos), 8)
                << frame << (follows ? ", he follows" : ", he stands still");
        }
    }
}

TEST_F(Fight, AFoeWhosePlaceIsTakenIsAtHomeBesideIt) {
    Enemy* foe = Meet(EnemyData::CH1_Slime_2, 4);
    SceneObject* other = SceneObject::Create("other");
    // Another agent stands on the very point the foe calls home, so it can't get there and has to
    // be content with a place beside it.
    other->SetPosition(foe->BirthPos);
    other->AddComponent<NavAgent>()->SetRadius(1.5f);
    play.Until([&] { return foe->IsRendering(); });
    foe->ForceMove(foe->BirthPos + Vector3(0, 0, -5));
    foe->ChangeState(E_EnemyState::Retreat);
    play.Seconds(2);
    // Still on its way after 2 seconds, so the end of the retreat that is awaited next is an
    // arrival and not a retreat that never began.
    EXPECT_EQ(foe->CurrentStateKey(), E_EnemyState::Retreat);
    EXPECT_TRUE(play.Until([&] { return foe->CurrentStateKey() != E_EnemyState::Retreat; }, 6));
}

TEST_F(Fight, WhatFliesAtHimIsSeenOverTheGround) {
    Enemy* enemy = Meet("CH4_WolfMan_Elite");
    Bullet* howl = enemy->CreateBullet({"B_WolfMan_Elite_Skill", enemy->GetObject()->Position()});
    EXPECT_GT(howl->GetObject()->Position().y, 0.5f);
}

TEST_F(Fight, AGuardPassesOverPointsWhereNobodyCanStand) {
    hero->SetInvincible(true);
    EnemySpawner* place = Camp("CH3_Elephant");
    Vector3 home = place->GetObject()->Position();
    // One point of this round lies far off at (500, 0, 500). After 20 seconds the guard must still
    // be within 5 of its camp, so a point it can't reach may not lead it away.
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
        // Weapons with the same pair of skills are tried once: insert tells whether the pair is
        // new. Basic attack 12 and skill 34 become 120034, which is unambiguous as long as the
        // second number stays below 10000. Rows without a prefab don't use up their pair.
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
            // A foe that falls before the third blow is proof enough.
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
            // Made whole with each frame, so that it outlasts the 20 seconds and the damage can be
            // added up.
            enemy->OriginStat()->SetMaxHp(1'000'000'000);
            enemy->ResetFullHp();
            play.Frames(1);
        }
        // At least 8 tenths of what the card promises for 20 seconds: 50 per second would be 1000,
        // and more than 800 must arrive.
        EXPECT_GT(damage, hero->GetFinalWeaponDps(1) * 20 * 8 / 10) << id;
        enemy->OnDamagedEvent.Remove(&listener, &Listener::Hear);
        enemy->ResetUnit();
        enemy->ReturnEnemy();

        play.Seconds(3);
        auto* skills = (*Living<Weapon>().begin())->GetComponent<MonoSkillContainer>();
        ASSERT_TRUE(skills->CurPreparedBasicAttackSkill()) << id;
        // Uses up the one blow that got ready during the rest, without waiting in between. If
        // another were ready right after it, the weapon would have saved up blows.
        skills->ActivateBasicAttack(hero);
        skills->FinishSkill();
        EXPECT_FALSE(skills->CurPreparedBasicAttackSkill()) << id << " has more than one blow ready";
        WeaponManager::UnequipWeapon(1);
    }
}

// Nails that rain are five blows, three explosions in a row are one: also when he has taken another weapon meanwhile.
TEST_F(Fight, AWeaponsSkillHurtsAsOftenAsItsRowSays) {
    hero->SetInvincible(true);
    // Takes the weapon in hand and removes its basic attack, so that the blows counted later come
    // from its skill alone.
    auto take = [this](int32_t weapon) {
        WeaponManager::EquipMainWeapon(weapon);
        if (BattleSkillBase * blow; hero->SkillContainer()->TryGetBasicAttackSkill(blow)) hero->SkillContainer()->RemoveSkillBase(blow);
    };
    const int32_t dagger = WeaponManager::AcquireWeapon(1001);
    std::set<int> known{int(E_SkillKeyType::SK_None)};
    for (const WeaponData* row : WeaponData::GetAllData()) {
        if (row->Prefab.empty() || !known.insert(row->SkillID_PSV).second) continue;
        take(WeaponManager::AcquireWeapon(row->id));
        Enemy* enemy = Meet("CH1_Wood_Boss", 2.7f);
        enemy->Agent()->SetEnabled(false);
        enemy->OriginStat()->SetMoveSpeed(0);
        enemy->OriginStat()->SetMaxHp(1'000'000'000);
        enemy->ResetFullHp();
        int blows = 0;
        double last = 0;
        // A hit counts if more than 0.05 seconds have passed since the last one: hits at 1.00,
        // 1.02 and 1.20 make two blows. As last moves on with each hit, a quick row of them stays
        // one, however long it is.
        auto count = [&](int64_t) { // a shot and its burst are one
            blows += Time::Now() - last > 0.05;
            last = Time::Now();
        };
        Listener listener{count};
        enemy->OnDamagedEvent.Add(&listener, &Listener::Hear);
        hero->SkillContainer()->FinishAllSkillCoolTime_Force();
        EXPECT_TRUE(play.Until([&] { return blows > 0; }, 15)) << row->Name;
        // Changes the weapon right after the first blow, so the others have to come although it is
        // out of his hand.
        take(dagger);
        play.Seconds(2.5);
        EXPECT_EQ(blows, SkillData::Get(row->SkillID_PSV)->BulletCount) << row->Name;
        enemy->OnDamagedEvent.Remove(&listener, &Listener::Hear);
        enemy->ResetUnit();
        enemy->ReturnEnemy();
    }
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

// What he opens in that moment lies over the dark that was about to hide his way home.
TEST_F(Fight, NoWindowIsDarkThatOpensWhileHeFalls) {
    auto* dark = ViewManager::GetView<FadeOutView>();
    for (double opens : {1.0, 1.65, 1.95}) {
        hero->Damaged(1'000'000, nullptr, false, true, false);
        play.Seconds(opens);
        ViewManager::ShowView<OptionView>();
        play.Seconds(1);
        EXPECT_FALSE(dark->GetObject()->IsActive()) << opens;
        ViewManager::HideView<OptionView>();
        // Waits until he lives again and the dark is gone, so that the next round begins with a
        // hero who can fall.
        EXPECT_TRUE(play.Until([&] { return hero->IsAlive() && !dark->GetObject()->IsActive(); }, 4)) << opens;
    }
}

TEST_F(Fight, WhoLeavesATreeLooksWhereHeGoes) {
    StandAtTheFire();
    auto way = [&](const HarvestableObject* thing) { return Distance(thing->GetObject()->Position(), hero->CurPosition()); };
    HarvestableObject* tree = nullptr;
    for (HarvestableObject* thing : Living<HarvestableObject>())
        if (!tree || way(thing) < way(tree)) tree = thing;
    // He stands to the right of the tree, so while he works he must look left, towards negative x.
    // Walking off to the right has to turn him round.
    hero->ForceMove(tree->GetObject()->Position() + Vector3(1.2f, 0, 0));
    play.Seconds(1);
    EXPECT_LT(hero->LookVector().x, -0.9f);
    for (int frame = 0; frame < 60; ++frame) {
        hero->Move_Agent(hero->CurPosition() + Vector3::Right);
        play.Frames(1);
    }
    EXPECT_GT(hero->LookVector().x, 0.9f);
}

// Two blows for each hit point; with each that is lost one hears and gets something, and all grows again.
TEST_F(Fight, TreesRocksAndGrassGiveUntilTheyAreBareGrowAgainAndGiveTheSameInAllTheGame) {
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
            // Takes the first thing of this model on the map. Its place there is flat, so its y
            // becomes the z of the world, and a small sphere at that point finds the object that
            // can be harvested.
            for (const Land::Thing* place : BattleManager::CurWorld()->GetLand()->Things("harvest", 1))
                if (!thing && place->Model() == work.model)
                    for (Collider* collider : Physics::OverlapSphere({place->Place().x, 1, place->Place().y}, 1, Layers::Mask("Harvest")))
                        thing = HarvestableObject::Identify(collider);
            ASSERT_TRUE(thing);
            CargoHold::ClearCargoToInventory(0);
            hero->ForceMove(thing->GetObject()->Position() + Vector3(1.5f, 0, 0));
            play.Seconds(1);
            EXPECT_EQ(hero->CurrentStateKey(), work.state);
            // The stop lasts 2 seconds and the wait below 1.5, so no stroke of the tool may be
            // heard in between.
            TimeManager::StartStopMotion(2); // his arms rest, too
            int blows = Audio::CountStarts(work.tool);
            play.Seconds(1.5);
            EXPECT_EQ(Audio::CountStarts(work.tool), blows);
            EXPECT_TRUE(play.Until([&] { return thing->IsHarvestComplete(); }, 20));
            // One sound for each of its 4 hit points. The starts are counted from the beginning of
            // the test, so after the second stage they are 4 + 4 = 8.
            EXPECT_EQ(std::ranges::count_if(Audio::Starts(), [&](auto& start) { return start.clip.starts_with(work.sound); }),
                      stage == 1 ? 4 : 8);
            play.Seconds(3);
            int64_t gain = UserCurrencyManager::GetStackableItemAmount_Cargo(work.goods);
            for (StackableItem* piece : Living<StackableItem>()) // what lies out of his reach
                if (piece->GetObject()->IsActive()) gain += piece->Amount(), piece->Return();
            EXPECT_GT(gain, 0);
            for (StackableItem* piece : Living<StackableItem>()) // what fell behind it
                if (piece->GetObject()->IsActiveInHierarchy() && piece->ItemType() == work.goods) gain += piece->Amount(), piece->Return();
            // The loop goes over the works by reference, so the first stage's gain is still there
            // when stage 4 is compared with it.
            if (stage == 1) work.atFirst = gain;
            EXPECT_EQ(gain, work.atFirst);
            hero->ForceMove({0, 0, -9});
            EXPECT_TRUE(play.Until([&] { return thing->Hp() == 4; }, 70));
        }
}
