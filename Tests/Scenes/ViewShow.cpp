#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Launch.h"
#include "Engine/Text/Format.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/UpdateNotify/AppUpdateNotifyManager.h"
#include "Game/Ability/AbilityPopupView.h"
#include "Game/Battle/Player.h"
#include "Game/Chest/ChestManagementView.h"
#include "Game/Chest/ChestRewardListView.h"
#include "Game/Chest/ChestRewardView.h"
#include "Game/Common/DmgFontManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Costume/CostumeManagementView.h"
#include "Game/InAppShop/InAppShopView.h"
#include "Game/InAppShop/RewardResultView.h"
#include "Game/InAppShop/ShopGachaView.h"
#include "Game/InAppShop/ShopPurchaseConfirmView.h"
#include "Game/Gacha/WeaponGachaView.h"
#include "Game/Minimap/MinimapManager.h"
#include "Game/Minimap/MinimapView.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/MainQuestView.h"
#include "Game/Quest/QuestViewManager.h"
#include "Game/UI/CameraDebugView.h"
#include "Game/UI/DPSView.h"
#include "Game/UI/GiftChestView.h"
#include "Game/UI/InfoToastView.h"
#include "Game/UI/LocationNameToastView.h"
#include "Game/UI/LocationOpenFXView.h"
#include "Game/UI/OptionView.h"
#include "Game/UI/PlayerInfoPopupView.h"
#include "Game/UI/PlayerLowHPWarningView.h"
#include "Game/UI/SkillInfoToastView.h"
#include "Game/UI/YesNoPopupView.h"
#include "Game/UserCurrency/PlayerLevelPathView.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponDetailView.h"
#include "Game/Weapon/WeaponEquipmentView.h"
#include "Game/Weapon/WeaponManagementView.h"
#include "Game/Weapon/WeaponMergeView.h"
#include "Game/Weapon/WeaponRecycleView.h"

using namespace Vantrel;
using Quorvel::BuildTools::BuildSetting;

