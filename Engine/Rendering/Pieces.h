#pragma once
#include "Engine/Rendering/View.h"

namespace Engine {

inline void CollectPieces(View&) {}

} // namespace Engine
