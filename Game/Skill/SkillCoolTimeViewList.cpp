#include "Game/Skill/SkillCoolTimeViewList.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Battle/PanelJoypad.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Statics/SkillData.h"
#include "Game/Types/Hero.h"

namespace Vantrel {

COMPONENT(SkillCoolTimeView)
COMPONENT(SkillCoolTimeViewList)

void SkillCoolTimeView::Show(BattleSkillBase* skill) {
    if (!skill || !skill->Data()) return Log::Error("[BattleSkillBase.SetSkillBase] skillBase 가 null 입니다!");
    GetObject()->SetActive(true);
    _hostSkillBase = skill;
    SetForm(*skill->Data());
}
void SkillCoolTimeView::Hide() {
    _hostSkillBase = nullptr;
    GetObject()->SetActive(false);
}
void SkillCoolTimeView::SetForm(const SkillData& row) {
    auto* config = SO_ConfigData::Instance();
    Sprite* icon = CacheResourceManager::Instance().GetSkillIcon(row.IconSprite);
    IMG_Icon->SetSprite(icon);
    IMG_Frame->SetColor(config->GetColorByRarity(row.Rarity_Enum, true));
    IMG_Frame_Inner->SetColor(config->GetColorByRarity(row.Rarity_Enum));
    if (!icon)
        Log::Error(Format("[SkillCoolTimeView.SetForm] 스킬의 faceSprite 가 없습니다 : id={0}, path={1}", row.id,
                          "Skill/Textures/" + row.IconSprite));
}
void SkillCoolTimeView::Update() {
    if (_hostSkillBase) IMG_Fill->SetFillAmount(_hostSkillBase->TimeOver() ? 0 : 1 - _hostSkillBase->ElapsedRate());
}
Rect SkillCoolTimeView::AreaOnScreen() const {
    const RectTransform* rect = GetRectTransform();
    Vector2 size = rect->Size() * rect->GetCanvas()->Root()->ScaleFactor(), low = rect->ScreenCenter() - size / 2;
    return {low.x, low.y, size.x, size.y};
}
void SkillCoolTimeView::FadeTo(float alpha) {
    constexpr float speed = 5;
    auto* group = GetComponent<CanvasGroup>();
    group->SetAlpha(MoveTowards(group->Alpha(), alpha, speed * Time::DeltaTime()));
}

void SkillCoolTimeViewList::Init() {
    while (_skillCoolTimeViewList.size() < VIEW_COUNT)
        _skillCoolTimeViewList.push_back(
            ObjectUtil::LoadAndInstantiate<SkillCoolTimeView>("Skill/Views/SkillCoolTimeView", _skillCoolTimeViewContainer.Get()));
    BattleSkillManager::OnChange_PlayerPassiveSkill.Add(this, &SkillCoolTimeViewList::RebindSkillViews);
    RebindSkillViews(BattleSkillManager::PlayerPassiveSkillBaseList());
}
void SkillCoolTimeViewList::Release() {
    BattleSkillManager::OnChange_PlayerPassiveSkill.Remove(this, &SkillCoolTimeViewList::RebindSkillViews);
}
void SkillCoolTimeViewList::RebindSkillViews(const BattleSkillManager::Skills& skills) {
    for (size_t i = 0; i < _skillCoolTimeViewList.size(); ++i)
        if (i < skills.size())
            _skillCoolTimeViewList[i]->Show(skills[i].Get());
        else
            _skillCoolTimeViewList[i]->Hide();
    BTN_TogglePosition->GetObject()->SetActive(!skills.empty());
    for (int place : {Top, Bottom})
        _skillContainerList[size_t(place)]->GetComponent<GridLayout>()->SetColumns(skills.size() == 4 ? 2 : 3); // nobody stands alone
    for (int place : {Right, Bottom_Right})
        _skillContainerList[size_t(place)]->GetComponent<GridLayout>()->SetColumns(skills.size() < 4 ? 1 : 2);
}

void SkillCoolTimeViewList::ToggleSkillUIPosition() {
    // It stands at the right at first, so the first step leads on from there.
    PutAt((std::max(int(_skillUIPositionType), int(Right)) + 1) % int(_skillContainerList.size()));
}

void SkillCoolTimeViewList::ShowWhatLiesBelow() {
    constexpr float OverHero = 0.12f, OverFoe = 0.4f; // and the arrow
    const Rect arrow = OnboardingArrow::AreaOnScreen();
    RoomOnScreen foes, hero;
    foes.TakeFoes();
    hero.TakeHero();
    for (auto& view : _skillCoolTimeViewList) {
        if (!view->GetObject()->IsActiveInHierarchy()) continue;
        const Rect area = view->AreaOnScreen();
        bool isOverArrow = arrow.width > 0 && Distance(arrow.Center(), area.Center()) < (arrow.width + area.width) / 2;
        view->FadeTo(isOverArrow || hero.IsTaken(area) ? OverHero : foes.IsTaken(area) ? OverFoe : 1);
    }
}

// Once he fights a giant, who circles round it, and while he flies: then he is seen through them.
bool SkillCoolTimeViewList::IsToStay(const Rect& area) {
    constexpr double settling = 3.5;
    _settledAt = CameraManager::HasOpponent() ? std::min(_settledAt, Time::InterfaceNow() + settling) : INFINITY;
    RoomOnScreen buttons;
    buttons.TakeSideButtons();
    return (Hero::IsJumping() || Time::InterfaceNow() > _settledAt) &&
           !buttons.IsTaken({area.x + 1, area.y + 1, area.width - 2, area.height - 2});
}
// Beside a giant he stands low in the picture.
void SkillCoolTimeViewList::LateUpdate() {
    ShowWhatLiesBelow();
    constexpr float Speed = 1200;
    const auto place = std::max(_skillUIPositionType, Right);
    const float floor = place == Middle ? 345 : 170;                     // the long row stays above the cargo, others above the menu
    const bool isColumn = place == Right || place == Bottom_Right;       // it stays at its edge
    const float aside = isColumn ? 0 : 280, up = place == Top ? 0 : 330; // there are the counters
    auto* strip = RectTransform::Of(_skillCoolTimeViewContainer.Get());
    const float unit = strip->GetCanvas()->Root()->ScaleFactor();
    Vector2 low{float(Screen::Width()), float(Screen::Height())}, high;
    for (auto& view : _skillCoolTimeViewList) {
        if (!view->GetObject()->IsActiveInHierarchy()) continue;
        Rect area = view->AreaOnScreen();
        low = {std::min(low.x, area.x), std::min(low.y, area.y)};
        high = {std::max(high.x, area.Max().x), std::max(high.y, area.Max().y)};
    }
    if (low.x > high.x) return;
    if (IsToStay({low.x, low.y, high.x - low.x, high.y - low.y})) return;
    low -= _aside * unit;
    high -= _aside * unit;
    const float down = Clamp(low.y / unit - floor, 0.f, 330.f);
    if (!isColumn) _room.TakeHero(); // at the edge he is seen through them
    _room.TakeLandName();
    _room.TakeSideButtons();
    bool hasRoom = _room.Find({low.x, low.y, high.x - low.x, high.y - low.y}, Vector2{-aside, -down} * unit, Vector2{aside, up} * unit);
    Vector2 shift = MoveTowards(_aside, hasRoom ? _room.Shift() / unit : Vector2(), Speed * Time::DeltaTime());
    strip->SetAnchoredPosition(strip->AnchoredPosition() + shift - std::exchange(_aside, shift));
}
void SkillCoolTimeViewList::PutAt(int place) {
    auto* strip = RectTransform::Of(_skillCoolTimeViewContainer.Get());
    strip->SetAnchoredPosition(strip->AnchoredPosition() - std::exchange(_aside, {}));
    _skillUIPositionType = E_SkillUIPositionType(place);
    _skillCoolTimeViewContainer = _skillContainerList[size_t(_skillUIPositionType)];
    for (auto& view : _skillCoolTimeViewList) view->GetObject()->SetParent(_skillCoolTimeViewContainer.Get());
    IMG_Seen->GetObject()->SetActive(_skillUIPositionType != Invisible);
    IMG_Unseen->GetObject()->SetActive(_skillUIPositionType == Invisible);
}
void SkillCoolTimeViewList::OnButtonEvent(Button* button) {
    if (BTN_TogglePosition != button || PlayerJoypad::IsThumbOnScreen()) return;
    ToggleSkillUIPosition();
}

} // namespace Vantrel
