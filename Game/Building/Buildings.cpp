/*
 * Gives each kind of building its own behaviour when it is installed, changes level, is approached
 * or left by the hero, or has its upgrade button pressed. Levels, costs and effects come from the
 * table of that kind through BuildingLevels. Houses with their own window swap it with the lobby
 * menu as the hero comes and goes, using the shared OpenWindow and CloseWindow. Ladders and
 * portals open ways instead. Installing also happens when a saved building is loaded, so these
 * steps must bear being repeated in each session.
 */
#include "Game/Building/Buildings.h"
#include "Engine/Core/Log.h"
#include "Engine/Rendering/Land.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Ability/AbilityPopupView.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingLevels.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Costume/CostumeManagementView.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Gacha/SmithyUpgradePopup.h"
#include "Game/Gacha/WeaponGachaView.h"
#include "Game/Navigator/NavigatorManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Types/Hero.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UserCurrency/SmithyLevel.h"

namespace Vantrel {

COMPONENT(BonFire)
COMPONENT(Smithy)
COMPONENT(CostumeStore)
COMPONENT(BuildingSpecialUpgrade)
COMPONENT(Ladder)
COMPONENT(Portal)

// ---- The bonfire

int32_t BonFire::MaxLevel() const { return BuildingLevels<BuildingBonFireData>::Count(); }
void BonFire::PutHomeChest(const SceneObject* place) {
    _chestBoxAnim->GetObject()->SetPosition(place->Position());
    _chestBoxAnim->GetObject()->SetRotation(place->Rotation());
}
// Off until the bonfire is installed, which switches it on again.
void BonFire::OnInit() { _homePlace->GetObject()->SetActive(false); }
void BonFire::OnInstalled(bool) {
    _homePlace->GetObject()->SetActive(true);
    _homePlace->Init([this] { _chestBoxAnim->Play("Box_Open"); }, [this] { _chestBoxAnim->Play("Box_Close"); });
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenAbility, true);
    // Set once; on later loads the flag is there already.
    if (!OnBoardingManager::IsBoneFireUnlocked()) OnBoardingManager::SetIsBoneFireUnlocked(true);
    _homePlace->SetRange(C_HOMEPLACE_RANGE_AFTER_PURCHASE);
    NavigatorManager::Play(ENavigator::Home, Player::Instance()->GetObject(), GetObject());
    // Asked for last, so that the save takes in the opened contents and the unlock flag together.
    OnBoardingManager::ReserveSave();
}
void BonFire::OnUpgradeLevel(int32_t level) {
    auto* row = DataBase::Get<BuildingBonFireData>(level);
    // Without a row for the level nothing happens: the model, the world's bonfire level, the stats
    // and the count all stay.
    if (!row) return;
    GenerateBuildingModel(row->PrefabName, level);
    // Goes before the recalculation, so that the hero's stats can be worked out with the new level
    // in place.
    WorldManager::Instance().SetBonfireLevel(level);
    Player::Instance()->RecalculateOriginStat();
    CountLevel();
}
BuildingBase::Costs BonFire::GetUpgradeCostInfos(int32_t curLevel) const { return BuildingLevels<BuildingBonFireData>::Costs(curLevel); }
// Those that it lets grow, each to a level that depends on its own
static constexpr std::pair<const char*, int32_t (*)(int32_t)> GrowingHouses[] = {
    {BuildingData::Lumbermill, &BuildingLevels<BuildingLumberMillData>::Limit},
    {BuildingData::Quarry, &BuildingLevels<BuildingStoneHouseData>::Limit}};
