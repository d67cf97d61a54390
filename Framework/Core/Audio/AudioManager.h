#pragma once
#include "Engine/Audio/Audio.h"
#include "Engine/Core/Any.h"
#include "Framework/Core/Audio/CacheAudio.h"
#include <list>
#include <string>
#include <vector>

namespace Quorvel {

using namespace Engine;

// Where and how an effect sounds in the world. Empty stands for everywhere the same.
struct PlayOption3D {
    Vector3 WorldPosition;
    float SpatialBlend = 0, DopplerLevel = 0;
    int32_t Spread = 0;
    AudioRolloff RolloffMode = AudioRolloff::Logarithmic;
    float MinDistance = 0, MaxDistance = 0;

    static PlayOption3D GenerateDefaultOption() { return {{}, 0, 1, 0, AudioRolloff::Logarithmic, 1, 500}; }
    bool operator==(const PlayOption3D& other) const;
    bool IsEmpty() const { return *this == PlayOption3D(); }
};

// What a start gave: stops that sound, and no other one that its source plays later.
struct AudioPlayInfo {
    Ref<AudioSource> Source; // none: nothing was started
    Ref<AudioClip> _clip;
    float _finishAt = 0;

    AudioPlayInfo() = default;
    AudioPlayInfo(AudioSource* source, float delay);
    bool IsPlaying() const;
    void Stop() const;
};

// One listener, one music source, and a fixed number of effect sources, taken in turn. Sounds are started by path or clip, and may be filed
// under a key that stops them together.
class AudioManager : public Component {
public:
    using Key = const void*; // any object; none: the manager itself

    static void Init(int sfxPoolingCount, int autoClearCondition, int autoClearTargetCount); // once
    static AudioManager& Instance();

    static bool IsMuteBGM();
    static void SetIsMuteBGM(bool isMute);
    static bool IsMuteSFX();
    static void SetIsMuteSFX(bool isMute);
    static bool IsPlayingBGM();

    static bool CacheAudio(const std::string& resourcePath, bool preloadData);
    static void ClearAudio_All();
    static void ClearAudio_BasedOnPriority(int targetCount);

    static AudioPlayInfo PlayBGM(const std::string& resourcePath, float volume = 1, float pitch = 1, bool loop = true, float delay = 0,
                                 bool force = false);
    static AudioPlayInfo PlayBGM(AudioClip* clip, float volume = 1, float pitch = 1, bool loop = true, float delay = 0, bool force = false);
    static AudioPlayInfo PlayBGMList(const std::vector<std::string>& resourcePaths, float volume = 1, float pitch = 1, bool loop = true);
    static void StopBGMList();

    static AudioPlayInfo PlaySFX(const std::string& resourcePath, float volume = 1, float pitch = 1, bool loop = false, float delay = 0,
                                 const PlayOption3D& option = {});
    static AudioPlayInfo PlaySFX(Key key, const std::string& resourcePath, float volume, float pitch, bool loop, float delay,
                                 const PlayOption3D& option);
    static AudioPlayInfo PlaySFX(AudioClip* clip, float volume = 1, float pitch = 1, bool loop = false, float delay = 0,
                                 const PlayOption3D& option = {});
    static AudioPlayInfo PlaySFX(Key key, AudioClip* clip, float volume, float pitch, bool loop, float delay, const PlayOption3D& option);

    static void StopAudio_TargetKey(Key key);
    static void StopAudio_PlayInfo(const AudioPlayInfo& info) { info.Stop(); }
    static void StopAudio_All();

    static void SetListener_Position(const Vector3& worldPosition);
    static void SetListener_AutoPositioning(SceneObject* target); // follows it
    static void SetSfxMixer(AudioMixerGroup* group);

private:
    AudioSource* GetSource();
    AudioPlayInfo StartSfx(Key key, AudioClip* clip, ClipInfo* entry, float volume, float pitch, bool loop, float delay,
                           const PlayOption3D& option);
    AudioPlayInfo StartBgm(AudioClip* clip, ClipInfo* entry, float volume, float pitch, bool loop, float delay, bool force);
    void AddPlayDict(Key key, const AudioPlayInfo& info);
    Routine Co_PlayBGMList(std::vector<std::string> resourcePaths, float volume, float pitch, bool loop);
    Routine CoroutineListener_AutoPositioning(Ref<SceneObject> target);

    Ref<AudioListener> _listener;
    Ref<AudioSource> _bgm;
    std::vector<Ref<AudioSource>> _sfxPool;
    class CacheAudio _cachedAudio;
    std::unordered_map<Key, std::list<AudioPlayInfo>> _playList;
    RoutineHandle _bgmList, _follow;
    int32_t _lastPlayedIndex = -1;

    static inline Ref<AudioManager> _instance;
};

} // namespace Quorvel
