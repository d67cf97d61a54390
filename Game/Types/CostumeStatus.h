#pragma once
#include "Engine/Core/Fields.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// One owned costume.
struct CostumeStatus {
    int32_t CostumeID = -1;
    FIELDS(CostumeStatus, void, CostumeID)
};

} // namespace Vantrel
