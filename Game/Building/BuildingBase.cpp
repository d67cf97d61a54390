/*
 * Shows a building in the world and reacts to the hero walking into its places. Init puts it into
 * the hidden state, ShowState switches models and places to match a state, and InitInstalled wires
 * up the two ranges once it is built. The upgrade range brings up the button, which listens to the
 * purse while shown; the building range waits for open screens to close and then hands over to the
 * kind of building. Level and state are read from the controller, and handlers added on showing
 * are removed on hiding.
 */
#include "Game/Building/BuildingBase.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/Building/BuildingUpgradeView.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/FXPool.h"
#include "Game/Common/ViewManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

COMPONENT(BuildingInteractionForm)
COMPONENT(BuildingCore)

// ---- The button over it

void BuildingInteractionForm::Init(BuildingBase* building) {
    _building = building;
    DeactivateObject();
}
void BuildingInteractionForm::DeactivateObject() { BTN_Interaction->GetObject()->SetActive(false); }
void BuildingInteractionForm::Show() {
    BTN_Interaction->GetObject()->SetActive(true);
    ShowOnboarding();
}
void BuildingInteractionForm::ShowOnboarding() {
    SceneObject* button = BTN_Interaction->GetObject();
    // The arrow appears only while the button is visible and the tutorial stands at this
    // building's upgrade.
    if (_building && button->IsActive() && _building->IsUpgradeStep())
        OnBoardingManager::SetUIArrow(_building->UpgradeTutoProgress(), button);
}
void BuildingInteractionForm::Hide() {
    DeactivateObject();
    // Without this test, hiding any building's button would also take away an arrow that points
    // elsewhere.
    if (_building->IsUpgradeStep()) OnBoardingManager::HideUIArrow();
}
void BuildingInteractionForm::ShowPayable(bool isPayable) {
    _ground->SetSprite(Resources::Load<Sprite>(isPayable ? "UI/btn_ember" : "UI/btn_slate"));
}
void BuildingInteractionForm::OnButtonEvent(Button* button) {
    BuildingInteractionForm_Base::OnButtonEvent(button);
    if (_building && BTN_Interaction == button) _building->OnClickUpgradeButton();
}

// ---- How it looks

BuildingStateType BuildingBase::BuildingState() const { return _controller ? _controller->BuildingState() : BuildingStateType::NotVisible; }
bool BuildingBase::IsUpgradeStep() const {
    // None means that no step belongs to this building; without the first test it would match a
    // tutorial whose progress is None as well.
    return _upgradeTutoProgress != E_TutoProgress::None && _upgradeTutoProgress == OnBoardingManager::TutoProgress();
}
int32_t BuildingBase::CurLevel() const { return std::max(1, _controller ? _controller->CurLevel() : 0); }

