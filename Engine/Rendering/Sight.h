#pragma once
#include "Engine/Core/Event.h"

namespace Engine {

class ModelRenderer;

// A model comes into view and is drawn right after this. Who poses it has let it stand still while nobody saw it.
Event<ModelRenderer&>& OnComesIntoView();

} // namespace Engine
