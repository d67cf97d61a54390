#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Math/Matrix.h"
#include <memory>

namespace Engine {

struct EffectText;

// Plays an effect or a shot of Assets/Effects at its object. It starts whenever the object is activated. Its clock is the engine's
// scaled one times its own speed, which the game's effects set to the game clock's time scale.
class ParticleSystem : public Component {
public:
    static bool Has(std::string_view effect);
    static const std::vector<std::string>& Names();

    void OnEnable() override; // plays from the start
    void OnDisable() override;
    void LateUpdate() override;

    const std::string& EffectName() const { return _effect; }
    void SetEffect(std::string_view name);
    void Play();
    void Stop();  // no new pieces; what a shot has left behind lives on
    void Clear(); // all pieces are gone at once, and it plays from the start if it is playing
    bool IsPlaying() const;
    float Time() const { return _time; }
    float SimulationSpeed() const { return _speed; }
    void SetSimulationSpeed(float speed) { _speed = speed; }
    void Simulate(float seconds) { _time += seconds; } // steps it by hand

    float Life() const;    // seconds; 0: endless
    Vector2 Reach() const; // shots: radius of the trigger, and how far ahead its middle is; 0 0: hits nobody

private:
    friend class Renderer;
    friend class EffectStage;
    FIELDS(ParticleSystem, void, _effect, _speed)

    std::string _effect;
    float _speed = 1;

    const EffectText* _text = nullptr;
    float _time = 0;
    uint32_t _play = 0; // number of this play: the source of its chance
    bool _isPlaying = false;
    std::vector<std::pair<float, Matrix>> _trail; // where a shot was
};

} // namespace Engine
