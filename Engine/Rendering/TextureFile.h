#pragma once
#include "Engine/Text/Bytes.h"
#include <cstdint>

namespace Engine {

// A picture as phones' graphics read it: ETC2 with opacity, sixteen bytes for a block of four by four pixels, from the lower left.
// Each level is half as large as the one before.
struct TextureFile {
    int32_t width = 0, height = 0;
    std::vector<std::string> levels;
    void Describe(Bytes& bytes) { bytes(width), bytes(height), bytes(levels); }
};

} // namespace Engine
