#pragma once
#include "Engine/Core/Event.h"
#include "Game/SaveData/WithRecord.h"
#include "Game/Types/QuestTypes.h"
#include <cstdint>

namespace Vantrel {

class SaveData_Event;

// What a countable event tells quests and listeners.
struct EventParam_Basic {
    E_GlobalEventType GlobalEventTypeEnum{};
    int32_t EventParam = 0;         // an enemy, a building, a kind of goods ...; 0 for the event in general
    int64_t LastIncreasedCount = 0; // of a counter that was set: the value itself
    int64_t AccumulatedCount = 0;
};

// Counts everything the player does, for good. Quests hear of each event first, then the listeners of its type.
// A quest may raise further events from within; those are told to everybody before the outer event goes on.
class GlobalEventManager : public WithRecord<SaveData_Event> {
public:
    static bool Init();
    static void Release();

    static void AddEventCount(E_GlobalEventType eventType, int64_t count, int32_t eventParam);
    static void SetEventCount(E_GlobalEventType eventType, int64_t count, int32_t eventParam);
    static void ResetEventCount(E_GlobalEventType eventType); // tells nobody
    static int64_t GetEventAccumulativeCount(E_GlobalEventType eventType, int32_t eventParam);

    using ListenerEvent = Event<E_GlobalEventType, const EventParam_Basic&>;
    template<class... Receiver> static void RegistListener_TypeFilter(E_GlobalEventType eventType, Receiver... receiver) {
        Listeners(eventType).Add(receiver...); // named as for any event
    }
    template<class... Receiver> static void UnregistListener_TypeFilter(E_GlobalEventType eventType, Receiver... receiver) {
        Listeners(eventType).Remove(receiver...);
    }

private:
    static ListenerEvent& Listeners(E_GlobalEventType eventType);
    static void Notify(EventParam_Basic param);
};

} // namespace Vantrel
