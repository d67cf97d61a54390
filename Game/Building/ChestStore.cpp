/*
 * Shows the chests that ChestManager holds in slots before the house, counts them down and takes
 * in new ones from the hero. ChestStore listens to ChestManager and passes each change to
 * FieldChestSlotModule, which finds the slot. News of a finished chest goes the other way, from
 * slot through module to house, where it lights the ready sign. A slot does not trust its own
 * timer: it asks ChestManager again when the timer rings, on resume and before the management view
 * opens. Listeners are hooked up in OnInstalled, so OnRelease undoes them only for an installed
 * house.
 */
#include "Game/Building/ChestStore.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Framework/Util/TimeUtil.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingLevels.h"
#include "Game/Chest/ChestManagementView.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Statics/ChestData.h"
#include "Game/UI/LobbySideMenuButtons.h"

namespace Vantrel {

COMPONENT(FieldChestSlot)
COMPONENT(FieldChestSlotModule)
COMPONENT(ChestStore)

// ---- A slot

void FieldChestSlot::Init() {
    ClearSlot();
    _timer.RemoveAllAlarmListener();
    // When the timer rings, the slot asks the wall clock again instead of taking the chest for
    // finished, so a timer that ran ahead is simply started anew.
    _timer.AddAlarmListener(this, &FieldChestSlot::SyncRemainTime);
}
void FieldChestSlot::Release() {
    ClearSlot();
    _timer.RemoveAllAlarmListener();
}
// Also the first step of filling a slot, so a slot can be set twice without two models under the
// anchor. _complete keeps its state here, which is why IsRevealReady looks at _status too.
void FieldChestSlot::ClearSlot() {
    for (SceneObject* chest : _chestAnchor->Children()) Destroy(chest);
    _canvas->SetActive(false);
    _status = nullptr;
    _sinceText = 0;
    _timer.Stop();
}
FieldChest* FieldChestSlot::SetChestStatus(OwnedChest status) {
    ClearSlot();
    if (!status) return nullptr;
    _status = std::move(status);
    FieldChest* chest = FieldChest::Create(_status->ID_Chest, _chestAnchor.Get());
    if (chest) chest->SetInteractable(false);
    _canvas->SetActive(true);
    // _status must be set by now, as SyncRemainTime does nothing without it. For a chest whose
    // time is already up this call raises OnChestRevealReady at once, before SetChestStatus
    // returns.
    SyncRemainTime();
    return chest;
}
void FieldChestSlot::AcquireChest(OwnedChest status, const Vector3& startPosition) {
    if (FieldChest* chest = SetChestStatus(std::move(status))) StartRoutine(Co_FlyIn(chest, startPosition));
}
Routine FieldChestSlot::Co_FlyIn(Ref<FieldChest> chest, Vector3 from) {
    constexpr float Duration = 0.5f, JumpHeight = 2;
    // The chest is a Ref and is tested on each round, because ClearSlot may destroy the model in
    // mid-flight. At 0.25 of the 0.5 seconds u is 0.5: halfway along the line, lifted by twice
    // what the curve gives there.
    for (float elapsed = 0; elapsed < Duration && chest; elapsed += TimeManager::DeltaTime()) {
        float u = elapsed / Duration;
        float height = JumpHeight * SO_ConfigData::Instance()->ItemPopOutYCurve.Evaluate(u);
        chest->GetObject()->SetPosition(Lerp(from, _chestAnchor->Position(), u) + Vector3::Up * height);
        co_await NextFrame();
    }
    // The last u in the loop is below 1, so the chest is still short of its place and is set on
    // the anchor here.
    if (chest) chest->GetObject()->SetLocalPosition({});
}

// The wall clock says how far it is; the timer only shows it.
void FieldChestSlot::SyncRemainTime() {
    if (!_status) return;
    if (float left = ChestManager::SecondsToReveal(*_status); left > 0) {
        int64_t all = _status->RevealFinishTimeTick - _status->RevealStartTimeTick;
        // Both values get one second more, because the text cuts off fractions: with 19.6 seconds
        // left the timer holds 20.6 and shows 20. It also puts the alarm behind the true end, so
        // the check that it triggers finds the chest finished. A chest of 60 seconds with 20 left
        // starts at 61 and is set to 21.
        _timer.StartTimer(float(double(all) / Time::TicksPerSecond) + 1);
        _timer.SetRemainTime(left + 1);
        ShowRemainTimeUI();
    } else {
        _timer.Stop();
        ShowFinishedRevealUI();
    }
}
void FieldChestSlot::ShowRemainTimeUI() {
    _progress->SetActive(true);
    _complete->SetActive(false);
    UpdateRemainTimeUI();
}
void FieldChestSlot::ShowFinishedRevealUI() {
    _progress->SetActive(false);
    _complete->SetActive(true);
    // Raised after _complete is on, since the house answers by asking IsRevealReady. It is raised
    // again on each later sync of a finished chest, so a listener must bear repeats.
    OnChestRevealReady(_status);
}
void FieldChestSlot::UpdateRemainTimeUI() {
    _progressBar->SetText(TimeUtil::GetRemainTimeText_ms(int(_timer.RemainTime())));
    _progressBar->SetProgress(_timer.ElapsedRate());
}
void FieldChestSlot::Update() {
    if (_timer.TimeOver()) return;
    _timer.ElapsedTime(Time::DeltaTime());
    _sinceText += Time::DeltaTime();
    // The text is drawn anew about five times a second, not each frame. The timer is asked a
    // second time because it may have run out just above, and then the finished look must not be
    // painted over.
    if (_sinceText <= 0.2f || _timer.TimeOver()) return;
    UpdateRemainTimeUI();
    _sinceText = 0;
}

// ---- All of them

void FieldChestSlotModule::Init(int32_t unlockedCount, const std::vector<OwnedChest>& ownedList) {
    for (const Ref<FieldChestSlot>& slot : _slots) {
        // Init and the listener come before UpdateAllChestSlots, because filling a slot may report
        // a finished chest at once and that report would otherwise be lost. Clear keeps a second
        // Init from adding TellReady twice.
        slot->Init();
        slot->OnChestRevealReady.Clear();
        slot->OnChestRevealReady.Add(this, &FieldChestSlotModule::TellReady);
    }
    UpdateAllChestSlots(unlockedCount, &ownedList);
}
void FieldChestSlotModule::Release() {
    for (const Ref<FieldChestSlot>& slot : _slots) slot->Release();
}
// Entry i of the list goes to slot i, and open slots past its end are emptied. Without a list the
// open slots keep their chests, and just the closed ones are cleared.
void FieldChestSlotModule::UpdateAllChestSlots(int32_t unlockedCount, const std::vector<OwnedChest>* ownedList) {
    _unlockedCount = unlockedCount;
    for (size_t i = 0; i < _slots.size(); ++i) {
        bool isOpen = int32_t(i) < unlockedCount;
        if (!isOpen) _slots[i]->ClearSlot();
        _slots[i]->GetObject()->SetActive(isOpen);
        if (isOpen && ownedList) _slots[i]->SetChestStatus(i < ownedList->size() ? (*ownedList)[i] : nullptr);
    }
    RefreshSlotPositions();
}
void FieldChestSlotModule::RefreshSlotPositions() {
    int32_t count = _unlockedCount > 0 ? _unlockedCount : int32_t(_slots.size());
    // Up to three slots stand in one row, from four on in two, with the odd one in front. Five
    // slots give first = 3: the front places are -1, 0 and 1, the back ones -0.5 and 0.5, each
    // times _horizontalSpacing, so both rows are centred on the module.
    int32_t first = count < 4 ? count : (count + 1) / 2; // the rest stands behind
    for (int32_t i = 0; i < int32_t(_slots.size()); ++i) {
        bool isBehind = i >= first;
        float place = float(isBehind ? i - first : i) - float((isBehind ? count - first : first) - 1) / 2;
        _slots[size_t(i)]->GetObject()->SetPosition(GetObject()->Position() + Vector3(place * _horizontalSpacing,
                                                                                      isBehind ? _2ndLine_YOffeset : 0,
                                                                                      isBehind ? _verticalSpacing : 0));
    }
}
void FieldChestSlotModule::SyncAllChestRemainTime() {
    for (const Ref<FieldChestSlot>& slot : _slots) slot->SyncRemainTime();
}
FieldChestSlot* FieldChestSlotModule::SlotOf(const OwnedChest& status) const {
    // A null status gives -1, which as size_t is larger than any slot count, so this one
    // comparison turns away null, negative and too large indexes alike.
    size_t index = size_t(status ? status->SlotIndex : -1);
    return index < _slots.size() ? _slots[index].Get() : nullptr;
}
void FieldChestSlotModule::SyncChestAcquired(const OwnedChest& status, const Vector3& startPosition) {
    if (FieldChestSlot* slot = SlotOf(status)) slot->AcquireChest(status, startPosition);
}
void FieldChestSlotModule::SyncChestOpened(const OwnedChest& status) {
    if (FieldChestSlot* slot = SlotOf(status)) slot->ClearSlot();
}
bool FieldChestSlotModule::CheckRevealReadyChestExists() const {
    return std::ranges::any_of(_slots, [](const Ref<FieldChestSlot>& slot) { return slot->IsRevealReady(); });
}

// ---- The house

int32_t ChestStore::MaxLevel() const { return BuildingLevels<BuildingChestStoreData>::Count(); }
int32_t ChestStore::GetLimitMaxLevel() const { return BuildingLevels<BuildingChestStoreData>::Limit(); }
BuildingBase::Infos ChestStore::GetUpgradeInfos(int32_t curLevel) const {
    auto line =
        BuildingLevels<BuildingChestStoreData>::Line(Resources::Load<Sprite>("Quest/Icon/Chest_SlotOpen"), "Chests", curLevel, " > ",
                                                     [](const BuildingChestStoreData& row) { return std::to_string(row.UnlockCount); });
    return Infos({line});
}
BuildingBase::Costs ChestStore::GetUpgradeCostInfos(int32_t curLevel) const {
    auto* row = DataBase::Get<BuildingChestStoreData>(curLevel);
    // No row for the level means no costs, told by nullopt and not by an empty list.
    return row ? Costs(row->GetUpgradeCurrencyInfos()) : std::nullopt;
}

void ChestStore::OnInit() {
    _slotModule->GetObject()->SetActive(false);
    _insertPlace->GetObject()->SetActive(false);
    // No slot has a chest yet, so this puts the sign out until the installed house finds a
    // finished one.
    CheckBoxRevealReady();
    RecalculateInteractionPlacePosition(ChestManager::UnlockedSlotCount());
}
void ChestStore::OnInstalled(bool) {
    _insertPlace->GetObject()->SetActive(true);
    _insertPlace->Init([this] { InsertBox(); }, nullptr);
    _slotModule->GetObject()->SetActive(true);
    // Hooked up before Init, so that chests which finished while the game was closed light the
    // sign during the first fill.
    _slotModule->OnChestRevealReady.Add(this, &ChestStore::OnChestRevealReady);
    _slotModule->Init(ChestManager::UnlockedSlotCount(), ChestManager::OwnChestList());
    Listen(true);
    if (!OnBoardingManager::Feature_ChestSpawn()) OnBoardingManager::SetFeature_ChestSpawn(true);
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenChestStore, true);
}
void ChestStore::OnRelease() {
    if (BuildingState() != BuildingStateType::Installed) return;
    _slotModule->OnChestRevealReady.Clear();
    _slotModule->Release();
    Listen(false);
}
void ChestStore::Listen(bool isOn) {
    ChestManager::OnChestAcquired.Listen(isOn, this, &ChestStore::OnChestAcquired);
    ChestManager::OnChestOpened.Listen(isOn, this, &ChestStore::OnChestOpened);
    ChestManager::OnChangeMaxSlotCount.Listen(isOn, this, &ChestStore::OnChangeMaxSlotCount);
}
void ChestStore::OnUpgradeLevel(int32_t level) { // it looks as its slots are many
    Log::Info("[building]{0} level({1})", "ChestStore", level);
    // The model is looked up by the number of open slots, not by the level, which is only logged.
    // Without a row for that number the old model stays and nothing is counted.
    auto* look = DataBase::Get<ChestSlotUnlockCostData>(ChestManager::UnlockedSlotCount());
    if (!look) return;
    GenerateBuildingModel(look->BuildingName);
    CountLevel();
    GlobalEventManager::SetEventCount(E_GlobalEventType::Chest_SlotOpen, ChestManager::UnlockedSlotCount(), 0); // the first one is a gift
}

