#pragma once
#include "Engine/Canvas/Controls.h"
#include "Engine/Core/PerRun.h"
#include "Game/SaveData/WeaponStatus.h"
#include "Game/UI/RecycleController.h"
#include "Game/Weapon/WeaponForm.h"
#include "WeaponMergeForm_Base.h"
#include "WeaponMergePreviewForm_Base.h"

namespace Vantrel {

// A line of the merge list.
struct WeaponMergeFormData {
    OwnedWeapon Status;
    bool IsSelect = false;     // the base or a material
    bool IsMergeAble = false;  // there are enough of its kind
    bool IsSelectLock = false; // does not go with what is chosen
};

// A weapon in the merge list. Which ones are chosen is the screen's to know.
class WeaponMergeForm : public WeaponMergeForm_Base, public IRecycleItemView<WeaponMergeFormData> {
public:
    static inline RunEvent<WeaponMergeForm*> OnClick; // of every one

    const OwnedWeapon& Status() const { return _data.Status; }
    bool IsSelect() const { return _data.IsSelect; }
    RectTransform* RectTfm() override { return GetRectTransform(); }
    float Width() const override { return GetRectTransform()->Width(); }
    float Height() const override { return GetRectTransform()->Height(); }
    void SetData(const WeaponMergeFormData& data) override;
    bool TryClickButton(int selectCount, int onboardingWeaponId); // chosen, or not any more; says why not
    void OnButtonEvent(Button*) override { OnClick(this); }

private:
    Ref<WeaponForm> _weaponForm;
    WeaponMergeFormData _data;
    FIELDS(WeaponMergeForm, WeaponMergeForm_Base, _weaponForm)
};

class WeaponMergeScrollRect : public RecycleController<WeaponMergeForm, WeaponMergeFormData> {};

// One of the three, or what they become.
class WeaponMergePreviewForm : public WeaponMergePreviewForm_Base {
public:
    bool Visible() const { return GetObject()->IsActive(); }
    void SetVisible(bool isVisible) { GetObject()->SetActive(isVisible); }
    void SetForm(const OwnedWeapon& weapon);
    void SetForm(int32_t weaponId, int32_t level, const OwnedWeapon& weapon);
    template<class T, class C> void AddClickEvent(T* who, C callback) { BTN_Touch->OnClick.Add(who, callback); }
    void RemoveClickEvents() { BTN_Touch->OnClick.Clear(); }

private:
    Ref<WeaponForm> _weaponForm;
    FIELDS(WeaponMergePreviewForm, WeaponMergePreviewForm_Base, _weaponForm)
};

} // namespace Vantrel
