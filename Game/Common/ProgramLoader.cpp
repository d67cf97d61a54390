/*
 * Brings the game up and takes it down again by walking two tables of named steps. Init runs the
 * first table from top to bottom, Release the second, and one flag keeps Init from running through
 * twice and Release from running before Init is through. The steps return nothing; they leave
 * their results in the managers and in one joypad reference that two of them share. What a step
 * needs must therefore stand above it in its table.
 */
#include "Game/Common/ProgramLoader.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/MainPlayerHPBarView.h"
#include "Game/Battle/ObjectPool/BulletPoolManager.h"
#include "Game/Battle/ObjectPool/EffectPoolManager.h"
#include "Game/Battle/ObjectPool/EnemyPoolManager.h"
#include "Game/Battle/PanelJoypad.h"
#include "Game/Battle/Player.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/Cheat/CheatLoader.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Common/AccountManager.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/DmgFontManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Gacha/GachaManager.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/IngameRV/IngameRVManager.h"
#include "Game/IngameRV/InterstitialManager.h"
#include "Game/Minimap/MinimapManager.h"
#include "Game/Navigator/NavigatorManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/OnBoarding/OnboardingSequenceManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Quest/QuestViewManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/Skill/BattleSkillManager.h"
#include "Game/Skill/SkillAimingManager.h"
#include "Game/Statics/AbilityData.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/GachaData.h"
#include "Game/Statics/LevelData.h"
#include "Game/Statics/RewardGroupData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UI/UIGroupManager.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"

