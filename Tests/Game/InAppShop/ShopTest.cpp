#include "Engine/Canvas/Controls.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Services/Journal.h"
#include "Engine/Services/Script.h"
#include "Engine/Services/Services.h"
#include "Framework/Core/User.h"
#include "Framework/Util/SimpleLoading/SimpleLoading.h"
#include "Game/Common/ViewManager.h"
#include "Game/InAppShop/InAppShopView.h"
#include "Game/InAppShop/PagingScrollRect.h"
#include "Game/InAppShop/RewardResultView.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/InAppShop/ShopGachaView.h"
#include "Game/InAppShop/WeaponBox_Small.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/OnBoarding/OnBoardingUIArrow.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Shop.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UI/OptionView.h"
#include "Game/UserCurrency/StackableItemHud.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Play.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <unistd.h>

using namespace Vantrel;

namespace {

// Products and their costs, as the tables number them
constexpr int32_t videoCrystals = 151, crystals80 = 152, freeGold = 161, gold = 162, packOne = 101, packTwo = 102, starterPack = 111,
                  noAds = 112;

int32_t CostOf(int32_t product, size_t index = 0) { return ShopController::Instance().FindProduct(product)->_costGroup[index]._id; }

struct Shop : Play {
    explicit Shop(const std::string& folder = {}) : Play({}, folder) {
        UntilGameScene();
        Until([] { return !ShopController::Instance().ProductView().IsEmpty(); });
        OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenInAppShop, true);
    }
    std::string answers; // to purchases, one word each
    void Buy(int32_t product, size_t cost = 0) {
        ShopController::Instance().TryPurchase(
            {[this](const PurchaseResult& result) { answers += result._success ? "yes " : "no "; }, product, CostOf(product, cost)});
    }
};

} // namespace

// Whatever the wallet, the videos and the store do: a purchase is answered once, and the player has what he paid for, and no more.
TEST(ShopTest, APurchaseIsPaidOnceAndHandedOverOnce) {
    Shop shop;
    struct Case {
        const char* what;
        int32_t product;
        size_t cost;
        int64_t crystals; // before
        std::function<void(ServiceScript&)> outside;
        double seconds; // until it is over
        const char* answers;
        int64_t crystalsGained;
        bool isGoldGained = false;
    } cases[] = {
        {"gold for crystals", gold, 0, 100, {}, 0, "yes ", -30, true},
        {"gold for crystals that are not there", gold, 0, 29, {}, 0, "no ", 0},
        {"free gold", freeGold, 0, 0, {}, 0, "yes ", 0, true},
        {"free gold once more today", freeGold, 0, 0, {}, 0, "no ", 0},
        {"crystals for a video", videoCrystals, 0, 0, {}, 1, "yes ", 5},
        {"crystals for a video that was left early", videoCrystals, 0, 0, [](auto& s) { s.IsAdSkipped = true; }, 2, "", 0},
        {"crystals for a video that is refused", videoCrystals, 0, 0, [](auto& s) { s.AdShow.Error = "no"; }, 1, "", 0},
        {"crystals for a video that never comes", videoCrystals, 0, 0, [](auto& s) { s.AdShow.IsNever = true; }, 11, "", 0},
        {"the day's last video, a slow one", videoCrystals, 0, 0, [](auto& s) { s.AdShow.Delay = 6; }, 8, "yes ", 5},
        {"one video too many", videoCrystals, 0, 0, {}, 1, "no ", 0},
        {"crystals for money", crystals80, 0, 0, {}, 1, "yes ", 80},
        {"crystals for money, but no", crystals80, 0, 0, [](auto& s) { s.BuyResult = 0; }, 1, "no ", 0},
        {"a store that refuses", crystals80, 0, 0, [](auto& s) { s.StoreBuy.Error = "no"; }, 1, "no ", 0},
        {"a store that says it is there already", crystals80, 0, 0, [](auto& s) { s.BuyResult = 3; }, 1, "no ", 0},
        {"a slow store", crystals80, 0, 0, [](auto& s) { s.StoreBuy.Delay = 20; }, 21, "yes ", 80},
        {"a silent store", crystals80, 0, 0, [](auto& s) { s.StoreBuy.IsNever = true; }, 32, "no ", 0},
        {"a store that sells when nobody waits any more", crystals80, 0, 0, [](auto& s) { s.StoreBuy.Delay = 33; }, 35, "no ", 80},
    };
    for (auto& c : cases) {
        ServiceScript& script = Script();
        script.IsAdSkipped = false;
        script.BuyResult = 1;
        script.AdShow = script.StoreBuy = {};
        if (c.outside) c.outside(script);
        UserCurrencyManager::SetCrystal(c.crystals);
        int64_t goldBefore = UserCurrencyManager::Gold();
        shop.answers.clear();
        shop.Buy(c.product, c.cost);
        shop.Seconds(c.seconds);
        EXPECT_EQ(shop.answers, c.answers) << c.what;
        shop.Seconds(3); // nothing comes after it
        EXPECT_EQ(shop.answers, c.answers) << c.what;
        EXPECT_EQ(UserCurrencyManager::Crystal() - c.crystals, c.crystalsGained) << c.what;
        EXPECT_EQ(UserCurrencyManager::Gold() > goldBefore, c.isGoldGained) << c.what;
        EXPECT_FALSE(SimpleLoading::IsVisiblePartsOfScreen()) << c.what;
    }
    EXPECT_TRUE(Services::Store().Unfinished().empty());

    // What is free comes back at midnight, in an open shop too.
    auto left = [] { return ShopController::Instance().FindProduct(freeGold)->_costGroup[0].LeftCount(); };
    EXPECT_EQ(left(), 0);
    Time::SetUtcTicks(DateTime::UtcNow().Date().AddDays(1).ticks - 2 * DateTime::TicksPerSecond);
    shop.Seconds(0.5);
    EXPECT_EQ(left(), 0);
    shop.Seconds(3);
    EXPECT_EQ(left(), 1);

    // A video over midnight is the first of the new day.
    Time::SetUtcTicks(DateTime::UtcNow().Date().AddDays(1).ticks - 2 * DateTime::TicksPerSecond);
    shop.Buy(videoCrystals);
    shop.Seconds(3);
    auto& videos = ShopController::Instance().FindProduct(videoCrystals)->_costGroup[0];
    EXPECT_EQ(videos._currentPurchaseCount, 1);
}