void ChestStore::OnEnterBuildingRange() {
    using enum E_TutoProgress;
    E_TutoProgress step = OnBoardingManager::TutoProgress();
    // Leaves before the camera or any view is touched.
    if (step == PurchaseKeyHouse || step == KeyHouseBuilt || step == PickUpChest) return; // the hero is on his way to his first chest
    CameraManager::Instance()->ZoomInBuilding();
    ViewManager::HideView<LobbySideMenuButtons>();
    _slotModule->SyncAllChestRemainTime();
    ViewManager::ShowView<ChestManagementView>(
        [self = Ref<ChestStore>(this)] {
            ViewManager::ShowView<LobbySideMenuButtons>();
            if (self) self->OnExitBuildingRange();
        },
        {ChestManager::OwnChestList()});
}
void ChestStore::OnExitBuildingRange() {
    CameraManager::Instance()->ZoomOutBuilding();
    ViewManager::HideView<ChestManagementView>();
    Player::Instance()->TerminateState();
}

void ChestStore::InsertBox() { Player::Instance()->AcquireChest_HomePlace(); }
void ChestStore::OnChestAcquired(const OwnedChest& status) {
    // The flight starts where the hero carries things, read at the moment of the event.
    _slotModule->SyncChestAcquired(status, Player::Instance()->Skin()->TF_Carry()->Position());
}
void ChestStore::OnChestOpened(const OwnedChest& status) {
    // The slot is emptied first, or the opened chest would still count as ready and keep the sign
    // lit.
    _slotModule->SyncChestOpened(status);
    CheckBoxRevealReady();
}
void ChestStore::OnChangeMaxSlotCount(int32_t count) {
    _slotModule->SyncMaxSlotCount(count);
    RecalculateInteractionPlacePosition(count);
}
void ChestStore::CheckBoxRevealReady() { _readySign->SetActive(_slotModule->CheckRevealReadyChestExists()); }

void ChestStore::RecalculateInteractionPlacePosition(int32_t unlockedCount) {
    SceneObject* range = Core()->BuildingRange->GetObject();
    Vector3 place = range->LocalPosition();
    // More than three is also where RefreshSlotPositions begins a second row. The range is moved
    // along z only, and is not moved back for a smaller count.
    if (unlockedCount > 3) range->SetLocalPosition({place.x, place.y, ManySlotsRangeZ});
}

} // namespace Vantrel
