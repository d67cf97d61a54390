/*
 * Fills one reward card with its frame, icon and amount. SetForm keeps the reward in the fields,
 * and SetFrame and SetIcon read it from there, so the fields are set first. Weapons take their
 * looks from WeaponData, resources from the currency icons. Appear is a step of its own, for a
 * card that was filled while its contents were hidden.
 */
#include "Game/InAppShop/RewardForm.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Statics/WeaponData.h"

namespace Vantrel {

COMPONENT(RewardForm)

void RewardForm::SetForm(const ProductViewData::Reward& reward) {
    _rewardType = reward._rewardType;
    _itemID = reward._itemID;
    _amount = reward._amount;
    SetFrame();
    SetIcon();
    TMP_Amount->SetText("X" + Exrensions::To1000KFormat(_amount));
}

void RewardForm::SetFrame() {
    // Resources stay Normal, and so does a weapon without a row. Other types are logged and get
    // that frame too.
    auto rarity = E_Rarity::Normal;
    if (_rewardType == E_ShopRewardType::Weapon) {
        if (auto* weapon = WeaponData::Get(_itemID)) rarity = weapon->Rarity_Enum;
    } else if (_rewardType != E_ShopRewardType::StackableItem)
        Log::Error(
            Format("[InAppShop.RewardForm.SetFrame] itemType={0}인 경우에 대한 처리가 없습니다. case문을 추가해주세요.", _rewardType));
    auto* config = SO_ConfigData::Instance();
    IMG_Frame->SetColor(config->GetColorByRarity(rarity));
    // A rarity beyond the end of the list has no sprite, and its grade frame is switched off. A
    // reused card would otherwise show the grade of the reward before.
    Sprite* grade = size_t(rarity) < config->UIFrame_Rarity.size() ? config->UIFrame_Rarity[size_t(rarity)].Get() : nullptr;
    IMG_GradeFrame->GetObject()->SetActive(grade);
    if (grade) IMG_GradeFrame->SetSprite(grade);
}
void RewardForm::SetIcon() {
    if (_rewardType == E_ShopRewardType::Weapon) {
        auto* weapon = WeaponData::Get(_itemID);
        std::string path = "Weapon/Icons_Face/" + (weapon ? weapon->IconSprite : "");
        if (auto* icon = Resources::Load<Sprite>(path)) return IMG_Icon->SetSprite(icon);
        return Log::Error("[Vantrel.InAppShop.RewardForm.SetIcon] 무기 아이콘 이미지가 없습니다. 경로=" + path);
    }
    if (_rewardType != E_ShopRewardType::StackableItem)
        return Log::Error(Format("[Vantrel.InAppShop.RewardForm.SetIcon] 지원하지 않는 ItemType 입니다. type={0}", _rewardType));
    auto type = E_StackableItemType(_itemID);
    // The id is a bare number from the data, so it is checked before it is used as a resource
    // type.
    if (!IsDefined(type))
        return Log::Error(Format("[Vantrel.InAppShop.RewardForm.SetIcon] id={0}은 E_StackableItemType에 정의되어있지 않습니다.", _itemID));
    IMG_Icon->SetSprite(CacheResourceManager::Instance().GetCurrencyIcon(type));
}

void RewardForm::Appear() {
    // Disappear switches off just the contents; the card itself stays on and keeps its place in
    // the panel.
    RTF_Contents->GetObject()->SetActive(true);
    _anim->Play("Appear");
}

} // namespace Vantrel
