/*
 * Plays taps and drags from a queue by calling Input's Down, Move and Up for one finger id of its
 * own. Input's frame step calls Play(), which works on the front gesture alone: it waits for its
 * time, puts the finger down, moves it and lifts it, one step a call. Gestures come from code, or
 * from text through Read() and Load(). Points are given on a 720 by 1280 screen measured from the
 * top left, and become pixels when they are queued.
 */
#include "Engine/Input/Thumb.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <vector>

namespace Engine {

static constexpr int Finger = 100;
static constexpr double TapTime = 0.05, WayTime = 0.2, Patience = 10;

namespace {
struct Gesture {
    double at;
    std::string widget; // instead of the first point
    std::vector<Vector2> points;
    double duration = TapTime;
    bool isDown = false, isUrgent = false;
};
} // namespace

static std::vector<Gesture> gestures; // in order of time
static bool (*finder)(std::string_view, Vector2&) = nullptr;

// Equal times keep the order in which they were added. A gesture under way stays in front even if
// the new one is due earlier, since Play() takes the front for the one whose finger is down.
static void Add(Gesture gesture) {
    auto later = std::ranges::upper_bound(gestures, gesture.at, {}, &Gesture::at);
    if (!gestures.empty() && gestures.front().isDown && later == gestures.begin()) ++later;
    gestures.insert(later, std::move(gesture));
}

// Where the thumb is so long after it came down: at each point for its share of the time, the way there takes its beginning.
static Vector2 PointAt(const Gesture& gesture, double time) {
    size_t legs = gesture.points.size() - 1;
    if (!legs) return gesture.points[0];
    double legTime = gesture.duration / double(legs);
    // The cap keeps leg + 1 within the points at the very end. Three points in 2 s make legs of 1
    // s with ways of 0.2 s: at 1.1 s the thumb is halfway from the second to the third.
    size_t leg = std::min(size_t(std::max(time, 0.) / legTime), legs - 1);
    double way = std::min(WayTime, legTime / 2);
    return Lerp(gesture.points[leg], gesture.points[leg + 1], float((time - double(leg) * legTime) / way));
}

void Thumb::Play() {
    double now = Time::InterfaceNow();
    if (gestures.empty() || now < gestures.front().at) return;
    Gesture& gesture = gestures.front();
    if (!gesture.isDown) {
        // An ended touch is listed for one more frame, and a Down on it would have to wait.
        if (Input::Find(Finger)) return; // still coming up
        if (!gesture.widget.empty()) {
            Vector2 pixel;
            if (!finder || !finder(gesture.widget, pixel)) {
                // Tried again at each call for up to 10 s, while later gestures queue behind it.
                // Urgent ones get a single try and go without a log line.
                if (!gesture.isUrgent && now < gesture.at + Patience) return;
                if (!gesture.isUrgent) Log::Error(Format("[Thumb] There is no {0} to tap.", gesture.widget));
                gestures.erase(gestures.begin());
                return;
            }
            gesture.points = {pixel};
        }
        gesture.isDown = true;
        // The duration counts from the actual touch-down, which may be later than planned.
        gesture.at = now;
        Input::Down(Finger, gesture.points[0]);
    } else if (now >= gesture.at + gesture.duration) {
        Input::Up(Finger);
        gestures.erase(gestures.begin());
    } else
        Input::Move(Finger, PointAt(gesture, now - gesture.at));
}
[[maybe_unused]] static const bool isKnown = (AtShutdown([] { gestures.clear(); }), true);

Vector2 Thumb::ToPixels(Vector2 point) {
    // On a screen of 1080 by 1920, 360,900 becomes 540,570.
    return {point.x / 720 * float(Screen::Width()), (1280 - point.y) / 1280 * float(Screen::Height())};
}
void Thumb::SetFinder(bool (*find)(std::string_view, Vector2&)) { finder = find; }
void Thumb::Tap(Vector2 point, double at) { Add({at, {}, {ToPixels(point)}}); }
void Thumb::Tap(std::string_view widget, double at) { Add({at, std::string(widget), {}}); }
// Time 0 puts it ahead of what is planned for later, but behind a gesture under way.
void Thumb::TapNow(std::string_view widget) { Add({0, std::string(widget), {}, TapTime, false, true}); }
void Thumb::Drag(std::vector<Vector2> points, double seconds, double at) {
    for (Vector2& point : points) point = ToPixels(point);
    Add({at, {}, std::move(points), seconds});
}
bool Thumb::CanTap(std::string_view widget) {
    Vector2 pixel;
    return finder && finder(widget, pixel);
}
bool Thumb::IsIdle() { return gestures.empty() && !Input::Find(Finger); }

static bool ReadPoint(std::string_view word, Vector2& point) {
    size_t comma = word.find(',');
    return comma != std::string_view::npos && TryParse(word.substr(0, comma), point.x) && TryParse(word.substr(comma + 1), point.y);
}

bool Thumb::Read(std::string_view line, std::string& error) {
    std::vector<std::string> words;
    std::istringstream stream{std::string(line.substr(0, line.find('#')))};
    for (std::string word; stream >> word;) words.push_back(word);
    if (words.empty()) return true;

    double at, seconds;
    Vector2 point;
    std::vector<Vector2> points;
    if (words.size() >= 3 && TryParse(words[0], at) && words[1] == "tap") {
        bool isPoint = ReadPoint(words[2], point);
        if (isPoint && words.size() == 3) {
            Tap(point, at);
            return true;
        }
        std::string widget = words[2]; // its name may have blanks
        for (size_t i = 3; i < words.size(); ++i) widget += " " + words[i];
        if (!isPoint) {
            Tap(widget, at);
            return true;
        }
    }
    // The seconds must be above 0, because PointAt() divides by a leg's share of them.
    if (words.size() >= 6 && TryParse(words[0], at) && words[1] == "drag" && words[words.size() - 2] == "for" &&
        TryParse(words.back(), seconds) && seconds > 0) {
        for (size_t i = 2; i + 2 < words.size() && ReadPoint(words[i], point); ++i) points.push_back(point);
        // The other four words are the time, "drag", "for" and the seconds. A word that is no
        // point ends the loop early, so the count falls short.
        if (points.size() + 4 == words.size()) {
            Drag(std::move(points), seconds, at);
            return true;
        }
    }
    error = Format("\"{0}\" is no gesture: write \"3.2 tap 360,900\", \"7 tap View/Widget\" or \"4 drag 360,1000 500,900 for 2\".", line);
    return false;
}

bool Thumb::Load(const std::string& file, std::string& error) {
    std::ifstream stream(file);
    // On some systems a directory opens like a file.
    if (!stream || std::filesystem::is_directory(file)) {
        error = Format("Cannot read the touches in {0}.", file);
        return false;
    }
    int number = 0;
    for (std::string line; std::getline(stream, line);) {
        ++number;
        if (Read(line, error)) continue;
        // Gestures from the lines before this one stay queued.
        error = Format("{0}, line {1}: {2}", file, number, error);
        return false;
    }
    return true;
}

} // namespace Engine
