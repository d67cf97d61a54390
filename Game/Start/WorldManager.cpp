/*
 * Holds the loaded world together with its saved record and links them to quests, stages and
 * buildings. OnInit fetches the record and starts listening to quests, LoadStage then starts a
 * world in a fixed order, and OnRelease undoes both. Between these, triggers and kills come in
 * through EnterStage and UnlockedStage_EnemyKill, which update the record and reserve a save. Many
 * calls may come before the record or the world exists, so they test for it and return a fallback
 * or do nothing.
 */
#include "Game/DivadaVadad/WorldManager.h"
#include "Engine/Rendering/Mood.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/Player.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/Building/BuildingManager.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/LandWatch.h"
#include "Game/Minimap/MinimapManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/MainQuestObject.h"
#include "Game/Quest/QuestDisplay.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_World.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/QuestData.h"
#include "Game/UI/FadeOutView.h"
#include "Game/UI/LocationNameToastView.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

WorldManager::WorldManager() : _buildingManager(std::make_unique<BuildingManager>()) {}
// Defined here, where BuildingManager is a complete type, because the unique_ptr needs that to
// delete it.
WorldManager::~WorldManager() = default;

bool WorldManager::OnInit() {
    // The record doubles as the mark of being initialised. A repeated call returns before the
    // quest events are added again, and a call that found no record adds none, so it can be tried
    // later.
    if (_saveDataWorld) return true;
    _saveDataWorld = SaveDataManager::GetData<SaveData_World>();
    if (!_saveDataWorld) return false;
    QuestManager::OnQuestAchieved.Add(this, &WorldManager::OnQuestChanged);
    QuestManager::OnQuestReceived.Add(this, &WorldManager::OnQuestChanged);
    return true;
}
void WorldManager::OnRelease() {
    // With the record gone first, getters give their fallbacks and setters save nothing while the
    // rest is released. It also lets OnInit subscribe afresh.
    _saveDataWorld = nullptr;
    QuestManager::OnQuestAchieved.Remove(this, &WorldManager::OnQuestChanged);
    QuestManager::OnQuestReceived.Remove(this, &WorldManager::OnQuestChanged);
    if (_world) _world->Release();
    _buildingManager->Release();
    _stageController.Release();
}

// Starts a world whose OnCreate has run. The order matters: the world's spawners and gates are set
// up before the battle is reset, and the hero is initialised before his position chooses the mood.
// The quests go on before the camera and the markers ask for the current ones.
void WorldManager::LoadStage(World* world) {
    _world = world;
    _startingPosition = world->TF_Start()->Position();
    CameraManager::Instance()->ResetCameraFocus();
    MinimapManager::Remap(Player::Instance()->GetObject(), TF_WorldCenter());
    world->Init();
    _stageController.Init(world->StageBlockers());
    BattleManager::ResetBattle(world);

    Player* hero = Player::Instance();
    hero->Init(E_Camp::Ally);
    Mood::Set(world->MoodOf(LandWatch::StageAt(*world, hero->CurPosition()))); // he may have left the game in another land
    hero->RecalculateOriginStat();
    _buildingManager->Init(world->Buildings()); // their arrows begin at his body
    TotalPowerManager::FollowHero();
    // Runs once per record: the flag is set and its save reserved straight after the first
    // settings are given.
    if (!OnBoardingManager::AppFirstStarted()) {
        hero->FirstGameStartSetting();
        OnBoardingManager::SetAppFirstStarted(true);
        OnBoardingManager::ReserveSave();
    }
    QuestManager::GoOn();
    // Both conditions are needed: a hero who has not yet picked up the dagger is rightly without
    // weapons and gets none here.
    if (OnBoardingManager::IsDaggerEat() && Arsenal::OwnList().IsEmpty()) // the record of his weapons was lost
        WeaponSlots::EquipMainWeapon(Arsenal::AcquireWeapon(Player::DAGGER_DEFAULT_WEAPON_ID));
    QuestDisplay::FocusCameraToQuest(QuestManager::CurrentQuest());
    UpdateTargetQuestMarker();
    hero->LayOutChests();
}

// ---- Stages

int32_t WorldManager::UnlockedStage() const { return _saveDataWorld ? _saveDataWorld->UnlockedStage : 0; }
void WorldManager::SetUnlockedStage(int32_t value) {
    // The unlocked stage only rises. With 4 on record, a 3 or another 4 is ignored and no save is
    // reserved.
    if (!_saveDataWorld || value <= _saveDataWorld->UnlockedStage) return;
    _saveDataWorld->UnlockedStage = value;
    ReserveSave();
}
int32_t WorldManager::CurrentStage() const { return _saveDataWorld ? _saveDataWorld->CurrentStage : 0; }
void WorldManager::SetCurrentStage(int32_t value) {
    if (!_saveDataWorld) return;
    _saveDataWorld->CurrentStage = value;
    ReserveSave();
}

