/*
 * Times the saving and loading of a large saved game. The fixture's SetUp() loads the static
 * tables, opens the save data and fills it with weapons, event counts, buildings and spawners;
 * TearDown() releases the data and deletes the folder. The library runs both around each call of a
 * benchmark, not around each iteration, so the iterations of one call share the same data.
 */
#include "Engine/Platform/Files.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Building.h"
#include "Game/SaveData/SaveData_EnemySpawner.h"
#include "Game/SaveData/SaveData_Event.h"
#include "Game/SaveData/SaveData_Weapon.h"
#include "Game/SaveData/SaveData_World.h"
#include "Game/Statics/EnemySpawnGroupData.h"
#include "Game/Statics/Parser.h"
#include "Game/Types/QuestTypes.h"
#include <benchmark/benchmark.h>
#include <filesystem>

using namespace Vantrel;

// A player far into the game: hundreds of weapons, counters for every enemy, all spawners. A save of everything should stay under 5 ms.
class SavedGame : public benchmark::Fixture {
public:
    void SetUp(benchmark::State&) override {
        // Comes first, so that everything below reads and writes in a folder of its own and never
        // in a real saved game.
        Files::SetFolder(_folder);
        Helper::Init(std::make_unique<Parser>());
        // The tables have to be there before the buildings and spawners below are made from them.
        Helper::Load({});
        PrepareStaticDatas();
        SaveDataManager::Init();
        auto weapons = SaveDataManager::GetData<SaveData_Weapon>();
        for (int i = 0; i < 300; ++i) {
            int32_t id = weapons->GetUniqueId();
            std::vector<BonusOption> options(3, {E_BonusOption::HpMult, 0.05f});
            weapons->OwnList[id] = std::make_shared<WeaponStatus>(id, 1001, 5, E_Rarity::Rare, 0.1f, 0, false, false, false, options);
        }
        auto& events = SaveDataManager::GetData<SaveData_Event>()->EventCountList;
        // Twenty counters for each member of the enum, so the list grows with the enum.
        for (auto& member : InfoOfEnum<E_GlobalEventType>().members)
            for (int param = 0; param < 20; ++param) events[E_GlobalEventType(member.number)][param] = 1000 * param;
        bool isFirst;
        for (int id = 1; id <= 11; ++id) SaveDataManager::GetData<SaveData_Building>()->LoadBuildingStatusBase(id, isFirst);
        auto spawners = SaveDataManager::GetData<SaveData_EnemySpawner>();
        for (auto& key : DataBase::GetKeys<EnemySpawnGroupData>())
            spawners->TryGenerateSpawnerStatus(spawners->GenerateUniqueId(1), key, 5);
    }
    void TearDown(benchmark::State&) override {
        // Released before the folder goes, so that the data is closed while its files still exist.
        SaveDataManager::Release();
        std::filesystem::remove_all(_folder);
    }

private:
    std::string _folder = (std::filesystem::temp_directory_path() / "saves-benchmark").string();
};

BENCHMARK_F(SavedGame, SaveAll)(benchmark::State& state) {
    for (auto _ : state) SaveDataManager::SaveAll();
}
BENCHMARK_F(SavedGame, SaveTheWorld)(benchmark::State& state) { // once a second
    for (auto _ : state) SaveDataManager::GetData<SaveData_World>()->Save();
}
BENCHMARK_F(SavedGame, LoadAll)(benchmark::State& state) {
    // Writes the files once, so that each Init() below has a full game to read. The Release()
    // before it is part of the measured time.
    SaveDataManager::SaveAll();
    for (auto _ : state) {
        SaveDataManager::Release();
        SaveDataManager::Init();
    }
}
