/*
 * Shows one ability with its level, effect and price, and sells levels through a button that can
 * be tapped or held. The button turns a press into calls of its callback, which Init binds to
 * TryLevelUp; that checks, pays, raises the level and then calls the owner back. Init has to run
 * first, because it looks up the ability's data. Level and cost row are cached by RefreshUI, and
 * the purchase checks read this cache, so the owner's callback must refresh the row after each
 * purchase.
 */
#include "Game/Ability/AbilityListElement.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Battle/Player.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/UI/Price.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/PlayerLevel.h"

namespace Vantrel {

COMPONENT(AbilityLevelUpButton)
COMPONENT(AbilityListElement)

// ---- The button

void AbilityLevelUpButton::SetIsEnable(bool isEnable) {
    SetInteractable(isEnable);
    if (!isEnable) {
        // Co_Hold does not look at whether the button is enabled, so a running hold would go on
        // buying if it were not stopped here.
        _coHold.Stop();
        SetPressed(false);
    }
}
void AbilityLevelUpButton::OnPointerDown(const Pointer& pointer) {
    Button::OnPointerDown(pointer);
    // The base class decides whether the press counts; without it no hold may start.
    if (!IsPressed()) return;
    _isFirstHoldFinished = false;
    _coHold.Stop();
    _coHold = StartRoutine(Co_Hold());
}
Routine AbilityLevelUpButton::Co_Hold() {
    // With 0.3 s here and 0.1 s in the loop, the first purchase of a hold comes about 0.4 s after
    // the press, and the next ones 0.1 s apart. The loop has no end of its own and relies on
    // _coHold being stopped.
    co_await Seconds(HOLD_START_DELAY_SEC);
    _isFirstHoldFinished = true;
    for (bool isRefused = false;;) {
        co_await Seconds(HOLD_EXECUTE_DELAY_SEC);
        // The previous result is kept so that a refusal shows only when buying stops being
        // possible, not at each try. Results of true, false, false, true, false refuse at the
        // second and the fifth.
        bool wasRefused = std::exchange(isRefused, !_onLevelUp());
        if (isRefused && !wasRefused) Refuse();
    }
}
void AbilityLevelUpButton::OnPointerUp(const Pointer& pointer) {
    Button::OnPointerUp(pointer);
    _coHold.Stop();
}
void AbilityLevelUpButton::OnPointerClick(const Pointer& pointer) {
    if (!CanInteract()) return Button::OnPointerClick(pointer);
    // The flag is set once a press has become a hold, so the click that ends the hold does not buy
    // one more level.
    if (!_isFirstHoldFinished && !_onLevelUp()) Refuse();
}

// ---- The row

void AbilityListElement::Init(std::function<void()> onLevelUp) {
    if (_type == E_AbilityType::None) return Log::Error("[AbilityListElement.Init] AbilityType 이 None 입니다!");
    _data = AbilityListElementInfo::Get(int(_type));
    // Level 1 is the probe for whether the cost table knows the ability. If it does not, the row
    // is hidden and Init ends before a callback is bound.
    bool isKnown = _data && AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(_type, 1);
    GetObject()->SetActive(isKnown);
    if (!isKnown) return;
    IMG_Icon->SetSprite(CacheResourceManager::Instance().GetAbilityIcon(_data->IconName));
    TMP_Title->SetText(_data->Title);
    TMP_Desc->SetText(_data->Desc);
    _onLevelUp = std::move(onLevelUp);
    HideLevelUpFx();
    _levelUpButton->SetCallback([this] { return TryLevelUp(); });
    RefreshUI();
}

bool AbilityListElement::IsMaxLevel() const { return _curLevel >= _data->MaxLevel(); }
bool AbilityListElement::IsLocked() const { return AbilityManager::IsLockAbility(_type); }
// A row at its maximum or without a cost row also gives None, which ends the search that
// AbilityPopupView makes along the locks.
E_AbilityType AbilityListElement::LockedBy() const {
    return _levelData && !IsMaxLevel() && IsLocked() ? E_AbilityType(_levelData->LockCondType) : E_AbilityType::None;
}
bool AbilityListElement::IsPurchasable() const { return _levelData && !IsLocked() && CurrencyHelper::CanPay(_levelData->Costs()); }

std::string AbilityListElement::ValueAt(int32_t level) const {
    using enum E_AbilityType;
    switch (_type) {
    case Crit_Rate:
    case Crit_Damage:
    case DoubleAttack_Rate:
    // The cast cuts the percentage to a whole number: a rate of 0.125 becomes 12.5 and then 12.
    // Attack speed below keeps its fraction.
    case TripleAttack_Rate: return Exrensions::To1000KFormat(int64_t(Player::GetPlayerStat_Float(_type, level) * 100)) + "%";
    case AttackSpeed: {
        float origin, multiplier, final;
        Player::GetPlayerStat_AtkSpd(level, origin, multiplier, final);
        return Format("{0}%", multiplier * 100);
    }
    // These stats are computed from the player's level as well as from the ability's.
    default: return Exrensions::To1000KFormat(Player::GetPlayerStat_Long(PlayerLevel::Level(), _type, level));
    }
}

void AbilityListElement::RefreshUI() {
    if (!_data) return;
    _curLevel = AbilityManager::GetAbilityLevel(_type);
    _levelData = AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(_type, _curLevel);
    if (!_levelData) return;
    // The maximum wins over a lock, so a maxed row never shows a requirement. Later lines depend
    // on at most one of the two being true.
    bool isMax = IsMaxLevel(), isLocked = !isMax && IsLocked();
    TMP_Level->SetText(Format("Level {0} / {1}", _curLevel, _data->MaxLevel()));
    TMP_Effect_Before->SetText(ValueAt(_curLevel));
    TMP_Effect_After->SetText(isMax ? "" : ValueAt(_curLevel + 1));
    TMP_Effect_After->GetObject()->SetActive(!isMax);
    IMG_Arrow->GetObject()->SetActive(!isMax);
    BTN_LevelUp->GetObject()->SetActive(!isMax && !isLocked);
    GO_AdditionalCost->SetActive(!isMax && !isLocked);
    TMP_Maxed->GetObject()->SetActive(!isLocked);
    BTN_ReqCond->GetObject()->SetActive(isLocked);
    if (isLocked) {
        auto* condition = AbilityListElementInfo::Get(_levelData->LockCondType);
        if (!condition) return;
        IMG_ReqCondType->SetSprite(CacheResourceManager::Instance().GetAbilityIcon(condition->IconName));
        TMP_ReqCondAmount->SetText(Format("REQUIRE\n{0} LV{1}", condition->Title, _levelData->LockCondLevel));
    } else if (!isMax)
        RefreshPrices();
}
void AbilityListElement::RefreshPrices() {
    // RefreshUI leaves the button active only when the row is neither maxed nor locked, so this
    // test also keeps calls from outside from pricing a row that sells nothing.
    if (!_levelData || !BTN_LevelUp->GetObject()->IsActive()) return;
    auto costs = _levelData->Costs();
    bool isAffordable = ShowShortPrice(IMG_CostIcon.Get(), TMP_CostAmount.Get(), costs[0].CostType, costs[0].Amount);
    struct Further {
        Image *well, *icon;
        Text* amount;
    } further[]{{IMG_Well_Add1.Get(), IMG_CostIcon_Add1.Get(), TMP_CostAmount_Add1.Get()},
                {IMG_Well_Add2.Get(), IMG_CostIcon_Add2.Get(), TMP_CostAmount_Add2.Get()}};
    for (size_t i = 0; i < std::size(further); ++i) {
        // An amount of 0 counts as no cost. Costs of 500, 20 and 0 fill the main price and the
        // first extra well, and hide the second.
        bool isAsked = i + 1 < costs.size() && costs[i + 1].Amount != 0;
        further[i].well->GetObject()->SetActive(isAsked);
        if (!isAsked) continue;
        bool isEnough = ShowPrice(further[i].icon, further[i].amount, costs[i + 1].CostType, costs[i + 1].Amount);
        if (isEnough) further[i].amount->SetColor(SO_ConfigData::Instance()->Color_Contents);
        // One price that cannot be paid is enough to switch the button to its off frame.
        isAffordable &= isEnough;
    }
    IMG_BtnFrame_On->GetObject()->SetActive(isAffordable);
    IMG_BtnFrame_Off->GetObject()->SetActive(!isAffordable);
}

void AbilityListElement::OnButtonEvent(Button* button) {
    if (BTN_ReqCond == button) button->Refuse();
}
bool AbilityListElement::TryLevelUp() {
    // The next level must have a row of its own, or the player would pay for a level that
    // SetAbilityLevel cannot store.
    if (!IsPurchasable() || IsMaxLevel() || !AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(_type, _curLevel + 1)) return false;
    // The price stands in the row of the current level, and IncreaseAbilityLevel does not charge.
    // The owner is called only after the raise, so that its refresh reads the new level.
    CurrencyHelper::Pay(_levelData->Costs());
    AbilityManager::IncreaseAbilityLevel(_type);
    _onLevelUp();
    // Switching it off first makes an effect that is still active from the last purchase start
    // again.
    GO_FX_LevelUp->SetActive(false);
    GO_FX_LevelUp->SetActive(true);
    IMG_Icon->GetObject()->GetComponent<Animator>()->Play("Boing");
    SoundManager::PlaySfx("UI_LevelUp");
    HapticUtil::Haptic(HapticPreset::MediumImpact);
    return true;
}

} // namespace Vantrel
