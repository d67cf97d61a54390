/*
 * Takes one stack place through filling, popping, overfilling, emptying into the inventory and
 * release, and compares after these steps what it counts with what hangs under its points.
 * MakePlace builds the place from markup, and Lie turns the children of its points into a text
 * that can be compared. The steps share one place, so the numbers of each rest on what the earlier
 * ones left there.
 */
#include "Game/DivadaVadad/StackPlace.h"
#include "Engine/Resources/Template.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;
using enum E_StackableItemType;

namespace {

// The parsed object serves just as a pattern: the copy is what gets used, so the pattern is
// destroyed before Init.
StackPlace_Base* MakePlace(const std::string& fields) {
    SceneObject* original = Template::Parse("<StackPlace_Base points='P1, P2' stackCurve='linear' " + fields +
                                                "><Object name='P1'/><Object name='P2' position='2 0 0'/></StackPlace_Base>",
                                            "Place.xml", "Place");
    auto* place = Copy(original)->GetComponent<StackPlace_Base>();
    Destroy(original);
    place->Init();
    return place;
}
// "1.0 2.0 1.1": point and level of each thing, in the order of coming
std::string Lie(StackPlace_Base* place) {
    // The level is the local height divided by 0.4; adding 0.5 before the cut rounds it, so 0.79
    // gives 2.475 and thus 2.
    std::string text;
    for (SceneObject* point : place->GetObject()->Children())
        for (SceneObject* item : point->Children())
            text += point->Name() + "." + std::to_string(int(item->LocalPosition().y / 0.4f + 0.5f)) + " ";
    return text;
}

} // namespace

TEST(StackPlace, TakesItsPointsInTurnAndGivesBackWhatCameLast) {
    Play play;
    play.UntilGameScene();
    play.Seconds(6);
    StackPlace_Base* place = MakePlace("maximumCountByPoint='3' useOverStacking='true'");
    place->ImmediatePush(Stackable_Wood, 5);
    EXPECT_EQ(Lie(place), "P1.0 P1.1 P1.2 P2.0 P2.1 ");
    // The points fill in turn, so the fifth thing lies at P1.2 and the fourth at P2.1: these two
    // go first.
    for (int i = 0; i < 2; ++i) place->Pop()->Return();
    EXPECT_EQ(Lie(place), "P1.0 P1.1 P2.0 ");
    place->TryPush(StackableItemPoolManager::Get(Stackable_Rock), false); // flies to the place that became free
    play.Seconds(0.5);
    EXPECT_EQ(Lie(place), "P1.0 P1.1 P2.0 P2.1 ");

    place->ImmediatePush(Stackable_Wood, 4); // two more than can be seen
    EXPECT_EQ(place->CurStackCount(), 8);
    EXPECT_EQ(place->GetStackingCountAbout({Stackable_Wood, Stackable_Rock, Stackable_Gold}), 8);
    EXPECT_EQ(Lie(place), "P1.0 P1.1 P1.2 P2.0 P2.1 P2.2 ");
    play.Seconds(80); // longer than things last in the field
    EXPECT_EQ(Lie(place), "P1.0 P1.1 P1.2 P2.0 P2.1 P2.2 ");
    StackableItem* counted = place->Pop();
    EXPECT_EQ(counted->ItemType(), Stackable_Wood);
    counted->Return();
    EXPECT_EQ(place->CurStackCount(), 7);

    place->PopAll_ToInventoryPlace(place->GetObject());
    play.Seconds(1.5);
    EXPECT_EQ(place->CurStackCount(), 0);
    EXPECT_EQ(Lie(place), "");
    EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(Stackable_Wood), 5);
    EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(Stackable_Rock), 1);
    // A released place refuses the push, so the thing stays with the caller, who has to return it.
    place->Release();
    StackableItem* late = StackableItemPoolManager::Get(Stackable_Wood);
    EXPECT_FALSE(place->TryPush(late, true));
    late->Return();
}
