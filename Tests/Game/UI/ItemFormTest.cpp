/*
 * Fills item cards, a goods list, a cost label and a count gauge with given values and reads back
 * what their widgets show. The widgets are copies of templates loaded by path, so none of these
 * tests has to start a Play. Input that cannot be shown is tested too: ExpectError announces the
 * message just ahead of the call that raises it.
 */
#include "Game/UI/ItemForm.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Resources/Template.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UI/CostForm.h"
#include "Game/UI/StackableItemListView.h"
#include "Tests/Expect.h"
#include "Tests/Game/Rules.h"

using namespace Vantrel;
using enum E_StackableItemType;

class ItemForms : public Rules {};
template<class T> static T* Make(const char* path) { return Copy(Resources::Load<T>(path)); }

TEST_F(ItemForms, ShowWhatTheyAreGiven) {
    auto* card = Make<ItemForm>("UI/Parts/ItemForm");
    // These lambdas look their widget up again at every call, so they read the state left by the
    // latest SetForm.
    auto text = [&] { return card->GetObject()->Find("Count/TMP_Count")->GetComponent<Text>()->GetText(); };
    auto icon = [&] { return card->GetObject()->Find("Icon/IMG_Icon")->GetComponent<Image>()->GetSprite(); };
    auto* grade = card->GetObject()->Find("Frame/IMG_GradeFrame");

    card->SetForm(ItemFormFillInfo::CreateFillInfo_StackableItem(Stackable_Gem, 2500), true);
    EXPECT_EQ(text(), "X2.50K");
    EXPECT_EQ(icon()->Path(), "UserCurrency/Icons/Stackable_Gem");
    EXPECT_FALSE(grade->IsActive());
    // Ends up holding the id of the last row, so that the rarity test below fails for its rarity
    // alone and not for an unknown weapon.
    int weapon = 0;
    for (const WeaponData* row : WeaponData::GetAllData()) {
        weapon = row->id;
        card->SetForm(ItemFormFillInfo::CreateFillInfo_Weapon(1, weapon, E_Rarity::Epic));
        EXPECT_EQ(icon()->Path(), "Weapon/Icons_Face/" + row->IconSprite);
    }
    EXPECT_TRUE(grade->IsActive());

    // What it cannot show leaves the icon as it was.
    Sprite* before = icon();
    ExpectError("지원하지 않는 ItemType 입니다. type=Exp");
    card->SetForm(ItemFormFillInfo::CreateFillInfo_EXP(20));
    ExpectError("이미지가 없습니다!! : Weapon/Icons_Face/");
    card->SetForm(ItemFormFillInfo::CreateFillInfo_Weapon(1, 99999, E_Rarity::Rare));
    ExpectError("정의되지 않은 레어도입니다. =12");
    card->SetForm(ItemFormFillInfo::CreateFillInfo_Weapon(1, weapon, E_Rarity(12)));
    EXPECT_EQ(icon(), before);
    EXPECT_FALSE(grade->IsActive());
}

TEST_F(ItemForms, ListAndPriceGoods) {
    auto* list = Make<StackableItemListView>("UI/Parts/StackableItemListView");
    list->Show({{Stackable_Gold, 12}, {Stackable_Wood, 0}, {Stackable_Rock, 1500}});
    std::string shown;
    // Wood was given with an amount of 0 and gets no element, so three entries leave two texts.
    for (auto* row : list->GetObject()->GetComponentsInChildren<StackableItemListElement>()) shown += row->TMP_Amount->GetText() + " ";
    EXPECT_EQ(shown, "12 1.50K ");

    auto* price = Make<CostForm>("UserCurrency/Views/CostForm");
    price->SetForm(Stackable_Gold_T2, 1500);
    EXPECT_EQ(price->TMP_ScrollCount->GetText(), "x1.50K");
    EXPECT_EQ(price->IMG_Frame->GetColor(), SO_ConfigData::Instance()->Color_Gold);

    auto* gauge = Make<UIFrag_CountGauge>("UI/Parts/UIFrag_CountGauge");
    // Having exactly what is needed counts as enough: 5 of 5 lights the mark just as 7 of 5 does.
    for (auto [count, needed, isEnough] : {std::tuple{7, 5, true}, {5, 5, true}, {0, 5, false}}) {
        gauge->SetProgress(count, needed);
        EXPECT_EQ(gauge->GO_Upgradable->IsActive(), isEnough) << count;
    }
}
