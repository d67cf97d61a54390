#pragma once
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <numbers>
#include <random>
#include <string>
#include <vector>

// Samples, and what shapes them: curves, filters, a room, loudness.
namespace Synth {

using Wave = std::vector<double>;
using Channels = std::vector<Wave>;
constexpr double Turn = 2 * std::numbers::pi;
inline double Rate = 44100; // samples a second

[[noreturn]] void Fail(const std::string& text);
inline size_t Samples(double seconds) { return size_t(std::max(0.0, seconds) * Rate); }
void Add(Wave& target, const Wave& source, double at, double volume = 1);

// A row of random numbers from -1 to 1; the same name gives the same row.
class Chance {
public:
    explicit Chance(const std::string& name);
    double Next() { return _source() / 2147483648.0 - 1; }

private:
    std::mt19937 _source;
};

// A value that stands still ("600") or passes evenly through its points ("600>1800>500").
struct Curve {
    std::vector<double> Points;
    bool IsRelative = false; // "x2": twice the note that the instrument plays

    double At(double share) const;
    Curve Above(const Curve& base) const; // this curve; if it is relative, on top of another
};

// A filter with two poles whose pitch may move while it works.
class Filter {
public:
    enum Kind { Low, High, Band }; // what passes
    explicit Filter(double pitch = 1000) { Tune(pitch, .707); }
    void Tune(double pitch, double q);
    double Process(Kind kind, double input) {
        double rest = input - _second, band = _a1 * _first + _a2 * rest, low = _second + _a2 * _first + _a3 * rest;
        _first = 2 * band - _first;
        _second = 2 * low - _second;
        return kind == Low ? low : kind == Band ? _damping * band : input - _damping * band - low;
    }

private:
    double _damping = 1, _a1 = 0, _a2 = 0, _a3 = 0, _first = 0, _second = 0;
};

// A small room with wooden walls: four damped echoes side by side, then two that blur.
class Room {
public:
    explicit Room(double size);
    double Process(double input);

private:
    std::vector<Wave> _lines;
    double _soft[4] = {};
    size_t _time = 0;
};

// dB as a phone plays it (no bass, more treble): the loudest 1/8 second of an effect, the mean of (stereo) music.
double Loudness(const Channels& channels);
// Brings a sound to its loudness. Where it would pass the peak, the volume ducks: at once, and slowly back.
void Level(Channels& channels, double loudness, double peak = -3);

void Write(const std::filesystem::path& path, const Channels& channels); // 16-bit WAV

} // namespace Synth
