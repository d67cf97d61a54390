/*
 * Decides what he does next and brings him there. PlayOn runs Act, which takes the first thing
 * that applies, from taps and claims over loot and the way home down to the quest, and is then
 * asked again, so that each choice starts from the present state of the game. Quests end in
 * hunting, gathering, building or carrying; prices go through Afford, which leaves them in
 * _saving, where they steer later hunts. Walking here goes through StepTo, and _avoided keeps him
 * from things that failed until their time is up.
 */
#include "Playthrough/FreePlayer.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Navigation/NavWay.h"
#include "Engine/Rendering/Land.h"
#include "Engine/Text/Format.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Building/BuildingController.h"
#include "Game/Chest/ChestManager.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/DivadaVadad/GiftChest.h"
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/DivadaVadad/LandWatch.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/Quest/NPC.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/AbilityData.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Playthrough/Diary.h"
#include "Playthrough/Hand.h"
#include <set>

using namespace Vantrel;
using enum E_StackableItemType;

static constexpr int32_t Errands = 2; // Miss Thimble's quests
// Given to Hunt in place of a foe's id, for any elite.
static constexpr int32_t AnyElite = -1;

static int64_t Carried(E_StackableItemType kind) { return UserCurrencyManager::GetStackableItemAmount_Cargo(kind); }

template<class T> T* FreePlayer::Nearest(const std::function<bool(const T*)>& fits) const {
    T* nearest = nullptr;
    for (T* thing : Living<T>()) {
        if (!thing->GetObject()->IsActiveInHierarchy() || !fits(thing)) continue;
        // _avoided goes by the thing's address and holds the time until which it is passed over,
        // so entries run out by themselves.
        if (auto avoided = _avoided.find(thing); avoided != _avoided.end() && avoided->second > Diary::Played()) continue;
        if (!nearest || DistanceTo(thing->GetObject()->Position()) < DistanceTo(nearest->GetObject()->Position())) nearest = thing;
    }
    return nearest;
}

void FreePlayer::PlayOn() {
    double now = Diary::Played();
    Act();
    // If Act used no time, the next call would see the same moment and choose the same again,
    // without end.
    if (Diary::Played() == now) Hand::Wait(0.1); // he could not make up his mind
}
void FreePlayer::Act() {
    // The order is the priority: what lies over the screen or can be claimed comes before any
    // walking.
    if (TapOn() || ClaimQuest() || FollowArrow()) return;
    if (CloseWindow()) return;
    if (!hero->IsAlive() || IsCarried()) return Hand::Rest(0.2);
    if (hero->IsCarryingChest()) return CarryChest(); // he can't fight meanwhile
    if (PickUp()) return;
    if (!_fellAt.IsZero()) { // for what he dropped
        // Cleared before he sets out, so he tries it once, even if he does not arrive or falls
        // again on the way.
        Vector3 place = std::exchange(_fellAt, {});
        Diary::Doing("goes back to where he fell");
        GoTo(place, 1.5f, 60);
        return;
    }
    if (WantsHome()) return GoHome();
    FollowQuest();
}

bool FreePlayer::PickUp() {
    bool isFull = UserCurrencyManager::CheckCargoMaxed();
    // Precious things draw him from twice as far, 12 instead of 6, and even with full pockets.
    auto* goods = Nearest<StackableItem>([&](const StackableItem* item) {
        bool isPrecious = StackableItemHelper::IsPreciousItem(item->ItemType());
        return item->Interactable() && DistanceTo(item->GetObject()->Position()) < (isPrecious ? 12 : 6) && (!isFull || isPrecious);
    });
    if (!goods) return false;
    // The time runs per thing and starts anew when another becomes the nearest.
    if (std::exchange(_goods, goods) != goods) _goodsSince = Diary::Played();
    // No way there, or 6 seconds without getting it: a minute without it, or he would stand before
    // it for ever.
    if (!StepTo(goods->GetObject()->Position()) || Diary::Played() - _goodsSince > 6) _avoided[goods] = Diary::Played() + 60;
    // Standing on it overrides the minute with 5 seconds, as it may be taken soon.
    if (DistanceTo(goods->GetObject()->Position()) < 0.3f) _avoided[goods] = Diary::Played() + 5; // it does not want to
    return true;
}

// ---- Walking

