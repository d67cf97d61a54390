/*
 * Plays the game with cheats switched on and checks what they do to it. One test taps its way
 * through the panel, others run cheats directly and read the outcome from the managers that hold
 * quests, currency, weapons and speed, and the last one looks for the panel without the dev flag.
 * That flag is set before the game scene is reached, so a test that needs cheats calls Begin
 * first. Two tests play twice on one folder to see what the next run finds there.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Game/Building/BuildingController.h"
#include "Game/Cheat/CheatLoader.h"
#include "Game/Cheat/CheatView.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Expect.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;
using Cheat::CheatManager;

class Cheats : public testing::Test {
protected:
    static void Begin(Play& play) {
        BuildTools::BuildSetting::singleton()._dev = true;
        play.UntilGameScene();
        play.Seconds(1);
    }
    // A cheat that gives no result fails the test but does not stop it: the caller gets an empty
    // text and goes on. Cheats that answer, such as the current quest id, are compared by the
    // returned text.
    static std::string Do(const char* group, const char* name, const std::string& text = {}) {
        auto result = CheatManager::Instance().Execute(group, name, text);
        EXPECT_TRUE(result) << group << " " << name;
        return result.value_or("");
    }
    // The view exists while it is closed, so open or closed is read from its alpha. The lookup is
    // not checked for null: without the dev flag there is no such object to ask.
    static bool IsOpen() { return Scene::Find("[CheatManager]/CheatView")->GetComponent<CanvasGroup>()->Alpha() > 0; }
    static SceneObject* Find(const char* widget) { return Scene::Find("[CheatManager]")->FindAnywhere(widget); }
};

TEST_F(Cheats, ThePanelOpensOnTwoQuickTapsAndKeepsWhatWasTyped) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        Begin(play);
        play.Tap("CheatView/BTN_CheatOn");
        // After 0.6 seconds the second tap no longer pairs with the first. It starts a new pair
        // instead, which is why the third tap, coming right behind it, opens the panel.
        play.Seconds(0.6);
        play.Tap("CheatView/BTN_CheatOn");
        EXPECT_FALSE(IsOpen());
        play.Tap("CheatView/BTN_CheatOn");
        EXPECT_TRUE(IsOpen());

        play.Tap("Tabs/Money");
        int64_t gold = UserCurrencyManager::Gold();
        Find("Gold 획득")->GetComponentInChildren<InputField>()->SetText("5000");
        play.Tap("Gold 획득/buttonExecute");
        EXPECT_EQ(UserCurrencyManager::Gold(), gold + 5000);
        play.Tap("Gold 획득/buttonExecute"); // the field is empty now
        EXPECT_EQ(UserCurrencyManager::Gold(), gold + 5000);
        play.Tap("Tabs/Util");
        play.Tap("DPS View 사용 여부/buttonExecute");
        Input::SetKey(Key::Back, true); // a phone's
        play.Frames(2);
        Input::SetKey(Key::Back, false);
        play.Seconds(0.5);
        EXPECT_FALSE(ViewManager::IsScreenOpen()) << "the damage meter keeps rewards waiting";
        EXPECT_FALSE(IsOpen());
    });
    // The second run on the same folder shows that the switch turned on in the first one was kept.
    Play play({}, folder.path);
    Begin(play);
    CheatManager::Instance().Show();
    EXPECT_TRUE(Find("DPS View 사용 여부")->FindAnywhere("iconCheck")->IsActive());
}

// Whatever a tester presses in a new game, it goes on.
TEST_F(Cheats, EveryOneRuns) {
    Play play;
    Begin(play);
    auto& cheats = CheatManager::Instance();
    for (auto& [group, items] : cheats.Groups())
        for (auto& item : items) {
            SCOPED_TRACE(group + " " + item.Name);
            if (item.Name == "게임 초기화") continue; // it ends the run
            using enum Quorvel::Util::Cheat::E_CheatType;
            bool isCheck = item.CheatType == CheckBox;
            // Each cheat runs twice with different input: a check box gets True then False, a
            // slider 1 then 0, everything else 1 then 2. Results are not compared, as this is only
            // about the game surviving.
            for (const char* text : {isCheck ? "True" : "1", isCheck ? "False" : item.CheatType == Slider ? "0" : "2"})
                item.OnExecute(text);
            play.Frames(2);
        }
    play.Seconds(5);
}

// The steps share one game and build on each other, so their order matters: quest 5 is refused
// only because quest 20 was reached before it, and smithy level 2 only because level 3 was.
TEST_F(Cheats, TakeAPlayerToAnyPlace) {
    Play play;
    Begin(play);
    Do("Quest", "퀘스트 n번까지 클리어", "20");
    EXPECT_EQ(QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID), 20);
    Do("Quest", "퀘스트 n번까지 클리어", "5"); // is past
    EXPECT_EQ(Do("Quest", "현재 메인퀘스트 id"), "20");
    Do("Quest", "메인 퀘스트 초기화");
    EXPECT_EQ(Do("Quest", "현재 메인퀘스트 id"), "1");

    Do("Smithy", "대장간 n렙까지 뽑기 시행", "3");
    EXPECT_EQ(UserCurrencyManager::SmithyCurLevel(), 3);
    EXPECT_TRUE(UserCurrencyManager::IsEnableSmithyUpgrade());
    Do("Smithy", "대장간 n렙까지 뽑기 시행", "2");
    EXPECT_EQ(UserCurrencyManager::SmithyCurLevel(), 3);

    Do("Preset", "3_Before the last boss");
    EXPECT_EQ(UserCurrencyManager::Level(), 55);
    EXPECT_TRUE(WeaponManager::IsEquippingAllSlot());
    EXPECT_EQ(WeaponManager::UnlockedSlotCount(), 6);
    // Levels are kept within 1 to 60, so 99 gives 60 and 0 gives 1. Going from 60 down to 5 must
    // work too, without leaving negative experience behind.
    for (auto [text, level] : {std::pair("99", 60), {"5", 5}, {"0", 1}, {"2", 2}}) {
        Do("Player", "플레이어 레벨 설정", text);
        EXPECT_EQ(UserCurrencyManager::Level(), level);
        EXPECT_GE(UserCurrencyManager::Exp(), 0);
    }

    int32_t workshop = DataBase::Require<BuildingData>(BuildingData::SpecialUpgrade)->id;
    BuildingController* controller = WorldManager::Instance().GetBuildingController(workshop);
    // The building is put up first, so that the reset has something to take back.
    controller->CheatChangeState(BuildingStateType::Installed);
    Do("SP_Upgrade", "특수 업그레이드 퀘스트 리셋");
    EXPECT_EQ(Do("Quest", "현재 메인퀘스트 id"), "67");
    EXPECT_EQ(controller->BuildingState(), BuildingStateType::Purchasable); // as the quest asks

    // The text is a position on the slider, not a speed: 0.5 is halfway between 1 and 5, which
    // makes 3.
    Do("Util", "게임 속도 조절(1~5)", "0.5");
    EXPECT_EQ(TimeManager::GameSpeed(), 3);
}

TEST_F(Cheats, AResetGameBeginsAnew) {
    TestFolder folder;
    Files::Write(folder.path + "/thesis.txt", "a year of work"); // somebody else's
    Play::Before(folder.path, [](Play& play) {
        Begin(play);
        Do("Money", "Gold 획득", "5000");
        Do("Quest", "퀘스트 n번까지 클리어", "10");
        play.Seconds(1);
        Do("Util", "게임 초기화");
        EXPECT_TRUE(Device::IsQuitting());
    });
    // The reset removes what the game saved but leaves the cheats' own file and files it does not
    // know. The next run then starts at the intro.
    EXPECT_EQ(Files::List(folder.path), (std::vector<std::string>{"cheat_metafile.json", "thesis.txt"}));
    Play play({}, folder.path);
    EXPECT_TRUE(play.UntilScene("Intro"));
}

TEST_F(Cheats, PlayersHaveNone) {
    Play play;
    play.UntilGameScene();
    EXPECT_FALSE(Scene::Find("[CheatManager]"));
    EXPECT_FALSE(ViewManager::GetView<Cheat::CheatView>());
}
