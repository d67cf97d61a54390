/*
 * Reads recipe files into a book of instruments, sounds, pieces, sections and a scale, and renders
 * a piece as a stereo loop. Read cuts a file into statements, which the helpers turn into timed
 * events and layers; notes stay text until then. Perform needs all files read before it: it walks
 * the form section by section, finds the key of each note with Resolve, has the Player sound it
 * and mixes the result into both sides. Room and loudness come last, over the whole loop.
 */
#include "Tools/Synth/Music.h"
#include <fstream>

namespace Synth {

// Divides a bar, or what stands between [ and ], evenly among its words. "_" makes the word before it longer.
static void Divide(const Words& words, size_t index, double start, double length, Line& line) {
    std::vector<size_t> items;
    // A group counts as one item, by its [, and the recursive call divides its inside. The loop
    // stops at the ] or | that closes this level.
    for (int depth = 0; index < words.size() && (depth > 0 || (words[index] != "]" && words[index] != "|")); ++index) {
        if (depth == 0) items.push_back(index);
        depth += (words[index] == "[") - (words[index] == "]");
    }
    // In the bar "G4 [ A4 B4 ] _ ." each of the four items gets 1/4: G4 starts at 0, A4 at .25, B4
    // at .375, the last two 1/8 long. The _ then stretches B4 to 3/8, and the . leaves the last
    // quarter silent.
    for (size_t item : items) {
        double share = length / items.size();
        if (words[item] == "[")
            Divide(words, item + 1, start, share, line);
        else if (words[item] == "_" && !line.Events.empty())
            line.Events.back().Length += share;
        else if (words[item] != ".")
            line.Events.push_back({start, share, words[item]});
        start += share;
    }
}

// The bars between the first and the last |.
static Line ParseLine(const Words& words) {
    Line line;
    // Word 0 is the line's name, and the closing | opens no bar. All bars fill one Line, so a _
    // that opens a bar lengthens the last note of the bar before.
    for (size_t i = 1; i + 1 < words.size(); ++i)
        if (words[i] == "|") Divide(words, i + 1, line.Bars++, 1, line);
    if (line.Bars == 0 || words.back() != "|") Fail("bars are expected: | G4 B4 | D5 |");
    return line;
}

// INSTRUMENT LINE-or-bars options
static Part ParsePart(const Words& words) {
    Part part;
    auto end = words.at(1) == "|" ? std::ranges::find(words.rbegin(), words.rend(), "|").base() : words.begin() + 2;
    if (words[1] == "|")
        part.Own = ParseLine({words.begin(), end});
    else
        part.LineName = words[1];
    // ParseLayer fails on words it does not know, so the options that belong to the part alone are
    // taken out before it gets the rest.
    Words options{words[0]};
    for (; end < words.end() - 1; end += 2) {
        if (end[0] == "only")
            part.Only = Split(end[1], ',');
        else if (end[0] == "from")
            part.From = ParseKey(end[1]);
        else if (end[0] == "fold")
            part.Fold = ParseKey(end[1]);
        else
            options.insert(options.end(), end, end + 2);
    }
    part.Sound = ParseLayer(options);
    return part;
}

int Book::StepOf(const std::string& note) const {
    auto found = std::ranges::find(_scale, ParseKey(note));
    if (found == _scale.end()) Fail("\"" + note + "\" is outside the scale");
    return int(found - _scale.begin());
}
// "G5": that note. "3": the third above the chord's root. `shift` moves both by steps of the scale.
int Book::Resolve(const std::string& note, const std::string& chord, const Part& part, double shift) const {
    // Of a chord only the root is read, a letter or F#, so the scale decides whether its third is
    // major or minor. The search climbs from octave 1 by seven steps, an octave, at a time. In G
    // major with From 55, "3" over D goes from D1 (26) up to D4 (62), then two steps on to F#4
    // (66).
    int step = StepOf(IsNote(note) ? note : chord.substr(0, chord.starts_with("F#") ? 2 : 1) + "1");
    step += int(shift);
    if (!IsNote(note)) {
        while (_scale.at(step) < std::max(part.From, part.Fold)) step += 7;
        step += int(ParseNumber(note)) - 1;
    }
    // at() throws when the step lies outside the scale. Folding only lowers: with Fold 60, a 72
    // becomes 60, while 71 stays.
    int key = _scale.at(step);
    while (part.Fold > 0 && key >= part.Fold + 12) key -= 12;
    return key;
}

Channels Book::Perform(const Piece& piece) const {
    int bars = 0, firstBar = 0;
    for (const std::string& name : piece.Form) {
        if (!_sections.contains(name) || !_sections.at(name).contains("chords")) Fail("no chords in section " + name);
        bars += _sections.at(name).at("chords").Bars;
    }
    const double beatTime = 60 / piece.Tempo;
    const size_t length = Samples(bars * 4 * beatTime);
    Channels sides(2, Wave(length));
    Player player(Bodies, piece.Name);
    Chance chance(piece.Name);

    auto play = [&](const Part& part, const Event& event, double bar, const std::string& chord) {
        // The 1e-6 keeps a beat that rounding left just below a whole number from counting as the
        // end of the beat before. Swing is greatest in mid-beat: with Swing .1, a note at .5 comes
        // .1 beats late, one at .25 comes .05 late, one on the beat not at all.
        double beat = bar * 4, inBeat = std::max(0.0, beat - std::floor(beat + 1e-6));
        double swing = piece.Swing * 2 * std::min(inBeat, 1 - inBeat), vary = part.Sound.Vary;
        double accent = (inBeat > .01 ? .8 : std::fmod(beat + .01, 4) < 1 ? 1 : .9) * (1 + .15 * vary * chance.Next());
        size_t start = Samples((firstBar * 4 + beat + swing) * beatTime + .01 * vary * (1 + chance.Next()));
        Layer layer = part.Sound;
        // Accent and start have already been varied above; with Vary left on, Play would vary the
        // volume again. Hold becomes the written length in seconds: half a bar at tempo 90 gives
        // .5 * 4 * 60 / 90 = 1.33.
        layer.Vary = 0;
        layer.Hold = event.Length * 4 * beatTime;
        for (const std::string& note : Split(event.Text, '+')) {
            if (note != "x") layer.Notes = {{Curve{{Hertz(Resolve(note, chord, part, piece.Steps))}}}};
            Wave wave = player.Play(layer, {});
            for (size_t side = 0; side < 2; ++side) {
                // Equal power on both sides: Pan 0 gives each sin 45° = .707, Pan 1 gives the
                // right side 1 and the left 0.
                double volume = accent * std::sin((1 + (side == 0 ? -layer.Pan : layer.Pan)) * Turn / 8);
                for (size_t i = 0; i < wave.size(); ++i) { // what rings past the end rings into the start
                    sides[side][(start + i) % length] += wave[i] * volume;
                }
            }
        }
    };
    for (const std::string& name : piece.Form) {
        const Section& section = _sections.at(name);
        const Line& chords = section.at("chords");
        for (const Part& part : piece.Parts) {
            if (!part.Only.empty() && std::ranges::find(part.Only, name) == part.Only.end()) continue;
            auto found = section.find(part.LineName);
            // Where the section lacks the line and the part has no own bars, Bars is 0 and the
            // part rests. Without that test below, `round` would never advance.
            const Line& line = found == section.end() ? part.Own : found->second;
            for (int round = 0; line.Bars > 0 && round < chords.Bars; round += line.Bars) {
                for (const Event& event : line.Events) {
                    const double bar = round + event.Start;
                    // The chord in force is the one before the first that starts later; the 1e-6
                    // gives a note that begins together with a chord to that chord.
                    auto isLater = [bar](const Event& chord) { return chord.Start > bar + 1e-6; };
                    auto chord = std::ranges::find_if(chords.Events, isLater) - 1;
                    if (bar < chords.Bars) play(part, event, bar, chord->Text);
                }
            }
        }
        firstBar += chords.Bars;
    }
    for (Wave& wave : sides) {
        Room room(&wave == &sides[0] ? 1.3 : 1.37);
        Filter rumble(60);
        // The second round needs the dry input again, which the first has already overwritten in
        // `wave`.
        const Wave dry = wave;
        for (size_t i = 0; i < 2 * length; ++i) { // twice round: the second time the room is full
            double value = dry[i % length];
            wave[i % length] = rumble.Process(Filter::High, value + piece.Room * room.Process(value));
        }
    }
    Level(sides, piece.Loudness, piece.Peak);
    return sides;
}

// The statements of a file, each with its line's number. What begins with | goes on with the line above.
static std::vector<std::pair<int, Words>> ReadStatements(const std::filesystem::path& path) {
    std::ifstream file(path);
    if (!file) Fail("cannot read " + path.string());
    std::vector<std::pair<int, Words>> statements;
    std::string text;
    for (int number = 1; std::getline(file, text); ++number) {
        std::string spaced;
        // A # starts a comment only between spaces, so F# stays a note. The space added in front
        // catches a # at the start of the line, and the " # " added behind lets find always
        // succeed.
        for (char letter : (" " + text).substr(0, (" " + text + " # ").find(" # "))) {
            bool isSign = letter == '|' || letter == '[' || letter == ']';
            spaced += isSign ? std::string{' ', letter, ' '} : std::string{letter};
        }
        const Words words = Split(spaced, ' ');
        if (words.empty()) continue;
        // "bass | G2 |" and then "| D2 |" become "bass | G2 | D2 |"; the second line's first | is
        // dropped, or an empty bar would come between.
        if (words[0] != "|" || statements.empty())
            statements.emplace_back(number, words);
        else
            statements.back().second.insert(statements.back().second.end(), words.begin() + 1, words.end());
    }
    return statements;
}

// `kind` and `name` keep the latest heading, which decides where the lines below it go. In a used
// file the branches before the isUsed test still run, so its key and rate take effect along with
// its instruments.
void Book::Read(const std::filesystem::path& path, bool isUsed) {
    std::string kind, name;
    // Each sound copies this value when it is read, so a group affects only the sounds below it.
    double loudness = -16;
    for (const auto& [number, words] : ReadStatements(path)) try {
            const std::string& head = words[0];
            for (const char* word : {"instrument", "sound", "section", "piece"}) {
                if (head == word) kind = head, name = words.at(1);
            }
            if (head == "use")
                Read(path.parent_path() / words.at(1), true);
            else if (head == "key") {
                // Key G gives 19, 21, 23, 24, 26, 28, 30, 31 and so on. Notes are looked up only
                // in Perform, so the key may stand below the bars that need it.
                const int tonic = ParseKey(words.at(1) + "0");
                for (int i = 0; i < 100; ++i)
                    if ("101011010101"[i % 12] == '1') _scale.push_back(tonic + i);
            } else if (head == "rate")
                Rate = ParseNumber(words.at(1));
            else if (head == "group")
                ReadOptions(words, 2, {{"loud", &loudness}});
            else if (head == "instrument" || head == "section")
                continue;
            else if (kind == "instrument")
                Bodies[name].push_back(ParseLayer(words));
            else if (isUsed)
                continue;
            else if (head == "sound") {
                Sound& sound = Sounds.emplace_back(Sound{.Name = name, .Loudness = loudness});
                ReadOptions(words, 2, {{"loud", &sound.Loudness}, {"room", &sound.Room}, {"takes", &sound.Takes}});
            } else if (head == "piece") {
                Piece& piece = Pieces.emplace_back(Piece{.Name = name});
                ReadOptions(words, 2,
                            {{"tempo", &piece.Tempo},
                             {"loud", &piece.Loudness},
                             {"peak", &piece.Peak},
                             {"room", &piece.Room},
                             {"swing", &piece.Swing},
                             {"steps", &piece.Steps}});
            } else if (head == "form")
                Pieces.at(Pieces.size() - 1).Form.assign(words.begin() + 1, words.end());
            else if (kind == "sound")
                Sounds.back().Layers.push_back(ParseLayer(words));
            else if (kind == "piece")
                Pieces.back().Parts.push_back(ParsePart(words));
            else if (kind == "section")
                _sections[name][head] = ParseLine(words);
            else
                Fail("\"" + head + "\" belongs to nothing");
        } catch (const std::exception& error) {
            Fail(path.filename().string() + ":" + std::to_string(number) + ": " + error.what());
        }
}

} // namespace Synth
