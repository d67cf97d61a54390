/*
 * Finds the shop icon of a currency by the name in its table row; a kind without a row gives null
 * instead of a sprite.
 */
#include "Game/Common/CacheResourceManager.h"
#include "Game/Statics/StackableItemData.h"

namespace Vantrel {

Sprite* CacheResourceManager::GetCurrencyPackageIcon(E_StackableItemType kind) {
    const StackableItemData* row = StackableItemData::Get(kind);
    return row ? _currencyPackageIcons.Get(row->PackageIcon) : nullptr;
}
void CacheResourceManager::OnRelease() {
    for (CachedAsset<Sprite>* icons : {&_abilityIcons, &_weaponIcons, &_starIcons, &_skillIcons, &_enemyIcons}) icons->Clear();
}

} // namespace Vantrel
