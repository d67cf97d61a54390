#pragma once
#include "Engine/Core/PerRun.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/WithRecord.h"
#include "Game/Types/CostumeStatus.h"
#include "Game/Types/StatModification.h"
#include <vector>

namespace Quorvel::Statics {
struct CostumeData;
}
namespace Vantrel {

class SaveData_Costume;

// The hero's costumes: bought once, owned for good, one of them worn.
class CostumeManager : public WithRecord<SaveData_Costume> {
public:
    static bool Init(); // a new player owns and wears costume 1
    static void Release();

    static int32_t EquipingCostumeID();
    static const OrderedMap<int32_t, CostumeStatus>* OwnList(); // by costume id; none without a save record
    static bool IsCostumePurchased(int32_t costumeID);
    static const CostumeData* GetEquippingCostumeData();
    static const CostumeStatus* GetEquippingCostumeStatus();

    static void EquipCostume(int32_t costumeID);
    static bool PurchaseCostume(int32_t costumeID); // pays, owns and wears it
    static void AcquireCostume(int32_t costumeID);

    static std::vector<StatModification> GetStatModifications(); // what the worn costume adds to the hero

    static inline RunEvent<int32_t, int32_t> OnChangeCostume; // the new one and the one before
    static inline RunEvent<int32_t> OnPurchaseCostume;

private:
    static constexpr float MILLI_FACTOR = 1000.0f; // of rates
    static constexpr int32_t FIRST_COSTUME_ID = 1; // every player's
};

} // namespace Vantrel
