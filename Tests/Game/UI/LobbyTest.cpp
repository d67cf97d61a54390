/*
 * Plays the lobby and checks what it tells the player: the counters of his goods, his health, how
 * full the cargo is, and the quest panel from progress to reward. Values are set through the
 * static managers, then frames or seconds pass where the display needs them, and the result is
 * read from widgets found by name below UILayerGroup. The quest tests depend on order, since a
 * quest becomes current only when the one before it has been completed.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Scene.h"
#include "Game/Battle/Player.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/UserCurrency/StackableItemHud.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;
using enum E_StackableItemType;

static Text* TextOf(const std::string& view, const std::string& name) {
    return Scene::Find("UILayerGroup")->FindAnywhere(view)->FindAnywhere(name)->GetComponent<Text>();
}

TEST(Lobby, ShowsWhatThePlayerHasFromTheMomentHeGainsIt) {
    TestFolder folder;
    // The earlier game runs in the same folder as the one under test, so the player starts with
    // what was stored there instead of as a newcomer.
    Play::Before(folder.path, [](Play& earlier) {
        earlier.UntilGameScene();
        UserCurrencyManager::SetGold(5);
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    for (auto kind : {Stackable_Gold, Stackable_Crystal}) EXPECT_FALSE(StackableItemHudPool::GetItemHud(kind)); // no use for it yet
    for (auto kind : {Stackable_Gem, Stackable_Crystal, Stackable_Gold, Stackable_Wood, Stackable_Key_T1, Stackable_Exp})
        UserCurrencyManager::AddStackableItem(kind, 1234, false);
    // The goods were added with gems first and gold third, yet the row must read gold, crystals,
    // gems: its order is fixed and does not follow the order of gaining. Wood has a counter as
    // well, but not in this row.
    std::vector<E_StackableItemType> row;
    for (SceneObject* child : StackableItemHudPool::GetItemHud(Stackable_Gold)->GetObject()->Parent()->Children())
        row.push_back(child->GetComponent<StackableItemHud>()->TargetItemType());
    EXPECT_EQ(row, std::vector({Stackable_Gold, Stackable_Crystal, Stackable_Gem}));
    EXPECT_TRUE(StackableItemHudPool::GetItemHud(Stackable_Wood));
    EXPECT_FALSE(StackableItemHudPool::GetItemHud(Stackable_Key_T1));
    play.Seconds(1);
    // 1234 is shortened to two decimals, and the counter gets a second to arrive there.
    EXPECT_EQ(StackableItemHudPool::GetItemHud(Stackable_Gem)->GetObject()->FindAnywhere("Value")->GetComponent<Text>()->GetText(),
              "1.23K");

    Player::Instance()->SetHp(0);
    EXPECT_EQ(TextOf("MainPlayerHPBarView", "TMP_Health")->GetText(), "0/" + std::to_string(Player::Instance()->MaxHp()));
}

TEST(Lobby, TellsHowFullTheCargoIs) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4); // it hides while the camera is away
    UserCurrencyManager::SetMaxCargo(15);
    UserCurrencyManager::AddStackableItem_Cargo(Stackable_Wood, 14);
    play.Frames(2);
    EXPECT_EQ(TextOf("CargoMainView", "TMP_CargoText")->GetText(), "CARGO (14/15)");
    SceneObject* full = Scene::Find("UILayerGroup")->FindAnywhere("AMT_MaxBar");
    EXPECT_FALSE(full->IsActive());
    UserCurrencyManager::AddStackableItem_Cargo(Stackable_Wood, 1);
    play.Frames(2);
    EXPECT_TRUE(full->IsActive());
    // More room alone has to put the full bar out. No frame is run before the check, so the change
    // must take effect at once.
    UserCurrencyManager::SetMaxCargo(30);
    EXPECT_FALSE(full->IsActive());
}

TEST(Lobby, ClaimsQuestsFromTheirPanel) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    int32_t group = QuestManager::MAIN_QUEST_GROUP_ID;
    QuestManager::SetProgressValue(group, 1); // the dagger: pays by itself
    play.Seconds(5);                          // the camera shows where the next one is done
    int32_t quest = QuestManager::GetCurrentQuestId(group);
    int64_t gold = UserCurrencyManager::Gold();
    // The gauge shows progress against the goal of the new quest: 0 of 3 now, and 0 of 1 once this
    // one is claimed.
    EXPECT_EQ(TextOf("QuestPanelViewList", "TMP_Gauge")->GetText(), "0/3");
    play.Tap("QuestPanelViewList/BTN_Progress");
    play.Seconds(5);
    QuestManager::SetProgressValue(group, 3);
    play.Seconds(1);
    // Reaching the goal is not enough here: unlike the quest before it, this one stays current
    // until its button is tapped, and the gold comes with the tap.
    EXPECT_EQ(QuestManager::GetCurrentQuestId(group), quest);
    play.Tap("QuestPanelViewList/BTN_Achieved");
    EXPECT_EQ(QuestManager::GetCurrentQuestId(group), quest + 1);
    EXPECT_GT(UserCurrencyManager::Gold(), gold);
    play.Seconds(1);
    EXPECT_EQ(TextOf("QuestPanelViewList", "TMP_Gauge")->GetText(), "0/1");
    const SceneObject* experience = Scene::Find("UILayerGroup")->FindAnywhere("Experience");
    EXPECT_GT(RectTransform::Of(experience->Find("Bar"))->AnchoredPosition().y, -20) << "it fell into the task";
}

TEST(Lobby, ATappedTaskShowsItsPlaceOrItsWindow) {
    constexpr int32_t BeatBlobs = 2, RaiseStrength = 6;
    Play play;
    play.UntilGameScene();
    // The two quests stand for the two answers to a tap. The first sends the camera to the place,
    // the second opens a window that has to be confirmed before the screen is free again.
    for (int32_t quest : {BeatBlobs, RaiseStrength}) {
        play.SkipToQuest(quest);
        play.Seconds(8);
        const Vector3 place = Player::Instance()->CurPosition();
        play.Tap("QuestPanelViewList/BTN_Progress");
        play.Seconds(1.5);
        EXPECT_EQ(CameraManager::IsVisiting(), quest == BeatBlobs);
        if (quest == RaiseStrength) play.Tap("QuestPopupView/BTN_Confirm");
        play.Seconds(8);
        EXPECT_FALSE(ViewManager::IsScreenOpen());
        // Compared with the position before the tap, he may have moved by less than half a unit,
        // so showing a place must not make him walk there.
        EXPECT_LT(Distance(Player::Instance()->CurPosition(), place), 0.5f) << "nobody has sent him";
    }
}

TEST(Lobby, ShowsAsACardWhatAQuestPaysIntoNoCounter) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    int32_t group = QuestManager::MAIN_QUEST_GROUP_ID, next = 0;
    SceneObject* card = Scene::Find("UILayerGroup")->FindAnywhere("PutInForm");
    for (int32_t quest : {20, 21}) { // experience, scrolls
        while (QuestManager::GetCurrentQuestId(group) < quest) QuestManager::CompleteQuest(group, next, {}, false);
        play.Seconds(1);
        // Camera visits still running or queued have to be over before the panel is tapped, and
        // with several quests completed in a row they can take a while.
        play.Until([] { return !CameraManager::IsVisiting() && !CameraManager::GetFocusEqueueCount(); }, 60);
        QuestManager::SetProgressValue(group, 100);
        play.Seconds(1);
        play.Tap("QuestPanelViewList/BTN_Achieved");
        play.Seconds(0.5);
        EXPECT_EQ(card->IsActiveInHierarchy(), quest == 21);
    }
}
