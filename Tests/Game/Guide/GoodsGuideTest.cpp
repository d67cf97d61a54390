/*
 * Checks what the guiding arrow points at when a task, the hero's goods or his place change. A
 * test jumps to a quest with SkipToQuest, sets gold and goods, lets the game run for a moment and
 * then compares the guide's position with that of living objects. When the price can be paid, the
 * guide hides and the FixedArrow over the building site takes its place. Destination decides
 * whether the main quest or an errand is followed. The guide answers with a delay, so a check
 * right after a change would still see the old goal.
 */
#include "Game/Guide/GoodsGuide.h"
#include "Engine/Core/Scene.h"
#include "Engine/Navigation/NavMesh.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/DivadaVadad/GiftChestSigns.h"
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Quest/Destination.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Quest/QuestPanelView.h"
#include "Game/Quest/QuestViewManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/EnemyData.h"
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
    play.SkipToQuest(BuildTheSmithy);
    auto& world = WorldManager::Instance();
    BuildingBase* smithy = world.GetBuildingController(BuildingData::Smithy)->BuildingObject();
    auto* guide = Scene::FindComponent<GoodsGuide>();
    // Sets all three amounts anew, so nothing is left from the case before, and gives the panel
    // and the guide two seconds to follow.
    auto have = [&](int64_t gold, int64_t stones, int64_t carriedStones) {
        UserCurrencyManager::SetGold(gold);
        UserCurrencyManager::SetStackableItem(Stackable_Rock, stones);
        UserCurrencyManager::SetStackableItem_Cargo(Stackable_Rock, carriedStones);
        play.Seconds(2);
    };
    // The kind of thing is passed as an empty std::type_identity, because a template lambda can't
    // simply be called with its type in angle brackets. Inactive things are left out, since they
    // may still lie where the guide is.
    auto leadsTo = [&]<class Thing>(std::type_identity<Thing>) {
        return std::ranges::any_of(Living<Thing>(), [&](const Thing* thing) {
            return thing->GetObject()->IsActiveInHierarchy() &&
                   Distance(thing->GetObject()->Position(), guide->GetObject()->Position()) < 0.5f;
        });
    };
    auto* task = Scene::FindComponent<QuestPanelView>();
    auto isRed = [&](size_t cost) { return task->LIST_CLS_Cost[cost].TMP_Amount->GetColor() == SO_ConfigData::Instance()->Color_RedError; };
    // Cost 0 is the gold and cost 1 the stones. Without gold the guide leads to a foe, and without
    // stones to something that can be harvested.
    have(0, 100, 0);
    EXPECT_TRUE(task->GO_Price->IsActive());
    EXPECT_EQ(task->LIST_CLS_Cost[1].TMP_Amount->GetText(), "10");
    EXPECT_TRUE(isRed(0) && !isRed(1));
    EXPECT_TRUE(guide->IsShown());
    EXPECT_TRUE(leadsTo(std::type_identity<Enemy>()));
    EXPECT_FALSE(smithy->Core()->FixedArrow->IsActive());
    have(1000, 0, 0);
    EXPECT_TRUE(leadsTo(std::type_identity<HarvestableObject>()));
    // The price is 10 stones, and the 10 in his pockets cover it although none are in the store.
    have(1000, 0, 10); // what he carries pays as well
    EXPECT_FALSE(isRed(0) || isRed(1));
    EXPECT_FALSE(guide->IsShown());
    EXPECT_TRUE(smithy->Core()->FixedArrow->IsActive());

    BuildingController* quarry = world.GetBuildingController(BuildingData::Quarry);
    quarry->CheatChangeState(BuildingStateType::Installed);
    quarry->SetCurStorgeAmount(100);
    // First from where he stands and then from a place far off, so that the choice of the quarry
    // can't come from its being the nearest.
    for (const Vector3& place : {Player::Instance()->CurPosition(), Vector3(-14, 0, -60)}) {
        Player::Instance()->ForceMove(place);
        have(1000, 0, 0); // what lies ready comes before the rocks, also from afar
        EXPECT_LT(Distance(quarry->BuildingObject()->Core()->BuildingRange->GetObject()->Position(), guide->GetObject()->Position()), 0.5f);
    }

    // The task can't be done in one go, so the panel shows the next step towards it: first the
    // bonfire to level 2, then the quarry to level 2, and level 3 is named as the goal.
    constexpr int32_t QuarryToLevel3 = 52; // which the fire doesn't allow yet
    world.GetBuildingController(BuildingData::Bonfire)->CheatChangeState(BuildingStateType::Installed);
    play.SkipToQuest(QuarryToLevel3);
    EXPECT_TRUE(play.Until([&] { return task->TMP_Desc->GetText() == "First: Bonfire to Lv2"; }));
    world.GetBuildingController(BuildingData::Bonfire)->SetBuildingLevel(2);
    // The finished step stays in view for a while before the next replaces it. One second later it
    // must still be there, and after two more it must be gone.
    play.Seconds(1);
    EXPECT_TRUE(task->GO_Frame_Achieved->IsActive());
    EXPECT_EQ(task->TMP_DescCompleted->GetText(), "First: Bonfire to Lv2");
    EXPECT_EQ(task->TMP_MissionComplete->GetText(), "DONE");
    play.Seconds(2);
    EXPECT_FALSE(task->GO_Frame_Achieved->IsActive());
    EXPECT_EQ(task->TMP_Desc->GetText(), "Quarry to Lv2 (of 3)");
}

