/*
 * Drives the real game from inside, so that its places and windows can be looked at without
 * playing up to them. Start checks the name that was asked for and starts the game; Co_Show then
 * waits until it can be played, fills the account through FillBag and opens entries of the table.
 * An entry pairs a function that opens something with one that closes it, and the small helpers
 * before the table build the arguments for them. The bag has to be filled before an entry opens,
 * because several entries pick an owned weapon by its place in the list.
 */
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Navigation/NavAgent.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Launch.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Land.h"
#include "Engine/Text/Format.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/UpdateNotify/AppUpdateNotifyManager.h"
#include "Game/Ability/AbilityPopupView.h"
#include "Game/Battle/DmgFontManager.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/Building/BuildingUpgradeView.h"
#include "Game/Cheat/CheatGroups.h"
#include "Game/Cheat/CheatLoader.h"
#include "Game/Chest/ChestManagementView.h"
#include "Game/Chest/ChestRewardListView.h"
#include "Game/Chest/ChestRewardView.h"
#include "Game/Common/ViewManager.h"
#include "Game/Costume/CostumeManagementView.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Gacha/GachaRateInfoView.h"
#include "Game/Gacha/SmithyUpgradePopup.h"
#include "Game/Gacha/WeaponGachaView.h"
#include "Game/InAppShop/GachaResultAcquireFXViews.h"
#include "Game/InAppShop/InAppShopView.h"
#include "Game/InAppShop/RewardResultView.h"
#include "Game/InAppShop/ShopGachaView.h"
#include "Game/InAppShop/ShopPurchaseConfirmView.h"
#include "Game/Minimap/MinimapManager.h"
#include "Game/Minimap/MinimapView.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/MainQuestView.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Quest/QuestPopupView.h"
#include "Game/Quest/QuestViewManager.h"
#include "Game/Start.h"
#include "Game/Statics/BuildingData.h"
#include "Game/UI/CameraDebugView.h"
#include "Game/UI/DPSView.h"
#include "Game/UI/GiftChestView.h"
#include "Game/UI/InfoToastView.h"
#include "Game/UI/LocationNameToastView.h"
#include "Game/UI/LocationOpenFXView.h"
#include "Game/UI/MergeRewardListView.h"
#include "Game/UI/OptionView.h"
#include "Game/UI/PlayerInfoPopupView.h"
#include "Game/UI/PlayerLowHPWarningView.h"
#include "Game/UI/SkillInfoToastView.h"
#include "Game/UI/YesNoPopupView.h"
#include "Game/UserCurrency/PlayerLevelPathView.h"
#include "Game/UserCurrency/PlayerLevelUpRewardView.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponAcquireView.h"
#include "Game/Weapon/WeaponDetailView.h"
#include "Game/Weapon/WeaponDowngradeView.h"
#include "Game/Weapon/WeaponEquipmentView.h"
#include "Game/Weapon/WeaponManagementView.h"
#include "Game/Weapon/WeaponManager.h"
#include "Game/Weapon/WeaponMergeFXView.h"
#include "Game/Weapon/WeaponMergeView.h"
#include "Game/Weapon/WeaponRecycleView.h"
#include <algorithm>

using namespace Vantrel;
using Quorvel::BuildTools::BuildSetting;
using enum E_StackableItemType;

