/*
 * Checks that a start which can't make sense of part of a save still hands that part on when it
 * saves. StartWithout does this for a table row: one run without it that saves, then one with the
 * row back that saves again. Saved joins the text of six records, so two of its results are equal
 * just when nothing in them was lost or changed.
 */
#include "Framework/Core/FileSaveUtil.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Weapon.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/CostumeData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Game/Rules.h"

using namespace Vantrel;

// One start doesn't know what another one has saved: a table that lacks a row, a lower limit, an older version of the game.
class UnknownSaves : public Rules {
protected:
    static constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID;
    static constexpr const char* records[] = {"save_weap_1",  "save_chest_1",    "save_costume_1",
                                              "save_quest_1", "save_currency_1", "save_bld_1"};

    static std::string Saved() {
        std::string all;
        for (auto* record : records) all += FileSaveUtil::Load(record) + "\n";
        return all;
    }
    template<class Row> void StartWithout(int32_t id, const std::function<void()>& meanwhile = {}) {
        // The row is taken out of the index and later put back by the same pointer, so the object
        // itself has to outlive its absence.
        auto& table = *DataBase::Table<Row>().byId;
        auto* row = table.Get(id);
        // The table changes while no manager is running, so none of them holds on to a row that it
        // looked up before.
        Restart([&] { table.Remove(id); });
        QuestManager::GoOn();
        if (meanwhile) meanwhile();
        // This is the save that could lose things: it is written by a run that doesn't know the
        // row.
        SaveDataManager::SaveAll();
        Restart([&] { table[id] = row; });
        QuestManager::GoOn();
        SaveDataManager::SaveAll();
    }
};

TEST_F(UnknownSaves, ARowThatIsBackFindsAllAsItWas) {
    Purse::SetGold(100'000);
    for (int32_t weapon : {2002, 1001, 2002, 5002}) WeaponManager::AcquireWeapon(weapon);
    WeaponManager::GetWeaponStatus(1)->SetLevel(9);
    WeaponManager::EquipMainWeapon(1);
    // The second slot is opened after the first chest, so that the second one finds room.
    for (int32_t chest : {1, 2}) ChestManager::AcquireChest(chest), ChestManager::SetUnlockedSlotCount(2);
    CostumeManager::PurchaseCostume(3);
    QuestManager::GoOn();
    while (QuestManager::GetCurrentQuestId(Main) < 12) QuestManager::Cheat_CompleteQuestsOnce(Main);
    // The text to compare with has been through a load and a save as well, like those that follow.
    Restart();
    QuestManager::GoOn();
    SaveDataManager::SaveAll();
    std::string before = Saved();

    StartWithout<WeaponData>(2002, [] {
        // Of the four weapons, the two of kind 2002 are out of sight, the main weapon 1 among
        // them.
        EXPECT_EQ(WeaponManager::OwnList().Count(), 2u);
        EXPECT_FALSE(WeaponManager::IsEquipped(1));
    });
    EXPECT_EQ(Saved(), before);
    StartWithout<ChestData>(1, [] { EXPECT_FALSE(ChestManager::IsFullSlot()); });
    EXPECT_EQ(Saved(), before);
    StartWithout<CostumeData>(3, [] { EXPECT_EQ(CostumeManager::EquipingCostumeID(), 1); });
    EXPECT_EQ(Saved(), before);
    // The story goes on at 13 for the time being, and has to be back at 12 with the row.
    StartWithout<QuestData>(12, [] { EXPECT_EQ(QuestManager::GetCurrentQuestId(Main), 13); });
    EXPECT_EQ(Saved(), before);

    auto* limit = const_cast<BalancingData_Rarity*>(BalancingData_Rarity::Get(WeaponManager::GetWeaponStatus(1)->Rarity));
    // Below the level 9 that weapon 1 was given. The run shows 5, but the file must bring back the
    // 9 once the old limit holds again.
    int32_t highest = std::exchange(limit->MaxLevel, 5);
    Restart();
    EXPECT_EQ(WeaponManager::GetWeaponStatus(1)->Level, 5);
    SaveDataManager::SaveAll();
    Restart([&] { limit->MaxLevel = highest; });
    SaveDataManager::SaveAll();
    EXPECT_EQ(Saved(), before);
    NewErrors();
}

// What comes meanwhile takes nobody's place, and a chest waits until there is a slot for it.
TEST_F(UnknownSaves, WhatIsUnknownStandsInNobodysWay) {
    WeaponManager::AcquireWeapon(2002);
    ChestManager::AcquireChest(2);
    StartWithout<WeaponData>(2002, [] { WeaponManager::EquipMainWeapon(WeaponManager::AcquireWeapon(1001)); });
    // Had the new weapon been given the number of the hidden one, just one of them would be left.
    EXPECT_EQ(WeaponManager::OwnList().Count(), 2u);
    StartWithout<ChestData>(2, [] { EXPECT_TRUE(ChestManager::AcquireChest(1)); });
    // Chest 1 took the slot meanwhile, so chest 2 is back in the save but has no place yet.
    EXPECT_FALSE(ChestManager::GetChestStatus_ByChestId(2));
    ChestManager::ForceRevealAllChest();
    // Taking the reward empties the slot, and the next start can put chest 2 there.
    ChestManager::TryGetReward_RevealedChest_AtSlot(0);
    Restart();
    EXPECT_TRUE(ChestManager::GetChestStatus_ByChestId(2));
    NewErrors();
}

TEST_F(UnknownSaves, AnOlderGameKeepsWhatANewerOneAdded) {
    WeaponManager::AcquireWeapon(1001);
    SaveDataManager::SaveAll();
    std::string newer = FileSaveUtil::Load("save_weap_1");
    // Puts one unknown key into the weapon and one into the record around it, as they are stored
    // at different depths.
    for (auto& [before, added] : {std::pair{R"(\"UniqueId\")", R"(\"Charm\":7,)"}, {R"("nai")", R"("pets":"[1,2]",)"}})
        newer.insert(newer.find(before), added);
    Restart([&] { FileSaveUtil::Save("save_weap_1", newer); });
    // Changes the record, so that the new text can't simply be the old file left as it was.
    WeaponManager::AcquireWeapon(2002);
    SaveDataManager::SaveAll();
    std::string text = FileSaveUtil::Load("save_weap_1");
    EXPECT_NE(text.find(R"(\"Charm\":7)"), std::string::npos);
    EXPECT_NE(text.find(R"("pets":"[1,2]")"), std::string::npos);
}

// The story goes on, whatever number a damaged file holds.
TEST_F(UnknownSaves, AnUnknownQuestEndsNoStory) {
    QuestManager::GoOn();
    while (QuestManager::GetCurrentQuestId(Main) < 7) QuestManager::Cheat_CompleteQuestsOnce(Main);
    SaveDataManager::SaveAll();
    std::string text = FileSaveUtil::Load("save_quest_1"), right = R"(\"QuestId\":7)";
    for (int number : {-1, 0, 500}) {
        std::string wrong = text;
        // Spoils the number of the current quest and leaves the rest of the record right. Each
        // round starts from the good text.
        wrong.replace(wrong.find(right), right.size(), R"(\"QuestId\":)" + std::to_string(number));
        Restart([&] { FileSaveUtil::Save("save_quest_1", wrong); });
        QuestManager::GoOn();
        EXPECT_EQ(QuestManager::GetCurrentQuestId(Main), 7) << number;
    }
}
