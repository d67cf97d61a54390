#include "Game/UserCurrency/MainPlayerEXPBarView.h"
#include "Engine/Canvas/Widgets.h"

namespace Vantrel {

COMPONENT(MainPlayerEXPBarView)

} // namespace Vantrel
