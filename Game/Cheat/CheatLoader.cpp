#include "Game/Cheat/CheatLoader.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Game/Cheat/CheatGroups.h"

namespace Vantrel::Cheat {

void CheatLoader::Init() {
    if (!BuildSetting::IS_DEV() || _isInit) return;
    for (auto* registerGroup : {CheatSimpleGroup::Register, CheatAdsGroup::Register, CheatPresetGroup::Register, CheatWeaponGroup::Register,
                                CheatPlayerGroup::Register, CheatAbilityGroup::Register, CheatSpecialUpgradeGroup::Register,
                                CheatQuestGroup::Register, CheatMoneyGroup::Register, CheatSmithyGroup::Register,
                                CheatGiftChestGroup::Register, CheatShopGroup::Register, CheatUtilGroup::Register})
        registerGroup(CheatManager::Instance());
    AtShutdown([] { _isInit = false; });
    _isInit = true;
}

void CheatLoader::Release() {
    if (_isInit) CheatManager::Instance().UnRegisterAll();
    _isInit = false;
}

} // namespace Vantrel::Cheat
