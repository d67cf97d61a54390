#pragma once
#include "DPSView_Base.h"
#include "Game/Common/GameTimer.h"
#include "Game/Common/IViewBase.h"

namespace Vantrel {

// The damage that foes took in the last seconds, for who tunes the fight.
class DPSManager {
public:
    static constexpr int64_t C_ShortDPSSec = 3, C_LongDPSSec = 10;

    static void Init();
    static void Release();
    static void RegistDamage(int64_t damage);
    static void UpdateList(); // works out the two figures
    static int64_t DPS_Sec();
    static int64_t DPS_10Sec();
};

// Shows them, in development builds only.
class DPSView : public DPSView_Base, public IViewBase {
public:
    void Init() override;
    void Release() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override { GetObject()->SetActive(false); }
    void Update() override;

private:
    void UpdateDPSList();
    GameTimer _updateTimer;
};

} // namespace Vantrel