TEST(ShopTest, ItsDoorTellsWhenADayOrAKeyBringsSomething) {
    Shop shop;
    SceneObject* mark = ViewManager::GetView<LobbySideMenuButtons>()->GetObject()->FindAnywhere("Shop")->FindAnywhere("GO_New_Merge");
    for (auto& [id, product] : ShopController::Instance().ProductView())
        for (size_t i = 0; i < product._costGroup.size(); ++i)
            while (ShopHelper::GetFreeCount({product._costGroup[i]}) > 0) {
                EXPECT_TRUE(mark->IsActive());
                shop.Buy(id, i);
                shop.Seconds(2);
            }
    EXPECT_FALSE(mark->IsActive());
    for (int keys : {1, 0}) {
        UserCurrencyManager::SetStackableItem(E_StackableItemType::Stackable_Key_T3, keys);
        EXPECT_EQ(mark->IsActive(), keys > 0);
    }
    Time::SetUtcTicks(DateTime::UtcNow().Date().AddDays(1).ticks);
    shop.Seconds(2);
    EXPECT_TRUE(mark->IsActive());
}

// The game ends in the moment in which the store takes the money; or the store never hears that all went well.
TEST(ShopTest, WhatWasPaidOutlivesTheGame) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        play.UntilGameScene();
        play.Seconds(2);
        Services::Store().Buy("Sornet.con.usd.gem1_1.99", [](StoreResult, const std::string&) { _exit(0); });
        play.Seconds(2);
        ADD_FAILURE() << "The store did not answer.";
    });
    Play::Before(folder.path, [](Play& play) {
        Script().StoreSetUp.Error = "offline"; // for a while
        play.UntilGameScene();
        play.Seconds(10);
        Script().StoreSetUp.Error = "";
        Script().StoreFinish.IsNever = true;
        play.Until([] { return UserCurrencyManager::Crystal() == 80; }, 90);
        _exit(0); // what belongs to it was saved in the same moment
    });
    Shop shop(folder.path);
    shop.Seconds(5);
    EXPECT_EQ(UserCurrencyManager::Crystal(), 80);
    EXPECT_TRUE(ShopController::Instance().IsPaidUser());
    EXPECT_TRUE(Services::Store().Unfinished().empty());
}

