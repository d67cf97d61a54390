#include "Game/Guide/GoodsGuide.h"
#include "Engine/Navigation/NavMesh.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/Enemy.h"
#include "Game/Building/BuildingController.h"
#include "Game/Chest/ChestManager.h"
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/DivadaVadad/ShortCutObject.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Gacha/GachaManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/AbilityData.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Statics/SpecialUpgradeData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Types/GameScene.h"
#include "Game/Types/Hero.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/Weapon/WeaponForge.h"
#include "Game/Weapon/WeaponSlots.h"
#include <algorithm>
#include <set>

namespace Vantrel {

COMPONENT(GoodsGuide)

static constexpr float LookInterval = 0.5f, PieceDistance = 10, Reach = 3;

// ---- What is to be paid

using Price = std::vector<CurrencyInfo>;

static Price PriceOf(E_AbilityType ability) {
    if (!AbilityListElementInfo::Get(int(ability))) return {};
    auto* row = AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(ability, AbilityManager::GetAbilityLevel(ability));
    return AbilityManager::IsLockAbility(ability) ? PriceOf(row->LockCondType_Enum) : row->Costs(); // the one that unlocks it comes first
}
static Price PriceOfSpecialUpgrade() { // any of them will do; when all stand at the grade's end, the next grade comes first
    Price first;
    for (E_BonusOption option : SpecialUpgradeManager::GetEnableUpgradeTypes()) {
        auto* level = SpecialUpgradeManager::GetCurUpgradeLevelData(option);
        if (!level || SpecialUpgradeManager::IsGradeMaxLevel(option)) continue;
        if (CurrencyHelper::CanPay(level->Costs())) return {};
        if (first.empty()) first = level->Costs();
    }
    auto* grade = DataBase::Get<SpecialUpgradeGradeData>(SpecialUpgradeManager::CurGradeLevel());
    if (!first.empty() || !grade || SpecialUpgradeManager::CurGradeLevel() == SpecialUpgradeManager::MAX_SPECIAL_LEVEL) return first;
    return {{grade->CostType1(), grade->Cost1_Amount}, {grade->CostType2(), grade->Cost2_Amount}};
}
static Price PriceOf(const QuestData& quest) {
    using enum E_GlobalEventType;
    BuildingController* building = nullptr;
    E_StackableItemType type{};
    int64_t amount = 0;
    switch (quest.Condition_Type_Enum) {
    case Build_SpecificBuilding_LevelUp:
        building = WorldManager::Instance().GetBuildingController(quest.Condition_Param);
        return building ? building->BuildingObject()->GetUpgradeCostInfos(building->CurLevel()).value_or(Price{}) : Price{};
    case Upgrade: return quest.Condition_Param ? PriceOf(E_AbilityType(quest.Condition_Param)) : Price{};
    case UpgradeSpecialStat: return PriceOfSpecialUpgrade();
    case Weapon_Merge:
    case Weapon_BatchMerge:
        if (WeaponForge::IsMergeAble()) return {};
        [[fallthrough]]; // without three alike one draws first
    case Smithy_Gacha: return {{GachaManager::SmithyCostType(), GachaManager::SmithyCost()}};
    case Weapon_LevelUp:
    case Weapon_Level_Reached:
        if (OwnedWeapon weapon = WeaponSlots::GetEquipingMainWeaponStatus()) WeaponForge::GetRequireGold(weapon->Level, type, amount);
        return {{type, amount}};
    case UnlockWeaponSlot:
        SubWeaponUnlockCostData::GetSubWeaponSlot_PurchaseCost(WeaponSlots::UnlockedSlotCount(), type, amount);
        return {{type, amount}};
    case Chest_SlotOpen:
        if (auto* slot = DataBase::Get<ChestSlotUnlockCostData>(ChestManager::UnlockedSlotCount() + 1))
            return {{E_StackableItemType(slot->CostType), slot->CostAmount}};
        return {};
    default: return {};
    }
}

static CurrencyInfo FindMissing(const Price& price, bool doPocketsPay) {
    for (auto [type, amount] : price) {
        int64_t own = Purse::GetStackableItemAmount(type);
        if (doPocketsPay) own += CargoHold::GetStackableItemAmount_Cargo(type);
        if (own < amount) return {type, amount - own};
    }
    return {};
}
static CurrencyInfo FindMissing() { // for the main quest
    const QuestData* quest = DataBase::Get<QuestData>(QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID));
    if (!quest || QuestManager::IsAchievedQuest(QuestManager::MAIN_QUEST_GROUP_ID)) return {};
    if (quest->Condition_Type_Enum != E_GlobalEventType::Build_SpecificBuilding) return FindMissing(PriceOf(*quest), false);
    BuildingController* building = WorldManager::Instance().GetBuildingController(quest->Condition_Param);
    if (!building || building->BuildingState() != BuildingStateType::Purchasable) return {};
    Price rest;
    for (auto& [type, amount] : building->GetTotalPurchaseCost())
        rest.push_back({type, building->BuildingObject()->Core()->PurchasePlace->GetMissingAmount(type)});
    return FindMissing(rest, true);
}

