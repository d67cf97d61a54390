/*
 * Runs the lobby's side menu: five doors to other screens, and buttons for the minimap, options,
 * ad removal, smithy upgrade, chest and portal. Init wires the buttons and subscribes to the
 * game's events, and Release takes the subscriptions back; in between, Show and Hide switch the
 * menu on and off. Events about currency, weapons, the shop and progress repaint locks and badges,
 * while Show repaints them from the current state. A tap arrives in OnButtonEvent, which hands an
 * unlocked door to Enter and answers a locked one with a toast.
 */
#include "Game/UI/LobbySideMenuButtons.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Resources/Resources.h"
#include "Framework/Core/User.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Ability/AbilityPopupView.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingBase.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Costume/CostumeManagementView.h"
#include "Game/Gacha/GachaManager.h"
#include "Game/Gacha/SmithyUpgradePopup.h"
#include "Game/InAppShop/InAppShopView.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/IngameRV/InterstitialManager.h"
#include "Game/Minimap/MinimapView.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/OnBoarding/OnboardingSequenceManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/QuestData.h"
#include "Game/UI/InfoToastView.h"
#include "Game/UI/ItemForm.h"
#include "Game/UI/OptionView.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/UserCurrency/SmithyLevel.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponForge.h"
#include "Game/Weapon/WeaponManagementView.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

COMPONENT(LobbySideMenuButtons)

using enum E_LobbySideMenuButtonType;
using enum E_OpenContentsType;

namespace {

// What unlocks a door, and what a tap on its lock says until then.
struct Door {
    E_OpenContentsType opensWith;
    const char* lockedToast;
};
// Indexed by the numeric value of E_LobbySideMenuButtonType, so the rows must stand in the enum's
// order: ability, weapon, gacha, costume, shop. The rows don't name their door; a swapped pair
// would lock each by the other's content and show the other's toast. A new door type needs a row
// here too.
constexpr Door doors[] = {{OpenAbility, "Build a Bonfire!"},
                          {OpenWeaponInventory, "Build a Smithy!"},
                          {OpenBuildingSmithy, "Build a Smithy!"},
                          {OpenCostume, "Comes with the Hat Shop!"},
                          {OpenInAppShop, "Not Open Yet!"}};

} // namespace

// ---- Coming and going

