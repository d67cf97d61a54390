/*
 * Takes a price from the hero in small instalments and reports when it is paid in full. Stepping
 * in starts a timer, whose alarm starts one routine for each kind of goods; these take from cargo
 * or purse and send the pieces flying. Land books each arrival through the owner's callback,
 * redraws the row and checks for the end. Until then a piece is counted in _flying, so that it is
 * not asked for twice. FieldItemPlace is such an owner, with tables of its own.
 */
#include "Game/DivadaVadad/PurchasePlace.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/CargoPile.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/Types/Hero.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/GainPitch.h"
#include "Game/UserCurrency/Purse.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(UI_PurchasePlaceInfos)
COMPONENT(PurchasePlace)
COMPONENT(FieldItemPlace)

// ---- A row

void UI_PurchasePlaceInfos::Init(int64_t paidAmount, int64_t totalAmount, E_StackableItemType type) {
    _costIcon->SetSprite(CacheResourceManager::Instance().GetCurrencyIcon(type));
    UpdatePaidUI(float(paidAmount) / float(totalAmount), totalAmount - paidAmount);
}
void UI_PurchasePlaceInfos::UpdatePaidUI(float fillRate, int64_t remainCost) {
    _costFill->SetFillAmount(fillRate);
    _remainingCost->GetObject()->SetActive(remainCost != 0);
    _completeCheckIcon->GetObject()->SetActive(remainCost == 0);
    if (remainCost != 0) _remainingCost->SetText(Exrensions::To1000KFormat(std::max<int64_t>(0, remainCost)));
}

// ---- The price

void PurchasePlace::Init(const Costs& totalCosts, const Costs& paidCosts, OnPaid onAddCostAmount, std::function<void()> onPurchaseSuccess) {
    // A second Init is ignored until Release has been called.
    if (_isInit) return;
    _isInit = true;
    _isPurchased = false;
    _costKeys.clear();
    for (auto& [type, amount] : totalCosts) _costKeys.push_back(type);
    // Only the addresses are kept, so the owner's tables must outlive this use, and what he adds
    // to the paid one is seen here at once.
    _totalCosts = &totalCosts;
    _curPaidCosts = &paidCosts;
    _onAddCostAmount = std::move(onAddCostAmount);
    _onPurchaseSuccess = std::move(onPurchaseSuccess);
    for (size_t i = 0; i < _purchaseInfoList.size(); ++i) {
        _purchaseInfoList[i]->GetObject()->SetActive(i < _costKeys.size());
        // Spare rows are hidden. Kinds beyond the last row are charged all the same, only without
        // a display.
        if (i < _costKeys.size()) _purchaseInfoList[i]->Init(GetPaidAmount(_costKeys[i]), GetTotalCost(_costKeys[i]), _costKeys[i]);
    }
    _enterDurationTimer.SetAlarmTime(WAIT_FOR_START_REQUEST);
    // The callbacks must be set by now, as success may run right here. An empty price counts as
    // paid too.
    if (CheckPayFinished_All()) DoPurchaseTask();
}
void PurchasePlace::Release() {
    _isInit = _isPurchased = false;
    _onPurchaseSuccess = nullptr;
    _enterDurationTimer.Stop();
    StopRequestingItemFromPlayer();
}
void PurchasePlace::DoPurchaseTask() {
    // Set before the callback, so that it already finds the place no longer interactable, and may
    // call Release, which clears the flag again.
    _isPurchased = true;
    if (auto success = _onPurchaseSuccess) success();
}

int64_t PurchasePlace::GetTotalCost(E_StackableItemType type) const {
    if (const int64_t* cost = _totalCosts ? _totalCosts->Find(type) : nullptr) return *cost;
    // Reached before Init as well, when there is no table. The large amount keeps an unknown kind
    // from passing as paid at 0.
    Log::Error(Format("[PurchasePlace.GetTotalCost] 찾으려는 type 이 Cost 목록에 존재하지 않습니다! : type={0}", type));
    return 99999;
}
int64_t PurchasePlace::GetMissingAmount(E_StackableItemType type) const {
    // With a cost of 100, 40 paid and 20 in flight, 60 remain but only 40 are missing. Never below
    // 0, which lets the loop in Co_RequestItem end.
    return std::max<int64_t>(0, GetRemainingCost(type) - _flying.Get(type));
}
bool PurchasePlace::CheckPayFinished_All() const {
    return std::ranges::all_of(_costKeys, [this](E_StackableItemType type) { return CheckPayFinished(type); });
}
void PurchasePlace::UpdatePaidUI(E_StackableItemType type) {
    // A kind that is not in the list gives the list's size as row, which the next test rejects.
    size_t row = size_t(std::ranges::find(_costKeys, type) - _costKeys.begin());
    if (row < _purchaseInfoList.size() && row < _costKeys.size())
        _purchaseInfoList[row]->UpdatePaidUI(float(GetPaidAmount(type)) / float(GetTotalCost(type)), GetRemainingCost(type));
}