namespace Vantrel {

namespace {

// A plain function pointer lets the tables be constant at compile time. A lambda that captures
// nothing turns into such a pointer, and that is how a step passes arguments to what it calls.
struct Step {
    // A label for the reader; the loops below look only at run.
    const char* name;
    void (*run)(); // none: it stands here for what is still to be built
};

// It stands outside the table because the lambdas can capture nothing. It stays empty when the
// joystick layer is missing.
Ref<PanelJoypad> joypad; // from the step that makes it to the one that ties it to the hero

// Saves come first, then the data tables, then the pools and managers, with the player after
// those. UIGroupManager stands above the steps that ask it for a layer, Player and PlayerJoypad
// above BattleManager, which takes both, and SoundManager and SO_ConfigData above the music, whose
// clip the config holds. A new step goes below all that it uses.
constexpr Step initSteps[] = {
    {"SaveDataManager", SaveDataManager::Init},

    {"AbilityLevelUpCostInfo", AbilityLevelUpCostInfo::PrepareDatas},
    {"BalancingData_Currency", BalancingData_Currency::PrepareDatas},
    {"GachaRateData", GachaRateData::PrepareDatas},
    {"GachaForceData", GachaForceData::PrepareDatas},
    {"LevelUpData_Exp", LevelUpData_Exp::PrepareDatas},
    {"LevelUpData_Smithy", LevelUpData_Smithy::PrepareDatas},
    {"PlayerLevelData", PlayerLevelData::PrepareDatas},
    {"RewardGroupData", RewardGroupData::PrepareDatas},
    {"WeaponLevelDPSData", WeaponLevelDPSData::PrepareDatas},
    {"WeaponBonusOptionData", WeaponBonusOptionData::PrepareDatas},
    {"WeaponLevelUpBonusGroup", WeaponLevelUpBonusGroup::PrepareDatas},
    {"WeaponLevelUpGoldCostData", WeaponLevelUpGoldCostData::PrepareDatas},

    {"BulletPoolManager", BulletPoolManager::Init},
    {"EffectPoolManager", EffectPoolManager::Init},
    {"EnemyPoolManager", EnemyPoolManager::Init},
    {"StackableItemPoolManager", StackableItemPoolManager::Init},

    {"SO_ConfigData", SO_ConfigData::LoadData},
    {"TimeManager", TimeManager::Init},
    {"SoundManager", [] { SoundManager::Init(); }},
    {"CameraManager", CameraManager::Init},
    {"GachaManager", GachaManager::Init},
    {"GlobalEventManager", [] { GlobalEventManager::Init(); }},
    {"SkillAimingManager", SkillAimingManager::Init},
    {"BattleSkillManager", [] { BattleSkillManager::Init(); }},
    {"IngameRVManager", IngameRVManager::Init},
    {"UIGroupManager", UIGroupManager::Init},
    {"CacheResourceManager", CacheResourceManager::Init},
    {"DmgFontManager",
     [] {
         // Without the layer the damage fonts are still set up, with a null object, while the
         // joypad, the HP bar and the navigator are skipped in the same case.
         RectTransform* layer = UIGroupManager::Instance().GetLayerTransform(UILayerType::RTF_BattleEffect);
         DmgFontManager::Init(layer ? layer->GetObject() : nullptr);
     }},
    {"AbilityManager", [] { AbilityManager::Init(); }},
    {"SpecialUpgradeManager", SpecialUpgradeManager::Init},
    {"OnBoardingManager", [] { OnBoardingManager::Init(); }},
    {"OnboardingSequenceManager", OnboardingSequenceManager::Init},
    {"QuestManager", [] { QuestManager::Init(); }},
    {"QuestViewManager", QuestViewManager::Init},
    {"AccountManager", [] { AccountManager::Init(); }},
    {"UserCurrencyManager", [] { UserCurrencyManager::Init(); }},
    {"WeaponManager", [] { WeaponManager::Init(); }},
    {"ChestManager", [] { ChestManager::Init(); }},
    {"CostumeManager", [] { CostumeManager::Init(); }},
    {"WorldManager", WorldManager::Init},
    {"InterstitialManager", InterstitialManager::Init},
    {"ShopController", ShopController::Init},

    {"Player", [] { Player::LoadAndInstantiate(); }},
    {"PlayerJoypad",
     [] {
         // When this is skipped, BattleManager is still set up below, with an empty joypad.
         RectTransform* layer = UIGroupManager::Instance().GetLayerTransform(UILayerType::RTF_Joystick);
         if (layer) joypad = PlayerJoypad::LoadAndInstantiate(layer->GetObject());
     }},
    {"BattleManager", [] { BattleManager::Init(Player::Instance(), joypad.Get()); }},
    {"MainPlayerHPBarView",
     [] {
         // The bar is handed to BattleManager, so this step comes after that manager's set-up.
         RectTransform* layer = UIGroupManager::Instance().GetLayerTransform(UILayerType::RTF_LobbyMain);
         if (layer) BattleManager::RegistView_HPBarView(MainPlayerHPBarView::LoadAndInstantiate(layer->GetObject()));
     }},
    {"TotalPowerManager", TotalPowerManager::Init},
    {"NavigatorManager",
     [] {
         // The manager's whole set-up hangs on the layer here: without it NavigatorManager::Init
         // is not called, though its release step still runs.
         RectTransform* layer = UIGroupManager::Instance().GetLayerTransform(UILayerType::RTF_BattleTop);
         if (layer) NavigatorManager::Init(layer->GetObject());
     }},

    {"MinimapManager", MinimapManager::Init},
    {"ViewManager", ViewManager::Init},
    {"UIGroupManager.ForceRebuildLayoutImmediate", [] { UIGroupManager::Instance().ForceRebuildLayoutImmediate(); }},
    {"CheatLoader", Cheat::CheatLoader::Init},
    {"BGM", [] { SoundManager::PlayBGM(SO_ConfigData::Instance()->BGM.Get(), 0.8f); }},
};

// This order is its own, not the reverse of the set-up: SaveDataManager, the first to be set up,
// goes fifth here, and ViewManager stays until near the end. Nothing derives one table from the
// other, so a manager that has to be released needs an entry in both. The data tables and
// SO_ConfigData have none here.
constexpr Step releaseSteps[] = {
    {"ShopController", ShopController::Release},
    {"InterstitialManager", InterstitialManager::Release},
    {"NavigatorManager", NavigatorManager::Release},
    {"TotalPowerManager", TotalPowerManager::Release},
    {"SaveDataManager", SaveDataManager::Release},
    {"BulletPoolManager", BulletPoolManager::Release},
    {"EffectPoolManager", EffectPoolManager::Release},
    {"EnemyPoolManager", EnemyPoolManager::ReleasePool},
    {"StackableItemPoolManager", StackableItemPoolManager::Release},
    {"SoundManager", SoundManager::Release},
    {"CameraManager", CameraManager::Release},
    {"GachaManager", GachaManager::Release},
    {"GlobalEventManager", GlobalEventManager::Release},
    {"SkillAimingManager", SkillAimingManager::Release},
    {"DmgFontManager", DmgFontManager::Release},
    {"AbilityManager", AbilityManager::Release},
    {"SpecialUpgradeManager", SpecialUpgradeManager::Release},
    {"OnBoardingManager", OnBoardingManager::Release},
    {"OnboardingSequenceManager", OnboardingSequenceManager::Release},
    {"QuestManager", QuestManager::Release},
    {"QuestViewManager", QuestViewManager::Release},
    {"UserCurrencyManager", UserCurrencyManager::Release},
    {"WeaponManager", WeaponManager::Release},
    {"CostumeManager", CostumeManager::Release},
    {"ChestManager", ChestManager::Release},
    {"WorldManager", WorldManager::Release},
    {"BattleManager", BattleManager::Release},
    {"AccountManager", AccountManager::Release},
    {"MinimapManager", MinimapManager::Release},
    {"IngameRVManager", IngameRVManager::Release},
    {"UIGroupManager", UIGroupManager::Release},
    {"CacheResourceManager", CacheResourceManager::Release},
    {"ViewManager", ViewManager::Release},
    {"CheatLoader", Cheat::CheatLoader::Release},
};

} // namespace

void ProgramLoader::Init() {
    // A call after a finished set-up returns at once, so the steps do not run again.
    if (_isInit) return;
    // As run returns nothing, the walk cannot tell whether a step succeeded and goes on to the
    // next one.
    for (const Step& step : initSteps)
        if (step.run) step.run();
    // Set only after the last step: while the steps are still running, a call of Release does
    // nothing.
    _isInit = true;
}
void ProgramLoader::Release() {
    if (!_isInit) return;
    for (const Step& step : releaseSteps)
        if (step.run) step.run();
}

} // namespace Vantrel
