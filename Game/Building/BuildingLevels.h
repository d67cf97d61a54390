#pragma once
#include "Engine/Text/Format.h"
#include "Game/Building/BuildingBase.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Statics/BuildingData.h"

namespace Vantrel {

// What a kind of building reads of the table of its levels.
template<class Row> struct BuildingLevels {
    static int32_t Count() { return int32_t(DataBase::GetCount<Row>()); }
    static int32_t Next(int32_t level) { return std::clamp(level + 1, 0, Count()); } // the same at the top

    static BuildingBase::Costs Costs(int32_t level) {
        auto* row = Next(level) == level ? nullptr : DataBase::Get<Row>(level);
        if (!row) return {};
        return row->GetUpgradeCurrencyInfos();
    }

    // The highest level that the bonfire allows.
    static int32_t Limit() { return Limit(WorldManager::Instance().GetBuildingLevel(BuildingData::Bonfire)); }
    static int32_t Limit(int32_t bonfire) {
        int32_t limit = 1;
        for (const Row* row : DataBase::GetValues<Row>()) {
            if (row->LimitBonfireLevel > bonfire) return limit;
            limit = row->id;
        }
        return Count();
    }

    static Sprite* Icon(const char* name) { return CacheResourceManager::Instance().GetAbilityIcon(name); }
    // What a level has, and in green what the next one will have if that is something else.
    template<class ToText>
    static BuildingUpgradeInfo Line(Sprite* icon, std::string name, int32_t level, const char* separator, ToText toText) {
        BuildingUpgradeInfo info{icon, {}, std::move(name)};
        auto *now = DataBase::Get<Row>(level), *next = DataBase::Get<Row>(Next(level));
        if (now) info.Label = toText(*now);
        if (!now || !next) return info;
        if (std::string later = toText(*next); later != info.Label)
            info.Label += Format("{0}<color=#{1}>{2}</color>", separator,
                                 SO_ConfigData::Instance()->Color_GreenBuildingUpgrade.ToHex().substr(0, 6), later);
        return info;
    }
};

} // namespace Vantrel
