#pragma once
#include "Engine/Math/Vector.h"
#include "Game/Types/Names.h"
#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>

namespace Vantrel {

class CharacterBase;

// Whom the shots of one salvo have hit: the others of it spare him, also those that come later.
using Salvo = std::shared_ptr<std::set<uint32_t>>;

// What a caster fires: the row of its key tells the rest.
struct Shot {
    std::string key;
    std::optional<Vector3> from = {}, look = {}; // else his own
    float strength = 1;                          // of the skill that fires it
    bool isCritical = false, isDouble = false, isTriple = false;
    Salvo salvo = {}; // that it belongs to, if any
};

// What a character takes.
struct Hit {
    int64_t amount = 0;
    CharacterBase* by = nullptr; // or nobody
    bool isCritical = false, isBasic = false, isBySubWeapon = false;
};

} // namespace Vantrel
