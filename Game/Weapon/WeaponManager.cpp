/*
 * Takes the weapon record, lists the weapons and then raises the finish event, once per run;
 * without a record it fails.
 */
#include "Game/Weapon/WeaponManager.h"
#include "Engine/Core/Log.h"
#include "Game/SaveData/SaveData_Weapon.h"

namespace Vantrel {

bool WeaponManager::Init() {
    if (IsInit()) return true;
    if (!TakeRecord()) {
        Log::Error("[WeaponInfo - OnInit] ManagedData is null !");
        return false;
    }
    ListAll();
    OnFinishInit();
    return true;
}
void WeaponManager::Release() { LeaveRecord(); }

} // namespace Vantrel
