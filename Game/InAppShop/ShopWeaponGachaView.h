#pragma once
#include "Game/Types/ShopTypes.h"
#include "ShopWeaponGachaView_Base.h"

namespace Vantrel {

// The box: it drops in and waits for a tap, opens, and is skipped by a second one.
class ShopWeaponGachaView : public ShopWeaponGachaView_Base {
public:
    void PlayGachaAnim(E_BoxType boxType);
    bool IsIdle() const;         // it still waits to be tapped
    bool IsGachaOnGoing() const; // it opens
    bool IsGachaAnimDone() const;
    void Hide() { GetObject()->SetActive(false); }
    void OnButtonEvent(Button* button) override;

private:
    void Refresh(E_BoxType boxType);

    Color _shadowColor_Rare{26 / 255.f, 33 / 255.f, 103 / 255.f, 178 / 255.f},
        _shadowColor_Legendary{90 / 255.f, 3 / 255.f, 107 / 255.f, 178 / 255.f};
    Color _pattern_Rare{85 / 255.f, 133 / 255.f, 1, 20 / 255.f}, _pattern_Legendary{153 / 255.f, 0, 226 / 255.f, 20 / 255.f};
    Ref<Animator> _anim;
    FIELDS(ShopWeaponGachaView, ShopWeaponGachaView_Base, _shadowColor_Rare, _shadowColor_Legendary, _pattern_Rare, _pattern_Legendary,
           _anim)
    bool _isLegendary = false;
};

} // namespace Vantrel
