#pragma once
#include "Tools/Synth/Recipe.h"

// Plays the layers of a recipe, and makes an effect of them.
namespace Synth {

struct Tone { // what an instrument is asked for
    Curve Pitch{{Hertz(67)}};
    double Over = 9, Hold = 0; // seconds: of a slide, of the written note
};

class Player {
public:
    Player(const Instruments& instruments, const std::string& name) : _instruments(instruments), _chance(name) {}
    Wave Play(const Layer& layer, const Tone& tone); // all its notes, with its filter; starts at once, whatever its `At`

private:
    Wave PlayNote(const Layer& layer, const Curve& pitch, const Tone& tone);
    Wave Ring(const Layer& layer, const Curve& pitch, double over, double length);

    const Instruments& _instruments;
    Chance _chance;
};

struct Sound {
    std::string Name;
    double Loudness = -16, Room = 0, Takes = 1;
    std::vector<Layer> Layers = {};
};
Channels Perform(const Sound& sound, const Instruments& instruments, const std::string& name); // names of takes give other chances

} // namespace Synth
