/*
 * Keeps the player's weapons and the lists that are made from them. The save record holds them by
 * unique id; the lists by kind and by strength last for the run and share the same weapon objects,
 * so a change to a weapon is seen through each list. ListAll builds both from the record.
 * Acquiring and deleting keep the groups by kind up to date at once, but sort by strength only
 * when asked, so whoever turns that off for many weapons has to call UpdateDPSSortList at the end.
 */
#include "Game/Weapon/Arsenal.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Random.h"
#include "Engine/Text/Format.h"
#include "Game/Common/ViewManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/SaveData/SaveData_Weapon.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Weapon/WeaponDetailView.h"
#include "Game/Weapon/WeaponDraws.h"
#include "Game/Weapon/WeaponSlots.h"
#include <algorithm>

namespace Vantrel {

struct ArsenalRun {
    OrderedMap<int32_t, std::vector<OwnedWeapon>> byWeaponId;
    std::vector<OwnedWeapon> byDps;
};
static PerRun<ArsenalRun> run;

const OrderedMap<int32_t, OwnedWeapon>& Arsenal::OwnList() {
    // Lives on after the call, so that a reference can be returned even when there is no record.
    static const OrderedMap<int32_t, OwnedWeapon> none;
    return Record() ? Record()->OwnList : none;
}
const OrderedMap<int32_t, std::vector<OwnedWeapon>>& Arsenal::OwnList_WeaponID() { return run->byWeaponId; }
const std::vector<OwnedWeapon>& Arsenal::OwnList_DPSSort() { return run->byDps; }
OwnedWeapon Arsenal::GetWeaponStatus(int32_t uniqueId) { return OwnList().Get(uniqueId); }
const WeaponData* Arsenal::GetWeaponData(int32_t uniqueId) {
    auto weapon = GetWeaponStatus(uniqueId);
    return weapon ? DataBase::Get<WeaponData>(weapon->WeaponId) : nullptr;
}

void Arsenal::ListAll() {
    // Both lists start empty, or a second call would put each weapon into its group twice.
    run.Reset();
    for (auto& [uniqueId, weapon] : OwnList()) run->byWeaponId[weapon->WeaponId].push_back(weapon);
    UpdateDPSSortList();
}
void Arsenal::UpdateDPSSortList() {
    // Holds the DPS worked out once for each weapon, so that the sort need not do it at every
    // comparison.
    struct Ranked {
        int64_t dps;
        OwnedWeapon weapon;
    };
    std::vector<Ranked> ranked;
    for (auto& [uniqueId, weapon] : OwnList()) ranked.push_back({weapon->DPS(), weapon});
    std::ranges::sort(ranked, [](const Ranked& a, const Ranked& b) {
        // DPS and rarity have their sides swapped, so the higher comes first; the ids are not
        // swapped, so the lower comes first. At equal DPS and rarity, weapon id 3 stands before 7.
        // The unique id settles the last ties, which keeps the order the same from one sort to the
        // next.
        return std::tuple(b.dps, b.weapon->Rarity, a.weapon->WeaponId, a.weapon->UniqueId) <
               std::tuple(a.dps, a.weapon->Rarity, b.weapon->WeaponId, b.weapon->UniqueId);
    });
    run->byDps.clear();
    for (Ranked& entry : ranked) run->byDps.push_back(std::move(entry.weapon));
    bool isRecommended = WeaponSlots::IsRecommend_EquipOptimized();
    // Marks as many of the strongest as there are open slots: with 3 slots, places 0 to 2. The
    // others are set to false, which clears marks from an earlier order.
    for (size_t i = 0; i < run->byDps.size(); ++i)
        run->byDps[i]->IsRecommend = isRecommended && int32_t(i) < WeaponSlots::UnlockedSlotCount();
}

bool Arsenal::HasNewWeapon() {
    return std::ranges::any_of(run->byDps, [](auto& weapon) { return weapon->IsNew; });
}
void Arsenal::HideAllRedDot() {
    // Asked before the marks are cleared; afterwards the answer would be no and nothing would be
    // saved.
    if (HasNewWeapon()) ReserveSave();
    for (auto& weapon : run->byDps) weapon->IsNew = false;
}

bool Arsenal::CheckFirstAcquiredWeapon_AndRegist(int32_t weaponId) {
    // TryDeleteWeapon leaves this list alone, so getting a kind again after deleting it is not a
    // first time.
    if (!Record() || std::ranges::count(Record()->FirstAquiredWeapons, weaponId)) return false;
    Record()->FirstAquiredWeapons.push_back(weaponId);
    ReserveSave();
    return true;
}

void Arsenal::LockWeapon(int32_t uniqueId, bool isLock) {
    auto weapon = GetWeaponStatus(uniqueId);
    if (!weapon) {
        Log::Error("잠글 무기가 없습니다!");
        return;
    }
    weapon->IsLock = isLock;
    ReserveSave();
}

void Arsenal::ShowDetailView(int32_t uniqueId, std::function<void()> onClose) {
    auto weapon = GetWeaponStatus(uniqueId);
    if (!weapon) return;
    // Reads the old mark and clears it in one step, so a save is asked for only when the weapon
    // was new.
    if (std::exchange(weapon->IsNew, false)) ReserveSave();
    ViewManager::ShowView<WeaponDetailView>(std::move(onClose),
                                            {weapon, WeaponSlots::IsMainWeapon(uniqueId), WeaponSlots::IsEquipped(uniqueId)});
}

// ---- Coming and going

int32_t Arsenal::AcquireWeapon(int32_t weaponID, const NewWeapon& has) {
    auto* row = WeaponData::Get(weaponID);
    if (!row || !Record()) return 0;
    auto weapon = std::make_shared<WeaponStatus>();
    if (has.isRandomDPS)
        weapon->AddRate = WeaponRandomDPSRange::GetRandomDPS_AddRate(row->Rarity_Enum, WeaponDraws::GetGachaCount(row->Rarity_Enum));
    if (has.isBonusOptions) {
        auto* balancing = DataBase::Get<BalancingData_Rarity>(row->Rarity);
        // The weapon has no unique id yet and stands in no list, so giving up here leaves nothing
        // behind.
        if (!balancing) {
            Log::Error(Format("무기 획득 실패! BalancingData_Rarity의 id({0}) 레어리티가 없습니다!", row->Rarity));
            return 0;
        }
        weapon->BonusOptions = GetBonusOptions(balancing->BonusOptionCount);
    }
    weapon->UniqueId = Record()->GetUniqueId();
    weapon->WeaponId = weaponID;
    weapon->Rarity = row->Rarity_Enum;
    weapon->FixedDPSAdd = has.fixedDPSAdd;
    weapon->IsNew = true;
    Log::Info("무기 획득! : uniqueId={0} weapoId={1}", weapon->UniqueId, weaponID);
    Record()->OwnList[weapon->UniqueId] = weapon;
    run->byWeaponId[weaponID].push_back(weapon);
    // Listeners hear of the weapon before the sorting: OwnList and the groups by kind have it
    // already, OwnList_DPSSort does not.
    OnAcquireWeapon(weapon);
    // Counted twice on purpose of the two keys: once under 0 and once under the number of its
    // rarity.
    GlobalEventManager::AddEventCount(E_GlobalEventType::Weapon_Get, 1, 0);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Weapon_Get, 1, row->Rarity);
    if (has.isSortDPSList) UpdateDPSSortList();
    ReserveSave();
    return weapon->UniqueId;
}

