#pragma once
#include "Game/Common/IViewBase.h"
#include "MainPlayerEXPBarView_Base.h"

namespace Vantrel {

// The player's level and experience in the corner of the lobby. An ExpHUD inside it writes them.
class MainPlayerEXPBarView : public MainPlayerEXPBarView_Base, public IViewBase {
public:
    void Init() override {}
    void OnButtonEvent(Button* button) override; // a tap leads to the level path
};

} // namespace Vantrel
