/*
 * Fills a small price tag with icon, frame, outline and a shortened amount, and shows it.
 */
#include "Game/UI/CostForm.h"
#include "Engine/Canvas/Widgets.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SO_ConfigData.h"

namespace Vantrel {

COMPONENT(CostForm)

void CostForm::SetForm(E_StackableItemType kind, int64_t value, bool useOutline) {
    using enum E_StackableItemType;
    GetObject()->SetActive(true);
    IMG_Icon->SetSprite(CacheResourceManager::Instance().GetCurrencyIcon(kind));
    GO_Outline->SetActive(useOutline);
    // The three golds share one frame colour; for other kinds the frame keeps the colour it has.
    if (kind == Stackable_Gold || kind == Stackable_Gold_T2 || kind == Stackable_Gold_T3)
        IMG_Frame->SetColor(SO_ConfigData::Instance()->Color_Gold);
    TMP_ScrollCount->SetText("x" + Exrensions::To1000KFormat(value));
}

} // namespace Vantrel
