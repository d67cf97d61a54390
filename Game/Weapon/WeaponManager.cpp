#include "Game/Weapon/WeaponManager.h"
#include "Engine/Core/Log.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/SaveData/SaveData_Weapon.h"

namespace Vantrel {

bool WeaponManager::Init() {
    if (IsInit()) return true;
    if (!TakeRecord()) {
        Log::Error("[WeaponInfo - OnInit] ManagedData is null !");
        return false;
    }
    ListAll();
    using enum E_GlobalEventType;
    if (GlobalEventManager::GetEventAccumulativeCount(UnlockWeaponSlot, 0) < UnlockedSlotCount())
        GlobalEventManager::SetEventCount(UnlockWeaponSlot, UnlockedSlotCount(), 0); // the first one is a gift
    OnFinishInit();
    return true;
}
void WeaponManager::Release() { LeaveRecord(); }

} // namespace Vantrel
