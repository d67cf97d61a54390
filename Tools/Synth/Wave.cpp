/*
 * Holds the basic work on samples: mixing, chance, curves, filters, a room, loudness and the WAV
 * file. Filter and Room keep state from sample to sample, so each signal needs its own object and
 * must pass through it in order. Level measures with Loudness, corrects and measures again, and
 * should come after everything else that changes the volume.
 */
#include "Tools/Synth/Wave.h"
#include <fstream>
#include <stdexcept>

namespace Synth {

void Fail(const std::string& text) { throw std::runtime_error(text); }

void Add(Wave& target, const Wave& source, double at, double volume) {
    size_t start = Samples(at);
    // The target only grows, and the new samples are 0, so waves can be added in any order.
    target.resize(std::max(target.size(), start + source.size()));
    for (size_t i = 0; i < source.size(); ++i) target[start + i] += source[i] * volume;
}

Chance::Chance(const std::string& name) {
    std::seed_seq seed(name.begin(), name.end());
    _source.seed(seed);
}

double Curve::At(double share) const {
    if (Points.size() == 1) return Points[0];
    // Between points above 0 the way is even in ratio, as pitch is heard: "600>1800>500" at .25
    // gives 600 * 3^.5 = 1039, not 1200. A point at 0 or below has no usable ratio, so the way is
    // then linear.
    double place = std::clamp(share, 0.0, 1.0) * (Points.size() - 1);
    size_t index = std::min(size_t(place), Points.size() - 2);
    double from = Points[index], to = Points[index + 1], part = place - index;
    return from > 0 && to > 0 ? from * std::pow(to / from, part) : from + (to - from) * part;
}
Curve Curve::Above(const Curve& base) const {
    // A single relative point follows the whole base: x2 over 300>500 gives 600>1000. Several
    // points take only the base's first: x1>x2 gives 300>600.
    bool follows = IsRelative && Points.size() == 1;
    Curve result{follows ? base.Points : Points};
    for (double& point : result.Points) point *= follows ? Points[0] : IsRelative ? base.Points[0] : 1;
    return result;
}

void Filter::Tune(double pitch, double q) {
    // The tangent grows without bound towards half the rate, hence the limit at .45. Only the
    // factors change here, not the memory, so the filter can be tuned while it runs.
    double g = std::tan(Turn / 2 * std::clamp(pitch, 20.0, Rate * .45) / Rate);
    _damping = 1 / q;
    _a1 = 1 / (1 + g * (g + _damping));
    _a2 = g * _a1;
    _a3 = g * _a2;
}

Room::Room(double size) {
    for (double delay : {.0297, .0371, .0411, .0437, .0050, .0017}) _lines.emplace_back(Samples(delay * size) + 1);
}
double Room::Process(double input) {
    double sum = 0;
    for (size_t i = 0; i < 6; ++i) {
        // The cell about to be overwritten holds what was written one full length of the line ago,
        // which makes the delay. The first four lines feed back .74 of their softened echo and so
        // die out; the last two pass on the sum of those four.
        double& cell = _lines[i][_time % _lines[i].size()];
        const double old = cell;
        if (i < 4) _soft[i] += .45 * (old - _soft[i]);
        cell = i < 4 ? input + .74 * _soft[i] : sum + .6 * old;
        sum = i < 4 ? sum + old : old - .6 * cell;
    }
    ++_time;
    return sum * .35;
}

double Loudness(const Channels& channels) {
    std::vector<Filter> bass(channels.size(), Filter(250)), treble(channels.size(), Filter(1700));
    double now = 0, greatest = 0, sum = 0;
    for (size_t i = 0; i < channels[0].size(); ++i) {
        double power = 0;
        for (size_t side = 0; side < channels.size(); ++side) {
            double value = bass[side].Process(Filter::High, channels[side][i]);
            power += std::pow(value + .58 * treble[side].Process(Filter::High, value), 2);
        }
        sum += power;
        greatest = std::max(greatest, now += (power - now) / (.125 * Rate));
    }
    // The 1e-12 makes silence -120 dB instead of minus infinity.
    return 10 * std::log10((channels.size() == 2 ? sum / channels[0].size() : greatest) + 1e-12);
}

void Level(Channels& channels, double loudness, double peak) {
    const double top = std::pow(10, peak / 20), back = std::exp(24 / Rate), ahead = std::exp(1000 / Rate);
    const Channels original = channels;
    Wave duck(original[0].size());
    for (double round = 0, gain = 1; round < 4; ++round) {
        // Ducking costs loudness, so the gain is raised again in each of four rounds, always on
        // the original, so that ducks don't pile up.
        gain *= std::pow(10, (loudness - Loudness(channels)) / 20);
        for (size_t i = 0; i < duck.size(); ++i) {
            double peak = top;
            for (const Wave& wave : original) peak = std::max(peak, std::abs(wave[i]) * gain);
            duck[i] = std::min(top / peak, i > 0 ? duck[i - 1] * back : 1);
        }
        // Running backwards lowers the volume shortly before a peak instead of at it. For a duck
        // to .5, the way down takes ln 2 / 1000 = .7 ms and the way back ln 2 / 24 = 29 ms.
        for (size_t i = duck.size() - 1; i > 0; --i) duck[i - 1] = std::min(duck[i - 1], duck[i] * ahead);
        for (size_t side = 0; side < channels.size(); ++side) {
            for (size_t i = 0; i < duck.size(); ++i) channels[side][i] = original[side][i] * gain * duck[i];
        }
    }
    double missing = loudness - Loudness(channels);
    if (missing > 2.5) Fail("stays " + std::to_string(missing).substr(0, 3) + " dB below its loudness; let it ring longer");
}

void Write(const std::filesystem::path& path, const Channels& channels) {
    std::string data;
    // Writes the lowest byte first, as WAV wants it. Of a negative sample the two lowest bytes are
    // already its 16-bit form.
    auto put = [&data](size_t value, int bytes) {
        for (; bytes > 0; --bytes, value >>= 8) data += char(value);
    };
    size_t sides = channels.size(), rate = size_t(Rate), bytes = channels[0].size() * sides * 2;
    data += "RIFF", put(36 + bytes, 4), data += "WAVEfmt ", put(16, 4), put(1, 2), put(sides, 2), put(rate, 4);
    put(rate * sides * 2, 4), put(sides * 2, 2), put(16, 2), data += "data", put(bytes, 4);
    for (size_t i = 0; i < channels[0].size(); ++i) {
        for (const Wave& wave : channels) put(size_t(std::lround(wave[i] * 32767)), 2);
    }
    if (!(std::ofstream(path, std::ios::binary) << data)) Fail("cannot write " + path.string());
}

} // namespace Synth
