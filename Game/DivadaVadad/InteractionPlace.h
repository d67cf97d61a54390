#pragma once
#include "Engine/Physics/Collider.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"
#include <functional>

namespace Vantrel {

// What the hero does in a zone.
ENUM(E_InteractionType, None = -1, HandCrafting = 0, Negotiating = 1, AxeChopping = 11, PickPicking = 12, Mowing = 13)

// A zone that tells its owner when the hero comes and goes, and tells the hero what to do in it and where to look.
class InteractionPlace : public BehaviourBase {
public:
    void Init(std::function<void()> onEnter, std::function<void()> onExit); // either may be none; once more replaces them
    void Release();

    bool IsEnable() const { return _isEnable; }
    void SetIsEnable(bool isEnable);
    E_InteractionType InteractionType() const { return _interactionType; }
    void SetInteractionType(E_InteractionType type) { _interactionType = type; }
    bool IsSetLookingTarget() const { return _setLookingTarget; } // the hero turns to the focus
    void SetIsSetLookingTarget(bool isOn) { _setLookingTarget = isOn; }
    SceneObject* FocusTarget() const { return _interactionHostTF.Get(); }

    void OnContactBegin(Collider* other) override;
    void OnContactEnd(Collider* other) override;

private:
    bool Counts(Collider* other) const;

    E_InteractionType _interactionType = E_InteractionType::None;
    Ref<SceneObject> _interactionHostTF;
    Ref<Collider> _col;
    bool _setLookingTarget = true, _isInit = false, _isEnable = true;
    int _targetLayer = -1;
    std::function<void()> _onPlayerEnter, _onPlayerExit;
    FIELDS(InteractionPlace, void, _interactionType, _interactionHostTF, Needed(_col), _setLookingTarget)
};

} // namespace Vantrel
