#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Physics/Collider.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"
#include <memory>

namespace Vantrel {

ENUM(E_EdibleItemType, None = -1, FieldWeapon = 1, FieldChest = 2)

// What the hero gets with a thing.
struct EdibleItemParam {
    virtual ~EdibleItemParam() = default;
};
struct FieldWeaponParam : EdibleItemParam {
    int32_t WeaponID = -1;
};

// A thing that the hero takes by walking into it.
class EdibleItemBase : public BehaviourBase {
public:
    bool Interactable() const { return _col->IsEnabled(); }
    void SetInteractable(bool isOn) { _col->SetEnabled(isOn); }
    Event<> OnEatItem;

    void OnContactBegin(Collider* other) override;

protected:
    virtual std::unique_ptr<EdibleItemParam> ItemParam() const = 0;
    virtual bool CheckEdible() { return true; }
    virtual void AfterEatTask() = 0;

    E_EdibleItemType _itemType = E_EdibleItemType::None;
    Ref<Collider> _col;
    FIELDS(EdibleItemBase, void, _itemType, _col)
};

// A weapon that lies in the field.
class FieldWeapon : public EdibleItemBase {
    std::unique_ptr<EdibleItemParam> ItemParam() const override;
    void AfterEatTask() override { Destroy(GetObject()); }

    int32_t _weaponID = -1;
    FIELDS(FieldWeapon, EdibleItemBase, _weaponID)
};

} // namespace Vantrel
