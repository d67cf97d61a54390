/*
 * Spends what the player has gathered, through the game's own menus. The tables and managers are
 * asked first what is possible and worth its price, then a window is opened, its buttons are
 * tapped and the windows are closed again. Spend sets the order: what the current quest wants
 * built is put aside first, presents and draws come before the weapons are merged and raised, and
 * later steps get what the earlier ones leave. FreeGold ties the steps together, since it leaves
 * out what is being saved.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Text/Format.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Ability/SpecialListElement.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Costume/CostumeForm.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Gacha/GachaManager.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/AbilityData.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/CostumeData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Game/Weapon/WeaponMergeForms.h"
#include "Playthrough/Diary.h"
#include "Playthrough/FreePlayer.h"
#include "Playthrough/Hand.h"

using namespace Vantrel;
using enum E_OpenContentsType;

static bool IsOpen(E_OpenContentsType door) { return OnBoardingManager::IsOpenedType(door); }

// Falls below zero while he saves for more than he has: 500 gold with 800 set aside gives -300.
// Train relies on that to see how much is still missing.
int64_t FreePlayer::FreeGold() const {
    int64_t gold = UserCurrencyManager::Gold();
    for (auto& cost : _saving)
        if (cost.CostType == E_StackableItemType::Stackable_Gold) gold -= cost.Amount;
    return gold;
}

using Ability = E_AbilityType;
// What a step of each is worth, with Hp as 1. Prices are divided by it, so 1100 gold for Power
// counts as 1000. Train changes entries by their place, 1, 2 and 7, so the order must stay.
static constexpr std::pair<E_AbilityType, double> abilities[] = {{Ability::Power, 1.1},
                                                                 {Ability::Hp, 1},
                                                                 {Ability::Cargo, 0.1},
                                                                 {Ability::MoveSpeed, 0.4},
                                                                 {Ability::Crit_Rate, 0.8},
                                                                 {Ability::AttackSpeed, 0.65},
                                                                 {Ability::Crit_Damage, 0.8},
                                                                 {Ability::HPRegen, 0.4},
                                                                 {Ability::DoubleAttack_Rate, 0.5},
                                                                 {Ability::TripleAttack_Rate, 0.7}};

void FreePlayer::Spend() {
    Diary::Doing("shops");
    _spentAt = Defeats();
    const QuestData* quest = QuestManager::CurrentQuest();
    // Arm asks for this later: a weapon step that the quest wants need not be a bargain.
    _isWeaponAsked = quest && (quest->Condition_Type_Enum == E_GlobalEventType::Weapon_LevelUp ||
                               quest->Condition_Type_Enum == E_GlobalEventType::Weapon_Level_Reached);
    // Set before anything is bought, since FreeGold and Draw leave alone what is in _saving.
    if (quest && quest->Condition_Type_Enum == E_GlobalEventType::Build_SpecificBuilding)
        _saving = UnpaidPrice(*Building(quest->Condition_Param)); // he may have come home before he looked at it
    VisitShop();                                                  // its presents are to be spent
    Draw();
    Merge();
    Arm();
    Train();
    ImproveSmithy();
    TrainSpecial();
    BuyHat();
}

// ---- Weapons

void FreePlayer::Draw() {
    if (!IsOpen(OpenBuildingSmithy)) return;
    int64_t keep = 0; // for a slot that waits
    // The next slot counts only if it costs gems and can be bought now. Its index equals the
    // number of slots already open, as they count from 0.
    if (auto* slot = SubWeaponUnlockCostData::Get(WeaponManager::UnlockedSlotCount());
        slot && slot->RequireType_Enum == E_StackableItemType::Stackable_Gem &&
        WeaponManager::IsPurchasableSlot(WeaponManager::UnlockedSlotCount()))
        keep = slot->RequireCost;
    for (auto& cost : _saving)
        if (cost.CostType == E_StackableItemType::Stackable_Gem) keep += cost.Amount;
    // Draws as long as the price is there on top of what is kept: with 300 kept and a price of 100
    // he stops below 400. Forty draws are the limit for one visit.
    for (int i = 0; i < 40 && Own(GachaManager::SmithyCostType()) >= keep + GachaManager::SmithyCost(); ++i) {
        if (!Hand::Tap("LobbySideMenuButtons", "Gacha/BTN_Click")) return;
        for (int wait = 0; wait < 40; ++wait) {
            Hand::Wait(0.1);
            auto* menu = Hand::Screen("LobbySideMenuButtons");
            if (!menu || !menu->GetComponent<LobbySideMenuButtons>()->IsPlayingGachaFx()) break;
        }
        while (TapOn()) {
        }
    }
    TapThrough();
}

void FreePlayer::Merge() {
    for (int i = 0; i < 12 && IsOpen(OpenWeaponMerge) && WeaponManager::IsMergeAble(); ++i) {
        if (!Open("Weapon", "WeaponManagementView") || !Hand::Tap("WeaponManagementView", "BTN_Merge")) break;
        Hand::Wait(0.4);
        SceneObject* view = Hand::Screen("WeaponMergeView");
        // Where the batch button can't be tapped, three of a kind are chosen by hand. The first
        // has to be among the mergeable ones and sets kind, and the others must have the same id.
        if (!Hand::Tap(Hand::Find(view, "BTN_Batch"))) {
            auto mergeable = WeaponManager::GetMergeTargetWeapons_DPSSorted();
            int32_t kind = 0;
            // Each try taps one form at most and then looks through the list afresh. Six tries for
            // three weapons leave room for three that find nothing.
            for (int chosen = 0, tries = 0; chosen < 3 && tries < 6; ++tries)
                for (Component* component : std::vector(TypeOf<WeaponMergeForm>().living)) {
                    auto* form = static_cast<WeaponMergeForm*>(component);
                    if (!form->Exists() || !form->GetObject()->IsActiveInHierarchy() || !form->Status() || form->IsSelect()) continue;
                    int32_t id = form->Status()->WeaponId;
                    if (kind ? id != kind : !mergeable.Contains(id)) continue;
                    if (!Hand::Tap(Hand::Find(form->GetObject(), "BTN_Click"))) continue;
                    kind = id;
                    ++chosen;
                    Hand::Wait(0.3); // the list is sorted anew
                    break;
                }
            if (!Hand::Tap(Hand::Find(view, "BTN_Merge_On"))) {
                Diary::Note("can't merge, though there are three");
                break;
            }
        }
        Hand::Wait(0.5);
        TapThrough();
    }
    while (CloseWindow()) {
    }
}

// How much he pays for a step that is worth as much as one of Health. A soul that is missing is noted.
static double UsualPrice(int32_t& soul, bool hadShortTrip) {
    // If no ability can be raised this stays at 1e18, and Arm then finds any weapon step within
    // the free gold worth it.
    double best = 1e18;
    for (auto [ability, value] : abilities) {
        auto* row = AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(ability, AbilityManager::GetAbilityLevel(ability));
        if (!row || row->IsMaxLevel() || AbilityManager::IsLockAbility(ability)) continue;
        // Gold alone won't raise it, so its price doesn't count. Of several missing kinds the last
        // one stays in soul.
        if (row->Cost2_Amount > 0 && Own(E_StackableItemType(row->Cost2_Type)) < row->Cost2_Amount) {
            soul = int32_t(row->Cost2_Type);
            continue;
        }
        best = std::min(best, double(row->Cost1_Amount) / (ability == Ability::Cargo && hadShortTrip ? 5 : value));
    }
    return best;
}

// The next step's price for the equipped weapon of the highest or the lowest level, leaving out
// those at their rarity's limit. Gold comes first and scrolls second. It is empty if no weapon can
// go further, as a level of 0 stands for none chosen.
FreePlayer::Price FreePlayer::WeaponPrice(bool ofBest) {
    int32_t chosen = 0;
    for (auto& [slot, id] : WeaponManager::EquipWeaponList())
        if (auto weapon = WeaponManager::GetWeaponStatus(id); weapon &&
                                                              weapon->Level < BalancingData_Rarity::Get(weapon->Rarity)->MaxLevel &&
                                                              (!chosen || (ofBest ? weapon->Level > chosen : weapon->Level < chosen)))
            chosen = weapon->Level;
    if (!chosen) return {};
    Price price(2);
    int32_t scrolls;
    WeaponManager::GetRequireGold(chosen, price[0].CostType, price[0].Amount);
    WeaponManager::GetRequireScroll(chosen, price[1].CostType, scrolls);
    price[1].Amount = scrolls;
    return price;
}

void FreePlayer::Arm() {
    if (!IsOpen(OpenWeaponInventory)) return;
    _soul = 0;
    double usual = UsualPrice(_soul, HadShortTrip());
    int32_t next = WeaponManager::UnlockedSlotCount();
    auto* slot = SubWeaponUnlockCostData::Get(next);
    bool canBuySlot = slot && WeaponManager::IsPurchasableSlot(next) && Own(slot->RequireType_Enum) >= slot->RequireCost;
    auto price = [](const OwnedWeapon& weapon) {
        E_StackableItemType kind;
        int64_t gold;
        WeaponManager::GetRequireGold(weapon->Level, kind, gold);
        return gold;
    };
    // The weapon competes with the abilities for the same gold. If the usual price is 1000 and he
    // can pay that, a weapon step must cost less than 400. If he can't, any step within the free
    // gold will do. A quest that asks for it lifts this limit, but not the one of free gold.
    auto isWorthIt = [&](const OwnedWeapon& weapon) {
        return weapon && IsOpen(OpenWeaponLevelUp) && WeaponManager::CheckEnableUpgradeWeapon(weapon->Rarity, weapon->Level) &&
               price(weapon) <= FreeGold() && (_isWeaponAsked || usual > double(FreeGold()) || double(price(weapon)) < 0.4 * usual);
    };
    bool canRaise = false;
    for (int32_t i = 0; i < next; ++i) canRaise |= isWorthIt(WeaponManager::GetWeaponStatusAtSlotIndex(i));
    if (!canBuySlot && !canRaise && !WeaponManager::IsRecommend_EquipOptimized()) return;

    if (!Open("Weapon", "WeaponManagementView")) return;
    SceneObject* view = Hand::Screen("WeaponManagementView");
    // The slot comes first, so that the best weapons can go into it and the loop below, which
    // counts the slots anew, can raise what it holds.
    if (canBuySlot && Hand::Tap(Hand::Find(view, Format("Slot{0}/BTN_Purchase", next)))) Hand::Wait(0.4);
    if (WeaponManager::IsRecommend_EquipOptimized() && Hand::Tap(Hand::Find(view, "BTN_EquipBest"))) Hand::Wait(0.4);
    for (int32_t i = 0; i < WeaponManager::UnlockedSlotCount(); ++i) {
        if (!isWorthIt(WeaponManager::GetWeaponStatusAtSlotIndex(i)) || !Hand::Tap(Hand::Find(view, Format("Slot{0}/BTN_Equip", i))))
            continue;
        // isWorthIt is asked again before each tap, because a new level changes both the price and
        // the free gold.
        Hand::Wait(0.3);
        while (isWorthIt(WeaponManager::GetWeaponStatusAtSlotIndex(i)) && Hand::Tap("WeaponDetailView", "BTN_Upgrade")) Hand::Wait(0.05);
        Hand::Tap("WeaponDetailView", "BTN_Close");
        Hand::Wait(0.3);
    }
    while (CloseWindow()) {
    }
}

void FreePlayer::ImproveSmithy() {
    SceneObject* button = Hand::Find(Hand::Screen("LobbySideMenuButtons"), "UpgradeSmithy");
    int32_t smithy = DataBase::Require<BuildingData>(BuildingData::Smithy)->id;
    auto* controller = WorldManager::Instance().GetBuildingController(smithy);
    auto price = controller->BuildingObject()->GetUpgradeCostInfos(controller->CurLevel());
    if (!button || !price || !CurrencyHelper::CanPay(*price)) return;
    for (auto [kind, amount] : *price)
        if (kind == E_StackableItemType::Stackable_Gold && amount > FreeGold()) return;
    if (!Hand::Tap(button)) return;
    Hand::Wait(0.4);
    Hand::Tap("SmithyUpgradePopup", "BTN_LevelUp");
    Hand::Wait(1.5);
    while (CloseWindow()) {
    }
}

// ---- The hero himself

void FreePlayer::Train() {
    using enum E_AbilityType;
    if (!IsOpen(OpenAbility)) return;
    auto worth = std::to_array(abilities);
    worth[2].second = HadShortTrip() ? 5 : 0.1;
    // After he was weak, Hp counts twice as much: 2000 gold for it compares like 1000 before.
    // HPRegen rises from 0.4 to 1.
    if (_wasWeak) worth[1].second = 2, worth[7].second = 1;
    const QuestData* quest = QuestManager::CurrentQuest();
    auto asked = quest && quest->Condition_Type_Enum == E_GlobalEventType::Upgrade ? E_AbilityType(quest->Condition_Param) : None;
    int32_t wanted = asked == None ? 0 : AbilityManager::GetAbilityLevel(asked) + 1;
    // A locked ability is exchanged for the one that its row names, with the level that one must
    // reach, so choose works on the lock first.
    if (asked != None && AbilityManager::IsLockAbility(asked)) { // what it waits for comes first
        auto* row = AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(asked, AbilityManager::GetAbilityLevel(asked));
        asked = row->LockCondType_Enum;
        wanted = row->LockCondLevel;
    }
    auto choose = [&] {
        // What the quest asks for goes before any comparison, and FreeGold isn't asked for it. If
        // it can't be bought yet the answer is None, so no other ability eats up the gold for it.
        if (asked != None && AbilityManager::GetAbilityLevel(asked) < wanted) return AbilityManager::IsPurchasable(asked) ? asked : None;
        E_AbilityType best = None;
        double bestPrice = 1e18;
        for (auto [ability, value] : worth) {
            if (!AbilityManager::IsPurchasable(ability)) continue;
            int64_t gold =
                AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(ability, AbilityManager::GetAbilityLevel(ability))->Cost1_Amount;
            // Larger pockets pay for themselves while he saves
            bool isFree =
                ability == Cargo && HadShortTrip() && gold <= UserCurrencyManager::Gold() && FreeGold() < 0 && -FreeGold() > 2 * gold;
            // Cargo may break into the savings if the gap is more than twice its price. With 100
            // gold and 400 set aside 300 are missing, so a step for 90 is allowed, as 300 > 180.
            if ((gold > FreeGold() && !isFree) || double(gold) / value >= bestPrice) continue;
            bestPrice = double(gold) / value;
            best = ability;
        }
        return best;
    };
    if (choose() == None || !Open("Ability", "AbilityPopupView")) return;
    SceneObject* view = Hand::Screen("AbilityPopupView");
    if (SceneObject* tab = Hand::Find(view, "BTN_TabAbility")) Hand::Tap(tab), Hand::Wait(0.2);
    // Prices, levels and gold change with each step, so the choice is made anew, up to 60 times.
    for (int i = 0; i < 60; ++i) {
        E_AbilityType ability = choose();
        if (ability == None) break;
        SceneObject* button = Hand::Find(view, "List/" + ToText(ability) + "/BTN_LevelUp");
        int32_t level = AbilityManager::GetAbilityLevel(ability);
        if (!Hand::ScrollTo(button, Hand::Find(view, "List"))) break;
        Hand::Tap(button);
        // The level tells whether the tap worked. Without this check the same choice would come
        // back until the sixty rounds were over.
        if (AbilityManager::GetAbilityLevel(ability) == level) {
            Diary::Note("can't raise " + ToText(ability));
            break;
        }
    }
    while (CloseWindow()) {
    }
}

FreePlayer::Price FreePlayer::SpecialPrice() {
    Price cheapest;
    bool hasCheapest = false; // souls for it
    for (E_BonusOption option : SpecialUpgradeManager::GetEnableUpgradeTypes()) {
        auto* row = SpecialUpgradeManager::GetCurUpgradeLevelData(option);
        if (!row || SpecialUpgradeManager::IsGradeMaxLevel(option)) continue;
        bool hasSoul = row->Cost2_Amount <= 0 || Own(E_StackableItemType(row->Cost2_Type)) >= row->Cost2_Amount;
        // A row with its souls at hand beats one without, whatever the gold: 900 with souls wins
        // over 500 without. Among equals the lower gold price wins.
        if (cheapest.empty() || hasSoul > hasCheapest || (hasSoul == hasCheapest && row->Cost1_Amount < cheapest[0].Amount)) {
            cheapest = row->Costs();
            hasCheapest = hasSoul;
        }
    }
    auto* grade = DataBase::Get<SpecialUpgradeGradeData>(SpecialUpgradeManager::CurGradeLevel());
    // The price of the grade counts only when no row is left to raise.
    if (cheapest.empty() && grade) cheapest = {{grade->CostType1(), grade->Cost1_Amount}, {grade->CostType2(), grade->Cost2_Amount}};
    return cheapest;
}
void FreePlayer::TrainSpecial() {
    Price price = SpecialPrice();
    if (!IsOpen(OpenBuildingSpecialUpgrade) || !CurrencyHelper::CanPay(price) || price.empty() || price[0].Amount > FreeGold()) return;
    if (!Open("Ability", "AbilityPopupView") || !Hand::Tap("AbilityPopupView", "BTN_TabSpecial")) return;
    Hand::Wait(0.4);
    SceneObject* view = Hand::Screen("AbilityPopupView");
    // Goes over the rows until a whole round has raised none. Only a level that really grew asks
    // for another round, so a button that doesn't answer can't keep him here.
    for (bool isAny = true; isAny;) {
        isAny = false;
        for (Component* component : std::vector(TypeOf<SpecialListElement>().living)) {
            if (!component->Exists() || !component->GetObject()->IsActiveInHierarchy()) continue;
            auto* row = static_cast<SpecialListElement*>(component);
            auto* data = SpecialUpgradeManager::GetCurUpgradeLevelData(row->BonusOption());
            int32_t level = SpecialUpgradeManager::GetStatLevel(row->BonusOption());
            if (!data || SpecialUpgradeManager::IsGradeMaxLevel(row->BonusOption()) || !CurrencyHelper::CanPay(data->Costs())) continue;
            SceneObject* button = Hand::Find(row->GetObject(), "BTN_LevelUp");
            if (!Hand::ScrollTo(button, Hand::Find(view, "SpecialUpgradePanel"))) continue;
            Hand::Tap(button);
            isAny |= SpecialUpgradeManager::GetStatLevel(row->BonusOption()) > level;
        }
    }
    if (SpecialUpgradeManager::CanUpgradeGrade() && Hand::Tap(Hand::Find(view, "SpecialUpgradePanel/BTN_Upgrade"))) Hand::Wait(4);
    while (CloseWindow()) {
    }
}

void FreePlayer::BuyHat() {
    if (!IsOpen(OpenCostume)) return;
    auto* worn = CostumeManager::GetEquippingCostumeData();
    const CostumeData* best = nullptr;
    // Only a rarer hat than the worn one is of interest, or any if he wears none. Of equally rare
    // ones the first in the table is kept.
    for (auto* hat : CostumeData::GetAllData())
        if (hat->Cost_Type_Enum == E_StackableItemType::Stackable_Gold && (!worn || hat->Rarity > worn->Rarity) &&
            hat->Cost_Amount <= FreeGold())
            if (!best || hat->Rarity > best->Rarity) best = hat;
    if (!best || !Open("Costume", "CostumeManagementView")) return;
    SceneObject* view = Hand::Screen("CostumeManagementView");
    for (CostumeForm* card : Living<CostumeForm>())
        if (card->GetObject()->IsActiveInHierarchy() && card->Data() == best) {
            SceneObject* button = Hand::Find(card->GetObject(), "BTN_Purchase");
            auto* list = view->GetComponentInChildren<ScrollRect>();
            if (!Hand::ScrollTo(button, list ? list->GetObject() : view) || !Hand::Tap(button)) Diary::Note("can't buy " + best->Name);
            break;
        }
    Hand::Wait(0.5);
    while (CloseWindow()) {
    }
}

// ---- The shop: only what is free, and boxes for the keys that he has

void FreePlayer::VisitShop() {
    if (!IsOpen(OpenInAppShop) || Diary::Played() < _nextShop || !ShopController::Instance().HasRedDotProduct()) return;
    // Set before the window is opened, so a visit that fails also waits its 600.
    _nextShop = Diary::Played() + 600;
    if (!Open("Shop", "InAppShopView")) return;
    Hand::Wait(0.6);
    // View, list and button are looked up again each round, as a purchase may change what is
    // shown. Twenty rounds are the limit.
    for (int i = 0; i < 20; ++i) {
        SceneObject* view = Hand::Screen("InAppShopView");
        auto* list = view ? view->GetComponentInChildren<ScrollRect>() : nullptr;
        if (!list) break;
        SceneObject* button = nullptr;
        for (auto& [id, product] : ShopController::Instance().ProductView()) {
            auto cost = product.FirstPurchableCost();
            bool isKey = cost.IsStackable() && ShopHelper::IsKey(cost._costParam) && cost.HasEnoughStackable();
            // What is neither free nor paid with keys that he has enough of is passed over, so
            // nothing else is spent here.
            if (!cost.Is(E_ExternalCurrency::Free) && !isKey) continue;
            for (CostInfoBehavior* info : Living<CostInfoBehavior>())
                if (info->GetObject()->IsActiveInHierarchy() && info->_productID == id && info->_costID == cost._id)
                    button = info->GetObject();
        }
        if (!button) break;
        if (!Hand::ScrollTo(button, list->GetObject()) || !Hand::Tap(button)) {
            Diary::Note("can't tap " + button->Name() + " of " + button->Parent()->Name() + " in the shop");
            break;
        }
        Hand::Wait(0.6);
        TapThrough();
    }
    while (CloseWindow()) {
    }
    Hand::Wait(1); // until the menu is back
}
