#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Core/Routine.h"
#include "Engine/Math/Vector.h"
#include "Game/Types/Names.h"

namespace Vantrel {

class Enemy;

// The body of a beaten foe. The foe itself is free for its next life at once; this flashes up under the blow that felled it, is thrown
// back, comes apart, lies for a moment and sinks into the ground.
class Remains : public Component {
public:
    static void Leave(const Enemy& foe, const Vector3& away);
    void Update() override;

private:
    Routine Co_Clatter();

    static constexpr float THROW_TIME = 0.3f, SINK_START = 0.6f, SINK_TIME = 0.25f, THROW_WAY = 1.1f, SINK_DEPTH = 0.9f;
    std::string _model;
    Vector3 _from, _away;
    float _age = 0;
};

} // namespace Vantrel
