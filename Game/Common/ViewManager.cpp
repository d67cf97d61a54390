/*
 * Builds the game's views from one table and keeps them in a map keyed by their component type.
 * Init finds the class for a row by name, InitView loads its prefab and registers it, and Init
 * then marks whether it counts as a screen and whether it covers the world. Showing and hiding go
 * through that map, and the open-screen questions are answered from the live objects, not from a
 * separate state. Init has to run before views can be shown, and Release empties the map again.
 */
#include "Game/Common/ViewManager.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Input/Thumb.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Util/ObjectUtil.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/UI/UIGroupManager.h"

using namespace Engine;

namespace Vantrel {

// The key is the address of the ComponentType, so lookups rely on one such object for a class.
static PerRun<OrderedMap<const ComponentType*, ViewBase>> views;

namespace {
using enum UILayerType;
// The name serves twice: it finds the component class and it names the prefab under RESOURCE_PATH,
// so both have to match it. A row that gives no use counts as Screen.
struct Row {
    const char* view;
    UILayerType layer;
    enum { Shows, Beside, Screen } use = Screen; // only shows something; stands at the lower edge of the lit world; covers it
};
// In the order in which they are made: within a layer of the lobby or of toasts, later ones lie above earlier ones.
constexpr Row allViews[] = {
    {"LocationNameToastView", RTF_BattleTop},
    {"PlayerLowHPWarningView", RTF_BattleTopFull},
    {"QuestPanelViewList", RTF_LobbyMain},
    {"MainPlayerEXPBarView", RTF_LobbyMain},
    {"CargoMainView", RTF_LobbyMainFull},
    {"StackableItemHudManager", RTF_LobbyMain},
    {"LobbySideMenuButtons", RTF_LobbyMain},
    {"IngameRVView", RTF_LobbyMain},
    {"SkillCoolTimeViewList", RTF_LobbyMain},
    {"MinimapView", RTF_LobbyBottom},
    {"AbilityPopupView", RTF_LobbyMiddle},
    {"WeaponGachaView", RTF_LobbyMiddle, Row::Beside},
    {"CostumeManagementView", RTF_LobbyMiddle},
    {"ChestManagementView", RTF_LobbyMiddle, Row::Beside},
    {"MainQuestView", RTF_LobbyMiddle},
    {"QuestPopupView", RTF_LobbyMiddle},
    {"WeaponManagementView", RTF_LobbyMiddle},
    {"WeaponDetailView", RTF_LobbyMiddle},
    {"SmithyUpgradePopup", RTF_LobbyMiddle},
    {"WeaponEquipmentView", RTF_LobbyMiddle},
    {"WeaponDowngradeView", RTF_LobbyMiddle},
    {"WeaponRecycleView", RTF_LobbyMiddle},
    {"WeaponMergeView", RTF_LobbyMiddle},
    {"PlayerInfoPopupView", RTF_LobbyMiddle},
    {"BuildingUpgradeView", RTF_LobbyMiddle, Row::Beside},
    {"PlayerLevelPathView", RTF_LobbyMiddle},
    {"GachaRateInfoView", RTF_LobbyTop},
    {"WeaponMergeFXView", RTF_LobbyTop},
    {"Gacha10ResultAcquireFXView", RTF_LobbyTop, Row::Shows},
    {"GachaSingleResultAcquireFXView", RTF_LobbyTop, Row::Shows},
    {"BatchWeaponMergeFXView", RTF_LobbyTop},
    {"WeaponAcquireView", RTF_LobbyTop},
    {"WeaponGachaSellPopup", RTF_LobbyTop},
    {"YesNoPopupView", RTF_LobbyTop},
    {"DPSView", RTF_LobbyTop, Row::Shows},
    {"OptionView", RTF_LobbyTop},
    {"ChestRewardView", RTF_FullScreenPopup},
    {"ChestRewardListView", RTF_FullScreenPopup},
    {"MergeRewardListView", RTF_FullScreenPopup},
    {"RewardListView", RTF_FullScreenPopup},
    {"LocationOpenFXView", RTF_FullScreenPopup, Row::Shows},
    {"TotalPowerToastView", RTF_ToastPopup, Row::Shows},
    {"InfoToastView", RTF_ToastPopup, Row::Shows},
    {"SkillInfoToastView", RTF_ToastPopup, Row::Shows},
    {"CameraDebugView", RTF_ToastPopup, Row::Shows},
    {"TouchBlockView", RTF_TouchBlock},
    {"FadeOutView", RTF_TouchBlock},
    {"GiftChestView", RTF_ToastPopup},
    {"PlayerLevelUpRewardView", RTF_FullScreenPopup},
    {"InAppShopView", RTF_LobbyMiddle},
    {"RewardResultView", RTF_LobbyMiddle},
    {"ShopGachaView", RTF_LobbyMiddle},
    {"ShopPurchaseConfirmView", RTF_LobbyMiddle},
    {"CheatView", RTF_TouchBlock}, // development builds only
};
} // namespace

CanvasScaler* ViewManager::CanvasScaler() { return UIGroupManager::CanvasScaler(); }

void ViewManager::Init() {
    for (const Row& row : allViews) {
        // The string_view makes this a comparison of text; two plain char pointers would be
        // compared by address.
        if (std::string_view(row.view) == "CheatView" && !BuildSetting::IS_DEV()) continue;
        ComponentType* type = ComponentType::Find(row.view);
        // A name without a class costs only its own row; the loop goes on with the other views.
        if (!type) {
            Log::Error(Format("The view {0} has no class: COMPONENT({0}) makes one known", row.view));
            continue;
        }
        InitView(*type, UIGroupManager::Instance().GetLayerTransform(row.layer));
        ViewBase* view = views->Find(type);
        // InitView leaves no entry when the prefab fails, hence the null check. The layer test
        // relies on the order of UILayerType and includes both ends, so GiftChestView, in
        // RTF_ToastPopup itself, still gets its flags.
        if (!view || row.use == Row::Shows || row.layer < RTF_LobbyBottom || row.layer > RTF_ToastPopup) continue;
        view->IsScreen = true;
        // A Beside row ends up with IsScreen alone, a Screen row with both flags. CoversWorld is
        // set nowhere else here, so a covered world also means an open screen.
        view->CoversWorld = row.use == Row::Screen;
    }
}

// Registers the view with both flags false; Init sets them afterwards. A view made through the
// template alone therefore counts neither as a screen nor as covering the world.
void ViewManager::InitView(ComponentType& type, RectTransform* tfParent) {
    std::string path = std::string(RESOURCE_PATH) + "/" + type.name;
    auto* view = ObjectUtil::LoadAndInstantiate<UIBase>(path, tfParent ? tfParent->GetObject() : nullptr);
    auto* contract = dynamic_cast<IViewBase*>(view);
    // A missing prefab gives a null contract, which ends the test before view is used. The type
    // has to match exactly, as a derived class would be stored under the wrong key; GetView relies
    // on this for its static_cast.
    if (!contract || &view->GetType() != &type) {
        Log::Error("[" + type.name + "] (" + path + ") 경로에 프리팹 생성 실패!");
        return ObjectUtil::SafeDestroy(view);
    }
    view->GetRectTransform()->Stretch();
    // Runs before the view enters the map, so a view cannot fetch itself through GetView during
    // its own Init.
    contract->Init();
    if (views->Contains(&type)) throw std::logic_error("the view " + type.name + " is registered already");
    (*views)[&type] = {view, contract};
}

// The flag mustExist decides only about the message; a missing view gives null either way, and
// callers have to check.
const ViewBase* ViewManager::Find(const ComponentType& type, bool mustExist) {
    if (auto* view = views->Find(&type)) return view;
    if (mustExist) Log::Error("[" + type.name + "] 해당 프리팹 생성되지 않았습니다!");
    return nullptr;
}

void ViewManager::ShowView(const ComponentType& type, std::function<void()> onClose, const Args& datas) {
    const ViewBase* view = Find(type, true);
    if (!view) return;
    // The last sibling is drawn in front, so the screen shown latest covers the others of its
    // layer. Views that are no screens keep their place from the table.
    if (view->IsScreen) view->BaseUI->GetObject()->SetAsLastSibling();
    view->BaseView->Show(std::move(onClose), datas);
}
// The member pointer picks which flag counts. An active view with a CanvasGroup at alpha 0 is
// passed over, while one without a CanvasGroup counts as open as soon as it is active.
static bool IsAnyOpen(bool ViewBase::*kind) {
    for (auto& [type, view] : *views) {
        if (!(view.*kind) || !view.BaseUI || !view.BaseUI->GetObject()->IsActive()) continue;
        auto* group = view.BaseUI->GetComponent<CanvasGroup>(); // some stay active, and are only not to be seen
        if (!group || group->Alpha() > 0) return true;
    }
    return false;
}
bool ViewManager::IsScreenOpen() { return IsAnyOpen(&ViewBase::IsScreen); }
bool ViewManager::IsWorldCovered() { return IsAnyOpen(&ViewBase::CoversWorld); }
bool ViewManager::GoBack() {
    // The order of the names is the order of preference: if btnClose and BTN_Cancel can both be
    // tapped, btnClose is taken. One call taps one button at most, so closing several screens
    // takes several calls.
    for (auto button :
         {"btnClose", "BTN_Close", "BTN_Exit", "BTN_Cancel", "PlayerInfoPopupView/Close", "BTN_Continue", "BTN_Skip", "BTN_Dimmed",
          "BTN_BgBlack", "WeaponAcquireView/BTN_Click", "WeaponMergeFXView/BTN_Click", "BatchWeaponMergeFXView/BTN_Click",
          "RewardResultView/BTN_Self", "PlayerLevelUpRewardView/BTN_Free"}) // the last ones are tapped anywhere, or give what is his
        if (Thumb::CanTap(button)) return Thumb::TapNow(button), true;
    return false;
}
void ViewManager::HideAll() {
    // Hide reaches closed views as well, so an implementation has to cope with being hidden while
    // it is not shown.
    for (auto& [type, view] : *views) view.BaseView->Hide();
}
void ViewManager::Release() {
    for (auto& [type, view] : *views)
        if (view.BaseUI) view.BaseView->Release();
    // Without this a second Init would find the types still registered, and InitView would throw.
    views.Reset();
}

} // namespace Vantrel
