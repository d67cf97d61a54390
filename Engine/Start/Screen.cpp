#include "Engine/Platform/Screen.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Window.h"
#include "Engine/Rendering/Pace.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Rendering/Texture.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Text/Format.h"
#include <GLES3/gl3.h>
#include <SDL2/SDL.h>
#include <chrono>
#include <cmath>
#include <thread>
#include <vector>

namespace Engine {

using Clock = std::chrono::steady_clock;

static int width = 720, height = 1280; // in pixels
static Vector2 safeMin, safeMax;
static bool hasSafeArea = false;
static int frameRate = 60;
static SDL_Window* window = nullptr;
static SDL_GLContext context = nullptr;
static bool isHidden = false; // the window is there for pictures alone
static double drawingSeconds = 0;
static Clock::time_point nextFrame;
static double frameLength = 1 / 60., workLength = 0; // seconds
static bool isOnBeat = false;                        // the display's: showing a picture waits for it
static int refreshRate = 0;                          // the display's, when the beat was found
static double heldLength = 0;                        // seconds of a picture's time that the system doesn't wait for
static bool isLeftAlone = false;                     // nobody has touched it for a while
static int beatFrames = 0;                           // since the beat was found, or looked after
static Clock::time_point beatStart;

int Screen::Width() { return width; }
int Screen::Height() { return height; }
Vector2 Screen::SafeMin() { return hasSafeArea ? safeMin : Vector2(); }
Vector2 Screen::SafeMax() { return hasSafeArea ? safeMax : Size(); }
void Screen::SetSafeArea(Vector2 min, Vector2 max) {
    safeMin = min;
    safeMax = max;
    hasSafeArea = true;
    OnResize()();
}
Event<>& Screen::OnResize() {
    static Event<> event;
    return event;
}
void Screen::SetSize(int newWidth, int newHeight) {
    if (newWidth < 1 || newHeight < 1 || (newWidth == width && newHeight == height)) return;
    width = newWidth;
    height = newHeight;
    hasSafeArea = false;
    if (window && !isHidden) SDL_SetWindowSize(window, width, height);
    OnResize()();
}

// As often as asked for at most, and every so many refreshes of the display, so that each picture stands equally long.
static int RefreshRate() {
    SDL_DisplayMode mode{};
    if (context) SDL_GetCurrentDisplayMode(std::max(SDL_GetWindowDisplayIndex(window), 0), &mode);
    return mode.refresh_rate;
}
static void FindBeat() {
    refreshRate = RefreshRate();
    int rate = isLeftAlone ? frameRate / 2 : frameRate;
    bool hasBeat = rate > 0 && refreshRate >= 30;
    int refreshes = hasBeat ? int(std::ceil(refreshRate / (rate * 1.03))) : 0; // "60" may be 61
    frameLength = hasBeat ? double(refreshes) / refreshRate : 1. / std::max(rate, 1);
    beatFrames = 0;
    beatStart = {};
    isOnBeat = context && (SDL_GL_SetSwapInterval(refreshes) == 0 || SDL_GL_SetSwapInterval(1) == 0) && hasBeat;
    int granted = isOnBeat ? std::max(SDL_GL_GetSwapInterval(), 1) : refreshes; // many phones know no other than 1
    heldLength = granted < refreshes ? (refreshes - granted + .25) / refreshRate : 0;
}
// A phone that saves power, or a laptop that is unplugged, changes it at any time.
static bool HasNewBeat() {
    static Clock::time_point lastLook;
    if (Clock::now() - lastLook < std::chrono::seconds(1)) return false;
    lastLook = Clock::now();
    if (RefreshRate() == refreshRate) return false;
    FindBeat();
    return true;
}
void Screen::SetFrameRate(int framesPerSecond) {
    frameRate = framesPerSecond;
    FindBeat();
}
// Who only looks on needs half as many pictures.
static void NoticeTouches() {
    constexpr double patience = 60;
    static double lastTouch = 0;
    if (!Input::Touches().empty()) lastTouch = Time::InterfaceNow();
    if (isLeftAlone == (Time::InterfaceNow() - lastTouch > patience)) return;
    isLeftAlone = !isLeftAlone;
    FindBeat();
}
bool Screen::IsDrawn() { return Steps().draw != nullptr; }

void Screen::PutAside() {
    if (window) SDL_MinimizeWindow(window);
}

bool Screen::SavePng(const std::string& path) {
    if (!IsDrawn()) return false;
    Ref<Texture> picture = Texture::Create(width, height);
    std::vector<uint8_t>& pixels = picture->Pixels();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    for (size_t i = 3; i < pixels.size(); i += 4) pixels[i] = 255; // a screen is not transparent
    bool isWritten = picture->WritePng(path);
    Destroy(picture);
    return isWritten;
}

static void ShowIcon() {
    Texture* icon = Texture::Load("Icon/192");
    if (!icon) return;
    int side = icon->Width();
    std::vector<uint8_t> pixels; // from the top
    for (int row = side - 1; row >= 0; --row) {
        auto first = icon->Pixels().begin() + row * side * 4;
        pixels.insert(pixels.end(), first, first + side * 4);
    }
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), side, side, 32, side * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
    Resources::Unload(icon);
}

