/*
 * Saves and loads the nested event counts as one collection under one key.
 */
#include "Game/SaveData/SaveData_Event.h"
#include "Game/SaveData/SaveNode.h"

namespace Vantrel {

static constexpr char KEY_EVENTS[] = "evs";

void SaveData_Event::Members(SaveNode& node) { node.Collection(KEY_EVENTS, EventCountList); }

} // namespace Vantrel
