/*
 * Turns the command line into one run of the game and drives it frame by frame until the run is
 * over. Main reads the options, Begin prepares folder, screen size, assets, clock or window, and
 * random seed before it calls the game's start function, then Frame is repeated until it returns
 * false, and End shuts everything down and gives the run's figures as text. These steps share the
 * one `run` record, which Begin fills anew, so there is one run at a time and Begin comes before
 * Frame and End. A headless run moves in fixed steps of time and draws only the frames of which a
 * picture is due.
 */
#include "Engine/Platform/Launch.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Math/Random.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Platform/Window.h"
#include "Engine/Rendering/Pace.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include <SDL2/SDL_error.h>
#include <SDL2/SDL_filesystem.h>
#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <random>

namespace Engine {

const char* const LaunchOptions::Help = R"(Options:
  --headless          no window; as fast as the machine can, in frames of 1/60 s
  --seconds N         quit after N seconds
  --seed N            the same seed, touches and data give the same run
  --data DIR          keep the player's files there
  --scene NAME        begin in this scene; Views:OptionView shows one screen
  --dev               a development run, with cheats and reports
  --shot FILE@SECONDS save a picture (PNG); may be given several times
  --size WxH          the screen in pixels (720x1280)
  --touch FILE        a thumb that plays: one gesture a line, such as
                        3.2 tap 360,900
                        4 drag 360,1000 500,900 for 2
                        7 tap OptionView/BTN_Close
  --log LEVEL         what to tell on the terminal: info, warning (as usual), error or none
)";

// Stops at the first argument it cannot use, with a sentence in error; o may be partly filled by
// then. A value may follow as the next argument or after an equals sign. When an option is
// repeated the last one counts, except that each --shot adds a picture.
bool LaunchOptions::Read(int argc, char** argv, LaunchOptions& o, std::string& error) {
    auto fail = [&error](std::string sentence) {
        error = std::move(sentence);
        return false;
    };
    for (int i = 1; i < argc; ++i) {
        std::string option = argv[i], value;
        // The two switches are compared before anything is split at "=", so "--dev=1" passes by
        // here and is refused further down as an option that takes no value.
        if (option == "--headless") {
            o.isHeadless = true;
            continue;
        }
        if (option == "--dev") {
            o.isDevelopment = true;
            continue;
        }
        // A new option with a value must be named here as well as in the branches below; else
        // "--name value" leaves the value empty and reads the next argument as an option.
        static constexpr std::string_view withValue[] = {"--seconds", "--seed", "--data",  "--scene",
                                                         "--shot",    "--size", "--touch", "--log"};
        // The first "=" divides, so a value may hold more of them: "--data=a=b" gives the folder
        // "a=b".
        if (size_t equals = option.find('='); equals != std::string::npos) {
            value = option.substr(equals + 1);
            option.resize(equals);
        } else if (std::ranges::find(withValue, option) != std::end(withValue)) {
            if (i + 1 == argc) return fail(Format("{0} needs a value; --help shows it.", option));
            value = argv[++i];
        }
        if (option == "--seconds") {
            double seconds;
            if (!TryParse(value, seconds) || seconds < 0) return fail(Format("--seconds needs a number of seconds, not \"{0}\".", value));
            o.seconds = seconds;
        } else if (option == "--seed") {
            int64_t seed;
            if (!TryParse(value, seed)) return fail(Format("--seed needs a whole number, not \"{0}\".", value));
            // A negative number is allowed and wraps around: -1 becomes the largest 64-bit seed.
            o.seed = uint64_t(seed);
        } else if (option == "--data")
            o.dataFolder = value;
        else if (option == "--scene")
            o.scene = value;
        else if (option == "--touch")
            o.touchFile = value;
        else if (option == "--log") {
            if (value != "info" && value != "warning" && value != "error" && value != "none")
                return fail(Format("--log needs info, warning, error or none, not \"{0}\".", value));
            o.logLevel = value;
        } else if (option == "--size") {
            size_t x = value.find('x');
            // "720x1280" is cut at the x into 720 and 1280. The shorter side must have at least 16
            // pixels and the longer at most 8192.
            if (x == std::string::npos || !TryParse(value.substr(0, x), o.width) || !TryParse(value.substr(x + 1), o.height) ||
                std::min(o.width, o.height) < 16 || std::max(o.width, o.height) > 8192)
                return fail(Format("--size needs a width and a height such as 720x1280, not \"{0}\".", value));
        } else if (option == "--shot") {
            size_t at = value.rfind('@');
            double seconds;
            if (at == std::string::npos || at == 0 || !TryParse(value.substr(at + 1), seconds) || seconds < 0)
                return fail(Format("--shot needs a file and a second such as picture.png@3.5, not \"{0}\".", value));
            o.shots.push_back({value.substr(0, at), seconds});
        } else if (option == "--headless" || option == "--dev")
            return fail(Format("{0} takes no value.", option));
        else
            return fail(Format("There is no option {0}; --help lists them all.", option));
    }
    // Frame goes through the pictures with a single index and looks only at the next one, so they
    // must be in order of time.
    std::ranges::sort(o.shots, {}, &Shot::at);
    return true;
}

