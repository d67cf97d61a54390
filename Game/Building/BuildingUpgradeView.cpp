/*
 * Shows a window for raising a building's level and carries out the upgrade. The helper looks up
 * the building by id, gathers its levels, effects and costs, and decides whether an upgrade is
 * possible; the window turns those answers into texts and cards. Show must succeed in TryShow
 * before anything is drawn, and one frame later the toast and arrow positions are taken from the
 * widgets. A press on the upgrade button goes through the same check that chose the button's look,
 * then pays, raises the level and redraws the window.
 */
#include "Game/Building/BuildingUpgradeView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Building/BuildingController.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/OnBoarding/OnBoardingUIArrow.h"
#include "Game/Statics/BuildingData.h"
#include "Game/UI/CardList.h"
#include "Game/UI/InfoToastView.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

COMPONENT(BuildingUpgradeView)

// ---- The deed

bool BuildingUpgradeViewHelper::TryShow(const Args& datas) {
    if (datas.size() != 1) {
        Log::Error(Format("[{0}]Show 인자 전달 실패 length({1})", "BuildingUpgradeView", datas.size()));
        return false;
    }
    // A value that is no number becomes -1. If the id finds no controller the method still returns
    // true, and the getters fall back to level 0 and a maximum of 999.
    int32_t id = datas[0].As<int32_t>(-1);
    _buildingController = WorldManager::Instance().GetBuildingController(id);
    _buildingBase = _buildingController ? _buildingController->BuildingObject() : nullptr;
    _buildingData = BuildingData::Get(id);
    return true;
}

std::string BuildingUpgradeViewHelper::GetName() const { return _buildingData ? _buildingData->Name : "None Data"; }
int32_t BuildingUpgradeViewHelper::GetCurLevel() const { return _buildingController ? _buildingController->CurLevel() : 0; }
int32_t BuildingUpgradeViewHelper::GetMaxLevel() const { return _buildingController ? _buildingController->MaxLevel() : 999; }
bool BuildingUpgradeViewHelper::IsMaxLevel() const { return _buildingController && GetCurLevel() >= GetMaxLevel(); }
bool BuildingUpgradeViewHelper::IsUnderTechLevelLimit() const {
    // The limit is the highest level allowed now, so the comparison is strict: level 4 with a
    // limit of 5 may rise, level 5 may not.
    return _buildingController && GetCurLevel() < _buildingController->GetLimitLevel();
}
int32_t BuildingUpgradeViewHelper::BonfireLevel() { return WorldManager::Instance().BonfireLevel(); }
// Asks for the level after the current one: at level 3 this is the fire that level 4 needs.
int32_t BuildingUpgradeViewHelper::NeededFire() const { return _buildingBase ? _buildingBase->NeededFire(GetCurLevel() + 1) : 0; }

bool BuildingUpgradeViewHelper::TryGetBuildingUpgradeInfos(std::vector<BuildingUpgradeInfo>& infos) const {
    auto found = _buildingBase ? _buildingBase->GetUpgradeInfos(GetCurLevel()) : std::nullopt;
    // The caller's list is always replaced, with an empty one if the building has nothing to tell.
    // The result separates that case from a list that is present but empty.
    infos = found.value_or(std::vector<BuildingUpgradeInfo>());
    return found.has_value();
}
bool BuildingUpgradeViewHelper::TryGetCurrencyInfos(std::vector<CurrencyInfo>& infos) const {
    // At the top level the building is not asked at all, so there are no costs to show or pay.
    auto found = _buildingBase && !IsMaxLevel() ? _buildingBase->GetUpgradeCostInfos(GetCurLevel()) : std::nullopt;
    infos = found.value_or(std::vector<CurrencyInfo>());
    return found.has_value();
}
int64_t BuildingUpgradeViewHelper::GetCurrencyAmount(E_StackableItemType type) { return Purse::GetStackableItemAmount(type); }
Sprite* BuildingUpgradeViewHelper::GetStackableIcon(E_StackableItemType type) {
    return CacheResourceManager::Instance().GetCurrencyIcon(type);
}

// The first reason that applies is the one shown, so the order matters. At level 10 of 10 with a
// limit of 10 the bonfire test would fail too, but the top level is reported first. CanUpgrade
// rests on this same method, which keeps the button and the upgrade itself in agreement.
std::string BuildingUpgradeViewHelper::WhyNot() const {
    std::vector<CurrencyInfo> costs;
    if (GetCurLevel() >= GetMaxLevel()) return "Reached Max Level!";
    if (!IsUnderTechLevelLimit()) return "Need higher Bonfire level!";
    if (!TryGetCurrencyInfos(costs)) return "Didn't have Currency Type!";
    return CurrencyHelper::CanPay(costs) ? "" : "Need More Materials!";
}
bool BuildingUpgradeViewHelper::TryUpgradeBuilding() {
    // Leaves before anything is paid or changed. Getting past this line also proves that there is
    // a controller, as the limit test fails without one.
    if (std::string why = WhyNot(); !why.empty()) return InfoToastView::Refuse(why, _infoToastPosition), false;
    std::vector<CurrencyInfo> costs;
    // Costs depend on the current level, so they are fetched and paid before the level goes up.
    TryGetCurrencyInfos(costs);
    CurrencyHelper::Pay(costs);
    SoundManager::PlaySfx("Success", 0.5f);
    // Stored first, because OnUpgradeLevel reads the level back from the record to choose what the
    // building shows.
    _buildingController->SetBuildingLevel(GetCurLevel() + 1);
    _buildingController->OnUpgradeLevel(true);
    return true;
}