// Somebody so strong need fear nobody, and the richest foes live behind gates that are still closed.
TEST(GoodsGuide, LeadsToNobodyBehindAClosedGate) {
    constexpr int32_t BuildTheWorkshop = 67;
    Play play;
    play.UntilGameScene();
    // The level has to be set before the quest begins to look for gold, so that strength rules out
    // no foe and the closed gates are the one thing that does.
    UserCurrencyManager::CheatSetLevel(50);
    play.SkipToQuest(BuildTheWorkshop);
    UserCurrencyManager::SetGold(0);
    play.Seconds(2);
    auto* guide = Scene::FindComponent<GoodsGuide>();
    EXPECT_TRUE(guide->IsShown());
    // Points on the same piece of the navigation mesh are joined by walkable ground. The guide and
    // the hero must share a piece, wherever the goal itself may be.
    EXPECT_EQ(NavMesh::PieceAt(guide->GetObject()->Position(), 1), NavMesh::PieceAt(Player::Instance()->CurPosition(), 1));
}

// After a defeat a clock hangs over what he lost, and the way there is shown.
TEST(GoodsGuide, LeadsBackToThePockets) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    Player* hero = Player::Instance();
    hero->ForceMove({0, 0, -12});
    UserCurrencyManager::AddStackableItem_Cargo(Stackable_Gold, 30);
    play.Seconds(1);
    // With 1 health left, the hit of 100 is sure to be deadly.
    hero->SetHp(1);
    hero->Damaged(100, hero, false, true, false);
    ASSERT_FALSE(hero->IsAlive());
    play.Until([&] { return hero->IsAlive(); });
    // Looks the clock up anew on each call, since it comes and goes during the test and a kept
    // pointer would outlive it. An empty result counts as false, so the function itself serves as
    // a condition to wait for.
    auto clock = [] { return Scene::FindComponent<GiftChestNavigator>(); };
    ASSERT_TRUE(play.Until(clock, 3));
    auto* guide = Scene::FindComponent<GoodsGuide>();
    // The lost goods scatter around the place of the defeat, so the guide may be up to 4 away from
    // it.
    EXPECT_LT(Distance(guide->GetObject()->Position(), {0, 0, -12}), 4);
    Ref<SceneObject> giant = SceneObject::Create("Giant");
    giant->SetPosition(hero->CurPosition() + Vector3(3, 0, 3));
    CameraManager::Instance()->AddOpponent(giant.Get());
    play.Seconds(2);
    EXPECT_TRUE(CameraManager::HasOpponent() && clock()->GetObject()->FindAnywhere("RTF_Point")->IsActive())
        << "beside a giant he loses them";
    // Kept so that he can come back to the same distance from his goods after the long way off.
    const Vector3 place = hero->CurPosition();
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime); // the bridge is open
    hero->ForceMove({9, 0, -63});
    play.Seconds(1.5);
    EXPECT_TRUE(clock()) << "it is much to him";
    // What a way is worth depends on how much he can carry: thirty coins are much for small
    // pockets and little for pockets of 1000. Nothing but the limit changes here, so the clock
    // can't vanish for another reason.
    UserCurrencyManager::SetMaxCargo(1000);
    EXPECT_TRUE(play.Until([&] { return !clock(); }, 1.5)) << "thirty coins aren't worth that way";
    // The clock returns when he is near again, so it had just been hidden and the goods were still
    // lying there. It goes for good when their time is over.
    hero->ForceMove(place);
    EXPECT_TRUE(play.Until(clock, 1.5));
    EXPECT_TRUE(play.Until([&] { return !clock(); }, StackableItemHelper::ITEM_LIFETIME + 1)); // they are gone
}