namespace {
struct {
    LaunchOptions options;
    // Set only when Begin made the folder itself. It is deleted at the end, so a folder the player
    // named must never be put here.
    std::string temporaryFolder;
    // Index of the first picture not yet taken; those before it are done.
    size_t nextShot = 0;
    // frameSeconds adds up the frames' work without the drawing. A negative loadSeconds means that
    // SetPlayable has not been called, and a firstSceneSeconds of 0 that no scene has had a name
    // yet.
    double frameSeconds = 0, loadSeconds = -1, firstSceneSeconds = 0;
    int frames = 0;
    bool hasCalendar = false;
} run;
} // namespace

static std::string ProgramFolder() {
    char* path = SDL_GetBasePath();
    std::string folder = path ? path : "./";
    SDL_free(path);
    return folder;
}
void Launch::FindAssets() {
    static bool isDone = false;
    // Begin calls this too; the exchange lets only the first call through, so no root is added
    // twice.
    if (std::exchange(isDone, true)) return;
    // What the build made and what is as it was written; then the same of what only developers see.
    for (auto folder : {"Assets", "../Assets", "Assets/../TestAssets", "../Tests/Assets"}) Resources::AddRoot(ProgramFolder() + folder);
}

// Empty when SDL finds no folder; Begin makes an error of that.
static std::string PlayersFolder() {
    char* path = SDL_GetPrefPath("Quorvel", std::string(Device::ProductName).c_str());
    std::string folder = path ? path : "";
    SDL_free(path);
    return folder;
}

// A headless run has its own calendar, so that the same data give the same run: it begins on one day and goes on where the last run in
// the same folder ended. With a player's files it is the machine's.
static constexpr std::string_view CalendarFile = ".calendar";
// Needs the folder that Files::SetFolder chose. A calendar file there is continued, an empty
// folder begins at the fixed time, and a folder with other files but no calendar keeps the
// machine's clock.
static void SetCalendar() {
    int64_t ticks = DateTime::Of(2026, 6, 1, 12).ticks;
    if (std::optional<std::string> last = Files::Read(CalendarFile))
        TryParse(*last, ticks);
    else if (!Files::List().empty())
        return;
    run.hasCalendar = true;
    Time::SetUtcTicks(ticks);
    // Without this, local time would depend on the time zone of the machine.
    Time::SetLocalOffset(0);
}

