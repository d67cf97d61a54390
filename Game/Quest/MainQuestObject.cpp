#include "Game/Quest/MainQuestObject.h"
#include "Engine/Core/Log.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Quest/BossLine.h"
#include "Game/Statics/StageData.h"
#include "Game/Types/GameScene.h"
#include "Game/UI/LocationOpenFXView.h"

namespace Vantrel {

COMPONENT(MainQuestPillar)
COMPONENT(MainQuestObject)

// ---- Pillars

void MainQuestPillar::Unlock() {
    if (std::exchange(_unlocked, true)) return;
    _AMT_Status->Play("Unlock", BASE_LAYER);
    ParticleSystem::AddTo(GetObject(), "Fx_Stone_Wakes");
}
void MainQuestPillar::SetUnlockedState() {
    _AMT_Status->Play("Unlocked", BASE_LAYER);
    _unlocked = true;
}
void MainQuestPillar::SetLockedState() {
    _AMT_Status->Play("Locked", BASE_LAYER);
    _unlocked = false;
}
Routine MainQuestPillar::Co_CheckIndex() {
    co_await Until(&GameScene::IsReady);
    if (_targetMainQuestIndex == -1)
        Log::Error("[MainQuestPillar] the pillar's main-quest index is not set. (gameObject.name=" + Name() + ")");
}

// ---- The temple

void MainQuestObject::Init() {
    RefreshAllPillars();
    int32_t cleared = BossLine::GetMainQuestClearCount();
    SetTempleProgression(cleared);
    if (cleared > 0) RevealCloudVeil(true);
}
void MainQuestObject::RefreshAllPillars() {
    for (auto& pillar : _pillarList) {
        if (BossLine::IsMainQuestCleared(pillar->TargetMainQuestIndex()))
            pillar->SetUnlockedState();
        else
            pillar->SetLockedState();
    }
}
MainQuestPillar* MainQuestObject::GetPillarByIndex(int32_t bossIndex) const {
    for (auto& pillar : _pillarList)
        if (pillar->TargetMainQuestIndex() == bossIndex) return pillar.Get();
    return nullptr;
}
void MainQuestObject::ResetAllPillars() {
    HideCloudVeil();
    for (auto& pillar : _pillarList) pillar->SetLockedState();
    BossLine::CheatResetMainQuestObject();
}

void MainQuestObject::OnMainQuestCleared(int32_t mainQuestIndex) {
    ShowUnlockEffect(mainQuestIndex);
    // The quests count this one only after they have told the world.
    SetTempleProgression(BossLine::GetMainQuestClearCount() + !BossLine::IsMainQuestCleared(mainQuestIndex));
}
void MainQuestObject::ShowUnlockEffect(int32_t targetMainQuestIndex) {
    CameraFocusInfo visit{.KeyName = CameraManager::GetMainObjectKey(),
                          .TargetTF = GetObject(),
                          .DurationTime = _durationTime,
                          .Radius = _radius,
                          .Azimuth = _azimuth,
                          .Elevation = _elevation};
    visit.StartCallBack = [self = Ref<MainQuestObject>(this)] {
        if (!self) return;
        self->_cameraRest = CameraManager::Wait();
        self->_worldRest = TimeManager::Stop();
    };
    visit.FinishCallback = [self = Ref<MainQuestObject>(this), targetMainQuestIndex] {
        if (self) self->PlayFocusFx(targetMainQuestIndex);
    };
    if (CameraManager::ReserveFocusCamera(visit)) return;
    if (MainQuestPillar* pillar = GetPillarByIndex(targetMainQuestIndex)) pillar->Unlock(); // nobody will come to see it
    if (targetMainQuestIndex == 0) RevealCloudVeil(true);
}
void MainQuestObject::PlayFocusFx(int32_t targetMainQuestIndex) {
    if (MainQuestPillar* pillar = GetPillarByIndex(targetMainQuestIndex)) pillar->Unlock();
    if (targetMainQuestIndex == 0) RevealCloudVeil(false);
    StartRoutine(Co_FocusFx(targetMainQuestIndex));
}
Routine MainQuestObject::Co_FocusFx(int32_t targetMainQuestIndex) {
    SoundManager::PlaySfx("MainQuestUnlock");
    MainQuestPillar* pillar = GetPillarByIndex(targetMainQuestIndex);
    double finish = Time::Now() + MAX_ANIM_TIME;
    do co_await NextFrame();
    while (pillar && !pillar->IsUnlocked() && Time::Now() < finish);

    auto* banner = ViewManager::GetView<LocationOpenFXView>();
    int32_t stage = targetMainQuestIndex + 2; // which this boss opens
    if (banner && stage <= StageData::MaxStage()) {
        banner->Show(stage);
        finish = Time::Now() + MAX_ANIM_TIME;
        do co_await NextFrame();
        while (banner->GetObject()->IsActive() && !banner->IsFinishAnim() && Time::Now() < finish);
    }
    _cameraRest = _worldRest = {};
}

} // namespace Vantrel
