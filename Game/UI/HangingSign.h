#pragma once
#include "Engine/Canvas/Canvas.h"
#include "Game/Common/RoomOnScreen.h"

namespace Vantrel {

// Something on a canvas of the world that can be seen whole, beside the interface, other signs and the hero's plate, or is not shown.
class HangingSign : public Component {
public:
    using Needs = CanvasGroup;
    void LateUpdate() override;

protected:
    virtual void Place(Vector2 shift) { GetComponent<RectTransform>()->SetAnchoredPosition(shift); }

private:
    Vector2 _least, _most; // how far it may move away
    FIELDS(HangingSign, void, _least, _most)
    RoomOnScreen _room;
};

// A bubble over somebody's head: aside moves its sheet alone.
class SpeechBubble : public HangingSign {
private:
    void Place(Vector2 shift) override;

    Ref<RectTransform> _sheet;
    FIELDS(SpeechBubble, HangingSign, Needed(_sheet))
};

} // namespace Vantrel
