#pragma once
#include "Engine/Audio/Audio.h"
#include "Engine/Math/Mathf.h"

namespace Engine {

// Gives the sources that sound now a voice of the device. Without one, nothing here does anything.
class AudioDevice {
public:
    static bool Open(bool isRecorder);
    static void Close();
    static const std::vector<float>& Recording();

    static bool Load(AudioClip& clip);
    static void Unload(AudioClip& clip);
    static void Add(AudioSource* source);
    static void Remove(AudioSource* source);
    static void Pause(bool isPaused); // with the game
    static void SetListener(AudioListener* listener);

private:
    static bool KeepDevice(); // looks for one again when it is gone
    static void Drop();       // the device, not what sounds
    static void Update();     // once a frame
    static void Begin(AudioSource& source);
    static void Place(AudioSource& source, bool isNew);
};

} // namespace Engine