void LobbySideMenuButtons::Init() {
    for (SceneObject* object :
         {_costumeOnboardingUIArrow.Get(), GO_OpenFx.Get(), AMT_Anim->GetObject(), GO_OpenIcon.Get(), GO_ChestDrop.Get()})
        object->SetActive(false);
    // Same door order as in the table of doors above.
    _openIconInfos = {{{GO_AbilityFxIcon.Get(), GO_AbilityMoveIcon.Get(), "Character Ability"},
                       {GO_WeaponFxIcon.Get(), GO_WeaponMoveIcon.Get(), "Weapon Inventory"},
                       {GO_GachaFxIcon.Get(), GO_GachaMoveIcon.Get(), "Gacha"},
                       {GO_CostumeFxIcon.Get(), GO_CostumnMoveIcon.Get(), "Costume"},
                       {GO_ShopFxIcon.Get(), GO_ShopMoveIcon.Get(), "Shop"}}};
    // Kept before the first opening, while the icon still stands where the scene put it. Of the
    // scale only x is kept.
    _openFxIconStartPos = GO_OpenIcon->Position();
    _openFxStartScale = GO_OpenIcon->LocalScale().x;
    // Find gives the first door of a type, so a second button of the same type gets no handler
    // here.
    for (auto& door : _uIMenuButtons)
        if (Find(door->GetMenuType()) == door) door->Init([this](Button* button) { OnButtonEvent(button); });
    _upgradeSmithy->SetActive(false);
    _mergeable->SetActive(false);
    _ticketIcon->SetSprite(CacheResourceManager::Instance().GetCurrencyIcon(GachaManager::SmithyCostType()));
    _ticketValue->SetText(std::to_string(GachaManager::SmithyCost()));

    Listen(true);
    // The purse's event reports changes only, so the first state of the draw button has to be read
    // by hand.
    UpdateGachaAvailable(GachaManager::SmithyCostType(), Purse::GetStackableItemAmount(GachaManager::SmithyCostType()));
    OnboardingSequenceManager::RegistOnboardingTarget(ESequenceTarget::LobbyBottomButton_Shop, Find(Shop)->GetObject());
    OnboardingSequenceManager::RegistOnboardingCondition(ESequenceCondition::CanFocusBottomButton_Shop,
                                                         [this] { return CanFocusButtonShop(); });
    // Hidden before its Init, which only ever switches the portal on, when the cargo is full and
    // the feature is unlocked. The other way round, a portal that is due at the start would be
    // hidden again.
    _UIMenuButton_Portal->SetVisible(false);
    _UIMenuButton_Portal->Init();
    Show();
}
// Opened content is not enough: while the menu is hidden there is no button on screen to focus.
bool LobbySideMenuButtons::CanFocusButtonShop() const { return OnBoardingManager::IsOpenedType(OpenInAppShop) && GetObject()->IsActive(); }
// Mirrors Init: whatever is registered there under this object, the target and the condition
// included, has to be taken back here. The condition's lambda holds this, and must not outlive the
// menu.
void LobbySideMenuButtons::Release() {
    _UIMenuButton_Portal->Release();
    Listen(false);
    OnboardingSequenceManager::UnregistOnboardingTarget(ESequenceTarget::LobbyBottomButton_Shop);
    OnboardingSequenceManager::UnregistOnboardingCondition(ESequenceCondition::CanFocusBottomButton_Shop);
}

// One list serves both directions, so a subscription added here is also removed by Release. These
// stay on while the menu is hidden; the quest event is the exception and belongs to Show and Hide.
void LobbySideMenuButtons::Listen(bool isOn) {
    using Self = LobbySideMenuButtons;
    OnBoardingManager::OnChangeTutoProgress.Listen(isOn, this, &Self::OnShowOnboarding);
    OnBoardingManager::OnChangeOnboadringFlag.Listen(isOn, this, &Self::OnChangeOnboardingFlag);
    Purse::OnChangeStackableItem.Listen(isOn, this, &Self::RefreshCurrency);
    Arsenal::OnAcquireWeapon.Listen(isOn, this, &Self::OnAcquireWeapon);
    CargoHold::OnChangeCargoFillRate.Listen(isOn, this, &Self::UpdateVisibleReturnHome);
    ShopController::Instance().OnProductAvailable.Listen(isOn, this, &Self::OnAvaiableProductInShop);
    ShopController::Instance().OnPostUpdatedProducts.Listen(isOn, this, &Self::RefreshRedDot_Shop); // a new day
    // UpdateVisible_UI_NoAds is overloaded; the cast picks the one without a parameter, as this
    // event passes none.
    User::RefreshNoAds.Listen(isOn, this, static_cast<void (Self::*)()>(&Self::UpdateVisible_UI_NoAds));
    // Contents that can open during play, each with the handler that then changes the menu.
    // Levelling up and merging weapons share one handler.
    constexpr std::pair<E_OpenContentsType, void (Self::*)(bool)> openings[] = {
        {OpenAbility, &Self::UpdateVisible_UI_Ability},      {OpenWeaponInventory, &Self::UpdateVisible_UI_WeaponInventory},
        {OpenBuildingSmithy, &Self::UpdateVisible_UI_Gacha}, {OpenCostume, &Self::UpdateVisible_UI_Costume},
        {OpenWorldMap, &Self::UpdateVisible_UI_Minimap},     {OpenGachaUpgradeSmithy, &Self::UpdateVisibleSmithy},
        {OpenInAppShop, &Self::UpdateVisible_UI_Shop},       {OpenNoAds, &Self::UpdateVisible_UI_NoAds},
        {OpenWeaponLevelUp, &Self::OnOpenWeaponWork},        {OpenWeaponMerge, &Self::OnOpenWeaponWork}};
    for (auto [type, operation] : openings) {
        if (isOn)
            OnBoardingManager::AddOpenAction(type, this, operation);
        else
            OnBoardingManager::RemoveOpenAction(type, this, operation);
    }
}

