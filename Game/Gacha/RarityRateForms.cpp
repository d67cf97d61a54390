/*
 * Works out the chances of a weapon draw from its reward group and writes them on lines coloured
 * by rarity. GachaOdds::Of reads the group once; the returned odds then answer for each rarity and
 * for materials without going back to the rows.
 */
#include "Game/Gacha/RarityRateForms.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Statics/RewardGroupData.h"

namespace Vantrel {

COMPONENT(RarityRateForm_Single)

GachaOdds GachaOdds::Of(int32_t rewardGroupId) {
    auto* rows = RewardGroupData::Get(rewardGroupId);
    if (!rows || rows->empty() || rows->front()->RewardType_Enum != E_ItemType::Weapon_Rarity) {
        Log::Error(Format("에러! 대장간뽑기의 RewardGroupData의 첫번째 열은 Weapon_Rarity 항목이어야만 합니다! : id=={0}, 현재Type={1}",
                          rewardGroupId, rows && !rows->empty() ? rows->front()->RewardType_Enum : E_ItemType::NONE));
        return {};
    }
    // With a weapon row of rate 80 and material rows of 15 and 5, all is 100 and the share 0.8; a
    // rarity of 5 percent among weapons then shows as 4.00%.
    float weapons = 0, all = 0;
    for (auto* row : *rows) {
        all += float(row->Rate);
        if (row->RewardType_Enum == E_ItemType::Weapon_Rarity) weapons = float(row->Rate);
    }
    return {all > 0 ? weapons / all : 0, GachaRateData::GetGroupRateDatas(rows->front()->RewardParam)};
}
float GachaOdds::Of(E_Rarity rarity) const {
    // No table, or a rarity missing from it, counts as a chance of 0.
    auto* rate = rates ? rates->Find(rarity) : nullptr;
    return rate ? weaponShare * (*rate)->RatePercent() : 0;
}

void ShowRarity(E_Rarity rarity, Text* name, Image* emblem, Image* stripe) {
    auto* config = SO_ConfigData::Instance();
    name->SetText(ToText(rarity));
    emblem->SetSprite(config->GetRarityIcon(rarity));
    stripe->SetColor(config->GetColorByRarity(rarity));
}
void RarityRateForm_Single::SetRarity(E_Rarity rarity) {
    _rarity = rarity;
    ShowRarity(rarity, _nameTxt.Get(), _gradeImg.Get(), _curBgImg.Get());
}
void RarityRateForm_Single::SetRate(float percent) { _curRateTxt->SetText(Format("{0:f2}%", percent)); }

} // namespace Vantrel
