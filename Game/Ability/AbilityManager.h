#pragma once
#include "Engine/Core/PerRun.h"
#include "Game/SaveData/WithRecord.h"
#include "Game/Types/AbilityType.h"
#include "Game/Types/StatModification.h"
#include <vector>

namespace Quorvel::Statics {
struct AbilityLevelUpCostInfo;
}
namespace Vantrel {

class SaveData_Ability;

// The levels of the hero's ten abilities. Power and Cargo begin at level 1, the others at 0.
class AbilityManager : public WithRecord<SaveData_Ability> {
public:
    static bool Init();
    static void Release();

    static int32_t GetAbilityLevel(E_AbilityType ability);   // -1 on an error
    static void IncreaseAbilityLevel(E_AbilityType ability); // its caller has paid
    static void SetAbilityLevel(E_AbilityType ability, int32_t level);
    static int64_t GetAbilityStat(E_AbilityType ability); // what it gives now
    static bool IsPurchasable(E_AbilityType ability);     // its next level can be bought now
    static bool IsLockAbility(E_AbilityType ability);     // another ability has to grow first
    static bool CanAnyAbilityBeUpgraded();                // for the red dots; critical damage never lights one
    static std::vector<StatModification> GetStatModifications();

    static inline RunEvent<E_AbilityType, int32_t> OnChangeAbilityLevel;

private:
    static const AbilityLevelUpCostInfo* GetCurrentRow(E_AbilityType ability);
};

} // namespace Vantrel
