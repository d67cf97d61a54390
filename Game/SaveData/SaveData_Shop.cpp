/*
 * Keeps the shop's counters and saves them under one key each. Free uses and video uses share the
 * same methods: RecordsOf picks the map, and its null stops whatever is not counted. The time of a
 * use is stored as text and given out as ticks.
 */
#include "Game/SaveData/SaveData_Shop.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Game/SaveData/SaveNode.h"

namespace Vantrel {

static constexpr char KEY_WEAPONBOX_COUNT[] = "weapon_box_count", KEY_EXTERNAL_CURRENCY_FREE[] = "external_currency_free",
                      KEY_EXTERNAL_CURRENCY_ADS[] = "external_currency_ads", KEY_PURCHASE_RECORD[] = "purchase_record",
                      KEY_RECIPE_FOR_NOADS[] = "recipe_for_no_ads", KEY_PURCHASE_COUNT[] = "purchase_count",
                      KEY_PREVIOUS_PRODUCT_ID[] = "previous_prouduct_id", // so spelled in all files
    KEY_CUMULATIVE_CRYSTAL_GAIN_AMOUNT[] = "cumulative_gain_amount", KEY_CUMULATIVE_CRYSTAL_SPEND_AMOUNT[] = "cumulative_spend_amount",
                      KEY_CHEST_COUNT_AMOUNT[] = "chest_count_amount", KEY_HANDED_OVER[] = "handed_over";
// One format for writing and reading, so that GetExternalCurrencyRecord can parse what
// RecordExternalCurrency wrote.
static constexpr std::string_view ISO_8601 = "yyyy-MM-ddTHH:mm:ss.FFFFFFFZ";

void SaveData_Shop::Members(SaveNode& node) {
    node.Collection(KEY_WEAPONBOX_COUNT, _gachaCount);
    node.Collection(KEY_EXTERNAL_CURRENCY_FREE, _freeRecords);
    node.Collection(KEY_EXTERNAL_CURRENCY_ADS, _AdsRecords);
    node.Collection(KEY_PURCHASE_RECORD, _purchaseRecords);
    node.Value(KEY_RECIPE_FOR_NOADS, _adsFree);
    node.Value(KEY_PURCHASE_COUNT, _purchaseCount);
    node.Value(KEY_PREVIOUS_PRODUCT_ID, _previousProductID);
    node.Value(KEY_CUMULATIVE_CRYSTAL_GAIN_AMOUNT, _cumulativeGainCrystal);
    node.Value(KEY_CUMULATIVE_CRYSTAL_SPEND_AMOUNT, _cumulativeSpendCrystal);
    node.Collection(KEY_CHEST_COUNT_AMOUNT, _chestCountbyID);
    // Loading looks for the key first, so a text without it leaves the list as it is; saving
    // leaves the key out while the list is empty.
    if (node.IsLoading() ? node.Has(KEY_HANDED_OVER) : !_handedOver.empty()) node.Collection(KEY_HANDED_OVER, _handedOver);
}

OrderedMap<int32_t, SaveData_Shop::ResettableCount>* SaveData_Shop::RecordsOf(E_ExternalCurrency externalCurrency) {
    switch (externalCurrency) {
    case E_ExternalCurrency::Free: return &_freeRecords;
    case E_ExternalCurrency::Ads: return &_AdsRecords;
    default: return nullptr;
    }
}

// Not const, because it also mends the record it reads: a time in the future and a negative count
// are corrected in memory.
bool SaveData_Shop::GetExternalCurrencyRecord(E_ExternalCurrency externalCurrency, int32_t costID, int64_t& dateTime, int32_t& count) {
    // Set first, so that the caller gets 0 for both whenever the answer is false.
    dateTime = 0;
    count = 0;
    auto* records = RecordsOf(externalCurrency);
    auto* record = records ? records->Find(costID) : nullptr;
    if (!record) return false;
    DateTime time;
    DateTime::TryParse(record->_dateTime, ISO_8601, time);
    if (time > DateTime::UtcNow()) { // the phone's clock was ahead
        time = DateTime::UtcNow();
        // Written back as well as returned; otherwise each later call would give its own present
        // time until the clock caught up.
        record->_dateTime = time.ToText(ISO_8601);
    }
    dateTime = time.ticks;
    // A count of -2 becomes 0, in the record too, so the next use counts from there.
    count = record->_count = std::max(record->_count, 0);
    return true;
}
void SaveData_Shop::RecordExternalCurrency(E_ExternalCurrency externalCurrency, int32_t costID) {
    auto* records = RecordsOf(externalCurrency);
    if (!records) return;
    // Made here on the first use, with a count of 0 that becomes 1 below.
    ResettableCount& record = (*records)[costID];
    record._dateTime = DateTime::UtcNow().ToText(ISO_8601);
    ++record._count;
}
void SaveData_Shop::ResetCurrencyRecord(E_ExternalCurrency externalCurrency, int32_t costID) {
    // Takes out the whole record instead of setting it to 0, so GetExternalCurrencyRecord answers
    // false until the next use.
    if (auto* records = RecordsOf(externalCurrency)) records->Remove(costID);
}
// Forgets free and video uses only; purchases, box counts and sums stay.
void SaveData_Shop::ClearRecord() {
    _freeRecords.Clear();
    _AdsRecords.Clear();
}

// This text is also the key in the saved file: in another form, it would no longer find the counts
// already saved.
std::string SaveData_Shop::BoxIDAndGrade::ToText() const { return Format("{0}_{1}", _id, _rarity); }
int32_t SaveData_Shop::GetPityProgressCount(int32_t boxID, E_Rarity rarity) const {
    return _gachaCount.Get(BoxIDAndGrade{boxID, rarity}.ToText());
}
void SaveData_Shop::SetPityProgressCount(int32_t boxID, E_Rarity rarity, int32_t count) {
    _gachaCount[BoxIDAndGrade{boxID, rarity}.ToText()] = count;
}

void SaveData_Shop::AddHandedOver(const std::string& receipt) {
    _handedOver.push_back(receipt);
    // New receipts go to the end, so the first is the oldest: the 101st pushes it out.
    if (_handedOver.size() > 100) _handedOver.erase(_handedOver.begin());
}

void SaveData_Shop::AddCumulativeGainAmount(int64_t increaseAmount) {
    // Zero and negative amounts are logged and not added, so the sum can't fall here.
    // AddCumulativeSpendAmount keeps the same rule.
    if (increaseAmount <= 0) return Log::Error("AddCumulativeGainAmount => something wrong");
    _cumulativeGainCrystal = AddSaturated(_cumulativeGainCrystal, increaseAmount);
}
void SaveData_Shop::AddCumulativeSpendAmount(int64_t increaseAmount) {
    if (increaseAmount <= 0) return Log::Error("AddCumulativeSpendAmount => something wrong");
    _cumulativeSpendCrystal = AddSaturated(_cumulativeSpendCrystal, increaseAmount);
}
void SaveData_Shop::AddChestCount(int32_t productID, int32_t amount) {
    if (amount <= 0) Log::Error("AddChestCount => something wrong"); // and counts all the same
    _chestCountbyID[productID] += amount;
}

} // namespace Vantrel
