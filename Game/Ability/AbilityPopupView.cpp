/*
 * Runs the popup with the ability list on one tab and the special upgrades on the other, and leads
 * the tutorial through both. Show picks the tab, ShowFrame opens one side and leaves the other,
 * and Hide ends what Show began. While the list is open, a tutorial listener, a hold on cargo and
 * the button steps are in force; LeaveAbilities takes all three back and so has to run on each way
 * out. A purchase returns through the callback given in Init, which refreshes the rows before the
 * guide is worked out again.
 */
#include "Game/Ability/AbilityPopupView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/TotalPowerToastView.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/Purse.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(AbilityPopupView)

using enum E_TutoProgress;

// The step that asks for an ability, and the one that points at its button while the list is open.
struct TutoSteps {
    E_AbilityType ability;
    E_TutoProgress pending, button;
};
// GuideToAsked searches this table by the button step, so a step that is not listed neither blocks
// rows nor points at one.
constexpr TutoSteps tutoSteps[] = {
    {E_AbilityType::Power, UpgradePower, UpgradePower_Button},
    {E_AbilityType::Cargo, UpgradeCargo, UpgradeCargo_Button},
    {E_AbilityType::Hp, UpgradeHp, UpgradeHp_Button},
    {E_AbilityType::HPRegen, UpgradeHpRecovery, UpgradeHpRecovery_Button},
    {E_AbilityType::Crit_Rate, UpgradeCriticalChance, UpgradeCriticalChance_Button},
    {E_AbilityType::Crit_Damage, UpgradeCriticalDamage, UpgradeCriticalDamage_Button},
    {E_AbilityType::AttackSpeed, UpgradeAttackSpeed, UpgradeAttackSpeed_Button},
    {E_AbilityType::MoveSpeed, UpgradeMoveSpeed, UpgradeMoveSpeed_Button},
    {E_AbilityType::DoubleAttack_Rate, UpgradeDoubleAttackChance, UpgradeDoubleAttackChance_Button},
    {E_AbilityType::TripleAttack_Rate, UpgradeTripleAttackAttackChance, UpgradeTripleAttackAttackChance_Button},
};

void AbilityPopupView::Init() {
    auto& kinds = SpecialUpgradePanel::HudTypes;
    if (_huds.size() != std::size(kinds))
        Log::Error(Format("출력하려는 허드 갯수 불일치(요청 타입수({0})프리팹 개수({1}))", std::size(kinds), _huds.size()));
    // A wrong number of huds is only logged, and the loop ends at the shorter list: four huds and
    // three types set the first three.
    for (size_t i = 0; i < _huds.size() && i < std::size(kinds); ++i) _huds[i]->SetTargetItemType(kinds[i]);
    RefreshHuds();
    // A purchase in one row changes the money and perhaps the locks of the others, so all are
    // refreshed. The guide comes second because it reads what the rows have cached.
    for (auto& element : _elements) element->Init([this] { RefreshAllUI(), GuideToAsked(); });
    _specialPanel->Init();
    GetObject()->SetActive(false);
}
void AbilityPopupView::Release() { _specialPanel->Release(); }

void AbilityPopupView::Show(std::function<void()> onClose, const Args& datas) {
    GetObject()->SetActive(true);
    _onClose.Add(std::move(onClose));
    if (datas.size() != 1) return Log::Error("AbilityPopupView에 인자가 1개(AbilityTabType) 필요합니다!");
    bool hasSpecial = OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenBuildingSpecialUpgrade);
    // The group is switched before SelectTab, which leaves animators and dots alone while the
    // group is inactive.
    GO_TabGroup->SetActive(hasSpecial);
    GO_Title->SetActive(!hasSpecial);
    SelectTab(datas[0].As<AbilityTabType>(AbilityTabType(datas[0].As<int32_t>())));
    ShowFrame();
    SoundManager::PlaySfx("UI_Open");
    TotalPowerToastView::Move(TotalPowerToastView::AtTheTop); // title and tabs are read, the rows tapped
    Listen(true);
    // The step may have been reached before the popup began to listen, so it is checked once by
    // hand.
    CheckTuto_Special(OnBoardingManager::TutoProgress());
}
void AbilityPopupView::Hide() {
    // Keeps a second Hide from calling the close listeners and playing the sound again.
    if (!GetObject()->IsActive()) return;
    GetObject()->SetActive(false);
    _onClose();
    SoundManager::PlaySfx("UI_Close");
    TotalPowerToastView::Move(0); // the lobby has its counters up there
    LeaveAbilities();             // its list stays, and fades with the window
    Listen(false);
}
void AbilityPopupView::Listen(bool isOn) {
    // Acts only on a change, so two Shows in a row register the listener once and a Hide removes
    // it once.
    if (isOn == std::exchange(_isListening, isOn)) return;
    OnBoardingManager::OnChangeTutoProgress.Listen(isOn, this, &AbilityPopupView::CheckTuto_Special);
}

