#pragma once
#include "Framework/Statics/DataBase.h"
#include "Framework/Statics/Helper.h"

namespace Quorvel::Statics {

// Knows the class of every table's rows. Tables of other names are skipped.
class Parser : public IParser {
public:
    void ParseStatic(std::string_view key, std::string_view jsonString) override;
    static DataTable* Table(std::string_view name); // none for a name that no rows have
};

// What can only be worked out when all tables are there. Runs before the game's managers start; again is no harm.
void PrepareStaticDatas();

} // namespace Quorvel::Statics
