#pragma once
#include "Engine/Rendering/Texture.h"

namespace Quorvel {

// Gives a picture another size, in place, with all processors.
class TextureScaleUtil {
public:
    static void ChangeScale(Engine::Texture* texture, int width, int height, bool useBilinear);
};

} // namespace Quorvel
