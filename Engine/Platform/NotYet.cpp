#include "Engine/Rendering/Renderer.h"
#include "Engine/Resources/Resources.h"

// Stand in until their own folders have them.
namespace Engine {
__attribute__((weak)) const Renderer::Figures& Renderer::Last() {
    static Figures none;
    return none;
}
__attribute__((weak)) void Resources::AddRoot(std::string) {}
} // namespace Engine