// ---- Where that comes from

// The pieces of land that he can get to: on foot, and on from there by pads and ladders.
static std::set<int> FindLands() {
    auto at = [](const Vector3& place) { return NavMesh::PieceAt(place, Reach); };
    std::set<int> lands{at(Hero::Place())};
    for (size_t count = 0; count != lands.size();) {
        count = lands.size();
        for (Component* component : TypeOf<ShortCutObject>().living) {
            auto* pad = static_cast<ShortCutObject*>(component);
            if (pad->Exists() && pad->Zone()->IsActiveInHierarchy() && lands.contains(at(pad->StartPoint())))
                lands.insert(at(pad->EndPoint()));
        }
    }
    lands.erase(0);
    return lands;
}

template<class T> static std::vector<T*> FindInReach(const std::function<bool(const T&)>& fits) { // the nearest first
    std::set<int> lands = FindLands();
    std::vector<T*> found;
    for (Component* component : TypeOf<T>().living) {
        auto* thing = static_cast<T*>(component);
        SceneObject* object = component->GetObject();
        if (component->Exists() && object->IsActiveInHierarchy() && fits(*thing) &&
            lands.contains(NavMesh::PieceAt(object->Position(), Reach)))
            found.push_back(thing);
    }
    std::ranges::sort(found, {}, [hero = Hero::Place()](T* thing) { return (thing->GetObject()->Position() - hero).Flat().Length(); });
    return found;
}

static int64_t DropOf(const Enemy& foe, E_StackableItemType goods) { // of those whom he need not fear
    E_EnemyType type = foe.EnemyType();
    bool isSoul = goods >= E_StackableItemType::Stackable_SoulStone && goods <= E_StackableItemType::Stackable_SoulStone5; // great ones'
    if (!foe.IsAlive() || foe.IsHard() || (type != E_EnemyType::Normal && type != E_EnemyType::Fly && !isSoul)) return 0;
    int64_t amount = 0;
    for (auto& [kind, count] : foe.DropItemList())
        if (kind == goods) amount += count;
    return amount;
}
static SceneObject* FindSource(CurrencyInfo missing) {
    E_StackableItemType goods = missing.CostType;
    bool isCarried = CargoHold::GetStackableItemAmount_Cargo(goods) >= missing.Amount;
    if (isCarried || CargoHold::CheckCargoMaxed()) return WorldManager::Instance().TF_Home();

    Vector3 hero = Hero::Place();
    auto pieces = FindInReach<StackableItem>([&](const StackableItem& item) {
        return item.ItemType() == goods && item.Interactable() && (item.GetObject()->Position() - hero).Length() < PieceDistance;
    });
    if (!pieces.empty()) return pieces.front()->GetObject();
    auto work = FindInReach<HarvestableObject>([&](const HarvestableObject& thing) { // not to grass, which has coins, but no price's worth
        return thing.Goods() == goods && thing.InteractionType() != E_InteractionType::Mowing && !thing.IsHarvestComplete();
    });
    if (!work.empty()) return work.front()->GetObject();
    auto foes = FindInReach<Enemy>([&](const Enemy& foe) { return DropOf(foe, goods) > 0; });
    int64_t least = std::max<int64_t>(1, missing.Amount / 12); // the nearest of whom a few are enough, or of those who have most
    auto few = std::ranges::find_if(foes, [&](Enemy* foe) { return DropOf(*foe, goods) >= least; });
    if (few == foes.end()) few = std::ranges::max_element(foes, {}, [&](Enemy* foe) { return DropOf(*foe, goods); });
    return few == foes.end() ? nullptr : (*few)->GetObject();
}

// ---- The arrow

Routine GoodsGuide::Co_Watch() {
    co_await Until(&GameScene::IsReady);
    for (;; co_await Seconds(LookInterval)) {
        CurrencyInfo missing = FindMissing();
        _source = missing.Amount > 0 ? FindSource(missing) : nullptr;
        Update();
        OnBoardingManager::SetAreGoodsMissing(bool(_source));
        Show(bool(_source));
    }
}
void GoodsGuide::Update() { // foes walk
    if (_source) GetObject()->SetPosition(_source->Position());
}

} // namespace Vantrel
