/*
 * Turns layers into samples, and the layers of a sound into a finished mono effect. Play lays out
 * the notes of a layer in time and PlayNote makes each one: from noise, from sines in Ring, or
 * from an instrument, whose own layers go through Play again with the pitch and length handed
 * down. Shape works on each note, Colour on the whole layer. All draws come from one row of
 * chance, so the order of the calls is part of the result.
 */
#include "Tools/Synth/Player.h"
#include <complex>

namespace Synth {

static constexpr double DecayDepth = 6.9078; // ln 1000: "decay" is the time in which a sound falls by 60 dB
static constexpr size_t Block = 16;          // samples between two looks at a moving value

// Round attack, hold, even decay (none if below 0), and no click at the end.
static void Shape(Wave& wave, double attack, double hold, double decay) {
    // A decay of 0 or more cuts the wave at the end of the decay, but never lengthens it; a
    // negative one leaves its length alone. The last 6 ms run down to exactly 0 on the last
    // sample.
    size_t rise = Samples(attack), level = rise + Samples(hold), end = Samples(.006);
    if (decay >= 0) wave.resize(std::min(wave.size(), level + Samples(decay)));
    double fall = decay > 0 ? std::exp(-DecayDepth / decay / Rate) : 1, volume = 1;
    for (size_t i = 0; i < wave.size(); ++i) {
        if (i < rise) wave[i] *= .5 - .5 * std::cos(Turn / 2 * i / rise);
        if (i >= level) wave[i] *= volume *= fall;
        if (wave.size() - i <= end) wave[i] *= 1. * (wave.size() - 1 - i) / end;
    }
}

// Filter, volume and flutter over the whole layer. Noise keeps its strength, however narrow its band.
static void Colour(Wave& wave, const Layer& layer, const Curve& note) {
    bool isNoise = layer.Source == "noise" || layer.Source == "dust";
    for (auto [kind, curve] : {std::pair{Filter::Low, &layer.Low}, {Filter::High, &layer.High}, {Filter::Band, &layer.Band}}) {
        Filter filter;
        double gain = 1, q = kind == Filter::Band ? layer.Q : .707;
        for (size_t i = 0; !curve->Points.empty() && i < wave.size(); ++i) {
            if (i % Block == 0) {
                double pitch = curve->At(1. * i / wave.size()) * (curve->IsRelative ? note.Points[0] : 1);
                filter.Tune(pitch, q);
                // A band passes noise power in proportion to pitch / q, so the gain grows with the
                // root of the inverse. At Q 1.2 and 44100 samples a second, it is 2.46 at 1000 Hz
                // and half that at 4000 Hz.
                gain = isNoise && kind != Filter::High ? .6 * std::sqrt(2 * Rate / Turn / pitch * q) : 1;
            }
            wave[i] = gain * filter.Process(kind, wave[i]);
        }
    }
    for (size_t i = 0; i < wave.size(); ++i) {
        wave[i] *= layer.Volume.At(1. * i / wave.size());
        if (layer.Flutter > 0) wave[i] *= 1 - layer.Depth * (.5 + .5 * std::cos(Turn * layer.Flutter * i / Rate));
    }
}

Wave Player::Play(const Layer& layer, const Tone& tone) {
    Wave wave;
    double start = 0;
    for (size_t i = 0; i < layer.Notes.size() * size_t(layer.Times); ++i, start += layer.Every) {
        // The first note is never shifted, so the layer starts on time; later ones may come early
        // or late. Notes of a chord share one shift and one volume.
        double late = i > 0 ? layer.Vary * layer.Every * _chance.Next() : 0;
        double volume = 1 + layer.Vary * .5 * _chance.Next();
        for (const Curve& note : layer.Notes[i % layer.Notes.size()]) {
            Add(wave, PlayNote(layer, note.Above(tone.Pitch), tone), start + late, volume);
        }
    }
    Colour(wave, layer, tone.Pitch);
    return wave;
}

Wave Player::PlayNote(const Layer& layer, const Curve& pitch, const Tone& tone) {
    double hold = layer.Hold < 0 ? tone.Hold : layer.Hold, decay = layer.Decay < 0 ? .3 : layer.Decay;
    double length = layer.Attack + hold + decay, over = layer.Over > 0 ? layer.Over : std::min(length, tone.Over);
    // What dies by itself is cut only if the layer names a decay: Shape then gets the raw value,
    // -1 by default, instead of .3.
    bool diesAlone = !layer.Modes.empty() && layer.Modes[0].Decay > 0;
    Wave wave;
    if (auto instrument = _instruments.find(layer.Source); instrument != _instruments.end()) {
        // The inner hold covers attack and hold of the outer note, so an inner layer that holds
        // "as long as the note" lasts through both. Play ignores `At`, so it is added here.
        const Tone inner{pitch, over, layer.Attack + hold};
        for (const Layer& part : instrument->second) Add(wave, Play(part, inner), part.At);
        diesAlone = true;
    } else if (layer.Source == "noise" || layer.Source == "dust") { // dust: single grains, their number a second
        // `share` is the chance that a sample holds a grain. Dividing by its root keeps the mean
        // power: at a share of .01, grains are rare but ten times as strong.
        double share = layer.Source == "dust" ? pitch.Points[0] / Rate : 1;
        wave.resize(Samples(length));
        for (double& value : wave)
            if (_chance.Next() < 2 * share - 1) value = _chance.Next() / std::sqrt(share);
    } else
        wave = Ring(layer, pitch, over, length);
    Shape(wave, layer.Attack, hold, diesAlone ? layer.Decay : decay);
    return wave;
}

// A sum of sines up to 8 kHz. Those of a struck body die, each at its own pace, sooner in small bodies.
Wave Player::Ring(const Layer& layer, const Curve& pitch, double over, double length) {
    if (layer.Modes.empty()) Fail("unknown instrument \"" + layer.Source + "\"");
    Wave wave;
    // Decays shrink as the pitch rises: the factor is 1 at 440 Hz, .5 at 1760 Hz, and stops at 1.8
    // for low notes.
    double size = std::clamp(std::sqrt(440 / pitch.Points[0]), .5, 1.8);
    for (const Mode& mode : layer.Modes) {
        // Chance is drawn before the test for 8 kHz, so a skipped sine does not shift the random
        // numbers of those after it.
        double decay = mode.Decay * size, strength = mode.Decay > 0 ? 1 + .15 * _chance.Next() : 1;
        if (mode.Ratio * std::ranges::max(pitch.Points) > 8000) continue;
        size_t end = Samples(mode.Decay > 0 ? decay : length);
        wave.resize(std::max(wave.size(), end));
        // A sine by rotation: each step turns the pointer by the pitch and shrinks it by the
        // decay. A sliding pitch changes only the step, so the phase runs on without a click.
        std::complex<double> pointer = mode.Volume * strength, step;
        for (size_t i = 0; i < end; ++i) {
            if (i == 0 || (i % Block == 0 && pitch.Points.size() > 1)) {
                step = std::polar(mode.Decay > 0 ? std::exp(-DecayDepth / decay / Rate) : 1,
                                  Turn * mode.Ratio * pitch.At(i / Rate / over) / Rate);
            }
            wave[i] += pointer.imag();
            pointer *= step;
        }
    }
    return wave;
}

Channels Perform(const Sound& sound, const Instruments& instruments, const std::string& name) {
    Player player(instruments, name);
    Wave wave;
    for (const Layer& layer : sound.Layers) Add(wave, player.Play(layer, {}), layer.At);
    // Half a second of silence gives the room time to ring out; the loop below cuts off what stays
    // under .003 of the peak.
    wave.resize(wave.size() + Samples(.5));
    Room room(1);
    Filter rumble(110), glare(6500);
    double peak = 0;
    for (double& value : wave) {
        value = glare.Process(Filter::Low, rumble.Process(Filter::High, value + sound.Room * room.Process(value)));
        peak = std::max(peak, std::abs(value));
    }
    while (wave.size() > 1 && std::abs(wave.back()) < .003 * peak) wave.pop_back(); // what nobody hears
    size_t fade = std::min(wave.size(), Samples(.015));
    for (size_t i = 0; i < fade; ++i) wave[wave.size() - 1 - i] *= 1. * i / fade;
    Channels result{wave};
    Level(result, sound.Loudness);
    return result;
}

} // namespace Synth
