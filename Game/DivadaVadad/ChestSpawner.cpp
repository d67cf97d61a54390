/*
 * Runs the places where chests appear and the chests that lie there. A spawner asks ChestManager
 * whether a chest is due; if so it creates a FieldChest and listens to it, otherwise it starts a
 * timer whose alarm asks again. When the hero takes the chest, its event reports that to the
 * manager and the next wait begins. What is due and when is kept in the shared status, not in the
 * timer, which only counts down to it. Init must have found that status before anything else here
 * can work.
 */
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Resources/Template.h"
#include "Engine/Text/Format.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Game/Battle/Player.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Statics/ChestData.h"
#include "Game/Types/Hero.h"
#include "Game/Types/Moment.h"

namespace Vantrel {

COMPONENT(FieldChest)
COMPONENT(ChestSpawner)

// ---- The chest

FieldChest* FieldChest::Create(int32_t chestId, SceneObject* parent) {
    auto* origin = Resources::Load<FieldChest>("DivadaVadad/EdibleItems/FieldChest");
    const ChestData* data = ChestData::Get(chestId);
    // Null for an unknown id or a missing template; the caller has to check.
    if (!origin || !data) return nullptr;
    FieldChest* chest = Copy(origin);
    chest->GetObject()->SetParent(parent);
    chest->GetObject()->ResetLocal();
    chest->_chestID = chestId;
    chest->GetComponent<ModelRenderer>()->SetModel(data->PrefabName);
    return chest;
}
std::unique_ptr<EdibleItemParam> FieldChest::ItemParam() const {
    auto param = std::make_unique<FieldChestParam>();
    param->ChestID = _chestID;
    // The receiver gets the chest object itself along with its id, so that the same object can be
    // carried on.
    param->EdibleItemMono = const_cast<FieldChest*>(this);
    return param;
}
// Says no if the hero carries a chest already or all slots are full. If both hold, the carried
// chest is the reason given.
bool FieldChest::CheckEdible() {
    if (!Player::Instance()->IsCarryingChest() && !ChestManager::IsFullSlot()) return true;
    OnEatFailed(Player::Instance()->IsCarryingChest() ? E_ChestEatFailError::Error_AlreadyCarringChest
                                                      : E_ChestEatFailError::Error_FullSmithyChestSlot);
    GetComponent<Animator>()->Play("Uneatable");
    return false;
}
// The base calls this after OnEatItem, so the spawner has heard of the taking by then. Without the
// clearing, taking the chest again elsewhere would tell the old spawner once more.
void FieldChest::AfterEatTask() {
    OnEatItem.Clear();
    OnEatFailed.Clear();
}
void FieldChest::HoldIn(SceneObject* arms) {
    GetObject()->SetParent(arms);
    GetObject()->ResetLocal();
    GetObject()->SetLocalScale(0.8f);
}
void FieldChest::SpitOut(const Vector3& startPos, float spitPower) {
    SetInteractable(false);
    // Any direction, and 0.8 to 1.5 times the power: a power of 2 lands 1.6 to 3 units away.
    float angle = Random::Range(0.f, 360.f) * Deg2Rad, distance = Random::Range(0.8f, 1.5f) * spitPower;
    StartRoutine(Co_Fly(startPos, startPos + Vector3(std::cos(angle), 0, std::sin(angle)) * distance));
}
Routine FieldChest::Co_Fly(Vector3 from, Vector3 to) {
    const float duration = 1.5f, height = 2;
    for (float time = 0; time < duration; time += TimeManager::DeltaTime()) {
        float way = time / duration;
        GetObject()->SetPosition(Lerp(from, to, way) + Vector3::Up * (height * SO_ConfigData::Instance()->ItemPopOutYCurve.Evaluate(way)));
        co_await NextFrame();
    }
    // The loop ends before the way reaches 1, so the last bit is set here. Only then can the chest
    // be taken, not in flight.
    GetObject()->SetPosition(to);
    SetInteractable(true);
}

// ---- Its place

void ChestSpawner::Init() {
    // A second call does nothing while the status is held. If the row or the status is missing,
    // nothing is subscribed and Update stays idle.
    if (_status) return;
    _data = DataBase::Get<ChestSpawnerData>(Name());
    _status = _data ? ChestManager::GetSpawnerStatus(_data->id) : nullptr;
    if (!_status) return Log::Error("ChestSpawnKey 를 찾을 수 없습니다! :key =" + Name());
    _respawnTimer.AddAlarmListener(this, &ChestSpawner::TryRespawnChest);
    _noticeTimer.AddAlarmListener(this, &ChestSpawner::HideNoticeText);
    TMP_respawnCoolTime->GetObject()->SetActive(false);
    HideNoticeText();
    OnBoardingManager::AddOpenAction(E_OpenContentsType::OpenChestStore, this, &ChestSpawner::OnOpened);
    ChestManager::OnChestForced.Add(this, &ChestSpawner::OnForced);
    // The listener hears only of later changes, so the present state is passed on by hand.
    OnOpened(OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenChestStore));
}
void ChestSpawner::Release() {
    OnBoardingManager::RemoveOpenAction(E_OpenContentsType::OpenChestStore, this, &ChestSpawner::OnOpened);
    ChestManager::OnChestForced.Remove(this, &ChestSpawner::OnForced);
    // Cleared after the listeners are removed, since OnOpened and CreateChest use the status
    // without a check.
    _status = nullptr;
}
void ChestSpawner::OnOpened(bool isOpen) {
    // A chest that the status already knows, perhaps from an earlier session, is only shown again;
    // a new one has to be granted by the manager.
    if (isOpen) _status->IsChestSpawned() ? CreateChest() : TryRespawnChest();
}
void ChestSpawner::OnForced(int32_t spawnerId) {
    if (spawnerId == _data->id) CreateChest();
}

