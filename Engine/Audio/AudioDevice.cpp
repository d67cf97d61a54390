#include "Engine/Audio/AudioDevice.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Math/Random.h"
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <algorithm>
#include <array>
#include <chrono>
#include <fcntl.h>
#include <thread>
#include <unistd.h>
#include <vorbis/vorbisfile.h>

namespace Engine {

static constexpr int Rate = 44100, MostVoices = 80; // 64 effects, the music, and those that fade out
static constexpr float LongClip = 10;               // seconds: longer ones are unpacked while they play
static constexpr float MainVolume = 0.7f;           // leaves room for many at once; the device holds down what is still too much
static constexpr double FadeTime = 0.06;            // of what is stopped: cut off, it would click

static ALCdevice* device = nullptr;
static ALCcontext* context = nullptr;
static bool isRecorder = false;
static std::vector<float> recording;
static LPALCRENDERSAMPLESSOFT renderSamples = nullptr;
static Ref<AudioListener> listener;
static std::vector<Ref<AudioSource>> sounding;

// A piece of music on its way from the file to the device: always a second ahead.
struct Stream {
    OggVorbis_File file{};
    bool isOpen = false, isLooping = false, isAtEnd = false;
    std::array<ALuint, 4> buffers{};

    bool Open(const std::string& path) {
        Close();
        return isOpen = ov_fopen(path.c_str(), &file) == 0;
    }
    void Close() {
        if (std::exchange(isOpen, false)) ov_clear(&file);
        if (buffers[0]) alDeleteBuffers(ALsizei(buffers.size()), buffers.data());
        buffers = {};
    }
    bool Fill(ALuint buffer) {
        static std::vector<char> samples(Rate); // a quarter of a second
        size_t filled = 0;
        while (filled < samples.size()) {
            int section = 0;
            long read = ov_read(&file, samples.data() + filled, int(samples.size() - filled), 0, 2, 1, &section);
            if (read > 0)
                filled += size_t(read);
            else if (read < 0 || !isLooping || ov_pcm_seek(&file, 0) != 0) {
                isAtEnd = true;
                break;
            }
        }
        if (filled)
            alBufferData(buffer, ov_info(&file, -1)->channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(), ALsizei(filled),
                         Rate);
        return filled > 0;
    }
};
struct Voice {
    ALuint source = 0;
    Stream stream;
    bool isFree = true;
    double freeAt = 0; // of one that fades out, else 0

    void Free() {
        alSourceStop(source);
        alSourcei(source, AL_BUFFER, 0);
        stream.Close();
        isFree = true;
        freeAt = 0;
    }
};
static std::array<Voice, MostVoices> voices;

// Where there is no sound card, the libraries below fill the terminal with complaints.
static ALCdevice* OpenQuietly() {
    int terminal = dup(STDERR_FILENO), nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
    dup2(nowhere, STDERR_FILENO);
    ALCdevice* opened = alcOpenDevice(nullptr);
    dup2(terminal, STDERR_FILENO);
    close(terminal);
    close(nowhere);
    return opened;
}

bool AudioDevice::Open(bool records) {
    Close();
    isRecorder = records;
    recording.clear();
    if (records) {
        auto openLoopback = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
        renderSamples = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
        device = openLoopback ? openLoopback(nullptr) : nullptr;
    } else
        device = OpenQuietly();
    if (!device) return false;
    // The sum of all voices is held below the top.
    std::vector<ALCint> attributes = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, ALC_MONO_SOURCES, MostVoices};
    if (records)
        attributes.insert(attributes.end(),
                          {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, Rate});
    attributes.push_back(0);
    context = alcCreateContext(device, attributes.data());
    if (!context || !alcMakeContextCurrent(context)) {
        Close();
        return false;
    }
    for (Voice& voice : voices) alGenSources(1, &voice.source);
    alListenerf(AL_GAIN, MainVolume);
    alEnable(AL_SOURCE_DISTANCE_MODEL);
    [[maybe_unused]] static const bool isUpdated = [] {
        Steps().animation.Add(&AudioDevice::Update);
        AtShutdown(&AudioDevice::Close);
        return true;
    }();
    return true;
}

