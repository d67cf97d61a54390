#pragma once
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/SaveDataBase.h"
#include "Game/Types/StackableItemType.h"

namespace Vantrel {

// Deaths a day, and what the player ever gained.
class SaveData_Player : public SaveDataBase {
public:
    void IncreaseDeadCount();
    int32_t GetDeadCount_Today() const; // days of UTC
    int32_t GetDeadCount_Total() const;

    void AccumulateCurrency(E_StackableItemType type, int64_t amount);
    int64_t GetCurrencyAmount(E_StackableItemType type) const { return _gainCurrency.Get(type); }
    void AccumulateCurrency_RV(E_StackableItemType type, int64_t amount); // the part that came from videos
    int64_t GetCurrencyAmount_RV(E_StackableItemType type) const { return _gainCurrencyRV.Get(type); }

    std::string Filename() const override { return "save_player"; }

protected:
    void Members(SaveNode& node) override;

private:
    OrderedMap<std::string, int32_t> _deadCountInfos; // by "yyyy-MM-dd"
    OrderedMap<E_StackableItemType, int64_t> _gainCurrency, _gainCurrencyRV;
};

} // namespace Vantrel
