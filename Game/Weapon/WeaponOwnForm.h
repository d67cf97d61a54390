#pragma once
#include "Game/SaveData/WeaponStatus.h"
#include "Game/UI/RecycleController.h"
#include "Game/Weapon/WeaponForm.h"
#include "WeaponOwnForm_Base.h"

namespace Vantrel {

// A weapon in the bag, or one that was just drawn: worn, locked, new, or better than what is worn. A tap opens its details.
class WeaponOwnForm : public WeaponOwnForm_Base, public IRecycleItemView<OwnedWeapon> {
public:
    const WeaponData* Def() const { return _weaponForm->Data(); }
    bool Visible() const { return GetObject()->IsActive(); }
    void SetVisible(bool isVisible) { GetObject()->SetActive(isVisible); }
    bool IsEquipped() const { return _isEquipped; }
    int UniqueId() const { return _formInfo.UniqueId(); }

    RectTransform* RectTfm() override { return _rectTransform.Get(); }
    float Width() const override { return _rectTransform->Width(); }
    float Height() const override { return _rectTransform->Height(); }
    void SetData(const OwnedWeapon& weapon) override;

    void SetForm(const WeaponStatus& weapon, bool isEquipped);
    void SetForm(const ItemFormFillInfo& item, bool isEquipped); // a drawn weapon: a tap goes on opening the last owned one
    void RefreshUI();
    void ClearForm() { _weaponForm->ClearForm(); }
    void ChangeEquip(bool isEquipped);
    void OnTouch();
    void OnButtonEvent(Button* button) override;

private:
    Ref<WeaponForm> _weaponForm;
    Ref<RectTransform> _rectTransform;
    WeaponFormInfo _formInfo;
    bool _isEquipped = false;
    FIELDS(WeaponOwnForm, WeaponOwnForm_Base, _weaponForm, _rectTransform)
};

} // namespace Vantrel
