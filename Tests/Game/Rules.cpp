/*
 * Gives a rules test a temporary folder, fixed time steps, a fixed random seed, the game's tables
 * and freshly started managers. SetUp prepares the folder and tables, then calls Begin; Restart
 * calls Begin again after EndRun, so the tables outlive a restart while the managers start anew
 * from the files.
 */
#include "Tests/Game/Rules.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Random.h"
#include "Engine/Platform/Files.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/Gacha/GachaManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/Statics/Parser.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include <filesystem>
#include <unistd.h>

using namespace Vantrel;

void Rules::SetUp() {
    _folder = (std::filesystem::temp_directory_path() / ("rules-" + std::to_string(getpid()))).string();
    ASSERT_TRUE(Files::SetFolder(_folder));
    Time::UseFixedFrames(1 / 60.f);
    Random::SetSeed(1);
    Helper::Init(std::make_unique<Parser>());
    Helper::Load({});
    PrepareStaticDatas();
    Begin();
}

void Rules::Begin() {
    // The records are loaded before the managers whose state is kept in them.
    SaveDataManager::Init();
    GlobalEventManager::Init();
    UserCurrencyManager::Init();
    GachaManager::Init();
    AbilityManager::Init();
    SpecialUpgradeManager::Init();
    OnBoardingManager::Init();
    QuestManager::Init();
    WeaponManager::Init();
    CostumeManager::Init();
    ChestManager::Init();
}

void Rules::Restart(const std::function<void()>& whileClosed) {
    EndRun();
    // Runs while no game is up, so files and tables can be changed here before Begin reads them.
    if (whileClosed) whileClosed();
    Begin();
}

void Rules::TearDown() {
    Shutdown();
    EXPECT_EQ(Object::LivingCount(), 0u);
    std::filesystem::remove_all(_folder);
}