bool FreePlayer::IsCarried() {
    bool isCarried = !hero->EnableJoyStickControl() || hero->UsingShortCut;
    if (isCarried) _nextLeg = 0; // he may come down somewhere else
    return isCarried;
}
// One short move towards the goal. False only means that no way leads there; true is no sign of
// arrival, since he may also be carried or resting, so callers measure the distance themselves.
bool FreePlayer::StepTo(const Vector3& goal) {
    if (IsCarried()) return Hand::Rest(0.2), true;
    double now = Diary::Played();
    // The long way is planned anew every 1.5 seconds, or when the goal has moved more than 3, as a
    // running foe does.
    if (now >= _nextLeg || (goal - _legGoal).Flat().Length() > 3) {
        auto leg = NavWay::FindLeg(hero->CurPosition(), goal);
        if (!leg) return false;
        _leg = *leg;
        _legGoal = goal;
        _nextLeg = now + 1.5;
    }
    if (now > _nextLook) {
        // Compares places only if the last look was due less than half a second ago. After a fight
        // or a stay he would otherwise seem to hang where he merely stood.
        if (now < _nextLook + 0.5 && DistanceTo(_lastPlace) < 0.4f) { // he hangs somewhere: some steps aside
            // The direction turns with the time, so another try goes another way.
            Hand::Walk({std::sin(float(now)), 0, std::cos(float(now))});
            Hand::Wait(0.4);
            _tightUntil = now + 4; // a wide turn may be what holds him
        }
        _lastPlace = hero->CurPosition();
        _nextLook = now + 1.5;
    }
    // On the last leg he follows the goal as it is now, not as it was when the leg was planned.
    Vector3 to = _leg == _legGoal ? goal : _leg;
    auto way = NavMesh::FindPath(hero->CurPosition(), to);
    // Skips corners he already stands on, which would give no direction.
    auto next = std::ranges::find_if(way, [&](const Vector3& corner) { return DistanceTo(corner) > 0.05f; });
    Vector3 target = next == way.end() ? to : *next;
    if (next != way.end() && next + 1 != way.end()) { // round corners he walks in a wide turn, or he hangs at them
        Vector3 in = (*next - hero->CurPosition()).Flat(), out = (next[1] - *next).Flat();
        // Points to the outer side of the corner: coming along z and turning to x, it is (-0.28,
        // 0, 0.28). Close to the corner the direction in is no longer reliable, so the last value
        // is kept.
        if (in.Length() > 0.5f) _wide = (in.Normalized() - out.Normalized()).Normalized() * 0.4f;
        target = *next + (now < _tightUntil ? Vector3() : _wide);
        // At the widened point already, he heads for the corner after it.
        if (DistanceTo(target) < 0.2f) target = next[1];
    }
    if (DistanceTo(target) < 0.1f) return Hand::Rest(0.2), true;
    Hand::Walk(target - hero->CurPosition());
    // Near targets get short moves, so that he does not run past them: 0.7 away gives 0.1 seconds.
    Hand::Wait(std::clamp(double(DistanceTo(target)) / 7, 0.03, 0.15));
    return true;
}
// Walks until he is near, dead, out of patience or without a way, and always lets go of the stick
// afterwards. Only the distance decides what is returned.
bool FreePlayer::GoTo(const Vector3& goal, float near, double patience) {
    double end = Diary::Played() + patience;
    while (DistanceTo(goal) > near && hero->IsAlive()) {
        double now = Diary::Played();
        if (now > end) {
            Diary::Note(
                Format("did not come to {0:f0} {1:f0}, is at {2:f1} {3:f1}", goal.x, goal.z, hero->CurPosition().x, hero->CurPosition().z));
            break;
        }
        if (TapOn() || (DistanceTo(goal) > 3 && CloseWindow())) continue; // of a house that he only passes
        if (!StepTo(goal)) break;
    }
    Hand::LetGo();
    return DistanceTo(goal) <= near;
}

// ---- Home

