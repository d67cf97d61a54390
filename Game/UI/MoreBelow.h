#pragma once
#include "Engine/Canvas/RectTransform.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// The sign at a list's lower edge (Parts/MoreBelow, the last thing in its ScrollRect): seen while the list goes on below.
class MoreBelow : public Component {
public:
    using Needs = RectTransform;
    void LateUpdate() override;

private:
    float _blank = 50; // of the list, below its last row
    FIELDS(MoreBelow, void, _blank)
};

} // namespace Vantrel
