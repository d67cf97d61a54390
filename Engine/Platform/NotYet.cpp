#include "Engine/Rendering/Renderer.h"

// Stands in until drawing has it.
namespace Engine {
__attribute__((weak)) const Renderer::Figures& Renderer::Last() {
    static Figures none;
    return none;
}
} // namespace Engine
