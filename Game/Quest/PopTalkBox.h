#pragma once
#include "Engine/Animation/Animator.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// Somebody's speech bubble, which pops up when the hero comes near.
class PopTalkBox : public Component {
public:
    void ShowTalkBox();
    void OnContactBegin(Collider*) override { ShowTalkBox(); }

private:
    Ref<Animator> _AMT_TalkBox;
    FIELDS(PopTalkBox, void, _AMT_TalkBox)
};

} // namespace Vantrel
