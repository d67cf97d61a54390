/*
 * Writes values into the pieces of an item card: amounts, progress, icon, level, frame and arrow.
 * A piece that is given something to show also becomes visible, while the silhouette only tints
 * the icon. Pictures and colours come from the weapon table, the currency icon cache and the
 * config.
 */
#include "Game/UI/UIFrags.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Statics/WeaponData.h"

namespace Vantrel {

COMPONENT(UIFrag_Count)
COMPONENT(UIFrag_CountGauge)
COMPONENT(UIFrag_DPS)
COMPONENT(UIFrag_EquipIcon)
COMPONENT(UIFrag_ItemIcon)
COMPONENT(UIFrag_Level)
COMPONENT(UIFrag_RarityFrame)
COMPONENT(UIFrag_UnknownMark)
COMPONENT(UIFrag_UpDownArrow)

void UIFrag_Count::SetCount(int64_t count) {
    SetVisible(true);
    TMP_Count->SetText("X" + Exrensions::To1000KFormat(count));
}

void UIFrag_CountGauge::SetProgress(int cur, int max) {
    SetVisible(true);
    // The bar stops at full while the text keeps the true numbers: 7 of 5 fills 1.0 and reads 7/5.
    _progressView->SetProgress(std::min(float(cur) / float(max), 1.f));
    _progressView->SetText(Format("{0}/{1}", cur, max));
    GO_Upgradable->SetActive(cur >= max);
}

void UIFrag_DPS::SetDPS(int64_t dps) {
    SetVisible(true);
    TMP_DPS->SetText(std::to_string(dps));
}

// For a weapon the id is its key in the weapon table; for a stackable item it is the
// E_StackableItemType as a number.
void UIFrag_ItemIcon::SetIcon(E_ItemType itemType, int id) {
    SetVisible(true);
    if (itemType == E_ItemType::Weapon) {
        auto* weapon = DataBase::Get<WeaponData>(id);
        std::string path = "Weapon/Icons_Face/" + (weapon ? weapon->IconSprite : "");
        // If no sprite loads, the path is logged and the old icon stays, though the piece is
        // already visible by then.
        if (auto* sprite = Resources::Load<Sprite>(path))
            SetIcon(sprite);
        else
            Log::Error("이미지가 없습니다!! : " + path);
    } else if (itemType == E_ItemType::StackableItem)
        SetIcon(CacheResourceManager::Instance().GetCurrencyIcon(E_StackableItemType(id)));
    else
        Log::Error(Format("[UIFrag_ItemIcon.SetIcon] 지원하지 않는 ItemType 입니다. type={0}", ToText(itemType)));
}
void UIFrag_ItemIcon::SetIcon(Sprite* sprite) {
    SetVisible(true);
    IMG_Icon->SetSprite(sprite);
}
void UIFrag_ItemIcon::SetIsSilhouette(bool isSilhouette) {
    _isSilhouette = isSilhouette;
    IMG_Icon->SetColor(isSilhouette ? Color(0.5f, 0.5f, 0.5f, 1) : Color(1, 1, 1, 1));
}
Vector2 UIFrag_ItemIcon::GetIconSize() const { return IMG_Icon->GetRectTransform()->Size(); }

void UIFrag_Level::SetLevel(int level) {
    SetVisible(true);
    TMP_Level->SetText(Format("Lv{0}", level));
}

void UIFrag_RarityFrame::SetFrame(E_Rarity rarity) {
    SetVisible(true);
    auto* config = SO_ConfigData::Instance();
    IMG_Frame->SetColor(config->GetColorByRarity(rarity));
    auto& frames = config->UIFrame_Rarity;
    // The rarity is the index into the frames. One past the end, or an empty slot, gives no frame,
    // and the corners are then switched off so that a reused piece doesn't keep those of its last
    // item.
    Sprite* frame = size_t(rarity) < frames.size() ? frames[size_t(rarity)].Get() : nullptr;
    IMG_GradeFrame->GetObject()->SetActive(frame);
    if (frame) IMG_GradeFrame->SetSprite(frame);
}

// Both arrows are set each time, so one is on and the other off whatever was shown before.
void UIFrag_UpDownArrow::ShowArrow(bool isUp) {
    Show();
    IMG_UpArrow->GetObject()->SetActive(isUp);
    IMG_DownArrow->GetObject()->SetActive(!isUp);
}

} // namespace Vantrel
