#pragma once
#include "Game/Common/IViewBase.h"
#include "Game/UserCurrency/StackableItemHud.h"
#include "StackableItemHudManager_Base.h"
#include <map>

namespace Vantrel {

// What the player owns, above the world: money in the first row, goods below it. A kind appears when he first has some, and stays.
class StackableItemHudManager : public StackableItemHudManager_Base, public IViewBase {
public:
    static constexpr const char* PATH_HUD_MAIN = "DivadaVadad/UI/StackableItemHUD";
    static constexpr const char* PATH_HUD_SUB = "DivadaVadad/UI/StackableItemHUD_Sub";

    void Init() override;
    void Release() override;
    void ShowHud(E_StackableItemType type);
    static void OnClickHud(E_StackableItemType type); // leads to where the shop sells it

    static bool IsMainItem(E_StackableItemType type);
    static bool IsSubItem(E_StackableItemType type);

private:
    void OnChangeStackableItem(E_StackableItemType type, int64_t amount);

    Ref<RectTransform> _tf_Container_Main, _tf_Container;
    FIELDS(StackableItemHudManager, StackableItemHudManager_Base, _tf_Container_Main, _tf_Container)
    std::map<E_StackableItemType, Ref<StackableItemHud>> _hudList;
};

} // namespace Vantrel