BuildingBase::Infos BonFire::GetUpgradeInfos(int32_t curLevel) const {
    using Levels = BuildingLevels<BuildingBonFireData>;
    // The member pointer picks the column, so attack and health share one way of building the
    // text. A rate of 0.15 reads 15%, and the next level's rate is added if its text differs.
    auto line = [&](const char* icon, const char* name, float BuildingBonFireData::*rate) {
        return Levels::Line(Levels::Icon(icon), name, curLevel, "<size=22> </size>><size=26> </size>",
                            [rate](const BuildingBonFireData& row) { return Format("{0:0%}", row.*rate); });
    };
    // At the top level Next returns the same level, so this is then the current row.
    auto* row = DataBase::Get<BuildingBonFireData>(Levels::Next(curLevel));
    if (row && row->IncreaseRateAttack == 0 && row->IncreaseRateHp == 0) { // then it only lets others grow
        Infos::value_type infos;
        // Lists a house only if the next fire raises its limit. If a house's three levels need
        // fire 1, 1 and 2, its limit is 2 at fire 1 and 3 at fire 2, so the card reads Lv2 > Lv3.
        // At the top of the bonfire there is no next limit to compare, and each house is listed
        // with the one it has.
        for (auto [key, limit] : GrowingHouses)
            if (curLevel == Levels::Next(curLevel) || limit(curLevel) != limit(row->id))
                infos.push_back(Levels::Line(Resources::Load<Sprite>(std::string("Building/Icons/Icon_") + key),
                                             DataBase::Get<BuildingData>(key)->Name + " up to", curLevel, " > ",
                                             [limit](const BuildingBonFireData& level) { return Format("Lv{0}", limit(level.id)); }));
        return infos;
    }
    return Infos({line("Icon_Attack", "Strength", &BuildingBonFireData::IncreaseRateAttack),
                  line("Icon_Health", "Health", &BuildingBonFireData::IncreaseRateHp)});
}
void BonFire::OnClickUpgradeButton() {
    ShowUpgradeView();
    // The healing belongs to the click itself, whether or not an upgrade is bought in the window.
    Player::Instance()->HealFullHp();
}

// ---- Houses with a window of their own: it is open while the hero stands before them.

static LobbySideMenuButtons* Menu() { return ViewManager::GetView<LobbySideMenuButtons>(); }
// False as well when there is no menu. Opening a window hides the menu, which is the one playing
// the effect, so callers wait for it to end.
static bool IsDrawing() { return Menu() && Menu()->IsPlayingGachaFx(); } // the smith shows what he made
template<class View> static void OpenWindow(const Args& datas) {
    ViewManager::HideView<LobbySideMenuButtons>();
    // The callback brings the menu back when the window is closed from inside, without the hero
    // walking away.
    ViewManager::ShowView<View>([] { ViewManager::ShowView<LobbySideMenuButtons>(); }, datas);
}
// For the hero walking away: the menu returns and the window goes, with no button pressed.
template<class View> static void CloseWindow() {
    ViewManager::ShowView<LobbySideMenuButtons>();
    ViewManager::HideView<View>();
}

int32_t Smithy::MaxLevel() const { return BuildingLevels<BuildingSmithyData>::Count(); }
void Smithy::OnInstalled(bool) {
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenWeaponInventory, true);
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenBuildingSmithy, true);
}
void Smithy::OnUpgradeLevel(int32_t level) {
    Log::Info("[building]{0} level({1})", "Smithy", level);
    // A missing row leaves the model as it is, but the level is still counted, unlike at the
    // bonfire.
    if (auto* row = DataBase::Get<BuildingSmithyData>(level)) GenerateBuildingModel(row->PrefabName, level);
    CountLevel();
}
// Both must agree; the general check is not made while smithy upgrades are disabled.
bool Smithy::CanUpgrade() const { return SmithyLevel::IsEnableSmithyUpgrade() && BuildingBase::CanUpgrade(); }
BuildingBase::Costs Smithy::GetUpgradeCostInfos(int32_t curLevel) const {
    // Level 0 is priced like level 1, since the costs are read from the row of the current level.
    return BuildingLevels<BuildingSmithyData>::Costs(std::max(1, curLevel));
}
BuildingBase::Infos Smithy::GetUpgradeInfos(int32_t curLevel) const {
    // No value rather than an empty list, so the upgrade window is told that there is nothing to
    // show.
    if (curLevel >= MaxLevel()) return {};
    return Infos({{Resources::Load<Sprite>("Quest/Icon/Building_LevelUp_Smithy"), "+1"}});
}
void Smithy::OnEnterBuildingRange() {
    // Checked before the camera moves, so an ignored visit does not zoom in.
    if (IsDrawing()) return;
    CameraManager::Instance()->ZoomInBuilding();
    OpenWindow<WeaponGachaView>({Id()});
}
void Smithy::OnExitBuildingRange() {
    CameraManager::Instance()->ZoomOutBuilding();
    CloseWindow<WeaponGachaView>();
}
void Smithy::OnClickUpgradeButton() {
    CameraManager::Instance()->ZoomInBuilding();
    // Runs when the popup closes: it zooms back out and refreshes the smithy entry in the menu.
    // The menu is looked up at that moment, because it may be absent by then.
    auto close = [] {
        CameraManager::Instance()->ZoomOutBuilding();
        if (Menu()) Menu()->UpdateVisibleSmithy(OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenGachaUpgradeSmithy));
    };
    ViewManager::ShowView<SmithyUpgradePopup>(close, {Id()});
}

