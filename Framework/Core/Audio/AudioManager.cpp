/*
 * Plays music and effects through a set of sources under one kept scene object. A path first goes
 * through the clip cache, a clip given directly does not; both then meet in StartSfx or StartBgm,
 * which set up a source, start it and file an AudioPlayInfo under a key. StopAudio_TargetKey and
 * StopAudio_All work from those filed infos, and an info checks that its source still plays its
 * clip before touching it. Playback calls reach the shared object through Instance(), which
 * creates it on first use.
 */
#include "Framework/Core/Audio/AudioManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Files.h"
#include "Engine/Text/Format.h"
#include <limits>

namespace Quorvel {

COMPONENT(AudioManager)

bool PlayOption3D::operator==(const PlayOption3D& other) const {
    // IsEmpty compares with a default-made option through this, so a field left out here would let
    // an option that sets only that field pass for empty.
    return (WorldPosition - other.WorldPosition).IsZero() && SpatialBlend == other.SpatialBlend && DopplerLevel == other.DopplerLevel &&
           Spread == other.Spread && RolloffMode == other.RolloffMode && MinDistance == other.MinDistance &&
           MaxDistance == other.MaxDistance;
}

// Reads clip and looping from the source, so both must be set before. A 3 second clip started at
// time 10 with a delay of 0.5 gets 13.5 as its end; a looping one never runs out.
AudioPlayInfo::AudioPlayInfo(AudioSource* source, float delay) : Source(source), _clip(source->Clip()) {
    _finishAt = source->IsLooping() ? std::numeric_limits<float>::max() : float(Time::Now()) + source->Clip()->Length() + delay;
}
// Sources are reused, so playing alone proves nothing. The clip must still be the same, and the
// end time rules out a later run of that clip once this one is over.
bool AudioPlayInfo::IsPlaying() const {
    return Source && _clip && Source->Clip() == _clip.Get() && Source->IsPlaying() && _finishAt >= float(Time::Now());
}
void AudioPlayInfo::Stop() const {
    if (!IsPlaying()) return;
    Source->Stop();
    // Without a clip, other infos and cache chains that name this source no longer take it for
    // playing theirs.
    Source->SetClip(nullptr);
}

// ---- Creation

void AudioManager::Init(int sfxPoolingCount, int autoClearCondition, int autoClearTargetCount) {
    // A second call changes nothing, not even the numbers. Since Instance() comes here with 64, 64
    // and 32, a game that wants other values must call Init before anything else.
    if (_instance) return;
    SceneObject* object = SceneObject::Create("AudioManager");
    // Must be set before the mute calls below: they go through Instance(), which would otherwise
    // enter Init again and build another manager without end.
    _instance = object->AddComponent<AudioManager>();
    AudioManager& self = *_instance;
    self._listener = SceneObject::Create("Listener", object)->AddComponent<AudioListener>();
    self._bgm = SceneObject::Create("BGM", object)->AddComponent<AudioSource>();
    self._bgm->Priority = 200;
    SceneObject* pool = SceneObject::Create("SFXPool", object);
    for (int i = 0; i < sfxPoolingCount; ++i)
        self._sfxPool.emplace_back(SceneObject::Create(Format("SFX_{0:00}", i), pool)->AddComponent<AudioSource>());
    self._cachedAudio.Init(autoClearCondition, autoClearTargetCount);
    // Writes back the value just read; the point is the other half of the setter, which brings the
    // stored mute to the new sources. They must exist by now.
    SetIsMuteBGM(IsMuteBGM());
    SetIsMuteSFX(IsMuteSFX());
    Scene::Keep(object);
}
AudioManager& AudioManager::Instance() {
    Init(64, 64, 32);
    return *_instance;
}

// ---- Mutes, cache, listener

bool AudioManager::IsMuteBGM() { return Preferences::GetInt("IsMuteBGM") == 1; }
bool AudioManager::IsMuteSFX() { return Preferences::GetInt("IsMuteSFX") == 1; }
void AudioManager::SetIsMuteBGM(bool isMute) {
    Preferences::SetInt("IsMuteBGM", isMute);
    Instance()._bgm->SetMuted(isMute);
}
void AudioManager::SetIsMuteSFX(bool isMute) {
    Preferences::SetInt("IsMuteSFX", isMute);
    for (auto& source : Instance()._sfxPool) source->SetMuted(isMute);
}
bool AudioManager::IsPlayingBGM() { return Instance()._bgm->IsPlaying(); }

bool AudioManager::CacheAudio(const std::string& resourcePath, bool preloadData) {
    return Instance()._cachedAudio.Cache(resourcePath, preloadData);
}
void AudioManager::ClearAudio_All() {
    // Comes first because ClearAll unloads the data of the cached clips without asking who plays
    // them.
    StopAudio_All();
    Instance()._cachedAudio.ClearAll();
}
void AudioManager::ClearAudio_BasedOnPriority(int targetCount) { Instance()._cachedAudio.ClearAudio_BasedOnPriority(targetCount); }

void AudioManager::SetListener_Position(const Vector3& worldPosition) { Instance()._listener->GetObject()->SetPosition(worldPosition); }
void AudioManager::SetListener_AutoPositioning(SceneObject* target) {
    AudioManager& self = Instance();
    // Two followers at once would both move the listener in every frame.
    self._follow.Stop();
    self._follow = self.StartRoutine(self.CoroutineListener_AutoPositioning(target));
}
// Holds the target as a Ref, which is tested again after each frame, so the routine ends by itself
// once the target or the listener is gone. A null target ends it at once, after the warning.
Routine AudioManager::CoroutineListener_AutoPositioning(Ref<SceneObject> target) {
    if (!target) Log::Warning("[AudioManager - CoroutineListener_AutoPositioning] Target is null !");
    for (; target && _listener; co_await NextFrame()) _listener->GetObject()->SetPosition(target->Position());
}
void AudioManager::SetSfxMixer(AudioMixerGroup* group) {
    if (!_instance) return Log::Warning("[AudioManager - SetSfxMixer] _instance is null !");
    for (auto& source : _instance->_sfxPool) source->MixerGroup = group;
}

// ---- Effects

AudioSource* AudioManager::GetSource() {
    int32_t count = int32_t(_sfxPool.size());
    for (int32_t i = 1; i <= count; ++i) {
        int32_t index = (_lastPlayedIndex + i) % count;
        if (!_sfxPool[size_t(index)] || _sfxPool[size_t(index)]->IsPlaying()) continue;
        _lastPlayedIndex = index;
        return _sfxPool[size_t(index)].Get();
    }
    Log::Warning("[AudioManager - GetSource] Need more SFX's Source !");
    return nullptr;
}

AudioPlayInfo AudioManager::StartSfx(Key key, AudioClip* clip, ClipInfo* entry, float volume, float pitch, bool loop, float delay,
                                     const PlayOption3D& option) {
    AudioSource* source = clip ? GetSource() : nullptr;
    if (!source) return {};
    // A pooled source still carries the settings of its previous effect, so each of them is
    // written anew before the start.
    source->SetClip(clip);
    source->SetVolume(volume);
    source->SetPitch(pitch);
    source->SetLooping(loop);
    // An empty option has a maximum distance of 0, so it is replaced by the default one, with
    // distances 1 to 500 and no spatial blend.
    PlayOption3D place = option.IsEmpty() ? PlayOption3D::GenerateDefaultOption() : option;
    source->GetObject()->SetPosition(place.WorldPosition);
    source->SpatialBlend = place.SpatialBlend;
    source->DopplerLevel = Clamp(place.DopplerLevel, 0.f, 5.f);
    source->Spread = Clamp(place.Spread, 0, 360);
    source->RolloffMode = place.RolloffMode;
    source->MinDistance = place.MinDistance;
    source->MaxDistance = place.MaxDistance;
    source->PlayDelayed(delay);
    // Only clips from the cache have an entry. The chain raises the clip's priority and keeps the
    // entry from being cleared by priority while this source plays it.
    if (entry) entry->Chain(source);
    AudioPlayInfo info(source, delay);
    AddPlayDict(key, info);
    return info;
}
AudioPlayInfo AudioManager::PlaySFX(const std::string& resourcePath, float volume, float pitch, bool loop, float delay,
                                    const PlayOption3D& option) {
    return PlaySFX(nullptr, resourcePath, volume, pitch, loop, delay, option);
}
AudioPlayInfo AudioManager::PlaySFX(Key key, const std::string& resourcePath, float volume, float pitch, bool loop, float delay,
                                    const PlayOption3D& option) {
    ClipInfo* entry = Instance()._cachedAudio.GetClipInfo(resourcePath);
    return entry ? Instance().StartSfx(key, entry->_clip.Get(), entry, volume, pitch, loop, delay, option) : AudioPlayInfo();
}
AudioPlayInfo AudioManager::PlaySFX(AudioClip* clip, float volume, float pitch, bool loop, float delay, const PlayOption3D& option) {
    return PlaySFX(nullptr, clip, volume, pitch, loop, delay, option);
}
AudioPlayInfo AudioManager::PlaySFX(Key key, AudioClip* clip, float volume, float pitch, bool loop, float delay,
                                    const PlayOption3D& option) {
    return Instance().StartSfx(key, clip, nullptr, volume, pitch, loop, delay, option);
}

// ---- Music

AudioPlayInfo AudioManager::StartBgm(AudioClip* clip, ClipInfo* entry, float volume, float pitch, bool loop, float delay, bool force) {
    if (!clip) return {};
    _bgm->SetVolume(volume);
    _bgm->SetPitch(pitch);
    _bgm->SetLooping(loop);
    if (_bgm->IsPlaying()) {
        if (_bgm->Clip() == clip && !force) return {};
        _bgm->Stop();
    }
    _bgm->SetClip(clip);
    _bgm->PlayDelayed(delay);
    if (entry) entry->Chain(_bgm.Get());
    AudioPlayInfo info(_bgm.Get(), delay);
    AddPlayDict(nullptr, info);
    return info;
}
AudioPlayInfo AudioManager::PlayBGM(const std::string& resourcePath, float volume, float pitch, bool loop, float delay, bool force) {
    // A list still running would wait for this music to end and then start its own next clip.
    StopBGMList();
    ClipInfo* entry = Instance()._cachedAudio.GetClipInfo(resourcePath);
    return entry ? Instance().StartBgm(entry->_clip.Get(), entry, volume, pitch, loop, delay, force) : AudioPlayInfo();
}
AudioPlayInfo AudioManager::PlayBGM(AudioClip* clip, float volume, float pitch, bool loop, float delay, bool force) {
    StopBGMList();
    return Instance().StartBgm(clip, nullptr, volume, pitch, loop, delay, force);
}

AudioPlayInfo AudioManager::PlayBGMList(const std::vector<std::string>& resourcePaths, float volume, float pitch, bool loop) {
    AudioManager& self = Instance();
    self._bgmList.Stop();
    self._bgmList = self.StartRoutine(self.Co_PlayBGMList(resourcePaths, volume, pitch, loop));
    // The info is built from the clip that the music source holds once StartRoutine has returned;
    // with none there is nothing to describe. It covers that one clip: stopping it lets the list
    // move on, while StopBGMList ends the list.
    if (!self._bgm->Clip()) return {};
    AudioPlayInfo info(self._bgm.Get(), 0);
    self.AddPlayDict(nullptr, info);
    return info;
}
Routine AudioManager::Co_PlayBGMList(std::vector<std::string> resourcePaths, float volume, float pitch, bool loop) {
    std::vector<ClipInfo*> entries;
    for (const std::string& path : resourcePaths)
        if (!path.empty())
            if (ClipInfo* entry = _cachedAudio.GetClipInfo(path)) entries.push_back(entry);
    std::vector<Ref<AudioClip>> clips;
    for (ClipInfo* entry : entries) clips.push_back(entry->_clip);
    // Counts failed starts in a row. In a looping list of 3 clips that are all gone, the third
    // miss ends the routine, which would otherwise circle without ever giving up the frame. One
    // good start sets it back to 0.
    size_t misses = 0;
    for (size_t index = 0; index < clips.size() && misses < clips.size();) {
        bool hasStarted = clips[index] && StartBgm(clips[index].Get(), nullptr, volume, pitch, false, 0, true).Source;
        if (++index == clips.size() && loop) index = 0;
        if (!hasStarted) {
            ++misses;
            continue;
        }
        misses = 0;
        while (_bgm->IsPlaying()) co_await NextFrame();
        // Waits a frame even if the clip was over at once, so a looping list cannot spin within a
        // single frame.
        co_await NextFrame();
    }
}
void AudioManager::StopBGMList() {
    Instance()._bgmList.Stop();
    Instance()._bgm->Stop();
}

// ---- What plays under which key

void AudioManager::AddPlayDict(Key key, const AudioPlayInfo& info) {
    auto& list = _playList[key];
    if (!list.empty())
        for (auto& [anyKey, infos] : _playList) infos.remove_if([](const AudioPlayInfo& old) { return !old.IsPlaying(); });
    list.push_back(info);
}
void AudioManager::StopAudio_TargetKey(Key key) {
    // The null key gathers music and effects started without a key, so it cannot be used to stop
    // them together.
    if (!key) return;
    auto& playList = Instance()._playList;
    auto it = playList.find(key);
    if (it == playList.end()) return;
    for (const AudioPlayInfo& info : it->second) info.Stop();
    playList.erase(it);
}
void AudioManager::StopAudio_All() {
    for (auto& [key, infos] : Instance()._playList)
        for (const AudioPlayInfo& info : infos) info.Stop();
    Instance()._playList.clear();
}

} // namespace Quorvel