bool FreePlayer::WantsHome() const {
    // Without the bonfire there is nothing to go home for, and a chest goes to its house first.
    if (!IsBuilt(BuildingData::Bonfire) || hero->IsCarryingChest()) return false;
    bool isFull = UserCurrencyManager::CargoFillRate() > 0.97f, isWeak = hero->Hp() * 3 < hero->MaxHp();
    // After five minutes out, pockets filled to more than 2% are reason enough.
    bool wasLong = Diary::Played() - _leftHome > 300 && UserCurrencyManager::CargoFillRate() > 0.02;
    return isFull || isWeak || wasLong;
}
void FreePlayer::GoHome() {
    Diary::Doing("goes home");
    // Noted before the way, since pockets and life are different once he has arrived.
    _wasFull = UserCurrencyManager::CargoFillRate() > 0.97f;
    _wasWeak = hero->Hp() * 3 < hero->MaxHp();
    Vector3 home = TheWorld().TF_Home()->Position();
    if (!ChestManager::IsFullSlot() && IsBuilt(BuildingData::ChestHouse) && hero->Hp() * 2 > hero->MaxHp()) // one on the way
        if (auto* chest = Nearest<FieldChest>([](const FieldChest* found) { return found->Interactable(); });
            chest && DistanceTo(chest->GetObject()->Position()) < 15)
            CarryChest();
    if (DistanceTo(home) > 20 && Hand::Tap("LobbySideMenuButtons", "Portal/BTN_Touch")) Hand::Wait(4);
    // If he does not arrive, _leftHome stays as it is, and WantsHome goes on counting from the
    // last real visit.
    if (!GoTo(home, 0.8f, 90)) return;
    // Up to 4 seconds for the pockets to empty and his life to fill.
    for (int i = 0; i < 20 && (UserCurrencyManager::CurCargo() > 0 || hero->Hp() < hero->MaxHp()); ++i) Hand::Wait(0.2);
    Hand::Wait(1);
    AtHome();
    _leftHome = Diary::Played();
}
// One who spends late does so only after a new defeat, or for a quest that fighting alone does not
// settle. Without a quest, and with no new defeat, he keeps what he has.
bool FreePlayer::WantsToSpend() const {
    using enum E_GlobalEventType;
    if (!_spendsLate || Defeats() > _spentAt) return true;
    const QuestData* quest = QuestManager::CurrentQuest();
    return quest && quest->Condition_Type_Enum != Kill_SpecificEnemy && quest->Condition_Type_Enum != Kill_Elite &&
           quest->Condition_Type_Enum != Level_Reached;
}
void FreePlayer::AtHome() {
    // Several rewards may wait one behind the other; five rounds keep this from going on without
    // end.
    for (int i = 0; i < 5 && (TapOn() || ClaimQuest()); ++i) {
    }
    if (WantsToSpend()) Spend();
    for (auto mill : {BuildingData::Lumbermill, BuildingData::Quarry}) { // what the helpers brought
        auto* pile = Building(IdOf(mill));
        if (pile->CurLevel() == 0 || pile->CurStorgeAmount() < 12 || Diary::Played() < _nextPile[mill == BuildingData::Quarry]) continue;
        Diary::Doing("fetches goods");
        // Set before he goes, so a pile he can't reach is not tried at every visit.
        _nextPile[mill == BuildingData::Quarry] = Diary::Played() + 120;
        if (!GoTo(pile->BuildingObject()->Core()->BuildingRange->GetObject()->Position(), 0.5f, 15)) continue;
        int64_t before = -1;
        // Ends when the pile is empty, his pockets are full or nothing more moves between two
        // looks, after 16 seconds at the latest.
        for (int i = 0;
             i < 40 && pile->CurStorgeAmount() > 0 && before != pile->CurStorgeAmount() && UserCurrencyManager::CargoFillRate() < 0.97f;
             ++i) {
            before = pile->CurStorgeAmount();
            Hand::Wait(0.4);
        }
    }
    // What he took from the piles is in his pockets and has to be brought home.
    if (UserCurrencyManager::CurCargo() > 0 && GoTo(TheWorld().TF_Home()->Position(), 0.8f, 20)) Hand::Wait(1.5);
    if (IsBuilt(BuildingData::ChestHouse)) {
        bool isReady = std::ranges::any_of(ChestManager::OwnChestList(), [](const OwnedChest& chest) {
            return chest && chest->RevealFinishTimeTick <= Time::LocalTicks();
        });
        if (isReady && Diary::Played() > _nextOpen) OpenChests(), _nextOpen = Diary::Played() + 300;
        auto* chest = Nearest<FieldChest>([](const FieldChest* found) { return found->Interactable(); });
        if (!ChestManager::IsFullSlot() && chest && DistanceTo(chest->GetObject()->Position()) < 25) CarryChest();
    }
    // With no errand in the log he goes to the NPC nearest to the starting place, at most every
    // ten minutes.
    if (TheWorld().UnlockedStage() > 1 && !QuestManager::GetQuestInfo(Errands) && Diary::Played() > _nextChest) {
        _nextChest = Diary::Played() + 600;
        Vector3 start = TheWorld().StartingPosition();
        NPC* thimble = nullptr;
        for (NPC* npc : Living<NPC>())
            if (!thimble || (npc->GetObject()->Position() - start).Length() < (thimble->GetObject()->Position() - start).Length())
                thimble = npc;
        if (thimble && GoTo(thimble->GetObject()->Position(), 1.6f, 30)) Hand::Wait(0.5);
    }
}

