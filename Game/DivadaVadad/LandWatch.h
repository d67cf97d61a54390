#pragma once
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"

namespace Vantrel {

class World;

// Sees whose land the hero has under his feet: he enters its stage, however he came there.
class LandWatch : public BehaviourBase {
public:
    static constexpr float NEW_LAND_TIME = 0.4f;    // that he stays before it counts: one may tread on a border
    static constexpr float VISIT_LIGHT_TIME = 0.8f; // less than the camera's flight

    static int32_t StageAt(const World& world, const Vector3& place); // 0: nobody's land, as on bridges
    void Update() override;

private:
    void LightVisits(const SceneObject& hero);

    float _newLandTime = 0;
    int32_t _visitedStage = 0; // by the camera alone; 0: it is with the hero
};

} // namespace Vantrel
