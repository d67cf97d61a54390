#include "Game/Common/SoundManager.h"
#include "Engine/Canvas/Controls.h"
#include "Engine/Core/Frame.h"
#include "Engine/Math/Random.h"
#include "Engine/Text/Text.h"
#include "Framework/Core/App.h"
#include "Framework/Core/Audio/AudioManager.h"
#include "Game/Common/GameTimer.h"
#include <unordered_map>

namespace Vantrel {

static constexpr const char *SfxFolder = "Sound/SFX/", *BgmFolder = "Sound/BGM/";
static std::unordered_map<AudioClip*, GameTimer> _multipleSoundLimitDic; // clips that may not start again yet
static std::vector<Ref<AudioClip>> effects;                              // stay in memory, also when the audio manager lets go of them

static void PlayRefusal(Button*) { SoundManager::PlaySfx("Hit_Punch1", 0.4f, 0.9f); } // a dull knock

bool SoundManager::Init() {
    if (_isInit) return true;
    [[maybe_unused]] static const bool isEmptied = (AtShutdown([] {
                                                        _multipleSoundLimitDic.clear();
                                                        effects.clear();
                                                        _isInit = false;
                                                    }),
                                                    true);
    [[maybe_unused]] static const bool isRefusalHeard = (Button::OnRefuse().Add(&PlayRefusal), true);
    App::Coroutine(Co_UpdateLimits());
    for (const std::string& key : DataBase::GetKeys<SoundData>())
        if (AudioManager::CacheAudio(SfxFolder + key, true)) effects.emplace_back(Resources::Load<AudioClip>(SfxFolder + key));
    return _isInit = true;
}
Routine SoundManager::Co_UpdateLimits() {
    while (true) {
        for (auto& [clip, timer] : _multipleSoundLimitDic) timer.ElapsedTime(Time::DeltaTime());
        std::erase_if(_multipleSoundLimitDic, [](auto& entry) { return entry.second.TimeOver(); });
        co_await NextFrame();
    }
}

bool SoundManager::IsMuteBGM() { return AudioManager::IsMuteBGM(); }
void SoundManager::SetIsMuteBGM(bool isMute) { AudioManager::SetIsMuteBGM(isMute); }
bool SoundManager::IsMuteSFX() { return AudioManager::IsMuteSFX(); }
void SoundManager::SetIsMuteSFX(bool isMute) { AudioManager::SetIsMuteSFX(isMute); }

void SoundManager::PlaySfx(const std::string& soundName, float volume, float pitch, float repeatLimit) {
    if (!soundName.empty()) PlaySfx(Resources::Load<AudioClip>(SfxFolder + soundName), volume, pitch, repeatLimit);
}
void SoundManager::PlaySfx(AudioClip* clip, float volume, float pitch, float repeatLimit) {
    if (!clip || _multipleSoundLimitDic.contains(clip)) return;
    AudioManager::PlaySFX(clip, volume, pitch);
    if (repeatLimit == DefaultLimit) repeatLimit = 0.1f;
    if (repeatLimit > 0) _multipleSoundLimitDic[clip].StartTimer(repeatLimit);
}
void SoundManager::PlayRandomSfx(float volume, float pitch, float repeatLimit, std::span<AudioClip* const> clips) {
    if (!clips.empty()) PlaySfx(clips[size_t(Random::Range(0, int(clips.size())))], volume, pitch, repeatLimit);
}
void SoundManager::PlayRandomSfx(float volume, float pitch, float repeatLimit, std::span<const std::string> soundNames) {
    if (!soundNames.empty())
        PlaySfx(std::string(Trim(soundNames[size_t(Random::Range(0, int(soundNames.size())))])), volume, pitch, repeatLimit);
}

void SoundManager::PlayBgm(const std::string& soundId, float volume) {
    if (!soundId.empty()) PlayBGM(Resources::Load<AudioClip>(BgmFolder + soundId), volume);
}
void SoundManager::PlayBGM(AudioClip* clip, float volume) {
    if (clip) AudioManager::PlayBGM(clip, volume);
}
void SoundManager::StopBGM() { AudioManager::StopBGMList(); }

} // namespace Vantrel