// ---- Chests

void FreePlayer::CarryChest() {
    Diary::Doing("carries a chest");
    if (!hero->IsCarryingChest()) {
        // With no free slot the chest could not be put down, so slots are emptied first.
        if (ChestManager::IsFullSlot()) return OpenChests();
        auto* chest = Nearest<FieldChest>([](const FieldChest* found) { return found->Interactable(); });
        if (!chest) return Hunt(0);
        // He may already hold the chest before he is within 0.3, so a false from GoTo alone is no
        // reason to avoid it.
        if (!GoTo(chest->GetObject()->Position(), 0.3f, 60) && !hero->IsCarryingChest()) _avoided[chest] = Diary::Played() + 300;
        Hand::Wait(1);
    }
    Vector3 house = Building(IdOf(BuildingData::ChestHouse))->BuildingObject()->GetObject()->Find("Insert")->Position();
    // Each round does the first of tapping, closing a window and stepping that applies. It is
    // skipped if he holds no chest.
    for (double end = Diary::Played() + 120; hero->IsCarryingChest() && Diary::Played() < end;)
        if (!TapOn() && !CloseWindow() && !StepTo(house)) break;
    Hand::Rest(1);
    CloseWindow();
}
void FreePlayer::OpenChests() {
    Diary::Doing("opens chests");
    Vector3 house = Building(IdOf(BuildingData::ChestHouse))->BuildingObject()->Core()->BuildingRange->GetObject()->Position();
    if (!GoTo(house, 0.5f)) return;
    Hand::Wait(0.8);
    for (int slot = 0; slot < ChestManager::UnlockedSlotCount(); ++slot)
        if (Hand::Tap("ChestManagementView", Format("Slot{0}/BTN_Frame_Completed", slot))) {
            Hand::Wait(0.5);
            TapThrough();
        }
    // No row means that there is no further slot to buy.
    if (auto* next = DataBase::Get<ChestSlotUnlockCostData>(ChestManager::UnlockedSlotCount() + 1)) {
        const QuestData* quest = QuestManager::CurrentQuest();
        bool isAsked = quest && quest->Condition_Type_Enum == E_GlobalEventType::Chest_SlotOpen;
        // Unasked he buys only with three times the price at hand: a slot for 50 needs 150, with
        // the quest 50 is enough.
        if (Own(E_StackableItemType(next->CostType)) >= next->CostAmount * (isAsked ? 1 : 3))
            Hand::Tap("ChestManagementView", Format("Lock{0}/BTN_Purchase", ChestManager::UnlockedSlotCount())), Hand::Wait(0.4);
    }
    CloseWindow();
    GoTo(TheWorld().TF_Home()->Position(), 2, 20); // out of the door, or the window comes back
}

// ---- What prices ask for

bool FreePlayer::Afford(const Price& price) {
    _saving = price;
    for (auto [kind, amount] : price) {
        if (Own(kind) >= amount) continue;
        // Pockets count only once they are emptied at home: owning 80 and carrying 30 for a price
        // of 100 sends him home.
        if (Own(kind) + Carried(kind) >= amount)
            GoHome();
        else if (kind == Stackable_Wood || kind == Stackable_Rock)
            Gather(kind);
        else
            Earn();
        return false;
    }
    return true;
}

