/*
 * Goes through the screens where something can be bought and checks two rules about prices: quick
 * taps in one place pay only for what the first of them hit, and price displays follow the purse
 * while a screen is open. The screens table pairs a name with a function that opens the screen,
 * and both tests walk through it. The fixture prepares an advanced player, GoHome returns to the
 * bare lobby between tries, and Own sets all goods to one amount.
 */
#include "Engine/Canvas/Priced.h"
#include "Engine/Canvas/Text.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Scene.h"
#include "Engine/Input/Input.h"
#include "Game/Ability/AbilityPopupView.h"
#include "Game/Building/BuildingController.h"
#include "Game/Building/BuildingUpgradeView.h"
#include "Game/Chest/ChestManagementView.h"
#include "Game/Chest/ChestRewardView.h"
#include "Game/Common/ViewManager.h"
#include "Game/Costume/CostumeManagementView.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Gacha/SmithyUpgradePopup.h"
#include "Game/Gacha/WeaponGachaView.h"
#include "Game/InAppShop/InAppShopView.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UserCurrency/PlayerLevelUpRewardView.h"
#include "Game/Weapon/WeaponDetailView.h"
#include "Game/Weapon/WeaponManagementView.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>
#include <map>

using namespace Vantrel;
using Engine::Button;

namespace {

int32_t IdOf(const char* building) { return DataBase::Get<BuildingData>(building)->id; }
// Hides the side menu and brings it back in the close callback, so a closed screen leaves the
// lobby as the player knows it, with buttons below the thumb.
template<class View> void Open(const Args& arguments = {}) { // as the menu does
    ViewManager::HideView<LobbySideMenuButtons>();
    ViewManager::ShowView<View>([] { ViewManager::ShowView<LobbySideMenuButtons>(); }, arguments);
}
template<E_ShopTabCategory tab> void OpenShop() {
    Open<InAppShopView>();
    ViewManager::GetView<InAppShopView>()->LerpToTabCategory(tab);
}
// A chest has to be owned and revealed before the view opens, since the list of owned chests is
// passed in as its argument.
void OpenChestHouse() {
    ChestManager::AcquireChest(1);
    ChestManager::ForceRevealAllChest();
    Open<ChestManagementView>({ChestManager::OwnChestList()});
}

// Where things have a price, and what lies over them.
const std::pair<const char*, void (*)()> screens[] = {
    {"lobby", [] {}},
    {"abilities", [] { Open<AbilityPopupView>({0}); }},
    {"special upgrades", [] { Open<AbilityPopupView>({1}); }},
    {"weapons", [] { Open<WeaponManagementView>(); }},
    {"a weapon",
     [] {
         Open<WeaponManagementView>();
         // The detail view lies over the weapon list, so the list is opened first. Index 3 needs
         // at least four weapons, which the fixture provides.
         WeaponManager::ShowDetailView(WeaponManager::OwnList_DPSSort()[3]->UniqueId, nullptr);
     }},
    {"smith", [] { Open<WeaponGachaView>({IdOf(BuildingData::Smithy)}); }},
    {"smithy", [] { ViewManager::ShowView<SmithyUpgradePopup>(nullptr, {IdOf(BuildingData::Smithy)}); }},
    {"sawmill", [] { ViewManager::ShowView<BuildingUpgradeView>(nullptr, {IdOf(BuildingData::Lumbermill)}); }},
    {"hats", [] { Open<CostumeManagementView>(); }},
    {"chest house", OpenChestHouse},
    {"a chest",
     [] {
         OpenChestHouse();
         ChestManager::GetChestReward(1);
     }},
    {"packs", OpenShop<E_ShopTabCategory::Package>},
    {"boxes", OpenShop<E_ShopTabCategory::Chest>},
    {"crystals", OpenShop<E_ShopTabCategory::Gem>},
    {"exchange", OpenShop<E_ShopTabCategory::Exchange>},
    {"a new level", [] { ViewManager::GetView<PlayerLevelUpRewardView>()->OnShow(60); }},
};

// Somebody who has come far, and owns much or nothing.
class Taps : public testing::Test {
protected:
    // Opens all contents, ends the tutorial, installs the buildings and hands out weapons before
    // the screens are visited. Raising the level comes last, and the ten seconds let what it sets
    // off run out before GoHome clears the screen.
    Taps() {
        play.UntilGameScene();
        play.Seconds(3);
        for (auto& content : InfoOfEnum<E_OpenContentsType>().members)
            if (content.number) OnBoardingManager::TryOpenContents(E_OpenContentsType(content.number), true);
        OnBoardingManager::SetTutoProgress(E_TutoProgress::None);
        for (const char* house : {BuildingData::Bonfire, BuildingData::Smithy, BuildingData::Lumbermill})
            WorldManager::Instance().GetBuildingController(IdOf(house))->CheatChangeState(BuildingStateType::Installed);
        // Spreads 24 weapons over the ids 1001 to 1005, which gives four or five copies of each,
        // enough duplicates for merging.
        for (int i = 0; i < 24; ++i) WeaponManager::AcquireWeapon(1001 + i % 5, false, false);
        UserCurrencyManager::ForceSetLevel_AndFillExpAcc(50);
        play.Seconds(10);
        GoHome();
    }
    void GoHome() {
        // Hiding one window can bring up another through its close callback, so this repeats until
        // no screen is open. The level-up view is switched off by hand as well.
        do {
            ViewManager::HideAll();
            ViewManager::GetView<PlayerLevelUpRewardView>()->GetObject()->SetActive(false);
            ViewManager::ShowView<LobbySideMenuButtons>();
            play.Seconds(0.2);
        } while (ViewManager::IsScreenOpen());
    }
    static void Own(int64_t amount) {
        for (auto& type : InfoOfEnum<E_StackableItemType>().members)
            if (type.number >= 0) UserCurrencyManager::SetStackableItem(E_StackableItemType(type.number), amount);
    }
    Play play;
};

} // namespace

