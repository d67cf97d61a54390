#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Core/PerRun.h"
#include "Framework/Util/OrderedMap.h"
#include <functional>
#include <memory>
#include <vector>

namespace Quorvel {

// Runs jobs once a frame for code without a scene object of its own. A job takes its first step inside AddJob, then one a frame, whatever
// the time scale; one that has ended, failed or was removed is gone. Its callback gets the key when it has ended by itself.
class UpdateService : public Engine::Component {
public:
    using Callback = std::function<void(int32_t key)>;

    static int32_t AddJob(Engine::Routine job, Callback callback = {}); // throws for no job, and what the first step throws
    static bool ContainsJob(int32_t key);
    static bool RemoveJob(int32_t key);

    void OnCreate() override;
    void OnDestroy() override;
    void Update() override { UpdateJob(); }

private:
    struct Job {
        Engine::Routine routine;
        Callback callback;
    };
    static constexpr int32_t ArrayLimit = 2147483591;
    static int32_t GetOptimalCapacity(int32_t count);
    static void UpdateJob();

    static Engine::Ref<UpdateService> instance;
    static Engine::PerRun<OrderedMap<int32_t, std::shared_ptr<Job>>> jobs; // those of a destroyed component wait for the next one
    static std::vector<int32_t> keys;                      // of the current pass; grows only, so that a pass allocates nothing
    static int32_t lastKey;
};

} // namespace Quorvel
