#pragma once
#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/Text.h"
#include "Game/Statics/GachaData.h"
#include "Game/Types/Names.h"
#include "RarityRateForm_Single_Base.h"

namespace Vantrel {

// The chances of one draw from a reward group, in percent. Its first row draws a weapon by rarity; the others are materials.
struct GachaOdds {
    float weaponShare = 0; // 0 to 1
    const OrderedMap<E_Rarity, const GachaRateData*>* rates = nullptr;

    static GachaOdds Of(int32_t rewardGroupId); // all 0, with an error line, when that is no draw of weapons
    float Of(E_Rarity rarity) const;
    float OfMaterials() const { return (1 - weaponShare) * 100; }
};

void ShowRarity(E_Rarity rarity, Text* name, Image* emblem, Image* stripe); // on a line about it

// How likely a rarity is.
class RarityRateForm_Single : public RarityRateForm_Single_Base {
public:
    E_Rarity Rarity() const { return _rarity; }
    void SetRarity(E_Rarity rarity);
    void SetRate(float percent);

private:
    E_Rarity _rarity{};
    Ref<Image> _gradeImg, _curBgImg;
    Ref<Text> _nameTxt, _curRateTxt;
    FIELDS(RarityRateForm_Single, RarityRateForm_Single_Base, _gradeImg, _curBgImg, _nameTxt, _curRateTxt)
};

} // namespace Vantrel
