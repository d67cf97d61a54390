/*
 * Turns the words of a recipe into numbers, pitches, curves and layers. ParseLayer takes the
 * source first, then the notes, and leaves the remaining pairs to ReadOptions, which writes
 * straight into the fields it is pointed to. Whatever can't be read ends in Fail, so a caller gets
 * either a complete layer or an exception.
 */
#include "Tools/Synth/Recipe.h"
#include <sstream>

namespace Synth {

Words Split(const std::string& text, char separator) {
    std::istringstream stream(text);
    Words words;
    for (std::string word; std::getline(stream, word, separator);)
        if (!word.empty()) words.push_back(word);
    return words;
}

double ParseNumber(const std::string& word) {
    // `end` must reach the end of the word, so "3x" fails instead of counting as 3.
    char* end = nullptr;
    double value = std::strtod(word.c_str(), &end);
    if (word.empty() || *end != 0) Fail("a number or note is expected, not \"" + word + "\"");
    return value;
}
bool IsNote(const std::string& word) { return word.size() > 1 && word[0] >= 'A' && word[0] <= 'G' && std::isdigit(word.back()); }
int ParseKey(const std::string& note) {
    if (!IsNote(note)) Fail("a note is expected, not \"" + note + "\"");
    // Semitones above C, listed from A to G. Bb3 is 11 + 12 * 4 - 1 = 58; the octave is a single
    // digit.
    static const int keys[] = {9, 11, 0, 2, 4, 5, 7};
    return keys[note[0] - 'A'] + 12 * (note.back() - '0' + 1) + (note[1] == '#') - (note[1] == 'b');
}
double Hertz(int key) { return 440 * std::exp2((key - 69) / 12.0); }

static Curve ParseCurve(const std::string& word) {
    Curve curve;
    for (const std::string& point : Split(word, '>')) {
        // The last point decides for the whole curve, so a relative curve has its x on each point:
        // "x1>x2".
        curve.IsRelative = point.starts_with('x');
        curve.Points.push_back(IsNote(point) ? Hertz(ParseKey(point)) : ParseNumber(point.substr(curve.IsRelative)));
    }
    if (curve.Points.empty()) Fail("a value is missing");
    return curve;
}

void ReadOptions(const Words& words, size_t index, const std::map<std::string, double*>& numbers,
                 const std::map<std::string, Curve*>& curves) {
    // The word "note" stands for -1, which PlayNote takes in `hold` as the length of the written
    // note. Fields that are not named keep their defaults.
    for (; index < words.size(); index += 2) {
        if (index + 1 == words.size()) Fail("\"" + words[index] + "\" lacks its value");
        auto number = numbers.find(words[index]);
        auto curve = curves.find(words[index]);
        if (number != numbers.end())
            *number->second = words[index + 1] == "note" ? -1 : ParseNumber(words[index + 1]);
        else if (curve != curves.end())
            *curve->second = ParseCurve(words[index + 1]);
        else
            Fail("unknown word \"" + words[index] + "\"");
    }
}

Layer ParseLayer(const Words& words) {
    Layer layer;
    layer.Source = words[0];
    size_t index = 1;
    // Option names end in letters, so the first of them ends the notes. "G4+B4 D5 decay 2" gives a
    // chord, then one note, then an option.
    auto isValue = [&] {
        return index < words.size() &&
               (IsNote(words[index].substr(0, words[index].find_first_of(">+"))) || std::isdigit(words[index].back()));
    };
    // Modes come in threes: ratio, volume, decay. "modes 1 1 .5 2.7 .4 .3" makes two sines.
    for (; layer.Source == "modes" && isValue() && index + 2 < words.size(); index += 3) {
        const std::string* word = &words[index];
        layer.Modes.push_back({ParseNumber(word[0]), ParseNumber(word[1]), ParseNumber(word[2])});
    }
    if (layer.Source == "sine") layer.Modes = {{1, 1, 0}};
    for (; isValue(); ++index) {
        layer.Notes.emplace_back();
        for (const std::string& note : Split(words[index], '+')) layer.Notes.back().push_back(ParseCurve(note));
    }
    // Without notes, a layer plays the pitch it is asked for, times 1.
    if (layer.Notes.empty()) layer.Notes = {{Curve{{1}, true}}};
    ReadOptions(words, index,
                {{"at", &layer.At},
                 {"every", &layer.Every},
                 {"times", &layer.Times},
                 {"vary", &layer.Vary},
                 {"q", &layer.Q},
                 {"attack", &layer.Attack},
                 {"hold", &layer.Hold},
                 {"decay", &layer.Decay},
                 {"over", &layer.Over},
                 {"flutter", &layer.Flutter},
                 {"depth", &layer.Depth},
                 {"pan", &layer.Pan}},
                {{"vol", &layer.Volume}, {"low", &layer.Low}, {"high", &layer.High}, {"band", &layer.Band}});
    return layer;
}

} // namespace Synth
