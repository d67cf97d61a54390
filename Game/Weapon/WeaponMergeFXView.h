#pragma once
#include "BatchWeaponMergeFXView_Base.h"
#include "Game/Common/IViewBase.h"
#include "Game/Types/ItemFormFillInfo.h"
#include "WeaponMergeFXView_Base.h"

namespace Quorvel::Statics {
struct WeaponData;
}
namespace Vantrel {

// Three weapons become one: a short spectacle, then the new weapon is introduced, and compared with the worn ones if it could be better.
// {weapon id of the three, unique id of the new one, std::vector<ItemFormFillInfo> of what comes back}
class WeaponMergeFXView : public WeaponMergeFXView_Base, public IViewBase {
public:
    bool IsShowWeaponCompareView = false;
    int64_t PowerBefore = 0; // the hero's

    void Init() override { SetVisible(false); }
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;

    bool Visible() const;
    void SetVisible(bool isVisible); // stays active: its routines run on

private:
    void OnCloseAcquireView();
    static Routine Co_ShowRefunds(std::vector<ItemFormFillInfo> refunds);

    Ref<CanvasGroup> _canvasGroup;
    Ref<Animator> _animator;
    float _blockSec = 2;
    RoutineHandle _show;
    int32_t _uniqueID = -1;
    std::vector<ItemFormFillInfo> _refundedMaterials;
    CloseListeners _onClose;
    FIELDS(WeaponMergeFXView, WeaponMergeFXView_Base, _canvasGroup, _animator, _blockSec)
};

// The same for all threes at once; then the new weapons are listed.
// {std::vector<const WeaponData*> of the merged kinds, std::vector<int32_t> of the new unique ids, std::vector<ItemFormFillInfo>}
class BatchWeaponMergeFXView : public BatchWeaponMergeFXView_Base, public IViewBase {
public:
    void Init() override { GetObject()->SetActive(false); }
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;

private:
    void ShowIcons(const std::vector<const WeaponData*>& rows);

    Ref<Animator> _animator;
    float _blockSec = 2;
    std::vector<int32_t> _uniqueIDList;
    std::vector<ItemFormFillInfo> _refundedMaterials;
    CloseListeners _onClose;
    FIELDS(BatchWeaponMergeFXView, BatchWeaponMergeFXView_Base, _animator, _blockSec)
};

} // namespace Vantrel
