#pragma once
#include "Engine/Canvas/ScrollRect.h"
#include "Game/UI/CostForm.h"
#include "Game/Weapon/WeaponForge.h"

namespace Vantrel {

// What comes back for weapons: a card for each kind of scroll, then the gold.
class RefundForms {
public:
    void Init(ScrollRect* list);
    bool Show(const WeaponForge::Refunds& refunds); // false when there is nothing to show

private:
    std::vector<Ref<CostForm>> _costForms;
};

} // namespace Vantrel
