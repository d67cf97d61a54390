/*
 * Lets the hero take a thing by touching it: the check of the derived class comes first, then the
 * player gets its parameters, then listeners hear of it, and only then AfterEatTask may destroy or
 * reset it.
 */
#include "Game/DivadaVadad/EdibleItem.h"
#include "Game/Battle/Player.h"
#include "Game/Common/SoundManager.h"
#include "Game/Types/Hero.h"

namespace Vantrel {

COMPONENT(FieldWeapon)

void EdibleItemBase::OnContactBegin(Collider* other) {
    if (!Hero::Is(other) || !CheckEdible()) return;
    SoundManager::PlaySfx("ItemGet");
    Player::Instance()->EatItem(_itemType, *ItemParam());
    OnEatItem();
    AfterEatTask();
}

std::unique_ptr<EdibleItemParam> FieldWeapon::ItemParam() const {
    auto param = std::make_unique<FieldWeaponParam>();
    param->WeaponID = _weaponID;
    return param;
}

} // namespace Vantrel
