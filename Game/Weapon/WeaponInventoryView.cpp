#include "Game/Weapon/WeaponInventoryView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Resources/Template.h"
#include "Engine/Text/Format.h"
#include "Game/Statics/StackableItemData.h"
#include "Game/UI/CostForm.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(WeaponInventoryView)
COMPONENT(WeaponInventoryScrollRect)

void WeaponInventoryView::Init() {
    if (std::exchange(_isInit, true)) return;
    _scrollController->Init(_sortWeaponStatuses);
}
void WeaponInventoryView::Release() { _scrollController->Release(); }

void WeaponInventoryView::RefreshUI() {
    WeaponManager::UpdateDPSSortList();
    _sortWeaponStatuses = WeaponManager::OwnList_DPSSort();
    TMP_Count->SetText(ToText(int(_sortWeaponStatuses.size())));
    _scrollController->SetDataList(_sortWeaponStatuses);
    RefreshCostForms_Recycle();
}

void WeaponInventoryView::RefreshCostForms_Recycle() {
    size_t used = 0;
    for (auto* row : StackableItemData::GetAllData()) {
        int64_t amount = row->IsScroll ? UserCurrencyManager::GetStackableItemAmount(row->Type_Enum) : 0;
        if (amount == 0) continue;
        if (used == _costForms_recycle.size())
            _costForms_recycle.push_back(Copy(_costFormOrigin.Get(), _costFormContainer_recycle->GetObject()));
        _costForms_recycle[used++]->SetForm(row->Type_Enum, amount);
    }
    for (size_t i = used; i < _costForms_recycle.size(); ++i) _costForms_recycle[i]->Hide();
    _costFormContainer_recycle->GetObject()->SetActive(used > 0);

    RectTransform* content = _scrollController->Content();
    Vector2 size = content->Size();
    if (used > 0) {
        _costFormContainer_recycle->SetAnchoredPosition({_costFormContainer_recycle->Width(), -size.y});
        size.y += _costFormContainer_recycle->Height();
    }
    content->SetSize({size.x, size.y + ADDITIONAL_HEIGHT});
}

void WeaponInventoryView::Show() {
    Hide();
    WeaponManager::OnChangeEquipWeapon.Add(this, &WeaponInventoryView::RefreshUI);
    WeaponManager::OnDeleteWeapon.Add(this, &WeaponInventoryView::OnSellWeapon);
    _scrollController->SetVerticalNormalizedPosition(1);
}
void WeaponInventoryView::Hide() {
    WeaponManager::OnChangeEquipWeapon.Remove(this, &WeaponInventoryView::RefreshUI);
    WeaponManager::OnDeleteWeapon.Remove(this, &WeaponInventoryView::OnSellWeapon);
    HideEquipMode();
}

Vector3 WeaponInventoryView::GetOnboardingFirstItemPosition() const {
    auto& weapons = WeaponManager::OwnList_DPSSort();
    auto first = std::ranges::find_if(weapons, [](auto& weapon) { return !WeaponManager::IsEquipped(weapon->UniqueId); });
    return _scrollController->GetItemPosition(first == weapons.end() ? 0 : int(first - weapons.begin()));
}

} // namespace Vantrel
