/*
 * Shows refunds on cards that are made once and then used again. The card at a place belongs to
 * the kind at the same place in the table, so the table's order is the order on the screen. Init
 * has to come before Show, which without cards shows nothing and returns false.
 */
#include "Game/Weapon/RefundForms.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Weapon/WeaponForge.h"

namespace Vantrel {

using enum E_StackableItemType;
static constexpr E_StackableItemType stackableTypes[] = {
    Stackable_WeaponScroll_Normal, Stackable_WeaponScroll_Fine,      Stackable_WeaponScroll_Rare,
    Stackable_WeaponScroll_Epic,   Stackable_WeaponScroll_Legendary, Stackable_WeaponScroll_Ancient,
    Stackable_WeaponScroll_Mythic, Stackable_WeaponScroll_Exotic,    Stackable_Gold,
};

void RefundForms::Init(ScrollRect* list) {
    // Counts the cards that are there, so a second Init adds none.
    while (_costForms.size() < std::size(stackableTypes)) {
        auto* form = ObjectUtil::LoadAndInstantiate<CostForm>("UserCurrency/Views/CostForm", list->Content()->GetObject());
        form->Hide();
        _costForms.push_back(form);
    }
}
bool RefundForms::Show(const WeaponForge::Refunds& refunds) {
    bool isAny = false;
    for (size_t i = 0; i < _costForms.size(); ++i) {
        int64_t amount = refunds.Get(stackableTypes[i]);
        isAny |= amount != 0;
        if (amount != 0)
            _costForms[i]->SetForm(stackableTypes[i], amount, true);
        else
            _costForms[i]->Hide();
    }
    return isAny;
}

} // namespace Vantrel
