/*
 * Offers the start of the attribution service and an event for its answer. Listeners, whether free
 * functions or methods of an object, share one event, and a flag beside it remembers that an
 * answer has come.
 */
#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Core/PerRun.h"

namespace Engine {
// Declared only, which is enough for a reference and spares users the services header.
struct Attribution;
}
namespace Quorvel {

// Starts the attribution service, and keeps what it says of where the player came from.
class AdjustVersionHelper {
public:
    static void InitAdjust();
    static bool IsChangedAttribution() { return _isChangedAttribution; } // it has answered

    // Adding does not replay an earlier answer: who registers late should also ask
    // IsChangedAttribution.
    template<class T, class C> static void RegisterOnChangedAttribution(T* who, void (C::*listener)()) {
        OnChangedAttribution.Add(who, listener);
    }
    template<class T, class C> static void UnregisterOnChangedAttribution(T* who, void (C::*listener)()) {
        OnChangedAttribution.Remove(who, listener);
    }
    static void RegisterOnChangedAttribution(void (*listener)()) { OnChangedAttribution.Add(listener); }
    static void UnregisterOnChangedAttribution(void (*listener)()) { OnChangedAttribution.Remove(listener); }

private:
    static void OnAdjustAttChanged(const Engine::Attribution& attribution);
    static inline Engine::RunValue<bool> _isChangedAttribution = false;
    static inline Engine::RunEvent<> OnChangedAttribution;
};

} // namespace Quorvel
