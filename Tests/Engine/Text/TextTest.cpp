/*
 * Checks how values become text and text becomes values again: patterns, numbers, dates,
 * durations, encodings, hashes and JSON. Many cases stand in tables or lists, with the exact text
 * or value that must come out. Bad input counts as much as good input: a reader has to refuse it
 * and, for numbers, leave the caller's value alone. The tests share no state, so their order
 * doesn't matter.
 */
#include "Engine/Text/Text.h"
#include "Engine/Core/Time.h"
#include "Engine/Text/Encoding.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Json.h"
#include <gtest/gtest.h>

using namespace Engine;

// The gap matters: a value such as 8 has no name and is then written as its number.
ENUM(E_Metal, None = 0, Iron = 3)

TEST(TextTest, ValuesAreFormatted) {
    struct Case {
        const char* pattern;
        FormatValue value;
        const char* text;
    };
    // The type of the value counts as much as the pattern. Halves round away from zero (0.25 gives
    // 0.3, 0.5 gives 1), and rounding starts from the shortest decimal text: 1.005f is stored as
    // slightly less than 1.005, yet two decimals give 1.01. What rounds to zero loses its minus,
    // so -0.001 gives 0.00. A placeholder without an argument and an unclosed brace stay as they
    // are.
    const Case cases[] = {
        {"{0}", 60.f, "60"},
        {"{0}", 2.5f, "2.5"},
        {"{0}", 1020 / 10.f, "102"},
        {"{0}%", 0.07f * 100, "7%"},
        {"{0}", 0.00000015f, "1.5E-07"},
        {"{0}", 16777216.f, "16777216"},
        {"{0:r}", 0.1f, "0.1"},
        {"{0}", -0.f, "0"},
        {"{0}", INT64_MIN, "-9223372036854775808"},
        {"{0}", true, "True"},
        {"{0}", E_Metal::Iron, "Iron"},
        {"{0:d}", E_Metal::Iron, "3"},
        {"{0}", E_Metal(8), "8"},
        {"{0:00}:{0:D3}", 7, "07:007"},
        {"{0:D2}", -7, "-07"},
        {"{0:f1}", 0.25, "0.3"},
        {"{0:f2}%", 12.345f, "12.35%"},
        {"{0:f2}", 1.005f, "1.01"},
        {"{0:f0}", 0.5, "1"},
        {"{0:F2}", -0.001, "0.00"},
        {"{0:n0}", 1234567, "1,234,567"},
        {"{0:N1}", -1234.56, "-1,234.6"},
        {"{0:#,###0}", 1234567, "1,234,567"},
        {"{0:#,###0}", 0, "0"},
        {"{0:#}", 0, ""},
        {"{0:0}", 99.5f, "100"},
        {"{0:0.##%}", 0.1234f, "12.34%"},
        {"{0:0.##%}", 0.15f, "15%"},
        {"{0:0%}", 0.005f, "1%"},
        {"{0:0.00%}", 1, "100.00%"},
        {"{0:0.0}", 9.96, "10.0"},
        {"{0:.00}", 0.5, ".50"},
        {"+{0:0.0;-0.0;none}", 0, "+none"},
        {"{0:0;(0)}", -5, "(5)"},
        {"{0:x4}", 0xe9, "00e9"},
        {"{0:X}", -1, "FFFFFFFF"},
        {"[{0,4}|{0,-4}]", 12, "[  12|12  ]"},
        {"{{{0}}} {1} {x", "a", "{a} {1} {x"},
        {"{0:yyyy/MM/dd HH:mm:ss}", DateTime::Of(2024, 3, 7, 9, 5), "2024/03/07 09:05:00"},
        {"{0}", DateTime::Of(2026, 12, 19, 7, 38, 57), "12/19/2026 7:38:57 AM"},
        {"{0:h tt}", DateTime::Of(2026, 1, 1), "12 AM"},
    };
    for (const Case& c : cases) EXPECT_EQ(Format(c.pattern, c.value), c.text) << c.pattern;
}

TEST(TextTest, NumbersAreRead) {
    // Starts from -99, so a failed TryParse that wrote anything to its output, even 0, would show.
    auto whole = [](std::string_view text) {
        int32_t value = -99;
        TryParse(text, value);
        return value;
    };
    auto real = [](std::string_view text) {
        float value = -99;
        TryParse(text, value);
        return value;
    };
    EXPECT_EQ(whole(" 42\t"), 42);
    EXPECT_EQ(whole("+7"), 7);
    EXPECT_EQ(whole("-2147483648"), INT32_MIN);
    // 2147483648 is one above the largest int32_t and has to fail rather than wrap.
    for (auto text : {"", " ", "+", "-", "+-5", "12.0", "2147483648", "1,000", "0x10", "7 7"}) EXPECT_EQ(whole(text), -99) << text;
    EXPECT_EQ(real(" -2.5e3 "), -2500);
    EXPECT_EQ(real("+.5"), .5f);
    // Too small a number becomes 0, while too large a one (1e60) is refused.
    EXPECT_EQ(real("1e-60"), 0);
    for (auto text : {"", "1,5", "inf", "nan", "1e60", "0x1p3", "5f", "--1"}) EXPECT_EQ(real(text), -99) << text;
}

