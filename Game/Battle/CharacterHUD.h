#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/Text.h"
#include "Framework/UI/Util/UIParticle.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Battle/IHUDOwner.h"
#include "Game/Common/RoomOnScreen.h"
#include "Game/UI/StackableItemListView.h"
#include <limits>

namespace Vantrel {

// A health bar: what was lost follows a little later.
class HpBar : public BehaviourBase {
public:
    static constexpr float DAMAGE_GAUGE_MOVE_DURATION = 0.35f;

    bool Visible() const { return _canvasGroup->Alpha() == 1; }
    void SetVisible(bool isVisible);
    void StartShow(float remainHpRate, float turnOffTime);
    void UpdateHpRate(float remainRate);
    void Hide() { SetVisible(false); }

    void Update() override;

private:
    Ref<CanvasGroup> _canvasGroup;
    Ref<Image> _curGauge, _damageGauge;
    std::vector<Ref<Quorvel::UIParticle>> _particles; // shown with the bar
    float _hideIn = 0;                                // seconds; 0: not by itself
    float _tempFactor = -1, _target = -1, _moved = 0; // from where the damage gauge comes, where it goes, since when
    FIELDS(HpBar, void, _canvasGroup, _curGauge, _damageGauge, _particles)
};

// What floats over a character's head: his health, his level, and what he would leave behind. With nothing to show it goes back to its
// pool.
class CharacterHUD : public BehaviourBase {
public:
    void ShowHPBar(float remainHpRate, float durationTime);
    void ShowDrops(const StackableItemListView::Items& items);
    void HideHPBar();
    void ShowLVText(int32_t level, const Color& color, float durationTime);
    void HideLVText();
    void ShowLevelUpFX();
    bool FinishLevelUp() const; // the flash is over
    void SetOwner(IHUDOwner* owner);

    void LateUpdate() override;

private:
    void Place();
    void PlaceLevel();
    void HideBelowInterface();

    Ref<HpBar> _hpBar;
    Ref<Text> _levelText;
    Ref<Animator> _AMT_LV_TXT;
    Ref<StackableItemListView> _dropItemList; // foes only
    Ref<RectTransform> _beside;               // of great foes: all of it, which keeps off the interface
    IHUDOwner* _owner = nullptr;
    Ref<SceneObject> _ownerObject;
    float _hideLevelIn = 0;
    RoomOnScreen _room;
    FIELDS(CharacterHUD, void, _hpBar, _levelText, _AMT_LV_TXT, _dropItemList, _beside)
};

// The HUDs of the characters, one for each who shows something. Nothing is shown without the interface.
class CharacterHUDManager {
public:
    static constexpr float Always = std::numeric_limits<float>::infinity();

    static void Init(SceneObject* hudContainer);
    static void Release();

    static void ShowPlayerHud(IHUDOwner* host, float remainHpRate, int32_t level, float turnOffTime);
    static void RefreshHpBar(IHUDOwner* host, float remainHpRate, float turnOffTime);
    static void ShowLVText(IHUDOwner* host, int32_t level, float durationTime);
    static void HideHPBar(IHUDOwner* host);
    static void HideLVText(IHUDOwner* host);
    static void ShowPlayerLevelUpFX(IHUDOwner* host);
    static bool FinishPlayerLevelUp(IHUDOwner* host);
    static void DeleteHUD(IHUDOwner* host);

    static CharacterHUD* Find(IHUDOwner* host);

protected:
    static CharacterHUD* CreateHud(IHUDOwner* host);
};

class EnemyHUDManager : CharacterHUDManager {
public:
    static void ShowEnemyHPHud(IHUDOwner* host, float remainHpRate, const StackableItemListView::Items& dropItemList, float turnOffTime);
    static void ShowLVText(IHUDOwner* host, int32_t level, const Color& textColor);
    static void ReturnHUD(IHUDOwner* host) { DeleteHUD(host); }
    using CharacterHUDManager::HideHPBar;
    using CharacterHUDManager::HideLVText;
};

} // namespace Vantrel