// A phone's window covers the whole glass, notch and rounded edges included.
static void ReadSafeArea() {
    int display = std::max(SDL_GetWindowDisplayIndex(window), 0);
    SDL_Rect glass, free, own;
    SDL_GetWindowPosition(window, &own.x, &own.y);
    SDL_GetWindowSize(window, &own.w, &own.h);
    if (SDL_GetDisplayBounds(display, &glass) || SDL_GetDisplayUsableBounds(display, &free)) return;
    if (!SDL_RectEquals(&own, &glass) || SDL_RectEquals(&free, &glass) || SDL_RectEmpty(&free)) return;
    float scale = float(width) / float(glass.w);
    Vector2 low(float(free.x - glass.x), float(glass.y + glass.h - free.y - free.h));
    Screen::SetSafeArea(low * scale, (low + Vector2(float(free.w), float(free.h))) * scale);
}
// What the window's size is now, however it came to it.
static void ReadSize() {
    int newWidth, newHeight;
    SDL_GL_GetDrawableSize(window, &newWidth, &newHeight);
    if (newWidth == width && newHeight == height) return;
    width = newWidth;
    height = newHeight;
    hasSafeArea = false;
    Screen::OnResize()();
    ReadSafeArea();
}

// A phone's screen is taller than most desks.
static void FitToDesk() {
    SDL_Rect desk;
    int top = 0, bottom = 0, shownWidth, shownHeight;
    if (SDL_GetDisplayUsableBounds(0, &desk)) return;
    SDL_GetWindowBordersSize(window, &top, nullptr, &bottom, nullptr);
    SDL_GetWindowSize(window, &shownWidth, &shownHeight);
    int room = desk.h - top - bottom;
    if (shownHeight <= room) return;
    SDL_SetWindowSize(window, shownWidth * room / shownHeight, room);
    SDL_SetWindowPosition(window, SDL_WINDOWPOS_CENTERED, desk.y + top);
}

static bool OpenWindow() {
    if (isHidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1"); // else a display without a driver ends the program
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait PortraitUpsideDown");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1"); // the game closes its screens with it
    if (SDL_Init(SDL_INIT_VIDEO)) return false;
    std::string_view driver = SDL_GetCurrentVideoDriver();
    if (!isHidden && (driver == "offscreen" || driver == "dummy")) { // the library's last resorts: nobody would see anything
        SDL_SetError("there is no display");
        return false;
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    for (SDL_GLattr channel : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE}) SDL_GL_SetAttribute(channel, 8);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0); // the world has its own
    Uint32 flags = SDL_WINDOW_OPENGL | (isHidden ? 0 : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    std::string title(Device::ProductName);
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    if (window) context = SDL_GL_CreateContext(window);
    if (!context) return false;
    SDL_GL_SetSwapInterval(0);
    if (!isHidden) {
        ShowIcon();
        FitToDesk();
        FindBeat();
        SDL_SetWindowMinimumSize(window, std::min(width, 160), std::min(height, 160));
        SDL_EnableScreenSaver(); // a phone that nobody touches goes dark
    }
    ReadSize();
    return true;
}
bool Window::Open(std::string& error) {
    if (OpenWindow()) return true;
    error = Format("Cannot open a window ({0}). Without a display the game runs with --headless.", SDL_GetError());
    Close();
    return false;
}
void Window::OpenHidden() {
    int oldWidth = 0, oldHeight = 0;
    if (window) SDL_GetWindowSize(window, &oldWidth, &oldHeight);
    if (oldWidth == width && oldHeight == height) return;
    if (window) Close(); // what nobody sees cannot be made larger
    isHidden = true;
    if (OpenWindow()) return;
    Log::Error(Format("There is no drawing context, so there will be no pictures ({0}).", SDL_GetError()));
    Close();
}
void Window::Close() {
    Steps().draw = nullptr;
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    context = nullptr;
    window = nullptr;
    isHidden = false;
    SDL_Quit();
}

