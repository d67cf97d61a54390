#pragma once
#include "Game/Building/BuildingBase.h"
#include "Game/DivadaVadad/ShortCutObject.h"

namespace Vantrel {

// The fire at home. Where it burns the hero is reborn, and its level lets storehouses grow.
class BonFire : public BuildingBase {
public:
    static constexpr float C_HOMEPLACE_RANGE_AFTER_PURCHASE = 4;

    int32_t MaxLevel() const override;
    void OnInit() override;
    void OnInstalled(bool isNewBuilding) override;
    void OnRelease() override { _homePlace->Release(); }
    void OnUpgradeLevel(int32_t level) override;
    Infos GetUpgradeInfos(int32_t curLevel) const override;
    Costs GetUpgradeCostInfos(int32_t curLevel) const override;
    void OnClickUpgradeButton() override;
    void PutHomeChest(const SceneObject* place);

private:
    Ref<HomePlace> _homePlace;
    Ref<Animator> _chestBoxAnim;
    FIELDS(BonFire, BuildingBase, _homePlace, _chestBoxAnim)
};

// Where weapons are drawn.
class Smithy : public BuildingBase {
public:
    bool CanUpgrade() const override;
    int32_t MaxLevel() const override;
    void OnInstalled(bool isNewBuilding) override;
    void OnUpgradeLevel(int32_t level) override;
    Infos GetUpgradeInfos(int32_t curLevel) const override;
    Costs GetUpgradeCostInfos(int32_t curLevel) const override;
    void OnEnterBuildingRange() override;
    void OnExitBuildingRange() override;
    void OnClickUpgradeButton() override;
};

class CostumeStore : public BuildingBase {
public:
    int32_t MaxLevel() const override { return 1; }
    void OnInstalled(bool isNewBuilding) override;
    void OnEnterBuildingRange() override;
    void OnExitBuildingRange() override;
};

class BuildingSpecialUpgrade : public BuildingBase {
public:
    int32_t MaxLevel() const override { return 1; }
    void OnEnterBuildingRange() override;
    void OnExitBuildingRange() override;
};

// A way up that closes half of a land until it is built: a ladder that one climbs, or a stair whose way is in the land.
class Ladder : public BuildingBase {
public:
    void SetUp(const Vector3& foot, const Vector3& top);
    static std::string PadOf(const std::string& ladder) { return "Pad_" + ladder; } // the name of one that unfolds when it is built
    int32_t MaxLevel() const override { return 1; }
    void OnInit() override;
    void OnInstalled(bool isNewBuilding) override;

private:
    Ref<ShortCutObject> _up, _down;
    Ref<SceneObject> _barrier; // of a stair, until it is built
    FIELDS(Ladder, BuildingBase, _up, _down, _barrier)
};

// The door through which the hero comes home from anywhere.
class Portal : public BuildingBase {
public:
    int32_t MaxLevel() const override { return 1; }
    void OnInstalled(bool isNewBuilding) override;
};

} // namespace Vantrel