// Also called on a menu that is already visible, for instance when the smithy popup closes, so
// each step has to bear repeating. The parameters are ignored.
void LobbySideMenuButtons::Show(std::function<void()>, const Args&) {
    bool isShown = GetObject()->IsActive();
    if (AMT_Anim->GetObject()->IsActive()) _openContentsCor.Stop(); // it would wait for what is hidden now, and hold the camera
    HideOpenFx();
    if (!IsPlayingGachaFx()) _gachaItemForm->SetVisible(false); // hidden in the middle of a draw, the menu left it on the anvil
    // Must come before ShowOnboarding, which returns at once while the object is inactive.
    GetObject()->SetActive(true);
    RefreshUI();
    EnableClickMenuButtons(true);
    ShowOnboarding();
    // A menu that was visible is still subscribed; without this removal a second Show would leave
    // the handler on the event twice.
    if (isShown) QuestManager::OnQuestCleared.Remove(this, &LobbySideMenuButtons::OnActiveNoAds);
    QuestManager::OnQuestCleared.Add(this, &LobbySideMenuButtons::OnActiveNoAds);
    // The quest may have become current while nobody was listening, so it is checked once right
    // away.
    OnActiveNoAds(QuestManager::MAIN_QUEST_GROUP_ID);
    OnboardingSequenceManager::RestartStep();
}
// The quest subscription ends with visibility; those made by Listen go on, so locks still change
// while the menu is away.
void LobbySideMenuButtons::Hide() {
    GetObject()->SetActive(false);
    OnBoardingManager::HideUIArrow();
    QuestManager::OnQuestCleared.Remove(this, &LobbySideMenuButtons::OnActiveNoAds);
}

// ---- Locks and marks

