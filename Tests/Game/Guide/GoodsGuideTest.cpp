#include "Game/Guide/GoodsGuide.h"
#include "Engine/Core/Scene.h"
#include "Engine/Navigation/NavMesh.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;
using enum E_StackableItemType;

// The smithy costs gold and stones.
TEST(GoodsGuide, LeadsToWhatIsMissingAndThenToThePrice) {
    constexpr int32_t BuildTheSmithy = 11;
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    while (QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID) < BuildTheSmithy)
        QuestManager::Cheat_CompleteQuestsOnce(QuestManager::MAIN_QUEST_GROUP_ID);
    auto& world = WorldManager::Instance();
    BuildingBase* smithy = world.GetBuildingController(DataBase::Get<BuildingData>(BuildingData::Smithy)->id)->BuildingObject();
    auto* guide = Scene::FindComponent<GoodsGuide>();
    auto have = [&](int64_t gold, int64_t stones, int64_t carriedStones) {
        UserCurrencyManager::SetGold(gold);
        UserCurrencyManager::SetStackableItem(Stackable_Rock, stones);
        UserCurrencyManager::SetStackableItem_Cargo(Stackable_Rock, carriedStones);
        play.Seconds(2);
    };
    auto leadsTo = [&]<class Thing>(std::type_identity<Thing>) {
        return std::ranges::any_of(TypeOf<Thing>().living, [&](Component* thing) {
            return thing->GetObject()->IsActiveInHierarchy() &&
                   Distance(thing->GetObject()->Position(), guide->GetObject()->Position()) < 0.5f;
        });
    };
    have(0, 100, 0);
    EXPECT_TRUE(guide->IsShown());
    EXPECT_TRUE(leadsTo(std::type_identity<Enemy>()));
    EXPECT_FALSE(smithy->Core()->FixedArrow->IsActive());
    have(1000, 0, 0);
    EXPECT_TRUE(leadsTo(std::type_identity<HarvestableObject>()));
    have(1000, 0, 10); // what he carries pays as well
    EXPECT_FALSE(guide->IsShown());
    EXPECT_TRUE(smithy->Core()->FixedArrow->IsActive());

    BuildingController* quarry = world.GetBuildingController(DataBase::Get<BuildingData>(BuildingData::Quarry)->id);
    quarry->CheatChangeState(BuildingStateType::Installed);
    quarry->SetCurStorgeAmount(100);
    have(1000, 0, 0); // what lies ready comes before the rocks
    EXPECT_LT(Distance(quarry->BuildingObject()->Core()->BuildingRange->GetObject()->Position(), guide->GetObject()->Position()), 0.5f);
}

// Somebody so strong need fear nobody, and the richest foes live behind gates that are still closed.
TEST(GoodsGuide, LeadsToNobodyBehindAClosedGate) {
    constexpr int32_t BuildTheWorkshop = 67;
    Play play;
    play.UntilGameScene();
    UserCurrencyManager::CheatSetLevel(50);
    while (QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID) < BuildTheWorkshop)
        QuestManager::Cheat_CompleteQuestsOnce(QuestManager::MAIN_QUEST_GROUP_ID);
    UserCurrencyManager::SetGold(0);
    play.Seconds(2);
    auto* guide = Scene::FindComponent<GoodsGuide>();
    EXPECT_TRUE(guide->IsShown());
    EXPECT_EQ(NavMesh::PieceAt(guide->GetObject()->Position(), 1), NavMesh::PieceAt(Player::Instance()->CurPosition(), 1));
}

TEST(GoodsGuide, KnowsThatAnySpecialUpgradeWillDo) {
    constexpr int32_t TwelveUpgrades = 75;
    using Upgrades = SpecialUpgradeManager;
    Play play;
    play.UntilGameScene();
    while (QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID) < TwelveUpgrades)
        QuestManager::Cheat_CompleteQuestsOnce(QuestManager::MAIN_QUEST_GROUP_ID);
    UserCurrencyManager::SetStackableItem(Stackable_SoulStone, 100);
    UserCurrencyManager::SetGold(45'000); // enough for the first level of one, not for the fourth
    for (bool isLast : {false, true}) {
        for (E_BonusOption option : Upgrades::GetEnableUpgradeTypes())
            if (isLast || option == E_BonusOption::DpsMult) Upgrades::SetStatLevel(option, 1, Upgrades::GetUpgradeMaxLevel(option, 1));
        play.Seconds(1);
        EXPECT_EQ(OnBoardingManager::AreGoodsMissing(), isLast); // then for the next grade
    }
}
