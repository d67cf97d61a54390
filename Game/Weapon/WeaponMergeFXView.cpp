#include "Game/Weapon/WeaponMergeFXView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UI/MergeRewardListView.h"
#include "Game/UI/RewardListView.h"
#include "Game/Weapon/WeaponAcquireView.h"
#include "Game/Weapon/WeaponEquipmentView.h"
#include "Game/Weapon/WeaponManagementView.h"

namespace Vantrel {

COMPONENT(WeaponMergeFXView)
COMPONENT(BatchWeaponMergeFXView)

using Cards = std::vector<ItemFormFillInfo>;

static Sprite* IconOf(const WeaponData* row) { return row ? CacheResourceManager::Instance().GetWeaponIcon(row->IconSprite) : nullptr; }

// ---- Three become one

bool WeaponMergeFXView::Visible() const { return _canvasGroup->Alpha() == 1; }
void WeaponMergeFXView::SetVisible(bool isVisible) {
    _canvasGroup->SetAlpha(isVisible);
    _canvasGroup->SetBlocksTouches(isVisible);
    _canvasGroup->SetInteractable(isVisible);
}

void WeaponMergeFXView::Show(std::function<void()> onClose, const Args& datas) {
    SoundManager::PlaySfx("UI_Weapon_Enhance_proc");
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
    _animator->Play("Appear");
    _hiding.Stop();
    _hiding = StartRoutine(Co_HideLater());
}
Routine WeaponMergeFXView::Co_HideLater() {
    co_await Seconds(_blockSec);
    Hide();
}

void WeaponMergeFXView::Hide() {
    if (!Visible()) return;
    _hiding.Stop();
    _onClose();
    SetVisible(false);
    if (!_refundedMaterials.empty()) StartRoutine(Co_ShowRefunds(std::exchange(_refundedMaterials, {})));
    if (auto weapon = WeaponManager::GetWeaponStatus(_uniqueID))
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
    OnBoardingManager::HideUIArrow();
    auto weapon = WeaponManager::GetWeaponStatus(_uniqueID);
    if (IsShowWeaponCompareView && weapon)
        return ViewManager::ShowView<WeaponEquipmentView>([] { ViewManager::ShowView<LobbySideMenuButtons>(); }, {weapon});
    ViewManager::GetView<WeaponAcquireView>()->IsSkipTransferWeaponIconAnim = true;
    if (int32_t slot = WeaponManager::GetEquipSlotIndex(_uniqueID); slot >= 0)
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
    _animator->Play("Appear");
    StartRoutine(Co_HideLater());
}
void BatchWeaponMergeFXView::ShowIcons(const std::vector<const WeaponData*>& rows) {
    if (rows.empty()) return;
    size_t kinds = std::min<size_t>(rows.size(), 3), i = 0;
    bool isAll = kinds > 1 || _uniqueIDList.size() > 1;
    for (auto& image : {IMG_IconWeapon1, IMG_IconWeapon2, IMG_IconWeapon3, IMG_IconWeapon4, IMG_IconWeapon5}) {
        image->SetSprite(IconOf(rows[i % kinds]));
        image->GetObject()->SetActive(i < 3 || isAll);
        ++i;
    }
}
Routine BatchWeaponMergeFXView::Co_HideLater() {
    co_await Seconds(_blockSec);
    Hide();
}
void BatchWeaponMergeFXView::Hide() {
    if (!GetObject()->IsActive()) return;
    GetObject()->SetActive(false);
    _onClose();
    ViewManager::ShowView<LobbySideMenuButtons>();
    if (!_uniqueIDList.empty()) ViewManager::ShowView<MergeRewardListView>(nullptr, {_uniqueIDList, _refundedMaterials});
}

} // namespace Vantrel
