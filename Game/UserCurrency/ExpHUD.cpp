/*
 * Shows accumulated experience as a level, a text and a bar. PlayerLevel announces a new total,
 * RefreshForce hands it to the ExpHUDs, and ValueToString splits it into level and remainder. The
 * static setters act on the focused HUD and do nothing when there is none.
 */
#include "Game/UserCurrency/ExpHUD.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Statics/LevelData.h"
#include "Game/UserCurrency/PlayerLevel.h"

namespace Vantrel {

COMPONENT(ExpHUD)

void ExpHUD::Set_UseAbsorbFx(bool isOn) {
    if (auto* hud = GetFocusedHUD<ExpHUD>()) hud->SetUseAbsorbFx(isOn);
}
void ExpHUD::SetSpreadPoint(const Vector3& position) {
    if (auto* hud = GetFocusedHUD<ExpHUD>()) hud->SetSpreadPoint_FromUI(position);
}

// The callback passed in is not used; the static RefreshForce listens in its place, and
// UnregistEvent must remove that same function.
void ExpHUD::RegistEvent(Callback) { PlayerLevel::OnChangeExp_Acc.Add(&ExpHUD::RefreshForce); }
void ExpHUD::UnregistEvent(Callback) { PlayerLevel::OnChangeExp_Acc.Remove(&ExpHUD::RefreshForce); }
int64_t ExpHUD::GetCurrencyValue_FromUserData() { return PlayerLevel::Exp_Acc(); }
void ExpHUD::PlayHaptic() { HapticUtil::Haptic(HapticPreset::LightImpact); }

// The level comes from the number being shown and not from PlayerLevel::Level(), so both stay in
// step while counting. If a level starts at 300 and needs 200, a total of 350 gives "50/200" and a
// bar at 0.25.
std::string ExpHUD::ValueToString(int64_t expAcc) {
    int32_t level = PlayerLevel::GetLevelFromAccExp(expAcc);
    std::string text = "Max";
    float share = 1;
    if (level < LevelUpData_Exp::MaxLevel()) {
        int64_t exp = expAcc - LevelUpData_Exp::GetTotalRequireExp_Acc(level), need = LevelUpData_Exp::GetTotalRequireExp_CurLevel(level);
        text = Exrensions::To1000KFormat(exp) + "/" + Exrensions::To1000KFormat(need);
        // A need of 0 is not divided by and leaves the bar full.
        if (need > 0) share = float(exp) / float(need);
    }
    _tmpLevel->SetText(std::to_string(level));
    _tmpExp->SetText(text);
    _curGauge->SetFillAmount(share);
    return text;
}

} // namespace Vantrel
