/*
 * Completes an enemy row after loading: raw numbers become enums, and the comma-separated skill
 * names become a list of skill keys in the same order.
 */
#include "Game/Statics/EnemyData.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include "Game/Types/SkillKeyType.h"

namespace Quorvel::Statics {

void EnemyData::ParseJson() {
    DropItemType_Enum = ConvertEnum<E_StackableItemType>(DropItemType);
    DropItemType2_Enum = ConvertEnum<E_StackableItemType>(DropItemType2);
    UnitSize_Enum = ConvertEnum<E_UnitSize>(UnitSize);
    EnemyType_Enum = ConvertEnum<E_EnemyType>(EnemyType);
    _actionAttitude = ConvertEnum<EEnemyAttitude>(ActionAttitude);
    _sightAttitude = ConvertEnum<EEnemyAttitude>(SightAttitude);
    _damagedAttitude = ConvertEnum<EEnemyAttitude>(DamagedAttitude);

    for (const std::string& name : Split(SkillList, ',')) {
        E_SkillKeyType skill{};
        // An unknown name is logged but still takes its place in the list, so positions keep
        // matching SkillList.
        if (!TryParse(name, skill)) Log::Error(Format("해당 스킬 키가 SkillData에 없습니다 EnemyData id({0}) SkillKey({1})", id, name));
        _skillList.push_back(skill);
    }
}

} // namespace Quorvel::Statics
