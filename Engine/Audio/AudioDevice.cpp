#include "Engine/Audio/AudioDevice.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/SceneObject.h"
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <dlfcn.h>
#include <functional>
#include <future>
#include <map>
#include <span>
#include <thread>
#include <vorbis/vorbisfile.h>

namespace Engine {

static constexpr int Rate = 44100, MostVoices = 80; // 64 effects, the music, and what rings out
static constexpr float LongClip = 10;               // seconds: longer ones are unpacked while they play
static constexpr float MainVolume = 3.1f;           // most sounds are asked for at a third
static constexpr double FadeTime = 0.06;            // of what is stopped: cut off, it would click

static ALCdevice* device = nullptr;
static ALCcontext* context = nullptr;
static bool isWanted = false, isRecorder = false; // wanted: looked for while there is none
static double owed = 0;                           // samples that the recorder has not asked for yet
static std::vector<float> recording;
static LPALCRENDERSAMPLESSOFT renderSamples = nullptr;
static Ref<AudioListener> listener;
static std::vector<Ref<AudioSource>> sounding;
static std::vector<AudioClip*> unpacked;

// Where much sounds at once, a blow from six weapons or coins by the dozen, all of it steps back for a moment, and comes slowly forward
// again. The music does so by half: it would limp at every click. The highest sample of each 1/60 s of a sound tells what is about to be heard.
static constexpr float Crowd = 0.7f, ComesBack = 0.5f; // what is too much; how far it comes forward in a second
static constexpr int PeaksPerSecond = 60;
static std::map<ALuint, std::vector<float>> peaks; // by buffer
static float room = 1;

// A row of the same sound is as loud as one of them: a dozen coins in a second please, a dozen times one coin would drum.
static constexpr double RowTime = 0.25;

static ALenum FormatOf(OggVorbis_File& file) { return ov_info(&file, -1)->channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16; }

// A sound as it lies in the package, for the library that unpacks it.
struct Packed {
    std::string content;
    size_t at = 0;
    OggVorbis_File file{};

    bool Open(const std::string& path) {
        at = 0;
        return Resources::ReadFile(path, content) && ov_open_callbacks(this, &file, nullptr, 0, {&Read, &Seek, nullptr, &Tell}) == 0;
    }
    static size_t Read(void* to, size_t size, size_t count, void* from) {
        auto& packed = *static_cast<Packed*>(from);
        size_t length = std::min(size * count, packed.content.size() - packed.at);
        std::memcpy(to, packed.content.data() + packed.at, length);
        packed.at += length;
        return length / size;
    }
    static int Seek(void* in, ogg_int64_t by, int from) {
        auto& packed = *static_cast<Packed*>(in);
        ogg_int64_t to = by + ogg_int64_t(from == SEEK_SET ? 0 : from == SEEK_CUR ? packed.at : packed.content.size());
        if (to < 0 || size_t(to) > packed.content.size()) return -1;
        packed.at = size_t(to);
        return 0;
    }
    static long Tell(void* in) { return long(static_cast<Packed*>(in)->at); }
};

// A piece of music on its way from the file to the device: always a second ahead.
struct Stream {
    Packed packed;
    bool isOpen = false, isLooping = false, isAtEnd = false;
    std::array<ALuint, 4> buffers{};

    bool Open(const std::string& path, bool loops) {
        isLooping = loops;
        isAtEnd = false;
        isOpen = packed.Open(path);
        if (isOpen) alGenBuffers(ALsizei(buffers.size()), buffers.data());
        return isOpen;
    }
    void Close() {
        if (!std::exchange(isOpen, false)) return;
        ov_clear(&packed.file);
        packed.content.clear();
        alDeleteBuffers(ALsizei(buffers.size()), buffers.data());
    }
    // Puts the next quarter of a second behind what the source has.
    void Queue(ALuint source, ALuint buffer) {
        static std::vector<char> samples(Rate);
        size_t filled = 0;
        while (filled < samples.size() && !isAtEnd) {
            int section = 0;
            long read = ov_read(&packed.file, samples.data() + filled, int(samples.size() - filled), 0, 2, 1, &section);
            if (read > 0)
                filled += size_t(read);
            else
                isAtEnd = read < 0 || !isLooping || ov_pcm_seek(&packed.file, 0) != 0;
        }
        if (!filled) return;
        alBufferData(buffer, FormatOf(packed.file), samples.data(), ALsizei(filled), Rate);
        alSourceQueueBuffers(source, 1, &buffer);
    }
    void Refill(ALuint source) {
        ALint done = 0;
        alGetSourcei(source, AL_BUFFERS_PROCESSED, &done);
        for (; done > 0; --done) {
            ALuint buffer;
            alSourceUnqueueBuffers(source, 1, &buffer);
            Queue(source, buffer);
        }
    }
};

// Plays for one source. What has ended for the game rings out here, since the device is some hundredths of a second behind; what was
// stopped fades.
struct Voice {
    ALuint id = 0;
    AudioClip* clip = nullptr; // none: it is free
    bool isRingingOut = false;
    double freeAt = 0; // of one that fades, else 0
    float share = 1;   // of a row's loudness
    float volume = 0;
    Vector3 place;     // seen from the listener
    Stream stream;