// Eight taps in one place, on every button of every screen: whatever opens and closes below the thumb, it pays for nothing but what it
// began with, and as long as that stays there.
TEST_F(Taps, PayOnlyForWhatTheFirstOneHit) {
    // Static because the handler below is turned into a plain function pointer by the +, and such
    // a lambda cannot capture locals.
    static int payments;
    static std::map<E_StackableItemType, int64_t> owned;
    Purse::OnChangeStackableItem.Add(+[](E_StackableItemType type, int64_t amount) {
        // Only a drop below the last known amount counts as a payment. A type seen for the first
        // time starts at 0, so its first report counts as none.
        payments += amount < owned[type];
        owned[type] = amount;
    });
    auto buttonAt = [](Vector2 pixel) {
        SceneObject* hit = Touches::Hit(pixel);
        return hit ? hit->GetComponentInParent<Button>() : nullptr;
    };
    size_t tried = 0;
    for (auto& [name, open] : screens) {
        open();
        play.Seconds(1);
        std::vector<Vector2> places;
        for (auto* button : Scene::Find("UILayerGroup")->GetComponentsInChildren<Button>()) {
            Vector2 pixel = RectTransform::Of(button->GetObject())->ScreenCenter();
            // Keeps only buttons that a tap on their centre would really reach; those covered by
            // something else or not usable are left out.
            if (button->GetObject()->IsActiveInHierarchy() && button->CanInteract() && buttonAt(pixel) == button) places.push_back(pixel);
        }
        tried += places.size();
        for (Vector2 place : places) {
            // Every place starts from a fresh screen and a full purse, so that earlier payments
            // cannot leave a button too poor to pay.
            GoHome();
            Own(1'000'000);
            open();
            play.Seconds(1);
            Button* first = buttonAt(place);
            std::string path = first ? first->Name() : "";
            bool isThere = first, isAsked = first && first->GetComponent<Priced>();
            for (int i = 0; i < 8; ++i) {
                Button* hit = buttonAt(place);
                // Once another button has been below the thumb this stays false, even if the first
                // one comes back.
                isThere &= hit == first;
                // If the first button had a price, one later tap on an answer button may pay, as
                // it confirms that purchase. The exchange uses this permission up, and it is
                // reached only when such a button is hit.
                bool isAnswer = hit && hit->GetComponent<Answer>() && std::exchange(isAsked, false);
                payments = 0;
                Input::Down(1, place);
                play.Seconds(0.05);
                Input::Up(1);
                // Alternates short and long pauses, so taps fall both into the opening of a window
                // and after it.
                play.Seconds(i % 2 ? 0.55 : 0.25);
                EXPECT_TRUE(!payments || isThere || isAnswer)
                    << name << ", " << path << ": tap " << i + 1 << " pays " << (hit ? hit->Name() : "");
            }
        }
        GoHome();
    }
    // Guards against an empty run: if the screens stopped opening, no button would be tried and
    // the loops would pass without a check.
    EXPECT_GT(tried, 80u);
}

// What can be paid looks so, also when he gains or spends something while he looks at it.
TEST_F(Taps, FindPricesThatKnowThePurse) {
    auto look = [] {
        std::string all;
        for (auto* graphic : Scene::Find("UILayerGroup")->GetComponentsInChildren<Graphic>()) {
            if (!graphic->GetObject()->IsActiveInHierarchy()) continue;
            const std::string& parent = graphic->GetObject()->Parent()->Name();
            bool isNewMark = graphic->Name() == "GO_New" || parent == "GO_New";
            if (graphic->Name() == "Particle" || isNewMark) continue; // goods that fly in, and what was not looked at yet
            if (graphic->GetObject()->GetComponentInParent<ChestRewardView>()) continue; // luck
            auto* text = dynamic_cast<Text*>(graphic);
            // Every visible graphic adds its parent and name, and texts add their words and colour
            // too, so a price that is coloured wrongly makes the two descriptions differ.
            all += parent + "/" + graphic->Name() + (text ? " " + text->GetText() + graphic->GetColor().ToHex() : "") + "\n";
        }
        return all;
    };
    for (auto& [name, open] : screens)
        for (int64_t amount : {0, 1'000'000}) {
            // Starts with the opposite amount, so the purse changes while the screen is open: from
            // 1'000'000 down to 0, then from 0 up. The same screen opened anew with the final
            // amount has to look alike.
            Own(1'000'000 - amount);
            open();
            play.Seconds(1);
            Own(amount);
            play.Seconds(2); // the counters run up
            std::string before = look();
            GoHome();
            open();
            Own(amount); // whatever was in the chest
            play.Seconds(2);
            EXPECT_EQ(before, look()) << name << " of somebody who owns " << amount << " now";
            GoHome();
        }
}
