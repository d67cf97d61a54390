#include "Game/Weapon/WeaponManager.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Game/Common/ViewManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Weapon.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Weapon/WeaponDetailView.h"
#include <algorithm>

namespace Vantrel {

bool WeaponManager::Init() {
    if (_isInit) return true;
    _byWeaponId.Clear();
    _byDps.clear();
    _saveData = SaveDataManager::GetData<SaveData_Weapon>();
    if (!_saveData) {
        Log::Error("[WeaponInfo - OnInit] ManagedData is null !");
        return false;
    }
    for (auto& [uniqueId, weapon] : _saveData->OwnList) _byWeaponId[weapon->WeaponId].push_back(weapon);
    [[maybe_unused]] static const bool isReleasedAtShutdown = (AtShutdown(Release), true);
    UpdateDPSSortList();
    _isInit = true;
    OnFinishInit();
    return true;
}

void WeaponManager::Release() {
    _saveData = nullptr;
    _byWeaponId.Clear();
    _byDps.clear();
    OnAcquireWeapon.Clear();
    OnEquipSubWeapon.Clear();
    _isInit = false;
}

void WeaponManager::ReserveSave() {
    if (_saveData) _saveData->ReserveSave();
}
void WeaponManager::ReserveLoosySave() {
    if (_saveData) _saveData->ReserveLoosySave();
}

const OrderedMap<int32_t, OwnedWeapon>& WeaponManager::OwnList() {
    static const OrderedMap<int32_t, OwnedWeapon> none;
    return _saveData ? _saveData->OwnList : none;
}
OwnedWeapon WeaponManager::GetWeaponStatus(int32_t uniqueId) { return OwnList().Get(uniqueId); }
const WeaponData* WeaponManager::GetWeaponData(int32_t uniqueId) {
    auto weapon = GetWeaponStatus(uniqueId);
    return weapon ? DataBase::Get<WeaponData>(weapon->WeaponId) : nullptr;
}

void WeaponManager::UpdateDPSSortList() {
    struct Ranked {
        int64_t dps;
        OwnedWeapon weapon;
    };
    std::vector<Ranked> ranked;
    for (auto& [uniqueId, weapon] : OwnList()) ranked.push_back({weapon->DPS(), weapon});
    std::ranges::sort(ranked, [](const Ranked& a, const Ranked& b) {
        return std::tuple(b.dps, b.weapon->Rarity, a.weapon->WeaponId, a.weapon->UniqueId) <
               std::tuple(a.dps, a.weapon->Rarity, b.weapon->WeaponId, b.weapon->UniqueId);
    });
    _byDps.clear();
    for (Ranked& entry : ranked) _byDps.push_back(std::move(entry.weapon));
    bool isRecommended = IsRecommend_EquipOptimized();
    for (size_t i = 0; i < _byDps.size(); ++i) _byDps[i]->IsRecommend = isRecommended && int32_t(i) < UnlockedSlotCount();
}

bool WeaponManager::HasNewWeapon() {
    return std::ranges::any_of(_byDps, [](auto& weapon) { return weapon->IsNew; });
}
void WeaponManager::HideAllRedDot() {
    if (HasNewWeapon()) ReserveSave();
    for (auto& weapon : _byDps) weapon->IsNew = false;
}

bool WeaponManager::CheckFirstAcquiredWeapon_AndRegist(int32_t weaponId) {
    if (!_saveData || std::ranges::count(_saveData->FirstAquiredWeapons, weaponId)) return false;
    _saveData->FirstAquiredWeapons.push_back(weaponId);
    ReserveSave();
    return true;
}

void WeaponManager::LockWeapon(int32_t uniqueId, bool isLock) {
    auto weapon = GetWeaponStatus(uniqueId);
    if (!weapon) {
        Log::Error("잠글 무기가 없습니다!");
        return;
    }
    weapon->IsLock = isLock;
    ReserveSave();
}

void WeaponManager::ShowDetailView(int32_t uniqueId, std::function<void()> onClose) {
    auto weapon = GetWeaponStatus(uniqueId);
    if (!weapon) return;
    if (std::exchange(weapon->IsNew, false)) ReserveSave();
    ViewManager::ShowView<WeaponDetailView>(std::move(onClose), {weapon, IsMainWeapon(uniqueId), IsEquipped(uniqueId)});
}

const OrderedMap<E_Rarity, int32_t>& WeaponManager::GachaCount_PerRarity() {
    static const OrderedMap<E_Rarity, int32_t> none;
    return _saveData ? _saveData->GachaCount_PerRarity : none;
}

// ---- What they add to the hero

static void AddBonus(E_BonusOption option, EStatContentType source, float amount, std::vector<StatModification>& modifications) {
    if (EStat stat = GetBonusStatType(option); stat != EStat::None) modifications.push_back({stat, source, RoundToLong(amount * 1000.f)});
}

void WeaponManager::RegistWeaponBonusOption(const WeaponStatus& weapon, std::vector<StatModification>& modifications) {
    for (const BonusOption& option : weapon.BonusOptions)
        AddBonus(option.BonusOptionType, EStatContentType::WeaponOption, option.Value, modifications);
}

// One bonus for every rarity whose last level the weapon has reached: a merged weapon keeps those of the lower ones.
void WeaponManager::RegistWeaponLevelBonus(const WeaponStatus& weapon, std::vector<StatModification>& modifications) {
    auto* row = DataBase::Get<WeaponData>(weapon.WeaponId);
    auto* group = row ? WeaponLevelUpBonusGroup::GetGroupList(row->LevelUpBonusGroup) : nullptr;
    if (!group) return;
    for (auto* bonus : *group) {
        auto* balancing = BalancingData_Rarity::Get(bonus->Rarity_Enum);
        if (balancing && weapon.Level >= balancing->MaxLevel)
            AddBonus(bonus->OptionType_Enum, EStatContentType::WeaponLevelBonus, bonus->Amount, modifications);
    }
}

std::vector<StatModification> WeaponManager::GetStatModifications() {
    std::vector<StatModification> modifications;
    for (int32_t slot = 0; slot < WEAPON_SLOT_COUNT_MAX; ++slot)
        if (auto weapon = GetWeaponStatusAtSlotIndex(slot)) {
            RegistWeaponBonusOption(*weapon, modifications);
            RegistWeaponLevelBonus(*weapon, modifications);
        }
    return modifications;
}

// ---- How the hero holds them

int32_t WeaponManager::GetIdleAnimHash_ByWeaponCategory(E_WeaponCategory category) {
    if (IsDefined(category)) return Animator::Hash("Idle_" + ToText(category));
    Log::Error(Format("[WeaponInfo.GetIdleAnimHash_ByWeaponCategory] 정의되지 않은 카테고리 입니다! : {0}", category));
    return -1;
}
int32_t WeaponManager::GetIdleAnimHash_ByEquipingWeapon() {
    auto* row = GetEquipingMainWeaponData();
    return GetIdleAnimHash_ByWeaponCategory(row ? row->Category_Enum : E_WeaponCategory::None);
}
int32_t WeaponManager::GetMoveOverrideAnimHash_ByWeaponCategory(E_WeaponCategory category) {
    return Animator::Hash(category == E_WeaponCategory::Gun ? "Move_Gun" : "Move");
}

} // namespace Vantrel