// A pack makes way for the next of its series; without the breaks there is nothing left to sell against them.
TEST(ShopTest, WhatIsBoughtForGoodIsNotSoldAgain) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        play.UntilGameScene();
        play.Seconds(2);
        ViewManager::ShowView<InAppShopView>();
        play.Seconds(1);
        play.Tap("InAppShopView/Safe/HLG_Toggles/Tab0/BTN_Self");
        play.Seconds(1);
        play.Tap("SpecialPack/BTN_Frame");
        play.Until([] { return ViewManager::GetView<RewardResultView>()->GetObject()->IsActive(); });
        play.Seconds(1);
        play.Tap("RewardResultView/BTN_Self");
        ShopController::Instance().TryPurchase({{}, noAds, CostOf(noAds)});
        play.Seconds(2);
    });
    Shop shop(folder.path);
    EXPECT_EQ(UserCurrencyManager::Crystal(), 1500);
    EXPECT_TRUE(User::NoAds());
    ViewManager::ShowView<InAppShopView>();
    shop.Seconds(1);
    auto isSold = [](int32_t product) {
        auto* page = ViewManager::GetView<InAppShopView>()->GetObject();
        auto buttons = page->GetComponentsInChildren<CostInfoBehavior>();
        return std::ranges::any_of(buttons, [product](auto* button) { return button->_productID == product; });
    };
    EXPECT_FALSE(isSold(packOne));
    EXPECT_TRUE(isSold(packTwo));
    EXPECT_FALSE(isSold(noAds));
}

// The tab that shines is that of what one sees; one whose packs are all sold never does.
TEST(ShopTest, ASoldOutTabStandsForNothing) {
    Shop shop;
    auto* view = ViewManager::GetView<InAppShopView>();
    auto after = [&](Vector2 tap) {
        shop.Tap(tap);
        shop.Seconds(1);
        for (auto* tab : view->GetObject()->GetComponentsInChildren<ShopTabButton>())
            if (tab->IsOn()) return tab->TabCategory();
        return E_ShopTabCategory::Unknown;
    };
    const Vector2 packs{264, 125}, crystals{447, 125};
    auto buy = [&](std::initializer_list<int32_t> products) {
        for (int32_t product : products) {
            shop.Buy(product);
            shop.Seconds(1);
        }
        ViewManager::ShowView<InAppShopView>();
        shop.Seconds(1);
    };
    buy({packOne, packTwo, 103, 104, 105, 106});
    EXPECT_EQ(after(packs), E_ShopTabCategory::Package);
    ViewManager::HideView<InAppShopView>();
    buy({starterPack, noAds});
    EXPECT_EQ(after(packs), E_ShopTabCategory::Chest);
    EXPECT_EQ(after(crystals), E_ShopTabCategory::Gem);
}

// On a new phone, or without his files, the store knows it.
TEST(ShopTest, WhatTheStoreSaysIsHisIsNotSoldAgain) {
    for (int answer : {2, 3})
        Play::Before({}, [answer](Play& play) {
            play.UntilGameScene();
            play.Seconds(2);
            Script().BuyResult = answer;
            for (int32_t product : {noAds, crystals80}) ShopController::Instance().TryPurchase({{}, product, CostOf(product)});
            play.Seconds(2);
            EXPECT_TRUE(User::NoAds());
            EXPECT_EQ(ShopController::Instance().GetPurchaseRecord(noAds), 1);
            EXPECT_EQ(UserCurrencyManager::Crystal(), 0);
        });
}

// Sixty boxes without luck: an Epic weapon is due after each ten, a Legendary one after forty, and never two promises in one box.
TEST(ShopTest, BoxesKeepTheirPromises) {
    Shop shop;
    auto save = SaveDataManager::GetData<SaveData_Shop>();
    auto open = [&](int32_t epic, int32_t legendary) {
        save->SetPityProgressCount(1, E_Rarity::Epic, epic);
        save->SetPityProgressCount(1, E_Rarity::Legendary, legendary);
        return ShopController::Instance().OpenWeaponBox(1, 1).at(0).Rarity;
    };
    for (int i = 0; i < 5; ++i) {
        EXPECT_EQ(open(9, 0), E_Rarity::Epic);
        EXPECT_EQ(save->GetPityProgressCount(1, E_Rarity::Epic), 0);
        EXPECT_EQ(save->GetPityProgressCount(1, E_Rarity::Legendary), 1);
        EXPECT_EQ(open(9, 39), E_Rarity::Legendary); // the Epic one has to wait for the next box
        EXPECT_EQ(save->GetPityProgressCount(1, E_Rarity::Epic), 10);
        EXPECT_EQ(ShopController::Instance().OpenWeaponBox(1, 1).at(0).Rarity, E_Rarity::Epic);
    }
    size_t before = WeaponManager::OwnList().Count();
    int sinceEpic = 0;
    open(0, 0);
    for (auto& card : ShopController::Instance().OpenWeaponBox(1, 60)) {
        sinceEpic = card.Rarity == E_Rarity::Epic ? 0 : sinceEpic + 1;
        EXPECT_LT(sinceEpic, 12);
        ASSERT_TRUE(WeaponManager::GetWeaponStatus(card.UniqueId));
    }
    EXPECT_EQ(WeaponManager::OwnList().Count(), before + 61);
}