// ---- The hero comes and goes

void PurchasePlace::OnContactBegin(Collider* other) {
    if (!_isInit || _isPurchased || !Hero::Is(other)) return;
    _mark->SetModel("Zone_Pay_On");
    // Paying begins only after WAIT_FOR_START_REQUEST, so someone who just walks across pays
    // nothing.
    _enterDurationTimer.ReStartTimer();
}
void PurchasePlace::OnContactEnd(Collider* other) {
    if (!Hero::Is(other)) return;
    _mark->SetModel("Zone_Pay");
    _enterDurationTimer.Stop();
    StopRequestingItemFromPlayer();
}
void PurchasePlace::Update() { _enterDurationTimer.ElapsedTime(TimeManager::DeltaTime()); }

// ---- And pays

void PurchasePlace::StartRequestPurchase() {
    // Walks over a copy, so a change of _costKeys while the routines start cannot upset the loop.
    for (E_StackableItemType type : std::vector(_costKeys)) StartRoutine(Co_RequestItem(type));
}
// Ends the asking only. _flying is left alone, since pieces on their way still land and are taken
// off it there.
void PurchasePlace::StopRequestingItemFromPlayer() { StopAllRoutines(); }

bool PurchasePlace::TryPayCostAmount(E_StackableItemType requestType, int64_t requestAmount, int64_t& result) {
    int64_t carried = CargoHold::GetStackableItemAmount_Cargo(requestType);
    // One call draws on one source: asked for 10 with 3 carried, it pays 3 from the cargo, and the
    // next call turns to the purse.
    result = std::min(requestAmount, carried > 0 ? carried : Purse::GetStackableItemAmount(requestType));
    if (result <= 0) return false;
    return carried > 0 ? CargoHold::TryPayStackableItem_Cargo(requestType, result) : Purse::TryPayStackableItem(requestType, result);
}

Routine PurchasePlace::Co_RequestItem(E_StackableItemType type) {
    // A price of 100 gives 100 / 0.9 * 0.06 = 6.67, cut to 6: sixteen instalments of 6 and a last
    // one of 4. A price of 10 gives 0.67, which would be 0 and never finish, so it is raised to 1.
    int64_t instalment = std::max<int64_t>(1, int64_t(float(GetTotalCost(type)) / TOTAL_INSERT_DURTAION * REQUEST_INTERVAL));
    while (int64_t missing = GetMissingAmount(type)) {
        int64_t paid;
        if (!TryPayCostAmount(type, std::min(instalment, missing), paid)) co_return; // until he steps in again
        // Booked as under way before the flight starts; Land takes the same amount off both counts
        // again.
        CargoHold::AddUnderWay(type, paid);
        _flying[type] += paid;
        StackableItemHelper::InsertIntoPurchasePlace(type, paid, CargoPile::Instance().GetObject(),
                                                     _insertPoint ? _insertPoint.Get() : GetObject(),
                                                     [place = Ref<PurchasePlace>(this), type](int64_t amount) {
                                                         // The piece may land when the place is gone, so the
                                                         // reference is tested first.
                                                         if (place) place->Land(type, amount);
                                                     });
        SoundManager::PlaySfx("CoinGet1", 0.4f, 1 + 0.08f * float(GainPitch::Combo_Pitch()), 0);
        GainPitch::AddSFXCombo();
        HapticUtil::Haptic(HapticPreset::LightImpact);
        co_await Seconds(REQUEST_INTERVAL);
    }
}
void PurchasePlace::Land(E_StackableItemType type, int64_t amount) {
    CargoHold::AddUnderWay(type, -amount);
    _flying[type] -= amount;
    // The owner adds the amount to his paid table here. The row and the check below read that
    // table, so this has to come first.
    if (auto add = _onAddCostAmount) add(type, amount);
    UpdatePaidUI(type);
    if (CheckPayFinished_All()) DoPurchaseTask();
}

// ---- A box

void FieldItemPlace::Start() {
    // Without a kind of goods the place is never set up, and the box stays shut.
    if (_costType == E_StackableItemType::Unknown) return Log::Error("[FieldItemPlace] CostType 이 Unknown 입니다! " + Name());
    // Both tables are members because the purchase place goes on reading them after Start has
    // returned.
    _costs[_costType] = _costAmount;
    _purchasePlace->Init(
        _costs, _paid, [this](E_StackableItemType type, int64_t amount) { _paid[type] += amount; }, [this] { SuccessPurchase(); });
}
// Can run within Start already, if the price is 0. Each part is optional, and the next purchase
// place shows up only now, which lets boxes form a chain.
void FieldItemPlace::SuccessPurchase() {
    if (_canvas) _canvas->SetActive(false);
    if (_boxAnim) _boxAnim->SetBool("IsOpen", true);
    if (_sampleModel) _sampleModel->SetActive(false);
    if (_nextPurchasePlace) _nextPurchasePlace->SetActive(true);
}

} // namespace Vantrel