void AudioDevice::Close() {
    for (auto& source : sounding)
        if (source) source->_voice = -1;
    sounding.clear();
    if (context) {
        for (Voice& voice : voices) {
            alDeleteSources(1, &voice.source);
            voice.stream.Close();
            voice = {};
        }
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(context);
    }
    if (device) alcCloseDevice(device);
    device = nullptr;
    context = nullptr;
}
const std::vector<float>& AudioDevice::Recording() { return recording; }
void AudioDevice::SetListener(AudioListener* now) { listener = now; }

bool AudioDevice::Load(AudioClip& clip) {
    if (!context || !clip._buffers.empty() || clip._length > LongClip) return true;
    for (const std::string& path : clip._files) {
        OggVorbis_File file;
        if (ov_fopen(path.c_str(), &file) != 0) {
            Log::Error("the sound " + path + " can't be read");
            return false;
        }
        std::vector<char> samples(size_t(ov_pcm_total(&file, -1)) * 2 * size_t(ov_info(&file, -1)->channels));
        size_t filled = 0;
        int section = 0;
        for (long read; filled < samples.size() &&
                        (read = ov_read(&file, samples.data() + filled, int(samples.size() - filled), 0, 2, 1, &section)) > 0;)
            filled += size_t(read);
        ALuint buffer;
        alGenBuffers(1, &buffer);
        alBufferData(buffer, ov_info(&file, -1)->channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(), ALsizei(filled),
                     Rate);
        ov_clear(&file);
        clip._buffers.push_back(buffer);
    }
    return true;
}
void AudioDevice::Unload(AudioClip& clip) {
    if (context && !clip._buffers.empty()) {
        for (auto& source : sounding) // a buffer in use can't be deleted
            if (source && source->_clip.GetEvenDestroyed() == &clip) source->Stop();
        for (Voice& voice : voices) {
            ALint buffer = 0;
            alGetSourcei(voice.source, AL_BUFFER, &buffer);
            if (buffer && std::ranges::count(clip._buffers, unsigned(buffer))) voice.Free();
        }
        alDeleteBuffers(ALsizei(clip._buffers.size()), clip._buffers.data());
    }
    clip._buffers.clear();
}

void AudioDevice::Add(AudioSource* source) {
    if (context && std::ranges::find(sounding, source, &Ref<AudioSource>::Get) == sounding.end()) sounding.emplace_back(source);
}
void AudioDevice::Remove(AudioSource* source) {
    if (source->_voice < 0) return;
    Voice& voice = voices[size_t(std::exchange(source->_voice, -1))];
    alSourcef(voice.source, AL_GAIN, 0);
    voice.freeAt = Time::RealNow() + FadeTime;
}

