/*
 * Counts seconds of play in a record of texts and hands the record over for writing to
 * session_data.json after each one. The constructor loads or makes the record, opens a session and
 * then lets Tick run about once a second, on its own thread or, with fixed frames, in a coroutine
 * that Initialize starts. Tick and the getters share the record under one lock. Quit ends the
 * counting before it writes the end time, and Initialize has to come before the getters.
 */
#include "Framework/Core/AnalyticsCommon/SessionTimeTracker.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Platform/Files.h"
#include "Engine/Text/Json.h"
#include "Framework/Core/AnalyticsCommon/Guid.h"
#include "Framework/Core/App.h"
#include <chrono>
#include <cstdlib>

namespace Quorvel {

static constexpr const char* DayPattern = "yyyy-MM-dd";

std::optional<SessionData> SessionFileManager::LoadSessionData() {
    auto text = Files::Read(FilePath);
    if (!text) return {};
    std::string error;
    Json json = Json::Parse(*text, &error);
    // Text that is not a JSON object counts as no record, just as a missing file does, so the
    // constructor then starts over with a new id and zero totals.
    if (!json.IsObject()) {
        Log::Info("Failed to load session data: " + error);
        return {};
    }
    SessionData data;
    FromJson(json, data);
    return data;
}
void SessionFileManager::SaveSessionData(const SessionData& data) {
    // The text is made at once, when the lambda is created, so the write does not look at the
    // record again and later changes cannot reach it.
    Files::Later([text = ToJson(data).Write(true)] {
        std::string error;
        bool isWritten = Files::Write(FilePath, text, &error);
        if (!isWritten) Log::Info("Failed to save session data: " + error);
        return isWritten;
    });
}

static int64_t Ticks(const std::string& duration) { // a damaged one counts as none
    int64_t ticks = 0;
    return TryParseDuration(duration, ticks) ? ticks : 0;
}
// Works on ticks, so there is no carrying by hand: "00:00:59" is read as 59 seconds and 60 are
// written back. A damaged text starts again from one second.
static void AddSecond(std::string& duration) { duration = DurationToText(Ticks(duration) + DateTime::TicksPerSecond); }

static PerRun<SessionTimeTracker> instance;
bool SessionTimeTracker::IsInitialized() { return bool(instance); }

SessionTimeTracker::SessionTimeTracker() {
    DateTime now = DateTime::UtcNow();
    std::string today = now.ToText(DayPattern);
    if (auto loaded = SessionFileManager::LoadSessionData())
        _data = *loaded;
    else {
        _data.sessionId = NewGuid();
        _data.currentDate = today;
        _data.lastSessionEndTime = now.ToText(DateTime::UtcStamp);
    }
    // A new day clears the day's time and count but leaves the totals. StartSession below then
    // raises the count from 0 to 1.
    if (_data.currentDate != today) {
        _data.todayPlayTime = "00:00:00";
        _data.currentDate = today;
        _data.sessionCount = 0;
    }
    StartSession(now);
    _lastCheckedTime = now;
    if (Time::HasFixedFrames()) return;
    // Started last, because the lines above change the record without the lock.
    _thread = std::thread([this] {
        while (_isRunning) {
            if (!_isPaused) Tick();
            // The second is slept in ten pieces of 100 ms, so that Stop waits for about one piece
            // and not for the whole second.
            for (int i = 0; i < 10 && _isRunning; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(100));
        }
    });
}
SessionTimeTracker::~SessionTimeTracker() { Stop(); }

void SessionTimeTracker::StartSession(DateTime now) {
    _data.sessionStartTime = now.ToText(DateTime::UtcStamp);
    _data.elapsedTime = "00:00:00";
    ++_data.sessionCount;
}

void SessionTimeTracker::Tick() {
    DateTime now = DateTime::UtcNow();
    std::lock_guard lock(_lock);
    // The sign is dropped, so a clock set back by more than 300 seconds begins a session too. A
    // pause does not move _lastCheckedTime: after 6 minutes of it the next Tick begins a new
    // session, after 4 the old one goes on.
    if (std::abs(now.SecondsSince(_lastCheckedTime)) > SessionTimeoutMinutes * 60) StartSession(now);
    AddSecond(_data.elapsedTime);
    if (std::string today = now.ToText(DayPattern); today != _data.currentDate) {
        _data.todayPlayTime = "00:00:00";
        _data.currentDate = today;
    }
    AddSecond(_data.todayPlayTime);
    AddSecond(_data.totalPlayTime);
    AddSecond(_data.userTotalPlayTime);
    SessionFileManager::SaveSessionData(_data);
    _lastCheckedTime = now;
}
Routine SessionTimeTracker::Co_Tick() {
    // Asked again after each wait, since the tracker may be stopped or gone by then.
    while (instance && instance->_isRunning) {
        if (!instance->_isPaused) instance->Tick();
        co_await UnscaledSeconds(1);
    }
}

void SessionTimeTracker::Stop() {
    _isRunning = false;
    _routine.Stop();
    // There is no thread with fixed frames, and a second Stop finds it already joined. Destroying
    // a std::thread that is still joinable would end the program, so the destructor comes through
    // here as well.
    if (_thread.joinable()) _thread.join();
}

void SessionTimeTracker::Initialize() {
    if (instance) return;
    auto& tracker = *instance;
    if (Time::HasFixedFrames()) tracker._routine = App::Coroutine(Co_Tick());
}
void SessionTimeTracker::Pause() {
    if (instance) instance->_isPaused = true;
}
void SessionTimeTracker::Resume() {
    if (instance) instance->_isPaused = false;
}
void SessionTimeTracker::Quit() {
    if (!instance || !instance->_isRunning) return; // it writes nothing after the first time: a reset may have emptied the folder
    // With the thread joined and the routine stopped, no Tick can change the record, so the lines
    // below do without the lock.
    instance->Stop();
    instance->_data.lastSessionEndTime = DateTime::UtcNow().ToText(DateTime::UtcStamp);
    SessionFileManager::SaveSessionData(instance->_data);
}

SessionTimeTracker& SessionTimeTracker::Instance() {
    if (!instance) throw std::logic_error("SessionTimeTracker instance has not been initialized.");
    return *instance;
}
// Returns by value, so the result is complete before the lock is released.
template<class Read> static auto Locked(std::mutex& mutex, Read read) {
    std::lock_guard lock(mutex);
    return read();
}
static double InSeconds(const std::string& duration) { return double(Ticks(duration)) / DateTime::TicksPerSecond; }
int32_t SessionTimeTracker::GetSessionCount() {
    auto& tracker = Instance();
    return Locked(tracker._lock, [&] { return tracker._data.sessionCount; });
}
double SessionTimeTracker::GetElapsedTimeSeconds() {
    auto& tracker = Instance();
    return Locked(tracker._lock, [&] { return InSeconds(tracker._data.elapsedTime); });
}
double SessionTimeTracker::GetTodayPlayTimeSeconds() {
    auto& tracker = Instance();
    return Locked(tracker._lock, [&] { return InSeconds(tracker._data.todayPlayTime); });
}
double SessionTimeTracker::GetTotalPlayTimeSeconds() {
    auto& tracker = Instance();
    return Locked(tracker._lock, [&] { return InSeconds(tracker._data.totalPlayTime); });
}
double SessionTimeTracker::GetUserTotalPlayTimeSeconds() {
    auto& tracker = Instance();
    return Locked(tracker._lock, [&] { return InSeconds(tracker._data.userTotalPlayTime); });
}
DateTime SessionTimeTracker::GetSessionStartTimeDateTime() {
    auto& tracker = Instance();
    return Locked(tracker._lock, [&] {
        DateTime time;
        DateTime::TryParse(tracker._data.sessionStartTime, DateTime::UtcStamp, time);
        return time;
    });
}

} // namespace Quorvel
