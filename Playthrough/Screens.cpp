/*
 * Looks for what the game shows at the moment and answers it with taps, finding views and buttons
 * by their names. Popups are tapped away one after another until it stays quiet, windows are
 * opened from the lobby's side menu and closed from the top down, and the guide's arrows are
 * followed to what they point at. Loops go on for as long as a step reports true. What is
 * remembered of arrows lasts until the quest or the money changes.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Text/Format.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Quest/QuestPanelView.h"
#include "Game/Weapon/WeaponEquipmentView.h"
#include "Game/Weapon/WeaponManager.h"
#include "Playthrough/Diary.h"
#include "Playthrough/FreePlayer.h"
#include "Playthrough/Hand.h"

using namespace Vantrel;

namespace {
struct Way {
    const char *view, *button;
};
// What shows something and waits for a tap
constexpr Way taps[] = {
    {"YesNoPopupView", "BTN_Confirm"},       {"WeaponGachaSellPopup", "BTN_Confirm"}, {"PlayerLevelUpRewardView", "BTN_Free"},
    {"WeaponAcquireView", "BTN_Click"},      {"ChestRewardView", "BTN_BgBlack"},      {"ChestRewardListView", "BTN_BgBlack"},
    {"RewardListView", "BTN_BgBlack"},       {"MergeRewardListView", "BTN_BgBlack"},  {"WeaponMergeFXView", "BTN_Click"},
    {"BatchWeaponMergeFXView", "BTN_Click"}, {"RewardResultView", "BTN_Self"},        {"ShopGachaView", "Info/BTN_Continue"},
    {"ShopGachaView", "Box/BTN_Skip"},       {"GiftChestView", "BTN_Clame"},          {"ShopPurchaseConfirmView", "BTN_Confirm"},
    {"QuestPopupView", "BTN_Confirm"},       {"MainQuestView", "BTN_Confirm"}};
// Windows, the upper ones first
constexpr Way windows[] = {
    {"GachaRateInfoView", "BTN_Close"},    {"OptionView", "BTN_Close"},          {"WeaponDetailView", "BTN_Close"},
    {"WeaponRecycleView", "BTN_Close"},    {"WeaponMergeView", "BTN_Close"},     {"SmithyUpgradePopup", "BTN_Close"},
    {"BuildingUpgradeView", "BTN_Close"},  {"PlayerInfoPopupView", "BTN_Close"}, {"CostumeManagementView", "BTN_Close"},
    {"WeaponManagementView", "BTN_Close"}, {"AbilityPopupView", "BTN_Close"},    {"InAppShopView", "BTN_Exit"},
    {"ChestManagementView", "BTN_Close"},  {"WeaponGachaView", "BTN_Close"},     {"MinimapView", "BTN_Close"},
    {"PlayerLevelPathView", "BTN_Close"}};
} // namespace

bool FreePlayer::TapOn() {
    // The height counts from below, so this is near the lower edge: on a screen of 720 by 1280 it
    // is 360, 32.
    Vector2 edge{float(Screen::Width()) / 2, float(Screen::Height()) / 40}; // where a long list leaves the ground free
    for (auto [view, button] : taps) {
        if (Hand::Tap(view, button)) return Hand::Wait(0.2), true;
        // If the button is there but could not be tapped, the point at the lower edge is tried,
        // provided that the tap would land on something that belongs to this ground.
        SceneObject *ground = Hand::Find(Hand::Screen(view), button), *hit = ground ? Touches::Hit(edge) : nullptr;
        if (hit && hit->IsBelow(ground)) return Hand::Tap(edge), Hand::Wait(0.2), true;
    }
    // A weapon that was just gained is worn if it is better, and then the other one is put away.
    SceneObject* offer = Hand::Screen("WeaponEquipmentView");
    if (!Hand::CanTap(Hand::Find(offer, "BTN_StoreReal")) && !Hand::CanTap(Hand::Find(offer, "BTN_EquipReal"))) return false;
    Hand::Wait(0.5); // at first it hears nothing
    OwnedWeapon newest;
    for (auto& [id, weapon] : WeaponManager::OwnList())
        if (!newest || id > newest->UniqueId) newest = weapon;
    bool isBetter = Hand::Find(offer, "IMG_New") && newest && WeaponManager::CheckWeaponIsBetterThanEquipping(*newest, true);
    // A worse one is put away, and if that closed the offer, the next line finds nothing to tap. A
    // better one skips this and is worn.
    if (!isBetter && Hand::Tap(Hand::Find(offer, "BTN_StoreReal"))) Hand::Wait(0.6);
    if (Hand::Tap("WeaponEquipmentView", "BTN_EquipReal")) Hand::Wait(0.6); // still there: the guide has the first one worn
    return true;
}
// Closes one window at most. Callers repeat it until it returns false, so a stack of windows goes
// away in the order of the table.
bool FreePlayer::CloseWindow() {
    for (auto [view, button] : windows)
        if (Hand::Tap(view, button)) return Hand::Wait(0.3), true;
    return false;
}
// Ends after eight looks in a row without anything to tap, that is after 8 * 0.15 = 1.2 seconds.
// Each tap starts the count again, so popups that come a little late are still caught.
void FreePlayer::TapThrough() {
    for (int quiet = 0; quiet < 8;)
        if (TapOn())
            quiet = 0;
        else
            Hand::Wait(0.15), ++quiet;
}
bool FreePlayer::Open(std::string_view door, std::string_view view) {
    if (Hand::Screen(view)) return true;
    Diary::Doing("opens " + std::string(view));
    if (!Hand::Tap("LobbySideMenuButtons", std::string(door) + "/BTN_Click")) return false;
    // Waits up to a second for the window, then a little more, and asks again at the end because
    // the tap alone doesn't prove that it opened.
    for (int i = 0; i < 10 && !Hand::Screen(view); ++i) Hand::Wait(0.1);
    Hand::Wait(0.3);
    return Hand::Screen(view);
}

bool FreePlayer::ClaimQuest() {
    for (QuestPanelView* panel : Living<QuestPanelView>())
        if (Hand::Tap(Hand::Find(panel->GetObject(), "BTN_Achieved"))) return Hand::Wait(0.8), true;
    return false;
}

// ---- Arrows. One that leads nowhere is left alone for a while, longer each time.

bool FreePlayer::FollowArrow() {
    double now = Diary::Played();
    if (int32_t quest = QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID); quest != std::exchange(_arrowQuest, quest)) {
        _arrows.clear();
        _arrowRest = 0;
        _arrowPause = 30;
    }
    if (now < _arrowRest) return false;
    static const Ref<Sprite> guide = Resources::Load<Sprite>("UI/Icons/guide");
    if (Hand::Find(Hand::Screen("AbilityPopupView"), "ScrollArrow")) {
        Vector2 middle{float(Screen::Width()) / 2, float(Screen::Height()) / 2};
        Hand::Drag(middle, middle + Vector2{0, float(Screen::Height()) / 5});
        return true;
    }
    for (Image* arrow : Living<Image>()) {
        if (!arrow->GetObject()->IsActiveInHierarchy() || arrow->GetSprite() != guide) continue;
        float unit = float(Screen::Width()) / 720;
        Vector2 middle = RectTransform::Of(arrow->GetObject())->ScreenCenter(), tip;
        // Unturned, the picture points down, so its own down, turned with it, is where it points.
        Vector3 there = arrow->GetObject()->Rotation() * -Vector3::Up;
        SceneObject* below = nullptr; // what it points at, and at the screen's upper edge what it hangs over
        // On a screen 1080 wide the unit is 1.5, so he feels 135 and then 75 pixels from the
        // arrow's middle. The nearer point is tried only if the farther one hits no control.
        for (float way : {90.f, 50.f}) {
            tip = middle + Vector2{there.x, there.y} * (way * unit);
            if (tip.y >= 0 && tip.y <= float(Screen::Height())) below = Touches::Hit(tip);
            if (below && below->GetComponentInParent<Control>()) break;
        }
        if (!below) continue;
        int64_t money = UserCurrencyManager::Gold() + UserCurrencyManager::Gem();
        if (std::exchange(_arrowMoney, money) != money) _arrows.clear(); // the last one was paid for
        // Arrows are told apart by squares of 30 pixels, so one that sways a little mostly stays
        // the same: 365, 100 falls into 12, 3.
        int& taps = _arrows[{int(tip.x / 30), int(tip.y / 30)}];
        // Four taps at the same place are allowed. The fifth time he notes it and lets arrows be
        // for 30, then 60, 120 and so on up to 600.
        if (++taps > 4) {
            Diary::Note(Format("arrow at {0:f0} {1:f0} leads nowhere, at {2}, step {3}", tip.x / unit, 1280 - tip.y / unit, below->Name(),
                               OnBoardingManager::TutoProgress()));
            _arrowRest = now + _arrowPause;
            _arrowPause = std::min(_arrowPause * 2, 600.);
            _arrows.clear();
            return false;
        }
        Hand::Tap(tip);
        Hand::Wait(taps > 1 ? 1 : 0.5); // he looks again before he repeats it
        return true;
    }
    return false;
}
