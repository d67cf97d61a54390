/*
 * Shows the progress of the main quest on a temple with pillars, a growing building and a veil of
 * clouds. Init brings them straight to the state that BossLine reports; later, OnMainQuestCleared
 * asks the camera for a visit to show the change. When a visit starts, camera and world are held;
 * when its FinishCallback comes, the show runs as a routine that must close with EndVisit, or both
 * stay held. Once the whole main group is done, a second kind of visit makes the pillars leap one
 * after another.
 */
#include "Game/Quest/MainQuestObject.h"
#include "Engine/Core/Log.h"
#include "Engine/Platform/Files.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Quest/BossLine.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/StageData.h"
#include "Game/Types/GameScene.h"
#include "Game/UI/LocationOpenFXView.h"

namespace Vantrel {

COMPONENT(MainQuestPillar)
COMPONENT(MainQuestObject)
static constexpr const char* EndSeenKey = "IsEndSeen";

// ---- Pillars

void MainQuestPillar::Unlock() {
    // The exchange sets the flag and returns its old value, so a second call plays nothing. Leap
    // ignores the flag, which lets the finale play the show again on pillars that are already
    // awake.
    if (!std::exchange(_unlocked, true)) Leap();
}
void MainQuestPillar::Leap() {
    _AMT_Status->Play("Unlock", BASE_LAYER);
    ParticleSystem::PlayOnce(GetObject(), "Fx_Stone_Wakes");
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
    // An index set after Start but before the scene is ready still counts; -1 is the value of a
    // pillar that never got one.
    co_await Until(&GameScene::IsReady);
    if (_targetMainQuestIndex == -1)
        Log::Error("[MainQuestPillar] the pillar's main-quest index is not set. (gameObject.name=" + Name() + ")");
}

// ---- The temple

void MainQuestObject::Init() {
    RefreshAllPillars();
    int32_t cleared = BossLine::GetMainQuestClearCount();
    SetTempleProgression(cleared);
    // One beaten boss is enough to lift the clouds, and true shows them already gone instead of
    // playing the reveal.
    if (cleared > 0) RevealCloudVeil(true);
    QuestManager::OnQuestAllCleared.Add(this, &MainQuestObject::OnAllQuestsCleared);
    if (QuestManager::IsFinishQuestGroup(QuestManager::MAIN_QUEST_GROUP_ID) && !Preferences::Has(EndSeenKey))
        OnAllQuestsCleared(QuestManager::MAIN_QUEST_GROUP_ID); // the game was closed before it came
}
void MainQuestObject::Release() { QuestManager::OnQuestAllCleared.Remove(this, &MainQuestObject::OnAllQuestsCleared); }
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

// The temple must show this boss as beaten at once. With 2 counted and this one not yet cleared it
// gets 2 + 1 = 3; if this one is already cleared, nothing is added.
void MainQuestObject::OnMainQuestCleared(int32_t mainQuestIndex) {
    ShowUnlockEffect(mainQuestIndex);
    // The quests count this one only after they have told the world.
    SetTempleProgression(BossLine::GetMainQuestClearCount() + !BossLine::IsMainQuestCleared(mainQuestIndex));
}
// Reserves a flight with two callbacks that run later. Both hold a Ref and test it, as the temple
// may be gone by then; the show handed in captures a plain this and relies on that test. On false
// the show will not run, and the caller has to bring about the final state without it.
bool MainQuestObject::Visit(const std::string& key, std::function<void()> show) {
    CameraFocusInfo visit{.KeyName = key,
                          .TargetTF = GetObject(),
                          .DurationTime = _durationTime,
                          .Radius = _radius,
                          .Azimuth = _azimuth,
                          .Elevation = _elevation};
    visit.StartCallBack = [self = Ref<MainQuestObject>(this)] {
        if (!self) return;
        // Kept in members, the holds outlast this callback and the flight, until EndVisit empties
        // them.
        self->_cameraRest = CameraManager::Wait();
        self->_worldRest = TimeManager::Stop();
    };
    visit.FinishCallback = [self = Ref<MainQuestObject>(this), show = std::move(show)] {
        if (self) show();
    };
    return CameraManager::ReserveFocusCamera(visit);
}
void MainQuestObject::ShowUnlockEffect(int32_t targetMainQuestIndex) {
    if (Visit(CameraManager::GetMainObjectKey(), [=, this] { PlayFocusFx(targetMainQuestIndex); })) return;
    if (MainQuestPillar* pillar = GetPillarByIndex(targetMainQuestIndex)) pillar->Unlock(); // nobody will come to see it
    // Index 0 is the first boss, whose fall lifts the clouds. With no camera there, they go at
    // once.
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
    // Each wait has a deadline by Time::Now(): begun at 100, it gives up at 105 even if the
    // animator never arrives in Unlocked, so EndVisit is still reached.
    double finish = Time::Now() + MAX_ANIM_TIME;
    // Without a pillar for this index the wait is just one frame.
    do co_await NextFrame();
    while (pillar && !pillar->IsUnlocked() && Time::Now() < finish);

    auto* banner = ViewManager::GetView<LocationOpenFXView>();
    // Index 0 opens stage 2 and index 3 opens stage 5. A boss whose number lies beyond MaxStage
    // opens nothing, and the banner is left out.
    int32_t stage = targetMainQuestIndex + 2; // which this boss opens
    if (banner && stage <= StageData::MaxStage()) {
        banner->Show(stage);
        finish = Time::Now() + MAX_ANIM_TIME;
        // The wait also ends when the banner is switched off before its animation is over.
        do co_await NextFrame();
        while (banner->GetObject()->IsActive() && !banner->IsFinishAnim() && Time::Now() < finish);
    }
    EndVisit();
}

// ---- The end: all six stones leap for joy

void MainQuestObject::OnAllQuestsCleared(int32_t group) {
    if (group != QuestManager::MAIN_QUEST_GROUP_ID) return;
    // With no visit, EndSeenKey stays unwritten, so the next Init tries again.
    Visit("TheEnd", [this] { StartRoutine(Co_TheEnd()); }); // after the last stone's, which may still wait
}
Routine MainQuestObject::Co_TheEnd() {
    for (auto& pillar : _pillarList) {
        pillar->Leap();
        SoundManager::PlaySfx("MainQuestUnlock", 0.6f);
        // The leaps overlap, since nobody waits for one to end: six pillars take 1.8 seconds, and
        // the applause follows a second later.
        co_await Seconds(0.3f);
    }
    co_await Seconds(1);
    SoundManager::PlaySfx("VictoryApplause", 0.8f);
    co_await Seconds(1.2f);
    if (auto* banner = ViewManager::GetView<LocationOpenFXView>()) {
        banner->ShowTheEnd();
        // Written only once the banner is up. If the game closes earlier in the finale, Init finds
        // no key and starts it again.
        Preferences::SetInt(EndSeenKey, 1);
        co_await Seconds(LocationOpenFXView::SHOW_TIME);
    }
    EndVisit();
}

} // namespace Vantrel