void BuildingBase::Init(BuildingController* controller) {
    _controller = controller;
    // Everything starts hidden, and OnInit comes last so that a kind can change what was set up
    // here.
    ShowState(BuildingStateType::NotVisible);
    _buildingCore->BuildEffect->SetActive(false);
    _buildingCore->UpgradePanel->DeactivateObject();
    _buildingCore->UseText->GetObject()->SetActive(true);
    _buildingCore->UseText->SetText(BuildingData::Get(_id)->Use);
    HideFocusingArrow();
    OnInit();
}
void BuildingBase::ShowState(BuildingStateType state) {
    bool isBuilt = state == BuildingStateType::Installed, isOffered = state == BuildingStateType::Purchasable;
    // The unbuilt model stays on while the building is offered, together with the purchase model;
    // only an installed one replaces it. The upgrade place needs more than one level to appear.
    _buildingCore->ModelZeroBuilt->SetActive(!isBuilt);
    _buildingCore->ModelPurchaseBuilt->SetActive(isOffered);
    _buildingCore->ModelFullBuilt->SetActive(isBuilt);
    if (_buildingCore->Obstacle) _buildingCore->Obstacle->SetActive(isBuilt);
    _buildingCore->PurchasePlace->GetObject()->SetActive(isOffered);
    _buildingCore->UpgradeRange->GetObject()->SetActive(isBuilt && MaxLevel() > 1);
    _buildingCore->BuildingRange->GetObject()->SetActive(isBuilt && _showInteractionPlace);
}
// An unknown model leaves the present look and size untouched. Levels 2, 3 and 4 get the scales 1,
// 1.07 and 1.14, and level 5 starts again at 1; level 1 is set apart because the remainder would
// be negative there.
void BuildingBase::GenerateBuildingModel(const std::string& modelName, int32_t level) {
    if (!Model::Has(modelName))
        return Log::Error("[BuildingBase.GenerateBuildingModel] 빌딩 외형 프리펩이 없습니다! path=Building/" + modelName);
    Log::Info("[building]path(Building/" + modelName + ")");
    _buildingCore->ModelFullBuilt->GetComponent<ModelRenderer>()->SetModel(modelName);
    // Three levels share a look, and each of them is larger than the one before.
    _buildingCore->ModelFullBuilt->SetLocalScale(Vector3::One * (level < 2 ? 1 : 1 + .07f * float((level - 2) % 3)));
}
void BuildingBase::ShowInstallEffect() {
    // The pool may give nothing; the building's own effect and animation play all the same.
    if (FXBase* effect = FXPool::Get(FXType::Built_Building)) {
        effect->SetPosition(_buildingCore->BuildEffect->Position() + _effectOffset);
        effect->SetLocalScale(Vector3::One * _effectScale);
        effect->Play();
    }
    _buildingCore->BuildEffect->SetActive(true);
    auto* animator = _buildingCore->ModelFullBuilt->GetComponent<Animator>();
    if (animator && animator->HasState("Built")) animator->Play("Built");
}

void BuildingBase::ShowFocusingArrow() {
    if (_buildingCore->FixedArrow) _buildingCore->FixedArrow->SetActive(true);
    OnboardingArrow* arrow = _buildingCore->TrackingArrow.Get();
    if (!arrow) return;
    // The tracking arrow starts from a part of the hero's body, so it has to be attached again
    // when a costume replaces that body. Both handlers added here are taken off in
    // HideFocusingArrow.
    CostumeManager::OnChangeCostume.Add(this, &BuildingBase::OnChangeCostume);
    arrow->GetObject()->SetActive(true);
    arrow->ChangeTrackFrom(Player::Instance()->TF_Center(), OnboardingArrow::DISTANCE);
    arrow->ChangeLookTo(_buildingCore->PurchasePlace->GetObject(), 1.5f, 4.1f); // over the head of who pays there
    arrow->OnChangeNear.Add(this, &BuildingBase::ShowNear);
    arrow->Show();
}
void BuildingBase::ShowNear(bool isNear) { // the other one hovers there then
    if (_buildingCore->FixedArrow) _buildingCore->FixedArrow->SetActive(!isNear);
}
void BuildingBase::OnChangeCostume(int32_t, int32_t) { // the hero has a new body
    _buildingCore->TrackingArrow->ChangeTrackFrom(Player::Instance()->TF_Center(), OnboardingArrow::DISTANCE);
}
void BuildingBase::HideFocusingArrow() {
    if (_buildingCore->FixedArrow) _buildingCore->FixedArrow->SetActive(false);
    OnboardingArrow* arrow = _buildingCore->TrackingArrow.Get();
    if (!arrow) return;
    arrow->OnChangeNear.Remove(this, &BuildingBase::ShowNear);
    CostumeManager::OnChangeCostume.Remove(this, &BuildingBase::OnChangeCostume);
    arrow->Hide();
    arrow->GetObject()->SetActive(false);
}

// ---- Built

