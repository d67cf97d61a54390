/*
 * Fills a costume card from its table row and turns taps into purchases or changes of costume.
 * SetForm binds the row, and RefreshUI then draws the state that CostumeManager reports. A tap
 * changes the manager, not the card: the redraw comes from CostumeManagementView, which listens to
 * the manager's events.
 */
#include "Game/Costume/CostumeForm.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/SoundManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/Statics/CostumeData.h"
#include "Game/UI/Price.h"

namespace Vantrel {

COMPONENT(CostumeForm)

void CostumeForm::SetForm(const CostumeData* data) {
    _data = data;
    TMP_Name->SetText(data->Name);
    _rarityFrame->SetFrame(data->Rarity_Enum);
    std::string path = "Costume/Skin_Face/" + data->IconSprite;
    auto* face = Resources::Load<Sprite>(path);
    if (!face) return Log::Error("이미지가 없습니다!! : " + path);
    _itemIcon->SetIcon(face);

    bool hasBonus = data->OptionType_Enum != E_BonusOption::Unknown;
    RTF_Effect->GetObject()->SetActive(hasBonus);
    // The value is a fraction: 0.25 is shown as +25%.
    if (hasBonus) TMP_Effect->SetText(Format("{0}+{1}%", data->OptionName, data->OptionValue * 100));
    RefreshUI();
}

void CostumeForm::RefreshUI() {
    if (!_data) return;
    bool isPurchased = CostumeManager::IsCostumePurchased(_data->id), isEquipped = CostumeManager::EquipingCostumeID() == _data->id;
    SetIsPurchased(isPurchased);
    SetIsEquipped(isEquipped);
    BTN_Select->GetObject()->SetActive(isPurchased && !isEquipped); // the price or a mark lies in its place
    RefreshPrice();
}
// Needs a row from SetForm. The two frames only show whether the price can be paid;
// PurchaseCostume decides that again when it takes the payment.
void CostumeForm::RefreshPrice() {
    bool isEnough = ShowPrice(IMG_CostIcon.Get(), TMP_CostAmount.Get(), _data->Cost_Type_Enum, _data->Cost_Amount);
    IMG_BtnFrame_On->GetObject()->SetActive(isEnough);
    IMG_BtnFrame_Off->GetObject()->SetActive(!isEnough);
}

// A card without a row answers -1, so that a search by id passes over it.
int32_t CostumeForm::CostumeID() const { return _data ? _data->id : -1; }
void CostumeForm::SetIsEquipped(bool isEquipped) {
    IMG_Outline->GetObject()->SetActive(isEquipped);
    _equipIcon->SetVisible(isEquipped);
}
// Reads back what SetIsPurchased last drew, not what the manager knows, so it can lag until the
// next refresh.
bool CostumeForm::IsPurchased() const { return !BTN_Purchase->GetObject()->IsActive(); }
void CostumeForm::SetIsPurchased(bool isPurchased) {
    IMG_BeforePurchaseBlack->GetObject()->SetActive(!isPurchased);
    BTN_Purchase->GetObject()->SetActive(!isPurchased);
}

void CostumeForm::OnButtonEvent(Button* button) {
    CostumeForm_Base::OnButtonEvent(button);
    if (!_data) return;
    // Ownership is asked of the manager, not of the card. BTN_Select on a costume not yet owned
    // falls through to the purchase below.
    if (BTN_Select == button && CostumeManager::IsCostumePurchased(_data->id)) {
        CostumeManager::EquipCostume(_data->id);
        SoundManager::PlaySfx("UI_Equip");
    } else if (BTN_Select == button || BTN_Purchase == button) {
        if (CostumeManager::PurchaseCostume(_data->id))
            SoundManager::PlaySfx("UI_Purchase");
        else
            button->Refuse();
    }
}

} // namespace Vantrel
