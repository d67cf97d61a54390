/*
 * Turns a weapon, an item or a bare weapon id into a drawn card. The SetForm overloads lead into
 * the one for WeaponFormInfo, which copies the info, finds the table row and calls RefreshUI.
 * RefreshUI draws from that copy and row alone.
 */
#include "Game/Weapon/WeaponForm.h"
#include "Engine/Core/Log.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Weapon/WeaponForge.h"

namespace Vantrel {

COMPONENT(WeaponForm)

bool WeaponForm::IsUpgradable() const {
    return OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenWeaponLevelUp) &&
           WeaponForge::CheckEnableUpgradeWeapon(_formInfo.Rarity, _formInfo.Level());
}

void WeaponForm::SetForm(const WeaponStatus& weapon) {
    WeaponFormInfo info;
    info.SetData(weapon);
    SetForm(info);
}
void WeaponForm::SetForm(const WeaponFormInfo& info) {
    _formInfo.SetData(info);
    _data = WeaponData::Get(info.WeaponId());
    RefreshUI();
}
void WeaponForm::SetForm(const ItemFormFillInfo& item) {
    WeaponFormInfo info;
    info.SetData(item);
    SetForm(info);
}
void WeaponForm::SetForm(int32_t weaponId) {
    auto* row = WeaponData::Get(weaponId);
    // An id without a row leaves the card as it was. The -1 stands where an owned weapon has its
    // unique id.
    if (row) SetForm(ItemFormFillInfo::CreateFillInfo_Weapon(-1, weaponId, row->Rarity_Enum));
}

void WeaponForm::RefreshUI() {
    if (!_data) return;
    _rarityFrame->SetFrame(_data->Rarity_Enum);
    // A rarity that the tables don't know has maximum level -1, so ForceSetLevel(5) stores min(5,
    // -1) = -1 and the level is hidden.
    if (_formInfo.Level() >= 1)
        _levelView->SetLevel(_formInfo.Level());
    else
        _levelView->HideFrame();
    if (auto* icon = CacheResourceManager::Instance().GetWeaponIcon(_data->IconSprite))
        _itemIcon->SetIcon(icon);
    else
        Log::Error("이미지가 없습니다!! : Weapon/Icons_Face/" + _data->IconSprite);
}
void WeaponForm::ClearForm() {
    _rarityFrame->HideFrame();
    _itemIcon->HideFrame();
    _levelView->HideFrame();
}

void WeaponForm::ForceSetLevel(int level) {
    _formInfo.SetLevel(level);
    RefreshUI();
}

} // namespace Vantrel
