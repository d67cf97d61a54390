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
    Vector2 _least, _most;    // how far it may move away
    bool _sparesHero = false; // all of him, not his plate alone
    FIELDS(HangingSign, void, _least, _most, _sparesHero)
    RoomOnScreen _room;
};

// Shows the way to something, and lies beside the interface and the hero: nearest to where its parent is.
class WayMark : public Component {
public:
    using Needs = RectTransform;
    void LateUpdate() override;

private:
    RoomOnScreen _room;
};

// A bubble over somebody's head: aside moves its sheet, and its tail no further than that takes it along.
class SpeechBubble : public HangingSign {
private:
    void Place(Vector2 shift) override;

    Ref<RectTransform> _sheet, _tail;
    FIELDS(SpeechBubble, HangingSign, Needed(_sheet), Needed(_tail))
};

} // namespace Vantrel
