/*
 * Checks the helpers for texts, angles, colours and scene changes against fixed results. The scene
 * test puts a source of its own in place of real scenes and runs the frames by hand, since a
 * change takes several of them and holds time still on the way.
 */
#include "Game/Common/Exrensions.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Tests/Expect.h"
#include <gtest/gtest.h>

using namespace Vantrel;

TEST(ExrensionsTest, ShortensAmounts) {
    // Three digits are kept and the rest is cut, not rounded: 999'999 is 999K, not 1.00M. AA is
    // 10^15 and AB is 10^18, so INT64_MAX, about 9.22 * 10^18, still has a unit. Negative amounts
    // are not shortened.
    std::pair<int64_t, const char*> cases[] = {{999, "999"},
                                               {1'000, "1.00K"},
                                               {1'234, "1.23K"},
                                               {12'345, "12.3K"},
                                               {100'000, "100K"},
                                               {999'999, "999K"},
                                               {1'000'000, "1.00M"},
                                               {1'000'000'000, "1.00B"},
                                               {1'000'000'000'000, "1.00T"},
                                               {1'000'000'000'000'000, "1.00AA"},
                                               {INT64_MAX, "9.22AB"},
                                               {0, "0"},
                                               {-1, "-1"},
                                               {-123'456, "-123456"}};
    for (auto& [amount, text] : cases) EXPECT_EQ(Exrensions::To1000KFormat(amount), text);
}

TEST(ExrensionsTest, FormatsByKind) {
    using enum TextFormatType;
    // Here the last digit is rounded, and a half goes up: 0.25 gives 0.3. A kind that the enum
    // does not name falls back to the plain number.
    std::tuple<double, TextFormatType, const char*> cases[] = {
        {12.5, Percent, "12.5%"},       {12.345, Percent_F2, "12.35%"}, {3, Percent_F1, "3.0%"},     {1.5, AtkSpd, "1.50/s"},
        {1234567, Number, "1,234,567"}, {0.25, Number_F1, "0.3"},       {7, TextFormatType(99), "7"}};
    for (auto& [value, type, text] : cases) EXPECT_EQ(Exrensions::SetFormat(value, type), text);
}

TEST(ExrensionsTest, TurnsAndReads) {
    EXPECT_LT(Distance(Exrensions::RotateYAxis({1, 5, 0}, 90), {0, 5, 1}), 1e-5f);
    EXPECT_NEAR(Exrensions::ToRad({1, 0, 0}), Pi / 2, 1e-6f);
    EXPECT_EQ(Exrensions::ParseColor_Hex("8883B1"), (Color{136 / 255.f, 131 / 255.f, 177 / 255.f, 1}));
}

TEST(ExrensionsTest, ChangesScenesThroughAnEmptyOne) {
    // Static, since the lambdas below capture nothing.
    static std::string scenes;
    Time::UseFixedFrames(1 / 60.f);
    Scene::SetSource([](std::string_view name) { return name == "EmptyScene" || name == "Meadow"; },
                     [](const std::string& name) {
                         scenes += name + " at " + ToText(Time::TimeScale()) + ", ";
                         return true;
                     });
    EXPECT_FALSE(Exrensions::LoadSceneAsync(""));
    EXPECT_TRUE(Exrensions::LoadSceneAsync("Meadow"));
    for (int i = 0; i < 4; ++i) RunFrame();
    // Time still runs when the empty scene comes, stands still when Meadow is loaded, and runs
    // again afterwards.
    EXPECT_EQ(scenes, "EmptyScene at 1, Meadow at 0, ");
    EXPECT_EQ(Time::TimeScale(), 1);
    ExpectError("there is no scene Nowhere");
    Exrensions::LoadSceneAsync("Nowhere");
    for (int i = 0; i < 4; ++i) RunFrame();
    // A change that fails must not leave the game frozen either.
    EXPECT_EQ(Time::TimeScale(), 1);
}
