/*
 * Saves and loads the worn costume's id, with 1 as its default, and the owned costumes.
 */
#include "Game/SaveData/SaveData_Costume.h"
#include "Game/SaveData/SaveNode.h"

namespace Vantrel {

static constexpr char KEY_EQUIP_ID[] = "e_id", KEY_OWNLIST[] = "o_list";

void SaveData_Costume::Members(SaveNode& node) {
    node.Value(KEY_EQUIP_ID, EquipID, 1);
    node.Collection(KEY_OWNLIST, OwnList);
}

} // namespace Vantrel