void AudioDevice::Pause(bool isPaused) {
    if (!context || isRecorder) return;
    alListenerf(AL_GAIN, isPaused ? 0 : MainVolume);
    if (isPaused) std::this_thread::sleep_for(std::chrono::duration<double>(FadeTime));
    auto change =
        reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(device, isPaused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT"));
    if (change) change(device);
}

void AudioDevice::Begin(AudioSource& source) {
    auto free = std::ranges::find(voices, true, &Voice::isFree);
    AudioClip& clip = *source._clip;
    if (!Load(clip)) return source.Stop();
    if (free == voices.end()) return;
    free->isFree = false;
    source._voice = int(free - voices.begin());
    if (clip._buffers.empty()) {
        Stream& stream = free->stream;
        if (!stream.Open(clip._files[0])) {
            Log::Error("the music " + clip._files[0] + " can't be read");
            return source.Stop();
        }
        stream.isLooping = source._isLooping;
        stream.isAtEnd = false;
        alGenBuffers(ALsizei(stream.buffers.size()), stream.buffers.data());
        for (ALuint buffer : stream.buffers)
            if (stream.Fill(buffer)) alSourceQueueBuffers(free->source, 1, &buffer);
        alSourcei(free->source, AL_LOOPING, AL_FALSE);
    } else {
        // Not from the game's chance: who listens must not change the run.
        static uint32_t take = 0;
        alSourcei(free->source, AL_BUFFER, ALint(clip._buffers[take++ % clip._buffers.size()]));
        alSourcei(free->source, AL_LOOPING, source._isLooping);
    }
    Place(source);
    alSourcePlay(free->source);
}

void AudioDevice::Place(AudioSource& source) {
    ALuint voice = voices[size_t(source._voice)].source;
    float group = source.MixerGroup ? source.MixerGroup->Volume : 1;
    alSourcef(voice, AL_GAIN, source._isMuted ? 0 : source._volume * group);
    alSourcef(voice, AL_PITCH, std::max(0.01f, source._pitch));
    bool isInWorld = source.SpatialBlend > 0 && listener;
    alSourcei(voice, AL_SOURCE_RELATIVE, !isInWorld);
    if (!isInWorld) return alSource3f(voice, AL_POSITION, 0, 0, 0);
    // Half blended is half as far away. The device looks along -z, the world along +z.
    Vector3 place =
        listener->GetObject()->Position() + (source.GetObject()->Position() - listener->GetObject()->Position()) * source.SpatialBlend;
    alSource3f(voice, AL_POSITION, place.x, place.y, -place.z);
    alSourcei(voice, AL_DISTANCE_MODEL,
              source.RolloffMode == AudioRolloff::Linear ? AL_LINEAR_DISTANCE_CLAMPED : AL_INVERSE_DISTANCE_CLAMPED);
    alSourcef(voice, AL_REFERENCE_DISTANCE, source.MinDistance);
    alSourcef(voice, AL_MAX_DISTANCE, source.MaxDistance);
    alSourcef(voice, AL_SOURCE_RADIUS, float(source.Spread) / 360 * source.MinDistance);
}

void AudioDevice::Update() {
    if (!context) return;
    if (listener) {
        Vector3 place = listener->GetObject()->Position(), forward = listener->GetObject()->Forward(), up = listener->GetObject()->Up();
        alListener3f(AL_POSITION, place.x, place.y, -place.z);
        float orientation[] = {forward.x, forward.y, -forward.z, up.x, up.y, -up.z};
        alListenerfv(AL_ORIENTATION, orientation);
    }
    for (Voice& voice : voices)
        if (voice.freeAt && Time::RealNow() >= voice.freeAt) voice.Free();
    std::erase_if(sounding, [](Ref<AudioSource>& ref) {
        if (!ref) return true;
        AudioSource& source = *ref;
        if (!source.IsPlaying()) {
            Remove(&source);
            return true;
        }
        if (source._voice < 0 && Time::UnscaledNow() >= source._startAt) Begin(source);
        if (source._voice < 0) return false;
        Place(source);
        Voice& voice = voices[size_t(source._voice)];
        if (!voice.stream.isOpen) return false;
        ALint done = 0, state = 0;
        alGetSourcei(voice.source, AL_BUFFERS_PROCESSED, &done);
        for (; done > 0; --done) {
            ALuint buffer;
            alSourceUnqueueBuffers(voice.source, 1, &buffer);
            if (!voice.stream.isAtEnd && voice.stream.Fill(buffer)) alSourceQueueBuffers(voice.source, 1, &buffer);
        }
        alGetSourcei(voice.source, AL_SOURCE_STATE, &state);
        if (state != AL_PLAYING && !voice.stream.isAtEnd) alSourcePlay(voice.source); // the frame took longer than a second
        return false;
    });
    if (!isRecorder) return;
    static double owed = 0;
    owed += Time::UnscaledDeltaTime() * Rate;
    size_t samples = size_t(owed), start = recording.size();
    owed -= double(samples);
    recording.resize(start + samples * 2);
    renderSamples(device, recording.data() + start, ALCsizei(samples));
}

} // namespace Engine
