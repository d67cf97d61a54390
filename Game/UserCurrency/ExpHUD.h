#pragma once
#include "Framework/UI/Currency/CurrencyHUD.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// The player's level, and the experience within it. While gains fly in, the bar fills and the level climbs with the count.
class ExpHUD : public CurrencyHUDBase_Long {
public:
    static void Set_UseAbsorbFx(bool isOn); // whether gains fly into the one that came last
    static void SetSpreadPoint(const Vector3& position);

    void _OnDestroy() override {}
    void _Start() override {}
    void _OnAbsorbParticle() override {}
    void PlayHaptic() override;
    void RegistEvent(Callback) override;
    void UnregistEvent(Callback) override;
    void _ApplyValue_ForUI(int64_t) override {}
    int64_t GetCurrencyValue_FromUserData() override;
    std::string ValueToString(int64_t expAcc) override;

private:
    static void RefreshForce(int64_t expAcc) { RefreshAll<ExpHUD>(expAcc, true); }

    Ref<Text> _tmpLevel, _tmpExp;
    Ref<Image> _curGauge;
    FIELDS(ExpHUD, CurrencyHUDBase_Long, _tmpLevel, _tmpExp, _curGauge)
};

} // namespace Vantrel