namespace {

// One stop of the tour. Both actions are plain function pointers, so a lambda in the table must
// not capture anything, and the name only points at its text, which therefore has to be a literal
// or something else that lasts.
struct Shown {
    std::string_view name;
    void (*show)();
    void (*hide)();
};
// Gives each view type a closing function without parameters, so that its address fits
// Shown::hide.
template<class T> void Hide() { ViewManager::HideView<T>(); }

// The fourth weapon in the order that OwnList_DPSSort gives. At least four must be owned; FillBag
// acquires 18 before an entry calls this.
OwnedWeapon Weapon() { return WeaponManager::OwnList_DPSSort()[3]; }

// Runs once, before the first entry. The order inside matters: claims come before the level, and
// slots, weapons and their levels come before the equipping.
void FillBag() { // and home, of a player who came far
    Cheat::CheatQuestGroup::ClearQuestsUpTo(20);
    // A row can be without a controller in the world; such a building is passed over.
    for (const BuildingData* row : BuildingData::GetAllData())
        if (auto* building = WorldManager::Instance().GetBuildingController(row->id))
            building->CheatChangeState(BuildingStateType::Installed);
    // The 27 belongs to the level set right after: levels 1 to 27 are marked as claimed first, so
    // none is left to offer its reward when the level jumps. Change both numbers together.
    for (int level = 1; level <= 27; ++level) UserCurrencyManager::SaveClaimReward(level); // else their window comes in between
    UserCurrencyManager::ForceSetLevel_AndFillExpAcc(27);
    UserCurrencyManager::SetGold(12300);
    UserCurrencyManager::SetGem(300);
    UserCurrencyManager::SetCrystal(145);
    // Only the first entry spells out std::pair. It fixes the element type of the list, and the
    // bare braces after it are converted to that type.
    for (auto [type, amount] : {std::pair{Stackable_WeaponScroll_Normal, 480},
                                {Stackable_Wood, 86},
                                {Stackable_Rock, 31},
                                {Stackable_SoulStone, 14},
                                {Stackable_SoulStone2, 5},
                                {Stackable_Key_T1, 2}})
        UserCurrencyManager::SetStackableItem(type, amount);
    // Walks the enum by number, from 1 up to and including OpenWeaponBatchMerge. A content
    // numbered above that is not opened here, so the end has to move if one is added behind it.
    for (int content = 1; content <= int(E_OpenContentsType::OpenWeaponBatchMerge); ++content)
        OnBoardingManager::TryOpenContents(E_OpenContentsType(content), true);
    // Set before EquipBestWeapons runs below, so that it chooses with four slots already open.
    WeaponManager::SetUnlockedSlotCount(4);
    // One weapon is acquired per number, and a repeated number gives a further copy: 1002 and 2001
    // come three times each, so the bag holds duplicates too.
    for (int32_t id : {2005, 6004, 1004, 3003, 4003, 5003, 2003, 1002, 1002, 1002, 6002, 3002, 2002, 4001, 5001, 2001, 2001, 2001}) {
        auto weapon = WeaponManager::GetWeaponStatus(WeaponManager::AcquireWeapon(id));
        // Spreads the levels over 0 to 19 without chance, so equal ids give equal levels in each
        // run. Id 5 gets 35 % 20 = 15 and id 6 gets 42 % 20 = 2. As 7 and 20 share no factor,
        // twenty ids in a row get twenty different levels.
        weapon->SetLevel(weapon->UniqueId * 7 % 20);
    }
    // Comes last, because a weapon acquired or levelled later would have no part in the choice.
    WeaponManager::EquipBestWeapons();
}

// Takes a place on the map, whose y is the z of the world, and reads the height from the land:
// {-12, -68} becomes x -12, z -68. The agent is off while the position is written, so that it does
// not steer the hero during the jump, and starts again from the new place. The player and a
// LandRenderer must already be in the scene.
void Travel(Vector2 place) { // to where foes are
    SceneObject* hero = Player::Instance()->GetObject();
    auto* agent = hero->GetComponent<NavAgent>();
    agent->SetEnabled(false);
    hero->SetPosition({place.x, Scene::FindComponent<LandRenderer>()->GetLand()->Height(place), place.y});
    agent->SetEnabled(true);
}

// The building views take a number, while the code names buildings by key; this looks the number
// up. The key must have a row in the data.
int32_t Building(const char* key) { return DataBase::Get<BuildingData>(key)->id; }
// The view is opened first and then moved to the tab, so the shop is already showing when the move
// begins.
void ShowShop(E_ShopTabCategory tab) {
    ViewManager::ShowView<InAppShopView>();
    ViewManager::GetView<InAppShopView>()->LerpToTabCategory(tab);
}
// Cards with fixed amounts for the views that list rewards. The amounts are independent of what
// FillBag sets: 12400 gold here, 12300 there.
std::vector<ItemFormFillInfo> Goods() {
    std::vector<ItemFormFillInfo> cards;
    for (auto [type, amount] :
         {std::pair{Stackable_Gold, 12400}, {Stackable_Gem, 75}, {Stackable_WeaponScroll_Normal, 30}, {Stackable_Wood, 18}})
        cards.push_back(ItemFormFillInfo::CreateFillInfo_StackableItem(type, amount));
    return cards;
}
// Cards for the first weapons of the sorted list, at most count of them. With fewer owned, the
// result is just shorter; with the 18 from FillBag, Weapons(10) gives ten.
std::vector<ItemFormFillInfo> Weapons(size_t count) {
    std::vector<ItemFormFillInfo> cards;
    for (auto& weapon : WeaponManager::OwnList_DPSSort())
        if (cards.size() < count)
            cards.push_back(ItemFormFillInfo::CreateFillInfo_Weapon(weapon->UniqueId, weapon->WeaponId, weapon->Rarity, 0, true));
    return cards;
}

// The order here is the order of the tour, and the name is both what the log prints and what can
// be asked for after "Views:". Names are compared exactly, the first match wins, and a match here
// goes before a component type of the same name. An empty show opens nothing and lets the time
// pass, as for the lobby; an empty hide leaves the hero where he is or a toast to itself.
const Shown all[] = {
    {"Lobby", [] {}, [] {}},
    {"Honey Meadow", [] { Travel({-12, -68}); }, [] {}},
    {"Lantern Marsh", [] { Travel({-54, -65}); }, [] {}},
    {"Block Ruins", [] { Travel({-71, -4}); }, [] {}},
    {"Sugar Peaks", [] { Travel({-23, 45}); }, [] {}},
    {"Dusk Orchard", [] { Travel({77, 88}); }, [] {}},
    {"Ember Kiln", [] { Travel({85, -14}); }, [] {}},
    {"The bonfire", [] { Travel({0, -3.4f}); }, [] {}},
    {"MinimapView", MinimapManager::ShowMinimap, Hide<MinimapView>},
    {"InAppShopView", [] { ViewManager::ShowView<InAppShopView>(); }, Hide<InAppShopView>},
    {"Shop, weapons", [] { ShowShop(E_ShopTabCategory::Chest); }, Hide<InAppShopView>},
    {"Shop, gems", [] { ShowShop(E_ShopTabCategory::Gem); }, Hide<InAppShopView>},
    {"Shop, exchange", [] { ShowShop(E_ShopTabCategory::Exchange); }, Hide<InAppShopView>},
    {"GachaRateInfoView",
     [] { ViewManager::ShowView<GachaRateInfoView>(nullptr, {E_RateSourceType::RewardGroupData, 1, std::string("Hero Chest")}); },
     Hide<GachaRateInfoView>},
    {"ShopPurchaseConfirmView",
     [] {
         // The price is in crystals, and 90 of them lie within the 145 that FillBag sets.
         ProductViewData::Cost cost{1, E_ShopCostType::StackableItem, int(E_StackableItemType::Stackable_Crystal), 90};
         ViewManager::ShowView<ShopPurchaseConfirmView>(
             nullptr, {cost, std::vector{ItemFormFillInfo::CreateFillInfo_StackableItem(E_StackableItemType::Stackable_Gem, 300)}});
     },
     Hide<ShopPurchaseConfirmView>},
    {"ShopGachaView",
     [] {
         // Weapon 2006 is not among those that FillBag acquires, so the card gets -1 where
         // Weapons() passes the UniqueId of an owned one.
         std::vector card{ItemFormFillInfo::CreateFillInfo_Weapon(-1, 2006, E_Rarity::Ancient, 0, true)};
         ViewManager::ShowView<ShopGachaView>(nullptr, {E_BoxType::Legendary, card, ProductViewData::Cost{}, 141, false});
     },
     Hide<ShopGachaView>},
    {"RewardResultView",
     [] {
         // This view is filled through its own Show, which takes the rewards as a list. The
         // stackable items are bare numbers here, 3 and 1, so they do not follow along if the enum
         // is renumbered.
         ViewManager::GetView<RewardResultView>()->Show({{0, 0, E_ShopRewardType::Weapon, 2006, 1},
                                                         {0, 0, E_ShopRewardType::StackableItem, 3, 1500},
                                                         {0, 0, E_ShopRewardType::StackableItem, 1, 3000}});
     },
     Hide<RewardResultView>},
    {"YesNoPopupView",
     [] {
         // GetView hands out the view before it is shown, so the texts are in place when it opens.
         auto* view = ViewManager::GetView<YesNoPopupView>();
         view->SetTitle("NOTICE");
         view->SetDesc("The <color=#7EFF0B>EQUIPPED WEAPON</color> will be used as a Merge material. Do you want to proceed?");
         view->SetButtonText("CONFIRM", "CANCEL");
         ViewManager::ShowView<YesNoPopupView>();
     },
     Hide<YesNoPopupView>},
    {"QuestPopupView",
     [] { ViewManager::ShowView<QuestPopupView>(nullptr, {QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID)}); },
     Hide<QuestPopupView>},
    {"MainQuestView", [] { QuestViewManager::ShowMainQuestClearPopup(1); }, Hide<MainQuestView>},
    {"WeaponManagementView", [] { ViewManager::ShowView<WeaponManagementView>(); }, Hide<WeaponManagementView>},
    {"WeaponDetailView", [] { WeaponManager::ShowDetailView(Weapon()->UniqueId, nullptr); }, Hide<WeaponDetailView>},
    {"WeaponMergeView", [] { ViewManager::ShowView<WeaponMergeView>(); }, Hide<WeaponMergeView>},
    {"WeaponMergeFXView", [] { ViewManager::ShowView<WeaponMergeFXView>(nullptr, {1002, -1, std::vector<ItemFormFillInfo>()}); },
     Hide<WeaponMergeFXView>},
    {"MergeRewardListView", [] { ViewManager::ShowView<MergeRewardListView>(nullptr, {std::vector{Weapon()->UniqueId}, Goods()}); },
     Hide<MergeRewardListView>},
    {"RewardListView", [] { ViewManager::ShowView<RewardListView>(nullptr, {"Material Refunded", Goods()}); }, Hide<RewardListView>},
    {"WeaponDowngradeView", [] { ViewManager::ShowView<WeaponDowngradeView>(nullptr, {Weapon()}); }, Hide<WeaponDowngradeView>},
    {"WeaponGachaSellPopup", [] { ViewManager::ShowView<WeaponGachaSellPopup>(); }, Hide<WeaponGachaSellPopup>},
    {"WeaponAcquireView", [] { ViewManager::ShowView<WeaponAcquireView>(nullptr, {2006, Vector3(), Vector2()}); }, Hide<WeaponAcquireView>},
    {"Gacha10ResultAcquireFXView", [] { ViewManager::ShowView<Gacha10ResultAcquireFXView>(nullptr, {Weapons(10)}); },
     Hide<Gacha10ResultAcquireFXView>},
    {"WeaponRecycleView", [] { ViewManager::ShowView<WeaponRecycleView>(); }, Hide<WeaponRecycleView>},
    {"WeaponEquipmentView", [] { ViewManager::ShowView<WeaponEquipmentView>(nullptr, {Weapon()}); }, Hide<WeaponEquipmentView>},
    {"WeaponGachaView", [] { ViewManager::ShowView<WeaponGachaView>(nullptr, {3}); }, Hide<WeaponGachaView>},
    {"SmithyUpgradePopup", [] { ViewManager::ShowView<SmithyUpgradePopup>(nullptr, {Building(BuildingData::Smithy)}); },
     Hide<SmithyUpgradePopup>},
    {"BuildingUpgradeView", [] { ViewManager::ShowView<BuildingUpgradeView>(nullptr, {Building(BuildingData::Lumbermill)}); },
     Hide<BuildingUpgradeView>},
    {"OptionView", [] { ViewManager::ShowView<OptionView>(); }, Hide<OptionView>},
    {"CostumeManagementView", [] { ViewManager::ShowView<CostumeManagementView>(); }, Hide<CostumeManagementView>},
    {"ChestManagementView",
     [] {
         // Acquired before the list is read for the view. This happens each time the entry opens,
         // so every round of the tour asks for another chest.
         ChestManager::AcquireChest(3);
         ViewManager::ShowView<ChestManagementView>(nullptr, {ChestManager::OwnChestList()});
     },
     Hide<ChestManagementView>},
    {"ChestRewardView", [] { ChestManager::GetChestReward(2); }, Hide<ChestRewardView>},
    {"ChestRewardListView", [] {}, Hide<ChestRewardListView>},
    {"AbilityPopupView", [] { ViewManager::ShowView<AbilityPopupView>(nullptr, {0}); }, Hide<AbilityPopupView>},
    {"SpecialUpgradePanel", [] { ViewManager::ShowView<AbilityPopupView>(nullptr, {1}); }, Hide<AbilityPopupView>},
    {"PlayerLevelUpRewardView", [] { ViewManager::GetView<PlayerLevelUpRewardView>()->OnShow(30); },
     [] { ViewManager::GetView<PlayerLevelUpRewardView>()->GetObject()->SetActive(false); }},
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
         // Stays on for the rest of the run, since the closing function does not set it back.
         BuildSetting::singleton()._dev = true;
         ViewManager::ShowView<DPSView>();
         // Registered after the view is opened, to give it something to count: 20 times 1234 makes
         // 24680.
         for (int i = 0; i < 20; ++i) DPSManager::RegistDamage(1234);
     },
     Hide<DPSView>},
    {"AppUpdateNotifyPopupView", [] { AppUpdateNotifyManager::ShowPopup({}); },
     [] { Scene::FindComponent<AppUpdateNotifyPopupView>()->Hide(); }},
    {"CheatManager", [] { Cheat::CheatManager::Instance().Show(); }, [] { Cheat::CheatManager::Instance().Hide(); }},
    {"PlayerLowHPWarningView", [] { ViewManager::ShowView<PlayerLowHPWarningView>(); }, Hide<PlayerLowHPWarningView>},
};

} // namespace

