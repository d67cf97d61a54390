#pragma once
#include "Engine/Animation/Pose.h"
#include "Engine/Core/SceneObject.h"

namespace Engine {

class Model;
class ModelRenderer;
struct Clip;
struct StateTable;

// An event that a clip sends when its time has come: a name, and an argument that is a text or a number.
struct ClipEvent {
    std::string name, argument;

    float Number() const;
    // Calls the operation if the event has this name: event.Call("PlaySound", this, &View::PlaySound) || event.Call(...)
    template<class T, class C> bool Call(std::string_view asked, T* who, void (C::*operation)()) const {
        return asked == name && ((who->*operation)(), true);
    }
    template<class T, class C> bool Call(std::string_view asked, T* who, void (C::*operation)(int)) const {
        return asked == name && ((who->*operation)(int(Number())), true);
    }
    template<class T, class C> bool Call(std::string_view asked, T* who, void (C::*operation)(float)) const {
        return asked == name && ((who->*operation)(Number()), true);
    }
    template<class T, class C> bool Call(std::string_view asked, T* who, void (C::*operation)(const std::string&)) const {
        return asked == name && ((who->*operation)(argument), true);
    }
};

// Hears the clip events of the animator on the same object, or of one below it that has no hearer of its own.
class IClipListener {
public:
    virtual void OnClipEvent(const ClipEvent& event) = 0;

protected:
    ~IClipListener() = default;
};

// A state or parameter, by name or by the number that Animator::Hash made of the name.
struct StateName {
    int32_t hash;
    StateName(int32_t hash) : hash(hash) {}
    template<class T>
        requires std::is_convertible_v<const T&, std::string_view>
    StateName(const T& name);
    bool operator==(const StateName&) const = default;
};

// Plays the states that the text Animation/Clips defines, in layers over each other, on the model beside it or on the widgets below it.
// It runs on the engine's scaled clock and keeps the same time when nobody draws. Each event that a step passes is sent once and in order,
// also at a clip's very end and in long frames; those of a clip that was replaced are not.
class Animator : public Component {
public:
    static constexpr int AllLayers = -1; // the first one that has the state

    static int32_t Hash(std::string_view name); // the same everywhere; never -1, which stands for no animation

    // At once, from a share of its length on. An inactive animator ignores it. A state that does not exist is an error line, and the event
    // that ends such states comes all the same, so that nobody waits for ever.
    void Play(StateName state, int layer = AllLayers, float normalizedTime = 0);
    void CrossFade(StateName state, float seconds, int layer = AllLayers, float normalizedTime = 0);

    bool HasState(StateName state, int layer = AllLayers) const;
    int32_t CurrentState(int layer = 0) const; // its hash
    float NormalizedTime(int layer = 0) const; // 1 at the end of a state that does not loop; loops count their rounds
    bool IsIn(StateName state, int layer = 0) const { return CurrentState(layer) == state.hash; }
    bool HasEnded(StateName state, int layer = 0) const { return IsIn(state, layer) && NormalizedTime(layer) >= 1; }

    void SetFloat(StateName parameter, float value);
    void SetInteger(StateName parameter, int value) { SetFloat(parameter, float(value)); }
    void SetBool(StateName parameter, bool value) { SetFloat(parameter, value); }
    float GetFloat(StateName parameter) const;
    bool GetBool(StateName parameter) const { return GetFloat(parameter) != 0; }

    float Speed() const { return _speed; }
    void SetSpeed(float speed) { _speed = speed; }
    void SetKeepsState(bool keeps) { _keepsState = keeps; } // while its object is inactive; else it begins anew
    void Rebind();                                          // begins anew: first states, parameters, pose

    const std::string& Controller() const { return _controller; }
    void SetController(std::string name); // begins anew with other states; empty: those made for the model

    void ShowPose(float seconds); // of its states now; seconds: since it was shown last. Part of the frame, for all that is seen

    void OnEnable() override;
    void OnDisable() override;

private:
    friend struct AnimationStep;
    std::string _controller;
    float _speed = 1;
    bool _keepsState = false;
    FIELDS(Animator, void, _controller, _speed, _keepsState)

private:
    struct Layer {
        int state = 0;
        float time = 0; // in its clip
        int rounds = 0;
        bool isFresh = true; // events at its very start are still to come
        int changes = 0;     // of its state

        int fadingState = -1; // from which it comes
        float fadingTime = 0, fade = 0, fadeLength = 0;
        float weight = 1;
        std::string missedEnd; // the event for which somebody waits, though its state is missing
    };
    struct Tool {
        Ref<SceneObject> object;
        int part;
        std::string model;
    };

    bool Bind(); // finds its states; false without any
    void BeginAnew();
    bool Find(StateName state, int& layer, int& index) const;
    void Enter(Layer& layer, int state, float seconds, float normalizedTime);
    void Miss(StateName state, int layer);
    const Clip* ClipOf(const Layer& layer) const;

    void Advance(float seconds);
    void AdvanceLayer(int index, float seconds);
    bool SendPassed(int index, float from, float to); // false when a hearer changed the state
    void Send(const ClipEvent& event);

    void FindPoses(std::vector<PartPose>& poses) const;
    void PoseModel(ModelRenderer& renderer, float seconds);
    void Trail(ModelRenderer& renderer, float seconds);
    void Scatter(ModelRenderer& renderer, float seconds);
    void FindParts();
    void ShowTools();
    void PoseWidgets();

    const StateTable* _table = nullptr;
    std::vector<Layer> _layers; // as the table has them
    std::vector<float> _parameters;
    int _bindings = 0;
    bool _wasInactive = false, _hasComplained = false;

    Ref<ModelRenderer> _renderer;
    Ref<const Model> _model;  // whose parts are known
    std::vector<int> _places; // among the poses, by the names of parts; -1: it has no such part
    std::vector<PartPose> _shown;  // the whole first
    int _shownFrame = -1;
    std::vector<Ref<IPosable>> _widgets; // of the poses, without a model
    std::vector<Vector3> _ghosts;        // place and speed of each part that trails
    std::vector<Tool> _tools;
};

template<class T>
    requires std::is_convertible_v<const T&, std::string_view>
StateName::StateName(const T& name) : hash(Animator::Hash(name)) {}

} // namespace Engine