// Who leaves after a defeat finds there what he had not yet fetched, and the way to it; what he has fetched is in his pockets.
TEST(GoodsGuide, LeadsBackToThePocketsAlsoAfterARestart) {
    // Sums the amounts and not the pieces, because one piece can stand for several coins. Only
    // what is active and within 4 of the place of the defeat counts.
    auto lying = [] {
        int64_t sum = 0;
        for (const StackableItem* piece : Living<StackableItem>())
            if (piece->IsActiveAndEnabled() && Distance(piece->GetObject()->Position(), {0, 0, -12}) < 4) sum += piece->Amount();
        return sum;
    };
    TestFolder folder;
    Play::Before(folder.path, [&](Play& play) {
        play.UntilGameScene();
        play.Seconds(4);
        Player* hero = Player::Instance();
        hero->ForceMove({0, 0, -12});
        // The pockets hold 10, while 300 are put in and lost. On his return he can therefore fetch
        // just a part, and the rest has to be there after the restart.
        UserCurrencyManager::SetMaxCargo(10);
        UserCurrencyManager::AddStackableItem_Cargo(Stackable_Gold, 300);
        hero->Damaged(1'000'000, hero, false, true, false);
        // Besides being alive he must obey the stick again, or he would be moved back to the goods
        // too early.
        play.Until([&] { return hero->IsAlive() && hero->EnableJoyStickControl(); });
        EXPECT_EQ(lying(), 300);
        hero->ForceMove({0, 0, -12});
        play.Until([] { return UserCurrencyManager::CurCargo() > 0; });
        play.Frames(2);
        // _exit ends the process on the spot, without destructors or exit handlers, so the next
        // session finds just what had been saved until then. The exit code is 1 if a check has
        // failed and 0 if not.
        _exit(testing::Test::HasFailure());
    });
    // The first of these sessions ends early, so the second shows that goods that have been
    // restored once survive another restart. The second then stays until their time is over.
    for (bool isLast : {false, true})
        Play::Before(folder.path, [&](Play& play) {
            play.UntilGameScene();
            play.Seconds(3);
            EXPECT_GT(lying(), 0);
            // Whatever was fetched or not, the coins on the ground, in the pockets and in the
            // purse must add up to the 300 he lost: none vanish and none are doubled.
            EXPECT_EQ(lying() + UserCurrencyManager::CurCargo() + UserCurrencyManager::Gold(), 300);
            EXPECT_TRUE(Scene::FindComponent<GiftChestNavigator>());
            if (isLast) play.Seconds(StackableItemHelper::ITEM_LIFETIME_GIANT);
        });
    Play play({}, folder.path);
    play.UntilGameScene();
    play.Seconds(3);
    EXPECT_EQ(lying(), 0); // their time was over
}

// A new task elsewhere waits for so long.
TEST(GoodsGuide, LeadsOnAmongThoseOfWhomHeHasBeatenSome) {
    constexpr int32_t Errands = 2, BeatMittens = 212;
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    play.SkipToQuest(30);
    // The errands may have been handed out on the way to quest 30, and are received here just if
    // they are missing.
    if (!QuestManager::GetQuestInfo(Errands)) QuestManager::ReceiveQuest(Errands);
    play.SkipToQuest(BeatMittens);
    const int32_t mitten = DataBase::Require<EnemyData>("CH4_IceGoblin")->id;
    // One kill makes the errand a begun one. That alone isn't enough to hold the arrow: from afar
    // the new main quest takes it, and beside the camp the errand keeps it.
    GlobalEventManager::AddEventCount(E_GlobalEventType::Kill_SpecificEnemy, 1, mitten);
    play.SkipToQuest(31);
    EXPECT_EQ(Destination::FollowedGroup(), QuestManager::MAIN_QUEST_GROUP_ID) << "they are far away";
    Player::Instance()->ForceMove(WorldManager::Instance().FindEnemySpawnGroup(mitten)->GetObject()->Position());
    // It takes a further new task to see the difference, because the choice is made when a task
    // arrives.
    play.SkipToQuest(32);
    EXPECT_EQ(Destination::FollowedGroup(), Errands);
}

