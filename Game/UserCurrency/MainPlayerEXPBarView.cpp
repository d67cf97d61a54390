/*
 * Passes a tap on BTN_Path to ViewManager, which shows PlayerLevelPathView; other buttons have no
 * effect here.
 */
#include "Game/UserCurrency/MainPlayerEXPBarView.h"
#include "Engine/Canvas/Widgets.h"
#include "Game/Common/ViewManager.h"
#include "Game/UserCurrency/PlayerLevelPathView.h"

namespace Vantrel {

COMPONENT(MainPlayerEXPBarView)

void MainPlayerEXPBarView::OnButtonEvent(Button* button) {
    if (BTN_Path == button) ViewManager::ShowView<PlayerLevelPathView>();
}

} // namespace Vantrel
