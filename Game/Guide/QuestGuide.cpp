#include "Game/Guide/QuestGuide.h"
#include "Engine/Core/PerRun.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/Chest/ChestManager.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/DivadaVadad/GiftChest.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Guide/GoodsGuide.h"
#include "Game/Guide/InReach.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Types/GameScene.h"
#include "Game/Types/Hero.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(QuestGuide)

static constexpr float LookInterval = 0.5f, FightRange = 7, SoughtRange = 20;

static PerRun<int32_t> lostQuest; // in which he was beaten: those who are too strong for him have to wait, unless he goes there himself

SceneObject* QuestGuide::FindGoal() {
    using enum E_GlobalEventType;
    const QuestData* quest = DataBase::Get<QuestData>(QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID));
    if (!quest || QuestManager::IsAchievedQuest(QuestManager::MAIN_QUEST_GROUP_ID)) return nullptr;
    E_GlobalEventType type = quest->Condition_Type_Enum;
    bool wasDetour = std::exchange(_isDetour, false);
    InReach reach;
    switch (type) { // what is not there yet takes its time; meanwhile he hunts
    case AcquireGiftChest:
        if (auto* gift = reach.FindNearest<GiftChestController>([](const GiftChestController&) { return true; })) return gift->GetObject();
        break;
    case GetTreasureBox:
        if (OnBoardingManager::TutoProgress() != E_TutoProgress::PickUpChest2) return nullptr;
        if (auto* chest = reach.FindNearest<FieldChest>([](const FieldChest& chest) { return chest.Interactable(); }))
            return chest->GetObject();
        break;
    case OpenTreasureBox: {
        auto isReady = [](const OwnedChest& chest) { return chest && ChestManager::SecondsToReveal(*chest) <= 0; };
        BuildingController* house =
            WorldManager::Instance().GetBuildingController(DataBase::Require<BuildingData>(BuildingData::ChestHouse)->id);
        if (std::ranges::any_of(ChestManager::OwnChestList(), isReady)) return house->BuildingObject()->Core()->BuildingRange->GetObject();
        break;
    }
    case Kill_SpecificEnemy:
    case Kill_Elite:
    case Kill: {
        auto isAsked = [&](const Enemy& foe) -> int64_t {
            if (type == Kill_SpecificEnemy && foe.Data()->id != quest->Condition_Param) return 0;
            if (type == Kill_Elite && !foe.IsBig()) return 0;
            bool isSought = (foe.GetObject()->Position() - Hero::Place()).Flat().Length() < SoughtRange;
            return *lostQuest != quest->id || isSought || !foe.IsHard();
        };
        if (Enemy* foe = reach.FindFoe(isAsked, quest->Condition_Value, _goal.Get())) return foe->GetObject();
        _isDetour = *lostQuest == quest->id;
        if (_isDetour && !wasDetour) SimpleToastMessage::Show("Too strong for you yet: grow on weaker ones first!");
        break;
    }
    case Level_Reached: break;
    default:
        BuildingController* house = BuildingController::AskedToGrow();
        return house ? house->BuildingObject()->Core()->UpgradeRange->GetObject() : nullptr;
    }
    return GoodsGuide::FindSource({E_StackableItemType::Stackable_Gold, 1'000'000'000}, _goal.Get());
}

Routine QuestGuide::Co_Watch() {
    co_await Until(&GameScene::IsReady);
    for (;; co_await Seconds(LookInterval)) {
        if (Player::Instance()->UsingShortCut) continue; // nobody is in reach from the air
        if (!Hero::Get()->IsAlive()) *lostQuest = QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID);
        _goal = Hero::Get()->IsAlive() && !OnBoardingManager::AreGoodsMissing() ? FindGoal() : nullptr;
        Update();
        bool isFighting = _goal && Hero::Get()->InBattle() && (_goal->Position() - Hero::Place()).Flat().Length() < FightRange;
        Show(_goal && !isFighting);
    }
}
void QuestGuide::Update() { // foes walk
    if (_goal) GetObject()->SetPosition(_goal->Position());
}

} // namespace Vantrel
