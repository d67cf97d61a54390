/*
 * Checks the values that item cards and the info panel take on when there is no owned item behind
 * them.
 */
#include "Engine/Canvas/Widgets.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Common/InfoPanel.h"
#include "Game/Weapon/WeaponFormInfo.h"
#include <gtest/gtest.h>

using namespace Vantrel;

TEST(CardsTest, ShowWhatIsNotOwnedYet) {
    auto gold = ItemFormFillInfo::CreateFillInfo_StackableItem(E_StackableItemType::Stackable_Gold, 500);
    EXPECT_TRUE(gold.Type == E_ItemType::StackableItem && gold.Amount == 500 && gold.UniqueId == -1 && gold.Rarity == E_Rarity::Normal &&
                gold.IsRandomDPS);

    WeaponFormInfo card; // without tables no rarity has levels
    // A unique id of -1 stands for a weapon nobody owns yet.
    card.SetData(ItemFormFillInfo::CreateFillInfo_Weapon(-1, 3, E_Rarity::Epic));
    EXPECT_TRUE(card.WeaponId() == 3 && card.Rarity == E_Rarity::Epic && card.DPS == 1 && card.MaxLevel() == -1);
    // The level is capped by MaxLevel, which is -1 here, so asking for 12 gives -1.
    card.SetLevel(12);
    EXPECT_EQ(card.Level(), -1);

    auto* panel = ObjectUtil::LoadAndInstantiate<InfoPanel>("UI/Parts/InfoPanel", nullptr);
    panel->SetInfo(nullptr, "Cargo +5");
    EXPECT_EQ(panel->TMP_Label->GetText(), "Cargo +5");
}
