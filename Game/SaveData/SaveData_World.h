#pragma once
#include "Engine/Math/Vector.h"
#include "Game/SaveData/SaveDataBase.h"

namespace Vantrel {

// Where the player is and how far, and for how long the game was played.
class SaveData_World : public SaveDataBase {
public:
    int32_t UnlockedStage = 1;
    int32_t CurrentStage = 0; // none entered yet
    int64_t LastAppExitTick = 0;
    Vector3 PlayerPosition;

    int64_t CurTotalAcculateTime() const { return _curTotalAcculateTime; } // seconds of play, as last written

    std::string Filename() const override { return "save_world"; }

protected:
    void Members(SaveNode& node) override;

private:
    int64_t _appStartAcculateTime = 0; // of all earlier sessions
    int64_t _sessionTime = 0;          // of this one, as last written
    int64_t _curTotalAcculateTime = 0;
};

} // namespace Vantrel