UIMenuButton* LobbySideMenuButtons::Find(E_LobbySideMenuButtonType type) const {
    // The first match wins. Callers use the result without checking for null, so each of the five
    // types needs a button in _uIMenuButtons.
    for (auto& door : _uIMenuButtons)
        if (door->GetMenuType() == type) return door.Get();
    return nullptr;
}
void LobbySideMenuButtons::EnableClickMenuButtons(bool enable) {
    for (auto& door : _uIMenuButtons) door->SetIsEnableClick(enable);
}
// Reads everything from the current state and plays no opening, unlike OpenDoor. This is how the
// menu catches up after having been hidden.
void LobbySideMenuButtons::RefreshUI() {
    for (auto& door : _uIMenuButtons) door->SetIsLock(!OnBoardingManager::IsOpenedType(doors[int(door->GetMenuType())].opensWith));
    UpdateVisible_UI_Minimap(OnBoardingManager::IsOpenedType(OpenWorldMap));
    UpdateVisible_UI_NoAds(OnBoardingManager::IsOpenedType(OpenNoAds));
    UpdateVisibleSmithy(OnBoardingManager::IsOpenedType(OpenGachaUpgradeSmithy));
    RefreshRedDot_Ability();
    RefreshRedDot_Weapon();
    RefreshRedDot_Shop();
}
// Needs both the opened content and a smithy level that can still be raised now.
void LobbySideMenuButtons::UpdateVisibleSmithy(bool isOpen) { _upgradeSmithy->SetActive(isOpen && SmithyLevel::IsEnableSmithyUpgrade()); }
void LobbySideMenuButtons::RefreshRedDot_Ability() {
    Find(Ability)->SetIsUpgradable(AbilityManager::CanAnyAbilityBeUpgraded());
    Find(Ability)->SetIsSpecialUpgradable(SpecialUpgradeManager::CanAnySpecialUpgradable());
}
// The order counts: the recommendation is set first because RefreshWeaponUpgradable reads it back
// from the button. The merge mark has an object of its own beside the door, so the door's own
// merge badge stays off.
void LobbySideMenuButtons::RefreshRedDot_Weapon() {
    UIMenuButton* weapon = Find(Weapon);
    bool isRecommend = WeaponSlots::IsRecommend_EquipOptimized();
    weapon->SetIsNew(false);
    weapon->SetIsMergeable(false);
    weapon->SetIsRecommend(isRecommend);
    RefreshWeaponUpgradable();
    _mergeable->SetActive(OnBoardingManager::IsOpenedType(OpenWeaponMerge) && WeaponForge::IsMergeAble());
}
// A recommended loadout takes precedence over the upgrade badge, so the two never show together
// after this call. Kept apart from the full refresh because a currency change affects only this
// badge.
void LobbySideMenuButtons::RefreshWeaponUpgradable() {
    UIMenuButton* weapon = Find(Weapon);
    weapon->SetIsUpgradable(!weapon->IsRecommend() && WeaponForge::IsUpgradable());
}
void LobbySideMenuButtons::OnAcquireWeapon(const OwnedWeapon&) {
    if (!GetObject()->IsActiveInHierarchy()) return; // it looks when it comes back
    // Several weapons may arrive in a row. Each one restarts the wait, so a burst ends in a single
    // refresh.
    _newWeaponCor.Stop();
    _newWeaponCor = StartRoutine(Co_NewWeapon());
}
// Holds the badge and the arrow back until the draw has played out and no screen is open; else the
// badge would give away the result of a draw still running. The first frame passes before either
// is asked.
Routine LobbySideMenuButtons::Co_NewWeapon() {
    co_await NextFrame();
    co_await Until([this] { return !IsPlayingGachaFx() && !ViewManager::IsScreenOpen(); });
    RefreshRedDot_Weapon();
    ShowOnboarding();
}
void LobbySideMenuButtons::RefreshRedDot_Shop() { OnAvaiableProductInShop(ShopController::Instance().HasRedDotProduct()); }
// The shop has no merging; it borrows the merge badge as its red dot.
void LobbySideMenuButtons::OnAvaiableProductInShop(bool isAvailable) { Find(Shop)->SetIsMergeable(isAvailable); }

// A currency can pay for abilities and weapon upgrades, so both are asked again whatever the type.
// The shop's dot is asked again only for keys.
void LobbySideMenuButtons::RefreshCurrency(E_StackableItemType stackableItemType, int64_t amount) {
    UpdateGachaAvailable(stackableItemType, amount);
    RefreshRedDot_Ability();
    RefreshWeaponUpgradable();
    if (ShopHelper::IsKey(int32_t(stackableItemType))) RefreshRedDot_Shop();
}
// Ignores currencies other than the one a draw costs. Having exactly the price is enough: at a
// price of 10, an amount of 10 lights the button and 9 turns the text to the warning colour.
void LobbySideMenuButtons::UpdateGachaAvailable(E_StackableItemType type, int64_t amount) {
    if (type != GachaManager::SmithyCostType()) return;
    bool isEnough = amount >= GachaManager::SmithyCost();
    _gachaBtnBG_On->SetActive(isEnough);
    _gachaBtnBG_Off->SetActive(!isEnough);
    auto* config = SO_ConfigData::Instance();
    _ticketValue->SetColor(isEnough ? config->Color_White : config->Color_PinkNotGood);
}

// ---- What opens as the player goes on

