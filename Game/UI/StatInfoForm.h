#pragma once
#include "Engine/Canvas/Text.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/AbilityType.h"

namespace Vantrel {

// A row with one of the hero's stats: icon, name, value.
class StatInfoForm : public BehaviourBase {
public:
    void Init();
    void Release() {}
    E_AbilityType AbilityType() const { return _abilityType; }
    void SetValue(const std::string& value) { _statValue->SetText(value); }

private:
    E_AbilityType _abilityType{};
    Ref<Image> IMG_Icon;
    Ref<Text> _statLabel, _statValue;
    FIELDS(StatInfoForm, void, _abilityType, IMG_Icon, _statLabel, _statValue)
};

} // namespace Vantrel
