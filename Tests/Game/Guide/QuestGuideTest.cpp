/*
 * Drives the main quest line in a running game and checks that something on screen or in the world
 * shows the player where to go. One test walks through the quests by cheat and asks of each
 * whether a hint appears, be he poor or rich. The other two look at where the guide object itself
 * stands as the player moves, a land opens or an enemy is hit. Conditions are polled under a time
 * limit, since hints may take a while to appear.
 */
#include "Game/Guide/QuestGuide.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Scene.h"
#include "Engine/Resources/Resources.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingBase.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

// An arrow on the glass, or one that leads to something other than a plot: those of houses that nobody built stay there.
static bool IsShown(bool isPlotMeant) {
    static const Ref<Sprite> guide = Resources::Load<Sprite>("UI/Icons/guide");
    SceneObject* goal = OnboardingArrow::CurrentTarget();
    // A target under a building counts only when the quest is to build; otherwise the search goes
    // on among the living images for an active one with the guide sprite.
    if (goal && (isPlotMeant || !goal->GetComponentInParent<BuildingBase>())) return true;
    return std::ranges::any_of(Living<Image>(),
                               [](const Image* image) { return image->GetObject()->IsActiveInHierarchy() && image->GetSprite() == guide; });
}

// Somebody poor is led to the goods, somebody rich to what he can pay.
TEST(QuestGuide, EveryQuestOfTheMainLineShowsWhereToGo) {
    Play play;
    play.UntilGameScene();
    BattleManager::CheatSetInvinsible(true);
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID;
    while (!QuestManager::IsFinishQuestGroup(Main)) {
        int32_t quest = QuestManager::GetCurrentQuestId(Main);
        bool isLedByShop = QuestData::Get(quest)->Condition_Type_Enum == E_GlobalEventType::PurchaseShopFirstChest;
        // Poor comes first, then rich, within the same quest, so the hint has to follow the change
        // of wealth without a restart.
        for (int64_t wealth : {int64_t(0), int64_t(1'000'000'000)}) {
            for (auto& [name, goods] : InfoOfEnum<E_StackableItemType>().members)
                if (goods >= 0) UserCurrencyManager::SetStackableItem(E_StackableItemType(goods), wealth);
            UserCurrencyManager::SetGold(wealth);
            play.Seconds(1);
            // The second of play may itself have finished the quest or moved on to another, and
            // then there is no goal left to point at. A quest for the shop's first chest is not
            // checked at all.
            if (isLedByShop || quest != QuestManager::GetCurrentQuestId(Main) || QuestManager::IsAchievedQuest(Main)) break;
            bool isPlotMeant = QuestData::Get(quest)->Condition_Type_Enum == E_GlobalEventType::Build_SpecificBuilding;
            EXPECT_TRUE(play.Until([&] { return IsShown(isPlotMeant); }, 15)) << QuestData::Get(quest)->Title << " with " << wealth;
        }
        // This moves the outer loop on, also after the early break above.
        QuestManager::Cheat_CompleteQuestsOnce(Main);
    }
}

// He was led to another pack, and passes one that counts as well.
TEST(QuestGuide, ThoseBesideHimAreTheGoal) {
    constexpr int32_t BeatButtonBlobs = 2;
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    Player::Instance()->ForceMove({0.5f, 0, -21}); // where his dagger lies
    ASSERT_TRUE(play.Until([] { return QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID) == BeatButtonBlobs; }));
    auto* guide = Scene::FindComponent<QuestGuide>();
    for (const EnemySpawner* pack : Living<EnemySpawner>()) {
        if (!pack->Data() || pack->Data()->key != EnemyData::CH1_Slime_2) continue;
        // He stands 3.5 away from the pack, so a guide that is less than 4 from it has chosen this
        // one. Each pack of that kind gets its turn, whichever he was led to before.
        Player::Instance()->ForceMove(pack->GetObject()->Position() + Vector3(0, 0, -3.5f));
        play.Seconds(1);
        EXPECT_LT(Distance(guide->GetObject()->Position(), pack->GetObject()->Position()), 4);
    }
}

// While his task is one for the shop.
TEST(QuestGuide, LeadsIntoALandThatHasJustOpened) {
    constexpr int32_t OpenAnExpertBox = 55;
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    QuestManager::SetIsSkipCamera(true);
    play.SkipToQuest(OpenAnExpertBox);
    auto* guide = Scene::FindComponent<QuestGuide>();
    Player::Instance()->ForceMove(WorldManager::Instance().TF_Home()->Position());
    play.Seconds(2);
    EXPECT_FALSE(guide->IsShown());
    for (int32_t boss : {0, 1, 2, 3}) WorldManager::Instance().UnlockedStage_EnemyKill(0, boss);
    // Gives the pack on whose exact position the guide stands, or null while the guide is hidden
    // or elsewhere. It is worked out anew at each call, so the assertion below must hold before
    // the result is used.
    auto camp = [&]() -> const EnemySpawner* {
        for (const EnemySpawner* pack : Living<EnemySpawner>())
            if (guide->IsShown() && pack->GetObject()->Position() == guide->GetObject()->Position()) return pack;
        return nullptr;
    };
    ASSERT_TRUE(play.Until(camp, 20));
    EXPECT_EQ(camp()->Data()->ThemeId, 5);
    // One blow far beyond need at a single enemy of the pack; the guide has to vanish within five
    // seconds.
    camp()->Enemies().front()->Damaged(1'000'000'000, Player::Instance(), false, true, false);
    EXPECT_TRUE(play.Until([&] { return !guide->IsShown(); }, 5));
}
