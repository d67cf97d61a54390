/*
 * Turns the main quest into one place for the arrow, looked up anew every half second, and picks
 * the prey for a hero who hunts by himself. Co_Watch drives it all: it notes a defeat, asks
 * FindGoal for the target, moves and shows the arrow, and only then chooses the prey, since that
 * depends on whether an arrow is to be seen. FindGoal leaves _isDetour and _whyNot behind for
 * Co_Watch to put into words. The trails outlive each look, so that the choice stays steady, and
 * the last defeat is kept in the preferences.
 */
#include "Game/Guide/QuestGuide.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Files.h"
#include "Engine/Text/Text.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/Player.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/Building/BuildingController.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/Welcome.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/DivadaVadad/GiftChest.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Guide/GoodsGuide.h"
#include "Game/Quest/Destination.h"
#include "Game/Quest/QuestDisplay.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/AbilityData.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Types/GameScene.h"
#include "Game/Types/Hero.h"
#include "Game/UserCurrency/CargoHold.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(QuestGuide)

static constexpr CurrencyInfo Prey = GoodsGuide::Prey;
// In battle the arrow goes once its goal is within FightRange. A foe within SoughtRange counts as
// sought out if the player steered there himself.
static constexpr float LookInterval = 0.5f, FightRange = 7, SoughtRange = 20;

namespace {
// Only quest and power are saved. After a restart time is 0 until he is beaten again.
struct Defeat {
    int32_t quest = 0;
    int64_t power = 0;
    double time = 0;
};
} // namespace
// Until he has grown, those whom this quest wants have to wait, unless he goes there himself, or taps the quest.
static PerRun<Defeat> defeat;
static constexpr const char *LostQuestKey = "LostQuest", *LostPowerKey = "LostPower";
static void LoadDefeat() {
    defeat->quest = Preferences::GetInt(LostQuestKey);
    // Power has 64 bits and so travels as text, unlike the quest's id; RememberDefeat has to write
    // it the same way.
    TryParse(Preferences::GetText(LostPowerKey), defeat->power);
}
// Runs at every look while he lies dead, so time ends up close to when he rises, not when he fell.
static void RememberDefeat() {
    *defeat = {QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID), TotalPowerManager::TotalPower(), Time::Now()};
    Preferences::SetInt(LostQuestKey, defeat->quest);
    Preferences::SetText(LostPowerKey, std::to_string(defeat->power));
}
static constexpr float Growth = 1.1f;
static bool IsBeatenIn(const QuestData& quest) {
    // A tap on the quest counts only if it came after the defeat: beaten 100 seconds ago and sent
    // 30 seconds ago, he may try again; sent 130 seconds ago, he may not. Otherwise a defeat at
    // power 1000 holds until about 1100, or until the quest is another.
    bool isSentAgain =
        Destination::SecondsSinceFollow() < Time::Now() - defeat->time && (Destination::IsOnHisWay() || Player::Instance()->IsFacingFoe());
    return defeat->quest == quest.id && !isSentAgain && float(TotalPowerManager::TotalPower()) < Growth * float(defeat->power);
}

// He carries what makes him a good deal stronger, once it is home.
static bool CanGrow() {
    constexpr int64_t levels = 4;
    const E_AbilityType strength = E_AbilityType::Power;
    auto* row = AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(strength, AbilityManager::GetAbilityLevel(strength));
    // One kind of goods is enough: if the next level costs 50 of it, he must carry 200. The max
    // keeps a cost of 0 from being met by an empty hold.
    return row && std::ranges::any_of(row->Costs(), [](const CurrencyInfo& cost) {
               return CargoHold::GetStackableItemAmount_Cargo(cost.CostType) >= levels * std::max<int64_t>(cost.Amount, 1);
           });
}

// What he wins now he would have to leave there.
static bool IsFull() { return CargoHold::CheckCargoMaxed() && OnBoardingManager::IsBoneFireUnlocked(); }

static SceneObject* ChestHouse() { // where its window opens
    BuildingController* house = WorldManager::Instance().GetBuildingController(BuildingData::ChestHouse);
    return house->BuildingObject()->Core()->BuildingRange->GetObject();
}

