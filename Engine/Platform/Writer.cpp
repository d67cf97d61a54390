/*
 * Does file work on a thread of its own, in the order it was asked for, and hands the results to
 * whoever runs Tell. Later queues a task, Work carries it out and moves it to the done list, and
 * Tell runs the callbacks at the step writing or from Finish. One mutex guards both lists and
 * isBehind; while that is off, Later does the work and the callback at once in the caller.
 */
#include "Engine/Platform/Writer.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Platform/Files.h"
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace Engine {

struct Task {
    std::function<bool()> work;
    std::function<void(bool)> whenDone;
    bool isDone = false;
};

static std::mutex mutex;
static std::condition_variable changed;
static std::deque<Task> tasks; // the first one is being done
static std::vector<Task> done; // whoever asked has not heard of it yet
static bool isBehind = false;
static std::thread thread;
static thread_local bool isWriter = false;

static bool Try(const std::function<bool()>& work) {
    try {
        return work();
    } catch (const std::exception& error) {
        Log::Exception(error, "writing");
        return false;
    }
}

static void Work() {
    isWriter = true;
    std::unique_lock lock(mutex);
    while (true) {
        changed.wait(lock, [] { return !tasks.empty() || !isBehind; });
        // Reached only with isBehind off and the queue empty, so the join in WriteBehind loses no
        // work.
        if (tasks.empty()) return;
        Task& task = tasks.front(); // it stays there: others are put behind it
        lock.unlock();
        task.isDone = Try(task.work);
        lock.lock();
        if (task.whenDone) done.push_back(std::move(task));
        // Removed only after the work, so an empty queue tells Wait that nothing is still running.
        tasks.pop_front();
        changed.notify_all();
    }
}

void Writer::Wait() {
    if (isWriter) return;
    std::unique_lock lock(mutex);
    changed.wait(lock, [] { return tasks.empty(); });
}

static void Tell() {
    std::vector<Task> told;
    {
        std::lock_guard lock(mutex);
        told.swap(done);
    }
    // The lock is released by now, so a callback may call Later itself.
    for (Task& task : told) task.whenDone(task.isDone);
}

void Files::Later(std::function<bool()> work, std::function<void(bool)> whenDone) {
    {
        std::lock_guard lock(mutex);
        if (isBehind) {
            tasks.push_back({std::move(work), std::move(whenDone)});
            return changed.notify_all();
        }
    }
    bool isDone = Try(work);
    if (whenDone) whenDone(isDone);
}
void Files::Finish() {
    Writer::Wait();
    Tell();
}

void Files::WriteBehind(bool isOn) {
    {
        std::lock_guard lock(mutex);
        if (std::exchange(isBehind, isOn) == isOn) return;
    }
    changed.notify_all();
    if (isOn)
        thread = std::thread(&Work);
    else
        thread.join();
    Steps().writing.Listen(isOn, &Tell);
    Tell();
}

} // namespace Engine