    bool IsSounding() const {
        ALint state = 0;
        alGetSourcei(id, AL_SOURCE_STATE, &state);
        return state == AL_PLAYING;
    }
    void SetVolume(float now) {
        volume = now;
        alSourcef(id, AL_GAIN, stream.isOpen ? volume : volume * std::sqrt(room));
    }
    void Free() {
        if (!std::exchange(clip, nullptr)) return;
        alSourceStop(id);
        alSourcei(id, AL_BUFFER, 0);
        stream.Close();
        isRingingOut = false;
        freeAt = 0;
    }
};
static std::array<Voice, MostVoices> voices;

// The machine's device while it is being opened. On a thread of its own, since a sound server that hangs must not hold up the game.
struct Opened {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
};
static std::future<Opened> opening;
static double nextLook = 0; // for a device, or whether it is still there
static constexpr double LookEvery = 1, Patience = 1;

// Who stops or closes a device asks that server, too. The game waits a moment for the answer, but not for ever.
static void Ask(std::function<void()> question) {
    std::packaged_task<void()> task(std::move(question));
    std::future<void> answer = task.get_future();
    std::thread(std::move(task)).detach();
    answer.wait_for(std::chrono::duration<double>(Patience));
}

static Opened OpenWith(ALCdevice* device, std::vector<ALCint> attributes) {
    attributes.insert(attributes.end(), {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, ALC_MONO_SOURCES, MostVoices, 0});
    ALCcontext* context = device ? alcCreateContext(device, attributes.data()) : nullptr;
    if (device && !context) alcCloseDevice(device);
    return context ? Opened{device, context} : Opened();
}
static Opened OpenRecorder() {
    auto openLoopback = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    renderSamples = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    return OpenWith(openLoopback ? openLoopback(nullptr) : nullptr,
                    {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, Rate});
}

// On a machine without a sound card the system's libraries say so in a dozen lines, past every setting.
static void Ignore(const char*, int, const char*, int, const char*, ...) {}
static void SilenceLibraries() {
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    void* library = dlopen("libasound.so.2", RTLD_LAZY);
    auto listen = library ? reinterpret_cast<int (*)(decltype(&Ignore))>(dlsym(library, "snd_lib_error_set_handler")) : nullptr;
    if (listen) listen(&Ignore);
}
static void Look() {
    [[maybe_unused]] static const bool isSilent = (SilenceLibraries(), true);
    std::promise<Opened> promise;
    opening = promise.get_future();
    std::thread([promise = std::move(promise)]() mutable { promise.set_value(OpenWith(alcOpenDevice(nullptr), {})); }).detach();
}

static bool Use(Opened opened) {
    if (!opened.context || !alcMakeContextCurrent(opened.context)) return false;
    device = opened.device;
    context = opened.context;
    alEnable(AL_SOURCE_DISTANCE_MODEL); // each source has its own
    alListenerf(AL_GAIN, MainVolume);
    for (Voice& voice : voices) alGenSources(1, &voice.id);
    return true;
}

bool AudioDevice::Open(bool records) {
    Close();
    isRecorder = records;
    isWanted = true;
    [[maybe_unused]] static const bool isUpdated = [] {
        Steps().animation.Add(&AudioDevice::Update);
        AtShutdown(&AudioDevice::Close);
        return true;
    }();
    if (records) return Use(OpenRecorder());
    if (!opening.valid()) Look();
    opening.wait_for(std::chrono::duration<double>(Patience));
    return KeepDevice();
}
// Headphones are pulled, a sound server starts anew, or there was none when the game began: what sounds then begins again.
bool AudioDevice::KeepDevice() {
    if (opening.valid()) {
        if (opening.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
        nextLook = Time::RealNow() + LookEvery;
        return Use(opening.get());
    }
    if (Time::RealNow() < nextLook) return context;
    nextLook = Time::RealNow() + LookEvery;
    ALCint isConnected = 0;
    if (device) alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
    if (isConnected) return true;
    Drop();
    Look();
    return false;
}

void AudioDevice::Drop() {
    if (context) {
        for (auto& source : sounding)
            if (source) source->_voice = -1;
        for (Voice& voice : voices) {
            voice.Free();
            alDeleteSources(1, &voice.id);
        }
        while (!unpacked.empty()) Unload(*unpacked.back());
        alcMakeContextCurrent(nullptr);
        Ask([device = device, context = context] {
            alcDestroyContext(context);
            alcCloseDevice(device);
        });
    }
    device = nullptr;
    context = nullptr;
}
void AudioDevice::Close() {
    Drop();
    isWanted = false;
    sounding.clear();
    recording.clear();
}
const std::vector<float>& AudioDevice::Recording() { return recording; }
void AudioDevice::SetListener(AudioListener* now) { listener = now; }

void AudioDevice::Pause(bool isPaused) {
    if (!context || isRecorder) return; // the recorder asks for its samples itself
    alListenerf(AL_GAIN, isPaused ? 0 : MainVolume);
    if (isPaused) std::this_thread::sleep_for(std::chrono::duration<double>(FadeTime));
    auto change =
        reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(device, isPaused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT"));
    if (change) Ask([change, device = device] { change(device); });
}

static std::vector<float> PeaksOf(std::span<const int16_t> samples, int channels) {
    std::vector<float> peaks(samples.size() / size_t(Rate / PeaksPerSecond * channels) + 1);
    for (size_t i = 0; i < samples.size(); ++i) {
        float& peak = peaks[i / size_t(Rate / PeaksPerSecond * channels)];
        peak = std::max(peak, std::fabs(float(samples[i])) / 32768);
    }
    return peaks;
}
static void MakeRoom() {
    size_t ahead = 1 + size_t(std::ceil(Time::UnscaledDeltaTime() * PeaksPerSecond - 0.01f)); // beyond the next frame
    float sum = 0; // of squares: hardly ever do two reach their highest at the same moment
    for (const Voice& voice : voices) {
        if (!voice.clip || voice.stream.isOpen || !voice.IsSounding()) continue;
        ALint buffer = 0;
        float seconds = 0;
        alGetSourcei(voice.id, AL_BUFFER, &buffer);
        alGetSourcef(voice.id, AL_SEC_OFFSET, &seconds);
        const std::vector<float>& all = peaks[ALuint(buffer)];
        size_t at = std::min(size_t(seconds * PeaksPerSecond), all.size()), end = std::min(at + ahead, all.size());
        float peak = at < end ? *std::max_element(all.begin() + ptrdiff_t(at), all.begin() + ptrdiff_t(end)) : 0;
        sum += voice.volume * peak * voice.volume * peak;
    }
    room = std::min({1.f, room + ComesBack * Time::UnscaledDeltaTime(), Crowd / (MainVolume * std::sqrt(sum) + 1e-6f)});
    alListenerf(AL_GAIN, MainVolume * std::sqrt(room));
    for (Voice& voice : voices)
        if (voice.clip) voice.SetVolume(voice.volume);
}

bool AudioDevice::Load(AudioClip& clip) {
    if (!context || !clip._buffers.empty() || clip._length > LongClip) return true;
    for (const std::string& path : clip._files) {
        Packed packed;
        OggVorbis_File& file = packed.file;
        if (!packed.Open(path)) {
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
        alBufferData(buffer, FormatOf(file), samples.data(), ALsizei(filled), Rate);
        peaks[buffer] = PeaksOf({reinterpret_cast<const int16_t*>(samples.data()), filled / 2}, ov_info(&file, -1)->channels);
        ov_clear(&file);
        clip._buffers.push_back(buffer);
    }
    unpacked.push_back(&clip);
    return true;
}
void AudioDevice::Unload(AudioClip& clip) {
    for (auto& source : sounding)
        if (source && source->_voice >= 0 && voices[size_t(source->_voice)].clip == &clip) source->_voice = -1;
    for (Voice& voice : voices) // a buffer in use can't be deleted
        if (voice.clip == &clip) voice.Free();
    if (clip._buffers.empty()) return;
    alDeleteBuffers(ALsizei(clip._buffers.size()), clip._buffers.data());
    for (ALuint buffer : clip._buffers) peaks.erase(buffer);
    clip._buffers.clear();
    std::erase(unpacked, &clip);
}

void AudioDevice::Add(AudioSource* source) {
    if (isWanted && std::ranges::find(sounding, source) == sounding.end()) sounding.emplace_back(source);
}
void AudioDevice::Remove(AudioSource* source) {
    if (source->_voice < 0) return;
    Voice& voice = voices[size_t(std::exchange(source->_voice, -1))];
    voice.SetVolume(0);
    voice.freeAt = Time::RealNow() + FadeTime;
}

void AudioDevice::Begin(AudioSource& source) {
    AudioClip& clip = *source._clip;
    if (!Load(clip)) return source.Stop();
    auto voice = std::ranges::find(voices, nullptr, &Voice::clip);
    if (voice == voices.end()) return;
    bool isStreamed = clip._buffers.empty();
    if (isStreamed && !voice->stream.Open(clip._files[0], source._isLooping)) {
        Log::Error("the music " + clip._files[0] + " can't be read");
        return source.Stop();
    }
    voice->clip = &clip;
    double passed = Time::UnscaledNow() - std::exchange(clip._rowAt, Time::UnscaledNow());
    clip._row = 1 + clip._row * float(std::exp(-passed / RowTime));
    voice->share = 1 / std::sqrt(clip._row);
    source._voice = int(voice - voices.begin());
    alSourcei(voice->id, AL_LOOPING, source._isLooping && !isStreamed);
    if (isStreamed)
        for (ALuint buffer : voice->stream.buffers) voice->stream.Queue(voice->id, buffer);
    else {
        // Not from the game's chance: who listens must not change the run.
        static uint32_t take = 0;
        alSourcei(voice->id, AL_BUFFER, ALint(clip._buffers[take++ % clip._buffers.size()]));
    }
    Place(source, true);
    alSourcePlay(voice->id);
}

void AudioDevice::Place(AudioSource& source, bool isNew) {
    Voice& voice = voices[size_t(source._voice)];
    float group = source.MixerGroup ? source.MixerGroup->Volume : 1;
    voice.SetVolume(source._isMuted ? 0 : source._volume * group * voice.share);
    alSourcef(voice.id, AL_PITCH, std::max(0.01f, source._pitch));
    alSourcei(voice.id, AL_SOURCE_RELATIVE, AL_TRUE);

    // Half blended is half as far away. The device looks along -z, the world along +z.
    Vector3 place;
    if (source.SpatialBlend > 0 && listener) place = listener->GetObject()->ToLocal(source.GetObject()->Position()) * source.SpatialBlend;
    float frame = Time::UnscaledDeltaTime();
    Vector3 speed = isNew || frame <= 0 ? Vector3() : (place - voice.place) * (source.DopplerLevel / frame);
    voice.place = place;
    alSource3f(voice.id, AL_POSITION, place.x, place.y, -place.z);
    alSource3f(voice.id, AL_VELOCITY, speed.x, speed.y, -speed.z);
    alSourcei(voice.id, AL_DISTANCE_MODEL,
              source.RolloffMode == AudioRolloff::Linear ? AL_LINEAR_DISTANCE_CLAMPED : AL_INVERSE_DISTANCE_CLAMPED);
    alSourcef(voice.id, AL_REFERENCE_DISTANCE, source.MinDistance);
    alSourcef(voice.id, AL_MAX_DISTANCE, source.MaxDistance);
    alSourcef(voice.id, AL_SOURCE_RADIUS, float(source.Spread) / 360 * source.MinDistance);
}

void AudioDevice::Update() {
    if (!isWanted) return;
    if (!isRecorder) KeepDevice();
    std::erase_if(sounding, [](Ref<AudioSource>& ref) {
        if (!ref) return true;
        AudioSource& source = *ref;
        if (!source.IsPlaying()) {
            if (source._voice >= 0) voices[size_t(std::exchange(source._voice, -1))].isRingingOut = true;
            return true;
        }
        if (source._voice >= 0)
            Place(source, false);
        else if (context && Time::UnscaledNow() >= source._startAt)
            Begin(source);
        return false;
    });
    if (!context) return;
    for (Voice& voice : voices) {
        if (!voice.clip) continue;
        if (voice.stream.isOpen) voice.stream.Refill(voice.id);
        bool isSounding = voice.IsSounding();
        if (voice.freeAt ? Time::RealNow() >= voice.freeAt : voice.isRingingOut && !isSounding)
            voice.Free();
        else if (!isSounding && voice.stream.isOpen && !voice.stream.isAtEnd)
            alSourcePlay(voice.id); // the frame took longer than the stream was ahead
    }
    MakeRoom();
    if (!isRecorder) return;
    owed += Time::UnscaledDeltaTime() * Rate;
    size_t samples = size_t(owed), start = recording.size();
    owed -= double(samples);
    recording.resize(start + samples * 2);
    renderSamples(device, recording.data() + start, ALCsizei(samples));
}

} // namespace Engine
