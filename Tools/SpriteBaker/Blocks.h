#pragma once
#include "Engine/Rendering/TextureFile.h"

// Packs a picture of four bytes a pixel, from its upper left, with its opacity multiplied in. Sides are multiples of four.
Engine::TextureFile PackBlocks(std::vector<uint8_t> pixels, int width, int height);
