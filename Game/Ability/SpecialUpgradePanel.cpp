/*
 * Shows the hero's grade, the gauge towards the next one and the list of upgrades, and plays the
 * effects when either rises. Show copies the numbers from SpecialUpgradeManager and builds the
 * list, whose elements call back after a purchase to move the gauge. The upgrade button buys the
 * grade at once, and a routine then brings the display after it step by step. When that routine
 * ends it reads the real numbers again and redraws the top, so the copies match once more.
 */
#include "Game/Ability/SpecialUpgradePanel.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/UI/Price.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/UserCurrency/StackableItemHud.h"

namespace Vantrel {

COMPONENT(PlayerGradeForm)
COMPONENT(SpecialUpgradePanel)

using Rules = SpecialUpgradeManager;

static const LogClassPrinter& Printer() {
    static const LogClassPrinter printer("SpecialUpgradePanel", "56ffbb");
    return printer;
}

// ---- A card

static int32_t Stars(int32_t grade) { return std::clamp(grade, 1, PlayerGradeForm::MAX_LEVEL); }

void PlayerGradeForm::SetLevel(int32_t grade) {
    GetObject()->SetActive(true);
    AMT_Icon->Play(Format("Star_{0}", Stars(grade)));
    SetFrame(grade);
}
void PlayerGradeForm::SetFrame(int32_t grade) {
    // Rarity values run one ahead of the stars: one star takes the colour of value 2.
    IMG_Frame->SetColor(SO_ConfigData::Instance()->GetColorByRarity(E_Rarity(Stars(grade) + 1)));
}
// Ends when the animator has left the opening state, so a caller that awaits it goes on after the
// star has fully appeared.
Routine PlayerGradeForm::PlayOpenStar(int32_t grade) {
    StateName opening = Format("Open_Star{0}", Stars(grade));
    AMT_Icon->Play(opening);
    co_await Seconds(0.45f); // it shows its edge
    SetFrame(grade);
    co_await While([this, opening] { return AMT_Icon->IsIn(opening); });
}

// ---- The panel

static bool IsTop(int32_t grade) { return grade == Rules::MAX_SPECIAL_LEVEL; }

void SpecialUpgradePanel::Show() {
    GetObject()->SetActive(true);
    // The copies must be fresh before the top is drawn, because RefreshSpecialFrameTop reads the
    // grade and gauge from them.
    RefreshData();
    RefreshSpecialFrameTop();
    for (SceneObject* hud : _stackableHudParent->Children()) Destroy(hud);
    for (auto kind : HudTypes) {
        // Currencies the player has never held get no counter.
        if (!Purse::CheckStackableItemEatBefore(kind)) continue;
        auto* hud = ObjectUtil::LoadAndInstantiate<StackableItemHud>(STACKABLE_HUD_PATH, _stackableHudParent.Get());
        hud->SetTargetItemType(kind);
        hud->Refresh(true);
    }
    // Show can run again on a filled list, so the old elements are released before their
    // references are dropped.
    for (auto& element : _specialListElements) element->Release();
    _specialListElements.clear();
    for (E_BonusOption option : Rules::GetEnableUpgradeTypes()) {
        auto* element = ObjectUtil::LoadAndInstantiate<SpecialListElement>(SPECIAL_ITEM_PATH, _specialUpgradeItemParent.Get());
        // The callback holds a plain pointer to this panel, so the panel has to outlive its
        // elements.
        element->Init(option, [this] { SuccessUpgradeSpecialGauge(); });
        _specialListElements.push_back(element);
    }
}
// Prices follow the purse only while the panel is enabled, and OnDisable takes back exactly what
// was added here.
void SpecialUpgradePanel::OnEnable() { Purse::OnChangeStackableItem.Add(this, &SpecialUpgradePanel::RefreshCurrency); }
void SpecialUpgradePanel::OnDisable() { Purse::OnChangeStackableItem.Remove(this, &SpecialUpgradePanel::RefreshCurrency); }
// Finds nothing until Show has built the list.
SceneObject* SpecialUpgradePanel::GetMuscleUpgradeBtnTF() const {
    for (auto& element : _specialListElements)
        if (element->BonusOption() == E_BonusOption::DpsMult) return element->GetUpgradeBtnPos();
    return nullptr;
}

void SpecialUpgradePanel::RefreshData() {
    _curSpecialGauge = Rules::GetTotalCurUpgradeExp();
    _curSpecialLevel = Rules::CurGradeLevel();
    _maxSpecialGauge = Rules::GetMaxUpgradeCount();
}
void SpecialUpgradePanel::ShowFull(bool isFull) {
    GO_Fill_On->SetActive(isFull);
    GO_Fill_Off->SetActive(!isFull);
}
void SpecialUpgradePanel::RefreshSpecialFrameTop() {
    // Ready means only that the gauge is full. Whether the price can be paid is shown separately
    // by RefreshCostUI.
    bool isTop = IsTop(_curSpecialLevel), isReady = !isTop && _curSpecialGauge >= _maxSpecialGauge;
    AMT_LevelUpFx->Play(isTop ? "LevelUpIdleMax" : "LevelUpIdle");
    _curPlayerGradeForm->SetLevel(_curSpecialLevel);
    if (isTop)
        _nextPlayerGradeForm->Hide();
    else
        _nextPlayerGradeForm->SetLevel(_curSpecialLevel + 1);
    RefreshGradeStats();
    RefreshCostUI();
    // In the top grade the maximum is 0, so the bar is simply full and the division is avoided.
    // Otherwise 3 of 12 fills a quarter.
    _expSlider->SetFillAmount(_maxSpecialGauge > 0 ? float(_curSpecialGauge) / float(_maxSpecialGauge) : 1);
    ShowFull(isTop || isReady);
    TMP_ExpCounter->SetText(isTop ? "MAX" : Format("{0}/{1}", _curSpecialGauge, _maxSpecialGauge));
    _animBtnUpgrade->Play(isReady ? "BtnUpgradeOn" : "BtnUpgradeOff");
    AMT_SpecialArrow->Play(isReady ? "Upgradable" : "NotUpgradable");
    for (SceneObject* wayOn : {GO_WayOn.Get(), BTN_Upgrade->GetObject()}) wayOn->SetActive(!isTop);
}
void SpecialUpgradePanel::RefreshCostUI() {
    // Uses the real grade and not the panel's copy, so a currency change during the grade effects
    // already shows the new grade's price.
    auto* row = DataBase::Get<SpecialUpgradeGradeData>(Rules::CurGradeLevel());
    if (!row) return;
    bool isMain = ShowShortPrice(IMG_UpgradeCostMain.Get(), TMP_UpgradeCostMain.Get(), row->CostType1(), row->Cost1_Amount);
    bool isSub = ShowShortPrice(IMG_UpgradeCostSub.Get(), TMP_UpgradeCostSub.Get(), row->CostType2(), row->Cost2_Amount);
    // Both prices have to be met, and exactly one of these two objects is on.
    GO_NotEnoughBg->SetActive(!(isMain && isSub));
    GO_Glisten->SetActive(isMain && isSub);
}
void SpecialUpgradePanel::RefreshGradeStats() {
    auto* next = DataBase::Get<SpecialUpgradeGradeData>(Rules::CurGradeLevel() + 1);
    // Past the last row the lines keep their former text.
    if (!next) return;
    auto show = [](SceneObject* line, Text* text, const std::string& name, int amount) {
        line->SetActive(amount != 0);
        // Amounts are thousandths and the format writes a percentage: 125 becomes 0.125 and shows
        // as 12.5%.
        text->SetText(Format("+ {0} {1:0.##%}", name, float(amount) / 1000));
    };
    show(GO_Stats_1.Get(), TMP_GradeStat_1.Get(), next->UpgradeName1, next->UpgradeAmount1);
    show(GO_Stats_2.Get(), TMP_GradeStat_2.Get(), next->UpgradeName2, next->UpgradeAmount2);
}

// ---- An upgrade fills the gauge

void SpecialUpgradePanel::SuccessUpgradeSpecialGauge() {
    // A second purchase during the animation replaces the running one. The new routine starts from
    // the bar's present fill, so the bar doesn't jump back.
    _coSpecialUpgradeGauge.Stop();
    _coSpecialUpgradeGauge = StartRoutine(UpgradeSpecialGaugeCor(++_curSpecialGauge));
}
Routine SpecialUpgradePanel::UpgradeSpecialGaugeCor(int32_t gauge) {
    auto tell = [](std::string_view text) { Printer().Log("UpgradeSpecialGaugeCor", text); };
    co_await NextFrame();
    tell("경험치 숫자 텍스트 변경");
    TMP_ExpCounter->SetText(Format("{0}/{1}", gauge, _maxSpecialGauge));
    tell("경험치 최대일때 연출 재생 시작");
    co_await PlayMaxUpgradeGauge();
    tell("경험치 최대일때 연출 재생 종료");
    tell("경험치 슬라이더 보간 재생 시작");
    // The max with 1 keeps the division valid in the top grade, where the maximum is 0.
    float from = _expSlider->FillAmount(), to = float(gauge) / float(std::max(_maxSpecialGauge, 1));
    for (float elapsed = 0; elapsed < _lerpDuration; co_await NextFrame()) {
        // The last step can overshoot the duration, so the exact target is set after the loop. A
        // duration of 0 skips the loop and with it the division.
        elapsed += Time::DeltaTime();
        _expSlider->SetFillAmount(Lerp(from, to, _expSliderCurve.Evaluate(elapsed / _lerpDuration)));
    }
    _expSlider->SetFillAmount(to);
    tell("경험치 슬라이더 보간 재생 종료");
}
Routine SpecialUpgradePanel::PlayMaxUpgradeGauge() {
    // Runs only for the purchase that fills the gauge: with a maximum of 10, the one that reaches
    // 10.
    if (_curSpecialGauge != _maxSpecialGauge) co_return;
    auto tell = [](std::string_view text) { Printer().Log("PlayMaxUpgradeGauge", text); };
    tell("업그레이드 버튼 강조 연출 재생");
    _animBtnUpgrade->Play("BtnUpgradeOpen");
    RefreshCostUI();
    ShowFull(true);
    tell("상단 화살표 색상 변경 애니메이션 재생");
    AMT_SpecialArrow->Play("ChangeUpgradable");
    co_await NextFrame();
}

// ---- The next grade

void SpecialUpgradePanel::OnButtonEvent(Button* button) {
    if (BTN_Upgrade != button) return;
    int32_t grade = Rules::CurGradeLevel();
    // Tested apart from the purchase, so that missing data is logged while a grade that can't be
    // bought yet only makes the button refuse.
    if (!DataBase::Get<SpecialUpgradeGradeData>(grade))
        return Printer().Error("OnButtonEvent", Format("SpecialUpgradeGradeData 데이터가 없습니다.({0})", grade));
    if (!Rules::TryPurchaseGrade(grade)) return button->Refuse();
    UpgradeSpecialLevel();
}
void SpecialUpgradePanel::UpgradeSpecialLevel() {
    _coSpecialUpgradeLevel.Stop();
    // The purchase has already gone through, and this only moves the panel's copy up to it.
    _coSpecialUpgradeLevel = StartRoutine(UpgradeSpecialLevelCor(++_curSpecialLevel));
}
Routine SpecialUpgradePanel::UpgradeSpecialLevelCor(int32_t grade) {
    auto tell = [](std::string_view text) { Printer().Log("UpgradeSpecialLevelCor", text); };
    co_await NextFrame();
    bool isTop = IsTop(grade);
    tell("화살표 색상 롤백 노랑 > 파랑");
    AMT_SpecialArrow->Play("ChangeNotUpgradable");
    tell("슬라이더 프레임의 반짝, 게이지 수치, 버튼 상태 변경");
    SoundManager::PlaySfx("UI_Weapon_Enhance_proc");
    // The manager is in the new grade by now, so this is the new maximum, which the counter below
    // needs.
    _maxSpecialGauge = Rules::GetMaxUpgradeCount();

    AMT_SliderHighlight->Play("PlayHighlight");
    ShowFull(isTop);
    // The flag serves as the fill: 1 in the top grade, 0 in the others.
    _expSlider->SetFillAmount(isTop);
    // Lets a running press animation finish before the button is switched off. If the button isn't
    // in that state, the wait ends at once.
    co_await While([this] { return _animBtnUpgrade->IsIn("BtnUpgradePressed") && !_animBtnUpgrade->HasEnded("BtnUpgradePressed"); });
    TMP_ExpCounter->SetText(isTop ? "MAX" : Format("0/{0}", _maxSpecialGauge));
    _animBtnUpgrade->Play("BtnUpgradeOff");

    tell("플레이어 카드 중앙 이동 연출 재생 시작");
    AMT_LevelUpFx->Play("LevelUpStart");
    co_await Until([this] { return AMT_LevelUpFx->HasEnded("LevelUpStart"); });
    tell("플레이어 카드 중앙 이동 연출 재생 종료");
    tell("플레이어 다음 단계 카드 레벨 변경");
    // The next card changes while the cards are in the middle, before the star opens. The top
    // grade has no next card to set.
    if (!isTop) _nextPlayerGradeForm->SetLevel(grade + 1);
    RefreshGradeStats();
    tell("플레이어 카드 별 획득 연출 시작");
    SoundManager::PlaySfx("UI_Weapon_Success");
    co_await _curPlayerGradeForm->PlayOpenStar(grade);

    tell("플레이어 카드 별 획득 연출 종료");
    tell("플레이어 카드 복귀 이동 연출 재생 시작");
    StateName finish = isTop ? "LevelUpFinishMax" : "LevelUpFinish";
    AMT_LevelUpFx->Play(finish);
    co_await Until([this, finish] { return AMT_LevelUpFx->HasEnded(finish); });
    tell("플레이어 카드 복귀 이동 연출 재생 종료");
    // The elements learn of the new grade only after the card has returned, though the manager has
    // had it since the button was pressed.
    for (auto& element : _specialListElements) element->PlayGradeUpUI();
    RefreshData(); // an upgrade may have been bought meanwhile
    RefreshSpecialFrameTop();
}

} // namespace Vantrel
