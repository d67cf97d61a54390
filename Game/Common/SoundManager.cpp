/*
 * Plays effects and music through AudioManager and keeps a clip from starting again too soon.
 * PlaySfx enters the clip with a timer in run->limits and refuses it while the entry is there. The
 * routine that Init starts moves these timers on and removes those that are over; without it a
 * limited clip stays refused after its first start. Release drops the limits, the kept clips and
 * the routine together.
 */
#include "Game/Common/SoundManager.h"
#include "Engine/Canvas/Controls.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Math/Random.h"
#include "Engine/Text/Text.h"
#include "Framework/Core/App.h"
#include "Framework/Core/Audio/AudioManager.h"
#include "Game/Common/GameTimer.h"
#include <unordered_map>

namespace Vantrel {

static constexpr const char *SfxFolder = "Sound/SFX/", *BgmFolder = "Sound/BGM/";

struct SoundRun {
    std::unordered_map<AudioClip*, GameTimer> limits; // clips that may not start again yet
    std::vector<Ref<AudioClip>> effects;              // stay in memory, also when the audio manager lets go of them
    RoutineHandle update;
    // Without this, an old routine could go on beside the one of the next Init, and limits would
    // run out too early.
    ~SoundRun() { update.Stop(); }
};
static PerRun<SoundRun> run;

static Routine Co_UpdateLimits() {
    while (true) {
        // Engine time, not that of TimeManager: limits run out as usual while the game is stopped
        // or slowed.
        for (auto& [clip, timer] : run->limits) timer.ElapsedTime(Time::DeltaTime());
        std::erase_if(run->limits, [](auto& entry) { return entry.second.TimeOver(); });
        co_await NextFrame();
    }
}

bool SoundManager::IsInit() { return run->update.IsRunning(); }
bool SoundManager::Init() {
    if (IsInit()) return true;
    // A static is initialised once, so Init after a Release does not add the listener again and a
    // refusal is not played twice.
    [[maybe_unused]] static const bool isRefusalHeard = (Button::OnRefuse().Add(+[](Button*) { PlayRefusal(); }), true);
    run->update = App::Coroutine(Co_UpdateLimits());
    for (const std::string& key : DataBase::GetKeys<SoundData>())
        if (AudioManager::CacheAudio(SfxFolder + key, true)) run->effects.emplace_back(Resources::Load<AudioClip>(SfxFolder + key));
    return true;
}
void SoundManager::Release() { run.Reset(); }

bool SoundManager::IsMuteBGM() { return AudioManager::IsMuteBGM(); }
void SoundManager::SetIsMuteBGM(bool isMute) { AudioManager::SetIsMuteBGM(isMute); }
bool SoundManager::IsMuteSFX() { return AudioManager::IsMuteSFX(); }
void SoundManager::SetIsMuteSFX(bool isMute) { AudioManager::SetIsMuteSFX(isMute); }

bool SoundManager::PlaySfx(const std::string& soundName, float volume, float pitch, float repeatLimit) {
    return !soundName.empty() && PlaySfx(Resources::Load<AudioClip>(SfxFolder + soundName), volume, pitch, repeatLimit);
}
bool SoundManager::PlaySfx(AudioClip* clip, float volume, float pitch, float repeatLimit) {
    if (!clip || run->limits.contains(clip)) return false;
    AudioManager::PlaySFX(clip, volume, pitch);
    // At 60 frames a second the default refuses the clip for about six frames. With 0 no entry is
    // made, and the next call may play it at once.
    if (repeatLimit == DefaultLimit) repeatLimit = 0.1f;
    if (repeatLimit > 0) run->limits[clip].StartTimer(repeatLimit);
    return true;
}
void SoundManager::PlayRandomSfx(float volume, float pitch, float repeatLimit, std::span<AudioClip* const> clips) {
    // Draws once: if the chosen clip is still limited, nothing sounds, even when another one would
    // be allowed.
    if (!clips.empty()) PlaySfx(clips[size_t(Random::Range(0, int(clips.size())))], volume, pitch, repeatLimit);
}
void SoundManager::PlayRandomSfx(float volume, float pitch, float repeatLimit, std::span<const std::string> soundNames) {
    if (!soundNames.empty())
        PlaySfx(std::string(Trim(soundNames[size_t(Random::Range(0, int(soundNames.size())))])), volume, pitch, repeatLimit);
}

void SoundManager::PlayRefusal() { PlaySfx("Hit_Punch1", 0.4f, 0.9f); }

void SoundManager::PlayBgm(const std::string& soundId, float volume) {
    if (!soundId.empty()) PlayBGM(Resources::Load<AudioClip>(BgmFolder + soundId), volume);
}
void SoundManager::PlayBGM(AudioClip* clip, float volume) {
    if (clip) AudioManager::PlayBGM(clip, volume);
}
void SoundManager::StopBGM() { AudioManager::StopBGMList(); }

} // namespace Vantrel
