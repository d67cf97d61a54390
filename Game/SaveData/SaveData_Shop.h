#pragma once
#include "Engine/Text/Json.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/SaveDataBase.h"
#include "Game/Types/ShopTypes.h"
#include "Game/Types/WeaponTypes.h"
#include <algorithm>

namespace Vantrel {

// The shop's counters. None of its operations reserves a save: the shop does, after its changes.
class SaveData_Shop : public SaveDataBase {
public:
    // How often something was used, and when last. A new day starts again at 0.
    struct ResettableCount {
        std::string _dateTime; // UTC, as ISO 8601
        int32_t _count = 0;
        Json _unknown{};
        int32_t GetCountWithResetTime() const { return 0; }
        FIELDS(ResettableCount, void, _dateTime, _count, _unknown)
    };
    // The key under which the guarantee of a weapon box is counted: "3_Epic".
    struct BoxIDAndGrade {
        int32_t _id;
        E_Rarity _rarity;
        std::string ToText() const;
    };

    bool AdsFree() const { return _adsFree; }
    void SetADsFree() { _adsFree = true; }

    // Free uses and uses paid by a video, by cost. Times are ticks of UTC; 0 and false when there was none.
    bool GetExternalCurrencyRecord(E_ExternalCurrency externalCurrency, int32_t costID, int64_t& dateTime, int32_t& count);
    void RecordExternalCurrency(E_ExternalCurrency externalCurrency, int32_t costID);
    void ResetCurrencyRecord(E_ExternalCurrency externalCurrency, int32_t costID);
    void ClearRecord();

    int32_t GetPityProgressCount(int32_t boxID, E_Rarity rarity) const;
    void SetPityProgressCount(int32_t boxID, E_Rarity rarity, int32_t count);

    int32_t GetPurchaseRecord(int32_t shopProductID) const { return _purchaseRecords.Get(shopProductID); }
    void IncreasePurchaseRecord(int32_t shopProductID) { ++_purchaseRecords[shopProductID]; }
    int32_t GetPurchaseCount() const { return _purchaseCount; }
    void IncreasePurchaseCount() { ++_purchaseCount; }
    int32_t GetPreviousProductID() const { return _previousProductID; }
    void SavePreviousProductID(int32_t productID) { _previousProductID = productID; }

    int64_t GetCumulativeGainAmount() const { return _cumulativeGainCrystal; }
    void AddCumulativeGainAmount(int64_t increaseAmount);
    int64_t GetCumulativeSpendAmount() const { return _cumulativeSpendCrystal; }
    void AddCumulativeSpendAmount(int64_t increaseAmount);
    int32_t GetChestCount(int32_t productID) const { return _chestCountbyID.Get(productID); }
    void AddChestCount(int32_t productID, int32_t amount);

    // Purchases that the player has while the store may still think that he waits, by their receipts
    bool IsHandedOver(const std::string& receipt) const { return std::ranges::count(_handedOver, receipt); }
    void AddHandedOver(const std::string& receipt); // the latest hundred

    std::string Filename() const override { return "save_shop"; }

protected:
    void Members(SaveNode& node) override;

private:
    OrderedMap<int32_t, ResettableCount>* RecordsOf(E_ExternalCurrency externalCurrency); // none for what is not counted

    OrderedMap<std::string, int32_t> _gachaCount;
    OrderedMap<int32_t, ResettableCount> _freeRecords, _AdsRecords;
    OrderedMap<int32_t, int32_t> _purchaseRecords;
    bool _adsFree = false;
    int32_t _purchaseCount = 0;
    int32_t _previousProductID = 0;
    int64_t _cumulativeGainCrystal = 0;
    int64_t _cumulativeSpendCrystal = 0;
    OrderedMap<int32_t, int32_t> _chestCountbyID;
    std::vector<std::string> _handedOver;
};

} // namespace Vantrel
