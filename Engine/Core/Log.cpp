#include "Engine/Core/Log.h"
#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <thread>

namespace Engine {

static std::atomic<LogLevel> filter{LogLevel::Info}, shown{LogLevel::Warning};
static std::atomic<int> counts[4];
static std::mutex mutex;
static std::vector<LogLine> waiting; // written by other threads
static const std::thread::id mainThread = std::this_thread::get_id();

static Event<const LogLine&> listeners[4];          // by the lowest level that they want; the main thread's own
static std::atomic<LogLevel> heard{LogLevel::None}; // what other threads know of them

Event<const LogLine&>& Log::OnLine(LogLevel lowest) {
    if (lowest < heard) heard = lowest; // somebody is about to join
    return listeners[int(lowest)];
}
bool Log::IsHeard(LogLevel level) { return level >= filter && (level >= shown || level >= heard); }
void Log::SetFilter(LogLevel lowest) { filter = lowest; }
LogLevel Log::Filter() { return filter; }
void Log::SetShown(LogLevel lowest) { shown = lowest; }
LogLevel Log::Shown() { return shown; }
int Log::Count(LogLevel level) {
    int count = counts[int(level)];
    return level == LogLevel::Error ? count + counts[int(LogLevel::Exception)] : count;
}

static void Raise(const LogLine& line) {
    static int depth = 0; // a listener that logs is not told of its own lines
    if (depth) return;
    ++depth;
    for (int level = 0; level <= int(line.level); ++level) listeners[level](line);
    --depth;
}

void Log::Write(LogLevel level, Text text) {
    if (level < filter) return;
    ++counts[int(level)];
    if (level >= shown) {
        static const char* const names[] = {"info", "warning", "error", "exception"};
        std::fprintf(stderr, "%s: %.*s\n", names[int(level)], int(text.text.size()), text.text.data());
    }
    if (!IsHeard(level)) return;
    LogLine line{level, std::string(text.text), std::string(text.file) + ":" + std::to_string(text.line)};
    if (std::this_thread::get_id() == mainThread) return Raise(line);
    std::lock_guard lock(mutex);
    waiting.push_back(std::move(line));
}

void Log::Exception(const std::exception& error, std::string_view where) {
    const std::string place(where); // reports tell each place once, and this line's is that of all exceptions
    Write(LogLevel::Exception, {place + ": " + error.what(), place.c_str(), 0});
}
void LogListenerError(const std::exception& error) { Log::Exception(error, "listener"); }

void Log::Deliver() {
    std::vector<LogLine> lines;
    {
        std::lock_guard lock(mutex);
        lines.swap(waiting);
    }
    for (const LogLine& line : lines) Raise(line);
    heard = LogLevel(std::ranges::find_if(listeners, [](auto& event) { return !event.IsEmpty(); }) - listeners);
}

} // namespace Engine
