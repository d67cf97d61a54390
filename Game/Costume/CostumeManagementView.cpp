#include "Game/Costume/CostumeManagementView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Battle/PreviewPlayer.h"
#include "Game/Common/SoundManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/Statics/CostumeData.h"

namespace Vantrel {

COMPONENT(CostumeManagementView)

void CostumeManagementView::Init() {
    LoadAndGenerateCostumeForms();
    GetObject()->SetActive(false);
}

void CostumeManagementView::LoadAndGenerateCostumeForms() {
    auto costumes = CostumeData::GetAllData();
    while (_costumeFormUIList.size() < costumes.size()) {
        auto* form = ObjectUtil::LoadAndInstantiate<CostumeForm>("Costume/Views/CostumeForm", _costumeFormUIContainer->GetObject());
        if (!form) return Log::Error("Costume/Views/CostumeForm is missing");
        _costumeFormUIList.push_back(form);
    }
    for (size_t i = 0; i < _costumeFormUIList.size(); ++i) {
        _costumeFormUIList[i]->SetVisible(i < costumes.size());
        if (i < costumes.size()) _costumeFormUIList[i]->SetForm(costumes[i]);
    }
}

void CostumeManagementView::Show(std::function<void()> onClose, const Args&) {
    if (onClose) _onClose.push_back(std::move(onClose));
    if (GetObject()->IsActive()) Listen(false);
    GetObject()->SetActive(true);
    if (auto* hero = PreviewPlayer::Instance()) {
        hero->ShowPreview();
        RIMG_Hero->SetTexture(hero->Picture());
    }
    _selectedCostumeForm = FindForm(CostumeManager::EquipingCostumeID());
    RefreshAllUI();
    Listen(true);
    SoundManager::PlaySfx("UI_Costume");
}
void CostumeManagementView::Hide() {
    GetObject()->SetActive(false);
    if (auto* hero = PreviewPlayer::Instance()) hero->HidePreview();
    for (auto& onClose : std::exchange(_onClose, {})) onClose();
    Listen(false);
    SoundManager::PlaySfx("UI_Close");
}
void CostumeManagementView::Listen(bool isOn) {
    if (isOn) {
        CostumeManager::OnChangeCostume.Add(this, &CostumeManagementView::OnChangeCostume);
        CostumeManager::OnPurchaseCostume.Add(this, &CostumeManagementView::OnPurchaseCostume);
    } else {
        CostumeManager::OnChangeCostume.Remove(this, &CostumeManagementView::OnChangeCostume);
        CostumeManager::OnPurchaseCostume.Remove(this, &CostumeManagementView::OnPurchaseCostume);
    }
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
    if (_selectedCostumeForm) _selectedCostumeForm->RefreshUI();
    auto* form = FindForm(costumeId);
    if (!form) return SoundManager::PlaySfx("UI_Equip");
    form->RefreshUI();
    _selectedCostumeForm = form;
}

void CostumeManagementView::OnButtonEvent(Button* button) {
    CostumeManagementView_Base::OnButtonEvent(button);
    if (BTN_Close == button || BTN_BgBlack == button) Hide();
}

} // namespace Vantrel
