#pragma once
#include "Engine/Text/Json.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// One owned costume.
struct CostumeStatus {
    int32_t CostumeID = -1;
    Json Unknown{};
    FIELDS(CostumeStatus, void, CostumeID, Unknown)
};

} // namespace Vantrel
