#pragma once
#include "Engine/Core/PerRun.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/WithRecord.h"
#include "Game/Types/StackableItemType.h"

namespace Vantrel {

class SaveData_UserCurrency;
struct Gain;

// What the player owns: money, and all other goods by kind. Each change is saved, and told to whoever listens once it is stored.
// Amounts stay within 64 bits.
class Purse : public WithRecord<SaveData_UserCurrency> {
public:
    using Amounts = OrderedMap<E_StackableItemType, int64_t>;

    // Money. The three kinds of gold are one balance.
    static int64_t Gold();
    static int64_t Gem();
    static int64_t Crystal();
    static void SetGold(int64_t gold);
    static void SetGem(int64_t gem);
    static void SetCrystal(int64_t crystal);

    // All goods by kind. The higher kinds of gold are never owned: they become gold.
    static int64_t GetStackableItemAmount(E_StackableItemType type);
    static const Amounts* GetAllStackableItemAmount(); // without money; none without a save record
    static void SetStackableItem(E_StackableItemType type, int64_t amount);
    // isCollectEvent counts it as collected: for rewards, not for what was counted when the hero picked it up.
    static void AddStackableItem(E_StackableItemType type, int64_t addAmount, bool isCollectEvent);
    static void AddStackableItem(E_StackableItemType type, int64_t addAmount, const Gain& gain);
    static void AddStackableItems(const Amounts& addList, bool isCollectEvent);
    static bool TryPayStackableItem(E_StackableItemType type, int64_t payAmount); // all or nothing
    static void Promise(E_StackableItemType type, int64_t amount); // it lies in the world and is his, also when the game ends; or no more
    static bool CheckStackableItemEnough(E_StackableItemType type, int64_t amount);
    static bool CheckStackableItemEatBefore(E_StackableItemType type); // was ever owned; of money only gold answers

    static void SaveAccumulateCurrency(E_StackableItemType type, int64_t changeValue);
    static void SendGemTracker(int64_t amount);

    static inline RunEvent<> OnChangeCurrency; // anything below
    static inline RunEvent<int64_t> OnChangeGold, OnChangeGem, OnChangeCrystal;
    static inline RunEvent<E_StackableItemType, int64_t> OnChangeStackableItem; // money too

    // For the developer's console
    static void CheatGetMoney();
    static void CheatResetMoney();
};

} // namespace Vantrel
