/*
 * Draws the parts of the chest house: slots with a countdown, the button over the next slot for
 * sale, and a counter that sells chests. A slot gets its chest through SetData and then runs its
 * own timer, but ChestManager decides whether the chest is ready. The status object is shared with
 * ChestManager, so UpdateState is enough after a change to it. Slots and purchase buttons follow
 * the number of open slots from Init on, and Release has to end that.
 */
#include "Game/Chest/ChestForms.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/TimeUtil.h"
#include "Game/Chest/ChestManagementView.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Statics/ConfigData.h"
#include "Game/UI/Price.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

COMPONENT(ChestRevealForm)
COMPONENT(ChestSlotPurchaseButton)
COMPONENT(ChestMiniShopView)

// ---- A slot

Sprite* ChestRevealForm::FindIcon(int32_t chestId) {
    auto* row = ChestData::Get(chestId);
    // The error line below is for a listed chest whose picture is missing; an id without a row
    // ends here.
    if (!row) return nullptr;
    std::string path = std::string(PATH_ICON) + row->PrefabName;
    auto* icon = Resources::Load<Sprite>(path);
    if (!icon) Log::Error("경로에 파일이 없습니다! : " + path);
    return icon;
}

void ChestRevealForm::Init(int32_t slotIndex) {
    _slotIndex = slotIndex;
    _revealTimer.AddAlarmListener(this, &ChestRevealForm::CheckRevealCompleted);
    ChestManager::OnChangeMaxSlotCount.Add(this, &ChestRevealForm::UpdateVisible);
    // The event reports later changes, so the present count has to be applied by hand.
    UpdateVisible(ChestManager::UnlockedSlotCount());
}
void ChestRevealForm::Release() {
    _revealTimer.RemoveAllAlarmListener();
    ChestManager::OnChangeMaxSlotCount.Remove(this, &ChestRevealForm::UpdateVisible);
}
void ChestRevealForm::UpdateVisible(int32_t unlockedSlotCount) { GO_Visible->SetActive(_slotIndex < unlockedSlotCount); }

// An empty slot counts as not revealing. CheckRevealCompleted uses _status without a test of its
// own and depends on this.
bool ChestRevealForm::IsRevealing() const { return _status && _status->State != E_ChestOpenState::RevealComplete; }

void ChestRevealForm::SetData(OwnedChest status) {
    _status = std::move(status);
    if (_status) IMG_Icon_Chest->SetSprite(FindIcon(_status->ID_Chest));
    UpdateState();
}
// A slot is empty, revealing or complete. Both flags are false for an empty one, which hides the
// icon, frames and glow.
void ChestRevealForm::UpdateState() {
    bool isRevealing = IsRevealing(), isComplete = _status && !isRevealing;
    IMG_Icon_Chest->GetObject()->SetActive(_status != nullptr);
    GO_Frame_Revealing->SetActive(isRevealing);
    BTN_Frame_Completed->GetObject()->SetActive(isComplete);
    GO_Glow->SetActive(isComplete);
    if (_status) IMG_Icon_Chest->GetObject()->GetComponent<Animator>()->Play(isComplete ? "Wait" : "Still");
    // Without the stop, the alarm could ring later for a chest that is finished or gone.
    if (!isRevealing) return _revealTimer.Stop();
    // The extra second makes the alarm ring after the finish time and not just short of it. It
    // also rounds the text up: with 12.3 seconds left the timer starts at 13.3 and shows 13.
    _revealTimer.StartTimer(ChestManager::SecondsToReveal(*_status) + 1);
    UpdateRemainRevealTime();
}
void ChestRevealForm::UpdateRemainRevealTime() { TMP_RemainTime->SetText(TimeUtil::GetRemainTimeText_ms(int(_revealTimer.RemainTime()))); }
// If the chest isn't ready yet, the attempt changes nothing and UpdateState starts the timer again
// with the time that is really left.
void ChestRevealForm::CheckRevealCompleted() {
    ChestManager::TryRevealCompleteChest_AtSlot(_status->SlotIndex);
    UpdateState();
}

// The timer gets its time from Update, so it falls behind while the object is off. Asking
// ChestManager again brings it up to date.
void ChestRevealForm::OnEnable() {
    if (IsRevealing()) CheckRevealCompleted();
}
void ChestRevealForm::OnPause(bool isPaused) { // the chest ripened on
    if (!isPaused && IsRevealing()) CheckRevealCompleted();
}
void ChestRevealForm::Update() {
    if (!IsRevealing()) return;
    _revealTimer.ElapsedTime(Time::DeltaTime());
    // Asked again because the timer may just have rung and completed the chest.
    if (IsRevealing()) UpdateRemainRevealTime();
}
void ChestRevealForm::OnButtonEvent(Button* button) {
    // The slot empties itself here, as the view listens to no event for an opened chest. If the
    // reward fails, the chest stays on show.
    if (BTN_Frame_Completed == button && _status && ChestManager::TryGetReward_RevealedChest_AtSlot(_status->SlotIndex)) SetData(nullptr);
}

