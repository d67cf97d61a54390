#pragma once
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"

namespace Vantrel {

class World;

// Sees whose land the hero has under his feet: he enters its stage, however he came there.
class LandWatch : public BehaviourBase {
public:
    static constexpr float NEW_LAND_TIME = 0.4f; // that he stays before it counts: one may tread on a border

    static int32_t StageAt(const World& world, const Vector3& place); // 0: nobody's land, as on bridges
    void Update() override;

private:
    float _newLandTime = 0;
};

} // namespace Vantrel
