/*
 * Shows the warning while the hero's health is low, driven by his health event from Init until
 * Release.
 */
#include "Game/UI/PlayerLowHPWarningView.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Types/Hero.h"

namespace Vantrel {

COMPONENT(PlayerLowHPWarningView)
const int32_t PlayerLowHPWarningView::ANIM_HASH_WARNING = Animator::Hash("WarningColor");

void PlayerLowHPWarningView::Init() {
    Hide();
    Hero::Get()->OnChangedHp.Add(this, &PlayerLowHPWarningView::ChangeHp);
}
void PlayerLowHPWarningView::Release() {
    // The hero may be gone before this view, and then there is nothing to unhook from.
    if (Hero::IsThere()) Hero::Get()->OnChangedHp.Remove(this, &PlayerLowHPWarningView::ChangeHp);
}

void PlayerLowHPWarningView::ChangeHp(int64_t hp, int64_t maxHp) {
    // 40 of 100 still counts as low, 41 does not, and at 0 the warning goes away.
    bool isLow = hp != 0 && float(hp) / float(maxHp) <= C_LOWHP_RATE;
    // Further hits while already low must not restart the animation.
    if (isLow == GetObject()->IsActive()) return;
    if (isLow)
        Show(nullptr, {});
    else
        Hide();
}
void PlayerLowHPWarningView::Show(std::function<void()>, const Args&) {
    GetObject()->SetActive(true);
    _anim->Play(ANIM_HASH_WARNING);
}

} // namespace Vantrel
