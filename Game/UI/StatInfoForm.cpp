/*
 * Finds a stat's table row by its ability type and takes icon and name from it; the value is set
 * separately.
 */
#include "Game/UI/StatInfoForm.h"
#include "Game/Statics/AbilityData.h"

namespace Vantrel {

COMPONENT(StatInfoForm)

void StatInfoForm::Init() {
    auto* row = DataBase::Get<AbilityListElementInfo>(int(_abilityType));
    // Without a row, icon and label keep what they had.
    if (!row) return;
    IMG_Icon->SetSprite(Resources::Load<Sprite>("Ability/Icons_Category/" + row->IconName));
    _statLabel->SetText(row->Title);
}

} // namespace Vantrel
