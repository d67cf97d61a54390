#pragma once
#include "Engine/Audio/Audio.h"
#include "Game/Statics/SoundData.h"
#include "Game/Types/Names.h"
#include <span>
#include <string>

namespace Vantrel {

// The game's one way to play sounds: SoundManager::PlaySfx(SoundData::Jump, 0.3f). The same effect starts at most once within its repeat
// limit, whatever the number of callers: a hundred foes hit in one frame make one sound.
class SoundManager {
public:
    static constexpr float DefaultLimit = -1; // a tenth of a second; 0: none

    static bool Init();
    static void Release();
    static bool IsInit();

    static bool IsMuteBGM();
    static void SetIsMuteBGM(bool isMute);
    static bool IsMuteSFX();
    static void SetIsMuteSFX(bool isMute);

    // False when it is too soon after the last one.
    static bool PlaySfx(const std::string& soundName, float volume = 1, float pitch = 1, float repeatLimit = DefaultLimit);
    static bool PlaySfx(AudioClip* clip, float volume = 1, float pitch = 1, float repeatLimit = DefaultLimit);
    static void PlayRandomSfx(float volume, float pitch, float repeatLimit, std::span<AudioClip* const> clips);
    static void PlayRandomSfx(float volume, float pitch, float repeatLimit, std::span<const std::string> soundNames);
    static void PlayRefusal(); // a dull knock: the game says no
    static void PlayBgm(const std::string& soundId, float volume = 1);
    static void PlayBGM(AudioClip* clip, float volume = 1);
    static void StopBGM();
};

} // namespace Vantrel
