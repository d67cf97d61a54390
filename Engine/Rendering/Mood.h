#pragma once
#include "Engine/Math/Color.h"
#include "Engine/Math/Vector.h"
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// The light, air and water of a place. Written in Assets/World/Moods.txt; the game changes from one to the next as the hero walks.
struct Mood {
    static constexpr float UsualDistance = 30; // from the camera to what it shows; haze is measured for it

    Color sun, sky, bounce, haze, deep, rim, foam, shallow, water, deepWater;
    float sunStrength = 1, skyStrength = 1, bounceStrength = 1, rimStrength = 0, lift = 0;
    float sunYaw = 0, sunPitch = 45; // of its rays
    float hazeStart = 32, hazeEnd = 47, hazeMost = 1;
    float deepY = 0, deepRange = 1;
    float saturation = 1, contrast = 0, warmth = 0, clouds = 0, vignette = 0;
    float waterGlow = 0; // 1: lava

    static const Mood* Find(std::string_view name);
    static const std::vector<std::string>& Names();

    static void Set(std::string_view name, float seconds = 0); // unscaled; an unknown name is an error line
    static const std::string& CurrentName();
    static Mood Current(); // as blended now
};

} // namespace Engine