std::vector<BonusOption> Arsenal::GetBonusOptions(int32_t count) {
    // The options still to be drawn. Each one drawn is erased, so none comes twice, and when they
    // run out the result is shorter than asked: a count of 5 with 3 options gives 3.
    std::vector<const WeaponBonusOptionData*> left;
    for (auto& member : InfoOfEnum<E_BonusOption>().members)
        if (auto* range = WeaponBonusOptionData::Get(E_BonusOption(member.number))) left.push_back(range);
    std::vector<BonusOption> options;
    while (int32_t(options.size()) < count && !left.empty()) {
        auto range = left.begin() + Random::Range(0, int(left.size()));
        // The drawn number is in hundredths: 25 becomes 0.25.
        options.push_back({(*range)->BonusOptionType(), Random::Range((*range)->MinValue, (*range)->MaxValue) / 100.f});
        left.erase(range);
    }
    return options;
}

bool Arsenal::TryDeleteWeapon(int32_t uniqueId, bool isSortDPSList) {
    // This copy of the shared pointer keeps the weapon alive after the record and the group let go
    // of it, for the listeners below.
    auto weapon = GetWeaponStatus(uniqueId);
    if (!weapon) return false;
    WeaponSlots::UnequipSubWeapon(uniqueId);
    Record()->OwnList.Remove(uniqueId);
    auto& group = run->byWeaponId[weapon->WeaponId];
    std::erase(group, weapon);
    // An empty group goes too, so that a kind without weapons does not stay in the list. The
    // reference to the group is dead after this.
    if (group.empty()) run->byWeaponId.Remove(weapon->WeaponId);
    OnDeleteWeapon(weapon);
    // Without the sorting, the deleted weapon stays in OwnList_DPSSort until the next
    // UpdateDPSSortList.
    if (isSortDPSList) UpdateDPSSortList();
    ReserveSave();
    return true;
}

} // namespace Vantrel
