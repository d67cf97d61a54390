/*
 * Describes a resource's texts and icon, with lookups by row id and by resource type.
 */
#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/StackableItemType.h"

namespace Quorvel::Statics {

using namespace Vantrel;

// A resource as the player reads of it.
struct StackableItemData : Data {
    int Type = 0;
    std::string Name, Desc, PackageIcon;
    // Read from the table, then possibly raised by ParseJson, which never lowers it.
    bool IsScroll = false;

    E_StackableItemType Type_Enum{};

    static std::vector<const StackableItemData*> GetAllData() { return DataBase::GetValues<StackableItemData>(); }
    static const StackableItemData* Get(int id) { return DataBase::Get<StackableItemData>(id); }
    // Goes through the index filled by ParseJson; a missing type is logged and gives null.
    static const StackableItemData* Get(E_StackableItemType type);

    void ParseJson() override;
    FIELDS(StackableItemData, Data, Type, Name, Desc, PackageIcon, IsScroll)
};

} // namespace Quorvel::Statics
