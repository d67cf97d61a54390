/*
 * Shuts the way into a stage until it is unlocked, then shows it opening. Init opens the gate at
 * once, without a show, if the world's unlocked stage already reaches it. Otherwise TryUnlock
 * marks it open and books a camera visit, whose callbacks halt camera and world, run the opening
 * and let both go again. Meanwhile the barrier still blocks the way, so "opened" and "finished
 * opening" are separate flags. A touch by the hero swaps the sign for a notice for three seconds.
 */
#include "Game/DivadaVadad/StageBlocker.h"
#include "Engine/Core/Log.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Text/Format.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Types/Hero.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(StageBlocker)

void StageBlocker::Init() {
    CheckAndSetOpenned_Immediately(WorldManager::Instance().UnlockedStage());
    _noticeTimer.SetAlarmTime(3);
    _noticeTimer.AddAlarmListener(this, &StageBlocker::HideNotice);
    HideNotice();
    _unlockCondLvText->SetText("BOSS KILL\nNEEDED");
    auto guards = ConfigData::GetList(ConfigData::MainQuestBossEnemies);
    // Target 3 reads guards[1]. A target below 2 wraps to a huge index and fails the size check
    // like one past the end, so the text stays as it was.
    size_t guard = size_t(_targetStage - 2); // the first gate leads to the second stage
    auto* boss = guard < guards.size() ? DataBase::Get<EnemyData>(guards[guard]) : nullptr;
    if (boss) _noticeText->SetText(Format("Beat {0} first", boss->Name));
}
void StageBlocker::CheckAndSetOpenned_Immediately(int32_t unlockedStage) {
    if (unlockedStage >= _targetStage && !_isOpened) OpenImmediately();
}
void StageBlocker::AddUnlockAnim(Animator* animator, SceneObject* content) {
    // Only recorded here. Flags reach the parts listed at that moment, so a part added after Init
    // has opened the gate misses that opening.
    _unlockAnimList.emplace_back(animator);
    if (content) _contents.emplace_back(content);
}

void StageBlocker::SetFlag(const char* flag, bool isOn) {
    for (const Ref<Animator>& part : _unlockAnimList)
        if (part) part->SetBool(flag, isOn);
}
void StageBlocker::SetPassable(bool isOpen) {
    _barrier->SetActive(!isOpen);
    _board->SetActive(!isOpen);
    for (const Ref<SceneObject>& content : _contents)
        if (content) content->SetActive(isOpen);
}

void StageBlocker::OpenImmediately() {
    SetFlag("Opened", true);
    SetPassable(true);
    HideNotice();
    _isOpened = true;
}

bool StageBlocker::TryUnlock(int32_t stage) {
    if (_isOpened) return false;
    if (_targetStage >= stage) {
        Open();
        return true;
    }
    Log::Error(Format("이미 열린 StageBlocker입니다. name({0}) requestUnlockStage({1}) targetStage({2})", Name(), stage, _targetStage));
    return false;
}
void StageBlocker::Open() {
    HideNotice();
    _board->SetActive(false);
    // Both flags are set before the booking, because a refused visit clears this one again; set
    // later, it would stay true and the stage would never count as finished.
    _isPlayingOpenAnim = true;
    _isOpened = true;
    ReserveCamera();
}

void StageBlocker::ReserveCamera() {
    CameraFocusInfo visit{.KeyName = Name(), .TargetTF = GetObject(), .DurationTime = _cameraMoveTime};
    // The callbacks run later, when the gate may be gone, so they hold a Ref and test it.
    visit.StartCallBack = [self = Ref<StageBlocker>(this)] {
        if (!self) return;
        self->_cameraRest = CameraManager::Wait();
        self->_worldRest = TimeManager::Stop();
    };
    visit.FinishCallback = [self = Ref<StageBlocker>(this)] {
        if (self) self->PlayOpeningAnim();
    };
    if (CameraManager::ReserveFocusCamera(visit)) return;
    OpenImmediately(); // nobody will come to see it
    _isPlayingOpenAnim = false;
}

void StageBlocker::PlayOpeningAnim() {
    SetFlag("Opening", true);
    _openingFxCor.Stop();
    _openingFxCor = StartRoutine(PlayingFocusFx());
}
Routine StageBlocker::PlayingFocusFx() {
    SoundManager::PlaySfx(SoundData::EarthQuake);
    ParticleSystem::PlayOnce(GetObject(), "Fx_Gate_Open");
    Renderer::Shake(0.07f, 1.8f);
    double finish = Time::Now() + MAX_FOCUS_TIME;
    // Gives the animators a frame to take up the flag before their state is asked for. The time
    // limit ends the wait if a part never gets to "Opened".
    co_await NextFrame();
    while (!HasOpened() && Time::Now() < finish) co_await NextFrame();
    SetPassable(true);
    _isPlayingOpenAnim = false;
    _cameraRest = _worldRest = {};
}
bool StageBlocker::HasOpened() const {
    // Vanished parts count as opened, and so does an empty list.
    return std::ranges::all_of(_unlockAnimList, [](const Ref<Animator>& part) { return !part || part->IsIn("Opened"); });
}

void StageBlocker::CheatLock() {
    SetFlag("Opening", false);
    SetFlag("Opened", false);
    for (const Ref<Animator>& part : _unlockAnimList)
        if (part) part->Play("Locked");
    SetPassable(false);
    _isOpened = _isPlayingOpenAnim = false;
}

// ---- The notice

void StageBlocker::Update() { _noticeTimer.ElapsedTime(TimeManager::DeltaTime()); }
void StageBlocker::OnContactBegin(Collider* other) {
    if (Hero::Is(other->GetObject()) && WorldManager::Instance().UnlockedStage() < _targetStage) ShowNotice(Hero::Place());
}
void StageBlocker::ShowNotice(const Vector3& /*position*/) {
    ShowOnBoard(true);
    // A further touch starts the three seconds anew.
    _noticeTimer.ReStartTimer();
}
void StageBlocker::HideNotice() { ShowOnBoard(false); }
void StageBlocker::ShowOnBoard(bool isNotice) {
    _noticeText->GetObject()->SetActive(isNotice);
    _unlockCondLvText->GetObject()->SetActive(!isNotice);
}

} // namespace Vantrel