// On failure, error holds a sentence and start has not been called. The options are checked before
// the window opens, so a wrong one shows no window.
bool Launch::Begin(const LaunchOptions& options, void (*start)(const std::string& scene), std::string& error) {
    run = {};
    run.options = options;
    const std::string& level = options.logLevel;
    Log::SetShown(level == "info"    ? LogLevel::Info
                  : level == "error" ? LogLevel::Error
                  : level == "none"  ? LogLevel::None
                                     : LogLevel::Warning);
    std::string folder = options.dataFolder;
    if (folder.empty() && options.isHeadless) {
        std::string pattern = (std::filesystem::temp_directory_path() / "sornet-XXXXXX").string();
        // mkdtemp writes the real name over the X's in pattern itself, which is why it gets the
        // string's own buffer.
        if (mkdtemp(pattern.data())) folder = run.temporaryFolder = pattern;
    } else if (folder.empty() && (folder = PlayersFolder()).empty()) {
        error = Format("There is no folder for the player's files: {0}. --data names one.", SDL_GetError());
        return false;
    }
    if (!Files::SetFolder(folder, &error)) return false;
    // Pictures are written late in a run, so a missing folder is told now. A bare "a.png" has no
    // parent until it is made absolute.
    for (const LaunchOptions::Shot& shot : options.shots) {
        auto parent = std::filesystem::absolute(shot.file).parent_path();
        if (std::filesystem::is_directory(parent)) continue;
        error = Format("There is no folder {0} for the picture.", parent.string());
        return false;
    }
    Screen::SetSize(options.width, options.height);
    if (!options.touchFile.empty() && !Thumb::Load(options.touchFile, error)) return false; // its points are of this size

    FindAssets();
    // "Views:OptionView" begins in the scene Views; ScenePart gives the rest. Without a colon the
    // whole text is the scene, and an empty one is passed on to start.
    std::string scene = options.scene.substr(0, options.scene.find(':'));
    if (!scene.empty() && !Scene::Has(scene)) {
        error = Format("There is no scene {0}.", scene);
        return false;
    }
    if (options.isHeadless) {
        Time::UseFixedFrames(1 / 60.f);
        SetCalendar();
    } else {
        if (!Window::Open(error)) return false;
        if (options.shots.empty()) Pace::Begin();
        Files::WriteBehind(true);
        if (!Audio::OpenDevice()) Log::Warning("There is no sound device, so the game is silent until one is plugged in.");
    }
    // A given seed goes first. A headless run without one takes 1, so that it can be repeated, and
    // a run with a window takes a random one. It is set before start, which may already draw
    // numbers.
    Random::SetSeed(options.seed ? *options.seed : options.isHeadless ? 1 : std::random_device()());
    start(scene);
    return true;
}

// With --seconds only the time counts, even if pictures are still waiting. Otherwise a headless
// run ends after its last picture, and without pictures it goes on until something quits it. The
// small margin is for sums of 1/60 that fall a hair short of the whole second.
static bool IsOver() {
    const LaunchOptions& o = run.options;
    if (o.seconds) return Time::InterfaceNow() >= *o.seconds - 1e-6;
    return o.isHeadless && !o.shots.empty() && run.nextShot == o.shots.size();
}

static void KeepCalendar() {
    if (run.hasCalendar) Files::Write(CalendarFile, ToText(Time::UtcTicks()));
}

bool Launch::Frame() {
    if (Device::IsQuitting() || IsOver()) return false;
    // In a headless run 3600 frames of 1/60 s are one minute of the game; frame 0 writes it as
    // well.
    if (run.frames % 3600 == 0) KeepCalendar(); // a run that is killed leaves it too
    const LaunchOptions& o = run.options;
    bool isHeadless = o.isHeadless;
    auto isShotDue = [&](double now) { return run.nextShot < o.shots.size() && now >= o.shots[run.nextShot].at - 1e-6; };
    if (isHeadless) {
        // Whether to draw must be known before the frame, while the picture is saved after it, so
        // this looks one step ahead. For a picture at 3.5 s, the frame that begins at about 3.483
        // s is the one drawn.
        bool isSeen = isShotDue(Time::InterfaceNow() + 1 / 60.);
        if (isSeen) Window::OpenHidden();
        Window::DrawNextFrame(isSeen);
    } else {
        Window::ReadEvents();
        Window::DrawNextFrame(true);
    }

    double start = Device::ThreadSeconds(), drawing = Window::DrawingSeconds();
    RunFrame();
    // If the thread worked 10 ms and 4 ms of them were drawing, 6 ms are added.
    run.frameSeconds += Device::ThreadSeconds() - start - (Window::DrawingSeconds() - drawing);
    ++run.frames;
    if (!run.firstSceneSeconds && !Scene::Name().empty()) run.firstSceneSeconds = Device::ProcessorSeconds();

    // Several pictures can fall due in one frame: those at 3.505 and 3.51 s are both taken at
    // about 3.517 s and look alike. One that cannot be written is passed over, and the run goes on
    // with exit code 1. This comes before Window::Show, because SavePng reads the buffer that the
    // swap gives away.
    for (; isShotDue(Time::InterfaceNow()); ++run.nextShot) {
        const std::string& file = o.shots[run.nextShot].file;
        if (Screen::SavePng(file)) continue;
        Log::Error(Format("Cannot write the picture {0}.", file));
        Device::ExitCode = 1;
    }
    if (!isHeadless) {
        Window::Show();
        Window::WaitForNextFrame();
    }
    return true;
}