void CostumeStore::OnInstalled(bool) { OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenCostume, true); }
void CostumeStore::OnEnterBuildingRange() {
    CameraManager::Instance()->ZoomInBuilding();
    OpenWindow<CostumeManagementView>({Id()});
}
void CostumeStore::OnExitBuildingRange() {
    CameraManager::Instance()->ZoomOutBuilding();
    CloseWindow<CostumeManagementView>();
}

void BuildingSpecialUpgrade::OnEnterBuildingRange() {
    // Until this content is opened, or while a draw is being shown, the visit neither opens the
    // window nor counts as an entry.
    if (!OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenBuildingSpecialUpgrade) || IsDrawing()) return;
    constexpr int32_t Special = 1; // the tab
    OpenWindow<AbilityPopupView>({Special});
    GlobalEventManager::AddEventCount(E_GlobalEventType::SpecialUpgrade_Enter, 1, 0);
}
void BuildingSpecialUpgrade::OnExitBuildingRange() {
    CloseWindow<AbilityPopupView>();
    GlobalEventManager::AddEventCount(E_GlobalEventType::SpecialUpgrade_Exit, 1, 0);
}

// ---- Ways

void Ladder::SetUp(const Vector3& foot, const Vector3& top) {
    // The direction from foot to top along the ground, with length 1, so the distances below are
    // in world units.
    Vector3 ahead = (top - foot).Flat().Normalized();
    Core()->ModelFullBuilt->SetForward(ahead);
    // With a barrier the model is left where it stands and just turned. The barrier goes on the
    // ground halfway between the ends: x of 2 and 6 gives 4. The climbing zones are not placed in
    // this case.
    if (_barrier) return _barrier->SetPosition({(foot.x + top.x) / 2, 0, (foot.z + top.z) / 2});
    // Slightly in from the foot, towards the top.
    Core()->ModelFullBuilt->SetPosition(foot + ahead * 0.55f);
    if (!_up || !_down) return;                         // their template is missing
    _up->GetObject()->SetPosition(foot + ahead * 0.9f); // beside the places where one lands
    _up->SetEndPoint(top);
    // With the foot at 0 and the top at 4 along the way, the upward zone sits at 0.9 and leads to
    // 4, while the downward one sits at 2.9 and leads to 0. Each landing point is thus about one
    // unit from the other zone's centre, which keeps the hero from being sent straight back.
    _down->GetObject()->SetPosition(top - ahead * 1.1f);
    _down->SetEndPoint(foot);
}
void Ladder::OnInit() { Core()->Obstacle = nullptr; } // one walks where it stands
void Ladder::OnInstalled(bool isNewBuilding) {
    if (_up) _up->GetObject()->SetActive(true);
    if (_down) _down->GetObject()->SetActive(true);
    // The pad is a sibling found by a name made from the ladder's own, and a ladder without one
    // skips this part. Renaming either object breaks the link.
    if (SceneObject* pad = GetObject()->Parent()->Find(PadOf(Name()))) {
        // A new ladder plays its opening, while a loaded one goes straight to the opened pose.
        pad->GetComponent<Animator>()->SetBool(isNewBuilding ? "Opening" : "Opened", true);
        pad->GetComponent<ShortCutObject>()->Zone()->SetActive(true);
    }
    if (!_barrier) return;
    _barrier->SetActive(false);
    // The land knows the way by this object's name. The call needs a LandRenderer above the
    // ladder, as the result is used unchecked.
    GetObject()->GetComponentInParent<LandRenderer>()->GetLand()->OpenWay(Name());
}

void Portal::OnInstalled(bool /*isNewBuilding*/) {
    ParticleSystem::AddTo(GetObject(), "Fx_Portal_Idle");
    // The effect above is added at each installation, but the rest happens once: the saved flag
    // ends the method here on later loads.
    if (OnBoardingManager::IsOnboardingFlagExists(E_OnboardingFlag::Feature_HomePortal)) return;
    OnBoardingManager::SetOnboardingFlag(E_OnboardingFlag::Feature_HomePortal, true);
    OnBoardingManager::ReserveSave();
    // Shows the button at once, in the session in which the portal was first built.
    if (Menu()) Menu()->SetVisibleReturnHomeBtn(true);
}

} // namespace Vantrel
