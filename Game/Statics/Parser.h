#pragma once
#include "Framework/Statics/Helper.h"

namespace Quorvel::Statics {

// Knows the class of every table's rows. Tables of other names are skipped.
class Parser : public IParser {
public:
    void ParseStatic(std::string_view key, std::string_view jsonString) override;
};

// What can only be worked out when all tables are there. Runs before the game's managers start; again is no harm.
void PrepareStaticDatas();

} // namespace Quorvel::Statics
