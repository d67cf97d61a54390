/*
 * Keeps a counter on the screen for the goods that the player has had, made the first time it is
 * needed. Init shows what the purse already holds, and from then on the purse's change event leads
 * to the same ShowHud. ShowHud does the sorting out and ignores a kind that is already there, so
 * callers may ask as often as they like. Release takes the listener off again.
 */
#include "Game/UserCurrency/StackableItemHudManager.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Statics/StackableItemData.h"
#include "Game/Types/Hero.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

COMPONENT(StackableItemHudManager)

using enum E_StackableItemType;

bool StackableItemHudManager::IsMainItem(E_StackableItemType type) {
    return type == Stackable_Gold || type == Stackable_Crystal || type == Stackable_Gem;
}
bool StackableItemHudManager::IsSubItem(E_StackableItemType type) {
    return type == Stackable_Wood || type == Stackable_Rock || (type >= Stackable_SoulStone && type <= Stackable_SoulStone5);
}

void StackableItemHudManager::Init() {
    Purse::OnChangeStackableItem.Add(this, &StackableItemHudManager::OnChangeStackableItem);
    if (OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenAbility)) ShowHud(Stackable_Gold);
    if (Purse::Crystal() > 0) ShowHud(Stackable_Crystal);
    if (OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenWeaponInventory)) ShowHud(Stackable_Gem);
    auto* amounts = Purse::GetAllStackableItemAmount();
    if (!amounts) return;
    // Two passes over the same amounts: ordinary kinds get their counters first, precious ones
    // after them.
    for (bool isPrecious : {false, true})
        for (auto& [type, amount] : *amounts)
            if (StackableItemHelper::IsPreciousItem(type) == isPrecious) ShowHud(type);
}
void StackableItemHudManager::Release() { Purse::OnChangeStackableItem.Remove(this, &StackableItemHudManager::OnChangeStackableItem); }
void StackableItemHudManager::OnChangeStackableItem(E_StackableItemType type, int64_t amount) {
    // An amount of 0 makes no counter, but it does not take away one that is already there.
    if (amount != 0) ShowHud(type);
}

void StackableItemHudManager::OnClickHud(E_StackableItemType type) { ShopController::Instance().ShowViewAndLerpToStackableTab(type); }

void StackableItemHudManager::ShowHud(E_StackableItemType type) {
    bool isMain = IsMainItem(type);
    if (_hudList.contains(type) || !(isMain || IsSubItem(type)) || !StackableItemData::Get(type)) return;
    // Asked before the new counter is made, since afterwards the last one in the pool could be the
    // new counter itself.
    StackableItemHud* inFront = StackableItemHudPool::GetItemHud(type); // in a window that is open: what is gained still flies there
    const char* path = isMain ? PATH_HUD_MAIN : PATH_HUD_SUB;
    auto* hud = ObjectUtil::LoadAndInstantiate<StackableItemHud>(path, (isMain ? _tf_Container_Main : _tf_Container)->GetObject());
    if (!hud)
        return Log::Error(std::string(isMain ? "StackableItemHud_Main" : "StackableItemHud") + " 의 Prefab 이 없습니다! : 경로=" + path);
    _hudList[type] = hud;
    hud->SetTargetItemType(type);
    // Leaving the pool and coming in again makes the earlier counter the last to come, and gains
    // fly to the last.
    if (inFront) {
        StackableItemHudPool::UnRegistItemHud(type, inFront);
        StackableItemHudPool::RegistItemHud(type, inFront);
    }
    hud->Init(&StackableItemHudManager::OnClickHud);
    hud->Refresh(true);
    hud->SetSpreadPoint_WorldPos(Hero::Place());
    hud->SetUseAbsorbFx(false);
    // Each one found goes to the end in this fixed order, whatever came first. With gem there and
    // gold just made, gold goes last, then gem behind it: gold, gem.
    if (isMain) // gold, crystal, gem
        for (auto kind : {Stackable_Gold, Stackable_Crystal, Stackable_Gem})
            if (auto found = _hudList.find(kind); found != _hudList.end()) found->second->GetObject()->SetAsLastSibling();
}

} // namespace Vantrel
