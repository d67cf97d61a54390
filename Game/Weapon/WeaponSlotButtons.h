#pragma once
#include "Engine/Canvas/Widgets.h"
#include "Framework/UI/v2/UIBase.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/StackableItemType.h"

namespace Vantrel {

// Sells a place for a flying weapon wherever one is shown: with its price when it is the next, else with a lock. Tapped by whatever button
// its owner binds to OnTouch.
class WeaponPurchaseEquipSlotButton : public BehaviourBase {
public:
    E_StackableItemType CostType = E_StackableItemType::Unknown;
    int64_t CostAmount = 999999;

    void Init();
    void Release();
    void UpdateVisible(int32_t unlockedSlotCount);
    void UpdateCostText(); // red when it is too dear
    void OnTouch();

private:
    int32_t _slotIndex = -1;
    Ref<SceneObject> _purchaseBtn, _GO_LockFrame;
    Ref<Image> _IMG_ItemType;
    Ref<Text> _TMP_Cost;
    FIELDS(WeaponPurchaseEquipSlotButton, void, _slotIndex, _purchaseBtn, _GO_LockFrame, _IMG_ItemType, _TMP_Cost)
};

// One of the places to choose from; only those that are open show.
class WeaponChooseEquipSlotButton : public Quorvel::UIBase {
public:
    Event<bool, int32_t> OnTouched; // whether it is the hand, and the slot

    template<class T, class C> void Init(T* who, C callback) {
        OnTouched.Add(who, callback);
        Listen();
    }
    void Release();
    bool Visible() const { return BTN_Select->GetObject()->IsActive(); }
    void SetVisible(bool isVisible) { BTN_Select->GetObject()->SetActive(isVisible); }
    void OnButtonEvent(Button* button) override;

private:
    void Listen();
    void UpdateVisible(int32_t unlockedSlotCount) { SetVisible(_slotIndex != -1 && _slotIndex < unlockedSlotCount); }

    Ref<Button> BTN_Select;
    bool _isMain = false;
    int32_t _slotIndex = -1;
    FIELDS(WeaponChooseEquipSlotButton, void, BTN_Select, _isMain, _slotIndex)
};

} // namespace Vantrel
