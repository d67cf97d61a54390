/*
 * Splits money counters into a shared part, which decides how an amount looks and feels, and one
 * class for each currency, which decides where the amount comes from.
 */
#pragma once
#include "Framework/UI/Currency/CurrencyHUD.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// Money on windows that hide the lobby's counters.
class MoneyHUD : public CurrencyHUDBase_Long {
public:
    // Money has nothing to add at these four hooks.
    void _OnDestroy() override {}
    void _Start() override {}
    void _OnAbsorbParticle() override {}
    void _ApplyValue_ForUI(int64_t) override {}
    void PlayHaptic() override;
    std::string ValueToString(int64_t amount) override;
};

// A further currency needs the same four methods, with all of them pointing at one balance.
class CoinHUD : public MoneyHUD {
public:
    static void SetSpreadPoint(const Vector3& position); // of the one that came last
    void RegistEvent(Callback callback) override;
    void UnregistEvent(Callback callback) override;
    int64_t GetCurrencyValue_FromUserData() override;
};

class GemHUD : public MoneyHUD {
public:
    static void SetSpreadPoint(const Vector3& position);
    void RegistEvent(Callback callback) override;
    void UnregistEvent(Callback callback) override;
    int64_t GetCurrencyValue_FromUserData() override;
};

} // namespace Vantrel
