/*
 * Moves one building through three states: hidden, offered for purchase, and installed. Each
 * state's _Start writes itself into the saved status, shows its look and sets up what belongs to
 * it, and its _Finish takes that down again. Init picks the first state from the saved record, the
 * tutorial or quest step and the build counters. After that a tutorial step turns hidden into
 * offered, and a completed payment turns offered into installed. The status setters write to the
 * shared record and then call the save callback, so Init must have supplied that record before
 * they are used.
 */
#include "Game/Building/BuildingController.h"
#include "Game/Building/Buildings.h"
#include "Game/Common/SoundManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

using enum BuildingStateType;

// ---- Its states

class BuildingController::State : public SimpleState<BuildingStateType> {
public:
    explicit State(BuildingController* controller) : _controller(controller) {}

protected:
    // Dereferenced without a check: Init sets _buildingBase before it starts the machine, and the
    // states count on that order.
    BuildingBase& Building() const { return *_controller->_buildingBase; }
    BuildingController* const _controller;
};

class BuildingController::State_NotVisible : public State {
    using State::State;
    BuildingStateType StateKey() const override { return NotVisible; }
    void _Start(BuildingStateType, const Any&) override {
        _controller->SetBuildingState(NotVisible);
        _controller->SetBuildingLevel(0);
        Building().ShowState(NotVisible);
        // Listened to while hidden and no longer. The handler changes to Purchasable without
        // looking at the current state, so a listener left on would pull an installed building
        // back to being offered when its step is announced.
        OnBoardingManager::OnChangeTutoProgress.Add(_controller, &BuildingController::OnChangeTutoProgress);
    }
    void _Finish(BuildingStateType) override {
        OnBoardingManager::OnChangeTutoProgress.Remove(_controller, &BuildingController::OnChangeTutoProgress);
    }
};

class BuildingController::State_Purchasable : public State {
    using State::State;
    BuildingStateType StateKey() const override { return Purchasable; }
    void _Start(BuildingStateType, const Any&) override {
        _controller->SetBuildingState(Purchasable);
        _controller->SetBuildingLevel(0);
        Building().ShowState(Purchasable);
        Building().ShowFocusingArrow();
        // Must come before the place is set up, since that reads the paid values: after this none
        // of them is above its price.
        _controller->GiveBackExcess();
        // The last step: what is paid already is built within it.
        Building().Core()->PurchasePlace->Init(
            _controller->GetTotalPurchaseCost(), _controller->GetPaidValues(),
            [controller = _controller](E_StackableItemType type, int64_t amount) { controller->AddPaidValue(type, amount); },
            [controller = _controller] { controller->SuccessPurchase(); });
    }
    void _Finish(BuildingStateType) override {
        // Undoes the set-up of _Start, whose two callbacks hold this controller's raw address.
        Building().Core()->PurchasePlace->Release();
        Building().HideFocusingArrow();
    }
};

class BuildingController::State_Installed : public State {
    using State::State;
    BuildingStateType StateKey() const override { return Installed; }
    void _Start(BuildingStateType prevKey, const Any&) override {
        // Coming from Purchasable counts as newly built and brings the install effect. From
        // another state, as with a building loaded as installed, it appears without it.
        bool isNew = prevKey == Purchasable;
        _controller->SetBuildingState(Installed);
        Building().ShowState(Installed);
        Building().InitInstalled(isNew);
        // The two earlier states store level 0, so a fresh purchase becomes level 1 here, while a
        // loaded level 3 stays 3. It has to happen before OnUpgradeLevel, which passes the stored
        // level on to the building.
        if (_controller->_buildingStatus->Level < 1) _controller->SetBuildingLevel(1);
        _controller->OnUpgradeLevel(isNew);
    }
    void _Finish(BuildingStateType) override { Building().ReleaseInstalled(); }
};

// ---- The building

