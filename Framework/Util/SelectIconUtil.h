/*
 * Offers calls for setting and removing icons whose bodies are empty, so callers can use them
 * without conditions of their own.
 */
#pragma once
#include "Engine/Core/SceneObject.h"
#include "Engine/Rendering/Texture.h"

namespace Quorvel {

// Marks objects with icons where scenes are edited. The running game shows none.
class SelectIconUtil {
public:
    enum class LabelIcon { Gray, Blue, Teal, Green, Yellow, Orange, Red, Purple };
    // Eight circles, then eight diamonds, with the colours ordered as in LabelIcon: Teal and
    // CircleTeal are both 2, and DiamondTeal is 2 + 8 = 10.
    enum class Icon {
        CircleGray,
        CircleBlue,
        CircleTeal,
        CircleGreen,
        CircleYellow,
        CircleOrange,
        CircleRed,
        CirclePurple,
        DiamondGray,
        DiamondBlue,
        DiamondTeal,
        DiamondGreen,
        DiamondYellow,
        DiamondOrange,
        DiamondRed,
        DiamondPurple
    };

    static void SetIcon(Engine::SceneObject*, LabelIcon) {}
    static void SetIcon(Engine::SceneObject*, Icon) {}
    static void SetIcon(Engine::SceneObject*, std::string_view /*contentName*/) {}
    static void RemoveIcon(Engine::SceneObject*) {}
    static void SetIconForObject(Engine::SceneObject*, Engine::Texture*) {}
};

} // namespace Quorvel
