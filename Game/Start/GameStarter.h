#pragma once
#include "Framework/Util/BehaviourBase.h"
#include "Game/DivadaVadad/World.h"
#include "Game/Start/ProgramLoader.h"

namespace Vantrel {

// Starts the game scene: everything the game needs, then the world, all in the scene's first frame.
class GameStarter : public BehaviourBase {
public:
    static bool LoadFinished(); // those below ask GameScene
    void Start() override;

private:
    Ref<World> _firstWorld;
    ProgramLoader _programLoader;
    FIELDS(GameStarter, void, _firstWorld)
};

} // namespace Vantrel
