#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Resources/Resources.h"
#include <deque>
#include <string>
#include <vector>

namespace Engine {

// A sound by its path, such as "Sound/SFX/ItemGet". Its samples are read only when somebody hears them.
class AudioClip : public Asset {
public:
    ~AudioClip() override;
    float Length() const { return _length; } // seconds
    bool LoadAudioData();                    // now, instead of with the first start
    void UnloadAudioData();

private:
    friend class AudioDevice;
    friend AudioClip* LoadAudioClip(const std::string& path);
    float _length = 0;
    std::vector<std::string> _files; // the takes: the same sound struck a little differently
    std::vector<unsigned> _buffers;
    double _rowAt = 0; // when it was last begun, and in how dense a row
    float _row = 0;
};

// What all its sources share.
class AudioMixerGroup : public Object {
public:
    float Volume = 1;
};

ENUM(AudioRolloff, Logarithmic = 0, Linear = 1)

// Plays one clip at a time. Whether it plays follows the engine's unscaled clock, and is the same where nobody listens.
class AudioSource : public Component {
public:
    void Play() { PlayDelayed(0); }
    void PlayDelayed(float seconds); // counts as playing from now on
    void Stop();
    bool IsPlaying() const;

    AudioClip* Clip() const { return _clip.Get(); }
    void SetClip(AudioClip* clip);
    float Volume() const { return _volume; }
    void SetVolume(float volume);
    float Pitch() const { return _pitch; }
    void SetPitch(float pitch);
    bool IsLooping() const { return _isLooping; }
    void SetLooping(bool isLooping) { _isLooping = isLooping; }
    void SetMuted(bool isMuted);

    int Priority = 128;
    float SpatialBlend = 0; // 0: the same everywhere, 1: from where the object is
    float DopplerLevel = 1;
    int Spread = 0; // degrees
    AudioRolloff RolloffMode = AudioRolloff::Logarithmic;
    float MinDistance = 1, MaxDistance = 500;
    Ref<AudioMixerGroup> MixerGroup;

    void OnDisable() override { Stop(); }

private:
    friend class AudioDevice;
    Ref<AudioClip> _clip;
    float _volume = 1, _pitch = 1;
    bool _isLooping = false, _isMuted = false;
    double _startAt = -1, _endAt = -1; // unscaled
    int _voice = -1;                   // of the device; none while it waits or nobody listens
};

// Where the sounds are heard.
class AudioListener : public Component {
public:
    void OnEnable() override;
    void OnPause(bool isPaused) override;
};

// The device behind the sources: the machine's own, one that tests record from, or none.
class Audio {
public:
    struct Start {
        std::string clip;
        float volume, pitch;
        double time; // unscaled
    };
    static const std::deque<Start>& Starts(); // the latest thousand
    static int CountStarts(std::string_view clipName);

    static bool OpenDevice();                     // false when there is none; once there is one, it is heard
    static bool OpenRecorder();                   // hears what a device would play, frame by frame
    static const std::vector<float>& Recording(); // left and right in turn, 44100 a second
    static void Close();
};

} // namespace Engine
