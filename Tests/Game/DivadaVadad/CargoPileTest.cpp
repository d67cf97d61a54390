/*
 * Follows cargo through two runs of the game that share a folder: the first loads the hero up, the
 * second finds the pile again, changes his costume and brings him home. The number of pieces has a
 * limit, the amounts behind them have none here, so both are checked apart.
 */
#include "Game/DivadaVadad/CargoPile.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/Player.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;
using enum E_StackableItemType;

// What one sees on his back is no more than a picture: all that he carries comes home, also what no piece stands for.
TEST(CargoPile, GrowsWithTheCargoOutlivesARestartAndANewCostumeAndEmptiesAtHome) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        play.UntilGameScene();
        play.Seconds(4);
        EXPECT_EQ(CargoPile::Instance().Count(), 0);
        size_t last = 0;
        // Each amount must add at least one piece; together they are 5015.
        for (int64_t gold : {1, 2, 12, 5000}) {
            UserCurrencyManager::AddStackableItem_Cargo(Stackable_Gold, gold);
            play.Seconds(2);
            EXPECT_GT(CargoPile::Instance().Count(), last) << gold;
            last = CargoPile::Instance().Count();
        }
        // The pile is full by now, so the wood adds no piece, yet must arrive below.
        UserCurrencyManager::AddStackableItem_Cargo(Stackable_Wood, 7);
        play.Seconds(2);
        EXPECT_EQ(CargoPile::Instance().Count(), CargoPile::MAX_PIECES);
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    play.Seconds(1);
    EXPECT_EQ(CargoPile::Instance().Count(), CargoPile::MAX_PIECES);
    CostumeManager::AcquireCostume(2);
    CostumeManager::EquipCostume(2);
    play.Seconds(1);
    // Asked for after the change, since the pieces must hang on the new skin.
    ModelLoad* load = ModelLoad::Of(Player::Instance()->Skin()->GetObject());
    ASSERT_TRUE(load);
    EXPECT_EQ(load->pieces.size(), CargoPile::MAX_PIECES);

    // Read before he enters, as cargo is not counted here until it is home.
    int64_t gold = UserCurrencyManager::GetStackableItemAmount(Stackable_Gold);
    Player::Instance()->EnterHome(WorldManager::Instance().TF_Home());
    play.Seconds(0.2);
    EXPECT_GT(CargoPile::Instance().Count(), 0) << "piece by piece";
    play.Seconds(2);
    EXPECT_EQ(CargoPile::Instance().Count(), 0);
    EXPECT_TRUE(load->pieces.empty());
    EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(Stackable_Gold), gold + 5015);
    EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(Stackable_Wood), 7);
}
