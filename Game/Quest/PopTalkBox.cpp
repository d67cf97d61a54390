#include "Game/Quest/PopTalkBox.h"
#include "Game/Types/Hero.h"

namespace Vantrel {

COMPONENT(PopTalkBox)

void PopTalkBox::OnContactBegin(Collider*) {
    _isHeard = _timesHeard++ < ENOUGH;
    if (_isHeard) ShowTalkBox();
}
void PopTalkBox::OnContactStay(Collider*) {
    if (!Hero::IsWalking() && !std::exchange(_isHeard, true)) ShowTalkBox();
}
void PopTalkBox::ShowTalkBox() {
    if (_AMT_TalkBox) _AMT_TalkBox->Play("ShowTalkBox", 0);
}

} // namespace Vantrel
