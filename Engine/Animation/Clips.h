#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Pose.h"
#include <array>
#include <map>
#include <optional>
#include <span>

namespace Engine {

// Parts are known by a small number that belongs to their name in all clips.
class PartNames {
public:
    static constexpr int Root = 0; // the whole figure or widget
    static int Find(std::string_view name);
    static const std::string& Text(int name);
    static int Count();
};

// A motion: values of parts over time, and events.
struct Clip {
    enum class Kind : uint8_t { Turn, Move, Size, Opacity };
    struct Key {
        float time;
        char ease; // how it goes INTO this key
        std::array<float, 3> values;
    };
    struct Track {
        int part;
        std::string channel; // as written
        Kind kind;
        uint8_t axis = 0, count = 1; // of the three values of its kind
        bool isSquash = false;       // one value, for a size that keeps its volume
        bool isAdded = false;        // to what lies below, instead of replacing it
        bool isFirst = false;        // of those that replace this kind of this part
        std::vector<Key> keys;

        void Sample(const Clip& clip, float time, std::array<float, 3>& values) const;
    };
    struct Event {
        float time;
        ClipEvent event;
    };
    struct Tool { // a model that hangs from a part while the clip plays
        int part;
        std::string model;
    };
    std::string name;
    float length = 0, burst = -1; // burst: when the parts fly apart
    bool isLoop = false;
    std::vector<Track> tracks;
    std::vector<Event> events; // in order
    std::vector<Tool> tools;

    void LayOver(std::span<PartPose> poses, std::span<const int> placeOfPart, float time) const;
};

// A part that trails behind its host: lids, tails.
struct Trail {
    int part;
    Vector3 tip;
    float degrees = 0, lift = 0; // at most
};

// An animator's states, layer by layer.
struct StateTable {
    struct Condition {
        int parameter;
        char test; // '>', '<', '=', or '!' for none
        float value = 0;
        bool Holds(std::span<const float> parameters) const;
    };
    struct Exit {
        std::optional<Condition> condition; // none: at the clip's end
        std::string stateName;
        int state = -1;
        float fade = 0;
    };
    struct State {
        std::string name, clipName;
        int32_t hash = 0;
        const Clip* clip = nullptr; // none: lets lower layers show
        int speed = -1;             // the parameter that multiplies it
        std::vector<Exit> exits;
    };
    struct Layer {
        int number = 0;
        std::vector<State> states; // the first one is the default
        std::string endEvent;      // sent by those of its clips that end an action
        int quietLayer = -1;       // it fades out while that layer is in that state and the conditions hold
        std::string quietState;
        std::vector<Condition> quiet;

        int Find(int32_t hash) const;
    };
    struct Parameter {
        std::string name;
        int32_t hash;
        float value;
    };
    std::string name;
    std::vector<std::string> sets, models;
    std::vector<Parameter> parameters;
    std::vector<Layer> layers; // in the order in which they are laid over each other
    std::vector<Trail> trails;
    bool keepsState = false;

    int FindParameter(int32_t hash) const;
    int FindLayer(int number) const;

    // From the text Animation/Clips. None when there is no such animator.
    static const StateTable* Find(std::string_view name);
    static const StateTable* FindForModel(std::string_view model);
    static const Clip* FindClip(std::string_view setAndName); // "screen.Pulse"
    static void Read(std::string_view text);                  // replaces everything; mistakes are error lines
};

} // namespace Engine
