/*
 * Fills the four enum members of a bullet from the raw numbers read for its row.
 */
#include "Game/Statics/BulletData.h"

namespace Quorvel::Statics {

void BulletData::ParseJson() {
    Take(FireType_Enum, FireType, "FireType");
    Take(TargetCamp_Enum, TargetCamp, "E_TargetCamp");
    Take(AimingTargetType_Enum, AimingTargetType, "AimingTargetType");
    Take(AnchorPoint_Enum, AnchorPoint, "AnchorPoint");
}

} // namespace Quorvel::Statics
