#pragma once
#include "Engine/Core/PerRun.h"
#include "Game/SaveData/WithRecord.h"
#include "Game/Types/StackableItemType.h"
#include "Game/Types/StatModification.h"
#include <string_view>
#include <vector>

namespace Engine {
class SceneObject;
}
namespace Quorvel::Statics {
struct SpecialUpgradeLevelData;
struct SpecialUpgradeTypeData;
} // namespace Quorvel::Statics
namespace Vantrel {

class SaveData_SpecialUpgrade;

// The hero's long way: five grades, and in each a number of levels for every option. When all options stand at the grade's end,
// the next grade can be bought. Levels count on from grade to grade. All amounts are in thousandths.
class SpecialUpgradeManager : public WithRecord<SaveData_SpecialUpgrade> {
public:
    static constexpr int32_t MAX_SPECIAL_LEVEL = 5; // the top grade

    static void Init();
    static void Release();
    static void ReceiveQuest(int32_t questGroupId); // opens the feature with its quest

    static int32_t CurGradeLevel();
    static int32_t GetStatLevel(E_BonusOption option);
    static std::vector<E_BonusOption> GetEnableUpgradeTypes();
    static const SpecialUpgradeTypeData* GetStatTypeData(E_BonusOption option); // none and an error line when it can't be upgraded
    static const SpecialUpgradeLevelData* GetCurUpgradeLevelData(E_BonusOption option) {
        return GetLevelData(option, GetStatLevel(option));
    }
    static const SpecialUpgradeLevelData* GetNextUpgradeLevelData(E_BonusOption option) {
        return GetLevelData(option, GetStatLevel(option) + 1);
    }
    static int32_t GetNextStatLevelAmount(E_BonusOption option); // -1 after the last level
    static int32_t GetUnlockGrade(E_BonusOption option);         // the first grade in which it has levels

    // Within the current grade
    static int32_t GetCurGradeStatLevel(E_BonusOption option);
    static int32_t GetUpgradeMaxLevel(E_BonusOption option) { return GetUpgradeMaxLevel(option, CurGradeLevel()); }
    static int32_t GetUpgradeMaxLevel(E_BonusOption option, int32_t grade);
    static bool IsGradeMaxLevel(E_BonusOption option);
    static int32_t GetTotalCurUpgradeExp(); // how many levels all options have
    static int32_t GetMaxUpgradeCount();    // how many they can have; 0 in the top grade

    static bool IsPurchasableCostType(E_StackableItemType type, int64_t amount); // Unknown costs nothing
    static bool CanChangeStatLevel(E_BonusOption option, int32_t grade, int32_t level);
    static bool CanUpgradeGrade();
    static bool CanAnySpecialUpgradable(); // for the red dots
    static bool IsFinishOnboarding();      // one was ever bought

    static void IncreaseUpgradeLevel(E_BonusOption option); // its caller has paid
    static bool TryPurchaseGrade(int32_t grade);            // from this grade to the next
    static void IncreaseGradeLevel();                       // without a price, and nobody hears of it
    static std::vector<StatModification> GetStatModifications();

    static inline RunEvent<> OnChangeGrade, OnChangeStatLevel;

    // What the grade shows on the hero and its weapons; none for most
    static SceneObject* CreateGroundFx(SceneObject* parent);
    static SceneObject* CreateCenterFx(SceneObject* parent);
    static SceneObject* CreateMainWeaponFx(SceneObject* parent);
    static SceneObject* CreateSubWeaponFx(SceneObject* parent);

    // For the developer's console
    static void ChangeGrade(int32_t grade); // all options to the grade's begin
    static void ChangeGrade(std::string_view grade);
    static void ResetGradeLevel();
    static void SetStatLevel(E_BonusOption option, int32_t grade, int32_t level);
    static void SetPresetData(int32_t presetId);

private:
    static const SpecialUpgradeLevelData* GetLevelData(E_BonusOption option, int32_t level);
};

} // namespace Vantrel
