/*
 * Checks that saved files survive bad content, bad names, failed writes and a process killed
 * halfway, and that the user record built on them comes back as it was. FileSaveUtil is tested
 * from outside, by looking at the raw files through Files. For the crash tests this program
 * defines its own fdatasync and rename, which the saving code then calls instead of the system's;
 * they note which files were flushed and can end the process at a chosen rename.
 */
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Files.h"
#include "Framework/Core/FileSaveUtil.h"
#include "Framework/Core/User.h"
#include <fcntl.h>
#include <filesystem>
#include <gtest/gtest.h>
#include <set>
#include <sys/stat.h>
#include <sys/wait.h>

using namespace Quorvel;

// Gives each test an empty folder named after the process id, so that runs side by side do not
// meet, and removes it afterwards. The log is silenced because the tests provoke errors, but
// errors are still counted and Errors() reads that count.
class SavedFiles : public testing::Test {
protected:
    void SetUp() override {
        _folder = (std::filesystem::temp_directory_path() / ("saved-files-" + std::to_string(getpid()))).string();
        ASSERT_TRUE(Files::SetFolder(_folder));
        Log::SetShown(LogLevel::None);
    }
    void TearDown() override { std::filesystem::remove_all(_folder); }
    static int Errors() { return Log::Count(LogLevel::Error); }

    std::string _folder;
};

TEST_F(SavedFiles, AreStoredAsEarlierVersionsDid) {
    // With the default flags both the name and the text are stored in Base64 form. The expected
    // strings are fixed on purpose: if this form changed, saves already on players' devices would
    // no longer be found.
    FileSaveUtil::Save("save_currency_1", "{\"gold\":\"5\"}");
    EXPECT_EQ(Files::Read("cwBhAHYAZQBfAGMAdQByAHIAZQBuAGMAeQBfADEA"), "ewAiAGcAbwBsAGQAIgA6ACIANQAiAH0A");
    EXPECT_EQ(FileSaveUtil::Load("save_currency_1"), "{\"gold\":\"5\"}");
    EXPECT_EQ(FileSaveUtil::Load("save_currency_1", false), ""); // another file

    std::string text = "골드 🎁 \"q\"";
    // The first flag is for encoding the name, the second for encoding the text. With both off,
    // the file holds the text byte for byte.
    FileSaveUtil::Save("plain", text, false, false);
    EXPECT_EQ(Files::Read("plain"), text);
    // The explicit length of 2 keeps the zero byte, at which a plain C string would end.
    FileSaveUtil::SaveBytes("bytes", std::string_view("\0\xFF", 2), false);
    EXPECT_EQ(FileSaveUtil::LoadBytes("bytes", false), std::string("\0\xFF", 2));
    EXPECT_EQ(Errors(), 0);
}

TEST_F(SavedFiles, ABadOneLoadsEmptyAndIsKept) {
    Files::Write("record", "no Base64!");
    EXPECT_EQ(FileSaveUtil::Load("record", false), "");
    EXPECT_EQ(Errors(), 1);
    // Two saves are needed: the bad content has to be set aside as record.bad, and the second save
    // must not replace that copy with "new".
    FileSaveUtil::Save("record", "new", false, false);
    FileSaveUtil::Save("record", "newer", false, false);
    EXPECT_EQ(Files::Read("record.bad"), "no Base64!");
    EXPECT_EQ(Files::Read("record"), "newer");
}

TEST_F(SavedFiles, NoNameLeadsOutOfTheFolder) {
    // Each name is refused twice, once by Save and once by Delete, hence two more errors. The
    // backslash is refused too, although it is no separator on every system.
    for (const char* name : {"", "..", "../elsewhere", "a/b", "a\\b"}) {
        int before = Errors();
        EXPECT_FALSE(FileSaveUtil::Save(name, "x", false, false)) << name;
        FileSaveUtil::Delete(name, false);
        EXPECT_EQ(Errors(), before + 2) << name;
    }
}

TEST_F(SavedFiles, WhatCannotBeWrittenIsNoSuccessAndLeavesTheOldFile) {
    FileSaveUtil::Save("record", "old", false, false);
    // A save first writes to a file with ".new" at its end and then renames it. A directory of
    // that name blocks this, and the entry inside keeps it from being removed as an empty one.
    std::filesystem::create_directory(_folder + "/record.new"); // in the way of the next save
    std::filesystem::create_directory(_folder + "/record.new/x");
    EXPECT_FALSE(FileSaveUtil::Save("record", "new", false, false));
    EXPECT_EQ(Errors(), 1);
    EXPECT_EQ(FileSaveUtil::Load("record", false, false), "old");
    std::filesystem::remove_all(_folder + "/record.new");
    EXPECT_TRUE(FileSaveUtil::Save("record", "new", false, false));
}

static std::set<ino_t> filesOnDisk;
// Replaces the system's function for the whole program. It flushes nothing and only notes the
// inode, which stays the same when the file is renamed.
extern "C" int fdatasync(int file) {
    struct stat info {};
    if (fstat(file, &info) == 0) filesOnDisk.insert(info.st_ino);
    return 0;
}

