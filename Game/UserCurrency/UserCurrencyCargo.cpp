/*
 * Keeps the goods that the player carries, checks them against a limit and pays them into the
 * purse. The amounts by kind are in the save record, while _curCargo holds their sum beside it, so
 * adding, removing and clearing have to change both. ClearCargoToInventory notes the goods as
 * under way, empties the cargo and leaves the paying in to a routine that waits first. In that
 * time the record still knows of goods that are in neither cargo nor purse.
 */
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
#include "Game/UserCurrency/UserCurrencyManager.h"
#include <algorithm>

namespace Vantrel {

const UserCurrencyManager::Amounts* UserCurrencyManager::CargoItemList() { return _data ? &_data->StackableItemsCargo : nullptr; }

int64_t UserCurrencyManager::MaxCargo() { return _data ? _data->MaxCargo : 0; }
void UserCurrencyManager::SetMaxCargo(int64_t maxCargo) {
    // An unchanged limit ends here, so recalculating it often costs neither a save nor an event.
    if (!_data || maxCargo == _data->MaxCargo) return;
    _data->MaxCargo = maxCargo;
    ReserveSave();
    OnChangeMaxCargo(maxCargo);
}
// A limit of 0 gives 0 instead of a division by zero. The rate is not capped: 120 carried with a
// limit of 100 gives 1.2.
float UserCurrencyManager::CargoFillRate() { return MaxCargo() == 0 ? 0 : float(CurCargo()) / float(MaxCargo()); }
bool UserCurrencyManager::CheckCargoMaxed() { return CurCargo() >= MaxCargo(); }
// The sum stops at the greatest number instead of wrapping round to a negative one that would seem
// to fit. With 90 of 100 carried, 10 more is enough room and 11 is not.
bool UserCurrencyManager::CheckCargoEnough(int64_t addAmount) { return MaxCargo() >= AddSaturated(CurCargo(), addAmount); }

void UserCurrencyManager::SetIsCargoApplyHold(bool isHeld) {
    // Only the step from held to free recalculates. It makes up for the calls that
    // ReCalculateMaxCargo turned away meanwhile, so the flag has to be cleared before that call.
    bool isReleased = _isCargoApplyHold && !isHeld;
    _isCargoApplyHold = isHeld;
    if (isReleased) ReCalculateMaxCargo();
}
void UserCurrencyManager::ReCalculateMaxCargo() {
    if (_isCargoApplyHold) return;
    if (Player::IsInit()) SetMaxCargo(Player::Instance()->GetMaxCargo());
}
// Adds the sum up anew from the record. Init needs this after taking the record; without a record
// the sum is 0.
void UserCurrencyManager::ReCalculateCurCargoAmount() {
    _curCargo = 0;
    if (!_data) return;
    for (auto& [type, amount] : _data->StackableItemsCargo) _curCargo = AddSaturated(_curCargo, amount);
}

int64_t UserCurrencyManager::GetStackableItemAmount_Cargo(E_StackableItemType type) {
    return _data ? _data->StackableItemsCargo.Get(type) : 0;
}
// Does not touch _curCargo: callers change the sum before they come here, because the events below
// already report the fill rate. An amount below 0 counts as 0, and 0 takes the entry out instead
// of storing it. An equal amount causes no save and no event.
void UserCurrencyManager::SetStackableItem_Cargo(E_StackableItemType type, int64_t amount) {
    amount = std::max<int64_t>(amount, 0);
    if (!_data || amount == GetStackableItemAmount_Cargo(type)) return;
    if (amount > 0)
        _data->StackableItemsCargo[type] = amount;
    else
        _data->StackableItemsCargo.Remove(type);
    ReserveSave();
    OnChangeStackableItem_Cargo(_data->StackableItemsCargo);
    OnChangeCargoFillRate(CargoFillRate());
}
void UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType type, int64_t addAmount) {
    if (!_data) return;
    // Whatever counts as gold is kept under the one gold entry, and the events below name it as
    // gold too.
    if (CurrencyHelper::ConvertToCurrencyType(type) == CurrencyType::Gold) type = E_StackableItemType::Stackable_Gold;
    _curCargo = AddSaturated(_curCargo, addAmount);
    SetStackableItem_Cargo(type, AddSaturated(GetStackableItemAmount_Cargo(type), addAmount));
    GlobalEventManager::AddEventCount(E_GlobalEventType::Collect, addAmount, 0);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Collect_SpecificObject, addAmount, int(type));
    OnAddStackableItem_Cargo(type, addAmount);
}
void UserCurrencyManager::RemoveStackableItem_Cargo(E_StackableItemType type, int64_t removeAmount) {
    // No more is taken than is there. With 3 carried and 5 to remove, 0 is left and the sum falls
    // by 3, not by 5.
    int64_t carried = GetStackableItemAmount_Cargo(type), left = std::max<int64_t>(0, carried - removeAmount);
    _curCargo -= carried - left; // first: who hears of the change asks for the sum
    SetStackableItem_Cargo(type, left);
}
bool UserCurrencyManager::TryPayStackableItem_Cargo(E_StackableItemType type, int64_t payAmount) {
    // A negative price would pass the check below and add goods: 3 carried less -2 would leave 5.
    if (payAmount < 0) {
        Log::Error(Format("[CargoInfo.TryPayStackableItem] 음수 값을 지불하려 합니다! {0}:{1}", type, payAmount));
        return false;
    }
    // Paid in full or not at all: with 3 carried, a price of 5 is refused and the 3 stay.
    if (!_data || GetStackableItemAmount_Cargo(type) < payAmount) return false;
    RemoveStackableItem_Cargo(type, payAmount);
    return true;
}

