#pragma once
#include "Engine/Core/Ref.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Types/Names.h"
#include <vector>

namespace Vantrel {

class StageBlocker;

// All gates, by the stage that they open.
class StageController {
public:
    static constexpr int32_t FIRST_STAGE_NUMBER = 1;

    void Init(const std::vector<Ref<StageBlocker>>& gates);
    void Release();
    void UnlockStageBlock(int32_t stage);
    bool IsStageUnlockFinish(int32_t stage) const; // it has gates, and none of the world is still opening
    void CheatLockStage(int32_t stage);

private:
    OrderedMap<int32_t, std::vector<Ref<StageBlocker>>> _stageBlockers;
    bool _isInit = false;
};

} // namespace Vantrel
