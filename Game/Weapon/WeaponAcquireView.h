#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Core/Hold.h"
#include "Engine/Math/Curve.h"
#include "Game/Common/IViewBase.h"
#include "Game/Weapon/WeaponForms.h"
#include "WeaponAcquireView_Base.h"

namespace Vantrel {

// Introduces a new kind of weapon while the world stands still. Closed, its picture flies to where the weapon is looked at next.
// {weapon id, Vector3 where it flies or 0, Vector2 size of the icon there}
class WeaponAcquireView : public WeaponAcquireView_Base, public IViewBase, public IClipListener {
public:
    static void Introduce(int32_t weaponId, std::function<void()> onClose);           // on to the popup that compares weapons
    static bool IsSplendid(E_Rarity rarity) { return rarity >= E_Rarity::Legendary; } // such a weapon is revealed
    static void PlayReveal();

    bool IsSkipTransferWeaponIconAnim = false; // set before it closes: it goes without the flight

    void Init() override { GetObject()->SetActive(false); }
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;
    void OnClipEvent(const ClipEvent& event) override;

private:
    void ShowWeapon(int32_t weaponId);
    Routine Co_OpenInput();
    Routine Co_FlyIcon();

    Ref<WeaponSkillForm> _skillForm;
    Ref<Animator> _animator;
    float _blockSec = 2;
    Curve _moveCurve, _scaleCurve;
    float _iconMoveTime = 0.6f, _middleMoveRatio = -0.5f, _middleScale = 2;
    Vector3 _moveEndPos;
    Vector2 _endIconSize;
    bool _canInput = false, _isOpen = false, _isSplendid = false;
    RoutineHandle _inputBlockCor, _hideCor;
    CloseListeners _onClose;
    Hold _worldRest;
    FIELDS(WeaponAcquireView, WeaponAcquireView_Base, _skillForm, _animator, _blockSec, _moveCurve, _scaleCurve, _iconMoveTime,
           _middleMoveRatio, _middleScale)
};

} // namespace Vantrel
