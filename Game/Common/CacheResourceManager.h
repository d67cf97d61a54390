/*
 * Hands out sprites by name through one cache for each sort of icon, each with its own resource
 * path. Most getters take the name as the tables give it, while the two for currencies start from
 * the kind.
 */
#pragma once
#include "Engine/Canvas/Graphic.h"
#include "Framework/Util/CachedAsset.h"
#include "Game/Common/ManagerBase.h"
#include "Game/Types/StackableItemType.h"

namespace Vantrel {

// Icons that stay loaded, by their names in the tables.
class CacheResourceManager : public ManagerBase<CacheResourceManager> {
public:
    static CacheResourceManager& Instance() { return _Instance(); }

    Sprite* GetAbilityIcon(const std::string& path) { return _abilityIcons.Get(path); }
    Sprite* GetWeaponIcon(const std::string& path) { return _weaponIcons.Get(path); }
    Sprite* GetStarIcon(const std::string& path) { return _starIcons.Get(path); }
    Sprite* GetSkillIcon(const std::string& path) { return _skillIcons.Get(path); }
    Sprite* GetEnemyIcon(const std::string& path) { return _enemyIcons.Get(path); }
    // The text of the enum value is the icon's name, so renaming a kind means renaming its icon.
    Sprite* GetCurrencyIcon(E_StackableItemType kind) { return _currencyIcons.Get(ToText(kind)); }
    Sprite* GetCurrencyPackageIcon(E_StackableItemType kind); // a heap of it, for the shop

    bool OnInit() override { return true; }
    void OnRelease() override;

private:
    // Both currency caches read the same path; the names keep single icons and heaps apart.
    CachedAsset<Sprite> _abilityIcons{"Ability/Icons_Category"}, _weaponIcons{"Weapon/Icons_Face"}, _starIcons{"Weapon/Icons_Star"},
        _skillIcons{"Skill/Textures"}, _enemyIcons{"DivadaVadad/EnemyFace"}, _currencyIcons{"UserCurrency/Icons"},
        _currencyPackageIcons{"UserCurrency/Icons"};
};

} // namespace Vantrel
