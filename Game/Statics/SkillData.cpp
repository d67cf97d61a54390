/*
 * Fills the enum members of a skill row from its numbers and builds the text the player reads.
 */
#include "Game/Statics/SkillData.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"

namespace Quorvel::Statics {

void SkillData::ParseJson() {
    Take(SkillKeyType_Enum, SkillKeyType, "SkillKeyType");
    auto take = [this]<class E>(E& member, int number, const char* name) { // names what it keeps
        if (IsDefined(E(number)))
            member = E(number);
        else
            Log::Error(Format("[Parse SkillData] {0} 으로 파싱이 불가능한 데이터입니다. :{1} = {2}, id = {3}", InfoOfEnum<E>().name, name,
                              ToText(member), id));
    };
    // An undefined number leaves the member as it was, and the log shows that kept value, not the
    // rejected number.
    take(Rarity_Enum, Rarity, "Rarity_Enum");
    take(Category_Enum, Category, "Category_Enum");
}

// Desc itself keeps the placeholder, so each call starts from the raw text.
std::string SkillData::Description() const { return Replace(Desc, "{damagepercent}", Format("{0:0.0%}", TotalDPSMult)); }

} // namespace Quorvel::Statics
