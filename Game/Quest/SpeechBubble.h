#pragma once
#include "Engine/Canvas/Canvas.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// A bubble over somebody's head. Its sheet moves aside rather than leave the screen; all of it makes room for the hero's plate, upwards,
// and is gone while he walks behind it.
class SpeechBubble : public Component {
public:
    using Needs = CanvasGroup;
    void LateUpdate() override;

private:
    Ref<RectTransform> _sheet;
    FIELDS(SpeechBubble, void, Needed(_sheet))
    float _lift = 0;
};

} // namespace Vantrel
