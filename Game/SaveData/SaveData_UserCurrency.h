#pragma once
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/SaveDataBase.h"
#include "Game/Types/StackableItemType.h"

namespace Vantrel {

// The purse: balances, levels, what is owned and what is carried.
class SaveData_UserCurrency : public SaveDataBase {
public:
    static constexpr int64_t INIT_MAXCARGO = 15;

    int64_t Gold = 0;
    int64_t Gem = 0;
    int64_t Crystal = 0;
    int32_t Level = 1;
    int64_t ExpAcc = 0;
    OrderedMap<E_StackableItemType, int64_t> StackableItems; // all other kinds
    int64_t MaxCargo = INIT_MAXCARGO;
    OrderedMap<E_StackableItemType, int64_t> StackableItemsCargo;
    OrderedMap<E_StackableItemType, int64_t> CargoUnderWay; // out of the cargo, not yet in the purse: a restart finds it in the cargo again
    OrderedMap<E_StackableItemType, int64_t> Promised;      // his, though it still lies in the world: a restart finds it in the purse
    int32_t SmithyLevel = 1;
    int32_t SmithyExpAcc = 0;
    int64_t LastEnterPortalTimeTick = 0; // a Moment
    OrderedMap<int32_t, bool> ClaimedLevelRewards;

    std::string Filename() const override { return "save_currency"; }
    void OnSave(SaveNode& node) override;
    void OnLoad(SaveNode* node) override;

protected:
    void Members(SaveNode& node) override;
};

} // namespace Vantrel
