#pragma once
#include "Engine/Canvas/Touches.h"
#include "Framework/UI/Currency/CurrencyHUD.h"
#include "Game/Types/Names.h"
#include "Game/Types/StackableItemType.h"

namespace Vantrel {

// The player's amount of one kind of goods. Several counters of a kind can be on the screen at once.
class StackableItemHud : public CurrencyHUDBase_Long, public IClickEventable {
public:
    E_StackableItemType TargetItemType() const { return _targetItemType; }
    void SetTargetItemType(E_StackableItemType type);
    static RectTransform* CanvasRect(); // on which places of the world are seen

    void Init(std::function<void(E_StackableItemType)> onClickSelf); // for the plus, which shows as soon as the shop is open
    void SetBackImageVisible(bool isVisible);
    void SetSpreadPoint_WorldPos(const Vector3& worldPosition);

    void _OnDestroy() override {}
    void _OnEnable() override;
    void _OnDisable() override;
    void _Start() override {}
    void _OnAbsorbParticle() override;
    void PlayHaptic() override;
    void RegistEvent(Callback) override;
    void UnregistEvent(Callback) override;
    void _ApplyValue_ForUI(int64_t) override {}
    int64_t GetCurrencyValue_FromUserData() override;
    std::string ValueToString(int64_t amount) override;
    void OnButtonEvent(Button* button) override;
    void OnToggleEvent(Toggle*) override {}

private:
    void UpdateUI(E_StackableItemType type, int64_t amount);
    void OnOpenInAppShop(bool isOpen);

    E_StackableItemType _targetItemType = E_StackableItemType::Stackable_Wood;
    Ref<Image> _imgBG;
    Ref<Button> _btnPlus; // or none
    FIELDS(StackableItemHud, CurrencyHUDBase_Long, _targetItemType, Needed(_imgBG), _btnPlus)
    std::function<void(E_StackableItemType)> _onClickSelf;
};

// The counters that can be seen, by kind. Gains fly into the one that came last.
class StackableItemHudPool {
public:
    static void RegistItemHud(E_StackableItemType type, StackableItemHud* hud);
    static void UnRegistItemHud(E_StackableItemType type, StackableItemHud* hud);
    static StackableItemHud* GetItemHud(E_StackableItemType type);
    static const std::vector<StackableItemHud*>* GetItemHud_All(E_StackableItemType type); // in the order in which they came; or none
};

} // namespace Vantrel