void ChestSpawner::CreateChest() {
    // The status comes first: no object is made for a chest that the data doesn't have.
    if (!_status->IsChestSpawned()) {
        Log::Error("[ChestSpawner.CreateChest] 데이터에는 상자가 생성되지 않았는데 CreateChest가 불렸습니다!");
        return WaitChestRespawn();
    }
    FieldChest* chest = FieldChest::Create(_status->SpawnedChestID, _tf_Chest.Get());
    if (!chest) return TryPickUpChest(); // there is no such kind: the next one comes in its time
    // Both listeners belong to this one chest and go when it is taken; each new chest needs them
    // again.
    chest->OnEatItem.Add(this, &ChestSpawner::TryPickUpChest);
    chest->OnEatFailed.Add(this, &ChestSpawner::PickFailedChest);
    TMP_respawnCoolTime->GetObject()->SetActive(false);
}
void ChestSpawner::TryRespawnChest() { ChestManager::TryRespawnChest(_data->id) ? CreateChest() : WaitChestRespawn(); }
void ChestSpawner::WaitChestRespawn() {
    if (_status->IsChestSpawned()) return;
    // The remainder is asked for afresh each time, so a wait that began long ago starts the timer
    // with only what is left of it.
    float left = ChestManager::SecondsToRespawn(_data->id);
    if (left <= 0) {
        Log::Info("[ChestSpawner.WaitChestRespawn] FinishTime 이 Now 보다 이전입니다! : FinishTime={0}, NowTime={1}",
                  _status->RespawnFinishTimeTick, Moment::Now());
        return TryRespawnChest();
    }
    _respawnTimer.StartTimer(left);
    TMP_respawnCoolTime->GetObject()->SetActive(true);
    UpdateCoolTimeTMP();
}
void ChestSpawner::TryPickUpChest() {
    ChestManager::TryPickUpChest(_data->id);
    // If the manager still counts a chest as lying here, this returns at once and no countdown
    // appears.
    WaitChestRespawn();
}
void ChestSpawner::PickFailedChest(E_ChestEatFailError error) {
    if (error == E_ChestEatFailError::Unknown) return;
    TMP_NoticeText->SetText(error == E_ChestEatFailError::Error_FullSmithyChestSlot ? "All Chest Slots are Full!"
                                                                                    : "Already Have a Chest!");
    TMP_NoticeText->GetObject()->SetActive(true);
    _noticeTimer.StartTimer(2);
}
void ChestSpawner::UpdateCoolTimeTMP() {
    // Fractions are cut off: 125.7 seconds left show as 02 : 05.
    int seconds = int(_respawnTimer.RemainTime());
    TMP_respawnCoolTime->SetText(Format("NEXT CHEST:\n{0:D2} : {1:D2}", seconds / 60, seconds % 60));
}

void ChestSpawner::Update() {
    if (!_status) return;
    // The respawn timer runs only while the place is empty. Its alarm goes to TryRespawnChest,
    // which fills the place or waits anew.
    if (!_status->IsChestSpawned() && !_respawnTimer.TimeOver()) {
        _respawnTimer.ElapsedTime(Time::DeltaTime());
        UpdateCoolTimeTMP();
    }
    _noticeTimer.ElapsedTime(Time::DeltaTime());
    if (Input::IsPressed('C') && BuildSetting::IS_DEV()) { // another chest, now
        _status->RespawnFinishTimeTick = 0;
        ChestManager::TryRespawnChest(_data->id);
        CreateChest();
    }
}
void ChestSpawner::OnPause(bool isPaused) {
    bool isOpen = OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenChestStore);
    // The frame timer may have missed the time spent paused, so the wait is set again from the
    // manager, or ends at once if it is over.
    if (_status && !isPaused && isOpen && !_status->IsChestSpawned()) WaitChestRespawn();
}

} // namespace Vantrel
