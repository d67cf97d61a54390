/*
 * Runs the costume screen: it makes the cards once in Init, and on Show it puts the hero on stage,
 * refreshes the cards and starts listening to CostumeManager. Taps on a card go to the manager,
 * whose events come back here and redraw what changed. Hide takes the hero away and stops
 * listening, so a closed screen does not react.
 */
#include "Game/Costume/CostumeManagementView.h"
#include "Engine/Canvas/Widgets.h"
#include "Game/Battle/PreviewPlayer.h"
#include "Game/Battle/TotalPowerToastView.h"
#include "Game/Common/SoundManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/Statics/CostumeData.h"
#include "Game/UI/CardList.h"

namespace Vantrel {

COMPONENT(CostumeManagementView)

void CostumeManagementView::Init() {
    LoadAndGenerateCostumeForms();
    PopupOf::Init();
}

void CostumeManagementView::LoadAndGenerateCostumeForms() {
    ShowCards(_costumeFormUIList, CostumeData::GetAllData(), "Costume/Views/CostumeForm", _costumeFormUIContainer->GetObject(),
              [](CostumeForm& card, const CostumeData* costume) { card.SetForm(costume); });
}

void CostumeManagementView::Show(std::function<void()> onClose, const Args& datas) {
    // Show may come again while the screen is open; leaving the events first keeps the handlers
    // from being added twice.
    if (GetObject()->IsActive()) Listen(false);
    PopupOf::Show(std::move(onClose), datas);
    PreviewPlayer::ShowOn(RIMG_Hero.Get());
    // Null when no card has the worn id, so later uses check it.
    _selectedCostumeForm = FindForm(CostumeManager::EquipingCostumeID());
    RefreshAllUI();
    Listen(true);
    SoundManager::PlaySfx("UI_Costume");
    TotalPowerToastView::Move(TotalPowerToastView::AtHisFeet); // not before his face
}
void CostumeManagementView::Hide() {
    if (auto* hero = PreviewPlayer::Instance()) hero->HidePreview();
    TotalPowerToastView::Move(0);
    PopupOf::Hide(); // the screen behind may show him again
    Listen(false);
    SoundManager::PlaySfx("UI_Close");
}
void CostumeManagementView::Listen(bool isOn) {
    CostumeManager::OnChangeCostume.Listen(isOn, this, &CostumeManagementView::OnChangeCostume);
    CostumeManager::OnPurchaseCostume.Listen(isOn, this, &CostumeManagementView::OnPurchaseCostume);
}

CostumeForm* CostumeManagementView::FindForm(int32_t costumeId) const {
    for (auto& form : _costumeFormUIList)
        if (form->CostumeID() == costumeId) return form.Get();
    return nullptr;
}
void CostumeManagementView::RefreshAllUI() {
    for (auto& form : _costumeFormUIList) form->RefreshUI();
}
void CostumeManagementView::OnChangeCostume(int32_t costumeId, int32_t /*lastCostumeId*/) {
    RIMG_Hero->GetComponent<Entrance>()->Play();
    if (auto* hero = PreviewPlayer::Instance()) hero->ShowOff();
    // The manager has already stored the new id when this runs. Going from costume 1 to 3, card 1
    // therefore loses its mark here and gets its select button back, and card 3 gains the mark
    // below.
    if (_selectedCostumeForm) _selectedCostumeForm->RefreshUI();
    if (auto* form = FindForm(costumeId)) {
        form->RefreshUI();
        _selectedCostumeForm = form;
    } else
        SoundManager::PlaySfx("UI_Equip");
}

void CostumeManagementView::OnButtonEvent(Button* button) {
    CostumeManagementView_Base::OnButtonEvent(button);
    if (BTN_Close == button || BTN_BgBlack == button) Hide();
}

} // namespace Vantrel
