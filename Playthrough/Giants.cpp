/*
 * Measures how fights with giants end by replaying them from kept copies of the player's folder.
 * Remember stores such a copy under the giant's number; Fight later takes the numbers in order and
 * has FightOften try each manner of play. Each run gets a fresh copy to play in, and FightOnce
 * leaves its result there as duel.json. FightOften sums these files up into one printed line.
 */
#include "Playthrough/Giants.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Files.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Json.h"
#include "Engine/Text/Text.h"
#include "Game/Statics/EnemyData.h"
#include "Playthrough/FreePlayer.h"
#include "Playthrough/Sitting.h"
#include <array>
#include <cstdio>
#include <filesystem>
#include <random>

namespace fs = std::filesystem;
using namespace Engine;

static constexpr std::string_view Kept = ".giants"; // in the player's folder; one for each, named by its number
static constexpr int Fights = 12;

// ---- Thumbs that don't look

static Vector3 Way(float angle) { return {std::sin(angle), 0, std::cos(angle)}; }

// Luck sets both pace and direction: 0 gives -3 seconds, 1 gives 4, 2 gives -6, 3 gives 3, so
// twelve lucks go through the six combinations twice. Beyond 8 units he heads straight for the
// giant.
static BlindThumb Circling(int luck) {
    float turn = std::array{3.f, 4.f, 6.f}[size_t(luck) % 3] * (luck % 2 ? 1.f : -1.f); // seconds for a round, and which way
    return [turn](const Vector3& toGiant) { return toGiant.Length() > 8 ? toGiant : Way(float(Diary::Played()) * 2 * Pi / turn); };
}
static BlindThumb Running(int luck) {
    // Dice, way and until last from call to call. The 1 is added because this generator treats
    // seed 0 as 1, which would give lucks 0 and 1 the same rolls.
    return [dice = std::minstd_rand(uint32_t(luck) + 1), way = Vector3(), until = 0.](const Vector3& toGiant) mutable {
        // Resetting until makes him roll a new way as soon as he is near again.
        if (toGiant.Length() > 5) return until = 0, toGiant;
        if (Diary::Played() >= until) {
            until = Diary::Played() + std::uniform_real_distribution(0.3, 1.2)(dice);
            way = Way(std::uniform_real_distribution(0.f, 2 * Pi)(dice));
        }
        return way;
    };
}

namespace {
struct Manner {
    const char* name;
    double care;
    BlindThumb (*makeThumb)(int luck) = nullptr;
};
} // namespace
static constexpr Manner Manners[] = {{"minds all", 1},    {"minds two of three", 0.667},     {"minds every other", 0.5},
                                     {"stands still", 0}, {"turns in circles", 0, Circling}, {"runs wildly", 0, Running}};

// ---- Their fights

static void Copy(const fs::path& from, const fs::path& to) {
    fs::create_directories(to);
    // Kept is skipped because Remember copies into it: the target lies inside the source.
    for (auto& entry : fs::directory_iterator(from))
        if (entry.path().filename() != Kept) fs::copy(entry.path(), to / entry.path().filename(), fs::copy_options::recursive);
}

void Giants::Remember(int32_t giant) {
    fs::path place = fs::path(Files::Folder()) / Kept / std::to_string(giant);
    // The first copy stays; later calls for the same giant change nothing.
    if (fs::exists(place)) return;
    fs::path beside = place.string() + ".new"; // what an interrupted run leaves is none
    fs::remove_all(beside);
    Copy(Files::Folder(), beside);
    fs::rename(beside, place);
}

static int FightOnce(const fs::path& place, int32_t giant, const Manner& manner, int luck) {
    if (!std::freopen("/dev/null", "w", stdout) || !Sitting::Begin(place, luck)) return 2; // each of them tells the same
    Duel duel = FreePlayer(luck, manner.care).FightGiant(giant, manner.makeThumb ? manner.makeThumb(luck) : nullptr);
    Files::Write("duel.json", ToJson(duel).Write());
    Sitting::End();
    return 0;
}
static void FightOften(const fs::path& kept, int32_t giant, const Manner& manner) {
    auto placeOf = [&](int luck) { return kept / Format("now{0}", luck); };
    Sitting::Together(Fights, [&](int luck) {
        // Has to go before Copy, since fs::copy without an overwrite option fails on files that
        // exist.
        fs::remove_all(placeOf(luck)); // left by an interrupted run
        Copy(kept / std::to_string(giant), placeOf(luck));
        return FightOnce(placeOf(luck), giant, manner, luck);
    });
    Duel all;
    int won = 0, fought = 0;
    for (int luck = 0; luck < Fights; ++luck) {
        Duel duel;
        if (auto told = Files::Read((placeOf(luck) / "duel.json").string())) FromJson(Json::Parse(*told), duel);
        if (duel.seconds > 0) { // else he never got there
            ++fought;
            won += duel.isWon;
            all.seconds += duel.seconds;
            all.life += duel.life;
            all.giant = duel.giant;
        }
        fs::remove_all(placeOf(luck));
    }
    // With 7 wins in 10 finished fights out of 12 it prints 7 of 10; time and life are averages
    // over those 10, lost ones included.
    if (fought)
        std::printf("%-16s %-18s wins %2d of %d in %2.0f s, life left %3.0f%%\n", all.giant.c_str(), manner.name, won, fought,
                    all.seconds / fought, all.life / fought * 100);
    else
        std::printf("%-16d %-18s no fight came to its end\n", giant, manner.name);
    std::fflush(stdout);
}
void Giants::Fight(const std::string& folder) {
    fs::path kept = fs::path(folder) / Kept;
    std::vector<int32_t> giants;
    for (auto& entry : fs::directory_iterator(kept))
        if (int32_t giant = 0; TryParse(entry.path().filename().string(), giant)) giants.push_back(giant);
    std::ranges::sort(giants);
    std::puts("\n");
    for (int32_t giant : giants)
        for (const Manner& manner : Manners) FightOften(kept, giant, manner);
}
