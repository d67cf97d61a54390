/*
 * Keeps which costumes are owned and which one is worn, both in the save record. Init takes the
 * record and gives a new player his first costume; the getters answer with a default while there
 * is no record. PurchaseCostume pays, then goes through AcquireCostume and EquipCostume, and the
 * events tell listeners such as the costume screen.
 */
#include "Game/Costume/CostumeManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Game/SaveData/SaveData_Costume.h"
#include "Game/Statics/CostumeData.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

bool CostumeManager::Init() {
    if (IsInit()) return true;
    if (!TakeRecord()) {
        Log::Error("[CostumeManager - OnInit] ManagedData is null !");
        return false;
    }
    // An empty list marks a new player; a record with entries keeps its worn costume.
    if (Record()->OwnList.IsEmpty()) {
        Record()->OwnList[FIRST_COSTUME_ID] = {FIRST_COSTUME_ID};
        Record()->EquipID = FIRST_COSTUME_ID;
    }
    return true;
}
void CostumeManager::Release() { LeaveRecord(); }

int32_t CostumeManager::EquipingCostumeID() { // a damaged file or a shorter table may not know the one that he wears
    int32_t worn = Record() ? Record()->EquipID : FIRST_COSTUME_ID;
    // The fallback is worked out anew on each call and not written back, so the id in the record
    // stays as it was.
    return DataBase::Get<CostumeData>(worn) ? worn : FIRST_COSTUME_ID;
}
const OrderedMap<int32_t, CostumeStatus>* CostumeManager::OwnList() { return Record() ? &Record()->OwnList : nullptr; }
bool CostumeManager::IsCostumePurchased(int32_t costumeID) { return Record() && Record()->OwnList.Contains(costumeID); }
const CostumeData* CostumeManager::GetEquippingCostumeData() { return CostumeData::Get(EquipingCostumeID()); }
const CostumeStatus* CostumeManager::GetEquippingCostumeStatus() {
    return Record() ? Record()->OwnList.Find(EquipingCostumeID()) : nullptr;
}

// Ownership is the caller's part: the card asks IsCostumePurchased first, and PurchaseCostume
// acquires before it calls this.
void CostumeManager::EquipCostume(int32_t costumeID) {
    if (!Record() || costumeID == EquipingCostumeID()) return;
    if (!DataBase::Get<CostumeData>(costumeID))
        return Log::Error(Format("[CostumeManager.EquipCostume] 코스츔 데이터를 찾을 수 없습니다 : {0}", costumeID));
    int32_t last = EquipingCostumeID();
    // Stored before the event, since listeners ask EquipingCostumeID while they redraw; the old id
    // has to be read before that.
    Record()->EquipID = costumeID;
    OnChangeCostume(costumeID, last);
    ReserveSave();
}

bool CostumeManager::PurchaseCostume(int32_t costumeID) {
    if (IsCostumePurchased(costumeID)) {
        Log::Error(Format("[CostumeManager.PurchaseCostume] Costume을 이미 구매했는데 또 구매하려 합니다. : costumeID={0}", costumeID));
        return false;
    }
    auto* costume = DataBase::Get<CostumeData>(costumeID);
    if (!costume) {
        Log::Error(Format("[CostumeManager.PurchaseCostume] CostumeData 를 찾을 수 없습니다 : costumeID={0}", costumeID));
        return false;
    }
    // Paying comes after the other checks, so a costume that is owned already or missing from the
    // table costs nothing.
    if (!Record() || !Purse::TryPayStackableItem(costume->Cost_Type_Enum, costume->Cost_Amount)) return false;
    // Owned first, then worn: EquipCostume raises OnChangeCostume, and a card redrawn then would
    // otherwise still show its price.
    AcquireCostume(costumeID);
    EquipCostume(costumeID);
    OnPurchaseCostume(costumeID);
    ReserveSave();
    return true;
}

void CostumeManager::AcquireCostume(int32_t costumeID) {
    if (!Record() || IsCostumePurchased(costumeID)) return;
    if (!DataBase::Get<CostumeData>(costumeID))
        return Log::Error(Format("데이터에 없는 코스츔을 사려고 합니다! : CostumeID={0}", costumeID));
    Record()->OwnList[costumeID] = {costumeID};
    ReserveSave();
}

std::vector<StatModification> CostumeManager::GetStatModifications() {
    auto* costume = GetEquippingCostumeData();
    EStat stat = costume ? GetBonusStatType(costume->OptionType_Enum) : EStat::None;
    if (stat == EStat::None) return {};
    // Rates are passed on as whole thousandths, cut off and not rounded: 0.25 becomes 250. Only
    // the worn costume counts, however many are owned.
    return {{stat, EStatContentType::Costume, TruncToLong(costume->OptionValue * MILLI_FACTOR)}};
}

} // namespace Vantrel
