/*
 * Shows a chest's cards one tap at a time. Show stores the cards and puts up the shut chest; each
 * tap on the background then runs ContinueShow, which opens the chest with the first card, swaps
 * cards after that and calls Hide once they run out. Open relies on the id and icon that
 * ShowChestInfo has set. Hide passes the cards to the list view before it tells the listeners.
 */
#include "Game/Chest/ChestRewardView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Chest/ChestForms.h"
#include "Game/Chest/ChestRewardListView.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/StackableItemData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Weapon/Arsenal.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(ChestRewardView)

void ChestRewardView::Show(std::function<void()> onClose, const Args& datas) {
    // Checked before any member changes, so a rejected call leaves an earlier Show's index and
    // cards alone.
    if (datas.size() != 2) return Log::Error("[ChestRewardView]RefreshData 파라미터 개수 에러");
    if (!datas[0].Is<int32_t>()) return Log::Error("[ChestRewardView]RefreshData 파라미터1(int) 타입 에러");
    if (!datas[1].Is<std::vector<ItemFormFillInfo>>())
        return Log::Error("[ChestRewardView]RefreshData 파라미터2(List<ItemFormFillInfo>) 타입 에러");
    _index = -1;
    _cards = datas[1].As<std::vector<ItemFormFillInfo>>();
    GetObject()->SetActive(true);
    _onClose.Add(std::move(onClose));
    ShowChestInfo(datas[0].As<int32_t>());
}

void ChestRewardView::ShowChestInfo(int32_t chestId) {
    _chestId = chestId;
    GO_Opened->SetActive(false);
    GO_Frame_ChestReady->SetActive(false); // the chest falls in anew
    GO_Frame_ChestReady->SetActive(true);
    IMG_Icon_Chest->SetSprite(ChestRevealForm::FindIcon(chestId));
    if (auto* row = ChestData::Get(chestId)) TMP_Title_Chest->SetText(row->Name);
    // An empty list yields end(), which must not be read, hence the test below.
    auto best = std::ranges::max_element(_cards, {}, &ItemFormFillInfo::Rarity);
    SetColor(best == _cards.end() ? E_Rarity::Normal : best->Rarity); // its light betrays the best that is in it
    SoundManager::PlaySfx("UI_Purchase");
}
void ChestRewardView::SetColor(E_Rarity rarity) {
    auto* config = SO_ConfigData::Instance();
    // Stackable goods come here as Normal, so they share the orange light with Normal weapons.
    Color color = rarity > E_Rarity::Normal ? config->GetColorByRarity(rarity) : config->Color_OrangeWarning;
    _glow->SetColor(color.WithAlpha(0.55f));
    _rays->SetColor(color.WithAlpha(0.5f));
}

void ChestRewardView::ContinueShow() {
    // Starts from -1. With two cards the taps give 0 (open, card 0), 1 (Spit, card 1) and 2, which
    // is past the end and hides the view; with no cards the first tap hides it.
    if (++_index >= int32_t(_cards.size())) return Hide();
    if (_index == 0)
        Open();
    else
        _openChest->GetObject()->GetComponent<Animator>()->Play("Spit");
    SetRewardData(_cards[size_t(_index)]);
}
void ChestRewardView::Open() {
    GO_Frame_ChestReady->SetActive(false);
    GO_Opened->SetActive(true);
    auto* row = ChestData::Get(_chestId);
    // Without a table row or an _Open sprite the picture falls back to the closed icon set by
    // ShowChestInfo.
    auto* open = row ? Resources::Load<Sprite>("UI/Art/" + row->PrefabName + "_Open") : nullptr;
    _openChest->SetSprite(open ? open : IMG_Icon_Chest->GetSprite());
    _flash->Play("Flash");
    SoundManager::PlaySfx("UI_GiftRV_Open");
}

void ChestRewardView::SetRewardData(const ItemFormFillInfo& card) {
    // Both frames go off first, so a weapon that follows an item doesn't leave the item's frame
    // showing.
    GO_Frame_Item->SetActive(false);
    GO_Frame_Weapon->SetActive(false);
    std::string amount = Format("x{0}", card.Amount);
    E_Rarity rarity = E_Rarity::Normal; // of goods, too
    if (card.Type == E_ItemType::StackableItem) {
        auto kind = E_StackableItemType(card.ItemId);
        auto* row = StackableItemData::Get(kind);
        Sprite* icon = CacheResourceManager::Instance().GetCurrencyIcon(kind);
        TMP_Title_Item->SetText(row ? row->Name : "");
        TMP_Use_Item->SetText(row ? row->Desc : "");
        IMG_Icon_Item->SetSprite(icon);
        IMG_CostIcon_Item->SetSprite(icon);
        TMP_CostAmount_Item->SetText(amount);
        GO_Frame_Item->SetActive(true);
    } else if (card.Type == E_ItemType::Weapon || card.Type == E_ItemType::Weapon_Rarity) {
        auto* row = Arsenal::GetWeaponData(card.UniqueId);
        if (!row) return;
        TMP_Title_Weapon->SetText(row->Name);
        TMP_Grade_Weapon->SetText(ToText(row->Rarity_Enum));
        TMP_Grade_Weapon->SetColor(SO_ConfigData::Instance()->GetColorByRarity(row->Rarity_Enum));
        TMP_CostAmount_Weapon->SetText(amount);
        _weaponForm->SetForm(card);
        _weaponForm->HideLevelFrame();
        rarity = row->Rarity_Enum;
        // Set both ways, so sparks from an epic weapon go out at a lesser one.
        GO_Sparks->SetActive(rarity >= E_Rarity::Epic);
        GO_Sparks2->SetActive(rarity >= E_Rarity::Epic);
        GO_Frame_Weapon->SetActive(true);
    } else
        return;
    SetColor(rarity);
    Celebrate(rarity);
}
void ChestRewardView::Celebrate(E_Rarity rarity) {
    bool isRare = rarity >= E_Rarity::Epic;
    // A rarity value of 0 gives a burst of 20, a value of 3 gives 44.
    _burst->Particle()->Burst = 20 + 8 * int(rarity);
    _burst->Replay();
    if (isRare) _flash->Play("Flash");
    SoundManager::PlaySfx("UI_GachaGet_Good");
    HapticUtil::Haptic(isRare ? HapticPreset::HeavyImpact : HapticPreset::MediumImpact);
}

void ChestRewardView::Hide() {
    // A second Hide ends here, so the listeners aren't called again.
    if (!GetObject()->IsActive()) return;
    if (!_cards.empty()) ViewManager::ShowView<ChestRewardListView>(nullptr, {"You Got!", std::exchange(_cards, {})});
    GetObject()->SetActive(false);
    // Called when the view is already inactive, so a listener that calls Show isn't undone by the
    // SetActive above.
    _onClose();
}
void ChestRewardView::OnButtonEvent(Button* button) {
    if (BTN_BgBlack == button) ContinueShow();
}

} // namespace Vantrel