// What takes long he earns with errands, once lands are large.
void FreePlayer::Earn() {
    const QuestData* errand = QuestManager::QuestToDo(Errands);
    if (!errand || TheWorld().UnlockedStage() < 4) return Hunt(0);
    switch (errand->Condition_Type_Enum) {
    case E_GlobalEventType::Collect_SpecificObject: return Gather(E_StackableItemType(errand->Condition_Param));
    case E_GlobalEventType::Kill_Elite: return Hunt(AnyElite);
    case E_GlobalEventType::Kill_SpecificEnemy: {
        // An errand may name a foe from a land that is still closed; he hunts freely instead.
        bool isOpen = EnemyData::Get(errand->Condition_Param)->ThemeId <= TheWorld().UnlockedStage();
        return Hunt(isOpen ? errand->Condition_Param : 0);
    }
    default: return Hunt(0);
    }
}

void FreePlayer::Gather(E_StackableItemType goods) {
    Diary::Doing("gathers " + ToText(goods));
    auto* pile = Building(IdOf(goods == Stackable_Wood ? BuildingData::Lumbermill : BuildingData::Quarry));
    // A filled pile is quicker than chopping, so it is emptied first and brought home.
    if (pile->CurLevel() > 0 && pile->CurStorgeAmount() > 15) {
        if (!GoTo(pile->BuildingObject()->Core()->BuildingRange->GetObject()->Position(), 0.5f)) return;
        for (int i = 0; i < 20 && pile->CurStorgeAmount() > 0 && UserCurrencyManager::CargoFillRate() < 0.97f; ++i) Hand::Wait(0.3);
        return GoHome();
    }
    E_InteractionType work = goods == Stackable_Wood ? E_InteractionType::AxeChopping : E_InteractionType::PickPicking;
    auto find = [&](int32_t stage) {
        return Nearest<HarvestableObject>([&](const HarvestableObject* found) {
            return found->InteractionType() == work && !found->IsHarvestComplete() &&
                   (!stage || LandWatch::StageAt(*BattleManager::CurWorld(), found->GetObject()->Position()) == stage);
        });
    };
    // Things in the newest open land come first, even when others are nearer; only if there are
    // none does any land do.
    auto* thing = find(TheWorld().UnlockedStage()); // gives most
    if (!thing) thing = find(0);
    if (!thing) return Hunt(0);
    Vector3 place = thing->GetObject()->Position();
    // While he works at it he keeps still.
    if (hero->InInteraction() && DistanceTo(place) < 2) return Hand::Rest(0.5);
    if (!StepTo(place)) _avoided[thing] = Diary::Played() + 300;
}

FreePlayer::Price FreePlayer::UnpaidPrice(const BuildingController& building) {
    Price price;
    // A plot keeps what was paid earlier: of 500 with 200 paid, 300 are left.
    for (auto& [kind, amount] : building.GetTotalPurchaseCost()) price.push_back({kind, amount - building.GetPaidValues().Get(kind)});
    return price;
}
void FreePlayer::Build(int32_t id) {
    BuildingController* building = Building(id);
    Price price = UnpaidPrice(*building);
    // Before the bonfire stands, gold in the pockets counts: for 300 with 120 carried he must own
    // 180.
    for (auto& cost : price) // the pockets pay as well
        if (cost.CostType == Stackable_Gold && !IsBuilt(BuildingData::Bonfire)) cost.Amount -= Carried(Stackable_Gold);
    if (!Afford(price)) return;
    if (!GoTo(building->BuildingObject()->Core()->PurchasePlace->GetObject()->Position(), 0.5f)) return;
    // He pays by standing there, which takes time; up to 40 rounds, a tap taking the place of a
    // wait.
    for (int i = 0; i < 40 && building->CurLevel() == 0; ++i)
        if (!TapOn()) Hand::Wait(0.25);
    if (building->CurLevel() == 0) Diary::Note("stood at the plot and paid, but it was not built: " + BuildingData::Get(id)->Name);
    _saving.clear();
}
void FreePlayer::Improve(int32_t id) {
    BuildingController* building = Building(id);
    // At its limit a building waits for the bonfire, so that is improved instead. The bonfire
    // itself is excepted, or this would call itself for ever.
    if (building->CurLevel() >= building->GetLimitLevel() && id != IdOf(BuildingData::Bonfire)) return Improve(IdOf(BuildingData::Bonfire));
    if (id == IdOf(BuildingData::Smithy) && !UserCurrencyManager::IsEnableSmithyUpgrade()) return Earn(); // it asks for more draws
    auto price = building->BuildingObject()->GetUpgradeCostInfos(building->CurLevel());
    if (!price || !Afford(*price)) return;
    // Kept to see afterwards whether the taps had any effect.
    int32_t level = building->CurLevel();
    _saving.clear();
    if (id == IdOf(BuildingData::Smithy))
        ImproveSmithy();
    else if (GoTo(building->BuildingObject()->Core()->UpgradeRange->GetObject()->Position(), 0.6f)) {
        Hand::Wait(0.5);
        if (!Hand::Tap(Hand::Find(building->BuildingObject()->GetObject(), "BTN_Interaction")))
            Diary::Note("no button to improve " + BuildingData::Get(id)->Name);
        Hand::Wait(0.6);
        Hand::Tap("BuildingUpgradeView", "BTN_Upgrade");
        Hand::Wait(1);
        CloseWindow();
    }
    if (building->CurLevel() == level) Diary::Note("could not improve " + BuildingData::Get(id)->Name);
    _saving.clear();
}

