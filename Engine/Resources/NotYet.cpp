#include "Engine/Resources/Resources.h"

namespace Engine {

// Until assets can be loaded, there are none.
__attribute__((weak)) Asset* Resources::LoadAsset(std::string_view, std::string_view) { return nullptr; }
__attribute__((weak)) void Resources::Unload(Object*) {}

} // namespace Engine