void AbilityPopupView::OnButtonEvent(Button* button) {
    if (BTN_Close == button) return Hide();
    if (BTN_TabAbility != button && BTN_TabSpecial != button) return;
    SoundManager::PlaySfx("UI_Switch");
    SelectTab(BTN_TabAbility == button ? Ability : Special);
    ShowFrame();
    // The arrow's target depends on the tab, so it has to be worked out again after a switch.
    CheckTuto_Special(OnBoardingManager::TutoProgress());
}
void AbilityPopupView::SelectTab(AbilityTabType tab) {
    _tab = tab;
    if (!GO_TabGroup->IsActive()) return;
    _tabAbility->Play(tab == Ability ? "Selected" : "Deselected");
    _tabSpecial->Play(tab == Special ? "Selected" : "Deselected");
    RefreshDots();
}
void AbilityPopupView::RefreshDots() {
    _dotAbility->SetActive(_tab == Special && AbilityManager::CanAnyAbilityBeUpgraded());
    _dotSpecial->SetActive(_tab == Ability && SpecialUpgradeManager::CanAnySpecialUpgradable());
}
void AbilityPopupView::ShowFrame() {
    if (_tab == Special) {
        GO_Frame_Ability->SetActive(false);
        // Does nothing if the list was not open, for instance when the popup opens straight on the
        // special tab.
        LeaveAbilities();
        _specialPanel->Show();
    } else {
        _specialPanel->Hide();
        ShowAbilityFrame();
    }
}

// ---- The list of abilities. While it is open, a larger cargo has to wait: it would change under the hero's load.

void AbilityPopupView::RefreshAllUI() {
    for (auto& element : _elements) element->RefreshUI();
}
void AbilityPopupView::ShowPrices() {
    RefreshDots();
    if (!_isAbilityShown) return; // the other tab has its own
    for (auto& element : _elements) element->RefreshPrices();
}
void AbilityPopupView::RefreshHuds() {
    for (auto& hud : _huds) hud->GetObject()->SetActive(Purse::CheckStackableItemEatBefore(hud->TargetItemType()));
}
void AbilityPopupView::ShowAbilityFrame() {
    GO_Frame_Ability->SetActive(true);
    // The rows need their current level and cost row before CheckTuto_Button below, whose guide
    // asks them what can be bought and what is locked.
    RefreshAllUI();
    for (auto& element : _elements) element->HideLevelUpFx();
    RefreshHuds();
    _scrollView->SetVerticalPosition(1);
    // Choosing the ability tab while it is already open refreshes everything again but must not
    // add the listener twice.
    if (!std::exchange(_isAbilityShown, true)) OnBoardingManager::OnChangeTutoProgress.Add(this, &AbilityPopupView::CheckTuto_Button);
    CheckTuto_Button(OnBoardingManager::TutoProgress());
}
void AbilityPopupView::LeaveAbilities() {
    if (!std::exchange(_isAbilityShown, false)) return;
    // The listener goes first. A step changed below could otherwise call CheckTuto_Button, which
    // would set the cargo hold again and turn the step back into its button step.
    OnBoardingManager::OnChangeTutoProgress.Remove(this, &AbilityPopupView::CheckTuto_Button);
    CargoHold::SetIsCargoApplyHold(false);
    // UpgradeHp_Button becomes UpgradeHp again, so that the next opening of the list finds a
    // pending step to turn.
    for (auto& steps : tutoSteps) OnBoardingManager::ChangeStepIf(steps.button, steps.pending);
}

// ---- The tutorial

void AbilityPopupView::CheckTuto_Button(E_TutoProgress) {
    CargoHold::SetIsCargoApplyHold(true);
    for (auto& steps : tutoSteps) OnBoardingManager::ChangeStepIf(steps.pending, steps.button);
    // The guide reads the progress afresh instead of using the argument, because the loop above
    // may just have changed it.
    GuideToAsked();
}
AbilityListElement* AbilityPopupView::Find(E_AbilityType type) const {
    auto found = std::ranges::find_if(_elements, [type](auto& element) { return element->Type() == type; });
    return found == _elements.end() ? nullptr : found->Get();
}
void AbilityPopupView::GuideToAsked() {
    E_TutoProgress step = OnBoardingManager::TutoProgress();
    auto steps = std::ranges::find(tutoSteps, step, &TutoSteps::button);
    AbilityListElement* asked = steps == std::end(tutoSteps) ? nullptr : Find(steps->ability);
    // The other rows are blocked only while the asked ability can be bought at once. If it is
    // locked or too dear, they stay usable, so that the player can raise what the lock requires.
    bool isForced = asked && asked->IsPurchasable();
    for (auto& element : _elements) {
        element->SetIsButtonEnable(!isForced || element == asked);
        if (isForced) element->SetRefusal(Format("First raise {0}!", asked->Title()));
    }
    // Follows the locks to the ability that has to grow first: if the asked one waits for a second
    // and that for a third, the third is pointed at. An ability without a row here ends the search
    // with no target. The locks must not form a circle, or the loop would not end.
    AbilityListElement* next = asked;
    while (next && next->LockedBy() != E_AbilityType::None) next = Find(next->LockedBy());
    _guide->PointAt(step, next ? next->LevelUpButton() : nullptr);
}

void AbilityPopupView::CheckTuto_Special(E_TutoProgress step) {
    if (step != UpgradeSpecialMuscle) return;
    if (SpecialUpgradeManager::IsFinishOnboarding()) return OnBoardingManager::HideUIArrow();
    // From the ability tab the way leads over the other tab's button, and once there to the
    // upgrade itself. Without a target the arrow is left as it is.
    SceneObject* target = _tab == Ability ? BTN_TabSpecial->GetObject() : _specialPanel->GetMuscleUpgradeBtnTF();
    if (target) OnBoardingManager::SetUIArrow(step, target);
}

} // namespace Vantrel
