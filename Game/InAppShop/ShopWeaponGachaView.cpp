/*
 * Runs the box from its entrance to its opening, with the look chosen by box type. PlayGachaAnim
 * prepares sprites, colours and the animator flag and starts the entrance; after that the
 * animator's state alone decides what a tap does. The first tap opens the box, and one during the
 * opening goes to GachaEnd, which IsGachaAnimDone reports.
 */
#include "Game/InAppShop/ShopWeaponGachaView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/SoundManager.h"

namespace Vantrel {

COMPONENT(ShopWeaponGachaView)

void ShopWeaponGachaView::PlayGachaAnim(E_BoxType boxType) {
    GetObject()->SetActive(true);
    // Comes before Play, so that the entrance never starts with the look of the box shown before.
    Refresh(boxType);
    _anim->Play("Enter");
}
void ShopWeaponGachaView::Refresh(E_BoxType boxType) {
    // Kept because OnButtonEvent later needs it to choose the opening animation and its sound.
    _isLegendary = boxType == E_BoxType::Legendary;
    _anim->SetBool("IsLegendary", _isLegendary);
    auto load = [](const std::string& name) { return Resources::Load<Sprite>("InAppShop/Textures/Gacha/" + name); };
    auto *closed = load("Img_Box_Closed_" + ToText(boxType)), *open = load("Img_Box_Open_" + ToText(boxType));
    if (!closed || !open) Log::Error(Format("[Vantrel.InAppShop.SetBoxIcon] 이미지 경로가 잘못되었습니다. 박스타입={0}", boxType));
    IMG_Box_Closed->SetSprite(closed);
    IMG_Box_Open->SetSprite(open);
    IMG_Bg_Gradation->SetSprite(load(_isLegendary ? "CircleGradation_BG_Purple" : "CircleGradation_BG_Blue"));
    IMG_Shadow->SetColor(_isLegendary ? _shadowColor_Legendary : _shadowColor_Rare);
    IMG_Pattern->SetColor(_isLegendary ? _pattern_Legendary : _pattern_Rare);
}

// The entrance counts as idle, so a tap need not wait until the box has landed.
bool ShopWeaponGachaView::IsIdle() const { return _anim->IsIn("Enter") || _anim->IsIn("Idle_Normal") || _anim->IsIn("Idle_Legendary"); }
bool ShopWeaponGachaView::IsGachaOnGoing() const { return _anim->IsIn("Open_Normal") || _anim->IsIn("Open_Legendary"); }
bool ShopWeaponGachaView::IsGachaAnimDone() const { return _anim->IsIn("GachaEnd"); }

void ShopWeaponGachaView::OnButtonEvent(Button* button) {
    if (BTN_Skip != button) return;
    SoundManager::PlaySfx("UI_Click_Switch");
    // In other states, such as GachaEnd, a tap makes the click sound and nothing more.
    if (IsIdle()) {
        SoundManager::PlaySfx("UI_Weapon_Enhance_proc", 1, _isLegendary ? 0.5f : 1); // this box takes twice as long
        _anim->Play(_isLegendary ? "Open_Legendary" : "Open_Normal");
    } else if (IsGachaOnGoing())
        _anim->Play("GachaEnd", Animator::AllLayers, 1);
}

} // namespace Vantrel
