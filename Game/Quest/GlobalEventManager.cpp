/*
 * Keeps a saved count for each event type and parameter, and passes every change on. AddEventCount
 * and SetEventCount write to the record and hand the new value to Notify, which informs the
 * quests, then the listeners of that type, and then asks for a save. Without a record, events are
 * dropped and reads give 0.
 */
#include "Game/Quest/GlobalEventManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Math/Mathf.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveData_Event.h"

namespace Vantrel {

static PerRun<OrderedMap<E_GlobalEventType, GlobalEventManager::ListenerEvent>> listeners;

bool GlobalEventManager::Init() {
    if (!TakeRecord()) {
        Log::Warning("[GlobalEventManager - OnInit] ManagedData is null !");
        return false;
    }
    return true;
}
void GlobalEventManager::Release() { LeaveRecord(), listeners.Reset(); }

GlobalEventManager::ListenerEvent& GlobalEventManager::Listeners(E_GlobalEventType eventType) { return (*listeners)[eventType]; }

void GlobalEventManager::AddEventCount(E_GlobalEventType eventType, int64_t count, int32_t eventParam) {
    if (!Record()) return;
    int64_t& counter = Record()->EventCountList[eventType][eventParam];
    // Stored through the reference, so the record already holds the new total when Notify runs: 7
    // with 3 added is told as an increase of 3 and a total of 10.
    counter = AddSaturated(counter, count);
    Notify({eventType, eventParam, count, counter});
}
void GlobalEventManager::SetEventCount(E_GlobalEventType eventType, int64_t count, int32_t eventParam) {
    if (!Record()) return;
    Record()->EventCountList[eventType][eventParam] = count;
    Notify({eventType, eventParam, count, count});
}

// Every event has a parameter of its own: a quest may raise further events before this one has gone round.
void GlobalEventManager::Notify(EventParam_Basic param) {
    E_GlobalEventType type = param.GlobalEventTypeEnum;
    QuestManager::UpdateEventCount(type, param);
    // A quest may have raised this same event again just now, so the total is read afresh: if it
    // was 10 and a quest added 2, the listeners of the outer event see 12, with the increase still
    // 3.
    param.AccumulatedCount = GetEventAccumulativeCount(type, param.EventParam);
    if (auto* own = listeners->Find(type)) (*own)(type, param);
    ReserveLoosySave();
}

void GlobalEventManager::ResetEventCount(E_GlobalEventType eventType) {
    auto* counters = Record() ? Record()->EventCountList.Find(eventType) : nullptr;
    // A type without counters has nothing to clear, so no save is asked for either.
    if (!counters) return;
    counters->Clear();
    ReserveLoosySave();
}
int64_t GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType eventType, int32_t eventParam) {
    auto* counters = Record() ? Record()->EventCountList.Find(eventType) : nullptr;
    return counters ? counters->Get(eventParam) : 0;
}

} // namespace Vantrel
