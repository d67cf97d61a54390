/*
 * Plays the animation after a merge and leads on to the screens that present the result. Both
 * views take three arguments, check their types and start Co_Merge, which ends by calling Hide.
 * The single view uses its alpha as the open state and goes through the introduction to the
 * comparison or the management screen. The batch view uses the object's active state and ends in
 * the reward list. Both Hide methods return at once when already closed, so a second call can't
 * raise the close callback again.
 */
#include "Game/Weapon/WeaponMergeFXView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/Battle/TotalPowerToastView.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UI/MergeRewardListView.h"
#include "Game/UI/RewardListView.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponAcquireView.h"
#include "Game/Weapon/WeaponEquipmentView.h"
#include "Game/Weapon/WeaponManagementView.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

COMPONENT(WeaponMergeFXView)
COMPONENT(BatchWeaponMergeFXView)

using Cards = std::vector<ItemFormFillInfo>;

static Sprite* IconOf(const WeaponData* row) { return row ? CacheResourceManager::Instance().GetWeaponIcon(row->IconSprite) : nullptr; }
static Sprite* IconOf(int32_t uniqueId) { return IconOf(Arsenal::GetWeaponData(uniqueId)); }

// ---- The spectacle

// They fly together, and out of the flash comes the new one. Of a secret only the shape is seen.
static Routine Co_Merge(Ref<Animator> animator, Ref<Image> middle, Ref<Sprite> result, bool isSecret, float seconds,
                        std::function<void()> onEnd) {
    // Seconds from the start of the clip to its flash. It has to change with the clip, or the new
    // icon comes too early or too late. With _blockSec at 2 the icon changes at 1.24 and onEnd
    // runs 0.76 seconds later.
    constexpr float flash = 1.24f; // in the clip MergeWeapons
    // A secret result leaves this image black, so each run has to turn it white again.
    middle->SetColor(Color::White);
    animator->Play("Appear");
    co_await Seconds(flash);
    SoundManager::PlaySfx("UI_GachaGet");
    // Without a sprite the middle image keeps the icon of the material.
    if (result) middle->SetSprite(result.Get());
    if (isSecret) middle->SetColor(Color::Black);
    co_await Seconds(seconds - flash);
    onEnd();
}

// ---- Three become one

bool WeaponMergeFXView::Visible() const { return _canvasGroup->Alpha() == 1; }
void WeaponMergeFXView::SetVisible(bool isVisible) {
    _canvasGroup->SetAlpha(isVisible);
    _canvasGroup->SetBlocksTouches(isVisible);
    _canvasGroup->SetInteractable(isVisible);
    BTN_Click->GetObject()->SetActive(isVisible);
}

void WeaponMergeFXView::Show(std::function<void()> onClose, const Args& datas) {
    SoundManager::PlaySfx("UI_Weapon_Enhance_proc");
    // Made visible before the arguments are checked: Hide returns at once while the view is
    // invisible, so with bad arguments _onClose would not be called.
    SetVisible(true);
    _onClose = std::move(onClose);
    _uniqueID = -1;
    _refundedMaterials.clear();
    IsShowWeaponCompareView = false;
    if (datas.size() != 3 || !datas[0].Is<int32_t>() || !datas[1].Is<int32_t>() || !datas[2].Is<Cards>()) {
        Log::Error(
            Format("[WeaponMergeFXView.Show()] 인자가 3개 넘어오기를 기대했으나 다음 개수가 넘어왔습니다 : {0}개", int(datas.size())));
        return Hide();
    }
    _uniqueID = datas[1].As<int32_t>();
    _refundedMaterials = datas[2].As<Cards>();
    Sprite* icon = IconOf(WeaponData::Get(datas[0].As<int32_t>()));
    for (auto& image : {IMG_IconWeapon1, IMG_IconWeapon2, IMG_IconWeapon3}) image->SetSprite(icon);
    const WeaponData* result = Arsenal::GetWeaponData(_uniqueID);
    bool isSecret = result && WeaponAcquireView::IsSplendid(result->Rarity_Enum); // its introduction reveals it
    _show = StartRoutine(Co_Merge(_animator, IMG_IconWeapon2, IconOf(result), isSecret, _blockSec, [this] { Hide(); }));
}

