#pragma once
#include "BuildingUpgradeView_Base.h"
#include "Game/Building/BuildingBase.h"
#include "Game/Common/IViewBase.h"
#include "Game/Common/InfoPanel.h"
#include "Game/UserCurrency/WithPrices.h"

namespace Quorvel::Statics {
struct BuildingData;
}
namespace Vantrel {

// What a screen needs to improve a building: what it costs, whether it can be done, and the deed itself.
class BuildingUpgradeViewHelper {
public:
    bool TryShow(const Args& datas); // one value: the building's id

    std::string GetName() const;
    int32_t GetCurLevel() const;
    int32_t GetMaxLevel() const;
    bool IsMaxLevel() const;
    bool IsUnderTechLevelLimit() const; // the bonfire allows the next level
    static int32_t BonfireLevel();
    int32_t NeededFire() const; // for the next level
    bool TryGetBuildingUpgradeInfos(std::vector<BuildingUpgradeInfo>& infos) const;
    bool TryGetCurrencyInfos(std::vector<CurrencyInfo>& infos) const;
    static int64_t GetCurrencyAmount(E_StackableItemType type);
    static Sprite* GetStackableIcon(E_StackableItemType type);

    bool CanUpgrade() const { return WhyNot().empty(); }
    std::string WhyNot() const; // empty when it can
    bool TryUpgradeBuilding();  // a refusal says why
    void Hide();
    static void ShowLobbyButtonViewOnboarding();
    void SetInfoToastPosition(const Vector3& position) { _infoToastPosition = position; }
    void SetOnboardingUIArrow(const Vector3& position);

private:
    class BuildingController* _buildingController = nullptr;
    Ref<BuildingBase> _buildingBase;
    const BuildingData* _buildingData = nullptr;
    Vector3 _infoToastPosition;
};

// The window in which a building is improved.
//   ViewManager::ShowView<BuildingUpgradeView>(onClose, {buildingId});
class BuildingUpgradeView : public WithPrices<BuildingUpgradeView_Base>, public IViewBase {
public:
    void Init() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

private:
    void RefreshView();
    void ShowPrices() override;
    Routine Co_PlaceArrow();

    Ref<InfoPanel> _upgradePanel, _costPanel; // copied for each line
    FIELDS(BuildingUpgradeView, BuildingUpgradeView_Base, _upgradePanel, _costPanel)
    std::vector<Ref<InfoPanel>> _upgradePanels, _costPanels;
    BuildingUpgradeViewHelper _controller;
    CloseListeners _onClose;
};

} // namespace Vantrel
