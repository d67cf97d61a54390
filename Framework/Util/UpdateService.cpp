/*
 * Steps long-running jobs and calls back when they end. AddJob takes the first step itself and
 * stores a job only if it goes on; UpdateJob steps the stored ones once a call and drops those
 * that finish or throw. Jobs are known by a rising key.
 */
#include "Framework/Util/UpdateService.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Scene.h"
#include <bit>
#include <stdexcept>

namespace Quorvel {

using namespace Engine;

COMPONENT(UpdateService)

Ref<UpdateService> UpdateService::instance;
PerRun<OrderedMap<int32_t, std::shared_ptr<UpdateService::Job>>> UpdateService::jobs;
std::vector<int32_t> UpdateService::keys(4);
int32_t UpdateService::lastKey = 0;

int32_t UpdateService::AddJob(Routine routine, Callback callback) {
    if (!routine) throw std::invalid_argument("UpdateService : job is null");
    if (!instance) {
        SceneObject* object = SceneObject::Create("UpdateService");
        Scene::Keep(object);
        object->AddComponent<UpdateService>();
    }
    int32_t key = ++lastKey;
    auto job = std::make_shared<Job>(std::move(routine), std::move(callback));
    // A job that ends in its first step isn't stored, and its callback runs before AddJob has
    // returned the key.
    if (job->routine.Step())
        (*jobs)[key] = job;
    else if (job->callback)
        job->callback(key);
    return key;
}

bool UpdateService::ContainsJob(int32_t key) { return jobs->Contains(key); }
bool UpdateService::RemoveJob(int32_t key) { return jobs->Remove(key); }

void UpdateService::OnCreate() {
    if (instance)
        Destroy(this);
    else
        instance = this;
}
void UpdateService::OnDestroy() {
    // A surplus component that OnCreate destroys must not clear the one in use.
    if (instance == this) instance = nullptr;
}

int32_t UpdateService::GetOptimalCapacity(int32_t count) {
    if (count < 4) return 4;
    // 5 becomes 8; above 2^30 the next power of two wouldn't fit an int32_t.
    return count > 1 << 30 ? ArrayLimit : int32_t(std::bit_ceil(uint32_t(count)));
}

void UpdateService::UpdateJob() {
    size_t count = jobs->Count();
    if (!count) return;
    if (count > keys.size()) keys.assign(size_t(GetOptimalCapacity(int32_t(count))), 0);
    size_t i = 0;
    // A step may add or remove jobs, so the pass works on copied keys; added jobs wait for the
    // next pass.
    for (auto& [key, job] : *jobs) keys[i++] = key;

    for (i = 0; i < count; ++i) try {
            int32_t key = keys[i];
            auto* found = jobs->Find(key);
            if (!found) continue;
            std::shared_ptr<Job> job = *found; // it may remove itself
            bool goesOn = true;
            try {
                goesOn = job->routine.Step();
            } catch (...) {
                jobs->Remove(key);
                throw;
            }
            // Remove fails if the job took itself out during this step, and then no callback
            // comes.
            if (!goesOn && jobs->Remove(key) && job->callback) job->callback(key);
        } catch (const std::exception& error) {
            Log::Exception(error, "UpdateService");
        }
}

} // namespace Quorvel
