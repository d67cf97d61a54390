#pragma once
#include "CostForm_Base.h"
#include "Game/Types/StackableItemType.h"

namespace Vantrel {

// One line of a price: x1.50K
class CostForm : public CostForm_Base {
public:
    void SetForm(E_StackableItemType kind, int64_t value, bool useOutline = false);
    void Hide() { GetObject()->SetActive(false); }
};

} // namespace Vantrel
