/*
 * Keeps a sliding list of recent hits and shows the damage per second over a short and a long
 * window. RegistDamage stamps each hit and appends it; the view's timer makes UpdateList sum the
 * list and store two figures, which DPS_Sec and DPS_10Sec only read back. List and figures share
 * one run object, set up in Init and dropped in Release; while there is none, hits are ignored and
 * both figures read 0.
 */
#include "Game/UI/DPSView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Text/Format.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Game/Common/TimeManager.h"
#include <deque>

namespace Vantrel {

COMPONENT(DPSView)

struct DPSRun {
    struct Blow {
        double time;
        int64_t damage;
    };
    std::deque<Blow> blows; // the oldest first
    int64_t inShort = 0, inLong = 0;

    // Hits are appended in order of time, so the loop can stop at the first one still young
    // enough.
    void DropOld(double now) {
        while (!blows.empty() && blows.front().time + DPSManager::C_LongDPSSec < now) blows.pop_front();
    }
};
static PerRun<DPSRun> run; // while somebody looks

void DPSManager::Init() { *run = {}; }
void DPSManager::Release() { run.Reset(); }
int64_t DPSManager::DPS_Sec() { return run ? run->inShort : 0; }
int64_t DPSManager::DPS_10Sec() { return run ? run->inLong : 0; }

void DPSManager::RegistDamage(int64_t damage) {
    if (!run) return;
    double now = Time::Now();
    run->DropOld(now); // nobody may ever look
    run->blows.push_back({now, damage});
}
void DPSManager::UpdateList() {
    if (!run) return;
    double now = Time::Now();
    int64_t shortSum = 0, longSum = 0;
    run->DropOld(now);
    for (auto& [time, damage] : run->blows) {
        longSum += damage;
        // With now at 20, a hit at 17 counts in both sums, one at 16.9 only in the long one.
        if (time + C_ShortDPSSec >= now) shortSum += damage;
    }
    // Whole-number division by the full window, even when the fight has just begun: 100 damage
    // gives 33 over 3 seconds.
    run->inShort = shortSum / C_ShortDPSSec;
    run->inLong = longSum / C_LongDPSSec;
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
