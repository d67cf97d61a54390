#pragma once
#include "Engine/Physics/Collider.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// What sleeps while nobody sees it.
class ICullable {
public:
    virtual void OnEnter() = 0;
    virtual void OnExit() = 0;

protected:
    ~ICullable() = default;
};

// The box in front of the camera, as large as the picture: it tells all that can sleep when it comes into view, and when it leaves.
class CullableDetector : public BehaviourBase {
public:
    void LateUpdate() override;
    void OnContactBegin(Collider* other) override;
    void OnContactEnd(Collider* other) override;

private:
    Ref<BoxCollider> _collider;
    FIELDS(CullableDetector, void, _collider)
};

} // namespace Vantrel
