/*
 * Checks that the game starts and goes on from saves that are damaged, out of range or left by a
 * process that ended without notice. The SavedGame tests run the managers without a scene and
 * change the files inside Restart, between two runs. The other tests play the game itself:
 * Play::Before gives a folder a first life, whose callback may end its process with _exit, and a
 * later Play on the same folder finds what was left there.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Math/Random.h"
#include "Engine/Platform/Files.h"
#include "Framework/Core/FileSaveUtil.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/Player.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Gacha/GachaManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Building.h"
#include "Game/Statics/AbilityData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Game/Rules.h"
#include "Tests/Play.h"
#include <filesystem>
#include <unistd.h>

using namespace Vantrel;
using enum E_StackableItemType;

class SavedGame : public Rules {
protected:
    static void PlayOn() { // a bit of everything that asks the saves
        UserCurrencyManager::AddStackableItem_Cargo(Stackable_Rock, 5);
        UserCurrencyManager::ClearCargoToInventory(0);
        UserCurrencyManager::AddExp(50);
        UserCurrencyManager::IsPortalCooltimeReady();
        GlobalEventManager::AddEventCount(E_GlobalEventType::Guide_AcquireTutoDagger, 1, 0);
        int32_t next;
        // The results are ignored here and below, since with a damaged save a refusal is as good
        // as a success. What counts is that each call returns.
        QuestManager::TryCompleteQuest(QuestManager::MAIN_QUEST_GROUP_ID, next);
        ItemFormFillInfo card;
        GachaManager::TryWeaponGacha_Smithy(card);
        WeaponManager::EquipBestWeapons();
        WeaponManager::GetStatModifications();
        AbilityManager::GetStatModifications();
        ChestManager::AcquireChest(1);
        ChestManager::TryRevealCompleteChest_AtSlot(0);
        // Gives the saves reserved by the calls above frames in which they can be written.
        for (int i = 0; i < 2; ++i) RunFrame();
    }
};

// Whatever byte breaks, the game starts and goes on.
TEST_F(SavedGame, GoesOnWithAnyByteFlipped) {
    // Scrolls, gold, two quest groups and a partly paid building put entries into the records, so
    // the flips have more to hit than the bare records of a new player.
    UserCurrencyManager::AddStackableItem(Stackable_WeaponScroll_Normal, 10'000, false);
    UserCurrencyManager::SetGold(10'000);
    QuestManager::ReceiveQuest(QuestManager::SOUL_QUEST_GROUP_ID);
    QuestManager::ReceiveQuest(QuestManager::MAIN_QUEST_GROUP_ID);
    bool isFirst;
    SaveDataManager::GetData<SaveData_Building>()->LoadBuildingStatusBase(3, isFirst)->AddPaidValue(Stackable_Gold, 7);
    for (int i = 0; i < 5; ++i) PlayOn();
    SaveDataManager::SaveAll();
    std::vector<std::pair<std::string, std::string>> files;
    for (auto& name : Files::List())
        if (name.starts_with("cwBhAHYAZQBf")) // "save_"
            files.emplace_back(name, *Files::Read(name));
    // One file for each of the fifteen records. A further file whose name starts the same would
    // fail here too.
    ASSERT_EQ(files.size(), 15u);

    // Damaged records may log errors by the hundred, and these are no failure.
    Log::SetShown(LogLevel::None);
    for (int round = 0; round < 500; ++round) {
        Restart([&] {
            // All files are made good again first, so a round has exactly one flipped bit and
            // damage doesn't pile up.
            for (auto& [name, content] : files) Files::Write(name, content);
            auto& [name, content] = files[size_t(Random::Range(0, int(files.size())))];
            std::string broken = content;
            // Flips one bit of one byte. An 'A' (0x41) becomes a 'C' (0x43) with bit 1, which is
            // still valid Base64 and changes the text behind it, while bit 7 makes a byte that
            // Base64 doesn't have.
            broken[size_t(Random::Range(0, int(broken.size())))] ^= char(1 << Random::Range(0, 8));
            Files::Write(name, broken);
        });
        // There is nothing to compare: the test passes if 500 such starts neither crash nor hang.
        PlayOn();
    }
}

// A later version's, or a digit too many.
TEST_F(SavedGame, GoesOnWithNumbersThatNoTableKnows) {
    Restart([] {
        // These texts are well formed and only their numbers are off, so it is the checks of the
        // values that are tested, not the parser.
        FileSaveUtil::Save("save_ability_1", R"({"lvs":"{\"1\":-7,\"2\":99999}"})");
        FileSaveUtil::Save("save_chest_1", R"({"o_list":"[{\"ID_Chest\":99,\"State\":1}]","max_sc":"1"})");
        FileSaveUtil::Save("save_costume_1", R"({"e_id":"77","o_list":"{\"1\":{\"CostumeID\":1}}"})");
        FileSaveUtil::Save("save_weap_1", R"({"o_list":"{\"1\":{\"UniqueId\":1,\"WeaponId\":1001,\"Level\":0,\"Rarity\":0}}"})");
        FileSaveUtil::Save("save_currency_1", R"({"gold":"-5","gem":"100","s_lv":"77","stack":"{\"301\":-3}"})");
    });
    // Negative amounts load as none: -5 gold and -3 scrolls both become 0.
    EXPECT_EQ(UserCurrencyManager::Gold(), 0);
    EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(Stackable_WeaponScroll_Normal), 0);
    // With this much gold the price can't be what makes IsPurchasable refuse below.
    UserCurrencyManager::SetGold(1'000'000);
    // A level of -7 is raised to 1, and 99999 is cut to the highest level that the cost table has.
    EXPECT_EQ(AbilityManager::GetAbilityLevel(E_AbilityType::Power), 1);
    EXPECT_TRUE(AbilityManager::IsPurchasable(E_AbilityType::Power));
    EXPECT_EQ(AbilityManager::GetAbilityLevel(E_AbilityType::Cargo), AbilityLevelUpCostInfo::GetMaxLevel(E_AbilityType::Cargo));
    // Chest 99 has no row, so it mustn't take up the slot.
    EXPECT_FALSE(ChestManager::IsFullSlot());
    // Costume 77 isn't among the owned ones, yet he must wear something.
    EXPECT_TRUE(CostumeManager::GetEquippingCostumeData());
    // The file gives this weapon no DPS and level 0. Both have to be made good while loading.
    EXPECT_GT(WeaponManager::GetWeaponStatus(1)->DPS(), 0);
    EXPECT_EQ(WeaponManager::GetWeaponStatus(1)->Level, 1);
    ItemFormFillInfo card;
    EXPECT_TRUE(GachaManager::TryWeaponGacha_Smithy(card));
    // Numbers like these are put right without an error in the log.
    EXPECT_EQ(NewErrors(), 0);
}

// The system may end a paused game without a further word.
TEST(SavedGames, HoldAllThatWasDoneBeforeThePause) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        play.UntilGameScene();
        GlobalEventManager::AddEventCount(E_GlobalEventType::PlayerDead, 3, 0);           // waits for up to ten seconds
        OnBoardingManager::SetOnboardingFlag(E_OnboardingFlag::FirstChestRewarded, true); // and this for somebody else's save
        // Both changes must be on disk when this returns, since _exit runs no destructors and
        // gives the game no chance to quit in an orderly way.
        Scene::Pause(true);
        _exit(0);
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::PlayerDead, 0), 3);
    EXPECT_TRUE(OnBoardingManager::FirstChestRewarded());
}

TEST(SavedGames, KeepTheChestInHisArms) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        play.UntilGameScene();
        EXPECT_TRUE(ChestManager::GetSpawnerStatus(101) && ChestManager::TryPickUpChest(101));
        // There is no pause and no quit here, so these frames alone have to bring the chest to the
        // disk.
        play.Frames(5);
        // An expectation that fails in this process is known to no other, so the exit status has
        // to carry it.
        _exit(testing::Test::HasFailure()); // without a word
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    play.Until([] { return Player::Instance()->IsCarryingChest(); }, 5);
}

TEST(SavedGames, LeadIntoTheWorldThoughAllAreDamaged) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        play.UntilGameScene();
        play.Seconds(10);
    });
    // Nothing is restored between the rounds: each one damages what the round before has made of
    // the files.
    for (int round = 0; round < 5; ++round)
        Play::Before(folder.path, [round](Play& play) {
            // A seed for each round gives it other flips than the last, but the same ones whenever
            // the test is run.
            Random::SetSeed(uint64_t(round));
            Log::SetShown(LogLevel::None);
            // Every listed file gets a flip, unlike in the test above, so no record can count on
            // the others being whole.
            for (auto& name : Files::List()) {
                std::string content = *Files::Read(name);
                content[size_t(Random::Range(0, int(content.size())))] ^= char(1 << Random::Range(0, 8));
                Files::Write(name, content);
            }
            play.UntilGameScene();
            play.Seconds(5);
        });
}

// The first giant's heap is his once, whether he has gathered some of it or none when the system ends the game.
TEST(SavedGames, KeepWhatAGiantLeft) {
    // Adds up purse, cargo and the pieces lying in the world, so the sum stays the same while gold
    // moves from one to the other. Inactive pieces are left out, as they no longer lie there.
    auto gold = [] {
        int64_t sum = Purse::Gold() + UserCurrencyManager::GetStackableItemAmount_Cargo(Stackable_Gold);
        for (StackableItem* piece : Living<StackableItem>())
            if (piece->GetObject()->IsActiveInHierarchy() && ToText(piece->ItemType()).starts_with("Stackable_Gold"))
                sum += piece->Amount();
        return sum;
    };
    auto* giant = "CH1_Wood_Boss";
    // With 0 he stays away from the heap, with 1 he stands in it for a while, so that the gold may
    // be in several places when the process ends.
    for (double gathering : {0., 1.}) {
        TestFolder folder;
        Play::Before(folder.path, [&](Play& play) {
            play.UntilGameScene();
            play.Seconds(4);
            auto* data = DataBase::Require<EnemyData>(giant);
            auto* lair = WorldManager::Instance().FindEnemySpawnGroup(data->id);
            Vector3 place = lair->GetObject()->Position();
            // Otherwise the giant's blows could kill him and upset the sum.
            Player::Instance()->SetInvincible(true);
            Player::Instance()->ForceMove(place + Vector3(12, 0, 0));
            play.Seconds(2);
            // Needs an enemy in the lair, as front() of an empty list is undefined. The two
            // seconds above pass beside it.
            lair->Enemies().front()->Die(nullptr);
            if (gathering > 0) Player::Instance()->ForceMove(place);
            play.Seconds(1 + gathering);
            // A new player owns no gold, so all there is comes from this giant.
            EXPECT_EQ(gold(), data->DropGoldAmount);
            _exit(testing::Test::HasFailure());
        });
        Play::Before(folder.path, [&](Play& play) {
            play.UntilGameScene();
            // More would mean that he dropped his gold twice, less that some was lost with the
            // process.
            EXPECT_EQ(gold(), DataBase::Require<EnemyData>(giant)->DropGoldAmount) << gathering;
        });
    }
}

TEST(FullDisk, IsToldToThePlayer) {
    TestFolder folder;
    Play play({}, folder.path);
    play.UntilGameScene();
    play.Seconds(5);
    auto isTold = [] {
        // There is no such component until a message is shown, hence the test for null.
        auto* note = Scene::FindComponent<Quorvel::SimpleToastMessageItemView>();
        return note && note->GetObject()->GetComponentInChildren<Text>()->GetText().starts_with("Your game can't be saved!");
    };
    // A save that succeeds comes first, to show that the message isn't there anyway.
    UserCurrencyManager::SetGold(5);
    play.Seconds(2);
    EXPECT_FALSE(isTold());
    Log::SetShown(LogLevel::None);
    // Stands in for the full disk: a directory that isn't empty sits where the new file has to be
    // created, so this record can't be written.
    std::filesystem::create_directories(folder.path + "/" + EncodeToBase64("save_currency_1") + ".new/in the way");
    // Another amount than before, so that there is something to save.
    UserCurrencyManager::SetGold(6);
    play.Seconds(5);
    EXPECT_TRUE(isTold());
}