// The game renames files through this one, and can be killed there.
static int renamesToLive = -1, renamesTooEarly = 0;
// Stands in for the system's rename. A positive renamesToLive allows that many calls and the next
// one ends the process; with 2, the third call does. A negative value never reaches zero, so
// nothing is killed.
extern "C" int rename(const char* from, const char* to) noexcept {
    // _exit skips destructors and buffered output, so nothing is tidied up, much as in a real
    // kill.
    if (renamesToLive == 0) _exit(9);
    renamesToLive -= renamesToLive > 0;
    struct stat info {};
    // Counts a ".new" file that exists but was never passed to fdatasync before it takes its final
    // name.
    renamesTooEarly += std::string_view(from).ends_with(".new") && stat(from, &info) == 0 && !filesOnDisk.contains(info.st_ino);
    // Calling rename here would call this function again without end, so the work goes through
    // renameat.
    return renameat(AT_FDCWD, from, AT_FDCWD, to);
}

TEST_F(SavedFiles, AGroupIsNeverPartedByAKill) {
    auto save = [](const std::string& text) {
        return FileSaveUtil::SaveTogether({{"purse", text}, {"weapons", text}, {"counters", text}});
    };
    std::set<std::string> found;
    // A stray file in the group's folder must not disturb saving or loading.
    Files::Write(".group/something else", "");
    // Each round lets the child live for one rename more, until it finishes the save and exits
    // with 0. So every point between two renames is tried, however many there are. The next
    // round's save of "before" also has to cope with what the killed child left behind.
    for (int renames = 0, status = -1; status != 0; ++renames) {
        ASSERT_TRUE(save("before"));
        pid_t child = fork();
        // The child has its own copy of the counter, so the parent's renames stay unlimited.
        if (child == 0) {
            renamesToLive = renames;
            _exit(!save("after"));
        }
        waitpid(child, &status, 0);
        std::string text = FileSaveUtil::Load("purse");
        found.insert(text);
        EXPECT_EQ(FileSaveUtil::Load("weapons"), text) << renames;
        EXPECT_EQ(FileSaveUtil::Load("counters"), text) << renames;
    }
    // Both outcomes must turn up, or the kills would not have covered the time before and after
    // the group becomes valid.
    EXPECT_EQ(found, (std::set<std::string>{"before", "after"}));
}

// A file that takes its place before its bytes are on the disk is empty after a power cut.
TEST_F(SavedFiles, TakeTheirPlacesWithTheirBytes) {
    FileSaveUtil::Save("record", "one");
    FileSaveUtil::SaveTogether({{"purse", "5"}, {"weapons", "7"}});
    EXPECT_EQ(renamesTooEarly, 0);
}

TEST_F(SavedFiles, TheUserRecordKeepsTheZoneOfItsFirstStart) {
    Time::SetLocalOffset(9 * 3600 * Time::TicksPerSecond);
    User::Init(true);
    EXPECT_EQ(User::Country(), "US");
    EXPECT_EQ(User::Skin(), -1);
    EXPECT_EQ(User::BigCoin(), 0);
    EXPECT_TRUE(FileSaveUtil::Exists("UserData"));
    EXPECT_FALSE(FileSaveUtil::Exists("UserData_BigCoin"));

    // The device moves to another zone, but the record from the first start still holds nine
    // hours. The tolerance of a second is for the two separate readings of the clock.
    Time::SetLocalOffset(0);
    User::Init(true);
    EXPECT_NEAR(User::LocalNow().SecondsSince(User::UtcNow()), 9 * 3600, 1);
}

TEST_F(SavedFiles, TheUserRecordComesBackAsItWasSaved) {
    User::Init(true);
    // These calls try the limits of the setters: a negative coin count becomes 0, the first
    // FIREBASE_UID stays, a skin index of 150 makes room for itself, and index -1 is ignored.
    User::SetCoin(-5);
    User::SetBigCoin(BigInteger("123456789012345678901234567890"));
    User::SetFIREBASE_UID("first");
    User::SetFIREBASE_UID("second");
    User::IncreaseSkinCnt(150, 2);
    User::SetSkinFound(3);
    User::IncreaseSkinCnt(-1, 2);
    static int refreshed = 0;
    User::RefreshNoAds.Add([] { ++refreshed; });
    User::SetNoAds(true);
    // Setting the same value again must not raise the event, so one refresh is expected.
    User::SetNoAds(true);
    Time::SetLocalOffset(0);
    // One banner on each of two days gives 2 in total but only 1 for the current day.
    for (int day : {1, 2}) {
        Time::SetUtcTicks(DateTime::Of(2026, 5, day).ticks);
        User::IncreaseBannerCount(3);
    }
    User::Save();
    User::Init(true);
    EXPECT_EQ(refreshed, 1);
    EXPECT_EQ(User::Coin(), 0);
    EXPECT_EQ(User::BigCoin().get_str(), "123456789012345678901234567890");
    EXPECT_EQ(User::FIREBASE_UID(), "first");
    EXPECT_EQ(User::GetSkinCnt(150), 2);
    EXPECT_EQ(User::GetSkinCnt(149), 0);
    EXPECT_TRUE(User::IsSkinFound(3));
    EXPECT_TRUE(User::NoAds());
    EXPECT_EQ(User::GetBannerCount(3), 2);
    EXPECT_EQ(User::GetDailyBannerCount(3), 1);

    int before = Errors();
    Files::Write(Files::List()[0], "%");
    // "%" is not valid Base64. The record and its big coin are separate files, so two errors
    // follow and both start from their defaults.
    for (auto& file : Files::List()) Files::Write(file, "%");
    User::Init(true);
    EXPECT_EQ(User::GetSkinCnt(150), 0);
    EXPECT_EQ(User::BigCoin(), 0);
    EXPECT_EQ(Errors(), before + 2);
}
