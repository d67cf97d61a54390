/*
 * Registers cheats on the one shared manager for TestGroup and checks what it answers, then feeds
 * it a saved status file and reads the result back from the panel. Each test first sends file
 * access to a folder of its own, so that what gets read is what the test wrote. Keys are compared
 * as exact numbers, so adding a registration earlier in a test shifts those after it.
 */
#include "Framework/Util/Cheat/CheatManager.h"
#include "Engine/Canvas/Controls.h"
#include "Engine/Core/Scene.h"
#include "Engine/Platform/Files.h"
#include "Tests/Expect.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Quorvel::Util::Cheat;
using MetaData::CheatMetaData;

ENUM(TestGroup, First = 0, Second = 1)

TEST(CheatManager, KnowsEachNameOnceInAGroup) {
    TestFolder folder;
    ASSERT_TRUE(Files::SetFolder(folder.path));
    auto& cheats = CheatManager<TestGroup>::Instance();
    std::string heard;
    auto hear = [&](const std::string& text) { heard = text; };
    EXPECT_EQ(cheats.RegisterInputField(TestGroup::First, "Gold", "", hear), 3); // after the two about the app
    EXPECT_EQ(cheats.RegisterInputField(TestGroup::Second, "Gold", "", hear), 4);
    ExpectError("해당 그룹에 동일한 이름의 치트가 존재합니다.groupType(First)Name(Gold)");
    EXPECT_EQ(cheats.RegisterInputField(TestGroup::First, "Gold", "", hear), -1);
    // Unregistering frees the name but not the number: "Gold" comes back as 5, since 4 went to the
    // second group and the refused attempt used up none.
    cheats.UnRegister(3);
    EXPECT_FALSE(cheats.Execute("First", "Gold", "7"));
    EXPECT_EQ(cheats.RegisterInputField(TestGroup::First, "Gold", "", hear), 5);
    EXPECT_TRUE(cheats.Execute("First", "Gold", "7"));
    EXPECT_EQ(heard, "7");

    cheats.UnRegisterAll();
    cheats.Show();
    ExpectError("해당 그룹이 초기화되지 않았습니다.");
    EXPECT_EQ(cheats.RegisterButton(TestGroup::First, "Run", "", [] {}), -1);
}

TEST(CheatManager, FindsItsStatusesByNamesThatNeverChange) {
    TestFolder folder;
    ASSERT_TRUE(Files::SetFolder(folder.path));
    // Saved statuses are found by this hash, so a changed result would cut players' files off from
    // their cheats.
    EXPECT_EQ(CheatMetaData::Hash(""), 371857150);
    EXPECT_EQ(CheatMetaData::Hash("abc"), 1099313834);

    // The index 99 lies far beyond the two groups, and the status is keyed by group name,
    // underscore and cheat name.
    ASSERT_TRUE(Files::Write(CheatMetaData::FILE_PATH, R"({"_lastSelectGroupIndex": 99, "_cheatStatusDatas": [
        {"GroupCheatHash": )" + std::to_string(CheatMetaData::Hash("Second_속도")) +
                                                           R"(, "Status": "0.5"}]})"));
    auto& cheats = CheatManager<TestGroup>::Instance();
    cheats.RegisterSlider(TestGroup::Second, "속도", "", [](float) {});
    cheats.Show(); // beyond the last tab is the last one
    SceneObject* line = Scene::Find("[CheatManager]")->FindAnywhere("속도");
    ASSERT_TRUE(line);
    EXPECT_EQ(line->GetComponentInChildren<Slider>()->Value(), 0.5f);

    // JSON broken off halfway must give an error and default data, not an exception.
    ASSERT_TRUE(Files::Write(CheatMetaData::FILE_PATH, "{\"_lastSel"));
    ExpectError("Failed to load CheatMetaData");
    EXPECT_EQ(CheatMetaData::CreateMetaData().LastSelectGroupIndex(), 0);
}
