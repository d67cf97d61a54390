/*
 * Checks the small helpers for text, numbers, angles, big numbers, nearby points, changed values
 * and remaining time, mostly with tables of input and expected result. The rows are chosen at the
 * edges: bad text, empty ranges, overflow, zero and rounding. Helpers that can fail are expected
 * to return a fallback or to log an error, except for broken Base64, which throws.
 */
#include "Engine/Core/Frame.h"
#include "Framework/Util/BigIntegerUtil.h"
#include "Framework/Util/BufferedValue.h"
#include "Framework/Util/Extensions/Extensions.h"
#include "Framework/Util/Extensions/StringExtensions.h"
#include "Framework/Util/MathUtil.h"
#include "Framework/Util/Quadtree/PointTree.h"
#include "Framework/Util/TimeUtil.h"
#include "Tests/Expect.h"
#include <gtest/gtest.h>

using namespace Engine;
using namespace Quorvel;

TEST(StringExtensionsTest, ReadsNumbers) {
    struct Case {
        const char* text;
        double number;
        int whole; // 7: the fallback
    } cases[] = {{"1.5", 1.5, 7},  {"1,5", 7, 7},  {" -2.5e3 ", -2500, 7},         {"12.0", 12, 7},
                 {" 42 ", 42, 42}, {"+3", 3, 3},   {"2147483648", 2147483648., 7}, {"", 7, 7},
                 {"nan", 7, 7},    {"1 000", 7, 7}};
    // "12.0" is a number but not a whole one, and 2147483648 is one more than an int32_t holds, so
    // IntValue falls back to 7 for both. A comma, a space between digits and "nan" are refused by
    // all three.
    for (auto& c : cases) {
        EXPECT_EQ(DoubleValue(c.text, 7), c.number) << c.text;
        EXPECT_EQ(FloatValue(c.text, 7), float(c.number)) << c.text;
        EXPECT_EQ(IntValue(c.text, 7), c.whole) << c.text;
    }
    EXPECT_EQ(LongValue("2147483648"), 2147483648);
}

struct Card {
    std::string name = "Ace", empty;
    int64_t id = 5;
    float size = 1.5f;
    bool isOpen = true;
    FIELDS(Card, void, name, empty, id, size, isOpen)
};

TEST(StringExtensionsTest, TurnsTexts) {
    // Short counts characters, not bytes: four of the six syllables stay. UTF8 escapes UTF-16
    // units, so the emoji takes two. Base64 also works on UTF-16, low byte first: "Gé" is 47 00 E9
    // 00. A separator at the end yields an empty last part, while the word "null" yields no parts.
    std::pair<std::string, std::string> cases[] = {
        {ConvertClassString("skill_cool_time"), "SkillCoolTime"},
        {ConvertClassString("a__b"), "AB"},
        {ConvertClassString("_x"), "_X"},
        {Short("가나다라마바", 4), "가나다라..."},
        {Short("가나다라", 4), "가나다라"},
        {UTF8("\té😀~"), "\\u0009\\u00e9\\ud83d\\ude00~"},
        {Join(ToStringList("a|b|", '|'), "-"), "a-b-"},
        {Join(ToStringList("null", 'u'), "-"), ""},
        {Md5Sum(""), "d41d8cd98f00b204e9800998ecf8427e"},
        {ToSha256("abc"), "ungWv48Bz+pBQUDeXa4iI7ADYaOWF3qctBD/YfIAFa0="},
        {EncodeToBase64("Gé"), "RwDpAA=="},
        {DecodeFromBase64("RwDpAA=="), "Gé"},
        {DateTimeToString(ToDateTime("7.3.2024 9:05", "d.M.yyyy H:mm")), "2024/03/07 09:05:00"},
        {DateTimeToString(ToDateTime("soon", "yyyy")), "0001/01/01 00:00:00"},
        {ReplaceChar("banana", [](char16_t c) { return c == 'n'   ? std::optional<char16_t>()
                                                       : c == 'b' ? u'ß'
                                                                  : c; }), "ßaaa"}};
    for (auto& [text, expected] : cases) EXPECT_EQ(text, expected);
    EXPECT_THROW(DecodeFromBase64("?"), std::invalid_argument);
    Card card;
    // The JSON leaves out the empty text and the 64-bit id, while the plain listing below shows
    // every field.
    EXPECT_EQ(EncodeToJsonClass(card).Write(), R"({"name":"Ace","size":1.5,"isOpen":true})");
    EXPECT_EQ(Obj2String(card), "Card\nname:Ace\nempty:\nid:5\nsize:1.5\nisOpen:True\n");
}

