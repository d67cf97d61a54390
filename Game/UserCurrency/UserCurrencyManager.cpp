/*
 * Takes the save record, unless that is already done, and then adds up the cargo, which needs the
 * record first.
 */
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Engine/Core/Log.h"
#include "Game/SaveData/SaveData_UserCurrency.h"

namespace Vantrel {

bool UserCurrencyManager::Init() {
    if (IsInit()) return true;
    if (!TakeRecord()) Log::Error("[UserCurrencyManager - Init] ManagedData is null !");
    ReCalculateCurCargoAmount();
    return IsInit();
}
void UserCurrencyManager::Release() { LeaveRecord(); }

} // namespace Vantrel
