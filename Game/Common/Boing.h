#pragma once
#include "Game/Common/CullableDetector.h"

namespace Vantrel {

// Makes its object sway away from the hero when he brushes past, and swing back: on a spring, about its foot.
class BoingReactor : public BehaviourBase {
public:
    void Update() override;
    void OnDisable() override;

private:
    float _reach = 1.6f, _degrees = 9, _frequency = 2.2f, _damping = 0.16f; // how near, how far, how often a second, how soon it rests
    FIELDS(BoingReactor, void, _reach, _degrees, _frequency, _damping)

private:
    Vector2 _lean, _speed; // in x and z, as shares of the degrees
    bool _isLeaning = false;
};

// Switches its reactors by the hero's distance, and hides a model that is too far away to be seen.
class BoingEnableManager : public BehaviourBase {
public:
    static constexpr float EnableDistance = 2.0f, VisibleDistance = 23.0f;

    bool BoingEnable() const { return _boingEnable; }
    void SetBoingEnable(bool isEnabled);
    bool ModelVisible() const { return _modelVisible; }
    void SetModelVisible(bool isVisible);
    void Update() override;

private:
    bool _boingEnable = false, _useModelDisapear_WhenFaraway = true, _modelVisible = false;
    std::vector<Ref<BoingReactor>> _boingList;
    Ref<SceneObject> _model;
    FIELDS(BoingEnableManager, void, _useModelDisapear_WhenFaraway, _modelVisible, _boingList, Needed(_model))
};

// The same by contacts: reactors run while the hero's finder is in its volume, the object is there while the camera sees it.
class BoingEnableController : public BehaviourBase, public ICullable {
public:
    void Start() override;
    void OnContactBegin(Collider* other) override;
    void OnContactEnd(Collider* other) override;
    void OnEnter() override;
    void OnExit() override;

private:
    void SetReactors(bool isEnabled);

    std::vector<Ref<BoingReactor>> _reactors;
    Ref<SceneObject> _cullingObject; // may be none
    int _targetLayer = -1;
    FIELDS(BoingEnableController, void, _reactors, _cullingObject)
};

} // namespace Vantrel
