/*
 * Buys and changes costumes through the buttons of the real view and watches the cards, the purse
 * and the hero in the preview. The steps build on each other: a purchase without money fails, the
 * same one with money succeeds, then the first costume is chosen again and the view is closed.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Resources/Template.h"
#include "Game/Battle/PreviewPlayer.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Costume/CostumeManagementView.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/Statics/CostumeData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Game/Rules.h"

using namespace Vantrel;

class CostumeView : public Rules {};

TEST_F(CostumeView, SellsEveryCostumeAndShowsItOnTheHero) {
    auto* view = Copy(Resources::Load<CostumeManagementView>("UI/Views/CostumeManagementView"));
    view->Init();
    int closed = 0;
    view->Show([&] { ++closed; }, {});
    auto cards = view->GetObject()->GetComponentsInChildren<CostumeForm>();
    ASSERT_EQ(cards.size(), CostumeData::GetAllData().size());
    EXPECT_TRUE(cards[0]->IsEquipped());

    CostumeForm* card = cards[2];
    // Kept for comparison: a new costume must put another object in its place.
    SceneObject* before = PreviewPlayer::Instance()->TF_Rotator();
    EXPECT_EQ(card->TMP_CostAmount->GetColor(), SO_ConfigData::Instance()->Color_RedError);
    card->OnButtonEvent(card->BTN_Purchase.Get());
    EXPECT_FALSE(card->IsPurchased());

    // Exactly the price, so the purchase must also succeed when nothing is left over.
    UserCurrencyManager::SetStackableItem(card->Data()->Cost_Type_Enum, card->Data()->Cost_Amount);
    card->OnButtonEvent(card->BTN_Purchase.Get());
    EXPECT_TRUE(card->IsPurchased());
    // Buying also puts the costume on, and so takes off the one worn before.
    EXPECT_TRUE(card->IsEquipped());
    EXPECT_FALSE(cards[0]->IsEquipped());
    EXPECT_NE(PreviewPlayer::Instance()->TF_Rotator(), before);

    cards[0]->OnButtonEvent(cards[0]->BTN_Select.Get());
    EXPECT_EQ(CostumeManager::EquipingCostumeID(), 1);
    EXPECT_FALSE(card->IsEquipped());
    // Closing reports back once and puts the preview away.
    view->OnButtonEvent(view->BTN_Close.Get());
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(PreviewPlayer::Instance()->GetObject()->IsActive());
}
