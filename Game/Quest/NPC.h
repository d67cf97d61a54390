#pragma once
#include "Engine/Core/Component.h"
#include "Game/Common/Names.h"

namespace Vantrel {

// A character of the world that gives the quests of one group.
class NPC : public Component {
public:
    void Init();
    void Release();
    void OnQuestCompleted(); // one of its group
};

} // namespace Vantrel
