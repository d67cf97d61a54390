#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Core/Routine.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Types/StackableItemType.h"
#include <cstdint>
#include <memory>

namespace Vantrel {

class SaveData_UserCurrency;
struct Gain;

// The purse: money, all other goods, levels with their experience, and the cargo that the hero carries home.
// Each change is saved, and told to whoever listens once it is stored. Amounts stay within 64 bits. Nothing changes before Init.
class UserCurrencyManager {
public:
    using Amounts = OrderedMap<E_StackableItemType, int64_t>;

    static bool Init();
    static void Release();
    static bool IsInit() { return _data != nullptr; }
    static void ReserveSave();
    static void ReserveLoosySave();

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
    static bool CheckStackableItemEnough(E_StackableItemType type, int64_t amount);
    static bool CheckStackableItemEatBefore(E_StackableItemType type); // was ever owned; of money only gold answers

    // The player's level follows the experience.
    static int32_t Level();
    static int64_t Exp_Acc(); // since level 1
    static void SetExp_Acc(int64_t exp);
    static int64_t Exp(); // within the level
    static int64_t TotalRequireExp();
    static float ExpRate();
    static void AddExp(int64_t amount);
    static void AddExp(int64_t amount, const Gain& gain);
    static int32_t GetLevelFromAccExp(int64_t curExp_Acc);
    static bool RecalculateLevel_ByCurAccExp();
    static void ForceSetLevel_AndFillExpAcc(int32_t level);
    static bool IsClaimedReward(int32_t playerLevel);
    static void SaveClaimReward(int32_t playerLevel);

    // The smithy's experience is the number of draws; its level rises only when it is upgraded.
    static int32_t SmithyCurLevel();
    static void SetSmithyCurLevel(int32_t level);
    static int32_t SmithyNextLevel();
    static bool IsSmithyMaxLevel();
    static int32_t SmithyExpAcc();
    static void SetSmithyExpAcc(int32_t exp);
    static bool IsEnableSmithyUpgrade();
    static void ExecuteSmithyLevelUp(); // its caller checks the experience and pays
    static void ForceSetSmithyLevel_AndFillExpAcc(int32_t level);
    static int32_t GetSmithyLevelFromAccExp(int32_t exp);
    static bool RecalculateSmithyLevel_ByCurAccExp();

    // The portal home, in ticks of local time
    static int64_t LastEnterPortalTimeTick();
    static void SetLastEnterPortalTimeTick(int64_t tick);
    static int64_t PortalCooltimeTick();
    static int64_t NextPortalTimeTick();
    static bool IsPortalCooltimeReady();

    // Sounds of things picked up within a second of each other climb in five steps.
    static int32_t Combo_Pitch();
    static void AddSFXCombo();
    static void ResetCombo() { _combo = 0; }

    // The cargo: what the hero carries, gold of every kind as gold.
    static const Amounts* CargoItemList(); // none without a save record
    static int64_t CurCargo() { return _curCargo; }
    static int64_t MaxCargo();
    static void SetMaxCargo(int64_t maxCargo);
    static float CargoFillRate();
    static bool IsCargoApplyHold() { return _isCargoApplyHold; }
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

    static void SaveAccumulateCurrency(E_StackableItemType type, int64_t changeValue);
    static void SendGemTracker(int64_t amount);

    static inline Event<> OnChangeCurrency; // anything below
    static inline Event<int64_t> OnChangeGold, OnChangeGem, OnChangeCrystal;
    static inline Event<E_StackableItemType, int64_t> OnChangeStackableItem; // money too
    static inline Event<int32_t> OnChangeLevel;
    static inline Event<int64_t> OnChangeExp_Acc, OnChangeExp;
    static inline Event<int64_t, int32_t> OnChangeExp_WithLevel_Acc, OnChangeExp_WithLevel;
    static inline Event<> OnChangeSmithyExpAcc, OnChangeSmithyLevel;
    static inline Event<> OnEnterPortal;
    static inline Event<int64_t> OnChangeMaxCargo;
    static inline Event<float> OnChangeCargoFillRate;
    static inline Event<E_StackableItemType, int64_t> OnAddStackableItem_Cargo; // what came in
    static inline Event<const Amounts&> OnChangeStackableItem_Cargo;
    static inline Event<> OnEat_DuringCargoMaxed; // something was touched that did not fit

    // For the developer's console
    static void CheatGetMoney();
    static void CheatResetMoney();
    static void CheatLevelUp();
    static void CheatSetExpAcc(int64_t expAcc) { SetExp_Acc(expAcc); }
    static void CheatSetLevel(int32_t level) { ForceSetLevel_AndFillExpAcc(level); }
    static void CheatResetLevel();
    static void CheatGainSmithyExp();
    static void CheatSetSmithyLevel(int32_t level) { ForceSetSmithyLevel_AndFillExpAcc(level); }
    static void CheatSetSmithyExpAcc(int32_t expAcc) { SetSmithyExpAcc(expAcc); }
    static void CheatResetSmithyData();

private:
    static constexpr float _C_COMBO_RESET_DURATION = 1.0f;
    static constexpr int32_t comboPitchRotationCount = 5;
    static constexpr float C_CARGOBAR_POS_Y = -1.7f;

    static void SetLevel(int32_t level);
    static Routine Co_PayIn(std::shared_ptr<SaveData_UserCurrency> purse, Amounts cargo, float waitSec);

    static inline std::shared_ptr<SaveData_UserCurrency> _data;
    static inline int32_t _combo = 0;
    static inline double _comboTime = 0; // of the last sound
    static inline int64_t _curCargo = 0;
    static inline bool _isCargoApplyHold = false;
};

} // namespace Vantrel
