#pragma once
#include "Game/Types/Gain.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/GainPitch.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/UserCurrency/PortalRest.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/UserCurrency/SmithyLevel.h"

namespace Vantrel {

// All that the player earns, under one name. Each part is a class of its own: take the one that you need.
class UserCurrencyManager : public Purse, public PlayerLevel, public SmithyLevel, public PortalRest, public GainPitch, public CargoHold {
public:
    static bool Init();
    static void Release();
};

} // namespace Vantrel
