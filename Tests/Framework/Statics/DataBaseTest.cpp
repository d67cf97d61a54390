/*
 * Checks how table rows are decoded from JSON and how DataBase files them by id and key. DecodeTo
 * fills one row from the field list that FIELDS declares, and Parse does this for a whole table
 * and builds the indexes. Tables are kept for each row type, so every test uses types of its own
 * and leaves the others' rows alone.
 */
#include "Framework/Statics/DataBase.h"
#include "Engine/Core/Log.h"
#include "Framework/Statics/Decode.h"
#include <gtest/gtest.h>

namespace Quorvel::Statics {

ENUM(Colour, Red = 0, Green = 1, Blue = 2)

struct Sample : Data {
    bool flag = false;
    int number = 0;
    int64_t large = 0;
    float real = 0;
    std::string text;
    Colour colour{};
    FIELDS(Sample, Data, flag, number, large, real, text, colour)
};

TEST(DataBase, ReadsEveryValueThroughItsText) {
    // Numbers are cut towards zero, 12.9 to 12 and -3.5 to -3, and held at the limits of their
    // type, as 3000000000 is for an int. 9007199254740993 is 2^53 + 1, which a double cannot hold,
    // so it must be read as an integer. Text that is no number gives 0. A flag is false when empty
    // or "false" in any case, yet "0" is true. Enum names are case-sensitive, and "Green,Blue"
    // joins 1 and 2 to 3.
    struct {
        const char* written;
        bool flag;
        int number;
        int64_t large;
        float real;
        const char* text;
        Colour colour;
    } cases[] = {
        {R"({})", false, 0, 0, 0, "", Colour::Red},
        {R"({"flag": "0", "number": 12.9, "large": "-3.5", "real": "2.5e1", "text": 7, "colour": "Blue"})", //
         true, 12, -3, 25, "7", Colour::Blue},
        {R"({"flag": " FALSE ", "number": "word", "large": "9007199254740993", "real": "1,5", "text": null, "colour": "blue"})", //
         false, 0, 9007199254740993, 0, "null", Colour::Red},
        {R"({"flag": true, "number": " -7 ", "large": 1e30, "real": 0.1, "text": "", "colour": 2})", //
         true, -7, std::numeric_limits<int64_t>::max(), 0.1f, "", Colour::Blue},
        {R"({"flag": "", "number": "3000000000", "colour": "Green,Blue", "unknown": [1]})", //
         false, std::numeric_limits<int>::max(), 0, 0, "", Colour(3)},
    };
    for (auto& expected : cases) {
        SCOPED_TRACE(expected.written);
        // A new row for each case, so a field the JSON leaves out shows its initial value.
        Sample row;
        DecodeTo(Json::Parse(expected.written), row.Fields(), &row);
        EXPECT_EQ(row.flag, expected.flag);
        EXPECT_EQ(row.number, expected.number);
        EXPECT_EQ(row.large, expected.large);
        EXPECT_EQ(row.real, expected.real);
        EXPECT_EQ(row.text, expected.text);
        EXPECT_EQ(row.colour, expected.colour);
    }
}

struct ByBoth : Sample {};
struct ByKey : Sample {};

TEST(DataBase, IndexesWhatTheHeaderNames) {
    // The first row is a header: it names the indexes to build and is no data, so id 1 is not
    // found. The 17 is skipped because it is no object, and id -1 is filed by key only. The second
    // row with id 5 wins by id, while key "a" still leads to the first.
    DataBase::Parse<ByBoth>(
        R"([{"id": 1, "key": 1}, {"id": 5, "key": "a", "number": 1}, {"id": "3"}, 17, {"id": 5, "key": "b", "number": 2},
                                {"id": -1, "key": "c"}])");
    EXPECT_EQ(DataBase::GetIds<ByBoth>(), (std::vector{5, 3})); // the later row takes the earlier one's place
    EXPECT_EQ(DataBase::Get<ByBoth>(5)->number, 2);
    EXPECT_EQ(DataBase::Get<ByBoth>("a")->number, 1);
    EXPECT_EQ(DataBase::GetKeys<ByBoth>(), (std::vector<std::string>{"a", "b", "c"}));
    EXPECT_EQ(DataBase::Get<ByBoth>(-1), nullptr);

    // This header names only the key, so the row's id 5 is not indexed and the count, which goes
    // by id, stays 0.
    DataBase::Parse<ByKey>(R"([{"key": ""}, {"id": 5, "key": "a"}])");
    EXPECT_EQ(DataBase::GetCount<ByKey>(), 0);
    EXPECT_TRUE(DataBase::GetValues<ByKey>().empty());
    EXPECT_EQ(DataBase::GetValues<ByKey>(DataBase::TYPE_BY::KEY).size(), 1u);
    EXPECT_TRUE(DataBase::ContainsKey<ByKey>("a"));
}

struct Damaged : Sample {};

TEST(DataBase, ADamagedTableIsOneErrorAndChangesNothing) {
    Log::SetShown(LogLevel::None);
    DataBase::Parse<Damaged>(R"([{"id": 1}, {"id": 1}])");
    // A header without any row is damaged as well, and so is an object in place of the array. Each
    // text must give exactly one error.
    for (const char* broken : {"", "{", "[{\"id\": 1}]", "{\"id\": 1}", "[{\"id\": 1}, {\"id\": 2}"}) {
        int errors = Log::Count(LogLevel::Error);
        DataBase::Parse<Damaged>(broken);
        EXPECT_EQ(Log::Count(LogLevel::Error), errors + 1) << broken;
    }
    // The row from the good table is still there, as a failed parse must not clear what was loaded
    // before.
    EXPECT_EQ(DataBase::GetCount<Damaged>(), 1);
}

} // namespace Quorvel::Statics