void LobbySideMenuButtons::OpenDoor(E_LobbySideMenuButtonType type, bool isShow, bool isPlayed) {
    UIMenuButton* door = Find(type);
    door->SetIsLock(!isShow);
    if (isPlayed) OpenAnim(type, door->GetIconFxEndPosition(), door->GetIconFxEndScale());
}
void LobbySideMenuButtons::UpdateVisible_UI_Ability(bool isShow) {
    OpenDoor(Ability, isShow, true);
    RefreshRedDot_Ability();
}
void LobbySideMenuButtons::UpdateVisible_UI_WeaponInventory(bool isShow) {
    OpenDoor(Weapon, isShow, false);
    RefreshRedDot_Weapon();
}
void LobbySideMenuButtons::UpdateVisible_UI_Gacha(bool isShow) {
    // The icon's group may have been left faded, and the flight would then not be seen.
    _gachaMoveIconCanvasGroup->SetAlpha(1);
    OpenDoor(Gacha, isShow, true);
}
void LobbySideMenuButtons::UpdateVisible_UI_Costume(bool isShow) {
    _costumeOnboardingUIArrow->SetActive(false);
    OpenDoor(Costume, isShow, true);
}
// The flight is played only when the shop really opens, not when it is locked again.
void LobbySideMenuButtons::UpdateVisible_UI_Shop(bool isShow) { OpenDoor(Shop, isShow, isShow); }
void LobbySideMenuButtons::UpdateVisible_UI_Minimap(bool isShow) { BTN_Minimap->GetObject()->SetActive(isShow); }
// Gone for players who have bought ad removal, and while interstitials are switched off, even if
// the content is open.
void LobbySideMenuButtons::UpdateVisible_UI_NoAds(bool isOpen) {
    BTN_NoAds->GetObject()->SetActive(isOpen && !User::NoAds() && InterstitialManager::Instance().IsOn());
}
// Opens the offer once the given group has arrived at its quest and that quest exists in the data.
// Opening it may call back into UpdateVisible_UI_NoAds through the action added in Listen.
void LobbySideMenuButtons::OnActiveNoAds(int32_t questGroupId) {
    if (QuestManager::GetCurrentQuestId(questGroupId) == OPEN_NO_ADS_QUEST_ID && QuestData::Get(OPEN_NO_ADS_QUEST_ID))
        OnBoardingManager::TryOpenContents(OpenNoAds, true);
}
// The portal needs both the feature and a full hold, and either can come last. This handles the
// feature arriving with the hold already full; UpdateVisibleReturnHome handles the hold filling
// later, and hides the button when it is no longer full.
void LobbySideMenuButtons::OnChangeOnboardingFlag(E_OnboardingFlag flag, bool) {
    if (flag == E_OnboardingFlag::Feature_HomePortal && CargoHold::CheckCargoMaxed()) SetVisibleReturnHomeBtn(true);
}
void LobbySideMenuButtons::UpdateVisibleReturnHome(float) {
    if (OnBoardingManager::IsOnboardingFlagExists(E_OnboardingFlag::Feature_HomePortal))
        SetVisibleReturnHomeBtn(CargoHold::CheckCargoMaxed());
}
// With -1, or an id without data, the button still appears and keeps the icon it has.
void LobbySideMenuButtons::ShowChestDropButton(int32_t chestID) {
    GO_ChestDrop->SetActive(true);
    const ChestData* chest = chestID == -1 ? nullptr : ChestData::Get(chestID);
    if (!chest) return;
    std::string path = PATH_CHESTICON + chest->PrefabName;
    if (auto icon = Resources::Load<Sprite>(path))
        IMG_Chest->SetSprite(icon);
    else
        Log::Error("경로에 파일이 없습니다! : " + path);
}

// ---- The tutorial points at doors

