#pragma once
#include "Engine/Core/Enum.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// The layers of the interface, from the bottom up; the first is their root.
ENUM(UILayerType, RTF_Root = 0, RTF_BattleEffect = 1, RTF_BattleTop = 2, RTF_BattleTopFull = 3, RTF_Joystick = 4, RTF_LobbyMain = 5,
     RTF_LobbyMainFull = 6, RTF_LobbyBottom = 7, RTF_LobbyMiddle = 8, RTF_LobbyTop = 9, RTF_FullScreenPopup = 10, RTF_ToastPopup = 11,
     RTF_TouchBlock = 12)

} // namespace Vantrel
