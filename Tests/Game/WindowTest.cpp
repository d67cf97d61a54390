/*
 * Tests the real window and its graphics in forked processes. One test runs the game on a virtual
 * X display, with the sound written to a wave file, and judges it by the exit code and the bytes
 * in that file. The display has to be up first, because the game's process inherits DISPLAY and
 * ALSOFT_CONF at the fork. The other test plays the same stretch twice, once with losses of
 * graphics memory, and compares the pictures as files.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Platform/Launch.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Platform/Window.h"
#include "Engine/Rendering/Texture.h"
#include "Engine/Resources/Resources.h"
#include "Game/Common/ViewManager.h"
#include "Game/Start.h"
#include "Game/Weapon/WeaponManagementView.h"
#include "Tests/Play.h"
#include <SDL2/SDL_events.h>
#include <algorithm>
#include <csignal>
#include <cstring>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace Engine;

// A process that ends with this one.
template<class Run> static pid_t Begin(const Run& run) {
    // Text still in the buffers would be copied by the fork and could be printed twice.
    std::fflush(nullptr);
    pid_t process = fork();
    if (process) return process;
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    run();
    // Reached when run returns, as after a failed execlp. The child must not go on with the
    // parent's tests.
    _exit(100);
}

// Plays some seconds as a player has it, on a display and a sound device that nobody notices. Then the window is put aside, is turned
// meanwhile, comes back, is put aside again and told to end.
static void PlayInAWindow(const std::string& dataFolder) {
    // Both are static because the hook below is a plain function pointer, made from a lambda that
    // can capture nothing.
    static int frames = 0;
    static auto tell = [](Uint8 event) { // as the desk does
        SDL_Event told{.type = SDL_WINDOWEVENT};
        told.window.event = event;
        SDL_PushEvent(&told);
    };
    Steps().writing.Add(+[] {
        if (++frames == 300) {
            tell(SDL_WINDOWEVENT_MINIMIZED);
            SDL_SetWindowSize(SDL_GetWindowFromID(1), 320, 240);
            SDL_PumpEvents();
            tell(SDL_WINDOWEVENT_RESTORED);
        }
        // The game has ten frames, from 300 to 310, to take on the new size.
        if (frames == 310 && Screen::Size() != Vector2(320, 240)) _exit(101);
        if (frames == 311) {
            tell(SDL_WINDOWEVENT_MINIMIZED);
            // The signal comes from a thread, so it does not depend on frames going on while the
            // window is minimised. If the process still lives 20 seconds later, it ends with 102.
            std::thread([] {
                std::this_thread::sleep_for(std::chrono::seconds(1));
                std::raise(SIGTERM);
                std::this_thread::sleep_for(std::chrono::seconds(20));
                _exit(102);
            }).detach();
        }
    });
    const char* options[] = {"", "--data", dataFolder.c_str(), "--size", "180x320"};
    Launch::Main(std::size(options), const_cast<char**>(options), &Vantrel::StartGame);
}

TEST(WindowTest, IsHeardFillsTheScreenAndEndsWhenItIsTold) {
    TestFolder folder;
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    pid_t display = Begin([&] {
        std::string end = std::to_string(ends[1]);
        execlp("Xvfb", "Xvfb", "-displayfd", end.c_str(), "-screen", "0", "1000x1400x24", "-nolisten", "tcp", nullptr);
    });
    // With this end left open, the read below would wait for ever if Xvfb died without a word.
    close(ends[1]);
    char number[16] = ":";
    // Reads behind the colon and leaves the last byte zero: "99\n" becomes ":99" once the newline
    // is cut.
    ASSERT_GT(read(ends[0], number + 1, sizeof number - 2), 0) << "There is no virtual display.";
    number[std::strcspn(number, "\n")] = 0;
    setenv("DISPLAY", number, 1);

    std::string sound = folder.path + "/sound.wav", settings = folder.path + "/sound.conf";
    std::ofstream(settings) << "[general]\ndrivers=wave\n[wave]\nfile=" << sound << '\n';
    setenv("ALSOFT_CONF", settings.c_str(), 1);

    int status = 0;
    waitpid(Begin([&] { PlayInAWindow(folder.path + "/data"); }), &status, 0);
    EXPECT_EQ(WEXITSTATUS(status), 0) << "101: it is drawn for the old size, 102: it does not end";
    kill(display, SIGKILL);
    waitpid(display, nullptr, 0);

    std::ifstream file(sound, std::ios::binary);
    std::string samples(std::istreambuf_iterator<char>(file), {});
    EXPECT_GT(std::ranges::count_if(samples, [](char byte) { return byte != 0; }), 100'000) << "bytes that are not silence";
}

// A phone takes the graphics memory away from a game that rests: once it is played again, the pictures are the same to the pixel.
TEST(WindowTest, PicturesOutliveTheirContext) {
    TestFolder folder;
    auto picture = [&](bool isLost, int number) { return Format("{0}/{1}{2}.png", folder.path, isLost ? "lost" : "kept", number); };
    for (bool isLost : {false, true})
        Play::Before({}, [&](Play& play) {
            play.UntilGameScene();
            Screen::SetSize(180, 320);
            for (int i = 0; i < 10; ++i) {
                if (i == 6) Vantrel::ViewManager::ShowView<Vantrel::WeaponManagementView>();
                play.Seconds(1);
                if (isLost && i == 3) Texture::LetGoUnseen(); // it is short of memory
                // The loss comes before the picture, so the picture has to be drawn from what was
                // restored.
                if (isLost && i != 3) Window::Close();
                play.Shot(picture(isLost, i));
            }
        });
    for (int i = 0; i < 10; ++i) {
        std::string kept, lost;
        // Both reads must succeed, or two missing files would pass as equal.
        EXPECT_TRUE(Resources::ReadFile(picture(false, i), kept) && Resources::ReadFile(picture(true, i), lost));
        EXPECT_TRUE(kept == lost) << i;
    }
}
