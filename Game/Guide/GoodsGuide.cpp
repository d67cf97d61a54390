/*
 * Decides, at steps of half a second, where the guiding arrow leads the hero, and tells him why
 * when that is not plain. Co_Watch asks in a fixed order and takes the first answer: lost pockets,
 * a place for a chest, treasure, what the player asked for, then the goods that the main quest
 * lacks. FindMissing names those goods, and FindSource finds them as loose pieces, stores, work or
 * foes. The trail remembers the last goal, so that the choice holds from one look to the next.
 */
#include "Game/Guide/GoodsGuide.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Text/Format.h"
#include "Game/Battle/Danger.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/HuntHaul.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/Welcome.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/DivadaVadad/GiftChestSigns.h"
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Guide/QuestPrice.h"
#include "Game/Minimap/MinimapManager.h"
#include "Game/Quest/Destination.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Types/GameScene.h"
#include "Game/Types/Hero.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/UserCurrency/Purse.h"
#include <map>

namespace Vantrel {

COMPONENT(GoodsGuide)

static constexpr float LookInterval = 0.5f, PieceDistance = 10, PocketsRange = 4;

// ---- What he lacks

static bool IsNear(const SceneObject& store) {
    constexpr float near = 40;
    return (store.Position() - Hero::Place()).Flat().Length() < near;
}
// What the sawmill or the quarry has ready: all that is missing, or some armfuls while he is near, or he would come for each piece.
static SceneObject* FindStore(const CurrencyInfo& missing, const Trail& trail) {
    constexpr int64_t some = 12;
    const char* key = missing.CostType == E_StackableItemType::Stackable_Wood   ? BuildingData::Lumbermill
                      : missing.CostType == E_StackableItemType::Stackable_Rock ? BuildingData::Quarry
                                                                                : nullptr;
    BuildingController* house = key ? WorldManager::Instance().GetBuildingController(key) : nullptr;
    if (!house || house->CurLevel() == 0) return nullptr;
    SceneObject* place = house->BuildingObject()->Core()->BuildingRange->GetObject();
    if (house->CurStorgeAmount() >= missing.Amount) return place;
    if (!IsNear(*place)) return nullptr;
    // Here the store holds less than is missing and he is near. With 30 missing it needs 12 to
    // draw him there, but once it is the goal a single piece keeps him, so the arrow does not turn
    // away while he collects.
    return house->CurStorgeAmount() >= (place == trail.to ? 1 : std::min(some, missing.Amount)) ? place : nullptr;
}

// The first that he has not yet got, unless another lies ready near by. An amount of 0: he carries it, and has to bring it home.
static std::optional<CurrencyInfo> FindMissing(const Price& price, bool doPocketsPay, const Trail& trail) {
    std::optional<CurrencyInfo> first, carried;
    for (auto [type, amount] : price) {
        int64_t rest = amount - Purse::GetStackableItemAmount(type);
        if (rest <= 0) continue;
        // Of 100, 60 in the purse leave 40, and 30 in the cargo leave 10 to find. With 50 in the
        // cargo nothing is left to find, and the type counts as carried unless the pockets pay.
        rest -= CargoHold::GetStackableItemAmount_Cargo(type);
        const CurrencyInfo missing{type, rest};
        const SceneObject* store = rest > 0 ? FindStore(missing, trail) : nullptr;
        if (store && IsNear(*store)) return missing;
        if (rest > 0 && !first) first = missing;
        if (rest <= 0 && !doPocketsPay) carried = {type, 0};
    }
    return first ? first : carried;
}
static int64_t RestOf(const QuestData& quest) { return quest.Condition_Value - QuestManager::GetProgressValue(quest.GroupId); }
static CurrencyInfo RestToGather(const QuestData& quest) { return {E_StackableItemType(quest.Condition_Param), RestOf(quest)}; }
static std::optional<CurrencyInfo> FindMissing(const Trail& trail) { // for the main quest
    const QuestData* quest = QuestManager::QuestToDo();
    if (!quest) return {};
    if (quest->Condition_Type_Enum == E_GlobalEventType::Collect_SpecificObject) return RestToGather(*quest);
    if (quest->Condition_Type_Enum == E_GlobalEventType::Build_SpecificBuilding)
        return FindMissing(BuildingController::AskedPrice(), true, trail);
    return FindMissing(PriceOf(*quest), false, trail);
}

// Goods in the cargo do not settle the price here: the quest stays too dear until they are in the
// purse.
bool GoodsGuide::IsTooDear(const QuestData& quest) { return FindMissing(PriceOf(quest), false, {}).has_value(); }

// ---- Where that comes from

static int64_t DropOf(const Enemy& foe, E_StackableItemType goods) {
    // The comparison needs the soul stones to stand side by side in the enum; a kind put between
    // them would pass as one.
    bool isSoul = goods >= E_StackableItemType::Stackable_SoulStone && goods <= E_StackableItemType::Stackable_SoulStone5; // great ones'
    if (foe.Data()->IsLone() && !isSoul) return 0;
    int64_t amount = 0;
    for (auto& [kind, count] : foe.DropItemList())
        if (kind == goods) amount += count;
    return amount;
}
// What lies at his feet needs no arrow, and to what fell into the fire none can lead.
static bool IsToFetch(const StackableItem& item) {
    constexpr float reach = 0.8f;
    Vector3 place = item.GetObject()->Position(), ground;
    return item.Interactable() && (place - Hero::Place()).Flat().Length() > reach && NavMesh::FindNearest(place, reach, ground);
}

SceneObject* GoodsGuide::FindSource(CurrencyInfo missing, Trail& trail, bool wasBeaten) {
    E_StackableItemType goods = missing.CostType;
    if (missing.Amount == Prey.Amount && WorldManager::IsNewLand(2)) missing.Amount = 1; // whoever is near: he will soon be needed at home
    // An amount of 0 stands for goods he already carries. A full cargo leads home as well, since
    // nothing more would fit.
    if (missing.Amount <= 0 || CargoHold::CheckCargoMaxed()) return WorldManager::Instance().TF_Home();
    trail.next.reset();
    // With room for 20 and 15 missing, home comes next and the trail says so; with 30 missing it
    // stays empty. FindPrey gets it with the trail.
    if (missing.Amount <= CargoHold::MaxCargo() - CargoHold::CurCargo()) trail.next = WorldManager::Instance().TF_Home()->Position();
    InReach reach;
    Vector3 hero = Hero::Place();
    int64_t heap = 0;
    // Besides testing, this adds up in heap what the accepted pieces hold, for the comparison with
    // the prey below.
    auto isNear = [&](const StackableItem& item) {
        bool isIt = item.ItemType() == goods && IsToFetch(item) && (item.GetObject()->Position() - hero).Length() < PieceDistance;
        if (isIt) heap += item.Amount();
        return isIt;
    };
    auto* piece = reach.FindNearest<StackableItem>(isNear);
    // Loose pieces go before stores and work; when there is one, only foes can still outbid it.
    if (SceneObject* store = piece ? nullptr : FindStore(missing, trail)) return store;
    auto isWork = [&](const HarvestableObject& thing) { // not grass, which has coins, but no price's worth
        return thing.Goods() == goods && thing.InteractionType() != E_InteractionType::Mowing && !thing.IsHarvestComplete() &&
               !Danger::FindGuard(thing.GetObject()->Position());
    };
    if (auto* work = piece ? nullptr : reach.FindNearest<HarvestableObject>(isWork)) return work->GetObject();
    std::vector<const Enemy*> giants;
    for (const Enemy* giant : Living<Enemy>())
        if (giant->IsAlive() && giant->IsBig()) giants.push_back(giant);
    auto isGuarded = [&](const Enemy& foe) {
        return std::ranges::any_of(giants, [&](const Enemy* giant) {
            // With a sight of 10, a foe 12 away from the giant counts as guarded at first, but not
            // when his pack is already on the trail. Otherwise a small step to and fro would
            // change the choice.
            const float respect = foe.OwnSpawnGroup() == trail.pack ? 0 : 3; // some fly round there
            return Distance(giant->GetObject()->Position(), foe.GetObject()->Position()) < giant->Data()->SightRange + respect;
        });
    };
    std::map<int32_t, bool> newLands;
    auto isInNewLand = [&](const Enemy& foe) {
        // try_emplace tells whether the theme is asked for the first time; only then is
        // WorldManager consulted, and later foes of that theme use the kept answer.
        auto [land, isFirst] = newLands.try_emplace(foe.Data()->ThemeId);
        return isFirst ? land->second = WorldManager::IsNewLand(land->first) : land->second;
    };
    for (bool isCareful : {true, false}) { // of those whom he knows and need not fear, if there are any
        auto isHard = [&](const Enemy& foe) {
            // After a defeat the level counts too: for a hero of level 10 a foe of 13 is still
            // fine, one of 14 is hard.
            return isInNewLand(foe) || foe.IsHard() || (wasBeaten && foe.Data()->Level > PlayerLevel::Level() + 3) || isGuarded(foe);
        };
        auto worth = [&](const Enemy& foe) { return isCareful && isHard(foe) ? 0 : DropOf(foe, goods); };
        float rate;
        SceneObject* foe = reach.FindPrey(worth, missing.Amount, trail, &rate);
        // The heap is weighed against the time to reach it plus 1: 10 coins at a time of 4 give 10
        // / 5 = 2, so prey with a rate of 3 is preferred. The 1 keeps the divisor above 0 for a
        // piece right beside him.
        bool isPoor = piece && float(heap) / (1 + InReach::Distance(piece) / InReach::SPEED) < rate; // some coins of a blob
        if (foe && (!piece || isPoor)) return foe;
        if (piece) break;
    }
    return piece ? piece->GetObject() : nullptr;
}

// What fell out of his pockets, where he was beaten, and how long it still lies there
SceneObject* GoodsGuide::FindPockets() {
    const std::optional<Vector3> pockets = CargoHold::LostPlace();
    const StackableItem* first = nullptr; // to vanish
    int64_t amount = 0;
    bool isPrecious = false;
    // Runs only when pockets has a value, as it reads it. It also notes the piece that vanishes
    // first, whose time decides for the whole heap.
    auto isThere = [&](const StackableItem& item) {
        bool isIt = IsToFetch(item) && (item.GetObject()->Position() - *pockets).Length() < PocketsRange;
        if (isIt && (!first || item.LifeLeft() < first->LifeLeft())) first = &item;
        if (isIt) amount += item.Amount(), isPrecious |= StackableItemHelper::IsPreciousItem(item.ItemType());
        return isIt;
    };
    auto* piece = pockets ? InReach().FindNearest<StackableItem>(isThere) : nullptr;
    constexpr float far = 50;
    const float way = piece ? InReach::WayTo(piece->GetObject()->Position()) : 0;
    // With a cargo of 100, fewer than 10 plain goods more than 50 away are not worth the walk. A
    // single precious item among them is enough to send him.
    const bool isLittle = way > far && !isPrecious && amount < CargoHold::MaxCargo() / 10;
    // The order matters: first is set only once a piece was accepted, so !piece has to be asked
    // before LifeLeft is read.
    if (!piece || isLittle || way / InReach::SPEED > first->LifeLeft()) {
        if (_clock) _clock->Release();
        return nullptr;
    }
    if (!_clock) _clock = GiftChestNavigator::Show("PocketsNavigator");
    if (_clock) _clock->Init(piece->GetObject(), first->LifeTime(), first->LifeLeft());
    return piece->GetObject();
}

// Who won't wait is announced when he can be reached in time, and marked until he is gone or left behind.
void GoodsGuide::MarkFleeting() {
    constexpr float near = 25, behind = 50; // on the way there
    Enemy* foe = nullptr;
    for (Enemy* one : Living<Enemy>())
        if (one->IsAlive() && one->IsFleeting()) foe = one;
    bool isInReach = foe && InReach::Distance(foe) < behind && InReach().Has(foe->GetObject()->Position());
    // A foe out of reach counts as 50 away, so the one test below covers him as well as one who is
    // too far. Between 25 and 50 nothing changes: marked at 24, he keeps his mark at 40 and loses
    // it at 50.
    const float way = isInReach ? InReach::WayTo(foe->GetObject()->Position()) : behind;
    if (foe && way >= behind && foe->IsNoticed()) { // his mark goes out
        foe->SetNoticed(false);
        Welcome::Tell(foe->Data()->Name + " is far away now.");
    }
    // SetNoticed gets the answer of Tell: if that is false he stays unnoticed, and the next look
    // tries again.
    if (foe && way < near && !foe->IsNoticed())
        foe->SetNoticed(Welcome::Tell(foe->Data()->Name + " is here! Catch him before he is gone."));
    bool isMarked = foe && foe->IsNoticed();
    if (!isMarked && _fleeting) _fleeting->Release();
    if (!isMarked || _fleeting) return;
    _fleeting = GiftChestNavigator::Show("FleetingNavigator");
    if (_fleeting) _fleeting->Init(foe->GetObject(), 0);
}

// A giant's, that flew out of the picture
static SceneObject* FindTreasure() {
    constexpr float near = 15;
    constexpr double errand = 30; // it lies there for long
    // A fight goes first, and so does a fresh errand: for 30 seconds after the hero was sent
    // somewhere no treasure turns him aside.
    if (Hero::Get()->InBattle() || Destination::SecondsSinceSent() < errand) return nullptr;
    auto* piece = InReach().FindNearest<StackableItem>([](const StackableItem& item) {
        return StackableItemHelper::IsPreciousItem(item.ItemType()) && IsToFetch(item) && InReach::Distance(&item) < near;
    });
    return piece ? piece->GetObject() : nullptr;
}

static SceneObject* FindChestHouse() { // where it takes them
    BuildingController* house = WorldManager::Instance().GetBuildingController(BuildingData::ChestHouse);
    return house && house->CurLevel() > 0 ? house->BuildingObject()->GetObject()->Find("Insert") : nullptr;
}
// Where a chest in his arms belongs; or the one that he had to drop on his way, while the tutorial still leads home as if he carried it.
static SceneObject* FindChestsPlace() {
    if (Player::Instance()->IsCarryingChest()) return FindChestHouse();
    E_TutoProgress step = OnBoardingManager::TutoProgress();
    if (step != E_TutoProgress::ChestPickedUp && step != E_TutoProgress::ChestPickedUp2) return nullptr;
    auto* chest = InReach().FindNearest<FieldChest>([](const FieldChest& found) { return found.Interactable(); });
    return chest ? chest->GetObject() : nullptr;
}

static SceneObject* FindWhatIsAskedBy(const QuestData& quest, Trail& trail, bool isByHimself) {
    // With isByHimself the choice is narrower: a plain Kill gives no goal, and hard or lone foes
    // and those of new lands do not count for Kill_SpecificEnemy.
    if (quest.Condition_Type_Enum == E_GlobalEventType::Collect_SpecificObject) return GoodsGuide::FindSource(RestToGather(quest), trail);
    if (quest.Condition_Type_Enum == E_GlobalEventType::Kill && !isByHimself) return GoodsGuide::FindSource(GoodsGuide::Prey, trail);
    bool wantsBig = quest.Condition_Type_Enum == E_GlobalEventType::Kill_Elite;
    if (!wantsBig && quest.Condition_Type_Enum != E_GlobalEventType::Kill_SpecificEnemy) return nullptr;
    InReach reach;
    // The worth is 1 or 0 here, so the amount handed to FindPrey counts heads and not goods.
    auto isAsked = [&](const Enemy& foe) -> int64_t {
        if (isByHimself && (foe.IsHard() || foe.Data()->IsLone() || WorldManager::IsNewLand(foe.Data()->ThemeId))) return 0;
        return wantsBig ? foe.IsBig() && !foe.IsHard() : foe.Data()->id == quest.Condition_Param;
    };
    if (SceneObject* foe = reach.FindPrey(isAsked, RestOf(quest), trail)) return foe;
    // With no such foe to be found, the camp of his kind is the goal. Big ones are of no single
    // kind, so for them there is none.
    auto* kind = wantsBig ? nullptr : DataBase::Get<EnemyData>(quest.Condition_Param);
    bool isForHim = kind && (!isByHimself || (!kind->IsLone() && !WorldManager::IsNewLand(kind->ThemeId)));
    return isForHim ? reach.FindCamp(kind->id) : nullptr;
}
// A gift, or what an errand wants, once the player has asked where that is.
static SceneObject* FindSought(Trail& trail) {
    if (SceneObject* place = Destination::SoughtPlace()) return place;
    int32_t group = Destination::FollowedGroup();
    return group == QuestManager::MAIN_QUEST_GROUP_ID ? nullptr : FindWhatIsAskedBy(*QuestManager::QuestToDo(group), trail, false);
}
SceneObject* GoodsGuide::FindErrand(Trail& trail) {
    if (auto* quests = QuestManager::ActiveQuestInfos())
        for (auto& [groupId, info] : *quests) {
            const QuestData* quest = groupId == QuestManager::MAIN_QUEST_GROUP_ID ? nullptr : QuestManager::QuestToDo(groupId);
            if (SceneObject* goal = quest ? FindWhatIsAskedBy(*quest, trail, true) : nullptr) return goal;
        }
    return nullptr;
}

// Why the arrow leads away from what he has to pay
void GoodsGuide::TellMissing(const CurrencyInfo& missing, const SceneObject& source) {
    using enum E_StackableItemType;
    constexpr float far = 30;
    // The quest is not null here: Co_Watch calls this only with something missing, which
    // FindMissing reports only while there is a main quest.
    const QuestData* quest = QuestManager::QuestToDo();
    bool isPrice = quest->Condition_Type_Enum != E_GlobalEventType::Collect_SpecificObject;
    bool isToHunt = missing.Amount > 0 && missing.Amount < Prey.Amount / 2 && !CargoHold::CheckCargoMaxed();
    constexpr double rest = 90; // then he may have forgotten it
    bool isTold = _missingToldFor == quest->id && Time::Now() < _missingToldAt + rest;
    // Said at most once in 90 seconds for the same quest, and only if the source is 30 or more
    // away; a nearer one explains itself.
    if (!isPrice || !isToHunt || isTold || Distance(source.Position(), Hero::Place()) < far) return;
    const char* goods = missing.CostType == Stackable_Gold   ? "gold"
                        : missing.CostType == Stackable_Gem  ? "gems"
                        : missing.CostType == Stackable_Wood ? "wood"
                        : missing.CostType == Stackable_Rock ? "stones"
                                                             : "more";
    std::string amount = Exrensions::To1000KFormat(missing.Amount);
    if (Welcome::Tell(Format("{0} {1} short for your task: follow the arrow!", amount, goods)))
        _missingToldFor = quest->id, _missingToldAt = Time::Now();
}

// ---- The arrow

static void SendTo(int32_t giant) {
    EnemySpawner* place = giant ? WorldManager::Instance().FindEnemySpawnGroup(giant) : nullptr;
    if (place && !InReach().Has(place->GetObject()->Position())) return void(Welcome::Tell("No way leads there yet: your tasks open it!"));
    if (place || !giant) Destination::Seek(place ? place->GetCameraFocusTarget() : WorldManager::Instance().TF_Home());
}
// Before a new task leads him away he ends an errand among those whom it wants.
static void EndErrand(int32_t group) {
    constexpr float near = 25;
    auto* quests = QuestManager::ActiveQuestInfos();
    if (group != QuestManager::MAIN_QUEST_GROUP_ID || !quests || !GameScene::IsReady()) return;
    for (auto& [errand, info] : *quests) {
        const QuestData* quest = errand == group ? nullptr : QuestManager::QuestToDo(errand);
        // Only an errand already begun holds him: some progress made and a camp of that kind
        // within 25. The first that fits is kept.
        if (!quest || quest->Condition_Type_Enum != E_GlobalEventType::Kill_SpecificEnemy || QuestManager::GetProgressValue(errand) == 0)
            continue;
        for (const EnemySpawner* camp : Living<EnemySpawner>())
            if (camp->Data() && camp->Data()->id == quest->Condition_Param && InReach::Distance(camp) < near)
                return Destination::KeepTo(errand);
    }
}
void GoodsGuide::Start() {
    // OnDestroy takes both listeners off again; they are plain functions and would otherwise stay
    // registered after this object is gone.
    QuestManager::OnQuestReceived.Add(&EndErrand);
    MinimapManager::OnGoalChosen.Add(&SendTo);
    StartRoutine(Co_Watch());
}
void GoodsGuide::OnDestroy() {
    FieldArrow::OnDestroy();
    MinimapManager::OnGoalChosen.Remove(&SendTo);
    QuestManager::OnQuestReceived.Remove(&EndErrand);
}
Routine GoodsGuide::Co_Watch() {
    co_await Until(&GameScene::IsReady);
    Player::Instance()->LayOutLostCargo();
    // The pause stands in the loop's last part, so each continue below still waits and the loop
    // never spins.
    for (;; co_await Seconds(LookInterval)) {
        if (!Hero::Get()->IsAlive()) {
            if (_clock) _clock->Release(); // that of an earlier fall
            continue;
        }
        if (Player::Instance()->UsingShortCut) continue; // nothing is in reach from the air
        MarkFleeting();
        if (Destination::SoughtPlace() == WorldManager::Instance().TF_Home() && Player::Instance()->IsAtHome()) {
            Destination::Seek(nullptr);
            Player::Instance()->ExitAutoMode(); // there he waits for the player
        }
        auto isReady = [](const OwnedChest& chest) { return chest && ChestManager::SecondsToReveal(*chest) <= 0; };
        Player::Instance()->SetReadyChests(FindChestHouse(), int32_t(std::ranges::count_if(ChestManager::OwnChestList(), isReady)));
        SceneObject* source = FindPockets();
        Player::Instance()->SetArePocketsLost(source);
        Enemy* guard = source ? Danger::FindGuard(source->Position()) : nullptr;
        std::string place = guard ? "near " + guard->Data()->Name : "where you fell";
        // Stays true as long as the pockets lie there, so the message comes once; it goes back to
        // false when they are gone, ready for the next fall. A Tell that returns false is repeated
        // at the next look.
        _isPocketsTold = source && (_isPocketsTold || Welcome::Tell("Your pockets lie " + place + ". Be quick!"));
        if (!source) {
            source = FindChestsPlace();
            if (!source) source = FindTreasure();
            if (!source) source = FindSought(_trail);
            auto missing = source ? std::nullopt : FindMissing(_trail);
            Player::Instance()->SetMissing(missing ? missing->Amount : 0);
            // Amount 0: he carries all of it. With room left, HuntHaul may name a goal first; if
            // it has none, FindSource leads home.
            if (missing && missing->Amount == 0 && !CargoHold::CheckCargoMaxed()) source = HuntHaul::FindLastAsked();
            if (missing && !source) source = FindSource(*missing, _trail);
            if (missing && source) TellMissing(*missing, *source);
            // Nothing gives the missing goods at the moment, so he hunts for Prey. With nothing
            // missing, source stays empty and Show gets nullptr.
            if (missing && !source) source = FindSource(Prey, _trail); // meanwhile
        }
        // The trail must hold the goal before Update moves the arrow there; at the next look
        // FindStore compares its store with it.
        _trail.to = source;
        Update();
        OnBoardingManager::SetAreGoodsMissing(source);
        Show(source);
    }
}
void GoodsGuide::Update() { // foes walk
    // A goal that is gone or switched off leaves the arrow where it was until a later look picks
    // another.
    if (_trail.to && _trail.to->IsActiveInHierarchy()) GetObject()->SetPosition(_trail.to->Position());
}

} // namespace Vantrel
