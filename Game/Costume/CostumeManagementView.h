/*
 * Declares the costume screen, which owns a list of cards and remembers the one for the worn
 * costume, so that a change redraws two cards while a purchase redraws them all.
 */
#pragma once
#include "CostumeManagementView_Base.h"
#include "Game/Common/IViewBase.h"
#include "Game/Costume/CostumeForm.h"
#include "Game/UserCurrency/WithPrices.h"

namespace Vantrel {

// The hat shop: the hero on his stage, and a card for every costume.
class CostumeManagementView : public PopupOf<WithPrices<CostumeManagementView_Base>> {
public:
    void Init() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

    void LoadAndGenerateCostumeForms(); // one card a table row
    void RefreshAllUI();

private:
    // Redoes the prices alone; marks and select buttons do not depend on the purse.
    void ShowPrices() override {
        for (auto& form : _costumeFormUIList) form->RefreshPrice();
    }
    void Listen(bool isOn);
    CostumeForm* FindForm(int32_t costumeId) const;
    void OnChangeCostume(int32_t costumeId, int32_t lastCostumeId);
    void OnPurchaseCostume(int32_t) { RefreshAllUI(); }

    // Set by Show and moved by OnChangeCostume; unlike the container and the list, it is not among
    // the FIELDS.
    Ref<CostumeForm> _selectedCostumeForm;
    Ref<RectTransform> _costumeFormUIContainer;
    std::vector<Ref<CostumeForm>> _costumeFormUIList;
    FIELDS(CostumeManagementView, CostumeManagementView_Base, _costumeFormUIContainer, _costumeFormUIList)
};

} // namespace Vantrel
