#pragma once
#include "Engine/Core/SceneObject.h"

namespace Quorvel {

ENUM(LabelIcon, Gray = 0, Blue = 1, Teal = 2, Green = 3, Yellow = 4, Orange = 5, Red = 6, Purple = 7)
ENUM(Icon, CircleGray = 0, CircleBlue = 1, CircleTeal = 2, CircleGreen = 3, CircleYellow = 4, CircleOrange = 5, CircleRed = 6,
     CirclePurple = 7, DiamondGray = 8, DiamondBlue = 9, DiamondTeal = 10, DiamondGreen = 11, DiamondYellow = 12, DiamondOrange = 13,
     DiamondRed = 14, DiamondPurple = 15)

// Marks objects for an editor that shows scenes. The running game has none, so nothing happens.
class SelectIconUtil {
public:
    static void SetIcon(Engine::SceneObject*, LabelIcon) {}
    static void SetIcon(Engine::SceneObject*, Icon) {}
    static void SetIcon(Engine::SceneObject*, std::string_view /*contentName*/) {}
    static void RemoveIcon(Engine::SceneObject*) {}
};

} // namespace Quorvel
