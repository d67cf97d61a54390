// Runs every test in a process of its own, as many at once as the machine has processors.
//   Tests ['Play*:Quest*'] [--here] [--result=FILE]     --here: in this process, one after the other, for a debugger
#include "Engine/Core/Frame.h"
#include "Engine/Core/Ref.h"
#include "Engine/Platform/Launch.h"
#include "Engine/Platform/Window.h"
#include "Tests/Expect.h"
#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <string>
#include <sys/mman.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <vector>

#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
// The recoverable check reports leaks without ending the process, so Tidy can turn them into an
// ordinary test failure.
static bool HasLeaks() { return __lsan_do_recoverable_leak_check() != 0; }
#else
static bool HasLeaks() { return false; }
#endif

namespace {

using Clock = std::chrono::steady_clock;
constexpr double Patience = 900; // a test that hangs must not hang the others

// One test on its way through main: named by FindTests, ordered by its last duration, then copied
// into the running map. The output is a memory file for what the child prints, -1 until the test
// is started.
struct Test {
    std::string name;
    double seconds = 0; // of its last run
    Clock::time_point start;
    int output = -1;
};

// What holds for every test: it leaves nothing behind, and no error line that it did not expect.
class Tidy : public testing::Environment {
    void SetUp() override { Expected::Listen(); }
    // Runs after the last test of the process, so with --here it judges all of them together, and
    // in a child just the one. The shutdown comes first, as the counts after it are about what it
    // left behind.
    void TearDown() override {
        Engine::Shutdown();
        EXPECT_EQ(Engine::Object::LivingCount(), 0u) << "Objects are left after the shutdown.";
        if (std::string complaint = Expected::Complaint(); !complaint.empty()) ADD_FAILURE() << complaint;
        EXPECT_FALSE(HasLeaks()) << "Memory is left after the shutdown.";
        Engine::Window::Close();
    }
};

// The common path of --here and of each forked child. GoogleTest owns the environment and deletes
// it.
int RunHere() {
    Engine::Launch::FindAssets();
    testing::AddGlobalTestEnvironment(new Tidy);
    return RUN_ALL_TESTS();
}

// The parent never runs GoogleTest itself, so the filter is applied here in the same form:
// patterns parted by colons, and after the first minus those to leave out. "A*-AB*" takes what
// begins with A but not with AB. Disabled tests are dropped in any case.
std::vector<Test> FindTests() {
    std::vector<Test> tests;
    std::string filter = GTEST_FLAG_GET(filter);
    auto matches = [](std::string_view patterns, const std::string& name) {
        auto match = [&](auto&& self, const char* p, const char* end, const char* s) -> bool {
            if (p == end) return !*s;
            // A star stands for nothing, or swallows one character and stays. "Q*t" fits "Quest":
            // the star takes "ues", then t meets t.
            if (*p == '*') return self(self, p + 1, end, s) || (*s && self(self, p, end, s + 1));
            return *s && (*p == '?' || *p == *s) && self(self, p + 1, end, s + 1);
        };
        while (true) {
            // Without a colon find gives npos, which min turns into the length, so the last
            // pattern needs no case of its own.
            size_t colon = std::min(patterns.find(':'), patterns.size());
            if (match(match, patterns.data(), patterns.data() + colon, name.c_str())) return true;
            if (colon == patterns.size()) return false;
            patterns.remove_prefix(colon + 1);
        }
    };
    size_t minus = std::min(filter.find('-'), filter.size());
    std::string wanted = filter.substr(0, minus), unwanted = minus < filter.size() ? filter.substr(minus + 1) : "";
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    for (int s = 0; s < all.total_test_suite_count(); ++s) {
        const testing::TestSuite& suite = *all.GetTestSuite(s);
        for (int t = 0; t < suite.total_test_count(); ++t) {
            std::string name = std::string(suite.name()) + "." + suite.GetTestInfo(t)->name();
            // An empty wanted part, as in "-AB*", lets every name through.
            bool isIn = (wanted.empty() || matches(wanted, name)) && (unwanted.empty() || !matches(unwanted, name));
            if (isIn && name.find("DISABLED_") == std::string::npos) tests.push_back({name});
        }
    }
    return tests;
}

std::string Content(int file) {
    std::string text(size_t(lseek(file, 0, SEEK_END)), 0);
    // Reads from offset 0 whatever the file position, which the child's writing has left at the
    // end. A failed read gives an empty text.
    text.resize(size_t(std::max<ssize_t>(pread(file, text.data(), text.size(), 0), 0)));
    return text;
}

} // namespace

