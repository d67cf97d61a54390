/*
 * Ties the coin and gem counters to the purse. Each listens to the event of its own currency and
 * reads its balance from Purse, while the shared base writes the amount and gives the haptic tap.
 */
#include "Game/UserCurrency/MoneyHUD.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/HapticUtil.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

COMPONENT(CoinHUD)
COMPONENT(GemHUD)

void MoneyHUD::PlayHaptic() { HapticUtil::Haptic(HapticPreset::LightImpact); }
std::string MoneyHUD::ValueToString(int64_t amount) { return Exrensions::To1000KFormat(amount); }

void CoinHUD::SetSpreadPoint(const Vector3& position) {
    // Without a focused counter the point is dropped.
    if (auto* hud = GetFocusedHUD<CoinHUD>()) hud->SetSpreadPoint_FromUI(position);
}
void CoinHUD::RegistEvent(Callback callback) { Purse::OnChangeGold.Add(this, callback); }
// Takes the same object and callback as RegistEvent, so that the pair added there is the one
// removed.
void CoinHUD::UnregistEvent(Callback callback) { Purse::OnChangeGold.Remove(this, callback); }
int64_t CoinHUD::GetCurrencyValue_FromUserData() { return Purse::Gold(); }

void GemHUD::SetSpreadPoint(const Vector3& position) {
    if (auto* hud = GetFocusedHUD<GemHUD>()) hud->SetSpreadPoint_FromUI(position);
}
void GemHUD::RegistEvent(Callback callback) { Purse::OnChangeGem.Add(this, callback); }
void GemHUD::UnregistEvent(Callback callback) { Purse::OnChangeGem.Remove(this, callback); }
int64_t GemHUD::GetCurrencyValue_FromUserData() { return Purse::Gem(); }

} // namespace Vantrel
