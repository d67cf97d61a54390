/*
 * Splits the chest house into three layers: a slot that shows one chest, a module that arranges
 * the slots and finds them by index, and the building that ties them to ChestManager. Orders go
 * down by direct calls, while readiness comes up through an Event on each layer. A slot needs Init
 * before it is filled, since that hooks its timer to SyncRemainTime.
 */
#pragma once
#include "Game/Building/BuildingBase.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Common/GameTimer.h"
#include "Game/ProgressView/ProgressView.h"

namespace Vantrel {

class FieldChest;

// A chest that opens before the chest house: itself, and how long it takes.
class FieldChestSlot : public BehaviourBase {
public:
    void Init();
    void Release();
    void ClearSlot();
    // The next ClearSlot destroys what hangs under the anchor, so code that keeps this pointer
    // over several frames holds it as a Ref, as Co_FlyIn does.
    FieldChest* SetChestStatus(OwnedChest status);                      // its model, or none
    void AcquireChest(OwnedChest status, const Vector3& startPosition); // flies in
    void SyncRemainTime();
    bool IsRevealReady() const { return _status && _complete->IsActive(); }
    Event<const OwnedChest&> OnChestRevealReady;

    void Update() override;
    // The timer moves only in Update, so the time spent paused is fetched from the wall clock on
    // return.
    void OnPause(bool isPaused) override {
        if (!isPaused) SyncRemainTime();
    }

private:
    void ShowRemainTimeUI();
    void ShowFinishedRevealUI();
    void UpdateRemainTimeUI();
    Routine Co_FlyIn(Ref<FieldChest> chest, Vector3 from);

    Ref<SceneObject> _chestAnchor, _progress, _complete, _canvas;
    Ref<Halvet::ProgressView> _progressBar;
    FIELDS(FieldChestSlot, void, _chestAnchor, _progress, _complete, _canvas, _progressBar)

private:
    // Null means that the slot is empty.
    OwnedChest _status;
    GameTimer _timer;
    // Seconds since the countdown text was last drawn.
    float _sinceText = 0;
};

// The slots before the house, in one row or two.
class FieldChestSlotModule : public BehaviourBase {
public:
    void Init(int32_t unlockedCount, const std::vector<OwnedChest>& ownedList);
    void Release();
    void UpdateAllChestSlots(int32_t unlockedCount, const std::vector<OwnedChest>* ownedList);
    // The null list says that only the number of slots changed, so chests in open slots stay and
    // go on counting.
    void SyncMaxSlotCount(int32_t count) { UpdateAllChestSlots(count, nullptr); }
    void SyncAllChestRemainTime();
    void SyncChestAcquired(const OwnedChest& status, const Vector3& startPosition);
    void SyncChestOpened(const OwnedChest& status);
    bool CheckRevealReadyChestExists() const;
    Event<const OwnedChest&> OnChestRevealReady;

private:
    void RefreshSlotPositions();
    void TellReady(const OwnedChest& status) { OnChestRevealReady(status); }
    FieldChestSlot* SlotOf(const OwnedChest& status) const;

    float _horizontalSpacing = 0.5f, _verticalSpacing = 0.5f;
    std::vector<Ref<FieldChestSlot>> _slots;
    FIELDS(FieldChestSlotModule, void, _horizontalSpacing, _verticalSpacing, _slots)
    float _2ndLine_YOffeset = 0; // the ground is level
    // Until the first update it is -1, and RefreshSlotPositions takes zero or less as all slots.
    int32_t _unlockedCount = -1;
};

// The house where chests are opened. It takes the one that the hero carries, and grows with its slots.
class ChestStore : public BuildingBase {
public:
    static constexpr float ManySlotsRangeZ = 3.86f; // the range moves out of their way

    int32_t MaxLevel() const override;
    int32_t GetLimitMaxLevel() const override;
    Infos GetUpgradeInfos(int32_t curLevel) const override;
    Costs GetUpgradeCostInfos(int32_t curLevel) const override;
    void OnInit() override;
    void OnInstalled(bool isNewBuilding) override;
    void OnRelease() override;
    void OnUpgradeLevel(int32_t level) override;
    void OnEnterBuildingRange() override;
    void OnExitBuildingRange() override;
    void OnClickUpgradeButton() override { ShowUpgradeView(); }

private:
    void InsertBox();
    void Listen(bool isOn);
    void OnChestAcquired(const OwnedChest& status);
    void OnChestOpened(const OwnedChest& status);
    void OnChestRevealReady(const OwnedChest&) { CheckBoxRevealReady(); }
    void OnChangeMaxSlotCount(int32_t count);
    void CheckBoxRevealReady();
    void RecalculateInteractionPlacePosition(int32_t unlockedCount);

    Ref<InteractionPlace> _insertPlace;
    Ref<SceneObject> _readySign;
    // Its slots are filled only from OnInstalled on. Before that the module is hidden.
    Ref<FieldChestSlotModule> _slotModule;
    FIELDS(ChestStore, BuildingBase, _insertPlace, _readySign, _slotModule)
};

} // namespace Vantrel
