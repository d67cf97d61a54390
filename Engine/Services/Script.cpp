/*
 * Holds the scripted behaviour of the services and a queue of their pending answers. AnswerLater
 * sorts an answer in by its due time, and Deliver, run in the touches step, calls those that are
 * due.
 */
#include "Engine/Services/Script.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include <algorithm>

namespace Engine {

SETTINGS(ServiceScript)

void ServiceScript::AnswerAtOnce() {
    // Only delays change: an answer with IsNever or an Error keeps it.
    for (Answer* answer : {&AdStart, &AdLoad, &AdShow, &ConsentUpdate, &ConsentForm, &StoreSetUp, &StoreBuy, &Attribution,
                           &ProductAnalytics, &RemoteValues, &Dependencies, &Country, &SocialNetwork})
        answer->Delay = 0;
}

ServiceScript& Script() {
    static Ref<ServiceScript> script;
    if (!script) {
        script = Resources::Load<ServiceScript>("Settings/ServiceScript");
        if (!script) Resources::Add("ServiceScript", "Settings/ServiceScript", (script = Make<ServiceScript>()).Get());
    }
    return *script;
}

struct Waiting {
    double time;
    int32_t frame;
    std::function<void()> answer;
};
static std::vector<Waiting> waiting; // the earliest first

static void Deliver() {
    // The frame test holds back even an answer without delay until a later frame than the one that
    // queued it.
    while (!waiting.empty() && waiting.front().time <= Time::UnscaledNow() && waiting.front().frame < Time::FrameCount()) {
        // Taken out before the call, since the answer may itself call AnswerLater and so change
        // the vector.
        auto answer = std::move(waiting.front().answer);
        waiting.erase(waiting.begin());
        try {
            answer();
        } catch (const std::exception& error) {
            Log::Exception(error, "answer of a service");
        }
    }
}

void AnswerLater(float seconds, std::function<void()> answer) {
    [[maybe_unused]] static const bool isDelivered = [] {
        Steps().touches.Add(&Deliver);
        AtShutdown([] { waiting.clear(); });
        return true;
    }();
    double time = Time::UnscaledNow() + seconds;
    // upper_bound goes behind equal times, so answers due together keep the order of their calls.
    auto place = std::ranges::upper_bound(waiting, time, {}, &Waiting::time);
    waiting.insert(place, {time, Time::FrameCount(), std::move(answer)});
}
void AnswerLater(const ServiceScript::Answer& how, std::function<void()> answer) {
    if (!how.IsNever) AnswerLater(how.Delay, std::move(answer));
}

} // namespace Engine
