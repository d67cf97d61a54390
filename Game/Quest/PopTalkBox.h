#pragma once
#include "Engine/Animation/Animator.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// Somebody's speech bubble, which pops up when the hero comes near. Who has heard it often enough passes in silence, but not who stops.
class PopTalkBox : public Component {
public:
    void ShowTalkBox();
    void OnContactBegin(Collider*) override;
    void OnContactStay(Collider*) override;
    void BeginAnew() { _timesHeard = 0; } // there is something new to talk about

private:
    Ref<Animator> _AMT_TalkBox;
    FIELDS(PopTalkBox, void, _AMT_TalkBox)
    static constexpr int ENOUGH = 2;
    int _timesHeard = 0;
    bool _isHeard = false; // by this visitor
};

} // namespace Vantrel
