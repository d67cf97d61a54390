#pragma once
#include "BuildingInteractionForm_Base.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Navigation/NavMesh.h"
#include "Game/DivadaVadad/HomePlace.h"
#include "Game/DivadaVadad/PurchasePlace.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Types/BuildingTypes.h"
#include "Game/Types/CurrencyInfo.h"
#include <optional>

namespace Vantrel {

class BuildingController;

// What the next level of a building brings, as one line.
struct BuildingUpgradeInfo {
    Ref<Sprite> Icon;
    std::string Label, Name; // the second tells what is counted
};

class BuildingBase;

// The button that stands over a building while the hero is near.
class BuildingInteractionForm : public BuildingInteractionForm_Base {
public:
    void Init(BuildingBase* building);
    void Show();
    void Hide();
    void ShowOnboarding();            // the tutorial's arrow, which others borrow meanwhile
    void ShowPayable(bool isPayable); // grey until then
    void DeactivateObject();
    void OnButtonEvent(Button* button) override;

private:
    Ref<Image> _ground;
    FIELDS(BuildingInteractionForm, BuildingInteractionForm_Base, _ground)
    Ref<BuildingBase> _building;
};

// What every building consists of.
class BuildingCore : public BehaviourBase {
public:
    Ref<SceneObject> ModelZeroBuilt, ModelPurchaseBuilt; // until it is built; while it can be bought
    Ref<SceneObject> ModelFullBuilt;
    Ref<SceneObject> BuildEffect; // where it plays
    Ref<SceneObject> Obstacle;    // nobody walks through a house
    Ref<class PurchasePlace> PurchasePlace;
    Ref<Text> UseText;                              // over its price
    Ref<BuildingPlace> UpgradeRange, BuildingRange; // where it is improved, where it is used
    Ref<SceneObject> FixedArrow;
    Ref<OnboardingArrow> TrackingArrow;
    Ref<BuildingInteractionForm> UpgradePanel;
    FIELDS(BuildingCore, void, ModelZeroBuilt, ModelPurchaseBuilt, ModelFullBuilt, BuildEffect, Obstacle, PurchasePlace, UseText,
           UpgradeRange, BuildingRange, FixedArrow, TrackingArrow, UpgradePanel)
};

// A building as it stands in the world. Each kind says what its levels bring and what happens when the hero comes to use it; how it is
// offered, bought and saved is its controller's.
class BuildingBase : public BehaviourBase {
public:
    using Infos = std::optional<std::vector<BuildingUpgradeInfo>>;
    using Costs = std::optional<std::vector<CurrencyInfo>>;

    void SetId(int32_t id) { _id = id; }
    int32_t Id() const { return _id; }
    BuildingCore* Core() const { return _buildingCore.Get(); }
    BuildingController* Controller() const { return _controller; }
    E_TutoProgress UnlockTutoProgress() const { return _unlockingTutoProgress; }
    E_TutoProgress UpgradeTutoProgress() const { return _upgradeTutoProgress; }
    bool IsUpgradeStep() const; // the tutorial is there
    bool IsShowInteractionPlace() const { return _showInteractionPlace; }
    BuildingStateType InitialState() const { return _initialState; }
    BuildingStateType BuildingState() const;
    int32_t CurLevel() const; // at least 1

    void Init(BuildingController* controller);
    void Release() { OnRelease(); }
    void InitInstalled(bool isNewBuilding);
    void ReleaseInstalled();
    void ShowState(BuildingStateType state); // its models and places
    void ShowInstallEffect();
    void GenerateBuildingModel(const std::string& modelName, int32_t level = 1);
    void ShowUpgradePanel();
    void HideUpgradePanel();
    void ShowFocusingArrow();
    void HideFocusingArrow();

    // What a kind supplies
    virtual int32_t MaxLevel() const = 0;
    virtual void OnInit() {} // before its state is known
    virtual void OnRelease() {}
    virtual void OnUpgradeLevel(int32_t /*level*/) {}                 // also when it enters the world built
    virtual int32_t GetLimitMaxLevel() const { return MaxLevel(); }   // that can be reached now
    virtual int32_t NeededFire(int32_t /*level*/) const { return 1; } // the bonfire's level for that
    virtual bool CanUpgrade() const;                                  // now, and he can pay
    virtual Infos GetUpgradeInfos(int32_t /*curLevel*/) const { return {}; }
    virtual Costs GetUpgradeCostInfos(int32_t /*curLevel*/) const { return {}; } // to the next level
    virtual void OnInstalled(bool /*isNewBuilding*/) {}
    virtual void EnterBuildingRange();
    virtual void OnEnterBuildingRange() {}
    virtual void ExitBuildingRange();
    virtual void OnExitBuildingRange() {}
    virtual void OnClickUpgradeButton() {}

protected:
    void ShowUpgradeView(); // with the camera near
    void CountLevel() const;

private:
    void EnterUpgradeRange();
    void ExitUpgradeRange();
    Routine Co_Receive();
    void ShowNear(bool isNear);
    void OnChangeCostume(int32_t, int32_t);
    void ShowWhetherUpgradeIsPayable();

    int32_t _id = 1;
    Ref<BuildingCore> _buildingCore;
    E_TutoProgress _unlockingTutoProgress{}, _upgradeTutoProgress{}; // it is offered; its upgrade is asked for
    bool _showInteractionPlace = true;
    Vector3 _effectOffset;
    float _effectScale = 1;
    BuildingStateType _initialState = BuildingStateType::NotVisible;
    FIELDS(BuildingBase, void, _id, _buildingCore, _unlockingTutoProgress, _upgradeTutoProgress, _showInteractionPlace, _effectOffset,
           _effectScale, _initialState)
    BuildingController* _controller = nullptr;
    bool _isHeroNear = false; // he may walk away while the window is open
    RoutineHandle _coReceive;
};

} // namespace Vantrel