bool Launch::IsDevelopment() { return run.options.isDevelopment; }
std::string Launch::ScenePart() {
    const std::string& scene = run.options.scene;
    size_t colon = scene.find(':');
    return colon == std::string::npos ? "" : scene.substr(colon + 1);
}
// Only the first call counts; later ones leave the load time as it is.
void Launch::SetPlayable() {
    if (run.loadSeconds < 0) run.loadSeconds = Device::ProcessorSeconds();
}

// The calendar is written after the game has shut down, and the temporary folder goes last, when
// nothing here writes to it any more.
void Launch::Leave() {
    Scene::Quit();
    Shutdown();
    KeepCalendar();
    Files::WriteBehind(false);
    if (!run.temporaryFolder.empty()) Files::Delete(run.temporaryFolder);
}

bool Launch::IsPlayable() { return run.loadSeconds >= 0; }

bool Launch::Picture(const std::string& file) {
    auto& shots = run.options.shots;
    // Its time is now, so the coming frame finds it due, draws even when headless, and saves it in
    // the usual way.
    shots.insert(shots.begin() + ptrdiff_t(run.nextShot), {file, Time::InterfaceNow()});
    bool isRunning = Frame();
    shots.erase(shots.begin() + ptrdiff_t(--run.nextShot)); // else the run would end with its last picture
    return isRunning;
}

std::string Launch::End() {
    // Counted before Leave, which takes the scene down and would change the number.
    size_t objects = Object::LivingCount();
    Leave();
    Window::Close();
    const Renderer::Figures& drawn = Renderer::Last();
    // Load is the time SetPlayable noted, or else that of the first scene. Frame is a mean in
    // milliseconds: 1.5 s over 300 frames gives 5.00, and a run without frames divides by 1.
    return Format("frames={0} game={1:f1} load={2:f2} frame={3:f2} draws={4} triangles={5} ", run.frames, Time::UnscaledNow(),
                  run.loadSeconds < 0 ? run.firstSceneSeconds : run.loadSeconds, run.frameSeconds * 1000 / std::max(run.frames, 1),
                  drawn.draws, drawn.triangles) +
           Format("warnings={0} errors={1} objects={2} memory={3:f1}", Log::Count(LogLevel::Warning), Log::Count(LogLevel::Error), objects,
                  Device::MostMemoryInUse());
}

// Returns 0 after the help and 2 when the options or the beginning fail; a run that began ends in
// _Exit and does not return.
int Launch::Main(int argc, char** argv, void (*start)(const std::string& scene)) {
    for (int i = 1; i < argc; ++i)
        if (std::string_view(argv[i]) == "--help") {
            std::fputs(LaunchOptions::Help, stdout);
            return 0;
        }
    LaunchOptions options;
    std::string error;
    if (!LaunchOptions::Read(argc, argv, options, error) || !Begin(options, start, error)) {
        std::fprintf(stderr, "%s\n", error.c_str());
        // Begin may have made the folder before it failed, and Leave is not called on this way
        // out.
        if (!run.temporaryFolder.empty()) Files::Delete(run.temporaryFolder);
        return 2;
    }
    // The signal only asks to quit; the next Frame returns false, so End still keeps the calendar
    // and deletes the temporary folder.
    for (int signal : {SIGINT, SIGTERM, SIGHUP}) std::signal(signal, [](int) { Device::Quit(); });
    while (Frame()) {
    }
    std::printf("%s\n", End().c_str());
    // _Exit does not flush the streams, so the line of figures could be lost without this.
    std::fflush(nullptr);
    std::_Exit(Device::ExitCode); // without waiting for threads, or for what drivers tidy up
}

} // namespace Engine