// A thumb in the shop: ten boxes with all their cards, one more, and back to the world.
TEST(ShopTest, BoxesAreOpenedByHand) {
    Shop shop;
    UserCurrencyManager::SetCrystal(1000);
    ViewManager::ShowView<InAppShopView>();
    auto* page = ViewManager::GetView<InAppShopView>();
    auto* boxes = ViewManager::GetView<ShopGachaView>();
    shop.Seconds(1);
    size_t before = WeaponManager::OwnList().Count();
    shop.Tap("WeaponBox_Legendary/BTN_10");
    EXPECT_EQ(UserCurrencyManager::Crystal(), 190);
    EXPECT_EQ(WeaponManager::OwnList().Count(), before + 10);
    shop.Tap("ShopGachaView/Box/BTN_Skip"); // opens
    shop.Tap("ShopGachaView/Box/BTN_Skip"); // does not wait
    shop.Seconds(0.8);
    shop.Tap(Vector2(360, 450)); // one tap too many: the first card can't be read yet, and stays
    shop.Seconds(0.6);
    for (int card = 0; card < 10; ++card) {
        EXPECT_TRUE(boxes->GetObject()->IsActive());
        if (card % 2)
            shop.Tap("ShopGachaView/Info/Buttons/BTN_Continue");
        else
            shop.Tap(Vector2(360, 450)); // anywhere
    }
    shop.Seconds(1);
    shop.Tap("ShopGachaView/Info/Buttons/BTN_Continue"); // below all ten of them
    EXPECT_FALSE(boxes->GetObject()->IsActive());

    shop.Tap("WeaponBox_Small/BTN_Free");
    EXPECT_TRUE(boxes->GetObject()->IsActive());
    shop.Seconds(1);
    shop.Tap("ShopGachaView/Box/BTN_Skip");
    shop.Seconds(3);
    shop.Tap("ShopGachaView/Info/Buttons/BTN_Continue");
    EXPECT_FALSE(boxes->GetObject()->IsActive());
    EXPECT_EQ(WeaponManager::OwnList().Count(), before + 11);
    shop.Tap("InAppShopView/Safe/RTF_top/BTN_Exit");
    EXPECT_FALSE(page->GetObject()->IsActive());
}

TEST(ShopTest, CrystalsFlyToTheCounterInFrontAlsoWhenTheLobbyGetsItsFirst) {
    Shop shop;
    ViewManager::ShowView<InAppShopView>();
    auto* inFront = StackableItemHudPool::GetItemHud(E_StackableItemType::Stackable_Crystal);
    ASSERT_TRUE(inFront);
    UserCurrencyManager::SetCrystal(5);
    EXPECT_EQ(StackableItemHudPool::GetItemHud_All(E_StackableItemType::Stackable_Crystal)->size(), 2u);
    EXPECT_EQ(StackableItemHudPool::GetItemHud(E_StackableItemType::Stackable_Crystal), inFront);
}

// No store, no shop window: the game sells for crystals all the same, and whoever comes by a counter without a shelf gets out again.
TEST(ShopTest, OpensWithoutAStore) {
    TestFolder folder;
    Play play({}, folder.path);
    Script().StoreSetUp.IsNever = true;
    play.UntilGameScene();
    ViewManager::ShowView<InAppShopView>(); // before anybody knows the prices
    play.Seconds(8);
    play.Tap("InAppShopView/Safe/HLG_Toggles/Tab0/BTN_Self");
    play.Tap("InAppShopView/Safe/RTF_top/BTN_Exit");
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenInAppShop, true);
    UserCurrencyManager::SetCrystal(100);
    ShopController::Instance().ShowViewAndLerpToStackableTab(E_StackableItemType::Stackable_SoulStone); // sold, but on no shelf of its own
    play.Seconds(2);
    std::string price;
    EXPECT_FALSE(ShopHelper::TryGetLocalPrice(ShopController::Instance().FindProduct(crystals80)->_costGroup[0], "", price));
    EXPECT_EQ(price, "-");
    ShopController::Instance().TryPurchase({{}, gold, CostOf(gold)});
    EXPECT_EQ(UserCurrencyManager::Crystal(), 70);
    play.Tap("InAppShopView/Safe/RTF_top/BTN_Exit");
    EXPECT_FALSE(ViewManager::GetView<InAppShopView>()->GetObject()->IsActive());

    Script().StoreSetUp = {1}; // there it is
    ViewManager::ShowView<InAppShopView>();
    play.Seconds(2);
    ShopController::Instance().TryPurchase({{}, crystals80, CostOf(crystals80)});
    play.Seconds(1);
    EXPECT_EQ(UserCurrencyManager::Crystal(), 150);
}

