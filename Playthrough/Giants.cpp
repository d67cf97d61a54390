#include "Playthrough/Giants.h"
#include "Engine/Platform/Files.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Json.h"
#include "Game/Statics/EnemyData.h"
#include "Playthrough/FreePlayer.h"
#include "Playthrough/Sitting.h"
#include <cstdio>
#include <filesystem>
#include <numeric>

namespace fs = std::filesystem;

static constexpr std::string_view Kept = ".giants"; // in the player's folder; one for each, named by its number
static constexpr std::pair<double, const char*> Cares[] = {{0, "stands still"}, {0.667, "minds two of three"}, {1, "minds all"}};
static constexpr int Fights = 6;

static void Copy(const fs::path& from, const fs::path& to) {
    fs::create_directories(to);
    for (auto& entry : fs::directory_iterator(from))
        if (entry.path().filename() != Kept) fs::copy(entry.path(), to / entry.path().filename(), fs::copy_options::recursive);
}

void Giants::Remember(int32_t giant) {
    fs::path place = fs::path(Engine::Files::Folder()) / Kept / std::to_string(giant);
    if (!fs::exists(place)) Copy(Engine::Files::Folder(), place);
}

void Giants::Fight(const std::string& folder) {
    std::vector<int32_t> giants;
    for (auto& entry : fs::directory_iterator(fs::path(folder) / Kept)) giants.push_back(std::stoi(entry.path().filename()));
    std::ranges::sort(giants);
    std::puts("\n");
    for (int32_t giant : giants)
        for (auto [care, name] : Cares) {
            int won = 0;
            double seconds = 0, life = 0;
            std::string title;
            for (int luck = 0; luck < Fights; ++luck) {
                fs::path place = fs::path(folder) / Kept / "now";
                fs::remove_all(place);
                Copy(fs::path(folder) / Kept / std::to_string(giant), place);
                Sitting::Apart([&] {
                    if (!std::freopen("/dev/null", "w", stdout)) return 2; // each of them tells the same
                    if (!Sitting::Begin(place, luck)) return 2;
                    Duel duel = FreePlayer(luck, care).FightGiant(giant);
                    Engine::Files::Write("duel.json", Engine::ToJson(duel).Write());
                    Sitting::End();
                    return 0;
                });
                Duel duel;
                if (auto told = Engine::Files::Read((place / "duel.json").string())) Engine::FromJson(Engine::Json::Parse(*told), duel);
                won += duel.isWon;
                seconds += duel.seconds / Fights;
                life += duel.life / Fights;
                title = duel.giant;
                fs::remove_all(place);
            }
            std::printf("%-16s %-18s wins %d of %d in %2.0f s, life left %3.0f%%\n", title.c_str(), name, won, Fights, seconds, life * 100);
            std::fflush(stdout);
        }
}