// Whoever says OK to an errand is led to what it wants, and waits for its foe where that will be; who only reads it isn't. When it is done,
// the arrow leads on in the main quest.
TEST(GoodsGuide, LeadsToWhatAnErrandWants) {
    constexpr int32_t Errands = 2, GardenWall = 204, ItWoreAHat = 207, LargeAndRude = 208;
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    play.SkipToQuest(30);
    if (!QuestManager::GetQuestInfo(Errands)) QuestManager::ReceiveQuest(Errands);
    auto* guide = Scene::FindComponent<GoodsGuide>();
    play.SkipToQuest(GardenWall);
    // The same popup is closed in both ways. Closing leaves the main quest in charge and
    // confirming hands the arrow to the errands; in the other order the second case could not tell
    // whether closing changes anything.
    for (auto [button, followed] : {std::pair("BTN_Close", QuestManager::MAIN_QUEST_GROUP_ID), {"BTN_Confirm", Errands}}) {
        QuestViewManager::ShowQuestPopup(GardenWall);
        play.Seconds(1);
        play.Tap(std::string("QuestPopupView/") + button);
        EXPECT_EQ(Destination::FollowedGroup(), followed);
    }
    EXPECT_TRUE(play.Until(
        [&] {
            return std::ranges::any_of(Living<HarvestableObject>(), [&](const HarvestableObject* thing) {
                return thing->Goods() == E_StackableItemType::Stackable_Rock && guide->IsShown() &&
                       thing->GetObject()->Position() == guide->GetObject()->Position();
            });
        },
        3));
    // Moving on to the next errand finishes the one before, which gives the arrow back to the main
    // quest. Therefore Follow has to be called again after each such step.
    play.SkipToQuest(ItWoreAHat);
    EXPECT_EQ(Destination::FollowedGroup(), QuestManager::MAIN_QUEST_GROUP_ID);
    Destination::Follow(Errands);
    EnemySpawner* camp =
        WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>(std::string_view(EnemyData::CH2_Goblin_Gold))->id);
    // Eight beside the camp he is close to it, but not on the spot that the guide is compared
    // with.
    Player::Instance()->ForceMove(camp->GetObject()->Position() + Vector3(-8, 0, 0));
    auto leadsTo = [&](const Vector3& place) { return guide->IsShown() && Distance(guide->GetObject()->Position(), place) < 0.5f; };
    ASSERT_TRUE(camp->IsEnemySpawned());
    EXPECT_TRUE(play.Until([&] { return leadsTo(camp->Enemies().front()->GetObject()->Position()); }, 3));
    // With the foe gone the guide must go to the camp itself, where the next one will appear. The
    // order matters, as the foe in the list is needed for the check before.
    camp->Enemies().front()->ReturnEnemy();
    EXPECT_TRUE(play.Until([&] { return leadsTo(camp->GetObject()->Position()); }, 60));

    play.SkipToQuest(LargeAndRude);
    Destination::Follow(Errands);
    UserCurrencyManager::CheatSetLevel(10);
    // Any big foe will do for this errand, so all that live are searched for one that is big and
    // has the guide over it.
    auto isBig = [&](const Enemy* foe) { return foe->IsBig() && leadsTo(foe->GetObject()->Position()); };
    EXPECT_TRUE(play.Until([&] { return std::ranges::any_of(Living<Enemy>(), isBig); }, 5));
    SceneObject* gift = SceneObject::Create("Gift");
    gift->SetPosition({3, 0, -12});
    // An object that is sought by name of the game itself comes before the errand that is still
    // being followed.
    Destination::Seek(gift);
    EXPECT_TRUE(play.Until([&] { return leadsTo(gift->Position()); }, 3));
}

