#pragma once
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <numbers>
#include <random>
#include <stdexcept>
#include <string>
#include <vector>

// Samples, and what shapes them: curves, filters, a room, loudness.
namespace Synth {

using Wave = std::vector<double>;
using Channels = std::vector<Wave>;
using Words = std::vector<std::string>;
constexpr double Turn = 2 * std::numbers::pi;
constexpr double DecayDepth = 6.9078; // ln 1000: "decay" is the time in which a sound falls by 60 dB
constexpr size_t Block = 16;          // samples between two looks at a moving value
inline double Rate = 44100;           // samples a second

[[noreturn]] inline void Fail(const std::string& text) { throw std::runtime_error(text); }
inline size_t Samples(double seconds) { return static_cast<size_t>(std::max(0.0, seconds) * Rate); }

inline void Add(Wave& target, const Wave& source, double at, double volume = 1) {
    size_t start = Samples(at);
    target.resize(std::max(target.size(), start + source.size()));
    for (size_t i = 0; i < source.size(); ++i) target[start + i] += source[i] * volume;
}

// A row of random numbers from -1 to 1; the same name gives the same row.
struct Chance {
    explicit Chance(const std::string& name) {
        std::seed_seq seed(name.begin(), name.end());
        _source.seed(seed);
    }
    double Next() { return _source() / 2147483648.0 - 1; }
    std::mt19937 _source;
};

// A value that stands still ("600") or passes evenly through its points ("600>1800>500").
struct Curve {
    std::vector<double> Points;
    bool IsRelative = false; // "x2": twice the note that the instrument plays

    double At(double share) const {
        if (Points.size() == 1) return Points[0];
        double place = std::clamp(share, 0.0, 1.0) * (Points.size() - 1);
        size_t index = std::min(static_cast<size_t>(place), Points.size() - 2);
        double from = Points[index], to = Points[index + 1], part = place - index;
        return from > 0 && to > 0 ? from * std::pow(to / from, part) : from + (to - from) * part;
    }
    // This curve; if it is relative, on top of another.
    Curve Above(const Curve& base) const {
        bool follows = IsRelative && Points.size() == 1;
        Curve result{follows ? base.Points : Points};
        for (double& point : result.Points) point *= follows ? Points[0] : IsRelative ? base.Points[0] : 1;
        return result;
    }
};

// A filter with two poles whose pitch may move while it works.
struct Filter {
    double _damping = 1, _a1 = 0, _a2 = 0, _a3 = 0, _first = 0, _second = 0;
    explicit Filter(double pitch = 1000) { Tune(pitch, .707); }
    void Tune(double pitch, double q) {
        double g = std::tan(Turn / 2 * std::clamp(pitch, 20.0, Rate * .45) / Rate);
        _damping = 1 / q;
        _a1 = 1 / (1 + g * (g + _damping));
        _a2 = g * _a1;
        _a3 = g * _a2;
    }
    double Process(char kind, double input) {
        double rest = input - _second, band = _a1 * _first + _a2 * rest, low = _second + _a2 * _first + _a3 * rest;
        _first = 2 * band - _first;
        _second = 2 * low - _second;
        return kind == 'l' ? low : kind == 'b' ? _damping * band : input - _damping * band - low;
    }
};

// A small room with wooden walls: four damped echoes side by side, then two that blur.
struct Room {
    std::vector<Wave> _lines;
    double _soft[4] = {};
    size_t _time = 0;
    explicit Room(double size) {
        for (double delay : {.0297, .0371, .0411, .0437, .0050, .0017}) _lines.emplace_back(Samples(delay * size) + 1);
    }
    double Process(double input) {
        double sum = 0;
        for (size_t i = 0; i < 6; ++i) {
            double& cell = _lines[i][_time % _lines[i].size()];
            const double old = cell;
            if (i < 4) _soft[i] += .45 * (old - _soft[i]);
            cell = i < 4 ? input + .74 * _soft[i] : sum + .6 * old;
            sum = i < 4 ? sum + old : old - .6 * cell;
        }
        ++_time;
        return sum * .35;
    }
};

// dB as a phone plays it (no bass, more treble): the loudest 1/8 second of an effect, the mean of (stereo) music.
inline double Loudness(const Channels& channels) {
    std::vector<Filter> bass(channels.size(), Filter(250)), treble(channels.size(), Filter(1700));
    double now = 0, greatest = 0, sum = 0;
    for (size_t i = 0; i < channels[0].size(); ++i) {
        double power = 0;
        for (size_t side = 0; side < channels.size(); ++side) {
            double value = bass[side].Process('h', channels[side][i]);
            power += std::pow(value + .58 * treble[side].Process('h', value), 2);
        }
        sum += power;
        greatest = std::max(greatest, now += (power - now) / (.125 * Rate));
    }
    return 10 * std::log10((channels.size() == 2 ? sum / channels[0].size() : greatest) + 1e-12);
}

// Brings a sound to its loudness. Where a peak would pass the top, the volume ducks: at once, and slowly back.
inline void Level(Channels& channels, double loudness) {
    const double top = .92, back = std::exp(24 / Rate), ahead = std::exp(1000 / Rate);
    const Channels original = channels;
    Wave duck(original[0].size());
    for (double round = 0, gain = 1; round < 4; ++round) {
        gain *= std::pow(10, (loudness - Loudness(channels)) / 20);
        for (size_t i = 0; i < duck.size(); ++i) {
            double peak = top;
            for (const Wave& wave : original) peak = std::max(peak, std::abs(wave[i]) * gain);
            duck[i] = std::min(top / peak, i > 0 ? duck[i - 1] * back : 1);
        }
        for (size_t i = duck.size() - 1; i > 0; --i) duck[i - 1] = std::min(duck[i - 1], duck[i] * ahead);
        for (size_t side = 0; side < channels.size(); ++side) {
            for (size_t i = 0; i < duck.size(); ++i) channels[side][i] = original[side][i] * gain * duck[i];
        }
    }
}

inline void Write(const std::filesystem::path& path, const Channels& channels) {
    std::string data;
    auto put = [&data](size_t value, int bytes) {
        for (; bytes > 0; --bytes, value >>= 8) data += static_cast<char>(value);
    };
    size_t sides = channels.size(), rate = static_cast<size_t>(Rate), bytes = channels[0].size() * sides * 2;
    data += "RIFF", put(36 + bytes, 4), data += "WAVEfmt ", put(16, 4), put(1, 2), put(sides, 2), put(rate, 4);
    put(rate * sides * 2, 4), put(sides * 2, 2), put(16, 2), data += "data", put(bytes, 4);
    for (size_t i = 0; i < channels[0].size(); ++i) {
        for (const Wave& wave : channels) put(static_cast<size_t>(std::lround(wave[i] * 32767)), 2);
    }
    if (!(std::ofstream(path, std::ios::binary) << data)) Fail("cannot write " + path.string());
}

} // namespace Synth