// ---- The tutorial

void BuildingUpgradeViewHelper::Hide() {
    // Takes the arrow away just when this building is at its upgrade step, so an arrow that
    // belongs to another step stays.
    if (_buildingBase && _buildingBase->IsUpgradeStep()) OnBoardingManager::HideUIArrow();
}
void BuildingUpgradeViewHelper::ShowLobbyButtonViewOnboarding() {
    if (auto* menu = ViewManager::GetView<LobbySideMenuButtons>()) menu->ShowOnboarding();
}
void BuildingUpgradeViewHelper::SetOnboardingUIArrow(const Vector3& position) {
    // The old arrow goes in any case; a new one follows only at this building's upgrade step.
    OnBoardingManager::HideUIArrow();
    if (_buildingBase && _buildingBase->IsUpgradeStep()) OnBoardingManager::SetUIArrow(_buildingBase->UpgradeTutoProgress(), position);
}

// ---- The window

void BuildingUpgradeView::Init() {
    // Both panels are patterns for the cards that ShowCards makes, so they stay hidden themselves.
    _upgradePanel->GetObject()->SetActive(false);
    _costPanel->GetObject()->SetActive(false);
    GetObject()->SetActive(false);
}
void BuildingUpgradeView::Show(std::function<void()> onClose, const Args& datas) {
    // When refused, the window is left as it was and onClose is neither stored nor called.
    if (!_controller.TryShow(datas)) return;
    _onClose = std::move(onClose);
    GetObject()->SetActive(true);
    RefreshView();
    StartRoutine(Co_PlaceArrow());
    SoundManager::PlaySfx("UI_Open");
}
Routine BuildingUpgradeView::Co_PlaceArrow() {
    // Positions are read one frame after the window was switched on and filled, not within Show.
    co_await NextFrame();
    _controller.SetInfoToastPosition(GO_CannotUpgrade->Position());
    _controller.SetOnboardingUIArrow(BTN_Upgrade->GetObject()->Position());
}
void BuildingUpgradeView::Hide() {
    _controller.Hide();
    GetObject()->SetActive(false);
    BuildingUpgradeViewHelper::ShowLobbyButtonViewOnboarding();
    // Called last, when the window is already off and the lobby has been told, so a listener can
    // open another view.
    _onClose();
}

void BuildingUpgradeView::RefreshView() {
    TMP_BuildingName->SetText(_controller.GetName());
    TMP_TitleLevel->SetText(Format("Lv{0}", _controller.GetCurLevel()));
    TMP_InfoLevel->SetText(Format("Level {0}/{1}", _controller.GetCurLevel(), _controller.GetMaxLevel()));

    std::vector<BuildingUpgradeInfo> infos;
    _controller.TryGetBuildingUpgradeInfos(infos);
    ShowCards(_upgradePanels, infos, _upgradePanel.Get(), [](InfoPanel& panel, const BuildingUpgradeInfo& info) {
        // A name goes on a small line of its own above the label. Without one the label stands
        // alone, with no empty line over it.
        panel.SetInfo(info.Icon.Get(), (info.Name.empty() ? "" : Format("<size=24>{0}</size>\n", info.Name)) + info.Label);
    });
    ShowPrices();

    // The top level wins over the lock: at level 10 of 10 with a limit of 10 the window shows the
    // maximum and no bonfire demand.
    bool isMax = _controller.IsMaxLevel(), isLocked = !isMax && !_controller.IsUnderTechLevelLimit();
    GO_IsMax->SetActive(isMax);
    GO_IsNotMax->SetActive(!isMax);
    GO_FrameBonfireLock->SetActive(isLocked);
    if (isLocked) TMP_Bonfire->SetText(Format("BONFIRE LV{0}", _controller.NeededFire()));
}
// Overrides a method of WithPrices and redraws just what depends on the purse, so it can run
// without the rest of the window.
void BuildingUpgradeView::ShowPrices() {
    std::vector<CurrencyInfo> costs;
    _controller.TryGetCurrencyInfos(costs);
    ShowCards(_costPanels, costs, _costPanel.Get(), [](InfoPanel& panel, const CurrencyInfo& cost) {
        int64_t owned = BuildingUpgradeViewHelper::GetCurrencyAmount(cost.CostType);
        // Red when the player has less than the price: 50 of 80 is red, 80 of 80 white. The first
        // six hex digits are the colour without its alpha.
        std::string colour = owned < cost.Amount ? SO_ConfigData::Instance()->Color_RedError.ToHex().substr(0, 6) : "FFFFFF";
        panel.SetInfo(
            BuildingUpgradeViewHelper::GetStackableIcon(cost.CostType),
            Format("<color=#{0}>{1}/{2}</color>", colour, Exrensions::To1000KFormat(owned), Exrensions::To1000KFormat(cost.Amount)));
    });
    // Covers every reason in WhyNot, not just the money, so a building held back by the bonfire
    // shows the refusing look even when it is affordable.
    bool canUpgrade = _controller.CanUpgrade();
    GO_CanUpgrade->SetActive(canUpgrade);
    GO_CannotUpgrade->SetActive(!canUpgrade);
}

void BuildingUpgradeView::OnButtonEvent(Button* button) {
    BuildingUpgradeView_Base::OnButtonEvent(button);
    if (BTN_Close == button) {
        Hide();
        SoundManager::PlaySfx("UI_Close");
    }
    // Redraws after a successful upgrade only; a refusal has shown its toast and changed nothing
    // in the window.
    if (BTN_Upgrade == button && _controller.TryUpgradeBuilding()) RefreshView();
}

} // namespace Vantrel
