#pragma once
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/SaveDataBase.h"
#include "Game/SaveData/WeaponStatus.h"

namespace Vantrel {

// All owned weapons, and which of them are equipped.
class SaveData_Weapon : public SaveDataBase {
public:
    static constexpr int32_t MAX_EQUIP_WEAPON_COUNT = 6;

    int32_t LastInsertIndex = 0; // the last unique id given out
    int32_t UnlockedSlotCount = 1;
    int32_t NextAcquireIndex = 0;
    OrderedMap<int32_t, int32_t> Equip_List;                    // slot to unique id; slot 0 is the hero's hand
    OrderedMap<int32_t, std::shared_ptr<WeaponStatus>> OwnList; // by unique id
    OrderedMap<E_Rarity, int32_t> GachaCount_PerRarity;
    std::vector<int32_t> FirstAquiredWeapons; // weapon ids, in the order in which they first came

    int32_t GetUniqueId() { return ++LastInsertIndex; } // the caller reserves the save

    std::string Filename() const override { return "save_weap"; }
    void OnSave(SaveNode& node) override;
    void OnLoad(SaveNode* node) override;

protected:
    void Members(SaveNode& node) override;

private:
    void ValidateMainWeapon(int32_t uniqueId);
    void ValidateData();
    void ValidateOwnList();
    void ValidateEquipList();

    // What the tables and limits of this start don't know is out of play, and saved as it came: the next one may know it again.
    struct Aside {
        std::vector<std::pair<int32_t, std::shared_ptr<WeaponStatus>>> weapons; // by unique id
        std::vector<std::pair<int32_t, int32_t>> worn;                          // slot and unique id
        int32_t slots = 0;                                                      // unlocked ones above the highest
    };
    Aside _aside;
};

} // namespace Vantrel
