#include "Engine/Core/Log.h"
#include "Engine/Math/Random.h"
#include "Engine/Text/Format.h"
#include "Game/Gacha/GachaManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/SaveData/SaveData_Weapon.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/GachaData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Weapon/WeaponManager.h"
#include <algorithm>

namespace Vantrel {

int32_t WeaponManager::AcquireWeapon(int32_t weaponID, const NewWeapon& has) {
    auto* row = WeaponData::Get(weaponID);
    if (!row || !_saveData) return 0;
    auto weapon = std::make_shared<WeaponStatus>();
    if (has.isRandomDPS) weapon->AddRate = WeaponRandomDPSRange::GetRandomDPS_AddRate(row->Rarity_Enum, GetGachaCount(row->Rarity_Enum));
    if (has.isBonusOptions) {
        auto* balancing = DataBase::Get<BalancingData_Rarity>(row->Rarity);
        if (!balancing) {
            Log::Error(Format("무기 획득 실패! BalancingData_Rarity의 id({0}) 레어리티가 없습니다!", row->Rarity));
            return 0;
        }
        weapon->BonusOptions = GetBonusOptions(balancing->BonusOptionCount);
    }
    weapon->UniqueId = _saveData->GetUniqueId();
    weapon->WeaponId = weaponID;
    weapon->Rarity = row->Rarity_Enum;
    weapon->FixedDPSAdd = has.fixedDPSAdd;
    weapon->IsNew = true;
    Log::Info("무기 획득! : uniqueId={0} weapoId={1}", weapon->UniqueId, weaponID);
    _saveData->OwnList[weapon->UniqueId] = weapon;
    _byWeaponId[weaponID].push_back(weapon);
    OnAcquireWeapon(weapon);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Weapon_Get, 1, 0);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Weapon_Get, 1, row->Rarity);
    if (has.isSortDPSList) UpdateDPSSortList();
    ReserveSave();
    return weapon->UniqueId;
}

std::vector<BonusOption> WeaponManager::GetBonusOptions(int32_t count) {
    std::vector<const WeaponBonusOptionData*> left;
    for (auto& member : InfoOfEnum<E_BonusOption>().members)
        if (auto* range = WeaponBonusOptionData::Get(E_BonusOption(member.number))) left.push_back(range);
    std::vector<BonusOption> options;
    while (int32_t(options.size()) < count && !left.empty()) {
        auto range = left.begin() + Random::Range(0, int(left.size()));
        options.push_back({(*range)->BonusOptionType(), Random::Range((*range)->MinValue, (*range)->MaxValue) / 100.f});
        left.erase(range);
    }
    return options;
}

bool WeaponManager::TryDeleteWeapon(int32_t uniqueId, bool isSortDPSList) {
    auto weapon = GetWeaponStatus(uniqueId);
    if (!weapon) return false;
    UnequipSlot(GetEquipSlotIndex(uniqueId), true);
    _saveData->OwnList.Remove(uniqueId);
    auto& group = _byWeaponId[weapon->WeaponId];
    std::erase(group, weapon);
    if (group.empty()) _byWeaponId.Remove(weapon->WeaponId);
    OnDeleteWeapon(weapon);
    if (isSortDPSList) UpdateDPSSortList();
    ReserveSave();
    return true;
}

// ---- Draws

// The card's weapon becomes the player's.
ItemFormFillInfo WeaponManager::TakeDrawn(ItemFormFillInfo card) {
    if (card.Type == E_ItemType::Weapon) {
        card.UniqueId = AcquireWeapon(card.ItemId, {card.IsRandomDPS, card.IsBonusOption, card.FixedDPSAdd});
        if (!card.UniqueId) Log::Error(Format("무기 생성 실패(uniqueId{0})무기는 1레벨 고정", card.UniqueId));
    }
    return card;
}

ItemFormFillInfo WeaponManager::AcquireRandomWeapon_Smithy(int32_t rateGroupId) {
    return AcquireRandomWeaponByRate_Smithy(GachaRateData::GetRandomRarity(rateGroupId));
}
ItemFormFillInfo WeaponManager::AcquireRandomWeaponByRate_Smithy(E_Rarity rarity) {
    ItemFormFillInfo card = TakeDrawn(GachaManager::GetRandomWeaponInfo_Smithy(rarity));
    if (_saveData && card.UniqueId) {
        ++_saveData->GachaCount_PerRarity[card.Rarity];
        ReserveSave();
    }
    return card;
}
ItemFormFillInfo WeaponManager::AcquireRandomWeapon_InApp(int32_t rateGroupId, bool isEnableForce) {
    return AcquireRandomWeaponByRate_InApp(GachaRateData::GetRandomRarity(rateGroupId), isEnableForce);
}
ItemFormFillInfo WeaponManager::AcquireRandomWeaponByRate_InApp(E_Rarity rarity, bool isEnableForce) {
    return TakeDrawn(GachaManager::GetRandomWeaponInfo_InApp(rarity, isEnableForce));
}

int32_t WeaponManager::CheatRandomWeaponId(E_Rarity rarity) {
    return rarity == E_Rarity::NONE ? 0 : GachaManager::CheatGetRandomWeapon(rarity).ItemId;
}

} // namespace Vantrel
