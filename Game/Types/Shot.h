#pragma once
#include "Engine/Math/Vector.h"
#include "Game/Types/Names.h"
#include <cstdint>
#include <optional>
#include <string>

namespace Vantrel {

class CharacterBase;

// What a caster fires: the row of its key tells the rest.
struct Shot {
    std::string key;
    std::optional<Vector3> from = {}, look = {}; // else his own
    float strength = 1;                          // of the skill that fires it
    bool isCritical = false, isDouble = false, isTriple = false;
};

// What a character takes.
struct Hit {
    int64_t amount = 0;
    CharacterBase* by = nullptr; // or nobody
    bool isCritical = false, isBasic = false, isBySubWeapon = false;
};

} // namespace Vantrel