void LobbySideMenuButtons::ShowOnboarding() { OnShowOnboarding(OnBoardingManager::CurrentStep()); }
// Points the arrow at the door that the step needs. A hidden menu does nothing, and Show asks
// again later.
void LobbySideMenuButtons::OnShowOnboarding(E_TutoProgress step) {
    if (!GetObject()->IsActive()) return;
    using enum E_TutoProgress;
    auto pointAt = [&](E_LobbySideMenuButtonType door) {
        OnBoardingManager::SetUIArrow(step, Find(door)->GetObject()->Position(), SORTING_ORDER_LOBBY_MAIN);
    };
    switch (step) {
    case EquipWeapon:
    case UnlockWeaponSlot:
    case EquipSubWeapon:
    case RecycleWeapon:
    case LevelUpWeapon:
    case MergeWeapon:
    case BatchMergeWeapon: pointAt(Weapon); break;
    case CreateWeapon: OnBoardingManager::SetUIArrow(step, Find(Gacha)->GetObject(), SORTING_ORDER_LOBBY_MAIN); break;
    case UpgradeSpecialMuscle:
        if (!SpecialUpgradeManager::IsFinishOnboarding()) pointAt(Ability);
        break;
    default:
        // A range in the enum's order: a step inserted between these two points at the ability
        // door unless it has a case above.
        if (step >= UpgradePower && step <= UpgradeTripleAttackAttackChance) pointAt(Ability);
        break;
    }
    // Buildings have arrows for the same steps, so they are told along with the menu.
    for (auto* button : Living<BuildingInteractionForm>()) button->ShowOnboarding();
    OnboardingSequenceManager::RestartStep();
}

// ---- Taps

void LobbySideMenuButtons::OnButtonEvent(Button* button) {
    LobbySideMenuButtons_Base::OnButtonEvent(button);
    if (TimeManager::TimeScale() == 0) return button->Refuse(); // something is being shown
    for (auto type : {Ability, Weapon, Costume, Gacha, Shop})
        if (Find(type)->GetButton() == button && !Find(type)->IsLock()) return Enter(type);
    if (_mergeableBtn == button) return Enter(Weapon);
    for (auto type : {Ability, Weapon, Costume, Gacha, Shop})
        if (Find(type)->GetLockButton() == button)
            return InfoToastView::Refuse(doors[int(type)].lockedToast, Find(type)->GetLockToastPos());
    if (BTN_Minimap == button) ViewManager::ShowView<MinimapView>();
    if (BTN_Setting == button) ViewManager::ShowView<OptionView>();
    if (BTN_NoAds == button) ShopController::Instance().ShowViewAndLerpToCategory(E_ShopCategory::RemoveAds);
    // The data is looked up only when this button was tapped. The menu stays visible beneath the
    // popup, so just the arrow is hidden.
    if (auto* smithy = _upgradeSmithyBtn == button ? DataBase::Require<BuildingData>(BuildingData::Smithy) : nullptr) {
        OnBoardingManager::HideUIArrow();
        ViewManager::ShowView<SmithyUpgradePopup>([this] { Show(); }, {smithy->id});
    }
    if (BTN_ChestDrop == button) {
        Player::DropChest();
        Player::Instance()->TerminateState();
    }
}
// Ability, costume and shop hide the menu and hand over a callback that shows it again on return.
// A draw takes place in the menu itself, so nothing is hidden for it.
void LobbySideMenuButtons::Enter(E_LobbySideMenuButtonType type) {
    auto showAgain = [this] { Show(); };
    switch (type) {
    case Ability: Hide(); return ViewManager::ShowView<AbilityPopupView>(showAgain, {0});
    case Weapon: // the screen brings the menu back itself
        Hide();
        return ViewManager::ShowView<WeaponManagementView>();
    case Gacha: return Draw();
    case Costume:
        Hide();
        _costumeOnboardingUIArrow->SetActive(false);
        return ViewManager::ShowView<CostumeManagementView>(showAgain);
    case Shop: Hide(); return ViewManager::ShowView<InAppShopView>(showAgain);
    }
}

} // namespace Vantrel
