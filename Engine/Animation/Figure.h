#pragma once
#include "Engine/Animation/Pose.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Math/Affine.h"
#include <memory>
#include <span>

namespace Engine {

// The parts of a model and how they hang together at rest. A part stands behind the one in which it hangs.
struct Skeleton {
    struct Part {
        std::string name;
        int parent = -1;
        Affine rest;         // in its parent, or in the model
        bool isSolid = true; // else a mere anchor
    };
    std::string model; // its name: it finds the animator's states
    float size = 1;    // of the whole
    std::vector<Part> parts;

    int Find(std::string_view part) const; // -1: it has none of that name
};

// A part that trails behind its host: lids, tails.
struct Trail {
    std::string part;
    Vector3 tip;
    float degrees = 0, lift = 0; // at most
};

// A model in motion: the places of all its parts in one component, without an object for each. Who draws the model gives it the skeleton,
// reads Parts(), and tells whether anybody sees it; parts of unseen figures stand still. An Animator beside it sets the pose.
class Figure : public Component {
public:
    void SetSkeleton(std::shared_ptr<const Skeleton> skeleton);
    const std::shared_ptr<const Skeleton>& GetSkeleton() const { return _skeleton; }

    std::span<const Affine> Parts() const { return _parts; } // in the object's space, the model's size included
    // Where a part lies in the object's space; the object itself for a name that it lacks.
    Affine PartPlace(std::string_view part) const;

    bool IsSeen() const { return _isSeen; }
    void SetSeen(bool isSeen);

    // Tools that the running clip puts into its hands: a model's name and the part from which it hangs.
    struct Tool {
        int part;
        std::string model;
    };
    const std::vector<Tool>& Tools() const { return _tools; }

    // Called by the animator. `poses` holds one for each part and then one for the whole; a burst throws the parts about since so many seconds.
    void SetPose(std::span<const PartPose> poses, std::span<const Trail> trails, float deltaTime, float burst = -1);
    void SetTools(std::vector<Tool> tools) { _tools = std::move(tools); }

private:
    struct Ghost {
        Vector3 place, velocity;
        bool isSet = false;
    };
    void Follow(const Trail& trail, int part, const Affine& host, PartPose& pose, Ghost& ghost, float deltaTime) const;
    void Scatter(float seconds);

    std::shared_ptr<const Skeleton> _skeleton;
    std::vector<Affine> _parts;
    std::vector<Ghost> _ghosts;
    std::vector<Tool> _tools;
    bool _isSeen = false;
};

// Lets its object ride on a part of the figure above it: hands, backs and muzzles, to hang things from.
class PartAnchor : public Component {
public:
    const std::string& Part() const { return _part; }
    void SetPart(std::string part);

    void OnEnable() override;
    void Follow(); // once a frame, when the poses stand

private:
    std::string _part;
    Ref<Figure> _figure;
    FIELDS(PartAnchor, void, _part)
};

} // namespace Engine
