/*
 * Shows health bars, levels and drops over characters and clears them away when nothing is left to
 * show. A show call on the managers finds the host's HUD or takes one from the pool of his kind.
 * From then on the HUD runs by itself: in LateUpdate it counts down, follows its owner on screen,
 * and gives itself back once bar and level are both gone. Pools and shown HUDs live in one per-run
 * state, so Init must come before a HUD can appear.
 */
#include "Game/Battle/CharacterHUD.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/Repository/ObjectPool.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Skill/SkillCoolTimeViewList.h"
#include "Game/Types/Hero.h"
#include "Game/UI/UIGroupManager.h"
#include <map>

namespace Vantrel {

COMPONENT(HpBar)
COMPONENT(CharacterHUD)

// ---- The bar

void HpBar::SetVisible(bool isVisible) {
    _canvasGroup->SetAlpha(isVisible);
    for (auto& particle : _particles) particle->GetObject()->SetActive(isVisible);
}
void HpBar::StartShow(float remainHpRate, float turnOffTime) {
    SetVisible(true);
    UpdateHpRate(remainHpRate);
    // Zero or a negative time leaves the countdown off, so the bar stays until it is hidden; an
    // infinite one never runs down.
    _hideIn = std::max(0.f, turnOffTime);
}
void HpBar::UpdateHpRate(float remainRate) {
    if (remainRate == 0 || remainRate == _target) return;
    // The slide starts from where the damage gauge stands now, so a second hit midway makes no
    // jump: at 0.8 on its way to 0.6, a new rate of 0.5 takes it from 0.8 to 0.5.
    _tempFactor = _damageGauge->FillAmount();
    _target = remainRate;
    _moved = 0;
    _curGauge->SetFillAmount(remainRate);
}
void HpBar::Update() {
    float seconds = TimeManager::DeltaTime();
    if (_hideIn > 0 && (_hideIn -= seconds) <= 0) return Hide();
    if (_moved >= DAMAGE_GAUGE_MOVE_DURATION) return;
    _moved += seconds;
    // The curve gives the share of the way covered: from 1 to 0.6, a share of 0.5 puts the gauge
    // at 0.8.
    float way = Clamp01(SO_ConfigData::Instance()->HPBar_MinusCurve.Evaluate(_moved / DAMAGE_GAUGE_MOVE_DURATION));
    _damageGauge->SetFillAmount(_tempFactor + way * (_target - _tempFactor));
}

// ---- Over a head

void CharacterHUD::SetOwner(IHUDOwner* owner) {
    _owner = owner;
    // Kept beside the plain pointer because LateUpdate sees by it that the owner is gone.
    _ownerObject = owner->GetOwnerObject();
    // A pooled HUD may still show the last owner's things.
    _hpBar->Hide();
    _levelText->GetObject()->SetActive(false);
    if (_dropItemList) _dropItemList->Hide();
    GetObject()->SetActive(true);
}
void CharacterHUD::Place() {
    auto* rect = RectTransform::Of(GetObject());
    rect->SetAnchoredPosition(UIGroupManager::Instance().GetCameraToUIPosition(_owner->GetWorldPos_ForHUDShow()).XY());
    if (_dropItemList && !_hpBar->Visible()) {
        // With the bar hidden only the level matters, so a fade left by HideBelowInterface is
        // undone.
        GetComponent<CanvasGroup>()->SetAlpha(1);
        return PlaceLevel();
    }
    // PlaceLevel may have made the text transparent.
    _levelText->SetAlpha(1);
    if (_dropItemList && !_beside) return HideBelowInterface();
    if (!_beside) return;
    constexpr Vector2 Size(190, 92), Least(-160, -420), Most(160, 90);
    float unit = rect->GetCanvas()->ScaleFactor();
    float drops = _dropItemList ? RectTransform::Of(_dropItemList->GetObject())->PreferredWidth() : 0;
    // Sizes are in canvas units but the search is on the screen, hence the scale. Wide drops widen
    // the plate: 240 units at a scale of 2 give 480 by 184.
    Vector2 middle = rect->ScreenCenter(), size = Vector2{std::max(Size.x, drops), Size.y} * unit;
    _room.TakeInterface();
    // The hero's own plate counts as taken too, so a great foe's HUD keeps off it.
    if (CharacterHUD* hero = CharacterHUDManager::Find(Hero::Get())) {
        constexpr Vector2 Plate(110, 56);
        Vector2 foot = RectTransform::Of(hero->GetObject())->ScreenCenter();
        _room.Take({foot.x - Plate.x / 2 * unit, foot.y - 5 * unit, Plate.x * unit, Plate.y * unit});
    }
    bool hasRoom = _room.Find({middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}, Least * unit, Most * unit);
    // Back to canvas units: a shift of 60 at a scale of 2 moves it by 30. Without room it returns
    // to its own place.
    _beside->SetAnchoredPosition(hasRoom ? _room.Shift() / unit : Vector2());
}

// A small one's would look out from below a button. One sees it through the skills.
void CharacterHUD::HideBelowInterface() {
    constexpr float fadeSpeed = 8;
    const RectTransform* bar = RectTransform::Of(_hpBar->GetObject());
    const Vector2 size = bar->Size() * bar->GetCanvas()->ScaleFactor(), low = bar->ScreenCenter() - size / 2;
    auto* skills = ViewManager::GetView<SkillCoolTimeViewList>();
    RoomOnScreen room;
    room.TakeInterface(skills ? skills->GetObject() : nullptr);
    auto* group = GetComponent<CanvasGroup>();
    group->SetAlpha(
        MoveTowards(group->Alpha(), room.IsTaken(Rect{low.x, low.y, size.x, size.y}) ? 0 : 1, fadeSpeed * TimeManager::DeltaTime()));
}

// A foe's, before the fight: elsewhere than over his head it would be another's.
void CharacterHUD::PlaceLevel() {
    // Last frame's shift is taken back first, or the text would be measured where it was pushed
    // and not where it belongs.
    if (_beside) _beside->SetAnchoredPosition({});
    constexpr Vector2 Size(80, 30), Least(-80, -70), Most(80, 0); // his hat may wear it
    auto* rect = _levelText->GetRectTransform();
    // Without _beside the reach is 0, so both limits shrink to nothing and the text shows in its
    // own place or not at all.
    float unit = rect->GetCanvas()->ScaleFactor(), reach = _beside ? unit : 0;
    Vector2 middle = rect->ScreenCenter(), size = Size * unit;
    _room.TakeInterface();
    Rect wish{middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
    bool hasRoom = _room.Find(wish, Least * reach, Most * reach);
    // Only the alpha changes; the object stays active, so LateUpdate keeps the HUD and tries again
    // next frame.
    _levelText->SetAlpha(hasRoom);
    if (_beside && hasRoom) _beside->SetAnchoredPosition(_room.Shift() / unit);
}

void CharacterHUD::ShowHPBar(float remainHpRate, float durationTime) {
    Place();
    _hpBar->StartShow(remainHpRate, durationTime);
}
void CharacterHUD::ShowDrops(const StackableItemListView::Items& items) {
    if (_dropItemList) _dropItemList->Show(items);
}
void CharacterHUD::HideHPBar() { _hpBar->Hide(); }
void CharacterHUD::ShowLVText(int32_t level, const Color& color, float durationTime) {
    Place();
    _levelText->SetText(Format("Lv.{0}", level));
    _levelText->SetColor(color);
    _levelText->GetObject()->SetActive(true);
    _hideLevelIn = std::max(0.f, durationTime);
}
void CharacterHUD::HideLVText() { _levelText->GetObject()->SetActive(false); }
void CharacterHUD::ShowLevelUpFX() {
    if (_AMT_LV_TXT) _AMT_LV_TXT->Play("PlayerLevelUp");
}
bool CharacterHUD::FinishLevelUp() const { return !_AMT_LV_TXT || _AMT_LV_TXT->NormalizedTime() >= 1; }

void CharacterHUD::LateUpdate() {
    // This check comes first because Place asks the owner for his position. DeleteHUD uses the
    // pointer only as a key.
    if (!_ownerObject) return CharacterHUDManager::DeleteHUD(_owner);
    if (_hideLevelIn > 0 && (_hideLevelIn -= TimeManager::DeltaTime()) <= 0) HideLVText();
    if (_dropItemList && !_hpBar->Visible()) _dropItemList->Hide();
    if (!_hpBar->Visible() && !_levelText->GetObject()->IsActive()) return CharacterHUDManager::DeleteHUD(_owner);
    Place();
}

// ---- Who shows what

struct CharacterHUDRun {
    Ref<SceneObject> container;
    std::map<E_CharacterHUDType, std::unique_ptr<ObjectPool<CharacterHUD>>> pools;
    std::map<IHUDOwner*, Ref<CharacterHUD>> shown;
};
static PerRun<CharacterHUDRun> run;

void CharacterHUDManager::Init(SceneObject* hudContainer) {
    static constexpr std::pair<E_CharacterHUDType, const char*> kinds[] = {
        {E_CharacterHUDType::Player, "PlayerHUDCanvas"},
        {E_CharacterHUDType::Enemy, "EnemyHUDCanvas"},
        {E_CharacterHUDType::Enemy_Unique, "EnemyHUDCanvas_Unique"},
        {E_CharacterHUDType::Enemy_Elite, "EnemyHUDCanvas_Elite"},
        {E_CharacterHUDType::Enemy_Boss, "EnemyHUDCanvas_Boss"},
    };
    // The container marks that the run is set up; a second call does nothing until Release has
    // cleared it.
    if (run->container) return;
    run->container = hudContainer;
    for (auto [type, name] : kinds) {
        auto* origin = Resources::Load<CharacterHUD>(std::string("DivadaVadad/CharacterHUD/") + name);
        if (origin)
            run->pools[type] = std::make_unique<ObjectPool<CharacterHUD>>(origin, hudContainer, type == E_CharacterHUDType::Enemy ? 8 : 1);
    }
}
void CharacterHUDManager::Release() { run.Reset(); }

CharacterHUD* CharacterHUDManager::Find(IHUDOwner* host) {
    auto found = run->shown.find(host);
    return found == run->shown.end() ? nullptr : found->second.Get();
}
CharacterHUD* CharacterHUDManager::CreateHud(IHUDOwner* host) {
    if (CharacterHUD* known = Find(host)) return known;
    auto pool = run->pools.find(host->HUDType());
    CharacterHUD* hud = pool == run->pools.end() ? nullptr : pool->second->Get(true);
    // No pool fits before Init, or for a host whose type is Unknown; the show calls then do
    // nothing.
    if (!hud) return nullptr;
    hud->SetOwner(host);
    run->shown[host] = hud;
    return hud;
}
void CharacterHUDManager::DeleteHUD(IHUDOwner* host) {
    CharacterHUD* hud = Find(host);
    run->shown.erase(host);
    // The host may already be gone and cannot be asked for his type, so the HUD is offered to
    // every pool.
    for (auto& [type, pool] : run->pools) pool->Return(hud);
}

void CharacterHUDManager::ShowPlayerHud(IHUDOwner* host, float remainHpRate, int32_t level, float turnOffTime) {
    RefreshHpBar(host, remainHpRate, turnOffTime);
    // The level gets no time limit, so the hero's HUD remains after the bar has hidden itself.
    ShowLVText(host, level, -1);
}
void CharacterHUDManager::RefreshHpBar(IHUDOwner* host, float remainHpRate, float turnOffTime) {
    if (CharacterHUD* hud = CreateHud(host)) hud->ShowHPBar(remainHpRate, turnOffTime);
}
void CharacterHUDManager::ShowLVText(IHUDOwner* host, int32_t level, float durationTime) {
    if (CharacterHUD* hud = CreateHud(host)) hud->ShowLVText(level, Color::White, durationTime);
}
void CharacterHUDManager::HideHPBar(IHUDOwner* host) {
    if (CharacterHUD* hud = Find(host)) hud->HideHPBar();
}
void CharacterHUDManager::HideLVText(IHUDOwner* host) {
    if (CharacterHUD* hud = Find(host)) hud->HideLVText();
}
void CharacterHUDManager::ShowPlayerLevelUpFX(IHUDOwner* host) {
    if (CharacterHUD* hud = CreateHud(host)) hud->ShowLevelUpFX();
}
bool CharacterHUDManager::FinishPlayerLevelUp(IHUDOwner* host) {
    CharacterHUD* hud = Find(host);
    // No HUD counts as finished, so nobody waits for a flash that cannot end.
    return !hud || hud->FinishLevelUp();
}

void EnemyHUDManager::ShowEnemyHPHud(IHUDOwner* host, float remainHpRate, const StackableItemListView::Items& dropItemList,
                                     float turnOffTime) {
    CharacterHUD* hud = CreateHud(host);
    if (!hud) return;
    hud->ShowHPBar(remainHpRate, turnOffTime);
    hud->ShowDrops(dropItemList);
}
void EnemyHUDManager::ShowLVText(IHUDOwner* host, int32_t level, const Color& textColor) {
    if (CharacterHUD* hud = CreateHud(host)) hud->ShowLVText(level, textColor, -1);
}

} // namespace Vantrel
