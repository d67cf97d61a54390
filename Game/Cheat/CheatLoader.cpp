/*
 * Hands the cheat groups to the shared CheatManager in development builds and takes them back on
 * Release. One flag per run ties both ends together, so a repeated Init registers nothing twice.
 */
#include "Game/Cheat/CheatLoader.h"
#include "Engine/Core/PerRun.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Game/Cheat/CheatGroups.h"

namespace Vantrel::Cheat {

static PerRun<bool> isLoaded;

void CheatLoader::Init() {
    // The build is tested before the flag is set, so elsewhere the flag stays false and Release
    // has nothing to undo.
    if (!BuildSetting::IS_DEV() || std::exchange(*isLoaded, true)) return;
    for (auto* registerGroup : {CheatSimpleGroup::Register, CheatAdsGroup::Register, CheatPresetGroup::Register, CheatWeaponGroup::Register,
                                CheatPlayerGroup::Register, CheatAbilityGroup::Register, CheatSpecialUpgradeGroup::Register,
                                CheatQuestGroup::Register, CheatMoneyGroup::Register, CheatSmithyGroup::Register,
                                CheatGiftChestGroup::Register, CheatShopGroup::Register, CheatUtilGroup::Register})
        registerGroup(CheatManager::Instance());
}

void CheatLoader::Release() {
    if (std::exchange(*isLoaded, false)) CheatManager::Instance().UnRegisterAll();
}

} // namespace Vantrel::Cheat
