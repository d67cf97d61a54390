#pragma once
#include "Game/Building/BuildingBase.h"
#include "Game/Building/Worker.h"
#include "UI_StorePanel_Base.h"

namespace Quorvel::Statics {
struct BuildingStorehouseData;
struct BuildingStoneHouseData;
struct BuildingLumberMillData;
} // namespace Quorvel::Statics
namespace Vantrel {

// How much a storehouse holds, over its pile.
class UI_StorePanel : public UI_StorePanel_Base {
public:
    void Init(E_StackableItemType type);
    void SetLabel(const std::string& text);
};

// The goods in a storehouse. Its pile shows how full it is, not each piece.
class WareHouseHelper {
public:
    static constexpr float FONT_CHANGE_INTERVAL = 0.1f;
    static constexpr int64_t MIN_ITEM_COUNT = 1; // handed out at a time

    void Init(E_StackableItemType stackItemType, StackPlace_Base* storage, std::function<void(const std::string&)> onUpdateText,
              int64_t current, int64_t capacity, int32_t fillMaxTimeSec, bool isNewBuilding);
    void Release();

    int64_t CurStorageCargo() const { return _curCargo; }
    int64_t MaxStorageCargo() const { return _maxCargo; }
    bool IsMaxStorageCargo() const { return _curCargo >= _maxCargo; }
    bool IsEmpty() const { return _curCargo <= 0; }
    void SetMaxCargo(int64_t capacity);

    // What came in while the game was closed or in the background.
    void EarnOffline(int32_t fillMaxTimeSec, bool isNewBuilding);
    static int64_t CalculateOfflineEarnCargo(int64_t capacity, int32_t fillMaxTimeSec, bool isNewBuilding);
    void StoreItem();                                                                                    // one
    int64_t RetrieveItem(int64_t request);                                                               // what there is of it
    Routine CO_TryGatherFx(float interval, float duration, std::function<void()> onChangeStorageAmount); // to the hero
    void UpdateCargoText();

private:
    bool TryAddItemToPlayer(int64_t count);
    float FillRate() const { return _maxCargo > 0 ? float(_curCargo) / float(_maxCargo) : 0; }
    float StackRate() const { return float(_stackPlace->CurStackCount()) / float(_stackPlace->MaxStackCountByPoint()); }
    void RaiseStack();

    int64_t _curCargo = 0, _maxCargo = 0;
    Ref<StackPlace_Base> _stackPlace;
    E_StackableItemType _stackItemType = E_StackableItemType::Unknown;
    bool _isChangedText = false;
    float _nextFontChangeTime = 0;
    std::function<void(const std::string&)> _onUpdateText;
};

// A house whose helpers bring goods, for the hero to take along. It goes on while the game is closed.
class Storehouse : public BuildingBase {
public:
    // Where its things stand, as the world's text says.
    void SetUp(std::vector<Vector3> storePositions, const Vector3& workerHome, const std::vector<Vector3>& workerTaskPlaces);
    SceneObject* WarehouseTransform() const { return _stackPlace->GetObject(); }
    const WareHouseHelper& WareHouse() const { return _wareHouseHelper; }
    const WorkerController& Workers() const { return _workerController; }

    void OnInit() override;
    void OnInstalled(bool isNewBuilding) override;
    void OnRelease() override;
    void OnUpgradeLevel(int32_t curLevel) override;
    void OnEnterBuildingRange() override;
    void OnExitBuildingRange() override { _itemGatherFx.Stop(); }
    void OnClickUpgradeButton() override { ShowUpgradeView(); }
    int32_t NeededFire(int32_t level) const override;
    void OnPause(bool isPaused) override;
    void Update() override { _wareHouseHelper.UpdateCargoText(); }

protected:
    virtual const BuildingStorehouseData* Row(int32_t level) const = 0;

private:
    void StackIntoWareHouse();
    void RefreshStorgeAmount();

    Ref<StackPlace_Base> _stackPlace;
    E_StackableItemType _stackItemType = E_StackableItemType::Unknown;
    Ref<UI_StorePanel> _storePanel;
    Ref<Worker> _originWorker;
    Ref<SceneObject> _workerSpawner;
    float _gatherIntervalTime = 0.1f, _gatherMaxTime = 2;
    FIELDS(Storehouse, BuildingBase, _stackPlace, _stackItemType, _storePanel, _originWorker, _workerSpawner, _gatherIntervalTime,
           _gatherMaxTime)

private:
    std::vector<Vector3> _storePositions; // one for each level, the last for all others
    std::vector<Ref<SceneObject>> _workerTaskPlaces;
    WareHouseHelper _wareHouseHelper;
    WorkerController _workerController;
    RoutineHandle _itemGatherFx;
};

// Of one kind, by the table of its levels.
template<class Level> class StorehouseOf : public Storehouse {
public:
    int32_t MaxLevel() const override;
    int32_t GetLimitMaxLevel() const override;
    Infos GetUpgradeInfos(int32_t curLevel) const override;
    Costs GetUpgradeCostInfos(int32_t curLevel) const override;

protected:
    const BuildingStorehouseData* Row(int32_t level) const override;
};
class StoneHouse : public StorehouseOf<BuildingStoneHouseData> {};
class WoodHouse : public StorehouseOf<BuildingLumberMillData> {};

} // namespace Vantrel
