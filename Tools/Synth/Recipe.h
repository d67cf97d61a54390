#pragma once
#include "Tools/Synth/Wave.h"
#include <map>

// The words of a recipe: notes, options, layers.
namespace Synth {

using Words = std::vector<std::string>;
Words Split(const std::string& text, char separator);

double ParseNumber(const std::string& word);
bool IsNote(const std::string& word);
int ParseKey(const std::string& note); // in semitones; C4 = 60
double Hertz(int key);

struct Mode {                    // one sine of a sounding body
    double Ratio, Volume, Decay; // decay 0: as long as the note
};
// One line of a recipe: what sounds, and how.
struct Layer {
    std::string Source;
    std::vector<std::vector<Curve>> Notes; // one after the other; the inner ones together
    std::vector<Mode> Modes;
    Curve Volume{{1}}, Low, High, Band; // the last three: filters, if they have points
    double At = 0, Every = .1, Times = 1, Vary = 0, Pan = 0;
    double Attack = .002, Hold = 0, Decay = -1, Over = -1; // Hold -1: as long as the note is written
    double Q = 1.2, Flutter = 0, Depth = .6;
};
Layer ParseLayer(const Words& words); // SOURCE NOTES... options. Notes of a chord are joined by +.

using Instruments = std::map<std::string, std::vector<Layer>>;

// Reads pairs of name and value from `words[index]` on.
void ReadOptions(const Words& words, size_t index, const std::map<std::string, double*>& numbers,
                 const std::map<std::string, Curve*>& curves = {});

} // namespace Synth