// Starts the game and shows its views, one after another. The log tells the second at which each comes, for pictures of it:
//   ./play --headless --scene Views --seconds 60 --log info
// Or one of them, open from second 2 on. A view that the list lacks is shown without arguments:
//   ./play --headless --scene Views:OptionView --shot option.png@4
class ViewShow : public Component {
public:
    // An empty name means the whole tour. Otherwise the name must be in the table or be a
    // component type, and this is checked before the game starts, so that a misspelt name ends the
    // run at once. Co_Show relies on this check.
    void Start() override {
        std::string name = Launch::ScenePart();
        if (!name.empty() && std::ranges::find(all, name, &Shown::name) == std::end(all) && !ComponentType::Find(name)) {
            Log::Error(Format("There is no view {0}.", name));
            // Set before Quit, so that a script which starts the program can tell a wrong name
            // from a normal end.
            Device::ExitCode = 2;
            return Device::Quit();
        }
        // The game brings in its own scene, and this object has to outlast the change because
        // Co_Show runs on it.
        Scene::Keep(GetObject());
        Vector2 screen = Screen::Size();
        // Only screens more than twice as high as wide count. At 390 x 844, 844 is above 780, and
        // the area is set from {0, 34} and {390, 764}; at 390 x 780 nothing is set.
        if (screen.y > screen.x * 2) Screen::SetSafeArea({0, 34}, screen - Vector2(0, 80)); // long ones have a notch
        Vantrel::StartGame(Launch::ScenePart().empty() ? "" : "DivadaVadad"); // without the intro
        StartRoutine(Co_Show());
    }

private:
    // A single view comes sooner than the tour: 0.5 + 1 = 1.5 seconds after the game can be
    // played, against 2 + 5 = 7 for the first entry of the table.
    Routine Co_Show() {
        // FillBag reaches for the managers and the world, so it must not run while the game is
        // still loading.
        co_await Until(&Launch::IsPlayable);
        std::string name = Launch::ScenePart();
        co_await Seconds(name.empty() ? 2 : 0.5f);
        FillBag();
        // Leaves time between filling the bag and the first view for what the new level, buildings
        // and weapons set off.
        co_await Seconds(name.empty() ? 5 : 1);
        if (!name.empty()) {
            Log::Info("{0:f1}: {1}", Time::UnscaledNow(), name);
            auto* view = std::ranges::find(all, name, &Shown::name);
            // The table is an array, so the search gives a plain pointer, and its end means not
            // found. The other branch may dereference the found type because Start has already
            // quit on a name that is neither.
            if (view != std::end(all))
                view->show();
            else
                ViewManager::ShowView(*ComponentType::Find(name));
            // Ends without calling hide, so the view stays open until the run is over.
            co_return;
        }
        // Goes round without end, so the run has to be stopped from outside, as with --seconds.
        // MinimapView, the ninth entry, comes about 7 + 8 * 2 = 23 seconds after the game can be
        // played.
        while (true)
            for (const Shown& view : all) {
                // Logged just before the view opens, in unscaled time, so the seconds stay true
                // even if a view slows or stops the game's clock.
                Log::Info("{0:f1}: {1}", Time::UnscaledNow(), view.name);
                view.show();
                co_await Seconds(_seconds);
                // Closed before the next entry opens, so that views do not pile up on each other.
                view.hide();
            }
    }
    // How long each entry of the tour stays open, in seconds. A view asked for by name does not
    // use it.
    float _seconds = 2;
    FIELDS(ViewShow, void, _seconds)
};
COMPONENT(ViewShow)
