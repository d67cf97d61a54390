#pragma once
#include "Engine/Canvas/Canvas.h"

namespace Engine {

// The canvases that are drawn by themselves, from the lowest to the topmost: painting goes up through them, touches come down.
struct CanvasSheet {
    Canvas* canvas;
    bool isInWorld;
    float distance; // from the camera
    Matrix place;   // of the canvas in the world
};
std::vector<CanvasSheet> SheetsFromBottom();

Matrix PlaceInWorld(const SceneObject* object);
Matrix PlaceBelow(const Matrix& parent, const SceneObject* child);

} // namespace Engine