static Clock::time_point frameStart = Clock::now();
static double Since(Clock::time_point start) { return std::chrono::duration<double>(Clock::now() - start).count(); }
void Window::DrawNextFrame(bool isDrawn) {
    Steps().draw = isDrawn && context ? +[] {
        double start = Device::ThreadSeconds();
        Steps().drawing();
        drawingSeconds += Device::ThreadSeconds() - start;
    } : nullptr;
}
double Window::DrawingSeconds() { return drawingSeconds; }
void Window::Show() {
    if (!Screen::IsDrawn()) return;
    double start = Device::ThreadSeconds();
    static int pictures = 0;
    if (isOnBeat && ++pictures % 8 == 0) { // what a picture takes, without the wait for the display
        glFinish();
        workLength = Since(frameStart);
    }
    if (isOnBeat && heldLength > 0) {
        glFlush();
        std::this_thread::sleep_until(frameStart + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(heldLength)));
    }
    SDL_GL_SwapWindow(window);
    drawingSeconds += Device::ThreadSeconds() - start;
}
// Not every display is waited for, and none while the window is covered.
static bool KeepsBeat() {
    if (++beatFrames < 30) return true;
    bool isTooEarly = Since(beatStart) < frameLength * 24;
    beatFrames = 0;
    beatStart = Clock::now();
    return !isTooEarly;
}
void Window::WaitForNextFrame() {
    if (frameRate < 1) return;
    NoticeTouches();
    double taken = Since(frameStart);
    if (HasNewBeat()) {
        frameStart = Clock::now();
        return; // this one kept the old beat: it tells nothing of the picture
    }
    if (Renderer::Last().worldTriangles && !isLeftAlone) // nothing else can be left out
        Pace::Tell(isOnBeat && taken < frameLength * 1.25 ? std::min(taken, workLength) : taken, frameLength);
    if (isOnBeat)
        isOnBeat = KeepsBeat();
    else {
        auto length = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(frameLength));
        nextFrame = std::max(nextFrame + length, Clock::now() - length); // after a long frame it does not hurry
        std::this_thread::sleep_until(nextFrame);
    }
    frameStart = Clock::now();
}

static int ToKey(SDL_Keycode key) {
    if (key >= 'a' && key <= 'z') return key - 32;
    if (key >= ' ' && key < 127) return key;
    switch (key) {
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return Key::Enter;
    case SDLK_ESCAPE: return Key::Escape;
    case SDLK_AC_BACK: return Key::Back;
    case SDLK_BACKSPACE: return Key::Backspace;
    case SDLK_TAB: return Key::Tab;
    case SDLK_DELETE: return Key::Delete;
    case SDLK_LEFT: return Key::Left;
    case SDLK_RIGHT: return Key::Right;
    case SDLK_UP: return Key::Up;
    case SDLK_DOWN: return Key::Down;
    default: return -1;
    }
}

static void WriteAll() { // the system may end the game without a further word
    Steps().writing();
    Files::Finish();
}

// The game rests while nobody sees it: no frames, and its clocks stand still.
static void Rest() {
    Input::CancelAll();
    Scene::Pause(true);
    WriteAll();
    double start = Time::RealNow();
    SDL_Event event;
    while (!Device::IsQuitting()) {
        if (!SDL_WaitEventTimeout(&event, 250)) continue; // the signal to end is no event
        if (event.type == SDL_QUIT || event.type == SDL_APP_TERMINATING) Device::Quit();
        if (event.type == SDL_APP_LOWMEMORY) { // no frame comes that would do it
            Resources::UnloadUnused();
            WriteAll();
        }
        if (event.type == SDL_APP_DIDENTERFOREGROUND) break;
        if (event.type == SDL_WINDOWEVENT &&
            (event.window.event == SDL_WINDOWEVENT_RESTORED || event.window.event == SDL_WINDOWEVENT_SHOWN))
            break;
    }
    Time::Hold(Time::RealNow() - start);
    Scene::Pause(false);
    if (!Device::IsQuitting()) ReadSize(); // it may have been turned meanwhile
}

void Window::ReadEvents() {
    if (!window) return;
    int shownWidth, shownHeight;
    SDL_GetWindowSize(window, &shownWidth, &shownHeight);
    auto toPixel = [&](float x, float y) { // from fractions of the window
        return Vector2{x * float(width), (1 - y) * float(height)};
    };
    auto mousePixel = [&](int x, int y) { return toPixel(float(x) / float(shownWidth), float(y) / float(shownHeight)); };
    SDL_Event event;
    while (SDL_PollEvent(&event)) switch (event.type) {
        case SDL_QUIT:
        case SDL_APP_TERMINATING: Device::Quit(); break;
        case SDL_APP_WILLENTERBACKGROUND: Rest(); break;
        case SDL_APP_LOWMEMORY:
            Resources::UnloadUnused();
            Texture::LetGoUnseen();
            Files::Finish();
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) Rest();
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Input::CancelAll();
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) ReadSize();
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED || event.window.event == SDL_WINDOWEVENT_DISPLAY_CHANGED) FindBeat();
            break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT) Input::Down(0, mousePixel(event.button.x, event.button.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT) Input::Up(0);
            break;
        case SDL_MOUSEMOTION: Input::Move(0, mousePixel(event.motion.x, event.motion.y)); break;
        case SDL_FINGERDOWN: Input::Down(int(event.tfinger.fingerId) + 1, toPixel(event.tfinger.x, event.tfinger.y)); break;
        case SDL_FINGERMOTION: Input::Move(int(event.tfinger.fingerId) + 1, toPixel(event.tfinger.x, event.tfinger.y)); break;
        case SDL_FINGERUP: Input::Up(int(event.tfinger.fingerId) + 1); break;
        case SDL_KEYDOWN:
        case SDL_KEYUP: Input::SetKey(ToKey(event.key.keysym.sym), event.type == SDL_KEYDOWN); break;
        case SDL_TEXTINPUT: Input::Type(event.text.text); break;
        default: break;
        }
}

} // namespace Engine
