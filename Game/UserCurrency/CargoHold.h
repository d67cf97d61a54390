#pragma once
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Routine.h"
#include "Game/UserCurrency/Purse.h"
#include <memory>

namespace Vantrel {

class SaveDataBase;
class SaveData_UserCurrency;

// The cargo: what the hero carries home, gold of every kind as gold.
class CargoHold : public WithRecord<SaveData_UserCurrency> {
public:
    static const Purse::Amounts* CargoItemList(); // none without a save record
    static int64_t CurCargo();
    static int64_t MaxCargo();
    static void SetMaxCargo(int64_t maxCargo);
    static float CargoFillRate();
    static bool IsCargoApplyHold();
    static void SetIsCargoApplyHold(bool isHeld); // while held, the maximum stays as it is
    static void ReCalculateMaxCargo();
    static void ReCalculateCurCargoAmount();
    static int64_t GetStackableItemAmount_Cargo(E_StackableItemType type);
    static void SetStackableItem_Cargo(E_StackableItemType type, int64_t amount);    // the sum is its caller's
    static void AddStackableItem_Cargo(E_StackableItemType type, int64_t addAmount); // whether there is room, too
    static void RemoveStackableItem_Cargo(E_StackableItemType type, int64_t removeAmount);
    static bool TryPayStackableItem_Cargo(E_StackableItemType type, int64_t payAmount);
    static bool CheckCargoMaxed();
    static bool CheckCargoEnough(int64_t addAmount);
    static void CallEvent_EatDuringCargoMaxed() { OnEat_DuringCargoMaxed(); }
    static void ClearAllStackableItem_Cargo();
    static void ClearCargoToInventory(float waitSec); // empties the cargo now, and pays it into the purse after the wait
    // Of what was taken and has not arrived anywhere yet. If the game ends meanwhile, the cargo has it again.
    static void AddUnderWay(E_StackableItemType type, int64_t amount);
    static bool IsUnderWay(); // anything

    static inline RunEvent<int64_t> OnChangeMaxCargo;
    static inline RunEvent<float> OnChangeCargoFillRate;
    static inline RunEvent<E_StackableItemType, int64_t> OnAddStackableItem_Cargo; // what came in
    static inline RunEvent<const Purse::Amounts&> OnChangeStackableItem_Cargo;
    static inline RunEvent<> OnEat_DuringCargoMaxed; // something was touched that did not fit

private:
    static Routine Co_PayIn(std::shared_ptr<SaveDataBase> record, Purse::Amounts cargo, float waitSec);
};

} // namespace Vantrel
