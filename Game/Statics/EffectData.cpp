/*
 * Derives an effect's anchor and pool enums from its raw numbers.
 */
#include "Game/Statics/EffectData.h"

namespace Quorvel::Statics {

void EffectData::ParseJson() {
    AnchorPoint_Enum = ConvertEnum<E_AnchorPoint>(AnchorPoint);
    PoolType_Enum = ConvertEnum<E_PoolType>(PoolType);
}

} // namespace Quorvel::Statics
