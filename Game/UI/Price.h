#pragma once
#include "Engine/Canvas/Text.h"
#include "Game/Types/StackableItemType.h"

namespace Vantrel {

// Writes a price with its icon: white, or red when the player has less. Tells whether he has enough.
bool ShowPrice(Image* icon, Text* text, E_StackableItemType kind, int64_t amount);
bool ShowShortPrice(Image* icon, Text* text, E_StackableItemType kind, int64_t amount); // 1.50K

} // namespace Vantrel