// ---- A locked slot

void ChestSlotPurchaseButton::Init(int32_t slotIndex) {
    _slotIndex = slotIndex;
    GO_Visible->SetActive(false);
    // Price rows count from 1, so slot 2 uses row 3. Without a row the button stays hidden and
    // never listens for slot changes.
    _data = DataBase::Get<ChestSlotUnlockCostData>(slotIndex + 1);
    if (!_data) return Log::Error(Format("상자 슬롯 데이터 로드 실패 slotIndex({0})", slotIndex));
    ChestManager::OnChangeMaxSlotCount.Add(this, &ChestSlotPurchaseButton::UpdateVisible);
}
void ChestSlotPurchaseButton::Release() {
    ChestManager::OnChangeMaxSlotCount.Remove(this, &ChestSlotPurchaseButton::UpdateVisible);
    _data = nullptr;
}
void ChestSlotPurchaseButton::Refresh() {
    if (!_data) return;
    // ShowPrice fills in the icon and the amount and also tells whether the player can pay; the
    // mark is for when they can't.
    IMG_CannotPay->GetObject()->SetActive(
        !ShowPrice(IMG_Icon.Get(), TMP_Price.Get(), E_StackableItemType(_data->CostType), _data->CostAmount));
    UpdateVisible(ChestManager::UnlockedSlotCount());
}
void ChestSlotPurchaseButton::UpdateVisible(int32_t unlockedSlotCount) {
    // The number of open slots is also the index of the first locked one: with 3 open, the button
    // with index 3 is for sale.
    bool isForSale = _slotIndex == unlockedSlotCount;
    GO_Visible->SetActive(isForSale);
    IMG_Lock->GetObject()->SetActive(!isForSale);
}

void ChestSlotPurchaseButton::OnButtonEvent(Button* button) {
    if (BTN_Purchase != button) return;
    if (!ChestManager::TryPurchaseChestSlot(_slotIndex)) return button->Refuse();
    SoundManager::PlaySfx("UI_LevelUp");
    // The purchase has already moved the offer on through the slot event. This brings the prices
    // in line with what is left in the purse.
    if (auto* screen = ViewManager::GetView<ChestManagementView>()) screen->RefreshUI();
}

// ---- The counter

void ChestMiniShopView::RefreshUI() {
    // The first two arguments are config keys and not values. The two button frames are switched
    // in opposite directions, so one of them shows.
    auto show = [](std::string_view kind, std::string_view price, Text* text, Image* icon, Image* on, Image* off) {
        bool isAffordable = ShowPrice(icon, text, E_StackableItemType(ConfigData::GetInt(kind)), ConfigData::GetInt(price));
        on->GetObject()->SetActive(isAffordable);
        off->GetObject()->SetActive(!isAffordable);
    };
    show(ConfigData::ChestShop_ChestPriceType_Wooden, ConfigData::ChestShop_ChestPrice_Wooden, TMP_Price_1.Get(), IMG_CostIcon_1.Get(),
         IMG_BtnFrame_On_1.Get(), IMG_BtnFrame_Off_1.Get());
    show(ConfigData::ChestShop_ChestPriceType_Silver, ConfigData::ChestShop_ChestPrice_Silver, TMP_Price_2.Get(), IMG_CostIcon_2.Get(),
         IMG_BtnFrame_On_2.Get(), IMG_BtnFrame_Off_2.Get());
}

void ChestMiniShopView::OnButtonEvent(Button* button) {
    // Payment comes first, and a refused one ends the purchase. The reward is then given directly,
    // so a bought chest needs no free slot and no countdown.
    auto buy = [&](std::string_view kind, std::string_view price, int32_t chestId) {
        if (!Purse::TryPayStackableItem(E_StackableItemType(ConfigData::GetInt(kind)), ConfigData::GetInt(price))) return button->Refuse();
        ChestManager::GetChestReward(chestId);
    };
    if (BTN_Gacha_1 == button) buy(ConfigData::ChestShop_ChestPriceType_Wooden, ConfigData::ChestShop_ChestPrice_Wooden, CHESTID_WOODEN);
    if (BTN_Gacha_2 == button) buy(ConfigData::ChestShop_ChestPriceType_Silver, ConfigData::ChestShop_ChestPrice_Silver, CHESTID_SILVER);
}

} // namespace Vantrel
