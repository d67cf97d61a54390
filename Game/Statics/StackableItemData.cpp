/*
 * Indexes resource rows by their enum type while they are parsed, so that Get can find one by
 * type.
 */
#include "Game/Statics/StackableItemData.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"

namespace Quorvel::Statics {

static OrderedMap<E_StackableItemType, const StackableItemData*> items;

void StackableItemData::ParseJson() {
    // The index keeps this address, so the row must not move or die while items is in use.
    if (Take(Type_Enum, Type, "Type")) items[Type_Enum] = this;
    // Runs on the enum's name, so a scroll is recognised even if its column says false.
    if (ToText(Type_Enum).find("WeaponScroll") != std::string::npos) IsScroll = true;
}

const StackableItemData* StackableItemData::Get(E_StackableItemType type) {
    auto* item = items.Get(type);
    if (!item) Log::Error(Format("[StackableItemData.Get] 찾으려는 타입의 Data 가 없습니다. Type={0}", type));
    return item;
}

} // namespace Quorvel::Statics
