#pragma once
#include "Game/Battle/Weapon.h"

namespace Vantrel {

// What the hero fights with: the weapon in his hands or on his back, those that fly beside him, and the skills that come with them.
class HeroGear {
public:
    explicit HeroGear(Player& hero) : _hero(hero) {}
    void TakeUp(const std::shared_ptr<WeaponStatus>& weapon);
    void PutDown(const std::shared_ptr<WeaponStatus>& weapon);
    const WeaponData* Held() const; // none with bare hands
    void SetVisible(bool isVisible);
    void PutOnBackOrInHand(); // on his back while he walks in peace
    void RefreshFx();         // of his grade
    void AddSkills(int32_t basicAttack, int32_t passive);
    void RemoveSkills(int32_t basicAttack, int32_t passive);
    SubWeaponBackSlotManager& Flying() { return _flying; }

private:
    void UpdateReach(const WeaponData* weapon);

    Player& _hero;
    Ref<SceneObject> _mainWeapon, _otherHand, _fx[2];
    SubWeaponBackSlotManager _flying;
};

} // namespace Vantrel