void BuildingController::Init(BuildingBase* building, std::shared_ptr<BuildingStatus> status, std::function<void()> onSave,
                              bool isFirstLoad) {
    _buildingBase = building;
    building->Init(this);
    _buildingStatus = std::move(status);
    _buildingData = BuildingData::Get(_buildingStatus->Id);
    _onSave = std::move(onSave);
    auto states = std::make_shared<SimpleStateMachine<BuildingStateType>::StateSet>();
    (*states)[NotVisible] = std::make_shared<State_NotVisible>(this);
    (*states)[Purchasable] = std::make_shared<State_Purchasable>(this);
    (*states)[Installed] = std::make_shared<State_Installed>(this);
    _stateMachine.Init(states, building);
    BuildingStateType state = _buildingStatus->BuildingState;
    // A first load has no state worth keeping, and a stored number outside the enum, such as 7,
    // matches no entry in the set of states. Both start from the building's own initial state.
    if (isFirstLoad || !IsDefined(state)) state = building->InitialState();
    E_TutoProgress step = building->UnlockTutoProgress();
    // The test against None keeps a building without an unlock step from matching a tutorial
    // progress that is None as well.
    bool isOffered = QuestManager::HasBegun(step) || (step != E_TutoProgress::None && step == OnBoardingManager::TutoProgress());
    // Reads the count that SuccessPurchase adds for this id. It is taken before the state changes,
    // so a purchase completed during that change does not alter it.
    bool wasBuilt = GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Build_SpecificBuilding, Id()) > 0;
    if (state == NotVisible && isOffered) state = Purchasable; // or the quest could never end
    if (wasBuilt) state = Installed;                           // its own record was lost, or is older than that
    _stateMachine.ChangeState(state);
    // Looks at the state chosen above, not at the machine. An offer that is already paid up can
    // complete inside ChangeState; then state is still Purchasable here, and SuccessPurchase has
    // done the counting, so nothing is counted twice.
    if (state == Installed && !wasBuilt) // the counters were lost
        GlobalEventManager::AddEventCount(E_GlobalEventType::Build_SpecificBuilding, 1, Id());
}
void BuildingController::Release() {
    if (_buildingBase) _buildingBase->Release();
    // Removed here whatever the state, because the event would otherwise keep a pointer to a
    // controller that the manager is about to destroy.
    OnBoardingManager::OnChangeTutoProgress.Remove(this, &BuildingController::OnChangeTutoProgress);
    _buildingStatus = nullptr;
    _buildingData = nullptr;
    _stateMachine.Release();
}

void BuildingController::OnChangeTutoProgress(E_TutoProgress step) {
    // The step must match exactly; a step that was passed earlier is dealt with in Init.
    if (_buildingBase && step == _buildingBase->UnlockTutoProgress()) _stateMachine.ChangeState(Purchasable);
}
void BuildingController::SuccessPurchase() {
    _stateMachine.ChangeState(Installed);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Build, 1, 0);
    // Kept per building, besides the total above. Init trusts this count over the saved state on
    // the next load.
    GlobalEventManager::AddEventCount(E_GlobalEventType::Build_SpecificBuilding, 1, Id());
    SoundManager::PlaySfx("Success", 0.5f);
}

// ---- Its status

void BuildingController::SetBuildingState(BuildingStateType state) {
    _buildingStatus->BuildingState = state;
    Save();
}
// A record of 12 with a table of 10 levels gives 10, and the record keeps its 12. Without a
// building MaxLevel is 0, and so is the result.
int32_t BuildingController::CurLevel() const { return _buildingStatus ? std::min(_buildingStatus->Level, MaxLevel()) : 0; }
void BuildingController::SetBuildingLevel(int32_t level) {
    _buildingStatus->Level = level;
    Save();
}
void BuildingController::SetCurStorgeAmount(int64_t amount) {
    _buildingStatus->CurStorageAmount = amount;
    Save();
}
void BuildingController::OnUpgradeLevel(bool isShowEffect) {
    // The building gets the capped level and may replace its model here, so the effect comes after
    // it.
    _buildingBase->OnUpgradeLevel(CurLevel());
    if (isShowEffect) _buildingBase->ShowInstallEffect();
}
void BuildingController::ChangeBuildingModel(const std::string& modelName) {
    if (!_buildingBase) return;
    _buildingBase->GenerateBuildingModel(modelName);
    _buildingBase->ShowInstallEffect();
}

const PurchasePlace::Costs& BuildingController::GetTotalPurchaseCost() const {
    // Static, because the method returns a reference and that must outlive the call when there is
    // no data row.
    static const PurchasePlace::Costs none;
    return _buildingData ? _buildingData->CostValues : none;
}
void BuildingController::GiveBackExcess() {
    // Walks over a copy, since SetPaidValue changes the original during the loop.
    for (auto& [type, paid] : PurchasePlace::Costs(GetPaidValues())) {
        const int64_t cost = GetPurchaseCost(type);
        // With 100 paid and a price now at 80, the record drops to 80 and 20 go to the purse. An
        // amount equal to the price is left alone.
        if (paid <= cost) continue;
        SetPaidValue(type, cost);
        Purse::AddStackableItem(type, paid - cost, false);
    }
}
void BuildingController::AddPaidValue(E_StackableItemType type, int64_t count) {
    _buildingStatus->AddPaidValue(type, std::min(count, GetPurchaseCost(type)));
    Save();
}
void BuildingController::SetPaidValue(E_StackableItemType type, int64_t count) {
    // Capped at the price: 120 for a price of 100 is stored as 100.
    _buildingStatus->SetPaidValue(type, std::min(count, GetPurchaseCost(type)));
    Save();
}

} // namespace Vantrel
