#include "Game/UI/DPSView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Text/Format.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Game/Common/TimeManager.h"

namespace Vantrel {

COMPONENT(DPSView)

void DPSManager::Init() {
    _damageList.clear();
    _isInit = true;
}
void DPSManager::Release() {
    _damageList.clear();
    _isInit = false;
}

void DPSManager::DropOld(double now) {
    while (!_damageList.empty() && _damageList.front().Time + C_LongDPSSec < now) _damageList.pop_front();
}
void DPSManager::RegistDamage(int64_t damage) {
    if (!_isInit) return;
    double now = Time::Now();
    DropOld(now); // nobody may ever look
    _damageList.push_back({now, damage});
}
void DPSManager::UpdateList() {
    if (!_isInit) return;
    double now = Time::Now();
    int64_t shortSum = 0, longSum = 0;
    DropOld(now);
    for (const DPSInfo& info : _damageList) {
        longSum += info.Damage;
        if (info.Time + C_ShortDPSSec >= now) shortSum += info.Damage;
    }
    _DPS_Sec = shortSum / C_ShortDPSSec;
    _DPS_10Sec = longSum / C_LongDPSSec;
}

void DPSView::Init() {
    DPSManager::Init();
    _updateTimer.SetRepeat(true);
    _updateTimer.AddAlarmListener(this, &DPSView::UpdateDPSList);
    _updateTimer.StartTimer(0.3f);
    TMP_Title_Sec->SetText(Format("DPS/{0}s", DPSManager::C_ShortDPSSec));
    TMP_Title_TenSec->SetText(Format("DPS/{0}s", DPSManager::C_LongDPSSec));
    Hide();
}
void DPSView::Release() {
    DPSManager::Release();
    _updateTimer.Stop();
    _updateTimer.RemoveAlarmListener(this, &DPSView::UpdateDPSList);
}
void DPSView::Show(std::function<void()>, const Args&) {
    if (BuildSetting::IS_DEV()) GetObject()->SetActive(true);
}
void DPSView::Update() { _updateTimer.ElapsedTime(TimeManager::DeltaTime()); }
void DPSView::UpdateDPSList() {
    DPSManager::UpdateList();
    TMP_TotalDPS_Sec->SetText(std::to_string(DPSManager::DPS_Sec()));
    TMP_TotalDPS_TenSec->SetText(std::to_string(DPSManager::DPS_10Sec()));
}

} // namespace Vantrel
