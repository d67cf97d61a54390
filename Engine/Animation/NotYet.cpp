#include "Engine/Animation/Animator.h"

// Stands in until animators play.
namespace Engine {
__attribute__((weak)) void Animator::Rebind() {}
__attribute__((weak)) int32_t Animator::Hash(std::string_view) { return 0; }
} // namespace Engine
