#include "Game/Quest/GlobalEventManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Event.h"

namespace Vantrel {

struct GlobalEventRun {
    std::shared_ptr<SaveData_Event> record;
    OrderedMap<E_GlobalEventType, GlobalEventManager::ListenerEvent> listeners;
};
static PerRun<GlobalEventRun> run;

bool GlobalEventManager::Init() {
    run->record = SaveDataManager::GetData<SaveData_Event>();
    if (!run->record) {
        Log::Warning("[GlobalEventManager - OnInit] ManagedData is null !");
        return false;
    }
    return true;
}
void GlobalEventManager::Release() { run.Reset(); }

GlobalEventManager::ListenerEvent& GlobalEventManager::Listeners(E_GlobalEventType eventType) { return run->listeners[eventType]; }

void GlobalEventManager::AddEventCount(E_GlobalEventType eventType, int64_t count, int32_t eventParam) {
    if (!run->record) return;
    int64_t& counter = run->record->EventCountList[eventType][eventParam];
    counter = AddSaturated(counter, count);
    Notify({eventType, eventParam, count, counter});
}
void GlobalEventManager::SetEventCount(E_GlobalEventType eventType, int64_t count, int32_t eventParam) {
    if (!run->record) return;
    run->record->EventCountList[eventType][eventParam] = count;
    Notify({eventType, eventParam, count, count});
}

// Every event has a parameter of its own: a quest may raise further events before this one has gone round.
void GlobalEventManager::Notify(EventParam_Basic param) {
    E_GlobalEventType type = param.GlobalEventTypeEnum;
    QuestManager::UpdateEventCount(type, param);
    param.AccumulatedCount = GetEventAccumulativeCount(type, param.EventParam);
    if (auto* listeners = run->listeners.Find(type)) (*listeners)(type, param);
    ReserveLoosySave();
}

void GlobalEventManager::ResetEventCount(E_GlobalEventType eventType) {
    auto* counters = run->record ? run->record->EventCountList.Find(eventType) : nullptr;
    if (!counters) return;
    counters->Clear();
    ReserveLoosySave();
}
int64_t GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType eventType, int32_t eventParam) {
    auto* counters = run->record ? run->record->EventCountList.Find(eventType) : nullptr;
    return counters ? counters->Get(eventParam) : 0;
}

void GlobalEventManager::ReserveSave() {
    if (run->record) run->record->ReserveSave();
}
void GlobalEventManager::ReserveLoosySave() {
    if (run->record) run->record->ReserveLoosySave();
}

} // namespace Vantrel
