/*
 * Tests the save records on their own: their format, their repair while loading, the frames in
 * which they are written, and what remains after a full disk, a torn file or a kill. Changes are
 * made in memory and reserved, a later RunFrame writes them, and records that belong together
 * reach the disk together or not at all. Shutdown or EndRun ends a run, and the Init after it
 * reads the files again. The log is silenced for these tests, so they count errors instead.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Random.h"
#include "Engine/Platform/Files.h"
#include "Engine/Text/DateTime.h"
#include "Framework/Core/FileSaveUtil.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Account.h"
#include "Game/SaveData/SaveData_Building.h"
#include "Game/SaveData/SaveData_Event.h"
#include "Game/SaveData/SaveData_OnBoarding.h"
#include "Game/SaveData/SaveData_Player.h"
#include "Game/SaveData/SaveData_Shop.h"
#include "Game/SaveData/SaveData_UserCurrency.h"
#include "Game/SaveData/SaveData_Weapon.h"
#include "Game/SaveData/SaveData_World.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/WeaponData.h"
#include <csignal>
#include <filesystem>
#include <gtest/gtest.h>
#include <map>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <thread>

using namespace Vantrel;

// Starts neither tables nor managers, unlike Rules. A test calls SaveDataManager::Init itself,
// after it has put its files in place.
class Saves : public testing::Test {
protected:
    void SetUp() override {
        _folder = (std::filesystem::temp_directory_path() / ("saves-" + std::to_string(getpid()))).string();
        ASSERT_TRUE(Files::SetFolder(_folder));
        Time::UseFixedFrames(1 / 60.f);
        Log::SetShown(LogLevel::None);
    }
    void TearDown() override {
        Shutdown();
        EXPECT_EQ(Object::LivingCount(), 0u);
        std::filesystem::remove_all(_folder);
    }
    // Shutdown still writes what is reserved, so this is an orderly end. What is in memory
    // afterwards has come from the files.
    static void Restart() {
        Shutdown();
        SaveDataManager::Init();
    }
    // Knows the weapons 1001 and 1002, but not 5, which the repair test relies on. KeepTheirFormat
    // expects the weapon in save_weap to keep DPS 137 and OriginDPS 114 with these rows, so
    // another number here may break it.
    static void FillWeaponTables() {
        DataBase::Parse<WeaponData>(R"([{"id":1}, {"id":1001}, {"id":1002}])");
        DataBase::Parse<WeaponLevelDPSData>(R"([{"id":1}, {"id":1,"DPS":1}, {"id":9,"DPS":9}])");
        DataBase::Parse<BalancingData_Rarity>(
            R"([{"id":1}, {"id":1,"Rarity":1,"MaxLevel":5,"WeaponDPSAdd":100,"WeaponDPS_LevelUpAdd":10}])");
        WeaponLevelDPSData::PrepareDatas();
    }
    // Reads what the disk holds for a record, whatever its object in memory says by now.
    template<class T> static std::string TextOf() { return FileSaveUtil::Load(SaveDataManager::GetData<T>()->Filename() + "_1"); }

    std::string _folder;
};

// What earlier versions have written.
static constexpr std::pair<const char*, const char*> files[] = {
    {"save_account", R"({"sound":"false","haptic":"true","bt":"true","it":"true"})"},
    {"save_player", R"({"deadcount":"{\"2026-12-22\":3,\"2026-12-23\":1}","g_acc":"{\"0\":9000000000,\"10\":4}","g_acc_rv":"{}"})"},
    {"save_currency", R"({"gold":"12","gem":"3","crystal":"0","lv":"7","exp":"901","stack":"{\"10\":15,\"301\":2}","max":"40",)"
                      R"("stack_c":"{\"0\":1}","s_lv":"2","s_exp":"11","pot":"639000000000000000","r_lv":"{\"5\":true}"})"},
    {"save_weap", R"({"l_index":"12","max_sc":"2","nai":"0","e_list":"{\"0\":12}","o_list":"{\"12\":{\"UniqueId\":12,\"WeaponId\":1001,)"
                  R"(\"Level\":3,\"Rarity\":1,\"AddRate\":0.125,\"FixedDPSAdd\":2,\"IsLock\":false,\"IsNew\":true,\"IsRecommend\":false,)"
                  R"(\"BonusOptions\":[{\"BonusOptionType\":5,\"Value\":0.05}],\"DPS\":137,\"OriginDPS\":114}}",)"
                  R"("g_count":"{\"1\":4}","f_weapon":"[1001,1002]"})"},
    {"save_bld", R"({"b_list":[{"id":"3","level":"2","install_type":"2","cur_storage_amount":"57","paidv":"{\"Stackable_Rock\":200}"},)"
                 R"({"id":"1","level":"0","install_type":"1","paidv":"{}"}]})"},
    {"save_world", R"({"stage":"2","cstage":"1","exit_time":"639000000000000000","app_acc_time":"3600",)"
                   R"("player_pos_x":"12.5","player_pos_y":"0","player_pos_z":"-3.25"})"},
    {"save_enemy_spawner",
     R"({"e_list":"{\"4_1\":{\"Id\":\"4_1\",\"DataId\":4,\"EnemyCount\":3,\"LastRespawnedTimeTick\":639000000000000000}}"})"},
    {"save_onboarding", R"({"flag":"{\"1\":true}","tuto":"130","openTypes":"{\"2\":true,\"16\":false}","fc":"1","fci":"0","fg_c":"{}"})"},
    {"save_ability", R"({"lvs":"{\"1\":3,\"2\":5}"})"},
    {"save_special_upgrade", R"({"g_lv":"2","ulv_dict":"{\"1\":11}"})"},
    {"save_event", R"({"evs":"{\"3\":{\"0\":12},\"8\":{\"0\":12,\"101\":12}}"})"},
    {"save_quest",
     R"({"cmp":"[1,2,3]","mq":"{\"0\":true}","quest_group":"{\"1\":{\"QuestId\":4,\"QuestProgress\":7,\"IsClearedAll\":false}}"})"},
    {"save_chest",
     R"({"o_list":"[{\"ID_Chest\":1,\"SlotIndex\":0,\"State\":1,\"RevealStartTimeTick\":5,\"RevealFinishTimeTick\":6},null]",)"
     R"("c_list":"{\"101\":{\"id\":-1,\"SpawnedChestID\":2,\"RespawnFinishTimeTick\":0,\"NextChestIndex\":1,\"IsChestSpawned\":true}}",)"
     R"("max_sc":"2"})"},
    {"save_costume", R"({"e_id":"3","o_list":"{\"1\":{\"CostumeID\":1},\"3\":{\"CostumeID\":3}}"})"},
    {"save_shop",
     R"({"weapon_box_count":"{\"3_Epic\":4}","external_currency_free":"{\"10\":{\"_dateTime\":\"2026-12-23T07:38:57Z\",\"_count\":2}}",)"
     R"("external_currency_ads":"{}","purchase_record":"{\"5\":1}","recipe_for_no_ads":"true","purchase_count":"1",)"
     R"("previous_prouduct_id":"5","cumulative_gain_amount":"100","cumulative_spend_amount":"40","chest_count_amount":"{}"})"},
};

// Each is read, written again, and the same.
TEST_F(Saves, KeepTheirFormat) {
    // What a record no longer knows would stay in an old file all the same: a new player's has every key too.
    auto keysOf = [](const std::string& text) {
        Json record = Json::Parse(text);
        std::string keys;
        // The names are joined in the order of the file, so a changed order fails as well as a
        // missing key.
        for (auto& member : record.Members()) keys += member.name + " ";
        return keys;
    };
    SaveDataManager::Init();
    SaveDataManager::SaveAll();
    for (auto& [name, text] : files) EXPECT_EQ(keysOf(FileSaveUtil::Load(name + std::string("_1"))), keysOf(text)) << name;

    // The first run has to end before the files are replaced, or it could write its own records
    // over them.
    Shutdown();
    FillWeaponTables();
    for (auto& [name, text] : files) FileSaveUtil::Save(name + std::string("_1"), text);
    SaveDataManager::Init();
    SaveDataManager::SaveAll();
    // Compares the text itself, so even another way to write the same number would fail.
    for (auto& [name, text] : files) EXPECT_EQ(FileSaveUtil::Load(name + std::string("_1")), text);

    auto shop = SaveDataManager::GetData<SaveData_Shop>();
    int64_t time;
    int32_t count;
    EXPECT_TRUE(shop->GetExternalCurrencyRecord(E_ExternalCurrency::Free, 10, time, count));
    // The file holds this moment as text, and the record has to give it back as ticks.
    EXPECT_EQ(time, DateTime::Of(2026, 12, 23, 7, 38, 57).ticks);
    EXPECT_EQ(Log::Count(LogLevel::Error), 0);
}

// A broken disk may hand out the text of another file. The copy before it is good.
TEST_F(Saves, AreNotTakenFromAnotherRecord) {
    FillWeaponTables();
    // With shift 3, save_weap at index 3 gets the text of save_enemy_spawner at 6, while
    // save_chest at 12 wraps round to save_account at 0.
    for (size_t shift : {3, 9, 10, 12}) { // weapons, spawners, chests and hats have keys of the same name
        for (size_t i = 0; i < std::size(files); ++i) {
            std::string name = files[i].first + std::string("_1");
            // The second Save turns this one into the copy before it. The newest text is then a
            // valid record of the wrong kind, and the load has to notice that and go back to the
            // copy.
            FileSaveUtil::Save(name, files[i].second);
            FileSaveUtil::Save(name, files[(i + shift) % std::size(files)].second);
        }
        // Drops the records of the last shift, so that Init reads the files instead.
        EndRun();
        SaveDataManager::Init();
        SaveDataManager::SaveAll();
        for (auto& [name, text] : files) EXPECT_EQ(FileSaveUtil::Load(name + std::string("_1")), text);
    }
}

TEST_F(Saves, AreRepairedWhenTheyAreLoaded) {
    FillWeaponTables();
    FileSaveUtil::Save("save_currency_1", R"({"lv":"0","exp":"-5","s_lv":"-2","stack":"{\"-1\":3,\"10\":1}",)"
                                          R"("stack_c":"{\"0\":4}","lost":"{\"0\":30,\"10\":2}"})"); // an older one: where he was beaten
    FileSaveUtil::Save("save_world_1", R"({"player_pos_x":"1","player_pos_y":"2"})");
    FileSaveUtil::Save("save_onboarding_1", R"({"fc":3})");
    // An older file kept the hero's weapon apart. Weapon 17 is of a kind that is no more.
    FileSaveUtil::Save("save_weap_1",
                       R"({"max_sc":"2","e_main":"12","e_list":"{\"0\":15,\"1\":17,\"6\":12}",)"
                       R"("o_list":"{\"12\":{\"WeaponId\":1001},\"15\":{\"WeaponId\":1002},\"17\":{\"WeaponId\":5},\"18\":null}"})");
    SaveDataManager::Init();
    auto purse = SaveDataManager::GetData<SaveData_UserCurrency>();
    // Levels start at 1 and experience at 0, so 0, -5 and -2 are raised to these.
    EXPECT_EQ(purse->Level, 1);
    EXPECT_EQ(purse->ExpAcc, 0);
    EXPECT_EQ(purse->SmithyLevel, 1);
    // The file has no "max", so the default stays.
    EXPECT_EQ(purse->MaxCargo, 15);
    // Type -1 doesn't exist and is dropped, which leaves the entry for 10.
    EXPECT_EQ(purse->StackableItems.Count(), 1u);
    // The 4 from the cargo and the 30 that the older file kept under "lost" are put together.
    EXPECT_EQ(purse->StackableItemsCargo.Get(E_StackableItemType::Stackable_Gold), 34);
    // One coordinate is missing, so the other two aren't used either: he doesn't start at (1, 2,
    // 0).
    EXPECT_EQ(SaveDataManager::GetData<SaveData_World>()->PlayerPosition, Vector3::Zero);
    EXPECT_EQ(SaveDataManager::GetData<SaveData_World>()->CurrentStage, 1);
    EXPECT_EQ(SaveDataManager::GetData<SaveData_OnBoarding>()->TutoProgress, E_TutoProgress::None);
    // The file holds a bare 3 where the game writes numbers as strings. Both are read.
    EXPECT_EQ(SaveDataManager::GetData<SaveData_OnBoarding>()->OnboardingForceGachaCount, 3);

    auto weapons = SaveDataManager::GetData<SaveData_Weapon>();
    // The older file counts 2 slots without the one for the main weapon, which makes 3.
    EXPECT_EQ(weapons->UnlockedSlotCount, 3);
    // Of the four entries, 17 is of an unknown kind and 18 is null, so 12 and 15 remain.
    EXPECT_EQ(weapons->OwnList.Count(), 2u);
    EXPECT_EQ(weapons->Equip_List.Count(), 2u);
    // The main weapon takes slot 0 and the others move up by one: 15 goes from 0 to 1. 17 is gone,
    // and the second mention of 12, in slot 6, is dropped.
    EXPECT_EQ(weapons->Equip_List.Get(0), 12);
    EXPECT_EQ(weapons->Equip_List.Get(1), 15);
}

TEST_F(Saves, KeepAllWeaponsWhenTheTablesAreMissing) {
    FileSaveUtil::Save("save_weap_1", R"({"e_list":"{\"0\":12}","o_list":"{\"12\":{\"WeaponId\":1001}}"})");
    SaveDataManager::Init();
    // Without any rows every kind looks unknown. Dropping the weapons for that would empty the
    // player's whole stock because of a table that failed to load.
    EXPECT_EQ(SaveDataManager::GetData<SaveData_Weapon>()->OwnList.Count(), 1u);
    EXPECT_EQ(SaveDataManager::GetData<SaveData_Weapon>()->Equip_List.Get(0), 12);
}

// Reservations by frame, and the frames in which the file is written.
TEST_F(Saves, ComeInTheFrameThatWasAskedFor) {
    SaveDataManager::Init();
    auto account = SaveDataManager::GetData<SaveData_Account>();
    // The frame of the loop in which a save is asked for, and the number of frames it may wait.
    struct Reservation {
        int frame, wait;
    };
    // A save is due at frame + wait, and the earliest one pending wins: {0, 600} and {5, 1} give
    // one write at 6, and a second wait of 600 at frame 100 doesn't move the first from 600 to
    // 700. A wait of 0 or -7 counts as 1. After a write the count starts anew, so {2, 600} comes
    // at 602.
    struct {
        std::vector<Reservation> reservations;
        std::vector<int> writes;
    } cases[] = {
        {{{0, 1}, {0, 1}}, {1}},         {{{0, 600}, {5, 1}}, {6}},   {{{0, 1}, {0, 600}}, {1}},
        {{{0, 600}, {100, 600}}, {600}}, {{{0, 0}, {3, -7}}, {1, 4}}, {{{0, 1}, {1, 1}, {2, 600}}, {1, 2, 602}},
    };
    for (auto& [reservations, writes] : cases) {
        std::vector<int> written;
        int calls = 0;
        // Longer than the latest write at 602, so no reservation is left over for the next case.
        for (int frame = 0; frame < 700; ++frame) {
            for (auto& [at, wait] : reservations)
                if (at == frame) account->ReserveSave(wait, [&] { ++calls; });
            // With the file removed before the frame, its being there afterwards shows that this
            // frame wrote it.
            FileSaveUtil::Delete("save_account_1");
            RunFrame();
            if (FileSaveUtil::Exists("save_account_1")) written.push_back(frame + 1);
        }
        EXPECT_EQ(written, writes);
        // Writes are merged but callbacks aren't: two reservations for the same frame give one
        // write and two calls.
        EXPECT_EQ(calls, int(reservations.size()));
    }
}

// Each frame changes the purse, and each third one takes a coin out of it into a house. A crash after any frame costs none.
TEST_F(Saves, ACoinThatChangesHandsIsSavedInOneOfThem) {
    struct Payer : Component {
        void Update() override {
            auto purse = SaveDataManager::GetData<SaveData_UserCurrency>();
            ++purse->ExpAcc;
            // The purse asks in every frame and the house in every third, so they are reserved at
            // different times. If the purse were written without the house, the disk would hold 19
            // coins and no payment.
            purse->ReserveSave();
            // ExpAcc counts the frames here: 1 and 2 return, 3 pays.
            if (purse->ExpAcc % 3) return;
            --purse->Gold;
            auto houses = SaveDataManager::GetData<SaveData_Building>();
            bool isFirst;
            houses->LoadBuildingStatusBase(3, isFirst)->AddPaidValue(E_StackableItemType::Stackable_Gold, 1);
            houses->ReserveSave();
        }
    };
    SaveDataManager::Init();
    SaveDataManager::GetData<SaveData_UserCurrency>()->Gold = 20;
    SceneObject::Create("Payer")->AddComponent<Payer>();
    for (int frame = 0; frame < 30; ++frame) {
        RunFrame();
        if (!FileSaveUtil::Exists("save_currency_1")) continue; // the first one is under way
        // Separate objects that load from the disk see what a start after a crash in this frame
        // would see, while the running records stay as they are.
        SaveData_UserCurrency purse;
        SaveData_Building houses;
        purse.Load();
        houses.Load();
        bool isFirst;
        int64_t paid = houses.LoadBuildingStatusBase(3, isFirst)->PaidValues.Get(E_StackableItemType::Stackable_Gold);
        ASSERT_EQ(purse.Gold + paid, 20) << frame;
    }
    // Thirty frames pay up to ten coins, which leaves about 10 of the 20. Without this check the
    // test would also pass if nothing were ever paid.
    EXPECT_LT(SaveDataManager::GetData<SaveData_UserCurrency>()->Gold, 12);
}

TEST_F(Saves, AreWrittenWhenTheAppPausesOrQuits) {
    SaveDataManager::Init();
    RunFrame();
    // The plus turns each lambda into a plain function pointer, so that the list has one type. The
    // last one does nothing: there the Shutdown in Restart has to write the record by itself.
    for (auto notice : {+[] { Scene::Pause(true); }, +[] { Scene::Quit(); }, +[] {}}) {
        int64_t count = ++SaveDataManager::GetData<SaveData_Event>()->EventCountList[E_GlobalEventType::Kill][0];
        // Such a save may wait for a long time, and no frame runs after it, so the notice or the
        // shutdown has to bring it.
        SaveDataManager::GetData<SaveData_Event>()->ReserveLoosySave();
        notice();
        Restart();
        EXPECT_EQ(SaveDataManager::GetData<SaveData_Event>()->EventCountList[E_GlobalEventType::Kill][0], count);
    }
}

TEST_F(Saves, AreTriedAgainWhenTheDiskWasFull) {
    SaveDataManager::Init();
    auto purse = SaveDataManager::GetData<SaveData_UserCurrency>();
    // A directory with something in it blocks the place where the new file is created, so saving
    // the purse fails until it is removed.
    std::string inTheWay = _folder + "/" + EncodeToBase64("save_currency_1") + ".new/x";
    std::filesystem::create_directories(inTheWay);
    int saves = 0;
    purse->Gold = 5;
    purse->ReserveSave(1, [&] { ++saves; });
    for (int i = 0; i < 10; ++i) RunFrame();
    // Ten frames, but one error: a disk that stays full doesn't fill the log.
    EXPECT_EQ(Log::Count(LogLevel::Error), 1);
    // The callback means that the data is on disk, so a failed attempt mustn't call it.
    EXPECT_EQ(saves, 0);
    // The parent is the ".new" directory itself. Removing just "x" would leave the way blocked.
    std::filesystem::remove_all(std::filesystem::path(inTheWay).parent_path());
    purse->ReserveSave();
    RunFrame();
    // The callback of the failed attempt was kept and comes with the first write that succeeds,
    // once.
    EXPECT_EQ(saves, 1);
    Restart();
    EXPECT_EQ(SaveDataManager::GetData<SaveData_UserCurrency>()->Gold, 5);
}

TEST_F(Saves, NoneTakesItsPlaceWhileOneOfThemCannot) {
    SaveDataManager::Init();
    SaveDataManager::SaveAll();
    // Blocks the weapons alone. The purse could be written at any time.
    std::string inTheWay = _folder + "/" + EncodeToBase64("save_weap_1") + ".new/x";
    std::filesystem::create_directories(inTheWay);
    auto purse = SaveDataManager::GetData<SaveData_UserCurrency>();
    int saves = 0;
    purse->Gold = 5;
    purse->ReserveSave(1, [&] { ++saves; });
    // Due in the same frame as the purse, so the two form one group.
    SaveDataManager::GetData<SaveData_Weapon>()->ReserveSave();
    auto isPaid = [] { return TextOf<SaveData_UserCurrency>().find(R"("gold":"5")") != std::string::npos; };
    for (int i = 0; i < 3; ++i) {
        RunFrame();
        // From here on the purse asks without the weapons, and its own way is free. It still has
        // to wait, since what it was to be saved with hasn't reached the disk.
        purse->ReserveSave(); // now alone
    }
    EXPECT_FALSE(isPaid());
    EXPECT_EQ(saves, 0);
    std::filesystem::remove_all(std::filesystem::path(inTheWay).parent_path());
    // The last reservation in the loop is due in this frame, which now writes both.
    RunFrame();
    EXPECT_TRUE(isPaid());
    EXPECT_EQ(saves, 1);
}

TEST_F(Saves, ATornOneIsReadAsItWasBefore) {
    SaveDataManager::Init();
    // Two saves leave 6 in the file and 5 in the copy before it.
    for (int gold : {5, 6}) {
        SaveDataManager::GetData<SaveData_UserCurrency>()->Gold = gold;
        SaveDataManager::SaveAll();
    }
    // An empty file and one that isn't Base64, as an interrupted write may leave them.
    for (const char* torn : {"", "?"}) {
        Files::Write(EncodeToBase64("save_currency_1"), torn);
        Restart();
        EXPECT_EQ(SaveDataManager::GetData<SaveData_UserCurrency>()->Gold, 5);
    }
}

TEST_F(Saves, ABrokenOneIsKeptAndCostsNoOther) {
    SaveDataManager::Init();
    bool isFirst;
    // Gives another record something to lose.
    SaveDataManager::GetData<SaveData_Building>()->LoadBuildingStatusBase(3, isFirst)->AddPaidValue(E_StackableItemType::Stackable_Gold, 7);
    SaveDataManager::SaveAll();
    std::map<std::string, std::string> files;
    for (auto& name : Files::List()) files[name] = *Files::Read(name);
    ASSERT_EQ(files.size(), 15u);
    std::string purse = EncodeToBase64("save_currency_1");
    // Damage at three depths: no Base64 at all, Base64 around something that isn't JSON, and a
    // good record with a list inside that is cut short.
    for (std::string broken : {std::string("?"), EncodeToBase64("[gold"), EncodeToBase64(R"({"gold":"5","stack":"{\"10\":"})")}) {
        Files::Write(purse, broken);
        Restart();
        // Saved twice, to show that the broken text is still kept after more than the next save.
        SaveDataManager::SaveAll();
        SaveDataManager::SaveAll();
        EXPECT_EQ(Files::Read(purse + ".bad"), broken);
        // The damage of one record mustn't change a byte of any other.
        for (auto& [name, content] : files)
            if (name != purse) EXPECT_EQ(Files::Read(name), content) << name;
    }
    // The last text was broken in its "stack" alone, so the gold before it counts.
    EXPECT_EQ(SaveDataManager::GetData<SaveData_UserCurrency>()->Gold, 5); // what can be read is read
}

// A process that saves everything in every frame is killed at any moment: all files stay whole, and hold what was due.
TEST_F(Saves, SurviveKills) {
#if __has_feature(address_sanitizer)
    // The sanitizer slows each round down, so there are fewer of them.
    constexpr int Kills = 20;
#else
    constexpr int Kills = 200;
#endif
    // Shared memory that parent and child both see; an ordinary variable would be copied by fork.
    // It starts as zero, and volatile makes the waiting loop read it anew each time.
    auto* saved = static_cast<volatile int64_t*>(mmap(nullptr, 4096, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    for (int i = 0; i < Kills; ++i) {
        pid_t child = fork();
        if (child == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL); // ends with the test, however that ends
            SaveDataManager::Init();
            // Goes on from the last number, so a file left from an earlier round can't pass for a
            // new one.
            for (int64_t n = *saved + 1;; ++n) {
                SaveDataManager::GetData<SaveData_UserCurrency>()->Gold = n;
                SaveDataManager::GetData<SaveData_World>()->LastAppExitTick = n;
                SaveDataManager::GetData<SaveData_Shop>()->SetPityProgressCount(int32_t(n % 500), E_Rarity::Epic, 1);
                SaveDataManager::ReserveSaveAll(nullptr);
                RunFrame();
                *saved = n;
            }
        }
        // Waits for two more finished frames, so the child is well into its loop: from 10 on,
        // until it reports 12.
        for (int64_t before = *saved; *saved < before + 2;)
            std::this_thread::sleep_for(std::chrono::microseconds(100)); // a busy machine may take its time
        // Up to six milliseconds more let the kill fall anywhere within a frame, also between two
        // files.
        std::this_thread::sleep_for(std::chrono::microseconds(Random::Range(0, 6'000)));
        kill(child, SIGKILL);
        // Once the child has been waited for, nothing writes to the folder or to the counter any
        // more.
        waitpid(child, nullptr, 0);

        int64_t due = *saved;
        SaveDataManager::Init();
        int64_t gold = SaveDataManager::GetData<SaveData_UserCurrency>()->Gold;
        int64_t tick = SaveDataManager::GetData<SaveData_World>()->LastAppExitTick;
        // The child reports a number after its frame, so the files may be one ahead: 42 on disk
        // while 41 is reported. A lower number would be a lost save.
        EXPECT_TRUE(gold == due || gold == due + 1) << gold << " " << due;
        // Both were set in the same frame, so they must come from the same frame on disk too.
        EXPECT_EQ(tick, gold);
        SaveDataManager::Release();
        *saved = gold;
    }
    EXPECT_EQ(Log::Count(LogLevel::Error), 0);
    EXPECT_GT(*saved, 0);
}