ENUM(E_Coin, Head = 0, Tail = 5)
ENUM(E_Lonely, Only = 3)

TEST(ExtensionsTest, LooksAndDraws) {
    SceneObject* object = SceneObject::Create("eye");
    // Height plays no part: the angle runs from forward (+z) towards right (+x), so a target at -x
    // gives -90.
    std::pair<Vector3, float> headings[] = {{{0, 9, 2}, 0}, {{3, 0, 0}, 90}, {{-3, 1, 0}, -90}, {{0, 0, -1}, 180}};
    for (auto& [target, angle] : headings) EXPECT_NEAR(LookAngle_OnlyYAxis(object, target), angle, 1e-4f);
    LookAt_OnlyYAxis(object, {3, 7, 0});
    EXPECT_LT(Distance(object->Forward(), Vector3::Right), 1e-5f);
    // Halfway the three points weigh 1/4, 1/2 and 1/4: x is 2 + 2 = 4 and y is 2.
    EXPECT_EQ(CalcBezier(Vector2{0, 0}, Vector2{4, 4}, Vector2{8, 0}, 0.5f), (Vector2{4, 2}));
    EXPECT_EQ(EnumUtil<E_Coin>::GetRandomValueWithIgnoreValue(E_Coin::Head), E_Coin::Tail);
    ExpectError("값이 하나도 없습니다. enum: E_Lonely");
    // With its single value ignored nothing is left to draw, and the result is 0, which is no
    // member of this enum.
    EXPECT_EQ(int(EnumUtil<E_Lonely>::GetRandomValueWithIgnoreValue(E_Lonely::Only)), 0);
}

TEST(MathUtilTest, HoldsAtTheEdges) {
    // 15.5 is cut to 15, not rounded.
    EXPECT_EQ(MathUtil::Lerp(10, 20, 0.55f), 15);
    EXPECT_EQ(MathUtil::Lerp(10, 20, 2.f), 20);
    EXPECT_EQ(MathUtil::Repeat(7, 5), 2);
    // With the flag the rest is counted from the far end: 7 leaves 2, and 5 - 2 is 3.
    EXPECT_EQ(MathUtil::Repeat(7, 5, true), 3);
    EXPECT_EQ(MathUtil::Repeat(5, 5), 0);
    EXPECT_EQ(MathUtil::PingPong(5, 5), 5);
    EXPECT_EQ(MathUtil::Repeat(-1, 5), 4);
    // Bounds in the wrong order are not swapped: 5 lies below the first one, so that one is
    // returned.
    EXPECT_EQ(MathUtil::Clamp(5, 10, 0), 10);
    // Overflow wraps round instead of stopping at the largest value.
    EXPECT_EQ(MathUtil::PowInt(2, 31), INT32_MIN);
    EXPECT_EQ(MathUtil::PowInt(3, 5), 243);
    EXPECT_EQ(MathUtil::PowInt(2, -2), 1);
    // Equal ends would mean dividing by zero, so the result is 0 below them and 1 once they are
    // reached. A falling range works as well: from 4 to 0, the value 1 is three quarters of the
    // way.
    EXPECT_EQ(MathUtil::Calc_Percent_Between_A_and_B(3, 3, 2), 0);
    EXPECT_EQ(MathUtil::Calc_Percent_Between_A_and_B(3, 3, 3), 1);
    EXPECT_EQ(MathUtil::Calc_Percent_Between_A_and_B(4, 0, 1), 0.75f);
    int rest;
    EXPECT_TRUE(MathUtil::DivRem(-7, 2, rest) == -3 && rest == -1);
    EXPECT_TRUE(MathUtil::DivRem(7, 0, rest) == 0 && rest == 7);
    // This quotient does not fit an int, and plain division would be undefined behaviour in C++.
    EXPECT_TRUE(MathUtil::DivRem(INT32_MIN, -1, rest) == INT32_MIN && rest == 0);
    float remainder;
    // Whole numbers round towards zero, but floats round down: -4 * 2 + 1 is -7.
    EXPECT_TRUE(MathUtil::DivRem(-7.f, 2.f, remainder) == -4 && remainder == 1);
}