// The camp nearest to him in a land that has just opened, until he has beaten somebody there
static SceneObject* FindNewLand(const InReach& reach) {
    const int32_t land = WorldManager::Instance().UnlockedStage();
    if (land <= 2 || !WorldManager::IsNewLand(land)) return nullptr; // into the second a task leads him
    // Lone foes and empty camps don't count here.
    auto* camp = reach.FindNearest<EnemySpawner>([&](const EnemySpawner& pack) {
        return pack.Data() && pack.Data()->ThemeId == land && !pack.Data()->IsLone() && pack.IsEnemySpawned();
    });
    return camp ? camp->GetObject() : nullptr;
}

// One and the same, unless he comes by another.
FieldChest* QuestGuide::FindChest(const InReach& reach) {
    auto* nearest = reach.FindNearest<FieldChest>([](const FieldChest& chest) { return chest.Interactable(); });
    const bool isThere = _chest && _chest->Interactable() && _chest->IsActiveAndEnabled() && reach.Has(_chest->GetObject()->Position());
    // A chest once chosen is given up only when it is gone or out of reach, or when another is
    // less than a third as far: with the old one 30 away, the new one must be nearer than 10.
    if (!nearest || !isThere || InReach::Distance(nearest) < InReach::Distance(_chest.Get()) / 3) _chest = nearest;
    return _chest.Get();
}

SceneObject* QuestGuide::FindGoal() {
    using enum E_GlobalEventType;
    const QuestData* quest = QuestManager::QuestToDo();
    E_GlobalEventType type = quest ? quest->Condition_Type_Enum : Unknown;
    bool hasItsArrow = type == Build_SpecificBuilding || type == GetTreasureBox || type == OpenTreasureBox || type == EmptyCargo;
    const bool isForFight = Player::Instance()->IsFacingFoe() || Destination::IsSentToDuel();
    // Full pockets come before the quest, and even without one, but don't call him out of a fight
    // or away from the types above.
    if (IsFull() && !hasItsArrow && !isForFight) return WorldManager::Instance().TF_Home();
    if (!quest) return nullptr;
    _isDetour = false;
    // Only these two are cleared, since they are set for one look; to and pack must stay, for
    // FindPrey prefers them.
    _goal.post.reset(), _goal.next.reset();
    InReach reach;
    switch (type) { // what is not there yet takes its time; meanwhile he hunts
    case AcquireGiftChest:
        if (auto* gift = reach.FindNearest<GiftChestController>([](const GiftChestController&) { return true; })) return gift->GetObject();
        break;
    case GetTreasureBox:
        if (OnBoardingManager::TutoProgress() != E_TutoProgress::PickUpChest2) return nullptr;
        if (!ChestManager::IsFullSlot())
            if (FieldChest* chest = FindChest(reach)) return chest->GetObject();
        _isDetour = ChestManager::IsFullSlot();
        _whyNot = "First open your chest: it needs the room!";
        // With a post set, FindPrey cuts the pay of packs more than 60 from home to a fiftieth, so
        // he hunts close by.
        if (_isDetour) _goal.post = WorldManager::Instance().TF_Home()->Position(); // there it will soon be ready
        [[fallthrough]];                                                            // meanwhile he hunts
    case OpenTreasureBox: {
        auto isReady = [](const OwnedChest& chest) { return chest && ChestManager::SecondsToReveal(*chest) <= 0; };
        if (std::ranges::any_of(ChestManager::OwnChestList(), isReady)) return ChestHouse();
        break;
    }
    case Kill_SpecificEnemy:
    case Kill_Elite:
    case Kill: {
        bool isBeaten = IsBeatenIn(*quest), isTooHard = false;
        // Returns 0 so that it can stand for the worth of a refused foe. The flag and the words
        // matter only if FindPrey then finds nobody else.
        auto leave = [&](const char* word, int64_t power) -> int64_t {
            isTooHard = true;
            _whyNot = word + Exrensions::To1000KFormat(power) + "!";
            return 0;
        };
        auto isAsked = [&](const Enemy& foe) -> int64_t {
            if (type == Kill_SpecificEnemy && foe.Data()->id != quest->Condition_Param) return 0;
            if (type == Kill_Elite && !foe.IsBig()) return 0;
            if (Hero::IsHuntingByHimself() && (foe.Data()->IsLone() ? foe.IsFarStronger() : foe.IsHard()))
                return leave("Too strong for you yet: grow to power ", foe.PowerToMeet()); // the thumb may try it
            bool isSought =
                !Player::Instance()->CameByHimself() && (foe.GetObject()->Position() - Hero::Place()).Flat().Length() < SoughtRange;
            if (!isBeaten || isSought || !foe.IsHard()) return 1; // it was another who beat him
            // The same product that IsBeatenIn compares with, so the power he is told is the one
            // that ends the hold.
            return leave("You lost there: try again with power ", int64_t(Growth * float(defeat->power)));
        };
        // A preference, not an order: while its foes are there the pack's pay is multiplied by 2.5
        // and 1.2, so one that pays more than three times as much still wins.
        if (EnemySpawner* shown = QuestDisplay::TakeShownCamp()) _goal.pack = shown;
        // Each foe asked for is worth 1, so enough is the number of kills still wanted. With 3
        // left, a pack of 5 earns 3, not 5, but costs the time of all five.
        if (SceneObject* foe = reach.FindPrey(isAsked, quest->Condition_Value - QuestManager::GetProgressValue(quest->GroupId), _goal))
            return foe;
        // Goes by the camp's own data, where FindPrey needs a last foe to rate. When foes were
        // refused as too hard there is no use in waiting for more of them.
        if (SceneObject* camp = type == Kill_SpecificEnemy && !isTooHard ? reach.FindCamp(quest->Condition_Param) : nullptr) return camp;
        _isDetour = isTooHard;
        if (_isDetour && CanGrow()) return WorldManager::Instance().TF_Home();
        break;
    }
    case Level_Reached: break;
    case Chest_SlotOpen: return ChestHouse();
    default:
        BuildingController* house = BuildingController::AskedToGrow();
        // Marked as explained only when Tell returns true; until then it is tried again at each
        // look.
        if (house && house->Id() != quest->Condition_Param && _explained != quest->id)
            if (Welcome::Tell("No house outgrows the Bonfire: upgrade it first!")) _explained = quest->id;
        return house ? house->BuildingObject()->Core()->UpgradeRange->GetObject() : hasItsArrow ? nullptr : FindNewLand(reach);
    }
    // Reached by each case that found nothing of its own. After a detour the search is told that
    // he was beaten, which leads him to foes of his own level.
    return GoodsGuide::FindSource(Prey, _goal, _isDetour);
}