// ---- Quests

void FreePlayer::FollowQuest() {
    using enum E_GlobalEventType;
    const QuestData* quest = QuestManager::QuestToDo();
    if (!quest) return Hunt(0);
    // An old price must not steer the hunts of another quest; Afford sets it again where one is
    // needed.
    _saving.clear();
    switch (quest->Condition_Type_Enum) {
    case Guide_AcquireTutoDagger: {
        // The land's plan is flat, so its y is the world's z.
        Vector2 place = BattleManager::CurWorld()->GetLand()->Things("dagger").front()->Place();
        GoTo({place.x, hero->CurPosition().y, place.y}, 0.2f, 20);
        return Hand::Wait(0.5);
    }
    case Kill_SpecificEnemy: return Hunt(quest->Condition_Param);
    case Kill_Elite: return Hunt(AnyElite);
    case Build_SpecificBuilding: return FreePlayer::Build(quest->Condition_Param);
    case Build_SpecificBuilding_LevelUp: return Improve(quest->Condition_Param);
    case GetTreasureBox: return CarryChest();
    case OpenTreasureBox: {
        // Empty slots are in the list too and count as false.
        bool hasOne = std::ranges::any_of(ChestManager::OwnChestList(), &OwnedChest::operator bool);
        return hasOne ? OpenChests() : CarryChest();
    }
    // To empty his pockets he must first have something in them.
    case EmptyCargo: return UserCurrencyManager::CurCargo() > 0 ? GoHome() : Hunt(0);
    case Collect_SpecificObject: return Gather(E_StackableItemType(quest->Condition_Param));
    case Upgrade:
    case Upgrade_Reached: {
        auto ability = E_AbilityType(quest->Condition_Param);
        // Takes a single step back to the ability named by the lock and pays for that one this
        // time.
        if (AbilityManager::IsLockAbility(ability)) // what it waits for comes first
            ability =
                AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(ability, AbilityManager::GetAbilityLevel(ability))->LockCondType_Enum;
        auto* row = AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(ability, AbilityManager::GetAbilityLevel(ability));
        if (Afford(row->Costs())) {
            _arrowRest = 0;
            // The spending happens in AtHome: WantsToSpend agrees, as this is none of the quests
            // it holds back for.
            GoHome();
        }
        return;
    }
    case Weapon_LevelUp:
    case Weapon_Level_Reached:
        // An empty price means that no weapon can be bought up now, so he goes on fighting.
        if (Price price = WeaponPrice(quest->Condition_Type_Enum == Weapon_Level_Reached); price.empty())
            Hunt(0);
        else if (Afford(price)) {
            _saving.clear(); // to be spent now
            GoHome();
        }
        return;
    case Chest_SlotOpen: {
        auto* next = DataBase::Get<ChestSlotUnlockCostData>(ChestManager::UnlockedSlotCount() + 1);
        if (next && Afford({{E_StackableItemType(next->CostType), next->CostAmount}})) OpenChests();
        return;
    }
    case UpgradeSpecialStat:
        if (!Afford(SpecialPrice())) return;
        _saving.clear();
        return TrainSpecial();
    case AcquireGiftChest:
        if (auto* gift = Nearest<GiftChestController>([](const GiftChestController*) { return true; })) {
            if (GoTo(gift->GetObject()->Position(), 0.8f, 90)) Hand::Wait(2);
            return;
        }
        // No gift stands there yet or it is being avoided; he hunts until one does.
        return Hunt(0);
    default: return Earn();
    }
}
