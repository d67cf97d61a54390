/*
 * Writes the level into its text as a plain whole number.
 */
#include "Game/UI/PlayerLevelForm.h"
#include "Engine/Canvas/Widgets.h"

namespace Vantrel {

COMPONENT(PlayerLevelForm)

void PlayerLevelForm::SetLevel(int level) { TMP_Level->SetText(std::to_string(level)); }

} // namespace Vantrel