Routine QuestGuide::Co_Watch() {
    co_await Until(&GameScene::IsReady);
    LoadDefeat();
    for (;; co_await Seconds(LookInterval)) {
        // The continue still passes through the wait in the loop's head; arrow and prey stay as
        // they were.
        if (Player::Instance()->UsingShortCut) continue; // nobody is in reach from the air
        if (!Hero::Get()->IsAlive()) RememberDefeat();
        const OnboardingArrow* arrow = OnboardingArrow::Current();
        // While goods are missing or GoodsGuide's arrow is up, this one gives way, or two arrows
        // would point to different places.
        bool isLed = OnBoardingManager::AreGoodsMissing() || (arrow && arrow->GetObject()->GetComponentInParent<GoodsGuide>());
        _goal.to = Hero::Get()->IsAlive() && !isLed ? FindGoal() : nullptr;
        constexpr double silence = 120; // it stays true for minutes
        bool isToTell = _goal.to && _isDetour && Time::Now() > _nextWord;
        // The pause starts only once the words were really told: said at 300, they may come again
        // after 420.
        if (isToTell && Welcome::Tell(_whyNot)) _nextWord = Time::Now() + silence;
        // Moves the arrow before Show, or it could appear for a moment at the old goal.
        Update();
        bool isNear = _goal.to && (_goal.to->Position() - Hero::Place()).Flat().Length() < FightRange;
        bool isFighting = Hero::Get()->InBattle() && (isNear || IsFull());
        Show(_goal.to && !isFighting);
        // Has to follow Show, whose outcome it reads.
        bool isFree = (!IsShown() && !OnboardingArrow::Current()) || Player::Instance()->IsEarningMeanwhile();
        if (!Player::Instance()->IsEarningMeanwhile())
            _prey.post.reset();
        else if (!_prey.post && !Player::Instance()->IsAtHome())
            _prey.post = Hero::Place();
        SceneObject* errand = isFree ? GoodsGuide::FindErrand(_prey) : nullptr;
        // An errand goes before gold. If he isn't free both are null, and SetPrey takes the old
        // prey from him.
        _prey.to = errand || !isFree ? errand : GoodsGuide::FindSource(Prey, _prey);
        Player::Instance()->SetPrey(_prey.to.Get());
    }
}
void QuestGuide::Update() { // foes walk
    // If the goal has gone inactive the arrow rests at its last place until the next look.
    if (_goal.to && _goal.to->IsActiveInHierarchy()) GetObject()->SetPosition(_goal.to->Position());
}

} // namespace Vantrel
