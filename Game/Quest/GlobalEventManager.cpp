#include "Game/Quest/GlobalEventManager.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Event.h"

namespace Vantrel {

bool GlobalEventManager::Init() {
    _saveData = SaveDataManager::GetData<SaveData_Event>();
    if (!_saveData) {
        Log::Warning("[GlobalEventManager - OnInit] ManagedData is null !");
        return false;
    }
    static const bool isReleasedAtShutdown = (AtShutdown(Release), true);
    (void)isReleasedAtShutdown;
    return true;
}

void GlobalEventManager::AddEventCount(E_GlobalEventType eventType, int64_t count, int32_t eventParam) {
    if (!_saveData) return;
    int64_t& counter = _saveData->EventCountList[eventType][eventParam];
    counter = AddSaturated(counter, count);
    Notify({eventType, eventParam, count, counter});
}
void GlobalEventManager::SetEventCount(E_GlobalEventType eventType, int64_t count, int32_t eventParam) {
    if (!_saveData) return;
    _saveData->EventCountList[eventType][eventParam] = count;
    Notify({eventType, eventParam, count, count});
}

// Every event has a parameter of its own: a quest may raise further events before this one has gone round.
void GlobalEventManager::Notify(EventParam_Basic param) {
    E_GlobalEventType type = param.GlobalEventTypeEnum;
    QuestManager::UpdateEventCount(type, param);
    param.AccumulatedCount = GetEventAccumulativeCount(type, param.EventParam);
    if (auto* listeners = _listenerSet_PerType.Find(type)) (*listeners)(type, param);
    ReserveLoosySave();
}

void GlobalEventManager::ResetEventCount(E_GlobalEventType eventType) {
    auto* counters = _saveData ? _saveData->EventCountList.Find(eventType) : nullptr;
    if (!counters) return;
    counters->Clear();
    ReserveLoosySave();
}
int64_t GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType eventType, int32_t eventParam) {
    auto* counters = _saveData ? _saveData->EventCountList.Find(eventType) : nullptr;
    return counters ? counters->Get(eventParam) : 0;
}

void GlobalEventManager::ReserveSave() {
    if (_saveData) _saveData->ReserveSave();
}
void GlobalEventManager::ReserveLoosySave() {
    if (_saveData) _saveData->ReserveLoosySave();
}

} // namespace Vantrel
