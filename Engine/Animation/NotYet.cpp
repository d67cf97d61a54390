#include "Engine/Animation/Animator.h"

// Stands in until animators play.
namespace Engine {
__attribute__((weak)) void Animator::Rebind() {}
} // namespace Engine
