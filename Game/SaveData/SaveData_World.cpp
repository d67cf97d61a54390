/*
 * Reads and writes the player's progress, position and total play time through one member list.
 * The play time is the exception to the symmetry: loading fills the sum of earlier sessions, while
 * saving writes that sum plus the running session.
 */
#include "Game/SaveData/SaveData_World.h"
#include "Engine/Math/Mathf.h"
#include "Framework/Core/AnalyticsCommon/SessionTimeTracker.h"
#include "Game/SaveData/SaveNode.h"

namespace Vantrel {

static constexpr char KEY_UNLOCKED_STAGE[] = "stage", KEY_CURRENT_STAGE[] = "cstage", KEY_LAST_APP_EXIT_TIME[] = "exit_time",
                      KEY_APP_ACC_TIME[] = "app_acc_time", KEY_PLAYER_POSITION_X[] = "player_pos_x",
                      KEY_PLAYER_POSITION_Y[] = "player_pos_y", KEY_PLAYER_POSITION_Z[] = "player_pos_z";

void SaveData_World::Members(SaveNode& node) {
    node.Value(KEY_UNLOCKED_STAGE, UnlockedStage, 1);
    // A file without this key gives stage 1, whereas a record that was never loaded keeps 0.
    node.Value(KEY_CURRENT_STAGE, CurrentStage, 1);
    node.Value(KEY_LAST_APP_EXIT_TIME, LastAppExitTick);
    if (node.IsLoading())
        node.Value(KEY_APP_ACC_TIME, _appStartAcculateTime);
    else {
        int64_t now = SessionTimeTracker::IsInitialized() ? TruncToLong(SessionTimeTracker::GetElapsedTimeSeconds()) : 0;
        // With 1000 s from before and 300 s last written, the total is 1300; if the tracker then
        // says 20, 1300 becomes the new start and 1320 is written.
        if (now < _sessionTime) _appStartAcculateTime = _curTotalAcculateTime; // a long break has begun a new session
        _sessionTime = now;
        _curTotalAcculateTime = AddSaturated(_appStartAcculateTime, now);
        node.Value(KEY_APP_ACC_TIME, _curTotalAcculateTime);
    }
    // A partly stored position is ignored whole, since Value would turn the missing coordinate
    // into 0. The return also skips any member added below it when loading.
    if (node.IsLoading() && !(node.Has(KEY_PLAYER_POSITION_X) && node.Has(KEY_PLAYER_POSITION_Y) && node.Has(KEY_PLAYER_POSITION_Z)))
        return;
    node.Value(KEY_PLAYER_POSITION_X, PlayerPosition.x);
    node.Value(KEY_PLAYER_POSITION_Y, PlayerPosition.y);
    node.Value(KEY_PLAYER_POSITION_Z, PlayerPosition.z);
}

} // namespace Vantrel
