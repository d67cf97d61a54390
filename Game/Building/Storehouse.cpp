/*
 * Keeps the goods of a storehouse: workers bring them one by one, time away adds more, and the
 * hero takes them while he stands in range. WareHouseHelper owns the count and keeps the visible
 * pile in step with it, while Storehouse wires it to the workers, the panel and the controller
 * that stores the amount. After a change to the count RefreshStorgeAmount must run, as it saves
 * the amount and tells the workers whether there is room. Level data comes through the virtual
 * Row, which StorehouseOf answers from the table of its kind.
 */
#include "Game/Building/Storehouse.h"
#include "Engine/Canvas/Widgets.h"
#include "Game/Building/BuildingController.h"
#include "Game/Building/BuildingLevels.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/Types/Hero.h"
#include "Game/Types/Moment.h"
#include "Game/UserCurrency/CargoHold.h"

namespace Vantrel {

COMPONENT(UI_StorePanel)

void UI_StorePanel::Init(E_StackableItemType type) { IMG_Icon->SetSprite(CacheResourceManager::Instance().GetCurrencyIcon(type)); }
void UI_StorePanel::SetLabel(const std::string& text) { TMP_StackInfo->SetText(text); }

// ---- The goods

void WareHouseHelper::Init(E_StackableItemType stackItemType, StackPlace_Base* storage,
                           std::function<void(const std::string&)> onUpdateText, int64_t current, int64_t capacity, int32_t fillMaxTimeSec,
                           bool isNewBuilding) {
    _stackItemType = stackItemType;
    _stackPlace = storage;
    _onUpdateText = std::move(onUpdateText);
    // Pile, capacity and current count must all be set before EarnOffline, which reckons with them
    // and raises the pile.
    SetMaxCargo(capacity);
    _nextFontChangeTime = TimeManager::CurTime();
    _curCargo = current;
    EarnOffline(fillMaxTimeSec, isNewBuilding);
}
void WareHouseHelper::Release() {
    while (StackableItem* item = _stackPlace ? _stackPlace->Pop() : nullptr) item->Return();
    _stackPlace = nullptr;
}
void WareHouseHelper::SetMaxCargo(int64_t capacity) {
    _maxCargo = capacity;
    _isChangedText = true;
}

void WareHouseHelper::EarnOffline(int32_t fillMaxTimeSec, bool isNewBuilding) {
    // With room for 100, 40 inside and half the fill time gone, 50 are earned and 90 result. With
    // 120 inside the cap gives 100, and the next line keeps the 120.
    int64_t earned = std::min(_maxCargo, _curCargo + CalculateOfflineEarnCargo(_maxCargo, fillMaxTimeSec, isNewBuilding));
    _curCargo = std::max(_curCargo, earned); // it may have held more
    _isChangedText = true;
    RaiseStack();
}
int64_t WareHouseHelper::CalculateOfflineEarnCargo(int64_t capacity, int32_t fillMaxTimeSec, bool isNewBuilding) {
    if (isNewBuilding) return 0;
    int64_t lastRun = WorldManager::Instance().LastAppExitTick();
    double elapsed = double(Moment::Since(lastRun)) / double(Time::TicksPerSecond);
    // With a fill time of 0 any elapsed time from zero up returns here, before the division below.
    // Otherwise the share is cut to whole goods: 1800 of 3600 seconds with room for 100 gives 50.
    if (elapsed >= fillMaxTimeSec) return capacity;
    return int64_t(float(elapsed) / float(fillMaxTimeSec) * float(capacity));
}

void WareHouseHelper::RaiseStack() {
    // Adds pieces until the pile is at least as full as the store. With 31 of 100 goods and a pile
    // of 20 it stops at 7 pieces, as 6 would be only 0.3.
    while (_stackPlace && FillRate() > StackRate()) {
        int32_t before = _stackPlace->CurStackCount();
        _stackPlace->ImmediatePush(_stackItemType, 1);
        // A push that adds nothing would keep the loop running forever, so it ends here.
        if (_stackPlace->CurStackCount() == before) return;
    }
}
void WareHouseHelper::StoreItem() {
    ++_curCargo;
    _isChangedText = true;
    RaiseStack();
}
// Gives at most what is there and returns the true number, which callers must use instead of their
// request. The pile is lowered until it is no fuller than the store, so 29 of 100 leaves 5 of 20
// pieces, where storing up to 29 would show 6.
int64_t WareHouseHelper::RetrieveItem(int64_t request) {
    int64_t count = std::min(_curCargo, request);
    _curCargo -= count;
    _isChangedText = true;
    while (FillRate() < StackRate()) {
        StackableItem* item = _stackPlace->Pop();
        if (!item) break;
        item->Return();
    }
    return count;
}

Routine WareHouseHelper::CO_TryGatherFx(float interval, float duration, std::function<void()> onChangeStorageAmount) {
    float rate = 0, next = TimeManager::CurTime() + interval;
    for (int64_t handed = 0; !IsEmpty();) {
        co_await NextFrame();
        if (TimeManager::CurTime() < next) continue;
        next = TimeManager::CurTime() + interval;
        // The pace follows the capacity, not the contents. At 0.1 and 2 seconds each step adds
        // 0.05, about 5 goods with room for 100, so a full store takes about two seconds and a
        // half full one about one.
        rate += interval / duration;
        int64_t target = int64_t(rate * float(_maxCargo));
        // Only the difference to the last target is asked for, so fractions cut off in one step
        // come in a later one. A hero without room ends the routine.
        if (!TryAddItemToPlayer(target - handed)) co_return;
        handed = target;
        onChangeStorageAmount();
    }
}
bool WareHouseHelper::TryAddItemToPlayer(int64_t count) {
    if (CargoHold::CheckCargoMaxed()) {
        CargoHold::CallEvent_EatDuringCargoMaxed();
        return false;
    }
    int64_t room = CargoHold::MaxCargo() - CargoHold::CurCargo();
    // At least one good is asked for even if the target has not moved, but no more than the hero
    // has room for. A count of 5 with room for 3 takes 3, and the rest stays in the store.
    int64_t taken = RetrieveItem(std::min(std::max(count, MIN_ITEM_COUNT), room));
    CargoHold::AddStackableItem_Cargo(_stackItemType, taken);
    StackableItemHelper::InsertIntoPurchasePlace(_stackItemType, taken, _stackPlace->GetObject(), Hero::Center(), nullptr);
    StackableItemHelper::PlayAbsorbSound(_stackItemType);
    return true;
}

void WareHouseHelper::UpdateCargoText() {
    // The change flag stays set while the interval runs, so a change that comes too early is
    // written later and not lost. Several changes within 0.1 seconds make one text.
    if (!_isChangedText || !_onUpdateText || TimeManager::CurTime() < _nextFontChangeTime) return;
    _nextFontChangeTime = TimeManager::CurTime() + FONT_CHANGE_INTERVAL;
    _onUpdateText(Exrensions::To1000KFormat(_curCargo) + "/" + Exrensions::To1000KFormat(_maxCargo));
    _isChangedText = false;
}

// ---- The house

void Storehouse::SetUp(std::vector<Vector3> storePositions, const Vector3& workerHome, const std::vector<Vector3>& workerTaskPlaces) {
    _storePositions = std::move(storePositions);
    _workerSpawner->SetPosition(workerHome);
    _stackPlace->GetObject()->SetEulerAngles({0, 12, 0}); // as the camera sees it best
    for (const Vector3& place : workerTaskPlaces) {
        _workerTaskPlaces.emplace_back(SceneObject::Create("Task", GetObject()));
        _workerTaskPlaces.back()->SetPosition(place);
    }
}
void Storehouse::OnInit() {
    _originWorker->GetObject()->SetActive(false);
    _stackPlace->GetObject()->SetActive(false);
}
void Storehouse::OnInstalled(bool isNewBuilding) {
    const BuildingStorehouseData* row = Row(CurLevel());
    // Without a row for the level nothing is set up, and the pile stays hidden as OnInit left it.
    if (!row) return;
    _stackPlace->GetObject()->SetActive(true);
    _stackPlace->Init();
    _storePanel->Init(_stackItemType);
    _workerController.Init(_originWorker.Get(), _workerSpawner.Get(), row->WorkerCargo, row->WorkerCount, _stackPlace.Get(),
                           _workerTaskPlaces, [self = Ref<Storehouse>(this)] {
                               if (self) self->StackIntoWareHouse();
                           });
    _wareHouseHelper.Init(
        _stackItemType, _stackPlace.Get(), [panel = _storePanel](const std::string& text) { panel->SetLabel(text); },
        Controller()->CurStorgeAmount(), row->BuildingCargo, row->FillMaxTime, isNewBuilding);
    RefreshStorgeAmount(); // what came in meanwhile is there to stay
}
void Storehouse::OnRelease() {
    _workerController.Release();
    // This pops the pieces off the pile, so it comes before the pile's own Release.
    _wareHouseHelper.Release();
    _stackPlace->Release();
}
int32_t Storehouse::NeededFire(int32_t level) const {
    const BuildingStorehouseData* row = Row(level);
    return row ? row->LimitBonfireLevel : 1;
}
void Storehouse::OnUpgradeLevel(int32_t curLevel) {
    const BuildingStorehouseData* row = Row(curLevel);
    if (!row) return;
    _wareHouseHelper.SetMaxCargo(row->BuildingCargo);
    GenerateBuildingModel(row->PrefabName, curLevel);
    if (!_storePositions.empty()) {
        // Level 1 takes the first place, level 0 as well, and levels beyond the list take the
        // last: level 5 with three places gives index 2.
        const Vector3& place = _storePositions[std::min(size_t(std::max(0, curLevel - 1)), _storePositions.size() - 1)];
        _stackPlace->GetObject()->SetPosition(place);
        Core()->BuildingRange->GetObject()->SetPosition(place); // who comes to the pile is given of it
    }
    _workerController.SpawnWorkers(row->WorkerCount);
    CountLevel();
}

void Storehouse::StackIntoWareHouse() {
    // What a worker brings to a full house is not counted.
    if (_wareHouseHelper.IsMaxStorageCargo()) return;
    _wareHouseHelper.StoreItem();
    RefreshStorgeAmount();
}
void Storehouse::RefreshStorgeAmount() {
    // The controller is written to only when the amount differs. The workers are told each time,
    // since a new capacity alone can change whether the house is full.
    if (Controller()->CurStorgeAmount() != _wareHouseHelper.CurStorageCargo())
        Controller()->SetCurStorgeAmount(_wareHouseHelper.CurStorageCargo());
    _workerController.SetIsMaxWareHouse(_wareHouseHelper.IsMaxStorageCargo());
}
void Storehouse::OnPause(bool isPaused) {
    const BuildingStorehouseData* row = Row(CurLevel());
    if (isPaused || !row || !_wareHouseHelper.MaxStorageCargo()) return; // it is not built yet
    // The house stood before the pause, so false lets the time away count.
    _wareHouseHelper.EarnOffline(row->FillMaxTime, false);
    RefreshStorgeAmount();
}
void Storehouse::OnEnterBuildingRange() {
    if (_wareHouseHelper.IsEmpty()) return;
    // Ends a gathering that may still run, so that two do not empty the store at double pace.
    _itemGatherFx.Stop();
    _itemGatherFx = StartRoutine(_wareHouseHelper.CO_TryGatherFx(_gatherIntervalTime, _gatherMaxTime, [this] { RefreshStorgeAmount(); }));
}

// ---- Its levels

template<class Level> int32_t StorehouseOf<Level>::MaxLevel() const { return BuildingLevels<Level>::Count(); }
template<class Level> int32_t StorehouseOf<Level>::GetLimitMaxLevel() const { return BuildingLevels<Level>::Limit(); }
// The row is returned as a BuildingStorehouseData, so Level must derive from it. The result can be
// null, and the callers in Storehouse test for that.
template<class Level> const BuildingStorehouseData* StorehouseOf<Level>::Row(int32_t level) const { return DataBase::Get<Level>(level); }
template<class Level> BuildingBase::Costs StorehouseOf<Level>::GetUpgradeCostInfos(int32_t curLevel) const {
    return BuildingLevels<Level>::Costs(curLevel);
}
template<class Level> BuildingBase::Infos StorehouseOf<Level>::GetUpgradeInfos(int32_t curLevel) const {
    using Levels = BuildingLevels<Level>;
    return Infos({Levels::Line(Levels::Icon("Icon_Employee"), "Workers", curLevel, " > ",
                               [](const Level& row) { return std::to_string(row.WorkerCount); }),
                  Levels::Line(Levels::Icon("Icon_Capacity"), "Room", curLevel, " > ",
                               [](const Level& row) { return std::to_string(row.BuildingCargo); })});
}
// The bodies of StorehouseOf stand only in this file, so a kind with another table must be set up
// here, where the compiler can see them.
COMPONENT(StoneHouse)
COMPONENT(WoodHouse)

} // namespace Vantrel