void WeaponMergeFXView::Hide() {
    if (!Visible()) return;
    // If Hide comes before the routine has ended, the routine must stop, or its onEnd could close
    // a later showing.
    _show.Stop();
    _onClose();
    SetVisible(false);
    // Takes the list out of the member, so the same refunds can't be shown twice, and gives the
    // routine its own copy.
    if (!_refundedMaterials.empty()) StartRoutine(Co_ShowRefunds(std::exchange(_refundedMaterials, {})));
    if (auto weapon = Arsenal::GetWeaponStatus(_uniqueID))
        WeaponAcquireView::Introduce(weapon->WeaponId, [this] { OnCloseAcquireView(); });
    else
        ViewManager::ShowView<LobbySideMenuButtons>();
}
Routine WeaponMergeFXView::Co_ShowRefunds(Cards refunds) {
    co_await Seconds(1);
    ViewManager::ShowView<RewardListView>(nullptr, {"Material Refunded", refunds});
}

void WeaponMergeFXView::OnCloseAcquireView() {
    ViewManager::ShowView<LobbySideMenuButtons>();
    // Zero means there is nothing to compare. The exchange resets the value, so one merge shows
    // its toast at most once.
    if (int64_t before = std::exchange(PowerBefore, 0))
        ViewManager::GetView<TotalPowerToastView>()->Show(before, TotalPowerManager::TotalPower());
    OnBoardingManager::HideUIArrow();
    auto weapon = Arsenal::GetWeaponStatus(_uniqueID);
    if (IsShowWeaponCompareView && weapon)
        return ViewManager::ShowView<WeaponEquipmentView>([] { ViewManager::ShowView<LobbySideMenuButtons>(); }, {weapon});
    ViewManager::GetView<WeaponAcquireView>()->IsSkipTransferWeaponIconAnim = true;
    if (int32_t slot; WeaponSlots::CheckWeaponEquipped(_uniqueID, slot))
        ViewManager::GetView<WeaponManagementView>()->ReservePlayEquipWeaponFX(slot);
    ViewManager::ShowView<WeaponManagementView>();
}

// ---- All threes

void BatchWeaponMergeFXView::Show(std::function<void()> onClose, const Args& datas) {
    using Rows = std::vector<const WeaponData*>;
    SoundManager::PlaySfx("UI_Weapon_Enhance_proc");
    GetObject()->SetActive(true);
    _onClose = std::move(onClose);
    _uniqueIDList.clear();
    _refundedMaterials.clear();
    if (datas.size() != 3 || !datas[0].Is<Rows>() || !datas[1].Is<std::vector<int32_t>>() || !datas[2].Is<Cards>()) {
        Log::Error(
            Format("[BatchWeaponMergeFXView.Show()] 인자가 3개 넘어오기를 기대했으나 다음 개수가 넘어왔습니다 : {0}개", int(datas.size())));
        return Hide();
    }
    _uniqueIDList = datas[1].As<std::vector<int32_t>>();
    _refundedMaterials = datas[2].As<Cards>();
    ShowIcons(datas[0].As<Rows>());
    Sprite* result = _uniqueIDList.empty() ? nullptr : IconOf(_uniqueIDList.front());
    StartRoutine(Co_Merge(_animator, IMG_IconWeapon2, result, false, _blockSec, [this] { Hide(); }));
}
void BatchWeaponMergeFXView::ShowIcons(const std::vector<const WeaponData*>& rows) {
    if (rows.empty()) return;
    size_t kinds = std::min<size_t>(rows.size(), 3), i = 0;
    // One kind merged once, say A, fills three images with A and hides the other two. One kind
    // that gave two new weapons shows A in all five, and two kinds show A B A B A. This reads
    // _uniqueIDList, so Show has to fill that list first.
    bool isAll = kinds > 1 || _uniqueIDList.size() > 1;
    for (auto& image : {IMG_IconWeapon1, IMG_IconWeapon2, IMG_IconWeapon3, IMG_IconWeapon4, IMG_IconWeapon5}) {
        image->SetSprite(IconOf(rows[i % kinds]));
        image->GetObject()->SetActive(i < 3 || isAll);
        ++i;
    }
}
void BatchWeaponMergeFXView::Hide() {
    if (!GetObject()->IsActive()) return;
    GetObject()->SetActive(false);
    _onClose();
    ViewManager::ShowView<LobbySideMenuButtons>();
    // The list is empty after bad arguments, and then no reward list opens.
    if (!_uniqueIDList.empty()) ViewManager::ShowView<MergeRewardListView>(nullptr, {_uniqueIDList, _refundedMaterials});
}

} // namespace Vantrel
