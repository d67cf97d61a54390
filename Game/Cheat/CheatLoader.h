#pragma once
#include "Framework/Util/Cheat/CheatManager.h"
#include "Game/Types/Names.h"

namespace Vantrel::Cheat {

ENUM(ECheatGroup, Simple = 0, Ads = 1, Preset = 2, Weapon = 3, Player = 4, Ability = 5, SP_Upgrade = 6, Quest = 7, Money = 8, Smithy = 9,
     GiftChest = 10, Shop = 11, Util = 12)

using CheatManager = Quorvel::Util::Cheat::CheatManager<ECheatGroup>;

// Puts the game's cheats into the developers' panel. Only development builds have any.
class CheatLoader {
public:
    static void Init(); // once
    static void Release();
};

} // namespace Vantrel::Cheat
