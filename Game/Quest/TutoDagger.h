#pragma once
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// The dagger on the first path lies there until the player has taken it, and as long as his quest asks for it.
class TutoDagger : public BehaviourBase {
public:
    void Start() override;

private:
    Routine Co_Show();
};

} // namespace Vantrel
