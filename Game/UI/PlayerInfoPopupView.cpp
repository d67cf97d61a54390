/*
 * Shows the hero's total power and a row of stats. Init prepares the stat forms and hooks up both
 * closing buttons, and Release unhooks them. RefreshUI reads the values afresh on Init and on each
 * Show, but does not follow changes while the popup stays open.
 */
#include "Game/UI/PlayerInfoPopupView.h"
#include "Engine/Canvas/Widgets.h"
#include "Game/Battle/Player.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SoundManager.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

COMPONENT(PlayerInfoPopupView)

void PlayerInfoPopupView::Init() {
    Hide();
    for (auto& form : _statInfoForms) form->Init();
    RefreshUI();
    for (Button* button : {_closeBtn.Get(), _dimmedBtn.Get()}) button->OnClick.Add(this, &PlayerInfoPopupView::Close);
}
void PlayerInfoPopupView::Release() {
    // Clear empties the whole click list of both buttons, not just this view's entry.
    for (Button* button : {_closeBtn.Get(), _dimmedBtn.Get()}) button->OnClick.Clear();
}
void PlayerInfoPopupView::Show(std::function<void()>, const Args&) {
    GetObject()->SetActive(true);
    RefreshUI();
    SoundManager::PlaySfx("UI_Open");
}
void PlayerInfoPopupView::Close(Button*) {
    Hide();
    SoundManager::PlaySfx("UI_Close");
}

void PlayerInfoPopupView::RefreshUI() {
    auto amount = [](int64_t value) { return Exrensions::To1000KFormat(value); };
    auto percent = [](float value) { return Format("{0:0.00%}", value); };
    const UnitStat& stat = *Player::Instance()->OriginStat();
    _totalPowerTxt->SetText(amount(TotalPowerManager::TotalPower()));
    // The forms decide which stats appear and in what order, since each is asked for its own
    // ability type.
    for (auto& form : _statInfoForms) switch (form->AbilityType()) {
        // This is the damage of the worn weapons, not the total power written above.
        case E_AbilityType::Power: form->SetValue(amount(GetPlayerDps())); break;
        case E_AbilityType::Hp: form->SetValue(amount(stat.MaxHp())); break;
        case E_AbilityType::Crit_Rate: form->SetValue(percent(stat.CritRate())); break;
        case E_AbilityType::AttackSpeed: form->SetValue(percent(stat.AtkSpdMult())); break;
        case E_AbilityType::Crit_Damage: form->SetValue(percent(stat.CritDamage())); break;
        case E_AbilityType::HPRegen: form->SetValue(amount(stat.HPRegen())); break;
        case E_AbilityType::DoubleAttack_Rate: form->SetValue(percent(stat.DoubleAttackRate())); break;
        case E_AbilityType::TripleAttack_Rate: form->SetValue(percent(stat.TripleAttackRate())); break;
        // A form of another type keeps the text it has.
        default: break;
        }
}

// Adds up the equipped slots among 0 to 5, so with no weapon worn the result is 0.
int64_t PlayerInfoPopupView::GetPlayerDps() {
    int64_t sum = 0;
    for (int slot = 0; slot < 6; ++slot)
        if (WeaponSlots::IsEquippedSlot(slot)) sum += Player::Instance()->GetFinalWeaponDps(slot);
    // The product is cut, not rounded: a sum of 1000 with a factor of 1.2345 gives 1234. As a
    // float, a sum above 16777216 can lose its last digits.
    return TruncToLong(float(sum) * TotalPowerManager::CalculateDPSFactor());
}

} // namespace Vantrel