namespace {

struct Shown {
    const char* name;
    void (*show)();
    void (*hide)();
};
template<class T> void Hide() { ViewManager::HideView<T>(); }

OwnedWeapon Weapon() { // from a well filled bag
    static bool isFilled = false;
    if (std::exchange(isFilled, true)) return WeaponManager::OwnList_DPSSort()[3];
    UserCurrencyManager::SetGold(12300);
    UserCurrencyManager::SetGem(300);
    UserCurrencyManager::SetStackableItem(E_StackableItemType::Stackable_WeaponScroll_Normal, 480);
    for (int content = 1; content <= int(E_OpenContentsType::OpenWeaponBatchMerge); ++content)
        OnBoardingManager::TryOpenContents(E_OpenContentsType(content), true);
    WeaponManager::SetUnlockedSlotCount(4);
    for (int32_t id : {2005, 6004, 1004, 3003, 4003, 5003, 2003, 1002, 1002, 1002, 6002, 3002, 2002, 4001, 5001, 2001, 2001, 2001}) {
        auto weapon = WeaponManager::GetWeaponStatus(WeaponManager::AcquireWeapon(id));
        weapon->SetLevel(weapon->UniqueId * 7 % 20);
    }
    WeaponManager::EquipBestWeapons();
    return Weapon();
}

const Shown all[] = {
    {"MinimapView", MinimapManager::ShowMinimap, Hide<MinimapView>},
    {"InAppShopView", [] { ViewManager::ShowView<InAppShopView>(); }, Hide<InAppShopView>},
    {"ShopPurchaseConfirmView",
     [] {
         ProductViewData::Cost cost{1, E_ShopCostType::StackableItem, int(E_StackableItemType::Stackable_Crystal), 90};
         ViewManager::ShowView<ShopPurchaseConfirmView>(
             nullptr, {cost, std::vector{ItemFormFillInfo::CreateFillInfo_StackableItem(E_StackableItemType::Stackable_Gem, 300)}});
     },
     Hide<ShopPurchaseConfirmView>},
    {"ShopGachaView",
     [] {
         std::vector card{ItemFormFillInfo::CreateFillInfo_Weapon(-1, 2006, E_Rarity::Ancient, 0, true)};
         ViewManager::ShowView<ShopGachaView>(nullptr, {E_BoxType::Legendary, card, ProductViewData::Cost{}, 141, false});
     },
     Hide<ShopGachaView>},
    {"RewardResultView",
     [] {
         ViewManager::GetView<RewardResultView>()->Show({{0, 0, E_ShopRewardType::Weapon, 2006, 1},
                                                         {0, 0, E_ShopRewardType::StackableItem, 3, 1500},
                                                         {0, 0, E_ShopRewardType::StackableItem, 1, 3000}});
     },
     Hide<RewardResultView>},
    {"YesNoPopupView",
     [] {
         auto* view = ViewManager::GetView<YesNoPopupView>();
         view->SetTitle("NOTICE");
         view->SetDesc("The <color=#7EFF0B>EQUIPPED WEAPON</color> will be used as a Merge material. Do you want to proceed?");
         view->SetButtonText("CONFIRM", "CANCEL");
         ViewManager::ShowView<YesNoPopupView>();
     },
     Hide<YesNoPopupView>},
    {"MainQuestView", [] { QuestViewManager::ShowMainQuestClearPopup(1); }, Hide<MainQuestView>},
    {"WeaponManagementView", [] { Weapon(), ViewManager::ShowView<WeaponManagementView>(); }, Hide<WeaponManagementView>},
    {"WeaponDetailView", [] { WeaponManager::ShowDetailView(Weapon()->UniqueId, nullptr); }, Hide<WeaponDetailView>},
    {"WeaponMergeView", [] { Weapon(), ViewManager::ShowView<WeaponMergeView>(); }, Hide<WeaponMergeView>},
    {"WeaponRecycleView", [] { Weapon(), ViewManager::ShowView<WeaponRecycleView>(); }, Hide<WeaponRecycleView>},
    {"WeaponEquipmentView", [] { ViewManager::ShowView<WeaponEquipmentView>(nullptr, {Weapon()}); }, Hide<WeaponEquipmentView>},
    {"WeaponGachaView", [] { ViewManager::ShowView<WeaponGachaView>(nullptr, {3}); }, Hide<WeaponGachaView>},
    {"OptionView", [] { ViewManager::ShowView<OptionView>(); }, Hide<OptionView>},
    {"CostumeManagementView", [] { ViewManager::ShowView<CostumeManagementView>(); }, Hide<CostumeManagementView>},
    {"ChestManagementView",
     [] {
         ChestManager::AcquireChest(3);
         ViewManager::ShowView<ChestManagementView>(nullptr, {ChestManager::OwnChestList()});
     },
     Hide<ChestManagementView>},
    {"ChestRewardView", [] { ChestManager::GetChestReward(2); }, Hide<ChestRewardView>},
    {"ChestRewardListView", [] {}, Hide<ChestRewardListView>},
    {"AbilityPopupView", [] { ViewManager::ShowView<AbilityPopupView>(nullptr, {0}); }, Hide<AbilityPopupView>},
    {"SpecialUpgradePanel", [] { ViewManager::ShowView<AbilityPopupView>(nullptr, {1}); }, Hide<AbilityPopupView>},
    {"PlayerLevelPathView", [] { ViewManager::ShowView<PlayerLevelPathView>(); }, Hide<PlayerLevelPathView>},
    {"PlayerInfoPopupView", [] { ViewManager::ShowView<PlayerInfoPopupView>(); }, Hide<PlayerInfoPopupView>},
    {"GiftChestView", [] { ViewManager::ShowView<GiftChestView>(nullptr, {12}); }, Hide<GiftChestView>},
    {"LocationNameToastView", [] { ViewManager::GetView<LocationNameToastView>()->Show(3); }, [] {}},
    {"LocationOpenFXView", [] { ViewManager::GetView<LocationOpenFXView>()->Show(4); }, Hide<LocationOpenFXView>},
    {"InfoToastView", [] { ViewManager::ShowView<InfoToastView>(nullptr, {"Need More Materials!", Vector3(2.5f, -3, 0), 0.3f}); }, [] {}},
    {"SkillInfoToastView",
     [] { ViewManager::ShowView<SkillInfoToastView>(nullptr, {Vector3(-2.6f, -1, 0), SkillData::Get(SkillData::SK_IcyRoad)}); },
     Hide<SkillInfoToastView>},
    {"DmgFontManager",
     [] {
         Player* hero = Player::Instance();
         DmgFontManager::CreateDmgFont(hero, 342, false, false);
         DmgFontManager::CreateHealFont(hero, 24);
     },
     [] {}},
    {"CameraDebugView", [] { ViewManager::ShowView<CameraDebugView>(); }, Hide<CameraDebugView>},
    {"DPSView",
     [] {
         BuildSetting::singleton()._dev = true;
         ViewManager::ShowView<DPSView>();
         for (int i = 0; i < 20; ++i) DPSManager::RegistDamage(1234);
     },
     Hide<DPSView>},
    {"AppUpdateNotifyPopupView", [] { AppUpdateNotifyManager::ShowPopup({}); },
     [] { Scene::FindComponent<AppUpdateNotifyPopupView>()->Hide(); }},
    {"PlayerLowHPWarningView", [] { ViewManager::ShowView<PlayerLowHPWarningView>(); }, Hide<PlayerLowHPWarningView>},
};

} // namespace

// Starts the game and shows its views, one after another. The log tells the second at which each comes, for pictures of it:
//   ./play --headless --scene Views --seconds 60 --log info
class ViewShow : public Component {
public:
    void Start() override {
        Scene::Keep(GetObject());
        Scene::Load("Loading");
        StartRoutine(Co_Show());
    }

private:
    Routine Co_Show() {
        co_await Until(&Launch::IsPlayable);
        co_await Seconds(2);
        while (true)
            for (const Shown& view : all) {
                Log::Info(Format("{0:f1}: {1}", Time::UnscaledNow(), view.name));
                view.show();
                co_await Seconds(_seconds);
                view.hide();
            }
    }
    float _seconds = 2;
    FIELDS(ViewShow, void, _seconds)
};
COMPONENT(ViewShow)
