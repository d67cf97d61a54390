/*
 * Keeps the clock of one effect for each component and hands its state, an EffectPlay, to whoever
 * draws it; no piece is stored, since pieces follow from time, seed and trail. SetEffect looks up
 * the text, Play resets the state, and LateUpdate advances the time, sets off camera shakes and
 * notes where a shot was. When a shot is switched off, its state moves to the shared Rests, so
 * that what it left behind can still be drawn.
 */
#include "Engine/Rendering/ParticleSystem.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Core/Time.h"
#include "Engine/Rendering/EffectText.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Rendering/View.h"
#include <algorithm>

namespace Engine {

COMPONENT(ParticleSystem)

bool ParticleSystem::Has(std::string_view effect) { return EffectText::Find(effect) != nullptr; }
const std::vector<std::string>& ParticleSystem::Names() { return EffectText::Names(); }

ParticleSystem* ParticleSystem::AddTo(SceneObject* parent, std::string_view effect) {
    auto* added = SceneObject::Create(std::string(effect), parent)->AddComponent<ParticleSystem>();
    added->SetEffect(effect);
    return added;
}
void ParticleSystem::PlayOnce(SceneObject* parent, std::string_view effect) { AddTo(parent, effect)->_goes = true; }

std::vector<ParticleSystem::Rest>& ParticleSystem::Rests() {
    static std::vector<Rest> rests;
    [[maybe_unused]] static const bool isEmptied = (AtShutdown([] { rests.clear(); }), true);
    return rests;
}

// SetEffect assigns to _effect, so it gets a copy and not a view into that same string.
void ParticleSystem::OnCreate() { SetEffect(std::string(_effect)); }

void ParticleSystem::SetEffect(std::string_view name) {
    _effect = name;
    _play.text = EffectText::Find(name);
    if (!_play.text && !name.empty()) Log::Error("There is no effect " + _effect + ".");
    if (IsActiveAndEnabled()) Play();
}

void ParticleSystem::OnEnable() {
    if (_goes) return Destroy(GetObject()); // whoever showed it was hidden meanwhile
    Play();
}

void ParticleSystem::OnDisable() {
    // Whoever draws a rest takes the trail's last place, so a shot without a trail must not get
    // in. Old rests go when a new one comes.
    if (_isPlaying && _play.text && _play.text->isShot && !_play.trail.empty()) {
        Stop();
        std::vector<Rest>& rests = Rests();
        std::erase_if(rests, [](const Rest& rest) { return Engine::Time::Now() - rest.since > EffectPlay::Memory; });
        rests.push_back({std::move(_play), Engine::Time::Now(), _speed, GetObject()->Layer()});
        _play = {rests.back().play.text};
    }
    _isPlaying = false;
}

void ParticleSystem::Play() {
    static uint32_t plays = 0;
    _play = {_play.text};
    // Runs through 1 to 8: the first play gets 2, the eighth gets 1.
    _play.seed = 1 + ++plays % 8;
    _isPlaying = _play.text != nullptr;
}

// The earlier end wins, so a second call doesn't move it.
void ParticleSystem::Stop() { _play.end = std::min(_play.end, _play.time); }

void ParticleSystem::Clear() {
    if (_isPlaying && _play.end > _play.time)
        Play();
    else
        _isPlaying = false;
}

bool ParticleSystem::IsPlaying() const { return _isPlaying && _play.end > _play.time && (Life() <= 0 || _play.time < Life()); }

// The camera trembles when its time in the effect comes.
static void Tremble(const EffectText& text, float from, float to) {
    // A step counts its start but not its end, so a shake on the border of two frames comes once.
    // For an inner effect with wait .5 and time 2, the step from .4 to .6 becomes -.05 to .05.
    for (const PieceText& piece : text.pieces) {
        if (piece.kind == PieceText::Kind::Effect) {
            if (const EffectText* inner = EffectText::Find(piece.name))
                Tremble(*inner, (from - piece.wait) / piece.time, (to - piece.wait) / piece.time);
        } else if (piece.kind == PieceText::Kind::Shake && piece.wait >= from && piece.wait < to)
            Renderer::Shake(piece.numbers[0], piece.numbers[1]);
    }
}

void ParticleSystem::Simulate(float seconds) {
    if (!_isPlaying) return;
    float before = _play.time;
    _play.time += seconds;
    if (before < _play.end) Tremble(*_play.text, before, _play.time);
}

void ParticleSystem::LateUpdate() {
    if (!_isPlaying) return;
    Simulate(Engine::Time::DeltaTime() * _speed);
    if (_goes && Life() > 0 && _play.time >= Life()) return Destroy(GetObject());
    if (!_play.text->isShot || _play.end <= _play.time) return;
    // One entry older than the memory stays, so that a place at its very edge can still be found
    // between two.
    if (_play.trail.size() > 1 && _play.trail[1].first < _play.time - EffectPlay::Memory) _play.trail.erase(_play.trail.begin());
    _play.trail.emplace_back(_play.time, PlaceOf(GetObject()));
}

float ParticleSystem::Life() const { return _play.text && !_play.text->isShot ? _play.text->life : 0; }
Vector2 ParticleSystem::Reach() const { return _play.text ? _play.text->reach : Vector2(); }

} // namespace Engine
