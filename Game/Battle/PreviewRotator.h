#pragma once
#include "Engine/Canvas/Touches.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// Who drags over it turns the hero that the menus show.
class PreviewRotator : public BehaviourBase, public IDraggable {
public:
    using Needs = RectTransform;
    bool WantsDrag(Vector2 way) const override { return way.x != 0; }
    void OnDrag(const Pointer& pointer) override;

private:
    float _rotSpeed = 25;
    FIELDS(PreviewRotator, void, _rotSpeed)
};

} // namespace Vantrel
