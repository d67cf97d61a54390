#pragma once
#include "Engine/Core/Fields.h"
#include "Engine/Core/Routine.h"
#include "Engine/Text/DateTime.h"
#include <atomic>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

namespace Quorvel {

using namespace Engine;

// What is kept of play time and sessions, as texts of the file's own forms. Days are those of UTC.
struct SessionData {
    std::string sessionStartTime, elapsedTime = "00:00:00";
    int32_t sessionCount = 0; // on this day
    std::string sessionId;    // of the installation
    std::string todayPlayTime = "00:00:00", totalPlayTime = "00:00:00", userTotalPlayTime = "00:00:00";
    std::string currentDate, lastSessionEndTime;
    FIELDS(SessionData, void, sessionStartTime, elapsedTime, sessionCount, sessionId, todayPlayTime, totalPlayTime, userTotalPlayTime,
           currentDate, lastSessionEndTime)
};

class SessionFileManager {
public:
    static constexpr const char* FilePath = "session_data.json"; // in the private folder
    static std::optional<SessionData> LoadSessionData();
    static void SaveSessionData(const SessionData& data);
};

// Counts the seconds of play, each as it passes, and writes them down at once. More than five minutes without counting begin a new session.
class SessionTimeTracker {
public:
    static constexpr int SessionTimeoutMinutes = 5;

    static void Initialize();
    static bool IsInitialized();
    static void Pause();
    static void Resume();
    static void Quit();

    // An error before Initialize
    static int32_t GetSessionCount();
    static double GetElapsedTimeSeconds();
    static double GetTodayPlayTimeSeconds();
    static double GetTotalPlayTimeSeconds();
    static double GetUserTotalPlayTimeSeconds();
    static DateTime GetSessionStartTimeDateTime();

    SessionTimeTracker(); // by Initialize
    ~SessionTimeTracker();

private:
    void StartSession(DateTime now);
    void Tick();
    void Stop();
    static Routine Co_Tick();
    static SessionTimeTracker& Instance();

    std::mutex _lock; // over the record and its file
    SessionData _data;
    DateTime _lastCheckedTime;
    std::atomic<bool> _isPaused = false, _isRunning = true;
    std::thread _thread;    // in a window
    RoutineHandle _routine; // where frames have a fixed length, so that play time follows their clock
};

} // namespace Quorvel