void WorldManager::EnterStage(int32_t stage) {
    WorldManager& self = Instance();
    // Walking about within the recorded stage sets off neither the mood nor the toast again. Under
    // a dark screen the mood changes at once, as nobody would see it fade.
    if (self.CurrentStage() == stage) return;
    self.SetCurrentStage(stage);
    if (self._world) Mood::Set(self._world->MoodOf(stage), FadeOutView::IsDark() ? 0 : World::MOOD_CHANGE_TIME);
    if (auto* toast = ViewManager::GetView<LocationNameToastView>()) toast->Show(stage);
}

// Boss indices begin at 0, so index 1 opens stage 3. Killing an earlier boss again cannot lower
// the record, since SetUnlockedStage refuses smaller values.
void WorldManager::UnlockedStage_EnemyKill(int32_t /*enemyId*/, int32_t bossIndex) {
    if (_world && _world->MainQuestObject()) _world->MainQuestObject()->OnMainQuestCleared(bossIndex);
    _stageController.UnlockStageBlock(bossIndex + 2); // the first boss opens stage 2
    SetUnlockedStage(bossIndex + 2);
}

// ---- Buildings

BuildingController* WorldManager::GetBuildingController(int32_t id) const { return _buildingManager->GetBuildingController(id); }
// The key leads to a row of the building table and the row's id to the controller. An unknown key
// gives null, which GetBuildingLevel turns into level 0.
BuildingController* WorldManager::GetBuildingController(std::string_view key) const {
    auto* row = DataBase::Get<BuildingData>(key);
    return row ? GetBuildingController(row->id) : nullptr;
}
bool WorldManager::TryGetBuildingObject(int32_t id, BuildingBase*& building) const {
    return _buildingManager->TryGetBuildingObject(id, building);
}
int32_t WorldManager::BonfireLevel() const { return _buildingManager->BonfireLevel(); }
void WorldManager::SetBonfireLevel(int32_t level) { _buildingManager->SetBonFireLevel(level); }
void WorldManager::ReserveSaveBuilding() { _buildingManager->ReserveSave(); }

int32_t WorldManager::GetBuildingLevel(const std::string& key) const {
    BuildingController* controller = GetBuildingController(key);
    return controller ? controller->CurLevel() : 0;
}
void WorldManager::ChangeChestBuildingModel(const std::string& name) {
    if (BuildingController* house = GetBuildingController(BuildingData::ChestHouse)) house->ChangeBuildingModel(name);
}
void WorldManager::CheatResetMainQuestObject() {
    if (_world && _world->MainQuestObject()) _world->MainQuestObject()->RefreshAllPillars();
}

// ---- Where enemies live

EnemySpawner* WorldManager::FindEnemySpawnGroup(int32_t enemyId) const {
    return _world ? _world->EnemySpawnContainer()->GetSpawnGroup(enemyId) : nullptr;
}
void WorldManager::CheatToggleInvinsibleEnemySpawner(bool isOn) {
    if (_world) _world->EnemySpawnContainer()->CheatSetInvinsible(isOn);
}
void WorldManager::UpdateTargetQuestMarker() { // the quests come before the world
    // Quest changes that arrive before a world is set are skipped here; LoadStage makes up for
    // them by calling this at its end.
    if (_world) _world->EnemySpawnContainer()->UpdateTargetQuestMarker(QuestManager::GetQuestTargetUnitIDList());
}

// ---- The record's other members

int64_t WorldManager::LastAppExitTick() const { return _saveDataWorld ? _saveDataWorld->LastAppExitTick : -1; }
void WorldManager::SetLastAppExitTick(int64_t value) {
    if (!_saveDataWorld) return;
    _saveDataWorld->LastAppExitTick = value;
    ReserveSave();
}
int64_t WorldManager::CurTotalAcculateTime() const { return _saveDataWorld ? _saveDataWorld->CurTotalAcculateTime() : 0; }
Vector3 WorldManager::LoadedPlayerPosition() const { return _saveDataWorld ? _saveDataWorld->PlayerPosition : Vector3(); }
void WorldManager::ReserveSave() {
    if (_saveDataWorld) _saveDataWorld->ReserveSave();
}

// The hero comes back at home once the bonfire is unlocked and at the start until then. If that
// point does not exist, the origin is returned.
Vector3 WorldManager::RebirthPosition() const {
    SceneObject* point = OnBoardingManager::IsBoneFireUnlocked() ? TF_Home() : TF_Start();
    return point ? point->Position() : Vector3();
}

} // namespace Vantrel