TEST(TextTest, DatesAreReadExactly) {
    DateTime value{1};
    EXPECT_TRUE(DateTime::TryParse("2024-02-29", "yyyy-MM-dd", value));
    EXPECT_EQ(value, DateTime::Of(2024, 2, 29));
    EXPECT_TRUE(DateTime::TryParse("2026-12-19T07:38:57.0000012Z", DateTime::UtcStamp, value));
    EXPECT_EQ(value.ToText(DateTime::UtcStamp), "2026-12-19T07:38:57.0000012Z");
    // The F digits are optional and take their point with them: this text has no fraction at all.
    EXPECT_TRUE(DateTime::TryParse("2026-12-19T07:38:57Z", "yyyy-MM-ddTHH:mm:ss.FFFFFFFZ", value));
    EXPECT_TRUE(DateTime::TryParse("12/19/2026 12:38:57 PM", DateTime::General, value));
    EXPECT_EQ(value.Hour(), 12);
    for (auto text : {"2023-02-29", "2023-2-28", "2023-02-28 ", "0000-01-01", "2023/02/28", ""})
        EXPECT_FALSE(DateTime::TryParse(text, "yyyy-MM-dd", value)) << text;
    EXPECT_EQ(DateTime::Max.ToText(DateTime::UtcStamp), "9999-12-31T23:59:59.9999999Z");
    // Adding past the end stops at Max instead of overflowing.
    EXPECT_EQ(DateTime::Max.AddDays(1), DateTime::Max);

    int64_t ticks;
    for (auto text : {"00:03:12", "1.02:00:05", "-00:00:01.5000000"}) {
        // ASSERT leaves the test on a failure, because ticks has no starting value and is read
        // next.
        ASSERT_TRUE(TryParseDuration(text, ticks));
        EXPECT_EQ(DurationToText(ticks), text);
    }
    EXPECT_FALSE(TryParseDuration("x.00:00:01", ticks));
}

TEST(TextTest, EncodingsThereAndBack) {
    std::string text = "a\xC3\xA9\xED\x95\x9C\xF0\x9F\x97\xA1"; // one to four bytes
    EXPECT_EQ(FromUtf16Bytes(ToUtf16Bytes(text)), text);
    // Three characters take one unit each and the last a surrogate pair: 1 + 1 + 1 + 2 = 5.
    EXPECT_EQ(ToUtf16(text).size(), 5u);
    // A single byte is half a unit and turns into the replacement character.
    EXPECT_EQ(FromUtf16Bytes("a"), "\xEF\xBF\xBD");
    // FF gives one mark. ED A0 80 would be a lone surrogate, which UTF-8 forbids, and gives one
    // mark for each of its three bytes.
    EXPECT_EQ(CleanUtf8("a\xFFz\xED\xA0\x80"), "a\xEF\xBF\xBDz\xEF\xBF\xBD\xEF\xBF\xBD\xEF\xBF\xBD");
    for (auto [plain, base64] : {std::pair("", ""), {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}}) {
        EXPECT_EQ(ToBase64(plain), base64);
        EXPECT_EQ(FromBase64(base64), plain);
    }
    for (auto broken : {"Zg=", "Zg", "Z===", "Zg==Zg==", "Z?==", "===="}) EXPECT_FALSE(FromBase64(broken)) << broken;
    EXPECT_EQ(ToHex(Md5("")), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(ToBase64(Sha256("abc")), "ungWv48Bz+pBQUDeXa4iI7ADYaOWF3qctBD/YfIAFa0=");
}

// FIELDS names the members that go through JSON, in the order in which they are written.
struct Purse {
    int64_t Gold = 0;
    std::vector<E_Metal> Metals;
    std::string Owner = "nobody";
    FIELDS(Purse, void, Gold, Metals, Owner)
};

TEST(TextTest, JsonKeepsOrderAndDigits) {
    // The key b comes twice: the last value wins but takes the first one's place. 1.50 keeps its
    // zero, so a number can't simply pass through a double.
    Json json = Json::Parse(R"({"b": 9223372036854775807, "a": [1.50, null, "x\u000a\"", true], "b": "12", "c": {}})");
    EXPECT_EQ(json.Write(), R"({"b":"12","a":[1.50,null,"x\n\"",true],"c":{}})");
    EXPECT_EQ(json["a"][1].Text(), "null");
    EXPECT_EQ(json["b"].Int(), 12);
    // A missing entry can be indexed further and stays false.
    EXPECT_FALSE(json["missing"]["deeper"][3]);
    std::string error;
    for (auto broken : {"", "{", "{\"a\":1,}", "[1] 2", "nul", "\"\xFF\""}) {
        EXPECT_FALSE(Json::Parse(broken, &error)) << broken;
        EXPECT_FALSE(error.empty());
    }
    // Deep nesting must end in a failure; recursion without a limit would exhaust the stack.
    EXPECT_FALSE(Json::Parse(std::string(100'000, '[')));

    Purse purse;
    // 9007199254740993 is 2^53 + 1, which a double can't hold. Enum names match whatever their
    // case, and Owner, absent here, keeps its default.
    FromJson(Json::Parse(R"({"Gold": "9007199254740993", "Metals": ["iron", 0], "Unknown": 1})"), purse);
    EXPECT_EQ(ToJson(purse).Write(true), R"({
  "Gold": 9007199254740993,
  "Metals": [
    3,
    0
  ],
  "Owner": "nobody"
})");
    EXPECT_EQ(Json(0.1f).Text(), "0.1");
    EXPECT_EQ(Json(60.f).Text(), "60.0");
}