// Who stands on the site, or hides it, hops back to see what he has built.
static void MakeRoom(const Vector3& site, const Vector3& payPlace) {
    Player* hero = Player::Instance();
    Vector3 way = (payPlace - site).Flat();
    constexpr float beside = 0.5f;
    // With the pay place 3 from the site, a hero within 3.5 of the site is thrown to a point 4.2
    // from it, on the far side of the pay place. Heights are ignored in the test.
    if ((hero->CurPosition() - site).Flat().Length() < way.Length() + beside)
        hero->Airborne(0.45f, 1.2f, payPlace + way.Normalized() * 1.2f);
}
void BuildingBase::InitInstalled(bool isNewBuilding) {
    // The hero is sent off before the ranges start to listen.
    if (isNewBuilding) MakeRoom(GetObject()->Position(), _buildingCore->PurchasePlace->GetObject()->Position());
    _buildingCore->UpgradeRange->Init([this] { EnterUpgradeRange(); }, [this] { ExitUpgradeRange(); });
    _buildingCore->BuildingRange->Init([this] { EnterBuildingRange(); }, [this] { ExitBuildingRange(); });
    _buildingCore->UpgradePanel->Init(this);
    OnInstalled(isNewBuilding);
}
void BuildingBase::ReleaseInstalled() {
    _buildingCore->UpgradeRange->Release();
    _buildingCore->BuildingRange->Release();
}
void BuildingBase::ShowUpgradePanel() {
    // Hiding first removes the purse handler, so showing twice in a row doesn't register it twice.
    HideUpgradePanel();
    Purse::OnChangeCurrency.Add(this, &BuildingBase::ShowWhetherUpgradeIsPayable);
    ShowWhetherUpgradeIsPayable();
    _buildingCore->UpgradePanel->Show();
}
void BuildingBase::HideUpgradePanel() {
    Purse::OnChangeCurrency.Remove(this, &BuildingBase::ShowWhetherUpgradeIsPayable);
    _buildingCore->UpgradePanel->Hide();
}
bool BuildingBase::CanUpgrade() const {
    Costs costs = GetUpgradeCostInfos(CurLevel());
    // Being at the limit is already too high: with 10 levels and a present limit of 5, level 5
    // can't be upgraded. Missing costs mean no upgrade, not a free one.
    return CurLevel() < std::min(MaxLevel(), GetLimitMaxLevel()) && costs && CurrencyHelper::CanPay(*costs);
}
void BuildingBase::ShowWhetherUpgradeIsPayable() { _buildingCore->UpgradePanel->ShowPayable(CanUpgrade()); }
void BuildingBase::EnterUpgradeRange() {
    _isHeroNear = true;
    ShowUpgradePanel();
}
void BuildingBase::ExitUpgradeRange() {
    // Cleared before the window is hidden, because the callback from ShowUpgradeView reads it and
    // would otherwise bring the button back for a hero who has left.
    _isHeroNear = false;
    HideUpgradePanel();
    auto* window = ViewManager::GetView<BuildingUpgradeView>();
    if (window && window->GetObject()->IsActive()) window->Hide(); // he simply walks away
}
void BuildingBase::EnterBuildingRange() {
    // An earlier wait is dropped, so entering again doesn't open the building twice.
    _coReceive.Stop();
    _coReceive = StartRoutine(Co_Receive());
}
Routine BuildingBase::Co_Receive() {
    co_await Until([] { return !ViewManager::IsScreenOpen(); }); // no window opens above another one
    Player::Instance()->SetVisible_HUD(false);
    OnEnterBuildingRange();
}
void BuildingBase::ExitBuildingRange() {
    // If he leaves while a screen is still open, the wait ends here and OnEnterBuildingRange is
    // not called, yet OnExitBuildingRange is. Kinds have to cope with an exit that had no entry.
    _coReceive.Stop();
    Player::Instance()->SetVisible_HUD(true);
    OnExitBuildingRange();
}

void BuildingBase::ShowUpgradeView() {
    HideUpgradePanel();
    CameraManager::Instance()->ZoomInBuilding();
    ViewManager::ShowView<BuildingUpgradeView>(
        [self = Ref<BuildingBase>(this)] {
            // The camera goes back in any case, even if the building is gone by then; the Ref is
            // tested before the building itself is touched.
            CameraManager::Instance()->ZoomOutBuilding();
            if (self && self->_isHeroNear) self->ShowUpgradePanel();
        },
        {Id()});
}
void BuildingBase::CountLevel() const {
    // Reports the level reached as the count, not one more upgrade, so repeating the call at the
    // same level passes the same number.
    GlobalEventManager::SetEventCount(E_GlobalEventType::Build_SpecificBuilding_LevelUp, CurLevel(), Id());
}

} // namespace Vantrel
