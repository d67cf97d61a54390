/*
 * Starts the game's managers by walking a fixed table of plain functions, one after the other,
 * within a single call. The interface layers come up in the first half, and later steps hang the
 * joypad, health bar and navigator on them. The hero is made before the battle that takes him, and
 * music starts last. One of the steps also leaves a watcher on the clock that warns the player
 * when saving fails.
 */
#include "Game/Start/ProgramLoader.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Time.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/DmgFontManager.h"
#include "Game/Battle/MainPlayerHPBarView.h"
#include "Game/Battle/ObjectPool/BulletPoolManager.h"
#include "Game/Battle/ObjectPool/EffectPoolManager.h"
#include "Game/Battle/ObjectPool/EnemyPoolManager.h"
#include "Game/Battle/PanelJoypad.h"
#include "Game/Battle/Player.h"
#include "Game/Battle/SkillAimingManager.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/Cheat/CheatLoader.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Common/AccountManager.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/CameraManager.h"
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
#include "Game/SaveData/SaveDataBase.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/Skill/BattleSkillManager.h"
#include "Game/Statics/Parser.h"
#include "Game/Types/GameScene.h"
#include "Game/UI/UIGroupManager.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"

namespace Vantrel {

namespace {

using Step = void (*)();

// Steps are plain function pointers, so their lambdas can't capture and the joypad has to wait
// here. Without a joystick layer it stays null, and BattleManager::Init receives that null.
Ref<PanelJoypad> joypad; // from the step that makes it to the one that ties it to the hero

// Else he would play for hours, and find nothing of it the next time.
void TellWhenNothingIsSaved() {
    // The pause between two warnings, on the clock of InterfaceNow: a toast at 1000 allows the
    // next one from 1180.
    constexpr double again = 180;
    static PerRun<double> next;
    // The pause is counted from a toast really shown. A failure before the scene is ready
    // therefore isn't used up, and is told as soon as it is.
    if (!SaveDataBase::IsFailing() || !GameScene::IsReady() || Time::InterfaceNow() < *next) return;
    SimpleToastMessage::Show("Your game can't be saved! Is the disk full?");
    *next = Time::InterfaceNow() + again;
}

// Add a step after everything it reads: the static data, the config, the layers from
// UIGroupManager, or Player::Instance(). SceneSelector calls the Init of SaveDataManager and
// AccountManager too, so these two have to bear a second call.
constexpr Step initSteps[] = {
    SaveDataManager::Init,
    PrepareStaticDatas,

    BulletPoolManager::Init,
    EffectPoolManager::Init,
    EnemyPoolManager::Init,
    StackableItemPoolManager::Init,

    SO_ConfigData::LoadData,
    TimeManager::Init,
    [] { TimeManager::OnTick.Add(&TellWhenNothingIsSaved); },
    [] { SoundManager::Init(); },
    CameraManager::Init,
    GachaManager::Init,
    [] { GlobalEventManager::Init(); },
    SkillAimingManager::Init,
    [] { BattleSkillManager::Init(); },
    IngameRVManager::Init,
    UIGroupManager::Init,
    CacheResourceManager::Init,
    [] {
        // Unlike the other layer steps, this one runs its Init even without a layer, and passes
        // null.
        RectTransform* layer = UIGroupManager::Instance().GetLayerTransform(UILayerType::RTF_BattleEffect);
        DmgFontManager::Init(layer ? layer->GetObject() : nullptr);
    },
    [] { AbilityManager::Init(); },
    SpecialUpgradeManager::Init,
    [] { OnBoardingManager::Init(); },
    OnboardingSequenceManager::Init,
    [] { QuestManager::Init(); },
    QuestViewManager::Init,
    [] { AccountManager::Init(); },
    [] { UserCurrencyManager::Init(); },
    [] { WeaponManager::Init(); },
    [] { ChestManager::Init(); },
    [] { CostumeManager::Init(); },
    WorldManager::Init,
    InterstitialManager::Init,
    ShopController::Init,

    [] { Player::LoadAndInstantiate(); },
    [] {
        RectTransform* layer = UIGroupManager::Instance().GetLayerTransform(UILayerType::RTF_Joystick);
        if (layer) joypad = PlayerJoypad::LoadAndInstantiate(layer->GetObject());
    },
    [] { BattleManager::Init(Player::Instance(), joypad.Get()); },
    [] {
        // Follows BattleManager::Init, with which the bar is registered. Without the layer there
        // is no bar.
        RectTransform* layer = UIGroupManager::Instance().GetLayerTransform(UILayerType::RTF_LobbyMain);
        if (layer) BattleManager::RegistView_HPBarView(MainPlayerHPBarView::LoadAndInstantiate(layer->GetObject()));
    },
    TotalPowerManager::Init,
    [] {
        if (RectTransform* layer = UIGroupManager::Instance().GetLayerTransform(UILayerType::RTF_BattleTop))
            NavigatorManager::Init(layer->GetObject());
    },

    MinimapManager::Init,
    ViewManager::Init,
    [] { UIGroupManager::Instance().ForceRebuildLayoutImmediate(); },
    Cheat::CheatLoader::Init,
    [] { SoundManager::PlayBGM(SO_ConfigData::Instance()->BGM.Get(), 0.8f); },
};

} // namespace

// A second call returns at once. The flag is set after the last step, so it stands for a complete
// start.
void ProgramLoader::Init() {
    if (_isInit) return;
    for (Step start : initSteps) start();
    _isInit = true;
}
// Does nothing unless Init ran to its end. The flag stays set, so the same loader doesn't start
// another run.
void ProgramLoader::Release() {
    if (_isInit) EndRun();
}

} // namespace Vantrel
