#pragma once
#include "Tools/Synth/Player.h"

// Bars, chords and parts of a piece of music; and the book that both kinds of files fill.
namespace Synth {

struct Event { // times in bars
    double Start, Length;
    std::string Text;
};
struct Line {
    int Bars = 0;
    std::vector<Event> Events;
};
using Section = std::map<std::string, Line>;

struct Part {
    Layer Sound;
    std::string LineName;    // a line of the sections; or, if empty,
    Line Own;                // own bars, over and over
    int From = 55, Fold = 0; // chord roots stand in the octave above `From`, all notes in that above `Fold`
    Words Only;              // sections in which it plays; empty: all
};

struct Piece {
    std::string Name;
    double Tempo = 90, Loudness = -27, Peak = -3, Room = .2, Swing = 0, Steps = 0;
    Words Form = {};
    std::vector<Part> Parts = {};
};

class Book {
public:
    Instruments Bodies;
    std::vector<Sound> Sounds;
    std::vector<Piece> Pieces;

    void Read(const std::filesystem::path& path, bool isUsed = false); // of a file that another one uses, only the instruments count
    Channels Perform(const Piece& piece) const;

private:
    int StepOf(const std::string& note) const;
    int Resolve(const std::string& note, const std::string& chord, const Part& part, double shift) const;

    std::map<std::string, Section> _sections;
    std::vector<int> _scale; // the keys of the major scale, from the lowest on
};

} // namespace Synth
