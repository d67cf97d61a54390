/*
 * Declares a card that keeps a pointer to its costume's row and otherwise holds its state in its
 * widgets, so the purchased and equipped getters report what was last drawn.
 */
#pragma once
#include "CostumeForm_Base.h"
#include "Game/UI/UIFrags.h"

namespace Quorvel::Statics {
struct CostumeData;
}
namespace Vantrel {

// The card of one costume: to buy, to wear, or worn.
class CostumeForm : public CostumeForm_Base {
public:
    void SetForm(const CostumeData* data);
    void RefreshUI();
    void RefreshPrice();

    const CostumeData* Data() const { return _data; }
    int32_t CostumeID() const;
    bool IsEquipped() const { return _equipIcon->Visible(); }
    void SetIsEquipped(bool isEquipped);
    bool IsPurchased() const;
    void SetIsPurchased(bool isPurchased);
    bool Visible() const { return GetObject()->IsActive(); }
    void SetVisible(bool isVisible) { GetObject()->SetActive(isVisible); }

    void OnButtonEvent(Button* button) override;

private:
    // Not owned: the row has to outlive the card. Null until SetForm, which RefreshUI and the
    // buttons allow for.
    const CostumeData* _data = nullptr;
    Ref<UIFrag_RarityFrame> _rarityFrame;
    Ref<UIFrag_ItemIcon> _itemIcon;
    Ref<UIFrag_EquipIcon> _equipIcon;
    FIELDS(CostumeForm, CostumeForm_Base, _rarityFrame, _itemIcon, _equipIcon)
};

} // namespace Vantrel
