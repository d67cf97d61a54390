#pragma once
#include "Engine/Rendering/Camera.h"

namespace Quorvel {

ENUM(EOutputPostProcessing, None = 0, ChangeScale = 1)

class ScreenShotUtil {
public:
    // Writes what a camera sees as a square PNG. A camera with a target of its own gives what it drew there last.
    static void SaveScene(std::string folder, std::string fileName, Engine::Camera* camera, int outputSize);
};

} // namespace Quorvel
