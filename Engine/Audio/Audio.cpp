/*
 * Keeps the game's side of sound: which clips exist, how long they last, and when each source
 * starts and ends. Starting a source sets its times by the unscaled clock, logs the start and
 * hands it to AudioDevice, whose update gives it a voice once its time has come. IsPlaying asks
 * only those times, so it answers the same without a device.
 */
#include "Engine/Audio/AudioDevice.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Text/Text.h"
#include <algorithm>
#include <limits>
#include <map>

namespace Engine {

// ---- Clips

// The index beside the clips tells their lengths, so that nothing must be unpacked to know when a sound ends.
static const std::map<std::string, float, std::less<>>& Lengths() {
    static std::map<std::string, float, std::less<>> lengths;
    // An empty map is filled again at the next call.
    if (lengths.empty())
        for (const char* folder : {"Sound/SFX/", "Sound/BGM/"}) {
            std::string text, file = Resources::FindFile(folder + std::string("Clips"), {".txt"});
            if (file.empty() || !Resources::ReadFile(file, text)) continue;
            for (const std::string& line : Split(text, '\n'))
                if (size_t blank = line.find(' '); blank != std::string::npos)
                    TryParse(line.substr(blank), lengths[folder + line.substr(0, blank)]);
        }
    return lengths;
}

AudioClip* LoadAudioClip(const std::string& path) {
    auto length = Lengths().find(path);
    if (length == Lengths().end()) return nullptr;
    AudioClip* clip = Make<AudioClip>();
    clip->_length = length->second;
    // Takes are numbered from 2 without gaps: path, path.2, path.3. The first name that the index
    // lacks ends the search.
    for (int take = 1;; ++take) {
        std::string name = take == 1 ? path : path + "." + std::to_string(take);
        if (!Lengths().contains(name)) break;
        clip->_files.push_back(Resources::FindFile(name, {".ogg"}));
    }
    return clip;
}
ASSET(AudioClip, LoadAudioClip)

AudioClip::~AudioClip() { UnloadAudioData(); }
// True also when there is no device or the clip is long enough to be streamed: nothing is unpacked
// then.
bool AudioClip::LoadAudioData() { return AudioDevice::Load(*this); }
// Frees the voices that play the clip, too, since they hold a bare pointer to it.
void AudioClip::UnloadAudioData() { AudioDevice::Unload(*this); }

// ---- Sources

COMPONENT(AudioSource)
COMPONENT(AudioListener)

static std::deque<Audio::Start> starts;
const std::deque<Audio::Start>& Audio::Starts() { return starts; }
int Audio::CountStarts(std::string_view clipName) {
    return int(std::ranges::count_if(starts, [&](const Start& start) { return start.clip == clipName; }));
}

void AudioSource::SetClip(AudioClip* clip) {
    if (_clip == clip) return;
    // Else the new clip would count as playing until the old one's end.
    Stop();
    _clip = clip;
}
void AudioSource::PlayDelayed(float seconds) {
    // Gives up the old voice, without which the device would go on with it instead of beginning
    // anew.
    Stop();
    if (!_clip || !IsActiveAndEnabled()) return;
    [[maybe_unused]] static const bool isEmptied = (AtShutdown([] { starts.clear(); }), true);
    _startAt = Time::UnscaledNow() + std::max(0.f, seconds);
    // Three seconds at pitch 1.5 end after two. A later change of pitch or looping doesn't move
    // this end.
    _endAt = _isLooping ? std::numeric_limits<double>::max() : _startAt + _clip->Length() / std::max(0.01f, _pitch);
    if (starts.size() == 1000) starts.pop_front();
    starts.push_back({std::string(_clip->Name()), _isMuted ? 0 : _volume, _pitch, _startAt});
    AudioDevice::Add(this);
}
void AudioSource::Stop() {
    _startAt = _endAt = -1;
    // Only fades the voice; the device's next update drops the source, as it no longer plays.
    AudioDevice::Remove(this);
}
bool AudioSource::IsPlaying() const { return _clip && _endAt > Time::UnscaledNow(); }
void AudioSource::SetVolume(float volume) { _volume = Clamp01(volume); }
void AudioSource::SetPitch(float pitch) { _pitch = pitch; }
void AudioSource::SetMuted(bool isMuted) { _isMuted = isMuted; }

void AudioListener::OnEnable() { AudioDevice::SetListener(this); }
void AudioListener::OnPause(bool isPaused) { AudioDevice::Pause(isPaused); }

bool Audio::OpenDevice() { return AudioDevice::Open(false); }
bool Audio::OpenRecorder() { return AudioDevice::Open(true); }
const std::vector<float>& Audio::Recording() { return AudioDevice::Recording(); }
void Audio::Close() { AudioDevice::Close(); }

} // namespace Engine
