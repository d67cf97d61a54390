/*
 * Declares the one place through which a building's state, level, storage and payments are read
 * and changed. Most getters work without a status or a building and then answer with a neutral
 * value, while the setters and GetPaidValues go straight to the status and need Init to have run.
 * Changes to the status end in Save, which hands the writing to the callback given to Init.
 */
#pragma once
#include "Framework/Util/SimpleFSM/SimpleStateMachine.h"
#include "Game/Building/BuildingBase.h"
#include "Game/Types/BuildingStatus.h"

namespace Quorvel::Statics {
struct BuildingData;
}
namespace Vantrel {

// Leads a building from hidden over offered to built, and keeps its saved status.
class BuildingController {
public:
    void Init(BuildingBase* building, std::shared_ptr<BuildingStatus> status, std::function<void()> onSave, bool isFirstLoad);
    void Release();

    // -1 before Init and after Release, when there is no status.
    int32_t Id() const { return _buildingStatus ? _buildingStatus->Id : -1; }
    BuildingBase* BuildingObject() const { return _buildingBase.Get(); }
    SceneObject* BuildingTransform() const { return _buildingBase ? _buildingBase->GetObject() : nullptr; }
    int32_t MaxLevel() const { return _buildingBase ? _buildingBase->MaxLevel() : 0; }
    int32_t GetLimitLevel() const { return _buildingBase ? _buildingBase->GetLimitMaxLevel() : 0; }
    E_TutoProgress UpgradeTutoProgress() const { return _buildingBase ? _buildingBase->UpgradeTutoProgress() : E_TutoProgress::None; }

    BuildingStateType BuildingState() const { return _buildingStatus ? _buildingStatus->BuildingState : BuildingStateType::NotVisible; }
    int32_t CurLevel() const; // as far as its table goes; the record keeps what the player has
    void SetBuildingLevel(int32_t level);
    void OnUpgradeLevel(bool isShowEffect);
    void ChangeBuildingModel(const std::string& modelName);
    int64_t CurStorgeAmount() const { return _buildingStatus ? _buildingStatus->CurStorageAmount : 0; }
    void SetCurStorgeAmount(int64_t amount);

    const PurchasePlace::Costs& GetTotalPurchaseCost() const;
    int64_t GetPurchaseCost(E_StackableItemType type) const { return GetTotalPurchaseCost().Get(type); }
    // A reference into the live status, so copy it before a loop that changes paid values.
    const PurchasePlace::Costs& GetPaidValues() const { return _buildingStatus->PaidValues; }
    void AddPaidValue(E_StackableItemType type, int64_t count);
    void SetPaidValue(E_StackableItemType type, int64_t count);
    void GiveBackExcess(); // of what he has paid, since it became cheaper

    // Skips SuccessPurchase, so no build is counted and no sound is played. A building counted as
    // built comes back as Installed at the next Init, whatever state was forced here.
    void CheatChangeState(BuildingStateType state) { _stateMachine.ChangeState(state); }

private:
    // Nested, which lets the states call the private setters and handlers below.
    class State;
    class State_NotVisible;
    class State_Purchasable;
    class State_Installed;
    void SetBuildingState(BuildingStateType state);
    void OnChangeTutoProgress(E_TutoProgress step);
    void SuccessPurchase();
    // Without a callback the change stays in the status and no save is asked for.
    void Save() const {
        if (_onSave) _onSave();
    }

    // Release leaves this set, unlike the status and the data row.
    Ref<BuildingBase> _buildingBase;
    // Changed in place by the setters; the getters that check it treat null as not initialised.
    std::shared_ptr<BuildingStatus> _buildingStatus;
    // Points at a table row and is not owned. Null means that the purchase cost is an empty list.
    const BuildingData* _buildingData = nullptr;
    std::function<void()> _onSave;
    // Its states hold this controller's raw address, so the controller must not be moved or copied
    // while the machine is in use.
    SimpleStateMachine<BuildingStateType> _stateMachine;
};

} // namespace Vantrel
