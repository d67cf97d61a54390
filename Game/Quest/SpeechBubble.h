#pragma once
#include "Engine/Canvas/Canvas.h"
#include "Game/Common/RoomOnScreen.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// A bubble over somebody's head. What is said can be read whole, beside the interface, signs and the hero's plate, or is not shown: its
// sheet moves aside, all of it upwards.
class SpeechBubble : public Component {
public:
    using Needs = CanvasGroup;
    void LateUpdate() override;

private:
    Ref<RectTransform> _sheet;
    FIELDS(SpeechBubble, void, Needed(_sheet))
    RoomOnScreen _room;
};

} // namespace Vantrel
