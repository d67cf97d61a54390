#pragma once
#include "Engine/Rendering/ModelRenderer.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// Keeps turned as something else is.
class RotateFixer : public BehaviourBase {
public:
    void LateUpdate() override {
        if (_targetTF) GetObject()->SetRotation(_targetTF->Rotation());
    }

private:
    Ref<SceneObject> _targetTF;
    FIELDS(RotateFixer, void, _targetTF)
};

// Lets a model dissolve each time it is switched on, on the game's clock.
class DissolveAnimPlayer : public BehaviourBase {
public:
    void OnEnable() override;
    void Update() override;

private:
    Ref<ModelRenderer> _renderer;
    float _waitTime = 0.5f, _dissolveTime = 1; // the whole
    float _pastTime = 0;
    FIELDS(DissolveAnimPlayer, void, Needed(_renderer), _waitTime, _dissolveTime)
};

} // namespace Vantrel
