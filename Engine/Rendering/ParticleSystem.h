#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Math/Matrix.h"
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

struct EffectText;

// An effect that is going on. What it shows follows from these values alone.
struct EffectPlay {
    const EffectText* text = nullptr;
    float time = 0;
    float end = 1e9f;                            // when it was stopped
    uint32_t seed = 1;                           // of its chance
    std::vector<std::pair<float, Matrix>> trail; // shots: where they were lately

    static constexpr float Memory = 1.2f; // seconds that the trail goes back: nothing that a shot leaves behind lives longer
};

// Plays an effect or a shot of Assets/Effects at its object. It starts whenever the object is activated. Its clock is the engine's
// scaled one times its own speed, which the game's effects set to the game clock's time scale.
class ParticleSystem : public Component {
public:
    static bool Has(std::string_view effect);
    static const std::vector<std::string>& Names();
    static ParticleSystem* AddTo(SceneObject* parent, std::string_view effect); // as a child of its own, which plays at once
    static void PlayOnce(SceneObject* parent, std::string_view effect);         // the same, and is gone when it has ended

    void OnCreate() override;
    void OnEnable() override; // plays from the start
    void OnDisable() override;
    void LateUpdate() override;

    void SetEffect(std::string_view name); // an unknown one is an error line
    void Play();
    void Stop();  // no new pieces; what a shot has left behind lives on
    void Clear(); // all pieces are gone at once, and it plays from the start if it is playing
    bool IsPlaying() const;
    float Time() const { return _play.time; }
    void SetSimulationSpeed(float speed) { _speed = speed; }
    void Simulate(float seconds); // steps it by hand

    float Life() const;    // seconds; 0: endless
    Vector2 Reach() const; // shots: radius of the trigger, and how far ahead its middle is; 0 0: hits nobody

    const EffectPlay* Playing() const { return _isPlaying ? &_play : nullptr; }

    struct Rest { // what shots left behind that are gone
        EffectPlay play;
        double since;
        float speed;
        int layer;
    };
    static std::vector<Rest>& Rests();

private:
    FIELDS(ParticleSystem, void, _effect, _speed)

    std::string _effect;
    float _speed = 1;
    EffectPlay _play;
    bool _isPlaying = false, _goes = false; // once it has played
};

} // namespace Engine
