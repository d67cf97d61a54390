/*
 * Loads the one settings asset when it is first asked for, and looks up colours and icons in its
 * lists by enum value. Instance goes through LoadData at each call, so after a failed load the
 * next call tries, and logs, again. A value outside a list gets a fallback instead of a read
 * beyond its end.
 */
#include "Game/Common/SO_ConfigData.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"

namespace Vantrel {

SETTINGS(SO_ConfigData)

static Ref<SO_ConfigData> instance;

void SO_ConfigData::LoadData() {
    if (instance) return;
    instance = Resources::Load<SO_ConfigData>(ORIGIN_PATH);
    if (!instance) Log::Error("[SO_Config - Instance] (ScriptableObjects/ConfigData)에 원본 파일이 존재하지 않습니다.");
}
SO_ConfigData* SO_ConfigData::Instance() {
    LoadData();
    return instance.Get();
}

Color SO_ConfigData::GetColorByRarity(E_Rarity rarity, bool isDark) const {
    auto& colors = isDark ? Color_Rarity_Dark : Color_Rarity;
    // The cast turns a negative value into a huge one, so one comparison covers both ends of the
    // list.
    if (size_t(rarity) < colors.size()) return colors[size_t(rarity)];
    Log::Error(Format("[Config.GetColorByRarity] 정의되지 않은 레어도입니다. ={0}", int(rarity)));
    return Color_RedError;
}

Sprite* SO_ConfigData::GetRarityIcon(E_Rarity rarity) const {
    return size_t(rarity) < UIIcon_Rarity.size() ? UIIcon_Rarity[size_t(rarity)].Get() : nullptr;
}
Sprite* SO_ConfigData::GetAbilityCategorySprite(int abilityType) const {
    if (!IsDefined(E_AbilityType(abilityType))) {
        Log::Error(Format("[SO_Config - Instance] E_AbilityType에 값이 존재하지 않습니다 : {0}", abilityType));
        return nullptr;
    }
    // Even a defined type can lie beyond the list or meet an empty entry; both give null and the
    // error line.
    Sprite* sprite = size_t(abilityType) < AbilityCategoryIcon.size() ? AbilityCategoryIcon[size_t(abilityType)].Get() : nullptr;
    if (!sprite)
        Log::Error(Format("[SO_Config - Instance] AbilityCategoryIcon안에 E_AbilityType의 값에 해당하는 index가 비어있습니다. index={0}. "
                          "ConfigData 스크립터블 오브젝트를 수정해 주세요.",
                          abilityType));
    return sprite;
}

} // namespace Vantrel
