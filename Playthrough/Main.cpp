// Plays the whole game with a thumb, without a window, in sittings with breaks between them, and tells how it went.
#include "Engine/Core/Time.h"
#include "Engine/Text/Text.h"
#include "Playthrough/Diary.h"
#include "Playthrough/FreePlayer.h"
#include "Playthrough/Giants.h"
#include "Playthrough/Hand.h"
#include "Playthrough/Sitting.h"
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>

using namespace Engine;

static constexpr char Help[] =
    "Playthrough [--seed N] [--player KIND] [--quest N] [--data DIR] [--giants] [--pictures DIR]\n"
    "  --seed N    another one has another luck\n"
    "  --player KIND  average as usual, strong (minds all circles), impatient (none, and spends late), lazy (plays little)\n"
    "  --quest N   play until this one is reached, not to the end\n"
    "  --data DIR  keep the player's files there, and go on with them\n"
    "  --giants    then fight each giant again and again, as he was when he was first asked for it\n"
    "  --pictures DIR  save one there every two seconds\n";

// Hours pass in minutes: he does not wait for the disk at each save.
extern "C" int fdatasync(int) { return 0; }

static constexpr double Minute = 60, Hour = 3600;

namespace {
// The entries of Kinds are written by position, so the order of these fields matters.
// {"impatient", 0, true} sets care and spendsLate and leaves the three lengths at their defaults.
struct Kind {
    std::string_view name;
    double care = 0.667; // the share of circles that he minds
    bool spendsLate = false;
    double firstSitting = 45 * Minute, sitting = 30 * Minute, rest = 5 * Hour;
};
constexpr Kind Kinds[] = {{"average"},
                          {"strong", 1},
                          {"impatient", 0, true},
                          {"lazy", 0.667, false, 5 * Minute, 5 * Minute, 12 * Hour}};

struct Plan {
    int64_t seed = 1;
    const Kind* player = Kinds;
    // Compared with the number of quests in the story, not with a quest's own number.
    int32_t lastQuest = 1000;
    std::string folder, pictures;
    bool hasGiants = false;
    bool IsDone(const Story& story) const { return story.isOver || int32_t(story.quests.size()) >= lastQuest; }
};
} // namespace

// Each option but --giants takes the next argument as its value. A missing value becomes an empty
// text. An unknown option ends in the last branch below, which is false for it whatever its value
// is.
static bool Read(int argc, char** argv, Plan& plan) {
    for (int i = 1; i < argc; ++i) {
        std::string_view option = argv[i];
        if (option == "--giants") {
            plan.hasGiants = true;
            continue;
        }
        std::string_view value = ++i < argc ? argv[i] : "";
        // An unknown name gives the end of Kinds, so it has to be turned down below before player
        // is looked into.
        if (option == "--player") plan.player = std::ranges::find(Kinds, value, &Kind::name);
        bool isRead = option == "--seed"     ? TryParse(value, plan.seed)
                      : option == "--quest"  ? TryParse(value, plan.lastQuest)
                      : option == "--player" ? plan.player != std::end(Kinds)
                                             : (option == "--data" || option == "--pictures") && !value.empty();
        if (!isRead) return false;
        if (option == "--data") plan.folder = value;
        if (option == "--pictures") plan.pictures = value;
    }
    return true;
}

static int Sit(const Plan& plan) {
    Story before = Diary::Read(plan.folder);
    // The time played so far is part of the seed, so a later sitting has another luck, and still
    // the same one when the run is repeated. Seed 1 after 2700 gives 1002700.
    if (!Sitting::Begin(plan.folder, plan.seed * 1'000'000 + int64_t(before.played), plan.pictures)) return 2;
    const Kind& kind = *plan.player;
    FreePlayer player(plan.seed + int64_t(before.played), kind.care, kind.spendsLate);
    while (Time::InterfaceNow() < (before.played == 0 ? kind.firstSitting : kind.sitting) && !plan.IsDone(Diary::Told())) player.PlayOn();
    Sitting::End();

    std::string calendar = plan.folder + "/.calendar"; // the night passes
    int64_t ticks = 0;
    // A calendar that isn't there yet counts as 0. This stream is gone at the end of its line,
    // before the next one empties the file and writes the sum. For a rest of 5 hours that is 18000
    // times the ticks of a second more.
    std::ifstream(calendar) >> ticks;
    std::ofstream(calendar) << ticks + int64_t(kind.rest) * Time::TicksPerSecond;
    return 0;
}

int main(int argc, char** argv) {
    Plan plan;
    if (!Read(argc, argv, plan)) return std::fputs(Help, stderr), 2;
    bool isKept = !plan.folder.empty();
    if (!isKept) { // in memory, since the game saves several files a second
        // mkdtemp writes the name it chose over the X's, so it needs a text that it may change.
        std::string pattern = std::filesystem::is_directory("/dev/shm") ? "/dev/shm/sornet-XXXXXX" : "/tmp/sornet-XXXXXX";
        plan.folder = mkdtemp(pattern.data());
    }
    int status = 0;
    while (status == 0 && !plan.IsDone(Diary::Read(plan.folder))) status = Sitting::Apart([&] { return Sit(plan); });
    // Read from the folder again, since the sittings ran in other processes and left nothing in
    // this one's memory.
    Story story = Diary::Read(plan.folder);
    if (status) std::printf("The game ended by itself: %d\n", status);
    if (plan.hasGiants) Giants::Fight(plan.folder);
    Diary::PrintTimeline(story);
    if (!isKept) std::filesystem::remove_all(plan.folder);
    // The exit code is 0 only if the plan's end was reached and there were no complaints,
    // otherwise it is 1.
    return !plan.IsDone(story) || story.complaints;
}
