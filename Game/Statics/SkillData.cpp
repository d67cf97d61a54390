#include "Game/Statics/SkillData.h"

namespace Quorvel::Statics {

void SkillData::ParseJson() {
    Take(SkillKeyType_Enum, SkillKeyType, "SkillKeyType");
    Take(Rarity_Enum, Rarity, "Rarity_Enum");
    Take(Category_Enum, Category, "Category_Enum");
}

} // namespace Quorvel::Statics
