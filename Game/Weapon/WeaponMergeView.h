/*
 * Holds the state of the merge screen: one base, up to two materials of its kind, and the row data
 * built from them. No base means no choice at all, so the list of materials is empty then. Init
 * and Release are a pair that adds and removes the click listeners, while Show starts each time
 * with a cleared choice.
 */
#pragma once
#include "Game/Common/IViewBase.h"
#include "Game/SaveData/WeaponStatus.h"
#include "Game/Weapon/WeaponMergeForms.h"
#include "WeaponMergeView_Base.h"

namespace Vantrel {

// Three of a kind become a better weapon: the player chooses them, or has all threes merged at once. {unique id} chooses the first one.
class WeaponMergeView : public WeaponMergeView_Base, public IViewBase {
public:
    static constexpr int MERGE_COUNT = 3;

    void Init() override;
    void Release() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

    // The base counts as one: with one material this gives 2, and with two it reaches MERGE_COUNT.
    // Without a base it is 0.
    int SelectCount() const { return _baseWeaponStatus ? int(_matWeaponStatusList.size()) + 1 : 0; }

private:
    void SetBase(const WeaponMergeForm& form);
    void ClearBase();
    void SortWeapons();
    void RefreshUI();
    void ShowNextTier();
    void ShowMaterial(size_t index, WeaponMergePreviewForm* preview, CanvasGroup* group);
    void OnClickForm(WeaponMergeForm* form);
    void Select(WeaponMergeForm& form);
    void OnClickBase(Button*);
    void OnClickMaterial1(Button*);
    void OnClickMaterial2(Button*) { RemoveMaterial(1); }
    void RemoveMaterial(size_t index);
    Routine Co_FlyBase(Vector3 from);

    void AskBatchMerge();
    void Merge();
    void BatchMerge();
    void HideScreens();

    void ShowOnboarding() { StartRoutine(Co_ShowOnboarding()); }
    Routine Co_ShowOnboarding();

    Ref<WeaponMergePreviewForm> _baseWeaponPreview, _matWeaponPreview_1, _matWeaponPreview_2, _nextTierWeaponPreview;
    Ref<CanvasGroup> _matWeaponCanvasGroup_1, _matWeaponCanvasGroup_2;
    Ref<WeaponMergeScrollRect> _weaponMergeScrollRect;
    OwnedWeapon _baseWeaponStatus;
    // The materials stand in the order of their two previews. The other list holds all owned
    // weapons in the order shown; RefreshUI makes one row from each entry, so its indices match
    // those of the rows.
    std::vector<OwnedWeapon> _matWeaponStatusList, _sortWeaponStatuses;
    std::vector<WeaponMergeFormData> _weaponMergeFormDatas;
    int32_t _mergeOnboarding_CurSelectedWeaponID = -1; // what the tutorial wants to see merged
    // Kept so that a flight can be stopped when the base changes.
    RoutineHandle _baseFlight;
    CloseListeners _onClose;
    FIELDS(WeaponMergeView, WeaponMergeView_Base, _baseWeaponPreview, _matWeaponPreview_1, _matWeaponPreview_2, _nextTierWeaponPreview,
           _matWeaponCanvasGroup_1, _matWeaponCanvasGroup_2, _weaponMergeScrollRect)
};

} // namespace Vantrel
