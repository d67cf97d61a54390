#pragma once
#include "Engine/Core/Event.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Quest/QuestTypes.h"
#include <cstdint>
#include <memory>

namespace Vantrel {

class SaveData_Event;

// What a countable event tells quests and listeners.
class IEventParam {
public:
    virtual E_GlobalEventType GlobalEventTypeEnum() const = 0;
    virtual int32_t EventParam() const = 0;         // an enemy, a building, a kind of goods ...; 0 for the event in general
    virtual int64_t LastIncreasedCount() const = 0; // of a counter that was set: the value itself
    virtual int64_t AccumulatedCount() const = 0;

protected:
    ~IEventParam() = default;
};

// Counts everything the player does, for good. Quests hear of each event first, then the listeners of its type.
// A quest may raise further events from within; those are told to everybody before the outer event goes on.
class GlobalEventManager {
public:
    static bool Init();
    static void Release() { _saveData = nullptr; }

    static void AddEventCount(E_GlobalEventType eventType, int64_t count, int32_t eventParam);
    static void SetEventCount(E_GlobalEventType eventType, int64_t count, int32_t eventParam);
    static void ResetEventCount(E_GlobalEventType eventType); // tells nobody
    static int64_t GetEventAccumulativeCount(E_GlobalEventType eventType, int32_t eventParam);

    using ListenerEvent = Event<E_GlobalEventType, const IEventParam&>;
    template<class T, class F> static void RegistListener_TypeFilter(E_GlobalEventType eventType, T* who, F function) {
        _listenerSet_PerType[eventType].Add(who, function);
    }
    template<class T, class F> static void UnregistListener_TypeFilter(E_GlobalEventType eventType, T* who, F function) {
        if (auto* listeners = _listenerSet_PerType.Find(eventType)) listeners->Remove(who, function);
    }

    static void ReserveSave();
    static void ReserveLoosySave();

private:
    static void Notify(E_GlobalEventType eventType, int64_t count, int32_t eventParam);

    static inline std::shared_ptr<SaveData_Event> _saveData;
    static inline OrderedMap<E_GlobalEventType, ListenerEvent> _listenerSet_PerType;
};

} // namespace Vantrel
