#pragma once
#include "Engine/Canvas/Controls.h"
#include "Game/Statics/SpecialUpgradeData.h"
#include "SpecialListElement_Base.h"
#include <functional>

namespace Vantrel {

// One of the special upgrades in their list.
class SpecialListElement : public SpecialListElement_Base {
public:
    void Init(E_BonusOption option, std::function<void()> onLevelUp);
    void Release(); // and is gone
    void RefreshLockUI();
    void RefreshLevelUI();
    void RefreshCostUI();
    void PlayGradeUpUI(); // the grade has changed
    void OnButtonEvent(Button* button) override;

    E_BonusOption BonusOption() const { return _bonusOption; }
    SceneObject* GetUpgradeBtnPos() const { return BTN_LevelUp->GetObject(); }

private:
    std::vector<CurrencyInfo> Costs() const; // of the next level; none without a row
    bool IsPurchasableElement() const;
    void RefreshCurrency(E_StackableItemType, int64_t) { RefreshCostUI(); }
    void LevelUp();

    E_BonusOption _bonusOption{};
    std::function<void()> _onClick;
};

} // namespace Vantrel
