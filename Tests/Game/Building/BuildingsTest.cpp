#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;
using enum E_StackableItemType;

namespace {

BuildingController& Get(const char* key) { return *WorldManager::Instance().GetBuildingController(DataBase::Get<BuildingData>(key)->id); }
void Stand(Play& play, const Component* zone) {
    Player::Instance()->ForceMove(zone->GetObject()->Position());
    play.Frames(3);
}
int64_t Count(E_GlobalEventType type, int32_t param) { return GlobalEventManager::GetEventAccumulativeCount(type, param); }
int64_t AllGold(const char* key) {
    return UserCurrencyManager::Gold() + UserCurrencyManager::GetStackableItemAmount_Cargo(Stackable_Gold) +
           Get(key).GetPaidValues().Get(Stackable_Gold);
}

} // namespace

// Whenever the game ends, each coin is in a pocket or paid.
TEST(Buildings, ArePaidPieceByPieceAndNoCoinIsLost) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        play.UntilGameScene();
        play.Seconds(4);
        EXPECT_EQ(Get(BuildingData::Smithy).BuildingState(), BuildingStateType::NotVisible);
        OnBoardingManager::SetTutoProgress(E_TutoProgress::PurchaseSmithy);
        UserCurrencyManager::AddStackableItem_Cargo(Stackable_Gold, 15);
        UserCurrencyManager::SetGold(100);
        Stand(play, Get(BuildingData::Smithy).BuildingObject()->Core()->PurchasePlace.Get());
        play.Seconds(0.2);
        EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount_Cargo(Stackable_Gold), 15); // who only passes by pays nothing
        play.Seconds(0.7);
        EXPECT_LT(UserCurrencyManager::GetStackableItemAmount_Cargo(Stackable_Gold), 15);
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    BuildingController& smithy = Get(BuildingData::Smithy);
    int64_t paid = smithy.GetPaidValues().Get(Stackable_Gold);
    EXPECT_GT(paid, 0);
    EXPECT_EQ(AllGold(BuildingData::Smithy), 115); // with what was in the air

    play.Seconds(4);
    Stand(play, smithy.BuildingObject()->Core()->PurchasePlace.Get());
    play.Seconds(3);
    EXPECT_EQ(smithy.GetPaidValues().Get(Stackable_Gold), 60);
    EXPECT_EQ(smithy.BuildingState(), BuildingStateType::Purchasable); // the stones are missing
    UserCurrencyManager::SetStackableItem(Stackable_Rock, 12);
    Player::Instance()->ForceMove(Vector3(0, 0, 2));
    play.Frames(5);
    Stand(play, smithy.BuildingObject()->Core()->PurchasePlace.Get());
    play.Until([&] { return smithy.BuildingState() == BuildingStateType::Installed; }, 3);
    EXPECT_EQ(smithy.CurLevel(), 1);
    EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(Stackable_Rock), 2);
    EXPECT_EQ(AllGold(BuildingData::Smithy), 115);
    EXPECT_EQ(Count(E_GlobalEventType::Build, 0), 1);
    EXPECT_EQ(Count(E_GlobalEventType::Build_SpecificBuilding, smithy.Id()), 1);
    EXPECT_TRUE(OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenBuildingSmithy));
}
