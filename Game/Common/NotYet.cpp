#include "Game/SaveData/SaveDataManager.h"
#include "Game/Weapon/WeaponStatus.h"

// Stand in until the saves are there.
namespace Vantrel {
__attribute__((weak)) std::shared_ptr<SaveDataBase> SaveDataManager::Find(std::string_view) { return nullptr; }
__attribute__((weak)) void SaveDataBase::ReserveSave(int32_t, std::function<void()>) {}
__attribute__((weak)) int64_t WeaponStatus::CalculateDPS(int32_t, E_Rarity, float, int64_t) { return 0; }
} // namespace Vantrel
