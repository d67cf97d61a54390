#pragma once
#include "Engine/Rendering/ModelRenderer.h"
#include "Game/DivadaVadad/InteractionPlace.h"

namespace Vantrel {

// The home base around the bonfire: whoever comes home puts down what he carries and is healed.
class HomePlace : public BehaviourBase {
public:
    void Init(std::function<void()> onEnter, std::function<void()> onExit); // of its owner
    void Release();
    float Range() const { return _interactionPlace->GetObject()->LocalScale().x; }
    void SetRange(float range) { _interactionPlace->GetObject()->SetLocalScale(range); }

private:
    void Enter();
    void Exit();

    Ref<SceneObject> _tf_HomeChest;
    Ref<InteractionPlace> _interactionPlace;
    Ref<ModelRenderer> _rangeLine; // a ring on the ground, green while he is at home
    std::function<void()> _onPlayerEnter, _onPlayerExit;
    FIELDS(HomePlace, void, _tf_HomeChest, Needed(_interactionPlace), Needed(_rangeLine))
};

// A building's range: reacts to the hero's own body only.
class BuildingPlace : public BehaviourBase {
public:
    void Init(std::function<void()> onEnter, std::function<void()> onExit);
    void Release();
    float Radius() const { return _col->Radius(); }

    void OnContactBegin(Collider* other) override;
    void OnContactEnd(Collider* other) override;

private:
    Ref<SphereCollider> _col;
    bool _isInit = false;
    std::function<void()> _onPlayerEnter, _onPlayerExit;
    FIELDS(BuildingPlace, void, _col)
};

} // namespace Vantrel
