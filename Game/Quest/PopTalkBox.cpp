/*
 * Plays the bubble's animation on each contact, if it has an animator.
 */
#include "Game/Quest/PopTalkBox.h"

namespace Vantrel {

COMPONENT(PopTalkBox)

void PopTalkBox::ShowTalkBox() {
    if (_AMT_TalkBox) _AMT_TalkBox->Play("ShowTalkBox", 0);
}

} // namespace Vantrel