// The bonfire comes before every errand. Later who taps an errand is led there, also if he could build; but once he can pay a new building
// the arrow leads to its site.
TEST(GoodsGuide, LeadsToTheSiteAsSoonAsHeCanPay) {
    constexpr int32_t BuildTheBonfire = 3, BuildTheSmithy = 11, Errands = 2;
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    auto* guide = Scene::FindComponent<GoodsGuide>();
    // Purse and pockets are set apart, since both pay for a building. The two arrows exclude each
    // other, so each call also checks that exactly one of them is shown.
    auto leadsToSite = [&](std::string_view key, int64_t purse, int64_t pockets) {
        UserCurrencyManager::SetGold(purse);
        UserCurrencyManager::SetStackableItem_Cargo(Stackable_Gold, pockets);
        play.Seconds(2);
        bool isSiteMarked = WorldManager::Instance().GetBuildingController(key)->BuildingObject()->Core()->FixedArrow->IsActive();
        EXPECT_NE(isSiteMarked, guide->IsShown());
        return isSiteMarked;
    };
    play.SkipToQuest(BuildTheBonfire);
    if (!QuestManager::GetQuestInfo(Errands)) QuestManager::ReceiveQuest(Errands);
    Destination::Follow(Errands);
    // 5 + 3 = 8 coins don't pay the bonfire, while 25 + 5 = 30 do. Following the errands again
    // changes nothing then, as the bonfire comes first.
    EXPECT_FALSE(leadsToSite(BuildingData::Bonfire, 5, 3));
    EXPECT_TRUE(leadsToSite(BuildingData::Bonfire, 25, 5));
    Destination::Follow(Errands);
    EXPECT_TRUE(leadsToSite(BuildingData::Bonfire, 25, 5));

    OnBoardingManager::SetIsBoneFireUnlocked(true);
    play.SkipToQuest(BuildTheSmithy);
    EXPECT_FALSE(leadsToSite(BuildingData::Smithy, 0, 0));
    // With the stones in store just the gold is missing. The errand is followed while he can't
    // pay, so the later 1000 gold is a change that draws the arrow to the site.
    UserCurrencyManager::SetStackableItem(Stackable_Rock, 100);
    Destination::Follow(Errands);
    EXPECT_TRUE(leadsToSite(BuildingData::Smithy, 1000, 0));
    // Now he can pay already when the errand is chosen. Nothing new happens to his goods
    // afterwards, so his choice stands and the arrow stays away from the site.
    Destination::Follow(Errands);
    EXPECT_FALSE(leadsToSite(BuildingData::Smithy, 1000, 0));
}

// Who was announced runs out of the picture: a mark at its edge says where to.
TEST(GoodsGuide, MarksWhoWillSoonBeGone) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    const EnemyData* goldhat = DataBase::Require<EnemyData>(std::string_view(EnemyData::CH2_Goblin_Gold));
    EnemySpawner* place = WorldManager::Instance().FindEnemySpawnGroup(goldhat->id);
    Vector3 camp = place->GetObject()->Position();
    // Takes the hero's place relative to the camp. The mark may not have been created yet, so a
    // missing one counts as not shown.
    auto isMarked = [&](const Vector3& from) {
        Player::Instance()->ForceMove(camp + from);
        play.Seconds(1.5);
        SceneObject* mark = Scene::Find("UILayerGroup")->FindAnywhere("FleetingNavigator");
        return mark && mark->Find("RTF_Range/RTF_Point")->IsActive();
    };
    Player::Instance()->ForceMove(camp + Vector3(0, 0, -4));
    play.Seconds(3); // the land's name hangs over him
    // The foe has a place in the world, but isMarked adds the camp to what it gets, so the camp is
    // taken off first. A foe at camp + (2, 0, 1) gives the offset (-1, 0, -2), and the hero stands
    // close by.
    EXPECT_FALSE(isMarked(place->Enemies().front()->GetObject()->Position() - camp + Vector3(-3, 0, -3))) << "he is seen";
    // At 14 from the camp he gets the mark, and at 60 he is too far away for it.
    EXPECT_TRUE(isMarked({-14, 0, 0}));
    EXPECT_FALSE(isMarked({-60, 0, 0}));
}

TEST(GoodsGuide, KnowsThatAnySpecialUpgradeWillDo) {
    constexpr int32_t TwelveUpgrades = 75;
    using Upgrades = SpecialUpgradeManager;
    Play play;
    play.UntilGameScene();
    play.SkipToQuest(TwelveUpgrades);
    UserCurrencyManager::SetStackableItem(Stackable_SoulStone, 100);
    UserCurrencyManager::SetGold(45'000); // enough for the first level of one, not for the fourth
    // In the first round one upgrade is at its highest level of the first grade and the others can
    // still be paid, so no goods are missing. In the second all are at their highest, and what
    // comes next costs more than he has.
    for (bool isLast : {false, true}) {
        for (E_BonusOption option : Upgrades::GetEnableUpgradeTypes())
            if (isLast || option == E_BonusOption::DpsMult) Upgrades::SetStatLevel(option, 1, Upgrades::GetUpgradeMaxLevel(option, 1));
        play.Seconds(1);
        EXPECT_EQ(OnBoardingManager::AreGoodsMissing(), isLast); // then for the next grade
    }
}