int main(int argc, char** argv) {
    bool isHere = std::any_of(argv, argv + argc, [](std::string_view argument) { return argument == "--here"; });
    // Set before the command line is read, so that a flag given there still wins.
    GTEST_FLAG_SET(brief, !isHere);
    testing::InitGoogleTest(&argc, argv);
    std::string resultFile;
    // Listing is GoogleTest's own work, done in RUN_ALL_TESTS, which the parent does not call
    // otherwise.
    isHere |= GTEST_FLAG_GET(list_tests);
    for (int i = 1; i < argc; ++i) {
        std::string_view argument = argv[i];
        if (argument.starts_with("--result=")) resultFile = argument.substr(9);
        // A bare argument is the filter. If there are several, the last one holds.
        if (!argument.starts_with('-')) GTEST_FLAG_SET(filter, argv[i]);
    }
    if (isHere) return RunHere();

    std::vector<Test> tests = FindTests();
    std::string timesFile = std::string(argv[0]) + ".times";
    std::map<std::string, double> times;
    {
        std::ifstream file(timesFile);
        double seconds;
        for (std::string name; file >> seconds >> name;) times[name] = seconds;
    }
    // A test without a known time counts as one second.
    for (Test& test : tests) test.seconds = times.contains(test.name) ? times[test.name] : 1;
    std::ranges::sort(tests, std::greater(), &Test::seconds); // the longest first, so that none is waited for at the end

    std::map<pid_t, Test> running;
    size_t next = 0, failed = 0;
    // hardware_concurrency may answer 0 when it does not know, and then nothing would ever start.
    size_t places = std::max(std::thread::hardware_concurrency(), 1u);
    auto start = Clock::now();
    while (next < tests.size() || !running.empty()) {
        while (next < tests.size() && running.size() < places) {
            Test& test = tests[next++];
            test.start = Clock::now();
            // A memory file does not fill up as a pipe does, so the output can wait until the
            // child has ended. The copies made by dup2 lose the close-on-exec flag, so programs
            // started by the child still print into it.
            test.output = memfd_create("output", MFD_CLOEXEC);
            std::fflush(nullptr);
            pid_t child = fork();
            if (child == 0) {
                dup2(test.output, STDOUT_FILENO);
                dup2(test.output, STDERR_FILENO);
                // The alarm ends a hanging child by SIGALRM, which the parent reports below as the
                // time limit.
                alarm(unsigned(Patience));
                GTEST_FLAG_SET(filter, test.name);
                int status = RunHere();
                std::fflush(nullptr);
                _exit(status); // without what libraries do at the end
            }
            running.emplace(child, test);
        }
        int status = 0;
        pid_t ended = wait(&status);
        auto it = running.find(ended);
        if (it == running.end()) continue;
        Test& test = it->second;
        times[test.name] = std::chrono::duration<double>(Clock::now() - test.start).count();
        // This is the raw wait status: it is not zero after a failing exit code and also after a
        // signal.
        if (status != 0) {
            ++failed;
            std::printf("FAILED %s\n%s", test.name.c_str(), Content(test.output).c_str());
            if (WIFSIGNALED(status))
                std::printf("It was ended by: %s\n", WTERMSIG(status) == SIGALRM ? "its time limit" : strsignal(WTERMSIG(status)));
            std::printf("\n");
            std::fflush(stdout);
        }
        close(test.output);
        running.erase(it);
    }
    std::ofstream timesOut(timesFile);
    // The map began with the whole old file, so a filtered run keeps the times of tests it left
    // out.
    for (auto& [name, seconds] : times) timesOut << seconds << ' ' << name << '\n';
    double seconds = std::chrono::duration<double>(Clock::now() - start).count();
    std::printf("%s: %zu tests in %.1f s, %zu failed\n", strrchr(argv[0], '/') ? strrchr(argv[0], '/') + 1 : argv[0], tests.size(), seconds,
                failed);
    if (!resultFile.empty()) std::ofstream(resultFile) << tests.size() - failed << ' ' << failed << '\n';
    // A run that found no test fails too, so a mistyped filter does not pass for success.
    return failed || tests.empty();
}