void UserCurrencyManager::ClearAllStackableItem_Cargo() {
    _curCargo = 0;
    if (!_data) return;
    _data->StackableItemsCargo.Clear();
    OnChangeStackableItem_Cargo(_data->StackableItemsCargo);
    OnChangeCargoFillRate(CargoFillRate());
    ReserveSave();
}

void UserCurrencyManager::AddUnderWay(E_StackableItemType type, int64_t amount) {
    if (!_data) return;
    int64_t& underWay = _data->CargoUnderWay[type];
    underWay = AddSaturated(underWay, amount);
    // Paying in calls this with the negative amount, so 5 noted and then -5 comes to 0 and the
    // entry goes. The reference points into the map and must not be used after this.
    if (underWay <= 0) _data->CargoUnderWay.Remove(type);
    ReserveSave();
}
void UserCurrencyManager::ClearCargoToInventory(float waitSec) {
    if (_data && !_data->StackableItemsCargo.IsEmpty()) {
        for (auto& [type, amount] : _data->StackableItemsCargo) AddUnderWay(type, amount);
        // The routine gets its own copy of the goods, as the cargo is emptied right below. It also
        // gets the record of this moment, to tell after the wait whether that is still the one in
        // use.
        App::Coroutine(Co_PayIn(_data, _data->StackableItemsCargo, waitSec));
    }
    ClearAllStackableItem_Cargo();
}
Routine UserCurrencyManager::Co_PayIn(std::shared_ptr<SaveData_UserCurrency> purse, Amounts cargo, float waitSec) {
    co_await Seconds(waitSec);
    if (purse != _data) co_return; // the next one found it in its cargo
    SoundManager::PlaySfx("UI_Purchase", 0.5f);
    auto* lobby = UIGroupManager::Instance().GetLayerTransform(UILayerType::RTF_LobbyMain);
    Gain gain{.isCollected = false};
    if (lobby) gain.from = lobby->GetObject()->Position() + Vector3(0, C_CARGOBAR_POS_Y);
    for (auto& [type, amount] : cargo) {
        // Kind by kind: whoever hears of one may save, and must find the others still under way.
        AddUnderWay(type, -amount);
        AddStackableItem(type, amount, gain);
    }
}

} // namespace Vantrel