// The guide to a new player's first box: the lobby's door, the box. Nothing else in the shop can be touched meanwhile.
TEST(ShopTest, AGuideLeadsToTheFirstBox) {
    Shop shop;
    shop.Seconds(5); // the door opens
    auto arrowIsOn = [](std::string_view what) {
        auto* arrow = Scene::FindComponent<OnBoardingUIArrow>();
        for (SceneObject* object = arrow ? arrow->GetObject() : nullptr; object; object = object->Parent())
            if (object->Name() == what) return true;
        return false;
    };
    OnBoardingManager::SetTutoProgress(E_TutoProgress::PurchaseShopFirstChest);
    shop.Seconds(1);
    shop.Tap("LobbySideMenuButtons/Shop/BTN_Click");
    shop.Seconds(1);
    EXPECT_TRUE(arrowIsOn("BTN_Keys"));
    auto* arrow = RectTransform::Of(Scene::FindComponent<OnBoardingUIArrow>()->GetObject()->FindAnywhere("Arrow"));
    EXPECT_LT(arrow->ScreenCenter().y, 1280 - 96 / 3); // all of it is to be seen
    auto* group = arrow->GetObject()->GetComponentInParent<CanvasGroup>();
    ViewManager::ShowView<OptionView>();
    shop.Frames(2);
    EXPECT_EQ(group->Alpha(), 0) << "it shows through";
    ViewManager::HideView<OptionView>();
    shop.Seconds(1);
    EXPECT_EQ(group->Alpha(), 1);
    auto* words = Scene::FindComponent<WeaponBox_Small>()->GetObject()->FindAnywhere("TMP_Desc");
    EXPECT_GT(std::abs(arrow->ScreenCenter().y - RectTransform::Of(words)->ScreenCenter().y), 60); // and it hides none of them
    shop.Tap({450, 110});                                                                          // another tab
    shop.Tap({360, 640});                                                                          // a pack
    shop.Seconds(1);
    EXPECT_TRUE(arrowIsOn("BTN_Keys"));
    shop.Tap("WeaponBox_Small/BTN_Free");
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::PurchaseShopFirstChest, 0), 1);
}

// A swipe over the packs turns one page, a short one none, and up and down it is the whole page that moves.
TEST(ShopTest, PacksTurnByWholePages) {
    Shop shop;
    ViewManager::ShowView<InAppShopView>();
    auto* view = ViewManager::GetView<InAppShopView>();
    auto* packs = view->GetObject()->GetComponentInChildren<PagingScrollRect>();
    shop.Seconds(1);
    shop.Tap("InAppShopView/Safe/HLG_Toggles/Tab0/BTN_Self");
    shop.Seconds(1);
    float shelf = view->RTF_ScrollContent->AnchoredPosition().y;
    auto swipe = [&](Vector2 way) {
        shop.Drag({{360, 400}, {360 + way.x, 400 + way.y}}, 0.2);
        shop.Seconds(1);
        return packs->CurPageIndex();
    };
    EXPECT_EQ(swipe({-40, 0}), 0);
    EXPECT_EQ(swipe({-200, 0}), 1);
    EXPECT_NEAR(packs->Content()->AnchoredPosition().x, -720, 1);
    EXPECT_EQ(swipe({-200, 0}), 1); // the last one
    EXPECT_EQ(swipe({200, 0}), 0);
    EXPECT_EQ(view->RTF_ScrollContent->AnchoredPosition().y, shelf);
    EXPECT_EQ(swipe({0, -200}), 0);
    EXPECT_GT(view->RTF_ScrollContent->AnchoredPosition().y, 100);

    Thumb::Drag({{360, 300}, {160, 300}}, 1, Time::InterfaceNow());
    shop.Seconds(0.8);
    ViewManager::HideView<InAppShopView>(); // below the finger
    shop.Seconds(1);
}