TEST(BigIntegerTest, WritesAndReadsUnits) {
    auto power = [](const char* digits, size_t zeros) { return BigInteger(digits + std::string(zeros, '0')); };
    // A letter stands for three more zeros: A is 3, Z is 26 * 3 = 78, AA is 81 and ZZ, the 702nd
    // unit, is 2106. Three digits are kept and the rest is cut off, so 1999 becomes 1.99A and not
    // 2.00A.
    std::pair<BigInteger, const char*> written[] = {{999, "999"},
                                                    {1000, "1.00A"},
                                                    {1999, "1.99A"},
                                                    {12345, "12.3A"},
                                                    {999999, "999A"},
                                                    {1000000, "1.00B"},
                                                    {power("26", 78), "26.0Z"},
                                                    {power("1", 81), "1.00AA"},
                                                    {power("5", 3 * 702), "5.00ZZ"}};
    for (auto& [value, text] : written) EXPECT_EQ(BigIntegerUtil::ToUnitString(value), text);
    // Text in any other shape reads as 0: four digits without a unit, a letter in front, a minus
    // sign, or a unit of nine letters, which would call for an enormous number.
    std::pair<const char*, BigInteger> read[] = {
        {"1.23A", 1230}, {"12.3A", 12300}, {"123A", 123000}, {"1.23B", 1230000},         {"5", 5},         {"", 0},
        {"1234", 0},     {"A1", 0},        {"-1A", 0},       {"1.00AA", power("1", 81)}, {"9ZZZZZZZZZ", 0}};
    for (auto& [text, value] : read) EXPECT_EQ(BigIntegerUtil::ParseFromUnitString(text).get_str(), value.get_str()) << text;
}

TEST(PointTreeTest, FindsTheNearestInItsCell) {
    SceneObject *a = SceneObject::Create("a"), *b = SceneObject::Create("b"), *found = nullptr;
    // The area is centred on the first point and reaches 50 to each side. Three levels, the whole
    // included, give cells 25 wide, so both points share one cell and (30, 10) falls in the next.
    PointTree<SceneObject*> tree({0, 0}, {100, 100}, 3);
    tree.Add(a, {10, 14});
    tree.Add(b, {13, 10});
    // b is 3 away and a is 4.
    EXPECT_TRUE(tree.TryGetNearby({10, 10}, found) && found == b);
    EXPECT_FALSE(tree.TryGetNearby({30, 10}, found)); // the next cell is empty
    tree.Remove(b);
    EXPECT_TRUE(tree.TryGetNearby({10, 10}, found) && found == a);
    tree.Add(b, {0, 0}); // on the edge of four: the lower left one has it
    EXPECT_TRUE(tree.TryGetNearby({-5, -5}, found) && found == b);
    ExpectError("정보를 추가하지 못했습니다. pos: (60.00, 0.00)");
    tree.Add(a, {60, 0});
}

TEST(BufferedValueTest, KnowsWhetherItChanged) {
    BufferedValue value(0);
    // A new value counts as changed until it is confirmed.
    EXPECT_TRUE(value.IsChanged() && value.Confirm() == 0 && !value.IsChanged());
    value.SetValue(0);
    EXPECT_FALSE(value.IsChanged());
    value.SetValue(1);
    value.SetValue(0);
    // Going to 1 and back still counts as a change: the flag remembers that a different value was
    // set and does not compare with the confirmed one.
    EXPECT_EQ(value.ToString(), "0, True");
}

TEST(TimeUtilTest, TellsWhatRemains) {
    // Fractions are cut off, so 0.4 seconds shows 00:00, and "Ended" waits for zero or less. The
    // first form lets minutes run past 60; the second changes to hours from 3600 seconds and to
    // days and hours later, dropping the minutes: 173400 is two days and ten minutes, shown as "2d
    // 0h".
    std::tuple<double, const char*, const char*> cases[] = {
        {7503, "125:03", "2h 5m"},  {0.4, "00:00", "00:00"},  {0, "Ended", "Ended"},        {-5, "Ended", "Ended"},
        {3599.9, "59:59", "59:59"}, {3600, "60:00", "1h 0m"}, {106200, "1770:00", "1d 5h"}, {173400, "2890:00", "2d 0h"}};
    for (auto& [seconds, mmss, text] : cases) {
        EXPECT_EQ(TimeUtil::GetRemainTimeText_mmss(seconds), mmss);
        EXPECT_EQ(TimeUtil::GetRemainTimeText(seconds), text);
    }
    EXPECT_EQ(TimeUtil::ParseDateTime("2024/03/07/09/05"), DateTime::Of(2024, 3, 7, 9, 5));
    ExpectError("[Quorvel.TimeUtil.ParseDateTime] 2024/13/01/00/00를 파싱할 수 없습니다.");
    // There is no month 13, so the error comes with the smallest date as the result.
    EXPECT_EQ(TimeUtil::ParseDateTime("2024/13/01/00/00"), DateTime::Min);
}
