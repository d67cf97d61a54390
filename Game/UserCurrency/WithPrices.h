#pragma once
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

// A view that shows prices, or what one has of them. It draws them anew whenever the purse changes, as long as it is seen.
//   class BuildingUpgradeView : public WithPrices<BuildingUpgradeView_Base>, ...
template<class Base> class WithPrices : public Base {
public:
    void OnEnable() override {
        Base::OnEnable();
        Purse::OnChangeCurrency.Add(this, &WithPrices::ShowPrices);
    }
    void OnDisable() override {
        Base::OnDisable();
        Purse::OnChangeCurrency.Remove(this, &WithPrices::ShowPrices);
    }

protected:
    virtual void ShowPrices() = 0; // these alone
};

} // namespace Vantrel
