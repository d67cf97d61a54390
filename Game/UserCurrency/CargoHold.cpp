/*
 * Keeps the cargo's amounts in the save record and their total in a sum for the run, so checks for
 * room need no loop over the goods. Adding and removing move the sum first and then set the
 * amount, because that step announces the fill rate, which is worked out from the sum. On the way
 * home the goods are booked as under way, the cargo is emptied at once, and a coroutine pays them
 * into the purse after a wait.
 */
#include "Game/UserCurrency/CargoHold.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Framework/Core/App.h"
#include "Game/Battle/Player.h"
#include "Game/Common/SoundManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/SaveData/SaveData_UserCurrency.h"
#include "Game/Types/Gain.h"
#include "Game/UI/UIGroupManager.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

static constexpr float C_CARGOBAR_POS_Y = -1.7f; // below the lobby's layer

// State of the run that is not in the save record. The sum has to match the total of the record's
// cargo; ReCalculateCurCargoAmount rebuilds it from there.
struct CargoRun {
    int64_t sum = 0;
    bool isHeld = false;
};
static PerRun<CargoRun> run;

const Purse::Amounts* CargoHold::CargoItemList() { return Record() ? &Record()->StackableItemsCargo : nullptr; }

int64_t CargoHold::CurCargo() { return run->sum; }
int64_t CargoHold::MaxCargo() { return Record() ? Record()->MaxCargo : 0; }
void CargoHold::SetMaxCargo(int64_t maxCargo) {
    if (!Record() || maxCargo == Record()->MaxCargo) return;
    Record()->MaxCargo = maxCargo;
    ReserveSave();
    OnChangeMaxCargo(maxCargo);
}
// A maximum of 0 gives a rate of 0 instead of a division by zero. The rate has no upper limit: 150
// of 100 gives 1.5.
float CargoHold::CargoFillRate() { return MaxCargo() == 0 ? 0 : float(CurCargo()) / float(MaxCargo()); }
bool CargoHold::CheckCargoMaxed() { return CurCargo() >= MaxCargo(); }
// Filling up exactly still fits: at 90 of 100, 10 fits and 11 doesn't. The saturated sum keeps a
// huge amount from wrapping round to a small one that would seem to fit.
bool CargoHold::CheckCargoEnough(int64_t addAmount) { return MaxCargo() >= AddSaturated(CurCargo(), addAmount); }

bool CargoHold::IsCargoApplyHold() { return run->isHeld; }
void CargoHold::SetIsCargoApplyHold(bool isHeld) {
    // Recalculates only on the change from held to free, to catch up on what was passed over
    // meanwhile. The flag is already false by then, which ReCalculateMaxCargo needs to do its
    // work.
    if (std::exchange(run->isHeld, isHeld) && !isHeld) ReCalculateMaxCargo();
}
void CargoHold::ReCalculateMaxCargo() {
    if (!run->isHeld && Player::IsInit()) SetMaxCargo(Player::Instance()->GetMaxCargo());
}
void CargoHold::ReCalculateCurCargoAmount() {
    run->sum = 0;
    if (!Record()) return;
    for (auto& [type, amount] : Record()->StackableItemsCargo) run->sum = AddSaturated(run->sum, amount);
}

