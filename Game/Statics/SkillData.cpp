#include "Game/Statics/SkillData.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"

namespace Quorvel::Statics {

void SkillData::ParseJson() {
    Take(SkillKeyType_Enum, SkillKeyType, "SkillKeyType");
    Take(Rarity_Enum, Rarity, "Rarity_Enum");
    Take(Category_Enum, Category, "Category_Enum");
}

std::string SkillData::Description() const { return Replace(Desc, "{damagepercent}", Format("{0:0.0%}", TotalDPSMult)); }

} // namespace Quorvel::Statics
