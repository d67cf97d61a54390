/*
 * Plays the states of a StateTable on a model, layer by layer. Once a frame AnimationStep first
 * advances every running animator and then shows the poses. Advancing moves a layer's time, sends
 * the clip events it passes and follows the exits to other states through Enter(), which Play()
 * and CrossFade() use too. Hearers of events may change states, swap the table or destroy the
 * object, so _bindings and a layer's changes are compared after each event before work goes on.
 * Bind() finds the table when it is first needed, and most methods call it before they touch a
 * layer.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Clips.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Engine/Rendering/Sight.h"
#include "Engine/Text/Statement.h"
#include <algorithm>
#include <unordered_map>

namespace Engine {

COMPONENT(Animator)

constexpr float QuietTime = 0.12f; // in which a layer fades out and in
// When it is reached, the layer stays where it is and goes on in the next step.
constexpr int MostChanges = 16;    // of a state in one step: a ring of conditions must not hang the game

float ClipEvent::Number() const {
    float number = 0;
    ParseNumber(argument, number);
    return number;
}

static std::unordered_map<int32_t, std::string>& KnownNames() {
    // Made at the first call, so that names can be hashed while other static objects are still
    // being set up.
    static std::unordered_map<int32_t, std::string> names;
    return names;
}
int32_t Animator::Hash(std::string_view name) {
    // This is 32-bit FNV-1a. The result -1 is changed to 1, because -1 stands for no state in
    // CrossFade() and CurrentState(). The name is kept so that messages can show it.
    uint32_t hash = 2166136261u;
    for (char c : name) hash = (hash ^ uint8_t(c)) * 16777619u;
    auto result = int32_t(hash);
    if (result == -1) result = 1;
    if (!KnownNames().contains(result)) KnownNames().emplace(result, name);
    return result;
}
static std::string NameOf(StateName state) {
    auto it = KnownNames().find(state.hash);
    return it == KnownNames().end() ? std::to_string(state.hash) : it->second;
}

// ---- The frame's step

struct AnimationStep {
    static inline std::vector<Animator*> running; // with holes until the step has ended

    template<class Call> static void ForAll(Call call) {
        // The list can grow during a call, so it is walked by index and only up to its size at the
        // start. An animator that is enabled while the others advance is not advanced itself, but
        // the second pass counts anew and shows its pose.
        size_t count = running.size();
        for (size_t i = 0; i < count; ++i) {
            Animator* animator = running[i];
            if (!animator || !animator->Exists()) continue;
            try {
                call(*animator);
            } catch (const std::exception& error) {
                LogComponentError(error, animator->GetType(), "its animation");
            }
        }
    }
    static void Run() {
        float seconds = Time::DeltaTime();
        // All advance before any pose is shown, so that a state which one animator's event starts
        // on another is seen in the same frame.
        ForAll([seconds](Animator& animator) { animator.Advance(seconds); });
        ForAll([seconds](Animator& animator) { animator.ShowPose(seconds); });
        // The holes go only now, when no loop depends on the positions in the list.
        std::erase(running, nullptr);
    }
    static void BeSeen(ModelRenderer& renderer) {
        // Zero seconds: the pose is brought up to date without any time passing.
        if (auto* animator = renderer.GetComponent<Animator>(); animator && animator->IsEnabled()) animator->ShowPose(0);
    }
};
[[maybe_unused]] static const bool isPartOfFrame = [] {
    Steps().animation.Add(&AnimationStep::Run);
    OnComesIntoView().Add(&AnimationStep::BeSeen);
    return true;
}();

void Animator::OnEnable() {
    AnimationStep::running.push_back(this);
    if (_wasInactive && _table) BeginAnew();
    _wasInactive = false;
}
void Animator::OnDisable() {
    // Leaves a hole instead of erasing, since this may be called from an event in the middle of
    // ForAll().
    std::replace(AnimationStep::running.begin(), AnimationStep::running.end(), this, static_cast<Animator*>(nullptr));
    // Only an object that is inactive as a whole starts anew later, and only if neither the
    // animator nor its table keeps the state. Switching off just the component leaves the states
    // as they are.
    _wasInactive = !GetObject()->IsActiveInHierarchy() && !_keepsState && !(_table && _table->keepsState);
}

// ---- States

bool Animator::Bind() {
    if (!_renderer) _renderer = GetComponent<ModelRenderer>();
    Model* model = _renderer ? _renderer->GetModel() : nullptr;
    // With a named controller the table does not depend on the model, so a new model needs no new
    // search.
    if (_table && (_model == model || !_controller.empty())) return true;
    const StateTable* table = !_controller.empty() ? StateTable::Find(_controller)
                              : model              ? StateTable::FindForModel(_renderer->ModelName())
                                                   : nullptr;
    // A model that has not arrived yet is no fault, so nothing is logged. Other failures are
    // logged once, until SetController() allows a new message.
    bool isWaiting = _controller.empty() && _renderer && !model; // for its model
    if (!table && !isWaiting && !std::exchange(_hasComplained, true))
        Log::Error("there is no animator for " +
                   (_controller.empty() && _renderer ? "the model " + _renderer->ModelName() : "'" + _controller + "'") + ": " + Name());
    _model = model;
    _places.clear();
    // Another model with the same table goes on in its present states; only the places were found
    // for the old model.
    if (table == _table) return table;
    _table = table;
    // A new table brings its own parameters with their first values, so values set before are
    // lost.
    _parameters.clear();
    if (_table)
        for (const auto& parameter : _table->parameters) _parameters.push_back(parameter.value);
    BeginAnew();
    return _table;
}

void Animator::BeginAnew() {
    // Tells callers further up that the layers they hold pointers to have been replaced.
    ++_bindings;
    _layers.assign(_table ? _table->layers.size() : 0, {});
}

void Animator::Rebind() {
    // Without a table Bind() cannot take its short way out, so the search is made again and the
    // states begin anew.
    _table = nullptr;
    if (Bind()) ShowPose(0);
}
void Animator::SetController(std::string name) {
    _controller = std::move(name);
    _hasComplained = false;
    Rebind();
}

// Takes the number of a layer and turns it into the position in _layers. Among several matches the
// lowest number wins: a state in layers 2 and 0 is found in 0. If nothing is found, layer keeps
// its value, which Miss() needs.
bool Animator::Find(StateName state, int& layer, int& index) const {
    int found = -1;
    for (size_t i = 0; i < _table->layers.size(); ++i) {
        const auto& candidate = _table->layers[i];
        if (layer != AllLayers && candidate.number != layer) continue;
        int at = candidate.Find(state.hash);
        if (at < 0 || (found >= 0 && candidate.number > _table->layers[size_t(found)].number)) continue;
        found = int(i), index = at;
    }
    if (found >= 0) layer = found;
    return found >= 0;
}

void Animator::Play(StateName state, int layer, float normalizedTime) { CrossFade(state, 0, layer, normalizedTime); }
void Animator::CrossFade(StateName state, float seconds, int layer, float normalizedTime) {
    if (state.hash == -1 || !GetObject()->IsActiveInHierarchy() || !Bind()) return;
    int index;
    if (Find(state, layer, index))
        Enter(_layers[size_t(layer)], index, seconds, normalizedTime);
    else
        Miss(state, layer);
}

const Clip* Animator::ClipOf(const Layer& layer) const {
    return _table->layers[size_t(&layer - _layers.data())].states[size_t(layer.state)].clip;
}

void Animator::Enter(Layer& layer, int state, float seconds, float normalizedTime) {
    const Clip* clip = ClipOf(layer);
    // Lets SendPassed() notice that a hearer has changed the state, even if it is the same state
    // again.
    ++layer.changes;
    layer.missedEnd.clear();
    bool staysEmpty = state == layer.state && !clip;
    if (!staysEmpty) { // an empty state that is told again goes on fading in
        // With a fade of 0.3 seconds that has run for 0.1, the older state is still seen more, so
        // the new fade starts from it. After 0.2 seconds it would start from the state that is
        // being left.
        bool isFromOlder = layer.fadingState >= 0 && layer.fade < layer.fadeLength / 2; // of two that fade, the one that is seen more
        if (!isFromOlder) layer.fadingState = layer.state, layer.fadingTime = layer.time;
        layer.fade = 0;
        layer.fadeLength = seconds;
    }
    if (seconds <= 0) layer.fadingState = -1;
    layer.state = state;
    // Asked again, because the state has changed since the first time.
    clip = ClipOf(layer);
    layer.time = clip ? clip->length * std::max(normalizedTime, 0.f) : 0;
    layer.rounds = 0;
    layer.isFresh = true;
    // For a clip of 2 seconds, a normalizedTime of 1.25 gives 2.5 seconds: a loop starts at 0.5,
    // any other clip at its end.
    if (clip && clip->isLoop) layer.time = Repeat(layer.time, clip->length);
    if (clip && !clip->isLoop) layer.time = std::min(layer.time, clip->length);
}

void Animator::Miss(StateName state, int layer) {
    // Shared by all animators, so each missing state is logged once for each table, not once for
    // each object.
    static std::vector<std::pair<const StateTable*, int32_t>> known;
    std::pair<const StateTable*, int32_t> fault{_table, state.hash};
    if (std::find(known.begin(), known.end(), fault) == known.end()) {
        known.push_back(fault);
        Log::Error("the animator " + _table->name + " has no state " + NameOf(state) + ": " + Name());
    }
    for (size_t i = 0; i < _layers.size(); ++i) {
        const auto& table = _table->layers[i];
        if (table.endEvent.empty() || (layer != AllLayers && table.number != layer)) continue;
        // Whoever waits for the end of the state would wait forever, so the first fitting layer's
        // end event is sent all the same. It goes out in the next step, not within the call to
        // Play().
        _layers[i].missedEnd = table.endEvent;
        return;
    }
}

bool Animator::HasState(StateName state, int layer) const {
    int index;
    return const_cast<Animator*>(this)->Bind() && Find(state, layer, index);
}
int32_t Animator::CurrentState(int layer) const {
    if (!const_cast<Animator*>(this)->Bind()) return -1;
    int index = _table->FindLayer(layer);
    return index < 0 ? -1 : _table->layers[size_t(index)].states[size_t(_layers[size_t(index)].state)].hash;
}
float Animator::NormalizedTime(int layer) const {
    if (!const_cast<Animator*>(this)->Bind()) return 0;
    int index = _table->FindLayer(layer);
    if (index < 0) return 0;
    const Layer& own = _layers[size_t(index)];
    const Clip* clip = ClipOf(own);
    // Two full rounds and 0.5 seconds of a 2-second clip give 2.25. A state without a clip counts
    // as finished.
    return clip ? float(own.rounds) + own.time / clip->length : 1;
}

void Animator::SetFloat(StateName parameter, float value) {
    if (!Bind()) return;
    if (int index = _table->FindParameter(parameter.hash); index >= 0) _parameters[size_t(index)] = value;
}
float Animator::GetFloat(StateName parameter) const {
    int index = const_cast<Animator*>(this)->Bind() ? _table->FindParameter(parameter.hash) : -1;
    return index < 0 ? 0 : _parameters[size_t(index)];
}

// ---- Time

void Animator::Advance(float seconds) {
    if (!Bind() || seconds <= 0) return;
    int bindings = _bindings;
    for (size_t i = 0; i < _layers.size(); ++i) {
        AdvanceLayer(int(i), seconds * _speed);
        // A hearer may have replaced the layers, destroyed the animator or switched it off, and
        // then nothing here may be touched any more.
        if (bindings != _bindings || !Exists() || !IsActiveAndEnabled()) return;
    }
    ShowTools();
    for (size_t i = 0; i < _layers.size(); ++i) {
        const auto& table = _table->layers[i];
        if (table.quietState.empty()) continue;
        bool isQuiet = IsIn(table.quietState, table.quietLayer);
        for (const auto& condition : table.quiet) isQuiet &= condition.Holds(_parameters);
        // Uses the plain seconds, not those scaled by _speed. At 60 frames a second the weight
        // changes by about 0.14 a frame, so a full fade takes 8 frames.
        _layers[i].weight = MoveTowards(_layers[i].weight, isQuiet ? 0 : 1, seconds / QuietTime);
    }
}

// Goes through as many states as the time allows. Whatever a hearer of an event changes is where the next step goes on.
void Animator::AdvanceLayer(int index, float seconds) {
    Layer* layer = &_layers[size_t(index)];
    if (!layer->missedEnd.empty()) return Send({std::exchange(layer->missedEnd, {}), {}});
    layer->fade += seconds;
    if (layer->fade >= layer->fadeLength) layer->fadingState = -1;
    for (int changes = 0; changes < MostChanges; ++changes) {
        const auto& state = _table->layers[size_t(index)].states[size_t(layer->state)];
        // Exits with a condition come before any time passes, and the first that holds is taken.
        // This is also the only way here out of a looping clip.
        auto exit = std::find_if(state.exits.begin(), state.exits.end(),
                                 [&](const auto& e) { return e.condition && e.condition->Holds(_parameters); });
        if (exit != state.exits.end()) {
            Enter(*layer, exit->state, exit->fade, 0);
            continue;
        }
        float speed = state.speed < 0 ? 1 : _parameters[size_t(state.speed)];
        if (state.clip) {
            if (speed <= 0 || seconds <= 0) return;
            float length = state.clip->length, end = layer->time + seconds * speed;
            // A loop of 1 second at 0.9 with 0.3 to go gets an end of 1.2: the events up to 1 are
            // sent, then the new round starts at 0 and runs to 0.2.
            while (state.clip->isLoop && end >= length) {
                if (!SendPassed(index, layer->time, length)) return;
                end -= length;
                layer->time = 0;
                // Lets an event at time 0 be sent in each new round.
                layer->isFresh = true;
                ++layer->rounds;
            }
            if (!SendPassed(index, layer->time, std::min(end, length))) return;
            if (end < length) return;
            // What is left is turned back into seconds, as the next state may have another speed.
            // A 2-second clip at 1.9 with 0.2 seconds at speed 2 would reach 2.3, which leaves 0.3
            // / 2 = 0.15.
            seconds = (end - length) / speed;
        }
        // An exit without a condition is taken when the clip has ended, or at once in a state
        // without a clip. If there is none, the layer rests at the end.
        exit = std::find_if(state.exits.begin(), state.exits.end(), [](const auto& e) { return !e.condition; });
        if (exit == state.exits.end()) return;
        Enter(*layer, exit->state, exit->fade, 0);
    }
}

// Returns false when a hearer has changed things so that the caller's pointers or state no longer
// hold; the caller must then stop at once.
bool Animator::SendPassed(int index, float from, float to) {
    Layer* layer = &_layers[size_t(index)];
    const Clip* clip = ClipOf(*layer);
    int changes = layer->changes, bindings = _bindings;
    bool isFresh = std::exchange(layer->isFresh, false);
    for (const Clip::Event& event : clip->events) {
        // Stopping here relies on the events being in order of time.
        if (event.time > to) break;
        // An event exactly at from was sent by the step that ended there. Only a state or round
        // that has just begun sends it now.
        if (event.time < from || (event.time == from && !isFresh)) continue;
        // Set before sending, so that a hearer who asks for the time gets that of the event.
        layer->time = event.time;
        Send(event.event);
        if (!Exists() || !IsActiveAndEnabled() || bindings != _bindings || layer->changes != changes) return false;
    }
    layer->time = to;
    return true;
}

void Animator::Send(const ClipEvent& event) {
    if (event.name == "Activate" || event.name == "Deactivate") {
        if (SceneObject* child = GetObject()->FindAnywhere(event.argument)) child->SetActive(event.name == "Activate");
        return;
    }
    if (event.name == "Model") { // the same thing, changed: its states go on
        if (_renderer) _renderer->SetModel(event.argument);
        _places.clear();
        return;
    }
    bool isHeard = false;
    // Goes up from the animator's own object and stops at the first one with a listener. All
    // listeners on that object hear the event, those further up do not.
    for (SceneObject* object = GetObject(); object && !isHeard; object = object->Parent())
        for (size_t i = 0; i < object->Components().size(); ++i) {
            Component* component = object->Components()[i];
            auto* listener = component->Exists() ? CastTo<IClipListener>(component) : nullptr;
            if (!listener) continue;
            isHeard = true;
            try {
                listener->OnClipEvent(event);
            } catch (const std::exception& error) {
                // An error in one listener is logged and does not keep the event from the next.
                LogComponentError(error, component->GetType(), event.name.c_str());
            }
        }
}

} // namespace Engine