int64_t CargoHold::GetStackableItemAmount_Cargo(E_StackableItemType type) { return Record() ? Record()->StackableItemsCargo.Get(type) : 0; }
void CargoHold::SetStackableItem_Cargo(E_StackableItemType type, int64_t amount) {
    // Negative amounts count as 0, and 0 removes the entry, so no kind set here stays listed
    // without an amount. An unchanged amount causes neither a save nor an event.
    amount = std::max<int64_t>(amount, 0);
    if (!Record() || amount == GetStackableItemAmount_Cargo(type)) return;
    if (amount > 0)
        Record()->StackableItemsCargo[type] = amount;
    else
        Record()->StackableItemsCargo.Remove(type);
    ReserveSave();
    OnChangeStackableItem_Cargo(Record()->StackableItemsCargo);
    OnChangeCargoFillRate(CargoFillRate());
}
void CargoHold::AddStackableItem_Cargo(E_StackableItemType type, int64_t addAmount) {
    if (!Record()) return;
    // Done before the amount is read, so every kind of gold adds to the same entry and is reported
    // under the same type.
    if (CurrencyHelper::ConvertToCurrencyType(type) == CurrencyType::Gold) type = E_StackableItemType::Stackable_Gold;
    run->sum = AddSaturated(run->sum, addAmount);
    SetStackableItem_Cargo(type, AddSaturated(GetStackableItemAmount_Cargo(type), addAmount));
    GlobalEventManager::AddEventCount(E_GlobalEventType::Collect, addAmount, 0);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Collect_SpecificObject, addAmount, int(type));
    OnAddStackableItem_Cargo(type, addAmount);
}
void CargoHold::RemoveStackableItem_Cargo(E_StackableItemType type, int64_t removeAmount) {
    // Takes no more than is there: removing 8 from 5 leaves 0 and lowers the sum by 5, not by 8.
    int64_t carried = GetStackableItemAmount_Cargo(type), left = std::max<int64_t>(0, carried - removeAmount);
    run->sum -= carried - left; // first: who hears of the change asks for the sum
    SetStackableItem_Cargo(type, left);
}
bool CargoHold::TryPayStackableItem_Cargo(E_StackableItemType type, int64_t payAmount) {
    if (payAmount < 0) {
        Log::Error(Format("[CargoInfo.TryPayStackableItem] 음수 값을 지불하려 합니다! {0}:{1}", type, payAmount));
        return false;
    }
    // All or nothing: with 5 carried, a price of 6 takes nothing and returns false.
    if (!Record() || GetStackableItemAmount_Cargo(type) < payAmount) return false;
    RemoveStackableItem_Cargo(type, payAmount);
    return true;
}

void CargoHold::ClearAllStackableItem_Cargo() {
    // Reset before the events below, as the fill rate they announce is worked out from it.
    run->sum = 0;
    if (!Record()) return;
    Record()->StackableItemsCargo.Clear();
    OnChangeStackableItem_Cargo(Record()->StackableItemsCargo);
    OnChangeCargoFillRate(CargoFillRate());
    ReserveSave();
}

bool CargoHold::IsUnderWay() { return Record() && Record()->CargoUnderWay.Count() > 0; }
void CargoHold::AddUnderWay(E_StackableItemType type, int64_t amount) {
    if (!Record()) return;
    int64_t& underWay = Record()->CargoUnderWay[type];
    underWay = AddSaturated(underWay, amount);
    // A negative amount takes goods off again. The entry goes once nothing is left, because
    // IsUnderWay counts entries, not amounts.
    if (underWay <= 0) Record()->CargoUnderWay.Remove(type);
    ReserveSave();
}
void CargoHold::ClearCargoToInventory(float waitSec) {
    if (Record() && !Record()->StackableItemsCargo.IsEmpty()) {
        // Booked before the cargo is emptied, so a save made in between doesn't miss the goods.
        for (auto& [type, amount] : Record()->StackableItemsCargo) AddUnderWay(type, amount);
        // The coroutine gets its own copy of the amounts, since the cargo is cleared right after
        // this, and a share in the record, which may be replaced during the wait.
        App::Coroutine(Co_PayIn(Record()->shared_from_this(), Record()->StackableItemsCargo, waitSec));
    }
    ClearAllStackableItem_Cargo();
}
Routine CargoHold::Co_PayIn(std::shared_ptr<SaveDataBase> record, Purse::Amounts cargo, float waitSec) {
    co_await Seconds(waitSec);
    // The shared pointer keeps the old record alive, so a new one can't have the same address and
    // pass for it.
    if (record.get() != Record()) co_return; // the next one found it in its cargo
    SoundManager::PlaySfx("UI_Purchase", 0.5f);
    auto* lobby = UIGroupManager::Instance().GetLayerTransform(UILayerType::RTF_LobbyMain);
    Gain gain{.isCollected = false};
    if (lobby) gain.from = lobby->GetObject()->Position() + Vector3(0, C_CARGOBAR_POS_Y);
    for (auto& [type, amount] : cargo) {
        // Kind by kind: whoever hears of one may save, and must find the others still under way.
        AddUnderWay(type, -amount);
        Purse::AddStackableItem(type, amount, gain);
    }
}

} // namespace Vantrel
