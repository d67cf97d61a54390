#pragma once
#include "AbilityListElement_Base.h"
#include "Engine/Canvas/Priced.h"
#include "Game/Statics/AbilityData.h"
#include <functional>

namespace Vantrel {

// A tap buys one level. Held down, it goes on buying.
class AbilityLevelUpButton : public Button {
public:
    static constexpr float HOLD_START_DELAY_SEC = 0.3f, HOLD_EXECUTE_DELAY_SEC = 0.1f;

    bool IsEnable() const { return IsInteractable(); }
    void SetIsEnable(bool isEnable); // ends a press, too
    void SetCallback(std::function<bool()> onLevelUp) { _onLevelUp = std::move(onLevelUp); }

    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;
    void OnPointerClick(const Pointer& pointer) override;

private:
    Routine Co_Hold();

    std::function<bool()> _onLevelUp; // false: it was not possible
    RoutineHandle _coHold;
    bool _isFirstHoldFinished = false;
};

// An ability in the list of its screen.
class AbilityListElement : public AbilityListElement_Base {
public:
    void Init(std::function<void()> onLevelUp);
    void RefreshUI();
    void HideLevelUpFx() { GO_FX_LevelUp->SetActive(false); }
    bool IsPurchasable() const;
    void SetIsButtonEnable(bool isEnable) { _levelUpButton->SetIsEnable(isEnable); }
    void SetRefusal(const std::string& why) { Refusal::Set(_levelUpButton.Get(), why); }
    std::string Title() const { return _data ? _data->Title : ""; }
    void RefreshPrices();
    bool TryLevelUp();
    E_AbilityType Type() const { return _type; }
    E_AbilityType LockedBy() const; // the ability that has to grow first, or None
    void OnButtonEvent(Button* button) override;
    RectTransform* LevelUpButton() const { return RectTransform::Of(BTN_LevelUp->GetObject()); }

private:
    bool IsMaxLevel() const;
    bool IsLocked() const;
    std::string ValueAt(int32_t level) const;

    E_AbilityType _type{};
    Ref<AbilityLevelUpButton> _levelUpButton;
    FIELDS(AbilityListElement, AbilityListElement_Base, _type, _levelUpButton)
    const AbilityListElementInfo* _data = nullptr;
    const AbilityLevelUpCostInfo* _levelData = nullptr;
    int32_t _curLevel = 1;
    std::function<void()> _onLevelUp;
};

} // namespace Vantrel
