/*
 * Reads the moods from a text once and blends from one to the next over time. The table in Lines
 * ties a word of the text to the members it sets, and serves both the reading and the blending.
 * Set stores the light of this moment as the start of a change, and Current works out the blend
 * anew at each call, so nothing has to be updated per frame.
 */
#include "Engine/Rendering/Mood.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Text/Statement.h"
#include <algorithm>
#include <array>
#include <map>
#include <sstream>

namespace Engine {

namespace {
// The numbers and colours that a line of a mood sets, in the order written.
struct Line {
    std::string_view word;
    Color Mood::* color;
    std::vector<float Mood::*> numbers;
};
// A member of Mood that is missing here is neither read nor blended and keeps its default.
const std::vector<Line>& Lines() {
    static const std::vector<Line> lines = {
        {"sun", &Mood::sun, {&Mood::sunStrength, &Mood::sunYaw, &Mood::sunPitch}},
        {"sky", &Mood::sky, {&Mood::skyStrength}},
        {"bounce", &Mood::bounce, {&Mood::bounceStrength}},
        {"haze", &Mood::haze, {&Mood::hazeStart, &Mood::hazeEnd, &Mood::hazeMost}},
        {"deep", &Mood::deep, {&Mood::deepY, &Mood::deepRange}},
        {"foam", &Mood::foam, {}},
        {"shallow", &Mood::shallow, {}},
        {"water", &Mood::water, {&Mood::waterGlow}},
        {"deepwater", &Mood::deepWater, {}},
        {"rim", &Mood::rim, {&Mood::rimStrength, &Mood::lift}},
        {"grade", nullptr, {&Mood::saturation, &Mood::contrast, &Mood::warmth, &Mood::clouds, &Mood::vignette}},
    };
    return lines;
}

std::map<std::string, Mood, std::less<>> ReadMoods() {
    std::map<std::string, Mood, std::less<>> moods;
    std::string text;
    if (!Resources::ReadFile(Resources::FindFile("World/Moods", {".txt"}), text))
        Log::Error("World/Moods is missing: the world has no light.");
    std::istringstream stream(text);
    Mood* mood = nullptr;
    for (std::string line; std::getline(stream, line);) {
        std::vector<std::string_view> words = SplitWords(line);
        if (words.empty()) continue;
        if (words[0] == "mood") {
            // A name that comes twice goes on with the same mood, and later lines overwrite
            // earlier ones.
            mood = &moods[std::string(words[1])];
            continue;
        }
        auto known = std::ranges::find(Lines(), words[0], &Line::word);
        size_t next = 1;
        // The colour takes a word only where the line has one: numbers start at word 2 for "sun",
        // at word 1 for "grade".
        if (!mood || known == Lines().end() || (known->color && !Color::Parse(words.at(next++), mood->*known->color))) {
            Log::Error("World/Moods: cannot read " + line);
            continue;
        }
        // Numbers left out at the end keep their values: "haze" with a colour and one number sets
        // hazeStart alone.
        for (float Mood::* number : known->numbers)
            if (next < words.size()) ParseNumber(words[next++], mood->*number);
    }
    return moods;
}

const std::map<std::string, Mood, std::less<>>& Moods() {
    static const auto moods = ReadMoods();
    return moods;
}

// Halfway between opposites lies grey: the blue sea would turn to mud on its way to lava. Strong ones meet in violet, as in an evening sky.
Color Blend(const Color& a, const Color& b, float t) {
    // What is left of a colour without its grey; opposite colours then have a negative product.
    auto tint = [](const Color& c) { return Vector3(c.r, c.g, c.b) - Vector3::One * ((c.r + c.g + c.b) / 3); };
    constexpr Color violet{.47f, .33f, .66f, 1};
    // Violet sets in below a product of -.04 and is full from -.24: red against cyan gives about
    // -.67, so 1.
    float opposed = Clamp01(-5 * Dot(tint(a), tint(b)) - .2f);
    // The factor 4t(1 - t) is 0 at both ends and 1 halfway, so the two moods themselves stay
    // unchanged.
    return Lerp(Lerp(a, b, t), violet, 4 * t * (1 - t) * opposed);
}
Mood Blend(const Mood& a, const Mood& b, float t) {
    Mood mood;
    for (const Line& line : Lines()) {
        if (line.color) mood.*line.color = Blend(a.*line.color, b.*line.color, t);
        for (float Mood::* number : line.numbers) mood.*number = Lerp(a.*number, b.*number, t);
    }
    // Overwrites what the loop made of the yaw: from 350 to 10 degrees it would swing through 180
    // instead of 0.
    mood.sunYaw = LerpAngle(a.sunYaw, b.sunYaw, t);
    return mood;
}

struct Change {
    std::string name = "meadow";
    Mood from;
    double start = 0;
    float seconds = 0;
} change;
} // namespace

const Mood* Mood::Find(std::string_view name) {
    auto found = Moods().find(name);
    return found == Moods().end() ? nullptr : &found->second;
}

const std::vector<std::string>& Mood::Names() {
    static const std::vector<std::string> names = [] {
        std::vector<std::string> all;
        for (auto& [name, mood] : Moods()) all.push_back(name);
        return all;
    }();
    return names;
}

void Mood::Set(std::string_view name, float seconds) {
    // Asking again for the mood that is already the goal does not restart its blend.
    if (name == change.name) return;
    if (!Find(name)) return Log::Error("There is no mood " + std::string(name) + ".");
    // Current still sees the old change here, so a switch in the middle of a blend goes on from
    // the light shown now, without a jump.
    change = {std::string(name), Current(), Time::UnscaledNow(), seconds};
}

const std::string& Mood::CurrentName() { return change.name; }

Mood Mood::Current() {
    const Mood* goal = Find(change.name);
    float past = float(Time::UnscaledNow() - change.start);
    if (!goal) return {};
    // Also keeps the division below from a change of 0 seconds.
    if (past >= change.seconds) return *goal;
    float t = past / change.seconds;
    // Starts and ends gently: a quarter of the time gives about .16 of the way, half gives half.
    return Blend(change.from, *goal, t * t * (3 - 2 * t));
}

} // namespace Engine
